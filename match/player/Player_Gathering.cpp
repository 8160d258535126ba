// The "light transition": a man who has won a loose ball gathers it, then carries it a moment towards the goal.
#include "engine/ui/widgets.hpp"
#include "match/engine/MatchEvents.hpp"
#include "match/player/KickParts.hpp"
#include "match/player/Player_Steps.hpp"

namespace kicks {
namespace {

constexpr SquaredDistance kBallLost = 3_m, kRivalNear = 4_m;
constexpr SquaredDistance kTimeToPass = rootOf(10), kRivalAtGatherTurn = rootOf(17);   // 3.2 and 4.1 m
constexpr std::string_view kGatherTurnClip = "roulette_peralihan_ringan";

// ---- leaving it with a kick

void LeaveGatheringForKick(Player_Script& man) {
    // For his next second of play he cannot become the active player, and clearing
    // isOnPeralihanRingan marks the gathering as over, so his new state is left to play the kick.
    man.temporallyUnselectable = true;
    man.timeToBeSelectable = 1;
    man.isOnPeralihanRingan = false;
}

// The receiver's number goes into the field of his own side, and it is set before
// SetSTATE_PASSING, the same order as at a kick-off.
void PassOutOfGathering(Player_Script& man) {
    (man.isPlayerKita ? man.noTargetKita : man.noTargetLawan) = man.GetTargetPassing();
    man.ForgetPassRequest();
    man.SetSTATE_PASSING();
    LeaveGatheringForKick(man);
}

void ShootOutOfGathering(Player_Script& man) {
    // KickUnderPressure does not shoot while this is set. LeaveGatheringForKick leaves it on;
    // StopPeralihanRingan clears it.
    man.isOnPeralihanRinganLari = true;
    man.LookAtCustom_Biasane(man.inGame->goalTargetKita);
    man.state = Player_Script::SHOOTING;
    man.UpdateSpeedShoot();
    man.PlayAnimator_Custom(man.animasiShooting);
    man.RaiseShotSignal();
    LeaveGatheringForKick(man);
}

/// The computer's man passes before the user's gets to him, and shoots when he is there and the goal is near.
bool KickUnderPressure(Player_Script& man) {
    const Player_Script* rival = RivalOf(man);
    if (man.isPlayerKita || !rival) return false;
    const Vec3 at = man.position();
    // The computer attacks towards negative z, so this box is 15 m deep and 20 m wide: z -40 with
    // x 5 is inside, z -30 is not.
    const bool beforeGoal = at.z > -50 && at.z < -35 && std::abs(at.x) < 10;
    // A rival 4.5 m from the ball brings a pass. At 2.5 m it is a shot, but only in the box before
    // the goal; otherwise, as at 3.1 m, he keeps carrying.
    if (rival->distanceToBola > kTimeToPass && rival->distanceToBola < 6_m) PassOutOfGathering(man);
    else if (rival->distanceToBola < 3_m && beforeGoal && !man.isOnPeralihanRinganLari) ShootOutOfGathering(man);
    else return false;
    return true;
}

// ---- carrying it

void PlayGatherTurn(Player_Script& man) {
    constexpr float kReplayAfter_s = 0.2f, kTurnDone = 0.95f;
    const float clip = man.GetNormalizedTime_Animator(man.arahPeralihanBelokanAnimasi);
    // A negative time means that the clip is not playing. The retry clock runs only then, so the
    // clip is asked for again about every 0.2 s until it shows.
    if (clip < 0 && (man.arahPeralihanBelokanRetryDuration += Clock::delta) > kReplayAfter_s) {
        man.PlayAnimator_Custom(man.arahPeralihanBelokanAnimasi);
        man.arahPeralihanBelokanRetryDuration = 0;
    }
    if (clip < kTurnDone) return;
    man.LookAtCustom(man.GoalToAttack());
    man.AnimateRunningBlend(RUNNING_STATE::IDDLE_GUARD);
    // Step 1 hands the following frames to PauseAfterGatherTurn.
    man.arahPeralihanBelokanGayaStep = 1;
}

void PauseAfterGatherTurn(Player_Script& man) {
    constexpr float kPause_s = 0.35f;
    man.LookAtCustom(man.GoalToAttack());
    man.arahPeralihanBelokanGayaIddle += Clock::delta;
    // A rival within 4.1 m cuts the pause short. With the flag off CarryGatheredBall runs on, and
    // it starts no second turn because StartGatherTurn has used up its check.
    if (IsRivalWithin(man, kRivalAtGatherTurn) || man.arahPeralihanBelokanGayaIddle > kPause_s)
        man.arahPeralihanBelokanGaya = false;
    // The computer's man goes on carrying after the pause. The user's man, once in control or
    // holding the ball, leaves the whole gathering here.
    if (!man.isPlayerKita || (man.state != Player_Script::CONTROLLING && !man.HoldsBall())) return;
    man.StopPeralihanRingan();
    man.arahPeralihanBelokanGaya = false;
    man.arahPeralihanBelokanGayaStep = 0;
}

/// Asked once: does the goal lie so far off his way that he turns with a clip?
bool StartGatherTurn(Player_Script& man) {
    constexpr float kWithoutClip_deg = 50;
    // RunOnToLooseBall sets the check when the carry begins; the exchange uses it up, so later
    // frames of the carry do not restart the turn.
    if (!std::exchange(man.arahPeralihanBelokanCheck, false)) return false;
    man.arahPeralihanAkhir = man.GoalToAttack();
    // Both directions start where the carry began: one is the way he faced then, the other leads
    // to the goal. With the goal straight ahead the angle is 0 and he just runs; with it square to
    // his side it is 90, above 50, and the clip plays.
    const float off_deg =
        angleBetween(man.arahPeralihanAwal - man.arahPeralihanBase, man.arahPeralihanAkhir - man.arahPeralihanBase);
    man.arahPeralihanBelokanGaya = off_deg > kWithoutClip_deg && off_deg != 155;
    man.arahPeralihanBelokanAnimasi = man.arahPeralihanBelokanGaya ? kGatherTurnClip : "";
    man.arahPeralihanBelokanRetryDuration = 0;
    man.arahPeralihanBelokanGayaStep = 0;
    if (man.arahPeralihanBelokanGaya) man.PlayAnimator_Custom(kGatherTurnClip);
    return man.arahPeralihanBelokanGaya;
}

// One of these is enough: time, the keeper being close, or coming near an end or side of the
// pitch.
bool HasCarriedFarEnough(const Player_Script& man) {
    const Vec3 at = man.position();
    return man.isOnPeralihanRingan_PascaDuration > 1.5f || man.distanceToKiperLawan < 6_m || std::abs(at.z) >= 38 ||
           std::abs(at.x) >= 30;
}

void CarryGatheredBall(Player_Script& man) {
    constexpr float kHarassed_s = 3.1f;
    // The turn and its pause take the whole frame, so the time they last does not count towards
    // the limits of the carry.
    if (man.arahPeralihanBelokanGaya)
        return man.arahPeralihanBelokanGayaStep == 0 ? PlayGatherTurn(man) : PauseAfterGatherTurn(man);
    man.isOnPeralihanRingan_PascaDuration += Clock::delta;
    const bool pressed = IsRivalWithin(man, kRivalNear);
    // A near rival makes him hold on longer and then pass; without one he simply stops. At 2 s he
    // still runs on with a rival within 4 m, but the carry ends at once when that rival drops
    // back, since 2 is above 1.5.
    if (pressed ? man.isOnPeralihanRingan_PascaDuration > kHarassed_s : HasCarriedFarEnough(man)) {
        man.isOnPeralihanRingan = man.isOnPeralihanRingan_Pasca = false;
        return pressed ? PassOutOfGathering(man) : man.AnimateRunningBlend(RUNNING_STATE::IDDLE);
    }
    if (StartGatherTurn(man)) return;
    man.LookAtCustom(man.GoalToAttack());
    man.AnimateRunningBlend_RunningWithDistance(man.distanceToGawangLawan);
}

// Both ways of gathering end here; from the next frame UpdatePeralihanRingan sends him to the
// carry.
void BeginCarry(Player_Script& man) {
    man.isOnPeralihanRingan_Pasca = true;
    man.isOnPeralihanRingan_PascaDuration = 0;
}

// ---- gathering it with a touch clip

void TouchLooseBall(Player_Script& man) {
    constexpr int kReplays = 3;
    constexpr float kAtFoot_m = 0.15f;
    constexpr SquaredDistance kInReach = 1.5_m;
    const std::string& touch = man.isOnPeralihanRinganAnimasi;
    const float clip = man.GetNormalizedTime_Animator(touch);
    // A clip that has not got going is asked for up to three times, and nothing else is done in
    // those frames. After that the code below runs whether it plays or not.
    if ((clip == 0 || !man.IsPlaying_Animator(touch)) && man.isOnPeralihanRinganTrial < kReplays) {
        ++man.isOnPeralihanRinganTrial;
        return man.PlayAnimator_Custom(touch);
    }
    if (man.distanceToBola < kInReach) {
        // The clip's name tells the foot. For an unturned man at (10, 0, 5) a "kiri" clip puts the
        // ball at (9.85, 0, 5.15), and this is repeated each frame so that the ball stays there.
        const float side = touch.find("kiri") != std::string::npos ? -1 : 1;
        man.sphere->SetPosition(man.object().toWorld({side * kAtFoot_m, 0, kAtFoot_m}));
        man.sphere->GiveTo(man);
    }
    if (clip < 0) NoteMatchEvent(MatchEvent::GiveUp, man.object(), "the touch's clip did not start");
    // The carry also begins when the clip failed or the ball got away, so a failed touch cannot
    // hold him in this step.
    if (clip < 0 || clip > 0.99f || man.distanceToBola > kBallLost) BeginCarry(man);
}

// ---- gathering it on the run

void NoteBallGathered(Player_Script& man) {
    man.isOnPeralihanRingan_Owned = true;
    man.isOnPeralihanRingan_OwnedDuration = 0.1f;
}

/// Near a line he turns back into the pitch; elsewhere the computer's man gets away from the user's.
void SteerGatheredBall(Player_Script& man) {
    constexpr float kThere_m = 1.5f;
    const Vec3 at = man.position();
    if (std::abs(at.z) >= 48) return man.LookAtCustomSooner(man.GoalToAttack());
    // AttackSign makes z grow towards the goal he attacks. Close to that end he turns straight
    // back when far out, as at x 25, and otherwise heads for the nearer side: from x -8 towards x
    // -30.
    if (at.z * man.AttackSign() >= 38) {
        if (std::abs(at.x) > 20) man.LookAtCustomSooner({at.x, at.y, 0});
        else if (at.x != 0) man.LookAtCustomSooner({std::copysign(30.0f, at.x), at.y, at.z});
        return;
    }
    if (std::abs(at.x) >= 30 ||
        (man.lokasiAmanOnPeralihan_Captured && flatDistance(at, man.lokasiAmanOnPeralihan_Posisi) < kThere_m)) {
        man.lokasiAmanOnPeralihan_Posisi = man.GoalToAttack();   // for good, or he would run to and fro
        man.lokasiAmanOnPeralihan_Captured = true;
    }
    // The safe place is looked for once; the flag keeps him from choosing a new one in each frame
    // that the rival is near.
    if (!man.isPlayerKita && !man.lokasiAmanOnPeralihan_Captured && IsRivalWithin(man, kRivalNear)) {
        man.lokasiAmanOnPeralihan_Posisi = man.CariLokasiAman();
        man.lokasiAmanOnPeralihan_Captured = true;
    }
    if (man.lokasiAmanOnPeralihan_Captured) man.LookAtCustomSooner(man.lokasiAmanOnPeralihan_Posisi);
}

void RunOnToLooseBall(Player_Script& man) {
    constexpr float kHeldLongEnough_s = 2;
    constexpr SquaredDistance kAtFeet = 0.8_m;
    if (!man.isOnPeralihanRingan_Owned) {
        // He may already have been given the ball by other means, which counts as gathered. If
        // another man is about to kick it more than 1 m away, he stands guard instead of running
        // in.
        const Player_Script* carrier = man.sphere->owner_script.get();
        if (carrier == &man) NoteBallGathered(man);
        else if (carrier && carrier->IsAboutToKick() && man.distanceToBola > 1_m)
            return man.AnimateRunningBlend(RUNNING_STATE::IDDLE_GUARD);
    }
    man.AnimateRunningBlend_RunningWithDistance(man.kNoSlowingDown);
    if (man.distanceToBola < kAtFeet) {
        man.sphere->GiveTo(man);
        // Only on the first touch: repeated in each frame, this would put the clock back to 0.1 s
        // and the 2 s below would never pass.
        if (!man.isOnPeralihanRingan_Owned) NoteBallGathered(man), man.lokasiAmanOnPeralihan_Captured = false;
    }

    if (!man.isOnPeralihanRingan_Owned) man.LookAtCustomSooner(man.sphere->position());
    else if (man.isPlayerKita && man.inGame->BtnArahPemain->axes() != Vec2{}) {
        // A push on the user's stick ends the gathering at once and gives him control.
        man.isOnPeralihanRingan = man.isOnPeralihanRingan_Owned = false;
        man.state = Player_Script::CONTROLLING;
        return;
    } else {
        man.isOnPeralihanRingan_OwnedDuration += Clock::delta;
        SteerGatheredBall(man);
    }

    // Holding the ball, he goes on until the clock, which starts at 0.1, passes 2 s. Without it he
    // keeps chasing while it is within 3 m.
    if (man.HoldsBall() ? man.isOnPeralihanRingan_OwnedDuration <= kHeldLongEnough_s : man.distanceToBola <= kBallLost)
        return;
    // Taken before the carry turns him, for the angle in StartGatherTurn. The 50 m only give a
    // direction; their length does not change the angle.
    man.arahPeralihanBase = man.position();
    man.arahPeralihanAwal = man.position() + man.forward() * 50;
    man.arahPeralihanBelokanCheck = true;
    BeginCarry(man);
}

}   // namespace
}   // namespace kicks

void Player_Script::StopPeralihanRingan() {
    // The flags of the turn are not among these, so PauseAfterGatherTurn resets them itself.
    isOnPeralihanRingan = isOnPeralihanRinganLari = isOnPeralihanRingan_Owned = isOnPeralihanRingan_Pasca = false;
}

// Ends keeps his state from acting in this frame. The request to play the ball is tested first, so
// that it can break into any step of the gathering; then come a ball out of reach, the carry, and
// the touch or the run as isOnPeralihanRinganTipe says.
Frame Player_Script::UpdatePeralihanRingan() {
    using namespace kicks;
    if (HoldsBall() && player_steps::IsAskedToPlayBall(*this)) {
        StopPeralihanRingan();
        return Frame::GoesOn;   // his state serves the request in this very frame
    }
    if (distanceToBola > kOutOfReach) isOnPeralihanRingan = false;
    else if (isOnPeralihanRingan_Pasca) {
        if (!KickUnderPressure(*this)) CarryGatheredBall(*this);
    } else if (isOnPeralihanRinganTipe != 0) TouchLooseBall(*this);
    else RunOnToLooseBall(*this);
    return Frame::Ends;
}
