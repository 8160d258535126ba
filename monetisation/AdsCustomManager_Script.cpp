/*
 * Decides when the house advert may appear, plays it and counts how the player leaves it.
 * Klik_Open_Ads checks the switch, the country, the stored count and the time since the last
 * opening; Klik_Play_Ads then opens the window and raises isPlayVideo. onUpdate picks that flag up
 * once AdvertPlayer is idle and runs PlayRaw or PlayVideo, which bring in the download and close
 * buttons on a timetable. Klik_Download and Klik_Close both go through Klik_Close_Done_Video,
 * which ends that routine.
 */
#include "monetisation/AdsCustomManager_Script.hpp"

#include "content/BundleMatch.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"
#include "engine/device/machine.hpp"
#include "engine/device/web.hpp"
#include "engine/ui/widget.hpp"
#include "engine/video/video.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "monetisation/AdvertPlayer.hpp"
#include "monetisation/RewardManager_Script.hpp"

// clang-format off
static auto houseAdvertExposed = Exposed<AdsCustomManager_Script>("AdsCustomManager_Script")
    .FIELD(ENABLE_CUSTOM_ADS).FIELD(isOnTesting).FIELD(isSpecificCountry).FIELD(specificCountry)
    .FIELD(modeIklan).FIELD(url).FIELD(video).FIELD(arrIklan)
    .FIELD(popupAdsCustomWindow).FIELD(contentVideo).FIELD(contentRaw).FIELD(BtnDownload)
    .FIELD(BtnClose).FIELD(rawImage).FIELD(audioPlayer).FIELD(videoController)
    .FIELD(enableIklanBundleMatch).FIELD(iklan)
    .text("audioIntro", [](auto& house, std::string_view name) { return parse(name, house.audioIntro); })
    .text("audioChants", [](auto& house, std::string_view name) { return parse(name, house.audioChants); })
    .HANDLER(Klik_Download).HANDLER(Klik_Close).HANDLER(Klik_Cancel_Video).HANDLER(Klik_Close_Done_Video)
    .HANDLER(Klik_Card);
// clang-format on

namespace {
namespace house {

constexpr int64_t kBetweenShowings_ms = 301'000;
// Above NumFreqMax (3), so one download ends the timed showings at once, while closing has to
// happen three times.
constexpr int kCountOfDownload = 5;
constexpr float kVolume = 0.8f;

struct Language {
    std::string_view country, code;
};
/// These go before the Arabic of their region.
constexpr Language kFirstLanguages[] = {{"MY", "ms"}, {"JP", "ja-JP"}, {"IR", "fa"}};
constexpr Language kLanguages[] = {
    {"TW", "zh-TW"}, {"HK", "zh-HK"}, {"CN", "zh-CN"}, {"DK", "da-DK"}, {"NL", "nl-NL"}, {"SG", "en-SG"},
    {"ZA", "en-ZA"}, {"AU", "en-AU"}, {"GB", "en-GB"}, {"US", "en-US"}, {"CA", "en-CA"}, {"FR", "fr-FR"},
    {"DE", "de-DE"}, {"IN", "hi-IN"}, {"IT", "it-IT"}, {"KR", "ko-KR"}, {"BR", "pt-BR"}, {"PT", "pt-PT"},
    {"ES", "es-ES"}, {"RU", "ru-RU"}, {"TR", "tr-TR"}, {"TH", "th"},    {"VN", "vi"}};

}   // namespace house
}   // namespace

void AdsCustomManager_Script::onStart() {
    contentVideo->setActive(false);
    contentRaw->setActive(false);
}

// ---- opening --------------------------------------------------------------------------------------------------------

bool AdsCustomManager_Script::Klik_Open_Ads() {
    if (!ENABLE_CUSTOM_ADS || (isSpecificCountry && store().getCountry() != specificCountry)) return false;
    contentVideo->setActive(modeIklan == MODE_IKLAN_VIDEO);
    contentRaw->setActive(modeIklan == MODE_IKLAN_RAW);
    // Both limits must hold: a count of 0 to 2, and 301 s since the last opening. Opened at
    // 1,000,000 ms, it is due again from 1,301,000 ms.
    const bool due =
        getNumFreq() < NumFreqMax && Utiliti::GetTimeMillis() - GetLastPlay() >= house::kBetweenShowings_ms;
    if (!due && !isOnTesting) return false;
    // The time is stored only for an advert that can play, so an incomplete one does not use up
    // the interval.
    if (IsReady()) SetLastPlay();
    Klik_Play_Ads();
    return IsReady();
}

// PlayRaw reads arrIklan[0] and arrIklan[1], hence at least two pictures.
bool AdsCustomManager_Script::IsReady() const {
    return !url.empty() && audioIntro && (modeIklan == MODE_IKLAN_VIDEO ? !video.empty() : arrIklan.size() >= 2);
}

void AdsCustomManager_Script::Klik_Play_Ads() {
    if (!IsReady()) return logLine("Ads Custom Not Ready");
    BtnDownload->setActive(false);
    BtnClose->setActive(false);
    isPlayVideo = true;
    popupAdsCustomWindow->setActive(true);
}

void AdsCustomManager_Script::onUpdate() {
    // An interstitial can lie on top: one after the other.
    if (isPlayVideo && !AdvertPlayer::instance->IsPlaying()) {
        // Lowered before the check below, so one opening starts the routine at most once.
        isPlayVideo = false;
        if (!ENABLE_CUSTOM_ADS || !IsReady()) return;
        playing.restart(modeIklan == MODE_IKLAN_VIDEO ? PlayVideo() : PlayRaw());
    }
    // The flag must still be up during the call, which reads it to get past the due check. A
    // window opened here starts playing at a later update, as the block above has already run.
    if (isOnTesting) Klik_Open_Ads();
    isOnTesting = false;
}

// ---- playing: on real time, as the sounds go ------------------------------------------------------------------------

Routine AdsCustomManager_Script::PlayRaw() {
    ShowPicture(0, audioIntro);
    // The second picture and the chants cut in just after the middle of the intro: one of 6 s
    // gives 6 * 0.5 + 0.2 = 3.2 s. The download button then follows at 5.2 s and the close button
    // at 10.2 s.
    co_await RealSeconds(length(*audioIntro) * 0.5f + 0.2f);
    ShowPicture(1, audioChants);
    co_await RealSeconds(2);
    BtnDownload->setActive(true);
    co_await RealSeconds(5);
    BtnClose->setActive(true);
}

void AdsCustomManager_Script::ShowPicture(size_t index, const SoundPtr& sound) {
    rawImage->art(arrIklan[index]);
    audioPlayer->clip(sound);
    audioPlayer->volume(house::kVolume);
    audioPlayer->play();
}

// Counted from the start of the routine, the film plays at 3 s, the download button comes at 8 s
// and the close button at 18 s.
Routine AdsCustomManager_Script::PlayVideo() {
    co_await RealSeconds(1);
    videoController->prepareShipped(video);
    co_await RealSeconds(2);
    videoController->play();
    co_await RealSeconds(5);
    BtnDownload->setActive(true);
    co_await RealSeconds(10);
    BtnClose->setActive(true);
}

// ---- leaving --------------------------------------------------------------------------------------------------------

void AdsCustomManager_Script::Klik_Download() {
    for (int count = 0; count < house::kCountOfDownload; ++count) setNumFreq();
    Klik_Card();
    Klik_Cancel_Video();
    InGameState_Script::FirebaseEventLog("ads_custom_download_android_onfront");
    if (!std::exchange(isAlreadyKlikDownload, true)) RewardManager_Script::instance->Klik_Finished_Video_CustomAds();
}

void AdsCustomManager_Script::Klik_Close() {
    Klik_Cancel_Video();
    setNumFreq();
    InGameState_Script::FirebaseEventLog("ads_custom_close_android");
}

void AdsCustomManager_Script::Klik_Cancel_Video() {
    audioPlayer->pause();
    videoController->pause();
    Klik_Close_Done_Video();
}

void AdsCustomManager_Script::Klik_Close_Done_Video() {
    // Drops an opening that still waits behind another advert; otherwise onUpdate would start it
    // in the closed window.
    isPlayVideo = false;
    playing.end();   // else the chant would come from a closed window
    popupAdsCustomWindow->setActive(false);
}

void AdsCustomManager_Script::Klik_Card() {
    // The language is joined on with an ampersand, so url must already carry a query.
    Machine::openLink(text(url, "&hl=", inLink(LanguageOfCountry(store().getCountry()))));
}

// The order decides: IR is found in the first list and gives fa before isInAsiaTengah is asked. A
// country that nothing matches comes back unchanged.
std::string AdsCustomManager_Script::LanguageOfCountry(const std::string& country) {
    for (const auto& language : house::kFirstLanguages)
        if (language.country == country) return std::string(language.code);
    if (Utiliti::isInAsiaTengah(country)) return "ar";
    for (const auto& language : house::kLanguages)
        if (language.country == country) return std::string(language.code);
    return country;
}

int AdsCustomManager_Script::getNumFreq() const { return store().getDataInt(NUM_FREQ, 0); }
void AdsCustomManager_Script::setNumFreq() { store().saveDataInt(NUM_FREQ, getNumFreq() + 1); }
int64_t AdsCustomManager_Script::GetLastPlay() const {
    return Utiliti::parseLong(store().getData(ADS_CUSTOM_LAST_PLAY, "0"));
}
void AdsCustomManager_Script::SetLastPlay() { store().saveData(ADS_CUSTOM_LAST_PLAY, text(Utiliti::GetTimeMillis())); }
