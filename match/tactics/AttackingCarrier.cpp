// The computer's carrier in the user's half. He runs on while the way is free, shoots from near, plays the ball back or
// crosses it from beside the goal, and passes only to a man whom the ball reaches before an opponent does.
#include <algorithm>

#include "match/tactics/AttackingHalf.hpp"
#include "match/tactics/ComputerCarrier.hpp"

using namespace tactics;

static Vec3 WhenKicked(const Player_Script& other) {
    constexpr float kWay_m = 2;
    return flat(other.position() + (other.isOnRunningState() ? other.forward() * kWay_m : Vec3{}));
}

float tactics::Room_m(const Player_Script& man, Vec3 way, float within_deg) {
    float room_m = 30;
    for (const auto& other : OtherTeam(man)) {
        const Vec3 to = WhenKicked(*other) - flat(man.position());
        if (std::abs(signedAngle(way, to)) <= within_deg) room_m = std::min(room_m, length(to));
    }
    return room_m;
}

float tactics::Room_m(const Player_Script& man) { return Room_m(man, {0, 0, 1}, 180); }

/// As wide he sees it from there.
static float Goal_deg(Vec3 from) {
    const Vec3 post{kPost_x, 0, 0};
    return std::abs(signedAngle(flat(kUsersGoal - post - from), flat(kUsersGoal + post - from)));
}

// ---- passes

bool tactics::IsReachedFirst(const Player_Script& man, const Player_Script& mate) {
    constexpr float kFlight_s = 1.05f, kReacts_s = 0.25f, kRuns_mps = 6, kReach_m = 1.1f;   // all flights last as long
    constexpr float kAtHisFeet_m = 2.8f, kOnThatSide_deg = 70;
    const Vec3 ball = flat(man.sphere->position()), way = flat(MeetsPassAt(mate)) - ball;
    return std::ranges::none_of(OtherTeam(man), [&](const auto& other) {
        const Vec3 place = WhenKicked(*other), to = place - flat(man.position());
        if (length(to) < kAtHisFeet_m && std::abs(signedAngle(way, to)) < kOnThatSide_deg) return true;
        for (const float share : {0.05f, 0.15f, 0.3f, 0.45f, 0.6f, 0.75f, 0.9f}) {
            const float gap_m = flatDistance(place, ball + way * share) - kReach_m;
            if (gap_m <= 0 || kReacts_s + gap_m / kRuns_mps < share * kFlight_s) return true;
        }
        return false;
    });
}

/// What the ball is worth at his feet: the goal in sight, the way that is behind one, and room.
static float WorthOf(const Player_Script& man) {
    constexpr float kMostRoom_m = 9, kMost_deg = 40, kAMetre = 0.3f, kBesideGoal = 8;
    const Vec3 here = man.position();
    const bool besideGoal = here.z < -40 && std::abs(here.x) > 12;
    return std::min(Goal_deg(here), kMost_deg) - kAMetre * here.z + (besideGoal ? kBesideGoal : 0) +
           std::min(Room_m(man), kMostRoom_m);
}

namespace {
struct PassChoice {
    Player_Script* to = nullptr;
    float gain = -100;
};
}   // namespace

static PassChoice BestPass(Player_Script& man) {
    constexpr float kShortest_m = 6, kLongest_m = 30;
    PassChoice best;
    const float here = WorthOf(man);
    for (Player_Script* mate : MatesWho(man, [](auto& mate) { return !mate.isAvoidOffside; })) {
        if (!Within(flatDistance(mate->position(), man.position()), kShortest_m, kLongest_m)) continue;
        const float gain = WorthOf(*mate) - here;
        if (gain > best.gain && IsReachedFirst(man, *mate)) best = {mate, gain};
    }
    return best;
}

Player_Script* tactics::BestReceiver(Player_Script& man) { return BestPass(man).to; }

/// High, to whoever has most room before the goal; he heads or volleys it.
static bool Crosses(Player_Script& man) {
    constexpr float kAcross_m = 12, kBeforeGoal_x = 11, kBeforeGoal_z = -39, kLeastRoom_m = 1.2f;
    const Men waiting = MatesWho(man, [&](auto& mate) {
        return mate.position().z < kBeforeGoal_z && std::abs(mate.position().x) < kBeforeGoal_x &&
               flatDistance(mate.position(), man.position()) > kAcross_m && Room_m(mate) > kLeastRoom_m;
    });
    if (waiting.empty()) return false;
    Player_Script& mate = **std::ranges::max_element(waiting, {}, [](auto* mate) { return Room_m(*mate); });
    man.SetOponentAction(OPO_ACTION::RUNNING);
    man.timeToPassAgain = 0;
    man.inGame->Do_Assist_Lawan(&man, mate);
    man.umpanMode_Lari = mate.penerimaMode_Lari = false;   // he has run far enough
    return true;
}

// ---- what he does

namespace {
/// What he sees when he lifts his head.
struct Outlook {
    float goal_deg;             // how wide he sees it
    float nearest_m, ahead_m;   // to an opponent; to one between him and the goal
    float safe_s;               // nobody may take the ball off his feet for so long
};
}   // namespace

static Outlook LookUp(Player_Script& man) {
    const Vec3 here = man.position();
    return {Goal_deg(here), Room_m(man), Room_m(man, flat(kUsersGoal - here), 35), man.sphere->delayHold_OnOwned};
}

/// Somebody stands in the line of that shot, or will when the ball leaves the foot.
static bool IsBlocked(const Player_Script& man, Vec3 aim) {
    constexpr float kBlocks_m = 1.3f, kMateBlocks_m = 0.8f, kBehindHimIsRoom_m = 9, kStep_m = 0.7f;
    const Vec3 here = flat(man.position()), way = normalised(flat(aim) - here);
    const auto isInLine = [&](Vec3 place, float reach_m) {
        const Vec3 to = flat(place) - here;
        const float ahead_m = dot(to, way);
        return Within(ahead_m, 0.1f, kBehindHimIsRoom_m) && length(to - way * ahead_m) < reach_m;
    };
    const auto willBlock = [&](const auto& other) {
        const Vec3 place = other->position(), step = other->isOnRunningState() ? other->forward() * kStep_m : Vec3{};
        return isInLine(place, kBlocks_m) || isInLine(place + step, kBlocks_m) || isInLine(place + step * 2, kBlocks_m);
    };
    return std::ranges::any_of(OtherTeam(man), willBlock) ||
           std::ranges::any_of(OwnTeam(man), [&](auto& mate) { return isInLine(mate->position(), kMateBlocks_m); });
}

/// From 13 m always, from further off the more room he has before him; past whoever stands there.
static bool Shoots(Player_Script& man, const Outlook& sees) {
    constexpr float kFrom13m_deg = 34, kFrom18m_deg = 25, kFrom23m_deg = 20;
    const float needs_m = sees.goal_deg > kFrom13m_deg ? 0 : sees.goal_deg > kFrom18m_deg ? 5 : 9;
    if (sees.goal_deg < kFrom23m_deg || sees.ahead_m < needs_m) return false;
    std::vector<Vec3> open;
    for (const auto& aim : man.inGame->sasaranTargetGawangKita)
        if (!IsBlocked(man, aim->position())) open.push_back(aim->position());
    if (open.empty()) return false;
    man.SetOponentAction(OPO_ACTION::SHOOTING);
    man.inGame->goalTargetLawan = chance.pick(open);
    ReleaseShot(man);
    return true;
}

static bool PlaysBall(Player_Script& man, const Outlook& sees) {
    constexpr float kLeastGain = 5;
    const Vec3 here = man.position();
    const bool onWing = std::abs(here.x) > 12 && here.z < -33;
    const bool mustCross = onWing && (here.z < -44 || sees.ahead_m < 4 || sees.nearest_m < 2);
    const PassChoice pass = BestPass(man);
    const bool pays = pass.to && pass.gain > kLeastGain;
    if (mustCross && !pays && Crosses(man)) return true;
    const bool wouldHitHim = sees.nearest_m < 1.6f && sees.safe_s > 0.3f;
    if (!pays || wouldHitHim || man.timeToPassAgain <= 0.1f) return false;
    man.noTargetLawan = pass.to->no;
    man.timeToPassAgain = 0;
    ReleasePass(man);
    return true;
}

// ---- his way

/// A wing man goes for the goal line, unless the way inside is free.
static Vec3 HeadsFor(const Player_Script& man) {
    constexpr float kWing_x = 13, kLane_x = 23, kCrossesFrom_z = -47, kCutsIn_z = -25, kFree_m = 5;
    const Vec3 here = man.position();
    const bool cutsIn = here.z < kCutsIn_z && Room_m(man, flat(kUsersGoal - here), 30) > kFree_m;
    if (std::abs(here.x) < kWing_x || here.z < kCrossesFrom_z || cutsIn) return kUsersGoal;
    return {std::copysign(kLane_x, here.x), 0, kCrossesFrom_z - 2};
}

/// Round whoever is in the way, and not over the line. He stays on the side on which he has begun to pass him.
static Vec3 WayRound(const Player_Script& man, Vec3 target) {
    constexpr float kEnough_m = 9, kAsideWorthAMetre_deg = 25, kTurnWorthAMetre_deg = 20, kTouchLine_x = 34,
                    kLooks_m = 5;
    const Vec3 here = man.position(), straight = normalised(flat(target - here));
    Vec3 best = straight;
    float bestWorth = -100;
    for (const float aside_deg : {0, -25, 25, -50, 50, -75, 75}) {
        const Vec3 way = turnAbout({0, 1, 0}, aside_deg) * straight, there = here + way * kLooks_m;
        if (std::abs(there.x) > kTouchLine_x || there.z < -kGoalLine_z + 2) continue;
        const float worth = std::min(Room_m(man, way, 28), kEnough_m) - std::abs(aside_deg) / kAsideWorthAMetre_deg -
                            std::abs(signedAngle(man.forward(), way)) / kTurnWorthAMetre_deg;
        if (worth > bestWorth) best = way, bestWorth = worth;
    }
    return here + best * 12;
}

/// Who has lost his stride over a slide only runs on.
void tactics::AttackGoal(Player_Script& man) {
    constexpr float kLooksAgain_s = 0.2f;
    const Outlook sees = LookUp(man);
    const bool inStride = !man.Stumbles();
    if (inStride && Shoots(man, sees)) return;
    man.looksAgain_s -= Clock::delta;
    if (man.looksAgain_s <= 0) {
        man.looksAgain_s = kLooksAgain_s;
        if (inStride && PlaysBall(man, sees)) return;
        man.runsTo = WayRound(man, HeadsFor(man));
    }
    man.timeToPassAgain += Clock::delta;
    man.animateRunningAsOwner(0, man.runsTo);
}
