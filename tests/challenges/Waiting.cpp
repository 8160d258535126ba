/*
 * Measures how many seconds and presses lie between one try and the next, and holds them against
 * fixed limits. Wait does the measuring: it presses whatever leads on until its condition holds,
 * then prints a line. The functions around it bring the game to the start of each wait, by leaving
 * the ball alone, putting it into the goal or shooting a penalty. Challenges run first, and
 * penalties are measured even if those were too slow.
 */
#include "tests/challenges/Waiting.hpp"

#include <cstdio>
#include <set>

#include "engine/ui/probe.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "modes/challenge/ChallengeSteps.hpp"
#include "tests/challenges/ChallengeBench.hpp"

namespace {
InGameExtended& challenge() { return ChallengeBench::challenge(); }
InGameState_Script& match() { return *InGameState_Script::instance; }

/// Space, where it leads on and does not strike a ball.
bool PressOnward() {
    static const std::set<std::string_view> kStrikes{"kick", "shoot", "curl"};
    for (Widget* widget : Probe::tappableWidgets()) {
        const auto* button = dynamic_cast<Button*>(widget);
        // A press on one of the strikes would play the ball and so change the very try that is
        // being timed.
        if (!button || button->hotkey() != "Space" || kStrikes.contains(widget->object().name())) continue;
        if (Hands::Tap(widget->object().path())) return true;
    }
    return false;
}

struct Wish {
    const char* what;
    float seconds;
    int presses;
};

bool Wait(ChallengeBench& bench, const Wish& wish, const std::function<bool()>& over) {
    const double began_s = Clock::real;
    int presses = 0;
    const bool came = bench.RunUntil(
        [&, next_s = began_s]() mutable {
            // next_s moves on only after a press that was taken: a refused one is tried again at
            // the next poll, while taken ones lie at least 0.15 s apart. The press comes before
            // the test, so it counts even when the wait ends in the same poll.
            if (Clock::real >= next_s && PressOnward()) ++presses, next_s = Clock::real + 0.15;
            return over();
        },
        90);
    const float waited_s = float(Clock::real - began_s);
    std::printf("%-38s %4.1f s, %d presses (at most %.0f s, %d)%s\n", wish.what, waited_s, presses, wish.seconds,
                wish.presses, came ? "" : "  IT NEVER CAME");
    return came && waited_s <= wish.seconds && presses <= wish.presses;
}

void AwaitOutcome(ChallengeBench& bench) {
    // The last outcome must be cleared first, or it could be taken for that of the new attempt.
    check(bench.RunUntil([] { return challenge().challengeResultDone == 0; }, 90), "there is no next attempt");
    check(bench.AwaitOutcome() != 0, "an attempt has no outcome");
}

bool IsFirstTryOf(int level) {
    const InGameExtended& now = challenge();
    return now.challengeOnExecution && now.challengeLevelCurrent == level && now.challengeExecutionCounter == 0 &&
           now.challengeGlobalStep == attempts::kKick;
}

void PutBallIntoGoal(ChallengeBench& bench) {
    check(bench.RunUntil([] { return challenge().IsAttemptOpen(); }, 30), "no ball is on its way");
    Sphere& ball = *challenge().sphere;
    // Half a unit before the goal's plane at z -55, and moving towards it at 12 a second, the ball
    // needs about 0.04 s.
    ball.SetPosition({0, 1, -54.5f});
    ball.rgBody->velocity({0, 0, -12});
    AwaitOutcome(bench);
    check(challenge().challengeResultDone == attempts::kGoal, "the ball is not in");
}

bool WaitsOfChallenge(ChallengeBench& bench) {
    bench.Open("volley");
    bench.Start(0);
    AwaitOutcome(bench);
    bool brief = Wait(bench, {"a miss to the next try", 5, 1},
                      [] { return challenge().challengeExecutionCounter == 1 && challenge().challengeOnExecution; });
    // The second and the third try, again with nobody touching the ball. The condition for a new
    // try then asks for a counter back at 0.
    AwaitOutcome(bench), AwaitOutcome(bench);
    brief &= Wait(bench, {"the third miss to a new try", 5, 1}, [] { return IsFirstTryOf(0); });
    bench.Start(0);
    PutBallIntoGoal(bench);
    brief &= Wait(bench, {"a goal to the next level's try", 10, 2}, [] { return IsFirstTryOf(1); });
    bench.Tap("challenge-play/exit");
    bench.Tap("challenge-result/leaving/yes");
    return brief;
}

bool WaitsOfPenalties(ChallengeBench& bench) {
    const auto mayShoot = [] { return match().pinaltiTimKita && match().pinaltiGameControl->active(); };
    bench.Open("penalty");
    (void)Wait(bench, {"the list of levels to the first penalty", 9, 2}, mayShoot);
    bench.hands.Hold("Space", true);
    bench.Run(0.3f);
    bench.hands.Hold("Space", false);
    // mayShoot could still hold for the penalty being taken, and the next wait would then end at
    // once. So it begins only after this step.
    check(bench.RunUntil([] { return match().pinaltiGlobalStep == 1; }, 9), "he does not shoot");
    return Wait(bench, {"own penalty to own penalty", 18, 2}, mayShoot);
}
}   // namespace

bool MeasureWaiting() {
    ChallengeBench bench;
    const bool briefChallenges = WaitsOfChallenge(bench);
    return WaitsOfPenalties(bench) && briefChallenges;
}
