/*
 * Plays a fixed round of poses and clips on one player, driven by a step number and a clock that
 * restarts with each step. Testing_SetUp has to come first; after that one of the Testing_OnGoing
 * methods is called per frame. Each adds the frame's time, then lets the current step decide
 * whether to go on. Step 0 is shown once, and the end of the round leads back to step 1.
 */
#include "match/player/Player_Testing.hpp"

#include "engine/render/lens.hpp"

constexpr float kStep_s = 3, kLastStep_s = 5;
constexpr Vec3 kCamera{0, 9, -50}, kCameraTarget{0, 0, 50};

void Player_Testing::Testing_SetUp(Vec3 from, Vec3 arah) {
    TestingStep = 0;
    TestingOn = true;
    TestingSource = from;
    TestingDirection = arah;
    TestingElapsed = 0;
    Lens::cutTo(kCamera, kCameraTarget);
}

// Has to come before the step is judged, so that the frame after a change is the first one counted
// for the new step.
void Player_Testing::BeginFrame() {
    TestingElapsed += Clock::delta;
    LookAtCustom(TestingDirection);
}

void Player_Testing::Leave(int step) {
    TestingStep = step;
    TestingElapsed = 0;
}

// Puts him back on the spot in every frame of the step, so he cannot drift from it while he
// stands.
void Player_Testing::Stand(RUNNING_STATE blend) {
    PlaceAt(TestingSource);
    AnimateRunningBlend(blend);
}

// One round: 3 s standing, 3 s running, both clips to their end, then 5 s of the backward run.
// Later rounds begin with the running.
void Player_Testing::RunRound(std::string_view first, std::string_view second) {
    switch (TestingStep) {
    case 0:
        Stand(RUNNING_STATE::IDDLE_GUARD);
        if (StepOver(kStep_s)) Leave(1);
        break;
    case 1:
        AnimateRunningBlend(RUNNING_STATE::RUNNING);
        if (!StepOver(kStep_s)) break;
        Leave(2);
        PlayAnimator_Custom(first);
        break;
    case 2: {
        const float played = GetNormalizedTime_Animator(first);
        WriteLog(text("Testing norm 3D_short_pass ", played, " | isPassingOnGoing ", isPassingOnGoing));
        // A negative time, for a clip that has not begun yet, also waits here.
        if (played < 1) break;
        Leave(3);
        PlayAnimator_Custom(second);
        break;
    }
    case 3: {
        const float played = GetNormalizedTime_Animator(second);
        WriteLog(text("Testing norm ", second, " ", played));
        if (played < 1) break;
        Leave(4);
        PlayAnimator_Custom("3D_back_run_ori");
        break;
    }
    case 4:
        if (StepOver(kLastStep_s)) Leave(1);   // no clip: the blend of step 1 takes over
        break;
    }
}

void Player_Testing::Testing_OnGoing() {
    BeginFrame();
    RunRound("waving_double", "waving_double");
}

void Player_Testing::Testing_OnGoing_Normal() {
    BeginFrame();
    // Set before RunRound so that the log line written in step 2 already shows it in the same
    // frame.
    if (TestingStep == 2 && GetNormalizedTime_Animator("3D_short_pass") >= 0) isPassingOnGoing = true;
    RunRound("3D_short_pass", "pemanasan_2");
}

// The warm-up clip is started on leaving step 0, so only the first round shows it. When step 3
// leads back to step 1, he stays on guard for 3 s and leaps again.
void Player_Testing::Testing_OnGoingx() {
    WriteLog(text("Testing TestingStep ", TestingStep, " | TestingElapsed ", TestingElapsed));
    BeginFrame();
    const float leap = GetNormalizedTime_Animator("nub_jump_harimau");
    switch (TestingStep) {
    case 0:
        Stand(RUNNING_STATE::IDDLE);
        if (!StepOver(kStep_s)) break;
        Leave(1);
        PlayAnimator_Custom("pemanasan_1");
        break;
    case 1:
        if (!StepOver(kStep_s)) break;
        Leave(2);
        // Cleared just before the leap, so the value logged in step 2 belongs to this leap.
        isPassingOnGoing = false;
        PlayAnimator_Custom("nub_jump_harimau");
        break;
    case 2:
        WriteLog(text("Testing norm ", leap, " | isPassingOnGoing ", isPassingOnGoing));
        if (leap < 1) break;
        Leave(3);
        AnimateRunningBlend(RUNNING_STATE::IDDLE_GUARD);
        break;
    case 3:
        if (StepOver(kLastStep_s)) Leave(1);
        break;
    }
}
