// The way into a match and out of it: card, help, duties, training, promotions and the rank.
#include <gtest/gtest.h>

#include "app/AppManager_Script.hpp"
#include "backend/server/backend.hpp"
#include "community/profiles/PromoManager_Script.hpp"
#include "community/profiles/QuoteManager_Script.hpp"
#include "community/profiles/RankManager_Script.hpp"
#include "competitions/ClassHistori.hpp"
#include "content/ClassMatch.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "engine/ui/widgets.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "tests/matches/Hands.hpp"
#include "tests/matches/MatchBench.hpp"

namespace {
// The bench comes with a player of its own who is switched off at the start, so the presses are
// the test's. Tests hand him the play for a while where a stretch of football is needed. Press
// carries ReachPanel, and ReachPanel carries ReachMenu. Whatever a test checks, it also fails if a
// fault was logged by its end.
class WayInAndOut : public testing::Test {
protected:
    void SetUp() override { bench.user->setEnabled(false); }
    void TearDown() override { EXPECT_EQ(faultsLogged(), 0); }
    static InGameState_Script& match() { return *InGameState_Script::instance; }
    static RankManager_Script& rank() { return *RankManager_Script::instance; }
    static bool IsShown(std::string_view widget) { return find<Object>(widget)->active(); }
    static std::string Reads(std::string_view widget) { return find<Widget>(widget)->text(); }
    // Men taken off stay in the list as inactive, so its length would not tell how many play.
    static int OpponentsOnPitch() {
        return int(std::ranges::count_if(match().oponents, [](const auto& man) { return man->active(); }));
    }

    // The tap is tried again until it succeeds or the time is up. The flag stays set after the
    // first success, so a further look at the condition cannot tap twice. The half second
    // afterwards gives the screen time to react.
    void Press(std::string_view button, float within_s = 5) {
        bool pressed = false;
        check(bench.RunUntil([&] { return pressed = pressed || Hands::Tap(button); }, within_s), button,
              " cannot be pressed");
        bench.Run(0.5f);
    }
    // The count is stored before the card is left, so it is in place when the training panel
    // opens. 0 leaves the training due, 1 counts as already trained.
    void ReachPanel(int trainingsDone) {
        check(bench.RunUntil([] { return IsShown("opening/card"); }, 120), "no card came");
        store().saveDataInt(MatchTraining::TABLE_TRAINING_BEFORE_MATCH, trainingsDone);
        Press("opening/card/start");
        Press("help/pages/close");
        bench.Run(1);
    }
    void ReachMenu() {
        ReachPanel(1);
        Press("training/leave");
        Press("leaving/yes");
    }
    void OpenRankView() {
        AppManager_Script::instance->Klik_ShowRank();
        bench.Run(6);
    }

    MatchBench bench{"average", 1};
};

TEST_F(WayInAndOut, ANewPlayerTrainsOnceAndThenPlaysAFreshMatch) {
    ReachPanel(0);
    EXPECT_TRUE(IsShown("training/train/due"));
    EXPECT_FALSE(IsShown("training/challenges/due"));
    Press("training/real-match");
    EXPECT_TRUE(IsShown("training/duty"));
    EXPECT_FALSE(IsShown("quick-settings/choices"));

    Press("training/train");   // the first one asks nothing, also when he went back before it
    match().Klik_QuickSetting_Back();
    Press("training/train");
    EXPECT_EQ(OpponentsOnPitch(), match().numOfTrainingOponent);
    bench.user->setEnabled(true);
    ASSERT_TRUE(bench.RunUntil([] { return IsShown("training/reward"); }, 700));
    bench.user->setEnabled(false);
    // He is already switched off here, so nobody but the test claims the reward and the 100 coins
    // are measured from a balance at rest.
    const int coins = GlobalClass::TOTAL_COIN;
    Press("training/reward/claim");
    EXPECT_EQ(GlobalClass::TOTAL_COIN, coins + 100);
    EXPECT_EQ(match().GetTrainingBeforeMatchNum(), 1);
    EXPECT_FALSE(IsShown("training/train/due"));

    bench.KickOff();
    EXPECT_FALSE(match().onTrainingMode);
    EXPECT_EQ(OpponentsOnPitch(), 10);
    // One sum checks four values: it is 0 when both scores and the two other fields are 0, as long
    // as none of them is negative.
    EXPECT_EQ(match().score_kita + match().score_lawan + match().tolvashKita + match().bFirstHalf, 0);
    bench.user->setEnabled(true);
    EXPECT_TRUE(bench.RunUntil([] { return IsShown("league/match"); }, 1500)) << "the next one";
}

TEST_F(WayInAndOut, OpponentsAreCountedWithoutOneAndAStoppedTrainingDoesNotCount) {
    ReachPanel(0);
    // With 1 stored here the training no longer passes for the first one, which would start
    // without asking for the number of opponents.
    store().saveDataInt(MatchTraining::INFO_BUKA_TRAINING, 1);
    Press("training/train");
    std::string seen;
    for (const char step : std::string_view("+++++-------+-")) {
        Press(step == '+' ? "opponents/more" : "opponents/fewer");
        seen += Reads("training/opponents/count");
    }
    // The count starts at 3. Five presses up give 4, 5, 6, 7 and again 7, the upper limit. Seven
    // down give 6, 5, 4, 3, 2, 0, 0: one opponent is skipped and 0 is the floor. Up from 0 leads
    // to 2, and the last press returns to 0, the number the training starts with.
    EXPECT_EQ(seen, "45677654320020");
    Press("training/opponents/start");
    bench.KickOff();
    EXPECT_EQ(OpponentsOnPitch(), 0);
    bench.Run(8);
    Press("hud/main-bar/stop");
    Press("training/stopping/yes");
    bench.Run(3);
    EXPECT_TRUE(IsShown("training/panel"));
    EXPECT_FALSE(IsShown("popupKickOff"));
    EXPECT_EQ(OpponentsOnPitch(), 10);
    // The training was broken off before its reward, so the stored 0 must still stand.
    EXPECT_EQ(match().GetTrainingBeforeMatchNum(), 0);
}

TEST_F(WayInAndOut, ATrainingGoesOnAfterGoalsAtBothEndsHoweverFewTheOpponentsAre) {
    ReachPanel(1);
    for (const int opponents : {0, 2}) {
        match().numOfTrainingOponent = opponents;
        match().Klik_Training_StartTraining();
        for (const float end : {1, -1}) {
            bench.KickOff();
            bench.Run(3);
            Sphere& ball = *match().sphere;
            // The ball is freed from its owner before it is moved, then sent outwards at 15 from
            // 54.6 on the chosen side, so the goal falls within the second allowed. The same man
            // counts as the last to touch it at both ends.
            ball.Free();
            ball.SetPosition({3, 1, 54.6f * end});
            ball.rgBody->velocity({0, 0, 15 * end});
            match().SetLastTouched(match().players[5]);
            ASSERT_TRUE(bench.RunUntil(InGameState::GOAL, 1));
            bench.user->setEnabled(true);
            ASSERT_TRUE(bench.RunUntil(InGameState::PLAYING, 60)) << opponents << " opponents, end " << end;
            // Reaching PLAYING is not enough. The ball must belong to a man who is on the pitch
            // and be more than 3 from the origin, so a ball left on the centre spot or held by a
            // man taken off does not pass.
            const auto isInPlay = [&] {
                return ball.owner && ball.owner->active() && length(flat(ball.position())) > 3;
            };
            EXPECT_TRUE(bench.RunUntil(isInPlay, 20)) << opponents << " opponents, end " << end;
            EXPECT_EQ(OpponentsOnPitch(), opponents);
        }
        bench.user->setEnabled(false);
        match().Klik_Training_Exit_Yes();
        bench.Run(1);
    }
}

TEST_F(WayInAndOut, TheChallengeIsDueAfterTheTraining) {
    ReachPanel(1);
    store().saveDataInt(MatchTraining::TABLE_CHALLENGE_BEFORE_MATCH, 0);
    Press("training/real-match");
    EXPECT_EQ(Reads("training/duty/words"), "Try a challenge first, then it's match time!");
    EXPECT_TRUE(match().isOnChallengeBeforeRealMatch);
    // This counts the challenge as done without playing it, so the same button now leads on to the
    // quick settings.
    match().SetChallengeBeforeMatchNum();
    Press("training/real-match");
    EXPECT_TRUE(IsShown("quick-settings/choices"));
    EXPECT_FALSE(IsShown("training/duty"));
}

TEST_F(WayInAndOut, TheListOfControlsHoldsTheMatch) {
    bench.KickOff();
    bench.Run(2);
    Press("hud/main-bar/help");
    const float played_s = ScorerTimeHUD::instance->timeMatch;
    bench.Run(2);
    EXPECT_EQ(ScorerTimeHUD::instance->timeMatch, played_s);
    Press("help/list/done");
    // Press itself runs the bench for half a second after the tap, which is enough for the clock
    // to move on.
    EXPECT_GT(ScorerTimeHUD::instance->timeMatch, played_s);
}

TEST_F(WayInAndOut, ARankIsPresentedAndNoTenIsPaidTwice) {
    // 15 to 45 gives 3, but 19 to 31 gives 1 although it passes both 20 and 30, which agrees with
    // the whole tens in a rise of 12. 9 to 10 rises by 1 and still gives 1, because it reaches a
    // ten. A fall, or a rise within the same ten, gives 0.
    for (const auto [from, to, tens] :
         {std::array{19, 31, 1}, {15, 45, 3}, {9, 10, 1}, {5, 8, 0}, {21, 19, 0}, {100, 99, 0}})
        EXPECT_EQ(rank().IsLewat10(from, to), tens) << from << " to " << to;
    ReachMenu();
    const int coins = GlobalClass::TOTAL_COIN;
    for (const auto& [level, shown] : {std::pair{21, "21"}, {19, "21"}, {22, "22"}}) {   // only a rise is presented
        rank().SaveChallengeLevel(1205, level);
        OpenRankView();
        EXPECT_EQ(Reads("panel-rank/rank-points"), shown);
        // The rise to 21 pays the 2000. Going down to 19 and up to 22 passes 20 a second time, and
        // the balance must not move again.
        EXPECT_EQ(GlobalClass::TOTAL_COIN, coins + 2000);
    }
    auto& kind = AppManager_Script::instance->momenType;
    // The level 5 is saved under one kind and the lower 2 under another. The points must stay 5,
    // so the later and lower result does not replace the better one.
    kind = AppLaunch::MOMEN_CORNER_KICK, rank().SaveChallengeLevel(1207, 5);
    kind = AppLaunch::MOMEN_DEFAULT, rank().SaveChallengeLevel(1207, 2);
    EXPECT_EQ(rank().GetChallengePoints(1207), 5) << "whichever kind was played last";
}

TEST_F(WayInAndOut, ResultsAddToTheStoredTotalsAndComeBackFromTheCloud) {
    ReachMenu();
    const int league = ClassRuntime::instance->gameId, team = ClassRuntime::instance->teamKitaId;
    store().saveData("DATA_RANK_", "0xRNiNRx7xRNxNRx3xRNiNRx4");   // not loaded yet
    ClassMatch won;
    won.skorKita = 1;
    rank().SaveSoccerScoreRank(won);
    // The win adds 3 to the first number, 7 to 10, and leaves the 3 and the 4 alone. Saving has to
    // start from the stored text, since nothing was loaded before.
    EXPECT_EQ(store().getData("DATA_RANK_", ""), "0xRNiNRx10xRNxNRx3xRNiNRx4");
    rank().SaveSoccerPutaranLigaSession(league, "abcdefgh");
    // Both calls belong to one session, so the second must add nothing: the count read at the end
    // is 1.
    rank().SaveSoccerPutaranLiga(league), rank().SaveSoccerPutaranLiga(league);
    rank().SaveChallengeLevel(1205, 3);
    ClassHistori::SetActiveLevel(league, team, 5);

    const std::string skills = rank().SaveAchievementChallengeToRemoteServer(),
                      points = rank().SaveAchievementMatchToRemoteServer(), progress = rank().SaveMatchToRemoteServer();
    // The text carries one more than the level: 4 for the saved 3 of 1205, and 1 for 1206, which
    // has no level yet.
    EXPECT_TRUE(skills.starts_with("1205ChxhC4;1206ChxhC1;"));
    for (const std::string& key :
         {text("DATA_RANK_"), text("CHALLENGE_LEVEL_1205"), text("SOCCER_PUTARAN_LIGA_", league)})
        store().deleteData(key);
    rank().SaveChallengeLevel(1206, 9);
    ClassHistori::SetActiveLevel(league, team, 0);
    // The local values were deleted or changed above, so what is read below shows the restoring at
    // work. The damaged entries added to two of the texts must be passed over without a logged
    // fault.
    rank().RestoreAchievementChallengeFromRemoteServer(skills + ";broken");
    rank().RestoreAchievementMatchFromRemoteServer(points);
    rank().RestoreMatchFromRemoteServer(progress + "xxMATCH_ITEMxx7xxMATCH_ITEM_INSIDExxshort");
    rank().Load();
    EXPECT_EQ(rank().GetSoccerPoint(0), 10);
    EXPECT_EQ(rank().GetSoccerPutaranLiga(league), 1);
    // 4 comes from the stored totals, 3 from the restored 1205 and 9 from 1206, whose newer local
    // level must survive the lower one in the backup.
    EXPECT_EQ(rank().currentRank, 4 + 3 + 9);
    EXPECT_EQ(ClassHistori::GetActiveLevel(league, team), 5);
}

TEST_F(WayInAndOut, WithoutPromotionsTheWayLeadsStraightToTheNextMatchAndQuotesFollowTheCountry) {
    ReachPanel(1);
    const auto quote = [](const char* country, const char* words, int place) {
        return Value::Map{
            {"country", country}, {"deskripsi", words}, {"urutan", place}, {"enabled", "1"}, {"image_url", ".."}};
    };
    store().setCountry("id");
    backend.tools(true);
    backend.update(
        {{Path("soccer_promo", GlobalClass::APP_ID), Value::Map{{"off", Value::Map{{"enabled", 0}}}}},
         {Path("soccer_quote", GlobalClass::APP_ID),
          Value::Map{
              {"c", quote("ID", "first", 1)}, {"b", quote("Id", "second", 2)}, {"a", quote("US", "long enough", 3)}}}});
    auto& quotes = *QuoteManager_Script::instance;
    PromoManager_Script::instance->Klik_Reload();
    quotes.Klik_Reload();
    bench.Run(4);
    quotes.Klik_Open(), quotes.Klik_Open_Line();
    // The country is stored as "id" and the records say "ID" and "Id", so case must not matter. Of
    // these two the one with the higher place wins. The US quote has a higher place still but is
    // kept for the line view.
    EXPECT_EQ(Reads("quotes/saying/words"), "second");
    EXPECT_EQ(Reads("quotes/line/words"), "long enough");
    PromoManager_Script::instance->Klik_Open();
    EXPECT_FALSE(IsShown("promotions/offers"));
    EXPECT_TRUE(IsShown("league/match"));
}
}   // namespace
