#include "cosmetics/TransparentScreenshotRecorder.hpp"

#include "engine/base/files.hpp"
#include "engine/device/folders.hpp"
#include "engine/render/capture.hpp"
#include "engine/scene/workers.hpp"

static auto recorderExposed = Exposed<TransparentScreenshotRecorder>("TransparentScreenshotRecorder");

/// Red cloth between golden hems, the logo at both ends and the words between them.
static void PaintPodiumFront(Vec2 size, std::string_view words, const PicturePtr& logo) {
    constexpr Colour kCloth{0.66f, 0.07f, 0.16f, 1}, kClothBelow{0.42f, 0.04f, 0.12f, 1}, kGold{1, 0.8f, 0.3f, 1};
    Painter& paint = painter();
    const float hem = size.y * 0.06f, side = size.y * 0.76f, edge = size.y * 0.12f, room = size.x - 2 * side - 4 * edge;
    paint.box({0, 0, size.x, size.y}, {.fill = kCloth, .fill2 = kClothBelow});
    paint.pattern({0, 0, size.x, size.y}, *paint.art("kawung"), size.y / 3, {1, 1, 1, 0.07f}, 0);
    for (const float y : {0.f, size.y - hem}) paint.box({0, y, size.x, hem}, {.fill = kGold, .fill2 = kGold});
    if (logo)
        for (const float x : {edge, size.x - edge - side}) paint.picture({x, edge, side, side}, *logo);

    TextStyle style{.size = size.y * 0.5f, .weight = 900, .width = 62, .slanted = true};
    style.size *= std::min(1.f, room / paint.layText(words, style)->size().x);
    const TextBlockPtr block = paint.layText(words, style);
    paint.text((size - block->size()) * 0.5f, *block, kGold);
}

void TransparentScreenshotRecorder::CaptureImage(std::string_view filename, std::string_view tulisan,
                                                 const PicturePtr& image, int /*warna*/, Type type, int width_px,
                                                 int height_px) {
    if (type != Type::Podium) return;
    done = false;
    textureLatest = nullptr;
    const Vec2 size{float(width_px), float(height_px)};
    capturing.restart(Save(painter().painted(width_px, height_px, [&] { PaintPodiumFront(size, tulisan, image); }),
                           std::string(filename)));
}

Routine TransparentScreenshotRecorder::Save(PicturePtr picture, std::string filename) {
    const std::string texture = painter().textureName(*picture), path = pathIn(Folders::files(), filename);
    if (!texture.empty() && !path.empty()) {   // without a window nothing has been painted
        const auto write = [pixels = capture::texture(texture), path] { return writeFile(path, pngBytes(pixels)); };
        if (co_await onWorker(write)) textureLatest = picture;
    }
    done = true;
}
