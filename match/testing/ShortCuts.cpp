/*
 * Brings a match into a wanted state by writing straight into its live objects, through text
 * commands or a direct call. The handlers look up the match and the clock when a command arrives,
 * so these must exist by then, but not yet when the commands are registered. Words that do not
 * parse fail the check with a hint at what was wanted.
 */
#include "match/testing/ShortCuts.hpp"

#include "engine/control/control.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/player/Player_Script.hpp"

void SetMatchClock(int minute) {
    ScorerTimeHUD& clock = *ScorerTimeHUD::instance;
    // One second past the full minute, divided by the clock's multiplier: minute 44 gives 2641 /
    // multiplier_effect.
    clock.timeMatch = (float(minute) * 60 + 1) / clock.multiplier_effect;
    clock.minutes = minute;
}

void AddShortCutCommands() {
    Control::command("minute", "minute 44", [](std::string_view words) {
        int minute = 0;
        check(exposed::parse(words, minute), "wanted a minute");
        SetMatchClock(minute);
    });
    Control::command("least-power", "least-power 20", [](std::string_view words) {
        check(exposed::parse(words, InGameState_Script::instance->avgPowerMinimum), "wanted percent");
    });
    Control::command("score", "score 2 0", [](std::string_view words) {
        Vec2 goals;
        check(exposed::parse(words, goals), "wanted our goals and theirs");
        InGameState_Script::instance->score_kita = int(goals.x);
        InGameState_Script::instance->score_lawan = int(goals.y);
    });
    // Their goal is at 0 56, a touchline at 39 0. The user's striker is the last who touched it.
    Control::command("ball", "ball 0 56", [](std::string_view words) {
        Vec2 place;
        check(exposed::parse(words, place), "wanted its place, across and along the pitch");
        InGameState_Script& match = *InGameState_Script::instance;
        match.sphere->Free();
        match.SetLastTouched(match.playersScript[9]->object());
        // The second number becomes z, and the height is fixed at 1: "ball 0 56" gives (0, 1, 56).
        match.sphere->SetPosition({place.x, 1, place.y});
    });
}
