// The state SHOOTING: aiming during the wind-up, and the kick with each team's own pace, height and curl.
#include "app/AudioManager_Script.hpp"
#include "commentary/ClassKomentar.hpp"
#include "match/control/PerformanceClass.hpp"
#include "match/engine/MatchEvents.hpp"
#include "match/player/KickParts.hpp"
#include "match/player/LastPass.hpp"
#include "match/player/PassFlight.hpp"
#include "match/presentation/Camera_Script.hpp"

namespace kicks {
namespace {

// Carries a shot from wind-up to kick. While the clip is before its strike point, Case_Shooting
// calls AimShot to renew goalTarget; past that point KickShot frees the ball and hands over to
// PlayUserShot or PlayComputerShot. Both work out a pace from the distance to the aim and a
// Flight, whose speed multiplies that pace, and pass the result to Launch. BringCurlHome must
// follow Launch, because it reads the velocity the ball was given and may redirect it. The charge
// skalaShoot, the power_banana values and the flag isOnKickBanana are kept in the match and shared
// by both sides.
constexpr float kShotOver = 0.9f;   // share of the clip
constexpr int kShotReplays = 2;
constexpr float kShotHeight_m = 0.7f;   // the ball leaves from there
constexpr float kShotPacePerMetre = 1.3f;
// The user attacks towards positive z and the computer towards negative z, so the two announcers
// test this with opposite signs.
constexpr float kDangerZone_z = 35;

// Each call copies the aim afresh from the match or the drag, so the computer's random extra depth
// does not add up over the frames of the wind-up. The last call before the strike decides.
void AimShot(Player_Script& man) {
    InGameState_Script& match = *man.inGame;
    if (man.isPlayerKita)
        man.goalTarget = man.listDraggingLocal.empty() ? match.goalTargetKita : man.listDraggingLocal.back();
    else {
        man.goalTarget = match.goalTargetLawan;
        const Vec3 at = man.position();
        if (at.z <= -40 && std::abs(at.x) <= 6)
            man.goalTarget.z -= chance.real(3.1f, 6);   // from close by: through the net
    }
    match.sasaranShootingKita->place(man.goalTarget);
    man.LookAtCustom(man.goalTarget);
    man.EnableCollider(false);
}

/// `rise`: metres to the far goal for each m/s upwards, where no height is set.
Flight CurledFlight(const Player_Script& man, float rise) {
    const InGameState_Script& match = *man.inGame;
    // A set height wins; zero means none. Otherwise the lift grows with distance: with a rise of
    // 4.5, a goal 27 m away gives 6 m/s.
    const float lift = match.passYDist_Banana_v2 != 0 ? match.passYDist_Banana_v2
                                                      : distance(man.position(), match.gawangLawanPosisi) / rise;
    // The charge takes its share of the end power but not less than the start power: start 1, end
    // 2 and charge 0.3 give 0.6, raised to 1. The outer min lets the end power win should it lie
    // below the start, a case std::clamp does not allow.
    return {
        std::min(std::max(match.power_banana_end * match.skalaShoot, match.power_banana_start), match.power_banana_end),
        lift};
}

// ---- the computer's. In a Flight of this file, `speed` is still a factor on the pace.

void AnnounceComputerShot(const Player_Script& man) {
    auto& audio = *AudioManager_Script::instance;
    ClassKomentar::Phrases warning;
    if (man.sphere->position().z < -kDangerZone_z)
        warning = ClassKomentar::getInstance().PushKomentarTarselBerbahaya(true);
    // The list is empty outside the danger zone, and also when the commentator returns no phrase;
    // the plain kick sound covers both.
    if (warning.empty()) audio.PlayAudioKickTolvash(man.tag);
    else audio.PlayMix(warning);
}

/// Once it has fallen behind, the computer keeps its shots lower.
float ComputerShotLift(float pace, int level) {
    // Clamping after the draw makes the bounds frequent results. With scale 15 and bounds 1.5 and
    // 5, a draw below 0.1 gives 1.5 and one above a third gives 5.
    const auto drawn = [](float scale, float lowest, float highest) {
        return std::clamp(scale * chance.real(0, 1), lowest, highest);
    };
    if (pace <= 10) return level == 0 ? drawn(15, 1.5f, 5) : drawn(5, 1.2f, 4);
    if (pace <= 20) return level == 0 ? drawn(15, 2, 7) : drawn(5, 1.8f, 5.5f);
    // Fast shots at level 0 have no chance in them: a pace of 27 lifts by 6.
    return level == 0 ? pace / 4.5f : drawn(5, 3.5f, 6.5f);
}

/// And hits them harder.
float ComputerShotPower(const Player_Script& man, float pace, int level) {
    using Tables = PerformanceClass;
    // Classic mode ignores the player's own power and uses 3 or 4 for the whole side.
    const int power = !Tables::classicoMode ? man.power : Tables::classicoLevel == 0 ? 3 : 4;
    // The bonus is added to the factor, so it grows with the pace: at level 2 a pace of 15 gains
    // 0.3 * 15 = 4.5. From a pace of 40 on there is none.
    const auto anger = [level](float first, float more) { return level >= 2 ? more : level == 1 ? first : 0; };
    if (pace <= 20) return AtLevel(Tables::arrPowerMultiplierDekat, power) + anger(0.2f, 0.3f);
    if (pace < 30) return AtLevel(Tables::arrPowerMultiplierSedang, power) + anger(0.1f, 0.2f);
    if (pace < 40) return AtLevel(Tables::arrPowerMultiplierJauh, power) + anger(0.1f, 0.2f);
    return AtLevel(Tables::arrPowerMultiplierJauhGledek, power);
}

/// Charge, power and bend of its curled shot, by where the ball lies. `far`: to the goal.
void TuneComputerCurl(const Player_Script& man, SquaredDistance far) {
    InGameState_Script& match = *man.inGame;
    const Vec3 ball = man.sphere->position();
    // The charge is stored in the match as well, because StartComputerCurl and CurledFlight read
    // it from there afterwards.
    const float charge = match.skalaShoot = chance.real(0.2f, man.distanceToGawangLawan < 15_m ? 0.55f : 0.75f);

    match.power_banana_end = CurlPower(std::abs(ball.x) > 20 && std::abs(ball.z) > 38, far);
    match.banana_sudut_belok = CurlAngle(ball.x, far, charge);
}

Flight StartComputerCurl(Player_Script& man) {
    constexpr float kInsideThePost_m = 2.6f;   // from the goal's middle
    InGameState_Script& match = *man.inGame;
    const auto far = std::clamp(man.distanceToGawangLawan, 5_m, 40_m);
    // Must come first: the width below needs the new charge, and CurledFlight needs the new end
    // power.
    TuneComputerCurl(man, far);

    const Vec3 at = man.position();
    // Central means no further aside than he is from the goal line, with 20 m as the limit. At x =
    // 12 and 10 m out he is not central, so the reach is 30.
    const bool central = std::abs(at.x) <= std::min(std::abs(at.z - man.GoalToAttack().z), 20.0f);
    const float reach_m = !central ? 30 : far <= 20_m ? 15 : 20;
    const float aside_m = match.banana_adder_x + reach_m * match.skalaShoot;
    if (match.isTraceBananaKick)
        Trace(man, "Banana Lawan zAdder {0} | xAdder {1} | adderX_SkalaMax {2} | inGame.skalaShoot {3}",
              match.banana_adder_z_v2, aside_m, reach_m, match.skalaShoot);
    // The aim goes to the side of the pitch opposite to his own. A reach of 20 with charge 0.5
    // puts it 10 m out, plus banana_adder_x.
    const Vec3 wide{at.x < 0 ? aside_m : -aside_m, 3, man.goalTarget.z + match.banana_adder_z_v2};
    man.sphere->SetStartBanana(at, wide);
    // Takes the real aim, kept inside the posts, before the next line overwrites goalTarget with
    // the wide one.
    man.curlComesInAt = {std::clamp(man.goalTarget.x, -kInsideThePost_m, kInsideThePost_m), 1, man.GoalToAttack().z};
    man.goalTarget = wide;
    return CurledFlight(man, 4.2f);
}

/// No bend is tight enough from there: that curl crosses before the goal.
bool IsBesideGoal(Vec3 place) {
    // With the ball 3 m before the line, up to 6 m outside the post still counts as reachable; 7 m
    // does not.
    constexpr float kSharpest = 2;   // metres aside for each before the line
    return std::abs(place.x) - kPost_x > kSharpest * (kGoalLine_z - std::abs(place.z));
}

/// The curled aim lies further aside than the bend can bring the ball back from: he kicks only as wide as it can.
void BringCurlHome(Player_Script& man) {
    Sphere& ball = *man.sphere;
    // The exchange clears the point even when the next line returns early, so it cannot leak into
    // a later shot.
    const Vec3 inGoal = std::exchange(man.curlComesInAt, kNoPoint), kicked = ball.rgBody->velocity();
    if (inGoal == kNoPoint || man.shootByDrag || !ball.IsCurled() || IsBesideGoal(ball.position())) return;
    // Passes on the launch's speed over the ground and its upward speed, so that the fit starts
    // from the kick already made.
    ball.rgBody->velocity(ball.FitCurlTo(inGoal, man.goalTarget, length(flat(kicked)), kicked.y));
    // The callers aim the camera after this, so it follows the ball into the goal instead of to
    // the wide aim.
    man.goalTarget = inGoal;
}

void PlayComputerShot(Player_Script& man) {
    InGameState_Script& match = *man.inGame;
    AnnounceComputerShot(man);
    match.timeToShowBerbahaya = 3;
    ++match.tolvashLawan;

    // Capped by the level: from 20 m the pace would be 26, but at currentLevel 3 it stops at 25.
    const float pace =
        std::min(kShotPacePerMetre * distance(man.sphere->position(), man.goalTarget), float(match.currentLevel + 22));
    const int level = match.GetLevelOfRevengeLawan();
    Flight flight{ComputerShotPower(man, pace, level), ComputerShotLift(pace, level)};
    // The counter is read before it is raised, so counts 0, 5, 10 and so on are marked for a curl.
    match.isOnKickBanana = man.shootLawanIterator++ % 5 == 0;
    // The curl replaces factor, lift and goalTarget, while the pace stays as measured to the
    // straight aim.
    if (match.isOnKickBanana && (man.distanceToGawangLawan < 30_m || man.position().z <= -32))
        flight = StartComputerCurl(man);

    Launch(man, man.goalTarget, (flight.speed + match.power_multiplier_adder_lawan) * pace, flight.lift);
    BringCurlHome(man);
    man.sphere->KickAfterFlag();
    Camera_Script::instance->SetPredictableFastMove(man.goalTarget);
}

// ---- the user's

void AnnounceUserShot(Player_Script& man) {
    ClassKomentar::Phrases name;
    if (man.sphere->position().z > kDangerZone_z)
        name = ClassKomentar::getInstance().PushKomentarTarselNamaPemain(man.nama, false);
    if (name.empty()) AudioManager_Script::instance->PlayAudioKickTolvash(man.tag);
    else man.start(man.PlayMixRapat(std::move(name)));
}

/// His form in percent. A weak charge keeps a low aim on the grass, and a shot from very far tires him.
float SpendFormOnShot(Player_Script& man) {
    constexpr float kTiring = 3;
    constexpr SquaredDistance kVeryFar = 45_m;
    // At charge 0.25 the limit is 0.9 m, and aims below it drop to 0.1. At full charge the limit
    // is 0.
    if (man.goalTarget.y < 1.2f * (1 - man.inGame->skalaShoot)) man.goalTarget.y = 0.1f;
    auto& squad = *PerformanceClass::instance;
    // Read before the deduction, so a tiring shot still uses the form he had; only later ones feel
    // the loss.
    const float form = squad.GetPerformance(man.tag, man.no);
    if (man.distanceToGawangLawan >= kVeryFar) squad.SubPerformance(man.tag, man.no, kTiring);
    return form;
}

Flight DraggedShotFlight(const Player_Script& man) {
    const InGameState_Script& match = *man.inGame;
    const float power = AtLevel(match.arrMultiplierDrag, int(match.dragDistance.m2()));
    if (man.listDraggingLocal.empty()) return {power, 2};
    // The distance from the ball to the last drawn point sets the height: 10 m gives a lift of 12
    // if the maximum allows it, and 2 m gives 2.4, raised to 4.
    const float drawn_m = std::clamp(distance(man.sphere->position(), man.listDraggingLocal.back()), 2.0f, 15.0f);
    return {power, std::clamp(1.2f * drawn_m, 4.0f, match.test_shooting_max_passYDist)};
}

Flight ChargedShotFlight(Player_Script& man) {
    const InGameState_Script& match = *man.inGame;
    // The power indexes a table below, so it must stay within 0 and kTopLevel. The clamped value
    // is kept on the player.
    man.power = std::clamp(man.power, 0, PerformanceClass::kTopLevel);
    if (match.isOnKickBanana) return CurledFlight(man, 4.5f);
    constexpr float kUsual = 1.5f, kDiffers = 0.85f;                  // else a squad's power alone would decide matches
    constexpr float kAstray_mps = 0.5f, kAstrayFromAfar_mps = 1.5f;   // nobody hits the bar again and again
    const float astray_mps = man.distanceToGawangLawan < 18_m ? kAstray_mps : kAstrayFromAfar_mps;
    // Charge 0.5 gives 7.5, and charges under 0.2 end at 3. The scatter is added after the clamp,
    // so from afar the lift can fall to 1.5.
    const float lift = std::clamp(15 * match.skalaShoot, 3.0f, match.test_shooting_max_passYDist + 5);
    return {mix(kUsual, PerformanceClass::arrPowerMultiplierDekat[man.power], kDiffers),
            lift + chance.real(-astray_mps, astray_mps)};
}

void PlayUserShot(Player_Script& man) {
    constexpr float kHighestPace = 20;
    InGameState_Script& match = *man.inGame;
    ++match.tolvashKita;
    AnnounceUserShot(man);
    match.timeAfterShoot = 4;

    // A dragged shot counts as full form, costs none and keeps its drawn height. SpendFormOnShot
    // may lower goalTarget, so it has to run before the distance is measured.
    const float form = man.shootByDrag ? 100 : SpendFormOnShot(man);
    // Form scales the pace limit: 80 percent of a reach of 20 leaves 16.
    const float longest = form * float(PerformanceClass::instance->GetJarakTerjauhKick(man.power)) / 100;
    const float wanted = std::min(kShotPacePerMetre * distance(man.sphere->position(), man.goalTarget), longest);
    const float pace = std::clamp(wanted, man.shootByDrag ? 2.0f : 3.0f, kHighestPace);
    const Flight flight = man.shootByDrag ? DraggedShotFlight(man) : ChargedShotFlight(man);

    Launch(man, man.goalTarget, (flight.speed + match.power_multiplier_adder_kita) * pace, flight.lift);
    BringCurlHome(man);
    man.sphere->KickAfterFlagFaster();
    Camera_Script& camera = *Camera_Script::instance;
    camera.SetPredictableFastMove(man.shootByDrag ? camera.GetPrediksiBola() : man.goalTarget);
}

void KickShot(Player_Script& man) {
    InGameState_Script& match = *man.inGame;
    Sphere& ball = *man.sphere;
    man.EnableCollider(false);
    ball.setOwner_Pencegahan();
    match.SetLastTouched(&man.object());
    RestAfterKick(man);   // before KickBola, which then leaves the camera to the shot
    ball.tolvasher = man.object();
    LastPass::prev_owner_group = man.tag;
    ball.Free();
    // Done before the shot is worked out, since pace and curl are measured from the ball's
    // position.
    ball.SetPosition(atHeight(ball.position(), kShotHeight_m));
    match.afterShootingCheckCorner = match.isShooting = true;
    match.afterShootingCheckCornerTime = match.isShootingTime = 0;
    match.afterShootingTag = man.isPlayerKita ? tags::kPlayerKita : tags::kPlayerLawan;

    if (man.isPlayerKita) PlayUserShot(man);
    else PlayComputerShot(man);

    ball.KickBola(false, man, nullptr, {});
    ball.delayTangkapOnFly = kNoCatchInFlight_s;
    AudioManager_Script::instance->PlayAudioKick_Asynced(AudioManager_Script::KICK_TIPE_SHOOT);
    NoteMatchEvent(MatchEvent::Shot, man.object());
    man.RearmColliderLater();
    match.SetSwitchControlEnable(false);
    man.WaitAfterShot();
}

/// The clip will not play: he shoots without it, or he would stand aiming for ever.
void ShootWithoutClip(Player_Script& man) {
    NoteMatchEvent(MatchEvent::GiveUp, man.object(), "the shot's clip did not start");
    if (!man.HoldsBall()) return RestAfterKick(man);
    // No wind-up frame may have set an aim yet, so it is taken here just before the kick.
    AimShot(man);
    KickShot(man);
}

}   // namespace
}   // namespace kicks

void Player_Script::Case_Shooting() {
    using namespace kicks;
    if (distanceToBola > kOutOfReach) {
        state = GO_ORIGIN;
        return;
    }
    const float clip = GetNormalizedTime_Animator(animasiShooting);
    if (clip < 0) {
        // A negative time is treated as a clip that is not running. Counts 0 and 1 restart it, the
        // next failure shoots without it. After a restart the code runs on and aims in the same
        // frame.
        if (shootingKitaTrial++ >= kShotReplays) return ShootWithoutClip(*this);
        PlayAnimator_Custom(animasiShooting);
    }
    if (clip >= kShotOver) return RestAfterKick(*this);
    // Without the ball there is nothing to aim or kick; the clip just plays on until kShotOver.
    if (!HoldsBall()) return;
    // The moment the foot meets the ball, as a share of the clip. Frames up to it aim, the first
    // one past it kicks.
    const float strike = animasiShooting.find("3D") != std::string::npos ? 0.27f : 0.22f;
    if (clip <= strike) AimShot(*this);
    else KickShot(*this);
}
