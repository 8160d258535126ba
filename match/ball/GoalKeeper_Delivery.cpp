// Whom a keeper gives the ball to, and how.
#include <algorithm>
#include <array>
#include <cmath>

#include "match/ball/BallFlight.hpp"
#include "match/ball/GoalKeeper_Steps.hpp"
#include "match/player/Player_Script.hpp"

namespace keeping {
namespace {
constexpr float kSafeLead_s = 0.7f;
constexpr SquaredDistance kNobodyNear = rootOf(50);   // 7.1 m

/// Metres from the nearest opponent to the mate, or to the last half of the ball's way to him.
float RoomFor(const Keeper& keeper, const Player_Script& mate) {
    const Vec3 place = mate.position(), halfway = mix(keeper.position(), place, 0.5f);
    float room_m = 100;
    for (const auto& opponent : Rivals(keeper))
        for (const Vec3 point : {place, mix(halfway, place, 0.5f), halfway})
            room_m = std::min(room_m, flatDistance(opponent->position(), point));
    return room_m;
}

/// By so much his team is first where the ball comes down to a man. Opponents set off later: they must see its way.
float LeadOfHisTeam_s(const Keeper& keeper, Vec3 velocity) {
    constexpr float kRuns_mps = 5.5f, kReach_m = 1, kHighest_m = 2.2f, kSees_s = 0.5f;
    constexpr float kLongest_s = 4, kLook_s = 0.05f;
    BallFlight ball{PlaceInHands(keeper), velocity, keeper.sphere->rgBody->drag()};
    float matesCome_s = kLongest_s;
    for (float flown_s = 0; flown_s < kLongest_s; flown_s += kLook_s) {
        const auto getThere = [&](const auto& team, float run_s) {
            return ball.at.y < kHighest_m &&
                   std::ranges::any_of(
                       team,
                       [&](const auto& man) {
                           return flatDistance(man->position(), ball.at) < kReach_m + kRuns_mps * std::max(run_s, 0.0f);
                       });
        };
        if (matesCome_s == kLongest_s && getThere(Mates(keeper), flown_s)) matesCome_s = flown_s;
        if (getThere(Rivals(keeper), flown_s - kSees_s)) return flown_s - matesCome_s;
        for (float step_s = 0; step_s < kLook_s; step_s += BallFlight::kStep_s) ball.Step(Physics::kGravity);
    }
    return kLongest_s - matesCome_s;
}

/// It comes to him low, and not too hard to stop. Only what is kicked comes down from high above.
Delivery DeliveryTo(const Keeper& keeper, Player_Script& mate, std::string_view clip) {
    struct Pace {
        std::string_view clip;
        float rises_mps, least_mps, perMetre_mps;
    };
    constexpr Pace kPaces[] = {
        {Keeper::animasiPassHand_Under, 1, 11.5f, 0.52f},
        {Keeper::animasiPassHand_Over, 2.5f, 10.5f, 0.63f},
        {Keeper::animasiKickKiper, 12, 0, 0.72f},
    };
    const Pace& pace = *std::ranges::find(kPaces, clip, &Pace::clip);
    const Vec3 way = flat(mate.position() - PlaceInHands(keeper));
    const float speed_mps = pace.least_mps + pace.perMetre_mps * length(way);
    const Vec3 velocity = atHeight(normalised(way) * speed_mps, pace.rises_mps);
    return {&mate, velocity, LeadOfHisTeam_s(keeper, velocity)};
}

/// The man he has in mind, when that one is free. Else who is freest of those who are neither near nor deep in an end.
Delivery ChooseMate(const Keeper& keeper, std::string_view clip, int number) {
    constexpr float kNearest_m = 9, kFurthestThrow_m = 36, kDeep_z = 33;
    const bool kicks = clip == Keeper::animasiKickKiper;
    Delivery best;
    for (const auto& man : Mates(keeper)) {
        const float way_m = flatDistance(keeper.position(), man->position());
        const bool inRange = kicks ? way_m > kFurthestThrow_m : way_m > kNearest_m && way_m < kFurthestThrow_m;
        if (!inRange || std::abs(man->position().z) >= kDeep_z) continue;
        const Delivery delivery = DeliveryTo(keeper, *man, clip);
        if (man->no == number && delivery.lead_s >= kSafeLead_s) return delivery;
        if (delivery.lead_s > best.lead_s) best = delivery;
    }
    return best;
}
}   // namespace

/// With nobody free he kicks it far up the pitch, where it does no harm when an opponent gets it.
const char* ChooseThrow(const Keeper& keeper) {
    std::array clips{Keeper::animasiPassHand_Under, Keeper::animasiPassHand_Over};
    if (chance.whole(0, 99) <= 49) std::swap(clips[0], clips[1]);
    if (!IsInOpenPlay(keeper)) return clips[0];
    for (const char* clip : clips)
        if (ChooseMate(keeper, clip, -1).lead_s >= kSafeLead_s) return clip;
    return Keeper::animasiKickKiper;
}

Delivery ChooseDelivery(const Keeper& keeper) {
    const std::string_view clip = keeper.animasiPassHand;
    const int number = Has(clip, "under") ? keeper.GetSasaranPassHandTerdekat() : chance.whole(0, 5);
    const Delivery delivery = ChooseMate(keeper, clip, number);
    return delivery.mate ? delivery : DeliveryTo(keeper, *Mates(keeper).back(), clip);
}
}   // namespace keeping

int GoalKeeper_Script::GetSasaranPassHandTerdekat() const {
    const auto toBall = [](const Ref<Player_Script>& man) { return man->distanceToBola; };
    return std::ranges::min(keeping::Mates(*this), {}, toBall)->no;
}

Vec3 GoalKeeper_Script::GetPemainTerdekat() const {
    using namespace keeping;
    constexpr SquaredDistance kLongestShortPass = 30_m;
    constexpr float kUnmarked_m = 5;
    std::vector<Vec3> free;
    for (const auto& man : Mates(*this))
        if (man->distanceToBola > kNobodyNear && man->distanceToBola < kLongestShortPass &&
            man->mapTriggerLain.empty() && RoomFor(*this, *man) >= kUnmarked_m)
            free.push_back(man->object().position());
    return free.empty() ? Vec3{0, 3, 0} : chance.pick(free);
}

bool GoalKeeper_Script::IsLagiSendirianAman() const {
    const auto isNear = [](const Ref<Player_Script>& man) { return man->distanceToBola < keeping::kNobodyNear; };
    return std::ranges::none_of(inGame->playersScript, isNear) && std::ranges::none_of(inGame->oponentsScript, isNear);
}
