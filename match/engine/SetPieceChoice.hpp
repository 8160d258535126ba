#pragma once
#include <span>
#include <vector>

#include "match/player/Player_Script.hpp"

/// Picks the men of a team for a set piece, one after another: nobody twice, nobody who is out of play, never the
/// taker.
class SetPieceChoice {
public:
    explicit SetPieceChoice(std::span<const Ref<Player_Script>> team, int takerNo = -1)
        : team(team), takerNo(takerNo) {}

    /// Of those who are left, the one with the smallest measure; the first of equals. None when nobody is left.
    template <class Measure>
    Ref<Player_Script> Next(Measure measure) {
        Ref<Player_Script> best;
        std::invoke_result_t<Measure, const Player_Script&> least{};
        for (const auto& man : team) {
            if (man->temporallyUnselectable || man->no == takerNo || std::ranges::count(chosen, man) > 0) continue;
            if (const auto his = measure(*man); !best || his < least) best = man, least = his;
        }
        if (best) chosen.push_back(best);
        return best;
    }

    std::vector<Ref<Player_Script>> chosen;

private:
    std::span<const Ref<Player_Script>> team;
    int takerNo;
};
