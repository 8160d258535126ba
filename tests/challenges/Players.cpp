/*
 * Plays the skill challenges as a person would, by keys and stick, with errors of hand and eye
 * drawn from seeded dice. For each kind, a watching function lets one attempt pass and derives
 * plans from it, and a playing function carries out one plan in an attempt that has just been
 * started. The table at the end ties these functions to the buttons of the home screen. BestRhythm
 * uses the blind variants instead, which press after a fixed time and look at nothing.
 */
#include "tests/challenges/Players.hpp"

#include <cmath>
#include <numbers>

#include "engine/animation/animator.hpp"
#include "modes/challenge/ChallengeSteps.hpp"

// The Box-Muller method: two even draws give one normal value. The lower bound of 1e-6 keeps the
// logarithm finite and limits the result to about 5.3 deviations. Both draws happen even at
// strength 0, so the dice advance alike.
float Scatter::operator()(float deviation) const {
    const float radius = std::sqrt(-2 * std::log(dice_.real(1e-6f, 1)));
    return strength_ * deviation * radius * std::cos(dice_.real(0, 2 * std::numbers::pi_v<float>));
}

namespace {
// Standard deviations of a practised person.
constexpr float kOfMeetingABall_s = 0.09f, kOfHoldingAButton_s = 0.035f, kOfAiming_deg = 1.5f, kOfReadingAShot_m = 0.6f;
constexpr float kReaction_s = 0.3f;

InGameExtended& game() { return ChallengeBench::challenge(); }

void Await(ChallengeBench& bench, const std::function<bool()>& test, std::string_view what) {
    check(bench.RunUntil(test, 40), what, " did not come");
}

// Scatter can make the time tiny or negative; the key is then still held for one frame, so that
// the game can notice it.
void PressKey(ChallengeBench& bench, const std::string& key, float seconds) {
    bench.hands.Hold(key, true);
    bench.Run(std::max(seconds, Clock::realDelta));
    bench.hands.Hold(key, false);
}

// ---- passed balls. The plan: so many s before the ball is with him he presses.

void AwaitPassersKick(ChallengeBench& bench) {
    Await(bench, [] { return game().challengePlayerStep != attempts::kBegins; }, "the pass");
}

std::vector<Plan> WatchPass(ChallengeBench& bench) {
    constexpr float kTouchesAt = 0.28f;   // of the clip
    AwaitPassersKick(bench);
    // A press has to come about as long before the ball as the foot or head needs to reach it. The
    // plans lie around that time in steps of 0.06 s: a swing of 0.4 s gives 0.10 to 0.64 s.
    const float swing_s = kTouchesAt * game().challengeExecutor->animator->length_s(game().challengeAnimasi);
    bench.AwaitOutcome();
    std::vector<Plan> plans;
    for (int step = -5; step <= 4; ++step) plans.push_back({swing_s + 0.06f * float(step)});
    return plans;
}

/// In s of the game, as he sees it fly.
float TimeUntilBallArrives() {
    const Sphere& ball = *game().sphere;
    const Vec3 way = flat(game().challengeExecutor->position() - ball.position());
    // The way along the ball's course divided by its speed: 10 m ahead at 20 m/s is 200 / 400 =
    // 0.5 s. The result turns negative once the ball is past him. The floor of 1 avoids dividing
    // by zero when the ball lies still.
    return dot(way, ball.rgBody->velocity()) / std::max(squaredDistance(flat(ball.rgBody->velocity()), {}).m2(), 1.0f);
}

void MeetPass(ChallengeBench& bench, Plan plan, const Scatter& scatter) {
    AwaitPassersKick(bench);
    // His error is in real seconds, while the flight is measured in those of the game;
    // Clock::scale converts it, so slow motion makes him more exact.
    const float lead_s = plan.when_s + scatter(kOfMeetingABall_s) * Clock::scale;
    Await(bench, [&] { return TimeUntilBallArrives() <= lead_s || game().challengeResultDone != 0; }, "the ball");
    PressKey(bench, "Space", 0.1f);
}

void PressAfterPass(ChallengeBench& bench, float after_s) {
    AwaitPassersKick(bench);
    bench.Run(after_s);
    PressKey(bench, "Space", 0.1f);
}

// ---- balls at rest. The plan: he aims at that x of the goal line and holds the button for so many s.

std::vector<Plan> PlansAcrossGoal(ChallengeBench& bench, float widest_m, float shortest_s, float longest_s) {
    // Lets the attempt go by untouched. Holding times vary within each aim, which keeps neighbours
    // alike: a width of 3 m gives 5 aims, and 0.25 to 0.6 s gives 7 times, so 35 plans.
    bench.Run(8);
    std::vector<Plan> plans;
    for (float aim = -widest_m; aim <= widest_m; aim += 1.5f)
        for (float hold_s = shortest_s; hold_s <= longest_s; hold_s += 0.057f) plans.push_back({hold_s, aim});
    return plans;
}

void ShootStillBall(ChallengeBench& bench, Plan plan, const Scatter& scatter) {
    Await(bench, [] { return game().challengeReady; }, "the time to aim");
    const Vec3 toAim = Vec3{plan.aim, 0, game().inGame->gawangKitaPosisi.z} - game().sphere->position();
    const Vec3 way = fromAngles({0, yawOf(toAim) + scatter(kOfAiming_deg), 0}) * Vec3{0, 0, 1};
    // The stick's axes run against x and z of the pitch. It is pushed 0.1 s before the button and
    // stays so until the shot is made.
    bench.hands.Stick({-way.x, -way.z});
    bench.Run(0.1f);
    PressKey(bench, "Space", plan.when_s + scatter(kOfHoldingAButton_s));
    bench.hands.Stick({});
}

// ---- in goal. The plan: he steps towards the ball and dives so many s of the game before it is there: low, if it
// seems to come below the aim.

struct Arrival {
    Vec3 at;
    float in_s;
};

/// As it flies now: he cannot tell how it will bend.
Arrival ReadShot() {
    constexpr int kSteps = 100;
    const Sphere& ball = *game().sphere;
    const auto way = GoalKeeper_Script::Plot(*ball.rgBody, ball.position(), ball.rgBody->velocity(), kSteps);
    // The first plotted point level with the keeper or behind him; a ball that does not get that
    // far yields the last point. The time is stretched by 1.15: 20 m at 23 m/s count as 1 s.
    const auto there = std::ranges::find_if(way, [](Vec3 at) { return at.z <= game().inGame->keeper->position().z; });
    const Vec3 at = there == way.end() ? way.back() : *there;
    return {at, 1.15f * flatDistance(at, ball.position()) / std::max(length(flat(ball.rgBody->velocity())), 1.0f)};
}

void AwaitShot(ChallengeBench& bench) {
    Await(bench, [] { return game().challengeGlobalStep != attempts::kKick; }, "the shot");
}

std::vector<Plan> WatchShotAtGoal(ChallengeBench& bench) {
    AwaitShot(bench);
    bench.Run(kReaction_s);
    const Vec3 expected = ReadShot().at;
    Await(
        bench, [&] { return game().sphere->position().z <= expected.z || game().challengeResultDone != 0; },
        "the ball");
    // What the reading missed sideways: expected at x = 1.0 and passing at 1.8 gives 0.8, which
    // KeepGoal adds to its own reading.
    const float bend_m = game().sphere->position().x - expected.x;
    bench.AwaitOutcome();
    std::vector<Plan> plans;
    // A limit of -9 makes him dive high at any ball, 0.6 makes him dive low at those expected
    // below 0.6 m.
    for (const float lowUpTo_m : {-9.0f, 0.6f})
        for (float lead_s = 0.2f; lead_s < 0.58f; lead_s += 0.07f) plans.push_back({lead_s, lowUpTo_m, bend_m});
    return plans;
}

void KeepGoal(ChallengeBench& bench, Plan plan, const Scatter& scatter) {
    constexpr float kWithinArms_m = 0.7f, kDivesTo_m = 1.6f;
    AwaitShot(bench);
    bench.Run(kReaction_s + scatter(0.05f));
    // The place is read once, with his error, and kept; afterwards only the time is read anew.
    const Vec3 expected =
        ReadShot().at + Vec3{plan.bend_m + scatter(kOfReadingAShot_m), scatter(kOfReadingAShot_m / 2), 0};
    const float lead_s = plan.when_s + scatter(kOfMeetingABall_s) * Clock::scale;
    Vec3 aside;
    Await(
        bench,
        [&] {
            // Flattening the keeper's position leaves the ball's height in aside.y. With the ball
            // expected 2.5 m to the right he walks until 1.6 m remain, and then dives with the
            // third key of the row, as that is more than 0.7.
            aside = expected - flat(game().inGame->keeper->position());
            bench.hands.Hold("Left", aside.x < -kDivesTo_m);
            bench.hands.Hold("Right", aside.x > kDivesTo_m);
            return ReadShot().in_s <= lead_s || game().challengeResultDone != 0;
        },
        "the ball");
    const char* keys = aside.y < plan.aim ? "ASD" : "QWE";
    PressKey(bench, std::string(1, keys[aside.x < -kWithinArms_m ? 0 : aside.x > kWithinArms_m ? 2 : 1]), 0.1f);
    // An arrow key may still be down from the last turn of the wait.
    bench.hands.LetGo();
}

// Rows without a last entry have no playBlindly, so BestRhythm must not be called with them.
constexpr ChallengePlayer kChallengePlayers[] = {
    {"volley", "volley", attempts::kGoal, WatchPass, MeetPass, PressAfterPass},
    {"bicycle", "bicycle", attempts::kGoal, WatchPass, MeetPass, PressAfterPass},
    {"header", "header", attempts::kGoal, WatchPass, MeetPass, PressAfterPass},
    {"free-kick", "free-kick", attempts::kGoal,
     [](ChallengeBench& bench) { return PlansAcrossGoal(bench, 3, 0.25f, 0.6f); }, ShootStillBall},
    {"curled", "banana", attempts::kGoal, [](ChallengeBench& bench) { return PlansAcrossGoal(bench, 6, 0.45f, 0.65f); },
     ShootStillBall},
    {"keeper", "keeper", attempts::kNoGoal, WatchShotAtGoal, KeepGoal},
    {"moment", "golden", attempts::kGoal, WatchMoment, PlayMoment},
    {"corner", "golden/corner", attempts::kGoal, WatchCorner, PlayCorner, CrossBlindly},
};
}   // namespace

std::span<const ChallengePlayer> ChallengePlayers() { return kChallengePlayers; }

// ---- somebody who counts

static bool ScoresBlindly(ChallengeBench& bench, const ChallengePlayer& player, int level, float after_s) {
    bench.Start(level);
    player.playBlindly(bench, after_s);
    return bench.AwaitOutcome() == attempts::kGoal;
}

/// He tries them all, the promising ones again, and then goes on with the best.
Rhythm BestRhythm(ChallengeBench& bench, const ChallengePlayer& player, int level) {
    // Waits of 0.2 to 2.1 s get 8 attempts each, the best five 40, the best one 200. Each round
    // replaces the share of the one before, so the result rests on the last 200 alone and not on
    // the luck that got it chosen.
    constexpr struct {
        size_t rhythms;
        int attempts;
    } kRounds[] = {{20, 8}, {5, 40}, {1, 200}};
    std::vector<Rhythm> rhythms;
    for (size_t i = 0; i < kRounds[0].rhythms; ++i) rhythms.push_back({0, 0.2f + 0.1f * float(i)});
    for (const auto& [number, attempts] : kRounds) {
        std::ranges::sort(rhythms, std::greater(), &Rhythm::goals);
        rhythms.resize(number);
        for (Rhythm& rhythm : rhythms) {
            int goals = 0;
            for (int i = 0; i < attempts; ++i) goals += ScoresBlindly(bench, player, level, rhythm.after_s);
            rhythm.goals = float(goals) / float(attempts);
        }
    }
    return rhythms.front();
}
