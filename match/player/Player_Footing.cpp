#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"
#include "match/player/Player_Steps.hpp"

namespace player_steps {
namespace {
constexpr float kElbowRoom_m = 0.55f;   // between two men's middles
constexpr float kGiveWay_mps = 4.5f;
constexpr float kLegsFollow = 16;    // positions of the blend a second
constexpr int kFramesOfAStand = 2;   // a change of state or clip costs one

/// Where he stands matters to the ball: others make room for him.
bool StandsHisGround(const Player_Script& man) {
    using enum Player_State;
    const Player_State state = man.state;
    return man.HoldsBall() || man.isOnKickOffPosition || man.isOnAssistPenerima || state == PASSING ||
           state == SHOOTING || state == THROW_IN || state == CORNER_KICK || state == TACKLE ||
           state == TACKLE_AND_SHOOT;
}

/// Always to his side, so that nobody is held up on his way to the ball.
Vec3 WayOutOf(const Player_Script& man, Vec3 here, const Player_Script& other) {
    const Vec3 apart = flat(here - other.currentPosition);
    if (&other == &man || other.isPlayerTotalOff || squaredLength(apart) >= kElbowRoom_m * kElbowRoom_m) return {};
    const Vec3 right = man.object().right();
    const float along = dot(apart, man.forward()), aside = dot(apart, right);
    const float needed = std::sqrt(std::max(kElbowRoom_m * kElbowRoom_m - along * along, 0.0f));
    return right * (std::copysign(needed, aside) - aside);
}
}   // namespace

/// Many a behaviour simply leaves him where he is, with the blend at a run. His legs then come to a stand all the same.
void FitLegsToPace(Player_Script& man) {
    const bool moved = flat(man.position() - std::exchange(man.legsPlace, man.position())) != Vec3{};
    man.framesStanding = moved || man.TestingOn ? 0 : man.framesStanding + 1;
    const float asked = man.RunningSpeedCurrent;
    const float fitting = man.framesStanding >= kFramesOfAStand ? std::min(asked, 0.0f) : asked;
    const bool eases = man.animator->current(Animator::kHub);
    man.legsBlend = eases ? towards(man.legsBlend, fitting, kLegsFollow * Clock::delta) : fitting;
    man.animator->set("speed_running_blend", man.legsBlend);
}

/// Men are no bodies to each other, so he steps out of whoever he has run into.
void KeepElbowRoom(Player_Script& man) {
    if (StandsHisGround(man)) return;
    const Vec3 here = man.position();
    Vec3 way;
    for (const auto* team : {&man.inGame->playersScript, &man.inGame->oponentsScript})
        for (const auto& other : *team)
            if (other) way += WayOutOf(man, here, *other);
    if (way != Vec3{}) man.object().position(towards(here, here + way, kGiveWay_mps * Clock::delta));
}
}   // namespace player_steps
