/*
 * Turns a player, reports touches on the ground and lets him take the ball through contact. A
 * lasting collision is sorted by tag: the ball leads to ContestBall, which goes on to
 * TakeLooseBall or StealBall, while a body with his own tag is pushed aside. A trigger contact has
 * its own, shorter way to the ball. The routines share no plan of their own; they read and change
 * the player, the ball and the match state, so the order of their checks matters.
 */
#include "legacy/match/OldPlayerRoutines.hpp"

#include "engine/device/machine.hpp"
#include "engine/input/input.hpp"
#include "engine/render/lens.hpp"
#include "legacy/match/OldButtons.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"
#include "match/player/Turning.hpp"
#include "match/presentation/CameraManager_Script.hpp"

namespace {
constexpr int kUserHasIt = 1, kComputerHasIt = 2;                                       // sphereState
constexpr SquaredDistance kUserReach = rootOf(0.75f), kComputerReach = rootOf(0.65f);   // 0.87 and 0.81 m
constexpr SquaredDistance kTriggerReach = 1_m;
constexpr float kSlowBall_mps = 3;
constexpr float kFootTrapFrom_m = 0.48f, kChestTrapFrom_m = 1.248f, kChest_m = 1.57f;
constexpr float kOutOfPlayAfterSteal_s = 2;
constexpr int kTacklesAfterSteal_percent = 30;
constexpr float kStepBack_mps = 4, kStepAside_mps = 2;

Vec3 GroundUnder(Vec2 pixel) { return CameraManager_Script::instance->CameraMainScript->onGround(pixel); }
bool IsOpenPlay(const Player_Script& player) { return player.inGame->state == InGameState::PLAYING; }
}   // namespace

Player_Script& OldPlayerRoutines::man() const { return *object().get<Player_Script>(); }

// ---- turning

void OldPlayerRoutines::TurnTowards(Vec3 target, float rate) {
    // The share of the remaining angle is rate times frame time: a rate of 6 in a frame of 0.02 s
    // turns him 12 percent of the way. The limit of 1 keeps a long frame from turning him past the
    // target.
    object().turn(slerp(object().turn(), lookAlong(target - object().position()), std::min(rate * Clock::delta, 1.f)));
}

void OldPlayerRoutines::LookAtCustomAsOwnerUnused(const Object& source, Vec3 target) {
    // Only the height comes from the source, which keeps the look level with it; the one who turns
    // is this component's own object.
    TurnTowards(atHeight(target, source.position().y), PlayerConstants::m_Speed + 6);
}

void OldPlayerRoutines::LookAtCustomSlowerNotUsed(const Object& source, Vec3 target) {
    // The man with the ball turns at the plain m_Speed, the others at 5 more.
    const bool carries = man().sphere->getOwner().get() == &object();
    TurnTowards(atHeight(target, source.position().y), PlayerConstants::m_Speed + (carries ? 0 : 5));
}

Routine OldPlayerRoutines::LookAtCustomFastAsyncNotUsed(Ref<Object> source, Vec3 target) {
    co_await GameSeconds(0.1f);
    // The source may have gone during the wait, so it is tested after the pause and not before.
    if (source) source->lookAt(atHeight(target, source->position().y));
}

// ---- touches

void OldPlayerRoutines::checkTouchEvent() {
    const std::string platform = Machine::platform();
    if (platform == "WindowsEditor" && TouchScreen::touches().empty()) HearMouse();
    if (platform != "Android" && platform != "iOS") return;
    // Touches count y from the bottom while the ground lookup is given y from the top: on a screen
    // 1080 high, a touch at y = 200 is looked up at 880.
    for (const FingerTouch& touch : TouchScreen::touches())
        HandleTouch(
            touch.fingerId, GroundUnder({touch.position.x, float(ScreenHeight()) - touch.position.y}), touch.phase);
}

void OldPlayerRoutines::HearMouse() {
    const auto pointers = Input::touches();
    // The exchange stores this frame's state and hands back the last one; the difference between
    // the two marks the press and the release.
    const bool held = !pointers.empty(), wasHeld = std::exchange(mouseWasHeld, held);
    // The place is remembered because the list of pointers is already empty in the frame of the
    // release. The frame of a press reports Began and then Moved.
    if (held) mouse = pointers.front();
    if (held && !wasHeld) HandleTouch(0, GroundUnder(mouse), TouchPhase::Began);
    if (held) HandleTouch(0, GroundUnder(mouse), TouchPhase::Moved);
    if (!held && wasHeld) HandleTouch(0, GroundUnder(mouse), TouchPhase::Ended);
}

void OldPlayerRoutines::TouchSelectPlayer() {
    checkTouchEvent();
    Sphere& ball = *man().sphere;
    // The owner is dereferenced below, so a ball without one ends the request here, even if
    // sphereState still names the user's side.
    if (man().inGame->sphereState != kUserHasIt || !ball.getOwner()) return;
    LookAtCustomFrom(man(), *ball.getOwner(), object().position());
    BallRequests::Of(ball.object()).pressiPhonePassButton = true;
}

// ---- contacts

void OldPlayerRoutines::TriggerStayTakeBall(const Object& other) {
    Player_Script& player = man();
    if (player.isDisableTrigger) return;
    Sphere& ball = *player.sphere;
    // The last owner counts as the kicker while kickFlagTime is above -0.1, and for that time his
    // collider is not switched on here.
    const bool hasJustKicked = ball.owner_script_prev.get() == &player && ball.kickFlagTime > -0.1f;
    if (other.tag == tags::kBall && IsOpenPlay(player) && player.InsideLapangan() && !hasJustKicked)
        player.EnableCollider(true);
    if (player.distanceToBola >= kTriggerReach) return;
    // Being near is not enough: he must be in one of these two states, and a ball that has an
    // owner or is held by a keeper stays where it is.
    const bool wantsIt = player.state == Player_State::STOLE_BALL || player.state == Player_State::CONTROLLING;
    if (!wantsIt || ball.getOwner() || ball.IsHeldByKeeper()) return;
    if (player.isOnAssistPenerima && player.IsPlaying_Animator(player.inGame->assistAnimasi)) return;
    ball.GiveTo(player);
}

void OldPlayerRoutines::CollisionStayTakeBall(Object& contact) {
    // ContestBall and StealBall use inGame without testing it, so this check has to stay ahead of
    // them.
    if (man().isDisableCollision || !man().inGame) return;
    if (contact.tag == tags::kBall) ContestBall();
    else if (contact.tag == object().tag) StepApartFrom(contact);
}

void OldPlayerRoutines::ContestBall() {
    Player_Script& player = man();
    Sphere& ball = *player.sphere;
    const Ref<Object> self = object();
    // The touch is recorded before the checks that may refuse him the ball, so a mere deflection
    // in open play counts too.
    if (player.InsideLapangan() && IsOpenPlay(player)) player.inGame->SetLastTouched(self);
    if (player.temporallyUnselectable || ball.isKinematicState) return;
    // A ball under way from a kick is not taken here. At most, the man whom the ball names as
    // active plays his rest animation.
    if (ball.isLagiDiKickPassOrShoot) {
        const bool isActiveMan = ball.inputPlayer == self || ball.inputPlayerOponent == self;
        if (ball.getOwner() != self && isActiveMan) player.PlayAnimator_RestGuard();
        return;
    }
    if (!ball.isAvailableToOwned()) return;
    // At 0.84 m the user's man may take the ball, and the computer's man may not.
    if (player.distanceToBola >= (player.isPlayerKita ? kUserReach : kComputerReach)) return;

    // One of the three conditions is enough. An ownerless ball at 5 m/s, with hold delay left and
    // mapTriggerLain not empty, goes to StealBall instead, where possession decides.
    const bool isEasy =
        ball.delayHold_OnFree <= 0 || ball.kecepatanBola <= kSlowBall_mps || player.mapTriggerLain.empty();
    if (!ball.getOwner() && isEasy) TakeLooseBall();
    else StealBall();

    // Ownership is read again because the calls above may just have changed it.
    const bool isKicking = player.state == Player_State::KICK_OFFER || player.state == Player_State::PASSING;
    if (!player.isPlayerKita && ball.getOwner() == self && !isKicking && IsOpenPlay(player) && !ball.isKinematicState)
        player.SetStateOponentAttack();
}

void OldPlayerRoutines::TakeLooseBall() {
    Player_Script& player = man();
    Sphere& ball = *player.sphere;
    // StealBall turns a computer player away while this delay is above 0, so refilling it shields
    // the new carrier from him.
    ball.delayHold_OnOwned = ball.maxHoldBolaDefault;
    ball.GiveTo(player);
    ball.Stop();
    ball.object().turn({});
    if (!player.isOnAssistPenerima && !isOnAksiAmbilBola && player.timeToAmbilBolaAgain >= 1) TrapBall();
    player.timeToRunBeforePassing = player.MAX_RUN_BEFORE_PASSING;
}

void OldPlayerRoutines::TrapBall() {
    isOnAksiAmbilBola = true;
    Player_Script& player = man();
    const float height = player.sphere->position().y;
    if (height < kFootTrapFrom_m) return;
    // A ball at 0.3 m is left alone, one at 0.9 m is set at the foot, and one at 1.4 m is set
    // above the foot at chest height.
    const bool withChest = height > kChestTrapFrom_m;
    const Vec3 foot = player.foot_bone.position();
    player.PlayAnimator_Custom(withChest ? "3D_trap_bust" : "3D_ballstop");
    player.sphere->SetPosition(withChest ? atHeight(foot, kChest_m) : foot);
}

void OldPlayerRoutines::StealBall() {
    Player_Script& player = man();
    Sphere& ball = *player.sphere;
    const int possession = player.inGame->sphereState;
    const bool isUnguarded = ball.delayHold_OnOwned <= 0 && ball.delayTangkapOnFly <= 0;
    // The user's man needs possession to be the computer's. The computer's man needs it to be the
    // user's and, besides, both delays to have run out.
    if (player.isPlayerKita ? possession != kComputerHasIt : possession != kUserHasIt || !isUnguarded) return;
    // The carrier has to be fetched before GiveTo changes the owner. Marked unselectable, he is
    // turned away by ContestBall and cannot win the ball straight back.
    if (const auto carrier = ball.getOwnerScript()) {
        carrier->state = Player_State::ONE_STEP_BACK;
        carrier->temporallyUnselectable = true;
        carrier->timeToBeSelectable = kOutOfPlayAfterSteal_s;
    }
    ball.GiveTo(player);
    // The ball is eased and not set to its standing height: a frame of 0.02 s covers 4 percent of
    // the difference.
    ball.SetPosition(mix(ball.position(), atHeight(ball.position(), kStandingHeight), 2 * Clock::delta));
    ball.delayHold_OnOwned = ball.maxHoldBolaDefault;
    const bool hasIt = ball.getOwner().get() == &object();
    if (player.isPlayerKita) {
        if (hasIt) player.state = Player_State::CONTROLLING;
        return;
    }
    if (hasIt) player.SetStateOponentAttack();
    player.timeToRunBeforePassing = player.MAX_RUN_BEFORE_PASSING;
    // Only the computer's men get this far. A draw of 0 to 29 goes on to the tackle, 30 to 99 ends
    // here.
    if (chance.whole(0, 99) >= kTacklesAfterSteal_percent) return;
    player.PlayAnimator_Custom(player.tackleAnimasi);
    player.isTackling = true;
    player.timeToBeSelectable = kOutOfPlayAfterSteal_s;
}

void OldPlayerRoutines::StepApartFrom(Object& mate) {
    const auto stepAway = [this](Object& who, float side) {
        // In a frame of 0.02 s each man moves 8 cm backwards and 4 cm sideways, measured along his
        // own axes.
        const Vec3 spot =
            who.position() + (who.right() * (kStepAside_mps * side) - who.forward() * kStepBack_mps) * Clock::delta;
        LookAtCustomFrom(man(), who, spot);
        who.position(spot);
    };
    const auto sideOfMate = [&] { return sideOf(mate.position().x - object().position().x); };
    // The side is worked out anew for the second call, because the first has already moved the
    // mate.
    stepAway(mate, sideOfMate());
    stepAway(object(), -sideOfMate());
}
