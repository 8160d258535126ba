/*
 * Plays the game by script so that a Recorder has something to hear. The helpers reach into the
 * live match through its singletons: they place the ball, set score and clock, and run the bench
 * until the game has reacted. PlayStretch works on a bench whose match its caller has begun and
 * records. An evening scene sets up its own bench, starts recording, plays, lets the sound go on a
 * little and hands over the Recorder, which outlives the bench.
 */
#include "tests/listen/Scenes.hpp"

#include "app/AppManager_Script.hpp"
#include "app/AudioManager_Script.hpp"
#include "competitions/PialaDuniaManager_Script.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "engine/ui/widgets.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/player/Player_Script.hpp"
#include "sidegame/LevelController.hpp"
#include "tests/challenges/Players.hpp"
#include "tests/matches/PenaltyHands.hpp"
#include "tests/matches/TableHands.hpp"

using Heard = std::unique_ptr<Recorder>;

static InGameState_Script& Match() { return *InGameState_Script::instance; }

// ---- a match --------------------------------------------------------------------------------------------------------

namespace {
/// Somebody shoots from 16 m; x_m decides whether it goes in. Both happen often enough, but not for sure.
void Shoot(MatchBench& bench, bool ours, float x_m) {
    check(
        bench.RunUntil([] { return Match().state == InGameState::PLAYING && !Match().sphere->IsHeldByKeeper(); }, 200),
        "play does not go on");
    const float end = ours ? 1 : -1;
    Player_Script& shooter = *(ours ? Match().playersScript : Match().oponentsScript)[8];
    Sphere& ball = *Match().sphere;
    ball.Free();
    ball.SetPosition({x_m * 0.5f, 0.6f, 39 * end});
    // No player's own kick runs here, so the touch and the sound of the kick are supplied by hand.
    Match().SetLastTouched(shooter.object());
    AudioManager_Script::instance->PlayAudioKick_Asynced(AudioManager_Script::KICK_TIPE_SHOOT);
    // At 26 m/s the 16 m take about 0.62 s, so x_m is roughly where the ball crosses the goal
    // line: 2.8 starts at 1.4 and drifts another 1.4, which is inside the post; 8 goes wide.
    ball.rgBody->velocity({x_m * 0.8f, 2.5f, 26 * end});
    Match().afterShootingCheckCorner = true, Match().afterShootingCheckCornerTime = 0;
}

/// A keeper may be in the way.
void Score(MatchBench& bench, bool ours) {
    const auto goals = [&] { return ours ? Match().score_kita : Match().score_lawan; };
    const int before = goals();
    // Up to nine shots, right and left by turns. Goals are compared with the count before the
    // first shot, so one that falls late still ends the loop.
    for (int shots = 0; goals() == before; ++shots) {
        check(shots < 9, "nobody scores");
        Shoot(bench, ours, shots % 2 == 0 ? 2.8f : -2.8f);
        (void)bench.RunUntil([&] { return goals() > before; }, 3);
    }
    // Leaves room for the roar and for the chants that follow a goal.
    bench.Run(30);
}

// Returns at once if that minute has already been reached, so calls must go upwards.
void PlayUntilMinute(MatchBench& bench, int minute) {
    check(bench.RunUntil([&] { return ScorerTimeHUD::instance->minutes >= minute; }, 600), "minute ", minute,
          " does not come");
}

// The clock is set last, because kind and score must stand when the match comes to its end: a 1:1
// is 2:1 by then. The user stays disabled afterwards, so the caller has to get through the windows
// and kicks with PenaltyHands.
void BeginShootOut(MatchBench& bench) {
    ClassRuntime::instance->tipe = GlobalClass::SOCCER_TIPE_CHALLENGE;   // the only kind that always ends by penalties
    Match().score_kita = Match().score_lawan + 1;                        // else he is offered more time
    bench.user->setEnabled(false);                                       // or he may open the first window himself
    MatchBench::SetClock(90);
    check(bench.RunUntil(InGameState::PINALTI, 60), "there is no shoot-out");
}
}   // namespace

void PlayStretch(MatchBench& bench) {
    PlayUntilMinute(bench, 12);
    Score(bench, true);
    PlayUntilMinute(bench, 24);
    Shoot(bench, true, 8);
    PlayUntilMinute(bench, 32);
    Score(bench, false);
    PlayUntilMinute(bench, 47);
    PlayUntilMinute(bench, 60);
    BeginShootOut(bench);
    PenaltyHands hands(bench, PenaltyHands::kWell);
    hands.GoOnAt("start"), hands.GoOnAt("tips");
    // Ends while the shoot-out is still going on; waiting after each kick also records the quiet
    // before the next.
    for (int kick = 0; kick < 4; ++kick) hands.Kick(), hands.AwaitNextKick();
}

// ---- an evening -----------------------------------------------------------------------------------------------------

namespace {
constexpr float kMusicAfterwards_s = 20;

/// With both sliders at their loudest.
Heard Record() {
    GlobalClass::SetGameVolume(1), GlobalClass::SetMenuVolume(1);
    return std::make_unique<Recorder>(Recorder::Hears::Everything);
}

Heard RecordMatch(MatchBench& bench) {
    // Loading is over before the Recorder is made, so the mix begins with the match.
    check(bench.RunUntil([] { return Match().OnGameMode; }, 120), "no match begins");
    return Record();
}

/// With that score, through the last whistle and all windows behind it.
void EndMatch(MatchBench& bench, int ours, int theirs) {
    // Overwrites whatever was scored, so chance goals cannot change how the match ends.
    Match().score_kita = ours, Match().score_lawan = theirs;
    MatchBench::SetClock(90);
    check(bench.RunUntil([&] { return bench.IsOver(); }, 240), "the match does not end");
    bench.Run(kMusicAfterwards_s);
}

Heard LoseMatch(uint64_t seed) {
    MatchBench bench("average", seed);
    Heard heard = RecordMatch(bench);
    PlayUntilMinute(bench, 10);
    Score(bench, false);
    PlayUntilMinute(bench, 30);
    Score(bench, true);
    PlayUntilMinute(bench, 60);
    Score(bench, false);
    EndMatch(bench, 1, 3);
    return heard;
}

Heard DecideByPenalties(uint64_t seed) {
    MatchBench bench("average", seed);
    Heard heard = RecordMatch(bench);
    PlayUntilMinute(bench, 47);
    BeginShootOut(bench);
    PenaltyHands hands(bench, PenaltyHands::kWell);
    hands.GoOnAt("start"), hands.GoOnAt("tips");
    hands.PlayToTheEnd();
    // The user is still disabled from BeginShootOut, so these windows are passed by hand too.
    hands.GoOnAt("to-result"), hands.GoOnAt("result");
    bench.Run(kMusicAfterwards_s);
    return heard;
}

/// The match becomes the final when it is nearly over: nothing sounds otherwise before.
Heard WinWorldCup(uint64_t seed) {
    MatchBench bench("average", seed);
    Heard heard = RecordMatch(bench);
    PlayUntilMinute(bench, 47);
    Score(bench, true);
    ClassRuntime& match = *ClassRuntime::instance;
    match.tipe = GlobalClass::SOCCER_TIPE_ROAD_TO_PIALA_DUNIA;
    match.putaran = PialaDuniaManager_Script::PUTARAN_16, match.level = PialaDuniaManager_Script::LEVEL_FINAL;
    // A clear lead, whatever was scored before, so that the final is won in normal time.
    Match().score_kita = 2, Match().score_lawan = 0;
    MatchBench::SetClock(90);
    check(bench.RunUntil(InGameState::PODIUM_SELEBRASI, 30), "nobody is on the podium");
    bench.user->setEnabled(false);   // he would leave it at once
    bench.Run(60);
    bench.user->setEnabled(true);
    bench.Run(kMusicAfterwards_s);
    return heard;
}

Heard PlayChallenge(uint64_t seed, std::string_view kind) {
    // The kind must be one that ChallengePlayers() has.
    const ChallengePlayer& player = *std::ranges::find(ChallengePlayers(), kind, &ChallengePlayer::kind);
    ChallengeBench bench(seed);
    Heard heard = Record();
    // One generator for all attempts: each scatters differently, yet the same seed gives the same
    // evening.
    Chance dice(seed);
    bench.Open(player.button);
    for (const int level : {0, 7}) {
        bench.Start(level);
        const std::vector<Plan> plans = player.watch(bench);
        for (const size_t way : {1, 2, 3}) {
            bench.Start(level);
            // Takes the plans at a quarter, half and three quarters of the list: of 8 those at 2,
            // 4 and 6. With no plans at() throws.
            player.play(bench, plans.at(plans.size() * way / 4), Scatter(dice, 0.5f));
            bench.AwaitOutcome();
            bench.Run(4);
        }
    }
    return heard;
}

/// He tries teams and their anthems, and then lets all tunes play.
Heard StrollThroughMenus(uint64_t seed) {
    constexpr float kAnthem_s = 16, kAllTunes_s = 230;
    ChallengeBench bench(seed);
    Heard heard = Record();
    // The order matters, as a button in a window needs the tap before it that opens the window.
    // Eleven taps of 16 s and the tunes after them make nearly seven minutes.
    for (const char* button :
         {"home/anthem", "home/change", "team-chooser/team-122", "team-chooser/team-121", "team-chooser/next",
          "home/anthem", "tabs/challenge", "home/shop", "counter/big/close", "tabs/rank", "tabs/match"})
        bench.Tap(button), bench.Run(kAnthem_s);
    bench.Run(kAllTunes_s);
    return heard;
}

Heard PlayTableSoccer(uint64_t seed) {
    ChallengeBench bench(seed);
    Heard heard = Record();
    AppManager_Script::instance->_Click_Challenge2DKick();
    const Ref<LevelController> table = LevelController::instance.get();
    check(bench.RunUntil([&] { return table->popupWizard->active(); }, 5), "the table is not laid");
    table->Klik_WizardStart_Play();
    // Lets the click take effect: were the scene not yet SCENE_GAME, the wait below would end at
    // once.
    bench.Run(0.1f);
    // The condition also plays: each time it is asked, it first points at the table and then looks
    // whether the game has been left.
    const auto isOver = [] { return PointAtTheTable(), LevelController::scene != LevelController::SCENE_GAME; };
    check(bench.RunUntil(isOver, 900), "the game has no end");
    bench.Run(kMusicAfterwards_s);
    return heard;
}

// Names also become the names of WAV files, so they must differ and suit a file system. The
// lambdas capture nothing, else they would not fit the plain function pointer in Scene.
constexpr Scene kEvening[] = {
    {"menus with their music", StrollThroughMenus},
    {"volleys", [](uint64_t seed) { return PlayChallenge(seed, "volley"); }},
    {"free kicks", [](uint64_t seed) { return PlayChallenge(seed, "free-kick"); }},
    {"table soccer", PlayTableSoccer},
    {"a lost match", LoseMatch},
    {"a match decided by penalties", DecideByPenalties},
    {"a won World Cup", WinWorldCup},
};
}   // namespace

std::span<const Scene> EveningScenes() { return kEvening; }
