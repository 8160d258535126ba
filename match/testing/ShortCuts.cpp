#include "match/testing/ShortCuts.hpp"

#include "engine/control/control.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/ScorerTimeHUD.hpp"

void SetMatchClock(int minute) {
    ScorerTimeHUD& clock = *ScorerTimeHUD::instance;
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
}
