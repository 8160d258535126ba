// What a man does whom a level has given an action.
#include "modes/challenge/ChallengeSteps.hpp"

namespace {
using Place = ChallengePosisi;
// Carries a man through the action of his level, one small step with each call of
// PlayChallengeAction. That method sorts out who must not act now, CarryOutAction chooses by
// isOnChallengeAksiTipe, and ActInAttempt holds the actions that wait for challengeOnExecution. A
// chain such as run, kick, rest comes about because one action turns into the next. They share
// isOnChallengeAksiStep, which is the leg of the way for a shuttle and the progress of the clip
// for a kick, so TurnActionInto sets it back to 0.
constexpr float kSlowRun_mps = 3.35f, kSideStep_mps = 3.05f;
constexpr float kActionClipIsOver = 0.9f, kActionKickLeavesFoot = 0.3f;
constexpr SquaredDistance kLeapsWithin = 3_m;
constexpr float kRestBeforePlay_s = 1.5f;

void TurnActionInto(Player_Script& man, Place::Aksi action) {
    man.isOnChallengeAksiTipe = action;
    man.isOnChallengeAksiStep = 0;
}

// Within a metre counts as there, so a run ends a little short of its mark.
bool HasReached(const Player_Script& man, const Object& mark) {
    return squaredDistance(man.position(), mark.position()) < 1_m;
}

/// One step; true once he is there.
bool RunToMark(Player_Script& man, const Object& mark, float speed_mps) {
    man.LookAtCustom(mark.position());
    man.MoveForward(speed_mps * man.kStepShare);
    man.PlayAnimator_Running();
    return HasReached(man, mark);
}

bool RunToMark(Player_Script& man, const Object& mark) { return RunToMark(man, mark, man.inGame->runFactorLain); }

// The ball is set anew with each call, about 0.67 m before him and 0.2 m up, so it goes where he
// goes and not by its own speed. It also rolls on by a fixed 10 per call, however long the frame
// was.
void KeepBallAtFoot(Player_Script& man) {
    Sphere& ball = *man.sphere;
    ball.SetPosition(man.position() + man.forward() / 1.5f + man.object().up() / 5);
    ball.Stop();
    ball.object().turn(turnAbout(man.object().right(), 10) * ball.object().turn());
}

// The first leg leads to Duo2, the next to Duo1, and so on. Both marks are used unasked, so the
// caller must have made sure of them.
void Shuttle(Player_Script& man) {
    int& leg = man.isOnChallengeAksiStep;
    if (RunToMark(man, leg == 0 ? *man.isOnChallengeAksiTargetDuo2 : *man.isOnChallengeAksiTargetDuo1)) leg = 1 - leg;
}

void ShuttleUntilKick(Player_Script& man) {
    ChallengeLevel_Script& level = *InGameExtended::instance->challengePosisiFormasi;
    Shuttle(man);
    KeepBallAtFoot(man);
    // The time runs on before the attempt is under way. If it is up by then, he kicks as soon as
    // challengeOnExecution is true.
    level.timeToKickTimer += Clock::delta;
    if (level.timeToKickTimer < level.timeToKick || !InGameExtended::instance->challengeOnExecution) return;
    TurnActionInto(man, Place::KICK);
    man.PlayAnimator_Custom(man.actionKickKerasAnim);
    man.timeToRetry = -1;
}

void StepSideways(Player_Script& man, float toHisRight, std::string_view clip) {
    if (!man.isOnChallengeAksiTargetDuo1) return TurnActionInto(man, Place::REST);
    // He must face the mark before he moves, for his step goes along his own right-hand side:
    // toHisRight is 1 or -1. He watches Duo1 all the way, but it is the other target that ends it.
    man.LookAtCustom(man.isOnChallengeAksiTargetDuo1->position());
    man.object().position(
        man.position() + man.object().right() * (toHisRight * kSideStep_mps * man.kStepShare * Clock::delta));
    man.PlayAnimator_Custom(clip);
    if (HasReached(man, *man.isOnChallengeAksiTarget)) TurnActionInto(man, Place::REST);
}

/// Asks for it once a second until it plays.
void StartActionClip(Player_Script& man, std::string_view clip) {
    // A time of -1 means that the clip is not playing. Step 1 is set only when it is seen to play,
    // so a request that came to nothing is made again after a second.
    if (man.GetNormalizedTime_Animator(clip) != -1) {
        man.isOnChallengeAksiStep = 1;
        man.timeToRetryAksi = 0;
        if (man.isOnChallengeAksiTarget) man.LookAtCustom(man.isOnChallengeAksiTarget->position());
    } else if ((man.timeToRetryAksi -= Clock::delta) <= 0) {
        man.timeToRetryAksi = 1;
        man.PlayAnimator_Custom(clip);
    }
}

// Step 0 asks for the clip; any later step waits until 0.9 of it has played and then lets him
// rest.
void PlayActionClip(Player_Script& man, std::string_view clip) {
    if (man.isOnChallengeAksiStep == 0) StartActionClip(man, clip);
    else if (man.GetNormalizedTime_Animator(clip) >= kActionClipIsOver) TurnActionInto(man, Place::REST);
}

void LeapAtBall(Player_Script& man, std::string_view clip) {
    // The distance matters only for the start. Once the clip has been asked for or plays, he goes
    // through with the leap even if the ball is more than 3 m away again.
    if (man.isOnChallengeAksiStep > 0 || man.timeToRetryAksi > 0 || man.distanceToBola <= kLeapsWithin)
        PlayActionClip(man, clip);
    else man.PlayAnimator_RestGuard();
}

void TackleTowardsMark(Player_Script& man) {
    // Chosen once and kept, because the following calls must ask after the same clip that was
    // started.
    if (man.tackleAnimasi.empty()) man.tackleAnimasi = man.GetTackleAnimasi();
    PlayActionClip(man, man.tackleAnimasi);
}

void StrikeAtKeeper(Player_Script& man, bool atOwnMark) {
    InGameExtended& challenge = *InGameExtended::instance;
    // Comes first, since posisiPrePassResult is read further down for the bend.
    man.startPrePass(atOwnMark ? man.isOnChallengeAksiTarget->position() : challenge.challengeTargetKita);
    man.startKickPass();
    if (challenge.isOnChallengeKiper())   // else it would bend as the last curled shot did
        challenge.PredictArahBolaLingkar(man.sphere->position(), man.posisiPrePassResult, true);
    if (atOwnMark) challenge.distanceBanana = squaredDistance(man.sphere->position(), man.inGame->gawangKitaPosisi);
    attempts::Face(man.object(), challenge.challengeTargetKita);
    man.sphere->Free();
    man.sphere->setKinematic(false);
    attempts::StandGoalsUp(*man.inGame);
    challenge.Klik_Challenge_WaitForResultNow();
}

void KickFromAction(Player_Script& man, bool atOwnMark) {
    // In step 0 the clip is being started, in step 1 it runs towards the kick, and in step 2 the
    // ball has gone. Steps 0 and 2 both go to PlayActionClip, which starts the clip or lets it
    // play out.
    if (man.isOnChallengeAksiStep != 1) return PlayActionClip(man, man.actionKickKerasAnim);
    man.LookAtCustom(
        atOwnMark ? man.isOnChallengeAksiTarget->position() : InGameExtended::instance->challengeTargetKita);
    if (man.GetNormalizedTime_Animator(man.actionKickKerasAnim) < kActionKickLeavesFoot) return;
    // Set as the ball is struck, so that the next call, with the clip still beyond 0.3, does not
    // strike again.
    man.isOnChallengeAksiStep = 2;
    StrikeAtKeeper(man, atOwnMark);
}

Vec3 WatchedAtRest(const Player_Script& man) {
    const InGameState_Script& match = *man.inGame;
    // With an executor the men are parted by his z: those with a smaller one look to
    // gawangLawanPosisi, the others to gawangKitaPosisi. Without one, a man looks to the ball or
    // its carrier, and within 3 m of the ball to the goal he attacks.
    if (const auto& executor = InGameExtended::instance->challengeExecutorObject)
        return man.position().z < executor->position().z ? match.gawangLawanPosisi : match.gawangKitaPosisi;
    return man.distanceToBola > kLeapsWithin ? man.BallOrCarrier() : man.GoalToAttack();
}

void RestOnPlace(Player_Script& man) {
    man.LookAtCustom(WatchedAtRest(man));
    man.PlayAnimator_RestGuard();
    // Only in a golden moment does the rest run out: REST_DYNAMIC counts from 0 here, and
    // RestThenPlay sends him into open play after 1.5 s. In the other challenges he stays at rest.
    if (!InGameExtended::instance->isOnChallengeMomentAndBelumDone()) return;
    man.isOnChallengeAksiTipe = Place::REST_DYNAMIC;
    man.timeOnRestDynamic = 0;
}

void WatchBallOnGuard(Player_Script& man) {
    man.LookAtCustom(man.sphere->position());
    man.PlayAnimator_RestGuard();
}

void RestThenPlay(Player_Script& man) {
    if ((man.timeOnRestDynamic += Clock::delta) <= kRestBeforePlay_s) return WatchBallOnGuard(man);
    man.timeOnRestDynamic = 0;
    man.state = Player_State::GO_ORIGIN;
    man.isOnChallengeAksi = false;
    // He goes to his origin now, so a ball he still holds is given up first.
    if (man.HoldsBall()) man.HandBack();
}

/// Those that wait until the attempt is under way.
void ActInAttempt(Player_Script& man, const Object& target, bool hasBothMarks) {
    switch (man.isOnChallengeAksiTipe) {
    case Place::RUNNING:                return RunToMark(man, target) ? TurnActionInto(man, Place::REST) : void();
    case Place::RUNNING_SLOW:           return RunToMark(man, target, kSlowRun_mps) ? TurnActionInto(man, Place::REST) : void();
    case Place::RUN_AND_HEADING:        return RunToMark(man, target) ? TurnActionInto(man, Place::HEADING) : void();
    case Place::RUN_AND_KICK:           return RunToMark(man, target) ? TurnActionInto(man, Place::KICK) : void();
    case Place::RUNNING_KEPITING_KIRI:  return StepSideways(man, -1, "mxx_run_kepiting_kiri");
    case Place::RUNNING_KEPITING_KANAN: return StepSideways(man, 1, "mxx_run_kepiting_kanan");
    case Place::TACKLE:                 return TackleTowardsMark(man);
    case Place::HEADING:                return LeapAtBall(man, man.actionHeadingAnim);
    case Place::JUMP:                   return LeapAtBall(man, man.actionJUmpAnim);
    case Place::KICK:                   return KickFromAction(man, false);
    case Place::KICK_BANANA:            return KickFromAction(man, true);
    case Place::RUN_AND_TACKLE:
        if (!hasBothMarks || !RunToMark(man, *man.isOnChallengeAksiTargetDuo1)) return;
        // The tackle turns him to isOnChallengeAksiTarget when its clip starts, so the second mark
        // has to be put there before the action changes.
        man.isOnChallengeAksiTarget = man.isOnChallengeAksiTargetDuo2;
        return TurnActionInto(man, Place::TACKLE);
    case Place::DRIBBLING_AND_KICK:
        // A countdown far below 0 makes the kick's clip be asked for in the very next call. Until
        // then the ball is still kept at his foot, also in the call in which he arrives.
        if (RunToMark(man, target)) TurnActionInto(man, Place::KICK), man.timeToRetryAksi = -99;
        return KeepBallAtFoot(man);
    default: return;
    }
}

void CarryOutAction(Player_Script& man) {
    const bool hasBothMarks = man.isOnChallengeAksiTargetDuo1 && man.isOnChallengeAksiTargetDuo2;
    switch (man.isOnChallengeAksiTipe) {
    case Place::REST:            return RestOnPlace(man);
    case Place::REST_DYNAMIC:    return RestThenPlay(man);
    case Place::RUN_BOLAK_BALIK: return hasBothMarks ? Shuttle(man) : void();
    case Place::RUN_BOLAK_BALIK_AND_KICK:
        return hasBothMarks ? ShuttleUntilKick(man) : TurnActionInto(man, Place::REST);
    default:
        // Before the attempt is under way, or without a target, he does nothing in this call and
        // his action is kept for later.
        if (InGameExtended::instance->challengeOnExecution && man.isOnChallengeAksiTarget)
            ActInAttempt(man, *man.isOnChallengeAksiTarget, hasBothMarks);
    }
}

/// In a golden moment the carrier and the active men leave their scripts.
Frame JoinPlayWhenNeeded(Player_Script& man) {
    // This countdown runs for every man who comes here, also for those who then keep to their
    // script.
    man.timeToBeSelectable -= Clock::delta;
    man.temporallyUnselectable = man.timeToBeSelectable >= 0;
    const Sphere& ball = *man.sphere;
    // He neither holds the ball nor is the active man of either side, so his script goes on.
    if (!man.HoldsBall() && ball.inputPlayerScript.get() != &man && ball.inputPlayerOponentScript.get() != &man)
        return Frame::GoesOn;
    man.isOnChallengeAksi = false;
    man.state = man.isPlayerKita ? Player_State::CONTROLLING : Player_State::STOLE_BALL;
    if (man.isPlayerKita) return Frame::Ends;
    man.isOnStole_DiemDulu = man.StoleOnDirectAttack = false;
    man.isOnStole_DiemDuluDuration = 0;
    return Frame::Ends;
}
}   // namespace

void Player_Script::PlayChallengeAction() {
    const InGameExtended& challenge = *InGameExtended::instance;
    const bool executor = challenge.challengeExecutor.get() == this, decided = challenge.challengeResultDone != 0;
    // The strike of a ball at rest is steered by ExecuteStillBall, so an action of his own would
    // play against its run-up.
    if (executor && attempts::IsStillBall(challenge.challengeGameId)) return;
    if (challenge.isOnChallengeMomentAndBelumDone() && JoinPlayWhenNeeded(*this) == Frame::Ends) return;
    if (executor && challenge.challengeOnExecution && challenge.challengeGlobalStep == attempts::kReaction && decided)
        return;
    // Between two attempts, with the result known, the scripts stand still and the men just watch
    // the ball.
    if (!challenge.challengeOnExecution && decided) return WatchBallOnGuard(*this);
    StabilizePosisiPemain();
    CarryOutAction(*this);
}
