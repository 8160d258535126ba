#pragma once
#include "match/engine/InGameState_Script.hpp"
#include "tests/matches/MatchBench.hpp"

/// The match of the context has ended so, and hands its result out.
inline void EndMatch(int ours, int theirs) {
    auto& game = *InGameState_Script::instance;
    game.score_kita = ours, game.score_lawan = theirs;
    game.resultHandedOut = false, game.isOnTesting = true;
    game.Klik_PopupEndResume_Continue();
    game.isOnTesting = false;
}

/// From the hub's play button to the last minute of a real match, which ends so.
inline bool ReachTheWhistle(MatchBench& bench, int ours, int theirs) {
    ScriptedUser& user = world.create("User").add<ScriptedUser>(*Skill::Named("idle"), 1);
    auto& game = *InGameState_Script::instance;
    const bool kickedOff = bench.RunUntil(InGameState::PLAYING, 180);
    bench.SetClock(45);
    const bool secondHalf =
        kickedOff && bench.RunUntil([&] { return game.bFirstHalf == 1 && game.state == InGameState::PLAYING; }, 180);
    destroy(user.object());
    bench.Run(1);
    game.score_kita = ours, game.score_lawan = theirs;
    bench.SetClock(90);
    return secondHalf;
}
