// The older way to a throw-in and a corner: a few men run to their places instead of being put there.
#include "match/ball/GoalKeeper_Script.hpp"
#include "match/ball/GoalKeeper_Steps.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/SetPieceChoice.hpp"

namespace {
/// How far from his mark a man ends up, and how much faster he runs there: least and most of each.
struct MarkScatter {
    Vec2 across, along, haste;
};
// Across is added to x and along to z. A throw-in mark at x 10, z 20 sends its man somewhere
// within x 8 to 14 and z 16 to 28; the corner spreads evenly to both sides of its marks.
constexpr MarkScatter kThrowInScatter{{-2, 4}, {-4, 8}, {0.2f, 0.5f}}, kCornerScatter{{-10, 10}, {-5, 5}, {0.3f, 0.6f}};
constexpr Vec3 kPenaltyAreaSize{40.3f, 2, 16.5f};

float DrawnFrom(Vec2 range) { return chance.real(range.x, range.y); }

// Nobody is moved at once: the spot is stored first and the state then sets him running.
// PlacePlayerThrowInMundurin reads the stored spot again to find where a receiver is heading.
void SendToSpot(Player_Script& man, Vec3 spot) {
    man.backPosition = spot;
    man.state = Player_State::MOVE_BACK;
}

// Shifts along x towards 0: from -20, 5 metres lead to -15, and from 20 to 15. A start closer to
// the middle than the shift ends on the other side.
Vec3 NearerToMiddle(Vec3 from, float metres) { return from + Vec3{from.x < 0 ? metres : -metres, 0, 0}; }

/// To each mark runs the man who is next nearest to the ball.
MatchAttic::Chosen RunToMarks(SetPieceChoice men, Vec3 ball, std::initializer_list<Ref<Object>> marks,
                              const MarkScatter& scatter) {
    for (const auto& mark : marks) {
        // Nearness is measured to the ball and not to the mark, so the order of the marks matters:
        // the first one gets the man closest to the ball.
        const auto man = men.Next([ball](const Player_Script& him) { return squaredDistance(him.position(), ball); });
        // With fewer men than marks the remaining marks stay empty.
        if (!man) break;
        const float across = DrawnFrom(scatter.across), along = DrawnFrom(scatter.along);
        // The scatter can carry a spot over a line, so it is pulled back after the random part has
        // been added.
        SendToSpot(*man, MatchAttic::normalisasi(mark->position() + Vec3{across, 0, along}));
        man->sprintSpeedAdder = DrawnFrom(scatter.haste);
        man->sprintSpeedAdderTimeToUpdate = 5;
    }
    return men.chosen;
}

// Sends men who crowd the taker towards the middle. The random part comes on top of back_m, so a
// throw-in's 12 becomes 14.1 to 15.4 m and a corner's 15 becomes 17.1 to 18.4 m. The taker is left
// out by his number.
void ClearRoundTaker(MatchAttic::Outfield team, const Object& taker, int takerNo, float within_m, float back_m) {
    for (const auto& man : team)
        if (man->no != takerNo && distance(man->position(), taker.position()) < within_m)
            SendToSpot(*man, NearerToMiddle(man->position(), back_m + chance.real(2.1f, 3.4f)));
}

/// `side` is -1 for the user's keeper, 1 for the computer's; his area ends at `depth_m` and his spot at `spotDepth_m`.
void BringKeeperHome(GoalKeeper_Script& goalie, float side, float depth_m, float spotDepth_m) {
    const auto inArea = [side](Vec3 place, float deepest) {
        // Multiplying z by the side folds both halves onto positive values: for the user's keeper
        // -50 * -1 gives 50, which lies between 38 and the depth.
        return std::fabs(place.x) <= 21 && place.z * side >= 38 && place.z * side <= deepest;
    };
    // A keeper busy with anything else is left alone, and so is one who already stands in his
    // area.
    if (goalie.state != GoalKeeper_State::RESTING || inArea(goalie.position(), depth_m)) return;
    goalie.state = GoalKeeper_State::GO_ORIGIN;
    goalie.ChangeStateAnimationGoOrigin(GoalKeeper_State::GO_ORIGIN, goalie.initial_Position);
    // A home spot that lies outside the area itself is replaced by the neutral standing place, set
    // to the keeper's height.
    if (!inArea(goalie.initial_Position, spotDepth_m))
        goalie.initial_Position = atHeight(goalie.posisiBerdiriNetral->position(), keeping::kKeeperHeight);
}
}   // namespace

// Puts a place beyond the limits back inside with some room to spare: z 57 becomes 54, and x -38
// becomes -35. A place within the limits is not touched, so z 55 stays 55.
Vec3 MatchAttic::normalisasi(Vec3 sumber) {
    if (std::fabs(sumber.z) > 56) sumber.z = std::copysign(54.0f, sumber.z);
    if (std::fabs(sumber.x) > 37.3f) sumber.x = std::copysign(35.0f, sumber.x);
    return sumber;
}

// Looks up the marks of throw-in and corner together, so whichever placement comes first prepares
// the other as well.
void MatchAttic::initPosisiThrowIn() {
    throwInPosisiParent = find<Object>("Main/PosisiDanFormasi/Posisi_Throw_In");
    throwInPosisi1 = find<Object>("Main/PosisiDanFormasi/Posisi_Throw_In/posisi_1");
    throwInPosisi2 = find<Object>("Main/PosisiDanFormasi/Posisi_Throw_In/posisi_2");
    throwInPosisi3 = find<Object>("Main/PosisiDanFormasi/Posisi_Throw_In/posisi_3");
    cornerKickPosisiParent = find<Object>("Main/PosisiDanFormasi/Posisi_Corner_Kick");
    cornerKickPosisi1 = find<Object>("Main/PosisiDanFormasi/Posisi_Corner_Kick/posisi_1");
    cornerKickPosisi2 = find<Object>("Main/PosisiDanFormasi/Posisi_Corner_Kick/posisi_2");
    cornerKickPosisi3 = find<Object>("Main/PosisiDanFormasi/Posisi_Corner_Kick/posisi_3");
    cornerKickPosisi4 = find<Object>("Main/PosisiDanFormasi/Posisi_Corner_Kick/posisi_4");
}

MatchAttic::Chosen MatchAttic::PlacePlayerThrowIn(Outfield arrayPlayers, int pelempar) {
    if (!throwInPosisiParent) initPosisiThrowIn();
    const Vec3 thrower = arrayPlayers[size_t(pelempar)]->position();
    // Moving the parent carries the three marks under it to the height of the thrower, so this
    // must come before RunToMarks reads them. A thrower at x -34, z 12 puts the parent at x -23, z
    // 12.
    throwInPosisiParent->place({std::copysign(23.0f, thrower.x), thrower.y, thrower.z});
    return RunToMarks(SetPieceChoice(arrayPlayers, pelempar), match().sphere->position(),
                      {throwInPosisi1, throwInPosisi2, throwInPosisi3}, kThrowInScatter);
}

MatchAttic::Chosen MatchAttic::PlacePlayerCornerKick(Outfield arrayPlayers, int pelempar) {
    if (!cornerKickPosisiParent) initPosisiThrowIn();
    return RunToMarks(SetPieceChoice(arrayPlayers, pelempar), match().sphere->position(),
                      {cornerKickPosisi1, cornerKickPosisi2, cornerKickPosisi3, cornerKickPosisi4}, kCornerScatter);
}

// Needs the receivers to have been given their spots already, as PlacePlayerThrowIn does. Men near
// the thrower are cleared first; if one of them is then picked as a marker, his new spot replaces
// the first.
void MatchAttic::PlacePlayerThrowInMundurin(Outfield arrayPlayers, int pelempar, const Chosen& listTarget) {
    ClearRoundTaker(arrayPlayers, *match().candidateToThrowIn, pelempar, 4, 12);
    SetPieceChoice markers(arrayPlayers, pelempar);
    for (const auto& receiver : listTarget) {
        // The receiver may still be on his way, so his marker is chosen by where he is going. For
        // a spot at x -25 the marker stands 8.1 to 8.9 m nearer the middle, between -16.9 and
        // -16.1.
        const Vec3 spot = receiver->backPosition;
        if (const auto man =
                markers.Next([spot](const Player_Script& him) { return squaredDistance(him.position(), spot); }))
            SendToSpot(*man, NearerToMiddle(spot, 5 + chance.real(3.1f, spot.x < 0 ? 3.9f : 4.4f)));
    }
}

void MatchAttic::PlacePlayerCornerKickMundurin(Outfield arrayPlayers, int pelempar) {
    ClearRoundTaker(arrayPlayers, *match().candidateToThrowIn, pelempar, 2, 15);
}

void MatchAttic::PutPlayersInCornerArea(Outfield arrayPlayers, int type) {
    for (const auto& man : arrayPlayers) {
        if (man->PlayerIdentity::type != TypePlayer(type)) continue;
        // Fractions of the area's size: a man lands up to 20.15 m to either side of the corner
        // area's middle and up to 8.25 m along it. He is put there directly and keeps his own
        // height.
        const float across = chance.real(-0.5f, 0.5f), along = chance.real(-0.5f, 0.5f);
        man->object().place(
            atHeight(match().areaCorner->position() + kPenaltyAreaSize * Vec3{across, 0, along}, man->position().y));
    }
}

void MatchAttic::BenerinPosisiKiper() {
    // For this keeper both depths are 57. The user's keeper below may stand as deep as 56, while
    // his home spot is accepted to 55.
    BringKeeperHome(*match().keeper_oponent_script, 1, 57, 57);
    BringKeeperHome(*match().keeper_script, -1, 56, 55);
}
