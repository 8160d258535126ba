#include <benchmark/benchmark.h>
#include <sys/resource.h>

#include "engine/animation/animator.hpp"
#include "engine/core.hpp"
#include "engine/render/renderer.hpp"
#include "engine/scene/loader.hpp"
#include "scenery/figures/figure.hpp"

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

/// Processor time of this thread, and an eighth of what all others took: what a frame costs on eight free cores,
/// however busy the machine is.
double spent_ms() {
    const auto of = [](int who) {
        rusage used;
        getrusage(who, &used);
        return double(used.ru_utime.tv_sec + used.ru_stime.tv_sec) * 1e3 +
               double(used.ru_utime.tv_usec + used.ru_stime.tv_usec) / 1e3;
    };
    const double own = of(RUSAGE_THREAD);
    return own + (of(RUSAGE_SELF) - own) / 8;
}

/// 23 running figures with shadows from the broadcast camera, against the same picture without them.
void FiguresInTheBroadcastView(benchmark::State& state) {
    world.clear();
    SceneFile::assetsFolder(ASSETS);
    if (const auto problem = Renderer::open({.width = 1280, .height = 720, .hidden = true}); !problem.empty()) {
        state.SkipWithError(problem.c_str());
        return;
    }
    SceneFile::loadText("bench", R"(<object name="Main"><Mood/><Pitch/>
        <object name="camera" pos="60 15 -17" turn="20 -90 0"><Lens view="25"/></object><object name="men"/></object>)",
                        world.root());
    Object& men = *find<Object>("men");
    for (int i = 0; i < 23; ++i) {
        Object& man = world.create("man", &men);
        man.setActive(false);
        man.place({float(i % 6) * 5 + 4, 0.255f, float(i / 6) * 6 - 26}, fromAngles({0, float(i) * 47, 0}));
        man.add<Animator>().set("speed_running_blend", 2.5f + float(i % 3));
        man.add<Figure>().person = i + 1;
        man.setActive(true);
    }
    const auto draw = [] {
        world.frame();
        Renderer::draw(0.5f);
    };
    do draw();
    while (!Figure::allReady());
    double with = 0, without = 0;
    for (auto _ : state)
        for (const bool shown : {true, false}) {
            men.setActive(shown);
            for (int i = 0; i < 3; ++i) draw();
            const double before = spent_ms();
            for (int i = 0; i < 20; ++i) draw();
            (shown ? with : without) += (spent_ms() - before) / 20;
        }
    state.counters["figures_ms"] = (with - without) / double(state.iterations());
    world.clear();
    Renderer::close();
}
BENCHMARK(FiguresInTheBroadcastView)->Iterations(8)->Unit(benchmark::kMillisecond);
}   // namespace
