// Other forms of the pad's buttons, the drawn way of a pass, and the men near the play.
#include "match/control/AssistSteps.hpp"
#include "match/control/Rope.hpp"
#include "match/player/KickParts.hpp"
#include "match/player/PlayerInfo.hpp"
#include "modes/InGameExtended.hpp"

using namespace assists;

static auto olderPadExposed =
    Exposed<InGameState_Script>("InGameState_Script")
        .FIELD(BtnDirectionCenter)
        .FIELD(ropePrefabPass)
        .FIELD(shurikenOnShoot)
        .HANDLER(Click_Control_Pass)
        .HANDLER(Klik_Control_Pass_Low)
        .HANDLER(Klik_Control_Pass_High)
        .HANDLER(Click_Control_Shoot)
        .HANDLER(Klik_Control_Shoot_Low)
        .HANDLER(Klik_Control_ShootDown)
        .HANDLER(Klik_Control_ShootUp)
        .HANDLER(Klik_Control_Shoot_BananaDown)
        .HANDLER(Klik_Control_Shoot_BananaUp)
        .HANDLER(Klik_Control_Sprint_And_Tackle)
        .HANDLER(Klik_Control_Tackle_And_Shoot)
        .HANDLER(Click_Control_Rebut_Toggle)
        .HANDLER(Click_Control_Assist)
        .HANDLER(Click_Control_Assist_OnlyPass);

/// A request names the user's carrier; without one the last number stays.
static void NameUsersCarrier(const InGameState_Script& game, int& requestOwner) {
    // The state makes sure that the carrier belongs to the user, and owner is tested before
    // owner_script is followed.
    if (game.sphereState == game.SPHERE_STATE_HOLD_KITA && game.sphere->owner)
        requestOwner = game.sphere->owner_script->no;
}

// ---- passes

void MatchAttic::Click_Control_Pass() {
    constexpr float kLowPassReach_m = 10;
    // Cleared before the tests below, so a press that finds no receiver ends the pre-check too.
    match().passingKitaPreCheck = false;
    const Player_Script* passer = match().ControlledPlayer();
    // A negative prediction means that no receiver is known; it must stop here, because the number
    // becomes an index on the next line.
    if (match().prediksiPassingNo < 0 || !passer) return;
    const Vec3 receiver = match().playersScript.at(size_t(match().prediksiPassingNo))->position();
    // A receiver 6 m away gets the low pass and one at 14 m the high one. Exactly 10 m is already
    // high.
    if (distance(passer->position(), receiver) < kLowPassReach_m) Klik_Control_Pass_Low();
    else Klik_Control_Pass_High();
}

// A button press becomes a request in the match: the flag says which kick, sudutKick gives its
// angle (0 low, 1 high) and passOwnerKita says whose it is. Click_GameStart comes last so that
// whatever it sets going finds the request complete. The high pass, the low shot and the banana
// shot keep the same order.
void MatchAttic::Klik_Control_Pass_Low() {
    match().isPressBtnPassLow = true;
    match().sudutKick = 0;
    NameUsersCarrier(match(), match().passOwnerKita);
    match().Click_GameStart();
}

void MatchAttic::Klik_Control_Pass_High() {
    match().isPressBtnPassHigh = true;
    match().sudutKick = 1;
    NameUsersCarrier(match(), match().passOwnerKita);
    match().Click_GameStart();
}

// ---- shots

void MatchAttic::Click_Control_Shoot() {
    constexpr SquaredDistance kLowShotReach = rootOf(10);
    const Sphere& ball = *match().sphere;
    // The carrier shoots; with a loose ball it is the man the user controls. If there is neither,
    // the press is dropped. The pointer is borrowed from the ball and not kept.
    const Player_Script* shooter = ball.owner ? ball.owner_script.get() : ball.inputPlayerScript.get();
    if (!shooter) return;
    if (shooter->distanceToGawangLawan < kLowShotReach) Klik_Control_Shoot_Low();
    else match().Klik_Control_Shoot_High();
}

void MatchAttic::Klik_Control_Shoot_Low() {
    match().isPressBtnShootLow = true;
    NameUsersCarrier(match(), match().shootOwnerKita);
    match().Click_GameStart();
}

// Opens a held shot that Klik_Control_ShootUp must close. The angle starts from 0 here and is
// judged at the release, while the carrier is named at the press, so a change of carrier in
// between does not alter the request.
void MatchAttic::Klik_Control_ShootDown() {
    match().sudutKickAdd = true;
    match().sudutKick = 0;
    NameUsersCarrier(match(), match().shootOwnerKita);
}

void MatchAttic::Klik_Control_ShootUp() {
    // The angle reached at the release picks the flag that is raised: 0.7 asks for a high shot,
    // while 0.5 or less asks for a low one.
    constexpr float kHighKickAngle = 0.5f;
    match().sudutKickAdd = false;
    (match().sudutKick > kHighKickAngle ? match().isPressBtnShootHigh : match().isPressBtnShootLow) = true;
    match().Click_GameStart();
}

// The press makes no request; the banana flag and the carrier are set at the release.
void MatchAttic::Klik_Control_Shoot_BananaDown() { match().Click_GameStart(); }
void MatchAttic::Klik_Control_Shoot_BananaUp() {
    match().isPressBtnShootBanana = true;
    NameUsersCarrier(match(), match().shootOwnerKita);
    match().Click_GameStart();
}

// ---- the other buttons

void MatchAttic::Klik_Control_Sprint_And_Tackle() { match().Klik_Control_Tackle(); }
void MatchAttic::Klik_Control_Tackle_And_Shoot() { match().Click_GameStart(); }

void MatchAttic::Click_Control_Rebut_Toggle() {
    // Flipped before the info is updated, so that the display can show the new value.
    match().isOnAutoRebutKita = !match().isOnAutoRebutKita;
    match().UpdateControlRebutInfo();
}

void MatchAttic::Click_Control_Assist() {
    // A pair goes through ForUserPlain first, and WithoutHeader then works on that result.
    PressAssistButton(
        match(), [this](const assist_kind::Pair& pair) { return WithoutHeader(match(), ForUserPlain(pair)); });
}

void MatchAttic::Click_Control_Assist_OnlyPass() {
    // Two limits: beyond 3 m the press leads nowhere, and an assist needs less than 2 m. At 2.5 m
    // a receiver is still predicted, but no assist starts.
    constexpr SquaredDistance kNearBall = 3_m, kOnBall = 2_m;
    InGameState_Script& game = match();
    game.PlayPressEffect(game.HelpPosisiPassingButtonArr);
    // Runs before the tests, so a press stops the running pair even when no new assist follows.
    StopAssistPair(game);
    Player_Script* passer = AssistPasser(*game.sphere, game.sphere->inputPlayerScript);
    // A missing passer is tested first because his distance is read in the same line. A free ball
    // also ends the press.
    if (!passer || game.sphereState == game.SPHERE_STATE_FREE || passer->distanceToBola > kNearBall) return;
    game.isAssistPure = false;
    Player_Script* receiver = PredictUserReceiver(game, *passer);
    if (!receiver || passer->distanceToBola >= kOnBall) return;
    StartAssist(game, *passer, *receiver, game.ASSIST_MODE_STOP_BOLA);
    // The passer's number and the answer to the tutorial come after StartAssist, so a press that
    // started nothing neither claims the pass nor counts as the pupil's response.
    game.passOwnerKita = passer->no;
    AnswerTutorial(game.isHelp_WaitingForResponse_Passing_Button, game.isHelp_WaitingForResponse_Passing_Button_Result);
}

Routine MatchAttic::DisplayMessageTackle() { return match().DisplayMessageJumpMax(); }
// Doubles the multiplier from the 0.15 that ResetReloadFaster sets. Both write fixed values, so
// repeated calls do not add up.
void MatchAttic::ActivateReloadFaster() { match().reloadValue_Multiplier_v2 = 0.3f; }
void MatchAttic::ResetReloadFaster() { match().reloadValue_Multiplier_v2 = 0.15f; }

bool MatchAttic::isOnStateControlEnabled() const {
    using enum InGameState;
    const InGameState now = match().state;
    return now == PLAYING || now == PREPARE_TO_KICK_OFF || now == THROW_IN_CHASING || now == CORNER_CHASING;
}

// ---- the way of a pass

void MatchAttic::DrawSegmentPass(Vec3 from, Vec3 to) {
    // The rope object lasts for this call. What has to survive is listPathPass, which
    // SegmentPass_Off hands to TakeRopeAway together with the flag raised below.
    const Rope rope{listPathPass, segmentsToCreate_Pass, distance_Pass, lerpValue_Pass, instantiatePosition_Pass};
    rope.Lay(*ropePrefabPass, from, to);
    SegmentPass_Off_Val = true;
}

void MatchAttic::SegmentPass_Off() { TakeRopeAway(listPathPass, SegmentPass_Off_Val); }

// ---- the men near the play

void MatchAttic::initCorePlayer() {
    const InGameExtended& shape = *match().inGameExtended;
    // In attack the order goes by the opponents' goal, otherwise by the ball. The first 5 men of
    // it become the core in attack and the first 7 otherwise.
    const auto order = KONDISI_KITA_ATTACK ? shape.GetOrderedPlayerByPosisiToGawangLawan(tags::kPlayerKita)
                                           : shape.GetOrderedPlayerByDistanceToBola(tags::kPlayerKita);
    const int coreSize = KONDISI_KITA_ATTACK ? 5 : 7;
    for (int place = 0; const PlayerInfo& entry : order) {
        Player_Script& man = *match().playersScript.at(size_t(entry.no));
        // Written for each man in the order, so those past the core lose a mark left from an
        // earlier call. In attack places 0 to 4 are core and place 5 is not.
        man.is_player_core = place++ < coreSize;
        // Men outside the core keep the distance they had, so it means something just while
        // is_player_core is set.
        if (man.is_player_core) man.distanceCoreToLawan = KONDISI_KITA_ATTACK ? 5 : 3;
    }
}
