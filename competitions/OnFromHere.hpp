#pragma once
#include <string>

#include "engine/core.hpp"

class BundleMatch;

/// What was played last, over restarts: from there one key leads on.
struct OnFromHere {
    static void NoteCompetition();   ///< a match of the one that ClassRuntime describes begins
    static void NoteTeams();         ///< so does a match or challenge of its two teams

    /// The competition of the last match. Before the first one: the favourite team's league, else another of its own.
    static Ref<BundleMatch> Competition();
    /// "Week 8: Singapore" and in a second line "8 points to gold", after the team that plays if that is not the
    /// favourite. Of a cup its round, of a duel its name, of a league that has not begun nothing.
    static std::string NextMatch();

    /// Opens that competition where its next match can be started.
    static void Open();
    static bool HasOpened();   ///< for the competition that opens: whether that was by Open; tells it once
    /// Gives sides that are still open to the favourite and to the last opponent, before the first one to another team.
    static void FillTeams();
};
