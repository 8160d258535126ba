#include "tests/matches/Judgement.hpp"
#include "tests/matches/ScriptedUser.hpp"

static const char* ShotButton(const Habit& habit) {
    constexpr const char* kButtons[] = {"Space", "D", "W"};
    return kButtons[int(habit.shot)];
}

void ScriptedUser::FollowHabit(const Sight& sight) {
    const Habit& habit = *skill_.habit;
    if (habit.keepsLead && sight.lead > 0) return KeepBall(sight);
    if (habit.toLine) return PlayFromLine(sight);
    const float inwards_m = std::min(habit.inwards * float(shots_ % 3), std::abs(habit.aside));
    const float aside_m = habit.aside - std::copysign(inwards_m, habit.aside);
    const Vec3 aim = flat(kTheirGoal + Vec3{sight.theirKeeper.x > 0 ? -aside_m : aside_m, 0, 0} - sight.me);
    const bool inRange = IsInRange(sight);
    if (habit.forward && !inRange && Clock::real >= nextKick_s_) {
        const std::optional<Vec3> forward = FreeForward(sight);
        if (forward || RoomTowards(sight, aim, 70) < 6) {   // pressed, to the other side
            Steer(forward ? *forward - sight.me : Vec3{sight.me.x < 0 ? 1.0f : -1.0f, 0, 0.7f});
            return Pass(0.7f);
        }
    }
    const bool inLane = habit.lane > 0 && aim.z > habit.cutsIn;
    Steer(inRange        ? aim
          : habit.dodges ? WayToGoal(sight)
          : inLane       ? Vec3{std::copysign(habit.lane, sight.me.x) - sight.me.x, 0, 10}
                         : aim);
    if (Clock::real < nextKick_s_) return;
    if (inRange) {
        hands_.Press(ShotButton(habit), habit.hold + habit.longer * float(shots_++ % 4));
        nextKick_s_ = Clock::real + 1;
    } else if (habit.help && sight.me.z > habit.beyond && RoomTowards(sight, aim, 180) <= habit.pressed) {
        Help(sight);
        nextKick_s_ = Clock::real + habit.again;
    } else if (habit.sprints) Sprint();
}

void ScriptedUser::KeepBall(const Sight& sight) {
    Steer(WayOutOfReach(sight));
    const float room_m = RoomTowards(sight, {0, 0, 1}, 180);
    if (room_m < 3 && Clock::real >= nextKick_s_) Pass(1.2f);
    else if (room_m < 7) Sprint();
}

void ScriptedUser::Help(const Sight& sight) {
    const Habit& habit = *skill_.habit;
    const auto pass = [&](float hold_s) {
        if (!habit.passesTo) return Pass(0, hold_s);
        if (const auto mate = MateFor(sight, Habit::Mate(habit.passesTo))) PassTo(*mate, sight, 0, hold_s);
    };
    switch (Habit::Help(habit.help)) {
    case Habit::None:     return;
    case Habit::LowPass:  return pass(0);
    case Habit::HighPass: return pass(0.5f);
    case Habit::Cross:    return hands_.Press("A");
    case Habit::Leap:     return hands_.Press("E");
    }
}

bool ScriptedUser::IsInRange(const Sight& sight) const {
    const Habit& habit = *skill_.habit;
    return flatDistance(kTheirGoal, sight.me) < (hasPassed_ ? std::max(habit.shoots, habit.atOnce) : habit.shoots);
}

void ScriptedUser::PlayFromLine(const Sight& sight) {
    constexpr float kBox_x = 13, kAtLine_z = 44, kTurnsIn_z = 42, kPassesAhead_z = 35, kLowPass_s = 0.06f;
    const Habit& habit = *skill_.habit;
    const Vec3 me = sight.me;
    if (std::fabs(me.x) < kBox_x && IsInRange(sight)) return ShootWhenLinedUp(sight);

    const auto passTo = [&](Habit::Mate kind) {
        const auto mate = Clock::real < nextKick_s_ ? std::nullopt : MateFor(sight, kind);
        if (mate) PassTo(*mate, sight, 0.9f, kLowPass_s);
        return mate.has_value();
    };
    const float side = me.x >= 0 ? 1 : -1;
    if (me.z > kAtLine_z && std::fabs(me.x) > 10) {
        if (!passTo(Habit::Mate(habit.passesTo))) Steer({-side, 0, 0.15f});
        return;
    }
    if (IsPressed(sight) && me.z < kPassesAhead_z && passTo(Habit::Ahead)) return;
    Steer(WayDownTheLane(sight, me.z < kTurnsIn_z ? Vec3{habit.lane * side, 0, 50} : Vec3{15 * side, 0, 51}));
    Sprint();
}

void ScriptedUser::ShootWhenLinedUp(const Sight& sight) {
    constexpr float kEachMetre_s = 0.006f, kLinedUp_deg = 12, kTooNearToMiss_m = 7;
    const Habit& habit = *skill_.habit;
    if (!aim_x_) aim_x_ = sight.theirKeeper.x > 0 ? -habit.aside : habit.aside;
    const Vec3 aim = flat(Vec3{*aim_x_, 0, kTheirGoal.z} - sight.me);
    const float toGoal_m = flatDistance(sight.me, kTheirGoal);
    Steer(aim);
    const bool linedUp = std::fabs(signedAngle(sight.facing, aim)) < kLinedUp_deg || toGoal_m < kTooNearToMiss_m;
    if (Clock::real < nextKick_s_ || !linedUp) return;
    hands_.Press(ShotButton(habit), habit.hold + kEachMetre_s * toGoal_m);
    nextKick_s_ = Clock::real + 1.2f;
    aim_x_.reset();
}
