/*
 * Measures whole match pictures, a world frame and its drawing together, from three camera views.
 * For each run `open` makes the hidden window and builds stadium, display and 23 figures; Picture
 * sets the view and times the frames; `close` takes all down again. Building and tearing down
 * happen in the benchmark's setup and teardown, outside the measured time.
 */
#include <benchmark/benchmark.h>

#include "cosmetics/StadiumManager_Script.hpp"
#include "engine/animation/animator.hpp"
#include "engine/core.hpp"
#include "engine/render/lens.hpp"
#include "engine/render/mood.hpp"
#include "engine/render/renderer.hpp"
#include "engine/scene/loader.hpp"
#include "engine/ui/ui.hpp"
#include "scenery/figures/figure.hpp"
#include "scenery/stadium/crowd_mood.hpp"

// Pictures of a match at 1280x720 (start it under xvfb-run). "process_time" adds up all threads: on a busy machine the
// main thread's time plus an eighth of the rest says more than the clock.
namespace {

// One camera setting with the mood of the stadium and the excitement of the crowd that go with it.
struct View {
    Vec3 place;
    float pitch, yaw, zoom;
    int mood;
    float excitement;
};
constexpr View kBroadcast{{60, 15, -8}, 20, -90, 25, 0, 0.12f}, kOpening{{38, 17, -58}, 8, -37, 62, 1, 0.12f},
    kCelebration{{14, 1.7f, -19}, 2, -50, 40, 1, 1};

void buildMatch() {
    SceneFile::assetsFolder(ASSETS);
    SceneFile::load("scenes/stadium.xml", world.create("Main"));
    StadiumManager_Script::instance->LoadStadium(StadiumManager_Script::STADIUM_BIG);
    // The match is built once for every run, but the static lets Ui::start() run only the first
    // time in the process.
    static const bool once = (Ui::start(), true);
    (void)once;
    SceneFile::load("screens/hud.xml", world.root());
    for (const char* bar : {"hud/scorebar", "hud/toolbar"}) find<Object>(bar)->setActive(true);
    for (int i = 0; i < 23; ++i) {
        auto& man = world.create("man");
        // The man stays off until animator, person and kit are set, so that he starts with all of
        // them.
        man.setActive(false);
        man.place({float(i % 6) * 9 - 22, 0.255f, float(i / 6) * 11 - 30}, fromAngles({0, float(i) * 70, 0}));
        man.add<Animator>().set("speed_running_blend", 3.5f);
        auto& figure = man.add<Figure>();
        figure.person = i;
        // Men 0 to 10 wear "Kita", 11 to 21 "Lawan", and the last one, 22, "Wasit".
        figure.kit = i < 11 ? "Kita" : i < 22 ? "Lawan" : "Wasit";
        man.setActive(true);
    }
    world.create("camera").add<Lens>();
    // Figures become ready over several frames; finishing the workers in each round keeps their
    // loading out of the measured pictures.
    do world.frame(), Renderer::draw(1), finishWorkers();
    while (!Figure::allReady());
}

void open(const benchmark::State&) {
    const auto problem = Renderer::open({.width = 1280, .height = 720, .hidden = true});
    // The check comes before anything is built, since the match is drawn while it is being set up.
    check(problem.empty(), problem);
    world.clear();
    world.headless = false;
    buildMatch();
}
void close(const benchmark::State&) {
    world.clear();
    // Put back so that later benchmarks in this process find the world as it was.
    world.headless = true;
    Renderer::close();
}

void Picture(benchmark::State& state, const View& view) {
    StadiumManager_Script::instance->SelectNuansa(view.mood);
    crowdMood.excitement = view.excitement;
    Lens::filming()->cut(view.place, fromAngles({view.pitch, view.yaw, 0}), view.zoom);
    // Five untimed pictures let the cut and the new mood take effect before counting starts.
    for (int i = 0; i < 5; ++i) world.frame(), Renderer::draw(1);
    for (auto _ : state) {
        // A small step forward for each man, so that no two pictures show the figures in the same
        // places.
        for (const auto& man : findAll<Animator>())
            man->object().position(man->object().position() + man->object().forward() * 0.01f);
        world.frame();
        Renderer::draw(0.5f);
    }
}
void inItsWindow(benchmark::internal::Benchmark* pictures) {
    pictures->Setup(open)->Teardown(close)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();
}
BENCHMARK_CAPTURE(Picture, broadcast, kBroadcast)->Apply(inItsWindow);
BENCHMARK_CAPTURE(Picture, opening_at_night, kOpening)->Apply(inItsWindow);
BENCHMARK_CAPTURE(Picture, celebration, kCelebration)->Apply(inItsWindow);

}   // namespace
