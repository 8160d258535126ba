#pragma once
#include <map>
#include <vector>

#include "content/ClassMatch.hpp"

/// What the other teams of a cup play while the user plays his matches. Nothing of it is stored: it follows from the
/// draw and from his own records, and stays as it is until he plays that round again.
namespace others {
using Teams = std::vector<int>;                    ///< team ids
using OwnMatches = std::map<int, ClassMatchPtr>;   ///< the user's, by level

struct Tie {
    int first, second, goalsOfFirst, goalsOfSecond;
};
struct Place {
    int team, points = 0, ahead = 0;   ///< ahead: goals scored less those conceded
};

struct Group {
    int user;
    Teams opponents;    ///< as he meets them
    int pointsNeeded;   ///< by the user, to go on: then he is among the first two
    Teams drawnOn;      ///< teams whom he meets after the group: if they are in it, they go on, too
};
struct Standing {
    std::vector<Place> table;     ///< from the first
    std::vector<Tie> lastRound;   ///< without the user's match
};
/// As far as he has played its matches, whose levels begin with 0.
Standing PlayGroup(const Group& group, const OwnMatches& own);

/// The other matches of a knock-out's round, from 0, in which he has played that match. He meets
/// the opponents in this order, so each of them wins until then. Whom they beat comes from the candidates, the
/// likeliest first.
std::vector<Tie> PlayKnockOut(const Teams& opponents, Teams candidates, int round, const ClassMatch& own);
}   // namespace others
