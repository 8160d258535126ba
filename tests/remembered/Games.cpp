/*
 * Plays whole matches, challenges, penalties and table soccer from fixed seeds and gives a record
 * of figures for each. Every play function sets up a bench, notes the coins, gets into its game
 * and lets scripted hands play it. Ended then closes the record with the coins gained and the sum
 * and letters of CourseOfPlay. As that sum takes in the frames of play, a different wait, order of
 * steps or draw of the dice can change a record although the score stays the same.
 */
#include "tests/remembered/Games.hpp"

#include "app/AppManager_Script.hpp"
#include "community/profiles/RankManager_Script.hpp"
#include "content/BundleManager_Script.hpp"
#include "content/BundleTeam.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "engine/ui/widgets.hpp"
#include "modes/challenge/ChallengeSteps.hpp"
#include "sidegame/LevelController.hpp"
#include "tests/challenges/Players.hpp"
#include "tests/matches/PenaltyHands.hpp"
#include "tests/matches/TableHands.hpp"
#include "tests/remembered/Fingers.hpp"

namespace {
std::string Pair(MatchFigures::Pair of) { return text(of[0], ":", of[1]); }

/// What every game's record ends with.
Record Ended(const MatchBench& bench, int coinsBefore, Record figures) {
    // A logged fault fails the game before any record is made, however good its figures are.
    check(faultsLogged() == 0, "faults were logged");
    // The difference, so it is negative when the game cost more than it paid.
    figures["coins"] = text(store().GetCoin() - coinsBefore);
    figures["sum"] = bench.course->Sum();
    figures["course"] = bench.course->Letters();
    return figures;
}

void ChooseOtherOptions(InGameState_Script& match) {
    match.Klik_Toggle_ControlMode();
    match.Klik_Toggle_DragControl();
    match.ControlAutonomouslyActivated = true;   // for a video, elsewhere
}

Record PlayMatch(const RememberedGame& game) {
    MatchBench bench(game.who, game.seed);
    // Set before the first frame runs, so that the way into the match finds them in place.
    bench.wayIn->week = game.match.week, bench.wayIn->squadLevel = game.match.power;
    check(bench.RunUntil([] { return GlobalClass::ready; }, 60), "the game does not start");
    // Read once GlobalClass is ready, but before the match opens, so that whatever is paid or
    // earned from there on counts.
    const int coins = store().GetCoin();
    bench.OpenMatch();
    // The touches come on top of what the player named by who does, with dice of their own from
    // the same seed.
    if (game.match.touches) {
        bench.user->object().add<Fingers>(game.seed);
        ChooseOtherOptions(*InGameState_Script::instance);
    }
    const bool hasHabit = Skill::Named(game.who)->habit.has_value();
    // RunUntil asks this again and again, so a player with a habit has his items refilled all
    // through the match.
    const auto isOver = [&] {
        if (hasHabit) MatchBench::RefillItems();
        return bench.IsOver();
    };
    check(bench.RunUntil(isOver, 2400), "the match does not end");
    const MatchFigures& counted = bench.notes->figures;
    // At least 1, so that a match in which nobody had the ball does not divide by zero; it reads
    // 0:100.
    const int ballFrames = std::max(counted.ballFrames[0] + counted.ballFrames[1], 1);
    // Whole numbers, rounded down: 200 frames against 100 give 66, and the other side gets the
    // remaining 34, so both always make 100.
    const int possession = 100 * counted.ballFrames[0] / ballFrames;
    return Ended(
        bench, coins,
        {{"goals", Pair(counted.goals)},
         {"goal minutes", text(counted.goalMinutes[0], ":", counted.goalMinutes[1])},
         {"shots", Pair(counted.shots)},
         {"passes", Pair(counted.passes)},
         {"tackles won", Pair(counted.tacklesWon)},
         {"saves", Pair(counted.saves)},
         {"possession", Pair({possession, 100 - possession})},
         {"throw-ins", text(counted.throwIns)},
         {"corners", text(counted.corners)},
         {"goal kicks", text(counted.goalKicks)}});
}

/// However long its windows take.
void StartAfresh(ChallengeBench& bench, int level) {
    bench.PassMenus();
    bench.Load(level);
    bench.Run(10 + bench.dawdles_s);   // what the attempt before has begun comes to its end
    // Only after the wait, since what was still running could change the men again.
    InGameState_Script::instance->ForEachMan([](Player_Script& man) { man.ForgetLastMatch(); });
    bench.BeginAfresh();
    attempts::BeginLoading(ChallengeBench::challenge());   // as between two attempts, without the windows
    // The start button is tapped only when the level has been set up; one that takes longer than
    // 10 seconds fails the game.
    check(bench.RunUntil([] { return ChallengeBench::challenge().challengeInitDone; }, 10), "the level hangs");
    bench.Tap("challenge-play/start");
}

constexpr float kReaction_s = 5;   // of all who are on the pitch, to an attempt's outcome

/// At each of some levels, one attempt that is only watched and three that are meant.
Record PlayChallenge(const RememberedGame& game) {
    // The result is used unasked, so who has to be the kind of one of the ChallengePlayers.
    const ChallengePlayer& player = *std::ranges::find(ChallengePlayers(), game.who, &ChallengePlayer::kind);
    ChallengeBench bench(game.seed);
    bench.PassMenus();
    const int coins = store().GetCoin();
    // Apart from the game's own chance, so that the scatter of the player's hand follows from the
    // seed alone.
    Chance dice(game.seed);
    std::string goals;
    bench.Open(player.button);
    for (const int level : {1, 4, 8, 12, 15}) {
        // Levels count from 1 in the record, but from 0 in the bench: 15 is loaded as 14.
        StartAfresh(bench, level - 1);
        // The watched attempt yields the plans. Each attempt that is meant then starts the same
        // level afresh, because a plan belongs to the course of play that was watched.
        const std::vector<Plan> plans = player.watch(bench);
        int scored = 0;
        for (const size_t way : {1, 2, 3}) {
            StartAfresh(bench, level - 1);
            // Plans a quarter, half and three quarters through the list: of 8 these are numbers 2,
            // 4 and 6, of a single one always 0. An empty list makes at() throw.
            player.play(bench, plans.at(plans.size() * way / 4), Scatter(dice, 0.5f));
            scored += bench.AwaitOutcome() == attempts::kGoal;
            // Runs on after the outcome, so that what the men do about it enters the sum too.
            bench.Run(kReaction_s);
        }
        // One figure a level, such as "3,2,0,1,3".
        goals += text(goals.empty() ? "" : ",", scored);
    }
    return Ended(bench, coins, {{"goals of 3 at levels 1,4,8,12,15", goals}});
}

/// The tries of other levels as they follow each other, by somebody who has neither a good plan nor a steady hand.
Record FumbleChallenge(const RememberedGame& game) {
    const ChallengePlayer& player = *std::ranges::find(ChallengePlayers(), game.who, &ChallengePlayer::kind);
    ChallengeBench bench(game.seed);
    bench.PassMenus();
    const int coins = store().GetCoin();
    Chance dice(game.seed);
    int tries = 0, goals = 0;
    bench.Open(player.button);
    for (const int level : {2, 3, 6, 10, 13}) {
        StartAfresh(bench, level - 1);
        const std::vector<Plan> plans = player.watch(bench);
        // An outcome other than 0 stands until the next try begins, so 0 means that there is
        // something to play again.
        const auto isNextTry = [] { return ChallengeBench::challenge().challengeResultDone == 0; };
        // The watched try was the first, so two more follow at most, ten over the five levels. If
        // none comes within 15 seconds the level is simply left, without a failure, and the try is
        // not counted. Nothing is started afresh in between, unlike in PlayChallenge.
        for (int next = 2; next <= 3 && bench.RunUntil(isNextTry, 15); ++next, ++tries) {
            player.play(bench, dice.pick(plans), Scatter(dice, 3));
            goals += bench.AwaitOutcome() == attempts::kGoal;
        }
        bench.Run(kReaction_s);
    }
    return Ended(bench, coins, {{"goals", text(goals, " of ", tries)}});
}

/// Every way of aiming, shooting and diving that the keys have, well or badly timed.
void TryAnything(MatchBench& bench, PenaltyHands& hands, Chance& dice) {
    const InGameState_Script& match = *InGameState_Script::instance;
    // One round for each kick. It waits for the controls, plays as taker or keeper, waits for an
    // outcome and then for the next kick, before it asks again whether all are done.
    while (!match.pinaltiExecutionDone) {
        hands.AwaitControls();
        if (match.pinaltiTimKita) {
            hands.Hold(dice.odds(0.5f) ? "Left" : "Right", dice.real(0, 0.9f));
            hands.Hold("Space", dice.real(0.1f, 0.8f));
        } else {
            // As keeper he moves first, then waits for step 1 of the kick and up to 0.6 seconds
            // more, so his dive comes anywhere from prompt to late. The result of the wait is
            // dropped on purpose: if the step does not come within 9 seconds, he dives all the
            // same.
            hands.Hold(dice.odds(0.5f) ? "Left" : "Right", dice.real(0, 0.5f));
            (void)bench.RunUntil([&] { return match.pinaltiGlobalStep == 1; }, 9);
            bench.Run(dice.real(0, 0.6f));
            // A draw of 2 gives "E". The key is made a string of one letter, for Hold takes keys
            // by name.
            hands.Hold(std::string(1, "QWEASD"[dice.whole(0, 5)]), 0.03f);
        }
        check(bench.RunUntil([&] { return match.pinaltiResultDone != 0; }, 20), "the kick has no outcome");
        hands.AwaitNextKick();
    }
}

Record PlayPenalties(const RememberedGame& game) {
    ChallengeBench bench(game.seed);
    bench.PassMenus();
    const int coins = store().GetCoin();
    const auto& teams = BundleManager_Script::instance->listTeam;
    // The first two teams of the list, whatever they are, so that the pairing does not hang on
    // chance.
    ClassRuntime::instance->SetPropsKita(teams[0]->id);
    ClassRuntime::instance->SetPropsLawan(teams[1]->id);
    const bool last = game.who == "last level", anything = game.who == "anything";
    // "anything" takes its level from the seed: 1, 2 and 3 give 4, 8 and 12. "first level" stays
    // at 0, for which nothing is saved.
    const int level = last ? 14 : anything ? 4 * int(game.seed) : 0;
    // Saved before the penalties are opened, so that the screens find the level already reached.
    if (level > 0) RankManager_Script::SaveChallengeLevel(GlobalClass::GAME_ID_CHALLENGE_PINALTI, level);
    AppManager_Script::instance->_Click_Pinalti();
    bench.Tap("challenge-form/start");
    bench.Tap("challenge-levels/penalty/next");
    bench.BeginAfresh();
    PenaltyHands hands(bench, {.aim_m = last ? 3.2f : 1.8f, .hold_s = 0.3f, .dives = true});
    hands.GoOnAt("tips");
    Chance dice(game.seed);
    if (anything) TryAnything(bench, hands, dice);
    else hands.PlayToTheEnd();
    const auto& match = *InGameState_Script::instance;
    // Read before the result is left, because the next level begins there and the match may count
    // anew.
    const std::string goals = Pair({match.pinaltiSkorKita, match.pinaltiSkorLawan}),
                      kicks = Pair({match.pinaltiExecutionKitaCounter, match.pinaltiExecutionLawanCounter});
    hands.GoOnAt("to-result");
    hands.GoOnAt("result");   // the next level begins
    return Ended(bench, coins, {{"goals", goals}, {"kicks", kicks}});
}

/// Two at one keyboard, who hold any of their keys.
void PlayByKeys(Hands& hands, Chance& dice) {
    constexpr int kFramesBetweenKeys = 12;
    // The keys change on every twelfth frame only and stay as they are in between. Each of the
    // eight is drawn by itself, so about three are down at a time, opposite ones together as well.
    if (Clock::frame % kFramesBetweenKeys != 0) return;
    for (const char* key : {"W", "A", "S", "D", "Up", "Left", "Down", "Right"}) hands.Hold(key, dice.odds(0.4f));
}

Record PlayTable(const RememberedGame& game) {
    ChallengeBench bench(game.seed);
    bench.PassMenus();
    const int coins = store().GetCoin();
    AppManager_Script::instance->_Click_Challenge2DKick();
    const Ref<LevelController> table = LevelController::instance.get();
    check(bench.RunUntil([&] { return table->popupWizard->active(); }, 5), "the table is not laid");
    const bool two = game.who == "two";
    // These choices have to be made while the wizard is still open, before Klik_WizardStart_Play.
    // A single player leaves them as they are.
    if (two) {
        table->Klik_Versus_Pilih(LevelController::MODE_HUMAN_VS_HUMAN);
        table->Klik_Quick_Setting_GoalKeeper();   // two paddles each
        table->Klik_Wizard_WinRule_Pilih(LevelController::WIN_RULE_TIME);
    }
    bench.BeginAfresh();
    // Without it CourseOfPlay would skip every frame, as no match is on, and the record would end
    // with an untouched sum and no letters.
    bench.course->table = table;
    table->Klik_WizardStart_Play();
    Chance dice(game.seed);
    // Asking whether the game is over also moves the hands, so the play itself happens inside the
    // RunUntil below.
    const auto isOver = [&] {
        two ? PlayByKeys(bench.hands, dice) : PointAtTheTable();
        return LevelController::scene != LevelController::SCENE_GAME;
    };
    // Gives the scene time to become SCENE_GAME; before that, isOver would be true at once and end
    // the game at its start.
    bench.Run(0.1f);
    check(bench.RunUntil(isOver, 900), "the game has no end");
    return Ended(bench, coins, {{"goals", Pair({table->Player1Score, table->Player2Score})}});
}

// What who means depends on the function beside it: a skill for matches, a kind of player for
// challenges, a variant for penalties, and for the table whether two play. "touches 1" has the
// player and seed of "match strong 1", so the two differ by the touches and the options chosen
// with them. Another seed makes another game, and for "anything" also another level.
constexpr RememberedGame kGames[] = {
    {"match average 1", PlayMatch, "average", 1},
    {"match average 2", PlayMatch, "average", 2},
    {"match average 3", PlayMatch, "average", 3},
    {"match average 4", PlayMatch, "average", 4},
    {"match average 5", PlayMatch, "average", 5},
    {"match strong 1", PlayMatch, "strong", 1},
    {"match strong 2", PlayMatch, "strong", 2},
    {"match strong 3", PlayMatch, "strong", 3},
    {"match lavish 1", PlayMatch, "lavish", 1},
    {"match lavish 2", PlayMatch, "lavish", 2},
    {"match lavish 3", PlayMatch, "lavish", 3},
    {"match lavish 4", PlayMatch, "lavish", 4},
    {"match lavish 5", PlayMatch, "lavish", 5},
    {"match idle 1", PlayMatch, "idle", 1},
    {"match idle 2", PlayMatch, "idle", 2},
    {"touches 1", PlayMatch, "strong", 1, {.touches = true}},
    {"touches 2", PlayMatch, "to-and-fro", 2, {.week = 4, .touches = true}},
    {"touches 3", PlayMatch, "idle", 3, {.week = 8, .touches = true}},
    {"runs", PlayMatch, "runs", 1, {.week = 2}},
    {"runs near", PlayMatch, "runs-near", 2, {.week = 10, .power = 5}},
    {"shots from afar", PlayMatch, "afar", 3, {.week = 5, .power = 4}},
    {"instant shots", PlayMatch, "instant", 4, {.week = 7, .power = 0}},
    {"curls 1", PlayMatch, "curls", 5, {.week = 1}},
    {"curls 2", PlayMatch, "curls", 6, {.week = 11, .power = 5}},
    {"crosses 1", PlayMatch, "crosses", 7, {.week = 3}},
    {"crosses 2", PlayMatch, "crosses", 8, {.week = 9, .power = 2}},
    {"to and fro", PlayMatch, "to-and-fro", 9, {.week = 6, .power = 3}},
    {"week 11", PlayMatch, "average", 10, {.week = 11, .power = 1}},
    {"volley", PlayChallenge, "volley"},
    {"bicycle", PlayChallenge, "bicycle"},
    {"header", PlayChallenge, "header"},
    {"free kick", PlayChallenge, "free-kick"},
    {"curled shot", PlayChallenge, "curled"},
    {"goalkeeper", PlayChallenge, "keeper"},
    {"golden moment", PlayChallenge, "moment"},
    {"golden corner", PlayChallenge, "corner"},
    {"volley fumbled", FumbleChallenge, "volley", 2},
    {"bicycle fumbled", FumbleChallenge, "bicycle", 2},
    {"header fumbled", FumbleChallenge, "header", 2},
    {"free kick fumbled", FumbleChallenge, "free-kick", 2},
    {"curled shot fumbled", FumbleChallenge, "curled", 2},
    {"goalkeeper fumbled", FumbleChallenge, "keeper", 2},
    {"volley fumbled 2", FumbleChallenge, "volley", 3},
    {"bicycle fumbled 2", FumbleChallenge, "bicycle", 3},
    {"header fumbled 2", FumbleChallenge, "header", 3},
    {"free kick fumbled 2", FumbleChallenge, "free-kick", 3},
    {"curled shot fumbled 2", FumbleChallenge, "curled", 3},
    {"goalkeeper fumbled 2", FumbleChallenge, "keeper", 3},
    {"golden moment 2", PlayChallenge, "moment", 2},
    {"golden corner 2", PlayChallenge, "corner", 2},
    {"penalties", PlayPenalties, "first level"},
    {"sudden death", PlayPenalties, "last level", 11},
    {"any penalties 1", PlayPenalties, "anything", 1},
    {"any penalties 2", PlayPenalties, "anything", 2},
    {"any penalties 3", PlayPenalties, "anything", 3},
    {"table soccer", PlayTable, "one"},
    {"table soccer of two", PlayTable, "two"},
};
}   // namespace

// The span points into a constant table that lasts as long as the program, so callers may keep it.
std::span<const RememberedGame> RememberedGames() { return kGames; }
