/*
 * Drives the game's challenges for tests: it brings the match to the home screen, opens a
 * challenge by tapping as a player would, and loads, starts and awaits single levels. The
 * constructor must have reached home before Open, and Open comes before the levels. Each wait has
 * a limit; all but the one for the outcome fail the test when it runs out.
 */
#include "tests/challenges/ChallengeBench.hpp"

#include "content/ClassRuntime.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "modes/InGameExtended.hpp"

constexpr int kBenchTeamKita = 122, kBenchTeamLawan = 226;

InGameExtended& ChallengeBench::challenge() { return *InGameExtended::instance; }

ChallengeBench::ChallengeBench(uint64_t seed) : ChallengeBench(WithoutAWindow(seed)) {}

ChallengeBench::ChallengeBench(const Options& options) : MatchBench("idle", options) {
    wayIn->staysAtHome = true;
    user->setEnabled(false);
    notes->setEnabled(false);
    // The arrival is asked first, because challenge() may only be used once its instance exists.
    check(RunUntil(
              [&] { return wayIn->HasArrived() && challenge().initDone && challenge().inGame->AreTeamsReady(); }, 120),
          "the home screen did not open");
    Run(dawdles_s);
}

void ChallengeBench::Tap(std::string_view widget) {
    // Remembers the success, so that the condition can be asked again without tapping a second
    // time.
    bool tapped = false;
    check(RunUntil([&] { return tapped = tapped || Hands::Tap(widget); }, 30), widget, " could not be tapped");
    Run(0.05f);
}

void ChallengeBench::Open(std::string_view button) {
    Run(1);
    // Both teams are set before the form is opened and started.
    ClassRuntime::instance->SetPropsKita(kBenchTeamKita);
    ClassRuntime::instance->SetPropsLawan(kBenchTeamLawan);
    Tap("tabs/challenge");
    Run(0.5f);
    Tap(text("panel-challenge/", button));
    Run(0.5f);
    Tap("challenge-form/start");
    check(InGameState_Script::instance->OnGameMode, "the challenge did not open");
}

int ChallengeBench::Levels() { return int(challenge().listLevelChallenge.size()); }

void ChallengeBench::Load(int level) {
    // Nothing may still be held down from the level before.
    hands.LetGo();
    InGameExtended& game = challenge();
    game.Klik_Challenge_Open();
    game.challengeLevelLatest = game.challengeLevelCurrent = level;
    if (game.popupChallengeBarvek) game.popupChallengeBarvek->setActive(false);
    game.Klik_Challenge_Tips_Close();
    // The lead-in runs over several frames; only after it may the start button be tapped.
    check(RunUntil([&] { return !game.challengeLeadIn.running(); }, 10), "the level was not loaded");
}

void ChallengeBench::Start(int level) {
    Load(level);
    Tap("challenge-play/start");
}

// 0 stands for no result yet, so a caller that gets 0 knows the level was still undecided when the
// limit of 60 ran out.
int ChallengeBench::AwaitOutcome() {
    (void)RunUntil([] { return challenge().challengeResultDone != 0; }, 60);
    return challenge().challengeResultDone;
}
