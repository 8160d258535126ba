#include <algorithm>
#include <cmath>

#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/player/Player_Script.hpp"

namespace {
constexpr float kWingFrom_m = 23, kDeepFrom_z = -35;
constexpr float kSpotScatter_m = 5.1f;

/// Points of the ring round him (1 towards the user's goal, 3 towards -x), the best first. Near the goal the way
/// inwards comes before the way ahead.
std::vector<int> RingPointsWorthTrying(Vec3 here) {
    using Points = std::vector<int>;
    const bool deep = here.z < kDeepFrom_z;
    if (here.x < -kWingFrom_m) return deep ? Points{7, 8, 6, 5} : Points{8, 7, 6, 5};
    if (here.x > kWingFrom_m) return deep ? Points{3, 2, 4, 5} : Points{2, 3, 4, 5};
    if (here.x > 0) return deep ? Points{2, 1, 8} : Points{1, 8, 2};
    Points points = deep ? Points{8, 1, 2} : Points{1, 2, 8};
    if (here.x < 0) points.insert(points.end(), {7, 3, 6, 4, 5});
    return points;
}

bool IsInSquare(Vec3 place, Vec3 middle, float half_m) {
    return std::abs(place.x - middle.x) <= half_m && std::abs(place.z - middle.z) <= half_m;
}

bool IsUnpredictableSpell(int minute) {
    const int ofHalf = minute % 45;
    return (ofHalf >= 15 && ofHalf <= 20) || (ofHalf >= 25 && ofHalf <= 30);
}

int OppositeSector(int sector) { return std::abs(sector + 4) % 8; }

std::vector<Ref<Object>> ComputerMen() {
    const auto& men = InGameState_Script::instance->oponents;
    return {men.begin(), men.end()};
}

float DepthOf(const Ref<Object>& man) { return man->position().z; }
}   // namespace

Vec3 Player_Script::CariLokasiAman() {
    const Vec3 here = object().position();
    const float room_m = float(chance.whole(0, 9) + 10);
    const auto ring = GetBasicPosition(here.x, here.y, here.z);
    std::vector<int> points = RingPointsWorthTrying(here);
    if (IsUnpredictableSpell(ScorerTimeHUD::instance->minutes)) chance.shuffle(points);

    const auto crowdAt = [&](int point) {
        return std::ranges::count_if(InGameState_Script::instance->players, [&](const Ref<Object>& man) {
            return IsInSquare(man->position(), here, 1.5f * room_m) &&
                   IsInSquare(man->position(), GetBasicPosition(ring, point), room_m / 2);
        });
    };
    const Vec3 best = GetBasicPosition(ring, std::ranges::min(points, {}, crowdAt));
    const float x = best.x + chance.real(-kSpotScatter_m, kSpotScatter_m);
    const float z = best.z + chance.real(-kSpotScatter_m, kSpotScatter_m);
    return {std::clamp(x, -35.0f, 35.0f), best.y, std::clamp(z, -52.0f, 52.0f)};
}

Vec3 Player_Script::CariLokasiAman_HindariLawan() {
    const auto opposite = [this](int ordinal) { return OppositeSector(GetMataAnginAktif(mapMataAngin, ordinal)); };
    int entry = 0;
    if (mapMataAngin.size() == 1) entry = std::abs(opposite(1) - 1) % 8;
    if (mapMataAngin.size() == 2) entry = std::abs((opposite(1) + opposite(2)) / 2 - 1) % 8;
    const Vec3 here = object().position();
    const Vec3 spot = GetBasicPosition(here.x, here.y, here.z)[entry];
    if (InGameState_Script::instance->isTraceOponentAction)
        WriteLog(text("CariLokasiAman_HindariLawan count ", mapMataAngin.size(), " | entry ", entry, " | spot ", spot.x,
                      " ", spot.z));
    return spot;
}

int Player_Script::GetMataAnginAktif(const OrderedMap<int, Ref<Object>>& sectors, int ordinal) {
    int counted = 0;
    for (const auto& [sector, man] : sectors) {
        if (sector > 0) ++counted;
        if (counted == ordinal) return sector;
    }
    return -1;
}

bool Player_Script::IsCaseLawanBerkuasa() const {
    const InGameState_Script& match = *InGameState_Script::instance;
    const auto& before = match.sphere->prevOwner;
    return match.sphereState == 2 || (match.sphereState == 0 && before && before->tag == tags::kPlayerLawan);
}

std::vector<Ref<Object>> Player_Script::GetSasaranLawanCore() const {
    std::vector<Ref<Object>> men = ComputerMen();
    std::erase_if(men, [](const Ref<Object>& man) { return DepthOf(man) >= 5; });
    return men;
}

std::vector<Ref<Object>> Player_Script::GetSasaranLawanCoreTerdekat(const Object* excluded) const {
    std::vector<Ref<Object>> rest = ComputerMen(), foremost;
    std::erase_if(rest, [excluded](const Ref<Object>& man) { return man.get() == excluded; });
    while (foremost.size() < 3 && !rest.empty()) {
        const auto next = std::ranges::min_element(rest, {}, DepthOf);
        foremost.push_back(*next);
        rest.erase(next);
    }
    Ref<Object> fourth;
    for (const auto& man : rest) {
        if (fourth && DepthOf(man) >= DepthOf(fourth)) continue;
        fourth = man;
        if (chance.odds(0.5f)) break;
    }
    if (fourth) foremost.push_back(fourth);
    return foremost;
}

Vec3 Player_Script::GetBuangBolaLawan() const {
    const InGameState_Script& match = *InGameState_Script::instance;
    const Vec3 ball = match.sphere->position();
    const float side = ball.x < 0 ? -1 : 1;
    return DepthOf(match.keeper_oponent) > 40 ? Vec3{20 * side, ball.y, 58} : Vec3{60 * side, ball.y, 22};
}

Vec3 Player_Script::GetRunAmanLawan(const Object* runner) {
    const InGameState_Script& match = *InGameState_Script::instance;
    if (!match.sphere->inputPlayer) return {};
    kitaTerdekat5m = nullptr;
    for (const auto& man : match.playersScript)
        if (man->distanceToBola < 5_m) kitaTerdekat5m = man->object();
    const auto fromBall = [&](const Ref<Object>& man) {
        return man.get() == runner ? rootOf(INFINITY) : squaredDistance(man->position(), match.sphere->position());
    };
    return std::ranges::min(match.oponents, {}, fromBall)->position();
}
