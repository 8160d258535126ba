#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"
#include "match/player/Player_Steps.hpp"

namespace player_steps {
namespace {
constexpr float kElbowRoom_m = 0.55f, kTrunks_m = 0.42f;   // between two men's middles
constexpr float kGiveWay_mps = 2.5f, kShoved_mps = 7;
constexpr float kMostAskew_deg = 35;   // between his facing and his way round the other
constexpr float kLegsFollow = 16;      // positions of the blend a second
constexpr int kFramesOfAStand = 2;     // a change of state or clip costs one

/// Where he stands matters to the ball: others make room for him.
bool StandsHisGround(const Player_Script& man) {
    using enum Player_State;
    const Player_State state = man.state;
    return man.HoldsBall() || man.isOnKickOffPosition || man.isOnAssistPenerima || state == PASSING ||
           state == SHOOTING || state == THROW_IN || state == CORNER_KICK || state == TACKLE ||
           state == TACKLE_AND_SHOOT;
}

bool Stands(const Player_Script& man) { return man.framesStanding >= kFramesOfAStand; }

/// He slips past on one side, so that nobody is held up on his way to the ball; only the other's trunk stops him.
Vec3 ClearOf(const Player_Script& man, Vec3 here, const Player_Script& obstacle) {
    // On another's heels he keeps aiming anew: sides are then counted from the other's way, or they would swap.
    const Player_Script& leader = dot(man.forward(), obstacle.forward()) > 0.3f ? obstacle : man;
    const Vec3 other = obstacle.position(), right = leader.object().right();
    const float along = dot(here - other, leader.forward()), aside = dot(here - other, right);
    const float needed = std::sqrt(std::max(kElbowRoom_m * kElbowRoom_m - along * along, 0.0f));
    here += right * towards(0, std::copysign(needed, aside) - aside, kGiveWay_mps * Clock::delta);
    const Vec3 apart = flat(here - other);
    return here + normalised(apart) * std::clamp(kTrunks_m - length(apart), 0.0f, kShoved_mps * Clock::delta);
}
}   // namespace

/// Many a behaviour simply leaves him where he is, with the blend at a run. His legs then come to a stand all the same.
void FitLegsToPace(Player_Script& man) {
    constexpr float kNoStep_m = 0.5f;   // he was put there
    const float way_m = flatDistance(man.position(), man.legsPlace);
    if (Clock::delta > 0) man.groundSpeed = way_m < kNoStep_m ? way_m / Clock::delta : 0;
    const bool moved = flat(man.position() - std::exchange(man.legsPlace, man.position())) != Vec3{};
    man.framesStanding = moved || man.TestingOn ? 0 : man.framesStanding + 1;
    const float asked = man.RunningSpeedCurrent;
    const float fitting = Stands(man) ? std::min(asked, 0.0f) : asked;
    const bool eases = man.animator->current(Animator::kHub);
    man.legsBlend = eases ? towards(man.legsBlend, fitting, kLegsFollow * Clock::delta) : fitting;
    man.animator->set("speed_running_blend", man.legsBlend);
}

/// Men are no bodies to each other, so he steps out of whoever he has run into.
void KeepElbowRoom(Player_Script& man) {
    if (StandsHisGround(man)) return;
    const Vec3 stood = man.position();
    Vec3 here = stood;
    for (const auto* team : {&man.inGame->playersScript, &man.inGame->oponentsScript})
        for (const auto& other : *team) {
            if (!other || other.get() == &man || other->isPlayerTotalOff) continue;
            if (Stands(man) && !Stands(*other)) continue;   // his feet stay where they are: the other goes round him
            if (squaredDistance(here, other->currentPosition) > 1_m) continue;   // cheap, but up to a frame old
            if (squaredDistance(here, other->position()) < metres(kElbowRoom_m)) here = ClearOf(man, here, *other);
        }
    if (here == stood) return;
    man.object().position(here);
    const Vec3 step = flat(here - man.currentPosition);
    const bool runs = man.RunningBlendOn && man.RunningSpeedCurrent > 1.5f && stood != man.currentPosition;
    const float off_deg = signedAngle(man.forward(), step);
    if (runs && std::fabs(off_deg) < 90) man.TurnBy(towards(off_deg, 0, kMostAskew_deg));
}
}   // namespace player_steps
