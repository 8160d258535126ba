/*
 * Drives the sample scenes by taps, keys, direct calls and passing time, then checks what reached
 * the disk, the log or the scene. The download tests talk to a LoopbackServer within the test,
 * whose handler picks its answer by the request's path, so failures and wrong contents come on
 * demand. Downloads, animations and replays need frames, which Run and RunUntil give them, so the
 * checks on them follow a run of fitting length. Tests that read the log put their own listener in
 * with logTo and put the former one back before going on.
 */
#include <filesystem>
#include <future>
#include <set>

#include "backend/picker/PictureDialog.hpp"
#include "engine/device/folders.hpp"
#include "legacy/samples/AndroidManifest.hpp"
#include "legacy/samples/DeviceGallery.hpp"
#include "legacy/samples/Download.hpp"
#include "legacy/samples/InputTests.hpp"
#include "legacy/samples/MainScript.hpp"
#include "legacy/samples/PictureSamples.hpp"
#include "legacy/samples/ReplayManager.hpp"
#include "legacy/samples/SceneBehaviours.hpp"
#include "tests/engine/LoopbackServer.hpp"
#include "tests/legacy/OldScene.hpp"

TEST(Samples, TheQueueRetriesSurvivesItsCallersAndSavesOnlyPictures) {
    OldScene scene("MainTest");
    const LoopbackServer site([](const std::string& request) -> std::string {
        // Three kinds of answer: a refusal for "/gone", a page of HTML for "/page", and a real
        // picture for the rest.
        if (request.find("/gone") != request.npos) return "404 Not Found\r\nContent-Length: 0\r\n\r\n";
        return page(request.find("/page") != request.npos ? "<html/>" : pngBytes(Bitmap(8, 8)));
    });
    std::string told;
    // Makes callbacks that take whatever they are given and append one letter, so that told keeps
    // both the number and the order of the calls.
    const auto tell = [&](char letter) { return [&told, letter](const auto&...) { told += letter; }; };
    // One try and two retries, each reporting its failure, give "fff"; the "x" of success must
    // never appear.
    Download::Enqueue({site.link + "gone.png", tell('x'), true, 2, tell('f')});
    // The callback throws, yet the queue has to go on to the next jobs and the picture is still
    // saved. Its name loses the query and has %20 decoded: "a b.jpg".
    Download::Async(site.link + "a%20b.jpg?size=2", [](const auto&) { throw std::runtime_error("broken"); }, true);
    // Fetched without an error, so "p" is told, but HTML under a picture's name is not written to
    // disk.
    Download::Async(site.link + "page.png", tell('p'), true);
    // An address ending in a slash leaves no file name, so this picture is fetched and told but
    // not saved.
    Download::Async(site.link + "folder/", tell('n'), true);
    // A second Download must not repeat jobs of the shared queue; further letters in told would
    // show it.
    world.create("second").add<Download>();
    scene.Run(2);
    EXPECT_EQ(told, "fffpn");
    EXPECT_FALSE(Download::IsActive());
    const auto saved = *listFolder(Download::downloadDirectory());
    ASSERT_EQ(saved.size(), 1u);
    EXPECT_EQ(saved[0].name, "a b.jpg");
}

TEST(Samples, JobsOutliveTheSceneAndNeverWriteOutsideTheirFolder) {
    OldScene scene("MainTest");
    const LoopbackServer site([](const std::string& request) -> std::string {
        if (request.find("/gone") != request.npos) return "404 Not Found\r\nContent-Length: 0\r\n\r\n";
        return page(pngBytes(Bitmap(8, 8)));
    });
    // Static, because the failure callback below is a plain function pointer and cannot capture.
    // Hence it is also set to 0 again, in case the test is repeated in one process.
    static int failures;
    failures = 0;
    int fetched = 0;
    world.create("of this scene").add<Download>();
    Download::Async(site.link + "gone.png", {}, +[] { ++failures; });
    // The file name is what follows the last slash of the path, once the query is cut off.
    // "in.png?to=/../out.png" thus gives in.png and "../../up.png" gives up.png. The first three
    // give "..", a hidden name and, decoded, "../out.png", none of which may be written.
    const char* const endings[] = {"a/..", ".hidden.png", "..%2Fout.png", "in.png?to=/../out.png", "../../up.png"};
    for (const char* ending : endings) Download::Async(site.link + ending, [&](const auto&) { ++fetched; }, true);
    // The scene changes before a frame has run, and with it goes the Download made above. The
    // queued jobs must still be done.
    world.loadScene("scenes/legacy/AdViewScene.xml");
    scene.Run(2);
    EXPECT_EQ(failures, 1);
    EXPECT_EQ(fetched, int(std::size(endings)));
    std::set<std::string> pictures;
    // Searches the whole data folder rather than downloads alone, so a picture that got out one
    // level up would be found.
    for (const auto& file : std::filesystem::recursive_directory_iterator(Folders::data()))
        if (file.path().extension() == ".png") pictures.insert(file.path().lexically_relative(Folders::data()));
    EXPECT_EQ(pictures, (std::set<std::string>{"downloads/in.png", "downloads/up.png"}));
}

namespace {
struct TextFetcher : Component {
    // Takes the address by value: the coroutine outlives the full expression that started it, and
    // a reference to the temporary string would dangle after the wait.
    Routine Fetch(std::string address) { answer = co_await Download::Sync(address); }
    std::optional<std::string> answer;
};
}   // namespace

TEST(Samples, ATextIsWaitedForWithoutHoldingItsCaller) {
    OldScene scene("MainTest");
    // Set only after start has returned. If the fetch held its caller, the server would wait for
    // the promise and the caller for the server.
    std::promise<void> callerWentOn;
    // A shared_future can be copied along with the handler, and once the promise is set it lets
    // later requests through at once.
    const LoopbackServer site([mayAnswer = callerWentOn.get_future().share()](const std::string& request) {
        mayAnswer.wait();
        // The good text also contains "error:", so a search for that word regardless of case would
        // wrongly refuse it.
        return page(request.find("/bad") != request.npos ? "An Error: 500" : "no error: all is well");
    });
    auto& fetcher = world.create("fetcher").add<TextFetcher>();
    // The leading :: picks the global type Run; inside a test the bare name finds the member of
    // testing::Test.
    const auto answerOf = [&](const ::Run& fetching) {
        EXPECT_TRUE(scene.RunUntil([&] { return !fetching.running(); }, 5));
        return fetcher.answer;
    };
    const ::Run first = fetcher.start(fetcher.Fetch(site.link + "good"));
    callerWentOn.set_value();
    EXPECT_EQ(answerOf(first), "no error: all is well");
    // answer still holds the first text until Fetch assigns to it, so an empty one shows that this
    // fetch ended and was refused.
    EXPECT_EQ(answerOf(fetcher.start(fetcher.Fetch(site.link + "bad"))), std::nullopt);
    EXPECT_EQ(answerOf(fetcher.start(fetcher.Fetch("no address"))), std::nullopt);
}

TEST(Samples, AFailedCaptureIsGivenUpAndTheOldOneIsNotShared) {
    OldScene scene("gallery");
    const std::string old = pathIn(Folders::files(), "screenshot.png");
    // A picture left from an earlier capture. When the new capture fails, this one must be
    // removed, not shared in its place.
    ASSERT_TRUE(writeFile(old, "yesterday's"));
    int givenUp = 0;
    const auto before = logTo([&](std::string_view line) { givenUp += line.find("nothing to share") != line.npos; });
    scene.Tap("old-gallery/share"), scene.Run(6);
    // The listener refers to the local givenUp, so it has to be taken out before the test ends.
    logTo(before);
    EXPECT_EQ(givenUp, 1);
    EXPECT_FALSE(std::filesystem::exists(old));
}

TEST(Samples, TheDeviceScreenListsPicturesAndOpensItsSamples) {
    OldScene scene("device");
    for (const char* name : {"a.JPG", "b.gif"}) ASSERT_TRUE(writeFile(pathIn(Folders::files(), name), "picture"));
    const auto paths = MainScript::GetAllGalleryImagePaths();
    // Upper case endings count too, and exactly 1 means that the picture is not listed twice.
    EXPECT_EQ(std::ranges::count(paths, "file:///" + Folders::files() + "/a.JPG"), 1);
    EXPECT_EQ(std::ranges::count(paths, "file:///" + Folders::files() + "/b.gif"), 0);

    find<MainScript>("Main Camera")->Klik_Iklan(5), scene.Run(0.1f);
    scene.Tap("old-device/sample-2"), scene.Run(0.1f);
    EXPECT_TRUE(find<AdvertSample>("InterstitialAdScene"));
    scene.Tap("old-advert/back"), scene.Run(0.1f);
    std::string logged;
    const auto before = logTo([&](std::string_view line) { logged += line; });
    scene.Tap("old-device/open");
    logTo(before);
    EXPECT_NE(logged.find("message from java: NewMessage"), logged.npos);
}

TEST(Samples, AManifestIsEditedAndNoEntityIsResolved) {
    OldScene scene("MainTest");
    const std::string path = Folders::data() + "/manifest.xml";
    ASSERT_TRUE(writeFile(Folders::data() + "/secret", "hidden words"));
    // The prefix is "a" instead of the usual "android", so attributes have to be found by their
    // namespace. MAIN and LAUNCHER stand in two separate filters of "Old", which still makes it
    // the starting activity; "Other" has neither and keeps its name. The entity e names the file
    // beside the manifest, whose words must not turn up in the result.
    ASSERT_TRUE(writeFile(path, R"(<!DOCTYPE manifest [<!ENTITY e SYSTEM 'secret'>]>
        <manifest xmlns:a="http://schemas.android.com/apk/res/android"><note>&e;</note>
          <permission a:name="com.korvelo.quarrix.permission.C2D_MESSAGE"><x/></permission>
          <application><activity a:name="Other"/><activity a:name="Old">
            <intent-filter><action a:name="android.intent.action.MAIN"/></intent-filter>
            <intent-filter><category a:name="android.intent.category.LAUNCHER"/></intent-filter>
          </activity></application></manifest>)"));
    AndroidManifest manifest(path);
    manifest.SetStartingActivityName("New");
    manifest.SetMicrophonePermission();
    manifest.RemoveAndroidAttributex();
    const std::string saved = requireFile(manifest.Save());
    // The permission is left bare, having lost both its name and its child.
    for (const char* part : {"<activity a:name=\"New\">", "\"Other\"", "<permission />", "RECORD_AUDIOX"})
        EXPECT_NE(saved.find(part), saved.npos) << part;
    for (const char* part : {"\"Old\"", "hidden words"}) EXPECT_EQ(saved.find(part), saved.npos) << part;
}

TEST(Samples, APickedPictureStaysFiveSecondsAndAlbumsCountOn) {
    OldScene scene("gallery");
    // {0} becomes a running number, so the second save makes "My img 2.png", the one picked below.
    for (int i = 0; i < 2; ++i) ASSERT_TRUE(DeviceGallery::Save(Bitmap(800, 400), "GalleryTest", "My img {0}.png"));
    scene.Tap("old-gallery/open");
    EXPECT_EQ(find<Text>("picture-file/heading")->text(), "Select a PNG image");
    PictureDialog::instance->Address(Folders::data() + "/GalleryTest/My img 2.png");
    // Checks at 4.5 and again at 5.5, on either side of the five seconds.
    scene.Run(4.5f);
    const auto face = find<Object>("face");
    ASSERT_TRUE(face);
    // The picture is 800 by 400, so at a width of 1 its height is 0.5.
    EXPECT_EQ(face->parent()->local().scale, (Vec3{1, 0.5f, 1}));
    EXPECT_TRUE(find<Image>("old-gallery/picked")->shown());
    scene.Run(1);
    EXPECT_FALSE(face || find<Image>("old-gallery/picked")->shown());
}

TEST(Samples, TheReplayShowsWhatWasRecordedAndEndsAtItsButton) {
    OldScene scene("replay");
    const auto runner = find<Replay::ReplayEntity>("runner");
    scene.Run(1.5f);
    const Vec3 halfway = runner->object().position();
    scene.Run(2);
    // Counted before the replay and compared after it, as playing must not record further keys.
    const size_t keys = runner->data.position.x.keyCount();
    EXPECT_GT(distance(runner->object().position(), halfway), 3);
    scene.Tap("old-replay/slide");
    // The slider puts the runner back near its place of 1.5 into the recording, although it has
    // since moved more than 3 away.
    EXPECT_LT(distance(runner->object().position(), halfway), 0.4f);

    // The replay has to reach its end even though an object of the scene is gone.
    destroy(find<Object>("Ball"));
    scene.Tap("old-replay/play"), scene.Run(2);
    EXPECT_EQ(find<Text>("old-replay/time")->text(), "00:03 / 00:03");
    EXPECT_FALSE(Replay::ReplayManager::Singleton->isPlaying);
    scene.Tap("old-replay/again");
    EXPECT_TRUE(Replay::ReplayManager::Singleton->isPlaying);
    EXPECT_EQ(runner->data.position.x.keyCount(), keys);

    Replay::TimelinedQuaternion turns;
    // From 170 to -170 degrees the short way is 20, through 180. Blending the angles or the raw
    // components would end up at 0 instead.
    turns.Add(0, turnAbout({0, 1, 0}, 170)), turns.Add(1, turnAbout({0, 1, 0}, -170));
    EXPECT_NEAR(angleBetween(turns.Get(0.5f), turnAbout({0, 1, 0}, 180)), 0, 0.1);
}

TEST(Samples, DraggedThingsStayInTheirFrame) {
    OldScene scene("behaviours");
    scene.Point(PointerEvent::Down, {210, 540}), scene.Point(PointerEvent::Move, {900, 530});
    scene.Point(PointerEvent::Up, {900, 530});
    // The pointer goes 690 to the right and 10 up. The height follows, while x stops at 97.5, the
    // frame's limit.
    EXPECT_LT(distance(find<Object>("dragged")->local().position, {97.5f, 10, 0}), 0.01f);

    scene.Point(PointerEvent::Down, {1050, 220});
    for (const float x : {1070.f, 1090.f}) scene.Point(PointerEvent::Move, {x, 220});
    scene.Point(PointerEvent::Up, {1090, 220});
    // Four events at three different positions make three entries; the release repeats the last
    // position and adds none.
    EXPECT_EQ(find<PlaneDetector>("plane")->listDragging.size(), 3u);

    scene.Tap("old-behaviours/copy");
    EXPECT_EQ(find<FlatSprite>("flag-2")->material, find<FlatMaterial>("design"));
}

TEST(Samples, AClickColoursALampAndTheSlidersTheShirt) {
    OldScene scene("behaviours");
    const auto lamp = find<FlatLamp>("lamp");
    const auto shirt = find<FlatSprite>("tinted");
    const Colour before = lamp->color;
    scene.Tap(FlatCamera::filming()->toScreen(xy(lamp->object().position())));
    EXPECT_NE(lamp->color.g, before.g);
    scene.Tap("old-behaviours/red");
    // The tap lands about the middle of the red slider; green must keep its full value.
    EXPECT_NEAR(shirt->ink.r, 0.5f, 0.05f);
    EXPECT_EQ(shirt->ink.g, 1);
}

TEST(Samples, ACutPartFitsItsHolderAndCancellingHidesIt) {
    OldScene scene("cropper");
    ImageCropperDemo& sample = *find<ImageCropperDemo>("sample");
    sample.ShowCropped(Bitmap(300, 600)), scene.Run(0.1f);
    const Corners corners = sample.croppedImageHolder->cornersOnScreen();
    // 300 by 600 is shrunk by 2/3 both ways, so its shape is kept, while the text gives the size
    // before shrinking.
    EXPECT_EQ(corners.bottomRight - corners.topLeft, (Vec2{200, 400}));
    EXPECT_EQ(sample.croppedImageSize->text(), "Image size: 300, 600");
    EXPECT_FALSE(sample.originalImageWrapper->active());
    // An empty picture stands for a cancelled crop.
    sample.ShowCropped({});
    EXPECT_FALSE(sample.croppedImageHolder->shown() || sample.croppedImageSize->shown());
}

TEST(Samples, KeysBounceTheCubesAndSlideTheCamera) {
    OldScene scene("cubes");
    const auto heightOf = [](const char* name) { return find<Object>(name)->position().y; };
    // Neither key is released, so Right is held for the whole 8.4 and the camera comes to rest at
    // exactly 33.
    Input::send(KeyEvent{"Up", true}), Input::send(KeyEvent{"Right", true});
    scene.Run(0.4f);
    for (const char* cube : {"by-clip", "by-blend", "by-trigger"}) EXPECT_GT(heightOf(cube), 1.5f) << cube;
    scene.Run(8);
    EXPECT_FLOAT_EQ(heightOf("by-trigger"), 0.5f);
    EXPECT_GT(heightOf("by-push"), 0.5f);
    EXPECT_EQ(find<Object>("dolly")->position().x, 33);
}

TEST(Samples, RootsComeAndGoWhileTheShipTurnsBack) {
    OldScene scene("motions");
    const auto root = find<Object>("root-1");
    EXPECT_EQ(find<Object>("detached")->parent(), &world.root());
    EXPECT_EQ(find<Object>("moved-up")->parent()->name(), "holder");
    scene.Run(1.8f);
    EXPECT_FALSE(root->active());
    // At 6.3 the root is back but its first child has almost shrunk away; by 6.7 the root is off
    // again.
    scene.Run(4.5f);
    EXPECT_TRUE(root->active());
    EXPECT_LT(root->children().front()->local().scale.y, 0.2f);
    EXPECT_LT(find<Object>("ship")->forward().x, -0.99f);
    scene.Run(0.4f);
    EXPECT_FALSE(root->active());
}
