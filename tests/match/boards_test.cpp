// The boards in the hub: how they load, what they show, and how results move them.
#include <gtest/gtest.h>

#include "app/AppManager_Script.hpp"
#include "backend/client/FirebaseManagement.hpp"
#include "backend/files/StorageManager_Script.hpp"
#include "community/leaderboards/DuelFavoritManager_Script.hpp"
#include "community/leaderboards/KlasemenManager_Script.hpp"
#include "community/leaderboards/Kontribusi.hpp"
#include "community/leaderboards/KontribusiTerbaikManager_Script.hpp"
#include "community/leaderboards/SangJuaraManager_Script.hpp"
#include "community/leaderboards/TerbaruManager_Script.hpp"
#include "community/leaderboards/TopManager_Script.hpp"
#include "competitions/MatchManager_Script.hpp"
#include "competitions/MatchScheduleManager_Script.hpp"
#include "content/BundleManager_Script.hpp"
#include "content/BundleMatch.hpp"
#include "content/ClassRuntime.hpp"
#include "core/Utiliti.hpp"
#include "engine/base/bitmap.hpp"
#include "engine/base/files.hpp"
#include "engine/device/folders.hpp"
#include "engine/scene/loader.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "monetisation/RewardManager_Script.hpp"
#include "tests/match/LastMinute.hpp"
#include "tests/matches/Hands.hpp"
#include "tests/matches/MatchBench.hpp"

namespace {
/// The player stands in the hub of a league, on his first day.
class Boards : public testing::Test {
protected:
    // These words end the names of the period tabs, such as boards/standings/period-week, so a
    // loop over them walks through all four.
    static constexpr const char* kPeriods[] = {"day", "week", "month", "year"};
    static constexpr const char* kNobody = "Nobody here yet. Play and be the first!";

    void SetUp() override {
        // Must come first: the league, the team and the schedule read below are those of the hub
        // in which the bench stops.
        bench.StopInTheHub();
        hub = MatchManager_Script::instance.get();
        league = ClassRuntime::instance->gameId, team = ClassRuntime::instance->teamKitaId;
        rival = MatchSchedule::listSchedule[0].timLawan;
    }
    void TearDown() override { EXPECT_EQ(faultsLogged(), 0); }

    // A failed tap ends only this helper and not the test around it. The run afterwards gives a
    // board the time to load and draw.
    void Tap(std::string_view button, float then_s = 2) {
        ASSERT_TRUE(Hands::Tap(text("hub/", button))) << button;
        bench.Run(then_s);
    }
    // A widget that is missing and one that is hidden give the same text, so checks need no null
    // test and a failure can be read.
    static std::string Shown(std::string_view path) {
        const auto widget = find<Widget>(text("hub/boards/", path));
        return widget && widget->shown() ? widget->text() : "(not shown)";
    }
    // Lets the league's standings and the team's supporters be read from the backend, each under
    // its own key.
    void OpenBackend() {
        StorageManager_Script::instance->SetKlasemen_AllowUpdateFromServer(league);
        StorageManager_Script::instance->SetKontribusi_AllowUpdateFromServer(team);
    }
    /// As a tool would.
    void Put(const std::string& path, Value value) {
        // The wider rights last only for this write; afterwards the game meets the backend with
        // its own again. The path must be well formed, as it is used without a check.
        backend.tools(true);
        backend.update({{*Path::fromText(path), std::move(value)}});
        backend.tools(false);
        bench.Run(0.3f);
    }
    /// The match of the context ends so, and the player comes back to the hub.
    void ReturnFromMatch(int ours, int theirs) {
        // Hidden before the match ends and shown afterwards, because it is the showing that makes
        // the boards look at the new result.
        hub->HideAll();
        EndMatch(ours, theirs);
        bench.Run(1);
        hub->Show();
        bench.Run(2);
    }
    void PlayWeek(int week, int ours, int theirs) {
        const auto& season = MatchSchedule::listSchedule;
        // With the day's extra points out of the way a win is worth 3, which the expected sums
        // rely on.
        AppManager_Script::instance->IsSuperPoinTodayAvailable = false;
        // The last week is passed as the size of the season less one, and a week beyond it stops
        // the test at the lookup.
        ClassRuntime::instance->SetProps(team, season.at(week).timLawan, week, int(season.size()) - 1, -1);
        ReturnFromMatch(ours, theirs);
    }
    void OpenDuels() {
        // The loop does not stop at a hit, so the last duel competition that has pairs of its own
        // becomes the current one. If there is none, the check below ends the helper.
        for (const auto& competition : BundleManager_Script::instance->listMatch)
            if (competition->GetTipe() == GlobalClass::SOCCER_TIPE_CLASICO && !competition->mapFriendlyBasic.empty())
                ClassRuntime::instance->SetCurrentMatch(*competition);
        ASSERT_EQ(ClassRuntime::instance->tipe, GlobalClass::SOCCER_TIPE_CLASICO);
        hub->Show();
        bench.Run(2);
    }
    Ref<TopManager_Script> OpenTop(int challenge) {
        hub->formLiga->hide();
        const auto screen = SceneFile::load("screens/board-top.xml", hub->formMatch->object());
        const auto top = screen->find<TopManager_Script>("board");
        EXPECT_EQ(top->state, Board::DONE) << "without a challenge it rests";
        // The board loads when its screen becomes active, so the screen is closed, given its
        // challenge and opened again. Setting the id while it is open would leave it resting.
        screen->setActive(false);
        top->SetGameId(challenge);
        screen->setActive(true);
        return top;
    }
    /// The periods that the board goes through in these seconds.
    std::vector<int> PeriodsRead(const Board& board, float seconds) {
        std::vector<int> periods;
        (void)bench.RunUntil(
            [&] {
                // Notes a period only when it differs from the last one noted. The condition never
                // holds, so the bench runs its full time and this is looked at in every step.
                if (periods.empty() || periods.back() != board.periode) periods.push_back(board.periode);
                return false;
            },
            seconds);
        return periods;
    }

    MatchBench bench;
    Ref<MatchManager_Script> hub;
    int league = 0, team = 0, rival = 0;
};

TEST_F(Boards, EachLeagueMatchMovesThemInEveryPeriod) {
    const std::string nickname = *store().getProfileNickname();
    for (int week = 0; week < 2; ++week) {   // the second must get past what the first has left in the caches
        PlayWeek(week, 2 + week, 0);
        // The sums grow with the week: 3 points and 2-0 after the first match, 6 points and 3-0
        // after the second.
        const std::string points = text(3 * (week + 1)), goals = text(2 + week, "-0");
        Tap("tab-boards");
        Tap("boards/tab-standings");
        for (const char* period : kPeriods) {   // other teams have played there, too
            Tap(text("boards/standings/period-", period));
            const auto& rows = hub->statLigaKlasemen->rowViews;
            // His own row is the one marked as chosen; its place depends on the other teams'
            // results and is therefore not assumed.
            const auto own = std::ranges::find_if(
                rows, [](const auto& row) { return row->object().template get<Widget>()->chosen(); });
            ASSERT_TRUE(own != rows.end()) << period;
            EXPECT_EQ((*own)->poin->text(), points) << period;
        }
        const std::pair<const char*, const char*> figures[] = {
            {"supporters", "row-1/points"}, {"active", "row-1/points"}, {"own", "points"}};
        for (const auto& [board, figure] : figures) {
            // A board without a tab of its own is already in view, so the tap is left out for it.
            if (find<Widget>(text("boards/tab-", board))) Tap(text("boards/tab-", board));
            for (const char* period : kPeriods) {
                Tap(text("boards/", board, "/period-", period));
                EXPECT_EQ(Shown(text(board, "/", figure)), points) << board << ", " << period;
            }
        }
        EXPECT_EQ(Shown("own/rank"), "1");
        // The rank for the home screen holds team, place and points, and must agree with the
        // boards that were just read.
        EXPECT_EQ(AppManager_Script::instance->GetInfoRankLeague(), (std::array{team, 1, 3 * (week + 1)}));
        Tap("boards/tab-best");
        EXPECT_TRUE(Shown("best/row-1/match").ends_with(text("(", goals, ")"))) << Shown("best/row-1/match");
        Tap("boards/tab-latest");
        EXPECT_EQ(Shown("latest/row-1/level"), goals);
        EXPECT_TRUE(Shown("latest/row-1/who").starts_with(nickname));
        EXPECT_FALSE(find<Widget>("boards/latest/row-1")->chosen()) << "no row stands out where all are his";
    }
}

TEST_F(Boards, TheHomeScreenKnowsTheRankThoughNobodyOpensThem) {
    AppManager_Script& home = *AppManager_Script::instance;
    for (int week = 0; week < 2; ++week) {
        // No board is opened here at any time. The second round expects 6 points and would still
        // read 3 if the home screen kept its first answer.
        PlayWeek(week, 2, 0);
        home.Klik_ShowRank();
        bench.Run(1);
        EXPECT_EQ(home.rankValueText->text(), text("1 [Points: ", 3 * (week + 1), "]"));
    }
}

TEST_F(Boards, ADuelIsPickedPlayedAndFoundAgain) {
    ASSERT_NO_FATAL_FAILURE(OpenDuels());
    auto& duels = *hub->statClasicoDuelFavorit;
    // The duels have a game id of their own, so the permission for the league does not cover them.
    StorageManager_Script::instance->SetKlasemen_AllowUpdateFromServer(duels.gameId);
    Tap("boards/duels/period-day");
    EXPECT_EQ(Shown("duels/row-1/our-goals"), "-") << "nobody has played: the competition's own pairs";
    Tap("boards/duels/row-1");
    // A copy, because the picked match belongs to the board, and its rows are rebuilt after the
    // duel is played.
    const ScoreDuelFavorit picked = *duels.selectedMatch->scoreDuelFavorit;
    Tap("boards/duels/next");
    EXPECT_EQ(hub->step, 2);
    EXPECT_EQ(ClassRuntime::instance->teamKitaId, picked.tim_kita);
    EXPECT_EQ(ClassRuntime::instance->teamLawanId, picked.tim_lawan);
    EXPECT_EQ(hub->formClasico_DetailFavorit_NamaTimKita->text(), ClassTeam::Registered(picked.tim_kita)->nama);
    Tap("head/back");
    EXPECT_EQ(Shown("duels/picked/our-name"), Shown("duels/row-1/our-name")) << "the pick is remembered";

    // A draw with goals on both sides: it is worth 1 point, and that same point reaches his own
    // figures and the supporters' board.
    ReturnFromMatch(4, 4);
    EXPECT_EQ(Shown("duels/picked/our-name"), "(not shown)") << "its row is gone";
    EXPECT_EQ(Shown("own/points"), "Wins: 1 (Points: 1)");
    for (const char* period : kPeriods) {
        Tap(text("boards/duels/period-", period));
        EXPECT_EQ(Shown("duels/row-1/our-goals"), "4") << period;
    }
    Tap("boards/tab-supporters");
    EXPECT_EQ(Shown("supporters/row-1/points"), "1");
}

TEST_F(Boards, ANewPlayerSeesTheBackendsTopScoresAtOnce) {
    constexpr int kChallenge = 1299;
    const auto top = OpenTop(kChallenge);
    // Without rows the board widens by itself from day to year and then stops at NONE, which is
    // the sign that nothing is left to try.
    EXPECT_EQ(PeriodsRead(*top, 3),
              (std::vector<int>{Board::DAILY, Board::WEEKLY, Board::MONTHLY, Board::YEARLY, Board::NONE}));
    EXPECT_EQ(top->state, Board::LOAD_DATA_EMPTY);
    EXPECT_EQ(find<Widget>("hub/top/notice/words")->text(), kNobody);

    FirebaseManagement::instance->SendVantrel_TopGlobal(kChallenge, team, rival, 5, 2, 7);
    bench.Run(1);
    ClassRuntime::instance->tipe = GlobalClass::SOCCER_TIPE_TURNAMEN;   // before the shoot-out of its match
    // The board has come to rest as empty and does not notice the new score; choosing a period
    // makes it read again.
    Tap("top/period-day");
    ASSERT_EQ(top->rowViews.size(), 1);
    EXPECT_EQ(top->rowViews[0]->level->text(), "Level 7");
    EXPECT_FALSE(top->rowViews[0]->info->shown()) << "only penalties have a score";
    // The rows came from the backend without a video, so the offer to buy a live view is hidden.
    EXPECT_FALSE(top->BtnKlasemenRealtime->shown()) << "there is nothing to pay for";
}

TEST_F(Boards, ShippedTopScoresServeUntilAVideoOpensTheBackend) {
    constexpr int kChallenge = 1298;
    ScoreTop shipped;
    // Level 3 in the shipped file and level 7 in the backend: the level of the first row tells
    // which of the two was read.
    shipped.nama = "Ani", shipped.tim_kita = team, shipped.tim_lawan = rival, shipped.level = 3;
    ASSERT_TRUE(writeFile(
        text(Folders::files(), "/soccer_challenge_top_401_", kChallenge, "_yearly"), shipped.toStringCache() + "\n"));
    FirebaseManagement::instance->SendVantrel_TopGlobal(kChallenge, team, rival, 5, 2, 7);
    const auto top = OpenTop(kChallenge);
    EXPECT_EQ(PeriodsRead(*top, 3), (std::vector<int>{Board::DAILY, Board::WEEKLY, Board::MONTHLY, Board::YEARLY}));
    ASSERT_EQ(top->rows.size(), 1);
    EXPECT_EQ(top->rows[0].level, 3);

    Tap("top/live", 0.5f);
    Tap("top/live-offer/watch", 0.1f);
    // Reports the video as watched without waiting for a spot to play. The board then starts again
    // at the day, this time from the backend.
    RewardManager_Script::instance->Klik_Finished_Video_Ads();
    bench.Run(2);
    EXPECT_EQ(top->periode, Board::DAILY);
    ASSERT_EQ(top->rows.size(), 1);
    EXPECT_EQ(top->rows[0].level, 7);
}

TEST_F(Boards, FourReadsAndThenAnOfferToTryAgain) {
    // The name carries what could break a row: a tag, two kinds of line break, a mark that turns
    // the direction of writing, and six accents piled on one letter.
    Put(text("soccer_daily_terbaru/", league, "/a"),
        Value::Map{{"tim_kita", team},
                   {"tim_lawan", rival},
                   {"nama", "<b>Ani\n\u2028\u202EB\u0300\u0300\u0300\u0300\u0300\u0300"}});
    Tap("tab-boards");
    const Board& latest = *hub->statLigaTerbaru;
    // A load makes four attempts, so four failures use up all of them; with three, the rows would
    // still have come.
    backend.failNext(4);
    Tap("boards/tab-latest", 3);
    EXPECT_EQ(latest.state, Board::LOAD_DATA_FAILED);
    EXPECT_EQ(Shown("latest/notice/words"), "No connection");

    backend.online(false);
    Tap("boards/latest/again", 2);
    EXPECT_EQ(Shown("latest/notice/words"), "No connection") << "nobody is asked to wait for a lost line";
    // With the 2 s of the tap this makes 79 s. The board is then in its last attempt, number 3
    // counted from 0, and 2 s later it gives up: four attempts of about 20 s each.
    bench.Run(77);
    EXPECT_EQ(latest.state, Board::LOAD_DATA_WAITING);
    EXPECT_EQ(latest.trial, 3);
    bench.Run(2);
    EXPECT_EQ(latest.state, Board::LOAD_DATA_FAILED);

    backend.online(true);   // reads that were given up still bring their rows
    bench.Run(2);
    // Both breaks and the direction mark have become blanks, three in a row, and three of the six
    // accents are left. The tag stands there as plain text.
    EXPECT_EQ(Shown("latest/row-1/who"), "<b>Ani   B\u0300\u0300\u0300 | ") << "others' names stay in their line";
    EXPECT_EQ(Shown("latest/notice/words"), "(not shown)");

    backend.online(false);
    // Long enough for all four attempts to run out, as timed above.
    Tap("boards/tab-champions", 81);
    EXPECT_EQ(Shown("champions/notice/words"), "No connection");
    backend.online(true);
    bench.Run(2);
    // A late answer without rows counts as an answer too, and turns the failure into an empty
    // board.
    EXPECT_EQ(Shown("champions/notice/words"), kNobody) << "they bring as well that there are none";
}

TEST_F(Boards, ALateAnswerStaysWithItsOwnPath) {
    OpenBackend();
    const std::string boards = text("soccer_kontribusi_terbaik/", league, "/", team);
    const std::string year = text(boards, "/yearly/", Utiliti::getTanggal_YearlyStatistik());
    // The only row lies under the year, so whichever path an answer is filed under can be told
    // from the cache.
    Put(year + "/abc", Value::Map{{"nama", "ani"}, {"nilai", 30}});
    Tap("tab-boards");
    backend.delays(3000, 3000);
    Tap("boards/tab-supporters", 1);
    // Chosen while the first read, delayed by 3 s, is still on its way. Its answer must not be
    // drawn as the day's rows.
    Tap("boards/supporters/period-day", 8);
    auto& supporters = *hub->statLigaKontribusiTerbaik;
    EXPECT_EQ(supporters.periode, Board::DAILY) << "a chosen period is not widened";
    EXPECT_EQ(Shown("supporters/notice/words"), kNobody);
    // The empty day is not kept in the cache, while the year's rows are, under their own path.
    EXPECT_FALSE(hub->GetStatistikCache(supporters.dataPath).has_value());
    EXPECT_TRUE(hub->GetStatistikCache(year).has_value());

    // It did not end with rows, so it loads when it is opened again; now by itself, and so it widens.
    backend.delays(0, 0);
    Tap("boards/tab-latest");
    Tap("boards/tab-supporters", 3);
    EXPECT_EQ(supporters.periode, Board::YEARLY);
    // Stored in small letters and shown with a capital.
    EXPECT_EQ(Shown("supporters/row-1/who"), "Ani");

    // Now the rows are kept, also when the player left before they were drawn.
    Tap("boards/supporters/period-year", 0.3f);
    // Left after 0.3 s, which may be before the rows are drawn; the return must draw them
    // nevertheless.
    Tap("boards/tab-latest");
    Tap("boards/tab-supporters");
    const Ref<KontribusiTerbaikItem_Script> row = supporters.rowViews.at(0);
    Tap("boards/tab-latest");
    Tap("boards/tab-supporters");
    // The reference still leads to a living row, so leaving and coming back has not rebuilt the
    // list.
    EXPECT_TRUE(row);
}

TEST_F(Boards, LiveStandingsSortByTheirOwnFiguresAndReadAgainAfter35Minutes) {
    const std::string year = text("soccer_klasemen/", league, "/yearly/", Utiliti::getTanggal_YearlyStatistik());
    // The stored order is the same lowest number for each team, so a board that sorted by it could
    // not produce the expected leader.
    const auto stand = [&](int id, int points, int matches = 1, int goals = 0) {
        Put(text(year, "/", id),
            Value::Map{{"tim", id}, {"nilai", points}, {"jumlah", matches}, {"gm", goals}, {"urutan", INT_MIN}});
    };
    // All have 40,000 points, far above what the league's other teams have. The rival has played
    // two matches and leads, although the others have 500 and 600 goals.
    stand(team, 40'000, 1, 500), stand(rival, 40'000, 2), stand(9999, 40'000, 1, 600);
    Tap("tab-boards");
    Tap("boards/standings/period-year");
    Tap("boards/standings/live", 0.5f);
    Tap("boards/standings/watch", 0.1f);
    RewardManager_Script::instance->Klik_Finished_Video_Ads();
    bench.Run(2);
    EXPECT_EQ(Shown("standings/row-1/points"), "40000");
    EXPECT_EQ(Shown("standings/row-1/played"), "2") << "no number of goals outweighs a match";

    stand(team, 50'000);
    for (const auto& [minutesLater, leader] : {std::pair{7, "40000"}, {28, "50000"}}) {
        // Ages the cache entry instead of waiting. After 7 minutes the old leader stays; the next
        // 28 make 35, and the new figures are read. The 12 s give the open board time to notice.
        hub->mapStatistikCache_Time.at(year) -= minutesLater * 60'000;
        bench.Run(12);
        EXPECT_EQ(Shown("standings/row-1/points"), leader);
    }
}

TEST_F(Boards, ChampionsStandNewestFirstWithPhotosOfSafeIdsOnly) {
    // Needed for the photo just below; Put sets the rights back by itself after each row.
    backend.tools(true);
    backend.upload("profile/ani/PP.jpg", jpegBytes(Bitmap(64, 64), 80));
    const auto champion = [&](const char* key, const char* id, int rank, int side) {
        Put(text("soccer_sang_juara/", league, "/", key),
            Value::Map{{"nama", key}, {"hash_id", id}, {"rank", rank}, {"tim_kita", side}});
    };
    // The id of B would lead through its dots to the photo of ani, which exists, so only the form
    // of the id can be the reason that it is not fetched. C belongs to a team that is not
    // registered and gets no row.
    champion("A", "ani", 2, team), champion("B", "../profile/ani", 0, team), champion("C", "cak", 1, 9999);
    Tap("tab-boards");
    Tap("boards/tab-champions", 3);
    const std::string alias = ClassTeam::Registered(team)->alias;
    // B was written after A and stands above it. Its rank 0 is not spelled out, whereas rank 2 is.
    EXPECT_EQ(Shown("champions/row-1/who"), "B | " + alias);
    EXPECT_EQ(Shown("champions/row-2/who"), "A | " + alias + " | Rank 2");
    const auto& views = hub->statLigaSangJuara->rowViews;
    ASSERT_EQ(views.size(), 2);
    EXPECT_FALSE(views[0]->logoPiala->shown());
    EXPECT_TRUE(views[1]->logoPiala->shown());
    // One small picture was stored, that of the plain id; a second entry would mean that the other
    // id was followed.
    EXPECT_EQ(store().getData(StorageManager_Script::CACHE_CONTENT, ""), "cache_profile_ani_thumb50_PP.jpg;");
}

TEST_F(Boards, SlotsAreFilledInOrderAtEveryOpening) {
    // Built from text and inactive, so that nothing loads before the first row is put. The pattern
    // slot-* gathers the lines that the template makes with n = 1 and n = 2.
    const auto screen = SceneFile::loadText(
        "slots",
        text(R"(<screen name="slots" active="no">
        <template name="line"><text name="slot-{n}"><TerbaruItem_Script pertandingan="." profileImage="./face"/><image name="face"/></text></template>
        <use t="board" name="board" i="clock"><TerbaruManager_Script tipe_data="0" gameId=")",
             league, R"(" terbaruArrUI="./slot-*"/>
        <use t="line" n="1"/><use t="line" n="2"/></use></screen>)"),
        hub->formMatch->object());
    // A misspelt attribute or component would be reported by the loader here, before it shows up
    // as a missing row.
    EXPECT_EQ(SceneFile::reports(), std::vector<std::string>());
    for (const int goals : {1, 2}) {
        Put(text("soccer_daily_terbaru/", league, "/", goals),
            Value::Map{{"tim_kita", team}, {"tim_lawan", rival}, {"score_kita", goals}});
        // Without this the second opening could be served from the rows of the first and never see
        // the new one.
        hub->mapStatistikCache.clear();
        screen->setActive(true);
        bench.Run(2);
        // The first round has one row, in slot 1, and the second has two, the newer in slot 2. The
        // other side's goals are not in the data and count as 0, so the texts end in (1-0) and
        // (2-0).
        EXPECT_TRUE(screen->find<Widget>(text("slot-", goals))->text().ends_with(text("(", goals, "-0)")));
        screen->setActive(false);
    }
}

TEST_F(Boards, StoredContributionsSurviveADamagedOne) {
    Kontribusi kept;
    // The values test the round trip: a negative rank, a key with a dash in it and a time in
    // milliseconds that does not fit into 32 bits.
    kept.rank = -1, kept.poin = 12, kept.tim_lawan = 7, kept.score_key = "3-7", kept.last_update = 1'700'000'000'000;
    Kontribusi::mapKontribusi["LIGA-3"] = kept;
    Kontribusi::save();
    // Emptied so that what is found after Load can only come from the store.
    Kontribusi::mapKontribusi.clear();
    // The damaged row is put in front, so Load has to go on past it to reach the good one.
    store().saveData(Kontribusi::TABLE, "LIGA-1xCCxbroken textxRRx" + store().getData(Kontribusi::TABLE, ""));
    Kontribusi::Load();
    // Ends the test before the lookup below, which would quietly create an empty entry for a
    // missing key.
    ASSERT_EQ(Kontribusi::mapKontribusi.size(), 1);
    EXPECT_EQ(Kontribusi::toString(Kontribusi::mapKontribusi["LIGA-3"]), Kontribusi::toString(kept));
}
}   // namespace
