/*
 * Turns button presses for passing, shooting, sprinting, style jumps, tackling, stealing and
 * switching men into requests. Most handlers set a flag and often name the man it is meant for;
 * the controlled player acts on that later. A pass spans two calls: the press resets the kick
 * angle, GrowKickAngle raises it while the button is held, and the release chooses low or high and
 * picks a receiver by the stick. Switching acts at once instead, walking down a sorted list of men
 * and handing the chosen one to the ball as its input player.
 */
#include <algorithm>
#include <cmath>

#include "engine/ui/widgets.hpp"
#include "match/ball/GoalKeeper_Script.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/PlayerInfo.hpp"
#include "match/player/Player_Script.hpp"
#include "modes/InGameExtended.hpp"

static auto buttonsExposed =
    Exposed<InGameState_Script>("InGameState_Script")
        .FIELD(BtnTackleAktif)
        .FIELD(BtnTackleNonAktif)
        .FIELD(BtnTackleNonAktifInfoTxt)
        .FIELD(TACKLE_EFEK_OWNED)
        .FIELD(infoControlRebutOn1)
        .FIELD(infoControlRebutOn2)
        .FIELD(isOnAutoRebutKita)
        .FIELD(popupMessageJump)
        .FIELD(popupMessageJumpText)
        .HANDLER(Klik_Control_PassDown)
        .HANDLER(Klik_Control_PassUp)
        .HANDLER(Klik_Control_Shoot_High)
        .HANDLER(Klik_Control_Sprint)
        .HANDLER(Klik_Control_Sprint_End)
        .HANDLER(Click_Control_Sprint)
        .HANDLER(Click_Control_Style)
        .HANDLER(Click_Control_Tackle)
        .HANDLER(Klik_Control_Tackle)
        .HANDLER(Click_Control_Rebut_Down)
        .HANDLER(Click_Control_Rebut_Up)
        .HANDLER(Click_Control_Switch);

namespace {

// At 5 a second the angle passes the limit of 0.5 after 0.1 s, so a quick tap gives a low pass and
// a longer hold a high one.
constexpr float kKickAngleGrowth = 5;            // a second, while a kick's button is held
constexpr float kHighKickAngle = 0.5f;           // above it a kick is a high one
constexpr float kSwitchHolds_s = 1.5f;           // however far away the chosen man is
constexpr int64_t kSwitchOrderLasts_ms = 3999;   // presses within this time walk down the same list
constexpr float kJumpMessageDelay_s = 0.1f, kJumpMessageShown_s = 3;
constexpr int kJumpsInMessage = 3;

// Null while the ball is free or with the opponents. The owner is tested besides the state, so
// callers need only check the result.
Player_Script* UsersCarrier(const InGameState_Script& game) {
    return game.sphereState == game.SPHERE_STATE_HOLD_KITA && game.sphere->owner
               ? game.sphere->owner_script.get()
               : nullptr;
}

/// A request names the carrier it is for; without one the last number stays.
void NameCarrier(const InGameState_Script& game, int& requestOwner) {
    if (const Player_Script* carrier = UsersCarrier(game)) requestOwner = carrier->no;
}

/// Whether one of them stands in the way of a low ball to him.
bool IsCovered(InGameState_Script::Outfield rivals, Vec3 from, Vec3 mate) {
    // Only the stretch from 1 m in front of the passer to 1 m beyond the mate counts. For a mate
    // 10 m away, a rival 6 m along the lane and 1 m beside it covers him; one behind the passer
    // has a negative distance along it and does not.
    constexpr float kLane_m = 1.5f;
    const Vec3 lane = flat(mate - from), way = normalised(lane);
    return std::ranges::any_of(rivals, [&](const auto& rival) {
        const Vec3 at = flat(rival->position() - from);
        const float along = dot(at, way);
        return along > 1 && along < length(lane) + 1 && length(at - way * along) < kLane_m;
    });
}

/// With the stick pushed a pass is for a team-mate in its direction; it stands in for a tap on him.
void AimPassByStick(InGameState_Script& game) {
    constexpr float kWide_deg = 45, kNearest_m = 3, kFurthest_m = 45, kFar_m = 30, kBest_m = 13;
    Player_Script* passer = UsersCarrier(game);
    // With no carrier or no stick direction the earlier prediction stays untouched. ReadJoystick
    // keeps the target for half a second after the stick is let go, so a pass made just after that
    // is still aimed.
    if (!passer || game.controDirectionTarget == Vec3{}) return;
    const Vec3 here = passer->position(), stick = game.controDirectionTarget - here;
    const Player_Script* best = nullptr;
    float bestPrice = 1000;
    for (const auto& mate : game.playersScript) {
        const Vec3 way = flat(mate->position() - here);
        const float off_deg = std::fabs(signedAngle(stick, way)), far_m = length(way);
        // The lower limit also keeps a zero-length lane away from IsCovered, which has to
        // normalise it.
        if (mate.get() == passer || far_m < kNearest_m || far_m > kFurthest_m) continue;
        // Lower is better: 25 degrees off the stick costs as much as 13 m away from the best
        // distance. A mate 13 m away and 25 degrees off costs 1 + 0 = 1, and so does one straight
        // ahead at 26 m, 0 + 1.
        float price = off_deg / 25 + std::fabs(far_m - kBest_m) / kBest_m;
        // Within both limits the price stays below 1.8 + 1.31, plus 1 if covered, so about 4.1.
        // Adding 10 therefore ranks such a mate behind all those inside the limits, yet still far
        // below the starting 1000, so he can be picked when nobody else is left.
        if (off_deg > kWide_deg || far_m > kFar_m) price += 10;   // only for want of anybody better
        if (IsCovered(game.oponentsScript, here, mate->position())) price += 1;
        if (price < bestPrice) best = mate.get(), bestPrice = price;
    }
    if (!best) return;
    game.prediksiPassingNo = best->no;
    passer->prediksiPassingTime = 0;   // he stays the one until the ball has left
}

/// Nearest to the ball first; while the computer's shot flies, nearest to the user's goal.
std::vector<int> MenToSwitchTo(const InGameExtended& shape) {
    const bool shotFlies = GoalKeeper_Script::afterShoot && GoalKeeper_Script::afterShootTag == tags::kPlayerLawan;
    std::vector<int> numbers;
    // The numbers later serve as indices into playersScript, hence the clamp to the range of
    // outfield players.
    for (const PlayerInfo& man : shotFlies ? shape.GetOrderedPlayerByDistanceToGawangSendiri(tags::kPlayerKita)
                                           : shape.GetOrderedPlayerByDistanceToBola(tags::kPlayerKita))
        numbers.push_back(std::clamp(man.no, 0, kOutfieldPlayers - 1));
    return numbers;
}

}   // namespace

// ---- passes ---------------------------------------------------------------------------------------------------------

void InGameState_Script::Klik_Control_PassDown() {
    // Growth starts from 0 at each press, so the angle measures this hold alone. The carrier is
    // named now, not at the release.
    sudutKickAdd = true;
    sudutKick = 0;
    NameCarrier(*this, passOwnerKita);
}

void InGameState_Script::Klik_Control_PassUp() {
    // The angle stops growing but keeps its value after the release; the next press resets it.
    // Exactly 0.5 still counts as low.
    sudutKickAdd = false;
    (sudutKick > kHighKickAngle ? isPressBtnPassHigh : isPressBtnPassLow) = true;
    AimPassByStick(*this);
    // The carrier has to decide afresh whether to turn before this pass; a decision left from an
    // earlier one must not count.
    passingKitaPreCheck = false;
    AnswerTutorial(isHelp_WaitingForResponse_Passing_Button, isHelp_WaitingForResponse_Passing_Button_Result);
    Click_GameStart();
}

void InGameState_Script::GrowKickAngle(float dt_s) {
    if (sudutKickAdd) sudutKick += kKickAngleGrowth * dt_s;
}

// ---- shots without a charge -----------------------------------------------------------------------------------------

void InGameState_Script::Klik_Control_Shoot_High() {
    isPressBtnShootHigh = true;
    NameCarrier(*this, shootOwnerKita);
    listDragging.clear();
    Click_GameStart();
}

// ---- sprint and style -----------------------------------------------------------------------------------------------

void InGameState_Script::Klik_Control_Sprint() {
    isPressBtnSprint = true;
    Click_GameStart();
}

void InGameState_Script::Klik_Control_Sprint_End() { isPressBtnSprint = false; }

// The bonus is assigned, not added, so repeated presses do not pile up. With a free ball the
// effect plays on the defence panel's button, as it does when the opponents have it.
void InGameState_Script::Click_Control_Sprint() {
    PlayPressEffect(sphereState == SPHERE_STATE_HOLD_KITA ? btnControlSprint : btnControlSprintHoldLawan);
    if (Player_Script* man = ControlledPlayer()) man->specialSprintNew = test_running_speed_adder;
    UpdateControlStatusAvailability();
}

void InGameState_Script::Click_Control_Style() {
    PlayPressEffect(BtnStyleArr);
    if (!AllowItem("style"_item)) return;
    if (Player_Script* carrier = UsersCarrier(*this)) {
        playerStyle = *carrier;
        // This check comes before the counter, the request and the spending of the item, so a
        // refused jump costs nothing and only brings up the message.
        if (!carrier->isStyleJumpAvalaibleFromMax()) return jumpMessage.restart(DisplayMessageJumpMax());
        ++carrier->hindariTackleCounter;
        isPressBtnStyle = true;
        AnswerTutorial(isHelp_WaitingForResponse_Style, isHelp_WaitingForResponse_Style_Result);
        SpendItem("style"_item);
    }
    UpdateControlStatusAvailability();
}

Routine InGameState_Script::DisplayMessageJumpMax() {
    co_await GameSeconds(kJumpMessageDelay_s);
    popupMessageJumpText->translate("MAX_JUMP_REACHED", kJumpsInMessage);
    popupMessageJump->setActive(true);
    co_await GameSeconds(kJumpMessageShown_s);
    popupMessageJump->setActive(false);
}

// ---- tackling and stealing ------------------------------------------------------------------------------------------

void InGameState_Script::Click_Control_Tackle() {
    PlayPressEffect(BtnTackleArr);
    const Ref<Player_Script> man = sphere->inputPlayerScript;
    // A man who may not tackle yet, or is in the middle of one, ends the press here, before any
    // request is made. With no input player at all the request is still raised, with an empty
    // playerToDoTackle.
    if (man && (!man->tackleAllowed || man->isOnTackleNow())) return;
    if (man) man->Do_Action_Tackle_Flag();
    playerToDoTackle = man;
    Klik_Control_Tackle();
}

void InGameState_Script::Klik_Control_Tackle() {
    isPressBtnTackle = true;
    Click_GameStart();
}

void InGameState_Script::RefreshTackleButton() {
    const Player_Script* man = sphere->inputPlayerScript.get();
    // The button is on show with a free ball too: a tackle that has freed it must not leave it greyed.
    if (!man || sphereState == SPHERE_STATE_HOLD_KITA) return;
    AktivateTackleBtn(man->tackleAllowed);
    if (man->tackleAllowed) return;
    // Rounded up, so that a remaining 2.1 s reads 3 and the label does not show 0 while there is
    // still some time to wait.
    const std::string seconds = text(int(std::ceil(man->tackleDelayBetween)));
    for (const auto& label : BtnTackleNonAktifInfoTxt) label->text(seconds);
}

void InGameState_Script::AktivateTackleBtn(bool val) {
    // The exchange stores the new value and returns the old one, so repeated calls with the same
    // value leave the faces alone. This relies on the scene starting with the active face shown,
    // as BtnTackleActiveLastState starts out true.
    if (std::exchange(BtnTackleActiveLastState, val) == val) return;
    for (const auto& face : BtnTackleAktif) face->setActive(val);
    for (const auto& face : BtnTackleNonAktif) face->setActive(!val);
}

void InGameState_Script::Click_Control_Rebut_Down() {
    isOnAutoRebutKita = true;
    UpdateControlRebutInfo();
    AnswerTutorial(isHelp_WaitingForResponse_Steal, isHelp_WaitingForResponse_Steal_Result);
}

void InGameState_Script::Click_Control_Rebut_Up() {
    isOnAutoRebutKita = false;
    UpdateControlRebutInfo();
}

void InGameState_Script::UpdateControlRebutInfo() {
    // Either lamp may be absent. ResetControlRequests calls this too, to put the lamps out once
    // the flag has been cleared.
    if (infoControlRebutOn1) infoControlRebutOn1->setActive(isOnAutoRebutKita);
    if (infoControlRebutOn2) infoControlRebutOn2->setActive(isOnAutoRebutKita);
}

// ---- another man ----------------------------------------------------------------------------------------------------

void InGameState_Script::Click_Control_Switch() {
    PlayPressEffect(BtnSwitchArr);
    // The time is that of the last sorting, not of the last press. After a sort at 10000 ms, a
    // press at 13999 still uses the list and one at 14000 sorts anew.
    const bool stale = Clock::sinceStart_ms() - switchControlUpdateUrutanLastTime > kSwitchOrderLasts_ms;
    // The exchange must stand first: behind a true stale, the short-circuit would skip it and the
    // force flag would survive to cause another sort.
    if (std::exchange(switchControlUpdateForce, false) || stale) {
        switchControlUpdateUrutanLastTime = Clock::sinceStart_ms();
        listUrutanTerdekatBola = MenToSwitchTo(*inGameExtended);
        switchControlCurrentCounter = 0;
    }
    if (listUrutanTerdekatBola.empty()) return;

    // The counter runs on and the remainder wraps it, so presses past the end begin again with the
    // best choice.
    const auto next = [this] {
        return listUrutanTerdekatBola[size_t(switchControlCurrentCounter++) % listUrutanTerdekatBola.size()];
    };
    switchControlCurrentIndex = next();
    // The man already steered is passed over, so a press does not waste itself on him. With the
    // list 4, 7, 2 and man 4 steered, the first press gives 7 and the second 2. A list of one
    // gives the same man again.
    if (sphere->inputPlayerScript && sphere->inputPlayerScript->no == switchControlCurrentIndex)
        switchControlCurrentIndex = next();

    const Ref<Player_Script> chosen = playersScript[size_t(switchControlCurrentIndex)];
    // Object and script describe the same man and have to change together. The hold set below
    // keeps the ball's own choice from replacing him at once.
    sphere->inputPlayer = chosen->object();
    sphere->inputPlayerScript = chosen;
    chosen->ChangePlayerState(Player_State::CONTROLLING);
    isOnEnableSwitchControl = true;
    switchControlLastTime = kSwitchHolds_s;
}

void InGameState_Script::SetSwitchControlEnable(bool val) {
    // Both switching on and switching off make the next press sort again, whatever the age of the
    // list.
    switchControlUpdateForce = true;
    isOnEnableSwitchControl = val;
}
