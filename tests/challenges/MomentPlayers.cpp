// Golden moments are played as matches are. The plan: from so many m he shoots, and whether he uses his items.
// At a corner: so many s he lets the men run, then he crosses to the man of that place of the level.
#include <bit>

#include "match/engine/InGameState_Script.hpp"
#include "modes/InGameExtended.hpp"
#include "tests/challenges/Players.hpp"

namespace {
void BeginMoment(ChallengeBench& bench) {
    bench.Tap("challenge-play/begin");
    bench.Run(0.1f);
}

void PlayOn(ChallengeBench& bench, float shootsWithin_m, bool usesItems, const Scatter& scatter) {
    const float unsure = scatter(1);
    Skill skill = *Skill::Named(unsure == 0 ? "strong" : "average");
    skill.shootsWithin_m = shootsWithin_m + unsure;
    skill.picksCorner = true;
    skill.items = usesItems ? "D" : "";
    Object& person = world.create("Person");
    person.add<ScriptedUser>(skill, std::bit_cast<uint32_t>(unsure));
    bench.AwaitOutcome();
    person.setActive(false);
    destroy(&person);
}

void PickReceiver(ChallengeBench& bench, size_t place) {
    const InGameState_Script& match = *InGameState_Script::instance;
    for (size_t press = 0; press < match.playersScript.size(); ++press) {
        if (match.assistCornerKick_Penerima == match.listCornerKickSasaran.at(place)) return;
        bench.Tap("cornerButtons/corner-target");
    }
}
}   // namespace

std::vector<Plan> WatchMoment(ChallengeBench& bench) {
    BeginMoment(bench);
    bench.AwaitOutcome();
    std::vector<Plan> plans;
    for (const float usesItems : {0.0f, 1.0f})
        for (const float within_m : {16.0f, 20.0f, 24.0f, 28.0f}) plans.push_back({usesItems, within_m});
    return plans;
}

void PlayMoment(ChallengeBench& bench, Plan plan, const Scatter& scatter) {
    BeginMoment(bench);
    PlayOn(bench, plan.aim, plan.when_s > 0, scatter);
}

std::vector<Plan> WatchCorner(ChallengeBench& bench) {
    BeginMoment(bench);
    bench.Run(10);
    std::vector<Plan> plans;
    for (size_t place = 0; place < InGameState_Script::instance->listCornerKickSasaran.size(); ++place)
        for (const float wait_s : {1.0f, 2.0f, 4.0f}) plans.push_back({wait_s, float(place)});
    return plans;
}

void PlayCorner(ChallengeBench& bench, Plan plan, const Scatter& scatter) {
    constexpr float kOfWaiting_s = 0.3f, kShootsWithin_m = 18;
    BeginMoment(bench);
    bench.Run(plan.when_s + scatter(kOfWaiting_s));
    PickReceiver(bench, size_t(plan.aim));
    bench.Tap("corner-cross");
    PlayOn(bench, kShootsWithin_m, false, scatter);
}

/// To whoever is marked when he may take it; what comes of it is left to him.
void CrossBlindly(ChallengeBench& bench, float after_s) {
    BeginMoment(bench);
    bench.Run(after_s);
    bench.Tap("corner-cross");
}
