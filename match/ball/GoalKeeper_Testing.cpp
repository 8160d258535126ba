/*
 * Puts a keeper through a fixed show of clips, and sets up a single save by hand. Testing_SetUp
 * stores place and direction and starts the first step; Testing_OnGoing must then run every frame,
 * as it adds up the time that ends some steps. testKiperAction stands apart and only fills in the
 * fields of a save.
 */
#include "engine/render/lens.hpp"
#include "match/ball/GoalKeeper_Steps.hpp"
#include "match/engine/ScorerTimeHUD.hpp"

namespace keeping {
namespace {
// Guarding comes once after each set-up. The kick leads back to the run, so the other four go
// round until something stops them.
enum TestStep { kTestGuards, kTestRuns, kTestCheers, kTestBacksOff, kTestKicks };
constexpr float kTestGaitLasts_s = 3, kTestKickLasts_s = 5;
constexpr std::string_view kTestCheer = "mx_celebrate_semangat2", kTestRunUp = "backwards", kTestKick = "saque_esquina";

void BeginTestStep(Keeper& keeper, TestStep step, std::string_view clip = {}) {
    keeper.TestingStep = step;
    keeper.TestingElapsed = 0;
    // Guarding and running pass no clip, because Testing_OnGoing plays theirs every frame.
    if (!clip.empty()) keeper.PlayAnimator_Custom(clip);
}

bool HasShownTestClip(const Keeper& keeper, std::string_view clip, std::string_view nameInLog) {
    const float time = keeper.GetNormalizedTime_Animator(clip);
    keeper.WriteLog(text("Testing norm ", nameInLog, " ", time));
    // A normalized time of 1 means that the clip has played through once.
    return time >= 1;
}
}   // namespace
}   // namespace keeping

void GoalKeeper_Script::Testing_SetUp(Vec3 from, Vec3 arah) {
    TestingOn = true;
    TestingSource = from;
    TestingDirection = arah;
    keeping::BeginTestStep(*this, keeping::kTestGuards);
    constexpr Vec3 kCamera{0, 9, -50}, kFarGoal{0, 0, 50};
    if (Lens* lens = Lens::filming()) lens->cut(kCamera, lookAlong(kFarGoal - kCamera), lens->view);
}

void GoalKeeper_Script::Testing_OnGoing() {
    using namespace keeping;
    TestingElapsed += Clock::delta;
    Face(*this, TestingDirection);
    switch (TestingStep) {
    case kTestGuards:
        // Only in this step is he put back each frame; the later ones go on from where he is.
        object().place(TestingSource);
        PlayAnimator_RestGuard();
        if (TestingElapsed > kTestGaitLasts_s) BeginTestStep(*this, kTestRuns);
        break;
    case kTestRuns:
        PlayAnimator_Running();
        if (TestingElapsed > kTestGaitLasts_s) BeginTestStep(*this, kTestCheers, kTestCheer);
        break;
    case kTestCheers:
        if (HasShownTestClip(*this, kTestCheer, kTestCheer)) BeginTestStep(*this, kTestBacksOff, kTestRunUp);
        break;
    case kTestBacksOff:
        if (HasShownTestClip(*this, kTestRunUp, "waving_double")) BeginTestStep(*this, kTestKicks, kTestKick);
        break;
    case kTestKicks:
        // Ends by the clock, not by the clip's own time as the two steps before it.
        if (TestingElapsed > kTestKickLasts_s) BeginTestStep(*this, kTestRuns);
        break;
    }
}

void GoalKeeper_Script::testKiperAction() {
    constexpr float kLowUpTo_m = 1.1f, kMiddleUpTo_m = 1.7f, kStraightWithin_m = 0.5f;
    const GoalKeeper_Script& users = *inGame->keeper_script;
    // Placed before any distance is measured: if this is the same keeper, position() below is
    // already his initial place.
    users.object().place(users.initial_Position);
    const Vec3 ball = testPosisiBola->position();
    xDistanceJumpDown = std::fabs(position().x - ball.x);
    // A ball at 1.1 m gives 0, at 1.5 m gives 1, at 1.8 m gives 2.
    kiperOnActionBolaBawah = ball.y <= kLowUpTo_m ? 0 : ball.y <= kMiddleUpTo_m ? 1 : 2;
    // Sides follow the pitch's x, not the way he faces: 0.8 m towards greater x gives 1, 0.4 m
    // either way gives 0.
    kiperOnActionArah = xDistanceJumpDown <= kStraightWithin_m ? 0 : ball.x > position().x ? 1 : -1;
    kiperOnAction = true;
    AnimRunTrialRetry = 0;
    kiperOnActionMinutes = ScorerTimeHUD::instance->minutes;
}
