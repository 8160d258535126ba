// Stadium options, choreography, spooks, goal texts, the banner and the backend's boards, in the running game.
#include <gtest/gtest.h>

#include <filesystem>
#include <thread>

#include "backend/client/FirebaseManagement.hpp"
#include "backend/server/backend.hpp"
#include "content/BundleTeam.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "cosmetics/BannerFieldManager_Script.hpp"
#include "cosmetics/BubbleCollection_Script.hpp"
#include "cosmetics/GolTextureManager_Script.hpp"
#include "cosmetics/KoreoManager_Script.hpp"
#include "cosmetics/StadiumManager_Script.hpp"
#include "engine/animation/animator.hpp"
#include "engine/base/bitmap.hpp"
#include "engine/device/folders.hpp"
#include "engine/physics/physics.hpp"
#include "engine/render/effect.hpp"
#include "engine/render/lens.hpp"
#include "engine/render/surface.hpp"
#include "engine/ui/picture.hpp"
#include "engine/ui/widgets.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"
#include "match/presentation/CameraManager_Script.hpp"
#include "modes/InGameExtended.hpp"
#include "monetisation/RewardManager_Script.hpp"
#include "scenery/stadium/crowd_mood.hpp"
#include "scenery/stadium/quality.hpp"
#include "tests/matches/Costs.hpp"
#include "tests/matches/Hands.hpp"
#include "tests/matches/MatchBench.hpp"

namespace {

// Changes the looks of the stadium during a running match and checks what the player sees, pays
// and keeps in the store. SetUp brings each test to the kick-off. From there a test opens panels
// with Edit and Press, or makes goals happen with Shoot and Score, and lets the bench run so that
// the game can react. The match, the stadium, the choreography and the goal texts are shared
// instances that the helpers hand out. What costs coins needs SetCoins first, because the balance
// is compared exactly.
class OwnStadium : public testing::Test {
protected:
    OwnStadium() = default;
    // Lets a subclass choose how its bench runs; the fixture with a window uses it.
    explicit OwnStadium(const Options& options) : bench("idle", options) {}
    void SetUp() override { bench.KickOff(); }
    void TearDown() override { EXPECT_EQ(faultsLogged(), 0); }

    static InGameState_Script& game() { return *InGameState_Script::instance; }
    static StadiumManager_Script& stadium() { return *StadiumManager_Script::instance; }
    static KoreoManager_Script& koreo() { return *KoreoManager_Script::instance; }
    static GolTextureManager_Script& texts() { return *GolTextureManager_Script::instance; }
    // The names over the players are hidden while the player looks at the stadium or a
    // choreography, and have to come back afterwards.
    static bool AreLabelsShown() { return InGameExtended::instance->playerNameParentObject->active(); }
    static void SetCoins(int coins) { store().AddCoin(coins - store().GetCoin()); }
    static std::string OwnFile(std::string_view name) { return text(Folders::files(), "/", name); }
    // Tries each button again until it can be tapped, for up to 45 seconds, so that panels have
    // time to open. A button, once tapped, is remembered and not tapped again if the condition is
    // asked once more.
    void Press(std::initializer_list<std::string_view> buttons) {
        for (const auto button : buttons) {
            bool tapped = false;
            ASSERT_TRUE(bench.RunUntil([&] { return tapped = tapped || Hands::Tap(button); }, 45)) << button;
            bench.Run(0.5f);
        }
    }
    void Edit(std::string_view button) {
        game().Click_GameMenu_Open();
        Press({"game-menu/tab-1", button});
    }
    // The last touch is given to one of our players before the ball moves, so that a goal has a
    // scorer. The ball is freed before it is placed, and its speed comes last.
    static void Shoot(Vec3 from, Vec3 speed) {
        Sphere& ball = *game().sphere;
        game().SetLastTouched(game().playersScript[9]->object());
        ball.Free();
        ball.object().place(from);
        ball.rgBody->velocity(speed);
    }
    // Puts the ball close before the goal at the positive end of z and sends it in at 25 a second,
    // so two seconds are ample.
    void Score() {
        Shoot({-3.3f, 2.2f, 53}, {0, 0, 25});
        ASSERT_TRUE(bench.RunUntil(InGameState::GOAL, 2));
    }

    MatchBench bench;
};

TEST_F(OwnStadium, ModelsOpenByCoinsOrVideoAndApplyingKeepsTheMatch) {
    store().saveData(GlobalClass::COUNTRY, "DE");
    // A score that a restarted match would lose: finding the 2 again at the end shows that
    // applying a stadium went on with the same match.
    game().score_kita = 2;
    SetCoins(15000);
    Edit("edit-stadium");
    Press({"stadium-options/chosen", "model-4"});
    EXPECT_EQ(
        stadium().pupupWarningMessageText->text(), "Cool Stadium opens on day 4 of play. Can't wait? Buy it now!");
    Press({"locked/buy"});
    // Model 4 costs exactly the 15000 coins and may take the last one, unlike the charge for
    // applying, which needs one coin more.
    EXPECT_EQ(store().GetCoin(), 0);
    EXPECT_EQ(store().getData("TABLE_PURCHASE_STADIUM", ""), "4");
    EXPECT_EQ(stadium().selectedStadium, 1) << "buying does not choose";

    Press({"model-3", "locked/watch", "reward/ok"});
    // Another model is marked and the end of the same video reported again. The reward is used up,
    // so model 2 must stay locked.
    stadium().selectedStadiumForPurchase = 2;
    RewardManager_Script::instance->Klik_Finished_Video_Ads();
    EXPECT_EQ(stadium().mapStadiumUnlockViaRewards, std::set{3}) << "one video opens one model";
    Press({"model-3", "models/done"});
    SetCoins(50);
    Press({"stadium-options/light", "stadium-options/apply", "charge/yes"});
    EXPECT_EQ(stadium().GetPilihanStadium(), 1) << "exactly the charge is not enough";
    // The charge is 50 coins and the wallet has to hold more than that: 50 were refused above, and
    // 51 leave 1.
    SetCoins(51);
    Press({"stadium-options/apply", "charge/yes"});
    EXPECT_EQ(store().GetCoin(), 1);
    EXPECT_EQ(stadium().stadiume, "StadiumOptions_Olmeck");
    EXPECT_EQ(stadium().GetPilihanNuansa(), 1);

    // Ticks the model that was bought and looks at it without applying it. The look hides the
    // form's panels and the names, and stop brings the form back.
    Press({"edit-stadium", "stadium-options/chosen", "model-4", "models/done", "stadium-options/billboards",
           "stadium-options/look"});
    EXPECT_FALSE(stadium().popupBalihoOnLapangan->active());
    EXPECT_FALSE(AreLabelsShown());
    Press({"stadium-options/stop"});
    EXPECT_FALSE(stadium().frameBayarOnApply->shown()) << "what was bought is free";
    // The form is closed without apply, so the stadium that was paid for before has to remain,
    // along with the match and its score.
    Press({"stadium-options/form/close", "game-menu/resume"});
    EXPECT_EQ(stadium().stadiume, "StadiumOptions_Olmeck");
    EXPECT_EQ(game().state, InGameState::PLAYING);
    EXPECT_EQ(game().score_kita, 2);
    EXPECT_TRUE(AreLabelsShown());
}

TEST_F(OwnStadium, OfferedAtTheStartItLeadsOnToThePanelBeforeTheMatch) {
    // Both ways out of the form have to lead on to the panel before the match; otherwise the
    // player would be stuck at the start.
    for (const char* button : {"form/close", "apply"}) {
        SetCoins(100);
        stadium().selectedStadium = 1;
        stadium().Klik_Open_On_StartUp();
        EXPECT_FALSE(stadium().frameBayarOnApply->shown());
        Press({text("stadium-options/", button)});
        EXPECT_TRUE(game().popupTraining->active()) << button;
        EXPECT_EQ(store().GetCoin(), 100) << "nobody has asked for the form";
    }
}

TEST_F(OwnStadium, TheNextMatchHasTheLightThatWasPaidFor) {
    // Each pass presses the light button once and so moves one light on from the one in force:
    // first to night, then from night to the hot day.
    for (const int light : {stadium().NUANSA_MALAM, stadium().NUANSA_HOT_DAY}) {
        SetCoins(100);
        Edit("edit-stadium");
        Press({"stadium-options/light", "stadium-options/apply", "charge/yes", "game-menu/resume"});
        // The switch in the menu has to agree with the light that was bought: N1 for night, OFF
        // for a light of the day.
        EXPECT_EQ(game().NightModeEnableText->text(), light == stadium().NUANSA_MALAM ? "N1" : "OFF");
        game().Click_GameMenu_Open();
        Press({"game-menu/leave", "leaving/yes"});
        bench.wayIn->PlayAnother();
        // The light is checked twice, in the opening ceremony of the new match and after its
        // kick-off, so that neither stage falls back to another one.
        ASSERT_TRUE(bench.RunUntil(InGameState::OPENING_CEREMONY, 120));
        EXPECT_EQ(stadium().selectedNuansa, light);
        bench.KickOff();
        EXPECT_EQ(stadium().selectedNuansa, light) << "play has the light of the opening";
    }
}

TEST_F(OwnStadium, TheFreeNightOfAnEarlierRunGivesBackTheLightThatWasPaidFor) {
    stadium().SavePilihanNuansa(stadium().NUANSA_HOT_DAY);
    // Night is saved over the hot day, which has to be remembered underneath. Two presses of the
    // switch then lead to OFF, and the light that comes back must be the hot day.
    stadium().SavePilihanNuansa(stadium().NUANSA_MALAM);
    game().ApplyNightMode();
    for (int press = 0; press < 2; ++press) game().Klik_Toggle_NightMode();
    EXPECT_EQ(game().NightModeEnableText->text(), "OFF");
    EXPECT_EQ(stadium().selectedNuansa, stadium().NUANSA_HOT_DAY);
}

TEST_F(OwnStadium, AGoalScrollsOurSheetsAndThePlayersOwn) {
    // One sheet of the player's own is saved, the left one. It has to appear on stand 2, while the
    // other three keep the sheet of the team.
    koreo().SaveLogoKiri(Bitmap(64, 32));
    Score();
    bench.Run(5);
    const std::string ours = ClassRuntime::instance->teamBundleKita->GetKoreoSprite()->path;
    for (const int stand : {0, 1, 3}) EXPECT_EQ(koreo().koreoLogo[size_t(stand)]->picture, ours);
    EXPECT_EQ(koreo().koreoLogo[2]->picture, OwnFile(KoreoManager_Script::FILE_LOGO_KIRI));
    for (const auto& sheet : koreo().koreoLogo) {
        EXPECT_TRUE(sheet->active());
        // The offset lies strictly between 0 and 0.5, so each sheet is on its way and does not
        // rest at either end.
        EXPECT_GT(sheet->offset.y, 0.01f);
        EXPECT_LT(sheet->offset.y, 0.49f);
    }
    EXPECT_TRUE(crowdMood.holdsSheets);
    koreo().LoadOnKitaMenang();
    // Starting the show while it is running ends it, and the crowd has to put the sheets down with
    // it.
    koreo().Klik_Animate();
    bench.Run(0.1f);
    EXPECT_FALSE(koreo().koreoOnStadium->active()) << "a second goal of the same team ends it";
    EXPECT_FALSE(crowdMood.holdsSheets) << "the flags are up again";
}

TEST_F(OwnStadium, NoStandIsBareWhenTheCameraLeavesTheCelebration) {
    // This time the ball goes into the goal at the other end from the one that Score uses.
    Shoot({3, 1, -53}, {0, 0, -25});
    ASSERT_TRUE(bench.RunUntil(InGameState::GOAL, 2));
    bench.Run(10);
    game().Click_Celebration_Skip();
    bench.Run(0.1f);
    ASSERT_TRUE(koreo().koreoOnStadium->active());
    // The celebration was cut short, and a moment later the sheets still have to hang on all the
    // stands, because the camera now sees them again.
    for (const auto& sheet : koreo().koreoLogo) EXPECT_TRUE(sheet->active());
}

TEST_F(OwnStadium, WhateverCameraIsChosenShowsEachScorerCelebrate) {
    auto& cameras = *CameraManager_Script::instance;
    for (const auto mode : {cameras.MODE_KIPER_KITA, cameras.MODE_PEMAIN, cameras.MODE_STADIUM}) {
        SCOPED_TRACE(int(mode));
        cameras.Klik_ChangeMode(mode);
        bench.Run(0.1f);
        // Remembers the lens itself, so that the end of the loop can tell whether the very same
        // one is filming again.
        const Lens* chosen = Lens::filming();
        Score();
        bench.Run(1);
        // After one second the picture has to contain the goal, and after three more the main
        // camera has to show the scorer, wherever the player had put the camera.
        EXPECT_TRUE(Lens::filming()->sees({0, 1, 55}));
        bench.Run(3);
        EXPECT_EQ(Lens::filming(), cameras.CameraMainScript.get());
        EXPECT_TRUE(Lens::filming()->sees(game().sphere->goaler->position()));
        game().Click_Celebration_Skip();
        bench.KickOff();
        EXPECT_EQ(Lens::filming(), chosen);
    }
}

// Replaces SetUp, so it has to call KickOff itself after the wait.
class OwnStadiumInAWindow : public OwnStadium {
protected:
    OwnStadiumInAWindow() : OwnStadium(MatchBench::InAWindow()) {}
    void SetUp() override {
        // Sleeps 20 ms for each frame of 0.02 s, so game time and real time pass alike. 3000
        // frames limit the wait to a minute or so of real time.
        for (int frame = 0; frame < 3000 && !bench.wayIn->HasArrived(); ++frame) {
            std::this_thread::sleep_for(std::chrono::milliseconds(20));   // with a window nothing waits for the workers
            bench.Run(0.02f);
        }
        bench.KickOff();
    }
};

// Needs a display, and a machine that has nothing else to do.
TEST_F(OwnStadiumInAWindow, DISABLED_AGoalsPictureCostsLessThanTwoOfOpenPlay) {
    // The quality is set to level 0 through the callback, so that open play and the goal are
    // measured at the same level. A median keeps a single slow picture from deciding.
    const auto cost_ms = [](int pictures) { return MedianPictureCost_ms(pictures, [] { Quality::level(0); }); };
    bench.Run(3);
    const double play_ms = cost_ms(100);
    Score();
    // Twelve moments half a second apart cover the celebration as it changes. The sheets are
    // switched off just for the figure without them, which is printed, and are on again before the
    // next moment.
    for (int moment = 0; moment < 12; ++moment) {
        const double goal_ms = cost_ms(15);
        koreo().koreoOnStadium->setActive(false);
        const double bare_ms = cost_ms(15);
        koreo().koreoOnStadium->setActive(true);
        std::printf("open play %.1f ms, the goal %.1f ms, without its sheets %.1f ms\n", play_ms, goal_ms, bare_ms);
        EXPECT_LT(goal_ms, 2 * play_ms);
        bench.Run(0.5f);
    }
}

TEST_F(OwnStadium, TheChoreographysPreviewEndsWhileTheMatchStandsStill) {
    Edit("edit-choreography");
    Press({"choreography/look"});
    EXPECT_TRUE(koreo().koreoOnStadium->active());
    EXPECT_FALSE(AreLabelsShown());
    Press({"choreography/done", "game-menu/resume"});
    // The preview is over, so the next start has to count as a real show and not as another look.
    koreo().StopKoreoForce();
    koreo().Klik_Animate();
    EXPECT_FALSE(koreo().isPreview);
}

TEST_F(OwnStadium, TheMenuMakesWayForTheChoreographyThatItPlays) {
    Edit("show-choreography");
    // The menu closes by itself, or it would cover the choreography; the player gets it back after
    // stop.
    EXPECT_FALSE(game().popupMenuSettingNew->active());
    EXPECT_LT(koreo().uvOffsetKoreoNormal.y, 0.5f);   // it moves, though the match stands still
    Press({"choreography/stop"});
    EXPECT_FALSE(koreo().popupKoreoCustom->active());
    Press({"game-menu/resume"});
    EXPECT_EQ(game().state, InGameState::PLAYING);
}

TEST_F(OwnStadium, SpooksRunBlockAndFleeFromAGoal) {
    stadium().SavePilihanStadium(StadiumManager_Script::STADIUM_GHOSTLY);
    stadium().ApplyStadium();
    Shoot({30, 0.3f, 40}, {});
    stadium().Start_Placement(true);
    const Baby_Script& tiny = *stadium().babyTinyArr[0];
    const Vec3 before = tiny.object().position();
    bench.Run(1);
    // The tiny ones run 3.6 a second, give or take 0.3, measured over exactly one second.
    EXPECT_NEAR(distance(before, tiny.object().position()), 3.6f, 0.3f);

    // One of the two giants is in use at a time, so the enabled one is taken.
    Baby_Script& giant = *(stadium().babyBig->enabled_state ? stadium().babyBig : stadium().babyBig_Visible);
    giant.posisiOnAction = {30, 0.255f, 45};
    giant.SetCollider(true);
    // A moment for the giant to take up his place and his collider before the ball is shot.
    bench.Run(0.1f);
    // The ball starts 3 in front of him and flies at 15 a second, so it meets him after about 0.2
    // s, inside the 0.3 s that follow. A negative speed along z then shows that it came back.
    Shoot({30, 1.2f, 42}, {0, 0, 15});
    bench.Run(0.3f);
    EXPECT_LT(game().sphere->rgBody->velocity().z, 0) << "it bounces off him";

    Score();
    bench.Run(0.3f);
    EXPECT_TRUE(stadium().babySmall_Dancer[0]->animator->current("baby_running_scared"));
    // Some seconds after the goal the spooks have left, and just the tiny ones may still be
    // active.
    bench.Run(5.5f);
    for (const auto& spook : findAll<Baby_Script>(*stadium().babyParentAll))
        EXPECT_EQ(spook->active(), spook->model == Baby_Script::TINY);
}

TEST_F(OwnStadium, GoalTextsAreStoredRefusedAndDeletedOneByOne) {
    const auto stored = [] { return store().getData("TABLE_EKSPRESI_GOL_0", ""); };
    // A record is the text and its picture's file with xPRGKGPRx between them, and records are
    // joined by xPRGPRx. A typed text that contained either would split the list wrongly.
    const std::string first = "GOOLxPRGKGPRxtexture_gol_GOOL.png";
    Edit("edit-goal-texts");
    EXPECT_EQ(stored(), first);
    EXPECT_TRUE(isWholeImage(OwnFile("texture_gol_GOOL.png")));
    // Of these six the last two are stored. Refused are the one with two characters, the two that
    // contain a separator, and the one that would become a separator without its exclamation mark.
    for (const char* typed : {"ab", "axPRGPRxb", "axPRGKGPR", "xPRG!PRx", "a b", "a.b"}) {
        Press({"goal-texts/new"});
        texts().inputParticleGol->text(typed);
        Press({"goal-texts/save"});
    }
    // The blank and the dot both become an underscore in the file name, so the second text gets _2
    // and does not overwrite the picture of the first.
    EXPECT_EQ(stored(), first + "xPRGPRxa bxPRGKGPRxtexture_gol_a_b.pngxPRGPRxa.bxPRGKGPRxtexture_gol_a_b_2.png");
    // The rows move up after each deletion: first goes "a b", then GOOL, and the third tap meets
    // "a.b", which is by then the only one.
    Press({"text-1/delete", "text-0/delete", "text-0/delete"});
    EXPECT_EQ(stored(), "a.bxPRGKGPRxtexture_gol_a_b_2.png") << "the last one stays";
    EXPECT_FALSE(std::filesystem::exists(OwnFile("texture_gol_GOOL.png")));

    BubbleCollection_Script& gallery = *BubbleCollection_Script::instance;
    const PicturePtr captured = painter().file(OwnFile("texture_kegolan_OHNO.png"));
    gallery.AddCustomBubbleTexture(captured);
    // The captured picture was added behind the first fifteen bubbles, so it has index 15.
    // Choosing it has to take the mark away from the first.
    gallery.Klik_Bubble_Pilih(*gallery.listBubbleScript.at(15));
    EXPECT_EQ(game().matParticleGol->picture, captured->path);
    EXPECT_FALSE(gallery.listBubbleScript[0]->bg->chosen());
}

TEST_F(OwnStadium, ANewBannerDeletesOnlyAnOlderOneOfItsOwnFolder) {
    // A picture beside the game's folder, reached by a step upwards. It stands for a file that a
    // new banner must leave alone.
    const std::string outside = Folders::files() + "/../precious.png";
    for (const std::string& file : {outside, OwnFile("one.png"), OwnFile("two.png")})
        ASSERT_TRUE(writePng(Bitmap(200, 40), file));
    const auto install = [&](const char* name) {
        game().start(game().BannerCreateValidation("AYO", "kita", name));
        bench.Run(6.5f);
    };
    store().setCustomBannerFile(outside);
    install("one");
    // Installing the same banner again must not delete it as the older one, since the old and the
    // new file are the same.
    install("one");
    EXPECT_TRUE(std::filesystem::exists(outside));
    EXPECT_EQ(game().matCustomBanner->picture, OwnFile("one.png"));
    install("two");
    // No file of this name was written, so the banner before it has to stay in place, with its
    // file and its text.
    install("never");
    EXPECT_FALSE(std::filesystem::exists(OwnFile("one.png")));
    EXPECT_EQ(game().matCustomBanner->picture, OwnFile("two.png"));
    EXPECT_EQ(store().getCustomBannerIsi(""), "AYOXBNNBXkita");
}

TEST_F(OwnStadium, BoardsShowWhatTheBackendNamesIfItIsSound) {
    BannerFieldManager_Script& boards = *BannerFieldManager_Script::instance;
    const auto shown = [&](size_t board) {
        return std::filesystem::path(boards.matBanner[board]->picture).filename().string();
    };
    backend.tools(true);
    backend.upload("banner/new.png", pngBytes(Bitmap(104, 20)));
    backend.upload("banner/wide.png", pngBytes(Bitmap(5000, 2)));
    // The first path is sound and gets its .png added. The second names a picture 5000 wide and 2
    // high, and the third steps out of its folder; both have to be refused.
    const Value::Map paths{
        {"mat_url_1", "banner/new"}, {"mat_url_2", "banner/wide.png"}, {"mat_url_3", "../banner/new.png"}};
    backend.update({{Path(FirebaseManagement::instance->TABLE_SOCCER_BANNER_FIELD, GlobalClass::APP_ID), paths}});
    backend.tools(false);
    // Sets the boards back to their first state, so that they ask the backend again and find the
    // new paths.
    boards.state_nu = BannerFieldManager_Script::INITIAL;
    bench.Run(4);
    EXPECT_EQ(shown(0), "cache_banner_new.png");
    // The boards without a usable picture keep the one they came with. The files count from one,
    // so board 1 shows iklan-2.
    for (size_t board = 1; board < 7; ++board) EXPECT_EQ(shown(board), text("cache_banner_iklan-", board + 1, ".png"));
}

}   // namespace
