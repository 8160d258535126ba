/*
 * Brings challenges and penalties to the moment of a shot and asks the filming lens whether goal,
 * ball and man are in its picture. MeasureViews opens a kind, looks once at each of its levels
 * and, for passed balls, also follows a goal picture by picture. It then leaves by the exit before
 * the next kind is opened. Penalties come last, once for each side. One verdict gathers the
 * results, and a bad view does not stop the run.
 */
#include "tests/challenges/Views.hpp"

#include <cstdio>

#include "engine/render/lens.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "modes/challenge/ChallengeSteps.hpp"
#include "tests/challenges/Players.hpp"

namespace {
namespace views {
constexpr int kLevels = 15;
// The corners of a goal 8 wide and 2.7 high. All four must be seen for the goal to count as whole.
constexpr Vec3 kFeetOfPosts[] = {{-4, 0, -55}, {4, 0, -55}}, kTopsOfPosts[] = {{-4, 2.7f, -55}, {4, 2.7f, -55}};

InGameExtended& played() { return ChallengeBench::challenge(); }
// While no lens is filming nothing counts as seen, so a scene without a camera fails.
bool IsSeen(Vec3 place) { return Lens::filming() && Lens::filming()->sees(place); }
bool IsWholeGoalSeen() {
    return std::ranges::all_of(kFeetOfPosts, IsSeen) && std::ranges::all_of(kTopsOfPosts, IsSeen);
}

/// The pass has been played, he aims, or the computer's man is about to shoot.
bool GoesForGoal() {
    const int kind = played().challengeGameId;
    if (attempts::IsStillBall(kind)) return played().challengeReady;
    return attempts::IsPassedBall(kind) ? played().IsAttemptOpen() : played().challengeOnExecution;
}

int LevelsThatShowGoalAndMen(ChallengeBench& bench, bool log) {
    constexpr float kCameraSettles_s = 0.3f;
    int shown = 0;
    for (int level = 0; level < kLevels; ++level) {
        bench.Start(level);
        check(bench.RunUntil(GoesForGoal, 30), "nobody goes for goal");
        // Each level is judged by a single look, so the look must not fall into the camera's
        // movement.
        bench.Run(kCameraSettles_s);
        const bool goal = IsWholeGoalSeen(), ball = IsSeen(played().sphere->position()),
                   man = IsSeen(played().challengeExecutor->position() + Vec3{0, 0.9f, 0});
        shown += goal && ball && man;
        if (log || !(goal && ball && man))
            std::printf("    level %d:%s%s%s\n", level + 1, goal ? "" : " not the goal", ball ? "" : " not the ball",
                        man ? "" : " not the man");
    }
    return shown;
}

/// From the shot until the ball lies in the net and he has begun to rejoice.
int BlindPicturesOfGoal(ChallengeBench& bench, const ChallengePlayer& player) {
    constexpr float kAfterwards_s = 1.5f;
    Chance dice{1};
    bench.Start(0);
    const std::vector<Plan> plans = player.watch(bench);
    // Up to six rounds through the plans, beginning in the middle: with 10 plans the order is 5 to
    // 9, then 0 to 4. With no plans there is no attempt, and the check after the loop fails.
    for (size_t attempt = 0; attempt < 6 * plans.size(); ++attempt) {
        bench.Start(0);
        player.play(bench, plans[(attempt + plans.size() / 2) % plans.size()], Scatter(dice, 0));
        int inARow = 0, longest = 0;
        double decided_s = 0;
        (void)bench.RunUntil(
            [&] {
                const bool struck = played().challenge_camera_state >= attempts::kShotOfFlight;
                const bool sees = IsSeen(played().sphere->position()) || IsSeen({0, 1, -55});
                // A picture that shows ball or goal, or comes before the shot, sets the run back
                // to 0: blind, blind, seen, blind leaves longest at 2.
                longest = std::max(longest, inARow = struck && !sees ? inARow + 1 : 0);
                if (played().challengeResultDone != 0 && decided_s == 0) decided_s = Clock::real;
                return decided_s != 0 && Clock::real > decided_s + kAfterwards_s;
            },
            20);
        // What was counted in an attempt without a goal is thrown away; only the first goal is
        // judged.
        if (played().challengeResultDone == attempts::kGoal) return longest;
    }
    check(false, "no goal falls");
    return 0;
}
int PenaltiesThatShowGoal(ChallengeBench& bench) {
    InGameState_Script& match = *InGameState_Script::instance;
    bench.Open("penalty");
    bench.Tap("challenge-levels/penalty/next");
    bench.Tap("penalty-windows/tips/continue");
    int shown = 0;
    for (const bool ours : {true, false}) {
        match.pinaltiTimKita = ours;
        match._Click_Pinalti_Init_Next();
        // Readiness shows differently for each side: for ours by the active control, for the
        // computer's by pinaltyLawanReady.
        check(bench.RunUntil([&] { return ours ? match.pinaltiGameControl->active() : match.pinaltyLawanReady; }, 9),
              "no penalty comes");
        bench.Run(0.5f);
        shown += IsWholeGoalSeen() && IsSeen(match.pinaltiExecutorObject->position() + Vec3{0, 0.9f, 0});
    }
    return shown;
}
}   // namespace views
}   // namespace

bool MeasureViews() {
    using namespace views;
    bool sound = true;
    ChallengeBench bench;
    for (const ChallengePlayer& player : ChallengePlayers()) {
        if (player.kind == "moment" || player.kind == "corner") continue;
        bench.Open(player.button);
        const int shown = LevelsThatShowGoalAndMen(bench, false);
        // The levels have been measured before this line, so kinds that follow a failed one are
        // still played and printed.
        sound = sound && shown == kLevels;
        std::printf("%-9s whole goal, ball and man in the picture: %d of %d levels\n", std::string(player.kind).c_str(),
                    shown, kLevels);
        if (attempts::IsPassedBall(played().challengeGameId)) {
            const int blind = BlindPicturesOfGoal(bench, player);
            sound = sound && blind == 0;
            std::printf("%-9s neither ball nor goal while a goal falls: %d pictures in a row\n",
                        std::string(player.kind).c_str(), blind);
        }
        bench.Tap("challenge-play/exit");
        bench.Tap("challenge-result/leaving/yes");
    }
    const int penalties = PenaltiesThatShowGoal(bench);
    std::printf("penalties whole goal and taker in the picture: %d of 2 ends\n", penalties);
    return sound && penalties == 2;
}
