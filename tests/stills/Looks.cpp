/*
 * Sets the stadium and mood of a running match, draws and saves its pictures, and measures what
 * they show and cost. Choose changes the scene, Draw renders it at a quality, and Shoot builds on
 * Draw to write a file. FiguresHold plays from moment to moment, gathers heights and times from
 * the helpers, and judges their medians with Tell. The helpers switch men, pitches or lights for a
 * picture, so the order of switching, drawing and capturing matters.
 */
#include "tests/stills/Looks.hpp"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <vector>

#include "cosmetics/KoreoManager_Script.hpp"
#include "cosmetics/StadiumManager_Script.hpp"
#include "engine/render/capture.hpp"
#include "engine/render/lens.hpp"
#include "engine/render/renderer.hpp"
#include "engine/scene/workers.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "scenery/figures/figure.hpp"
#include "scenery/stadium/ground_mask.hpp"
#include "scenery/stadium/pitch.hpp"
#include "scenery/stadium/quality.hpp"
#include "tests/matches/Costs.hpp"
#include "tests/matches/Statistics.hpp"

namespace {

// Median of 12 timed pictures of one unmoving moment, so a single slow one does not count. Draw
// sets the quality and takes the first two pictures untimed.
double PictureCost_ms(int quality) {
    std::vector<double> costs;
    Looks::Draw(quality);
    for (int i = 0; i < 12; ++i) {
        const double begun_ms = ProcessorTime_ms();
        Renderer::draw(1);
        costs.push_back(ProcessorTime_ms() - begun_ms);
    }
    return MedianOf(costs);
}

// The largest difference in one of the three lower bytes; the top byte is left out. 0x102030
// against 0x105030 gives 48.
int Difference(uint32_t a, uint32_t b) {
    int most = 0;
    for (int shift = 0; shift < 24; shift += 8)
        most = std::max(most, std::abs(int(a >> shift & 255) - int(b >> shift & 255)));
    return most;
}

/// Share of the picture's height: what changes when he is gone. His shadows are off; the dim disc below him counts
/// little.
double HeightOf(Figure& man, const Bitmap& with) {
    constexpr int kHisOwn = 56;
    man.setEnabled(false);
    Renderer::draw(1);
    const Bitmap without = capture::window();
    // He must be back before the next man is measured, or he too would differ from the common
    // picture.
    man.setEnabled(true);
    int top = with.height, bottom = 0;
    for (int y = 0; y < with.height; ++y)
        for (int x = 0; x < with.width; ++x)
            if (const size_t i = size_t(y * with.width + x); Difference(with.pixels[i], without.pixels[i]) > kHisOwn)
                top = std::min(top, y), bottom = std::max(bottom, y + 1);
    // Bottom is one past the last changed row: rows 100 to 299 of 1000 give 200 rows, a share of
    // 0.2.
    return double(bottom - top) / with.height;
}

/// Of those who are as far away as the camera stays from the ball.
void MeasureMen(std::vector<double>& heights) {
    constexpr float kBallIsAway_m = 52, kGive_m = 2.5f;
    Looks::Choose(
        3, StadiumManager_Script::NUANSA_HOT_DAY);   // where little shade lies: dark boots would be lost in it
    Looks::Draw();
    GroundMask::lights(0);
    // Drawn again because the lights have changed since Draw. HeightOf also calls Renderer::draw
    // alone, so that both pictures it compares are made alike.
    Renderer::draw(1);
    const Bitmap picture = capture::window();
    const Lens& lens = *Lens::filming();
    for (const auto& man : findAll<Figure>()) {
        const Vec3 at = man->object().position();
        // Both his feet and a point 2.2 m above them must be in sight, since a man cut off by the
        // edge would measure too short. Depths from 49.5 to 54.5 m are taken.
        if (!man->active() || !lens.sees(at) || !lens.sees(at + Vec3{0, 2.2f, 0}) ||
            std::fabs(lens.toScreen(at).z - kBallIsAway_m) > kGive_m)
            continue;
        heights.push_back(HeightOf(*man, picture));
    }
}

/// Light of the grass round a place, as the eye sees it on the screen: without men, and as if it were not mown.
double BrightnessAt(Vec3 place) {
    Object& eye = world.create("eye");
    Lens& lens = eye.add<Lens>();
    // The eye is 25 m away, 20 aside and 15 up, and looks straight at the place.
    lens.cut(place + Vec3{20, 15, 0}, lookAlong(Vec3{-20, -15, 0}), 12);
    for (const auto& pitch : findAll<Pitch>()) pitch->contrast = 0, pitch->cut(1.01f);
    for (const auto& man : findAll<Figure>()) man->setEnabled(false);
    Looks::Draw();
    const Bitmap picture = capture::window();
    double sum = 0;
    int count = 0;
    // Only the middle fifth of the width and of the height is averaged, and of each pixel only the
    // second byte.
    for (int y = picture.height * 2 / 5; y < picture.height * 3 / 5; ++y)
        for (int x = picture.width * 2 / 5; x < picture.width * 3 / 5; ++x, ++count)
            sum += double(picture.pixels[size_t(y * picture.width + x)] >> 8 & 255);
    // Fixed values are put back, not ones read beforehand: contrast 1, cut 1 and every figure
    // enabled.
    for (const auto& pitch : findAll<Pitch>()) pitch->contrast = 1, pitch->cut(1);
    for (const auto& man : findAll<Figure>()) man->setEnabled(true);
    destroy(eye);
    return sum / count;
}

// Both bounds belong to the range. A value that is not a number fails both comparisons and so does
// not hold.
bool Tell(const char* what, double value, double least, double most, const char* unit) {
    const bool holds = value >= least && value <= most;
    std::printf("%-58s %6.1f %s (%g to %g)%s\n", what, value, unit, least, most, holds ? "" : "   DOES NOT HOLD");
    return holds;
}

}   // namespace

void Looks::Choose(int stadium, int mood) {
    auto& manager = *StadiumManager_Script::instance;
    manager.selectedStadium = stadium;
    manager.LoadStadium(stadium);
    manager.LoadPenonton(true, stadium);
    manager.SelectNuansa(mood);
    // Comes last, after the stadium has been loaded.
    KoreoManager_Script::instance->onUpdate();   // the sheets fit its stands
}

void Looks::Draw(int quality) {
    for (int i = 0; i < 2; ++i) {
        Quality::level(quality);
        Renderer::draw(1);
    }
}

void Looks::Shoot(const std::string& file, int quality) {
    // The first drawing lets the workers' jobs begin, finishWorkers waits for them, and the second
    // drawing shows their results.
    Draw(quality);
    finishWorkers();   // crests that are shown larger than before
    Draw(quality);
    check(Renderer::shot(file), file, " cannot be written");
}

bool Looks::FiguresHold(MatchBench& match) {
    constexpr int kMoments = 50,
                  kTimed = int(std::size(kStadiums));   // the ball, and with it all men, come near and go far
    std::vector<double> heights, costs, savings;
    for (int moment = 0; moment < kMoments; ++moment) {
        match.Run(6);
        check(match.RunUntil(InGameState::PLAYING, 120), "open play does not go on");
        match.Run(2);
        MeasureMen(heights);
        // Heights come from all 50 moments, costs only from the first five, one for each stadium
        // in three moods: 15 values. MeasureMen leaves its own stadium behind, so Choose is needed
        // again below.
        if (moment >= kTimed) continue;
        for (const int mood : {0, 1, 2}) {
            Choose(moment, mood);
            const double whole_ms = PictureCost_ms(0), least_ms = PictureCost_ms(Quality::kLevels - 1);
            // 10 ms at full quality and 6 ms at the lowest are a saving of 40 %.
            costs.push_back(whole_ms), savings.push_back(100 * (1 - least_ms / whole_ms));
        }
    }
    bool hold = Tell("a man's height, of the picture's", 100 * MedianOf(heights), 8.2, 8.5, "%");
    for (const int stadium : {0, 1, 2, 3, 4}) {
        Choose(stadium, StadiumManager_Script::NUANSA_MALAM);
        const double corner = BrightnessAt({-35, 0, 51}), middle = BrightnessAt({4, 0, 4});
        hold &= Tell(text("corner of the pitch against its middle by night, ", kStadiums[stadium]).c_str(),
                     100 * corner / middle, 0, 60, "%");
    }
    hold &= Tell("a picture in open play, by the processor", MedianOf(costs), 0, 20, "ms");
    // Tell stands before the &&, so its line is printed even if an earlier figure failed.
    return Tell("of which the lowest quality saves", MedianOf(savings), 25, 100, "%") && hold;
}
