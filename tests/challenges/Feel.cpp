// What somebody feels between his tries: how long he waits, and what the camera shows him.
#include "tests/challenges/Feel.hpp"

#include <cstdio>
#include <filesystem>
#include <set>

#include "engine/render/lens.hpp"
#include "engine/render/renderer.hpp"
#include "engine/ui/probe.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/MatchEvents.hpp"
#include "modes/challenge/ChallengeSteps.hpp"
#include "tests/challenges/Players.hpp"

// ---- waiting

namespace {
// Shorthand for the waits below. Both helpers fetch the object anew on every call, so nothing here
// holds on to an instance over a change of scene.
InGameExtended& challenge() { return ChallengeBench::challenge(); }
InGameState_Script& match() { return *InGameState_Script::instance; }

/// Space, where it leads on and does not strike a ball.
bool PressOnward() {
    // Buttons with these names have Space as their hotkey too, but a press on one of them would
    // play the attempt instead of leading on. If a tap does not succeed, the search goes on with
    // the next widget; false means that nothing was pressed.
    static const std::set<std::string_view> kStrikes{"kick", "shoot", "curl", "tackle"};
    for (Widget* widget : Probe::tappableWidgets()) {
        const auto* button = dynamic_cast<Button*>(widget);
        if (!button || button->hotkey() != "Space" || kStrikes.contains(widget->object().name())) continue;
        if (Hands::Tap(widget->object().path())) return true;
    }
    return false;
}

// The most that a wait may cost. Both limits are inclusive, and going over either one makes Wait
// fail.
struct Wish {
    const char* what;
    float seconds;
    int presses;
};

// Each turn presses first and asks over() afterwards, so a press in the very turn that ends the
// wait still counts. After a successful press the next comes 0.15 s later at the earliest; while
// nothing can be pressed it tries again every turn. With limits of 5 s and 1 press, 4.2 s with 1
// press pass and 4.2 s with 2 presses fail. A wait that never ends fails whatever was counted.
bool Wait(ChallengeBench& bench, const Wish& wish, const std::function<bool()>& over) {
    const double began_s = Clock::real;
    int presses = 0;
    const bool came = bench.RunUntil(
        [&, next_s = began_s]() mutable {
            if (Clock::real >= next_s && PressOnward()) ++presses, next_s = Clock::real + 0.15;
            return over();
        },
        90);
    const float waited_s = float(Clock::real - began_s);
    std::printf("%-38s %4.1f s, %d presses (at most %.0f s, %d)%s\n", wish.what, waited_s, presses, wish.seconds,
                wish.presses, came ? "" : "  IT NEVER CAME");
    return came && waited_s <= wish.seconds && presses <= wish.presses;
}

// The outcome of the last attempt may still stand in challengeResultDone. Without waiting for 0
// first, the bench could report that old one again. Nothing is pressed meanwhile, so the next
// attempt has to come by itself.
void AwaitOutcome(ChallengeBench& bench) {
    check(bench.RunUntil([] { return challenge().challengeResultDone == 0; }, 90), "there is no next attempt");
    check(bench.AwaitOutcome() != 0, "an attempt has no outcome");
}

// The counter tells a new round from a mere repeat: it is 1 at the try after the first miss and
// has to be 0 again here. The step must still be kKick, so an attempt that is already further on
// does not count.
bool IsFirstTryOf(int level) {
    const InGameExtended& now = challenge();
    return now.challengeOnExecution && now.challengeLevelCurrent == level && now.challengeExecutionCounter == 0 &&
           now.challengeGlobalStep == attempts::kKick;
}

// A goal without any player: once the attempt is open, the ball is put 1 m high close to the goal
// at negative z and sent on towards it at 12 m/s. The game itself still has to decide that this is
// a goal, which the last check demands.
void PutBallIntoGoal(ChallengeBench& bench) {
    check(bench.RunUntil([] { return challenge().IsAttemptOpen(); }, 30), "no ball is on its way");
    Sphere& ball = *challenge().sphere;
    ball.SetPosition({0, 1, -54.5f});
    ball.rgBody->velocity({0, 0, -12});
    AwaitOutcome(bench);
    check(challenge().challengeResultDone == attempts::kGoal, "the ball is not in");
}

// Nobody strikes the ball here, so the tries of level 0 are missed, and after the third the
// counter has to start from 0 again. Then the level is started anew for a goal, which must lead to
// level 1. The operator &= evaluates its right side even after a failure, so every wait is run and
// printed. The last two taps leave the challenge, because the next measurement opens its own from
// the home screen.
bool WaitsOfChallenge(ChallengeBench& bench) {
    bench.Open("volley");
    bench.Start(0);
    AwaitOutcome(bench);
    bool brief = Wait(bench, {"a miss to the next try", 5, 1},
                      [] { return challenge().challengeExecutionCounter == 1 && challenge().challengeOnExecution; });
    AwaitOutcome(bench), AwaitOutcome(bench);
    brief &= Wait(bench, {"the third miss to a new try", 5, 1}, [] { return IsFirstTryOf(0); });
    bench.Start(0);
    PutBallIntoGoal(bench);
    brief &= Wait(bench, {"a goal to the next level's try", 10, 2}, [] { return IsFirstTryOf(1); });
    bench.Tap("challenge-play/exit");
    bench.Tap("challenge-result/leaving/yes");
    return brief;
}

// The moment is begun and then left alone until it is decided, which is how it gets lost. The wait
// is over when an attempt runs that has no outcome yet.
bool WaitsOfMoment(ChallengeBench& bench) {
    bench.Open("golden");
    bench.Start(0);
    bench.Tap("challenge-play/begin");
    bench.AwaitOutcome();
    const bool brief = Wait(bench, {"a lost golden moment to a new try", 5, 2}, [] {
        return challenge().challengeOnExecution && challenge().challengeResultDone == 0;
    });
    bench.Tap("challenge-play/exit");
    bench.Tap("challenge-result/leaving/yes");
    return brief;
}

// The first wait only leads from the list to the first penalty: its numbers are printed, but its
// verdict is dropped. PressOnward passes over the shoot button, so the shot is made by holding
// Space for 0.3 s.
bool WaitsOfPenalties(ChallengeBench& bench) {
    const auto mayShoot = [] { return match().pinaltiTimKita && match().pinaltiGameControl->active(); };
    bench.Open("penalty");
    (void)Wait(bench, {"the list of levels to the first penalty", 9, 2}, mayShoot);
    bench.hands.Hold("Space", true);
    bench.Run(0.3f);
    bench.hands.Hold("Space", false);
    // His turn and the active controls may still hold right after the button is let go. Waiting
    // for step 1 keeps the next wait from ending at once with the same penalty.
    check(bench.RunUntil([] { return match().pinaltiGlobalStep == 1; }, 9), "he does not shoot");
    return Wait(bench, {"own penalty to own penalty", 18, 2}, mayShoot);
}
}   // namespace

// The first two results are stored before they are combined, so a failure does not keep later
// waits from being run. Penalties come last because WaitsOfPenalties does not go back to the home
// screen, where the others begin.
bool MeasureWaiting() {
    ChallengeBench bench;
    const bool briefChallenges = WaitsOfChallenge(bench), briefMoments = WaitsOfMoment(bench);
    return WaitsOfPenalties(bench) && briefChallenges && briefMoments;
}

// ---- the camera

/// The pass has been played, he aims, or the computer's man is about to shoot.
static bool GoesForGoal() {
    // The sign depends on the kind: a ball at rest needs challengeReady, a passed one an open
    // attempt, and for anything else a running attempt is enough. Both MissingInScene and the
    // first picture of the Photographer hang on it.
    const InGameExtended& game = challenge();
    const int kind = game.challengeGameId;
    if (attempts::IsStillBall(kind)) return game.challengeReady;
    return attempts::IsPassedBall(kind) ? game.IsAttemptOpen() : game.challengeOnExecution;
}

namespace {
namespace views {
constexpr float kNearGoal_z = -kGoalLine_z, kFarGoal_z = kGoalLine_z;   // golden moments go at the far one

InGameExtended& played() { return ChallengeBench::challenge(); }
// Without a lens that is filming nothing counts as seen, so a missing camera shows up as a
// failure.
bool IsSeen(Vec3 place) { return Lens::filming() && Lens::filming()->sees(place); }
bool IsWholeGoalSeen(float goal_z = kNearGoal_z) {
    return IsSeen({-kPost_x, 0, goal_z}) && IsSeen({kPost_x, 0, goal_z}) && IsSeen({-kPost_x, kBar_y, goal_z}) &&
           IsSeen({kPost_x, kBar_y, goal_z});
}

std::string MissingInPicture(const Object& man, float goal_z = kNearGoal_z) {
    constexpr Vec3 kToHisMiddle{0, 0.9f, 0};
    std::string missing;
    if (!IsWholeGoalSeen(goal_z)) missing += " not the goal";
    if (!IsSeen(played().sphere->position())) missing += " not the ball";
    if (!IsSeen(man.position() + kToHisMiddle)) missing += " not the man";
    return missing;
}

std::string MissingInScene(ChallengeBench& bench, int level) {
    constexpr float kCameraSettles_s = 0.3f;
    bench.Start(level);
    check(bench.RunUntil(GoesForGoal, 30), "nobody goes for goal");
    bench.Run(kCameraSettles_s);
    return MissingInPicture(*played().challengeExecutorObject);
}

/// While he chooses whom to cross to, where it begins with a corner, and at his first shot.
std::string MissingInMoment(ChallengeBench& bench, const ChallengePlayer& player, int level) {
    constexpr int kMostAttempts = 20;
    constexpr float kCameraSettles_s = 1, kGoesForGoalWithin_m = 30;   // from afar he only kicks it away
    std::string missing;
    // Before the cross, the picture has to show the taker and every man who can be chosen, besides
    // goal and ball. Whoever is out of sight is named by his number, counted from 1.
    if (player.kind == "corner") {
        bench.Start(level);
        bench.Tap("challenge-play/begin");
        bench.Run(kCameraSettles_s);
        const InGameState_Script& match = *InGameState_Script::instance;
        missing = MissingInPicture(*match.candidateToThrowIn, kFarGoal_z);
        for (const auto& man : match.listCornerKickSasaran)
            if (!IsSeen(man->position())) missing += text(" not number ", man->no + 1);
    }
    bool shoots = false;
    // Judges only the first shot that counts: by a man tagged kPlayerKita, from at most 30 m. The
    // distance is taken along z alone, so how far he stands to the side makes no difference.
    matchObserver = [&](MatchEvent event, const Object& who, std::string_view) {
        const float from_m = kFarGoal_z - who.position().z;
        if (event != MatchEvent::Shot || who.tag != tags::kPlayerKita || from_m > kGoesForGoalWithin_m || shoots)
            return;
        shoots = true;
        if (const std::string atShot = MissingInPicture(who, kFarGoal_z); !atShot.empty())
            missing += text(" at the shot from ", int(from_m), " m:", atShot);
    };
    // An attempt need not bring such a shot, so up to 20 are played, each with new scatter from
    // the same seeded dice. Plan{1, 0} waits 1 s and crosses to the first man; Plan{0, 16} uses no
    // items and shoots from about 16 m.
    Chance dice{1};
    const Plan plan = player.kind == "corner" ? Plan{1, 0} : Plan{0, 16};
    for (int attempt = 0; attempt < kMostAttempts && !shoots; ++attempt) {
        bench.Start(level);
        player.play(bench, plan, Scatter(dice, 1));
    }
    // The observer refers to locals of this function, so it has to go before they do.
    matchObserver = nullptr;
    return shoots ? missing : missing + " no shot";
}

int LevelsThatShowGoalAndMen(ChallengeBench& bench, const ChallengePlayer& player) {
    int shown = 0;
    for (int level = 0; level < ChallengeBench::Levels(); ++level) {
        const std::string missing =
            attempts::kMoment == played().challengeGameId
                ? MissingInMoment(bench, player, level)
                : MissingInScene(bench, level);
        shown += missing.empty();
        if (!missing.empty()) std::printf("    level %d:%s\n", level + 1, missing.c_str());
    }
    return shown;
}

/// From the shot until the ball lies in the net and he has begun to rejoice.
int BlindPicturesOfGoal(ChallengeBench& bench, const ChallengePlayer& player) {
    constexpr float kAfterwards_s = 1.5f;
    Chance dice{1};
    bench.Start(0);
    const std::vector<Plan> plans = player.watch(bench);
    for (size_t attempt = 0; attempt < 6 * plans.size(); ++attempt) {
        bench.Start(0);
        // Begins in the middle of the plans and goes round: with ten of them first number 5, then
        // 6 to 9, then 0, at most six times through. Scatter 0 keeps the hands exactly to the
        // plan.
        player.play(bench, plans[(attempt + plans.size() / 2) % plans.size()], Scatter(dice, 0));
        int inARow = 0, longest = 0;
        double decided_s = 0;
        (void)bench.RunUntil(
            [&] {
                const bool struck = played().challenge_camera_state >= attempts::kShotOfFlight;
                const bool sees = IsSeen(played().sphere->position()) || IsSeen({0, 1, -55});
                // Counts only after the strike, and a look at the ball or at the point in the goal
                // ends the row: three blind, one seen, two blind gives 3.
                longest = std::max(longest, inARow = struck && !sees ? inARow + 1 : 0);
                if (played().challengeResultDone != 0 && decided_s == 0) decided_s = Clock::real;
                return decided_s != 0 && Clock::real > decided_s + kAfterwards_s;
            },
            20);
        // The row of an attempt without a goal is dropped, and the next plan is tried.
        if (played().challengeResultDone == attempts::kGoal) return longest;
    }
    check(false, "no goal falls");
    return 0;
}
int PenaltiesThatShowGoal(ChallengeBench& bench) {
    InGameState_Script& match = *InGameState_Script::instance;
    bench.Open("penalty");
    bench.Tap("challenge-levels/penalty/next");
    bench.Tap("penalty-windows/tips/continue");
    int shown = 0;
    // Each turn is set up directly, by saying whose it is and calling what begins a penalty.
    // Readiness shows in the active controls for his own and in pinaltyLawanReady for the other
    // side's.
    for (const bool ours : {true, false}) {
        match.pinaltiTimKita = ours;
        match._Click_Pinalti_Init_Next();
        check(bench.RunUntil([&] { return ours ? match.pinaltiGameControl->active() : match.pinaltyLawanReady; }, 9),
              "no penalty comes");
        bench.Run(0.5f);
        shown += IsWholeGoalSeen() && IsSeen(match.pinaltiExecutorObject->position() + Vec3{0, 0.9f, 0});
    }
    return shown;
}
}   // namespace views
}   // namespace

bool MeasureViews() {
    using namespace views;
    bool sound = true;
    ChallengeBench bench;
    for (const ChallengePlayer& player : ChallengePlayers()) {
        bench.Open(player.button);
        const int levels = ChallengeBench::Levels(), shown = LevelsThatShowGoalAndMen(bench, player);
        // The levels have been measured by now, so an earlier failure skips nothing.
        sound = sound && shown == levels;
        std::printf("%-9s whole goal, ball and man in the picture: %d of %d levels\n", std::string(player.kind).c_str(),
                    shown, levels);
        if (attempts::IsPassedBall(played().challengeGameId)) {
            const int blind = BlindPicturesOfGoal(bench, player);
            sound = sound && blind == 0;
            std::printf("%-9s neither ball nor goal while a goal falls: %d pictures in a row\n",
                        std::string(player.kind).c_str(), blind);
        }
        bench.Start(0);   // who leaves after a goal would first see its result
        bench.Tap("challenge-play/exit");
        bench.Tap("challenge-result/leaving/yes");
    }
    // Has to stay last: it leaves the penalties open, while each kind above returns to the home
    // screen for the next Open.
    const int penalties = PenaltiesThatShowGoal(bench);
    std::printf("penalties whole goal and taker in the picture: %d of 2 ends\n", penalties);
    return sound && penalties == 2;
}

// ---- pictures

namespace {
/// Takes its pictures by itself, whoever plays.
class Photographer : public Component {
public:
    static constexpr int order = 200000;   // after the cameras
    std::string file;                      ///< the start of their names

    // In due_s_, 0 means that the moment has not come, a time that its picture is planned, and
    // kTaken that it is done. A decision at 40 s plans pictures for 40.2, 41.2 and 43.5 s.
    void onLate() override {
        for (size_t i = 0; i < std::size(kMoments); ++i) {
            double& due_s = due_s_[i];
            if (due_s == 0 && kMoments[i].comes()) due_s = Clock::real + kMoments[i].then_s;
            if (due_s == 0 || Clock::real < due_s) continue;
            for (int i = 0; i < 2; ++i) Renderer::draw(1);   // the first one has the shadows of the last picture
            // Behind the inner loop, i is the outer index again. Level 3 of the volleys gives
            // volley-3-1-aims.png for the first moment.
            check(Renderer::shot(text(file, kMoments[i].name, ".png")), "no picture");
            due_s = kTaken;
        }
    }

private:
    static const InGameExtended& Game() { return ChallengeBench::challenge(); }
    static bool IsStruck() {
        return Game().challenge_camera_state >= attempts::kShotOfFlight || InGameState_Script::instance->isShooting;
    }
    static bool IsDecided() { return Game().challengeResultDone != 0; }

    // Far beyond the clock of any run, so a picture marked with it does not fall due again.
    static constexpr double kTaken = 1e9;
    static constexpr struct {
        const char* name;
        bool (*comes)();
        float then_s;
    } kMoments[] = {{"-1-aims", GoesForGoal, 0.3f},
                    {"-2-struck", IsStruck, 0.3f},
                    {"-3-decided", IsDecided, 0.2f},
                    {"-4-reads", IsDecided, 1.2f},
                    {"-5-waits", IsDecided, 3.5f}};
    std::array<double, std::size(kMoments)> due_s_{};
};
}   // namespace

void TakePictures(const ChallengePlayer& player, std::span<const int> levels, const std::string& folder) {
    constexpr float kLastPicture_s = 4;
    std::filesystem::create_directories(folder);
    Options options;
    options.headless = options.shots = options.throwaway = true;
    options.seed = 1;
    options.sized = true, options.width = 1280, options.height = 720;
    ChallengeBench bench(options);
    bench.Open(player.button);
    Chance dice{1};
    for (const int level : levels) {
        bench.Start(level - 1);
        const std::vector<Plan> plans = player.watch(bench);
        // Watching has used up an attempt, so the level is started again. The Photographer is
        // created only now; otherwise its moments would be spent on the attempt that was merely
        // watched.
        bench.Start(level - 1);
        Object& person = world.create("Photographer");
        person.add<Photographer>().file = text(folder, "/", player.kind, "-", level);
        player.play(bench, plans[plans.size() / 2], Scatter(dice, 0));
        (void)bench.AwaitOutcome();
        // Longer than the 3.5 s after which the last picture falls due. Destroying the object
        // afterwards gives the next level a new one with all moments still to come.
        bench.Run(kLastPicture_s);
        destroy(&person);
    }
}
