/*
 * Writes the running match as JSON text, put together by hand from the live objects. Each man
 * becomes one object through ReportedMan: the user's outfield players first, then the computer's,
 * then the two keepers.
 */
#include "match/engine/PitchReport.hpp"

#include "match/ball/GoalKeeper_Script.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/player/Player_Script.hpp"

// Without a man this is the bare JSON null, not a quoted word.
static std::string ReportedName(const Ref<Object>& man) { return man ? exposed::quoted(man->name()) : "null"; }

// Outfield players and keepers number their states by different enums, so the same number means
// different things for them.
static std::string ReportedMan(const Object& man, int state) {
    return text(R"({"name":)", exposed::quoted(man.name()), R"(,"at":)", exposed::json(man.position()), R"(,"yaw":)",
                int(yawOf(man.forward())), R"(,"state":)", state, R"(,"clip":)",
                exposed::quoted(man.get<Animator>()->stateName()), "}");
}

std::string PitchReport() {
    const auto& match = *InGameState_Script::instance;
    // Comes before the ball and the men are touched.
    check(match.OnGameMode, "no match is running");
    const Sphere& ball = *match.sphere;
    std::string men;
    for (const auto& team : {match.playersScript, match.oponentsScript})
        for (const auto& man : team) men += ReportedMan(man->object(), int(man->state)) + ",";
    men += ReportedMan(*match.keeper, int(match.keeper_script->state)) + ",";
    // The last man has no comma after him, which keeps the list valid JSON.
    men += ReportedMan(*match.keeper_oponent, int(match.keeper_oponent_script->state));
    return text(R"({"state":)", int(match.state), R"(,"minute":)", ScorerTimeHUD::instance->minutes, R"(,"score":[)",
                match.score_kita, ",", match.score_lawan, R"(],"ball":{"at":)", exposed::json(ball.position()),
                R"(,"speed":)", length(ball.rgBody->velocity()), R"(,"owner":)", ReportedName(ball.owner),
                R"(},"controlled":)", ReportedName(ball.inputPlayer), R"(,"men":[)", men, "]}");
}
