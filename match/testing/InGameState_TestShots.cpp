// Balls on scripted ways, for tuning passes, shots and keepers.
#include <cmath>

#include "match/testing/TestSteps.hpp"

using namespace test_steps;

constexpr float kTestBallHeight = 0.2558f;

// Restarts the wait and moves to the next case. `last` still belongs to the round; after it the
// cases begin again at 0 and the height mode flips, so low and high rounds alternate.
static void TakeNextTestCase(DeveloperScenes& match, int last) {
    match.timeToRunTest = 0;
    if (++match.tipeTest <= last) return;
    match.tipeTest = 0;
    match.isHighMode = !match.isHighMode;
}

// Every 3 s a pass leaves the centre along z towards a marker that stands 5 m farther with each
// case. Case 3, for example, has the marker at 15 m, and its low pass goes 16.5 m/s ahead and 3
// m/s up.
void InGameState_Script::TestPassing() {
    constexpr float kBetween_s = 3, kLongerEachTime_m = 5;
    constexpr struct {
        Vec2 low, high;
    } kPasses[] = {// m/s ahead and upwards
                   {{0, 0}, {0, 4}},   {{8, 1}, {8, 5}},      {{16, 2}, {16, 6}}, {{16.5f, 3}, {16.5f, 7}},
                   {{22, 4}, {22, 8}}, {{27.5f, 5}, {25, 7}}, {{30, 6}, {30, 8}}, {{31.5f, 7}, {31.5f, 8}}};
    constexpr int kCases = std::size(kPasses);
    timeToRunTest += Clock::delta;
    if (timeToRunTest <= kBetween_s) return;
    tipeTest %= kCases;   // the shots count further
    objectTester->place({0, kTestBallHeight, kLongerEachTime_m * float(tipeTest)});
    LayBall(*sphere, {0, kTestBallHeight, 0});
    const Vec2 speed = isHighMode ? kPasses[tipeTest].high : kPasses[tipeTest].low;
    // The table holds ahead first and upwards second, so its y becomes the height and its x
    // becomes z.
    sphere->rgBody->velocity({0, speed.y, speed.x});
    TakeNextTestCase(*this, kCases - 1);
}

/// Marks the present case's aim in the plane `z`, and gives the way there.
static Vec3 AimTestShot(Match& match, float middle_x, float z) {
    // Cases can run one past the last offset, so the index is wrapped. A low round aims 1 m high,
    // a high round 3 m.
    const Vec3 aim{
        middle_x + match.xRandom[size_t(match.tipeTest) % match.xRandom.size()], match.isHighMode ? 3.f : 1.f, z};
    match.goalTargetLawan = match.goalTarget = aim;
    match.sasaranShootingKita->place(aim);
    // Starts from where the ball is now, so the callers lay the ball before they aim.
    return aim - match.sphere->position();
}

// With level 5 the power lies between 7 and 37, whatever the distance asks for.
static float TestShotPower(const MatchFlow& match, float wanted) {
    return std::clamp(wanted, 7.f, float(match.currentLevel) + 32);
}

// Shoots every 4 s at the keeper's goal; `direct` equal to 1 shoots at once without waiting. The
// keeper, the ball and the aim are set anew for each shot, so earlier ones leave no trace in the
// scene.
void InGameState_Script::TestShooting(int direct) {
    constexpr float kBetween_s = 4, kFrom_m = 20;
    timeToRunTest += Clock::delta;
    if (timeToRunTest <= kBetween_s && direct != 1) return;
    // Varies the speed of the keeper's jump with the case, so that shots and jump speeds are tried
    // in changing pairs.
    keeper_script->animator->set("speed_jumpdown", xSpeed[size_t(tipeTest) % xSpeed.size()]);
    const Vec3 goal = keeper_script->initial_Position;
    keeper->place(goal);
    LayBall(*sphere, goal + Vec3{0, 0, kFrom_m});
    // Comes after both are placed, as the direction depends on their new positions.
    LookAtCustom(*keeper, sphere->position());
    const Vec3 way = AimTestShot(*this, 0, goal.z), along = normalised(way);
    const float power = TestShotPower(*this, length(way));
    // The speed along z follows the band of the power, with 3 to 8 added by chance: a power of 25
    // gives 32 and so 35 to 40, which is then scaled by the share of the way that runs along z.
    const float ahead = chance.real(3, 8) + (power < 20 ? 30.f : power > 20 && power < 40 ? 32.f : 35.f);
    // Takes the marks of the last shot out of the list before destroying them, so the list is
    // already empty and holds no destroyed objects.
    for (const auto& mark : std::exchange(listPrediksi, {})) destroy(mark);
    ShootAtKeeper(*this, {along.x * power, isHighMode ? 7 : 2.2f, along.z * ahead});
    // The size itself is the last case, one more than there are offsets: with 4 offsets the cases
    // are 0 to 4, and case 4 uses offset 0 again.
    TakeNextTestCase(*this, int(xRandom.size()));
}

// ---- a cross and its header

namespace {
enum CrossStep { kCrossSetUp, kCrossFlies, kCrossDone };
constexpr std::string_view kTestHeader = "mx_header";
constexpr float kTestGoal_z = -53;

void SendTestCross(Match& match, Player_Script& header) {
    Object& crosser = *match.oponents[9];
    crosser.place({-19.8f, crosser.position().y, -35.2f});
    header.object().place({2.1f, crosser.position().y, -33.2f});
    header.animator->set("speed_header", 1.8f);
    Match::LookAtCustom(header.object(), match.keeper->position());
    // The rest clip is also a signal: AwaitTestCross starts the leap just while this clip is
    // current.
    PlayClip(header, "rest");
    LayBall(*match.sphere, atHeight(crosser.position() + Vec3{0.1f, 0, 0}, kTestBallHeight));
    Match::LookAtCustom(crosser, match.sphere->position());
    // The men stand about 22 m apart, which gives a level speed of about 26.4 and a lift of a
    // third of it, 8.8.
    const float speed = 1.2f * distance(crosser.position(), header.position());
    match.sphere->rgBody->velocity(
        atHeight(normalised(flat(header.position() - match.sphere->position())) * speed, speed / 3));
    // The prediction reads the ball's velocity, so it has to follow the line that sets it.
    match.prediksiPosisiBolaAtas = Match::GetVectorBasedOnY(match.sphere->object(), header.position()).y;
    match.TEST_STEP_KICK = kCrossFlies;
}

void HeadTestCross(Match& match) {
    // Sets the ball to one fixed height at its present place, so every header leaves from the same
    // height however the cross came in. The aim below is measured from there.
    LayBall(*match.sphere, atHeight(match.sphere->position(), 2.2588f));
    const Vec3 way = AimTestShot(match, match.gawangLawanPosisi.x, kTestGoal_z), along = normalised(flat(way));
    match.sphere->rgBody->velocity({along.x * TestShotPower(match, 1.1f * length(way)), match.isHighMode ? 7.f : 4.f,
                                    along.z * (25 + chance.real(3, 8))});
    TakeNextTestCase(match, int(match.xRandom.size()));
    match.TEST_STEP_KICK = kCrossDone;
}

// Runs while the cross is in the air. Until the ball is within 4 m the man just turns to it; then
// he leaps once, and he heads if the ball comes within 0.5 m and below 3 m before his clip ends.
void AwaitTestCross(Match& match, Player_Script& header) {
    constexpr float kLeapsWithin_m = 4, kHeadsWithin_m = 0.5f, kHeadsBelow_m = 3;
    const Vec3 ball = match.sphere->position(), gap = ball - header.position();
    // The larger of the two level gaps, so the limits describe a square around him; height is
    // tested separately.
    const float aside_m = std::max(std::fabs(gap.x), std::fabs(gap.z));
    if (aside_m >= kLeapsWithin_m) return Match::LookAtCustom(header.object(), ball);
    if (header.animator->current("rest")) {
        PlayClip(header, kTestHeader);
        // The other keeper is moved to the plane of the aimed goal, with the x and height of his
        // initial position.
        const Vec3 home = match.goalKeeperLawan->get<GoalKeeper_Script>()->initial_Position;
        match.goalKeeperLawan->place({home.x, home.y, kTestGoal_z});
    }
    if (!header.animator->playing(kTestHeader)) {
        // The clip ended without a header. The wait starts anew, but the case does not advance, so
        // the next cross tries the same aim again.
        match.TEST_STEP_KICK = kCrossDone;
        match.timeToRunTest = 0;
    } else if (aside_m < kHeadsWithin_m && ball.y < kHeadsBelow_m) {
        HeadTestCross(match);
    }
}
}   // namespace

// Repeats the cycle of cross, header and pause. TEST_STEP_KICK says which stage is due, and the
// next cross is set up once 5 s have gone by since the header or the miss.
void InGameState_Script::TestShootingScissorKick() {
    constexpr float kBetween_s = 5, kWatchdog_s = 12;
    Player_Script& header = *oponentsScript[8];
    LookAtCustom(header.object(), keeper->position());
    timeToRunTest += Clock::delta;
    if (TEST_STEP_KICK == kCrossSetUp) SendTestCross(*this, header);
    else if (TEST_STEP_KICK == kCrossFlies) AwaitTestCross(*this, header);
    else if (timeToRunTest >= kBetween_s) TEST_STEP_KICK = kCrossSetUp;
    // This second clock runs through all stages and starts the cycle over every 12 s. Without it,
    // a cross that does not come within 4 m of the man would leave the test waiting for good.
    timeToReplyTest += Clock::delta;
    if (timeToReplyTest < kWatchdog_s) return;
    TEST_STEP_KICK = kCrossSetUp;
    timeToReplyTest = 0;
}

Vec3 InGameState_Script::GetVectorBasedOnY(Object& ball, Vec3 target) {
    constexpr float kStep_s = 0.01f, kNear_m = 0.3f;
    constexpr int kMostSteps = 100;
    const Vec3 step = ball.get<BallBody>()->velocity() * kStep_s;
    Vec3 place = ball.position();
    for (int i = 0; i <= kMostSteps; ++i) {
        place += step;
        if (std::fabs(place.z - target.z) <= kNear_m || std::fabs(place.x - target.x) <= kNear_m) return place;
    }
    return {};
}
