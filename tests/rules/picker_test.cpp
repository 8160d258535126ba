/*
 * Drives the picture picker as a player would, from the form through the file dialog or camera to
 * the cropper, and then reads back the file that an editor has kept. The fixture builds a home
 * folder with sample files on disk, loads the screens and adds the editors that receive the
 * result. Pointer and key events go through the real input queue, with frames run in between so
 * that popups can open and close. Pictures are judged mainly by their size in pixels, so the sizes
 * of the samples matter to the expected numbers.
 */
#include <gtest/gtest.h>
#include <sys/stat.h>
#include <unistd.h>

#include <filesystem>

#include "backend/files/StorageManager_Script.hpp"
#include "backend/picker/ImageCropper.hpp"
#include "backend/picker/ImagePickerManager_Script.hpp"
#include "backend/picker/PictureDialog.hpp"
#include "community/profiles/ProfileManager_Script.hpp"
#include "config/BahasaManager_Script.hpp"
#include "core/SplashManager_Script.hpp"
#include "cosmetics/KoreoManager_Script.hpp"
#include "engine/base/files.hpp"
#include "engine/core.hpp"
#include "engine/device/folders.hpp"
#include "engine/device/preferences.hpp"
#include "engine/device/webcam.hpp"
#include "engine/input/input.hpp"
#include "engine/scene/loader.hpp"
#include "engine/ui/probe.hpp"
#include "engine/ui/ui.hpp"

namespace fs = std::filesystem;

using namespace std::string_literals;

namespace {
/// A player before the form, with two pictures and a text in the folder "Pictures".
struct Picker : testing::Test {
    // The process number keeps test programs that run at the same time out of each other's
    // folders.
    std::string folder = fs::temp_directory_path() / text("quarrix-picker-", getpid());
    std::string pictures = folder + "/home/Pictures";

    void SetUp() override {
        fs::remove_all(folder);
        fs::create_directories(pictures + "/Bola");
        // HOME has to point here before the dialog looks for the player's pictures, or it would
        // show those of whoever runs the tests.
        setenv("HOME", (folder + "/home").c_str(), 1);
        ASSERT_TRUE(writeFile(pictures + "/tall.jpg", jpegBytes(striped(1500, 2000), 80)));
        // Has the ending of a photo but plain text inside, so only reading the content can show
        // that it is none.
        ASSERT_TRUE(writeFile(pictures + "/damaged.jpg", "this is no picture"));
        ASSERT_TRUE(writeFile(pictures + "/notes.txt", "nothing to see"));
        ASSERT_EQ(Folders::data(folder + "/data"), "");
        Preferences::reload();
        world.clear();
        Ui::start();
        world.rate(25);
        SceneFile::assetsFolder(ASSETS);
        SceneFile::reports();
        SceneFile::load("screens/picture-picker.xml", world.root());
        SceneFile::load("screens/toast.xml", world.root());
        Object& editors = world.create("editors");
        editors.add<ProfileManager_Script>();
        editors.add<BahasaManager_Script>().setEnabled(false);
        editors.add<KoreoManager_Script>();
        editors.add<StorageManager_Script>().setEnabled(false);
        frames(2);
        // Two frames have passed by now, so problems from loading and from the first updates both
        // stop the test here.
        ASSERT_EQ(SceneFile::reports(), std::vector<std::string>());
    }
    void TearDown() override {
        Webcam::replace(nullptr);
        world.clear();
        fs::remove_all(folder);
    }
    static Bitmap striped(int width, int height) {
        Bitmap picture(width, height);
        // The colour changes after every 40 pixels, counted on across the rows. Neither colour is
        // 0, so a pixel of 0 in a result was cut away and did not come from the picture.
        for (size_t i = 0; i < picture.pixels.size(); ++i) picture.pixels[i] = i / 40 % 2 ? 0xff2040c0 : 0xfff0f0f0;
        return picture;
    }
    // Counts down to exactly 0, so the count must not be negative.
    static void frames(int count) {
        while (count--) world.frame();
    }
    // Delivers one event and runs one frame, so a press and its release are seen in different
    // frames.
    static void pointer(PointerEvent::Kind kind, Vec2 at) {
        Input::send(PointerEvent{kind, 0, at, {}});
        Input::deliver();
        frames(1);
    }
    static void drag(const char* path, Vec2 by) {
        const auto reach = Probe::reach(path);
        // A control that is hidden or covered fails here under its path. The assertion leaves only
        // this helper; the test itself goes on.
        ASSERT_EQ(reach.problem, "") << path;
        pointer(PointerEvent::Down, reach.at);
        // The way is made in two moves, half and whole, before the release at the end point. Ten
        // more frames, 0.4 s at this rate, let popups settle.
        pointer(PointerEvent::Move, reach.at + by * 0.5f);
        pointer(PointerEvent::Move, reach.at + by);
        pointer(PointerEvent::Up, reach.at + by);
        frames(10);
    }
    // A tap is a drag by nothing: both moves stay on the spot where the press began.
    static void tap(const char* path) { drag(path, {}); }
    static ImagePickerManager_Script& picker() { return *ImagePickerManager_Script::instance; }
    /// What an editor has kept under that name.
    static Bitmap kept(const char* name) {
        // An empty path means that nothing usable is kept. The empty bitmap returned then counts
        // as false in the checks.
        const std::string file = StorageManager_Script::FindImage(false, name);
        return file.empty() ? Bitmap() : readImage(file);
    }
};
}   // namespace

TEST_F(Picker, APictureFromTheDiskIsCutAndKept) {
    picker().Klik_Show(THEME_BG);
    frames(10);
    tap("own-picture/gallery");
    EXPECT_TRUE(Probe::find("picture-file/Bola"));
    EXPECT_FALSE(Probe::find("picture-file/notes.txt"));
    tap("picture-file/tall.jpg");
    tap("picture-file/choose");
    tap("picture-part/apply");   // all of it
    EXPECT_FALSE(picker().form->active());
    const Bitmap whole = kept("theme_bg_custom.png");
    // The 1500 by 2000 picture is scaled until its longer side is 1024: 1500 * 1024 / 2000 = 768.
    EXPECT_EQ(whole.width, 768);
    EXPECT_EQ(whole.height, 1024);

    picker().Klik_Show(THEME_LOGO);
    frames(10);
    tap("own-picture/gallery");   // it opens where the last picture was
    tap("picture-file/tall.jpg");
    tap("picture-file/tall.jpg");               // a second tap takes it
    drag("picture-part/corner-4", {0, -220});   // half as high
    tap("picture-part/apply");
    const Bitmap half = kept("theme_logo_custom.png");
    EXPECT_EQ(half.width, 1024);
    // The cut of about 1500 by 1000 is now wider than high, so the width becomes 1024 and the
    // height about 682. The tolerance covers a drag that does not hit the half exactly.
    EXPECT_NEAR(half.height, 1024 * 1000 / 1500, 4);
}

TEST_F(Picker, WhatIsNoUsablePhotoIsRefusedWithAWord) {
    // A few bytes of text that would need about 4 GB if drawn at four bytes a pixel. It is stored
    // under two endings, so that neither the name nor the small file size can let it through.
    const std::string endless = R"(<svg xmlns="http://www.w3.org/2000/svg" width="32000" height="32000"/>)";
    ASSERT_TRUE(writeFile(pictures + "/drawing.svg", endless) && writeFile(pictures + "/drawing.png", endless));
    ASSERT_TRUE(writeFile(pictures + "/huge.png", pngBytes(Bitmap(16385, 1))));
    // Opening a pipe that nobody writes to blocks the reader, so a dialog that simply read it
    // would hang the test.
    ASSERT_EQ(mkfifo((pictures + "/pipe.png").c_str(), 0600), 0);
    picker().Klik_Show(THEME_BG);
    frames(10);
    tap("own-picture/gallery");
    EXPECT_FALSE(Probe::find("picture-file/pipe.png"));
    const int faults = faultsLogged();
    for (const std::string& name :
         {"damaged.jpg"s, "drawing.svg"s, "drawing.png"s, "huge.png"s, "pipe.png"s, std::string(300, 'x')}) {
        // Cleared for each name, or the word about the file before would satisfy the check.
        SplashManager_Script::instance->message.clear();
        // The address is handed over directly, because the pipe is not listed and the long name
        // does not exist, so neither could be tapped.
        PictureDialog::instance->Address(pictures + "/" + name);
        frames(10);
        EXPECT_TRUE(PictureDialog::instance->form->active()) << name;
        EXPECT_NE(SplashManager_Script::instance->message, "") << name;
    }
    // Refusing a file is a normal outcome and must not be logged as a fault.
    EXPECT_EQ(faultsLogged(), faults);
    EXPECT_FALSE(kept("theme_bg_custom.png"));
}

TEST_F(Picker, AClosingPopupTakesNoSecondPress) {
    picker().Klik_Show(THEME_BG);
    frames(10);
    tap("own-picture/gallery");
    tap("picture-file/tall.jpg");
    tap("picture-file/choose");
    // The place is noted while the button can still be reached; after the first press the probe
    // reports a problem instead of a usable point.
    const Vec2 apply = Probe::reach("picture-part/apply").at;
    for (const auto kind : {PointerEvent::Down, PointerEvent::Up}) pointer(kind, apply);
    // Only one frame has run since the release, so the popup is still visible while it closes.
    // This is the moment in which a second press could do harm.
    ASSERT_TRUE(Probe::find("picture-part/apply")->active());
    EXPECT_NE(Probe::reach("picture-part/apply").problem, "");
    // Sent as raw events, since tap() would already fail at its check that the button can be
    // reached.
    for (const auto kind : {PointerEvent::Down, PointerEvent::Up}) pointer(kind, apply);
    frames(10);
    EXPECT_EQ(kept("theme_bg_custom.png").width, 768);
}

TEST_F(Picker, ADownloadThatBrokeOffIsNoPicture) {
    const std::string file = Folders::files() + "/theme_bg_custom.png";
    for (const std::string& whole : {pngBytes(striped(64, 64)), jpegBytes(striped(64, 64), 80)}) {
        ASSERT_TRUE(writeFile(file, whole));
        EXPECT_EQ(StorageManager_Script::FindImage(false, "theme_bg_custom.png"), file);
        // Without its last 20 bytes a PNG lacks its closing chunk and a JPEG its end marker, while
        // the beginning stays intact. Looking at the first bytes alone would not notice.
        ASSERT_TRUE(writeFile(file, whole.substr(0, whole.size() - 20)));
        EXPECT_EQ(StorageManager_Script::FindImage(false, "theme_bg_custom.png"), "");
    }
}

TEST_F(Picker, ACancelledPickLeavesEveryPictureAsItIs) {
    const auto cancelFor = [](TipePickerSource target) {
        picker().Klik_Show(target);
        frames(10);
        tap("own-picture/gallery");
        tap("picture-file/close");
        EXPECT_FALSE(picker().form->active());
    };
    cancelFor(KOREO_DEPAN);
    EXPECT_FALSE(kept("koreo_long_depan_custom.png"));
    // Now there is a picture to lose: the second cancel must leave the one that is 30 wide, where
    // the first had to leave none.
    KoreoManager_Script::instance->SaveLogoDepan(striped(30, 10));
    cancelFor(KOREO_DEPAN);
    EXPECT_EQ(kept("koreo_long_depan_custom.png").width, 30);
    cancelFor(THEME_BG);
    EXPECT_FALSE(kept("theme_bg_custom.png"));
}

TEST_F(Picker, APhotoGoesTheSameWay) {
    picker().Klik_Show(THEME_FRAME);
    EXPECT_FALSE(picker().cameraButton->interactable()) << "this computer has no camera";
    Webcam::replace([] { return striped(640, 480); });
    picker().Klik_Show(THEME_FRAME);
    frames(10);
    tap("own-picture/camera");
    tap("picture-part/apply");
    // 640 is below 1024, and the photo keeps its size: small pictures are not enlarged.
    EXPECT_EQ(kept("theme_frame_custom.png").width, 640);
}

TEST_F(Picker, TheFrameKeepsTheAskedShape) {
    Bitmap cut;
    ImageCropper& cropper = *ImageCropper::instance;
    // Both limits are 1, so the cut must be square. From 800 by 400 that is at most 400 by 400.
    cropper.Show(striped(800, 400), {.oval = true, .autoZoom = true, .minAspect = 1, .maxAspect = 1},
                 [&](const Bitmap&, const Bitmap& result) { cut = result; });
    frames(10);
    // The corner is pulled by unequal amounts, which would give an oblong if the shape were not
    // held.
    drag("picture-part/corner-4", {-100, -300});
    tap("picture-part/apply");
    ASSERT_TRUE(cut);
    EXPECT_NEAR(cut.width, cut.height, 1);
    EXPECT_LT(cut.width, 400);
    EXPECT_EQ(cut.pixels[0], 0u) << "outside the oval";
    // Half of all pixels plus half a row is the middle: at 300 by 300, 45000 + 150 is row 150,
    // column 150.
    EXPECT_NE(cut.pixels[cut.pixels.size() / 2 + size_t(cut.width) / 2], 0u);
}

TEST_F(Picker, KeysAloneCutAPicture) {
    const auto strike = [&](const char* key, int times) {
        // Even turns press the key and odd ones release it, hence two events for each strike.
        for (int i = 0; i < 2 * times; ++i) {
            Input::send(KeyEvent{key, i % 2 == 0});
            Input::deliver();
        }
    };
    Bitmap cut;
    ImageCropper::instance->Show(striped(784, 440), {}, [&](const Bitmap&, const Bitmap& result) { cut = result; });
    frames(10);
    // Five stops are passed, so the sixth Tab lands on the fourth corner. Another control in that
    // order would shift the count.
    strike("Tab", 6);   // past "close", the frame and three corners
    strike("Up", 5);
    strike("Left", 2);
    strike("Tab", 1);
    strike("Return", 1);
    // One strike moves the corner by 12 pixels of the picture: two to the left leave 760 of 784,
    // five upwards leave 380 of 440.
    EXPECT_EQ(cut.width, 784 - 2 * 12);
    EXPECT_EQ(cut.height, 440 - 5 * 12);
}
