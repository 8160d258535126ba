#include "tests/matches/ShotList.hpp"

#include "match/ball/GoalKeeper_Steps.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "tests/matches/Statistics.hpp"

namespace {
nlohmann::ordered_json Describe(const GoalKeeper_Script& keeper) {
    const Sphere& ball = *keeper.sphere;
    const Vec3 here = keeper.position(), comesTo = ball.ComesTo(here.z, 1);
    const Vec3 crosses = keeping::CrossesLineAt(keeper);
    return {{"by", keeper.isGoalKeeperKita ? "computer" : "user"},
            {"minute", ScorerTimeHUD::instance->minutes},
            {"curl", ball.IsCurled()},
            {"from_m", Rounded(flatDistance(keeper.afterShootPosition, here))},
            {"mps", Rounded(length(ball.rgBody->velocity()))},
            {"aside_m", Rounded(comesTo.x - here.x)},
            {"height_m", Rounded(comesTo.y)},
            {"goal_x", Rounded(crosses.x)},
            {"goal_y", Rounded(crosses.y)},
            {"keeper_out_m", Rounded(kGoalLine_z - std::fabs(here.z))},
            {"run_seen_s", Rounded(keeper.seenComing_s)},
            {"surprised", keeping::IsSurprised(keeper)},
            {"expected", keeper.expectsShot},
            {"goal", false}};
}
}   // namespace

void ShotList::onLate() {
    const InGameState_Script& match = *InGameState_Script::instance;
    if (!match.OnGameMode) return;
    for (const auto& keeper : {match.keeper_script, match.keeper_oponent_script})
        if (Vec3& latest = latestFrom_[keeper->isGoalKeeperKita]; keeper->latestShotFrom != latest) {
            latest = keeper->latestShotFrom;
            shots.push_back(Describe(*keeper));
        }
    for (const std::array<int, 2> now{match.score_kita, match.score_lawan}; const bool byUser : {true, false})
        if (now[!byUser] > std::exchange(score_[!byUser], now[!byUser]) && !shots.empty() &&
            (shots.back()["by"] == "user") == byUser)
            shots.back()["goal"] = true;
}
