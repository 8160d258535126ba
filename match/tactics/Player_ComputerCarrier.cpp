#include "app/AudioManager_Script.hpp"
#include "commentary/ClassKomentar.hpp"
#include "match/ball/GoalKeeper_Script.hpp"
#include "match/tactics/ComputerCarrier.hpp"

using namespace tactics;

static auto strategyExposed = Exposed<Player_Script>("Player_Script").FIELD(isOnTikiTaka).FIELD(oponentAction);

// ---- the state

static void GatherBallInSlide(Player_Script& man) {
    Sphere& ball = *man.sphere;
    if (squaredDistance(man.position(), ball.position()) >= 1_m || ball.isLagiDiKickPassOrShoot ||
        ball.isKinematicState)
        return;
    ball.GiveTo(man);
    ball.delayHold_OnOwned = ball.maxHoldBolaDefault;
    if (man.HoldsBall()) man.SetStateOponentAttack();
    man.timeToRunBeforePassing = man.MAX_RUN_BEFORE_PASSING;
    const auto phrases = ClassKomentar::getInstance().PushKomentarTarselIntercept(man.nama, man.inGame->kritis);
    if (!phrases.empty()) AudioManager_Script::instance->PlayMix(phrases);
}

/// He got the ball while he was still sliding: the slide runs out, and he passes as he gets up.
static void FinishSlideWithBall(Player_Script& man) {
    if (man.IsPlaying_Animator(man.tackleAnimasi)) {
        man.LookAtCustomSooner(man.sphere->position() + Vec3{0, 0, 1});
        man.MoveForward((1 - man.GetNormalizedTime_Animator(man.tackleAnimasi)) * 10);
        return GatherBallInSlide(man);
    }
    man.PlayAnimator_Custom(man.animRestSelected);
    man.isTackling = false;
    man.noTargetLawan = man.GetTargetPassing();
    man.StepIntoPass();
}

static bool IsCrowdingOwnKeeper(const Player_Script& man) {
    return man.distanceToKiperSendiri < 2_m && man.inGame->keeper_oponent_script->distanceToBolaLiner < 2.5f;
}

void Player_Script::StepOponentAttack() {
    if (isTackling) FinishSlideWithBall(*this);
    if (!IsInPlay() || inGame->keeper_script->state == GoalKeeper_State::UP_WITH_BALL) {
        state = MOVE_AUTOMATIC;
        return PlayAnimator_RestGuard();
    }
    if (!HoldsBall()) {   // he goes after it, or leaves it to who is nearer
        ChangePlayerState(STOLE_BALL);
        return StepStoleBall();
    }
    if (oponentAction == OPO_ACTION::RUNNING && IsCrowdingOwnKeeper(*this)) IntendPass(*this);
    if (sphere->isKinematicState) return PlayAnimator_RestGuard();

    Case_Oponent_Attack();
    if (IsInPlay() && sphere->isKinematicState) state = MOVE_AUTOMATIC;
}

void Player_Script::SetStateOponentAttack() {
    if (state != OPONENT_ATTACK) SetOponentAction(OPO_ACTION::RUNNING);
    state = OPONENT_ATTACK;
    StartOponentAttack();
}

void Player_Script::StartOponentAttack() {
    RunToSpot(*this, CariLokasiAman());
    oponentKuasaiBola = 0;
    isOnTikiTaka_JumpHigh = false;
    isKetemuTriggerLainDuration = 0;
    isKetemuTriggerLain = !mapTriggerLain.empty();
}

// ---- his decisions

void Player_Script::Case_Oponent_Attack() {
    constexpr float kDeep_z = 15;
    EnableDetektorArah(true);
    if (STRATEGI_LAWAN == STRATEGI_LAWAN_B && position().z >= kDeep_z) PlayStrategyB(*this);
    else PlayStrategyA(*this);
}

void Player_Script::SetOponentAction(OPO_ACTION action) {
    TraceCarrier(*this, nama, " SetOponentAction ", int(action));
    oponentAction = action;
    if (action == OPO_ACTION::SHOOTING && !isPlayerKita)
        inGame->goalTargetLawan = chance.pick(inGame->sasaranTargetGawangKita)->position();
}

// ---- steps that both strategies and the pass share

void tactics::IntendPass(Player_Script& man) {
    man.SetOponentAction(OPO_ACTION::PASSING);
    man.passPreStep = man.PASS_PRE_STEP_NONE;
}

void tactics::RunToSpot(Player_Script& man, Vec3 spot) {
    man.arahLariOponent = spot;
    man.SetArahLari(spot);
    man.inGame->arahLariAmanOponent->position(spot);
    man.oponentLariDuration = 0;
}

void tactics::LeapOverTackle(Player_Script& man) {
    man.hindariTackleStep = 0;
    man.isHindariTackle = true;
    man.sphere->GiveTo(man);
    ++man.hindariTackleCounter;
}

void tactics::KeepBallAtFoot(Player_Script& man, float ahead_m) {
    man.sphere->GiveTo(man);
    man.sphere->SetPosition(atHeight(man.foot_bone.position(), kStandingHeight) + man.forward() * ahead_m);
}
