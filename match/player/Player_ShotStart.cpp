// What the start of a shot needs: the pace of its clip, the curled aim, and the word to the keepers.
#include "match/ball/GoalKeeper_Script.hpp"
#include "match/player/KickParts.hpp"

using namespace kicks;

// Prepares a shot before the SHOOTING state takes over. ShootBanana_ExecuteFromCorner picks an
// aim, bends it through StartCurledAim if a curl is on, stores it in goalTargetKita and starts the
// clip, whose speed depends on how closely he is pressed. StartCurledAim also leaves
// curlComesInAt, the point to which the launched ball is later brought back.
void Player_Script::UpdateSpeedShoot() {
    const Player_Script* rival = RivalOf(*this);
    // With no rival the gap counts as 100 m, leaving neighbours and depth to decide.
    const SquaredDistance gap = rival ? rival->distanceToBola : 100_m;
    const float depth_m = position().z * AttackSign();
    const size_t around = mapTriggerLain.size();
    constexpr SquaredDistance kPressed = rootOf(5), kHurried = rootOf(8);   // 2.2 and 2.8 m
    // Pressed is tested before hurried: a rival at 2.5 m gives 1.4, but two neighbours make it
    // 1.6.
    const bool pressed = gap < kPressed || around > 1 || depth_m >= 36;
    const bool hurried = gap < kHurried || around == 1 || depth_m >= 30;
    animator->set("speed_shoot", pressed ? 1.6f : hurried ? 1.4f : 1.1f);
}

void Player_Script::RaiseShotSignal() {
    const bool ranWithIt = sphere->owner_script_prev.get() == this;
    // The holding time counts only if he was the previous owner, and must be read before the reset
    // below.
    GoalKeeper_Script::RaiseShotSignal(tag, position(), ranWithIt ? float(Clock::now - sphere->ownedSince_s) : 0);
    sphere->ownedSince_s = Clock::now;   // a rebound begins anew
}

void Player_Script::WaitAfterShot() {
    isWaitingAfterShoot = true;
    isWaitingAfterShoot_LastState = stateLastKnown;
    isWaitingAfterShootDuration = 0;
}

/// He kicks at the far side of the goal and beyond it; the curve brings the ball back.
Vec3 Player_Script::StartCurledAim(Vec3 aim, float shorter_m) {
    const Vec3 at = position();
    const bool fromTheSide = std::abs(at.x) > std::min(std::abs(at.z - GoalToAttack().z), 20.0f);
    const float reach_m = fromTheSide ? 25 : distanceToGawangLawan > 20_m ? 15 : 10;
    // Charge 0.5 with a reach of 15 aims 7.5 m aside, plus banana_adder_x.
    const float aside_m = inGame->banana_adder_x + reach_m * inGame->skalaShoot,
                before_m = inGame->banana_adder_z_v2 + shorter_m;
    const Vec3 curled{at.x < 0 ? aside_m : -aside_m, 3, aim.z - before_m};
    sphere->SetStartBanana(at, curled);
    curlComesInAt = shorter_m == 0 ? aim : kNoPoint;   // from a corner it is a cross
    Trace(*this, "Banana Kite zAdder {0} | xAdder {1} | adderX_SkalaMax {2} | inGame.skalaShoot {3}", before_m, aside_m,
          reach_m, inGame->skalaShoot);
    return curled;
}

void Player_Script::SteerTowardsShot(Vec3 aim) {
    constexpr float kStep_deg = 20, kRightRound = 10;
    const Vec3 seen = object().toOwn(aim);
    // An aim 30 degrees to his right gives 0.5, a turn of 10 degrees.
    inputSteer = normalised(seen).x;
    // An aim straight behind has no sideways part; 10 steps of 20 degrees turn him by 200.
    if (inputSteer == 0 && seen.z < 0) inputSteer = kRightRound;
    if (inputSteer > 0) object().turn(object().turn() * turnAbout({0, 1, 0}, inputSteer * kStep_deg));
}

void Player_Script::ShootBanana_ExecuteFromCorner() {
    constexpr float kCornerShorter_m = 4;
    InGameState_Script& match = *inGame;
    // Read the buttons before they are cleared; low wins over high.
    match.shootType = match.isPressBtnShootLow ? 1 : match.isPressBtnShootHigh ? 2 : 0;
    match.isPressBtnShoot = match.isPressBtnShootLow = match.isPressBtnShootHigh = match.shootOnExecution = false;

    const auto& aims = match.sasaranTargetGawangLawan;
    Vec3 aim = aims.at(chance.whole(0, int(aims.size()) - 2))->position();
    // The assist flag is spent only on a curl, and makes it a cross 4 m shorter.
    if (match.isOnKickBanana)
        aim = StartCurledAim(aim, std::exchange(isOnAssistKickCorner_AsPengumpan, false) ? kCornerShorter_m : 0);
    match.goalTargetKita = aim;
    SteerTowardsShot(aim);

    PlayAnimator_Custom(animasiShooting);
    state = SHOOTING;
    timeToBeSelectable = 1;
    UpdateSpeedShoot();
    match.targetSpecial2D = {};
    sphere->setKinematic(false);
}
