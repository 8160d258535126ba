/*
 * Runs a goalkeeper's frame and keeps the flags that his saves, catches and throws share. onUpdate
 * first lets StandAside take the frame, then settles old touches in KeepBooks, offers the frame to
 * AnswerShots and only then acts on the state in RunState; a step that answers Frame::Ends keeps
 * the later ones from running. onContactBegin writes down touches between updates, and onPose
 * corrects head and hands after the clip. The shot signal is static, so both keepers read and
 * clear the same one.
 */
#include "match/ball/GoalKeeper_Script.hpp"

#include "app/AudioManager_Script.hpp"
#include "community/chat/ExpressoManager.hpp"
#include "competitions/MatchManager_Script.hpp"
#include "match/ball/GoalKeeper_Steps.hpp"
#include "match/ball/LimbColliders.hpp"
#include "match/engine/MatchEvents.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/player/BubbleExpreso.hpp"

static auto keeperExposed =
    Exposed<GoalKeeper_Script>("GoalKeeper_Script")
        .FIELD(sphere)
        .optional()   // the game sets it
        .FIELD(posisiBerdiriNetral)
        .FIELD(posisiBerdiriPositifDekat)
        .FIELD(posisiBerdiriPositifJauh)
        .FIELD(posisiBerdiriNegatifDekat)
        .FIELD(posisiBerdiriNegatifJauh)
        .FIELD(triggerLong)
        .FIELD(triggerShort)
        .FIELD(dummyObject)
        .FIELD(DEBUG_ANIMATOR)
        .FIELD(state)
        .FIELD(stateLastKnown)
        .FIELD(nama);

namespace keeping {
namespace {
// Distances are held squared, so they are compared with other SquaredDistance values and not with
// plain metres.
constexpr SquaredDistance kTouchLapses = 2_m;
constexpr int64_t kTouchLapses_ms = 3000, kCarriersTouchLapses_ms = 250;
constexpr float kApplauseAfterTouch_s = 1.3f;
constexpr SquaredDistance kOwnThrowIsGone = 4_m;
constexpr SquaredDistance kLooksAtBallFrom = 4_m;

bool CountsTouches(const Keeper& keeper) {
    const InGameState state = keeper.inGame->state;
    return state == InGameState::PLAYING || state == InGameState::PINALTI || state == InGameState::CHALLENGE;
}

void ApplaudTouch(const Keeper& keeper, float dt_s) {
    // The exchange runs only while a touch is pending: the first keeper of a frame stores its
    // number and goes on, the second finds it there and leaves. Without it the clock would run at
    // double speed.
    static uint64_t countedFrame = 0;   // both keepers come here, and there is one clock
    if (!Keeper::afterShootKiperTouch || std::exchange(countedFrame, Clock::frame) == Clock::frame) return;
    Keeper::afterShootKiperTouchTime += dt_s;
    // The flag stays up when the match is in another state, so applause that is due waits until
    // touches count again.
    if (Keeper::afterShootKiperTouchTime <= kApplauseAfterTouch_s || !CountsTouches(keeper)) return;
    Keeper::afterShootKiperTouch = false;
    AudioManager_Script::instance->PlayAudioApplause_Asynced();
}

/// He lies beaten: nothing comes of the touch.
bool IsCarriedPast(const Keeper& keeper) {
    // Up to kCatchWindow the dive can still take the ball, so an owner does not yet cancel the
    // touch.
    const bool lies = keeper.kiperOnAction && keeper.kiperOnActionStep > kCatchWindow;
    const bool playing = keeper.inGame->state == InGameState::PLAYING;
    return playing && keeper.sphere->owner && lies;
}

void KeepBooks(Keeper& keeper, float dt_s) {
    keeper.isTestShowBubble = false;
    // In a match it counts along the ground: a ball that he meets above his head is far from his feet.
    const SquaredDistance gap =
        IsInOpenPlay(keeper) ? squaredDistance(flat(keeper.sphere->position()), flat(keeper.position()))
                             : keeper.distanceToBola;
    const int64_t lapses_ms = IsInOpenPlay(keeper) && keeper.sphere->owner ? kCarriersTouchLapses_ms : kTouchLapses_ms;
    // Dropping the flag makes the next contact a new touch. With a touch at 1000 ms in open play,
    // it lapses after 1250 ms if somebody owns the ball, otherwise after 4000 ms, and sooner if
    // the ball is more than 2 m off.
    if (gap > kTouchLapses || Clock::sinceStart_ms() - keeper.isOnCollisionNowTime > lapses_ms || IsCarriedPast(keeper))
        keeper.isOnCollisionNow = false;
    ApplaudTouch(keeper, dt_s);
    // Brings him back down when something has left him above the ground; the upper side dives are
    // spared, since they really lift him.
    if (keeper.position().y > 0.5f && !IsIn(keeper, Keeper::JUMP_LEFT_ATAS, Keeper::JUMP_RIGHT_ATAS))
        keeper.object().position(atHeight(keeper.position(), kKeeperHeight));
}

void RunState(Keeper& keeper, float dt_s) {
    using enum GoalKeeper_State;
    if (keeper.distanceToBola > kOwnThrowIsGone) keeper.isBelumOwneredAfterPassHand = false;
    // Reset outside the throw, so that the next PASS_HAND starts with the ball still counted as
    // his in HasSecuredBall.
    if (keeper.state != PASS_HAND) keeper.bolaTerlempar = false;
    if (IsIn(keeper, GET_BALL_DOWN, GOAL_KICK)) keeper.inGame->isOnKickBanana = false;
    switch (keeper.state) {
    case RESTING:             return Guard(keeper, dt_s);
    case GO_ORIGIN:           return WalkHome(keeper, dt_s);
    case STOLE_BALL:          return ComeOut(keeper, dt_s);
    case GET_BALL_DOWN:       return ScoopUp(keeper, dt_s);
    case UP_WITH_BALL:        return HoldBall(keeper, dt_s);
    case PASS_HAND:           return ThrowOut(keeper, dt_s);
    case KICK_SLOW:           return PassShort(keeper, dt_s);
    case BAHAGIA:
    case SEDIH:               return ShowMood(keeper, dt_s);
    case KEGOALAN:            return IsGettingUp(keeper) ? void() : keeper.PlayAnimator_Rest();
    case GOAL_KICK:
    case KICK_AWAY:           return;
    case JUMP_LEFT:
    case JUMP_RIGHT:
    case JUMP_LEFT_DOWN:
    case JUMP_RIGHT_DOWN:
    case JUMP_LEFT_ATAS:
    case JUMP_RIGHT_ATAS:
    case JUMP_INPLACE_LOW:
    case JUMP_INPLACE_MIDDLE:
    case JUMP_INPLACE_ATAS:
    // EndSave changes the state itself when he has taken the ball; a jump state left over from any
    // other save is cleared here.
    case KICK_KIPER:          return keeper.SetState(RESTING);   // a running save never comes here
    }
}

/// Everything that keeps him from playing. A slow motion of his must not outlast it.
Frame StandAside(Keeper& keeper, float dt_s) {
    if (RestAfterAction(keeper, dt_s) == Frame::Ends || keeper.isTemporaryDisable) return Frame::Ends;
    PlaceOverhead(keeper);
    // The catch has to go on even with the players' logic off, or a golden moment would stop
    // halfway through it.
    if (keeper.inGame->playerLogicOff) {
        if (keeper.KeepsCatch()) FinishCatch(keeper, dt_s);
        else keeper.PlayAnimator_RestGuard();
        return Frame::Ends;
    }
    // Compared once per frame: a state set later in the frame is noticed at the next check, and
    // one that is set and set back in between is not noticed at all.
    if (keeper.state != keeper.prevState) keeper.ChangeState();
    if (SlideAtCarrier(keeper) == Frame::Ends) return Frame::Ends;
    return ActInChallenge(keeper, dt_s);
}

bool IsFirstTouchOfShot(const Keeper& keeper) {
    constexpr int64_t kSameTouch_ms = 1000;
    // Reads the time of the previous touch, so it must be asked before onContactBegin stamps the
    // new one.
    if (Clock::sinceStart_ms() - keeper.isOnCollisionNowTime < kSameTouch_ms || keeper.sphere->isOnPassed) return false;
    // During a save the shot signal may be gone already, so the save's own note decides.
    return keeper.kiperOnAction ? keeper.isSaveOfShot : Keeper::afterShoot && keeper.sphere->kecepatanBola > 5;
}
}   // namespace
}   // namespace keeping

void GoalKeeper_Script::onEnable() {
    if (inGame) return;
    initial_Position = posisiBerdiriNetral->position();
    state = RESTING;
    // Not the same test as isGoalKeeperKita in StartAsync: a keeper with neither tag gets true
    // here and false there.
    isKiperKita = object().tag != TAG_KIPER_LAWAN;
    if (!sphere) sphere = Sphere::instance.get();
    animator = object().get<Animator>();
    capsuleCollider = object().get<Collider>();
    meshCollider = object().get<LimbColliders>();
    hand_bone = animator->bone("RightHand");
    foot_bone = animator->bone("RightToeBase");
    headTransform = animator->bone("Head");
    start(StartAsync());
}

Routine GoalKeeper_Script::StartAsync() {
    if (!InGameState_Script::instance) co_await Until([] { return bool(InGameState_Script::instance); });
    // Update, pose and contact all return while inGame is null. Nothing is awaited after this
    // line, so they do not see him half set up.
    inGame = InGameState_Script::instance.get();
    dummy = world.create(object().name() + " dummy", object().parent());
    dummy->place(position() + object().forward() * 3);
    isAnimatorBased = true;
    PlayAnimator_Custom("iddle_wall");
    isGoalKeeperKita = object().tag == tags::kKeeperKita;
}

void GoalKeeper_Script::ResetForMatch() {
    // The hold on game time is a member outside the groups wiped below, so assigning defaults to
    // them would not release it.
    ResetSlowMotionKiper();
    static_cast<KeeperMotion&>(*this) = {};
    static_cast<KeeperSortie&>(*this) = {};
    static_cast<KeeperSave&>(*this) = {};
    static_cast<KeeperHolding&>(*this) = {};
    static_cast<KeeperReactions&>(*this) = {};
    // Set after the wipe, so that no group's defaults can overwrite it.
    initial_Position = posisiBerdiriNetral->position();
    state = RESTING;
    isOnPeralihanStateAnimator = isOnPeralihanStateAnimator_Validate = false;
    EnableTriggerLong(true);
    EnableTriggerShort(false);
    ClearOverhead();
    afterShoot = afterShootKiperTouch = false;
    afterShootStep = 0;
    afterShootTag.clear();
    afterShootPosition = kNoPoint;
}

void GoalKeeper_Script::LearnTheirCurl() {
    knowsTheirCurl = true;
    // ForgetOldCurl counts from this minute: learnt in minute 30, the curl is still known in
    // minute 50 and forgotten in 51.
    learntTheirCurl_min = ScorerTimeHUD::instance->minutes;
}

void GoalKeeper_Script::onUpdate() {
    using namespace keeping;
    if (!inGame || !InGameState_Script::initDone) return;
    if (!inGame->OnGameMode) return ResetSlowMotionKiper();
    // A frame spent in a transition changes nothing below, so isBallInHands keeps its last value
    // for onPose.
    if (animator->inTransition() || SwitchOverThroughHub(*this) == Frame::Ends) return;
    if (TestingOn) return Testing_OnGoing();
    const float dt_s = Clock::delta;
    // Has to be earned anew each frame by the step that holds the ball; otherwise onPose would go
    // on pulling it to his hands after he has let go.
    isBallInHands = false;
    if (isShowExpresso && ExpressoManager::instance->aktif) UpdateBubbleExpreso();
    if (StandAside(*this, dt_s) == Frame::Ends) return ResetSlowMotionKiper();
    KeepBooks(*this, dt_s);
    if (AnswerShots(*this, dt_s) == Frame::Ends) return;
    RunState(*this, dt_s);
}

void GoalKeeper_Script::onPose() {
    using namespace keeping;
    if (!inGame || !inGame->OnGameMode) return;
    if (!isDisableAnimatorIK && distanceToBola >= kLooksAtBallFrom) animator->lookAt(sphere->position());
    StretchForShot(*this);
    const bool holds = isBallInHands && (IsIn(*this, GET_BALL_DOWN, PASS_HAND) || kiperOnAction || isJumping);
    if (!holds) return;
    // On his way out of the goal mouth his legs run and his hands keep the ball before the chest.
    if (state == UP_WITH_BALL && RunningBlendOn) animator->bothHands({0.2f, 0.86f, 0.3f});
    PutBallInHands(*this);   // his hands have moved since the update
}

void GoalKeeper_Script::onContactBegin(Object& other, Vec3, Vec3) {
    using namespace keeping;
    if (!inGame || !CountsTouches(*this) || other.tag != tags::kBall) return;
    // Taken before the flags below are set: isOnPegangBola includes isOnCollisionNow, so asked
    // later it would make every touch an old one.
    const bool isNewTouch = !isOnPegangBola();
    if (isNewTouch && afterShoot) {
        afterShootKiperTouch = true;
        afterShootKiperTouchTime = 0;
    }
    if (isNewTouch && sphere->kecepatanBola > 8)
        MatchManager_Script::instance->ShowParticleHitEffects(other.position());
    if (isNewTouch && IsFirstTouchOfShot(*this)) NoteMatchEvent(MatchEvent::Save, object());
    inGame->SetLastTouched(&object());
    if (IsInOpenPlay(*this)) sphere->isSudahKepegangOrang = true;
    isOnCollisionNow = true;
    isOnCollisionNowTime = Clock::sinceStart_ms();
    touchedFromHands_m = distance(sphere->position(), PlaceInHands(*this));
}

void GoalKeeper_Script::SetState(GoalKeeper_State next) {
    // prevState is left alone, and the difference is what makes StandAside call ChangeState.
    state = next;
    keeping::Trace(*this, "Kiper SetState ", object().name(), " -> ", int(next));
}

void GoalKeeper_Script::ChangeState() {
    // A throw keeps the collider as it is; the first check after leaving PASS_HAND makes him solid
    // again.
    if (state != PASS_HAND) EnableCollider(true);
    prevState = state;
}

void GoalKeeper_Script::ChangeStateAnimationGoOrigin(GoalKeeper_State mode, Vec3 target) {
    stateAnimationCurrent = mode;
    stateAnimationGoOriginTo = target;
}

void GoalKeeper_Script::EnableCollider(bool on) {
    if (meshCollider) meshCollider->Solid(on);   // it stands in for the capsule while he is off his feet
    else if (capsuleCollider) capsuleCollider->solid(on);
}

bool GoalKeeper_Script::HasSecuredBall() const {
    // Having thrown it cancels only the claim made by the state; a taken catch or a jump with
    // contact still counts.
    const bool hasThrownIt = state == PASS_HAND && bolaTerlempar;
    return (keeping::IsIn(*this, GET_BALL_DOWN, GOAL_KICK) && !hasThrownIt) || isCatchBallSuccessTaken ||
           (isJumping && isOnCollisionNow);
}

bool GoalKeeper_Script::isOnPegangBola() const { return HasSecuredBall() || isOnCollisionNow; }

bool GoalKeeper_Script::KeepsCatch() const {
    return keeping::IsIn(*this, GET_BALL_DOWN, UP_WITH_BALL) && InGameExtended::instance->isOnChallengeMoment();
}

bool GoalKeeper_Script::isOnPegangBola_UpDanPassHand() const { return state == UP_WITH_BALL || state == PASS_HAND; }

void GoalKeeper_Script::ResetActionDll() {
    kiperOnAction = false;
    kiperOnActionStep = 0;
    ResetSlowMotionKiper();
    object().place(initial_Position);
}

void GoalKeeper_Script::RaiseShotSignal(std::string_view teamTag) {
    afterShoot = true;
    afterShootTag = teamTag;
    // Step 0 lets ReactToShot begin a fresh anticipation; TakeLastLook moves it to 1, and without
    // this reset the next shot would be treated as already read.
    afterShootStep = 0;
}

void GoalKeeper_Script::RaiseShotSignal(std::string_view teamTag, Vec3 from, float seenComing_s) {
    RaiseShotSignal(teamTag);
    // The parameter hides the field of the same name, hence the qualified name.
    ShotSignal::seenComing_s = seenComing_s;
    afterShootPosition = from;
}
