/*
 * Measures widgets without a window: cloning rows into a list, arranging a long list, and walking
 * through a full menu. List loads a small screen with a row template and a scroll area, and fill()
 * clones the template into it. The pauses keep the preparation of each round out of the time.
 */
#include <benchmark/benchmark.h>

#include "engine/core.hpp"
#include "engine/scene/loader.hpp"
#include "engine/ui/ui.hpp"
#include "engine/ui/widgets.hpp"

namespace {

// The names here are what the code below searches for: "rows", "templates/row", and "title" and
// "points" inside a row.
constexpr const char* kList =
    R"(<screen name="list"><template name="row"><button h="46" layout="row" pad="0 12" gap="8">
    <image name="crest" src="crest-1" w="28" h="28"/><text name="place" w="24"/><text name="title" grow="1"/>
    <text name="won" w="38"/><text name="lost" w="38"/><text name="points" type="num" w="50"/></button></template>
    <scroll name="rows" at="center" w="800" h="600"/></screen>)";

struct List {
    List() {
        SceneFile::assetsFolder(ASSETS);
        SceneFile::loadText("list.xml", kList, world.root());
        rows = find<Scroll>("rows");
        row = find<Button>("templates/row");
    }
    // Empties the world, so the next benchmark does not find this list in it.
    ~List() { world.clear(); }
    // Names start at row-0 in every call; each clone gets its own title, as a real list would.
    void fill(int count) {
        for (int i = 0; i < count; ++i) rows->add(row, text("row-", i))->find<Text>("title")->text(text("Garuda ", i));
    }
    Ref<Scroll> rows;
    Ref<Button> row;
};

void CloneListRow(benchmark::State& state) {
    List list;
    for (auto _ : state) {
        list.fill(1000);
        state.PauseTiming();
        // Emptying the list and the frame after it are not timed, so every round adds its 1,000
        // rows to an empty list.
        list.rows->clear();
        world.frame();
        state.ResumeTiming();
    }
    // Lets the report give rows per second beside the time for 1,000 of them.
    state.SetItemsProcessed(state.iterations() * 1000);
}
BENCHMARK(CloneListRow)->Unit(benchmark::kMicrosecond);

/// After a row has come: the whole list is looked through, the rows in sight are arranged anew.
void LayoutOf1000Rows(benchmark::State& state) {
    List list;
    list.fill(1000);
    for (auto _ : state) {
        state.PauseTiming();
        // The row stays, so the list has 1,001 rows in the first iteration and one more in each
        // that follows.
        list.fill(1);
        state.ResumeTiming();
        // No frame runs in the timed part: what counts is the work these calls do by themselves,
        // first at the old scroll position and then after the jump to the end.
        benchmark::DoNotOptimize(list.rows->cornersOnScreen());
        list.rows->toEnd();
        benchmark::DoNotOptimize(find<Text>("row-0/points")->cornersOnScreen());
    }
}
BENCHMARK(LayoutOf1000Rows)->Unit(benchmark::kMicrosecond);

/// What the widgets themselves cost in it, without the painter's work.
void WidgetsOfAMenu(benchmark::State& state) {
    SceneFile::assetsFolder(ASSETS);
    world.clear();
    SceneFile::load("screens/gallery.xml", world.root());
    for (auto _ : state) Ui::draw(painter(), 1);   // outside begin() and end() it draws nothing
    world.clear();
}
BENCHMARK(WidgetsOfAMenu)->Unit(benchmark::kMicrosecond);

}   // namespace
