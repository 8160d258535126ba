// What the start of a shot needs: the pace of its clip, the curled aim, and the word to the keepers.
#include "match/ball/GoalKeeper_Script.hpp"
#include "match/player/KickParts.hpp"

using namespace kicks;

void Player_Script::UpdateSpeedShoot() {
    const Player_Script* rival = RivalOf(*this);
    const SquaredDistance gap = rival ? rival->distanceToBola : 100_m;
    const float depth_m = position().z * AttackSign(*this);
    const size_t around = mapTriggerLain.size();
    constexpr SquaredDistance kPressed = rootOf(5), kHurried = rootOf(8);   // 2.2 and 2.8 m
    const bool pressed = gap < kPressed || around > 1 || depth_m >= 36;
    const bool hurried = gap < kHurried || around == 1 || depth_m >= 30;
    animator->set("speed_shoot", pressed ? 1.6f : hurried ? 1.4f : 1.1f);
}

void Player_Script::RaiseShotSignal() { GoalKeeper_Script::RaiseShotSignal(tag, position()); }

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
    inputSteer = normalised(seen).x;
    if (inputSteer == 0 && seen.z < 0) inputSteer = kRightRound;
    if (inputSteer > 0) object().turn(object().turn() * turnAbout({0, 1, 0}, inputSteer * kStep_deg));
}

void Player_Script::ShootBanana_ExecuteFromCorner() {
    constexpr float kCornerShorter_m = 4;
    InGameState_Script& match = *inGame;
    match.shootType = match.isPressBtnShootLow ? 1 : match.isPressBtnShootHigh ? 2 : 0;
    match.isPressBtnShoot = match.isPressBtnShootLow = match.isPressBtnShootHigh = match.shootOnExecution = false;

    const auto& aims = match.sasaranTargetGawangLawan;
    Vec3 aim = aims.at(chance.whole(0, int(aims.size()) - 2))->position();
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

// ---- lists of aims to draw from: the more of them lie inside the goal, the better the shooter

std::vector<Vec3> Player_Script::CopyListTo(std::span<const Ref<Object>> marks) {
    std::vector<Vec3> places;
    for (const auto& mark : marks) places.push_back(mark->position());
    return places;
}

/// All of `most`, and so many of `few`: a draw never repeats the first.
static std::vector<Vec3> MixAims(const std::vector<Ref<Object>>& most, const std::vector<Ref<Object>>& few, int count) {
    std::vector<Vec3> aims = Player_Script::CopyListTo(most);
    for (int first = -1; count > 0; --count) {
        int drawn = chance.whole(0, 3);
        if (drawn == first) ++drawn;
        if (first < 0) first = drawn;
        aims.push_back(few.at(drawn)->position());
    }
    return aims;
}

std::vector<Vec3> Player_Script::GetGoalTargetLawan(int accuracy) {
    if (inGame->goalTargetLawanAkuratArr.empty()) inGame->InitGoalTarget();
    const auto &inside = inGame->goalTargetLawanAkuratArr, &wide = inGame->goalTargetLawanNyarisArr;
    const float depth_m = std::abs(sphere->position().z);
    if (accuracy == 3 || depth_m > 38) return MixAims(inside, wide, 1);
    if (depth_m > 30) return MixAims(inside, wide, 2);
    if (depth_m > 25) return MixAims(wide, inside, 3);
    std::vector<Vec3> aims = MixAims(wide, inside, 1);
    aims.push_back(aims.back());
    return aims;
}

std::vector<Vec3> Player_Script::GetGoalTargetLawanPrev(int accuracy) {
    if (inGame->goalTargetLawanAkuratArr.empty()) inGame->InitGoalTarget();
    const auto &inside = inGame->goalTargetLawanAkuratArr, &wide = inGame->goalTargetLawanNyarisArr;
    if (accuracy == 1 || accuracy == 2) return MixAims(wide, inside, accuracy);
    return accuracy == 3 ? MixAims(inside, wide, 2) : std::vector<Vec3>();
}
