/*
 * Tests the stadium scene, its advertising boards, goals and cameras without a window. The fixture
 * builds a small match by hand, with store, runtime record, match state and stadium manager, and
 * gives it two teams with badge files. Tests store choices or change fields, let the manager apply
 * them and then look up objects by name to see which are active, or follow boards and ball frame
 * by frame. After each test the loader must have nothing to report.
 */
#include <gtest/gtest.h>

#include <set>

#include <cmath>

#include "content/BundleTeam.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "cosmetics/StadiumManager_Script.hpp"
#include "engine/base/bitmap.hpp"
#include "engine/device/folders.hpp"
#include "engine/device/preferences.hpp"
#include "engine/physics/physics.hpp"
#include "engine/render/bloom.hpp"
#include "engine/render/lens.hpp"
#include "engine/render/mood.hpp"
#include "engine/render/surface.hpp"
#include "engine/scene/loader.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "scenery/figures/figure.hpp"
#include "scenery/stadium/crowd_mood.hpp"
#include "scenery/stadium/goal.hpp"
#include "scenery/stadium/sky.hpp"

namespace {

/// The match scene's stadium, without a window.
struct Stadium : testing::Test {
    DataFolder folder{"", DataFolder::Fresh};
    Ref<StadiumManager_Script> manager;
    Ref<InGameState_Script> match;
    Ref<ClassRuntime> runtime;

    // Store, runtime and match are there before the scene is loaded, and the manager is taken from
    // the loaded scene. The teams come last, before the first ApplyStadium of a test.
    void SetUp() override {
        world.clear();
        Preferences::reload();
        world.rate(20);
        SceneFile::assetsFolder(ASSETS);
        // Read and dropped, so that TearDown judges only what this test has caused.
        SceneFile::reports();
        world.create("store").add<GlobalClass>();
        runtime = world.create("runtime").add<ClassRuntime>();
        match = world.create("Controller").add<InGameState_Script>();
        SceneFile::load("scenes/stadium.xml", world.create("Main"));
        manager = StadiumManager_Script::instance.get();
        ASSERT_TRUE(bool(manager));
        runtime->teamBundleKita = team("kita", GlobalClass::WARNA_HIJAU);
        runtime->teamBundleLawan = team("lawan", GlobalClass::WARNA_BIRU);
    }
    void TearDown() override {
        EXPECT_EQ(SceneFile::reports(), std::vector<std::string>());
        world.clear();
    }

    /// A team whose badge lies among the player's files.
    static Ref<BundleTeam> team(const std::string& name, int colour) {
        auto& object = world.create("team " + name);
        object.setActive(false);
        auto& record = object.add<BundleTeam>();
        record.warna = colour;
        // The file on disk has an underscore where the record has a slash: team/kita.png lies
        // there as team_kita.png.
        record.logo = "team/" + name + ".png";
        Bitmap badge(2, 2);
        writePng(badge, Folders::files() + "/team_" + name + ".png");
        return record;
    }
    static bool on(std::string_view name) { return find<Object>(name)->active(); }
    // Needs at least one child, since front of an empty list is undefined; models is the one to
    // ask when there may be none.
    static std::string model() { return find<Object>("stadiumParent")->children().front()->name(); }
    static size_t models() { return find<Object>("stadiumParent")->children().size(); }
    // Only the end is compared, because the picture carries the player's folder in front.
    static bool shows(const Ref<Surface>& surface, std::string_view file) { return surface->picture.ends_with(file); }
};

// Absolute values, so opposite shifts do not cancel: (1, -1) gives 2 and only a board at rest
// gives 0.
float sum(Vec2 v) { return std::fabs(v.x) + std::fabs(v.y); }

}   // namespace

TEST_F(Stadium, TheStoredChoiceComesOntoThePitch) {
    manager->ApplyStadium();
    EXPECT_EQ(model(), "StadiumOptions_Mewah") << "the big one, until the player chooses";
    EXPECT_TRUE(on("stadiumMewah_Penonton") && on("nuansaSiang") && on("arrLapanganOptionsWarmDay 0"));

    manager->SavePilihanStadium(StadiumManager_Script::STADIUM_MINI);
    manager->SavePilihanNuansa(StadiumManager_Script::NUANSA_MALAM);
    manager->SavePilihanLapangan(2);
    manager->SavePilihanVisibility(false);
    for (int i = 0; i < 2; ++i) {   // twice is the same as once
        manager->ApplyStadium();
        world.frame();
        EXPECT_EQ(models(), 1u);
        EXPECT_EQ(model(), "StadiumOptions_Olmeck");
        EXPECT_FALSE(on("stadiumOlmeck_Penonton") || on("stadiumMewah_Penonton"));
        EXPECT_TRUE(on("nuansaMalam") && on("arrLapanganOptionsNight 2"));
        // The old choices have to be switched off, not just the new ones on. Pitch 0 is checked
        // for both moods, since the pitch shown depends on mood and number together.
        EXPECT_FALSE(on("nuansaSiang") || on("arrLapanganOptionsWarmDay 0") || on("arrLapanganOptionsNight 0"));
        EXPECT_EQ(Sky::instance->look, manager->matSkyboxMalam);
        EXPECT_EQ(manager->sombrasMat->picture, "shade light");
    }
}

TEST_F(Stadium, TheCrowdWearsTheColourOfTheUsersTeam) {
    // Goes through ApplyStadium and returns a copy of the first crowd colour, so red stays
    // comparable after later calls.
    const auto dressed = [&](int colour) {
        runtime->teamBundleKita->warna = colour;
        manager->ApplyStadium();
        return crowdMood.first;
    };
    const Vec3 red = dressed(GlobalClass::WARNA_MERAH);
    EXPECT_GT(red.x, red.y + red.z);
    EXPECT_GT(dressed(GlobalClass::WARNA_HIJAU).y, crowdMood.first.x);
    // Colours without a crowd of their own, and a number such as 99, end up with the red one.
    for (const int colour : {GlobalClass::WARNA_MERAH_PUTIH, GlobalClass::WARNA_HITAM, GlobalClass::WARNA_PINK, 99})
        EXPECT_EQ(dressed(colour), red);

    runtime->teamBundleKita = nullptr;   // no record: the crowd stays as it was, the rest is applied
    runtime->teamKitaId = -1;
    manager->SavePilihanStadium(StadiumManager_Script::STADIUM_STANDARD);
    manager->ApplyStadium();
    EXPECT_EQ(crowdMood.first, red);
    EXPECT_EQ(model(), "StadiumOptions_Circular");
}

TEST_F(Stadium, BadgesChangeSidesWhenTheUserPlaysAway) {
    manager->ApplyStadium();
    EXPECT_TRUE(shows(manager->matStadionLogoKiri, "team_kita.png") &&
                shows(manager->matStadionLogoKanan, "team_lawan.png"));
    runtime->kandang = 1;
    manager->ApplyStadium();
    EXPECT_TRUE(shows(manager->matStadionLogoKiri, "team_lawan.png") &&
                shows(manager->matStadionLogoKanan, "team_kita.png"));
}

TEST_F(Stadium, AWeakMachineKeepsItsModelAndLosesTheGlow) {
    manager->SavePilihanStadium(StadiumManager_Script::STADIUM_COOL);
    manager->ApplyStadium();
    EXPECT_TRUE(manager->bloomEffects->object().active());
    match->OptimizationNeedModeActive = true;
    // The small model replaces the stored choice only on the pitch. ApplyStadium keeps it in place
    // here but still applies the new mood, and RestoreStadium goes back to the stored COOL, which
    // is the Dusenka model.
    manager->LoadStadiumMini();
    manager->SavePilihanNuansa(StadiumManager_Script::NUANSA_HOT_DAY);
    manager->ApplyStadium();
    world.frame();
    EXPECT_EQ(model(), "StadiumOptions_Olmeck");
    EXPECT_TRUE(on("nuansaSiangHot") && on("arrLapanganOptions 0"));
    EXPECT_FALSE(manager->bloomEffects->object().active());
    manager->RestoreStadium();
    world.frame();
    EXPECT_EQ(model(), "StadiumOptions_Dusenka");
    EXPECT_TRUE(on("stadiumDusenka_Penonton"));
}

TEST_F(Stadium, APreloadedModelIsShownInPlaceOfANewOne) {
    manager->ENABLE_PRELOAD_STADIUM = true;
    manager->stadiumUtama = world.create("ready");
    manager->LoadStadium(3);
    EXPECT_FALSE(on("ready"));
    // Number 1 is answered with the prepared object, so nothing is loaded under stadiumParent;
    // number 3 hides it and loads a model of its own.
    manager->LoadStadium(1);
    world.frame();
    EXPECT_TRUE(on("ready"));
    EXPECT_EQ(models(), 0u);
    manager->LoadStadium(3);
    EXPECT_FALSE(on("ready"));
    EXPECT_EQ(model(), "StadiumOptions_Olmeck");
}

TEST_F(Stadium, TheCoolStadiumShowsThePlayersOwnPictures) {
    manager->SavePilihanStadium(StadiumManager_Script::STADIUM_COOL);
    manager->ApplyStadium();
    EXPECT_EQ(manager->stadiumBalihoKiri->picture, "boards/baliho-kiri.svg");
    Bitmap own(8, 4);
    std::fill(own.pixels.begin(), own.pixels.end(), 0xFFFF0000);
    manager->SaveBalihoKiri(own);
    EXPECT_TRUE(shows(manager->stadiumBalihoKiri, manager->FILE_BALIHO_KIRI));
    EXPECT_EQ(readImage(manager->stadiumBalihoKiri->picture).width, 8) << "read by its content, whatever the name says";
    EXPECT_EQ(manager->stadiumBalihoKanan->picture, "boards/baliho-kanan.svg");
    manager->Klik_DeleteBalihoKiri();
    EXPECT_EQ(manager->stadiumBalihoKiri->picture, "boards/baliho-kiri.svg");
    manager->Klik_DeleteBalihoKiri();   // nothing to delete is no fault
}

TEST_F(Stadium, UniformSkinsDressTheTeamsAnew) {
    // The place in smrArr decides the team: 9 still gets Kita and 10 already Lawan. The last two
    // differ as well: with skin 2, figure 20 shares the skin of figure 0 and figure 21 does not.
    for (int i = 0; i < 22; ++i) {
        auto& man = world.create("man");
        man.setActive(false);
        manager->smrArr.push_back(man.add<Figure>());
    }
    manager->Test_SkinUniform(2);
    EXPECT_EQ(manager->smrArr[0]->skin, manager->smrArr[20]->skin);
    EXPECT_NE(manager->smrArr[0]->skin, manager->smrArr[21]->skin);
    EXPECT_EQ(manager->smrArr[9]->kit, "Kita");
    EXPECT_EQ(manager->smrArr[10]->kit, "Lawan");
    manager->Test_SkinUniform(1);
    EXPECT_EQ(manager->smrArr[0]->skin, manager->smrArr[21]->skin);
}

TEST_F(Stadium, TheFirstRowOfBoardsStandsStillAndMovesInTurns) {
    match->InitIklanStadium();
    const auto boards = match->iklan1Arr;
    ASSERT_EQ(boards.size(), 7u);
    EXPECT_EQ(match->iklan4Arr.size(), 7u);
    match->InitIklanStadium();
    EXPECT_EQ(match->iklan1Arr, boards);

    match->DrawIklanDynamic(0.1f);   // the choreography begins at once
    for (const int moving : {0, 1}) EXPECT_EQ(boards[size_t(moving)]->offset, Vec2{}) << "a message rests for a while";
    // Ten steps of 0.1 make one second in all, past the rest and into the first movement.
    for (int i = 0; i < 9; ++i) match->DrawIklanDynamic(0.1f);
    EXPECT_GT(boards[0]->offset.x, 0);
    // With these, 131 steps or about 13.1 seconds have passed. Other boards move in this part, and
    // board 0 is back at zero.
    for (int i = 0; i < 121; ++i) match->DrawIklanDynamic(0.1f);   // now in its third part
    EXPECT_GT(boards[1]->offset.x, 0);
    EXPECT_EQ(boards[3]->offset.y, -1) << "the next one, whole";
    EXPECT_EQ(sum(boards[0]->offset), 0);
    // The static drawing also clears what the choreography left, such as the -1 of board 3.
    match->DrawIklanStatic(0.1f);
    for (const auto& board : boards) EXPECT_EQ(sum(board->offset), 0);
}

TEST_F(Stadium, RulesFindTheirThingsByPath) {
    for (const char* file : {"effects", "marks", "cameras"})
        SceneFile::load(text("scenes/", file, ".xml"), *find<Object>("Main"));
    // A path may start at the top or further down: gawangLawanJebol is found without its parents.
    for (const char* path :
         {"Main/StadiumProps/gawangKita",
          "gawangLawanJebol",
          "corner flag 4",
          "Main/StadiumProps/Iklan/Iklan 4/Iklan 7/Back",
          "koreoOnStadium/koreoLogoDepan",
          "matBanner7",
          "matTeamLawan",
          "cahayaAdditional",
          "optimize_Eksterior",
          "Efek/explodeStarNew",
          "arrExplosion 16",
          "kembangApiLawan/kembangApiLawan5",
          "efekKameraSplash/efekKameraSplashDepan",
          "podiumSelebrasi/matPodiumTexture",
          "efekParent/efekSuperTiger/kakiBelakangKanan",
          "arrParticleHitEffects 4",
          "shuriken/shurikenOnSprint",
          "sasaranPassOvalLawan",
          "CameraMain",
          "CameraKoreo"})
        EXPECT_TRUE(bool(find<Object>(path))) << path;
    EXPECT_EQ(find<Object>("CameraMain")->position(), (Vec3{60, 15, 0}));
    EXPECT_EQ(Lens::filming(), find<Lens>("CameraMain").get());
    EXPECT_EQ(find<Object>("gawangLawan")->position(), (Vec3{0, 0, 55}));
}

TEST_F(Stadium, NetsCatchTheBallAndFramesThrowItBack) {
    auto& ball = world.create("Ball").add<BallBody>();
    float hardest = 0;
    // Three seconds of flight at rate 20. The struck speed is read after each frame and the
    // largest kept, since by the end the net may have come to rest.
    const auto shoot = [&](Vec3 from, Vec3 velocity) {
        ball.place(from);
        ball.velocity(velocity);
        for (int i = 0; i < 60; ++i)
            world.frame(), hardest = std::max(hardest, find<GoalModel>("gawangLawan")->struckSpeed());
        return ball.object().position();
    };
    // The goal stands at z 55, so 10 units at speed 24 take about 0.42 seconds and carry the ball
    // to x 1.7, inside the frame. It must then stay in the net, short of 57.4.
    Vec3 end = shoot({0, 0.6f, 45}, {4, 4, 24});
    EXPECT_TRUE(end.z > 55 && end.z < 57.4f && std::fabs(end.x) < 4) << end.x << " " << end.y << " " << end.z;
    EXPECT_GT(hardest, 10);
    EXPECT_EQ(find<GoalModel>("gawangKita")->struckSpeed(), 0);
    // Straight at the post of the other goal, hence the check of gawangKita before this shot.
    end = shoot({4.07f, 0.4f, -48}, {0, 0.5f, -24});
    EXPECT_GT(end.z, -55) << "off the post";
    // Wide of the goal at x 20; unhindered, three seconds at speed 20 would end near z 110.
    end = shoot({20, 0.3f, 50}, {0, 0, 20});
    EXPECT_LT(end.z, 60.2f) << "held by the boards";
}

TEST_F(Stadium, BoardsMoveByThemselvesInAMatch) {
    match->InitIklanStadium();
    match->start(match->UpdateReklame());
    double moved = 0, stood = 0;
    const Ref<Surface> first = match->iklan1Arr[0]->surface, second = match->iklan1Arr[1]->surface;
    std::set<const Surface*> shown;
    for (int i = 0; i < 20 * 20; ++i) {
        world.frame();
        shown.insert(match->iklan1Arr[0]->surface.get());
        (sum(match->iklan1Arr[0]->offset) + sum(match->iklan1Arr[1]->offset) > 0 ? moved : stood) += 0.05;
        EXPECT_EQ(sum(find<Placard>("Main/StadiumProps/Iklan/Iklan 2/Iklan 1/Back")->offset), 0);
    }
    EXPECT_GT(moved, 5);
    EXPECT_GT(stood, 5);
    EXPECT_GE(shown.size(), 3u) << "a new message every few seconds";
    // The picture that the second board had at the start must turn up on the first one too, so
    // messages travel along the row.
    EXPECT_TRUE(shown.contains(first.get()) && shown.contains(second.get()));
}
