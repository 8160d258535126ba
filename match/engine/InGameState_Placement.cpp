// Who stands where at a throw-in and at a corner.
#include "core/MyLogger.hpp"
#include "match/ball/GoalKeeper_Script.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/SetPieceChoice.hpp"
#include "modes/ChallengeLevel_Script.hpp"
#include "modes/InGameExtended.hpp"

// Moves men straight to their places at a set piece and gives each a home to return to. For
// throw-ins and corners a SetPieceChoice picks a man for one mark after another by a score such as
// his distance, and PlaceForSetPiece then sets his position, home and MOVE_AUTOMATIC together. At
// a throw-in the opponents are placed from the receivers already chosen, so the receivers come
// first. The keepers have their own reset, which leaves their colliders off until MakeKeepersSolid
// is called.
static void PlaceForSetPiece(Player_Script& man, Vec3 place, Vec3 home) {
    man.object().place(place);
    man.initialPosition = home;
    man.state = Player_State::MOVE_AUTOMATIC;
}

/// A little towards the middle of the pitch and towards his goal line.
static Vec3 DefendersHomeAtCorner(Vec3 point) {
    // For a point at x = -8, z = 45, with 2 and 3 drawn, the home is x = -6, z = 48. The clamp
    // stops z at 52 on either side, so 50 plus 4 gives 52.
    const float inwards = chance.real(1.5f, 3), goalwards = chance.real(2, 4);
    return {point.x + (point.x < 0 ? inwards : -inwards), point.y,
            std::clamp(point.z + (point.z < 0 ? -goalwards : goalwards), -52.0f, 52.0f)};
}

Object& InGameState_Script::SearchPlayerNearBall(Outfield arrayPlayers) const {
    const Vec3 ball = sphere->position();
    const auto nearest = SetPieceChoice(arrayPlayers).Next([ball](const Player_Script& man) {
        return squaredDistance(man.position(), ball);
    });
    // If the choice finds nobody, a man is drawn at random, but not the last of the list. The list
    // must therefore hold at least two men.
    return (nearest ? nearest : arrayPlayers[size_t(chance.whole(0, int(arrayPlayers.size()) - 2))])->object();
}

void InGameState_Script::PlacePlayerThrowInNew(Outfield arrayPlayers, int pelempar,
                                               std::span<const Ref<Object>> posisiArr, Outfield arrayPlayersDempet) {
    SetPieceChoice receivers(arrayPlayers, pelempar);
    for (const auto& mark : posisiArr) {
        const Vec3 place = mark->position();
        if (const auto man =
                receivers.Next([place](const Player_Script& him) { return distance(him.position(), place); }))
            PlaceForSetPiece(*man, place, place);
    }

    // Points from the touchline into the pitch, so the marker stands on the inner side of his
    // receiver: with the ball at x < 0, a receiver at -28 and 4 drawn give -24.
    const float inwards = sphere->position().x < 0 ? 1 : -1;
    size_t marker = arrayPlayersDempet.size();   // forwards first
    for (const auto& receiver : receivers.chosen) {
        // Counts down from the end of the list: of ten men, number 9 takes the first receiver. The
        // index stops at 0, and the list must not be empty.
        if (marker > 0) --marker;
        const float beside = chance.real(3, 6), along = chance.real(-6, 6);
        const Vec3 place = atHeight(receiver->position() + Vec3{inwards * beside, 0, along}, kStandingHeight);
        PlaceForSetPiece(*arrayPlayersDempet[marker], place, place);
    }
}

// Fills the points with men ranked by their distance to the opponents' goal and returns those
// chosen. A point for which nobody is found is passed over.
InGameState_Script::Chosen InGameState_Script::PlacePlayerCornerKickNew(
    Outfield arrayPlayers, int pelempar, const ChallengeLevel_Script& challengePosisiFormasi) {
    MyLogger::Log("PlacePlayerCornerKickNew");
    SetPieceChoice attackers(arrayPlayers, pelempar);
    for (const auto& point : challengePosisiFormasi.posisiKitaArr) {
        const auto man = attackers.Next([](const Player_Script& him) { return him.distanceToGawangLawan; });
        if (!man) continue;
        PlaceForSetPiece(*man, point->position(), point->position());
        man->isBolaMasihDiAreaSerangan = true;
        if (inGameExtended->isOnChallenge()) point->GiveActionTo(*man);
    }
    MyLogger::Log(text("PlacePlayerCornerKickNew num ", attackers.chosen.size()));
    return attackers.chosen;
}

void InGameState_Script::PlacePlayerCornerKickNewAsDefender(Outfield arrayPlayers,
                                                            const ChallengeLevel_Script& challengePosisiFormasi) {
    MyLogger::Log("PlacePlayerCornerKickNewAsDefender");
    const bool scripted = inGameExtended->isOnChallenge();
    SetPieceChoice defenders(arrayPlayers);
    for (const auto& point : challengePosisiFormasi.posisiLawanArr) {
        const auto man = defenders.Next([](const Player_Script& him) { return him.distanceToGawangSendiri; });
        if (!man) continue;
        // He starts on the point itself. Outside a challenge his home lies a little off it,
        // whereas a scripted challenge keeps him exactly where it put him.
        PlaceForSetPiece(
            *man, point->position(), scripted ? point->position() : DefendersHomeAtCorner(point->position()));
        man->isBolaMasihDiAreaSerangan = true;
        if (scripted) point->GiveActionTo(*man);
    }
}

// The keeper is marked as disabled while his action, pose, collider and state are changed, and
// released only when they agree again.
void InGameState_Script::ResetKiper() {
    for (const auto& goalie : {keeper_script, keeper_oponent_script}) {
        goalie->isTemporaryDisable = true;
        goalie->kiperOnAction = false;
        goalie->PlayAnimator_RestGuard(true);
        goalie->EnableCollider(false);
        goalie->state = GoalKeeper_State::RESTING;
        goalie->isTemporaryDisable = false;
    }
}

void InGameState_Script::MakeKeepersSolid() {
    for (const auto& goalie : {keeper_script, keeper_oponent_script}) goalie->EnableCollider(true);
}

void InGameState_Script::ResetKiperDanBola() {
    ResetKiper();
    sphere->SetPosition(center->position());
}
