#include "tests/matches/TableHands.hpp"

#include "engine/base/chance.hpp"
#include "engine/flat/flat_view.hpp"
#include "engine/input/input.hpp"
#include "sidegame/Bat.hpp"
#include "sidegame/LevelController.hpp"
#include "sidegame/Puck.hpp"

constexpr uint64_t kFramesBetweenMoves = 6;

void PointAtTheTable() {
    if (Clock::frame % kFramesBetweenMoves != 0) return;
    const LevelController& table = *LevelController::instance;
    const Vec3 me = table.BatPlayer->object().position();
    auto pucks = table.multiBallListActive;
    pucks.push_back(table.mPuck);
    Vec3 aim{-14, 0, 0};
    float nearest = 100;
    for (const auto& puck : pucks) {
        const Vec3 at = puck->object().position();
        if (at.x > 1.5f || distance(at, me) > nearest) continue;
        nearest = distance(at, me);
        aim = me.x < at.x - 1 ? at : at + Vec3{-4, at.y > 0 ? 2.f : -2.f, 0};
    }
    const Vec2 place = xy(aim) + Vec2{chance.real(-0.5f, 0.5f), chance.real(-0.5f, 0.5f)};
    Input::send(PointerEvent{PointerEvent::Move, 0, FlatCamera::filming()->toScreen(place), {}});
}
