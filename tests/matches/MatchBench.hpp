#pragma once
#include <functional>
#include <string_view>

#include "app/Program.hpp"
#include "tests/matches/MatchNotes.hpp"
#include "tests/matches/ScriptedUser.hpp"
#include "tests/matches/WayIn.hpp"
#include "tests/remembered/CourseOfPlay.hpp"

/// The real game with somebody before it, on its way into a match. One a process: class-wide values outlive a game.
class MatchBench {
public:
    /// Without a window.
    explicit MatchBench(std::string_view skill = "idle", uint64_t seed = 1);
    MatchBench(std::string_view skill, const Options& options);
    static Options WithoutAWindow(uint64_t seed);
    static Options InAWindow();

    static constexpr float kLongestMatch_s = 2400;   ///< with its menus; one that takes longer hangs
    void Run(float seconds);
    [[nodiscard]] bool RunUntil(const std::function<bool()>& test, float limit_s);
    [[nodiscard]] bool RunUntil(InGameState state, float limit_s);
    /// From PassMenus on the course of play is not summed up. How it goes from BeginAfresh on depends neither on how
    /// long the menus between them took nor on what they drew by lot.
    void PassMenus();
    static inline float dawdles_s = 0;   ///< in menus
    void BeginAfresh();
    void OpenMatch();   ///< both, up to the panel before the match
    /// As soon as it can be; the game then runs on for a while. Throws when it never can.
    void Tap(std::string_view widget, float within_s, float then_s);
    /// Only as far as the hub of the league, before its first week. Throws when that does not come.
    void StopInTheHub();
    /// Through opening and kick-off. Then the user takes his hands off, and the test's own can begin.
    void KickOff();
    static void SetClock(int minute);
    static void RefillItems();   ///< who has one habit never runs out of what it takes
    bool IsOver() const;         ///< the match has been played, and the menus are back

    Program game;
    Ref<WayIn> wayIn;
    Ref<ScriptedUser> user;
    Ref<MatchNotes> notes;
    Ref<CourseOfPlay> course;

private:
    struct StillChance;
    Ref<Component> stillChance_;
};
