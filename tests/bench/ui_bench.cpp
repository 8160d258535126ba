/*
 * Measures the laying out of text and the drawing of whole screens. The two text benchmarks use
 * the same style and differ only in whether the text changes, which shows what repetition saves.
 * Picture opens a hidden window, loads one screen and times the drawing alone.
 */
#include <benchmark/benchmark.h>

#include "engine/core.hpp"
#include "engine/device/folders.hpp"
#include "engine/render/renderer.hpp"
#include "engine/scene/loader.hpp"
#include "engine/ui/paint.hpp"
#include "engine/ui/ui.hpp"

namespace {

void TextNeverShownBefore(benchmark::State& state) {
    const TextStyle style{.size = 18, .weight = 800, .width = 75};
    int number = 0;
    // The counter makes a new text each time, "1:24", then "2:24"; building that short string is
    // timed too.
    for (auto _ : state) painter().layText(text(++number, ":24"), style);
}
BENCHMARK(TextNeverShownBefore);

void TextShownBefore(benchmark::State& state) {
    const TextStyle style{.size = 18, .weight = 800, .width = 75};
    for (auto _ : state) painter().layText("Garuda Selatan", style);
}
BENCHMARK(TextShownBefore);

/// Pictures of a screen at 1280 x 800, from widgets to the window. Processor time is that of the main thread; in
/// software OpenGL others fill the pixels meanwhile.
void Picture(benchmark::State& state, const char* screen) {
    if (const auto problem = Renderer::open({.hidden = true}); !problem.empty())
        return state.SkipWithError(problem.c_str());
    // Runs once in the process, however many screens follow; the assets folder is set before the
    // interface starts.
    static const bool started = (SceneFile::assetsFolder(Folders::assets()), Ui::start(), true);
    benchmark::DoNotOptimize(started);
    world.clear();
    // An empty name loads nothing and gives the base cost of a picture, to hold against the other
    // screens.
    if (*screen) SceneFile::load(screen, world.root());
    // Screens without these parts are fine: a part that is not found is passed over.
    for (const char* part : {"hud/scorebar", "hud/toolbar", "hud/tools", "hud/cameras"})
        if (const auto shown = find<Object>(part)) shown->setActive(true);
    // Ten untimed rounds settle the screen. The loop after them runs no world frame, so it draws
    // the same state again and again.
    for (int i = 0; i < 10; ++i) world.frame(), Renderer::draw(1);
    for (auto _ : state) Renderer::draw(1);
    world.clear();
    Renderer::close();
}
BENCHMARK_CAPTURE(Picture, Empty, "")->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK_CAPTURE(Picture, MatchDisplay, "screens/hud.xml")->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK_CAPTURE(Picture, FullMenu, "screens/gallery.xml")->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK_CAPTURE(Picture, Home, "screens/home.xml")->Unit(benchmark::kMillisecond)->UseRealTime();

}   // namespace
