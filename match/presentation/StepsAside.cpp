#include "engine/animation/animator.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"
#include "scenery/figures/figure.hpp"

namespace {

/// Those who cheer after a goal run and slide past the men who sit on the grass, not through them. Only the picture
/// knows.
class StepsAside : public Component {
public:
    void onLate() override {
        const auto* match = InGameState_Script::instance.get();
        if (!match || !match->OnGameMode || !match->AreTeamsReady()) return;
        const bool goal = match->state == InGameState::GOAL, ours = match->startedByOponentKegolan;
        const auto &glad = ours ? match->playersScript : match->oponentsScript,
                   &sad = ours ? match->oponentsScript : match->playersScript;
        for (const auto& man : glad) Ease(man->object(), goal ? WayRound(*man, sad) : Vec3{});
        for (const auto& man : sad) Ease(man->object(), {});
    }

private:
    static constexpr float kEases_mps = 2.2f;

    static void Ease(Object& man, Vec3 aside) {
        Figure& figure = *man.get<Figure>();
        figure.aside(towards(figure.aside(), aside, kEases_mps * Clock::delta));
    }
    static Vec3 Body(const Player_Script& man) { return flat(man.animator->toWorld(man.animator->posture().hips)); }
    /// Sideways, as far as the nearest of them makes him.
    static Vec3 WayRound(const Player_Script& man, std::span<const Ref<Player_Script>> others) {
        constexpr float kRoom_m = 1.1f, kSeesAhead_m = 3.2f, kPasses_m = 1.6f;
        const Vec3 own = Body(man), ahead = flat(man.object().forward()), right{ahead.z, 0, -ahead.x};
        const float passes_m = dot(man.object().get<Figure>()->aside(), right);
        float most_m = 0;
        for (const auto& other : others) {
            const Vec3 way = Body(*other) - own;
            const float before_m = dot(way, ahead), beside_m = dot(way, right);
            const float near =
                before_m > 0 ? smooth(kSeesAhead_m, kPasses_m, before_m) : smooth(-kSeesAhead_m, -kPasses_m, before_m);
            const bool onHisRight = beside_m > passes_m;   // as he is seen: he does not change his mind half way
            const float wanted_m = onHisRight ? std::min(beside_m - kRoom_m, 0.f) : std::max(beside_m + kRoom_m, 0.f);
            if (near * std::fabs(wanted_m) > std::fabs(most_m)) most_m = near * wanted_m;
        }
        return right * most_m;
    }
};

auto stepsAsideExposed = Exposed<StepsAside>("StepsAside");

}   // namespace
