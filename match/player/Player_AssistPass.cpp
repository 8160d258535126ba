// The passer of an assist: whether he runs first, where the ball must arrive, and the kick.
#include "app/AudioManager_Script.hpp"
#include "match/control/PerformanceClass.hpp"
#include "match/engine/MatchEvents.hpp"
#include "match/player/AssistMeeting.hpp"
#include "match/player/KickParts.hpp"
#include "match/player/PassFlight.hpp"
#include "match/presentation/Camera_Script.hpp"
#include "modes/ChallengeLevel_Script.hpp"
#include "modes/InGameExtended.hpp"

using namespace kicks;
using Kind = MatchAssistKinds;

// Used both for the estimate in startPrePass, which picks the clip, and for the kick itself, so
// that the swing suits the pace of the ball.
constexpr float kAssistPacePerMetre = 1.25f, kSlowestAssist = 5;

// ---- the role

int Player_Script::CariJumlahLawanDiSekitar(float perimeter) const {
    // Counts within a square, not a circle: with a perimeter of 5, an opponent 5 m off on both
    // axes counts although he is about 7 m away.
    return int(std::ranges::count_if(OtherTeam(*this), [&](const Ref<Player_Script>& other) {
        const Vec3 gap = other->position() - position();
        return std::abs(gap.x) <= perimeter && std::abs(gap.z) <= perimeter;
    }));
}

/// The computer's man crosses at once from a wing when somebody is up front, and passes at once when he is free before
/// the goal.
static bool RunsBeforeAssist(Player_Script& man) {
    // The limits on z have a fixed sign, so this holds only for a side that attacks towards
    // negative z. StartAssistAsPengumpan asks it for the computer's men alone.
    const Vec3 at = man.position();
    const int around = man.CariJumlahLawanDiSekitar(5);
    const auto isUpFront = [](const Ref<Player_Script>& mate) { return mate->position().z <= -27; };
    // Free at x 10 and z -42 he passes at once; with one opponent around him he runs first.
    // Between 15 and 20 m from the middle line neither rule can apply, so he runs.
    const bool atOnce = std::abs(at.x) >= 20 ? std::ranges::any_of(OwnTeam(man), isUpFront)
                                             : around == 0 && std::abs(at.x) <= 15 && at.z <= -40;
    if (man.inGame->isTracePengumpanAssist)
        Trace(man, "!!!!!!! StartAssistAsPengumpan {0} | {1} -- > umpanMode_Lari {2} | jumlahLawanDiSekitar {3}",
              man.nama, at, !atOnce, around);
    return !atOnce;
}

// Makes him the passer and sets his steps, trials and time back to zero, so nothing of an earlier
// assist carries over into them.
void Player_Script::StartAssistAsPengumpan(Player_Script& receiver) {
    state = MOVE_AUTOMATIC;
    isOnAssistPengumpan = true;
    pengumpanStep = trialPengumpan = 0;
    timeOnAssistPengumpan = 0;
    isOnAssistPengumpan_AssistPenerima = receiver;
    inGame->passingKitaPreCheck = false;
    // The test stops at isPlayerKita, so the user's men never run first. The place to run to is
    // looked up only for a man who does run; for others the old one stays and means nothing.
    umpanMode_Lari = !isPlayerKita && RunsBeforeAssist(*this);
    if (umpanMode_Lari) umpanMode_LariLokasi = CariLokasiAman();
    if (inGame->isTracePengumpanAssist)
        Trace(
            *this,
            "StartAssistAsPengumpan nama {0} | target {1} | posisi {2} | umpanMode_Lari {3} - umpanMode_LariLokasi {4}",
            nama, receiver.nama, position(), umpanMode_Lari, umpanMode_LariLokasi);
}

// The receiver and the running mode are left as they are; StartAssistAsPengumpan sets both again
// for the next assist.
void Player_Script::StopAssistPengumpan() {
    isOnAssistPengumpan = false;
    pengumpanStep = 0;
    inGame->passingKitaPreCheck = false;
}

// ---- where the ball must arrive

/// A point above the receiver: the higher it is, the less of the kick's pace goes along the grass.
static Vec3 AssistAim(Player_Script& man, const Player_Script& receiver) {
    constexpr float kLong_m = 30, kBeforeHead_m = 1.25f;
    Vec3 aim = receiver.position();
    // Sets the height of the captured aim and returns it. The distance is measured to the lower
    // point, so the choice does not depend on its own result: a header 20 m away is aimed at 6.05,
    // one 30 m away at 6.1.
    const auto raise = [&](const char* line, float near_m, float far_m) {
        const float way_m = distance(man.sphere->position(), atHeight(aim, near_m));
        aim.y = way_m >= kLong_m ? far_m : near_m;
        Trace(man, line, aim, way_m);
        return aim;
    };
    switch (man.inGame->assistMode) {
    case Kind::ASSIST_MODE_HEADING:
        // Moves the point 1.25 m from the receiver, to the side away from the goal he attacks.
        aim.z -= kBeforeHead_m * man.AttackSign();
        return raise("StartPrePass - Heading : targetNew {0} | distance {1}", 6.05f, 6.1f);
    case Kind::ASSIST_MODE_BICYCLE: return raise("StartPrePass - Bicycle : targetNew {0} | distance {1}", 5.85f, 5.9f);
    case Kind::ASSIST_MODE_VOLLEY:
        return raise("StartPrePass - VolleyKick : targetNew {0} | distance {1}", 4.4f, 4.85f);
    default: return atHeight(aim, man.isAssistStopAtas ? 4.85f : 4);
    }
}

// Fixes the target and the clip of the pass. It must run before startKickPass, which sends the
// ball to posisiPrePassResult without working out a target of its own.
void Player_Script::startPrePass(Vec3 defaultTarget) {
    constexpr float kGentlePace = 25;
    constexpr SquaredDistance kNeverHigh = 15_m;
    // Stays in force when there is no receiver, or when the user keeps goal.
    Vec3 target = defaultTarget;
    Player_Script* receiver = isOnAssistPengumpan_AssistPenerima.get();
    if (receiver && inGame->isTracePengumpanAssist)
        Trace(*this,
              "startPrePass nama {0} | posisi {1} | state {2} | penerimaMode_Lari {3} - penerimaMode_LariLokasi {4}",
              receiver->nama, receiver->position(), int(receiver->state), receiver->penerimaMode_Lari,
              receiver->penerimaMode_LariLokasi);
    if (receiver && !InGameExtended::instance->isOnChallengeKiper()) {
        // The draw passes for 51 to 99, so 49 times in 100, and only from 15 m on. AssistAim reads
        // the flag for its height, so it must be set before that call.
        isAssistStopAtas = chance.whole(0, 99) > 50 && squaredDistance(position(), receiver->position()) >= kNeverHigh;
        target = AssistAim(*this, *receiver);
        // The target was built on where the receiver stands, so he is turned to the passer and
        // halted there.
        receiver->LookAtCustomDirectly(position());
        receiver->StopPergerakan();
    }
    inGame->SetTargetAssistPosisi(target);
    inGame->objectTester->place(target);
    posisiPrePassResult = target;

    const float longest = float(PerformanceClass::instance->GetJarakTerjauhKick(power));
    // At 20 m the pace is 25, still the gentle clip; at 25 m it is 31.25 and takes the hard one,
    // if his power reaches that far.
    const float pace = std::clamp(kAssistPacePerMetre * distance(sphere->position(), target), kSlowestAssist, longest);
    isOnAssistPengumpanAnimasi =
        pace <= kGentlePace ? isOnAssistPengumpanAnimasi_Santuy : isOnAssistPengumpanAnimasi_Hard;
    Trace(*this, "startPrePass Finally {0} - targetNew {1} | posisiPrePassResult {2} | distanceBall {3}", nama, target,
          posisiPrePassResult, pace);
}

// ---- the kick

static float AssistPace(const Player_Script& man, bool atKeeper) {
    // Lets a pass go beyond what his power gives, for a corner by more. If 50 is wanted and his
    // power gives 40, a corner leaves at 50 and another pass at 45.
    const float reserve = man.isOnAssistKickCorner_AsPengumpan ? 15 : 5;
    const float longest = float(PerformanceClass::instance->GetJarakTerjauhKick(man.power)) + reserve;
    const float way_m = distance(man.sphere->position(), man.posisiPrePassResult);
    return std::clamp((atKeeper ? 1.17f : kAssistPacePerMetre) * way_m, kSlowestAssist, longest);
}

static float AssistLift(const Player_Script& man, float pace) {
    const int kind = man.inGame->assistMode;
    if (kind == Kind::ASSIST_MODE_HEADING) return chance.real(6.5f, 8);
    if (kind == Kind::ASSIST_MODE_BICYCLE) return chance.real(6.5f, 7.5f);
    // Headers and overhead kicks have returned by now, and a volley ignores the flag, so it raises
    // only the remaining kinds.
    if (kind != Kind::ASSIST_MODE_VOLLEY && man.isAssistStopAtas) return 7;
    return pace <= 20 ? 5.5f : pace <= 30 ? 6 : 7;
}

/// Later rules overrule earlier ones.
static Flight AssistFlight(const Player_Script& man, float pace) {
    constexpr float kLongCorner = 45, kLowBall = 4;
    const InGameExtended& challenges = *InGameExtended::instance;
    Flight flight{pace, AssistLift(man, pace)};
    // A gentle pass that is no pure assist stays low and is sped up: pace 20 leaves at 24. The
    // lift drawn above is dropped.
    if (!man.inGame->isAssistPure && man.isOnAssistPengumpanAnimasi == man.isOnAssistPengumpanAnimasi_Santuy)
        flight = {1.2f * pace, 2};
    if (challenges.isOnChallengeKiper())
        flight.lift = chance.real(
            challenges.challengePosisiFormasi->passYDistMin, challenges.challengePosisiFormasi->passYDistMax);
    if (!challenges.isOnChallenge() && !man.isPlayerKita && man.isOnTikiTaka_JumpHigh) flight.lift = LobLift(pace);
    // Stands after the rule for the high pass, so a long corner has lift 8 even if that rule
    // applied too.
    if (man.isOnAssistKickCorner_AsPengumpan && pace > kLongCorner) flight.lift = 8;
    const Player_Script* receiver = man.isOnAssistPengumpan_AssistPenerima.get();
    // Low balls, such as the gentle pass with lift 2, are left alone; only a lift above 4 is
    // fitted to the receiver.
    if (receiver && flight.lift > kLowBall && !challenges.isOnChallenge()) {
        // The share of the speed that goes along the grass, as Launch will split it. For a target
        // 20 m away and 5 m above the ball it is about 0.97.
        const float along = length(flat(normalised(man.posisiPrePassResult - man.sphere->position())));
        flight.lift = LiftToMeet(*receiver, flight.speed * along, flight.lift);
    }
    return flight;
}

static void TraceAssistKick(Player_Script& man, float pace, float lift) {
    const Vec3 target = man.posisiPrePassResult;
    const float facing_deg = yawOf(man.forward()), wanted_deg = yawOf(target - man.position()),
                off_deg = man.GetAngle(target);
    // Logged even when the trace of the passer is off, as the kick leaves more than 30 degrees
    // from where he faces.
    if (std::abs(off_deg) > 30)
        Trace(man, "startKickPass Check Sudut name {0} | rotation {1}  vs {2} | sudut {3} | targetNew {4}", man.nama,
              facing_deg, wanted_deg, off_deg, target);
    if (!man.inGame->isTracePengumpanAssist) return;
    Trace(man,
          "startKickPass Check Sudut FINALLY name {0} | rotation {1}  vs {2} | targetNew {3} | distanceBall {4} | "
          "passYDist {5}",
          man.nama, facing_deg, wanted_deg, target, pace, lift);
    Trace(man, "startKickPass :: passYDist {0} | inGame.assistMode {1}", lift, man.inGame->assistMode);
    Trace(man, "startKickPass yDist Before passYDist {0} | inGame.assistMode {1}", lift, man.inGame->assistMode);
    Trace(man, "startKickPass yDist Finally [passYDist][{0}]", lift);
}

// Sends the ball to the point that startPrePass stored. Pace and flight are worked out before
// Launch, because both measure from the ball where it lies.
void Player_Script::startKickPass() {
    const bool atKeeper =
        InGameExtended::instance->isOnChallengeKiper();   // the user keeps goal: this is the shot he faces
    inGame->SetLastTouched(&object());
    EnableCollider(false);
    sphere->setOwner_Pencegahan();
    inGame->objectTester->place(posisiPrePassResult);
    // Holds the pace in m/s, before AssistFlight may speed it up, not a length in metres.
    inGame->assistDistance = AssistPace(*this, atKeeper);
    const Flight flight = AssistFlight(*this, inGame->assistDistance);
    TraceAssistKick(*this, inGame->assistDistance, flight.lift);

    CatchUpWithTouch(*this);
    // The ball is released before it gets its velocity.
    sphere->Free();
    Launch(*this, posisiPrePassResult, flight.speed, flight.lift);
    sphere->KickAfterFlag();
    sphere->KickBola_SoundEffectMetaActivate(this, !atKeeper);
    inGame->SetSwitchControlEnable(false);
    AudioManager_Script::instance->PlayAudioKick_Asynced(
        atKeeper ? AudioManager_Script::KICK_TIPE_SHOOT : AudioManager_Script::KICK_TIPE_PASS);
    NoteMatchEvent(atKeeper ? MatchEvent::Shot : MatchEvent::Pass, object(), inGame->GetAssistName());
    if (atKeeper) InGameExtended::instance->isOnChallengeKiperShoot = true;
    Camera_Script::instance->SetPredictableFastMove(posisiPrePassResult);
    // Cleared last, since AssistPace and AssistFlight read it above. If it stayed set, his next
    // pass would get the larger reserve and the lift of a corner.
    isOnAssistKickCorner_AsPengumpan = false;
}
