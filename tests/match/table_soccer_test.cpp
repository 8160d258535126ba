/*
 * Plays table soccer inside the running application and checks its physics, rules, menus and
 * pay-out. The fixture starts the program, gets past the first screens and stops at the wizard.
 * From there a test picks settings through the level's click handlers, starts a game with Play and
 * lets the bench move time on. Tests then put pucks, scores and timers where they need them and
 * read the level back. The long runs add a component that compares each physics step with the one
 * before. They all work on the one level instance, so the settings for a game are picked before it
 * starts.
 */
#include <gtest/gtest.h>

#include <thread>

#include "app/AppManager_Script.hpp"
#include "community/profiles/GameLain.hpp"
#include "community/profiles/ProfileManager_Fields.hpp"
#include "community/profiles/RankManager_Script.hpp"
#include "config/Settingan.hpp"
#include "core/GlobalClass.hpp"
#include "engine/device/preferences.hpp"
#include "engine/flat/flat_view.hpp"
#include "engine/input/input.hpp"
#include "engine/physics/flat.hpp"
#include "engine/scene/loader.hpp"
#include "engine/ui/widgets.hpp"
#include "match/control/CustomButton.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "sidegame/Bat.hpp"
#include "sidegame/GlobalClass2D.hpp"
#include "sidegame/LevelController.hpp"
#include "sidegame/MenuWidgets.hpp"
#include "sidegame/Puck.hpp"
#include "sidegame/TemplateMenus.hpp"
#include "sidegame/Utiliti2D.hpp"
#include "sidegame/Utils.hpp"
#include "tests/matches/Costs.hpp"
#include "tests/matches/Hands.hpp"
#include "tests/matches/MatchBench.hpp"
#include "tests/matches/TableHands.hpp"

namespace {

/// Looks at every puck before each step of the physics.
struct PuckWatch : Component {
    // Escapes count steps, not incidents: a puck that stays outside for ten steps adds ten. The
    // tests only ask that both numbers stay at 0.
    int escapes = 0, passes = 0;
    struct Seen {
        Vec3 puck, speed;
        std::vector<Vec3> bats;
    };
    // Where each puck was one step ago. The pointer is only a key and is not followed, so an entry
    // may outlive its puck.
    std::map<const Puck*, Seen> last;

    void onStep() override {
        const LevelController& level = *LevelController::instance;
        // A copy, so that the main puck can join the extra ones without changing the level's own
        // list.
        auto pucks = level.multiBallListActive;
        pucks.push_back(level.mPuck);
        std::map<const Puck*, Seen> now;
        for (const auto& puck : pucks) {
            // A puck out of play is also missing from the next snapshot, so its return is not
            // measured against the place it left.
            if (!puck->active()) continue;
            Seen seen{puck->object().position(), atDepth(puck->rb2d->velocity()), {}};
            for (const auto& bat : level.Bats) seen.bats.push_back(bat->object().position());
            // The table's middle lies at x 0.6. A puck may be 22.7 from it lengthwise and 11.25
            // sideways, but beyond 20 only the 3.75 of the goal mouth are left. At x 21.1 and y 4
            // it is 20.5 along and counts as out; at y 3 it does not.
            const float along = std::fabs(seen.puck.x - 0.6f), across = std::fabs(seen.puck.y);
            escapes += along > 22.7f || across > (along > 20 ? 3.75f : 11.25f);
            // A puck without an earlier place, because it is new or was erased by PlayGames, is
            // only recorded.
            if (const auto before = last.find(puck.get()); before != last.end()) LookForPass(before->second, seen);
            now[puck.get()] = seen;
        }
        last = now;
    }
    /// Seen from a paddle, the puck has gone through its core from one side to the other.
    void LookForPass(const Seen& before, const Seen& now) {
        // Bats are matched by index, so both snapshots need them in the same order, and the older
        // one needs at least as many.
        for (size_t i = 0; i < now.bats.size(); ++i) {
            // Seen from the paddle, so a paddle that sweeps over a resting puck counts just like a
            // puck that flies through a resting paddle.
            const Vec3 from = before.puck - before.bats[i], to = now.puck - now.bats[i];
            // The puck must change sides, start more than 2 away, and its line must run within 1
            // of the paddle's centre, which is the cross product divided by the way travelled.
            // From (-3, 0) to (3, 0.5) that is 1.5 / 6.02, about 0.25: a pass. From (-3, 2) to (3,
            // 2) it is 12 / 6 = 2: it went by outside.
            if (dot(from, to) < 0 && length(from) > 2 && length(cross(from, to)) < distance(from, to)) ++passes;
        }
    }
};

/// The real game, with its player in the wizard of table soccer.
struct TableSoccer : testing::Test {
    MatchBench bench;
    // Turns empty once the scene is gone; the test of two late goals relies on that.
    Ref<LevelController> level;

    TableSoccer() = default;
    explicit TableSoccer(const Options& options) : bench("average", options) {}

    // Ends with the wizard open and no game begun. The bench's own helpers are switched off first,
    // so that they do not steer the program while the test does.
    void SetUp() override {
        bench.wayIn->setEnabled(false);
        bench.user->setEnabled(false);
        bench.notes->setEnabled(false);
        ASSERT_TRUE(StartUpUntil([] { return GlobalClass::ready; }, 10));
        store().setProfileNickname("bench");
        store().saveDataInt(ProfileKeys::TABLE_USE_AVATAR, 1);
        store().setTimJagoanHome(0);
        // The condition does the work here: it tries the button until a tap succeeds. StartUpUntil
        // remembers the success, so the button is not tapped a second time.
        ASSERT_TRUE(StartUpUntil([] { return Hands::Tap("language-en"); }, 40));
        ASSERT_TRUE(StartUpUntil([] { return AppManager_Script::instance->isAlreadyLoadGUI; }, 20));
        AppManager_Script::instance->_Click_Challenge2DKick();
        // Fetched only after the click that opens table soccer.
        level = LevelController::instance.get();
        ASSERT_TRUE(bench.RunUntil([this] { return level->popupWizard->active(); }, 5));
    }
    void TearDown() override {
        // A fault that was merely logged, or a report about a scene file, fails the test even when
        // its own checks passed.
        EXPECT_EQ(faultsLogged(), 0);
        for (const auto& report : SceneFile::reports()) ADD_FAILURE() << report;
    }
    /// With a window nothing waits for the workers, so frames must not outrun them.
    bool StartUpUntil(const std::function<bool()>& test, float limit_s) {
        const std::chrono::milliseconds rest(world.headless ? 0 : 20);
        // Latched, because a condition such as a tap has side effects and may be asked again after
        // it has come true.
        bool done = false;
        return bench.RunUntil(
            [&] {
                std::this_thread::sleep_for(rest);
                return done = done || test();
            },
            limit_s);
    }
    // Starts a game with whatever the wizard holds now. The 1.2 s let the start go by before a
    // test touches pucks or bats.
    void Play() {
        level->Klik_WizardStart_Play();
        bench.Run(1.2f);
    }
    // Takes a place on the table and sends the screen point where the current camera shows it. The
    // pointer number tells fingers apart: a Move or Up belongs to the Down with the same number.
    static void Point(PointerEvent::Kind kind, Vec2 place, int pointer = 0) {
        Input::send(PointerEvent{kind, pointer, FlatCamera::filming()->toScreen(place), {}});
    }
    // Side 1 gives x 22.1 and side -1 gives x -20.9. Both are 21.5 from the middle, inside the
    // goal mouth and short of the 22.7 at which PuckWatch reports an escape.
    static void PutIntoGoal(Puck& puck, float side) { puck.object().place({0.6f + side * 21.5f, 0, 0}); }

    // Plays whole games in a row with changing rules under one watch, whose counts are checked
    // after the last game.
    void PlayGames(int count) {
        PuckWatch& watch = world.create("Watch").add<PuckWatch>();
        // Serves and goals put things elsewhere: that is no way through a paddle.
        level->BoardResetEvent.Subscribe(&watch, [&](Component&) { watch.last.clear(); });
        level->PlayerScoredEvent.Subscribe(&watch, [&](Player) { watch.last.clear(); });
        int won = 0;
        double played_s = 0;
        for (int game = 0; game < count; ++game) {
            // Game 0 takes index 10, game 1 index 0, game 10 index 9, so eleven games use each
            // index once. Index 10 stands for ball mode 0; the others go with mode 1 and mean one
            // extra puck more than the index.
            level->winRuleMultiIndex = (game + 10) % 11;
            level->Klik_Wizard_BallMode_Pilih(level->winRuleMultiIndex == 10 ? 0 : 1);
            // The second win rule comes up in games 3, 7, 11 and so on, while the player size
            // changes with every game. Together with the ball modes this mixes the settings over a
            // long run.
            level->Klik_Wizard_WinRule_Pilih(game % 4 == 3);
            level->Klik_Game_Setting_PlayerSize(game % 2);
            level->Klik_WizardStart_Play();
            const bool ended = bench.RunUntil(
                [&] {
                    PointAtTheTable();
                    // An idle puck is put back after about 6 s. That jump could look like a way
                    // through a paddle, so a puck whose timer stands at 0, or that has lain still
                    // for longer, loses its earlier place.
                    if (level->timeOnCheckDelay == 0) watch.last.erase(level->mPuck.get());
                    for (const auto& extra : level->multiBallListActive)
                        if (extra->liesStill_s > 6) watch.last.erase(extra.get());
                    return LevelController::scene != LevelController::SCENE_GAME;
                },
                900);
            // Leaves only PlayGames, and names the score at which the game got stuck.
            ASSERT_TRUE(ended) << "game " << game << " stands " << level->Player1Score << ":" << level->Player2Score;
            won += level->winner == 0;
            played_s += double(level->timeOnPlay);
            // The ended game gets 2 s for its closing steps, then the exit leads back to where the
            // next round can pick its settings.
            bench.Run(2);
            level->Klik_Game_Exit_Yes();
            bench.Run(0.1f);
        }
        std::printf("%d games of %.0f s, %d won\n", count, played_s / count, won);
        EXPECT_EQ(watch.escapes, 0);
        EXPECT_EQ(watch.passes, 0);
    }
};

// The same fixture with a visible window; StartUpUntil then rests 20 ms before each look.
struct TableSoccerInAWindow : TableSoccer {
    TableSoccerInAWindow() : TableSoccer(MatchBench::InAWindow()) {}
};

}   // namespace

// Needs a display, and a machine that has nothing else to do.
TEST_F(TableSoccerInAWindow, DISABLED_APictureCostsLessThanOneOfAMatch) {
    // Index is one less than the extra pucks: 1 gives index 0 and two pucks on the table, 10 gives
    // index 9 and eleven. The win value is set after the mode, so that picking the mode cannot
    // overwrite it.
    const auto cost_ms = [this](int extraPucks) {
        level->winRuleMultiIndex = extraPucks - 1;
        level->Klik_Wizard_BallMode_Pilih(LevelController::BALL_MODE_MULTI);
        level->winRuleValue = 120;
        Play();
        return MedianPictureCost_ms(400, PointAtTheTable);
    };
    const double two_ms = cost_ms(1), eleven_ms = cost_ms(10);
    // The way out is chosen before the exit is confirmed, because this time a football match
    // follows and not another round in the wizard.
    level->exitMode = LevelController::LeaveMode;
    level->Klik_Game_Exit_Yes();
    WayIn::SkipFirstDay();
    bench.wayIn->PlayAnother();
    ASSERT_TRUE(StartUpUntil([this] { return bench.wayIn->HasArrived(); }, 60));
    bench.KickOff();
    bench.Run(3);
    const double match_ms = MedianPictureCost_ms(400, [] {});
    std::printf("2 pucks %.1f ms, 11 pucks %.1f ms, a match %.1f ms\n", two_ms, eleven_ms, match_ms);
    // Compares two costs from the same run, so no fixed number of milliseconds ties the test to
    // one machine.
    EXPECT_LT(eleven_ms, match_ms);
}

// Eleven is one full round of the ball settings in PlayGames.
TEST_F(TableSoccer, NoPuckEscapesAndEveryGameEnds) { PlayGames(11); }
// With --gtest_also_run_disabled_tests.
TEST_F(TableSoccer, DISABLED_TwoHundredGames) { PlayGames(200); }

TEST_F(TableSoccer, APaddleIsSteeredToTheTouchAndHandsThePuckItsMomentum) {
    level->Klik_Wizard_BallMode_Pilih(LevelController::BALL_MODE_SINGLE);
    level->Klik_Versus_Pilih(LevelController::MODE_HUMAN_VS_HUMAN);
    Play();
    const Object& bat = level->BatPlayer1->object();
    // The puck lies 1 to the right of the coming touch, in the way of a paddle that arrives from
    // the left.
    level->mPuck->object().place({-4, 0, 0});
    Point(PointerEvent::Down, {-5, 0}, 1);
    bench.Run(0.02f);
    // Read after only 0.02 s, while the paddle is still on its way to the touch.
    EXPECT_NEAR(bat.get<FlatBody>()->velocity().x, 80, 0.5f);
    bench.Run(0.1f);
    EXPECT_GT(level->mPuck->rb2d->velocity().x, 30);

    Point(PointerEvent::Move, {12, 6}, 1);   // over the middle line: it stops at the edge of its half
    Point(PointerEvent::Down, {15, -7}, 2);
    // Without a puck no collision can push the paddles off the places that are measured next.
    level->mPuck->object().setActive(false);
    bench.Run(0.6f);
    EXPECT_LT(distance(xy(bat.position()), {-0.9f, 6}), 0.4f);
    EXPECT_LT(distance(xy(level->BatOponent1->object().position()), {15, -7}), 0.4f);
}

TEST_F(TableSoccer, TwoPeopleShareTheKeyboard) {
    level->Klik_Versus_Pilih(LevelController::MODE_HUMAN_VS_HUMAN);
    // Gives each side a second bat, hence the four below.
    level->Klik_Quick_Setting_GoalKeeper();
    Play();
    ASSERT_EQ(level->GetBats().size(), 4u);
    Hands hands;
    hands.Hold("W", true), hands.Hold("Down", true);
    bench.Run(0.25f);
    hands.LetGo();
    EXPECT_GT(level->BatPlayer1->object().position().y, 4);
    EXPECT_LT(level->BatOponent1->object().position().y, -4);
    EXPECT_EQ(level->BatPlayer2->object().position().y, 0) << "the move began in the front zone";

    hands.Hold("W", true);   // far past the edge, and back
    bench.Run(2);
    hands.LetGo();
    // If the keys moved a hidden target past the edge, S would first have to work off that
    // surplus. The paddle must come down by 4 within 0.3 s.
    const float top = level->BatPlayer1->object().position().y;
    hands.Hold("S", true);
    bench.Run(0.3f);
    hands.LetGo();
    EXPECT_LT(level->BatPlayer1->object().position().y, top - 4);

    level->Klik_Quick_Setting_GoalKeeper();   // off again, for the next game
    for (const Vec2 place : {Vec2{-4, 3}, Vec2{-15, 3}}) {
        Point(PointerEvent::Down, place, 1);
        bench.Run(0.6f);
        Point(PointerEvent::Up, place, 1);
        // The touch at x -4 belongs to the front bat, the one at x -15 to the bat behind it.
        const bool back = place.x < -10;
        const auto& bat = back ? level->BatPlayer2 : level->BatPlayer1;
        EXPECT_LT(distance(xy(bat->object().position()), place), 0.6f) << "both halves of his side still obey";
    }
}

/// table-soccer.xml lists the looks, settings.xml has their buttons.
TEST_F(TableSoccer, EveryLookHasItsButtonAndEveryButtonALook) {
    // Buttons and looks are paired by index, so a missing entry on either side would leave a
    // button without a look.
    EXPECT_EQ(level->iconSelectedBallArr.size(), level->BallArr.size());
    EXPECT_EQ(level->iconSelectedArr.size(), level->backgroundArr.size());
    EXPECT_EQ(level->iconSelectedTextureArr.size(), level->batTextureArr.size());
    EXPECT_EQ(level->backgroundSpriteArr.size(), level->backgroundArr.size());
    EXPECT_EQ(level->batSpriteArr.size(), level->batTextureArr.size());
}

TEST_F(TableSoccer, BehindTheNewsOfAGoalStandsTheNewScore) {
    Play();
    PutIntoGoal(*level->mPuck, 1);
    const auto news = [] { return find<Object>("table-view/message")->active(); };
    // The message must be seen first, or the wait for its end would succeed at once, before the
    // goal has been dealt with.
    ASSERT_TRUE(bench.RunUntil([&] { return news(); }, 1));
    ASSERT_TRUE(bench.RunUntil([&] { return !news(); }, 3));
    EXPECT_EQ(level->skorKita->text(), "1");
}

TEST_F(TableSoccer, TwoLateGoalsEndAGameOnce) {
    Play();
    // Taken before the goals, so that only this game's pay counts: 7 points and two goals make 9,
    // and those bring 45 coins.
    const int coins = store().GetCoin();
    int resets = 0;
    level->GameResetEvent.Subscribe(level.get(), [&](Component&) { ++resets; });
    level->Player1Score = 7;
    PutIntoGoal(*level->mPuck, 1);
    bench.Run(0.3f);
    // After the first late goal that goal is already switched off, yet the second puck still has
    // to count without ending the game again.
    EXPECT_FALSE(level->gawangLawan->active());
    PutIntoGoal(*level->multiBallListActive.at(0), 1);
    bench.Run(6);
    EXPECT_EQ(resets, 1);
    EXPECT_EQ(level->scoreCollected, 9);
    EXPECT_EQ(store().GetCoin(), coins + 45) << "he has them, whether he looks at the count or not";

    level->iklanDisplayPatternStateCurrent = false;   // no advert stops the clock
    level->Klik_Game_Winner_Open();
    bench.Run(0.5f);
    level->Klik_Winner_Next();
    bench.Run(3);
    // The coins were there before the winner screen opened, so going through it must not pay them
    // a second time.
    EXPECT_EQ(store().GetCoin(), coins + 45);
    EXPECT_TRUE(level->challengeStarAnimasi[1]->active());
    EXPECT_FALSE(level->challengeStarAnimasi[2]->active());

    AppManager_Script::instance->OnMisiLengkapiCbm = true;   // a mission takes the player home
    level->Klik_ResultCoin_Next();
    bench.Run(1);
    // The level is gone with its scene, and the reference knows it.
    EXPECT_FALSE(level);
    EXPECT_TRUE(AppManager_Script::instance->gameUtama->active());
}

TEST_F(TableSoccer, ALevelGameHasNoWinner) {
    constexpr int kTable = GlobalClass::GAME_ID_CHALLENGE_2D;
    const auto shown = [this](const char* part) { return level->popupWinner->find<Widget>(part)->text(); };
    const int before = RankManager_Script::GetChallengeLevelLatest(kTable);
    level->iklanDisplayPatternStateCurrent = false;
    for (const int goals : {0, 2}) {
        level->Klik_Wizard_WinRule_Pilih(LevelController::WIN_RULE_TIME);
        Play();
        level->Player1Score = level->Player2Score = goals;
        // Puts the clock at its limit, so the game ends by time in the next steps, at 0:0 first
        // and at 2:2 in the second round.
        level->timeOnPlay = float(level->winRuleValue);
        bench.Run(0.1f);
        ASSERT_EQ(LevelController::scene, LevelController::SCENE_WIN_ANTARA);
        level->Klik_Game_Winner_Open();
        bench.Run(0.5f);
        EXPECT_EQ(shown("heading"), "Draw");
        EXPECT_EQ(shown("who"), text(goals, " : ", goals));
        EXPECT_EQ(shown("words"), "What a fight! Ready for a rematch?");
        EXPECT_EQ(RankManager_Script::GetChallengeLevelLatest(kTable), before) << "it is no win";
        level->Klik_Game_Exit_Yes();
        bench.Run(0.1f);
    }
}

TEST_F(TableSoccer, OnlyAWinnerIsAskedForARatingAndALowOneLeadsOnToOurOtherGames) {
    GameLain::listGameLain = {{"kite", "Fly a kite", "", "https://quarrix.example/kite"}};
    // Rating switched off for a winner, then switched on for a loser: either one alone must lead
    // to the other games. The second case leaves the rating enabled, which the part after the loop
    // needs.
    for (const auto& [enabled, won] : {std::pair{"0", true}, {"1", false}}) {
        Settingan::mapSettingFromFirebase(
            std::map<std::string, std::string>{{"ENABLE_RATING", enabled}}, "ENABLE_RATING");
        level->resultCoinWin = won;
        level->Klik_Rating_Open();
        EXPECT_TRUE(level->popupGameLain->active() && !level->popupRateUs->active()) << enabled;
        level->popupGameLain->setActive(false);
    }
    level->resultCoinWin = true;
    level->Klik_Rating_Open();
    // Star index 0 is the lowest rating; it opens a form, and sending that leads on to the other
    // games.
    level->Click_Rating_ExecuteOnStar(0);
    ASSERT_TRUE(bench.RunUntil([this] { return level->rateFrameForm->active(); }, 2));
    level->Click_Rating_SubmitMessage();
    EXPECT_TRUE(level->popupGameLain->active());
    EXPECT_EQ(level->popupGameLain->find<Widget>("game-kite/message")->text(), "Fly a kite");
    level->popupGameLain->setActive(false);
    level->Klik_Rating_Open();
    EXPECT_TRUE(level->popupGameLain->active() && !level->popupRateUs->active()) << "he is asked once";
}

TEST_F(TableSoccer, AGoalJustBeforeLeavingDoesNotEndTheNextGame) {
    Play();
    level->Player2Score = 4;
    PutIntoGoal(*level->mPuck, -1);
    bench.Run(0.2f);
    level->Klik_Game_Exit_Yes();
    // Long enough for whatever the goal had set going to come due. The scene must still be the one
    // for choosing a mode.
    bench.Run(3);
    EXPECT_EQ(LevelController::scene, LevelController::SCENE_MODE);
}

TEST_F(TableSoccer, TheComputerStrikesFallsBackAndLeavesWhatIsBehindIt) {
    level->Klik_Wizard_BallMode_Pilih(LevelController::BALL_MODE_SINGLE);
    Play();
    Bat& computer = *level->BatOponent;
    // With nothing to strike, the computer returns to the middle of its goal.
    EXPECT_TRUE(bench.RunUntil([&] { return computer.TargetPoint == level->aiKiperTengah->position(); }, 1));
    level->mPuck->rb2d->stop();
    level->mPuck->object().place({19, -7, 0});
    bench.Run(1.2f);
    // The puck lies behind the computer, which waits at a corner mark and does not go for it.
    EXPECT_EQ(computer.TargetPoint, level->aiPojokKananAtas->position());
    EXPECT_TRUE(bench.RunUntil([&] { return level->mPuck->object().position().x < 1; }, 6))
        << "an idle puck is put back";

    // An unknown name gives a new player the default difficulty, while SetAIDifficulty refuses the
    // same name and returns false.
    level->MakeAIPlayer(computer, "nobody");
    BatAI& tuned = *level->GetAIBats().at(0);
    EXPECT_EQ(tuned.CurrentDifficulty.Name, "default");
    EXPECT_GT(tuned.GoalPos.x, 20);
    EXPECT_FALSE(level->SetAIDifficulty("nobody"));
    EXPECT_TRUE(level->SetAIDifficulty("Easy"));
    // Here running out of time is the success: for 10 s the charge must stay within 2, with 0.001
    // for rounding.
    EXPECT_FALSE(bench.RunUntil([&] { return length(tuned.Charge) > 2.001f; }, 10));
}

TEST_F(TableSoccer, AnExtraPuckBehindTheComputerComesBackWithinReach) {
    Play();
    Puck& extra = *level->multiBallListActive.at(0);
    extra.rb2d->stop();
    extra.ResetPosition();
    // Placed last, so that the corner and not the reset decides where the puck lies.
    extra.object().place({19, -7, 0});
    level->mPuck->object().place({-10, 9, 0});
    level->timeOnCheckDelay = -10;   // the main one stays out of this
    // 5.8 s and then 0.4 s more enclose the 6 s limit: still in the corner before it, within the
    // computer's reach after it.
    bench.Run(5.8f);
    EXPECT_GT(extra.object().position().x, 18) << "like the main one, after 6 s";
    bench.Run(0.4f);
    Point(PointerEvent::Move, {5, 0});
    EXPECT_TRUE(bench.RunUntil([&] { return extra.Speed() > 5; }, 1));
}

TEST_F(TableSoccer, PlainMenusRestUntilTheyAreWoken) {
    HockeyMainMenu& menu = *HockeyMainMenu::Instance;
    menu.OpenMainMenu();
    // Without bInit the menu ignores the call. Opened three times afterwards, it must still report
    // one tap once, so showing it must not add listeners again.
    EXPECT_FALSE(menu.Open);
    menu.bInit = true;
    for (int i = 0; i < 3; ++i) menu.OpenMainMenu();
    int changes = 0;
    menu.PointsToWinTabGroup->TabChangedEvent.Subscribe(level.get(), [&](const std::string&) { ++changes; });
    ASSERT_TRUE(Hands::Tap("points/7"));
    bench.Run(0.2f);
    EXPECT_EQ(changes, 1) << "however often it was shown";
    EXPECT_EQ(level->CurrentSettings.GoalsToWin, 7);
    EXPECT_EQ(Clock::scale, 0);

    const auto screen = SceneFile::load("scenes/template-menus.xml", world.root());
    screen->get<MainMenu>()->OptionsButtonPressed();
    ToggleButton& sound = *screen->find<ToggleButton>("sound");
    sound.ToggleButtonPressed();
    EXPECT_TRUE(sound.Content2->active() && !sound.Content1->active());
    ListBox& list = *screen->find<ListBox>("list");
    // A list cannot build an item before it has a prefab.
    EXPECT_THROW(list.AddItem("Bali", "1"), Fault);
    list.SetPrefab(screen->find<Object>("templates/item"));
    list.AddItem("Bali", "1"), list.AddItem("Aceh", "2");
    std::string heard;
    list.ItemSelectedEvent.Subscribe(
        level.get(), [&](const std::string& name, const std::string& id) { heard = name + id; });
    // Indices start at 0, so 1 selects the second item, and the event carries its name and id.
    list.SetSelectedIndex(1);
    EXPECT_EQ(heard, "Aceh2");
    list.Clear();
    EXPECT_THROW(list.SetSelectedIndex(0), Fault);
}

TEST_F(TableSoccer, TheSmallStoreOpensOnlyWithItsPassword) {
    GlobalClass2D small;
    // Asking is what ends being new: the first call says yes, the next one no.
    EXPECT_TRUE(small.isUserBaru());
    EXPECT_FALSE(small.isUserBaru());
    small.saveData("a", "12a");
    // "12a" is not a whole number, so the given default 7 comes back, while the text itself stays
    // readable.
    EXPECT_EQ(small.getDataInt("a", 7), 7);
    EXPECT_EQ(small.getData("a", "none"), "12a");
    Preferences::set("KUNCI_DATA", "another");
    EXPECT_NE(small.getData("a", "none"), "12a");   // once in 256 times the wrong password finds letters, too

    // Only the first letter of each word is raised. Outer spaces go; the double space inside
    // stays.
    EXPECT_EQ(Utiliti2D::toTitleCaseArr(" bOLA  api "), "BOLA  Api");
    EXPECT_FLOAT_EQ(Utils::Utilities::LerpPart(2, 60, 0.9f, 20, 60), 2);
}
