/*
 * Runs the whole game without a window and works its team choosers and name editor through the
 * same handlers that a tap would call. The fixture loads the start scene into fresh data, waits
 * for the opening to end and chooses English; helpers then tap teams, rename them and let frames
 * pass, since many effects show only some frames later. end() followed by begin() on the same data
 * acts as a restart. Much state lives in static instances, which is why both of them reset more
 * than the scene. A test also fails if the game logged a fault while it ran.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>

#include "app/AppManager_Script.hpp"
#include "app/AudioManager_Script.hpp"
#include "backend/server/backend.hpp"
#include "config/Bahasa.hpp"
#include "config/BahasaManager_Script.hpp"
#include "config/Settingan.hpp"
#include "content/BundleManager_Script.hpp"
#include "content/BundleTeam.hpp"
#include "content/ClassRuntime.hpp"
#include "content/PemainNamaManager_Script.hpp"
#include "content/PilihTimManager_Script.hpp"
#include "content/PilihTimUmumManager_Script.hpp"
#include "content/TeamList.hpp"
#include "core/GlobalClass.hpp"
#include "core/SplashManager_Script.hpp"
#include "engine/base/bitmap.hpp"
#include "engine/base/files.hpp"
#include "engine/device/folders.hpp"
#include "engine/device/preferences.hpp"
#include "engine/scene/loader.hpp"
#include "engine/ui/picture.hpp"
#include "engine/ui/ui.hpp"
#include "engine/ui/widgets.hpp"

namespace fs = std::filesystem;

namespace {
constexpr int kArgentina = 122, kBrazil = 121, kChile = 111, kIndonesia = 100, kNationsLeague = 1117;

/// The whole game of a player in Indonesia without a window, once all teams are there.
struct Choosers : testing::Test {
    DataFolder folder{"", DataFolder::Fresh};
    // Taken before the scene starts, so faults during start-up count against the test too.
    int faults = faultsLogged();

    void SetUp() override {
        Ui::start();
        begin();
    }
    // The game is ended before the faults are compared, so those of closing down are included. The
    // settings are static and would otherwise reach the next test.
    void TearDown() override {
        end();
        Settingan::mapSetting.clear();
        EXPECT_EQ(faultsLogged(), faults);
    }
    void begin() {
        world.clear();
        Preferences::reload();
        world.rate(27);
        Clock::startAt(1767582000000, 420);
        SceneFile::assetsFolder(ASSETS);
        // These flags are static and outlive the scene, so after a restart they would still tell
        // of the earlier run.
        GlobalClass::ready = AppManager_Script::isIpAddressExist = false;
        SceneFile::load("scenes/start.xml", world.root());
        // The scene has to run a few frames before store() is used, as that dereferences an
        // instance which only the loaded scene provides.
        run(0.2f);
        store().setCountry("ID");
        store().setProfileNickname("Budi");
        const auto& shell = *AppManager_Script::instance;
        // The opening gets at most 60 seconds of game time, 27 frames each, so a start that hangs
        // fails here instead of looping for ever.
        for (int i = 0; i < 60 * 27 && shell.openingStep != 0; ++i) world.frame();
        ASSERT_EQ(shell.openingStep, 0);
        BahasaManager_Script::instance->Klik_Pilih_Bahasa(Bahasa::BAHASA_INGGRIS);
        run(2);
    }
    void end() {
        world.clear();
        backend.close();
        // The teams are static as well. With both lines the next begin() makes them anew instead
        // of finding the old ones marked as done.
        ClassTeam::arrTeam.clear();
        ClassTeam::isInitTimDone = false;
    }
    // Seconds become whole frames, rounded down: 0.2 seconds at a rate of 27 are 5 frames.
    static void run(float seconds) {
        for (int i = int(seconds * float(world.rate())); i > 0; --i) world.frame();
    }
    // The instance is looked up on each call, so these helpers stay right after a restart, when a
    // reference kept from before would point at a destroyed object.
    static GlobalClass& store() { return *GlobalClass::instance; }
    static PilihTimManager_Script& chooser() { return *PilihTimManager_Script::instance; }
    static PilihTimUmumManager_Script& picker() { return *PilihTimUmumManager_Script::instance; }
    static PemainNamaManager_Script& editor() { return *PemainNamaManager_Script::instance; }
    // The ASSERT leaves only this helper: a missing row is reported as a failure, but the calling
    // test goes on.
    static void tapTeam(int team) {
        const auto& rows = chooser().listTeamArrDataAndUI;
        const auto row = std::ranges::find(rows, team, [](const auto& item) { return item->idTim; });
        ASSERT_NE(row, rows.end()) << team;
        (*row)->Klik();
    }
    static std::vector<std::string> listed() {
        std::vector<std::string> names;
        for (const auto& item : chooser().listTeamArrDataAndUI)
            names.push_back(item->Row().find<Widget>("title")->text());
        return names;
    }
    static void editTeam(int team) {
        editor().Klik_Open();
        editor().form->find<Widget>(text("team-", team))->object().get<TimNamaItem_Script>()->Klik();
    }
    // Goes through the form like a player, so the length check and the cleaning of names on saving
    // are part of what is tested.
    static void rename(int team, const char* name) {
        editTeam(team);
        editor().Klik_EditFormNamaTim();
        editor().inputNamaTim->text(name);
        editor().Klik_SaveFormNamaTim();
    }
    // The place counts from 0, so 9 is the tenth player of the roster.
    static void renamePlayer(int place, const char* name) {
        editor().listPemainUI[size_t(place)]->Klik();
        editor().inputNamaPemain->text(name);
        editor().Klik_SaveFormNamaPemain();
    }
    static std::string toast() { return SplashManager_Script::instance->message; }
    static std::string shownName(int team) { return BundleManager_Script::instance->mapTeam.at(team)->getNamaTim(); }
};
}   // namespace

TEST_F(Choosers, OnlyNextKeepsTheHomeFavourite) {
    store().setCountry("BR");
    chooser().ShowFromHome();
    // His country's team is selected, but nothing is stored: -1 is the default given to the getter
    // and comes back as long as there is no favourite.
    EXPECT_EQ(chooser().selectedTeamText->text(), shownName(kBrazil)) << "his country's, so that one key goes on";
    EXPECT_EQ(store().getTimJagoanHome(-1), -1);
    tapTeam(kArgentina);
    EXPECT_TRUE(chooser().btnNext->shown());
    EXPECT_EQ(chooser().selectedTeamText->text(), shownName(kArgentina));
    // The preview needs some frames to take over from the menu music.
    run(1);
    const auto& audio = *AudioManager_Script::instance;
    EXPECT_TRUE(audio.audioSourceIntro->playing());
    EXPECT_EQ(audio.audioIntroTimPrev, kArgentina);
    EXPECT_FALSE(audio.audioSourceBackground->playing()) << "the menu music waits";
    chooser().Klik_Back();
    run(1);
    EXPECT_EQ(store().getTimJagoanHome(-1), -1);
    EXPECT_TRUE(chooser().contentJagoan->active()) << "a player without a favourite is asked again";
    tapTeam(kBrazil);
    chooser().Klik_Next();
    run(1);
    EXPECT_EQ(store().getTimJagoanHome(-1), kBrazil);
    EXPECT_FALSE(chooser().contentJagoan->active());
    EXPECT_FALSE(audio.audioSourceIntro->playing());
    EXPECT_TRUE(audio.audioSourceBackground->playing());
    const float loudness = audio.audioSourceBackground->volume();
    // A fade left over from the preview would still be changing the volume during these 30
    // seconds.
    run(30);
    EXPECT_EQ(audio.audioSourceBackground->volume(), loudness) << "no preview is left that changes it";

    chooser().ShowFromHome();
    EXPECT_TRUE(chooser().btnNext->shown()) << "the favourite can be kept";
    chooser().Klik_Next();
    EXPECT_EQ(store().getTimJagoanHome(-1), kBrazil);
}

TEST_F(Choosers, ACompetitionListsItsOwnTeamsByTheirShownNames) {
    // The new name moves Argentina from the front of the full list to its end, which shows that
    // the order follows the shown name and not the recorded one.
    rename(kArgentina, "Zebra FC");
    AppManager_Script::instance->SelectMatch(kNationsLeague);
    const auto european = listed();
    ASSERT_EQ(european.size(), ClassTeam::getTeamArr(kNationsLeague)->size());
    EXPECT_TRUE(std::ranges::is_sorted(european, TeamList::Before));
    tapTeam(157);
    chooser().Klik_Next();
    // The favourite of a competition is stored apart from the home favourite, which stays unset.
    EXPECT_EQ(store().getTimJagoan(kNationsLeague, -1), 157);
    EXPECT_EQ(store().getTimJagoanHome(-1), -1);

    chooser().ShowFromHome();
    const auto all = listed();
    EXPECT_GT(all.size(), 100u);
    EXPECT_TRUE(std::ranges::is_sorted(all, TeamList::Before));
    EXPECT_EQ(all.back(), "Zebra FC");

    // An id that no team has must not be selected. The chooser falls back to the first row so that
    // Next still works.
    store().setTimJagoan(kNationsLeague, 99999);   // a team that is gone
    AppManager_Script::instance->SelectMatch(kNationsLeague);
    EXPECT_EQ(chooser().selectedTeamJagoan, -1);
    EXPECT_EQ(chooser().selectedTeamTmp, chooser().listTeamArrDataAndUI.front()->idTim) << "one key goes on";
    EXPECT_TRUE(chooser().btnNext->shown());

    // The competition's own favourite is still the missing team, so the home favourite is taken,
    // as it plays in this competition.
    store().setTimJagoanHome(157);
    AppManager_Script::instance->SelectMatch(kNationsLeague);
    EXPECT_EQ(chooser().selectedTeamTmp, 157);
}

TEST_F(Choosers, JapanesePlayersFindTeamsBySound) {
    BahasaManager_Script::instance->Klik_Pilih_Bahasa(Bahasa::BAHASA_JAPAN);
    run(2);
    chooser().ShowFromHome();
    const auto all = listed();
    const auto japan = std::ranges::find(all, "日本");
    // Kanji come after katakana by character code, so sorting by code would put 日本 behind every
    // katakana name. By sound it belongs between ニカ and ニュ, and the list ends with ロシア.
    ASSERT_NE(japan, all.end());
    EXPECT_EQ(*std::prev(japan), "ニカラグア");
    EXPECT_EQ(*std::next(japan), "ニュージーランド");
    EXPECT_EQ(all.back(), "ロシア") << "the sound of a name is missing";
}

TEST_F(Choosers, OneTeamIsListedWhereTheServerAllowsIt) {
    struct Case {
        const char *country, *everywhere, *southEast, *middleEast;
        bool listed;
    };
    // The setting for everywhere must be 1, and a country in one of the two regions needs its
    // region's 1 as well. ID has 1 everywhere but 0 for its region, so the team is hidden; MY has
    // both and shows it, whatever the other region says. FR lies in neither region and follows the
    // first setting alone.
    for (const auto& c :
         {Case{"ID", "1", "0", "1", false}, Case{"MY", "1", "1", "0", true}, Case{"FR", "1", "0", "0", true},
          Case{"QA", "1", "0", "1", true}, Case{"QA", "1", "1", "0", false}, Case{"FR", "0", "1", "1", false}}) {
        store().setCountry(c.country);
        const std::map<std::string, std::string> sent{
            {"ENABLE_VISIBLE_CONF", c.everywhere},
            {"ENABLE_VISIBLE_CONF_IND", c.southEast},
            {"ENABLE_VISIBLE_CONF_ARA", c.middleEast}};
        // A call takes over the one key it is given, so the loop goes through them all.
        for (const auto& [key, value] : sent) Settingan::mapSettingFromFirebase(sent, key);
        EXPECT_EQ(TeamList::Shows(ClassTeam::TEAM_NAS_ISRAIL), c.listed)
            << c.country << c.everywhere << c.southEast << c.middleEast;
        // The switches concern one team only; others stay listed in each case.
        EXPECT_TRUE(TeamList::Shows(kIndonesia));
    }
}

TEST_F(Choosers, BothSidesOfAChallengeAreDifferentTeams) {
    const auto& runtime = *ClassRuntime::instance;
    rename(kArgentina, "Zebra FC");
    picker().Klik_ShowFromChallenge(PilihTimUmumManager_Script::TIPE_KITA);
    // A reference, so that it also shows what the picker lists when it is opened again for the
    // other side.
    const auto& rows = picker().listTeamUI;
    const auto id = [](const auto& row) { return row->teamId; };
    const auto place = [&](int team) { return std::ranges::find(rows, team, id); };
    EXPECT_EQ(std::ranges::count(rows, kArgentina, id), 1);
    EXPECT_LT(place(kArgentina), place(kBrazil)) << "it stays where its recorded name stands";
    (*place(kArgentina))->Klik();
    EXPECT_EQ(runtime.teamKitaId, kArgentina);
    // The form closes over some frames, so it is still active right after the tap.
    run(0.5f);
    EXPECT_FALSE(picker().formPilihTimUmum->active());

    // Choosing the same team for the other side is turned down with a message, and the form stays
    // open for another pick. Chile is then accepted without opening it again.
    picker().Klik_ShowFromChallenge(PilihTimUmumManager_Script::TIPE_LAWAN);
    (*place(kArgentina))->Klik();
    EXPECT_EQ(toast(), "A team can't play itself. Pick another!");
    EXPECT_NE(runtime.teamLawanId, kArgentina);
    EXPECT_TRUE(picker().formPilihTimUmum->active());
    (*place(kChile))->Klik();
    EXPECT_EQ(runtime.teamLawanId, kChile);
    EXPECT_EQ(AppManager_Script::instance->formTimChallengeNamaKita->text(), "Zebra FC");

    runtime.instance->SetGameId(kNationsLeague);
    picker().Klik_ShowFromClasico(PilihTimUmumManager_Script::TIPE_KITA);
    EXPECT_EQ(rows.size(), ClassTeam::getTeamArr(kNationsLeague)->size());
}

TEST_F(Choosers, OwnNamesAndLogosOutliveARestart) {
    // The recorded name, the logo and the striker are read before anything is changed, because the
    // resets at the end are compared with them.
    const std::string recorded = shownName(kArgentina),
                      logo = BundleManager_Script::instance->mapTeam.at(kArgentina)->logo;
    const std::string striker = *std::next(BundleManager_Script::instance->GetPemain(kArgentina)->begin(), 9);
    ClassRuntime::instance->SetPropsKita(kArgentina);

    // The zero-width space and the blank do not count, so only two characters remain of the three
    // that are needed.
    rename(kArgentina, "ab \u200B");
    EXPECT_EQ(toast(), "Minimum characters: 3");
    EXPECT_EQ(shownName(kArgentina), recorded);
    // Pieces that look like the game's separators, and the semicolon, are cut out of the name, as
    // it is stored between such marks itself: team id, xyTIMxy, name.
    rename(kArgentina, "Tim xCxCDKCxDKCxGaruda; Raya");
    EXPECT_EQ(store().getData("CUSTOM_TIM_NAMA", ""), "122xyTIMxyTim Garuda Raya");
    EXPECT_EQ(ClassRuntime::instance->teamKita->alias, "Tim");
    ClassTeam::init(1);
    EXPECT_EQ(ClassTeam::arrTeam.at(kArgentina)->alias, "Tim") << "also for teams that are made anew";
    // U+3164 looks blank though Unicode calls it a letter. Without it one character is left, below
    // the minimum of 2.
    renamePlayer(9, "x \u3164");
    EXPECT_EQ(toast(), "Minimum characters: 2");
    renamePlayer(9, "Budi xzPEMAINxzSantoso");
    renamePlayer(0, "Agus");
    // Entries are kept by place, so 0 stands before 9 although it was renamed later. The key ends
    // with the team's id, and the separator typed into the name is gone.
    EXPECT_EQ(store().getData("CUSTOM_PEMAIN_NAMA122", ""), "0xyPEMAINxyAgusxzPEMAINxz9xyPEMAINxyBudi Santoso");
    EXPECT_EQ(ClassRuntime::instance->teamKita->arrPemain.at(9), "Budi Santoso");
    ClassTeam::init(1);
    ClassRuntime::instance->SetProps(kArgentina, kArgentina, 0, 0, 0);
    EXPECT_EQ(ClassRuntime::instance->teamKita->arrPemain.at(9), "Budi Santoso") << "also in a team that is made anew";
    Bitmap red(64, 64);
    std::ranges::fill(red.pixels, 0xffe01010);
    editor().SaveLogoTim(red);
    run(1);

    // The restart keeps the data folder but drops scene and teams, so names and logo can only come
    // from what was stored.
    end();
    begin();
    EXPECT_EQ(shownName(kArgentina), "Tim Garuda Raya");
    ClassRuntime::instance->SetPropsKita(kArgentina);
    EXPECT_EQ(ClassRuntime::instance->teamKita->arrPemain.at(9), "Budi Santoso");
    // The logo keeps the part of its recorded path behind the first slash, with "team_" put before
    // it.
    const std::string file = Folders::files() + "/team_" + logo.substr(logo.find('/') + 1);
    EXPECT_EQ(readImage(file).width, 64);
    editTeam(kArgentina);
    EXPECT_EQ(BundleManager_Script::instance->mapTeam.at(kArgentina)->GetLogoSprite()->path, file);

    editor().Klik_ResetFormLogoTim();
    EXPECT_FALSE(fs::exists(file));
    EXPECT_NE(BundleManager_Script::instance->mapTeam.at(kArgentina)->GetLogoSprite()->path, file);
    editor().Klik_ResetFormNamaTim();
    EXPECT_EQ(shownName(kArgentina), recorded);
    EXPECT_EQ(editor().selectedTimTxt->text(), recorded);
    // Both renamed players are reset, which leaves the stored entry empty.
    for (const int place : {0, 9}) {
        editor().listPemainUI[size_t(place)]->Klik();
        editor().Klik_ResetFormNamaPemain();
    }
    EXPECT_EQ(store().getData("CUSTOM_PEMAIN_NAMA122"), "");
    EXPECT_EQ(ClassRuntime::instance->teamKita->arrPemain.at(9), striker);
    // The reset has also dropped the selection, so there is no player left to save a name for.
    editor().Klik_SaveFormNamaPemain();
    EXPECT_EQ(toast(), "Pick a player first!");

    // Only a small copy tells that a logo is the player's own: what was fetched stays.
    ASSERT_TRUE(writeFile(file, jpegBytes(red, 75)));
    editor().Klik_ResetFormLogoTim();
    EXPECT_TRUE(fs::exists(file));
}

TEST_F(Choosers, DamagedEntriesOfStoredNamesAreSkipped) {
    // The middle entry has no id and is skipped. The last has a part too many, and its first two
    // are used: 111 is "Beta Club".
    store().saveData("CUSTOM_TIM_NAMA", "121xyTIMxyAlphaxzTIMxzbrokenxzTIMxz111xyTIMxyBeta ClubxyTIMxyrest");
    // The names are held in this map, so it is emptied to have them read from the stored text
    // again.
    editor().mapTimData.clear();
    EXPECT_EQ(editor().GetTimDataName_Custom(kBrazil), "Alpha");
    EXPECT_EQ(editor().GetTimDataName_Custom(kChile), "Beta Club");
    EXPECT_EQ(editor().mapTimData.size(), 2u);
    // Place 99 lies outside the roster of 11 and the next entry is empty, so both are passed over.
    // Place 2 comes twice, first with a name of one letter, and ends up as "Bima".
    store().saveData(
        "CUSTOM_PEMAIN_NAMA111", "99xyPEMAINxyNobodyxzPEMAINxzxzPEMAINxz2xyPEMAINxyAxzPEMAINxz2xyPEMAINxyBima");
    const auto roster = editor().ValidateCustomNamaPemain(kChile);
    ASSERT_EQ(roster.size(), 11u);
    EXPECT_EQ(roster[2], "Bima");
}
