// How an assist ends on goal: struck first time, or stopped and then shot.
#include "app/AudioManager_Script.hpp"
#include "match/control/PerformanceClass.hpp"
#include "match/engine/MatchEvents.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/player/KickParts.hpp"
#include "match/presentation/Camera_Script.hpp"

namespace kicks {
namespace {

// Values of stopAndShootStep, on which ExecuteStopAndShoot branches at each call. They run in this
// order, except that a clip which never starts leads from kStartingClip straight to
// kFollowingThrough.
enum FinishStep { kDeciding, kStartingClip, kWindingUp, kFollowingThrough };

// The length comes from the array itself, so a table can grow or shrink without a change to the
// draw.
template <size_t count>
float DrawOf(const float (&values)[count]) {
    return values[chance.whole(0, count - 1)];
}

/// That far into the pitch from the line of the goal he attacks; below 0: behind it.
float BeforeGoalLine(const Player_Script& man, float depth_m) {
    // AttackSign() makes one formula serve both directions: with sign 1 a depth of -5 adds 5 to
    // the z of the line, with sign -1 it subtracts 5.
    return man.GoalToAttack().z - depth_m * man.AttackSign();
}

/// `harder`: added to his power. Gives the pace and the factor on it.
std::pair<float, float> ShootAssistedBall(Player_Script& man, Vec3 aim, float harder, float lift) {
    InGameState_Script& match = *man.inGame;
    Sphere& ball = *man.sphere;
    // From here the order matters: the figure is brought to its touch and the ball released from
    // its owner before Launch gives it a velocity.
    CatchUpWithTouch(man);
    ball.setKinematic(false);
    ball.setOwner_Pencegahan();
    ball.Free();
    man.EnableCollider(false);
    match.goalTarget = aim;
    match.sasaranShootingKita->place(aim);

    // Power is the index into the multiplier table below, so it is forced into the table's range
    // first. The clamped value stays with the man.
    man.power = std::clamp(man.power, 0, PerformanceClass::kTopLevel);
    // An aim 10 m away gives pace 12; anything beyond about 16.7 m gives 20. The factor is applied
    // after this clamp, so the ball itself may leave faster than 20 or slower than 7.
    const float pace = std::clamp(1.2f * distance(ball.position(), aim), 7.0f, 20.0f);
    const float factor = PerformanceClass::arrPowerMultiplierDekat[man.power] + harder;
    Launch(man, aim, pace * factor, lift);

    match.SetLastTouched(&man.object());
    ball.KickBola_SoundEffectMetaActivate(man, false);
    AudioManager_Script::instance->PlayAudioKick_Asynced(AudioManager_Script::KICK_TIPE_SHOOT);
    NoteMatchEvent(MatchEvent::Shot, man.object(), match.GetAssistName());
    match.isOnAssistShoot = true;
    // The stored distance is squared, hence the root. StrikeAssist replaces this value for
    // headers, so it has to do so after this function returns.
    match.isOnAssistShootArahBawah =
        std::sqrt(man.distanceToGawangLawan.m2()) / match.isOnAssistShootArahBawahTestPembagi_v2;
    Camera_Script::instance->SetPredictableFastMove(Camera_Script::instance->GetPrediksiBola());
    man.RaiseShotSignal();
    man.WaitAfterShot();
    return {pace, factor};
}

// ---- stop and shoot

/// From the 25th minute on he tries from further out.
bool IsTooFarToShoot(const Player_Script& man) {
    // z times the sign grows towards the goal he attacks. A ball at 20 is too far out in minute
    // 10, but near enough in minute 30.
    return man.sphere->position().z * man.AttackSign() <= (ScorerTimeHUD::instance->minutes < 25 ? 27 : 17);
}

// Chooses between three ways: shoot, pass on to a man ahead, or run closer. Only the shot moves
// the step on here; after a step closer the next call decides anew, from the new position of the
// ball.
void DecideOnStoppedBall(Player_Script& man) {
    InGameState_Script& match = *man.inGame;
    man.sphere->GiveTo(man);
    man.stopAndShoot_ReAssist = IsTooFarToShoot(man);
    // Looked up only when he is too far out. Otherwise the reference is emptied, so no man from an
    // earlier decision is left in it.
    man.stopAndShoot_ReAssist_Penerima =
        man.stopAndShoot_ReAssist ? man.GetPlayerTerdekatKitaKeArahGawangMusuh(kOutOfReach) : nullptr;
    Player_Script* ahead = man.stopAndShoot_ReAssist_Penerima.get();
    man.stopAndShoot_RunCloser = man.stopAndShoot_ReAssist && !ahead;

    if (man.stopAndShoot_RunCloser) {
        if (match.isTracePenerimaAssist)
            Trace(man, "Check STOP AND SHOOT RunCloser tag {0} | no {1} | nama {2} ", man.tag, man.no, man.nama);
        man.PlayAnimator_Running();
        man.LookAtCustom(man.GoalToAttack());
        man.MoveForward(match.runFactorLain * 0.9f);
    } else if (ahead) {
        if (match.isTracePenerimaAssist)
            Trace(man, "Check STOP AND SHOOT ReAssist tag {0} | no {1} | nama {2} ", man.tag, man.no, man.nama);
        // He gives up his own part as receiver before the man ahead is named as the next one.
        man.StopAssistPenerima();
        match.Click_Control_Assist_Pure_AsLawan_OnCorner(man, ahead);
    } else {
        man.PlayFinishClip();
        man.stopAndShootStep = kStartingClip;
    }
}

// A time below 0 means that the clip is not playing yet. The clip is asked for again on up to four
// calls, counted from 0, and the call after those gives up without a shot.
void AwaitFinishClip(Player_Script& man) {
    constexpr int kReplays = 4;
    constexpr float kFacing_x[] = {
        -2.35f, 2.35f, -2, 2, -1.5f, 1.5f, -1, 1, 0, 0.5f, -0.5f, -2.75f, 2.75f, -1.75f, 1.75f};
    if (man.normTimeStopAndShoot >= 0) {
        man.EnableCollider(false);
        // This point, 5 m behind the goal line, only serves for facing during the wind-up. The
        // shot itself gets its own aim from DrawFinishAim.
        man.tackleAndShootTargetKick = {
            DrawOf(kFacing_x), 4, BeforeGoalLine(man, -5)};   // once: drawn in each frame, he would tremble
        man.stopAndShootStep = kWindingUp;
    } else if (man.stopAndShootStepAnimTrial++ < kReplays) man.PlayAnimator_Custom(man.actionTacklingGawangAnimResult);
    else {
        NoteMatchEvent(MatchEvent::GiveUp, man.object(), "the clip of the shot after a stop did not start");
        // With the time still below 0, the next call finds nothing to wait for in that step and
        // ends the role.
        man.stopAndShootStep = kFollowingThrough;
    }
}

/// The nearer he is, the lower he aims; from a sharp angle he aims less deep into the goal.
Vec3 DrawFinishAim(const Player_Script& man) {
    const Vec3 ball = man.sphere->position();
    const float x = chance.real(-2.75f, 2.75f) + Hurry(man), deep_m = std::abs(ball.z), wide_m = std::abs(ball.x);
    // Heights run from 0.6 to 3.8 here, from 0.6 to 3.4 in the next band and from 0.3 to 2.2
    // nearest the goal. A ball at z 50 and x 8 is aimed 0.5 m behind the line.
    if (deep_m <= 38) return {x, 1.5f + chance.real(-0.9f, 2.3f), BeforeGoalLine(man, -1.5f)};
    if (deep_m < 49) return {x, 1.5f + chance.real(-0.9f, 1.9f), BeforeGoalLine(man, 0.25f)};
    return {x, 1.2f + chance.real(-0.9f, 1), BeforeGoalLine(man, wide_m <= 6 ? -1.5f : wide_m <= 10 ? -0.5f : 0)};
}

void WindUpAndFinish(Player_Script& man) {
    constexpr float kStrike = 0.3f, kLifts[] = {3.5f, 4.5f, 5.2f, 6.4f};
    InGameState_Script& match = *man.inGame;
    // Up to 30 % of the clip he is kept turned to the point drawn earlier, on every call. The
    // first call past that mark strikes, and since the step changes in the same call, the aim is
    // drawn and the ball kicked once.
    if (man.normTimeStopAndShoot <= kStrike) {
        match.sasaranShootingKita->place(man.tackleAndShootTargetKick);
        man.LookAtCustom(man.tackleAndShootTargetKick);
        return man.EnableCollider(false);
    }
    const Vec3 aim = DrawFinishAim(man);
    const float lift = DrawOf(kLifts);
    Trace(man, "Sasaran ExecuteStopAndShoot ke {0} | normTimeStopAndShoot {1}", aim, man.normTimeStopAndShoot);
    const auto [pace, factor] = ShootAssistedBall(man, aim, 0.25f, lift);
    man.sphere->KickAfterFlag();
    man.stopAndShootStep = kFollowingThrough;
    if (!match.isTracePenerimaAssist) return;
    Trace(man,
          "AssistPenerima EXECUTE :: Stop And Shoot distanceBall {0} | powerMultiplier {1} | passYDist {2} | "
          "inGame.goalTarget {3}",
          pace, factor, lift, aim);
    Trace(man,
          "AssistPenerima EXECUTE :: Stop And Shoot | distanceToGawangLawan {0} inGame.isOnAssistShootArahBawah {1}",
          man.distanceToGawangLawan.m2(), match.isOnAssistShootArahBawah);
}

}   // namespace

float Hurry(const Player_Script& man) {
    constexpr float kWidest_m = 7, kWidestOverhead_m = 3;
    const bool overhead = man.inGame->assistMode == MatchAssistKinds::ASSIST_MODE_BICYCLE;
    const float widest_m = overhead ? kWidestOverhead_m : kWidest_m;
    // One opponent closer than 4 m is enough. Both sides of the comparison are squared distances,
    // so no root is needed.
    const bool marked = std::ranges::any_of(OtherTeam(man), [&](const Ref<Player_Script>& rival) {
        return squaredDistance(rival->position(), man.position()) < 4_m;
    });
    // Each call draws afresh, so a caller must keep the result for the whole kick. An unmarked man
    // gets 0 and his aim stays as it was.
    return marked ? chance.real(-widest_m, widest_m) : 0;
}
}   // namespace kicks

void Player_Script::PlayFinishClip() {
    constexpr SquaredDistance kTapIn = rootOf(15);   // 3.9 m
    // The name is stored because ExecuteStopAndShoot reads the time of this very clip and
    // AwaitFinishClip may have to start it again.
    actionTacklingGawangAnimResult = distanceToGawangLawan > kTapIn ? kicks::kHardKickClip : kicks::kPassClip;
    PlayAnimator_Custom(actionTacklingGawangAnimResult);
}

void Player_Script::ExecuteStopAndShoot() {
    using namespace kicks;
    // Read once before the branch, so that the steps work with the time of this call.
    normTimeStopAndShoot = GetNormalizedTime_Animator(actionTacklingGawangAnimResult);
    switch (stopAndShootStep) {
    case kDeciding:     return DecideOnStoppedBall(*this);
    case kStartingClip: return AwaitFinishClip(*this);
    case kWindingUp:    return WindUpAndFinish(*this);
    case kFollowingThrough:
        const bool steered = inGame->ControlledPlayer() == this;
        // A man whom the user steers is released after 65 % of the clip, others after 97 %. A time
        // below 0, when the clip is not playing, ends the wait at once.
        if (normTimeStopAndShoot >= 0 && normTimeStopAndShoot <= (steered ? 0.65f : 0.97f)) return;
        StopAssistPenerima();
        if (steered) state = CONTROLLING;
    }
}

// Strikes the ball as it arrives, with no steps spread over several calls. Its old motion and
// rotation are cleared first, so the shot depends on the new aim and lift alone.
void Player_Script::StrikeAssist() {
    using namespace kicks;
    constexpr float kAims_x[] = {-2.35f, 2.35f, -2, 2, -1.5f, 1.5f, -1, 1, 0, 0.5f, -0.5f},
                    kLifts[] = {3, 3.5f, 4.5f, 5.2f, 6.4f};
    constexpr SquaredDistance kCloseRange = 10_m;
    InGameState_Script& match = *inGame;
    sphere->Stop();
    sphere->object().turn({});
    match.afterShootingTag = isPlayerKita ? tags::kPlayerKita : tags::kPlayerLawan;
    ++(isPlayerKita ? match.tolvashKita : match.tolvashLawan);

    // The depth is positive, so this aim lies 1.5 m in front of the goal line, at a height from
    // 0.6 to 3.4.
    Vec3 aim{DrawOf(kAims_x), 1.5f + chance.real(-0.9f, 1.9f), BeforeGoalLine(*this, 1.5f)};
    aim.x += Hurry(*this);
    float lift = DrawOf(kLifts);
    // Close to goal an overhead kick must not rise too steeply. Of the lifts in the table only 6.4
    // is cut, to 5.5.
    if (match.assistMode == match.ASSIST_MODE_BICYCLE && distanceToGawangLawan <= kCloseRange)
        lift = std::min(lift, 5.5f);
    const auto [pace, factor] = ShootAssistedBall(*this, aim, 0.15f, lift);
    const bool header = match.assistMode == match.ASSIST_MODE_HEADING;
    // Has to follow ShootAssistedBall, which has just set the same field from the distance to
    // goal.
    if (header) match.isOnAssistShootArahBawah = chance.real(0.1f, 0.9f);

    if (!match.isTracePenerimaAssist) return;
    Trace(*this,
          "AssistPenerima EXECUTE distanceBall {0} | powerMultiplier {1} | passYDist {2} | inGame.goalTarget {3} | "
          "distanceToGawangLawan {4}",
          pace, factor, lift, aim, distanceToGawangLawan.m2());
    Trace(*this,
          "AssistPenerima EXECUTE :: Finally distanceBall {0} | powerMultiplier {1} | passYDist {2} | "
          "inGame.goalTarget {3}",
          pace, factor, lift, aim);
    Trace(*this,
          header ? "AssistPenerima EXECUTE HEADING :: distanceToGawangLawan {0} inGame.isOnAssistShootArahBawah {1}"
                 : "AssistPenerima EXECUTE :: distanceToGawangLawan {0} inGame.isOnAssistShootArahBawah {1}",
          distanceToGawangLawan.m2(), match.isOnAssistShootArahBawah);
}
