// Half time, the offer of more time, full time, the result and its coins.
#include <gtest/gtest.h>

#include "app/AppManager_Script.hpp"
#include "commentary/GameHistory.hpp"
#include "competitions/ClassHistori.hpp"
#include "competitions/PialaDuniaManager_Script.hpp"
#include "config/Settingan.hpp"
#include "content/ClassRuntime.hpp"
#include "engine/ui/widgets.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/Outcome.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "tests/match/EmptyPitch.hpp"
#include "tests/matches/Hands.hpp"
#include "tests/matches/MatchBench.hpp"

namespace {
using enum InGameState;

// The tests work on a match that has really kicked off, but set score, half and clock directly
// instead of playing. That way a test reaches any ending within moments and still goes through the
// game's own code.
class Endings : public testing::Test {
protected:
    void SetUp() override {
        match.KickOff();
        game = InGameState_Script::instance.get();
        runtime = ClassRuntime::instance.get();
    }
    void TearDown() override { EXPECT_EQ(faultsLogged(), 0); }

    // Passes a setting in by the same call that takes over fetched settings, with a map of just
    // one entry.
    static void Set(const std::string& key, const std::string& value) {
        Settingan::mapSettingFromFirebase(std::map<std::string, std::string>{{key, value}}, key);
    }
    void SetClock(int minute) { match.SetClock(minute); }
    void Tap(std::string_view button) { match.Tap(button, 15, 0.6f); }
    static std::string Shown(std::string_view path) { return find<Text>(path)->text(); }

    void ReachFullTime(int ours, int theirs) {
        // State and half are set anew, so this can be called several times within one test.
        // StepHalves is called directly: when this returns, the whistle has gone and the state
        // shows whether a break or a shoot-out follows.
        game->state = PLAYING;
        game->bFirstHalf = 1;
        game->OfferAdditionalTime = true;
        game->score_kita = ours, game->score_lawan = theirs;
        SetClock(90);
        game->StepHalves();
    }
    void Enter(int kind, int level, int round = -1) {
        // The level is kept in three places, in the runtime, the game and the stored history, and
        // they must agree. The maximum of 20 lies well above the levels used here, so that none of
        // them counts as the last one.
        runtime->tipe = kind, runtime->level = game->currentLevel = level, runtime->putaran = round;
        runtime->levelMax = 20;
        ClassHistori::SetActiveLevel(runtime->gameId, runtime->teamKitaId, level);
    }
    void HandOut(int ours, int theirs) {
        // Resets only the part of the game that belongs to MatchBreaks. A result is handed out
        // once for each match, so without this the second call in a test would do nothing.
        static_cast<MatchBreaks&>(*game) = {};
        game->score_kita = ours, game->score_lawan = theirs;
        game->Klik_PopupEndResume_Continue();
    }
    int ActiveLevel() const { return ClassHistori::GetActiveLevel(runtime->gameId, runtime->teamKitaId); }

    MatchBench match;
    Ref<InGameState_Script> game;
    Ref<ClassRuntime> runtime;
};

constexpr int kLeague = GlobalClass::SOCCER_TIPE_LIGA, kCup = GlobalClass::SOCCER_TIPE_TURNAMEN,
              kDuel = GlobalClass::SOCCER_TIPE_CLASICO, kWorldCup = GlobalClass::SOCCER_TIPE_ROAD_TO_PIALA_DUNIA;

TEST_F(Endings, HalfTimeShowsTheFiguresAndTheComputerKicksOffAgain) {
    game->score_kita = 1, game->goalerKita = "Hakim : 12";
    SetClock(45);
    ASSERT_TRUE(match.RunUntil(ISTIRAHAT_BABAK, 1));
    // 2000 of 3000 is 66.7 percent. We are given 66 and the others the rest, so 34 is expected for
    // them and not 33, and both figures add up to 100.
    game->possKita = 2000, game->possLawan = 1000;
    match.Run(1.5f);
    EXPECT_TRUE(game->popupMidhalf->active()) << "nothing is waited for";
    EXPECT_EQ(Shown("popupMidhalf/goals-ours"), "1");
    EXPECT_EQ(Shown("popupMidhalf/home/scorers"), "Hakim 12'");
    EXPECT_EQ(Shown("popupMidhalf/possession/theirs"), "34%");
    Tap("popupMidhalf/continue");
    EXPECT_EQ(game->state, PREPARE_TO_KICK_OFF);
    // The flag says which side is to be kicked off against: the computer's team starts the second
    // half.
    EXPECT_TRUE(game->startedByOponentKegolan && !game->startedByKitaKegolan);
    match.KickOff();
    match.Run(3);
    EXPECT_EQ(game->bFirstHalf, 1);
    EXPECT_EQ(ScorerTimeHUD::instance->minutes, 45);
}

TEST_F(Endings, AShotThatIsOnItsWayAtHalfTimeStillCounts) {
    game->sphere->Free();
    EmptyPitch::PutBall({3, 0.4f, 51}, {0, 2, 25});
    // The signal has to be raised before the clock reaches 45, since a shot under way holds the
    // half-time whistle back until the ball has arrived.
    GoalKeeper_Script::RaiseShotSignal(tags::kPlayerKita, game->sphere->position(), 1);
    SetClock(45);
    ASSERT_TRUE(match.RunUntil(GOAL, 1));
    EXPECT_EQ(game->score_kita, 1);
}

TEST_F(Endings, ABannerHasItsCardAndItsTime) {
    Set("CUSTOM_ADMOB", "99");
    SetClock(45);
    ASSERT_TRUE(match.RunUntil(ISTIRAHAT_BABAK, 1));
    match.Run(6);
    EXPECT_EQ(Shown("popupMidhalfIklan/words"), "Half time!");
    // After 6 the card is still up and can't be tapped away. The Tap below has a limit of 15,
    // within which the button becomes free.
    EXPECT_FALSE(Hands::Tap("popupMidhalfIklan/continue"));
    Tap("popupMidhalfIklan/continue");
    EXPECT_TRUE(game->popupMidhalf->active());
}

TEST_F(Endings, MoreTimeIsOfferedOnceToWhoDoesNotLead) {
    Set("CUSTOM_ADMOB", "99");
    // At 1-0 we lead and nothing is offered. The equaliser alone brings the offer up, and the
    // clock stands still until it is answered.
    game->bFirstHalf = 1, game->score_kita = 1;
    SetClock(85);
    match.Run(0.5f);
    EXPECT_FALSE(game->popupAdditionalTime->active());
    game->score_lawan = 1;
    match.Run(0.5f);
    EXPECT_EQ(Clock::scale, 0);
    EXPECT_EQ(Shown("popupAdditionalTime/offer"), "Watch video ads to get Additional Time (20')?");
    Tap("popupAdditionalTime/decline");
    EXPECT_EQ(Clock::scale, 1);
    EXPECT_FALSE(game->popupAdditionalTime->active());
    // Still 1-1 and so still without a lead, yet the match ends, because a declined offer is not
    // made again.
    SetClock(90);
    EXPECT_TRUE(match.RunUntil(ISTIRAHAT_BABAK, 1));
}

TEST_F(Endings, WithoutAdvertsNobodyIsInterruptedByTheOffer) {
    game->bFirstHalf = 1;
    SetClock(90);
    EXPECT_TRUE(match.RunUntil(ISTIRAHAT_BABAK, 1));
    EXPECT_FALSE(game->popupAdditionalTime->active());
}

TEST_F(Endings, AWatchedVideoMakesTheMatchLast110Minutes) {
    Set("CUSTOM_ADMOB", "99");
    game->bFirstHalf = 1;
    SetClock(90);   // the offer holds the final whistle back
    Tap("popupAdditionalTime/watch");
    EXPECT_EQ(game->state, PLAYING);
    Tap("reward/ok");
    // The video adds 20 minutes to the 90: at 109 play goes on, at 110 it ends.
    SetClock(109);
    match.Run(0.5f);
    EXPECT_EQ(game->state, PLAYING);
    EXPECT_EQ(Clock::scale, 1);
    SetClock(110);
    EXPECT_TRUE(match.RunUntil(ISTIRAHAT_BABAK, 1));
}

TEST_F(Endings, TheStadiumDoesNotFlashUpBetweenTheLastCards) {
    ReachFullTime(0, 1);
    ASSERT_TRUE(match.RunUntil([&] { return game->popupEndFull->active(); }, 5));
    match.Run(0.5f);
    game->Klik_PopupSecondHalf_Continue();
    // Condition and check in one: it runs at each step of the wait, so a single moment without
    // either card fails the test.
    const auto nextCardIsThere = [&] {
        EXPECT_TRUE(game->popupEndFull->active() || game->popupEndResume->active());
        return game->popupEndResume->active();
    };
    EXPECT_TRUE(match.RunUntil(nextCardIsThere, 1));
    match.Run(0.5f);
    EXPECT_FALSE(game->popupEndFull->active());
}

TEST_F(Endings, AWonLeagueMatchIsStoredAndPaidOnce) {
    SetClock(5);
    // Looks at the clock, so it has to come while that still stands at minute 5, before full time
    // moves it to 90.
    game->CheckForQuickGoal();
    ReachFullTime(2, 0);
    EXPECT_EQ(ActiveLevel(), 1) << "with the whistle, whatever becomes of the windows";
    EXPECT_GT(store().getDataInt("UNCLAIMED_MATCH_BONUS_", 0), 0);
    const int coins = store().GetCoin();
    match.Run(1.5f);
    EXPECT_EQ(Shown("popupEndFull/heading"), "FINAL SCORE");
    EXPECT_EQ(Shown("popupEndFull/shots/ours"), "2") << "no fewer than goals, whatever these were";
    Tap("popupEndFull/continue");
    EXPECT_EQ(Shown("popupEndResume/conclusion"), "Points earned: 3. Keep climbing the table!");
    Tap("popupEndResume/continue");
    // A second press on a button already used. Level, match counter and bonus must stay as the
    // first one left them.
    game->Klik_PopupEndResume_Continue();
    EXPECT_EQ(ActiveLevel(), 1);
    EXPECT_EQ(InGameState_Script::getRealMatchCounter(), 1);

    // Two goals, none conceded, the early goal and the extra for a win. The coins are only added
    // with the claim, and the payment at the next start then finds nothing left.
    const int bonus =
        2 * game->GOL_VALUE + game->CLEANSHEET_VALUE + game->QUICK_GOL_VALUE + game->SPECIAL_BONUS_TURNAMEN_PENYISIHAN;
    EXPECT_EQ(game->totalBonusValue, bonus);
    EXPECT_EQ(store().GetCoin(), coins);
    Tap("popupEndBonus/claim");
    InGameState_Script::PayUnclaimedBonus();   // as the next start does
    EXPECT_EQ(store().GetCoin(), coins + bonus);
    EXPECT_TRUE(match.IsOver());
    EXPECT_EQ(Shown("league/match/number"), "Week 2") << "where the next one can be started";
}

TEST_F(Endings, WhatIsDecidedIsInTheSaveBeforeAnyWindowIsClosed) {
    // Run once right after the shoot-out and once after the windows, with the same numbers, to
    // show that closing windows neither adds a match nor raises the bonus.
    const auto expectKept = [&](int nextLevel, int bonus) {
        EXPECT_EQ(ActiveLevel(), nextLevel);
        EXPECT_EQ(store().getDataInt("UNCLAIMED_MATCH_BONUS_", 0), bonus) << "what the next start pays";
        EXPECT_EQ(InGameState_Script::getRealMatchCounter(), 1);
    };
    Enter(kCup, 3);
    ReachFullTime(1, 1);
    ASSERT_EQ(game->state, PINALTI);
    Tap("penalty-windows/start/continue");
    Tap("penalty-windows/tips/continue");
    EXPECT_EQ(ActiveLevel(), 3) << "nothing is decided yet";
    // The shoot-out is set to 5-4 instead of being played. With the 1-1 before it the result is
    // 6-5, and the bonus counts all six goals as ours, including those from the spot.
    game->pinaltiSkorKita = 5, game->pinaltiSkorLawan = 4;
    game->pinaltiExecutionDone = true;
    game->_Click_Pinalti_Done();
    const int bonus = 6 * game->GOL_VALUE + game->TOTAL_GOL_HIGH_VALUE + game->SPECIAL_BONUS_TURNAMEN_PEREMPAT_FINAL;
    expectKept(4, bonus);

    const int coins = store().GetCoin();
    Tap("penalty-windows/to-result/continue");
    Tap("penalty-windows/result/continue");
    Tap("popupEndFull/continue");
    EXPECT_NE(Shown("popupEndResume/conclusion").find("to the SEMI-FINAL"), std::string::npos);
    EXPECT_EQ(text(game->score_kita, ":", game->score_lawan), "6:5");
    Tap("popupEndResume/continue");
    expectKept(4, bonus);
    Tap("popupEndBonus/claim");
    EXPECT_EQ(store().GetCoin(), coins + bonus);
}

TEST_F(Endings, ARatingIsAskedForWhereTheSettingsWantIt) {
    Set("ENABLE_RATING", "1");
    Set("ENABLE_RATING_AFTER_MATCH", "1");
    HandOut(2, 0);
    Tap("popupEndBonus/claim");
    Tap("rating/skip");
    EXPECT_EQ(InGameState_Script::RatingGet(), 0);
    EXPECT_TRUE(match.IsOver());
}

TEST_F(Endings, ABonusThatWasNotClaimedIsInTheSaveAndPaidAtTheNextStart) {
    const int coins = store().GetCoin();
    HandOut(0, 3);
    // Writing the save out, deleting the bonus and reading the save back stands for a restart of
    // the app. Paying twice afterwards must give the 250 only once.
    const std::string saved = store().mapToString();
    store().deleteData("UNCLAIMED_MATCH_BONUS_");
    store().stringToMap(saved);
    InGameState_Script::PayUnclaimedBonus();
    InGameState_Script::PayUnclaimedBonus();
    EXPECT_EQ(store().GetCoin(), coins + 250);
}

TEST_F(Endings, EveryDrawnKnockOutMatchGoesToPenalties) {
    // Cup levels 0 to 2 are the group and 3 to 5 the knock-out ties; in the world cup only round 3
    // is knock-out. A draw is therefore allowed at cup level 2 but not at level 3. The others
    // score one in each case.
    const struct {
        int kind, level, round, ours;
        bool penalties;
    } cases[] = {
        {kLeague, 4, -1, 1, false}, {kDuel, 4, -1, 1, false},   {kCup, 2, -1, 1, false},     {kCup, 3, -1, 1, true},
        {kCup, 5, -1, 1, true},     {kCup, 4, -1, 0, false},    {kWorldCup, 3, 2, 1, false}, {kWorldCup, 0, 3, 1, true},
        {kWorldCup, 2, 3, 1, true}, {kWorldCup, 3, 3, 1, true}, {kWorldCup, 0, 3, 2, false},
    };
    for (const auto& [kind, level, round, ours, penalties] : cases) {
        Enter(kind, level, round);
        ReachFullTime(ours, 1);
        EXPECT_EQ(game->state, penalties ? PINALTI : ISTIRAHAT_BABAK) << "kind " << kind << " level " << level;
    }
    Enter(kCup, 4);
    // A result that already includes penalties: 5-6 with 4-5 from the spot was 1-1 before. It has
    // a loser now and must not lead to another shoot-out.
    game->pinaltiSkorKita = 4, game->pinaltiSkorLawan = 5;
    ReachFullTime(5, 6);
    EXPECT_EQ(game->state, ISTIRAHAT_BABAK);
}

TEST_F(Endings, EachCompetitionMovesOnAndPaysByItsOwnRules) {
    PialaDuniaManager_Script& worldCup = *PialaDuniaManager_Script::instance;
    // Only the number of entries matters here. It sets the length of a round and so its middle:
    // with six matches, a failed second half is repeated from level 3.
    worldCup.turnamenKualifikasi_1_TimArr.assign(5, "1x0");
    worldCup.turnamenKualifikasi_2_TimArr.assign(6, "1x0");
    worldCup.turnamenKualifikasi_32_TimArr.assign(4, "1x0");
    const int goal = game->GOL_VALUE, cleanSheet = game->CLEANSHEET_VALUE,
              win = game->SPECIAL_BONUS_TURNAMEN_PENYISIHAN;
    // A defeat without a goal brings a fixed 250, and any goal replaces that by its own value. The
    // extra for many goals comes with six of ours, not with five. A lost cup final leads back to
    // level 3, a won one to level 0.
    const struct {
        int kind, level, round, ours, theirs, next, coins;
    } cases[] = {
        {kLeague, 3, -1, 0, 0, 4, cleanSheet},
        {kLeague, 3, -1, 0, 3, 3, 250},
        {kLeague, 3, -1, 5, 1, 4, 5 * goal + win},
        {kDuel, 0, -1, 6, 1, 0, 6 * goal + game->TOTAL_GOL_HIGH_VALUE + win},
        {kCup, 0, -1, 1, 2, 1, goal},
        {kCup, 2, -1, 0, 1, 0, 250},
        {kCup, 3, -1, 2, 1, 4, 2 * goal + game->SPECIAL_BONUS_TURNAMEN_PEREMPAT_FINAL},
        {kCup, 5, -1, 0, 1, 3, 250},
        {kCup, 5, -1, 2, 1, 0, 2 * goal + game->SPECIAL_BONUS_TURNAMEN_FINAL},
        {kWorldCup, 0, 0, 0, 1, 1, 250},
        {kWorldCup, 4, 1, 0, 1, 3, 250},   // lost in the second half of the round: from its middle
        {kWorldCup, 3, 2, 0, 1, 0, 250},
        {kWorldCup, 1, 3, 0, 1, 0, 250},
        {kWorldCup, 2, 3, 2, 1, 3, 2 * goal + game->SPECIAL_BONUS_PILDUN_PENYISIHAN},
        {kWorldCup, 3, 3, 2, 1, 0, 2 * goal + game->SPECIAL_BONUS_PILDUN_PEREMPAT_FINAL},
    };
    for (const auto& [kind, level, round, ours, theirs, next, coins] : cases) {
        SCOPED_TRACE(text("kind ", kind, " level ", level, " round ", round, ": ", ours, "-", theirs));
        Enter(kind, level, round);
        HandOut(ours, theirs);
        EXPECT_EQ(ActiveLevel(), next);
        EXPECT_EQ(game->totalBonusValue, coins);
    }
}

TEST_F(Endings, FivePointsPassACupsGroupAndFourDoNot) {
    // Against one goal each time, 2, 0, 1 is a win, a defeat and a draw: 4 points, back to level
    // 0. 1, 2, 1 gives 1 + 3 + 1 = 5 and leads to the quarter-final at level 3. 0, 0, 2 gives only
    // 3.
    const struct {
        std::array<int, 3> goals;   // the others score one in each match
        int next;
    } groups[] = {{{2, 0, 1}, 0}, {{1, 2, 1}, 3}, {{0, 0, 2}, 0}};
    for (const auto& [goals, next] : groups) {
        for (int level = 0; level < 3; ++level) {
            Enter(kCup, level);
            HandOut(goals[size_t(level)], 1);
        }
        EXPECT_EQ(ActiveLevel(), next) << goals[0] << goals[1] << goals[2];
    }
}

TEST_F(Endings, TheSummaryTellsWhatTheResultMeans) {
    const struct {
        int kind, level, round, ours;
        const char* words;
        bool trophy;
    } cases[] = {
        {kLeague, 0, -1, 1, "Points earned: 1.", false},
        {kDuel, 0, -1, 0, "rematch", false},
        {kCup, 1, -1, 0, "Group Stage: 0. Still needed: 5", false},
        {kCup, 3, -1, 2, "to the SEMI-FINAL", false},
        {kCup, 4, -1, 0, "another shot", false},
        {kCup, 5, -1, 2, " champions!", true},
        {kWorldCup, 4, 0, 2, "You're out: 3 of the 7 points you needed. Try again from match 4.", false},
        {kWorldCup, 3, 2, 0, "Try again from match 1.", false},
        {kWorldCup, 0, 3, 2, "to the QUARTER-FINAL", false},
        {kWorldCup, 2, 3, 2, "to the FINAL", false},
        {kWorldCup, 3, 3, 2, " champions!", true},
    };
    // With six matches in the round, a win at level 4 leaves just one to play. From 3 points at
    // most 6 of the 7 can still be reached, so the summary already speaks of the end despite the
    // win.
    PialaDuniaManager_Script::instance->turnamenKualifikasi_1_TimArr.assign(6, "1x0");
    PialaDuniaManager_Script::instance->turnamenKualifikasi_32_TimArr.assign(4, "1x0");
    game->state = MENU_IN_APP;
    for (const auto& [kind, level, round, ours, words, trophy] : cases) {
        Enter(kind, level, round);
        game->score_kita = ours, game->score_lawan = 1;
        outcome::Describe(*game);
        game->ShowPopupEndResume();
        match.Run(0.3f);
        EXPECT_NE(Shown("popupEndResume/conclusion").find(words), std::string::npos)
            << Shown("popupEndResume/conclusion");
        EXPECT_EQ(game->EndResume_Piala->active(), trophy) << words;
        // The others always have one goal here, so more than one of ours is a win.
        EXPECT_EQ(Shown("popupEndResume/thanks"),
                  ours > 1 ? "Congratulations! What a win!" : "Thanks for giving it your all!");
    }
}

TEST_F(Endings, ADefeatEarnsNoSuperPoints) {
    // A reference to the manager's own flag, not a copy, so the change made while a result is
    // handed out can be seen. The level is set to the last one, where the points are at stake.
    bool& available = AppManager_Script::instance->IsSuperPoinTodayAvailable = true;
    runtime->level = runtime->levelMax;
    HandOut(0, 1);
    EXPECT_TRUE(available);
    HandOut(1, 1);
    EXPECT_FALSE(available);
}

TEST_F(Endings, TheCouponNeverTravelsUnencrypted) {
    for (const char* service : {"", "http://127.0.0.1:9"}) {
        game->couponService = service;
        game->showProgressPengirimanKupon = true;
        // No time is run after the start, so the refusal has to come at once, before anything
        // could be sent. An empty address and an unencrypted one are treated alike.
        game->start(game->kirimHasilPertandingan());
        EXPECT_FALSE(game->showProgressPengirimanKupon) << "nothing is waited for";
        EXPECT_EQ(game->pesanKirimKupon, "Data Gagal Dikirim");
    }
}

TEST_F(Endings, SixWinsTakeTheCampaignAndADrawInTheGroupLosesIt) {
    // Each win moves the stored level up by one, and the sixth takes it from 5 back to 0. The
    // scores rise with the level, so the final can be recognised by its 6-0.
    for (int level = 0; level < 6; ++level) {
        EXPECT_EQ(store().getCurrentLevel(), level);
        ReachFullTime(level + 1, 0);
    }
    EXPECT_EQ(store().getCurrentLevel(), 0);
    EXPECT_FALSE(GameScore::getGameScore(5));
    const auto won = GameHistory::getGameHistory(0);
    ASSERT_TRUE(won);
    EXPECT_EQ(won->status, GameHistory::kWon);
    EXPECT_TRUE(won->strGameScoreSummary.ends_with("\nBABAK FINAL \nSorvak Bandung vs Sriwijaya (6 - 0)\n"));

    // A single draw at the first level ends the new campaign. It is filed in place 1, behind the
    // won one in place 0.
    ReachFullTime(1, 1);
    EXPECT_EQ(store().getCurrentLevel(), 0);
    EXPECT_EQ(GameHistory::getGameHistory(1)->status, GameHistory::kLost);
    EXPECT_EQ(GameHistory::CariLokasi(), 1) << "a lost campaign makes room";
    // The lost record in place 1 is overwritten by a won one. With no lost record left, place 0 is
    // used next and the won ones shift, so place 2 now holds one too.
    GameHistory::ReplaceTo(*won, 1);
    EXPECT_EQ(GameHistory::CariLokasi(), 0) << "won ones move down";
    EXPECT_EQ(GameHistory::getGameHistory(2)->status, GameHistory::kWon);
}

TEST_F(Endings, NoNameCanCutACampaignRecordAndADamagedOneIsNone) {
    GameScore played;
    played.skorKita = 2, played.skorLawan = 1, played.tolvashKita = 5, played.tolvashLawan = 3;
    played.possKita = 55, played.possLawan = 45, played.story = "-", played.level = played.poin = 3;
    // Both names contain character runs that divide fields or records, and one has a hyphen. All
    // of these turn into blanks when written, so reading the text back splits it only where it
    // should.
    played.goalerKita = "Al-HaxCvkim : 3", played.goalerLawan = "PuwXwtra : 9";
    EXPECT_EQ(played.toString(), "2-1xCv5-3xCv55-45xCv-xCvAl Ha kim : 3-Pu tra : 9xCv0xCv3xCv3xCv0xCv0xCv0");
    // The middle match is missing and is left out of the text, so the second record is found at
    // index 1.
    const auto history = GameHistory::extract(GameHistory::ToString({played, std::nullopt, played}, true, false));
    ASSERT_TRUE(history);
    EXPECT_EQ(history->arrGameScore[1]->toString(), played.toString());
    EXPECT_EQ(history->status, GameHistory::kLost);

    // One text has too few fields, the other a score without its hyphen. Either way there is no
    // record at all instead of a half-filled one.
    for (const char* damaged : {"2-1xCv5-3", "21xCv5-3xCv55-45xCv-xCv-xCv0xCv3xCv3xCv0xCv0xCv0"})
        EXPECT_FALSE(GameScore::extract(damaged)) << damaged;
    EXPECT_FALSE(GameHistory::extract("no divider"));
    // A campaign has six matches, so a text with seven is refused as well.
    EXPECT_FALSE(GameHistory::extract(GameHistory::ToString(GameHistory::Scores(7, played), true, true)));
}
}   // namespace
