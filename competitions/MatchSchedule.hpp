#pragma once

class ClassMatch;

/// The weeks of a league season.
class MatchSchedule {
public:
    /// Keeps the week's score and opens the next week.
    static void UpdateLiga_ActiveWeekAfterMatch(const ClassMatch& /*match*/) {}
};
