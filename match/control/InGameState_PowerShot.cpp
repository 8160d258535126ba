#include <algorithm>
#include <cmath>

#include "app/AudioManager_Script.hpp"
#include "engine/ui/widgets.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/PassFlight.hpp"
#include "match/player/Player_Script.hpp"

static auto powerShotExposed =
    Exposed<InGameState_Script>("InGameState_Script")
        .FIELD(popupShootCounter)
        .FIELD(popupShootCounterBar)
        .FIELD(isOnShootCounting)
        .FIELD(skalaShoot)
        .HANDLER(Click_Control_ShootGledek_Down)
        .HANDLER(Click_Control_ShootGledek_Down_Banana)
        .HANDLER(Click_Control_ShootGledek_Down_Free)
        .HANDLER(Click_Control_ShootGledek_Up);

namespace {

constexpr float kChargeGrowth = 3.25f;     // a second of real time
constexpr float kChargeReleases_s = 3;     // held longer, the shot goes off by itself
constexpr float kChargeAbandoned_s = 10;   // should even that fail, there is no shot

bool IsCornerUnderWay(InGameState state) {
    return InGameState::CORNER <= state && state <= InGameState::CORNER_DOING_2;
}

float CurlEndPower(const Sphere& ball, SquaredDistance toGoal) {
    constexpr float kLeast = 1.1f;
    const bool fromSide = std::fabs(ball.position().x) > 20;
    const float power = kicks::CurlPower(fromSide, toGoal);
    if (!ball.isOnSimulasiBanana) return power;
    const float most =
        fromSide ? ball.isOnSimulasiBanana_PowerEndMax_Samping : ball.isOnSimulasiBanana_PowerEndMax_Depan;
    return std::max(kLeast, std::min(power, most));
}

void BeginCharge(InGameState_Script& game) {
    game.chargeHold = game.slowTo(0);
    game.isOnShootCountingDuration = 0;
    game.isOnShootCounting = true;
}

void EndCharge(InGameState_Script& game) {
    game.chargeHold.release();
    game.maximalTungguShooting = 0;
    game.isOnShootCounter = 0;
    game.isOnShootCounting = false;
    game.ShowHideShootCounter(false);
}

void CurlCornerIn(InGameState_Script& game) {
    game.EnablepopupCornerHelp(false);
    Player_Script& taker = *game.assistCornerKick_Pengumpan;
    game.sphere->GiveTo(taker);
    taker.StopAssistPengumpan();
    taker.isOnAssistKickCorner_AsPengumpan = true;
    taker.ShootBanana_ExecuteFromCorner();
}

/// The keys of shots are those of tackles and of the chase: who has just won the ball meant no shot.
constexpr float kStillDefends_s = 0.5f;

/// Nor did he whose man has this moment got it, far from the goal.
bool MeantTheChase(const Sphere& ball) {
    const Player_Script* carrier = ball.owner_script.get();
    return carrier && carrier->distanceToGawangLawan > 40_m && Clock::now - ball.ownedSince_s < kStillDefends_s;
}

}   // namespace

void InGameState_Script::Click_Control_ShootGledek_Down() {
    // The first button decides what kind of shot it is, and what it costs.
    if (isOnShootCounting || MeantTheChase(*sphere)) return;
    PlayPressEffect(BtnInstntArr);
    isShootFree = isShootCurled = false;
    BeginCharge(*this);
}

void InGameState_Script::Click_Control_ShootGledek_Down_Free() {
    if (isOnShootCounting || MeantTheChase(*sphere) || Clock::now - ballWon_s < kStillDefends_s) return;
    PlayPressEffect(BtnShootArr);
    isShootFree = true;
    isShootCurled = false;
    BeginCharge(*this);
}

void InGameState_Script::Click_Control_ShootGledek_Down_Banana() {
    if (isOnShootCounting) return;
    const bool corner = IsCornerUnderWay(state);
    if (corner) ShowHidePenandaCornerKick(false);
    else PlayPressEffect(BtnBananatArr);
    const Ref<Player_Script> shooter =
        corner          ? assistCornerKick_Pengumpan
        : sphere->owner ? sphere->owner_script
                        : nullptr;
    if (!shooter) return;

    isShootFree = false;
    isOnKickBanana = isShootCurled = true;
    isShootBananaDuration = 0;
    BeginCharge(*this);
    distanceToBananaTarget = std::clamp(shooter->distanceToGawangLawan, 5_m, 40_m);
    power_banana_end = CurlEndPower(*sphere, distanceToBananaTarget);
}

void InGameState_Script::RunShotCharge() {
    if (!isOnShootCounting) {
        maximalTungguShooting = 0;
        return;
    }
    isOnShootCounter += kChargeGrowth * Clock::realDelta;
    ShowShootCounter();
    if (!chargeHold.held()) return;   // a challenge's charge: time runs, and it has its own end
    isOnShootCountingDuration += Clock::realDelta;
    maximalTungguShooting += Clock::realDelta;
    if (isOnShootCountingDuration > kChargeReleases_s) Click_Control_ShootGledek_Up();
    else if (maximalTungguShooting > kChargeAbandoned_s) EndCharge(*this);
}

void InGameState_Script::Click_Control_ShootGledek_Up() {
    if (!isOnShootCounting) return;   // it has gone off by itself, or never began
    const bool corner = IsCornerUnderWay(state) && assistCornerKick_Pengumpan;
    EndCharge(*this);
    Click_Control_ShootGledek();
    AnswerTutorial(isHelp_WaitingForResponse_Kick_Banana, isHelp_WaitingForResponse_Kick_Banana_Result);
    if (corner) CurlCornerIn(*this);
}

void InGameState_Script::Click_Control_ShootGledek() {
    const bool corner = IsCornerUnderWay(state);
    if (sphere->owner && !isShootCurled) isOnKickBanana = false;   // that of the shot before, which is over
    if (!corner && !isShootFree) {
        const WalletItem& item = isOnKickBanana ? "curl"_item : "instant"_item;
        if (!AllowItem(item)) {
            isOnKickBanana = false;   // else his next plain shot would be curled for nothing
            return;
        }
        SpendItem(item);
        AudioManager_Script::instance->LetNextShotBurn();
    }
    if (isOnKickBanana) banana_sudut_belok = kicks::CurlAngle(sphere->position().x, distanceToBananaTarget, skalaShoot);
    UpdateControlStatusAvailability();
    Klik_Control_Shoot_High();
    if (corner) state = PLAYING;
}

void InGameState_Script::ShowShootCounter() {
    skalaShoot = std::min(isOnShootCounter / shootCounterMax, 1.0f);
    popupShootCounterBar->value(skalaShoot);
    ShowHideShootCounter(true);
}

void InGameState_Script::ShowHideShootCounter(bool val) {
    if (std::exchange(popupShootCounter_Val, val) != val) popupShootCounter->setActive(val);
}
