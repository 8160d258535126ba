#include "match/player/Gait.hpp"

#include <algorithm>

#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"

namespace gait {
namespace {
/// What the blend shows at its places.
struct Ground {
    float place, mps;
};
constexpr Ground kGround[] = {
    {0, 0}, {0.75f, 1.3f}, {1.45f, 2}, {1.75f, 3.2f}, {3, 4.9f}, {3.5f, 5.4f}, {4.5f, 6.4f}, {5.5f, 8.4f}};

/// Reads that table by one column for the other.
float Look(float Ground::* known, float value, float Ground::* wanted) {
    for (size_t i = 1; i < std::size(kGround); ++i)
        if (const Ground &low = kGround[i - 1], &high = kGround[i]; value <= high.*known)
            return mix(low.*wanted, high.*wanted, (value - low.*known) / (high.*known - low.*known));
    return std::end(kGround)[-1].*wanted;
}

float PlaceFor(float mps) { return Look(&Ground::mps, mps, &Ground::place); }

bool IsSteered(const Player_Script& man) {
    return man.state == Player_State::CONTROLLING && man.inGame->controDirectionTarget != Vec3{};
}

/// His team has the ball, or had it last.
bool HasTheBall(const Player_Script& man) { return man.inGame->LastHolder() == MatchFlow::HeldBy(man.isPlayerKita); }

/// The others have it, and it is nearer to his goal than he is.
bool IsBeaten(const Player_Script& man) {
    return !HasTheBall(man) && (man.position().z - man.sphere->position().z) * man.AttackSign() > -2;
}

/// He runs back after a carrier who has left him behind. Once near, he is as slow as his level: else nobody got away.
bool RunsBack(const Player_Script& man) { return IsBeaten(man) && man.distanceToBola > 5_m; }

/// A free ball before his own goal.
bool IsInDanger(const Player_Script& man) {
    constexpr float kBox_m = 20;
    return man.inGame->sphereState == MatchFlow::SPHERE_STATE_FREE &&
           flatDistance(man.sphere->position(), man.OwnGoal()) < kBox_m;
}

/// The user's men have had it for long. What his keeper has just caught they have yet to get.
bool IsBallKept(const InGameState_Script& match) {
    constexpr float kPatience_s = 13;
    return match.LastHolder() == MatchFlow::SPHERE_STATE_HOLD_KITA &&
           match.sphere->owner_script_prev_tag == tags::kPlayerKita && Clock::now - match.ballWon_s > kPatience_s;
}

constexpr float kJogs_mps = 3.5f;

/// He keeps up with a carrier before him, no more.
bool Jockeys(const Player_Script& man) {
    return man.isPlayerKita && man.inGame->isOnAutoRebutKita && man.distanceToBola < man.kShadowsWithin &&
           man.inGame->sphereState == MatchFlow::SPHERE_STATE_HOLD_LAWAN;
}

/// Who only stands in the carrier's way, and never goes in, is soon on the wrong foot.
float JockeyingPace(const Player_Script& man) {
    constexpr float kFresh_mps = 5.4f, kFreshFor_s = 1, kLoses_mps2 = 15, kLeast_mps = 0.5f;
    return std::clamp(kFresh_mps - kLoses_mps2 * (man.shadows_s - kFreshFor_s), kLeast_mps, kFresh_mps);
}

float ChasingPace(const Player_Script& man) {
    if (Jockeys(man)) return JockeyingPace(man);
    return (man.distanceToBola > 4_m ? 6.3f : 6.1f) + HuntersBonus(man);
}

/// By the way that is left, and by how much it matters.
float PaceWithoutBall(const Player_Script& man) {
    const float left_m = std::sqrt(man.distanceToRunningBlend.m2()), ball_m = std::sqrt(man.distanceToBola.m2());
    const auto pace = [&](float perMetre, float most) { return std::clamp(left_m * perMetre, 1.3f, most); };
    if (HasTheBall(man) && man.forward().z * man.AttackSign() > 0.3f) return pace(0.8f, 7.2f);
    if (IsBeaten(man)) return pace(0.9f, 8.2f);
    if (man.isPemainBlocker || man.isOnPenjagaan || man.isAfterPassing) return pace(0.8f, 6.4f);
    if (HasTheBall(man)) return pace(0.5f, 4.2f);   // he comes to help
    return pace(mix(0.32f, 0.16f, std::clamp(ball_m / 35, 0.0f, 1.0f)), kJogs_mps);
}
}   // namespace

bool HasWeight(const Player_Script& man) {
    return man.inGame->state == InGameState::PLAYING && !man.HoldsBall() && !man.IsKicking() && !IsSteered(man);
}

bool IsAtTheBall(const Player_Script& man) {
    return man.closesCarriersWay || man.state == Player_State::CONTROLLING || man.state == Player_State::STOLE_BALL ||
           man.state == Player_State::OPONENT_ATTACK;
}

float HuntersBonus(const Player_Script& man) {
    const MatchFlow& match = *man.inGame;
    if (man.isPlayerKita) {
        const bool hunts = man.state == Player_State::CONTROLLING && man.inGame->isOnAutoRebutKita;
        return hunts && match.sphereState != match.SPHERE_STATE_HOLD_KITA ? 0.5f : 0;
    }
    return man.state == Player_State::STOLE_BALL && match.sphereState != match.SPHERE_STATE_HOLD_LAWAN ? 0.25f : 0;
}

float PaceByLevel(const Player_Script& man) {
    constexpr float kUsualBonus_mps = 0.25f, kWorth = 0.1f, kLeast = 0.14f, kLevelsWorth = 0.11f;
    constexpr float kLeastWithBall = 0.84f, kLevelsWorthWithBall = 0.07f, kLeastRunningBack = 0.7f,
                    kMoreForTheBall = 0.35f, kMoreWhileKept = 0.05f, kMoreAgainstTheClock = 0.45f;
    if (man.isPlayerKita) return 1 + (PowersBonus(man) - kUsualBonus_mps) * kWorth;
    if (man.HoldsBall()) return kLeastWithBall + float(man.power) * kLevelsWorthWithBall;
    float pace = kLeast + float(man.power) * kLevelsWorth;   // what makes the late weeks hard
    // Else his carrier would be alone, and the others first at every ball that the keeper parries.
    if (HasTheBall(man) || IsInDanger(man)) pace += kMoreForTheBall;
    const InGameState_Script& match = *man.inGame;
    if (IsBallKept(match)) pace += match.score_kita > match.score_lawan ? kMoreAgainstTheClock : kMoreWhileKept;
    return RunsBack(man) ? std::max(pace, kLeastRunningBack) : pace;
}

float GroundSpeed(float place) { return place <= 0 ? 0 : Look(&Ground::place, place, &Ground::mps); }

/// Who goes for the ball is off at once.
float PlaceAtStart(const Player_Script& man) {
    return PlaceFor(std::clamp(man.groundSpeed, IsAtTheBall(man) ? 2.6f : 0, 5.0f));
}

constexpr float kGains_mps2 = 5.5f, kBrakes_mps2 = 8;

float Braked(float place) { return PlaceFor(std::max(GroundSpeed(place) - kBrakes_mps2 * Clock::delta, 0.0f)); }

float EasedToPace(const Player_Script& man, float place) {
    const bool chases = IsAtTheBall(man);
    float wanted = chases ? ChasingPace(man) : PaceWithoutBall(man);
    // Who must turn slows down for it, and runs the rest in an arc.
    if (const float off_deg = std::fabs(man.turnLeft_deg); !chases && off_deg > 30)
        wanted = std::min(wanted, mix(wanted, 1.2f, std::min((off_deg - 30) / 60, 1.0f)));
    if (wanted > kJogs_mps) wanted = std::max(wanted * PaceByLevel(man), kJogs_mps);
    const float now = GroundSpeed(place), gain = wanted > now ? kGains_mps2 : kBrakes_mps2;
    return PlaceFor(towards(now, wanted, gain * (chases ? 1.6f : 1) * Clock::delta));
}

bool TurnsInArc(const Player_Script& man) {
    return HasWeight(man) && !man.IsSliding() && !man.isOnAssistPenerima && !man.isOnAssistPengumpan;
}

/// The faster he runs, the wider his arc.
void TurnInArc(Player_Script& man) {
    constexpr float kStanding = 180, kRunning = 260, kChasing = 800, kEase = 14;   // degrees a second; part a second
    const float most = IsAtTheBall(man) ? kChasing : mix(kStanding, kRunning, std::min(man.groundSpeed / 7, 1.0f));
    const float off_deg = man.GetAngle(man.targetNewView);
    man.TurnBy(towards(0, off_deg * std::min(kEase * Clock::delta, 1.0f), most * Clock::delta));
    man.turnLeft_deg = man.GetAngle(man.targetNewView);
    man.lookAtSasaran = man.targetNewView;
}
}   // namespace gait
