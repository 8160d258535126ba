/*
 * Shows pictures and videos that the player picks, crops a capture of the screen and writes a
 * screenshot for sharing. The work runs in routines: those that capture the window first wait for
 * Drawn, and slow reading or encoding goes to a worker. GalleryManager_Script counts its picks so
 * that an older routine leaves a newer picture alone. ImageCropperDemo switches between two
 * wrappers around the cropper's callback. Test runs two routines that meet only through a file on
 * disk.
 */
#include "legacy/samples/PictureSamples.hpp"

#include <filesystem>

#include "core/Utiliti.hpp"
#include "engine/base/files.hpp"
#include "engine/device/folders.hpp"
#include "engine/render/lens.hpp"
#include "engine/render/picture_files.hpp"
#include "engine/render/surface.hpp"
#include "engine/video/video.hpp"
#include "legacy/samples/DeviceGallery.hpp"

static auto gallerySampleExposed =
    Exposed<GalleryManager_Script>("GalleryManager_Script")
        .FIELD(image)
        .FIELD(videoPlayer)
        .HANDLER(Klik_OpenGallery)
        .HANDLER(PickVideo)
        .HANDLER(SaveScreenshot);
static auto cropperSampleExposed =
    Exposed<ImageCropperDemo>("ImageCropperDemo")
        .FIELD(prefabCropper)
        .FIELD(croppedImageHolder)
        .FIELD(croppedImageSize)
        .FIELD(ovalSelectionInput)
        .FIELD(autoZoomInput)
        .FIELD(minAspectRatioInput)
        .FIELD(maxAspectRatioInput)
        .FIELD(croppedImageWrapper)
        .FIELD(originalImageWrapper)
        .HANDLER(Klik_Next)
        .HANDLER(Klik_Save);
static auto shareTestExposed = Exposed<Test>("Test").HANDLER(ShareScreenshotWithText);

constexpr float kPickShown_s = 5, kQuadAhead_m = 2.5f;
constexpr float kCroppedSide = 400;   // units
constexpr int kUsualJpegQuality = 75;
constexpr float kLookForCaptureEvery_s = 0.05f, kGiveUpCaptureAfter_s = 5;

// ---- gallery

static Ref<Object> QuadBeforeCamera(const std::string& name, const Bitmap& picture) {
    // The quad is one unit wide and this high: 800 by 600 pixels give 0.75. The width must not be
    // 0, which ShowPicked makes sure of by its test for an empty picture.
    const float heightByWidth = float(picture.height) / float(picture.width);
    namePicture(name, picture);
    const Object& camera = Lens::filming()->object();
    Object& quad = world.create(name);
    quad.placeLocal({camera.position() + camera.forward() * kQuadAhead_m, camera.turn(), {1, heightByWidth, 1}});
    Object& face = world.create("face", &quad);
    // The turn sits on a child, so the quad itself keeps the camera's turn.
    face.placeLocal({{}, turnAbout({0, 1, 0}, 180)});   // placards face forward
    Surface& surface = face.add<Surface>();
    surface.picture = name, surface.glow = 1;
    face.add<Placard>();
    return quad;
}

void GalleryManager_Script::PickImage(int maxSize) {
    DeviceGallery::instance->PickImage("Select a PNG image", [this, maxSize](const std::string& path) {
        logLine("Image path: ", path);
        if (!path.empty()) start(ShowPicked(path, maxSize));
    });
    logLine("Permission result: ", DeviceGallery::kPermission);
}

Routine GalleryManager_Script::ShowPicked(std::string path, int maxSize) {
    // Reading and shrinking happen off the frame. The closure holds copies and not `this`, so the
    // worker does not touch the component.
    const Bitmap picture = co_await onWorker([path, maxSize] { return shrunk(readImage(path), maxSize); });
    if (!picture) co_return logLine("Couldn't load texture from ", path);
    // Counted only after a successful load, so a broken file does not take the image from the pick
    // before it. If pick 1 is shown at 0 s and pick 2 at 3 s, the first routine wakes at 5 s, sees
    // 1 against 2 and removes just its own quad; the second hides the image at 8 s.
    const int pick = ++picks;
    image->picture(pictureOf(picture));
    image->show();
    // The frame number keeps apart the names of pictures shown in different frames, since each
    // routine later replaces the picture under its own name.
    const std::string name = text("Quad ", Clock::frame);
    const auto quad = QuadBeforeCamera(name, picture);
    co_await GameSeconds(kPickShown_s);
    destroy(quad);
    namePicture(name, Bitmap(1, 1));   // frees its pixels
    if (pick != picks) co_return;
    image->picture(PicturePtr());
    image->hide();
}

void GalleryManager_Script::PickVideo() {
    DeviceGallery::instance->PickVideo("Select a video", [this](const std::string& path) {
        logLine("Video path: ", path);
        if (!path.empty()) start(PlayVideo(path));
    });
    logLine("Permission result: ", DeviceGallery::kPermission);
}

Routine GalleryManager_Script::PlayVideo(std::string path) {
    Object& player = videoPlayer->object();
    player.setActive(true);
    player.find<Button>("close")->onTap(this, [this] { videoPlayer->object().setActive(false); });
    videoPlayer->prepareFile(path);
    videoPlayer->play();
    using State = VideoPlayer::State;
    // Preparing and Ready keep the routine waiting; any other state, failure included, lets it go
    // on and hide the player.
    co_await Until([this] { return videoPlayer->state() != State::Preparing && videoPlayer->state() != State::Ready; });
    videoPlayer->object().setActive(false);
}

Routine GalleryManager_Script::TakeScreenshotAndSave() {
    co_await Drawn();
    const Bitmap screen = DeviceGallery::CaptureScreen();
    // Save is not reached without a picture, and the log line needs both to succeed. Saved names
    // run "My img 1.png", "My img 2.png" and so on.
    if (screen && DeviceGallery::Save(screen, "GalleryTest", "My img {0}.png"))
        logLine("Permission result: ", DeviceGallery::kPermission);
}

// ---- cropper

void ImageCropperDemo::Klik_Next() {
    croppedImageWrapper->setActive(false);
    originalImageWrapper->setActive(true);
    Crop();
}

void ImageCropperDemo::Crop() {
    // While the cropper is open a further request is dropped.
    if (!cropper->IsOpen()) start(TakeScreenshotAndCrop());
}

void ImageCropperDemo::Klik_CropDone() {
    croppedImageWrapper->setActive(true);
    originalImageWrapper->setActive(false);
}

void ImageCropperDemo::Klik_Save() {
    // The last cut is encoded just to learn its size; nothing is written to disk.
    logLine("The part has ", jpegBytes(cropped, kUsualJpegQuality).size(), " bytes as JPEG");
}

Routine ImageCropperDemo::TakeScreenshotAndCrop() {
    co_await Drawn();
    // Read after the wait, so the inputs count as they stand at the capture, not at the press.
    const auto settings =
        ImageCropper::Settings::From(*ovalSelectionInput, *autoZoomInput, *minAspectRatioInput, *maxAspectRatioInput);
    if (Bitmap screen = DeviceGallery::CaptureScreen())
        cropper->Show(std::move(screen), settings, [this](const Bitmap&, const Bitmap& cut) { ShowCropped(cut); });
}

void ImageCropperDemo::ShowCropped(const Bitmap& cut) {
    // Copied, because the cropper only lends the cut by reference and Klik_Save needs it later. An
    // empty cut is stored too and replaces the one before.
    cropped = cut;
    croppedImageHolder->show(bool(cut));
    croppedImageSize->show(bool(cut));
    // An empty cut ends here: its size would make the division below fail, and without
    // Klik_CropDone the original's wrapper stays in view.
    if (!cut) return;
    // The longer side fills 400 units and the shape is kept: 1000 by 500 pixels give 0.4 and so
    // 400 by 200. Small cuts are enlarged in the same way.
    const float unitsPerPixel = kCroppedSide / float(std::max(cut.width, cut.height));
    croppedImageHolder->picture(pictureOf(cut));
    croppedImageHolder->set("w", text(float(cut.width) * unitsPerPixel));
    croppedImageHolder->set("h", text(float(cut.height) * unitsPerPixel));
    croppedImageSize->text(text("Image size: ", cut.width, ", ", cut.height));
    Klik_CropDone();
}

// ---- screenshot

void Test::ShareScreenshotWithText(const std::string& words) {
    const std::string path = pathIn(Folders::files(), ScreenshotName);
    std::error_code problem;   // there was none
    // Must come before both routines start. delayedShare takes the existence of this path as the
    // sign that Capture has written it, and a file from an earlier run would end its wait at once.
    std::filesystem::remove(path, problem);
    start(Capture(path));
    start(delayedShare(path, words));
}

Routine Test::Capture(std::string path) {
    co_await Drawn();
    // The closure owns copies of pixels and path for as long as the worker needs them. Without a
    // window nothing is written, and delayedShare runs into its time limit.
    if (const Bitmap screen = DeviceGallery::CaptureScreen())
        co_await onWorker([screen, path] { return writeFile(path, pngBytes(screen)); });
}

Routine Test::delayedShare(std::string screenShotPath, std::string /*words*/) {
    const double giveUp_s = Clock::now + kGiveUpCaptureAfter_s;
    // Looks about every 0.05 s for 5 s, so some 100 times at most. The file is tested before the
    // clock, so one that appears just at the limit still counts.
    while (!std::filesystem::exists(screenShotPath)) {
        if (Clock::now >= giveUp_s) co_return logLine(ScreenshotName, " was not written: nothing to share");
        co_await GameSeconds(kLookForCaptureEvery_s);
    }
}
