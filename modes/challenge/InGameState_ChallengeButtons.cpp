// Buttons that challenges and penalties share: the shot that is charged while time stands, and the keeper's dives.
#include "core/MyLogger.hpp"
#include "match/ball/GoalKeeper_Steps.hpp"
#include "modes/challenge/ChallengeSteps.hpp"

// clang-format off
static auto challengeButtonsExposed = Exposed<InGameState_Script>("InGameState_Script")
    .HANDLER(Click_Control_ShootGledek_Down_Banana_Freekick_Challenge)
    .HANDLER(Click_Control_ShootGledek_Up_Freekick_Challenge).HANDLER(Click_Control_ShootGledek_Up_Banana_Challenge)
    .HANDLER(Click_Control_ShootGledek_Down_Pinalti_Challenge).HANDLER(Click_Control_ShootGledek_Up_Pinalti_Challenge)
    .HANDLER(_Click_Pinalti_MoveKita_Left).HANDLER(_Click_Pinalti_MoveKita_Right)
    .HANDLER(_Click_Pinalti_MoveKita_Center)
    .HANDLER(Klik_Kiper_GeserKiri).HANDLER(Klik_Kiper_GeserKiriDone)
    .HANDLER(Klik_Kiper_GeserKanan).HANDLER(Klik_Kiper_GeserKananDone);
// clang-format on

// ---- the charge

/// In a match it lies above the map. Here the kicker stands there, and it takes the place of the help.
static void PlaceShootCounter(const InGameState_Script& match, bool inChallenge) {
    match.popupShootCounter->get<Widget>()->set("dy", inChallenge ? "-30" : "-124");
    if (inChallenge) InGameState_Script::DisableArr({match.inGameExtended->challengeSomeHelp, match.pinaltiHelp});
}

// With the time scale at 0 the ball and the men stand while the shot is charged. Charge and
// duration start from 0, so nothing is left over from an earlier press.
static void BeginChallengeCharge(InGameState_Script& match) {
    if (match.inGameExtended->challengePause) return;
    PlaceShootCounter(match, true);
    match.SetTimeScale(0);
    match.isOnShootCountingDuration = match.skalaShoot = 0;
    match.isOnShootCounting = true;
}

// Tells whether a charge was running. The flag is cleared by the same test, so a second call, or a
// release whose press was refused, changes nothing, not even the time scale. skalaShoot is left as
// it is, because the callers read it afterwards.
bool InGameState_Script::EndChallengeCharge() {
    if (!std::exchange(isOnShootCounting, false)) return false;
    SetTimeScale(1);
    isOnShootCounter = 0;
    ShowHideShootCounter(false);
    PlaceShootCounter(*this, false);
    return true;
}

static bool ReleaseChallengeCharge(InGameState_Script& match, std::string_view button) {
    if (!match.EndChallengeCharge()) return false;
    MyLogger::Log(text(button, " skalaShoot ", match.skalaShoot));
    return true;
}

// The buttons' release need not ask for challengeReady: if no charge was begun,
// ReleaseChallengeCharge returns false and there is no shot.
void InGameState_Script::Click_Control_ShootGledek_Down_Banana_Freekick_Challenge() {
    if (inGameExtended->challengeReady) BeginChallengeCharge(*this);
}

void InGameState_Script::Click_Control_ShootGledek_Down_Pinalti_Challenge() { BeginChallengeCharge(*this); }

void InGameState_Script::Click_Control_ShootGledek_Up_Freekick_Challenge() {
    if (ReleaseChallengeCharge(*this, "Click_Control_ShootGledek_Up_Freekick_Challenge"))
        inGameExtended->Klik_Challenge_Control_Execute(skalaShoot);
}

void InGameState_Script::Click_Control_ShootGledek_Up_Banana_Challenge() {
    if (ReleaseChallengeCharge(*this, "Click_Control_ShootGledek_Up_Banana_Challenge"))
        inGameExtended->Klik_Challenge_Control_Execute(skalaShoot);
}

void InGameState_Script::Click_Control_ShootGledek_Up_Pinalti_Challenge() {
    // Looked up before the release but tested after it: the charge has to end in either case, or
    // time would go on standing still behind the window.
    const bool interrupted =   // a window that opens ends the press too, but he has not shot
        popupPinaltiExitConfirm->active() || pinaltiPopupSelebrasi->active() || pinaltiPopupEfekGawang->active();
    if (ReleaseChallengeCharge(*this, "Click_Control_ShootGledek_Up_Pinalti_Challenge") && !interrupted)
        _Clik_Challenge_Control_Execute(skalaShoot);
}

void InGameState_Script::_Clik_Challenge_Control_Execute(float skala) {
    Klik_Challenge_Control_Open(false);
    DestroySimulasiDrag();
    pinaltiStarted = true;
    pinaltiPlayerStep = 0;
    challengeFreeKickHitPositionTemp = {};
    // A short tap still counts as a fifth: 0.05 becomes 0.2, while 0.7 stays and gives 0.7 of
    // skalaChallengeMax_v2.
    pinaltiYDist = std::clamp(skala, 0.2f, 1.0f) * inGameExtended->skalaChallengeMax_v2;
    if (isDebugGameplay)
        MyLogger::Log(text("Pinalti KITA Finally  :: pinaltiTargetKita ", exposed::json(pinaltiTargetKita)));
    pinaltiExecutor->EnableCollider(false);
    inGameExtended->EnablePlayerNameParent(true);
}

// ---- the keeper

/// The user only says low or high: for a ball that comes under the bar the keeper leaps by himself.
static int HeightOfUsersDive(const GoalKeeper_Script& keeper, bool low) {
    constexpr float kLeapsAbove_m = 1.5f;
    if (low) return keeping::kLow;
    // The prediction is asked for only when the ball moves faster than 3. With a slower ball a
    // high dive is always kMiddle, and a low one stays low whatever the ball does.
    const bool comes = keeper.sphere->kecepatanBola > 3;
    return comes && keeper.GetPrediksiBola(keeper.position().z).y > kLeapsAbove_m ? keeping::kUpper : keeping::kMiddle;
}

static void DiveForUser(InGameState_Script& match, int side, bool low) {
    // A press during the pause is dropped before the controls are hidden, so the user still has
    // them when play goes on.
    if (match.inGameExtended->challengePause) return;
    GoalKeeper_Script& keeper = *match.keeper_script;
    // Side is -1 for left, 0 for the centre and 1 for right. If defaultKiriKanan is false the sign
    // is turned round, so left is passed on as 1; the centre stays 0 either way.
    keeper.SetArahGerakanBasedOnTrigger(match.defaultKiriKanan ? side : -side, HeightOfUsersDive(keeper, low));
    match.Klik_Kiper_Control_Hide();
}

void InGameState_Script::_Click_Pinalti_MoveKita_Left(bool bawah) { DiveForUser(*this, -1, bawah); }
void InGameState_Script::_Click_Pinalti_MoveKita_Right(bool bawah) { DiveForUser(*this, 1, bawah); }
void InGameState_Script::_Click_Pinalti_MoveKita_Center(bool bawah) { DiveForUser(*this, 0, bawah); }
