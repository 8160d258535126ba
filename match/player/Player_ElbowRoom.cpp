#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"
#include "match/player/Player_Steps.hpp"

namespace player_steps {
namespace {
constexpr float kElbowRoom_m = 0.55f;   // between two men's middles
constexpr float kGiveWay_mps = 4;

/// Where he stands matters to the ball: others make room for him.
bool StandsHisGround(const Player_Script& man) {
    using enum Player_State;
    const Player_State state = man.state;
    return man.HoldsBall() || man.isOnKickOffPosition || man.isOnAssistPenerima || state == PASSING ||
           state == SHOOTING || state == THROW_IN || state == CORNER_KICK || state == TACKLE ||
           state == TACKLE_AND_SHOOT;
}

Vec3 WayOutOf(const Player_Script& man, Vec3 here, const Player_Script& other) {
    const Vec3 apart = flat(here - other.currentPosition);
    if (&other == &man || other.isPlayerTotalOff || squaredLength(apart) >= kElbowRoom_m * kElbowRoom_m) return {};
    const float gap_m = length(apart);
    return (gap_m > 0.01f ? apart / gap_m : man.object().right()) * (kElbowRoom_m - gap_m);
}
}   // namespace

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
