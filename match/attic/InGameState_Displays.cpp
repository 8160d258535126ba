// Splashes, banners, meters, effects and advert displays that nothing switches on.
#include <cmath>

#include "app/AudioManager_Script.hpp"
#include "backend/files/StorageManager_Script.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "engine/base/bitmap.hpp"
#include "engine/render/surface.hpp"
#include "engine/ui/immediate.hpp"
#include "engine/ui/widgets.hpp"
#include "match/control/PerformanceClass.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/player/Player_Script.hpp"
#include "match/presentation/Labels.hpp"

// Drives displays of the match: sliding splashes, popups, the performance banner, meters,
// particles, the crowd's picture, adverts and text sizes. The methods act on panels and state of
// match() and hardly depend on one another. The routines wait in game seconds between switching
// something on and off, while the banner, crowd and advert methods keep their progress in fields
// from one call to the next. CekAdsFps counts low frame rates before a given minute and can switch
// adverts off; the text methods share one measuring helper.
static auto displaysExposed =
    Exposed<InGameState_Script>("InGameState_Script")
        .FIELD(splashKiri)
        .FIELD(splashKanan)
        .FIELD(popupPerformanceBannerImage)
        .FIELD(popupPerformanceBannerLogo)
        .FIELD(popupPerformanceBannerProcentage)
        .FIELD(popupPerformanceBannerText)
        .FIELD(popupPerformanceFireball)
        .FIELD(controlShootGledekText)
        .FIELD(popupHelpStamina)
        .FIELD(popupGameDurationVideoAdsInfo)
        .HANDLER(Klik_PopupSplashMessage_Close_Manually)
        .HANDLER(Click_GameMenu_SubContent_Back)
        .HANDLER(Click_Setting_EkspresiGol)
        .HANDLER(Click_Setting_EkspresiKeGolAn);

void MatchAttic::MoveOutArr(const Panels& arrKomponen) { InGameState_Script::EnableArr(arrKomponen); }

// ---- splashes and popups

Routine MatchAttic::ShowSplash_KananKiri_Async() {
    constexpr float kOffScreen = 1024;   // units beside the middle
    constexpr int kStepsAFrame = 10;
    co_await GameSeconds(0.5f);
    float apart = kOffScreen;
    // Both pictures are put outside the screen before they are enabled, otherwise they would show
    // for a moment where they last stood.
    splashKiri->placeLocal({{-apart, 0, 0}, {}});
    splashKanan->placeLocal({{apart, 0, 0}, {}});
    match().EnableArr({match().popupSplashInGame, splashKiri, splashKanan});
    // The first round brings the pictures from 1024 to 0, where they meet, and the second takes
    // them back out to 1024.
    for (const float aim : {0.f, kOffScreen}) {
        // The comparison is exact, so the step below has to land on the aim and not pass it.
        while (apart != aim) {
            // The step is 512 * delta * 10. With a delta of 0.02 that is 102.4 units, so the way
            // of 1024 takes ten steps; with a delta of 0 the pictures stand still.
            apart = towards(apart, aim, kOffScreen / 2 * Clock::delta * kStepsAFrame);
            splashKiri->localPosition({-apart, 0, 0});
            splashKanan->localPosition({apart, 0, 0});
            co_await GameSeconds(0.01f);
        }
        // The pause belongs to the meeting in the middle; after the way out the panels are
        // disabled at once.
        if (aim == 0) co_await GameSeconds(2.1f);
    }
    match().DisableArr({splashKiri, splashKanan, match().popupSplashInGame});
}

// The splash is run to its end before time is stopped, since a splash that waits on game time
// would hang at scale 0. The scale stays 0 afterwards, so whoever resumes play has to set it
// again.
Routine MatchAttic::DisplaySplashMessageThenStopTime(std::string message) {
    Run shown = start(match().DisplaySplashMessage(std::move(message)));
    co_await std::move(shown);
    match().SetTimeScale(0);
}

void MatchAttic::Klik_PopupSplashMessage_Close_Manually() { match().Klik_CloseSplashMessage(); }

Routine MatchAttic::DisplayPopupHelpStamina() {
    popupHelpStamina->setActive(true);
    co_await GameSeconds(2.3f);
    popupHelpStamina->setActive(false);
}

Routine MatchAttic::ShowPopupResume() {
    co_await GameSeconds(0.2f);
    match().MoveInArr({match().popupEndFull});
}

void MatchAttic::Click_GameMenu_SubContent_Back(int mode) { match().Click_GameMenu_SubContent_Display(mode); }
void MatchAttic::Klik_PopupEndBonus_Hide() { match().popupEndBonus->setActive(false); }

void MatchAttic::Click_Setting_EkspresiGol() {
    match().FirebaseEventLog("game_ekspresi", "gol", 1);
    // NextChoice gets the index before it is stored and before the particle is changed, so both of
    // those work with the choice the label now shows.
    match().menu_EkspresiGolText->text(NextChoice(pilihanEkspresiGol, GlobalClass::arrPilihanEkspresiGol));
    store().setSettingEkspresiGol(pilihanEkspresiGol);
    match().ChangeParticleGol();
    AudioManager_Script::instance->PlayAudioKlik();
}

void MatchAttic::Click_Setting_EkspresiKeGolAn() {
    match().FirebaseEventLog("game_ekspresi", "kegolan", 1);
    match().menu_EkspresiKeGolAnText->text(NextChoice(pilihanEkspresiKeGolAn, GlobalClass::arrPilihanEkspresiKeGolAn));
    store().setSettingEkspresiKeGolAn(pilihanEkspresiKeGolAn);
}

// ---- a man's form, and the team's

void MatchAttic::UpdatePerformanceBannerState(const Player_Script* script, int tim, int no) {
    // Without a number or a man the banner keeps what it showed last. The number is used as an
    // index further down, so -1 must not get through.
    if (no == -1 || !script) return;
    const auto& context = *ClassRuntime::instance;
    const auto& squads = *PerformanceClass::instance;
    const auto& drawings = match().popupPerformanceEditorSpriteArr;
    // The side is read from the tag on the man's object; tim serves just to look up his
    // performance.
    const bool ours = script->object().tag == tags::kPlayerKita;
    showPerformancePlayerName = script->nama;
    showPerformanceBar = squads.PerformancePlayerView(tim, no);
    showPerformanceRunning = showPerformanceBar >= 1;
    popupPerformanceBannerLogo->picture((ours ? context.teamKita : context.teamLawan)->getLogoThumb());
    popupPerformanceBannerText->text(script->nama);
    // A negative bar counts as 0 and a large one wraps round: with four drawings, 5 picks drawing
    // 1. The list must not be empty, because its size is the divisor.
    popupPerformanceBannerImage->art(drawings.at(size_t(std::max(showPerformanceBar, 0)) % drawings.size()));
    popupPerformanceBannerProcentage->value(squads.performanceKitaArr.at(no) / 100);
    popupPerformanceFireball->setActive(showPerformanceRunning);
    // This label may be absent and is tested; the other banner fields are used without a test and
    // have to be bound before the call.
    if (controlShootGledekText) controlShootGledekText->text("Instant KICK");
}

// Class 3 is full and 2 is yellow, while any other class, 0 included, falls to red. The result is
// a view and does not own its text.
static std::string_view MeterFilling(const MatchTeamPower& meter, int meterClass) {
    return meterClass == 3 ? meter.powerFull : meterClass == 2 ? meter.powerYellow : meter.powerRed;
}

int MatchAttic::GetTeamAkurasiClass() const { return MatchTeamPower::MeterClass(match().akurasiFull); }
int MatchAttic::GetTeamAkurasiClassPrev() const { return GetTeamAkurasiClass(); }
// The percentage is taken from the class and not from akurasiFull, so it moves in steps: two
// values of the same class give the same percentage.
int MatchAttic::GetTeamAkurasi() const { return MatchTeamPower::MeterPercent(GetTeamAkurasiClass()); }
std::string_view MatchAttic::GetTeamPowerTexture() const { return MeterFilling(match(), match().GetTeamPowerClass()); }
std::string_view MatchAttic::GetTeamAkurasiTexture() const { return MeterFilling(match(), GetTeamAkurasiClass()); }

// ---- effects

void MatchAttic::StartParticleAwal(bool loop) { match().StartParticleEndGameWin(loop); }

// The particles start half a second after the call and stop ten seconds after it (0.5 + 9.5), even
// when loop is true.
Routine MatchAttic::PlayParticleAwal(bool loop) {
    co_await GameSeconds(0.5f);
    StartParticleAwal(loop);
    co_await GameSeconds(9.5f);
    match().StopParticleAwal();
}

Routine MatchAttic::DisplayParticleKembangApiLawanStart() {
    return match().EnableWithLatency(match().kembangApiLawan, 0.5f);
}
Routine MatchAttic::DisplayParticleKameraStop() { return match().DisableWithLatency(match().efekKameraSplash, 2.5f); }

// ---- crowd and adverts

/// Shows the next of the four frames of the crowd's picture, 20 a second.
void MatchAttic::UpdatePenonton() {
    // The index just tells whether a new tick has begun; iX and iY choose the tile. At 20 frames a
    // second and four tiles, 0.12 s gives 2.4, cut to 2.
    const int index = int(Clock::now * _fps) % (_uvTieX * _uvTieY);
    // Calls within the same tick leave here, so the picture's pace does not follow the frame rate.
    if (index == _lastIndex) return;
    _size = {1 / float(_uvTieX), 1 / float(_uvTieY)};
    // Rows are counted from 1 at the top, while the offset counts from the bottom. With four
    // columns and one row, iX 2 and iY 1 give {0.5, 0}. The counters move on after this line, so
    // between calls they name the tile to come.
    penontonMaterial->offset = {float(iX) * _size.x, 1 - _size.y * float(iY)};
    if (++iX / _uvTieX == 1) {
        if (_uvTieY != 1) ++iY;
        iX = 0;
        if (iY / _uvTieY == 1) iY = 1;
    }
    _lastIndex = index;
}

void MatchAttic::InitBannerIntersLokal() {
    // A first call finds no picture and loads one at once. Later calls change it when the time has
    // passed 45.
    if (iklanScreen && timeToDisplayBanner <= 45) return;
    // The three banners take turns: after 0 comes 1, then 2, then 0 again. The number is stored
    // even if the picture comes out empty, so the next call then tries the following one.
    const int index = (GlobalClass::getUrutanBanner(0) + 1) % 3;
    iklanScreen = StorageManager_Script::ByteArrayToSprite(text("Banner/Banner/iklan_banner_", index));
    GlobalClass::setUrutanBanner(index);
    iklanScreenUrutan = index;
    timeToDisplayBanner = 0;
}

/// Reads the sponsor's picture once; nobody shows it.
Routine MatchAttic::coRestoreImageSponsor() {
    const std::string file = StorageManager_Script::FindImage(false, "sponsor-tolvash.png");
    // The path is captured by value, so the worker has its own copy.
    if (!file.empty()) co_await onWorker([file] { return readImage(file); });
}

void MatchAttic::CekAdsFps(int minutTarget) {
    constexpr float kNoAdvertsAbove_percent = 60;
    InGameState_Script& game = match();
    const int minute = ScorerTimeHUD::instance->minutes;
    // For a target of 30, minutes 28 and 29 are measured and minute 30 decides; outside these the
    // call does nothing.
    if (minute < minutTarget - 2 || minute > minutTarget) return;
    // The flag is read and lowered in one step, so the counters are cleared on entering the window
    // and then add up until a decision raises it again.
    if (std::exchange(adsCheckStart, false)) {
        adsDecided = false;
        game.m_frameCounter = 0;
        game.m_timeCounter = totalFpsCounter = totalFpsUnder = totalFpsUnderProsentase = 0;
    }
    if (game.state != InGameState::PLAYING || adsDecided) return;
    if (minute < minutTarget) {
        // A sample is taken when CountPictures reports true, so the two totals stay in step. The
        // comparison adds 1 for a rate below batasFps and 0 otherwise.
        if (game.CountPictures()) ++totalFpsCounter, totalFpsUnder += game.m_lastFramerate < batasFps;
        return;
    }
    adsDecided = adsCheckStart = true;
    // Seven low samples out of ten give 70, which is above 60 and disables adverts; exactly 60
    // does not. Without samples the share stays 0, which also avoids a division by zero.
    // adsDisable is raised here but not lowered.
    if (totalFpsCounter > 0) totalFpsUnderProsentase = 100 * totalFpsUnder / totalFpsCounter;
    if (totalFpsUnderProsentase > kNoAdvertsAbove_percent) adsDisable = true;
}

// ---- sizes of a text

static Vec2 MeasuredAt(std::string_view isi, const GuiStyle& style, int fontSize) {
    // Works on a copy of the font, so trying out sizes leaves the caller's style as it was.
    TextStyle font = style.font;
    font.size = float(fontSize);
    return Gui::measure(isi, font);
}

float MatchAttic::GetWidthText(std::string_view isi, const GuiStyle& style, int fontSize) {
    return MeasuredAt(isi, style, fontSize).x;
}

// Estimates the wrapped height from the unwrapped width: a text 250 wide in a limit of 100 needs
// three lines, so at 20 a line it is 60 high. Breaks between words are not considered, and wMax
// must be above 0.
float MatchAttic::GetHeightText(std::string_view isi, const GuiStyle& style, int fontSize, float wMax) {
    const Vec2 line = MeasuredAt(isi, style, fontSize);
    return line.y * std::ceil(line.x / wMax);
}

// Tries sizes one by one, measuring the text at each. A text too wide at 20 that first fits at 18
// gets 18. One that fits at 20 and reaches the limit at 25 gets 24, the last size below it.
int MatchAttic::GetFontSize(std::string_view isi, const GuiStyle& style, int fontSize, float wMax, int fontSizeMax) {
    constexpr int kSmallest = 6;
    if (GetWidthText(isi, style, fontSize) > wMax) {
        for (int size = fontSize; size >= kSmallest; --size)
            if (GetWidthText(isi, style, size) <= wMax) return size;
    } else {
        for (int size = fontSize; size <= fontSizeMax; ++size)
            if (GetWidthText(isi, style, size) >= wMax) return size - 1;
    }
    return fontSize;
}
