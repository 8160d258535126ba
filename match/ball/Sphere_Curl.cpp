#include <algorithm>
#include <cmath>

#include "core/GlobalClass.hpp"
#include "engine/device/machine.hpp"
#include "match/ball/BallFlight.hpp"
#include "match/ball/GoalKeeper_Script.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "modes/ChallengeLevel_Script.hpp"
#include "modes/InGameExtended.hpp"

static auto curlExposed =
    Exposed<Sphere>("Sphere")
        .FIELD(isOnSimulasiBanana)
        .FIELD(isOnSimulasiBanana_SudutBelok_v1)
        .FIELD(isOnSimulasiBanana_bananaArahBawah_v2)
        .FIELD(isOnSimulasiBanana_PowerEndMax_Samping)
        .FIELD(isOnSimulasiBanana_PowerEndMax_Depan);

namespace {
constexpr float kCurlForce_N = 60;   // for each unit of the push

struct LiftStep {
    float limit, lift;
};
/// The nearer to the goal, the flatter: the first row whose depth the ball is beyond.
constexpr LiftStep kLiftByDepth[] = {{44, 0.17f}, {38, 0.24f}, {34, 0.32f}, {25, 0.40f}};
constexpr float kLiftFromAfar = 0.50f, kLiftFromTheWing = 0.55f, kWing_m = 18;
/// The second tuning: the first row whose limit lies above the length of the shot.
constexpr std::pair<SquaredDistance, float> kLiftByLength[] = {
    {10_m, -0.5f}, {15_m, -0.3f}, {20_m, -0.25f}, {25_m, -0.2f}, {30_m, 0.2f}, {35_m, 0.5f}};

float LiftFromPlace(Vec3 place) {
    if (std::abs(place.x) > kWing_m) return kLiftFromTheWing;
    for (const auto [depth, lift] : kLiftByDepth)
        if (std::abs(place.z) > depth) return lift;
    return kLiftFromAfar;
}

float LiftFromLength(SquaredDistance length) {
    for (const auto [limit, lift] : kLiftByLength)
        if (length < limit) return lift;
    return 1;
}

float LiftOfShot(const Sphere& ball, SquaredDistance length) {
    if (ball.isOnSimulasiBanana) return LiftFromLength(length) * ball.isOnSimulasiBanana_bananaArahBawah_v2;
    const float power = ball.inGame->skalaShoot * ball.inGame->power_banana_end;
    return LiftFromPlace(ball.position()) + (power < 2 ? (power - 1.2f) * 0.4f : 0);
}

/// The push comes once a frame, so a machine with fewer frames needs a stronger one.
float WeakMachineFactor(const InGameState_Script& match) {
    const float fps = match.GetFpsRecent();
    const int memory_mb = Machine::memory_MB();
    if (fps < 15 || memory_mb <= 1500) return 2.5f;
    if (fps < 20 || memory_mb <= 2000) return 2;
    return fps < 25 || memory_mb <= 2600 ? 1.5f : 1;
}

float ScaledLift(float lift, float factor) {
    if (factor == 1) return lift;
    return factor > 2 ? std::clamp(std::abs(lift * factor), 0.6f, 3.0f) : std::abs(lift * factor);
}

void AgeCurledShot(const Sphere& ball, float dt_s) {
    InGameState_Script& match = *ball.inGame;
    if (!match.isOnKickBanana) return;
    match.isShootBananaDuration += dt_s;
    if (match.isShootBananaDuration > 2 && ball.position().y < 1 && ball.kecepatanBola <= 0.5f)
        match.isOnKickBanana = false;
}

/// Once the ball has climbed, the lift turns into a dip.
void FadeLift(Sphere& ball, float dt_s) {
    const InGameState_Script& match = *ball.inGame;
    const Vec3 here = ball.position();
    const bool climbed = here.y >= match.banana_max_height_v4 && ball.distanceCurrent_Safe > ball.distanceToBelok;
    if (climbed || std::abs(here.z) > 50) {
        ball.isTimeToKurangiBanana = true;
        if (ball.sentuhMaxHeightOnPos == Vec3{}) ball.sentuhMaxHeightOnPos = here;
    }
    if (!ball.isTimeToKurangiBanana) return;
    const float dip = match.banana_min_arah_bawah_decrease_v2;
    ball.banana_arah_bawah = mix(ball.banana_arah_bawah, dip, here.y < 2.6f ? dt_s / 2 : dt_s);
    if (ball.banana_arah_bawah <= dip || here.y < 2.5f) ball.isTimeToKurangiBanana = false;
}

bool IsInTheBend(const Sphere& ball, float height_m, SquaredDistance way) {
    const bool rolls = height_m < 0.6f && way > 5_m;
    return !rolls && way > ball.distanceToBelok && way < ball.distanceToBelokMax && !ball.isSudahKepegangOrang;
}

void PushRoundTheBend(Sphere& ball, bool keeperChallenge) {
    const InGameState_Script& match = *ball.inGame;
    if (!IsInTheBend(ball, ball.position().y, ball.distanceCurrent_Safe)) return;
    if (ball.sentuhBelokanOnPos == Vec3{} && (match.isOnKickBanana || keeperChallenge))
        ball.sentuhBelokanOnPos = ball.position();
    const float forward = match.isOnKickBanana && ball.isKickBananaKita ? ball.sudutBelok : -ball.sudutBelok;
    ball.arahUpFromNegative = {-ball.sudutBelok, ball.banana_arah_bawah, forward};
    ball.arahDownFromNegative = {ball.sudutBelok, ball.banana_arah_bawah, forward};
    ball.arahEkspektasiLengkungVector =
        InGameExtended::instance->challengeBananaDirectionPredictUp
            ? ball.arahUpFromNegative
            : ball.arahDownFromNegative;
    ball.rgBody->pushFrame(ball.arahEkspektasiLengkungVector * kCurlForce_N);
}

void BrakeSpentCurl(Sphere& ball) {
    const bool skids = ball.position().y < 0.5f && ball.kecepatanBola > 15 && ball.distanceCurrent_Safe > 10_m;
    if (ball.isSudahKepegangOrang || skids)
        ball.rgBody->velocity(ball.rgBody->velocity() * std::pow(ball.inGame->banana_perlambatan_tanah, Clock::scale));
}

void Curl(Sphere& ball, float dt_s) {
    const InGameState_Script& match = *ball.inGame;
    InGameExtended& challenge = *InGameExtended::instance;
    const auto& level = challenge.challengePosisiFormasi;
    const bool keeperChallenge = level && level->tipeArahBola == 1;
    const bool executing = challenge.challengeOnExecution &&
                           (keeperChallenge || challenge.challengeGameId == GlobalClass::GAME_ID_CHALLENGE_BANANA);
    const bool attemptWaits = match.state == InGameState::CHALLENGE && !challenge.isOnChallengeMoment() &&
                              challenge.challengeReady && !challenge.challengeOnExecution;
    if (attemptWaits) {
        ball.bananaStartPos = ball.position();
        ball.isSudahKepegangOrang = false;
    }
    if (!match.isOnKickBanana && !executing) return;
    ball.distanceCurrent_Safe = squaredDistance(ball.bananaStartPos, ball.position());
    FadeLift(ball, dt_s);
    ball.HitungDistanceBelok(challenge.distanceBanana, keeperChallenge);
    PushRoundTheBend(ball, keeperChallenge);
    BrakeSpentCurl(ball);
}

/// Where a ball that leaves so comes to that depth, or dies. Near enough for aiming: the lift does not fade.
Vec3 FlightEnd(const Sphere& ball, Vec3 velocity, float depth_z, bool curls) {
    constexpr float kLongest_s = 3, kPushesPerSecond = 35, kPushLasts_s = 0.02f;
    const float side = InGameExtended::instance->challengeBananaDirectionPredictUp ? -ball.sudutBelok : ball.sudutBelok;
    const Vec3 push = Vec3{side, ball.banana_arah_bawah, std::copysign(ball.sudutBelok, depth_z)} *
                      (kCurlForce_N / BallBody::kMass * kPushLasts_s * kPushesPerSecond);
    BallFlight flight{ball.position(), velocity, ball.rgBody->drag()};
    for (float flown_s = 0; flown_s < kLongest_s && std::abs(flight.at.z) < std::abs(depth_z);
         flown_s += BallFlight::kStep_s) {
        const bool pushed = curls && IsInTheBend(ball, flight.at.y, squaredDistance(ball.bananaStartPos, flight.at));
        flight.Step(pushed ? Physics::kGravity + push : Physics::kGravity);
    }
    return flight.at;
}

void PushUp(Sphere& ball, float force_N) { ball.rgBody->pushFrame({0, force_N, 0}); }

void ApplyChallengeForces(Sphere& ball) {
    const InGameState_Script& match = *ball.inGame;
    const InGameExtended& challenge = *InGameExtended::instance;
    const int game = challenge.challengeGameId;
    const bool kickDips = (game == GlobalClass::GAME_ID_CHALLENGE_FREEKICK && challenge.challengeOnExecution) ||
                          (game == GlobalClass::GAME_ID_CHALLENGE_PINALTI && match.pinaltiStarted);
    if (kickDips) {
        if (ball.kecepatanBola > 15 && ball.position().y > 3) PushUp(ball, -20);
    } else if (match.state == InGameState::CHALLENGE && game == GlobalClass::GAME_ID_CHALLENGE_FREEKICK_KIPER &&
               (challenge.challengeOnExecution || GoalKeeper_Script::afterShoot)) {
        const bool near = std::abs(ball.position().z) > 38;
        PushUp(ball, near ? ball.freekick_kiper_bawah_dekat : ball.freekick_kiper_bawah_jauh);
    }
}
}   // namespace

void Sphere::SetStartBanana(Vec3 start, Vec3 target) {
    InGameExtended& extended = *InGameExtended::instance;
    isBananaStarted = true;
    isTimeToKurangiBanana = isSudahKepegangOrang = false;
    isKickBananaKita = target.z >= 0;
    bananaStartPos = start;
    sentuhBelokanOnPos = sentuhMaxHeightOnPos = {};
    extended.distanceBanana = squaredDistance(start, target);
    extended.PredictArahBolaLingkar(start, target, target.z < 0);

    const float weakness = WeakMachineFactor(*inGame);
    banana_arah_bawah = ScaledLift(LiftOfShot(*this, extended.distanceBanana), weakness);
    sudutBelok = inGame->banana_sudut_belok;
    if (isOnSimulasiBanana) sudutBelok = isOnSimulasiBanana_SudutBelok_v1 * (weakness >= 2 ? weakness : 1);
    if (inGame->isTraceBananaKick)
        logLine("SetStartBanana distanceBanana ", extended.distanceBanana.m2(), " | skalaShoot ", inGame->skalaShoot,
                " | power_banana_end ", inGame->power_banana_end, " | banana_arah_bawah ", banana_arah_bawah,
                " | sudutBelok ", sudutBelok);
}

bool Sphere::IsCurled() const { return inGame->isOnKickBanana && isBananaStarted; }

Vec3 Sphere::ComesTo(float depth_z, float seenOfCurl) const {
    const Vec3 velocity = rgBody->velocity(), straight = FlightEnd(*this, velocity, depth_z, false);
    if (!IsCurled()) return straight;
    return mix(straight, FlightEnd(*this, velocity, depth_z, true), seenOfCurl);
}

Vec3 Sphere::FitCurlTo(Vec3 inGoal, Vec3 outermost, float speed, float lift) {
    constexpr float kEarliestBend = 0.15f, kLatestBend = 0.9f, kUnderTheBar_m = 2.1f, kLiftStep = 0.4f;
    constexpr int kHalvings = 10;
    distanceToBelokMax = lastDistanceToCalculate = InGameExtended::instance->distanceBanana =
        squaredDistance(bananaStartPos, inGoal);

    const Vec3 straight = normalised(flat(inGoal - position())), wide = normalised(flat(outermost - position()));
    const float aside = outermost.x < inGoal.x ? -1 : 1;
    for (;; lift -= kLiftStep) {
        Vec3 velocity, end;
        float tooLittle = 0, tooMuch = 2;   // up to 1 the kick goes from straight to wide; then the bend begins later
        for (int halving = 0; halving < kHalvings; ++halving) {
            const float share = (tooLittle + tooMuch) / 2;
            const float bendsFrom = mix(kEarliestBend, kLatestBend, std::max(share - 1, 0.0f));
            distanceToBelok = distanceToBelokMax * bendsFrom;
            velocity = atHeight(normalised(mix(straight, wide, std::min(share, 1.0f))) * speed, lift);
            end = FlightEnd(*this, velocity, inGoal.z, true);
            ((end.x - inGoal.x) * aside > 0 ? tooMuch : tooLittle) = share;
        }
        if (end.y <= kUnderTheBar_m || lift <= kLiftStep) return velocity;
    }
}

void Sphere::HitungDistanceBelok(SquaredDistance way, bool keeperChallenge) {
    if (way < 3_m || way == lastDistanceToCalculate) return;
    lastDistanceToCalculate = way;
    float from = 0.2f, until = 0.85f;   // shares of the way
    if (keeperChallenge) from = inGame->test_kiper_banana_start, until = inGame->test_kiper_banana_end;
    if (inGame->isOnKickBanana) {
        const float later = way <= 35_m ? 0 : way <= 50_m ? 0.2f : 0.1f;
        from = inGame->banana_kick_start + later, until = inGame->banana_kick_end;
    }
    distanceToBelok = way * from;
    distanceToBelokMax = way * until;
}

void Sphere::BendFlight(float dt_s) {
    AgeCurledShot(*this, dt_s);
    const bool playing = inGame->state == InGameState::PLAYING, challenge = inGame->state == InGameState::CHALLENGE;
    if (!playing && !challenge) return;
    if (challenge || IsCurled()) {
        Curl(*this, dt_s);
        ApplyChallengeForces(*this);
    }
    if (playing && GoalKeeper_Script::afterShoot && owner_script_prev_tag == tags::kPlayerLawan &&
        !inGame->isOnKickBanana)
        PushUp(*this, shoot_lawan_bawah_naik);
    if (inGame->isOnAssistShoot) PushUp(*this, inGame->isOnAssistShootArahBawah);
}
