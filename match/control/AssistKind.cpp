/*
 * Chooses how a receiver meets an assist from where he and the passer stand. The rules are tried
 * in order and the first that fits wins: the ball for the head close to goal, then, in most of the
 * entry points, a stop when he is too far out, then the choice between bicycle kick and volley.
 * Nothing is remembered between calls, but some rules draw a chance, so equal positions may give
 * different kinds. The computer attacks towards negative z, hence the mirrored signs.
 */
#include "match/control/AssistKind.hpp"

#include "engine/base/chance.hpp"
#include "match/control/InGameState_Passes.hpp"

namespace assist_kind {
namespace {

constexpr int kVolley = MatchAssistKinds::ASSIST_MODE_VOLLEY, kBicycle = MatchAssistKinds::ASSIST_MODE_BICYCLE,
              kHeader = MatchAssistKinds::ASSIST_MODE_HEADING, kStop = MatchAssistKinds::ASSIST_MODE_STOP_BOLA,
              kStopAndShoot = MatchAssistKinds::ASSIST_MODE_STOP_AND_SHOOT;
constexpr float kBeforeGoal_x = 10, kFarApart_m = 10;

// Percent(40) holds for the draws 0 to 39.
bool Percent(int share) { return chance.whole(0, 99) < share; }
SquaredDistance Gap(const Pair& pair) { return squaredDistance(pair.passer, pair.receiver); }
bool IsShort(const Pair& pair) { return Gap(pair) < 7_m; }
/// How much nearer to the goal line the receiver stands than the passer.
float Lead_m(const Pair& pair) { return (pair.receiver.z - pair.passer.z) * pair.attack; }

/// `end`: the sign of z of the goal that the rule is made for.
bool IsBallForHead(const Pair& pair, float end) {
    // A receiver at x 4, z 42 qualifies for end 1 if the pass is long enough; for end -1 his z
    // counts as -42 and fails.
    return std::abs(pair.receiver.x) < kBeforeGoal_x && pair.receiver.z * end > 40 && Gap(pair) > pair.shortestHeader;
}

int MeetHighBall(const Pair& pair, HighBall highBall) {
    if (highBall == HighBall::Headed) return kHeader;
    // Zero or less: the two stand on opposite sides, or one is exactly in the middle.
    const bool acrossGoal = pair.passer.x * pair.receiver.x <= 0;
    const bool volley = acrossGoal ? Percent(80) : std::abs(pair.receiver.x) <= 4;
    // With opponents round him there is no room to swing, so a volley becomes a header.
    return volley && !pair.crowded ? kVolley : kHeader;
}

/// A ball from behind him is taken overhead, one from the side on the volley.
int MeetWithFoot(const Pair& pair) {
    if (IsShort(pair)) return kStopAndShoot;
    const float lead_m = Lead_m(pair);
    // The even draw concerns wide pairs alone, since a lead above 10 m cannot be negative.
    if (IsWide(pair) || lead_m > kFarApart_m) return lead_m < 0 && Percent(50) ? kVolley : kBicycle;
    // 3 m aside and 6 m ahead gives a bicycle kick, 8 m aside a volley. A receiver behind the
    // passer has a negative lead and so volleys.
    return std::abs(pair.passer.x - pair.receiver.x) < lead_m ? kBicycle : kVolley;
}

}   // namespace

bool IsWide(const Pair& pair) {
    constexpr float kWing_x = 3.75f;
    // Folds both wings into one: receiver at x -5 and passer at -9 become 5 and 9, which is wide.
    const float side = pair.receiver.x < 0 ? -1 : 1;
    return pair.receiver.x * side > kWing_x && pair.passer.x * side > pair.receiver.x * side;
}

int ForUser(const Pair& pair, HighBall highBall) {
    return IsBallForHead(pair, 1) ? MeetHighBall(pair, highBall) : MeetWithFoot(pair);
}

int ForUserPlain(const Pair& pair) {
    // Unlike IsBallForHead this asks for no least length of the pass.
    if (std::abs(pair.receiver.x) < kBeforeGoal_x && pair.receiver.z > 43) return MeetHighBall(pair, HighBall::ByAngle);
    if (pair.receiver.z <= kShootingRange_z) return kStop;
    return Percent(40) || Lead_m(pair) < -kFarApart_m ? kBicycle : kVolley;
}

int ForComputer(const Pair& pair, HighBall highBall) {
    if (IsBallForHead(pair, -1)) return MeetHighBall(pair, highBall);
    // At z -30 he is still too far out and stops the ball; at -33 he plays it.
    return pair.receiver.z > -kComputersRange_z ? kStop : MeetWithFoot(pair);
}

// Draws no chance: the same positions give the same kind.
int ForComputerCarrier(const Pair& pair) {
    if (IsBallForHead(pair, -1)) return kHeader;
    if (pair.receiver.z > -kComputersRange_z) return kStop;
    if (IsShort(pair)) return kStopAndShoot;
    return IsWide(pair) || Lead_m(pair) < -kFarApart_m ? kBicycle : kVolley;
}

int ForReceiverAlone(Vec3 receiver, float attack) {
    // The computer's lines count as reached, the user's must be passed.
    const auto beyond = [&](float line_z) { return attack > 0 ? receiver.z > line_z : receiver.z <= -line_z; };
    if (std::abs(receiver.x) < kBeforeGoal_x && beyond(43)) return kHeader;
    if (!beyond(attack > 0 ? kShootingRange_z : kComputersRange_z)) return kStop;
    return Percent(40) ? kBicycle : kVolley;
}

}   // namespace assist_kind
