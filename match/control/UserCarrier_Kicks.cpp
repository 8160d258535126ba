#include <algorithm>
#include <cmath>

#include "engine/ui/widgets.hpp"
#include "match/ball/Sphere.hpp"
#include "match/control/UserCarrier.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"

namespace {

constexpr float kTurnBeforePass_deg = 50, kTurnBeforePassDone = 0.96f;
constexpr float kReceiverChosenEvery_s = 1.25f;
constexpr float kUnselectableAfterKick_s = 1, kPauseAfterUsersPass_s = 2;

/// As `passType` and `shootType` count.
int KickHeight(bool low, bool high) { return low ? 1 : high ? 2 : 0; }

/// One of the first `count` aims at the computer's goal.
Vec3 DrawGoalAim(const MatchPitch& game, int count) {
    return game.sasaranTargetGawangLawan.at(size_t(chance.whole(0, std::max(count, 1) - 1)))->position();
}

/// With an opponent at his heels nobody picks a corner, unless he curls.
Vec3 InstantAim(const InGameState_Script& game, const Player_Script& man) {
    constexpr float kAtHisHeels_m = 3;
    Vec3 aim = DrawGoalAim(game, int(game.sasaranTargetGawangLawan.size()) - 1);
    const bool pressed = std::ranges::any_of(game.oponentsScript, [&](const auto& opponent) {
        return flatDistance(opponent->position(), man.position()) < kAtHisHeels_m;
    });
    if (pressed && !game.isOnKickBanana) aim.x /= 2;
    return aim;
}

/// Nobody hits the same spot twice.
Vec3 AimStraightAhead(const Player_Script& man) {
    constexpr float kAway_m = 50, kAstray_deg = 2.5f;
    const Quat astray = turnAbout({0, 1, 0}, chance.real(-kAstray_deg, kAstray_deg));
    return man.position() + astray * man.forward() * kAway_m;
}

}   // namespace

// ---- passes ---------------------------------------------------------------------------------------------------------

bool UserCarrier::IsPassButtonPressed() const {
    return game.passOwnerKita == man.no && (game.isPressBtnPass || game.isPressBtnPassLow || game.isPressBtnPassHigh);
}

Frame UserCarrier::TurnBeforePass() {
    if (!IsPassButtonPressed() && (game.sasaranPassingTouch == kNoPoint || game.passOwnerKita != man.no))
        return Frame::GoesOn;
    if (!game.passingKitaPreCheck) return StartTurnBeforePass();
    if (!man.passingKitaPre) return Frame::GoesOn;

    const std::string& clip = man.passingKitaPreAnimasi;
    if (clip.empty()) {
        const Vec3 target = man.GetPassKitaPosisiTarget();
        man.passingKitaPre = man.GetAngle(target) >= kTurnBeforePass_deg;
        man.LookAtCustomSooner(target);
    } else if (man.GetNormalizedTime_Animator(clip) >= kTurnBeforePassDone) {
        man.passingKitaPre = false;
    } else if (!man.IsPlaying_Animator(clip)) {
        man.passingKitaPre = man.passingKitaPreTrial++ < 1;   // one more try; then he passes without it
        if (man.passingKitaPre) man.PlayAnimator_Custom(clip);
    }
    return Frame::Ends;
}

Frame UserCarrier::StartTurnBeforePass() {
    const Vec3 target = man.GetPassKitaPosisiTarget();
    const float angle_deg = man.GetAngle(target);
    man.GetPassTargetAndAnimasiPrePass_Kita(target);
    game.passingKitaPreCheck = true;
    const bool hasClip = !man.passingKitaPreAnimasi.empty();
    man.passingKitaPre = game.ENABLE_PASSSING_PRE && (hasClip || std::fabs(angle_deg) > kTurnBeforePass_deg);
    if (!man.passingKitaPre) return Frame::GoesOn;
    man.passingKitaPreTrial = 0;
    if (hasClip) man.PlayAnimator_Custom(man.passingKitaPreAnimasi);
    return Frame::Ends;
}

void UserCarrier::PredictReceiver() {
    if (const auto& label = game.popupPerformanceDistanceToGawangMusuh; label && label->shown())
        label->text(text(std::lround(man.distanceToGawangLawan.m2())));
    man.prediksiPassingTime += dt_s;
    if (man.prediksiPassingTime <= kReceiverChosenEvery_s) return;
    man.prediksiPassingTime = 0;
    man.prediksiPassingLast = float(Clock::now);
    int receiver = game.GetPlayerTerdekatGawangLawan(man.no);
    if (receiver < 0) receiver = chance.whole(0, kOutfieldPlayers - 1);
    game.prediksiPassingNo = receiver == man.no ? (receiver + 1) % kOutfieldPlayers : receiver;
}

Frame UserCarrier::Pass() {
    if (!IsPassButtonPressed() && game.sasaranPassingTouch == kNoPoint) return Frame::GoesOn;
    Vec3 target = man.sasaranPassingTouch = std::exchange(game.sasaranPassingTouch, kNoPoint);
    if (target == kNoPoint) {
        man.passType = KickHeight(game.isPressBtnPassLow, game.isPressBtnPassHigh);
        game.isPressBtnPass = game.isPressBtnPassLow = game.isPressBtnPassHigh = false;
        man.RevalidatePrediksiPassingNo();
        man.noTargetKita = game.prediksiPassingNo;
        target = game.playersScript.at(size_t(man.noTargetKita % kOutfieldPlayers))->position();
    }
    man.timeToBeSelectable = kUnselectableAfterKick_s;
    man.SetSTATE_PASSING(target);
    game.targetSpecial2D = {};
    game.timeDelayAfterPassKita = kPauseAfterUsersPass_s;
    return Frame::Ends;
}

// ---- shots ----------------------------------------------------------------------------------------------------------

Frame UserCarrier::Shoot() {
    const bool pressed = game.isPressBtnShoot || game.isPressBtnShootLow || game.isPressBtnShootHigh;
    if (!(pressed && game.shootOwnerKita == man.no) && !game.shootOnExecution) return Frame::GoesOn;
    TakeShotRequest();
    game.shootOnExecution = false;
    man.shootByDrag = !game.listDragging.empty();
    if (man.shootByDrag) {
        man.listDraggingLocal = game.listDragging;
    } else {
        const Vec3 aim = game.isShootFree ? AimStraightAhead(man) : InstantAim(game, man);
        AimAt(game.isOnKickBanana ? man.StartCurledAim(aim) : aim);
    }
    BeginShot();
    return Frame::Ends;
}

Frame UserCarrier::ShootCurled() {
    if (!game.isPressBtnShootBanana || game.shootOwnerKita != man.no) return Frame::GoesOn;
    game.isPressBtnShootBanana = false;
    if (game.listDragging.empty()) {
        TakeShotRequest();
        AimAt(DrawGoalAim(game, int(game.sasaranTargetGawangLawan.size())));
    } else {
        man.LookAtCustomSooner(game.listDragging.back());
        man.listDraggingLocal = game.listDragging;
    }
    BeginShot();
    return Frame::Ends;
}

void UserCarrier::TakeShotRequest() {
    if (game.listDragging.empty()) game.shootType = KickHeight(game.isPressBtnShootLow, game.isPressBtnShootHigh);
    game.isPressBtnShoot = game.isPressBtnShootLow = game.isPressBtnShootHigh = false;
}

void UserCarrier::AimAt(Vec3 aim) {
    game.goalTargetKita = aim;
    man.SteerTowardsShot(aim);
    man.LookAtCustomSooner(aim);
}

void UserCarrier::BeginShot() {
    man.PlayAnimator_Custom(man.animasiShooting);
    man.state = Player_State::SHOOTING;
    man.timeToBeSelectable = kUnselectableAfterKick_s;
    man.UpdateSpeedShoot();
    man.RaiseShotSignal();
    game.targetSpecial2D = {};
    ++game.counterDisplayHelpStamina;
}
