/*
 * Measures the bare costs of the object world: an empty frame, component updates, waiting routines
 * and the loading of a scene text. Busy is the component for all but the empty frame; its work is
 * next to nothing, so the time is that of the engine around it.
 */
#include <benchmark/benchmark.h>

#include "engine/core.hpp"
#include "engine/scene/loader.hpp"

namespace {
struct Busy : Component {
    int count = 0;
    void onUpdate() override { ++count; }
    Routine Sleep() {
        while (true) co_await GameSeconds(1000);
    }
    Routine Wake() {
        while (true) co_await NextFrame();
    }
};
// Makes `count` known to the loader under the name that the text in Load5000Objects uses.
auto busyExposed = Exposed<Busy>("Busy").FIELD(count);

void EmptyFrame(benchmark::State& state) {
    world.clear();
    for (auto _ : state) world.frame();
}
BENCHMARK(EmptyFrame);

void Frame5000ComponentsHalfOff(benchmark::State& state) {
    world.clear();
    // Odd objects stay on, so 2,500 components are updated and 2,500 are skipped.
    for (int i = 0; i < 5000; ++i) world.create("o").add<Busy>().object().setActive(i % 2);
    for (auto _ : state) world.frame();
    world.clear();
}
BENCHMARK(Frame5000ComponentsHalfOff);

void Frame2000Routines780Awake(benchmark::State& state) {
    world.clear();
    Busy& busy = world.create("o").add<Busy>();
    // 780 routines resume in every frame; the other 1,220 wait out their 1,000 game seconds.
    for (int i = 0; i < 2000; ++i) busy.start(i < 780 ? busy.Wake() : busy.Sleep());
    for (auto _ : state) world.frame();
    world.clear();
}
BENCHMARK(Frame2000Routines780Awake);

// Each of the 50 groups is an object with 99 children, which makes 5,000 below the root object
// "all".
void Load5000Objects(benchmark::State& state) {
    std::string file = "<object name=\"all\">";
    for (int i = 0; i < 50; ++i) {
        file += text("<object name=\"group_", i, "\">");
        for (int k = 0; k < 99; ++k)
            file +=
                text("<object name=\"o_", i, "_", k, "\" pos=\"1 2 3\" turn=\"0 90 0\"><Busy count=\"7\"/></object>");
        file += "</object>";
    }
    file += "</object>";
    for (auto _ : state) {
        // Timed as well: from the second iteration on, this takes down the objects of the one
        // before.
        world.clear();
        SceneFile::loadText("bench", file, world.root());
    }
    world.clear();
}
BENCHMARK(Load5000Objects)->Unit(benchmark::kMillisecond);
}   // namespace
