/*
 * Renders the stadium scene in a hidden window and saves the result as one PNG. The words of the
 * command line become a map of choices, which decides between a grid of many pictures and a single
 * one. Both go the same way: the manager sets up a stadium, the world runs some frames, the lens
 * is placed and the window is captured; for a grid the capture is then shrunk or cropped into its
 * cell. All steps share one world, so what is switched on stays in later pictures until it is
 * switched off. Renderer and scenes must be ready before anything is drawn.
 */
#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <map>
#include <span>
#include <sstream>
#include <string>

#include "cosmetics/StadiumManager_Script.hpp"
#include "engine/animation/animator.hpp"
#include "engine/core.hpp"
#include "engine/render/bloom.hpp"
#include "engine/render/capture.hpp"
#include "engine/render/effect.hpp"
#include "engine/render/lens.hpp"
#include "engine/render/mood.hpp"
#include "engine/render/renderer.hpp"
#include "engine/scene/loader.hpp"
#include "scenery/figures/figure.hpp"
#include "scenery/stadium/crowd_mood.hpp"
#include "scenery/stadium/marks.hpp"
#include "scenery/stadium/quality.hpp"

// Shows the stadium. Without choices it draws a sheet of all models in all moods, and of all mowing patterns; or of all
// effects, each at three moments:
//     sheet stadiums.png
//     sheet effects.png effects=1 mood=1
//     sheet goals.png goals=1          the goal effects at five moments, and from the broadcast camera
//     sheet fireballs.png fireballs=1  on a flying ball: from the side, from behind, from the broadcast camera
//     sheet one.png model=4 mood=1 pattern=2 men=1 excitement=1 at="60 15 0 20 -90 25" on=kembangApiKita after=2
//     measure=30

namespace {

// Main sets it before the first choose, which hands it to the manager's bloom object at each
// choice.
bool bloom = false;

struct View {
    Vec3 place;
    float pitch, yaw, zoom;
};
constexpr View kBroadcast{{60, 15, -8}, 20, -90, 25}, kOverview{{38, 17, -58}, 8, -37, 62},
    kAbove{{0, 104, 0}, 90, -90, 64};

void choose(int model, int mood, int pattern) {
    auto& manager = *StadiumManager_Script::instance;
    manager.selectedStadium = model;
    manager.LoadStadium(model);
    manager.LoadPenonton(true, model);
    manager.SelectNuansa(mood);
    manager.LoadLapangan(pattern);
    manager.bloomEffects->object().setActive(bloom);
}

// Each call moves the world on by two frames, so whatever plays is a little later in the next
// picture. The quality level is set before each draw, so that a slow machine does not make
// pictures of one sheet differ.
Bitmap picture(Lens& lens, const View& view) {
    lens.cut(view.place, fromAngles({view.pitch, view.yaw, 0}), view.zoom);
    for (int i = 0; i < 2; ++i) world.frame(), Quality::level(0), Renderer::draw(1);
    return capture::window();
}

/// Into its place on the sheet, `smaller` times smaller.
void put(Bitmap& sheet, const Bitmap& from, int column, int row, int smaller = 2) {
    // Column and row count in cells of the shrunken size. A window of 1280x720 with smaller = 4
    // gives cells of 320x180, so column 3, row 1 begins at pixel 960, 180. Nothing is clipped: the
    // sheet must have room for the cell.
    const int w = from.width / smaller, h = from.height / smaller;
    for (int y = 0; y < h; ++y)
        for (int x = 0; x < w; ++x) {
            uint32_t sum[3]{};
            // Walks the square of source pixels that become one: i / smaller is the line in it, i
            // % smaller the place in the line. With smaller = 2, i = 3 is the lower right one.
            for (int i = 0; i < smaller * smaller; ++i) {
                const uint32_t pixel =
                    from.pixels[size_t((y * smaller + i / smaller) * from.width + x * smaller + i % smaller)];
                for (int part = 0; part < 3; ++part) sum[part] += pixel >> (8 * part) & 255;
            }
            // The division comes before the shift, so its remainder is dropped and cannot spill
            // into the byte of the next colour part.
            const auto mean = [&](int part) { return sum[part] / uint32_t(smaller * smaller) << (8 * part); };
            sheet.pixels[size_t((row * h + y) * sheet.width + column * w + x)] =
                0xFF000000 | mean(0) | mean(1) | mean(2);
        }
}

// The object is inactive while the effect is added and named, so that the name is already there
// when it is switched on. It stays in the world until the caller destroys it.
Object& startEffect(const std::string& name) {
    auto& object = world.create("effect");
    object.place({0, 0.2f, 55.5f}, fromAngles({0, 180, 0}));
    object.setActive(false);
    object.add<Effect>().name = name;
    object.setActive(true);
    return object;
}
constexpr View kGoal{{14, 3.2f, 34}, -2, -34, 34};

// Runs whole frames without drawing, so the time is rounded up to the next frame; zero seconds run
// none.
void play(float seconds) {
    for (float passed = 0; passed < seconds; passed += Clock::delta) world.frame();
}

// Two effects share a row of six cells, three moments each. The number of rows is rounded up: 5
// effects need 3 rows, the last one half empty.
Bitmap effectSheet(Lens& lens) {
    const auto names = effectNames();
    Bitmap sheet(320 * 6, 180 * int((names.size() + 1) / 2));
    for (int row = 0; row < int(names.size()); ++row) {
        std::printf("%d %s\n", row + 1, names[size_t(row)].c_str());
        auto& effect = startEffect(names[size_t(row)]);
        // The waits add up: 0.45, then 0.70, then 0.95 s more, so the pictures show about 0.45,
        // 1.15 and 2.1 s, besides the two frames that each picture takes.
        for (int moment = 0; moment < 3; ++moment)
            play(0.45f + 0.25f * float(moment)), put(sheet, picture(lens, kGoal), row % 2 * 3 + moment, row / 2, 4);
        // Without this the effect would still be in the pictures of the next one.
        destroy(effect);
    }
    return sheet;
}

// One row for each child of arrExplosion. The waits of 0.25 to 0.73 s add up to moments at about
// 0.25, 0.62, 1.11, 1.72 and 2.45 s; the sixth cell shows the third moment again from the
// broadcast camera, two frames later.
Bitmap goalEffectSheet(Lens& lens) {
    constexpr View kBroadcastAtGoal{{60, 15, 40}, 12, -78, 25};
    const auto& effects = find<Object>("arrExplosion")->children();
    Bitmap sheet(320 * 6, 180 * int(effects.size()));
    for (int row = 0; const auto& effect : effects) {
        effect->setActive(true);
        for (int moment = 0; moment < 5; ++moment) {
            play(0.25f + 0.12f * float(moment)), put(sheet, picture(lens, kGoal), moment, row, 4);
            if (moment == 2) put(sheet, picture(lens, kBroadcastAtGoal), 5, row, 4);
        }
        effect->setActive(false);
        ++row;
    }
    return sheet;
}

/// The middle of a picture, as large as it is.
Bitmap middleOf(const Bitmap& from) {
    // From a window of 1280x720 this takes the part that begins at 480, 270. The source must be at
    // least as large as the part.
    Bitmap part(320, 180);
    const int left = (from.width - part.width) / 2, top = (from.height - part.height) / 2;
    for (int y = 0; y < part.height; ++y)
        std::copy_n(
            &from.pixels[size_t((top + y) * from.width + left)], part.width, &part.pixels[size_t(y * part.width)]);
    return part;
}

Bitmap fireballSheet(Lens& lens) {
    // The children of efekParent are taken by their order: the first 3 are skipped and the next 14
    // shown, so it needs at least 17, and a change of their order in the scene changes this sheet.
    constexpr int kPlainOnes = 3, kFrames = 12;   // what every ball has comes first
    constexpr Vec3 kArrives{0, 2, 30}, kStep{0, 0, 0.7f};
    constexpr View kViews[] = {
        {{8, 3, 28}, 7, -90, 40}, {{2.5f, 3.2f, 20}, 7, -14, 40}, {{60, 15, 28}, 12.2f, -90, 25}};
    Object& ball = *find<Object>("efekParent");
    ball.add<BallLook>();
    Bitmap sheet(320 * 6, 180 * 7);
    for (int number = 0; number < 14; ++number)
        for (int view = 0; view < 3; ++view) {
            Object& effect = *ball.children()[size_t(kPlainOnes + number)];
            effect.setActive(true);
            lens.cut(kViews[view].place, fromAngles({kViews[view].pitch, kViews[view].yaw, 0}), kViews[view].zoom);
            // The ball moves 0.7 a frame, from z = 21.6 to exactly 30, so every view catches it at
            // the same place after the same flight. The lens stands still meanwhile.
            for (int left = kFrames; left >= 0; --left) {
                ball.position(kArrives - kStep * float(left)), world.frame();
                // Draws when 12, 8, 4 and 0 steps are left. The last draw falls on the final
                // place, and that is the picture captured below.
                if (left % 4 == 0) Quality::level(0), Renderer::draw(1);
            }
            const int column = number % 2 * 3 + view;
            // From the broadcast camera the ball is too small to be shrunk by 4, so the middle is
            // cut out at full size. Both ways fill a cell of 320x180.
            if (view == 2) put(sheet, middleOf(capture::window()), column, number / 2, 1);
            else put(sheet, capture::window(), column, number / 2, 4);
            effect.setActive(false);
        }
    return sheet;
}

/// Two teams and a referee in the middle of a match, running.
void addMen() {
    struct Man {
        float x, z, yaw, pace;
    };
    // The order decides the roles below: 0 to 9 are one team, 10 to 19 the other, 20 and 21 the
    // keepers, 22 the referee. A man put in between would shift all after him.
    constexpr Man kMen[] = {
        {6, -14, 20, 3.5f},  {-9, -22, 60, 3.2f},  {18, -20, -40, 0.9f}, {-22, -16, 80, 3.5f},  {11, -6, 10, 4.5f},
        {-8, -8, 120, 3.5f}, {27, -3, -20, 3},     {-27, -5, 30, 3.5f},  {-3, 4, 160, 1},       {4, 10, 0, 4},
        {9, -11, 200, 3.5f}, {-6, -19, 240, 3.5f}, {15, -17, 150, 3.2f}, {-20, -12, 260, 3.5f}, {2, -10, 215, 4.5f},
        {-12, -2, 200, 3},   {24, -8, 220, 3.5f},  {-30, 2, 170, 0.9f},  {0, 1, 190, 0},        {8, 14, 180, 0},
        {0, -52, 0, 0},      {0, 52, 180, 0},      {-2, -17, 70, 3}};
    int number = 0;
    for (const Man& man : kMen) {
        auto& object = world.create(text("man ", number));
        // Inactive until person, kit, number and gloves are set, so that the figure does not start
        // without them.
        object.setActive(false);
        object.place({man.x, 0.255f, man.z}, fromAngles({0, man.yaw, 0}));
        object.add<Animator>().set("speed_running_blend", man.pace);
        auto& figure = object.add<Figure>();
        figure.person = number * 7 + 3;
        figure.kit = number == 22   ? "Wasit"
                     : number == 20 ? "KitaKiper"
                     : number == 21 ? "LawanKiper"
                     : number < 10  ? "Kita"
                                    : "Lawan";
        figure.number = number == 22 ? 0 : number % 10 + 2;
        figure.gloves = number == 20 || number == 21;
        object.setActive(true);
        ++number;
    }
    SceneFile::loadText("ball",
                        R"(<object name="Ball" pos="7 0.25 -13"><BallLook/><Shadow/>
            <object name="ring"><GroundMark/></object></object>)",
                        world.root());
    // Goes round at least once, and until all figures are ready; otherwise the run-up below could
    // begin with men who cannot be seen yet.
    do world.frame(), Renderer::draw(1), finishWorkers();
    while (!Figure::allReady());
    // Every man starts behind his listed place and runs up to it. With pace 3.5 the speed is
    // 5.075, so he begins 5.8 behind and ends 0.145 short, as the last step has i = 39.
    for (int i = 0; i < 40; ++i) {   // the hub goes by the way that they cover
        int n = 0;
        for (const Man& man : kMen) {
            auto& object = *find<Object>(text("man ", n++));
            const float speed = man.pace < 0.5f ? 0 : man.pace < 2 ? 1.4f : man.pace * 1.45f;
            object.position(Vec3{man.x, 0.255f, man.z} + object.forward() * (speed * float(i - 40) / 35));
        }
        world.frame();
    }
}

// In milliseconds, whichever clock is asked: the process clock adds up all threads, the thread
// clock only the caller's, and the monotonic one is time on the wall.
double cpu(clockid_t clock) {
    timespec t;
    clock_gettime(clock, &t);
    return double(t.tv_sec) * 1e3 + double(t.tv_nsec) * 1e-6;
}

/// On a busy machine the best picture and the processor's time say more than the mean by the clock.
void measure(int pictures) {
    // Ten draws before the clocks are read, so that first-time work does not count.
    for (int i = 0; i < 10; ++i) Renderer::draw(1);
    const double all = cpu(CLOCK_PROCESS_CPUTIME_ID), own = cpu(CLOCK_THREAD_CPUTIME_ID), clock = cpu(CLOCK_MONOTONIC);
    double best = 1e9;
    for (int i = 0; i < pictures; ++i) {
        const double begun = cpu(CLOCK_MONOTONIC);
        Quality::level(0);   // a busy machine would have it lowered
        Renderer::draw(1);
        best = std::min(best, cpu(CLOCK_MONOTONIC) - begun);
    }
    const double mean = (cpu(CLOCK_MONOTONIC) - clock) / pictures,
                 mine = (cpu(CLOCK_THREAD_CPUTIME_ID) - own) / pictures;
    // What all other threads used for a picture. The line printed below spreads it over eight: 4
    // ms of our own and 16 of the rest give 4 + 16 / 8 = 6 ms.
    const double rest = (cpu(CLOCK_PROCESS_CPUTIME_ID) - all) / pictures - mine;
    std::printf("%.1f ms a picture, the best %.1f; processor: %.1f + %.1f / 8 = %.1f ms\n", mean, best, mine, rest,
                mine + rest / 8);
}

/// Every model in every mood, and every mowing pattern.
Bitmap stadiumSheet(Lens& lens) {
    Bitmap sheet(640 * 3, 360 * 9);
    // The mood serves as the pattern too, so the five rows of models also vary the mowing from
    // column to column.
    for (int model = 0; model < 5; ++model)
        for (int mood = 0; mood < 3; ++mood)
            choose(model, mood, mood), put(sheet, picture(lens, kOverview), mood, model);
    for (int mood = 0; mood < 3; ++mood) {
        for (int pattern = 0; pattern < 3; ++pattern)
            choose(1, mood, pattern), put(sheet, picture(lens, kAbove), mood, 5 + pattern);
        // No new choice is made, so this row shows model 1 with pattern 2, the last one of the
        // loop above.
        put(sheet, picture(lens, kBroadcast), mood, 8);
    }
    return sheet;
}

/// What stands behind the file's name.
struct Choices : std::map<std::string, std::string> {
    explicit Choices(std::span<char* const> words) {
        // A word without '=' becomes both name and value, because npos + 1 is 0: "men" gives
        // men=men, which counts as 0 when read as a number. Of two words with one name the later
        // wins.
        for (const std::string word : words) (*this)[word.substr(0, word.find('='))] = word.substr(word.find('=') + 1);
    }
    float number(const char* name, float otherwise) const {
        return contains(name) ? float(std::atof(at(name).c_str())) : otherwise;
    }
};

Bitmap chosenPicture(Lens& lens, const Choices& chosen) {
    choose(int(chosen.number("model", 1)), int(chosen.number("mood", 0)), int(chosen.number("pattern", 0)));
    View view = kBroadcast;
    if (chosen.contains("effect")) startEffect(chosen.at("effect")), play(chosen.number("after", 0.6f)), view = kGoal;
    // Comes after the effect, so that a given place wins over kGoal. Numbers left out at the end
    // keep the values of the view chosen so far.
    if (chosen.contains("at"))
        std::sscanf(chosen.at("at").c_str(), "%f %f %f %f %f %f", &view.place.x, &view.place.y, &view.place.z,
                    &view.pitch, &view.yaw, &view.zoom);
    if (chosen.number("men", 0) > 0) addMen();
    if (chosen.contains("on")) {   // things of scenes/effects.xml
        std::istringstream names(chosen.at("on"));
        for (std::string name; std::getline(names, name, ',');) find<Object>(name)->setActive(true);
        play(chosen.number("after", 1));
    }
    return picture(lens, view);
}

}   // namespace

int main(int count, char** words) {
    if (count < 2) return std::fprintf(stderr, "sheet FILE.png [model=0-4 mood=0-2 pattern=0-2 ...]\n"), 2;
    // The check above makes sure that there are at least two words; otherwise this range would end
    // before it begins.
    const Choices chosen({words + 2, words + count});

    const auto start = std::chrono::steady_clock::now();
    if (const auto problem = Renderer::open({.width = 1280, .height = 720, .logFile = {}, .hidden = true});
        !problem.empty())
        return std::fprintf(stderr, "%s\n", problem.c_str()), 1;
    world.headless = false;
    SceneFile::load("scenes/stadium.xml", world.create("Main"));
    SceneFile::load("scenes/effects.xml", *find<Object>("Main"));
    auto& lens = world.create("Camera").add<Lens>();
    crowdMood.excitement = chosen.number("excitement", 0.12f);
    bloom = chosen.number("bloom", 0) > 0;
    crowdMood.holdsSheets = chosen.number("koreo", 0) > 0;
    find<Object>("koreoOnStadium")->setActive(crowdMood.holdsSheets);

    Bitmap sheet;
    // Any choice at all leads away from the full sheet: bloom=1 alone already gives a single
    // picture.
    if (chosen.empty()) {
        sheet = stadiumSheet(lens);
    } else if (chosen.contains("effects") || chosen.contains("goals") || chosen.contains("fireballs")) {
        // Only the presence of the name counts here, so effects=0 draws the sheet as well. If
        // several are given, goals go before fireballs, and those before effects.
        choose(1, int(chosen.number("mood", 0)), 0);
        sheet = (chosen.contains("goals")       ? goalEffectSheet
                 : chosen.contains("fireballs") ? fireballSheet
                                                : effectSheet)(lens);
    } else {
        sheet = chosenPicture(lens, chosen);
        std::printf("%.0f ms to the first picture, %.0f of them at work\n",
                    std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count(),
                    cpu(CLOCK_THREAD_CPUTIME_ID));
        // The picture is already captured, so measuring does not change what is written. Zero or
        // no number skips it.
        if (const int pictures = int(chosen.number("measure", 0))) measure(pictures);
    }
    const bool written = writePng(sheet, words[1]);
    world.clear();
    Renderer::close();
    return written ? 0 : 1;
}
