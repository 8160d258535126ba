/*
 * Checks how language files are read, how texts and table wordings are turned into the player's
 * language, and how the language chooser behaves. The fixture loads the chooser screen, gathers
 * the log and works in the player's files folder, where tests write small language files of their
 * own. Some tests load a dictionary directly, others pick a language as a click would, and the
 * result is read through Bahasa, Wordings or Ui. The selected language is static and outlives the
 * world, so it is put back after each test.
 */
#include <gtest/gtest.h>

#include "app/AppManager_Script.hpp"
#include "config/Bahasa.hpp"
#include "config/BahasaItem_Script.hpp"
#include "config/BahasaManager_Script.hpp"
#include "config/Wordings.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"
#include "engine/base/files.hpp"
#include "engine/device/folders.hpp"
#include "engine/scene/loader.hpp"
#include "engine/ui/digits.hpp"
#include "engine/ui/ui.hpp"
#include "engine/ui/widgets.hpp"
#include "tests/engine/PlayersFolder.hpp"

namespace {
struct Language : PlayersFolder {
    std::string log;
    // logTo hands back the logger it replaces, which is kept for TearDown. The new one writes into
    // this fixture and must not stay in place after it is gone.
    std::function<void(std::string_view)> usualLog = logTo([this](std::string_view line) { log += line; });
    Ref<BahasaManager_Script> manager;

    void SetUp() override {
        SceneFile::assetsFolder(ASSETS);
        world.clear();
        world.create("store").add<GlobalClass>();
        AppManager_Script::isIpAddressExist = false;
        SceneFile::load("screens/language-chooser.xml", world.root());
        manager = BahasaManager_Script::instance.get();
    }
    void TearDown() override {
        // The world goes first, so that lines logged while it is cleared still reach the fixture's
        // own logger.
        world.clear();
        logTo(usualLog);
        Bahasa::selectedBahasa = Bahasa::BAHASA_INGGRIS;
    }
    void write(const char* file, std::string_view texts) const {
        ASSERT_TRUE(writeFile(pathIn(Folders::files(), file), texts));
    }
    /// The languages on the buttons, in their order.
    std::vector<int> offered(const char* country) {
        // The country is set before the flag, so the first frame that sees the address as known
        // also finds the right country. A few frames then let the buttons settle.
        GlobalClass::instance->setCountry(country);
        AppManager_Script::isIpAddressExist = true;
        for (int i = 0; i < 3; ++i) world.frame();
        std::vector<int> ids;
        for (const auto& item : findAll<BahasaItem_Script>(manager->parent->object())) ids.push_back(item->id);
        return ids;
    }
};
}   // namespace

TEST_F(Language, FilesAreReadLineByLine) {
    // Each line has one oddity: Windows line ends, no blanks around the arrow, no prefix, an empty
    // text, a key that comes twice and a typed \n. KEY_ is removed wherever it stands, so
    // KEY_MONKEY_RUN becomes MONRUN.
    write("lang_test.txt", "Remarks and headings are no texts, nor are lines with two ==> arrows ==> in them\r\n"
                           "KEY_YES ==> Ya\r\nNO==>Tidak\n  KEY_MONKEY_RUN ==> lari \nKEY_EMPTY ==>\n"
                           "KEY_TWICE ==> old\nKEY_TWICE ==> new\nKEY_LINES ==> one\\ntwo {0}");
    // The English texts are loaded first and the test file over them. Keys missing in the second
    // keep their English text, as BABAK_SEMI_FINAL shows.
    manager->LoadDictionaryDefault(Bahasa::arrLangFile[Bahasa::BAHASA_INGGRIS]);
    manager->LoadDictionaryCustom("lang_test.txt");
    for (const auto& [key, text] : std::map<std::string, std::string>{
             {"YES", "Ya"},
             {"KEY_YES", "Ya"},
             {"NO", "Tidak"},
             {"MONRUN", "lari"},
             {"EMPTY", ""},
             {"TWICE", "new"},
             {"LINES", "one\ntwo {0}"},
             {"BABAK_SEMI_FINAL", "Semi-final"},
             {"NOT_THERE_YET", "not there yet"}})
        EXPECT_EQ(Bahasa::Translate(key), text);
    // An unknown key is shown in lower case with blanks, and its name goes to the log so that the
    // gap can be found.
    EXPECT_NE(log.find("Translation Gagal NOT_THERE_YET"), log.npos);
}

TEST_F(Language, AFileWithoutTextsChangesNothing) {
    write("lang_test.txt", "KEY_YES ==> Ya, this file is longer than fifty characters.");
    // Only 17 characters long, so it is not taken for a language file and the texts loaded before
    // stay.
    write("lang_short.txt", "KEY_YES ==> short");
    manager->LoadDictionaryCustom("lang_test.txt");
    for (const char* file : {"lang_short.txt", "lang_missing.txt", "../store-password"}) {
        manager->LoadDictionaryCustom(file);
        EXPECT_EQ(Bahasa::Translate("YES"), "Ya, this file is longer than fifty characters.") << file;
    }
}

TEST_F(Language, ArabicHasItsOwnDigitsAndKeepsThePlacesToFill) {
    // The second entry only makes the file long enough to be accepted.
    write("lang_test.txt",
          "KEY_COINS ==> مُحَمَّد لديه {0} من 250 {1} F1\nKEY_SOMETHING ==> long enough to count as a language file");
    manager->LoadDictionaryCustom("lang_test.txt");
    EXPECT_EQ(Bahasa::Translate("COINS"), "مُحَمَّد لديه {0} من 250 {1} F1");
    // Only the selected language changes, the dictionary is the same. Vowel marks and digits are
    // therefore handled when a text is asked for, not when it is loaded. The places {0} and {1}
    // must keep their digits or they could not be filled, and so does F1.
    Bahasa::selectedBahasa = Bahasa::BAHASA_ARABIC;
    EXPECT_EQ(Bahasa::Translate("COINS"), "محمد لديه {0} من ٢٥٠ {1} F1");
}

TEST_F(Language, WordingsOfTheTablesAreShownInThePlayersLanguage) {
    struct Case {
        int language;
        const char *given, *shown;
    };
    // The given wordings are English or Indonesian. Numbers, dates and percent signs follow the
    // habits of the language, while names, scores and numbers with odd grouping such as 1234,567
    // stay as they are.
    constexpr Case kCases[] = {
        {Bahasa::BAHASA_GERMANY, "Super Dance 2", "Supertanz 2"},
        {Bahasa::BAHASA_GERMANY, "TANPA EFEK", "KEIN EFFEKT"},
        {Bahasa::BAHASA_INGGRIS, "TIDAK AKTIF", "INACTIVE"},
        {Bahasa::BAHASA_INDONESIA, "Hard", "Sulit"},
        {Bahasa::BAHASA_SPANISH, "-:: Regional League ::-", "-:: Liga regional ::-"},
        {Bahasa::BAHASA_TURKI, "ALBANIA vs ITALY (3-0)", "ARNAVUTLUK vs İTALYA (3-0)"},   // with the Turkish capital
        {Bahasa::BAHASA_GERMANY, "Win 3 | Draw 1 | Points 10", "Siege: 3 | Remis: 1 | Punkte: 10"},
        {Bahasa::BAHASA_GERMANY, "5 Januari 2026 10:07:42", "5. Jan. 2026, 10:07"},
        {Bahasa::BAHASA_GERMANY, "05/01/2026 10:07:42", "5. Jan. 2026, 10:07"},
        {Bahasa::BAHASA_THAI, "5 Mei 2026", "5 พ.ค. 2026"},
        {Bahasa::BAHASA_BENGALI, "5 Mei 2026", "5 মে, 2026"},
        {Bahasa::BAHASA_GERMANY, "+16,500", "+16.500"},
        {Bahasa::BAHASA_TURKI, "89%", "%89"},
        {Bahasa::BAHASA_GERMANY, "89%", "89\u00A0%"},
        {Bahasa::BAHASA_GERMANY, "12 [340 Poin]", "12 [Punkte: 340]"},
        {Bahasa::BAHASA_FRANCE, "Extra Bonus : 1,500", "Bonus\u00A0: 1\u202F500"},
        {Bahasa::BAHASA_INDIA, "1234,567", "1234,567"},   // no number of ours
        {Bahasa::BAHASA_ARABIC, "ITALY | التصفيات | Match 1", "إيطاليا | التصفيات | المباراة ١"},
        {Bahasa::BAHASA_GERMANY, "The goal does not move.\nTake the time to look up before you shoot.",
         "Das Tor läuft nicht weg.\nSchau erst hoch, dann schieß."},
        {Bahasa::BAHASA_GERMANY, "Persija City", "Persija City"},   // a name
        {Bahasa::BAHASA_GERMANY, "LIVE : Persija City", "LIVE: Persija City"},
        {Bahasa::BAHASA_CHINESE, "LIVE : Persija City", "直播：Persija City"},
        {Bahasa::BAHASA_GERMANY, "2–0", "2–0"},
    };
    EXPECT_EQ(Wordings::Shown("Hard"), "Hard");   // no language has been chosen yet
    for (const Case& one : kCases) {
        manager->Klik_Pilih_Bahasa(one.language);
        EXPECT_EQ(Wordings::Shown(one.given), one.shown);
    }
    // Relies on the last row above having left German selected: the grouping comma of 1,500
    // becomes a point.
    EXPECT_EQ(Ui::translated("YOU_WILL_CHARGED_FOR_SURE", {"1,500"}), "Das kostet dich 1.500 Münzen. Weiter?");
}

TEST_F(Language, TurkishCapitalsHaveTheirDotsButNotInNamesFromElsewhere) {
    manager->Klik_Pilih_Bahasa(Bahasa::BAHASA_TURKI);
    // In Turkish a small i becomes İ, but not in the club's name, so capitals cannot be made
    // letter by letter without looking at the word.
    EXPECT_EQ(Wordings::Capitals("3. hafta: Persib, İtalya"), "3. HAFTA: PERSIB, İTALYA");
    EXPECT_EQ(Wordings::Capitals("Bitir, şampiyon!"), "BİTİR, ŞAMPİYON!");
    EXPECT_EQ(Wordings::Capitals("Quarrix"), "QUARRIX");   // though texts have the game's name
    manager->Klik_Pilih_Bahasa(Bahasa::BAHASA_GERMANY);
    EXPECT_EQ(Wordings::Capitals("Persib"), "PERSIB");
}

TEST_F(Language, ANameWithinAnArabicTextKeepsItsDigits) {
    manager->Klik_Pilih_Bahasa(Bahasa::BAHASA_ARABIC);
    // A name that is filled in is wrapped in the isolates U+2068 and U+2069, and the digits
    // between them are left alone. A bare number, as in the week below, gets no isolates and does
    // change.
    EXPECT_EQ(ui::withArabicDigits(Ui::translated("UI_BOARD_LOYALTY", {"Legend 2010"})),
              "مستوى ولاء \u2068Legend 2010\u2069");
    EXPECT_EQ(Ui::translated("UI_WEEK", {"4"}), "الجولة ٤");
}

TEST_F(Language, ANameThatRunsFromTheRightTurnsNoSentenceRound) {
    manager->Klik_Pilih_Bahasa(Bahasa::BAHASA_KOREA);
    // One Hebrew and one Arabic name. Without the isolates their direction could reorder the # and
    // the Korean word around them.
    for (const char* name : {"שלום", "سلمى"})
        EXPECT_EQ(Ui::translated("UI_BOARD_LOYALTY", {name}), text("#\u2068", name, "\u2069 팬심"));
}

TEST_F(Language, ButtonsFollowTheCountry) {
    EXPECT_EQ(offered("ID"), (std::vector{1, 0, 11, 5, 2, 3, 10, 4, 7, 12, 23, 8, 9, 18, 6, 22, 21, 19, 20, 24}));
}
TEST_F(Language, ACountryOfTwoRegionsBelongsToTheFirst) {
    // Compared with the usual order only 11 moves, up to third place. A country that matched both
    // of its regions would be sorted twice.
    EXPECT_EQ(offered("EG"), (std::vector{1, 0, 11, 2, 3, 4, 7, 12, 5, 8, 9, 10, 23, 18, 6, 22, 21, 19, 20, 24}));
}
TEST_F(Language, UnknownCountriesGetTheUsualOrder) {
    // Country codes are matched in capitals, so the small letters make this one unknown.
    EXPECT_EQ(offered("gb"), (std::vector{1, 0, 2, 3, 4, 7, 12, 5, 11, 8, 9, 10, 23, 18, 6, 22, 21, 19, 20, 24}));
}

TEST_F(Language, TheStartWaitsForATapThatChangesEveryText) {
    auto& shell = world.create("shell").add<AppManager_Script>();
    // While it is switched off the shell cannot advance openingStep by itself, so any change below
    // comes from the chooser.
    shell.setEnabled(false);   // the test itself has come as far as the chooser
    shell.openingStep = 0;
    AppManager_Script::isIpAddressExist = true;
    const auto heading = find<Text>("chooser/heading");
    for (int i = 0; i < 40; ++i) world.frame();
    manager->Open();
    world.frame();
    ASSERT_TRUE(manager->popupBahasa->active());
    // Having the address and the open chooser is not enough: the step stays at 0 until a language
    // is tapped.
    EXPECT_EQ(shell.openingStep, 0);
    EXPECT_FALSE(manager->isLoadedCompletely);
    EXPECT_EQ(heading->text(), "Choose your language");

    find<BahasaItem_Script>("language-id")->Klik();
    // No frame has run since the tap, so texts already on screen must change within Klik itself.
    EXPECT_EQ(heading->text(), "Pilih bahasamu");
    EXPECT_EQ(Bahasa::Translate("YES"), "Ya");
    EXPECT_EQ(Bahasa::GetBahasa(), 0);
    int marked = 0;
    for (const auto& item : findAll<BahasaItem_Script>(manager->parent->object()))
        marked += item->object().get<Widget>()->chosen();
    EXPECT_EQ(marked, 1);
    for (int i = 0; i < 20; ++i) world.frame();
    EXPECT_EQ(shell.openingStep, 1);
    EXPECT_FALSE(manager->popupBahasa->active());
}

TEST_F(Language, FilledPlacesTooHaveArabicDigits) {
    write("lang_test.txt", "KEY_WAIT ==> بعد {0} د.\nKEY_SOMETHING ==> long enough to count as a language file");
    manager->LoadDictionaryCustom("lang_test.txt");
    // The dictionary was loaded by hand, without a choice in the chooser, so the flag is set by
    // hand too.
    manager->isLoadedCompletely = true;
    Bahasa::selectedBahasa = Bahasa::BAHASA_ARABIC;
    // The 12 comes from the caller and not from the file, so digits must also be turned in what is
    // filled in.
    EXPECT_EQ(Ui::translated("WAIT", {"12"}), "بعد ١٢ د.");
}
