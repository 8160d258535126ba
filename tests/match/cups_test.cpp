// Cups, the world cup and duels in the hub, from the draw to the podium and the trophy's page.
#include <gtest/gtest.h>

#include <set>

#include "backend/files/StorageManager_Script.hpp"
#include "competitions/ClassHistori.hpp"
#include "competitions/CupRows.hpp"
#include "competitions/MatchManager_Script.hpp"
#include "competitions/MatchSchedule.hpp"
#include "competitions/OnFromHere.hpp"
#include "competitions/PialaDuniaManager_Script.hpp"
#include "competitions/TurnamenManager_Script.hpp"
#include "content/BundleManager_Script.hpp"
#include "content/BundleMatch.hpp"
#include "content/ClassRuntime.hpp"
#include "content/PilihTimUmumManager_Script.hpp"
#include "core/Utiliti.hpp"
#include "cosmetics/KoreoManager_Script.hpp"
#include "cosmetics/TransparentScreenshotRecorder.hpp"
#include "engine/base/bitmap.hpp"
#include "engine/render/lens.hpp"
#include "engine/render/surface.hpp"
#include "engine/ui/probe.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"
#include "match/presentation/CameraManager_Script.hpp"
#include "modes/InGameExtended.hpp"
#include "monetisation/AdvertPlayer.hpp"
#include "scenery/figures/figure.hpp"
#include "tests/match/LastMinute.hpp"
#include "tests/matches/Hands.hpp"
#include "tests/matches/MatchBench.hpp"
#include "tests/matches/PenaltyHands.hpp"

namespace {
/// The player is past language and profile, and has all competitions of a package before him.
class Cups : public testing::Test {
protected:
    // Competitions and teams are plain ints in the same calls, so the compiler can't tell them
    // apart: Open takes the competition first and the team second.
    static constexpr int kAsianCup = 1110, kWorldCup = 1401, kDuel = 1321, kIndonesia = 100, kMalaysia = 101;
    struct Score {
        int ours, theirs;
    };
    // The draw has a second use: PlayShootOut adds the penalties to kDraw, so a match that goes on
    // to it must have been played to exactly this score.
    static constexpr Score kWin{2, 0}, kDraw{1, 1}, kDefeat{0, 3};

    explicit Cups(int package = 401) : bench("idle", With(package)) {}
    static Options With(int package) {
        Options options;
        options.headless = true, options.seed = 1, options.package = package;
        return options;
    }
    // A test may begin once the match schedule has been filled; the hub's buttons mean nothing
    // before that. The scripted user of the bench is switched off because each test taps for
    // itself, and GoOnToTheMenus brings in a user of its own where one is needed.
    void SetUp() override {
        ASSERT_TRUE(bench.RunUntil([] { return !MatchSchedule::listSchedule.empty(); }, 90));
        bench.wayIn->object().setActive(false);   // and the scripted user with it
        hub = MatchManager_Script::instance.get();
        InGameState_Script::instance->ENABLE_POWER_MANAGEMENT = false;   // nobody tops the men's stamina up
    }
    // A test also fails when a fault was logged along the way, even if all its own expectations
    // held.
    void TearDown() override { EXPECT_EQ(faultsLogged(), 0); }

    // Hands out the live record and not a copy. Tests change it, for instance putaran_start or the
    // team pools, and the managers then work with the changed values.
    static BundleMatch& Competition(int id) {
        for (const auto& one : BundleManager_Script::instance->listMatch)
            if (one->id == id) return *one;
        fail("the package has no competition ", id);
    }
    // The team is stored before the click because Klik takes no team. Hiding everything first
    // keeps a form that is still up from the last competition from ending the wait at once. As in
    // each helper here, a failed ASSERT only leaves the helper; the calling test runs on.
    void Open(int id, int team) {
        hub->HideAll();
        store().setTimJagoan(id, team);
        Competition(id).Klik();
        ASSERT_TRUE(bench.RunUntil([&] { return hub->formMatch->shown(); }, 60)) << id;
        bench.Run(0.6f);
    }
    void Tap(std::string_view button) {
        ASSERT_TRUE(Hands::Tap(text("hub/", button))) << button;
        bench.Run(0.6f);
    }
    // The tile may lie outside the visible part of the list, where it can't be tapped, so the list
    // is scrolled to it and given time to settle. The team must have a tile in the picker, as the
    // result of find is used unchecked.
    void Choose(std::string_view side, int team) {
        Tap(text("duel/", side));
        const std::string tile = text("team-picker/team-", team);
        PilihTimUmumManager_Script::instance->scroll->reveal(*find<Widget>(tile));
        bench.Run(1);
        ASSERT_TRUE(Hands::Tap(tile));
        bench.Run(0.6f);
    }
    static std::string Shown(std::string_view path) { return find<Widget>(text("hub/", path))->text(); }
    static std::string OnOffer() { return Utiliti::listToString(Probe::tappable(), " "); }
    static bool IsShown(std::string_view path) { return find<Widget>(text("hub/", path))->shown(); }

    /// The play button sets a match up; it is called off before it loads.
    bool Launches(std::string_view button) {
        // The result of this tap is ignored on purpose: a button that can't be tapped starts no
        // routine, and the answer is then simply false. The duel with only one team chosen relies
        // on that.
        Hands::Tap(text("hub/", button));
        bench.Run(0.1f);
        // This must be read before the hub is switched off, since that ends the routine which is
        // asked about. What the launch wrote to ClassRuntime, such as the opponent and the
        // stadium, stays there for the callers to read.
        const bool launched = hub->launching.running();
        hub->object().setActive(false);   // ends the hub's routines
        hub->object().setActive(true);
        hub->ResetProgress();
        return launched;
    }
    /// The next matches end so: each hands its result out, and the player comes back to the hub. Gives the opponents.
    std::vector<int> Play(std::string_view layout, std::initializer_list<Score> scores) {
        // The scores belong to the matches in the order they are offered, which is not always the
        // order of the rounds. From a cup's quarter-final, win, defeat, 4-1, 5-2 means:
        // quarter-final won, semi-final lost, then both again from the quarter-final.
        std::vector<int> opponents;
        for (const Score score : scores) {
            check(Launches(text(layout, "/play")), "no match is on offer: ", OnOffer());
            // The opponent is noted between launch and result, while ClassRuntime still describes
            // this match.
            opponents.push_back(ClassRuntime::instance->teamLawanId);
            EndMatch(score.ours, score.theirs);
            hub->Show();
            bench.Run(0.6f);
        }
        return opponents;
    }
    /// A real match, up to its last minute.
    void PlayToTheWhistle(std::string_view layout, Score score) {
        // Unlike Play, this loads the stadium and leaves the match running just before its end.
        // The caller has to wait for what follows, be it the shoot-out or the podium, and then go
        // back with GoOnToTheMenus.
        Tap(text(layout, "/play"));
        ASSERT_TRUE(ReachTheWhistle(bench, score.ours, score.theirs)) << OnOffer();
        InGameState_Script::instance->setTargetPassingLawan(3);   // a last pass is on its way
    }
    void GoOnToTheMenus() {
        // An idle user taps through whatever windows are still to come, so that the tests needn't
        // know them. He is removed at the end, or he would go on tapping in the hub between the
        // taps of the test.
        ScriptedUser& user = world.create("User").add<ScriptedUser>(*Skill::Named("idle"), 1);
        ASSERT_TRUE(bench.RunUntil([] { return !InGameState_Script::instance->OnGameMode; }, 180));
        bench.Run(5);
        destroy(user.object());
    }
    /// From the whistle of a drawn match to the end of its shoot-out. Gives the score that is handed out.
    std::string PlayShootOut(PenaltyHands::Way way) {
        const auto& game = *InGameState_Script::instance;
        // The shoot-out has to follow the whistle by itself within this wait. From here its
        // windows come in a fixed order: start, tips, the kicks, to-result and result.
        EXPECT_TRUE(bench.RunUntil(InGameState::PINALTI, 5));
        PenaltyHands hands(bench, way);
        hands.GoOnAt("start");
        EXPECT_FALSE(game.pinaltiBtnExit->active()) << "nobody walks away from a shoot-out";
        hands.GoOnAt("tips");
        hands.PlayToTheEnd();
        hands.GoOnAt("to-result");
        hands.GoOnAt("result");
        // The penalties are added to the goals of the match: 1-1 and then 4-3 from the spot is
        // handed out as 5-4. The cup's pages show this sum too, which is why the callers compare
        // it with a tie's score.
        EXPECT_EQ(game.score_kita, kDraw.ours + game.pinaltiSkorKita);
        EXPECT_EQ(game.score_lawan, kDraw.theirs + game.pinaltiSkorLawan);
        return text(game.score_kita, "-", game.score_lawan);
    }
    // A title puts the trophy on the podium, while a duel has none and its winners show a
    // celebration of their own instead.
    enum class For { Title, Duel };
    // Follows the ceremony by the clock: 2 after its start the men stand in their places and the
    // effects are still off, 6 later the effects are on, and 24 after that the way on is offered.
    // Running the bench between whistle and call would shift these moments.
    void WatchThePodium(For what = For::Title) {
        const auto& game = *InGameState_Script::instance;
        const auto& stage = *InGameExtended::instance;
        ASSERT_TRUE(bench.RunUntil(InGameState::PODIUM_SELEBRASI, 30));
        EXPECT_FALSE(game.isOnPrepareKickOffCamera);
        bench.Run(2);
        EXPECT_TRUE(stage.podiumSelebrasi->active());
        EXPECT_FALSE(stage.semburKiri->active() || stage.podiumFireworksObject->active());
        // One index serves three lists, so the podium needs a place, and the other team a man, for
        // each player of ours.
        for (size_t i = 0; i < game.playersScript.size(); ++i) {
            EXPECT_LT(
                distance(game.playersScript[i]->object().position(), stage.posisiPemainPodium[i]->position()), 0.3f);
            EXPECT_FALSE(game.oponentsScript[i]->active());
        }
        // PlayToTheWhistle sets a pass target right before the end; this shows that it doesn't
        // outlive the match.
        EXPECT_FALSE(game.sasaranPassingLawan->active());
        EXPECT_GT(flatDistance(find<Object>("Wasit")->position(), stage.podiumSelebrasi->position()), 30);
        bench.Run(6);
        EXPECT_TRUE(stage.semburKanan->active() && stage.podiumFireworksBelakangObject->active());
        EXPECT_EQ(game.podiumTrophy->active(), what == For::Title);
        if (what == For::Title) EXPECT_GT(game.podiumTrophy->position().y, 2.5f) << "the captain holds it up";
        else
            for (const auto& man : game.playersScript)
                EXPECT_TRUE(man->IsCurrentState_Animator("celeb_dada2")) << man->no;
        EXPECT_TRUE(KoreoManager_Script::instance->loadLoadIsKita) << "all four stands show the winners' colours";
        bench.Run(24);
        // The whole list is compared, so the button must be the only thing that can be tapped at
        // this point.
        EXPECT_EQ(OnOffer(), "celebration/go-on");
    }
    void OpenEachCompetitionWithEachTeam();

    // ---- what the other teams have played
    struct Tie {
        std::string first, score, second;
        // Lets two whole lists of ties be compared at once, which is how a test shows that the
        // matches of the others are not played a second time.
        bool operator==(const Tie&) const = default;
    };
    using Ties = std::vector<Tie>;
    // The number of children tells how many rows there are, while their names count from 1: child
    // 0 is result-1. The results widget may therefore hold nothing but rows.
    static Ties OtherTies(std::string_view panel) {
        Ties ties;
        for (size_t i = 0; i < find<Widget>(text("hub/", panel, "/results"))->object().children().size(); ++i) {
            const std::string row = text(panel, "/results/result-", i + 1);
            ties.push_back({Shown(row + "/first"), Shown(row + "/score"), Shown(row + "/second")});
        }
        return ties;
    }
    // Compares only the first and the last character: in "3-1" that is 3 against 1, so the first
    // team wins. This needs goals of one digit and a tie that has a winner, so it is for knock-out
    // rounds; equal characters would name the second team.
    static std::set<std::string> Winners(const Ties& ties) {
        std::set<std::string> winners;
        for (const auto& [first, score, second] : ties) winners.insert(score.front() > score.back() ? first : second);
        return winners;
    }
    // The first two places of a group are the ones that go through. The teams are compared by
    // their shown names, as the table has no ids.
    static bool IsAmongFirstTwo(std::string_view layout, int team) {
        const std::string name = ClassTeam::getTeamName(team);
        return Shown(text(layout, "/place-1/team")) == name || Shown(text(layout, "/place-2/team")) == name;
    }

    // Declared before hub and so destroyed after it: the reference to the hub is given up while
    // the bench still exists.
    MatchBench bench;
    Ref<MatchManager_Script> hub;
};

TEST_F(Cups, ADrawnQuarterFinalIsWonOnPenalties) {
    Open(kAsianCup, kIndonesia);
    // Three wins make 9 points and pass the group, so the next match is the fourth, the
    // quarter-final, which the cup's page calls tie-4.
    Play("cup", {kWin, kWin, kWin});
    PlayToTheWhistle("cup", kDraw);
    const std::string score = PlayShootOut(PenaltyHands::kWell);
    GoOnToTheMenus();
    Open(kAsianCup, kIndonesia);
    EXPECT_EQ(Shown("cup/tie-4/score"), score);
    EXPECT_EQ(Shown("cup/match/number"), "Semi-final");

    // The next match knows nothing of it: its draw needs a shoot-out of its own.
    PlayToTheWhistle("cup", kDraw);
    const auto& game = *InGameState_Script::instance;
    EXPECT_EQ(game.keeper->get<Figure>()->kit, "KitaKiper");
    EXPECT_FALSE(game.popupPinalti->active());
    EXPECT_TRUE(bench.RunUntil(InGameState::PINALTI, 5));
    // The second shoot-out begins with no kicks and no goals; anything kept from the quarter-final
    // would be added to the semi-final's score.
    EXPECT_TRUE(game.pinaltiKickerLawanList.empty() && game.pinaltiSkorKita == 0);
}

TEST_F(Cups, ADrawnWorldCupTieIsLostOnPenalties) {
    Open(kWorldCup, kIndonesia);
    Play("world-cup", {kWin, kWin, kWin});
    // The three wins were the group, so this is the first knock-out round. Whoever loses a
    // knock-out tie starts again from that round, and as the lost tie is the first one, the name
    // of the round has to stay the same.
    const std::string round = Shown("world-cup/match/number");
    PlayToTheWhistle("world-cup", kDraw);
    PlayShootOut(PenaltyHands::kBadly);
    GoOnToTheMenus();
    Open(kWorldCup, kIndonesia);
    EXPECT_EQ(Shown("world-cup/match/number"), round);
}

TEST_F(Cups, AFinalWonOnPenaltiesHasItsPodiumAndItsTrophy) {
    Open(kAsianCup, kIndonesia);
    // Three group matches, the quarter-final and the semi-final. What follows is the sixth match,
    // the final, found again as tie-6 on the trophy's page.
    Play("cup", {kWin, kWin, kWin, kWin, kWin});
    PlayToTheWhistle("cup", kDraw);
    const std::string score = PlayShootOut(PenaltyHands::kWell);
    AdvertPlayer::instance->SetSupply(
        AdvertPlayer::Supply::Failing, 0);   // the closing advert would hold the podium up
    WatchThePodium();
    GoOnToTheMenus();
    Open(kAsianCup, kIndonesia);
    Tap("cup/trophy-1");
    EXPECT_EQ(Shown("cup-trophy/tie-6/score"), score);
}

TEST_F(Cups, PenaltyPracticeBeforeAMatchLeavesThatMatchAsItWas) {
    auto& game = *InGameState_Script::instance;
    Open(kAsianCup, kIndonesia);
    Play("cup", {kWin, kWin, kWin});
    Tap("cup/play");
    // The user is only wanted for the way to the training window. He is removed there because the
    // test chooses the penalty challenge itself.
    Ref<ScriptedUser> user = world.create("User").add<ScriptedUser>(*Skill::Named("idle"), 1);
    ASSERT_TRUE(bench.RunUntil([&] { return game.popupTraining->active(); }, 180)) << OnOffer();
    destroy(user->object());
    game.Klik_ChallengeMini_Open();
    for (const char* button : {"training/mini-challenges/penalty", "challenge-levels/penalty/next"}) {
        bench.Run(1);
        ASSERT_TRUE(Hands::Tap(button)) << OnOffer();
    }
    bench.Run(0.1f);
    PenaltyHands hands(bench, PenaltyHands::kWell);
    // The tips may or may not come up before a practice, unlike in PlayShootOut, so they are only
    // tapped away when they are there.
    if (game.pinaltiTips->active()) hands.GoOnAt("tips");
    hands.PlayToTheEnd();
    hands.GoOnAt("to-result");
    hands.GoOnAt("result");

    // A new user leads from the training to the kick-off of the cup match. The practice used the
    // same game object, so its score, its penalties, the keeper's kit and the hidden controls
    // could all leak into that match.
    user = world.create("User").add<ScriptedUser>(*Skill::Named("idle"), 1);
    ASSERT_TRUE(bench.RunUntil(InGameState::PLAYING, 60)) << OnOffer();
    bench.Run(3);
    EXPECT_EQ(ClassRuntime::instance->gameId, kAsianCup);
    EXPECT_EQ(ClassRuntime::instance->level, TurnamenManager_Script::LEVEL_PEREMPAT_FINAL);
    // None of the four can be negative, so a sum of zero means that each is zero.
    EXPECT_EQ(game.score_kita + game.score_lawan + game.pinaltiSkorKita + game.pinaltiSkorLawan, 0);
    EXPECT_EQ(game.keeper->get<Figure>()->kit, "KitaKiper");
    for (const auto& part : {game.popupScoreThin, game.popupToolbar, game.parentGameControlMain})
        EXPECT_TRUE(part->active()) << part->name();
}

TEST_F(Cups, ThePodiumWaitsForItsOwnPictureAndNeverShowsAnEarlierOne) {
    auto& game = *InGameState_Script::instance;
    auto& recorder = *TransparentScreenshotRecorder::instance;
    const std::string plain = game.matPodiumTexture->picture;
    // Saves a picture under the podium's file name, which plays the part of one left by an earlier
    // ceremony. The test is about when this file may be shown, so any small bitmap will do.
    StorageManager_Script::instance->SaveBinary(game.filenamePodiumTexture, pngBytes(Bitmap(64, 11)));
    const std::string file = StorageManager_Script::FindImage(false, game.filenamePodiumTexture);
    ASSERT_FALSE(file.empty());
    Open(kAsianCup, kIndonesia);

    recorder.done = false;   // busy: the podium's picture has to queue
    game.Klik_Generate_Texture();
    bench.Run(3);
    // While the request waits for the recorder, the plain picture stays up although a file lies
    // ready, since that file could show an earlier podium.
    EXPECT_EQ(game.matPodiumTexture->picture, plain);
    recorder.textureLatest = ClassTeam::Registered(kIndonesia)->getLogo();
    recorder.done = true;
    bench.Run(0.1f);
    // Only when the recorder is done and has a picture does the podium change to the file.
    EXPECT_EQ(game.matPodiumTexture->picture, file);

    game.Klik_Generate_Texture();   // without a window this capture fails
    bench.Run(3);
    // After a failed capture the podium goes back to the plain picture, even though the file of
    // the last success is still in the storage.
    EXPECT_EQ(game.matPodiumTexture->picture, plain);
}

TEST_F(Cups, ACupIsWonAfterAFailedGroupAndALostSemiFinal) {
    const TurnamenManager_Script& cup = *TurnamenManager_Script::instance;
    Open(kAsianCup, kIndonesia);
    EXPECT_TRUE(cup.trophySlots.empty());
    // A copy, to be held against the draw after defeats, a title and a restart. Places 0 to 2 are
    // the group opponents, 3 the quarter-final, 4 the semi-final and 5 the final.
    const auto drawn = cup.turnamenTimArr;
    const auto group = Play("cup", {kWin, kDefeat, kDraw});
    EXPECT_EQ(group, std::vector(drawn.begin(), drawn.begin() + 3));
    // The draw is stored backwards, from the final down to the first group match. One divider
    // follows the knock-out opponents and another stands between those of the group.
    EXPECT_EQ(store().getData("TURNAMEN_STRUKTUR_1110_100", ""),
              text(drawn[5], "xCDx", drawn[4], "xCDx", drawn[3], "xCDx", drawn[2], "xCTx", drawn[1], "xCTx", drawn[0]));
    // Win, defeat and draw give 3 + 0 + 1 = 4 points, one short of the 5 that are needed. The
    // results stay visible, but the first match is already marked as the next.
    EXPECT_EQ(Shown("cup/my-points"), "4");
    EXPECT_EQ(Shown("cup/tie-2/score"), "0-3");
    EXPECT_TRUE(IsShown("cup/tie-1/next-up"));

    // This time it is 1 + 3 + 1 = 5 points, which is enough. The opponents are the same as before,
    // because a failed group is repeated and not drawn anew.
    EXPECT_EQ(Play("cup", {kDraw, kWin, kDraw}), group);
    EXPECT_EQ(Shown("cup/match/number"), "Quarter-final");
    // The lost semi-final leads back to the quarter-final and not to the group, so opponents 3 and
    // 4 are met twice.
    EXPECT_EQ(Play("cup", {kWin, kDefeat, {4, 1}, {5, 2}}), (std::vector{drawn[3], drawn[4], drawn[3], drawn[4]}));
    EXPECT_EQ(Shown("cup/match/theirs/team"), ClassTeam::getTeamName(drawn[5]));

    PlayToTheWhistle("cup", {3, 1});
    WatchThePodium();
    GoOnToTheMenus();
    Open(kAsianCup, kIndonesia);
    EXPECT_EQ(cup.turnamenTimArr, drawn);
    EXPECT_EQ(Shown("cup/tie-1/score"), "-");
    ASSERT_EQ(cup.trophySlots.size(), 7u);
    // Only the first of the seven places holds a trophy, so a tap on the second must open nothing.
    Tap("cup/trophy-2");
    EXPECT_FALSE(IsShown("cup-trophy"));
    Tap("cup/trophy-1");
    // The page keeps the last result of each level: the repeated group, 4-1 and 5-2 from the
    // second knock-out run, and the final. The failed group and the lost semi-final have been
    // overwritten.
    int level = 0;
    for (const char* score : {"1-1", "2-0", "1-1", "4-1", "5-2", "3-1"})
        EXPECT_EQ(Shown(text("cup-trophy/tie-", ++level, "/score")), score);
    Tap("cup-trophy/close");

    Play("cup", {kWin});
    Tap("cup/restart");
    Tap("cup-restart/yes");
    // Only the restart draws new opponents; winning the cup kept the old ones. The trophy outlives
    // both.
    EXPECT_NE(cup.turnamenTimArr, drawn);
    EXPECT_EQ(Shown("cup/my-points"), "0");
    EXPECT_TRUE(IsShown("cup/tie-1/next-up") && IsShown("cup/trophy-1/won"));
}

TEST_F(Cups, AWorldCupIsWonFromItsFirstQualifyingRoundWithSetbacksInEach) {
    const PialaDuniaManager_Script& cup = *PialaDuniaManager_Script::instance;
    const auto standsAt = [&] { return std::pair(cup.CURRENT_PUTARAN, cup.CURRENT_LEVEL); };
    Open(kWorldCup, kIndonesia);
    EXPECT_EQ(standsAt(), std::pair(2, 0));
    EXPECT_FALSE(IsShown("world-cup/step-2"));
    EXPECT_EQ(PialaDuniaManager_Script::GetInfoCapaian(kWorldCup), "INDONESIA | Best 32 Group Stage | Match 1");
    // The package starts this team in round 2, the group stage. With 0 in the record it has to
    // pass both qualifying rounds first, so the whole way can be played.
    Competition(kWorldCup).putaran_start = 0;
    Open(kWorldCup, kIndonesia);

    ASSERT_EQ(cup.fixtureRows.size(), 4u);
    Play("world-cup", {kDefeat, kDefeat});
    EXPECT_EQ(standsAt(), std::pair(0, 0));
    // Stands at match 3 again: the second half of a round is repeated on its own. The 0-3 from
    // match 2 is kept, while that of match 3 is wiped.
    Play("world-cup", {kWin, kDefeat, kDefeat});
    EXPECT_EQ(standsAt(), std::pair(0, 2));
    EXPECT_EQ(Shown("world-cup/fixture-2/guest-goals"), "3");
    EXPECT_EQ(Shown("world-cup/fixture-3/guest-goals"), "");
    EXPECT_EQ(ClassRuntime::instance->namaStadion, ClassTeam::StadiumOf(kIndonesia));
    // Together with the kept win and defeat this makes 3 + 0 + 3 + 1 = 7 points, and the second
    // qualifying round with its five matches opens.
    Play("world-cup", {kWin, kDraw});
    ASSERT_EQ(cup.fixtureRows.size(), 5u);
    Play("world-cup", {kWin, kWin, kWin, kDefeat});
    EXPECT_EQ(PialaDuniaManager_Script::GetInfoCapaian(kWorldCup), "INDONESIA | Qualification Round 2 | Match 5");
    // The first defeat ends the round with 9 points, which is too few, and play resumes at match
    // 3. The two wins before it are kept, so win, draw and defeat now make 3 + 3 + 3 + 1 + 0 = 10,
    // and the group stage follows.
    Play("world-cup", {kDefeat, kWin, kDraw, kDefeat});
    EXPECT_EQ(standsAt(), std::pair(2, 0));
    Play("world-cup", {kWin, kDraw, kDraw});
    EXPECT_EQ(standsAt(), std::pair(3, 0));

    const auto knockOut = cup.turnamenTimArr;
    // The defeat in the second knock-out round wipes the win before it too. The next four matches
    // therefore meet the whole list of opponents from its start.
    Play("world-cup", {kWin, kDefeat});
    EXPECT_EQ(Shown("world-cup/tie-1/score"), "-");
    EXPECT_EQ(Play("world-cup", {kWin, kWin, kWin, {3, 2}}), knockOut);
    // A won cup goes back to the round it was started from, here the first qualifying round
    // because of the changed record.
    EXPECT_EQ(standsAt(), std::pair(0, 0));

    Tap("world-cup/trophy-1");
    EXPECT_EQ(Shown("world-cup-trophy/round-name"), "Qualification Round 1");
    EXPECT_EQ(Shown("world-cup-trophy/fixture-4/host-goals"), "1");
    Tap("world-cup-trophy/step-3");
    EXPECT_TRUE(IsShown("world-cup-trophy/tie-4"));
    EXPECT_EQ(Shown("world-cup-trophy/tie-4/score"), "3-2");
}

TEST_F(Cups, ACupIsPlayedByAllItsTeams) {
    Open(kAsianCup, kIndonesia);
    // Before the first match nobody has played, and the quarter-final opponent is unknown until
    // the group is decided.
    EXPECT_FALSE(IsShown("cup/others"));
    EXPECT_EQ(Shown("cup/tie-4/teams"), "?");
    Play("cup", {kWin});
    EXPECT_EQ(OtherTies("cup/others").size(), 1u);
    EXPECT_EQ(Shown("cup/place-1/points"), "3");

    // Two wins and a defeat give 6 points. With the group closed the quarter-final has a name,
    // while the semi-final opponent depends on ties still to be played.
    Play("cup", {kWin, kDefeat});
    EXPECT_EQ(Shown("cup/my-points"), "6");
    EXPECT_TRUE(IsAmongFirstTwo("cup", kIndonesia));
    EXPECT_NE(Shown("cup/tie-4/teams"), "?");
    EXPECT_EQ(Shown("cup/tie-5/teams"), "?");
    Play("cup", {kWin});
    const Ties quarterFinals = OtherTies("cup/others");
    EXPECT_EQ(quarterFinals.size(), 3u);
    // The next opponent must have won one of the three other quarter-finals just shown.
    EXPECT_TRUE(Winners(quarterFinals).contains(Shown("cup/match/theirs/team")));

    Open(1105, kMalaysia);   // another cup between
    // Another cup has been open and the manager's teams are cleared, so the results of the others
    // can't come from what it held for this cup.
    TurnamenManager_Script::instance->arrTeam.clear();
    Open(kAsianCup, kIndonesia);
    EXPECT_EQ(OtherTies("cup/others"), quarterFinals) << "they are not played again";
    // Even after a defeat the other semi-final is played, between two winners of the
    // quarter-finals.
    Play("cup", {kDefeat});
    const Ties semiFinal = OtherTies("cup/others");
    ASSERT_EQ(semiFinal.size(), 1u);
    for (const std::string& team : {semiFinal[0].first, semiFinal[0].second})
        EXPECT_TRUE(Winners(quarterFinals).contains(team)) << team;
}

TEST_F(Cups, WhoHasLostHighestIsTheLastOfHisGroup) {
    Open(kAsianCup, kIndonesia);
    Play("cup", {{0, 9}});
    EXPECT_EQ(Shown("cup/place-4/team"), "INDONESIA");
}

TEST_F(Cups, AFailedGroupStandsUntilItIsPlayedAgain) {
    Open(kAsianCup, kIndonesia);
    Play("cup", {kWin, kDraw, kDefeat});
    EXPECT_EQ(Shown("cup/my-points"), "4");
    EXPECT_FALSE(IsAmongFirstTwo("cup", kIndonesia)) << "who is through is above him";
    // The old table goes only with the first result of the new attempt: the points count from 0
    // again and the second match is empty.
    Play("cup", {kDefeat});
    EXPECT_EQ(Shown("cup/my-points"), "0");
    EXPECT_EQ(Shown("cup/tie-2/score"), "-");
}

TEST_F(Cups, TheWorldCupIsPlayedByAllItsTeams) {
    Open(kWorldCup, kIndonesia);
    EXPECT_FALSE(IsShown("world-cup/beside"));
    Play("world-cup", {kWin});
    EXPECT_EQ(Shown(text("members/member-", kIndonesia, "/points")), "3");
    EXPECT_EQ(OtherTies("world-cup/beside").size(), 1u);
    Play("world-cup", {kDraw, kDraw});
    EXPECT_TRUE(IsShown("world-cup/group-table") && IsAmongFirstTwo("world-cup", kIndonesia));

    Ties round;
    // Eight, four and two ties are played in these rounds, one of them the user's own, which
    // leaves 7, 3 and 1 for the others.
    for (const size_t others : {7, 3, 1}) {
        Play("world-cup", {kWin});
        const Ties next = OtherTies("world-cup/others");
        EXPECT_EQ(next.size(), others);
        EXPECT_TRUE(Winners(next).contains(Shown("world-cup/match/theirs/team")));
        // The first knock-out round has no earlier one to be checked against, so the loop then
        // runs over an empty list. Later, both teams of each tie must have won in the round
        // before.
        for (const auto& tie : round.empty() ? Ties() : next)
            EXPECT_TRUE(Winners(round).contains(tie.first) && Winners(round).contains(tie.second)) << tie.first;
        round = next;
    }
    EXPECT_FALSE(IsShown("world-cup/group-table"));
}

TEST_F(Cups, AWonWorldCupIsCelebratedWithinThreeSeconds) {
    Open(kWorldCup, kIndonesia);
    Play("world-cup", {kWin, kWin, kWin, kWin, kWin, kWin});
    EXPECT_EQ(Shown("world-cup/match/number"), "Final");
    PlayToTheWhistle("world-cup", kWin);
    ASSERT_TRUE(bench.RunUntil([] { return InGameState_Script::instance->bFirstHalf == 2; }, 30));
    const double whistled_s = Clock::real;
    // Each man must be inside the picture at the same moment; the tested point lies one unit above
    // his position. The wait allows 10, so that a slow camera fails at the time check below with
    // its real figure.
    ASSERT_TRUE(bench.RunUntil(
        [] {
            return std::ranges::all_of(InGameState_Script::instance->playersScript, [](const auto& man) {
                return Lens::filming()->sees(man->position() + Vec3{0, 1, 0});
            });
        },
        10));
    EXPECT_LT(Clock::real - whistled_s, 3);
    WatchThePodium();
    GoOnToTheMenus();
}

TEST_F(Cups, TheWorldCupRestartsARoundOrAllAndKeepsItsStadiumToItself) {
    const PialaDuniaManager_Script& cup = *PialaDuniaManager_Script::instance;
    Open(kWorldCup, kIndonesia);
    Play("world-cup", {kWin, kWin, kWin, kWin});
    // Three group wins and one in the first knock-out round. The plain yes repeats only the
    // knock-out round and keeps the three group results; the other button goes back to the group
    // and clears its points.
    Tap("world-cup/restart");
    Tap("world-cup-restart/yes");
    EXPECT_EQ(Shown("world-cup/match/number"), "Round of 16");
    EXPECT_EQ(ClassHistori::ReadHistory(kWorldCup, kIndonesia, -1, 2).size(), 3u);
    Tap("world-cup/restart");
    Tap("world-cup-restart/all");
    EXPECT_EQ(cup.CURRENT_PUTARAN, 2);
    EXPECT_EQ(Shown("world-cup/my-points"), "0");

    ASSERT_TRUE(Launches("world-cup/play"));
    EXPECT_EQ(ClassRuntime::instance->namaStadion, "Golden Desert Stadium");
    // Both competitions write their stadium into the same ClassRuntime, so the cup started after
    // the world cup must set its own.
    Open(kAsianCup, kIndonesia);
    ASSERT_TRUE(Launches("cup/play"));
    EXPECT_EQ(ClassRuntime::instance->namaStadion, ClassTeam::StadiumOf(kIndonesia));
}

TEST_F(Cups, NoDamagedDrawAndNoQuickFingerStartsAWrongMatch) {
    // Draws of the wrong length, with an unknown team, with an empty entry or without any
    // structure. Each is stored together with level 17, which lies beyond the last match of either
    // cup.
    const struct {
        int id;
        const char *layout, *stored;
    } damaged[] = {
        {kAsianCup, "cup", "101xCDx102xCDx103xCDx104xCTx9999xCTx105"},
        {kAsianCup, "cup", "no draw at all"},
        {kWorldCup, "world-cup", "101x0xCDx101x0xCDx9999x0;102x0;103x0xCDx104xCDx105xCDx106xCDx107xCDx"},
        {kWorldCup, "world-cup", "101x0xCDxxCDx"},
    };
    for (const auto& [id, layout, stored] : damaged) {
        store().saveData(text("TURNAMEN_STRUKTUR_", id, "_100"), stored);
        ClassHistori::SetActiveLevel(id, kIndonesia, 17);
        Open(id, kIndonesia);
        EXPECT_FALSE(IsShown(text(layout, "/loading"))) << stored;
        EXPECT_TRUE(Launches(text(layout, "/play"))) << stored;
        // The match starts from a fresh draw, but only the damaged text is gone at this point; the
        // new draw is not in the store yet.
        EXPECT_EQ(store().getData(text("TURNAMEN_STRUKTUR_", id, "_100"), ""), "");
    }
    store().setTimJagoan(1105, kMalaysia);
    Competition(1105).Klik();
    // Too short for the form to open, so the play method is called directly while the competition
    // is still on its way in.
    bench.Run(0.3f);
    TurnamenManager_Script::instance->Klik_Play();
    EXPECT_FALSE(hub->launching.running());
}

TEST_F(Cups, TheLastOfAPoolIsNeverDrawnAndTheUserNeverMeetsHimself) {
    TurnamenManager_Script& cup = *TurnamenManager_Script::instance;
    Open(kAsianCup, kIndonesia);
    BundleMatch& record = Competition(kAsianCup);
    record.arrTeam = {100, 101, 102, 103, 104, 105};
    // For user 100 the last of a pool is left out. The final pool gives 101, the semi-final pool
    // its only team 103, and the quarter-final pool 104, since 103 is taken and 100 is last and
    // the user himself. The draw is random, hence the twenty rounds.
    record.arrTeamFavorit2 = {101, 102}, record.arrTeamFavorit4 = {103}, record.arrTeamFavorit8 = {103, 104, 100};
    record.arrTeamKualifikasi_16_groups = {{102}, {100, 105, 104, 101}};
    for (int draw = 0; draw < 20; ++draw) {
        EXPECT_TRUE(cup.GenerateStrukturTurnamen(100).starts_with("101xCDx103xCDx104xCDx"));
        EXPECT_EQ(std::set(cup.turnamenPenyisihanTimArr.begin(), cup.turnamenPenyisihanTimArr.end()),
                  (std::set{101, 104, 105}));
        // User 101 finds nobody in the final pool: he is one of its two teams and the other is the
        // last. A team from outside the pool, 105, takes the place.
        EXPECT_TRUE(cup.GenerateStrukturTurnamen(101).starts_with("105xCDx103xCDx"));
    }
    record.arrTeamFavorit8 = {100};
    cup.GenerateStrukturTurnamen(100);
    EXPECT_EQ(cup.turnamenQuarterFinalTim, 105);
    PialaDuniaManager_Script::instance->GenerateStrukturTurnamen(100);
    EXPECT_EQ(PialaDuniaManager_Script::turnamenQuarterFinalTim, 105);
}

TEST_F(Cups, ADuelKeepsItsTallyWhicheverSideIsPlayedAndEachWinHasItsPodium) {
    const auto pair = [&] {
        // With -1 no team is preselected, so both sides have to be chosen each time.
        Open(kDuel, -1);
        Tap("tab-boards");
        EXPECT_EQ(Shown("duel/ours/team"), "Choose a Team");
        Choose("ours", kMalaysia);
        // A swap with one side still empty must not move Malaysia: the tally below names it as our
        // team unless a later swap changes that.
        Tap("duel/swap");
        EXPECT_FALSE(Launches("duel/play")) << "with one team";
        Choose("theirs", kIndonesia);
    };
    pair();
    EXPECT_EQ(Shown("tally/points"), "-");
    Play("duel", {kDefeat});
    pair();
    EXPECT_EQ(Shown("tally/points"), "Points: 0 (Wins: 0, Draws: 0)");
    Play("duel", {kDraw});
    for (const bool swapped : {true, false}) {
        pair();
        if (swapped) Tap("duel/swap");
        EXPECT_EQ(Shown("tally/team"), ClassTeam::getTeamName(swapped ? kIndonesia : kMalaysia));
        PlayToTheWhistle("duel", kWin);
        if (swapped) {   // that camera leaves the shot before a kick-off undone
            CameraManager_Script::instance->Klik_ChangeMode(CameraManager_Script::MODE_KIPER_KITA);
            InGameState_Script::instance->isOnPrepareKickOffCamera = true;
        }
        WatchThePodium(For::Duel);
        GoOnToTheMenus();
    }
    // The pair has one entry, with the lower id first, counted for that team as wins, draws and
    // points. Indonesia wins the first duel against the user, draws the second, wins the swapped
    // one and loses the last: 2 wins, 1 draw, 2 * 3 + 1 = 7 points.
    EXPECT_EQ(store().getData("1321-100_101", ""), "2-1-7");
}

void Cups::OpenEachCompetitionWithEachTeam() {
    const ClassRuntime& match = *ClassRuntime::instance;
    // Goes over a copy, so the loop doesn't depend on the manager's list staying as it is while
    // competitions are loaded and opened.
    for (const std::string& offered : std::vector(BundleManager_Script::instance->arrMatchId)) {
        const int id = Utiliti::parseInt(offered), kind = Utiliti::GetGameTipe(id);
        if (!Competition(id).isLoadedCompletely) Competition(id).ReLoad(true);
        ASSERT_TRUE(bench.RunUntil([&] { return Competition(id).isLoadedCompletely; }, 60)) << id;
        const std::vector<int> teams = Competition(id).arrTeam;
        ASSERT_GE(teams.size(), 2u) << id;
        for (const int team : teams) {
            SCOPED_TRACE(text("competition ", id, ", team ", team));
            Open(id, team);
            if (kind == GlobalClass::SOCCER_TIPE_CLASICO) {
                Tap("tab-boards");
                ClassRuntime::instance->SetPropsKita(team);
                // The comparison serves as an index: the first team meets teams[1], each other
                // team meets teams[0]. Nobody meets himself, which is why at least two teams are
                // required above.
                ClassRuntime::instance->SetPropsLawan(teams[team == teams[0]]);
            }
            constexpr const char* kLayouts[] = {"league", "cup", "", "duel", "world-cup"};
            ASSERT_TRUE(Launches(text(kLayouts[kind], "/play"))) << OnOffer();
            ASSERT_TRUE(match.teamBundleKita && match.teamBundleLawan);
            EXPECT_EQ(match.teamKitaId, team);
            // Both managers are seen through their common base, which holds the drawn opponents.
            // Leagues and duels have no such list and give null, so for them only the opponent of
            // this match is checked.
            const CupScreen* cup = kind == 1   ? (CupScreen*)TurnamenManager_Script::instance.get()
                                   : kind == 4 ? PialaDuniaManager_Script::instance.get()
                                               : nullptr;
            EXPECT_FALSE(match.teamLawanId == team || (cup && Utiliti::isIn(team, cup->turnamenTimArr)));
        }
        // Launches called the last match off, but its teams are still set, so this plays it for
        // real. One stadium for each competition is enough, as loading one for each team would
        // take far longer.
        hub->Klik_Play();   // and with the last of them into the stadium
        ASSERT_TRUE(bench.RunUntil(InGameState::OPENING_CEREMONY, 30)) << id;
        ASSERT_TRUE(bench.RunUntil([&] { return !hub->launching.running(); }, 30)) << id;
        InGameState_Script::instance->Click_GameMenu_Exit_ConfirmYes();
        bench.Run(1);
    }
}

TEST_F(Cups, EachCompetitionOfNationsStartsWithEachOfItsTeams) { OpenEachCompetitionWithEachTeam(); }

class CupsOfClubs : public Cups {
protected:
    CupsOfClubs() : Cups(203) {}
};
TEST_F(CupsOfClubs, EachCompetitionStartsWithEachOfItsTeams) { OpenEachCompetitionWithEachTeam(); }
}   // namespace

TEST_F(Cups, HomeNamesTheRoundThatIsPlayedNext) {
    store().setTimJagoanHome(kIndonesia);
    const struct {
        int cup;
        const char* layout;
        std::vector<std::string> rounds;
    } ways[] = {
        {kAsianCup, "cup", {"Group Stage", "Quarter-final", "Semi-final", "Final", "Group Stage"}},
        {kWorldCup,
         "world-cup",
         {"Best 32 Group Stage", "Round of 16", "Quarter-final", "Semi-final", "Final", "Best 32 Group Stage"}}};
    for (const auto& [cup, layout, rounds] : ways) {
        Open(cup, kIndonesia);
        OnFromHere::NoteCompetition();
        // The last name is the first one again, because a won final starts the competition over. A
        // group stage takes three wins to leave, a knock-out round one.
        for (const std::string& round : rounds) {
            EXPECT_TRUE(OnFromHere::NextMatch().ends_with("\n" + round))
                << OnFromHere::NextMatch() << ", not " << round;
            if (round.ends_with("Group Stage")) Play(layout, {kWin, kWin, kWin});
            else Play(layout, {kWin});
        }
    }
}

TEST_F(Cups, PlayLeadsToTheLastDuelWhateverTeamsHaveBeenLookedAtSince) {
    store().setTimJagoanHome(kIndonesia);
    ClassRuntime& match = *ClassRuntime::instance;
    match.SetPropsKita(kIndonesia), match.SetPropsLawan(106);
    match.gameId = kDuel;
    // The teams are noted while the duel's pair is still set. The line below then changes both
    // sides, as browsing does, and Open has to bring back the noted pair.
    OnFromHere::NoteCompetition(), OnFromHere::NoteTeams();
    match.SetPropsLawan(kIndonesia), match.SetPropsKita(kMalaysia);
    OnFromHere::Open();
    EXPECT_EQ(match.teamKitaId, kIndonesia);
    EXPECT_EQ(match.teamLawanId, 106);
}
