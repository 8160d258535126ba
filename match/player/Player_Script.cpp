/*
 * Brings a player to life and answers small questions that his behaviour asks. Waking finds his
 * side, animator and bones; each enabling starts a routine that waits for the match scene, binds
 * him to it and sets his first values a second later. The flag raised at its end lets IsInMatch
 * become true, and with it the late frame, which fits his legs and keeps him clear of others.
 * ForgetLastMatch puts his fields for one match back to their defaults. Questions about the match
 * read inGame or sphere unchecked, so he must be bound before they are asked.
 */
#include "match/player/Player_Script.hpp"

#include "backend/client/FirebaseManagement.hpp"
#include "core/GlobalClass.hpp"
#include "core/LogManager_Script.hpp"
#include "match/ball/Detectors.hpp"
#include "match/ball/GoalKeeper_Script.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Steps.hpp"
#include "modes/InGameExtended.hpp"

static auto playerExposed =
    Exposed<Player_Script>("Player_Script")
        .FIELD(no)
        .FIELD(nama)
        .FIELD(state)
        .FIELD(power)
        .FIELD(STRATEGI_LAWAN)
        .FIELD(isOnPeralihanRinganTipe)
        .FIELD(stateLastKnown)
        .FIELD(initialPosition)
        .FIELD(detektorPemain)
        .FIELD(detektorArah)
        .FIELD(meshCollider)
        .FIELD(meshColliderObject)
        .FIELD(rightHandObj)
        .FIELD(isDisableAnimatorIK);

namespace {
bool IsMatchSceneReady() {
    // The order matters: the instance is tested before its sphere is read. BindMatch reads both
    // unchecked, so it may run only once this has been true.
    return FirebaseManagement::HasBeenOnLine() && InGameState_Script::instance && InGameState_Script::instance->sphere;
}

void TakeSide(Player_Script& man) {
    man.tag = man.object().tag;
    man.isPlayerKita = man.tag == man.TAG_PLAYER_KITA;
}

void BindMatch(Player_Script& man) {
    man.inGame = InGameState_Script::instance.get();
    man.sphere = man.inGame->sphere;
    man.lookObj = man.sphere->object();
    man.keeper = man.inGame->keeper;
    man.keeper_oponent = man.inGame->keeper_oponent;
}

void FindBones(Player_Script& man) {
    const auto fill = [&](Bone& bone, std::string_view name) {
        // A bone that is already set is kept; only empty ones are looked up by name.
        if (!bone) bone = man.animator->bone(name);
    };
    fill(man.foot_bone, "RightToeBase");
    fill(man.hand_bone, "RightPalm");
    fill(man.headTransform, "Head");
    fill(man.foot_bone_kiri, "LeftToeBase");
    fill(man.hand_bone_kiri, "LeftPalm");
}

void MakeDummy(Player_Script& man) {
    if (man.dummy) return;
    man.dummy = world.create("dummy" + man.object().name(), man.object().parent());
    man.dummy->place(man.position() + man.forward() * 3);
}

void TakeFirstPlace(Player_Script& man) {
    constexpr float kAhead_m = 10;   // stands only until the formation gives him his place
    man.initialPosition = man.position();
    // Ten metres towards the goal he attacks: z = -20 becomes -10 for the user's side, and 20
    // becomes 10 for the other. Only the home spot shifts, not the man.
    if (man.tag != man.kTagChallenger) man.initialPosition.z += man.isPlayerKita ? kAhead_m : -kAhead_m;
    man.LookAtCustom(man.sphere->position());
    if (!InGameExtended::instance->isOnChallenge()) man.state = Player_State::PREPARE_TO_KICK_OFF;
}

void BindCompass(Player_Script& man) {
    const std::array sectors{&man.direction1, &man.direction2, &man.direction3, &man.direction4,
                             &man.direction5, &man.direction6, &man.direction7, &man.direction8};
    // Detectors are numbered from 1, the array from 0: number 3 fills direction3. Numbers outside
    // 1 to 8 are passed over.
    for (const auto& detector : findAll<Detector_Script>(*man.detektorArah))
        if (detector->no >= 1 && detector->no <= int(sectors.size())) *sectors[detector->no - 1] = detector->object();
}

// Overwrites only the listed base parts of him with freshly built ones; a base that is not listed
// keeps its values.
template <class... Themes>
void StartAnew(Player_Script& man) {
    ((static_cast<Themes&>(man) = Themes{}), ...);
}
}   // namespace

// ---- life cycle -----------------------------------------------------------------------------------------------------

void Player_Script::onWake() {
    TakeSide(*this);
    if (!animator) animator = object().get<Animator>();
    if (!capsuleCollider) capsuleCollider = object().get<Collider>();
    if (!isCustomBone) FindBones(*this);
}

void Player_Script::onEnable() {
    TakeSide(*this);                             // a challenge may have given him another tag
    if (IsMatchSceneReady()) BindMatch(*this);   // whoever has switched him on may give him orders at once
    start(StartAsync());
}

Routine Player_Script::StartAsync() {
    co_await Until(IsMatchSceneReady);
    BindMatch(*this);
    co_await GameSeconds(1);
    randFactor5 = chance.real(0, 5);
    MakeDummy(*this);
    CreateLabels();
    signKejar = chance.whole(0, 99) < 50 ? -1 : 1;
    animRestSelected = AnimIddleArr.front();
    // Once the compass step has finished, later enablings skip it. It runs beside this routine and
    // waits 0.1 s of its own, so isStartInited does not promise that the compass is bound.
    if (!startAsyncDone) start(LoadStartAsync());
    resetPosition = position();
    if (!inGame->OnGameMode) TakeFirstPlace(*this);   // a match that has begun meanwhile has given him place and state
    timeToRefreshNearestOponent = 10;
    lengketKita = lengketLawan = -1;
    UpdateOriginValidated();
    isStartInited = true;
    EnablePlayerName(false);
}

Routine Player_Script::LoadStartAsync() {
    startAsyncDone = false;
    co_await GameSeconds(0.1f);
    if (detektorArah) BindCompass(*this);
    startAsyncDone = true;
}

void Player_Script::ForgetLastMatch() {
    NormalizeTransisiAll();
    animator->rootMotion(false);
    animator->speed(1);
    animator->set("speed_running_blend", 0.0f);
    animator->play(Animator::kHub);
    // Identity, references, life, contacts, detectors and labels are not in this list and survive.
    // A new theme with fields for one match must be added here, or its values carry over into the
    // next.
    StartAnew<PlayerFrame, PlayerKickOff, PlayerAssistPasser, PlayerErrands, PlayerGoalJoy, PlayerReaction,
              PlayerDistances, PlayerClips, PlayerMoving, PlayerTurning, PlayerKicks, PlayerGathering, PlayerChoices,
              PlayerHomeSpot, PlayerAssists, PlayerPoseBlend, PlayerCarrier, PlayerComputerCarrier, PlayerRoles,
              PlayerChase, PlayerSlide, PlayerExpressions, PlayerSpare>(*this);
    DropBubble();
    listDraggingLocal.clear();
    // These follow StartAnew because it would put back the default of any field that lies in a
    // listed theme.
    oponentAction = OPO_ACTION::RUNNING;
    noTargetKita = -1;
    noTargetLawan = 0;
    EnableCollider(true);
}

void Player_Script::onLate() {
    if (!IsInMatch() || isPlayerTotalOff) return;
    // The legs are fitted even while a script leads him or playerLogicOff is set; the elbow room
    // further down is not kept then.
    player_steps::FitLegsToPace(*this);
    if (inGame->playerLogicOff) return StabilizePosisiPemain();
    if (IsLedByScript() || IsInOpeningCeremony()) return;
    player_steps::KeepElbowRoom(*this);
    legsPlace = position();   // giving way is no running
    currentPosition = position();
    // The list lasts only through SHOOTING and TACKLE; even TACKLE_AND_SHOOT empties it.
    if (state != SHOOTING && state != TACKLE) listDraggingLocal.clear();
}

// ---- shorthands -----------------------------------------------------------------------------------------------------

bool Player_Script::IsInMatch() const { return inGame && MatchFlow::initDone && isStartInited && inGame->OnGameMode; }
bool Player_Script::IsInPlay() const { return inGame->state == InGameState::PLAYING; }

bool Player_Script::IsLedByScript() const {
    const InGameState course = inGame->state;
    return course == InGameState::PINALTI || course == InGameState::PODIUM_SELEBRASI ||
           course == InGameState::CHALLENGE || course == InGameState::TESTING;
}

bool Player_Script::IsInOpeningCeremony() const {
    // His own state and the match's must both say so; a man who has already left the ceremony
    // state counts as out of it.
    return state == OPENING_CEREMONY && inGame->state == InGameState::OPENING_CEREMONY;
}

bool Player_Script::IsInvolvedInPlay() const {
    return HoldsBall() || sphere->inputPlayer.get() == &object() || sphere->inputPlayerOponent.get() == &object() ||
           isPemainBlocker;
}

// A free ball has an empty owner, which equals nobody's object, so this is then false for each
// player.
bool Player_Script::HoldsBall() const { return sphere->owner.get() == &object(); }
Vec3 Player_Script::BallOrCarrier() const { return sphere->owner ? sphere->owner->position() : sphere->position(); }
Vec3 Player_Script::GoalToAttack() const { return isPlayerKita ? inGame->gawangLawanPosisi : inGame->gawangKitaPosisi; }
Vec3 Player_Script::OwnGoal() const { return isPlayerKita ? inGame->gawangKitaPosisi : inGame->gawangLawanPosisi; }
bool Player_Script::IsEitherKeeperHolding() const { return sphere->IsHeldByKeeper(); }

bool Player_Script::IsEitherKeeperThrowing() const {
    return inGame->keeper_script->isOnPegangBola_UpDanPassHand() ||
           inGame->keeper_oponent_script->isOnPegangBola_UpDanPassHand();
}

void Player_Script::MoveForward(float metresPerSecond) {
    object().position(position() + forward() * (metresPerSecond * Clock::delta));
}

// ---- the log --------------------------------------------------------------------------------------------------------

bool Player_Script::IsLogging() const {
    // Before he is bound to the match he stays silent. Once a single player is asked for,
    // isEnableDebug no longer counts: side and number alone decide.
    if (!inGame) return false;
    if (!inGame->isDebugSpeficicPlayer) return inGame->isEnableDebug;
    return isPlayerKita == inGame->isDebugSpeficicPlayerKita && no == inGame->isDebugSpeficicPlayerNo;
}

void Player_Script::WriteLog(std::string_view data) {
    if (IsLogging()) logText(data);
}
