// The course of a match: kick-off, goals, clock, a ball that is stuck, and the next match.
#include <gtest/gtest.h>

#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "engine/ui/widgets.hpp"
#include "match/ball/GoalKeeper_Script.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/Corner_Script.hpp"
#include "match/engine/FrameSteps.hpp"
#include "match/engine/Goal_Script.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/LegendaManager_Script.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/engine/Wasit_Script.hpp"
#include "match/player/Player_Script.hpp"
#include "modes/InGameExtended.hpp"
#include "tests/matches/MatchBench.hpp"

namespace {
using enum InGameState;

// Plays real matches on a MatchBench and steers them from outside: the helpers press buttons, set
// the clock or the ball, switch men off, then run the bench until a state or widget turns up or a
// time limit passes. They reach the match through its global instances, so what they change is the
// match the bench is running. Most cases start with BeginPlay or AwaitKickOffButton, because the
// placing helpers need a match that is under way. Along z the user defends the negative end and
// the computer the positive one. Each case also fails if a fault was logged while it ran.
class Course : public testing::Test {
protected:
    void TearDown() override { EXPECT_EQ(faultsLogged(), 0); }
    static InGameState_Script& match() { return *InGameState_Script::instance; }
    static ScorerTimeHUD& clock() { return *ScorerTimeHUD::instance; }
    // timeMatch counts seconds of play, and the multiplier turns them into match time. At a
    // multiplier of 9, minute 12.5 is 750 match seconds, stored as 83.3.
    static void SetMinute(float minute) { clock().timeMatch = minute * 60 / clock().multiplier_effect; }
    static bool IsShown(std::string_view widget) { return find<Object>(widget)->active(); }

    /// The user goes on until the kick-off button is up.
    void AwaitKickOffButton() {
        bench.user->setEnabled(true);
        ASSERT_TRUE(bench.RunUntil([] { return IsShown("popupKickOff"); }, 120));
        // Stops the user before it can press the button itself, so that the test decides when the
        // countdown starts.
        bench.user->setEnabled(false);
        bench.Run(0.5f);
    }
    void BeginPlay() {
        bench.KickOff();
        bench.Run(2);   // the first pass is on its way
    }
    // Releases the ball from its owner before moving it. The velocity is written last, after Stop,
    // so a caller who gives none gets a ball at rest.
    static void FreeBallAt(Vec3 place, Vec3 velocity = {}) {
        Sphere& ball = *match().sphere;
        ball.Free();
        ball.SetPosition(place);
        ball.Stop();
        ball.rgBody->velocity(velocity);
    }
    /// The ball goes in behind the keeper's back; `end` is 1 for the computer's goal and -1 for the user's.
    void Score(float end, Player_Script& lastTouch) {
        // At 15 units a second from 54.6 the ball is well past the line within the second allowed
        // below.
        FreeBallAt({3, 1, 54.6f * end}, {0, 0, 15 * end});
        // Set after the ball is placed, because the last touch decides who is credited: a user's
        // man at end -1 makes it an own goal.
        match().SetLastTouched(lastTouch.object());
        ASSERT_TRUE(bench.RunUntil(GOAL, 1));
    }
    void SkipCelebration() {
        ASSERT_TRUE(bench.RunUntil([] { return IsShown("btnSkipGoalCelebration"); }, 8));
        // The tap is part of the condition, so it is tried again at each check until it lands. It
        // also stops if the celebration ends by itself first.
        ASSERT_TRUE(
            bench.RunUntil([] { return match().state != GOAL || Hands::Tap("btnSkipGoalCelebration/skip"); }, 2));
        ASSERT_TRUE(bench.RunUntil(PREPARE_TO_KICK_OFF, 0.2f));
    }
    // ForEachMan does not cover the two keepers, so they are switched off separately; otherwise a
    // keeper could still fetch the ball.
    static void FreezeMen() {
        match().ForEachMan([](Player_Script& man) { man.setEnabled(false); });
        match().keeper_script->setEnabled(false);
        match().keeper_oponent_script->setEnabled(false);
    }
    /// Only the watchdogs are left to notice a ball that is out.
    static void BlindGoalLines() {
        for (const auto& line : findAll<Corner_Script>()) line->setEnabled(false);
    }
    /// A man who does nothing stands there with it.
    static void CarryBallTo(Vec3 place) {
        FreezeMen();
        match().playersScript[5]->object().place(place);
        FreeBallAt(place);
        // Comes last because FreeBallAt takes the ball away from whoever has it.
        match().sphere->setOwnerUrgently(match().players[5], match().playersScript[5]);
    }

    MatchBench bench;
};
}   // namespace

TEST_F(Course, PlayBeginsTwoSecondsAfterTheButtonAndTheClockWaitsForIt) {
    AwaitKickOffButton();
    bench.Run(15);
    EXPECT_EQ(match().state, PREPARE_TO_KICK_OFF);
    // The roster is one ahead of the men on the field here: place 3 in the match carries the name
    // of entry 4.
    EXPECT_EQ(match().playersScript[3]->nama, ClassRuntime::instance->teamKita->arrPemain.at(4));

    ASSERT_TRUE(Hands::Tap("popupKickOff/start"));
    // 1.9 s must be too early and 2.2 s late enough, which pins the countdown to about two
    // seconds.
    bench.Run(1.9f);
    EXPECT_EQ(match().state, PREPARE_TO_KICK_OFF);
    EXPECT_EQ(clock().timeMatch, 0);
    EXPECT_TRUE(match().inGameExtended->passerScript->isPlayerKita);
    ASSERT_TRUE(bench.RunUntil(PLAYING, 0.3f));

    // At 9 match seconds per second, 1.05 s gives 9.45, shown as 00:09. The extra 0.05 s keeps the
    // result clear of the step from 8 to 9.
    bench.Run(1.05f);
    EXPECT_EQ(match().scoreThin_Time->text(), "00:09");
    EXPECT_GT(length(match().sphere->position()), 1);
}

// If the press at 1.8 s started a second countdown, that one would run out at 3.8 s and put the
// state back to PLAYING in the middle of the throw-in. The final wait of 2 s from about 2.0 s
// covers that moment.
TEST_F(Course, AFurtherPressDuringTheCountdownCancelsNoThrowIn) {
    AwaitKickOffButton();
    match().Click_GameStart();
    bench.Run(1.8f);
    match().Click_GameStart();
    ASSERT_TRUE(bench.RunUntil(PLAYING, 0.4f));
    match().AwardThrowIn();
    EXPECT_FALSE(bench.RunUntil(PLAYING, 2));
}

TEST_F(Course, AGoalIsCountedOnceCelebratedAndTheOthersKickOffEvenInTheFirstMinute) {
    BeginPlay();
    Player_Script& scorer = *match().playersScript[8];
    Score(1, scorer);
    const float stoppedAt_s = clock().timeMatch;
    // The minute is rounded down, so a goal in the opening minute is listed with 0. That zero must
    // not be taken for "no goal yet" when the next kick-off is given.
    EXPECT_EQ(match().goalerKita, scorer.nama + " : 0");
    EXPECT_EQ(scorer.state, Player_State::GOL_CELEBRATE);
    // The button must stay away for the first 2.3 s; after that nobody presses it, so the
    // celebration has to reach its end unaided.
    EXPECT_FALSE(bench.RunUntil([] { return IsShown("btnSkipGoalCelebration"); }, 2.3f));

    ASSERT_TRUE(bench.RunUntil([] { return IsShown("popupCelebrationSkipNoPlay"); }, 45));
    EXPECT_FALSE(IsShown("btnSkipGoalCelebration"));
    EXPECT_TRUE(IsShown("ChangeCelebrationMenu_1"));
    EXPECT_EQ(clock().timeMatch, stoppedAt_s);
    EXPECT_EQ(std::pair(match().score_kita, match().score_lawan), std::pair(1, 0));

    bench.KickOff();
    EXPECT_FALSE(match().inGameExtended->passerScript->isPlayerKita);
    EXPECT_LT(length(flat(match().sphere->position())), 1) << "the computer has kicked off before play began";
    match().ForEachMan([](Player_Script& man) {
        // The sign folds both teams onto one test: a user's man at z -20 and a computer's man at z
        // 20 both give -20. Half a unit over the halfway line is tolerated.
        EXPECT_LE(man.position().z * (man.isPlayerKita ? 1 : -1), 0.5f) << man.getInfo();
        // Applies to the user's men alone, since it is the computer's kick-off and its own men may
        // stand at the ball.
        if (man.isPlayerKita) EXPECT_GT(length(flat(man.position())), 9) << "outside the circle: " << man.getInfo();
    });
    bench.Run(3);
    EXPECT_GT(clock().timeMatch, stoppedAt_s + 2.5f);
}

TEST_F(Course, MenWhoCannotReachTheirPlacesDoNotHoldUpTheCelebration) {
    BeginPlay();
    Score(1, *match().playersScript[8]);
    // Sends the celebrating men towards a place 500 units away, so the celebration cannot end by
    // their arrival and has to end by time.
    for (const auto& man : match().playersScript)
        if (man->state == Player_State::GOL_CELEBRATE) man->initialPosition = {0, 0, -500};
    EXPECT_TRUE(bench.RunUntil([] { return IsShown("popupCelebrationSkipNoPlay"); }, 45));
}

TEST_F(Course, AnOwnGoalIsListedForTheOtherTeamUnderOneOfItsOwnNames) {
    BeginPlay();
    // Widens the quick-goal window to 20 minutes, so that a goal at 12.5 falls inside it. The
    // value still has to stay 0, because the user conceded this goal.
    match().QUICK_GOAL_MINUTES = 20;
    SetMinute(12.5f);
    Score(-1, *match().playersScript[0]);
    EXPECT_EQ(std::pair(match().score_kita, match().score_lawan), std::pair(0, 1));
    EXPECT_FALSE(match().goalerScript->isPlayerKita);
    EXPECT_EQ(match().goalerLawan, match().goalerScript->nama + " : 12");
    EXPECT_EQ(match().goalerKita, "");
    EXPECT_EQ(match().itemQuickGoalValue, 0);

    SkipCelebration();
    bench.KickOff();
    EXPECT_TRUE(match().inGameExtended->passerScript->isPlayerKita);
    // Long enough for anything left running by the skipped celebration to bring its popups up
    // again.
    bench.Run(12);
    EXPECT_FALSE(IsShown("btnSkipGoalCelebration") || IsShown("popupCelebrationSkipNoPlay"));
}

TEST_F(Course, ABallThatIsCarriedIntoTheGoalDoesNotCount) {
    BeginPlay();
    FreeBallAt({3, 1, 50});
    // A kinematic ball is moved by position and not by the physics, which is how a carried ball
    // crosses the line here.
    match().sphere->setKinematic(true);
    match().sphere->SetPosition({3, 1, 55.9f});
    EXPECT_FALSE(bench.RunUntil(GOAL, 1));
}

TEST_F(Course, ABallLeftOutOfThePhysicsIsGivenBackAfterFiveSeconds) {
    BeginPlay();
    FreezeMen();
    FreeBallAt({10, 3, 45});   // in midfield the team shape would be quicker
    match().sphere->setKinematic(true);
    // The ball must still be kinematic after 4.8 s and free again by 5.2 s, with the men frozen so
    // that nobody picks it up first.
    bench.Run(4.8f);
    EXPECT_TRUE(match().sphere->isKinematicState);
    bench.Run(0.4f);
    EXPECT_FALSE(match().sphere->isKinematicState);
}

TEST_F(Course, ABallLostBehindTheStandsComesBackIntoPlay) {
    BeginPlay();
    FreezeMen();
    BlindGoalLines();
    FreeBallAt({60, 0.3f, -80});
    // With men and goal lines out of action, nothing may fetch the ball before 24.5 s, and by 25.1
    // s it must lie within 2 units of the user's keeper, whose end it left by.
    bench.Run(24.5f);
    EXPECT_GT(match().sphere->position().x, 45);
    bench.Run(0.6f);
    EXPECT_LT(flatDistance(match().sphere->position(), match().keeper->position()), 2);
}

TEST_F(Course, ABallCarriedFarOutBecomesAGoalKickAtThatEndAfterThirtySeconds) {
    BeginPlay();
    match().cornerLawan->HandOverRestart();   // what an earlier stoppage at the other end has left
    BlindGoalLines();
    CarryBallTo({10, kStandingHeight, -70});
    EXPECT_FALSE(bench.RunUntil([] { return match().state != PLAYING; }, 29.5f));
    ASSERT_TRUE(bench.RunUntil(GOAL_KICK_RUNNING, 1));
    // The keeper follows from where the ball is, at z -70, and not from the restart handed over at
    // the other end.
    EXPECT_EQ(match().goalKeeperOnDuty, match().keeper_script);
    EXPECT_LT(flatDistance(match().sphere->position(), {0, 0, -52}), 10);
    EXPECT_EQ(bench.notes->figures.giveUps, 1);
}

TEST_F(Course, ABallThatRestsOutsideIsThrownInOrKickedOutAfterHalfAMinute) {
    BeginPlay();
    FreezeMen();
    const struct {
        Vec3 place;
        InGameState next;
    } cases[] = {{{0, 0.3f, 56.8f}, PLAYING}, {{40, 0.3f, 3}, THROW_IN}, {{0, 0.3f, 58}, GOAL_KICK}};
    for (const auto& [place, next] : cases) {
        // By itself: in a whole frame the two quicker watchdogs nearly always come first.
        match().state = PLAYING;
        FreeBallAt(place);
        match().sphere->setKinematic(true);
        // No frame runs inside this loop to refresh the speed, so it is set by hand for the ball
        // to count as resting.
        match().sphere->kecepatanBola = 0;
        // The watch is handed elapsed time directly and adds it up over calls: 30.4 s is not
        // enough, and another 0.2 s, 30.6 s in total, is.
        EXPECT_EQ(frame::WatchRestingBall(match(), 30.4f), Frame::GoesOn);
        EXPECT_EQ(match().state, PLAYING);
        EXPECT_EQ(frame::WatchRestingBall(match(), 0.2f) == Frame::Ends, next != PLAYING);
        EXPECT_EQ(match().state, next);
        if (next == THROW_IN) EXPECT_EQ(match().positionSide, place);
    }
}

TEST_F(Course, AShootOutOrAChallengeOnlyNotesThatTheBallWentIn) {
    BeginPlay();
    FreezeMen();
    InGameExtended& challenge = *match().inGameExtended;
    match().pinaltiGlobalStep = challenge.challengeGlobalStep = 1;
    // The same shot is played in both games. The state must survive it, the result is noted once
    // for each game, and the ordinary score stays at 0.
    for (const InGameState game : {PINALTI, CHALLENGE}) {
        match().state = game;
        FreeBallAt({3, 1, 54}, {0, 0, 15});
        bench.Run(1);
        EXPECT_EQ(match().state, game);
    }
    EXPECT_EQ(match().pinaltiResultDone, 1);
    EXPECT_EQ(std::pair(challenge.challengeResultDone, challenge.challengeGol), std::pair(1, 1));
    EXPECT_EQ(match().score_kita, 0);
}

TEST_F(Course, ClockAndMenuGoByTheStoredDuration) {
    BeginPlay();
    // The menu text follows from the speed: a half of 45 minutes is 2700 match seconds, and 2700 /
    // 9 is 300 s or 5 minutes, while 2700 / 6.5 is 415 s, shown as 7. An index past the end gives
    // the 6-minute choice and a negative one the first choice.
    const struct {
        int stored;
        float speed;
        const char* inTheMenu;
    } choices[] = {{0, 9, "2 × 5 minutes"},
                   {2, 6.5f, "2 × 7 minutes"},
                   {3, 5.5f, "2 × 8 minutes"},
                   {int(GlobalClass::arrPilihanDurasi.size()) + 1, 7.5f, "2 × 6 minutes"},   // from a longer list
                   {-1, 9, "2 × 5 minutes"}};
    for (const auto& [stored, speed, inTheMenu] : choices) {
        store().setGameDurasi(stored);
        clock().SetMultiplierEffect();
        match().ApplySettingDurasi();
        EXPECT_EQ(clock().multiplier_effect, speed) << "with choice " << stored;
        EXPECT_EQ(match().quickSettingInfo_Durasi->text(), inTheMenu) << "with choice " << stored;
    }
    // The keeper is switched off so that his script cannot clear the flag set next, which must
    // hold the clock for as long as it is up.
    match().keeper_script->setEnabled(false);
    match().keeper_script->isOnPassHandPeralihan = true;
    const float before_s = clock().timeMatch;
    bench.Run(0.5f);
    EXPECT_EQ(clock().timeMatch, before_s);
}

TEST_F(Course, TheMinimapAndTheRefereeFollowThePlay) {
    BeginPlay();
    FreezeMen();
    match().playersScript[4]->object().place({5, kStandingHeight, -20});
    FreeBallAt({25, kStandingHeight, -30});
    bench.Run(12);
    const auto& map = *LegendaManager_Script::instance;
    // Undoes the map's scale, so dots can be compared in pitch units. The map is turned: its x is
    // the pitch's z and its y is the negated pitch x, so a man at x 5, z -20 appears at -20, -5.
    const auto dot = [&map] { return map.arrKita[4]->object().local().position / map.pengali; };
    EXPECT_TRUE(map.arrKita[4]->shown());
    EXPECT_LT(distance(dot(), {-20, -5, 0}), 0.001f);
    // In the early minutes the referee keeps 10 units to one side of the play: 25 - 10 gives 15.
    EXPECT_LT(flatDistance(find<Object>("Wasit")->position(), {15, 0, -25}), 3.1f);

    // Puts the clock back into the first minute, so the throw-in stops it while minutes is still
    // 0. The map has to go on updating then.
    SetMinute(0.5f);
    FreeBallAt({37, 1, 10}, {15, 0, 0});
    ASSERT_TRUE(bench.RunUntil(THROW_IN, 2));
    ASSERT_EQ(clock().minutes, 0);
    match().playersScript[4]->object().place({8, kStandingHeight, -20});
    bench.Run(0.2f);
    EXPECT_LT(distance(dot(), {-20, -8, 0}), 0.001f) << "also when the first minute stands still";
}

TEST_F(Course, TheNextMatchBeginsLikeTheFirst) {
    // Keepers first, then the men in ForEachMan order, so the same index means the same man in
    // both line-ups.
    const auto lineUp = [] {
        std::vector<Vec3> places{match().keeper->position(), match().keeper_oponent->position()};
        match().ForEachMan([&](Player_Script& man) { places.push_back(man.position()); });
        return places;
    };
    bench.KickOff();
    const auto first = lineUp();
    bench.Run(2);
    Score(1, *match().playersScript[9]);
    // Plays both halves to their end. The first kick-off here follows the goal, the second follows
    // half-time, and each leaves half a match minute of normal time.
    for (const float minute : {44.5f, 89.5f}) {
        bench.KickOff();
        SetMinute(minute);
        ASSERT_TRUE(bench.RunUntil([] { return match().state != PLAYING; }, 30));
    }
    bench.user->setEnabled(true);
    ASSERT_TRUE(bench.RunUntil([&] { return bench.IsOver(); }, 240));

    bench.wayIn->PlayAnother();
    bench.KickOff();
    const auto second = lineUp();
    for (size_t i = 0; i < first.size(); ++i)
        EXPECT_LT(flatDistance(first[i], second[i]), 3) << "man " << i;   // some still shuffle into place
    // None of these counts goes below zero, so one sum of 0 shows that each was reset.
    EXPECT_EQ(match().score_kita + match().score_lawan + match().tolvashKita + match().tolvashLawan, 0);
    EXPECT_EQ(match().goalerKita + match().goalerLawan, "");
    EXPECT_EQ(match().itemQuickGoalValue, 0);
    EXPECT_EQ(match().bFirstHalf + clock().minutes + match().levelOfRevengeLawan, 0);
    EXPECT_LT(match().possKita + match().possLawan, 3);
    EXPECT_TRUE(match().inGameExtended->passerScript->isPlayerKita);
    bench.Run(3);
    EXPECT_GT(length(flat(match().sphere->position())), 3);
    EXPECT_GT(clock().timeMatch, 2.5f);
}

TEST_F(Course, WhoLeavesDuringACelebrationTakesNothingOfItIntoTheNextMatch) {
    BeginPlay();
    // Raised before the goal so that the reactions to a shot are also under way when the match is
    // left.
    GoalKeeper_Script::RaiseShotSignal(tags::kPlayerKita);
    Score(1, *match().playersScript[9]);
    EXPECT_TRUE(match().playersScript[9]->isOnSceneKhususPlayer);
    ASSERT_TRUE(bench.RunUntil([] { return IsShown("popupGolScore"); }, 5));
    match().Click_GameMenu_Open();
    bench.Run(1);
    match().Click_GameMenu_Exit_ConfirmYes();
    ASSERT_TRUE(bench.RunUntil([&] { return bench.IsOver(); }, 10));
    // Gives delayed steps of the celebration time to fire after the match has been left; none may
    // bring a popup back.
    bench.Run(12);
    EXPECT_FALSE(IsShown("btnSkipGoalCelebration") || IsShown("popupKickOff") || IsShown("contentLegenda"));

    bench.wayIn->PlayAnother();
    bench.KickOff();
    EXPECT_EQ(match().score_kita, 0);
    EXPECT_FALSE(IsShown("popupGolScore"));
    // The user scored last, which would give the computer the ball. A new match must not inherit
    // that.
    EXPECT_TRUE(match().inGameExtended->passerScript->isPlayerKita);
    match().ForEachMan([](Player_Script& man) { EXPECT_FALSE(man.sedihMassal || man.bahagiaMassal) << man.getInfo(); });
    bench.Run(3);
    EXPECT_GT(clock().timeMatch, 2.5f);
    EXPECT_GT(length(flat(match().sphere->position())), 3);
}

TEST_F(Course, AnEarlySkipLeavesNoReactionThatHoldsTheClock) {
    BeginPlay();
    GoalKeeper_Script::RaiseShotSignal(tags::kPlayerKita);
    Score(1, *match().playersScript[9]);
    SkipCelebration();
    bench.KickOff();
    EXPECT_FALSE(match().isOnSceneKhusus());
    EXPECT_EQ(match().levelOfRevengeLawan, 1);
}

TEST_F(Course, TheMenuDuringTheCountdownOnlyPutsTheKickOffOff) {
    AwaitKickOffButton();
    ASSERT_TRUE(Hands::Tap("popupKickOff/start"));
    bench.Run(1);
    match().Click_GameMenu_Open();
    // About one second of the countdown was left, so five seconds under the menu show that it is
    // held and not merely slow.
    EXPECT_FALSE(bench.RunUntil(PLAYING, 5));
    match().Click_GameMenu_Resume();
    ASSERT_TRUE(bench.RunUntil(PLAYING, 2));
    EXPECT_TRUE(match().keeper->get<Collider>()->enabled());
}

TEST_F(Course, TheMatchCardLeadsBackToScoreAndLineUps) {
    AwaitKickOffButton();
    ASSERT_TRUE(Hands::Tap("popupKickOff/match-card"));
    ASSERT_TRUE(bench.RunUntil([] { return Hands::Tap("opening/card/start"); }, 3));
    bench.Run(1);
    EXPECT_TRUE(match().popupScoreBig->shown());
    ASSERT_TRUE(Hands::Tap("popupKickOff/start"));
    EXPECT_TRUE(bench.RunUntil(PLAYING, 5));
}

TEST_F(Course, TheStadiumDoesNotFlashUpBetweenTheHelpPages) {
    ASSERT_TRUE(bench.RunUntil([] { return IsShown("help/pages"); }, 120));
    bench.user->setEnabled(false);
    match().Klik_Help_Menu_Next();
    // Checks throughout the 2 s that the pages stay up; a single look at the end would miss a
    // short gap.
    EXPECT_FALSE(bench.RunUntil([] { return !IsShown("help/pages"); }, 2));
    EXPECT_TRUE(match().popupHelpControl->active());
}

TEST_F(Course, HelpPagesClosedOverTheMenuStillLeadToTheKickOff) {
    ASSERT_TRUE(bench.RunUntil(GAME_INTRO, 120));
    ASSERT_TRUE(bench.RunUntil([] { return IsShown("help/pages"); }, 30));
    bench.user->setEnabled(false);
    match().Click_GameMenu_Open();
    bench.Run(0.5f);
    // Closes the pages while the menu is still on top, so the step towards the kick-off has to
    // survive until the menu is resumed.
    match().Klik_Help_End();
    bench.Run(0.5f);
    match().Click_GameMenu_Resume();
    bench.user->setEnabled(true);
    EXPECT_TRUE(bench.RunUntil(PLAYING, 30));
}

TEST(ScorerLog, NoNameCanCutIt) {
    std::string log;
    Goal_Script::LogScorer(log, "Budi", 0);
    // A semicolon parts the entries and a colon parts name from minute, so inside a name both
    // become spaces. The hyphen is kept.
    Goal_Script::LogScorer(log, "A;B:C-DxCvEwXwFxCDKCxG", 93);
    EXPECT_EQ(log, "Budi : 0;A B C-D E F G : 93");
}

// In these cases x is the play's x minus 10 in minutes 10 and 50 and plus 10 in minute 30, held
// within 20 either way: 50 - 10 would be 40 and becomes 20.
TEST(Referee, WatchesFromBesideThePlayAndChangesSidesAtMinute20) {
    struct Case {
        Vec3 play;
        int minute;
        float x, z;
    };
    for (const Case& c :
         {Case{{0, 0, 40}, 10, -10, -10},
          {{0, 0, 40}, 30, 10, -25},
          {{0, 0, 40}, 50, -10, -10},
          {{50, 0, 0}, 10, 20, -25},
          {{-50, 0, -50}, 30, -20, -25}})
        EXPECT_EQ(Wasit_Script::WatchingPoint(c.play, c.minute), (Vec3{c.x, kStandingHeight, c.z})) << c.minute;
}
