/*
 * Takes the match held in ClassRuntime from the play button to its opening, behind a loading
 * popup. Klik_Play starts Launch, which runs Klik_Play_Async as a routine of its own and judges by
 * Klik_Play_Counter whether it got to its end. The steps report through SetProgress, which only
 * stores; onUpdate does the drawing. The rest dresses the scene with crests, scoreboard titles and
 * stadium names, and lights the flashes of hits. Both teams must be set before play is pressed.
 */
#include "app/AppManager_Script.hpp"
#include "app/AudioManager_Script.hpp"
#include "backend/files/StorageManager_Script.hpp"
#include "competitions/MatchManager_Script.hpp"
#include "competitions/OnFromHere.hpp"
#include "content/BundleMatch.hpp"
#include "content/BundleTeam.hpp"
#include "content/ClassRuntime.hpp"
#include "core/MyLogger.hpp"
#include "core/SplashManager_Script.hpp"
#include "core/Utiliti.hpp"
#include "cosmetics/KoreoManager_Script.hpp"
#include "cosmetics/StadiumManager_Script.hpp"
#include "engine/device/machine.hpp"
#include "engine/render/surface.hpp"
#include "engine/ui/widgets.hpp"
#include "match/control/PerformanceClass.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "modes/InGameExtended.hpp"
#include "scenery/stadium/quality.hpp"
#include "scenery/stadium/sign.hpp"

static auto launcherExposed =
    Exposed<MatchManager_Script>("MatchManager_Script")
        .FIELD(isOnGameSquare)
        .FIELD(Klik_Play_Counter)
        .FIELD(popupLoadingMatch)
        .FIELD(popupLoadingMatchMessage)
        .FIELD(progressBar)
        .FIELD(matTeamKita)
        .FIELD(matTeamLawan)
        .FIELD(logoPopupScoreThin)
        .FIELD(popupBigScoreLogo)
        .FIELD(popupBigScorePertandingan)
        .FIELD(popupScorebig_TimKita)
        .FIELD(popupScorebig_TimLawan)
        .FIELD(arrParticleHitEffects)
        .FIELD(particleSparksHitEffects)
        .HANDLER(Klik_Play);

constexpr int kMemoryForTwoSkins_MB = 2501;
constexpr float kProgressGlide_s = 0.3f;
constexpr float kPopupComes_s = 0.1f, kMessageStays_s = 0.01f, kFlightBegins_s = 0.1f;

// ---- the loading popup ----------------------------------------------------------------------------------------------

static void ShowTeamsWhileLoading(Widget& popup) {
    // Fills the popup from the match context, and leaves it as it was while a team is missing. The
    // heading is the challenge's name and kind of moment if the match belongs to the challenge,
    // else the competition's name, or nothing without one.
    const auto& runtime = *ClassRuntime::instance;
    const auto& challenge = *InGameExtended::instance;
    if (!runtime.teamKita || !runtime.teamLawan) return;
    const auto show = [&](std::string_view side, const ClassTeam& team) {
        popup.find<Widget>(text(side, "/crest"))->picture(team.getLogo());
        popup.find<Widget>(text(side, "/team"))->text(team.getNamaTim());
    };
    show("ours", *runtime.teamKita);
    show("theirs", *runtime.teamLawan);
    Widget& heading = *popup.find<Widget>("competition");
    if (runtime.gameId == challenge.challengeGameId)
        heading.text(text(challenge.GetChallengeNameFull(), challenge.KindOfMoment()));
    else heading.text(runtime.currentMatch ? runtime.currentMatch->Name() : "");
    popup.find<Widget>("stadium")->text(runtime.namaStadion);
}

void MatchManager_Script::StartProgress() {
    ShowTeamsWhileLoading(*popupLoadingMatch);
    SetProgress("...", 0);
    // Set at once rather than by gliding, so that the bar does not start from where the last
    // launch left it.
    progressBar->value(0);
    popupLoadingMatch->show();
}

// Draws nothing itself: the flag makes the next onUpdate do it. Of several calls between two
// frames only the last is seen.
void MatchManager_Script::SetProgress(std::string_view message, int persen) {
    loadingMessage = message;
    loadingProgress = persen;
    isOnProgressLoad = true;
}

void MatchManager_Script::ResetProgress() {
    popupLoadingMatch->hide();
    // This raises the flag again, so one more drawing follows and takes the hidden bar back to 0.
    SetProgress("LOADING ...", 0);
    popupLoadingMatchMessage->text(loadingMessage);
}

void MatchManager_Script::DrawProgress() {
    popupLoadingMatchMessage->text(text("LOADING : ", loadingMessage, "         ", loadingProgress, " %"));
    // The bar runs from 0 to 1, so 80 percent becomes 0.8.
    progressBar->glideTo(float(loadingProgress) / 100, kProgressGlide_s);
    if (loadingProgress >= 100) ResetProgress();
}

void MatchManager_Script::onUpdate() {
    // Until the game state exists each frame only looks for it, and no progress is drawn.
    if (!inGame) {
        inGame = InGameState_Script::instance.get();
        return;
    }
    if (inGame->state == InGameState::OPENING_CEREMONY) AnimateOpeningCameraUpdate();
    // The flag is cleared before the drawing, not after: at 100 percent DrawProgress calls
    // ResetProgress, which raises it anew for the next frame.
    if (std::exchange(isOnProgressLoad, false)) DrawProgress();
}

// ---- into the match -------------------------------------------------------------------------------------------------

void MatchManager_Script::Klik_Play() {
    // A second press during a launch is ignored, as it would restart the steps halfway.
    if (launching.running()) return;
    check(ClassRuntime::instance->teamKita && ClassRuntime::instance->teamLawan, "a match needs two teams");
    OnFromHere::NoteCompetition();
    OnFromHere::NoteTeams();
    StartProgress();
    launching.restart(Launch());
}

/// Whichever step fails, nobody is left behind the popup.
Routine MatchManager_Script::Launch() {
    // Remembered before the steps begin, because Klik_Play_Async raises the counter as its very
    // last act. If the routine has stopped and the counter is unchanged, some step did not get
    // through.
    const int launchesBefore = Klik_Play_Counter;
    Run steps = start(Klik_Play_Async());
    co_await Until([&steps] { return !steps.running(); });
    if (Klik_Play_Counter != launchesBefore) co_return;
    ResetProgress();
    // Only a launch that got as far as game mode has to load the menu again; an earlier failure
    // just closes the popup and shows the hub.
    if (InGameState_Script::instance->OnGameMode) AppManager_Script::instance->LoadAppMenu();
    isOnGameSquare = false;
    Show();
}

/// The waits only let the popup be drawn between the steps, which take what time they need.
Routine MatchManager_Script::Klik_Play_Async() {
    co_await RealSeconds(kPopupComes_s);
    while (!InGameState_Script::instance->AreTeamsReady()) co_await NextFrame();   // just after the game's start
    isOnGameSquare = true;
    SetProgress("Init Player Formation..", 5);
    InGameExtended::instance->DoPopulateFormasi(0);
    co_await RealSeconds(kMessageStays_s);
    SetProgress("Init Audio..", 10);
    co_await RealSeconds(kMessageStays_s);
    AudioManager_Script::instance->PlayAudioMenu_FromRuntime_Asynced();
    // Decides which camera flight StartOpening picks, so it has to be set before that call.
    openingMode = OPENING_MODE_QUICK;
    SetProgress("Init Stadium..", 15);
    co_await RealSeconds(kMessageStays_s);
    PrepareStadium();
    SetProgress("Init Stadium Done..", 18);
    co_await RealSeconds(kMessageStays_s);
    SetProgress("Init Game Props..", 19);
    co_await RealSeconds(kMessageStays_s);
    // The game is loaded before StartOpening, which works on the match's performance, crests and
    // scoreboards.
    AppManager_Script::instance->LoadAppGame();
    warmUpPictures();
    SetProgress("Opening Game..", 80);
    co_await RealSeconds(kMessageStays_s);
    StartOpening();
    SetProgress("Opening Game..", 90);
    co_await RealSeconds(kMessageStays_s);
    SetProgress("Opening Game..", 95);
    co_await RealSeconds(kFlightBegins_s);
    Hide();
    AppManager_Script::instance->HideMenu();
    // The messages end at 95 percent, so DrawProgress never closes the popup on this path; it has
    // to be done here.
    ResetProgress();
    // Must stay last: Launch takes an unchanged counter for a failure and would bring the hub back
    // over a running match.
    ++Klik_Play_Counter;
}

void MatchManager_Script::PrepareStadium() {
    auto& stadium = *StadiumManager_Script::instance;
    // The name is broken into lines first, then written on each of the stadium's name boards
    // before the stadium is applied.
    const std::string name = FixNamaStadion(ClassRuntime::instance->namaStadion);
    for (const auto& board : stadium.stadiumNamaArr) board->text = name;
    stadium.ApplyStadium();
}

/// For PerformanceLawanGenerate: the stage of a tournament that the opponent is as strong as. From week to week they
/// grow; the best teams are a stage ahead, until all are at their strongest.
static int StageOfOpponent(const ClassRuntime& runtime) {
    constexpr int kFirst = 2, kLast = 4, kBestTeams = 5;
    // Dividing by levelMax + 1 keeps the last level within the third part. With levelMax 37,
    // levels 0 to 12 give 0, 13 to 25 give 1 and 26 to 37 give 2, hence stages 2, 3 and 4. A best
    // team gets 3, 4 and, capped, 4. Without a levelMax nothing grows.
    const int third = runtime.levelMax > 0 ? 3 * runtime.level / (runtime.levelMax + 1) : 0;
    return std::min(kFirst + third + (runtime.teamBundleLawan->level >= kBestTeams), kLast);
}

void MatchManager_Script::StartOpening() {
    const auto& runtime = *ClassRuntime::instance;
    openingQuote = true;
    openingQuoteStep = 0;
    pengaliAnimasi = 1.25f;
    KoreoManager_Script::instance->ResetLoadState();
    KoreoManager_Script::instance->Klik_Animate_OnStartup();
    if (openingMode == OPENING_MODE_LONG) AnimateOpeningCamera_Long();
    else AnimateOpeningCamera_Quick();
    MyLogger::LogAE(text("Match::Play ", Machine::memory_MB(), " :: ", 0));   // the graphics card's memory is unknown
    // At 2500 MB one skin is asked for, from 2501 MB on two.
    StadiumManager_Script::instance->Test_SkinUniform(Machine::memory_MB() < kMemoryForTwoSkins_MB ? 1 : 2);
    PerformanceClass::instance->PerformanceLawanGenerate(true, StageOfOpponent(runtime));
    PerformanceClass::instance->PerformancePlayerInit(runtime.teamKitaId);
    InGameState_Script::instance->playerLogicOff = false;
    HangUpCrests();
    ShowCompetitionOnScoreboards();
    SplashManager_Script::instance->Hide();
}

// ---- crests, logos and names ----------------------------------------------------------------------------------------

void MatchManager_Script::HangUpCrests() {
    const auto hangUp = [](Surface& board, const Ref<BundleTeam>& team) {
        // Without a team the board keeps the picture it has.
        if (!team) return;
        board.picture = StorageManager_Script::FindImage(false, team->logo);
        // Comes after the new picture is assigned, or the old one would be read once more.
        board.readAgain();
    };
    hangUp(*matTeamKita, ClassRuntime::instance->teamBundleKita);
    hangUp(*matTeamLawan, ClassRuntime::instance->teamBundleLawan);
}

// Puts the competition's logo and a title on the scoreboards, skipping parts that the scene lacks.
// Without a current match they stay as they are.
void MatchManager_Script::ShowCompetitionOnScoreboards() {
    const auto& runtime = *ClassRuntime::instance;
    if (!runtime.currentMatch) return;
    for (const auto& logo : {logoPopupScoreThin, popupBigScoreLogo})
        if (logo) logo->picture(runtime.currentMatch->GetLogoSprite());
    // A level named just like the stadium would show the same words twice, so the competition's
    // name takes its place.
    const bool stadiumOnly = runtime.namaLevel == runtime.namaStadion;   // that stands below
    const std::string& title = stadiumOnly ? runtime.namaPertandingan : runtime.namaLevel;
    if (popupBigScorePertandingan) popupBigScorePertandingan->text(text("-:: ", title, " ::-"));
}

void MatchManager_Script::UpdateMatLogoKitaLawan() {
    if (!ClassRuntime::instance->teamKita) return;
    HangUpCrests();
    for (const auto& half : {popupScorebig_TimKita, popupScorebig_TimLawan}) {
        if (!half) continue;
        // Switched off and on again once the new crests hang, so the order of HangUpCrests and
        // this loop matters.
        half->setActive(false);
        half->setActive(true);
    }
}

void MatchManager_Script::EnableNamaStadium(bool val) {
    for (const auto& board : StadiumManager_Script::instance->stadiumNamaArr)
        if (board) board->object().setActive(val);
}

// Breaks a stadium's name into lines for its boards. "A B C" becomes "A B" and "C", while "A B C
// D" becomes "A B C" and "D". The default name serves only callers that pass none, not those with
// an empty text.
std::string MatchManager_Script::FixNamaStadion(std::optional<std::string_view> stadion) {
    if (!stadion) return "Zelmora Stadium";
    const auto words = Utiliti::split(Utiliti::trimmed(*stadion), " ");
    const size_t lastOfLine = words.size() == 3 ? 1 : 2;   // three words a line, but never all on one
    std::string lines;
    for (size_t i = 0; i < words.size(); ++i) lines += words[i] + (i % 3 == lastOfLine ? " \n" : " ");
    // Takes off the blank that the loop puts after the last word too.
    lines = std::string(Utiliti::trimmed(lines));
    MyLogger::LogAE("Nama Stadion " + lines);
    return lines;
}

// ---- sparks ---------------------------------------------------------------------------------------------------------

void MatchManager_Script::ShowParticleHitEffects(Vec3 pos) { start(FlashAt(pos)); }

// Takes the flashes in turn, with three of them 0, 1, 2 and 0 again, while the sparks are one
// object shared by all hits. At least one flash is needed, since the index is a remainder of their
// number. The position comes by value because it is used after the wait, when the caller's may be
// gone.
Routine MatchManager_Script::FlashAt(Vec3 pos) {
    const int pool = int(arrParticleHitEffects.size());
    const Ref<Object> flash = arrParticleHitEffects[particleHitCounterEffects % pool];
    particleSparksHitEffects->setActive(false);
    flash->setActive(false);
    co_await GameSeconds(0.01f);
    // Moved while still switched off, so the flash does not appear at the place of its last hit.
    flash->place(pos);
    flash->setActive(true);
    particleSparksHitEffects->setActive(true);
    particleHitCounterEffects = (particleHitCounterEffects + 1) % pool;
}
