#pragma once
#include <string>

#include "competitions/MatchSchedule.hpp"
#include "content/ClassTeam.hpp"
#include "engine/ui/ui.hpp"

/// What the weeks of the running season and those of the archive show alike.
namespace weeks {
inline std::string Label(int index) { return Ui::translated("UI_WEEK", {text(index + 1)}); }

inline bool HasTwoTeams(const MatchSchedule& week) {
    return week.timKita != week.timLawan && ClassTeam::Registered(week.timKita) && ClassTeam::Registered(week.timLawan);
}

/// Of a win, a draw or a defeat, by its name in the theme.
inline const char* ColourOf(int ours, int theirs) { return ours > theirs ? "green" : ours == theirs ? "soga" : "red2"; }
inline const char* ColourOf(const MatchSchedule& week) { return ColourOf(week.skorKita, week.skorLawan); }
}   // namespace weeks
