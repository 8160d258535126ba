/*
 * Runs the keeper through penalties and challenges, and through his mood afterwards.
 * RestAfterAction and ActInChallenge return Frame::Ends when they have used up his step and
 * Frame::GoesOn when they have not. In a penalty he may pace or lean until the shot, then guesses
 * or reads it; both ways end in SetArahGerakanBasedOnTrigger, and once kiperOnAction is set,
 * FacePenalty leaves him alone. Moods start in EnterMood, and ShowMood plays them and sends him
 * back to RESTING.
 */
#include <algorithm>
#include <span>

#include "core/GlobalClass.hpp"
#include "match/ball/GoalKeeper_Steps.hpp"
#include "modes/InGameExtended.hpp"

namespace keeping {
namespace {
constexpr float kAfterAction_s = 2, kShortestMood_s = 2;
constexpr Vec3 kPosesTowards{30, kStandingHeight, 30};
constexpr int kLastLevelOfPacing = 7;
constexpr float kStraightAtHim_m = 0.4f;

// The zeroed step makes ShowMood draw a new clip, and the zeroed time gives that clip its full
// showing.
void EnterMood(Keeper& keeper, GoalKeeper_State mood) {
    keeper.SetState(mood);
    keeper.stepBahagiaOrSedih = 0;
    keeper.timeToRestAgainAfterSedihBahagia = 0;
}

void PoseAfterAttempt(Keeper& keeper, const InGameExtended& challenge) {
    if (challenge.challengeResultDone == 1) {
        const std::string_view clip = Keeper::arrAnimasiChallengeDudukNew[keeper.animasiDudukSelected];
        if (!keeper.IsPlaying_Animator(clip)) keeper.PlayAnimator_Custom(clip);
        // Face looks at the flat direction only, so it does not matter that the minus also turns
        // the height round.
        Face(keeper, challenge.challengeExecutionCounter < 2 ? kPosesTowards : -kPosesTowards);
    } else if (challenge.challengeResultDone == -1) {
        Face(keeper, kPosesTowards);
        keeper.PlayAnimator_Custom(Keeper::arrAnimasiHoree[keeper.animasiHoreeSelected]);
    }
}

// The remainder wraps the last pose round to the first, which keeps both indexes inside their
// arrays.
void TurnToNextPoses(Keeper& keeper) {
    ++keeper.animasiDudukSelected %= int(Keeper::arrAnimasiChallengeDudukNew.size());
    ++keeper.animasiHoreeSelected %= int(Keeper::arrAnimasiHoree.size());
}

/// He picks a corner without looking, at a moment that differs from kick to kick.
void GuessAtPenalty(Keeper& keeper) {
    // The moment is drawn once for a kick: the flag holds it over the following steps and is
    // cleared when he dives. It lies between z -44.6 and -48.5, and he goes once the ball has come
    // that deep.
    if (!std::exchange(keeper.defineJarakToTebakAction, true)) {
        keeper.defineJarakToTebakActionValue = -(44.5f + chance.real(0.1f, 4));
        Trace(keeper, "Kiper ", keeper.object().name(), " Pinalti Random Move : defineJarakToTebakActionValue ",
              keeper.defineJarakToTebakActionValue);
    }
    if (keeper.sphere->position().z > keeper.defineJarakToTebakActionValue) return;
    const bool left = chance.whole(0, 99) < 50;
    const int height = chance.whole(0, 99) > 49 ? kMiddle : kLow;
    Trace(keeper, "Kiper Pinalti Random Move : Execute randomKiri ", left, " | atasBawah ", height, " | name ",
          keeper.object().name());
    keeper.SetArahGerakanBasedOnTrigger(left ? -1 : 1, height);
    keeper.defineJarakToTebakAction = false;
}

/// How long before the ball is there he has to start, for his hands to be where it comes.
float TimeOfDive(float aside_m, int height) {
    if (aside_m < kStraightAtHim_m) return 0.42f;             // a jump on the spot
    if (height == kMiddle) return 0.14f + 0.085f * aside_m;   // his hands soon sink again
    return (height == kLow ? 0.16f : 0.1f) + 0.12f * aside_m;
}

/// He waits to see where it goes; the higher the level, the less of its flight he needs for that. A ball that comes
/// close by needs a later dive, or he would be past it.
void ReadPenalty(Keeper& keeper) {
    constexpr float kFirstLevelSees_m = 5, kLessALevel_m = 0.25f;
    constexpr float kLowDiveReaches_m = 0.75f, kMiddleDiveReaches_m = 1.4f;   // above the grass
    const InGameState_Script& match = *keeper.inGame;
    const Vec3 ball = keeper.sphere->position(), expected = keeper.GetPrediksiBola(keeper.position().z);
    const float aside_m = expected.x - keeper.position().x, flown_m = match.pinaltiTitikPutih->position().z - ball.z;
    // The floor of 1 m/s keeps the time finite and positive for a ball that hardly moves or has
    // bounced back.
    const float arrives_s = (ball.z - keeper.position().z) / std::max(-keeper.sphere->rgBody->velocity().z, 1.0f);
    const int towardsBall = std::abs(aside_m) < kStraightAtHim_m ? 0 : aside_m > 0 ? 1 : -1;
    const bool expectedIt = towardsBall != 0 && towardsBall == match.keeperLeansTo;
    // He must see 5 m of flight at level 0 but only 3 m at level 8. If the ball goes to the side
    // he leaned to, he needs none of it.
    const bool sees = expectedIt || flown_m >= kFirstLevelSees_m - kLessALevel_m * float(match.challengeLevelCurrent);
    const int height = expected.y <= kLowDiveReaches_m ? kLow : expected.y <= kMiddleDiveReaches_m ? kMiddle : kUpper;
    // Asked again at every step until the ball is near enough in time; before that he just waits.
    // Direction 0 is the jump on the spot.
    if (sees && arrives_s <= TimeOfDive(std::abs(aside_m), height))
        keeper.SetArahGerakanBasedOnTrigger(towardsBall, height);
}

/// While the taker runs up: a step to where he expects it, which brings that corner within his reach.
void LeanAside(Keeper& keeper, float dt_s) {
    constexpr float kLeans_mps = 2, kFarthest_m = 1.1f;
    const InGameState_Script& match = *keeper.inGame;
    const float aside_m = keeper.position().x - keeper.initial_Position.x;
    if (!match.pinaltiStarted || std::abs(aside_m) >= kFarthest_m) return;
    keeper.object().position(keeper.position() + Vec3{float(match.keeperLeansTo) * kLeans_mps * dt_s, 0, 0});
}

bool PacesOnHisLine(const Keeper& keeper) {
    const InGameState_Script& match = *keeper.inGame;
    const bool unnerves = match.pinaltiExecutionKitaCounter == 3 || match.pinaltiExecutionKitaCounter == 6;
    return unnerves && match.pinaltiResultDone == 0 && keeper.sphere->position().z >= -50 &&
           match.challengeLevelCurrent <= kLastLevelOfPacing;
}

void PaceOnHisLine(Keeper& keeper, float dt_s) {
    const float level = float(InGameExtended::instance->challengeLevelCurrent);
    const float speed = std::clamp(keeper.inGame->kecepatanKepiting + 0.1f * level, 1.8f, 2.3f);
    StepRight(keeper, float(keeper.arahKepiting_v2) * speed * dt_s);
    keeper.PlayAnimator_Custom(
        keeper.arahKepiting_v2 == 1 ? Keeper::animasiKepitingKanan : Keeper::animasiKepitingKiri);
    const Vec3 here = keeper.position();
    // Between the two turning points he keeps his direction; a single point would have him tremble
    // on it.
    if (here.x > 0.7f) keeper.arahKepiting_v2 = -1;
    if (here.x < -0.8f) keeper.arahKepiting_v2 = 1;
    // Sidesteps follow his own right, so a body not quite square to the goal would drift
    // backwards; this sets him in front again.
    if (here.z <= -54.5f) keeper.object().position({here.x, here.y, -54.3f});
}

/// All penalties are taken at the user's end.
Frame FacePenalty(Keeper& keeper, float dt_s) {
    const InGameState_Script& match = *keeper.inGame;
    if (keeper.kiperOnAction || !match.pinaltiTimKita || !keeper.isGoalKeeperKita) return Frame::GoesOn;
    if (Keeper::afterShoot) match.pinaltiKiperRandom ? GuessAtPenalty(keeper) : ReadPenalty(keeper);
    else if (match.keeperLeansTo != 0) LeanAside(keeper, dt_s);
    // Asked a second time, because the guess or the reading above may just have started his dive,
    // which pacing must not disturb.
    if (keeper.kiperOnAction || !PacesOnHisLine(keeper)) return Frame::GoesOn;
    if (Keeper::afterShoot) {
        keeper.PlayAnimator_RestGuard();
        // After the shot he stops pacing, but the step goes on so that he can still react.
        return Frame::GoesOn;
    }
    PaceOnHisLine(keeper, dt_s);
    return Frame::Ends;
}
}   // namespace

// The first step picks the mood from the result, the next ones count to 2 s, and then the flag is
// cleared. A result of 0 gives no mood, only the pause. The step that clears the flag still ends
// here.
Frame RestAfterAction(Keeper& keeper, float dt_s) {
    if (!keeper.isKiperAfterActionBeud) return Frame::GoesOn;
    if (keeper.isKiperAfterActionBeud_Step == 0) {
        if (keeper.inGame->pinaltiResultDone == -1) keeper.PlayAnimator_KiperBahagia();
        if (keeper.inGame->pinaltiResultDone == 1) keeper.PlayAnimator_KiperSedih();
        keeper.isKiperAfterActionBeud_Step = 1;
        keeper.isKiperAfterActionBeud_Duration = 0;
    } else if ((keeper.isKiperAfterActionBeud_Duration += dt_s) > kAfterAction_s) {
        keeper.SetKiperAfterActionBeud(false);
    }
    return Frame::Ends;
}

Frame ActInChallenge(Keeper& keeper, float dt_s) {
    if (keeper.inGame->state == InGameState::PINALTI) return FacePenalty(keeper, dt_s);
    if (!keeper.inGame->isOnChallengeMode()) return Frame::GoesOn;
    const InGameExtended& challenge = *InGameExtended::instance;
    // The poses are moved on at step 1, before they are shown from step 2 on.
    if (challenge.challengeGlobalStep > 1) {
        PoseAfterAttempt(keeper, challenge);
        return Frame::Ends;
    }
    if (challenge.challengeGlobalStep == 1) TurnToNextPoses(keeper);
    return Frame::GoesOn;
}

// The first call only draws and starts a clip; later ones wait. He rests when the clip has run
// through or a running blend has replaced it, and more than 2 s have passed, so a short clip does
// not cut the mood short.
void ShowMood(Keeper& keeper, float dt_s) {
    if (IsGettingUp(keeper)) return;
    if (keeper.stepBahagiaOrSedih == 0) {
        using Clips = std::span<const char* const>;
        const Clips clips = keeper.state == Keeper::BAHAGIA ? Clips(Keeper::arrBahagia) : Clips(Keeper::arrSedih);
        keeper.PlayAnimator_Custom(clips[chance.whole(0, int(clips.size()) - 1)]);
        keeper.stepBahagiaOrSedih = 1;
        return;
    }
    keeper.timeToRestAgainAfterSedihBahagia += dt_s;
    const bool shown = keeper.RunningBlendOn || keeper.GetNormalizedTime_Animator(keeper.stateLastKnown) >= 1;
    if (!shown || keeper.timeToRestAgainAfterSedihBahagia <= kShortestMood_s) return;
    keeper.timeToRestAgainAfterSedihBahagia = 0;
    keeper.SetState(Keeper::RESTING);
}
}   // namespace keeping

// Going back to step 0 makes RestAfterAction choose the mood and start its count afresh.
void GoalKeeper_Script::SetKiperAfterActionBeud(bool val) {
    keeping::Trace(*this, "SetKiperAfterActionBeud");
    isKiperAfterActionBeud = val;
    isKiperAfterActionBeud_Step = 0;
}

void GoalKeeper_Script::PlayAnimator_KiperBahagia() { keeping::EnterMood(*this, BAHAGIA); }

void GoalKeeper_Script::PlayAnimator_KiperSedih() { keeping::EnterMood(*this, SEDIH); }
