/*
 * Turns a ball that comes into a box before the goal into a save. onEnter drops the entries that
 * call for no dive, then sends the keeper, in open play, to where the ball reaches his depth.
 * Otherwise the box gives the side and the subclass's HeightOfSave the height. While kiperOnAction
 * is set further boxes change nothing, so the first one to start a save decides it.
 */
#include "match/ball/GoalKeeperJump.hpp"

#include "core/GlobalClass.hpp"
#include "match/ball/GoalKeeper_Steps.hpp"
#include "modes/InGameExtended.hpp"

static auto highZoneExposed =
    Exposed<GoalKeeperJump>("GoalKeeperJump")
        .FIELD(hitOnTriggerType)
        .FIELD(hitOnTriggerTypeMiddleUpper)
        .FIELD(goalKeeper);
static auto lowZoneExposed =
    Exposed<GoalKeeperJump_Down>("GoalKeeperJump_Down").FIELD(hitOnTriggerType).FIELD(goalKeeper);

/// The user dives himself, and at a penalty a keeper guesses or reads it from the kick on.
static bool IsDiveChosenElsewhere(const InGameState_Script& match) {
    InGameExtended& challenge = *InGameExtended::instance;
    if (challenge.isOnChallengeKiper()) return true;
    return match.state == InGameState::PINALTI ||
           (challenge.isOnChallenge() && challenge.challengeGameId == GlobalClass::GAME_ID_CHALLENGE_PINALTI);
}

bool DiveZone::bolaMengarahKeKiper() const { return keeping::HeadsBeyond(*goalKeeper->sphere, object().position().z); }

Vec3 DiveZone::GetVectorBasedOnZ(const BallBody& body, float zTarget) {
    const std::vector<Vec3> way = keeping::StraightWayTo(body, zTarget, 0, Clock::delta);
    for (const Vec3 place : way) LogWrite(text("GetVectorBasedOnZ ", place.x, " ", place.y, " ", place.z));
    return way.empty() ? Vec3{} : way.back();
}

void DiveZone::LogWrite(std::string_view message) { GoalKeeper_Script::LogWrite(message); }

void DiveZone::onEnter(Object& other) {
    GoalKeeper_Script& keeper = *goalKeeper;
    if (other.tag != tags::kBall || !keeper.inGame) return;
    const Sphere& ball = *keeper.sphere;
    const bool chosenElsewhere = IsDiveChosenElsewhere(*keeper.inGame);
    // The ball he has just thrown may cross his own boxes on its way out; within 2 m of him it
    // starts no dive.
    const bool ownThrow = keeper.isBelumOwneredAfterPassHand && distance(ball.position(), keeper.position()) < 2;
    const bool threatens = ball.kecepatanBola > 3 && !ball.isKinematicState && keeping::IsStillBefore(ball, keeper) &&
                           bolaMengarahKeKiper();
    keeping::Trace(keeper, keeper.object().tag, " zone ", object().name(), " | chosen elsewhere ", chosenElsewhere,
                   " | own throw ", ownThrow, " | threatens ", threatens, " | kiperOnAction ", keeper.kiperOnAction);
    if (chosenElsewhere || ownThrow || !threatens || keeper.kiperOnAction) return;
    if (keeping::GathersAt(keeper) != kNoPoint) return;
    if (keeping::IsInOpenPlay(keeper)) {
        // A curled ball that he needn't leap for gets no dive from this entry.
        const bool hangsInTheAir = keeper.sphere->IsCurled() && !keeping::HasToLeap(keeper);
        if (hangsInTheAir || keeping::IsSurprised(keeper)) return;
        return keeping::DiveTo(keeper, ball.ComesTo(keeper.position().z, 1));
    }
    // The side becomes the column of the dive table: an upper box with TIPE_KANAN passes 1 and
    // kUpper, which ends in JUMP_RIGHT_ATAS.
    keeper.SetArahGerakanBasedOnTrigger(hitOnTriggerType == TIPE_KANAN ? 1 : -1, HeightOfSave());
}

int GoalKeeperJump::HeightOfSave() const {
    return hitOnTriggerTypeMiddleUpper == TIPE_UPPER ? keeping::kUpper : keeping::kMiddle;
}

int GoalKeeperJump_Down::HeightOfSave() const { return keeping::kLow; }
