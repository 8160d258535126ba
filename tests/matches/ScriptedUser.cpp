#include "tests/matches/ScriptedUser.hpp"

#include <algorithm>

#include "engine/render/lens.hpp"
#include "engine/ui/probe.hpp"

namespace {
constexpr Skill WhoAlways(std::string_view name, Habit habit) {
    return {name, true, 0.15f, 0.1f, 0, 0, 0, false, "", habit};
}

constexpr Skill kSkills[] = {
    {"idle", false, 0.3f, 0.25f, 0, 0, 0, false, ""},
    {"average", true, 0.3f, 0.2f, 7, 0.5f, 17, false, ""},
    {"strong", true, 0.15f, 0.1f, 3, 0.2f, 15, true, "D"},
    {"lavish", true, 0.2f, 0.15f, 5, 0.3f, 28, false, "DWAE"},
    // Who has found one thing that works, and does nothing else. His items never run out.
    WhoAlways("runs", {.shoots = 24, .hold = 0.25f}),
    WhoAlways("runs-near", {.shoots = 16, .hold = 0.2f}),
    WhoAlways("afar", {.shoots = 38, .hold = 0.4f}),
    WhoAlways("instant", {.shoots = 28, .shot = Habit::Instant}),
    WhoAlways("curls", {.shoots = 24, .shot = Habit::Curled}),
    WhoAlways("curls-far", {.shoots = 27,
                            .aside = 3,
                            .shot = Habit::Curled,
                            .hold = 0.55f,
                            .defence = Habit::OnlyFollows,
                            .keepsLead = 1}),
    WhoAlways("crosses", {.dodges = 1, .shoots = 0, .help = Habit::Cross, .beyond = 0}),
    WhoAlways("to-and-fro", {.dodges = 1, .shoots = 14, .help = Habit::LowPass, .again = 1.2f}),
    WhoAlways("keeps-lead", {.dodges = 1, .shoots = 13, .aside = 3, .hold = 0.15f, .keepsLead = 1}),
    WhoAlways("through", {.shoots = 13, .aside = 3, .hold = 0.12f, .forward = 1}),
};

/// What the game waits for, and the button that a player takes who wants to go on.
constexpr std::string_view kWaysOn[] = {
    "spot/close",
    "house/leave",
    "popupKickOff/start",
    "opening/skip",
    "opening/card/start",
    "help/pages/close",
    "stadium-options/form/close",
    "training/real-match",
    "training/guide/skip",
    "training/reward/claim",
    "rating/skip",
    "promotions/close",
    "choices/go-on",
    "slow/no",
    "popupCelebrationSkipNoPlay/go-on",
    "celebration/podium/go-on",
    "popupMidhalfIklan/continue",
    "popupMidhalf/continue",
    "popupAdditionalTime/decline",
    "popupEndFull/continue",
    "popupEndResume/continue",
    "popupEndBonus/claim",
    "item-empty/close",
    "reward/ok",
    "corner-cross",
};

constexpr float kHalfMouth_m = 3.6f, kSafeTouchLine_m = 34;
constexpr float kAnswer_s = 0.7f;
constexpr int kFramesOfMotion = 4;   // over which he tells how things move

/// To the nearest opponent within that angle of the direction.
float RoomTowards(const Sight& sight, Vec3 direction, float within_deg) {
    float room_m = 100;
    for (const Vec3 opponent : sight.opponents)
        if (std::fabs(signedAngle(direction, opponent - sight.me)) <= within_deg)
            room_m = std::min(room_m, flatDistance(sight.me, opponent));
    return room_m;
}

/// Towards the goal, but round whoever is in the way, and not over the line.
Vec3 BestWay(const Sight& sight) {
    const Vec3 direct = normalised(flat(kTheirGoal - Vec3{0, 0, 8} - sight.me));
    Vec3 best = direct;
    float bestWorth = -100;
    for (const float aside_deg : {0, -30, 30, -60, 60, -90, 90}) {
        const Vec3 way = turnAbout({0, 1, 0}, aside_deg) * direct;
        if (std::fabs((sight.me + way * 5).x) > kSafeTouchLine_m && way.x * sight.me.x > 0) continue;
        const float worth = std::min(RoomTowards(sight, way, 30), 9.f) - std::fabs(aside_deg) / 18;
        if (worth > bestWorth) best = way, bestWorth = worth;
    }
    return best;
}

/// Where most room is, and still pitch.
Vec3 WayOutOfReach(const Sight& sight) {
    Vec3 best;
    float most_m = 0;
    for (int angle_deg = 0; angle_deg < 360; angle_deg += 30) {
        const Vec3 way = turnAbout({0, 1, 0}, float(angle_deg)) * Vec3{0, 0, 1}, there = sight.me + way * 6;
        const float room_m = std::min(RoomTowards(sight, way, 50), 15.f);
        if (std::fabs(there.x) < 32 && std::fabs(there.z) < 46 && room_m > most_m) best = way, most_m = room_m;
    }
    return best;
}

/// The man who waits before their goal with most room; none while nobody is free there.
std::optional<Vec3> FreeForward(const Sight& sight) {
    constexpr float kBeforeTheirGoal_z = 34, kAhead_m = 3, kLongestPass_m = 32, kFree_m = 3.5f;
    std::optional<Vec3> best;
    float most_m = kFree_m;
    for (const Vec3 mate : sight.mates) {
        const bool waits = mate.z > std::max(kBeforeTheirGoal_z, sight.me.z + kAhead_m) && std::fabs(mate.x) < 15;
        if (!waits || flatDistance(mate, sight.me) > kLongestPass_m) continue;
        float room_m = 100;
        for (const Vec3 opponent : sight.opponents) room_m = std::min(room_m, flatDistance(opponent, mate));
        if (room_m > most_m) most_m = room_m, best = mate;
    }
    return best;
}

/// Seconds on the button. He has learnt that the charge lifts the ball: a full one clears the bar from anywhere near.
float ChargeFor(float toGoal_m) { return 0.1f + 0.008f * toGoal_m; }

bool HasItem(char key) {
    const char* button = key == 'D' ? "instant" : key == 'W' ? "curl" : key == 'A' ? "assist" : "style";
    const Widget* count = Probe::find(text(button, "-left"));
    return count && count->shown() && count->text().find_first_of("123456789") != std::string::npos;
}
}   // namespace

std::optional<Skill> Skill::Named(std::string_view name) {
    if (name.find('=') != name.npos) return WhoAlways("invented", Habit::Read(name));
    const auto* skill = std::ranges::find(kSkills, name, &Skill::name);
    return skill == std::end(kSkills) ? std::nullopt : std::optional(*skill);
}

std::string Skill::Names() {
    std::string names;
    for (const Skill& skill : kSkills) names += text(names.empty() ? "" : ", ", skill.name);
    return names;
}

void ScriptedUser::onUpdate() {
    hands_.Update();
    const Sight sight = Perceive();
    if (hands_.IsBusy()) return;
    if (!sight.playing || Clock::scale == 0) return AnswerTheGame();
    if (!skill_.plays || Clock::real < nextGlance_s_) return;
    nextGlance_s_ = Clock::real + skill_.glance_s;

    if (std::exchange(had_, sight.has) != sight.has) {   // other buttons are shown: he presses anew
        hands_.Hold("D", false);
        aim_x_.reset();
        nextKick_s_ = Clock::real + skill_.reaction_s;
        if (sight.has != Sight::Ball::Ours) return;
    }
    switch (sight.has) {
    case Sight::Ball::Ours:    return Attack(sight);
    case Sight::Ball::Theirs:  return Defend(sight);
    case Sight::Ball::Free:    return Chase(sight);
    case Sight::Ball::InHands: return hands_.LetGo();
    }
}

Sight ScriptedUser::Perceive() {
    seen_.push_back(Sight::Now());
    const size_t kept = size_t(std::lround(skill_.reaction_s / Clock::realDelta)) + kFramesOfMotion + 1;
    while (seen_.size() > kept) seen_.pop_front();
    if (seen_.size() < kept) return {};
    return seen_[kFramesOfMotion].Ahead(seen_.front(), kFramesOfMotion * Clock::realDelta, skill_.reaction_s);
}

void ScriptedUser::AnswerTheGame() {
    hands_.LetGo();
    if (Clock::real < nextAnswer_s_) return;
    nextAnswer_s_ = Clock::real + kAnswer_s;
    std::ranges::any_of(kWaysOn, [this](std::string_view button) {
        return (skipsGuide || button != "training/guide/skip") && Hands::Tap(button);
    });
}

void ScriptedUser::Attack(const Sight& sight) {
    if (skill_.habit) return FollowHabit(sight);
    const Vec3 toGoal = flat(kTheirGoal - sight.me);
    const bool seesGoal = std::fabs(toGoal.x) < toGoal.z * 1.5f + kHalfMouth_m;
    if (seesGoal && length(toGoal) < skill_.shootsWithin_m) return GoForGoal(sight);

    const Vec3 way = BestWay(sight);
    Steer(way);
    const bool pressed = RoomTowards(sight, toGoal, 60) < 4 || RoomTowards(sight, toGoal, 180) < 2;
    if (pressed && Clock::real >= nextLeap_s_ && !ItemFrom("E").empty()) {
        nextLeap_s_ = Clock::real + 20;
        return hands_.Press("E");
    }
    const bool atTheByline = !seesGoal && toGoal.z < 10;
    if ((pressed || atTheByline) && Clock::real >= nextKick_s_) Pass(1);
    else if (RoomTowards(sight, way, 45) > 6) Sprint();
}

void ScriptedUser::FollowHabit(const Sight& sight) {
    const Habit& habit = *skill_.habit;
    if (habit.keepsLead && sight.lead > 0) return KeepBall(sight);
    const float inwards_m = std::min(habit.inwards * float(shots_ % 3), std::abs(habit.aside));
    const float aside_m = habit.aside - std::copysign(inwards_m, habit.aside);
    const Vec3 aim = flat(kTheirGoal + Vec3{sight.theirKeeper.x > 0 ? -aside_m : aside_m, 0, 0} - sight.me);
    const bool inRange = flatDistance(kTheirGoal, sight.me) < habit.shoots;
    if (habit.forward && !inRange && Clock::real >= nextKick_s_) {
        const std::optional<Vec3> forward = FreeForward(sight);
        if (forward || RoomTowards(sight, aim, 70) < 6) {   // pressed, to the other side
            Steer(forward ? *forward - sight.me : Vec3{sight.me.x < 0 ? 1.0f : -1.0f, 0, 0.7f});
            return Pass(0.7f);
        }
    }
    const bool inLane = habit.lane > 0 && aim.z > habit.cutsIn;
    Steer(inRange        ? aim
          : habit.dodges ? BestWay(sight)
          : inLane       ? Vec3{std::copysign(habit.lane, sight.me.x) - sight.me.x, 0, 10}
                         : aim);
    if (Clock::real < nextKick_s_) return;
    if (inRange) {
        constexpr const char* kButtons[] = {"Space", "D", "W"};
        hands_.Press(kButtons[int(habit.shot)], habit.hold + habit.longer * float(shots_++ % 4));
        nextKick_s_ = Clock::real + 1;
    } else if (habit.help && sight.me.z > habit.beyond && RoomTowards(sight, aim, 180) <= habit.pressed) {
        Help(Habit::Help(habit.help));
        nextKick_s_ = Clock::real + habit.again;
    } else if (habit.sprints) Sprint();
}

void ScriptedUser::KeepBall(const Sight& sight) {
    Steer(WayOutOfReach(sight));
    const float room_m = RoomTowards(sight, {0, 0, 1}, 180);
    if (room_m < 3 && Clock::real >= nextKick_s_) Pass(1.2f);
    else if (room_m < 7) Sprint();
}

void ScriptedUser::Help(Habit::Help kind) {
    switch (kind) {
    case Habit::None:     return;
    case Habit::LowPass:  return Pass(0);
    case Habit::HighPass: return Pass(0, 0.5f);
    case Habit::Cross:    return hands_.Press("A");
    case Habit::Leap:     return hands_.Press("E");
    }
}

void ScriptedUser::Sprint() {
    if (Clock::real < nextSprint_s_) return;
    hands_.Press("Left Shift");
    nextSprint_s_ = Clock::real + 2;
}

void ScriptedUser::Pass(float again_s, float hold_s) {
    hands_.Press("S", hold_s);
    passOrder = {Clock::real, steered_};
    nextKick_s_ = Clock::real + again_s;
}

std::string ScriptedUser::ItemFrom(std::string_view keys) {
    std::string owned;
    for (const char key : keys)
        if (skill_.items.find(key) != skill_.items.npos && HasItem(key)) owned += key;
    return owned.size() < 2 ? owned : std::string(1, owned[size_t(dice_.whole(0, int(owned.size()) - 1))]);
}

void ScriptedUser::GoForGoal(const Sight& sight) {
    if (!aim_x_) aim_x_ = skill_.picksCorner ? (sight.theirKeeper.x > 0 ? -2.7f : 2.7f) : dice_.real(-3, 3);
    const Vec3 aim = flat(Vec3{*aim_x_, 0, kTheirGoal.z} - sight.me);
    const std::string item = ItemFrom("DWA");   // its shot is aimed for him
    const bool hurried = RoomTowards(sight, aim, 180) < 2 || flatDistance(sight.me, sight.theirKeeper) < 6;
    const bool linedUp = sight.onTarget || (hurried && std::fabs(signedAngle(sight.facing, aim)) < 20);
    if (!linedUp) Steer(aim);   // else he keeps his thumb still
    if (Clock::real < nextKick_s_ || !(linedUp || !item.empty())) return;
    const float wobble = dice_.real(-1, 1) * skill_.chargeScatter;
    hands_.Press(item.empty() ? "Space" : item, ChargeFor(length(aim)) * (1 + wobble));
    nextKick_s_ = Clock::real + 1.5f;
}

void ScriptedUser::Defend(const Sight& sight) {
    hands_.Stick({});
    hands_.Hold("D", true);
    if (Clock::real < nextKick_s_) return;
    const float gap_m = flatDistance(sight.me, sight.ball);
    const auto defence = skill_.habit ? Habit::Defence(skill_.habit->defence) : Habit::Tackles;
    if (defence == Habit::OnlyFollows) return;
    const auto isMuchNearer = [&](Vec3 mate) { return flatDistance(mate, sight.ball) < gap_m - 5; };
    if (gap_m < (defence == Habit::TacklesAtOnce ? 6 : 2.5f)) hands_.Press("Space");
    else if (std::ranges::any_of(sight.mates, isMuchNearer)) hands_.Press("S");
    else if (gap_m > 5) hands_.Press("Left Shift");
    else return;
    nextKick_s_ = Clock::real + 1.2f;
}

void ScriptedUser::Chase(const Sight&) {
    hands_.Stick({});
    hands_.Hold("D", true);
}

/// He pushes the stick the way that the picture shows, seen by the degree: how the camera is tilted changes no game.
void ScriptedUser::Steer(Vec3 direction) {
    constexpr float kSteps = 60;
    const Vec3 way = normalised(flat(Lens::filming()->object().forward())) * kSteps,
               ahead = normalised(Vec3{std::round(way.x), 0, std::round(way.z)});
    const float angle_deg = signedAngle(ahead, direction) + dice_.real(-1, 1) * skill_.scatter_deg;
    hands_.Stick({std::sin(angle_deg * kDegree), std::cos(angle_deg * kDegree)});
    steered_ = turnAbout({0, 1, 0}, angle_deg) * ahead;
}
