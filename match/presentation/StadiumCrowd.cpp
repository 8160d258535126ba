/*
 * Drives the murmur and the restlessness of the crowd, and the sounds of the ball striking post,
 * net or board. In each frame onUpdate turns the state of the match into a wanted excitement, lets
 * the kept value follow it, and mixes the talking and the shouting by it. The member present_
 * fades both in and out as a match comes and goes, and the routine after the final whistle reads
 * it to learn whether to go on. How many fans rise is a separate value, crowdMood.excitement, with
 * its own speeds. BallSounds works apart from all this, from contacts alone.
 */
#include "match/presentation/StadiumCrowd.hpp"

#include <algorithm>
#include <cmath>

#include "app/AudioManager_Script.hpp"
#include "engine/physics/physics.hpp"
#include "engine/render/lens.hpp"
#include "engine/sound/sound_field.hpp"
#include "engine/sound/variety.hpp"
#include "engine/ui/ui.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/GoalProps.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"
#include "modes/challenge/ChallengeSteps.hpp"
#include "modes/penalties/PenaltyRules.hpp"
#include "scenery/stadium/crowd_mood.hpp"
#include "scenery/stadium/goal.hpp"

static auto crowdExposed =
    Exposed<StadiumCrowd>("StadiumCrowd")
        .FIELD(talking)
        .FIELD(shouting)
        .text("talkingClip", soundField(&StadiumCrowd::talkingClip))
        .text("shoutingClip", soundField(&StadiumCrowd::shoutingClip))
        .text("grumble", soundField(&StadiumCrowd::grumble));
static auto ballSoundsExposed =
    Exposed<BallSounds>("BallSounds")
        .text("post", soundField(&BallSounds::post))
        .text("net", soundField(&BallSounds::net))
        .text("board", soundField(&BallSounds::board));

/// -1 left to 1 right: where it is seen. As the picture follows the ball, most is seen in its middle; there it counts
/// how far to its left or right that lies on the pitch.
static float PlaceInPicture(Vec3 place) {
    constexpr float kFar_m = 40;
    const Lens* lens = Lens::filming();
    const Vec3 seen = lens ? lens->toScreen(place) : Vec3{};
    // Behind the camera a screen position means nothing, so the sound goes to the middle. Without
    // a lens z is 0 and takes the same way.
    if (seen.z <= 0) return 0;
    const float shown = std::clamp(2 * seen.x / Ui::size().x - 1, -1.0f, 1.0f);
    const float onPitch = std::clamp(dot(flat(place), lens->object().right()) / kFar_m, -1.0f, 1.0f);
    // The pitch's share shrinks as the place nears the edge, which keeps the sum within -1 and 1.
    // In mid-picture and 20 m to the right it gives 0.5; halfway to the right edge, with the same
    // 20 m, 0.5 + 0.5 * 0.5 = 0.75.
    return shown + onPitch * (1 - std::fabs(shown));
}

// Volume grows in proportion to speed: 13 m/s gives 0.5, and anything below 7.8 m/s stays at 0.3.
// The small random change of pitch keeps repeated hits from sounding alike.
SoundManner HeardFrom(Vec3 place, float speed_mps) {
    constexpr float kLoudest_mps = 26, kSoftest = 0.3f;
    SoundManner how;
    how.volume = std::clamp(speed_mps / kLoudest_mps, kSoftest, 1.0f);
    how.pitch = variety.real(0.97f, 1.03f);
    how.place = PlaceInPicture(place);
    return how;
}

// ---- the murmur -----------------------------------------------------------------------------------------------------

namespace {
// Levels of excitement, which onUpdate turns into decibels. That is why kHushed may lie below 0:
// it takes the talking down to -13.4 dB and the shouting to -53.9 dB.
constexpr float kCalm = 0.15f, kSinging = 0.35f, kTense = 0.5f, kHushed = -2.2f;
constexpr float kRoars = 0;                          // a roar of its own lies over it
// The rise is a steady rate, while settling covers a share of the remaining way.
constexpr float kRises = 0.45f, kSettles_s = 2.2f;   // a second; within
constexpr float kComes_s = 1.2f;
constexpr float kRoomForSpeech_dB = -6, kMakesRoom_dBs = 4;

// From decibels to a factor: 0 gives 1, -6 about 0.5 and -20 gives 0.1.
float Gain(float dB) { return std::pow(10.0f, dB / 20); }

/// It is about to cross the goal line near the goal.
bool IsShotFlying(const Sphere& ball) {
    constexpr float kFast_mps = 13, kNearGoal_m = 9, kWithin_s = 1.8f;
    const Vec3 at = ball.position(), way = ball.rgBody->velocity();
    // The least speed along z also keeps the division below away from zero.
    if (ball.owner || std::fabs(way.z) < kFast_mps) return false;
    // The sign of the speed picks the goal it flies to, and a ball already past that line gets a
    // negative time. One 18 m short at 20 m/s is due in 0.9 s; drifting at 5 m/s it moves 4.5 m
    // sideways by then. Height plays no part.
    const float due_s = (std::copysign(kGoalLine_z, way.z) - at.z) / way.z;
    return due_s > 0 && due_s < kWithin_s && std::fabs(at.x + way.x * due_s) < kNearGoal_m;
}

/// Somebody is about to take it: the user aims, or the computer's man counts his last seconds.
bool IsPenaltyNear(const InGameState_Script& match) {
    constexpr float kHushed_s = 3;
    if (match.state != InGameState::PINALTI || match.pinaltiGlobalStep != penalty::kRunUp) return false;
    return match.pinaltiStarted || match.pinaltiGameControl->active() ||
           (match.pinaltyLawanReady && match.pinaltiCounterTime < kHushed_s);
}

float ExcitementAtPenalties(const InGameState_Script& match, bool sing) {
    if (IsPenaltyNear(match)) return kHushed;
    if (IsShotFlying(*match.sphere)) return 1;
    return sing ? kSinging : kTense;
}

/// There the ball always lies near a goal: only its flight counts.
float ExcitementOf(const InGameExtended& challenge) {
    if (!challenge.challengeOnExecution) return kCalm;
    // As soon as a result is set the flight no longer counts, and the level falls back to kTense.
    const bool flies = challenge.challengeGlobalStep == attempts::kReaction && challenge.challengeResultDone == 0;
    return flies ? 1 : kTense;
}

/// 0 round the half-way line, 0.85 in front of either goal.
float ExcitementAt(float z) { return std::clamp((std::fabs(z) - 6) / 42, 0.0f, 1.0f) * 0.85f; }

/// Who sings follows the ball less.
float ExcitementInPlay(const MatchPitch& match, bool sing) {
    const InGameExtended& moment = *match.inGameExtended;
    if (moment.isOnChallengeMoment() && !moment.challengeOnExecution) return kCalm;   // it has not begun
    if (IsShotFlying(*match.sphere)) return 1;
    const float byPlace = ExcitementAt(match.sphere->position().z);
    // At z = 27 the place gives 0.425; singing draws that six tenths of the way to 0.35, which
    // makes 0.38.
    return sing ? std::lerp(byPlace, kSinging, 0.6f) : byPlace;
}
}   // namespace

// Gives only the wanted level; onUpdate approaches it. It uses match.sphere untested, so it may be
// called only after onUpdate's check.
float StadiumCrowd::Excitement(const InGameState_Script& match, const AudioManager_Script& audio) const {
    // After a goal they begin when the roar is over.
    const bool sing = audio.audioSourceYel2->playing() || audio.audioSourceIntro->playing();
    switch (match.state) {
    case InGameState::PLAYING:        return ExcitementInPlay(match, sing);
    case InGameState::CHALLENGE:      return ExcitementOf(*match.inGameExtended);
    case InGameState::GOAL:           return sing ? kTense : kRoars;
    case InGameState::PINALTI:        return ExcitementAtPenalties(match, sing);
    case InGameState::CORNER_WAITING:
    case InGameState::CORNER_CHASING: return 0.7f;
    default:                          return sing ? kTense : kCalm;
    }
}

namespace {
/// How many stand up and jump: all after a goal of theirs, a few at a chance.
float Restlessness(const InGameState_Script& match) {
    constexpr float kSitting = 0.12f, kAtShot = 0.35f, kGuests = 0.3f, kInBreak = 0.3f;   // the guests' fans alone
    switch (match.state) {
    case InGameState::GOAL:             return match.startedByOponentKegolan ? 1 : kGuests;
    case InGameState::PODIUM_SELEBRASI: return 1;
    case InGameState::PLAYING:
    case InGameState::PINALTI:          return IsShotFlying(*match.sphere) ? kAtShot : kSitting;
    case InGameState::ISTIRAHAT_BABAK:  return kInBreak;
    default:                            return kSitting;
    }
}
}   // namespace

// Goes by Clock::delta, while the murmur goes by real time. From 0.12 to 1 takes 0.55 s, the way
// back over 7 s. Without a match it returns to the default of CrowdMood.
void StadiumCrowd::RiseWithPlay(const InGameState_Script* match) {
    constexpr float kUp = 1.6f, kDown = 0.12f;   // a second
    const float wanted = match && match->sphere ? Restlessness(*match) : CrowdMood{}.excitement;
    float& now = crowdMood.excitement;
    now = towards(now, wanted, (wanted > now ? kUp : kDown) * Clock::delta);
}

void StadiumCrowd::onStart() {
    for (const auto& clip : {talkingClip, shoutingClip, grumble}) prepare(clip);
}

void StadiumCrowd::onUpdate() {
    const auto* match = InGameState_Script::instance.get();
    auto* audio = AudioManager_Script::instance.get();
    const float dt_s = Clock::realDelta;
    RiseWithPlay(match);
    // Sound switched off counts as being away, so the murmur fades out as it does on leaving a
    // match.
    const bool there = match && match->OnGameMode && match->sphere && audio && audio->enableSound;
    if (audio && audio->audioSourceIntro && audio->audioSourceYel2)
        for (const auto& songs : {audio->audioSourceIntro, audio->audioSourceYel2}) songs->fromStands(there);
    // Roars last longer than the way from a match to the menus.
    if (audio && ((!there && present_ >= 1) || (there && IsPenaltyNear(*match)))) audio->HushStands();
    // Must follow the test above: after leaving, present_ is still 1 there for one frame only, so
    // the stands are hushed once for that departure and not throughout the fade.
    present_ = towards(present_, there ? 1 : 0, dt_s / kComes_s);
    // Once faded out, both sources are stopped. They start and stop together, so asking the
    // talking one is enough.
    if (present_ <= 0) {
        if (!talking->playing()) return;
        talking->stop(), shouting->stop();
        return;
    }
    if (!talking->playing()) {
        talking->volume(0), shouting->volume(0);   // else they burst in as loud as they lie in their files
        talking->clip(talkingClip), shouting->clip(shoutingClip);
        talking->play(), shouting->play();
    }
    if (there) {
        const float wanted = Excitement(*match, *audio);
        // From 0.15 to 1 takes about 1.9 s, and the minimum keeps it from overshooting. Downwards
        // it slows as it nears the goal: from 1 towards 0.15, a step of 0.1 s leads to 0.96.
        excitement_ = wanted > excitement_ ? std::min(wanted, excitement_ + kRises * dt_s)
                                           : excitement_ + (wanted - excitement_) * dt_s / kSettles_s;
        GrumbleAtBackPasses(*match, *audio);
        // The exchange reports a change of half in one frame only; testing the value alone would
        // start a new routine in every frame.
        const bool halfEnds = std::exchange(halfSeen_, match->bFirstHalf) != match->bFirstHalf;
        if (halfEnds && match->bFirstHalf == 2) start(AnswerFinalWhistle(match->score_kita - match->score_lawan));
        const bool somebodySpeaks = !audio->audioSourceKomentator->sounding().empty();
        // The 6 dB are given up, and won back, within 1.5 s, so the murmur does not jump at each
        // sentence.
        room_dB_ = towards(room_dB_, somebodySpeaks ? kRoomForSpeech_dB : 0, kMakesRoom_dBs * dt_s);
    }
    // The clips have -18 LUFS. Together that makes -24 in midfield and -18 at the goals.
    talking->volume(present_ * Gain(-5.7f + 3.5f * excitement_ + room_dB_));
    // Shouting spans 16 dB where talking spans 3.5. At excitement 0 it lies 13 dB below the
    // talking, at 1 only half a decibel.
    shouting->volume(present_ * Gain(-18.7f + 16 * excitement_ + room_dB_));
}

// Adds up how far a pass of ours travels back, frame by frame, and grumbles once that reaches 13
// m, at most every 25 s.
void StadiumCrowd::GrumbleAtBackPasses(const InGameState_Script& match, const AudioManager_Script& audio) {
    constexpr float kTooFarBack_m = 13, kRests_s = 25;
    const Sphere& ball = *match.sphere;
    // Positive when z has fallen, for our side attacks towards rising z. The old place is replaced
    // on every call, before any early return, so the difference covers the time since the last
    // call only.
    const float back_m = std::exchange(ballWas_z_, ball.position().z) - ball.position().z;
    const auto* passer = ball.kickerOrShooter.get();
    const bool ourPass = match.state == InGameState::PLAYING && ball.isOnPassed && passer && passer->isPlayerKita &&
                         !passer->isAfterKickOffer_ColliderTrick;   // a kick-off goes back
    // Any frame without backward travel clears the sum: 8 m back, a moment forward and 8 m back
    // again do not make 16.
    passedBack_m_ = ourPass && back_m > 0 ? passedBack_m_ + back_m : 0;
    if (passedBack_m_ < kTooFarBack_m || Clock::real < nextGrumble_s_) return;
    nextGrumble_s_ = Clock::real + kRests_s;
    audio.PlayNow(grumble, {.volume = 0.7f, .pitch = variety.real(0.95f, 1.05f)});
}

// Takes our goals minus theirs. A win hands over to the victory cheer, a defeat brings a groan and
// then thin applause, and a draw goes straight to the applause.
Routine StadiumCrowd::AnswerFinalWhistle(int ahead) {
    constexpr float kWhistle_s = 1, kGroan_s = 1.7f, kThin = 0.4f;
    const auto& match = *InGameState_Script::instance;
    const bool decidedByPenalties = match.pinaltiSkorKita != match.pinaltiSkorLawan;
    if (decidedByPenalties || match.state == InGameState::PODIUM_SELEBRASI) co_return;   // they have cheered already
    co_await RealSeconds(kWhistle_s);
    auto& audio = *AudioManager_Script::instance;
    // Asked again after the wait, since the match may have been left meanwhile. Any fade that has
    // begun lowers present_ below 1, also one from switching the sound off.
    if (present_ < 1) co_return;   // he has left
    if (ahead > 0) co_return audio.PlayStadionGolKemenangan_Asynced();
    if (ahead < 0) {
        audio.PlayAudioGagalOwhPenonton();
        co_await RealSeconds(kGroan_s);
    }
    // The groan's wait is another chance to leave, so presence is tested once more.
    if (present_ >= 1 && audio.enableSound) audio.PlayNow(audio.audioCommonApplause, {.volume = kThin});
}

// ---- what the ball meets --------------------------------------------------------------------------------------------

void BallSounds::onStart() {
    for (const auto& clip : {post, net, board}) prepare(clip);
}

/// None for men and grass.
static SoundPtr SoundOf(const BallSounds& sounds, Object& hit) {
    if (hit.get<GawangCollider_Script>()) return sounds.post;
    if (hit.get<GoalNet>()) return sounds.net;
    // Boards are known only by the start of their object's name; renamed, they would fall silent.
    return hit.name().starts_with("papan") ? sounds.board : nullptr;
}

// Contacts that are too slow, too soon after the last sound, or made while sound is off are
// dropped before the clip is looked up.
void BallSounds::onContactBegin(Object& other, Vec3 point, Vec3 relativeVelocity) {
    constexpr float kHeard_mps = 3, kRests_s = 0.25f;
    const float speed_mps = length(relativeVelocity);
    const auto* audio = AudioManager_Script::instance.get();
    if (speed_mps < kHeard_mps || Clock::real - last_s_ < kRests_s || !audio || !audio->enableSound) return;
    const SoundPtr clip = SoundOf(*this, other);
    if (!clip) return;
    // Set only when something will sound, so a bounce on the grass does not silence the post
    // struck right after it.
    last_s_ = Clock::real;
    audio->PlayNow(clip, HeardFrom(point, speed_mps));
}
