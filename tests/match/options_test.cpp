// Dances, celebrations, goal effects and fireballs: chosen, bought, and seen in the match.
#include <gtest/gtest.h>

#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "core/SplashManager_Script.hpp"
#include "cosmetics/Beli_Script.hpp"
#include "cosmetics/CelebrationManager_Script.hpp"
#include "cosmetics/DanceManager_Script.hpp"
#include "cosmetics/FireballEffectsManager_Script.hpp"
#include "cosmetics/GoalEffectsManager_Script.hpp"
#include "engine/render/effect.hpp"
#include "engine/ui/widgets.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/player/Player_Script.hpp"
#include "modes/InGameExtended.hpp"
#include "tests/matches/Hands.hpp"
#include "tests/matches/MatchBench.hpp"

namespace {

// Chooses and buys dances, celebrations, goal effects and fireballs through the menus, then checks
// what is stored and what the match shows. Each test starts from a match that has been kicked off,
// and reaches the managers through their shared instances. A choice goes from a tapped row into
// the store as a list of row numbers joined by dashes, and from there to the next goal or kick.
// The menu has to be left again before the match plays on.
class Looks : public testing::Test {
protected:
    void SetUp() override { bench.KickOff(); }
    // A fault logged anywhere during the test fails it, even if all its expectations held.
    void TearDown() override { EXPECT_EQ(faultsLogged(), 0); }

    static InGameState_Script& game() { return *InGameState_Script::instance; }
    static DanceManager_Script& dances() { return *DanceManager_Script::instance; }
    // Adds the difference to what is there, which is negative when the wallet holds more. From
    // 7999 to 8000 it adds 1.
    static void SetCoins(int coins) { store().AddCoin(coins - store().GetCoin()); }
    // The key is made of the family's table and its active game, so the answer depends on which
    // game was loaded last. The fallback \"absent\" tells a missing entry from an empty one.
    static std::string Stored(const OptionFamily& family) {
        return store().getData(text(family.TABLE, family.activeGameId), "absent");
    }
    void Tap(std::string_view button, float within_s = 3) { bench.Tap(button, within_s, 0.4f); }
    // A row may lie outside the visible part of its list, so it is scrolled into view first, with
    // a pause on either side for the list to settle.
    void TapRow(const std::string& list, const std::string& row) {
        bench.Run(0.4f);
        find<Scroll>(list + "/list")->reveal(*find<Widget>(list + "/" + row));
        bench.Run(0.6f);
        Tap(list + "/" + row);
    }
    void OpenEditor(std::string_view button) {
        // Tests open several editors in a row; the menu is opened only if it is not open already.
        if (game().state != InGameState::MENU_GAME) game().Click_GameMenu_Open();
        Tap("game-menu/tab-1");
        Tap(button);
    }
    // The last touch is set first, so that the goal belongs to man 9. The ASSERT leaves only this
    // helper when it fails, and the calling test goes on.
    void Score() {
        Sphere& ball = *game().sphere;
        game().SetLastTouched(game().playersScript[9]->object());
        ball.GiveTo(*game().playersScript[9]);
        ball.Free();
        ball.object().place({3, 2, 53});
        ball.rgBody->velocity({0, 0, 25});
        ASSERT_TRUE(bench.RunUntil(InGameState::GOAL, 2));
    }
    static int Dancing(std::string_view clip) {
        return int(std::ranges::count_if(
            game().playersScript, [&](const auto& man) { return man->IsPlaying_Animator(clip); }));
    }

    MatchBench bench;
};

TEST_F(Looks, ABoughtDanceAndGoalEffectShowAtTheNextGoal) {
    SetCoins(7999);
    OpenEditor("edit-dances");
    TapRow("dances", "dance-13");
    Tap("offer/yes");
    EXPECT_EQ(store().GetCoin(), 7999) << "one coin short";
    SetCoins(8000);
    // The offer is still open after the refusal, so the same button buys as soon as the coins
    // suffice.
    Tap("offer/yes");
    EXPECT_EQ(store().GetCoin(), 0);
    // Confirms once more after the purchase; the store must still hold the clip a single time.
    Beli_Script::instance->Klik_ConfirmYes();
    EXPECT_EQ(store().getPembelian("DANCE_", ""), "mx_dance_chicken");
    EXPECT_FALSE(dances().IsChosen(13)) << "buying is not choosing";
    // Rows 0, 3 and 4 are the choice where nothing is stored. Tapping them switches them off,
    // which leaves only 13.
    for (const char* row : {"dance-13", "dance-0", "dance-3", "dance-4"}) TapRow("dances", row);
    EXPECT_EQ(Stored(dances()), "13-");
    Tap("dances/done");

    SetCoins(8500);
    OpenEditor("edit-goal-effects");
    TapRow("goal-effects", "goal-effect-13");
    Tap("offer/yes");
    // Effect 0 is switched off after 13 is chosen, so that the goal below can only show 13.
    for (const char* row : {"goal-effect-13", "goal-effect-0"}) TapRow("goal-effects", row);
    Tap("goal-effects/done");
    Tap("game-menu/resume");
    ASSERT_TRUE(bench.RunUntil(InGameState::PLAYING, 5));

    Score();
    const auto effect = InGameExtended::instance->arrExplosion[13];
    EXPECT_TRUE(bench.RunUntil([&] { return effect->active(); }, 2));
    EXPECT_EQ(effect->get<Effect>()->name, "LAND DETONATOR");
    EXPECT_TRUE(bench.RunUntil([] { return Dancing("mx_dance_chicken") >= 3; }, 40));

    // The dance is changed in the middle of the celebration, through the button that appears
    // there.
    Tap("ChangeCelebrationMenu_2", 20);
    TapRow("dances", "dance-1");
    bench.Run(2);
    EXPECT_GE(Dancing("nuw_dance_samba_2"), 3) << "they try it out at once, and stay with it";
}

TEST_F(Looks, StoredChoicesAreReadLenientlyAndDancedInTurn) {
    // An empty entry gives the standard rows, a repeated row counts once and the order is kept.
    // Unusable parts do not spoil the rest: \"98-x--28\" still yields 28. But \"99-\" leaves no
    // row at all and does not fall back to the standard.
    const std::pair<const char*, std::vector<int>> kCases[] = {
        {"", {0, 3, 4}}, {"7-2-7-", {7, 2}}, {"98-x--28", {0, 28}}, {"99-", {}}};
    for (const auto& [stored, rows] : kCases) {
        store().saveData("DANCE_77", stored);
        dances().Load(77);
        EXPECT_EQ(dances().mapActiveData, rows) << stored;
    }
    EXPECT_EQ(dances().getAktifInfo(), "Not Available");

    dances().selectedDanceAnimasiIndex = 1;
    // Every Load moves on to the next chosen row. Game 78 has the three standard rows, so the
    // fourth Load comes round to the first clip again.
    for (const char* clip : {"praying_2020_standard", "capoeira_macaco", "sujud_new", "praying_2020_standard"}) {
        dances().Load(78);
        EXPECT_EQ(dances().selectedDanceAnimasi_v2, clip);
    }
    // Load has written the standard choice into the store for game 78; otherwise this would read
    // \"absent\".
    EXPECT_EQ(Stored(dances()), "0-3-4");
}

TEST_F(Looks, TheComputerDancesAfterItsCountryAndOnlyAnewForANewGoal) {
    game().Click_GameMenu_Open();   // the match's clock stands
    ClassRuntime::instance->teamLawanId = 122;
    EXPECT_EQ(dances().getDanceAnimasiLawan(), "celeb_dance_despacito");
    ClassRuntime::instance->teamLawanId = 102;
    // A new dance needs both a new minute and some time since the last one. These seconds supply
    // the time, so the change below comes with the minute alone.
    bench.Run(7);
    EXPECT_EQ(dances().getDanceAnimasiLawan(), "celeb_dance_despacito") << "the same minute";
    ++ScorerTimeHUD::instance->minutes;
    EXPECT_EQ(dances().getDanceAnimasiLawan(), "capoeira_martelo");
    ClassRuntime::instance->teamLawanId = 122;
    // This time the minute moves on but no time is run, so the dance stays although the country
    // has changed.
    ++ScorerTimeHUD::instance->minutes;
    EXPECT_EQ(dances().getDanceAnimasiLawan(), "capoeira_martelo") << "too soon";
}

TEST_F(Looks, AThirdFireballTakesThePlaceOfTwoAndRowsKeepTheirLocks) {
    FireballEffectsManager_Script& fireballs = *FireballEffectsManager_Script::instance;
    store().setPembelian("FIREBALL_EFFECTS_", "Eagle Attack");
    OpenEditor("edit-fireballs");
    TapRow("fireballs", "fireball-2");
    EXPECT_EQ(Stored(fireballs), "2-");
    OptionalSimple_Script& row = *fireballs.listUI[0];
    // Two clicks without a frame between them. Were both counted, the second would switch the row
    // off again.
    row.Klik(), row.Klik();
    EXPECT_EQ(Stored(fireballs), "2-0-") << "a double tap counts once";
    // Rows 2 and 0 are both chosen here, yet only one of the two effects may burn on the ball.
    game().sphere->ApplySpecialEffects();
    EXPECT_TRUE(game().sphere->efekSuperGaruda->active());
    EXPECT_FALSE(game().sphere->efekOrbsPutih->active());

    row.SetLockedByDays(3, 2);
    TapRow("fireballs", "fireball-0");
    EXPECT_EQ(SplashManager_Script::instance->message, "Available on Day 3");
    // The lock by days has not been lifted, but the message now speaks of the rank, so that lock
    // goes first.
    row.SetLockedByRank(true);
    TapRow("fireballs", "fireball-0");
    EXPECT_EQ(SplashManager_Script::instance->message, "Available for Rank 0");
    EXPECT_EQ(Stored(fireballs), "2-0-");

    dances().Klik_Open();
    // Row 20 holds the same clip as row 10, so buying the one unlocks the other, while row 21
    // stays locked.
    dances().SavePembelian(10);
    EXPECT_FALSE(dances().listUI[20]->lockedByPremium) << "the same clip";
    EXPECT_TRUE(dances().listUI[21]->lockedByPremium);
}

TEST_F(Looks, EveryRowHasItsClipOrEffect) {
    for (const OptionFamily* family :
         std::initializer_list<const OptionFamily*>{&dances(), CelebrationManager_Script::instance.get()})
        for (size_t row = 0; row < family->listData.size(); ++row) {
            // Each click on the tester is expected to show the next clip, so there must be exactly
            // one for every row, in the order of listData.
            if (family == &dances()) dances().Klik_Tester_Dance();
            else CelebrationManager_Script::instance->Klik_Tester_Dance();
            EXPECT_TRUE(bench.RunUntil([&] { return Dancing(family->listData[row].content) > 0; }, 0.5f))
                << family->listData[row].content;
        }
    const auto& effects = GoalEffectsManager_Script::instance->listData;
    ASSERT_EQ(effects.size(), InGameExtended::instance->arrExplosion.size());
    // Effects are looked up by the option's own index and not by its position in the list. An
    // entry without an Effect is passed over.
    for (const OptionalData& option : effects)
        if (const auto* effect = InGameExtended::instance->arrExplosion[size_t(option.index)]->get<Effect>())
            EXPECT_EQ(effect->name, option.content);
    EXPECT_EQ(FireballEffectsManager_Script::instance->listData.size(), game().sphere->arrEffects.size());
}

TEST_F(Looks, TheChampionsTableMendsWhatIsStoredAndNamesOpenOverTheMenu) {
    EXPECT_EQ(store().getData("_SELEBRASI_SETING_TABLE", ""), "1-1-1-1-0-0-0-0-0-0-0");
    // Only three of the eleven places are stored. Reading must keep them as they are and fill the
    // others from the standard, which makes the fourth a 1.
    store().saveData("_SELEBRASI_SETING_TABLE", "1-0-2");
    game().initSelebrasiAvailable();
    EXPECT_EQ(store().getData("_SELEBRASI_SETING_TABLE", ""), "1-0-2-1-0-0-0-0-0-0-0");
    OpenEditor("game-menu/podium");
    EXPECT_EQ(game().CelebrasiItemTextArr[2]->text(), "LOCKED");
    // Places 0 and 3 are on and are switched off here, while tapping the locked 2 changes nothing.
    // With none left on, the text says RANDOM.
    for (const char* row : {"champions/dance-2", "champions/dance-0", "champions/dance-3"}) Tap(row);
    EXPECT_EQ(game().menu_SelebrasiText->text(), "RANDOM ");
    Tap("champions/dance-10");
    EXPECT_EQ(game().CelebrasiGolAktifList, std::vector<std::string>{"celeb_dance_minang"});
    Tap("champions/close");

    // The names open over the menu, so closing them must leave the menu there with its resume
    // button.
    Tap("their-names");
    Tap("names/editor/close");
    Tap("game-menu/resume");
    EXPECT_TRUE(bench.RunUntil(InGameState::PLAYING, 5));
}

}   // namespace
