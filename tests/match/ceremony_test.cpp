// The men outside the football: the opening, a reaction, the way off the pitch.
#include <gtest/gtest.h>

#include "competitions/MatchManager_Script.hpp"
#include "match/player/BubbleExpreso.hpp"
#include "tests/match/EmptyPitch.hpp"

// Puts the players into three scenes outside open play and checks where the men stand, which
// animation they are in and that the scene comes to its end. Each test writes the scene's state
// straight into the match or the man, then lets the bench run until a condition holds or a limit
// runs out. Each one closes by requiring that no fault was logged.
TEST(Ceremony, TheTeamsWalkInShakeHandsAndGoToTheirPlaces) {
    MatchBench bench;
    bench.user->setEnabled(false);   // nobody skips it
    ASSERT_TRUE(bench.RunUntil(InGameState::OPENING_CEREMONY, 60));
    InGameState_Script& match = *InGameState_Script::instance;
    ASSERT_TRUE(bench.RunUntil([&] { return bench.wayIn->HasArrived(); }, 10));
    MatchManager_Script::instance->openingMode = OpeningFlight::OPENING_MODE_LONG;   // the short one has no walk-in
    match.PlacePlayerToOpeningCeremony(match.OPENING_CEREMONY_STEP_WALKING);
    match.openingCeremonyStep = match.OPENING_CEREMONY_STEP_WALKING;
    match.openingCeremonyInit = false;
    bench.Run(0.1f);
    // Both teams have to pass the test at the same moment, so one straggler in either line keeps
    // the wait below going.
    const auto all = [&](auto test) {
        return std::ranges::all_of(match.playersScript, test) && std::ranges::all_of(match.oponentsScript, test);
    };
    EXPECT_TRUE(bench.RunUntil(
        [&] { return all([](const auto& man) { return man->IsCurrentState_Animator("nuw_shakehand"); }); }, 30));
    EXPECT_TRUE(all([](const auto& man) { return distance(man->position(), man->openingCeremonyOrigin) < 0.8f; }));
    // Noted while he still stands in line. More than 5 from here at the intro shows that he has
    // left the line, without tying the test to a formation.
    const Vec3 inLine = match.playersScript[0]->position();
    EXPECT_TRUE(bench.RunUntil(InGameState::GAME_INTRO, 10));
    EXPECT_GT(distance(inLine, match.playersScript[0]->position()), 5);
    EXPECT_EQ(faultsLogged(), 0);
}

TEST(Ceremony, AManMournsHisMissAloudAndTheSceneEnds) {
    EmptyPitch pitch;
    Player_Script& man = *pitch.match().playersScript[9];
    man.setEnabled(true);
    pitch.Run(1.5f);
    man.SetSceneKhususEvent(man.kEventMissed);
    pitch.match().setOnSceneKhusus(true);
    pitch.Run(0.5f);
    EXPECT_TRUE(man.IsCurrentState_Animator(man.sceneKhususAnimasi));
    EXPECT_TRUE(man.bubbleKanan->object().active());
    EXPECT_TRUE(pitch.RunUntil([&] { return !pitch.match().isOnSceneKhusus(); }, 8));
    EXPECT_EQ(Clock::scale, 1);
    EXPECT_EQ(faultsLogged(), 0);
}

TEST(Ceremony, AfterTheMatchAManLingersAndThenWalksIntoTheTunnel) {
    EmptyPitch pitch;
    InGameState_Script& match = pitch.match();
    Player_Script& man = *match.playersScript[0];
    man.setEnabled(true);
    pitch.Run(1.5f);
    match.state = InGameState::ISTIRAHAT_BABAK;
    match.isOnEndGame = true;
    man.SetOnEndGame(true);
    const Vec3 stood = man.position();
    // After 9 seconds he may have moved by less than 0.1, so the walk must begin later than that.
    pitch.Run(9);
    EXPECT_LT(distance(stood, man.position()), 0.1f);
    EXPECT_TRUE(pitch.RunUntil([&] { return !man.isOnEndGamePlayer; }, 60));
    EXPECT_LT(distance(man.position(), match.endGameTujuanAkhir->position()), 1.1f);
    EXPECT_EQ(faultsLogged(), 0);
}
