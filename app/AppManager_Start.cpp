/*
 * Brings the game from launch to a playable state in one coroutine, StartAsync, which halts at
 * flags until saved data, country, backend, content and language are there. Offline play takes a
 * branch that sets the connection flags itself and reads local settings. BuildAhead runs beside it
 * and uses spare frame time to build drawables. The progress methods split the work: one stores
 * the target, another draws it. The restart methods clear the popups and enter the start again, as
 * long as the interface has not loaded.
 */
#include <algorithm>
#include <chrono>

#include "app/AppManager_Script.hpp"
#include "app/AudioManager_Script.hpp"
#include "backend/client/FirebaseManagement.hpp"
#include "backend/files/StorageManager_Script.hpp"
#include "backend/server/ServerDefaults.hpp"
#include "backend/server/web_functions.hpp"
#include "commentary/ClassKomentar.hpp"
#include "commentary/GameScore.hpp"
#include "community/profiles/ProfileManager_Script.hpp"
#include "config/BahasaManager_Script.hpp"
#include "config/Settingan.hpp"
#include "content/BundleManager_Script.hpp"
#include "content/BundleMatch.hpp"
#include "content/ClassTeam.hpp"
#include "content/ContentRecord.hpp"
#include "core/AppRating.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"
#include "engine/base/files.hpp"
#include "engine/base/spelling.hpp"
#include "engine/device/folders.hpp"
#include "engine/device/machine.hpp"
#include "engine/device/preferences.hpp"
#include "engine/render/drawable.hpp"
#include "engine/render/renderer.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "monetisation/BonusManager_Script.hpp"
#include "monetisation/CoinManager_Script.hpp"
#include "scenery/figures/figure.hpp"

// Counted from timeStartIpAddress at the top of StartAsync, not from the request, so the wait for
// GlobalClass uses up part of it.
constexpr int64_t kCountryLimit_ms = 16000;

/// Who has never had a backend plays by what a new one would say.
static void TakeDefaultSettings() {
    const ServerDefaults defaults(readFile(Folders::assets() + "/backend/accounts.tsv").value_or(""));
    const Value settings = defaults.Settings(GlobalClass::APP_ID);
    // Each key passes through the same mapping as a setting from the backend, so later code need
    // not know where it came from.
    for (const auto& [key, value] : settings.map()) Settingan::mapSettingFromFirebase(settings, key);
}

/// Prices and bonuses are the same as with a backend.
static void ReadSettingsOffline() {
    Settingan::ReadSettinganArr();
    // Settings already stored take precedence; the defaults only step in when reading them has
    // left the map empty.
    if (Settingan::mapSetting.empty()) TakeDefaultSettings();
    // Shop and match take over their figures here, so this must follow the settings, whichever
    // source they had.
    if (auto* shop = CoinManager_Script::instance.get()) shop->UpdateHargaFromServer();
    if (auto* match = InGameState_Script::instance.get()) match->UpdateBonusMatchFromServer();
}

// ---- the start routine ----------------------------------------------------------------------------------------------

/// While the start waits for others and the player chooses his language, what a match shows is made, a little in each
/// frame: Play has that much less to load.
static Routine BuildAhead(AppManager_Script&) {
    using Watch = std::chrono::steady_clock;
    constexpr auto kShareOfFrame = std::chrono::milliseconds(15);
    co_await Drawn();   // the window's first picture comes before all that
    // The list is gathered once; a drawable created later is not built here.
    const auto all = findAll<Drawable>();
    do {   // workers make the footballers' bodies, for which the first time comes too early
        co_await NextFrame();
        auto begin = Watch::now();
        for (const auto& drawable : all) {
            // Checked before a build, not during one. With builds of 6 ms the check sees 0, 6, 12
            // and then 18, so the fourth waits for the next frame; a single long build can still
            // overrun.
            if (Watch::now() - begin > kShareOfFrame) {
                co_await NextFrame();
                begin = Watch::now();
            }
            // The window may have closed during a wait, so this is asked again before each build.
            if (!Renderer::isOpen()) co_return;
            if (drawable && !drawable->isSeldom()) drawable->buildNow();
        }
    } while (!Figure::allReady());
}

Routine AppManager_Script::StartAsync() {
    timeStartIpAddress = Clock::millis();
    start(BuildAhead(*this));
    UpdatePreProgress(0.1f, "Loading Setting");
    // What follows uses GlobalClass and the saved country, so nothing may go on before this.
    co_await Until([] { return GlobalClass::ready; });

    const bool known = ValidateIpAddress();
    CheckIsIpAddressExist_Started();
    // A country not yet known gets the longer pause, since GetIpAddress itself waits a second
    // before it asks.
    co_await RealSeconds(known ? 0.5f : 2);
    // Ends in any case: CheckIsIpAddressExist raises the flag at the time limit even if no country
    // was found.
    co_await Until([] { return isIpAddressExist; });

    auto& client = *FirebaseManagement::instance;
    if (isPlayOffline) {
        // Nobody connects in offline play, so both flags are set by hand for code that looks at
        // them.
        client.firebaseReady = client.isConnected = true;
        ReadSettingsOffline();
    } else {
        UpdatePreProgress(0.2f, "Init Service");
        preLoadingTime = 0;
        isAlreadyShowPopupRestart = false;
        co_await Until([] { return FirebaseManagement::instance->firebaseReady; });
        co_await RealSeconds(1);
        UpdatePreProgress(0.3f, "Connecting Server");
        co_await Until([] { return FirebaseManagement::instance->isConnected; });
        co_await RealSeconds(1);
    }

    // Compares with a setting, so it has to come after the branch above.
    ValidateVersionApp();
    UpdatePreProgress(0.6f, "Getting Data...");
    co_await Until([] { return BundleManager_Script::instance->isLoadedCompletely; });
    co_await RealSeconds(1);
    UpdatePreProgress(0.8f, "Populating Players...");
    // Before ApplySettings, so that the style migration in here is over when authentication
    // begins.
    PopulateTeams();
    ApplySettings();

    co_await Until([] { return BahasaManager_Script::instance->isLoadedCompletely; });
    ApplyPengaturanChallengeLock();
    // True until SetIsOpenInterstitialOnStartup has stored its 1: a saved 0 gives true, a saved 1
    // false.
    isOpenInterstitialOnStartup = GetIsOpenInterstitialOnStartup() < 1;
    if (!GlobalClass::instance->getProfileNickname().value_or("").empty())
        if (auto* profile = ProfileManager_Script::instance.get()) profile->UpdateProfile_LastLogin();
}

/// All content is here: teams first, then what is shown of them, then the language chooser.
void AppManager_Script::PopulateTeams() {
    BundleManager_Script::instance->InitTeamAllDistinctFromBundle();
    ClassTeam::init();
    MigrasiStyle_KeAssist();   // before a cloud save can bring items that were bought
    LoadCoin();
    HideInit();
    isReinitTimLogo = true;
    openingStep = 0;
    openingStepBahasa = true;
    CbmListGet();
    isLoadingDone = true;
    ValidateSuperPoin();
    if (popupFormOfflineLoading) popupFormOfflineLoading->close();
}

/// The audio manager has started before any setting had arrived. The single phrases come on top of his standard lines.
static void SwitchCommentator() {
    const bool on = Settingan::getEnableSoundTolvashStandard() == 1;
    if (auto* audio = AudioManager_Script::instance.get()) audio->enableSoundTolvashStandard = on;
    // Needs both the setting and the player's own preference; with the setting off, the preference
    // does not count.
    ClassKomentar::ENABLE_SOUND_KOMENTAR = on && Preferences::getInt("ENABLE_SOUND_KOMENTAR") == 1;
}

void AppManager_Script::ApplySettings() {
    SwitchCommentator();
    // Copies, not links: a limit that changes in the settings later reaches GameScore only when
    // this method runs again.
    GameScore::PEREMPAT_FINAL_GAGAL_MAKS = Settingan::getTurnamenMaxFailed_Perempat();
    GameScore::SEMI_FINAL_GAGAL_MAKS = Settingan::getTurnamenMaxFailed_SemiFinal();
    GameScore::FINAL_GAGAL_MAKS = Settingan::getTurnamenMaxFailed_Final();
    if (Settingan::getCbmEnabled() != 1) {
        if (const auto* bonus = BonusManager_Script::instance.get()) CbmSetLastBonusGive(bonus->tanggal);
        CbmListGet();
        // Leaves at least three entries: a list of 2 grows to 5, an empty one to 3, and one of 3
        // stays as it is.
        if (cbmListChallenge.size() <= 2) {
            cbmListChallenge.insert(cbmListChallenge.end(), 3, GlobalClass::GAME_ID_CHALLENGE_VOLLEY);
            CmbListSave();
        }
        OnMisiLengkapiCbm = false;
    }
    // The profile is saved only on a shared backend and only if authentication is switched off.
    if (Settingan::getGmailAuthEnabled() == 1) FirebaseManagement::instance->InitFirebaseAuthentication();
    else if (backend.isShared()) ProfileManager_Script::instance->SaveProfileWithEmailInfo();
    GlobalClass::MINIMUM_DURASI_RELOAD = Settingan::getMinimumDurasiReloadSetting();
    ApplyPengaturanStatistik();
}

void AppManager_Script::ValidateVersionApp() {
    // The dots are dropped before comparing: version 1.4.2 counts as 142, so the setting has to be
    // a plain number of the same form.
    if (Utiliti::parseInt(Utiliti::replace(Machine::version, ".", "")) < Settingan::getSupportedVersion())
        AppRating::instance->Open();
}

// ---- progress screen ------------------------------------------------------------------------------------------------

void AppManager_Script::UpdatePreProgress(float progress, std::string_view message) {
    // Only stores the target, so the start routine can call it without touching a widget;
    // UpdateStartProgress does the drawing.
    progressValuePre = progress;
    progressMessagePre = message;
}

void AppManager_Script::UpdateStartProgress() {
    if (progressValue) progressValue->text(progressMessagePre);
    if (progressValueDetail) progressValueDetail->text(progressMessageDetailPre);
    if (progressBar) progressBar->value(mix(progressBar->value(), progressValuePre, 0.8f));
}

float AppManager_Script::CekTimServer() const {
    const auto* content = BundleManager_Script::instance.get();
    // An empty list returns here, which also keeps the division below from a zero.
    if (!content || content->listMatch.empty()) return 0;
    const auto loaded =
        std::ranges::count_if(content->listMatch, [](const auto& match) { return match->isLoadedCompletely; });
    // The share of loaded competitions, from 0 to 1: 3 of 4 give 0.75. Without the casts,
    // whole-number division would give 0 until the last one.
    return float(loaded) / float(content->listMatch.size());
}

// ---- the player's country -------------------------------------------------------------------------------------------

/// 1 beside a stored country that the backend has not told: the next start asks again.
constexpr const char* kCountryGuessedKey = "COUNTRY_GUESSED";

bool AppManager_Script::ValidateIpAddress() {
    ip_address.clear();
    country_code.clear();
    const std::string stored = store().getCountry(), chosen = Preferences::get("COUNTRY");
    const bool canAsk = !isPlayOffline, guessed = store().getDataInt(kCountryGuessedKey, 0) == 1;
    // A valid choice of the player counts only if it equals the stored country. Otherwise the
    // stored one holds, unless it was guessed and the backend can be asked: a guess is kept
    // offline but asked about again online.
    const bool settled = isCountryCode(chosen) ? chosen == stored : !(guessed && canAsk);
    if (isCountryCode(stored) && settled) {
        country_code = stored;
        return true;
    }
    askingCountry.restart(GetIpAddress());
    return false;
}

/// Without an answer the computer's own region counts: its competitions have come with the game.
void AppManager_Script::CheckIsIpAddressExist() {
    const bool isLate = Clock::millis() - timeStartIpAddress >= kCountryLimit_ms;
    // The region is a last resort: a country that has arrived in time is never replaced by it.
    if (isLate && country_code.empty()) {
        const std::string region(WebFunctions::competitionsHere().key());
        // Known means that a content file for this region can be read; whoAsks weighs that
        // together with the player's choice.
        const bool known = ContentFile::Text(text("bundle_paket_401_", region)).has_value();
        TakeCountry(WebFunctions::whoAsks(known, Preferences::get("COUNTRY")));
        store().saveDataInt(kCountryGuessedKey, 1);
    }
    // Lateness alone is enough, so a start without any country goes on instead of hanging.
    isIpAddressExist = country_code.size() > 1 || isLate;
    if (isIpAddressExist) isOnCheckingIpAddress = false;
}

namespace {
/// What the backend sees of whoever asks.
struct IpAddress {
    std::string ip, user_agent, country, city;

    explicit IpAddress(const Value& answer)
        : ip(answer["ip"].text()),
          user_agent(answer["user_agent"].text()),
          country(answer["country"].text()),
          city(answer["city"].text()) {}
};
}   // namespace

/// Whoever has no country yet is asked about at each start: paths and competitions depend on it.
Routine AppManager_Script::GetIpAddress() {
    co_await RealSeconds(1);
    const auto answer = co_await backend.get("/ip_mix");
    // On failure country_code stays empty, which lets CheckIsIpAddressExist fall back on the
    // region at the limit.
    if (!answer.ok()) co_return;
    TakeCountry(*answer);
    // Without the mark, ValidateIpAddress accepts the stored country at the next start.
    store().deleteData(kCountryGuessedKey);
}

void AppManager_Script::TakeCountry(const std::string& whoAsks) {
    const auto found = Value::fromJson(whoAsks);
    if (!found) return;
    const IpAddress ipAddress(*found);
    if (ipAddress.ip.size() < 6 || !isCountryCode(ipAddress.country)) return;
    store().setIpAddress(ipAddress.ip);
    store().setUserAgent(ipAddress.user_agent);
    store().setCountry(ipAddress.country);
    store().setCity(ipAddress.city);
    ip_address = ipAddress.ip;
    // CheckIsIpAddressExist looks at this copy, not at the stored one, so without it the start
    // would wait until the limit.
    country_code = ipAddress.country;
}

// ---- starting anew --------------------------------------------------------------------------------------------------

void AppManager_Script::Klik_Restart() {
    BahasaManager_Script::instance->Close();
    if (auto* profile = ProfileManager_Script::instance.get(); profile && profile->formProfile)
        profile->formProfile->close();
    if (popupRestartLoading) popupRestartLoading->close();
    isAlreadyShowPopupRestart = false;
    preLoadingTime = 0;
    // Once the interface is loaded, a restart does no more than close the popups.
    if (isAlreadyLoadGUI) return;
    if (!isPlayOffline) FirebaseManagement::instance->TryAgain();
    onStart();
}

void AppManager_Script::Klik_Restart_Offline() {
    // Set first, because Klik_Restart skips the reconnection by it and StartAsync chooses its
    // branch by it.
    isPlayOffline = true;
    StorageManager_Script::instance->Restart();
    BundleManager_Script::instance->StartOffline();
    Klik_Restart();
}
