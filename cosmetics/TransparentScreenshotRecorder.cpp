/*
 * Turns orders for goal texts, choreographies, podium fronts and banners into PNG files.
 * CaptureImage queues an order and wakes the routine CaptureAll, which paints one order at a time,
 * reads its pixels back and has a worker write them; Deliver then passes the finished file on to
 * its users. The queue and the done flag tie the two together: done stays false while the routine
 * runs, and orders that arrive meanwhile are taken up by the same loop.
 */
#include "cosmetics/TransparentScreenshotRecorder.hpp"

#include <cmath>
#include <numbers>

#include "core/GlobalClass.hpp"
#include "cosmetics/BubbleCollection_Script.hpp"
#include "cosmetics/GolTextureManager_Script.hpp"
#include "cosmetics/KoreoManager_Script.hpp"
#include "engine/base/files.hpp"
#include "engine/device/folders.hpp"
#include "engine/render/capture.hpp"
#include "engine/render/picture_files.hpp"
#include "engine/scene/workers.hpp"
#include "match/engine/FrameSteps.hpp"

static auto recorderExposed =
    Exposed<TransparentScreenshotRecorder>("TransparentScreenshotRecorder").FIELD(bubbleCollection).FIELD(done);

// ---- the pictures

/// The words in heavy letters, as large as the room lets them be.
static TextBlockPtr FittedWords(std::string_view words, Vec2 room, Overflow overflow) {
    constexpr float kSmallest_px = 10, kShrink = 0.92f;
    TextStyle style{.size = room.y, .weight = 900, .width = 75, .slanted = true};
    const int mostLines = 1 + int(std::ranges::count(words, ' '));   // no word is broken
    // Starts at the room's full height and loses 8 % per pass: 100, 92, 84.64. The loop ends even
    // when nothing fits, because the first size below 10 px is returned as it is, possibly larger
    // than the room.
    for (;; style.size *= kShrink) {
        const TextBlockPtr block =
            painter().layText(words, style, overflow == Overflow::Wrap ? room.x : 1e6f, overflow, Side::Centre);
        const bool fits = block->size().x <= room.x && block->size().y <= room.y && block->lines() <= mostLines;
        if (fits || style.size < kSmallest_px) return block;
    }
}

/// Orange letters with a cream and a dark rim, like the game's own goal texts.
static void PaintGoalText(Vec2 size, std::string_view words) {
    constexpr Colour kOuterRim{0.42f, 0.05f, 0.13f, 1}, kInnerRim{1, 0.96f, 0.86f, 1}, kLetters{1, 0.45f, 0.1f, 1};
    constexpr int kRimCopies = 24;
    const Vec2 room = size * 0.88f;
    const TextBlockPtr block = FittedWords(words, room, Overflow::Wrap);
    const Vec2 place = (size - Vec2{room.x, block->size().y}) * 0.5f;   // its lines are centred in the room's width
    // A line's height sets the rim, capped by the picture's: at 200 px, two lines in 160 px give
    // 80 * 0.075 = 6 px, whereas one line of 176 px would give 13.2 and is held at 10.
    const float rim_px = std::min(block->size().y / float(block->lines()) * 0.075f, size.y * 0.05f);
    const auto paintRim = [&](float width_px, Colour ink) {
        for (int i = 0; i < kRimCopies; ++i) {
            const float angle = 2 * std::numbers::pi_v<float> * float(i) / kRimCopies;
            painter().text(place + Vec2{std::round(std::cos(angle) * width_px), std::round(std::sin(angle) * width_px)},
                           *block, ink);
        }
    };
    // Widest first: each layer covers the middle of the one beneath, so another order would hide
    // the inner rim or the letters.
    paintRim(rim_px, kOuterRim);
    paintRim(rim_px / 2, kInnerRim);
    painter().text(place, *block, kLetters);
}

static void PaintChoreography(Vec2 size, const PicturePtr& image, Colour ground) {
    painter().box({0, 0, size.x, size.y}, {.fill = ground, .fill2 = ground});
    if (image) painter().picture(Rect{0, 0, size.x, size.y}.grown(-size.y * 0.1f), *image);
}

/// A cream sheet between red hems, with a smaller line below the main one.
static void PaintBanner(Vec2 size, std::string_view lines) {
    constexpr Colour kSheet{1, 0.95f, 0.85f, 1}, kHem{0.84f, 0.13f, 0.18f, 1}, kInk{0.14f, 0.06f, 0.08f, 1};
    const size_t lineBreak = lines.find('\n');
    const std::string_view lower = lineBreak == lines.npos ? "" : lines.substr(lineBreak + 1);
    const float hem = size.y * 0.06f, split = size.y * (lower.empty() ? 1 : 0.7f);
    painter().box({0, 0, size.x, size.y}, {.fill = kSheet, .fill2 = kSheet});
    for (const float y : {0.f, size.y - hem}) painter().box({0, y, size.x, hem}, {.fill = kHem, .fill2 = kHem});
    const auto paintLine = [&](std::string_view words, float top, float bottom, Colour ink) {
        const TextBlockPtr block = FittedWords(words, {size.x * 0.94f, bottom - top}, Overflow::Free);
        painter().text((Vec2{size.x, top + bottom} - block->size()) * 0.5f, *block, ink);
    };
    paintLine(lines.substr(0, lineBreak), 0, split, kInk);
    // The lower line's box reaches two hems up into the upper one. At 200 px the hem is 12 and the
    // split 140, so it runs from 116 to 188, ending above the bottom hem.
    if (!lower.empty()) paintLine(lower, split - 2 * hem, size.y - hem, kHem);
}

/// Red cloth between golden hems, the logo at both ends and the words between them.
static void PaintPodiumFront(Vec2 size, std::string_view words, const PicturePtr& logo) {
    constexpr Colour kCloth{0.66f, 0.07f, 0.16f, 1}, kClothBelow{0.42f, 0.04f, 0.12f, 1}, kGold{1, 0.8f, 0.3f, 1};
    Painter& paint = painter();
    // At 800 by 200 px a logo is 152 wide and an edge 24, which leaves 800 - 304 - 96 = 400 for
    // the words. That space is kept free even without a logo.
    const float hem = size.y * 0.06f, side = size.y * 0.76f, edge = size.y * 0.12f, room = size.x - 2 * side - 4 * edge;
    paint.box({0, 0, size.x, size.y}, {.fill = kCloth, .fill2 = kClothBelow});
    paint.pattern({0, 0, size.x, size.y}, *paint.art("kawung"), size.y / 3, {1, 1, 1, 0.07f}, 0);
    for (const float y : {0.f, size.y - hem}) paint.box({0, y, size.x, hem}, {.fill = kGold, .fill2 = kGold});
    if (logo)
        for (const float x : {edge, size.x - edge - side}) paint.picture({x, edge, side, side}, *logo);

    TextStyle style{.size = size.y * 0.5f, .weight = 900, .width = 62, .slanted = true};
    // Width grows with letter size, so one measurement is enough: words 800 px wide in a room of
    // 400 get half the size. Short words keep theirs, as the factor never exceeds 1.
    style.size *= std::min(1.f, room / paint.layText(words, style)->size().x);
    const TextBlockPtr block = paint.layText(words, style);
    paint.text((size - block->size()) * 0.5f, *block, kGold);
}

void TransparentScreenshotRecorder::Paint(const Order& order) {
    const Vec2 size{float(order.widthCapture), float(order.heightCapture)};
    switch (order.type) {
    case GOL_TEXTURE:    return PaintGoalText(size, order.words);
    case KOREO_TEXTURE:  return PaintChoreography(size, order.image, GlobalClass::GetColor(order.colour));
    case PODIUM_TEXTURE: return PaintPodiumFront(size, order.words, order.image);
    case BANNER_TEXTURE: return PaintBanner(size, order.words);
    }
}

// ---- the queue

static bool SavePng(const Bitmap& pixels, const std::string& path) { return writeFile(path, pngBytes(pixels)); }

void TransparentScreenshotRecorder::CaptureImage(std::string_view filename, std::string_view tulisan,
                                                 const PicturePtr& image, int warna, ScreenshotType type, int width_px,
                                                 int height_px) {
    check(width_px > 0 && height_px > 0, "a capture needs a size");
    const std::string name = text(filename, filename.ends_with("png") ? "" : ".png");
    // A newer order replaces one of the same name that is still waiting. One already taken out by
    // CaptureAll is finished first and its file then written over.
    std::erase_if(waiting, [&](const Order& earlier) { return earlier.filename == name; });
    wordsLatest = tulisan;
    waiting.push_back({name, wordsLatest, image, warna, type, width_px, height_px});
    paintedLatest = textureLatest = nullptr;
    // Starts the routine only if it is idle; a running one finds the order by itself, and a
    // restart would cut off its work.
    if (std::exchange(done, false)) capturing.restart(CaptureAll());
}

Routine TransparentScreenshotRecorder::CaptureAll() {
    while (!waiting.empty()) {
        // Moved out before the routine suspends, since CaptureImage may change the queue while the
        // PNG is being written.
        const Order order = std::move(waiting.front());
        waiting.pop_front();
        const std::string path = pathIn(Folders::files(), order.filename);
        Bitmap pixels;
        frame::Guarded("painting a picture", [&] {
            paintedLatest = painter().painted(order.widthCapture, order.heightCapture, [&] { Paint(order); });
            const std::string texture = painter().textureName(*paintedLatest);
            if (!texture.empty()) pixels = capture::texture(texture);   // without a window nothing has been painted
        });
        textureLatest = nullptr;
        if (!pixels || path.empty()) continue;
        // Captured by value, so the worker's job does not depend on this routine's locals.
        const auto write = [pixels, path] { return SavePng(pixels, path); };
        if (co_await onWorker(write)) Deliver(order, path);
    }
    paintedLatest = nullptr;
    // No co_await lies between the last look at the queue and this line, so no order from this
    // thread can slip in between and be left waiting.
    done = true;
}

void TransparentScreenshotRecorder::Deliver(const Order& order, const std::string& path) {
    // Later orders may write the same path again, so the change is announced before the file is
    // loaded.
    pictureFileChanged(path);
    textureLatest = painter().file(path);
    typeLatest = order.type;
    if (bubbleCollection) bubbleCollection->AddCustomBubbleTexture(textureLatest);
    if (order.type == KOREO_TEXTURE) KoreoManager_Script::instance->Klik_ReloadLogo();
    if (order.type == GOL_TEXTURE) GolTextureManager_Script::instance->SaveToMapTexture(order.filename);
}
