#include <benchmark/benchmark.h>

#include "engine/animation/animator.hpp"
#include "engine/core.hpp"

namespace {
/// All that a match moves: 23 men running in the hub's blend, each looking at the ball, each asked for a bone.
void TwentyThreeAnimators(benchmark::State& state) {
    struct Looker : Component {
        void onPose() override { object().get<Animator>()->lookAt({0, 1, 0}); }
    };
    world.clear();
    world.rate(35);
    Clips::load(ASSETS "/clips");
    std::vector<Ref<Animator>> men;
    for (int i = 0; i < 23; ++i) {
        Object& man = world.create("man");
        man.place({float(i) * 2 - 22, 0.255f, 5});
        men.push_back(&man.add<Animator>());
        men.back()->set("speed_running_blend", 0.5f + float(i % 5));
        man.add<Looker>();
    }
    for (auto _ : state) {
        world.frame();
        for (const auto& man : men) benchmark::DoNotOptimize(man->bone("RightToeBase").position());
    }
    world.clear();
}
BENCHMARK(TwentyThreeAnimators)->Unit(benchmark::kMicrosecond);
}   // namespace
