// A league's season in the hub, and what the competitions keep in the store.
#include <gtest/gtest.h>

#include <set>

#include "backend/server/backend.hpp"
#include "competitions/ClassHistori.hpp"
#include "competitions/ClassLiga.hpp"
#include "competitions/ClassPiala.hpp"
#include "competitions/ClassTurnamen.hpp"
#include "competitions/MatchManager_Script.hpp"
#include "competitions/MatchScheduleManager_Script.hpp"
#include "content/BundleMatch.hpp"
#include "content/ClassRuntime.hpp"
#include "core/Utiliti.hpp"
#include "cosmetics/TransparentScreenshotRecorder.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "tests/match/LastMinute.hpp"
#include "tests/matches/Hands.hpp"
#include "tests/matches/MatchBench.hpp"

namespace {
/// The player stands in the hub of a league, before its first week.
class Season : public testing::Test {
protected:
    // The league, the team and the number of weeks are copied at the start, because the tests
    // later load other seasons into the shared schedule and reset it.
    void SetUp() override {
        bench.StopInTheHub();
        hub = MatchManager_Script::instance.get();
        league = ClassRuntime::instance->gameId, team = ClassRuntime::instance->teamKitaId;
        weeks = int(MatchSchedule::listSchedule.size());
    }
    void TearDown() override { EXPECT_EQ(faultsLogged(), 0); }

    // The button has to be there already, since nothing waits for it. ASSERT_TRUE in a helper
    // leaves just the helper, so the test itself goes on after a failed tap.
    void Tap(std::string_view button) {
        ASSERT_TRUE(Hands::Tap(button)) << button;
        bench.Run(0.6f);
    }
    // Paths are taken below hub/, while Tap gets its button's path as it stands.
    static std::string Shown(std::string_view path) { return find<Widget>(text("hub/", path))->text(); }
    static bool IsShown(std::string_view path) { return find<Widget>(text("hub/", path))->shown(); }
    // Reads the points from the store; Shown("my-points") reads what the hub made of them. The
    // tests check both, as one can be right while the other is stale.
    int Points() const { return MatchManager_Script::GetLigaScore(league, team); }

    /// The week ends so: the match hands its result out, and the player comes back to the hub.
    void Play(int week, int ours, int theirs) {
        // Weeks count from zero here, and the highest level is weeks - 1: in a season of 17 weeks
        // the last one is level 16. The buttons and widgets of the hub count from one.
        ClassRuntime::instance->SetProps(team, MatchSchedule::listSchedule.at(week).timLawan, week, weeks - 1, -1);
        EndMatch(ours, theirs);
        hub->Show();
        bench.Run(0.6f);
    }
    // Makes a record without a match. The opponent is that of the first week whatever the level
    // is, so the records differ in level and round alone.
    ClassMatch Record(int level, int round = 0) const {
        ClassMatch record;
        record.kita = ClassTeam::Registered(team);
        record.lawan = ClassTeam::Registered(MatchSchedule::listSchedule[0].timLawan);
        record.level = level, record.putaran = round;
        return record;
    }

    MatchBench bench;
    Ref<MatchManager_Script> hub;
    int league = 0, team = 0, weeks = 0;
};

TEST_F(Season, AWholeSeasonEndsInTheArchiveWithItsTrophy) {
    // A copy, because the shared list holds whichever season is loaded, and the checks after the
    // last week still need the draw of the first one.
    const auto drawn = MatchSchedule::listSchedule;
    std::set<int> teams{team};
    for (const MatchSchedule& week : drawn) teams.insert(week.timLawan);
    ASSERT_EQ(teams.size(), ClassRuntime::instance->currentMatch->listTim.size());
    // The set drops duplicates, so this holds only if each opponent is met once: 18 teams make 17
    // weeks.
    ASSERT_EQ(teams.size(), drawn.size() + 1);

    int points = 0;
    for (int week = 0; week < weeks; ++week) {
        SCOPED_TRACE(text("week ", week + 1));
        EXPECT_EQ(hub->matchScheduleManager->selectedMatchIndex, week);
        EXPECT_EQ(Shown("match/theirs/team"), ClassTeam::getTeamName(drawn[week].timLawan));
        EXPECT_EQ(Shown("my-points"), text(points));
        EXPECT_EQ(Shown("weeks-left"), text(weeks - week));
        Tap(text("league/week-", week + 1));
        // The scores are 2-1, 0-1, 1-1 and then 2-1 to the end, so the points run 3, 3, 4, 7 and
        // on. A season of 17 weeks ends with 15 * 3 + 1 = 46.
        Play(week, week == 1 ? 0 : week == 2 ? 1 : 2, 1);   // a defeat, a draw, else wins
        points += week == 1 ? 0 : week == 2 ? 1 : 3;
    }

    const auto archive = LigaPutaranResult::GetAll(league);
    ASSERT_EQ(archive.size(), 1u);
    EXPECT_EQ(archive[0].tim, team);
    EXPECT_EQ(archive[0].rank, 1);
    EXPECT_EQ(hub->LigaRank_GetTrophyNum(), 1);
    EXPECT_EQ(ClassHistori::ReadHistory(league, team, -1, -1).size(), drawn.size());
    // The last result closes the season within the same Play: the hub already shows the next one,
    // with no points and its second week locked.
    EXPECT_EQ(Shown("head/season"), "Season 2");
    EXPECT_EQ(Shown("my-points"), "0");
    EXPECT_TRUE(IsShown("week-2/lock"));
    EXPECT_TRUE(IsShown("season-1/trophy"));
    EXPECT_FALSE(IsShown("season-2"));

    EXPECT_EQ(Shown("final-points"), text(points)) << "how it went is the first that he sees";
    EXPECT_EQ(Shown("final-rank"), "1");
    // Rows count from one, so result-2 is the week with index 1, the defeat.
    EXPECT_EQ(Shown("result-2/score"), "0 - 1");
    EXPECT_EQ(Shown("result-2/their-name"), ClassTeam::Registered(drawn[1].timLawan)->alias);
    EXPECT_EQ(hub->listLiga_MatchItem.size(), drawn.size());
    Tap("past-season/close");
    // The rows of a past season live as long as its panel; closing it has to empty the list.
    EXPECT_TRUE(hub->listLiga_MatchItem.empty());

    store().saveData(text("TABLE_LIGA_PUTARAN_RESULT_", league), "");   // as in a league without a past
    hub->Show();
    EXPECT_FALSE(IsShown("season-1"));
    // With an empty archive there is no season at index 0, so the click must open nothing.
    hub->Klik_PialaLiga_Show(0);
    EXPECT_FALSE(IsShown("past-season"));
}

TEST_F(Season, WhoWinsNothingIsTheLastOfAllTeams) {
    for (int week = 0; week < weeks; ++week) Play(week, 0, 3);
    // Without a point the rank is the number of teams, which is one more than the weeks.
    EXPECT_EQ(Shown("final-rank"), text(weeks + 1));
    EXPECT_EQ(Shown("season-1/rank"), text("#", weeks + 1));
}

TEST_F(Season, ATitleWonOnTheLastDayStandsOnThePodium) {
    auto& game = *InGameState_Script::instance;
    // The most wins that still fall short of the title. If it takes 29 points, (29 - 1) / 3 gives
    // 9 wins and 27 points, and the tenth win makes 30.
    const int winsBefore = (hub->rank1Score - 1) / 3;   // one more is the title
    ASSERT_LT(winsBefore, weeks - 1);
    // The wins come first and the remaining weeks are lost, so that no draw adds a point and the
    // last match decides.
    for (int week = 0; week < weeks - 1; ++week) Play(week, week < winsBefore ? 1 : 0, week < winsBefore ? 0 : 1);
    game.isOnTesting = false;
    game.ENABLE_POWER_MANAGEMENT = false;   // nobody tops the men's stamina up
    Tap("league/play");
    // The last week is played in the running game, since Play hands in a result without any
    // podium.
    ASSERT_TRUE(ReachTheWhistle(bench, 1, 0));
    ASSERT_TRUE(bench.RunUntil(InGameState::PODIUM_SELEBRASI, 30));
    EXPECT_FALSE(game.shuriken->active());
    const std::string summary = game.EndResume_HasilKesimpulan->text();
    EXPECT_NE(summary.find(" champions!"), std::string::npos) << summary;
    bench.Run(2);
    EXPECT_TRUE(game.podiumTrophy->active());
    EXPECT_TRUE(TransparentScreenshotRecorder::instance->wordsLatest.ends_with(" CHAMPIONS!"))
        << TransparentScreenshotRecorder::instance->wordsLatest;
}

// Stands outside the fixture, because the match is really played on a bench of its own and not
// handed in by Play.
TEST(SeasonsFirstWeek, APlayedMatchGivesItsPoints) {
    MatchBench bench("strong");
    ASSERT_TRUE(bench.RunUntil([] { return find<Widget>("popupEndResume/continue")->shown(); }, 1500));
    // The score is taken while the summary is shown, before the bench runs on to the end of the
    // match.
    const int ours = InGameState_Script::instance->score_kita, theirs = InGameState_Script::instance->score_lawan;
    ASSERT_TRUE(bench.RunUntil([&] { return bench.IsOver(); }, 60));
    const ClassRuntime& match = *ClassRuntime::instance;
    // Loads the season from the store, so the checks below see what was saved and not what
    // happened to be in memory.
    MatchSchedule::Load(match.gameId, match.teamKitaId);
    EXPECT_EQ(MatchSchedule::lastActiveIndex, 1);
    EXPECT_EQ(MatchSchedule::listSchedule[0].timLawan, match.teamLawanId);
    EXPECT_EQ(MatchSchedule::listSchedule[0].skorKita, ours);
    // The comparison turns into a number: a win gives 3, a draw 1 and a defeat 0.
    EXPECT_EQ(MatchManager_Script::GetLigaScore(match.gameId, match.teamKitaId), ours > theirs ? 3 : ours == theirs);
    // The history moves on to level 1 after a win or a draw and stays at 0 after a defeat, while
    // the schedule above moves on in either case.
    EXPECT_EQ(ClassHistori::GetActiveLevel(match.gameId, match.teamKitaId), ours >= theirs);
}

TEST_F(Season, TheDrawStandsAndTheListShowsTheMatchThatIsPlayed) {
    const std::string drawn = MatchSchedule::ToStringPilihan();
    Tap("hub/tab-boards");
    Tap("hub/back");
    hub->Show();
    bench.Run(0.6f);
    EXPECT_EQ(MatchSchedule::ToStringPilihan(), drawn);
    // Puts the season of another team into the shared list. The hub has to load its own again when
    // it is shown, or it would show and save the wrong draw.
    MatchSchedule::Load(league, MatchSchedule::listSchedule[0].timLawan);
    hub->Show();
    bench.Run(0.6f);
    EXPECT_EQ(MatchSchedule::ToStringPilihan(), drawn) << "after a look at another team's season";

    Tap("league/week-2");
    Tap("league/play");
    EXPECT_FALSE(InGameState_Script::instance->OnGameMode) << "a locked week";

    MatchSchedule::Reset();
    hub->Show();
    bench.Run(0.6f);
    // If the new draw equalled the old one, the check of the name below could not tell whether the
    // list was refreshed.
    ASSERT_NE(MatchSchedule::ToStringPilihan(), drawn);
    Tap("league/play");
    EXPECT_TRUE(InGameState_Script::instance->OnGameMode);
    EXPECT_EQ(Shown("week-1/their-name"), Utiliti::ToTitleCase(ClassRuntime::instance->teamLawan->getNamaTim()));
    EXPECT_EQ(ClassRuntime::instance->levelMax, weeks - 1);
}

TEST_F(Season, AReplayedWeekCountsOnceAndARestartTakesAllBack) {
    Play(0, 2, 0);
    Play(1, 1, 1);
    // The second week's draw is worth 1 throughout, and the first week counts with its latest
    // result: 3-1 gives 4 points in all, 1-1 gives 2, 0-1 gives 1 and 2-1 gives 4 again.
    for (const auto [ours, points] : {std::pair{3, 4}, {1, 2}, {0, 1}, {2, 4}}) {
        Play(0, ours, 1);
        EXPECT_EQ(Points(), points);
        EXPECT_EQ(Shown("week-1/our-goals"), text(ours));
        // A replay must not move the season on: two weeks are played, so index 2 stays the next.
        EXPECT_EQ(MatchSchedule::lastActiveIndex, 2);
    }
    Tap("league/restart");
    Tap("season-restart/no");
    EXPECT_EQ(Points(), 4);
    Tap("league/restart");
    Tap("season-restart/yes");
    EXPECT_EQ(Points(), 0);
    EXPECT_EQ(Shown("my-points"), "0");
    EXPECT_EQ(ClassHistori::GetActiveLevel(league, team), 0);
    EXPECT_TRUE(ClassHistori::ReadHistory(league, team, -1, -1).empty());
    EXPECT_TRUE(IsShown("week-1/next-up") && IsShown("week-2/lock"));
}

TEST_F(Season, TheHubEndsASeasonThatNoMatchHasEndedButNeverAnEmptyOne) {
    // Enters the weeks into the schedule directly. No match hands out a result, so the end of the
    // season is left for the hub to notice.
    for (int week = 0; week < weeks; ++week) MatchSchedule::UpdateLiga_ActiveWeekAfterMatch(Record(week));
    store().saveDataInt(text("TABLE_LIGA_SCORE_", league, "_", team), MatchManager_Script::rank2Score);
    hub->Show();
    // Loads the score once more after Show: a season that has been archived must not be archived a
    // second time.
    hub->LoadUI_LigaScoreAndRank();
    ASSERT_EQ(hub->listPiala.size(), 1u);
    EXPECT_EQ(hub->listPiala[0].rank, 2);
    EXPECT_EQ(Points(), 0);
    bench.Run(0.2f);   // it is sent after the save
    const auto champions = backend.read(Path("soccer_sang_juara", league));
    const auto standings = backend.read(Path("soccer_klasemen", league));
    ASSERT_TRUE(bench.RunUntil([&] { return standings.over(); }, 5));
    EXPECT_EQ(champions.result()->map().size(), 1u);
    EXPECT_FALSE(standings.result()->exists()) << "no match was played for it";

    // An empty schedule has no weeks left to play, yet it must not pass for a finished season and
    // add a second entry to the archive.
    MatchSchedule::listSchedule.clear();
    hub->SaveLiga_PutaranEndAndReset(false);
    EXPECT_EQ(LigaPutaranResult::GetAll(league).size(), 1u);
}

TEST_F(Season, PointsGiveTheRank) {
    hub->rank1Score = 29, hub->rank2Score = 24, hub->rank3Score = 21;   // of 18 teams
    // The first three ranks follow the thresholds. The other expected values fit teams + 1 -
    // points, held between 4 and the number of teams: 14 points give 18 + 1 - 14 = 5, 20 points
    // are held at 4, and 0 points at 18.
    for (const auto [points, rank] : {std::pair{29, 1}, {28, 2}, {21, 3}, {20, 4}, {15, 4}, {14, 5}, {1, 18}, {0, 18}})
        EXPECT_EQ(MatchManager_Script::GetLigaRank(points, 18), rank) << points;
    // Rank 4 is the best that can be had below the third threshold, even in a league of three
    // teams.
    EXPECT_EQ(MatchManager_Script::GetLigaRank(20, 3), 4);
}

TEST_F(Season, WeeksAreStoredInTheirOldForm) {
    const std::string stored = "3xMschMx7xMschMx0xMschMx2xMschMx1xMschMx1xMschMx05/03/2019-14xLMschMLx"
                               "3xMschMx9xMschMx1xMschMx0xMschMx0xMschMx1xMschMx";
    store().setMatchSchedule(league, 3, stored);
    MatchSchedule::Load(league, 3);
    EXPECT_EQ(MatchSchedule::lastActiveIndex, 1);
    EXPECT_EQ(MatchSchedule::PointsWonIn(0), 3);
    EXPECT_EQ(MatchSchedule::PointsWonIn(1), 0);
    // Writing the season again has to give the very same text, or loading and saving would alter
    // what players already have in their stores.
    EXPECT_EQ(MatchSchedule::ToStringPilihan(), stored);

    store().setMatchSchedule(league, team, "a text that is no season");
    hub->Show();
    bench.Run(0.6f);
    Tap("league/play");
    // The season cannot be read, so there is no week to launch. The hub has to stay usable and the
    // tap without effect.
    EXPECT_FALSE(hub->launching.running());
}

TEST_F(Season, AHistoryKeepsWhatItCannotRead) {
    const std::string key = text("TABLE_HISTORY_MATCH_1401_2_", team);
    store().saveData(key, "a damaged record");
    // Level 1 is saved twice. The list keeps all five records, while the map has one entry for
    // each level and so holds four.
    for (const int level : {0, 1, 1, 2, 3}) ClassHistori::SaveHistory(1401, team, Record(level), 2);
    EXPECT_EQ(ClassHistori::ReadHistory(1401, team, -1, 2).size(), 5u);
    EXPECT_EQ(ClassHistori::ReadHistoryAsMap(1401, team, -1, 2).size(), 4u);
    // The round is part of the key, so the records of round 2 do not appear under round 1.
    EXPECT_TRUE(ClassHistori::ReadHistory(1401, team, -1, 1).empty());

    const std::string backup = ClassHistori::SaveHistoryToRemote(1401, team, -1, 2);
    ClassHistori::TruncateTurnamenHistory(1401, team, 2, 3, 4);
    // Truncating leaves three of the five readable records and, as the next check shows, the
    // damaged one in front of them.
    EXPECT_EQ(ClassHistori::ReadHistory(1401, team, -1, 2).size(), 3u);
    EXPECT_TRUE(store().getData(key, "").starts_with("a damaged recordxCSCHHCSCx"));
    ClassHistori::RestoreHistoryFromRemote(backup, 1401, team, -1, 2);
    // The longer backup has replaced the truncated history; this text is shorter than what is
    // stored and must not replace it.
    ClassHistori::RestoreHistoryFromRemote("a shorter one", 1401, team, -1, 2);
    EXPECT_EQ(store().getData(key, ""), backup);

    const ClassMatch duel = Record(0);
    ClassHistori::SaveHistory(1305, team, duel, -1);
    // With round -1 the key is made from the two teams, opponent first, and the round does not
    // appear in it.
    EXPECT_EQ(
        store().getData(text("TABLE_HISTORY_MATCH_1305_", ClassHistori::GetKey(duel.lawan->id, team), "_", team), ""),
        ClassMatch::toString(duel));
}

TEST_F(Season, NoDamagedRecordOrBackupCostsATrophy) {
    ClassPiala won{.jagoan = team, .tanggal = "5 Maret 2019 14:03:22", .waktu = 1551794602000, .listMatch = {}};
    // Two matches of round 0 and one each of rounds 2 and 1, so that reading has to group them:
    // three rounds, the first with two matches.
    for (const int round : {0, 0, 2, 1}) won.listMatch.push_back(std::make_shared<ClassMatch>(Record(0, round)));
    store().saveData(text("TABLE_PIALA_1101_", team), "whoxKCDKCKxwhen");
    ClassPiala::SavePiala(won, 1101, team);
    // A new trophy is appended behind the damaged record, which stays as it was.
    const std::string shelf = "whoxKCDKCKxwhenxKTRRTKx" + ClassPiala::toString(won);
    for (const char* backup : {"", "nothing of use"}) ClassPiala::RestorePialaFromRemote(backup, 1101, team);
    EXPECT_EQ(ClassPiala::SavePialaToRemote(1101, team), shelf);

    // Restores into another competition, whose shelf is its own. The damaged record travels along
    // in the text, but ReadAll returns just the sound one.
    ClassPiala::RestorePialaFromRemote(shelf, 1102, team);
    auto read = ClassPiala::ReadAll(1102, team);
    ASSERT_EQ(read.size(), 1u);
    EXPECT_EQ(read[0].waktu, won.waktu);
    EXPECT_EQ(read[0].mapMatchPutaran.size(), 3u);
    EXPECT_EQ(read[0].mapMatchPutaran[0].size(), 2u);
}

TEST_F(Season, ABoardIsKeptForTwentyMinutes) {
    hub->AddToStatistikCache("standings", 7);
    // The reference points to the cache's own entry, so the shift below acts on the same time. The
    // entry is now 19 minutes and 59 seconds old, which is still fresh.
    int64_t& storedAt = hub->mapStatistikCache_Time["standings"] -= 20 * 60'000 - 1000;
    EXPECT_EQ(std::any_cast<int>(hub->GetStatistikCache("standings", 20)), 7);
    EXPECT_EQ(hub->GetStatistikInfo_TimeToUpdate("standings"), 19);
    storedAt -= 1000;
    // One second more makes exactly 20 minutes, and that already counts as expired.
    EXPECT_FALSE(hub->GetStatistikCache("standings", 20).has_value());
    EXPECT_EQ(hub->GetStatistikInfo_TimeToUpdate("standings"), 0);
}

TEST_F(Season, TheFirstTournamentAndLeagueReadTheirOwnDraws) {
    // Seven active teams: 1 is the player's, 2 to 4 are the favourites that fill the late rounds,
    // and 5 to 7 are left for the preliminary round.
    ClassTeam::teamListActive = {1, 2, 3, 4, 5, 6, 7}, ClassTeam::teamListFavorit = {1, 2, 3, 4};
    ClassTurnamen::GenerateStrukturTurnamen(1);
    // Cleared, so that the values below can come from reading the stored draw and not from
    // generating it.
    ClassTurnamen::turnamenFinalTim = 0, ClassTurnamen::turnamenPenyisihanTimArr = {};
    ClassTurnamen::ReadStrukturTurnamen();
    // Compared as a set, since it is not fixed which favourite stands in which round. A favourite
    // drawn twice would make the set smaller and fail.
    EXPECT_EQ((std::set{ClassTurnamen::turnamenFinalTim, ClassTurnamen::turnamenSemiFinalTim,
                        ClassTurnamen::turnamenQuarterFinalTim}),
              (std::set{2, 3, 4}));
    EXPECT_EQ(ClassTurnamen::turnamenPenyisihanTimArr, (std::vector{5, 6, 7}));

    ClassLiga::GenerateStrukturLiga(1);
    ClassLiga::listLigaWeek.clear();
    ClassLiga::ReadStrukturLigaJadwal(1);
    // Team 1 meets each of the six others once, hence six weeks.
    ASSERT_EQ(ClassLiga::listLigaWeek.size(), 6u);
    for (const ClassLigaWeek& week : ClassLiga::listLigaWeek) {
        EXPECT_EQ(week.listOtherVersus.size(), 7u);
        // The pairings of a week include the player's own match, written as 1- and the opponent.
        EXPECT_TRUE(Utiliti::isIn(text("1-", week.timLawan), week.listOtherVersus));
    }
}
}   // namespace
