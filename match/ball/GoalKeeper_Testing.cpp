#include "engine/render/lens.hpp"
#include "match/ball/GoalKeeper_Steps.hpp"

namespace keeping {
namespace {
enum TestStep { kTestGuards, kTestRuns, kTestCheers, kTestBacksOff, kTestKicks };
constexpr float kTestGaitLasts_s = 3, kTestKickLasts_s = 5;
constexpr std::string_view kTestCheer = "mx_celebrate_semangat2", kTestRunUp = "backwards", kTestKick = "saque_esquina";

void BeginTestStep(Keeper& keeper, TestStep step, std::string_view clip = {}) {
    keeper.TestingStep = step;
    keeper.TestingElapsed = 0;
    if (!clip.empty()) keeper.PlayAnimator_Custom(clip);
}

bool HasShownTestClip(const Keeper& keeper, std::string_view clip, std::string_view nameInLog) {
    const float time = keeper.GetNormalizedTime_Animator(clip);
    keeper.WriteLog(text("Testing norm ", nameInLog, " ", time));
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
        if (TestingElapsed > kTestKickLasts_s) BeginTestStep(*this, kTestRuns);
        break;
    }
}
