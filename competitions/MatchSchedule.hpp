#pragma once
#include <string>
#include <string_view>
#include <vector>

class ClassMatch;

/// One week of a league, and the season that is being played: one match against each other team.
class MatchSchedule {
public:
    int timKita = 0, timLawan = 0;     ///< the user's team and its opponent
    int week = 0;                      ///< from 0
    int skorKita = 0, skorLawan = 0;   ///< 0 until it is played
    int status = kLocked;
    std::string waktu;   ///< date and hour of its last result; empty until then
    static constexpr int kLocked = 0, kOpen = 1;

    bool HasResult() const { return !waktu.empty(); }
    int Points() const { return PointsFor(skorKita, skorLawan); }
    static int PointsFor(int ours, int theirs) { return ours > theirs ? 3 : ours == theirs ? 1 : 0; }

    static constexpr const char *separator = "xMschMx", *separator_pilihan = "xLMschMLx";   ///< of fields, of weeks
    std::string ToStringData() const;
    void ToObject(std::string_view data);   ///< what is missing or no number is 0
    void ToObjectStatic(std::string_view data) { ToObject(data); }

    // ---- the current season
    static std::vector<MatchSchedule> listSchedule;
    static inline int gameId = 0, jagoan = 0;   ///< its competition and the user's team
    static inline int lastActiveIndex = 0;      ///< the last open week, when it was loaded
    static inline int revision = 0;             ///< rises whenever it changes

    static void Load(int gameIdVal, int jagoanVal);       ///< the stored one, else a new one, which it stores
    static void Generate(int gameIdVal, int jagoanVal);   ///< draws a new one
    static void Save();
    static void Reset();   ///< the next Load draws a new one
    /// Keeps the week's score and opens the next week.
    static void UpdateLiga_ActiveWeekAfterMatch(const ClassMatch& match);
    static MatchSchedule* WeekAt(int index);   ///< none beyond the season
    static int PointsWonIn(int index);         ///< 0 for a week that has not been played
    static bool IsOver() { return !listSchedule.empty() && listSchedule.back().HasResult(); }

    // ---- seasons as texts
    static std::string ToStringPilihan();   ///< the current one
    static std::vector<MatchSchedule> ToObjectPilihan(std::string_view data);
    static int LastOpenWeek(const std::vector<MatchSchedule>& weeks);
    static bool checkIfScheduleEverUsed(std::string_view data);   ///< a week after the first is open
};
