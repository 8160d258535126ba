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

namespace {
std::string Pair(MatchFigures::Pair of) { return text(of[0], ":", of[1]); }

/// What every game's record ends with.
Record Ended(const MatchBench& bench, int coinsBefore, Record figures) {
    check(faultsLogged() == 0, "faults were logged");
    figures["coins"] = text(store().GetCoin() - coinsBefore);
    figures["sum"] = bench.course->Sum();
    figures["course"] = bench.course->Letters();
    return figures;
}

Record PlayMatch(const RememberedGame& game) {
    MatchBench bench(game.who, game.seed);
    check(bench.RunUntil([] { return GlobalClass::ready; }, 60), "the game does not start");
    const int coins = store().GetCoin();
    bench.OpenMatch();
    check(bench.RunUntil([&] { return bench.IsOver(); }, 2400), "the match does not end");
    const MatchFigures& counted = bench.notes->figures;
    const int ballFrames = std::max(counted.ballFrames[0] + counted.ballFrames[1], 1);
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
    InGameState_Script::instance->ForEachMan([](Player_Script& man) { man.ForgetLastMatch(); });
    bench.BeginAfresh();
    attempts::BeginLoading(ChallengeBench::challenge());   // as between two attempts, without the windows
    check(bench.RunUntil([] { return ChallengeBench::challenge().challengeInitDone; }, 10), "the level hangs");
    bench.Tap("challenge-play/start");
}

/// At each of some levels, one attempt that is only watched and three that are meant.
Record PlayChallenge(const RememberedGame& game) {
    const ChallengePlayer& player = *std::ranges::find(ChallengePlayers(), game.who, &ChallengePlayer::kind);
    ChallengeBench bench(game.seed);
    bench.PassMenus();
    const int coins = store().GetCoin();
    Chance dice(game.seed);
    std::string goals;
    bench.Open(player.button);
    for (const int level : {1, 4, 8, 12, 15}) {
        StartAfresh(bench, level - 1);
        const std::vector<Plan> plans = player.watch(bench);
        int scored = 0;
        for (const size_t way : {1, 2, 3}) {
            StartAfresh(bench, level - 1);
            player.play(bench, plans.at(plans.size() * way / 4), Scatter(dice, 0.5f));
            scored += bench.AwaitOutcome() == attempts::kGoal;
        }
        goals += text(goals.empty() ? "" : ",", scored);
    }
    return Ended(bench, coins, {{"goals of 3 at levels 1,4,8,12,15", goals}});
}

Record PlayPenalties(const RememberedGame& game) {
    ChallengeBench bench(game.seed);
    bench.PassMenus();
    const int coins = store().GetCoin();
    const auto& teams = BundleManager_Script::instance->listTeam;
    ClassRuntime::instance->SetPropsKita(teams[0]->id);
    ClassRuntime::instance->SetPropsLawan(teams[1]->id);
    const bool last = game.who == "last level";
    if (last) RankManager_Script::SaveChallengeLevel(GlobalClass::GAME_ID_CHALLENGE_PINALTI, 14);
    AppManager_Script::instance->_Click_Pinalti();
    bench.Tap("challenge-form/start");
    bench.Tap("challenge-levels/penalty/next");
    bench.BeginAfresh();
    PenaltyHands hands(bench, {.aim_m = last ? 3.2f : 1.8f, .hold_s = 0.3f, .dives = true});
    hands.GoOnAt("tips");
    hands.PlayToTheEnd();
    const auto& match = *InGameState_Script::instance;
    const std::string goals = Pair({match.pinaltiSkorKita, match.pinaltiSkorLawan}),
                      kicks = Pair({match.pinaltiExecutionKitaCounter, match.pinaltiExecutionLawanCounter});
    hands.GoOnAt("to-result");
    hands.GoOnAt("result");   // the next level begins
    return Ended(bench, coins, {{"goals", goals}, {"kicks", kicks}});
}

Record PlayTable(const RememberedGame& game) {
    ChallengeBench bench(game.seed);
    bench.PassMenus();
    const int coins = store().GetCoin();
    AppManager_Script::instance->_Click_Challenge2DKick();
    const Ref<LevelController> table = LevelController::instance.get();
    check(bench.RunUntil([&] { return table->popupWizard->active(); }, 5), "the table is not laid");
    bench.BeginAfresh();
    bench.course->table = table;
    table->Klik_WizardStart_Play();
    const auto isOver = [&] {
        PointAtTheTable();
        return LevelController::scene != LevelController::SCENE_GAME;
    };
    bench.Run(0.1f);
    check(bench.RunUntil(isOver, 900), "the game has no end");
    return Ended(bench, coins, {{"goals", Pair({table->Player1Score, table->Player2Score})}});
}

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
    {"volley", PlayChallenge, "volley"},
    {"bicycle", PlayChallenge, "bicycle"},
    {"header", PlayChallenge, "header"},
    {"free kick", PlayChallenge, "free-kick"},
    {"curled shot", PlayChallenge, "curled"},
    {"goalkeeper", PlayChallenge, "keeper"},
    {"golden moment", PlayChallenge, "moment"},
    {"golden corner", PlayChallenge, "corner"},
    {"penalties", PlayPenalties, "first level"},
    {"sudden death", PlayPenalties, "last level", 11},
    {"table soccer", PlayTable, ""},
};
}   // namespace

std::span<const RememberedGame> RememberedGames() { return kGames; }
