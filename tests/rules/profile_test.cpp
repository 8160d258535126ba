/*
 * Runs the profile form against a test backend that can be taken offline, slowed down or made to
 * fail, and compares three places: what the player is told, what the store on the device holds and
 * what the backend holds. A nickname is reserved under "username" with the install it belongs to,
 * while the profile itself lies under "akun". Much of this concerns the time between a save and
 * its answer, so the waits and delays in a test belong together. The last tests follow photos and
 * avatars through the same form.
 */
#include <gtest/gtest.h>

#include "backend/client/FirebaseManagement.hpp"
#include "backend/files/StorageManager_Script.hpp"
#include "backend/picker/ImageCropper.hpp"
#include "community/profiles/ProfileManager_Script.hpp"
#include "config/BahasaManager_Script.hpp"
#include "core/GlobalClass.hpp"
#include "core/SplashManager_Script.hpp"
#include "engine/base/files.hpp"
#include "engine/device/preferences.hpp"
#include "engine/device/webcam.hpp"
#include "engine/scene/loader.hpp"
#include "engine/ui/ui.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "tests/engine/PlayersFolder.hpp"
#include "tests/rules/backend_bench.hpp"

namespace {
/// Somebody before the profile form, with a store and a backend of his own.
struct Profile : PlayersFolder {
    void SetUp() override {
        Clock::startAt(1767582000000, 7 * 60);
        world.clear();
        world.rate(25);
        SceneFile::assetsFolder(ASSETS);
        Ui::start();
        // These flags are static and outlive the world, so they must be reset before the services
        // are created anew.
        GlobalClass::ready = InGameState_Script::initDone = false;
        Object& services = world.create("services");
        services.add<GlobalClass>();
        services.add<InGameState_Script>();
        services.add<StorageManager_Script>();
        services.add<FirebaseManagement>();
        SceneFile::load("scenes/sound.xml", world.root());
        for (const char* screen : {"toast", "language-chooser", "home", "profile", "picture-picker"})
            SceneFile::load(text("screens/", screen, ".xml"), world.root());
        BahasaManager_Script::instance->LoadDictionaryDefault("lang_english.txt");
        ::frames(10);
        profile().Edit();
        profile().isOnAvatarMode = true;   // has a picture
    }
    void TearDown() override {
        Webcam::replace(nullptr);
        // The backend is shared by the tests. A connection left cut or slow would spoil the next
        // one.
        backend.online(true);
        backend.delays(0, 0);
        world.clear();
        backend.close();
        Preferences::reload();
    }
    static ProfileManager_Script& profile() { return *ProfileManager_Script::instance; }
    static GlobalClass& store() { return *GlobalClass::instance; }
    static std::string nickname() { return store().getProfileNickname().value_or(""); }
    static std::string me() { return store().getHashAplikasi(); }
    static std::string owner(const char* name) {
        // A name without an owner reads as empty text, which is how the tests recognise a free
        // name.
        return answer(backend.read(Path("username", name, "hash_id")))->text();
    }
    static Value account(const std::string& install) {
        // Read with the tool's rights, so the result does not depend on what the player may see.
        return *answer(asTool([&] { return backend.read(Path("akun", install)); }));
    }
    static void belongsTo(const char* name, const std::string& install) {
        // Written with the tool's rights, because the backend can refuse a player such an entry.
        ASSERT_TRUE(
            answer(asTool([&] { return backend.update({{Path("username", name, "hash_id"), install}}); })).ok());
    }
    /// Fills in the form and saves it. Returns what the player is told.
    static std::string save(std::string_view name, std::string_view city = "Bandung") {
        // Cleared first, so the returned text comes from this save and not from an earlier one.
        SplashManager_Script::instance->message.clear();
        profile().inputNickname->text(name);
        profile().inputAsal->text(city);
        profile().Klik_Save();
        // 20 frames are 0.8 s. If the backend is slower, the returned text is only the word shown
        // while waiting.
        frames(20);
        return SplashManager_Script::instance->message;
    }
    // One frame more than the time needs, so that a limit of exactly this length has passed: 1 s
    // gives 26 frames.
    static void seconds(float s) { frames(int(s * 25) + 1); }
    static void takeBack(const char* name, const char* id) {
        profile().Klik_ExistingUsernameForm_Open();
        profile().existingUsernameInputText->text(name);
        profile().existingHashIdInputText->text(id);
        profile().Klik_ValidateAndUseExisting();
        seconds(1);
    }
};
constexpr const char *kCreated = "Profile created successfully.", *kUpdated = "Profile updated successfully.";
}   // namespace

TEST_F(Profile, ANicknameIsCleanedAndMeasuredBeforeAndAfter) {
    // The answer to a name of two letters is the measure for the list below: each of those must be
    // refused in the same words, including the one with 16 characters.
    const std::string tooShort = save("bo");
    ASSERT_NE(tooShort, "");
    // Some of these look shorter than they are: zero-width spaces and Hangul fillers show nothing,
    // and the "bo" with a joiner and a variation selector has four code points but two visible
    // letters.
    for (const char* refused : {"", "...", "......", "a......b", "sixteen_letters_", "\u200B\u200B\u200B\u200B",
                                "\u3164\u3164\u3164", "bo\u200D\uFE0F", "###"})
        EXPECT_EQ(save(refused), tooShort) << refused;
    EXPECT_EQ(nickname(), "");
    // A refusal must come before anything is reserved, so the backend knows no nickname at all
    // yet.
    EXPECT_EQ(answer(asTool([] { return backend.list(Path("username")); }))->size(), 0u);
    for (const char* refused : {"Bo", "...", "......"}) {
        EXPECT_NE(save("budi", refused), kCreated) << refused;
        EXPECT_EQ(nickname(), "") << refused;
    }
    // The outer spaces and the zero-width space vanish, capitals become small, the dot with its
    // no-break space becomes one underscore and the space with "#" another: "bu_di_1".
    EXPECT_EQ(save("  Bu.\u00A0Di\u200B #1 "), kCreated);
    EXPECT_EQ(nickname(), "bu_di_1");
    EXPECT_EQ(owner("bu_di_1"), me());
    // Neither bytes nor code points alone decide: the third name has 18 code points and passes,
    // though 16 plain letters were refused above. The joiners inside the family signs must
    // survive, since the name has to come back unchanged.
    for (const char* shortToReaders :
         {"गीता", "राम", "नमस्तेनमस्तेनमस्ते", "👨\u200D👩\u200D👧👨\u200D👩\u200D👧👨\u200D👩\u200D👧"}) {
        EXPECT_EQ(save(shortToReaders), kUpdated) << shortToReaders;
        EXPECT_EQ(nickname(), shortToReaders);
    }
}

TEST_F(Profile, NobodyGetsTheNicknameOfAnother) {
    belongsTo("budi", "abc_def_12345");
    // Invisible characters must not make a second "budi" that readers cannot tell from the first.
    for (const char* same : {"budi", "budi\u200B", "bu\u200Ddi"}) EXPECT_NE(save(same), kCreated) << same;
    EXPECT_EQ(nickname(), "");
    EXPECT_FALSE(account(me())["username"].exists());

    belongsTo("sari", me());   // the answer to an earlier save was lost
    // The name already carries this install, so it counts as the player's own. It is still a
    // creation, because the device knows no nickname yet.
    EXPECT_EQ(save("sari"), kCreated);
    EXPECT_EQ(account(me())["username"].text(), "sari");

    EXPECT_NE(save("budi"), kUpdated) << "nor by editing";
    // A refused rename leaves the former name in use, on the device as well.
    EXPECT_EQ(nickname(), "sari");
    EXPECT_EQ(owner("budi"), "abc_def_12345");
    EXPECT_EQ(save("dewi", "Medan"), kUpdated);
    EXPECT_EQ(owner("dewi"), me());
    EXPECT_EQ(account(me())["asal"].text(), "Medan");
    EXPECT_EQ(owner("sari"), "") << "the name before is free again";
}

TEST_F(Profile, ARenameWithoutAConnectionFreesTheOldNicknameWhenItIsSent) {
    ASSERT_EQ(save("budi"), kCreated);
    backend.online(false);
    seconds(1);
    save("sari");
    // Two renames happen offline. The backend only knows "budi", so that is the name to be freed,
    // not "sari" which came in between.
    save("dewi");
    ASSERT_EQ(store().getMustRetrySaveToServer(), 1);
    backend.online(true);
    // Long enough to take in the next attempt to send.
    seconds(37);
    EXPECT_EQ(owner("dewi"), me());
    EXPECT_EQ(owner("budi"), "");
}

TEST_F(Profile, AModeratorsNicknameNeedsTheBackendsWord) {
    EXPECT_NE(save("qorvin_admin_1"), kCreated);
    // The same attempt past the form: the backend itself must refuse both the name and a player
    // who makes himself a moderator.
    EXPECT_FALSE(answer(backend.update({{Path("username", "qorvin_admin_1", "hash_id"), me()}})).ok());
    EXPECT_FALSE(answer(backend.update({{Path("moderator", me()), 1}})).ok());
    answer(asTool([] { return backend.update({{Path("moderator", me()), 1}}); }));
    // With the right granted the same name goes through. The city shows that dots are accepted
    // after letters, while dots alone were refused as a city.
    EXPECT_EQ(save("qorvin_admin_1", "Jl..."), kCreated);
}

TEST_F(Profile, ASaveThatTheBackendFailsChangesNothing) {
    backend.failNext(1);
    const std::string problem = save("budi");
    EXPECT_NE(problem, "");
    // It is not enough that some message appears: it must not announce a success.
    EXPECT_NE(problem, kCreated);
    EXPECT_EQ(nickname(), "");
}

TEST_F(Profile, OnABadLineTheFirstPressSavesAndNobodyWaitsForEver) {
    backend.delays(2000, 2000);
    EXPECT_EQ(save("budi"), "Just a moment...") << "a sign at once";
    // Pressing again while the answer is awaited must neither start over nor put off the first
    // save.
    for (int presses = 0; presses < 4; ++presses) profile().Klik_Save(), seconds(1);
    EXPECT_EQ(nickname(), "budi");

    backend.delays(20'000, 20'000);
    save("sari");
    // Shorter than the delay of 20 s: the form stops waiting and keeps the name on the device
    // before the backend has answered.
    seconds(15);
    EXPECT_EQ(nickname(), "sari");
    EXPECT_NE(SplashManager_Script::instance->message.find("sari"), std::string::npos) << "what becomes of the name";
    backend.delays(0, 0);
    // The line is fast again and the pending name is sent without another press, which also frees
    // "budi".
    seconds(60);
    EXPECT_EQ(owner("sari"), me());
    EXPECT_EQ(owner("budi"), "");

    // A save that arrives although its answer is lost, and then another name.
    backend.delays(8000, 8000);
    save("dewi");
    seconds(17);
    backend.delays(0, 0);
    // The backend already has "dewi" here. The next save therefore has to free this name too, not
    // only the last one that was confirmed.
    ASSERT_EQ(owner("dewi"), me());
    EXPECT_EQ(save("tono"), kUpdated);
    for (const char* left : {"sari", "dewi"}) EXPECT_EQ(owner(left), "") << left << " is free for others";
}

TEST_F(Profile, ANameChosenWhileAnEarlierOneIsStillBeingSentStays) {
    backend.online(false);
    frames(10);
    // Saved offline, so "budi" is only waiting to be sent.
    save("budi");
    // With 15 s of delay the attempt for "budi" is still open when "sari" is saved. Its late
    // answer must not bring the old name back.
    backend.delays(15000, 15000);
    backend.online(true);
    seconds(36);   // the next try is under way
    save("sari");
    seconds(60);
    backend.delays(0, 0);
    // Time for a further attempt on a fast line, so the checks see the settled state.
    seconds(40);
    EXPECT_EQ(nickname(), "sari");
    EXPECT_EQ(owner("sari"), me());
    EXPECT_EQ(owner("budi"), "") << "free for others";
    // Nothing may be left waiting, or "budi" could be sent once more.
    EXPECT_EQ(store().getMustRetrySaveToServer(), 0);
}

TEST_F(Profile, NoNameIsLostThatIsSavedAtAnyMomentWhileAnEarlierOneIsSent) {
    for (int moment = 0; moment < 10; ++moment) {
        // Each round has names of its own, so a reservation left from an earlier round cannot pass
        // for this one.
        const std::string earlier = text("budi", moment), latest = text("sari", moment);
        backend.online(false);
        frames(10);
        save(earlier);
        backend.delays(3000, 3000);
        backend.online(true);
        // The second save falls 33 to 42 s after the connection returns, one second later in each
        // round. That sweeps over the time around the attempt, whose answer takes 3 s.
        seconds(33 + float(moment));
        save(latest);
        seconds(45);
        backend.delays(0, 0);
        seconds(40);
        // An assertion, not an expectation: later rounds build on this state, so the first bad
        // moment ends the test.
        ASSERT_EQ(nickname(), latest);
        ASSERT_EQ(owner(latest.c_str()), me()) << latest;
        ASSERT_EQ(owner(earlier.c_str()), "") << earlier;
    }
}

TEST_F(Profile, ANameThatACloudSaveBringsBackWhileAnotherIsSentStays) {
    backend.online(false);
    frames(10);
    save("budi");
    backend.delays(5000, 5000);
    backend.online(true);
    seconds(37);                          // the try is under way
    // Goes past the form, so no save is pressed for "dewi". It must still be reserved, and the
    // answer for "budi" must not replace it.
    store().setProfileNickname("dewi");   // as the cloud save does
    seconds(60);
    backend.delays(0, 0);
    seconds(40);
    EXPECT_EQ(nickname(), "dewi");
    EXPECT_EQ(owner("dewi"), me());
    EXPECT_EQ(owner("budi"), "");
}

TEST_F(Profile, AProfileMadeOfflineIsSentLaterUnderANameThatIsFree) {
    // Somebody else has the name, but without a connection the form cannot know this and accepts
    // it for now.
    belongsTo("budi", "abc_def_12345");
    profile().Klik_Select_Ddl_Gender(1);
    backend.online(false);
    save("budi");
    EXPECT_EQ(nickname(), "budi");
    EXPECT_EQ(store().getMustRetrySaveToServer(), 1);
    // Empties the form's own choice, so the gender that reaches the backend below must come from
    // what was stored.
    profile().indexGender = -1;   // as after a restart
    seconds(36);
    EXPECT_EQ(store().getMustRetrySaveToServer(), 1) << "still no connection";

    backend.online(true);
    InGameState_Script::instance->OnGameMode = true;
    // Far longer than the wait between attempts, so it is the match that holds the sending back
    // and not the time.
    seconds(60);
    EXPECT_EQ(store().getMustRetrySaveToServer(), 1) << "not in a match";
    InGameState_Script::instance->OnGameMode = false;
    // No new waiting time begins after the match: 0.4 s are enough.
    frames(10);
    EXPECT_EQ(store().getMustRetrySaveToServer(), 0);
    // The wanted name is kept as the beginning and gets an ending that makes it free.
    EXPECT_TRUE(nickname().starts_with("budi_")) << nickname();
    EXPECT_NE(SplashManager_Script::instance->message.find(nickname()), std::string::npos) << "he is told";
    EXPECT_EQ(owner(nickname().c_str()), me());
    EXPECT_EQ(owner("budi"), "abc_def_12345");
    EXPECT_EQ(account(me())["gender"].whole(), 1);
    // The name made here must also satisfy the form's own rules, or the player could not save his
    // profile again.
    EXPECT_EQ(save(nickname()), kUpdated) << "the form takes it";
}

TEST_F(Profile, ACityThatTheBackendHasRefusedIsSentAgain) {
    save("budi");
    backend.failNext(50);
    // The nickname stays the same, so nothing needs to be reserved and the change counts at once,
    // although the backend refuses it.
    EXPECT_EQ(save("budi", "Medan"), kUpdated);
    // Takes away the failures that are left over, so the next attempt can succeed.
    backend.failNext(0);
    seconds(6);
    EXPECT_EQ(account(me())["asal"].text(), "Medan");
}

TEST_F(Profile, ANicknameComesBackWithTheLastFiveCharactersOfItsInstall) {
    const std::string before = me();
    belongsTo("budi", "abc_def_12345");
    answer(asTool([] {
        return backend.update(
            {{Path("akun", "abc_def_12345"),
              Value::Map{{"username", "budi"},
                         {"asal", "Medan"},
                         {"gender", "0"},
                         {"useAvatar", true},
                         {"avatar", "avatar_kopi.jpg"}}}});
    }));
    // In turn: one character too few, wrong characters, a name without an owner, and a blank. None
    // of them may change the install.
    for (const auto& [name, id] : {std::pair{"budi", "2345"}, {"budi", "54321"}, {"nobody", "12345"}, {"budi", " "}}) {
        takeBack(name, id);
        EXPECT_NE(profile().validateExistingUserMessageText->text(), "");
        EXPECT_EQ(me(), before) << name << id;
    }
    // The name is cleaned as in the form: the space goes and the capital becomes small. "12345" is
    // the end of "abc_def_12345".
    takeBack(" Budi", "12345");
    // The device takes on the identity of the found install, not just its name.
    EXPECT_EQ(me(), "abc_def_12345");
    EXPECT_EQ(text(nickname(), store().getProfileAsal().value(), store().getProfileGender()), "budiMedan0");
    EXPECT_EQ(profile().GetUseAvatarName(), "avatar_kopi.jpg");
    EXPECT_FALSE(profile().formProfile->active());
}

TEST_F(Profile, ANicknameThatIsTakenBackWhileANewOneIsSavedStays) {
    belongsTo("budi", "abc_def_12345");
    backend.delays(6000, 6000);
    // This save is still open when the old profile is taken back, since the answer takes 6 s and
    // save() runs for less than one.
    save("sari");
    takeBack("budi", "12345");
    seconds(30);
    EXPECT_EQ(nickname(), "budi");
    // The late answer for "sari" belongs to the former install and must not touch the one that was
    // taken back.
    EXPECT_EQ(me(), "abc_def_12345");
    EXPECT_TRUE(profile().BtnSave->interactable()) << "the form can be filled in again";
}

TEST_F(Profile, OnlyAPhotoThatHasArrivedCounts) {
    Webcam::replace([] { return Bitmap(640, 480); });
    // Goes through the whole way of the form, from camera and zoom over turning to the cropper,
    // where Apply hands the result back.
    const auto takePhoto = [] {
        profile().Klik_Upload();
        profile().Klik_Upload_From_Camera();
        frames(20);
        profile().Upload_ZoomOut();
        profile().Klik_Rotate();
        profile().Klik_Crop();
        ASSERT_TRUE(ImageCropper::instance->IsOpen());
        ImageCropper::instance->Apply();
    };
    // The upload of the first photo fails, so the profile must not count as having one.
    backend.failNext(1);
    takePhoto();
    frames(20);
    EXPECT_EQ(profile().GetInfoUploadPictureDone(), 0);
    EXPECT_FALSE(profile().profileImageValidated) << "the form asks again";

    takePhoto();
    frames(20);
    EXPECT_EQ(profile().GetInfoUploadPictureDone(), 1);
    const std::string cloud = text("profile/", me(), "/");
    EXPECT_EQ(store().getProfileFoto(), cloud + "thumb100_PP.jpg");
    // The small picture is also kept on the device under its cloud name, so it can be found there
    // without a download.
    EXPECT_NE(StorageManager_Script::FindImage(false, cloud + "thumb100_PP.jpg"), "");
    // Asks the backend itself, for at most 1 MiB, so a copy on the device cannot pretend that the
    // file is there.
    const auto isThere = [&](const char* file) { return answer(backend.fileBytes(cloud + file, 1 << 20)).ok(); };
    EXPECT_TRUE(isThere("PP.jpg"));
    seconds(16);
    // The large photo is removed after a while and the small one stays, so the profile may refer
    // only to the latter.
    EXPECT_FALSE(isThere("PP.jpg"));
    EXPECT_TRUE(isThere("thumb100_PP.jpg"));

    // Boards show the player's newest photo, and an avatar that is chosen after it.
    const std::string onBoards = Folders::files() + "/" + StorageManager_Script::CacheName(cloud + "thumb50_PP.jpg");
    // Text in place of a picture: if the file can be read as an image later, the new photo has
    // replaced it.
    ASSERT_TRUE(writeFile(onBoards, "an earlier one"));
    takePhoto();
    frames(20);
    EXPECT_TRUE(readImage(onBoards));
    profile().Klik_Upload();
    profile().Klik_Upload_From_Avatar();
    profile().ShowAvatar_At(7);
    profile().Klik_Crop();
    frames(5);
    // Choosing an avatar takes back the mark that a photo has been uploaded.
    EXPECT_EQ(profile().GetInfoUploadPictureDone(), 0);
    EXPECT_TRUE(account(me())["useAvatar"].whole());
    EXPECT_EQ(store().getDataInt(ProfileKeys::TABLE_PROFILE_UPLOAD, 0), 0) << "no screen loads the photo again";

    // Also while the photo is still on its way.
    backend.delays(1000, 1000);
    takePhoto();
    // 0.8 s, less than the delay of 1 s, so the photo is still under way when the avatar is
    // chosen.
    frames(20);
    ASSERT_EQ(profile().GetInfoUploadPictureDone(), 0);
    profile().Klik_Upload();
    profile().Klik_Upload_From_Avatar();
    profile().ShowAvatar_At(8);
    profile().Klik_Crop();
    // The photo arrives during this time. The later choice has to win, and the profile must not
    // point to a photo.
    seconds(5);
    backend.delays(0, 0);
    EXPECT_EQ(profile().GetInfoUploadPictureDone(), 0);
    EXPECT_TRUE(account(me())["useAvatar"].whole());
    EXPECT_EQ(account(me())["avatar"].text(), profile().GetUseAvatarName());
    EXPECT_EQ(store().getProfileFoto().value_or(""), "");
    seconds(16);
    // The large photo is cleared away even though the profile did not take it up.
    EXPECT_FALSE(isThere("PP.jpg"));
}

TEST_F(Profile, AvatarsGoRoundAndCancellingBringsTheOldOneBack) {
    EXPECT_EQ(profile().getAvatarFileName(0), "avatar_man_6.jpg");
    // 55 is the last place: from 0 one step back leads there, and one step on leads to 0 again.
    EXPECT_EQ(profile().getAvatarFileName(55), "avatar_some_17.jpg");
    profile().Klik_Upload();
    profile().Klik_Upload_From_Avatar();
    profile().ShowAvatar_Prev();
    EXPECT_EQ(profile().selectedIndexAvatar, 55);
    profile().ShowAvatar_Next();
    EXPECT_EQ(profile().selectedIndexAvatar, 0);
    profile().ShowAvatar_At(7);
    profile().Klik_Upload_Cancel();
    // Cancelling returns to 0, the avatar that was selected before number 7 was looked at.
    EXPECT_EQ(profile().selectedIndexAvatar, 0);
}
