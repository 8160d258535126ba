#include "competitions/OtherMatches.hpp"

#include <algorithm>
#include <limits>
#include <tuple>

#include "competitions/MatchSchedule.hpp"
#include "core/Utiliti.hpp"
#include "engine/base/chance.hpp"
#include "engine/base/spelling.hpp"

namespace {
using namespace others;

struct Goals {
    int first, second;
};
constexpr Goals kScores[] = {{1, 0}, {2, 1}, {2, 0}, {3, 1}, {0, 1}, {1, 2}, {0, 2}, {1, 3}, {1, 1}, {0, 0}, {2, 2}};
constexpr int kWonByFirst = 4, kDecided = 8;   // of these
constexpr size_t kGoOn = 2;                    // of a group

Chance LotsOf(const ClassMatch& own) { return Chance(fingerprint(text(own.tanggal, own.level))); }

// ---- a group

using Days = std::vector<std::pair<size_t, size_t>>;   // who meets whom, by their places among the opponents

/// On the day on which the user meets an opponent, those equally far from that one meet each other. If the opponents
/// are even in number one of them rests, and the user does on one more day, which belongs to his last match.
Days MatchesBeside(size_t ownMatch, size_t opponents) {
    const size_t circle = opponents | 1, lastDay = ownMatch + 1 == opponents ? circle - 1 : ownMatch;
    Days matches;
    for (size_t day = ownMatch; day <= lastDay; ++day)
        for (size_t apart = 1; apart <= circle / 2; ++apart) {
            const size_t one = (day + apart) % circle, other = (day + circle - apart) % circle;
            if (one < opponents && other < opponents) matches.emplace_back(one, other);
        }
    return matches;
}

class Table {
public:
    explicit Table(const Group& group) : group_(group), places_{{group.user}} {
        for (const int team : group.opponents) places_.push_back({team});
    }

    void Count(int team, int scored, int conceded) {
        Place& place = *std::ranges::find(places_, team, &Place::team);
        place.points += MatchSchedule::PointsFor(scored, conceded);
        place.ahead += scored - conceded;
    }
    void Count(const Tie& tie) {
        Count(tie.first, tie.goalsOfFirst, tie.goalsOfSecond);
        Count(tie.second, tie.goalsOfSecond, tie.goalsOfFirst);
    }
    /// Among equals the goals decide. In the end those come first who go on.
    std::vector<Place> Ranked(bool complete) const {
        std::vector<Place> ranked = places_;
        const auto merit = [&](const Place& place) {
            const bool user = place.team == group_.user;
            const int amongEquals =
                !user ? GoesOn(place.team)
                : complete && place.points < group_.pointsNeeded
                    ? -1
                    : 2;
            return std::tuple(place.points, complete ? amongEquals : 0, place.ahead, amongEquals);
        };
        std::ranges::stable_sort(ranked, std::greater(), merit);
        return ranked;
    }
    /// Teams that the complete table has on the wrong side of the line, the user above all.
    int Misplaced() const {
        constexpr int kUserCounts = 10;
        const std::vector<Place> ranked = Ranked(true);
        int misplaced = 0;
        for (size_t i = 0; i < ranked.size(); ++i) {
            const bool above = i < kGoOn;
            if (ranked[i].team != group_.user) misplaced += !above && GoesOn(ranked[i].team);
            else if (above != (ranked[i].points >= group_.pointsNeeded)) misplaced += kUserCounts;
        }
        return misplaced;
    }
    bool GoesOn(int team) const { return Utiliti::isIn(team, group_.drawnOn); }

private:
    const Group& group_;
    std::vector<Place> places_;
};

/// What would spoil the table later: a team that goes on loses points to one that does not.
int Upsets(const Table& table, const std::vector<Tie>& ties) {
    return int(std::ranges::count_if(ties, [&](const Tie& tie) {
        const int better = table.GoesOn(tie.first) - table.GoesOn(tie.second);
        return better * (tie.goalsOfFirst - tie.goalsOfSecond) <= 0 && better != 0;
    }));
}

/// Of some rounds drawn by lot the one that suits the draw best.
std::vector<Tie> PlayDay(const Group& group, const Table& before, size_t ownMatch, Chance lots) {
    constexpr int kTries = 40;
    std::vector<Tie> best;
    int leastOdd = std::numeric_limits<int>::max();
    for (int i = 0; i < kTries && leastOdd > 0; ++i) {
        Table after = before;
        std::vector<Tie> ties;
        for (const auto& [one, other] : MatchesBeside(ownMatch, group.opponents.size())) {
            const Goals goals = kScores[lots.whole(0, int(std::size(kScores)) - 1)];
            ties.push_back({group.opponents[one], group.opponents[other], goals.first, goals.second});
            after.Count(ties.back());
        }
        const bool complete = ownMatch + 1 == group.opponents.size();
        const int odd = complete ? after.Misplaced() : Upsets(before, ties);
        if (odd < leastOdd) leastOdd = odd, best = ties;
    }
    return best;
}

// ---- a knock-out

/// One of its branches, won by that team. The matches go into `byRound`, the winner first.
void PlayBranch(int winner, int rounds, Teams& candidates, std::vector<std::vector<std::pair<int, int>>>& byRound) {
    if (rounds == 0 || candidates.empty()) return;
    const int beaten = candidates.front();
    candidates.erase(candidates.begin());
    byRound[size_t(rounds) - 1].emplace_back(winner, beaten);
    PlayBranch(winner, rounds - 1, candidates, byRound);
    PlayBranch(beaten, rounds - 1, candidates, byRound);
}
}   // namespace

others::Standing others::PlayGroup(const Group& group, const OwnMatches& own) {
    Table table(group);
    std::vector<Tie> lastRound;
    size_t match = 0;
    for (; match < group.opponents.size() && own.contains(int(match)); ++match) {
        const ClassMatch& played = *own.at(int(match));
        table.Count(group.user, played.skorKita, played.skorLawan);
        table.Count(group.opponents[match], played.skorLawan, played.skorKita);
        lastRound = PlayDay(group, table, match, LotsOf(played));
        for (const Tie& tie : lastRound) table.Count(tie);
    }
    return {table.Ranked(match == group.opponents.size()), lastRound};
}

std::vector<others::Tie> others::PlayKnockOut(const Teams& opponents, Teams candidates, int round,
                                              const ClassMatch& own) {
    std::vector<std::vector<std::pair<int, int>>> byRound(opponents.size());
    for (size_t i = 0; i < opponents.size(); ++i) PlayBranch(opponents[i], int(i), candidates, byRound);
    Chance lots = LotsOf(own);
    std::vector<Tie> ties;
    for (const auto& [winner, beaten] : byRound.at(size_t(round))) {
        const int score = lots.whole(0, kDecided - 1);
        const Goals goals = kScores[score];
        const bool winnerFirst = score < kWonByFirst;
        ties.push_back({winnerFirst ? winner : beaten, winnerFirst ? beaten : winner, goals.first, goals.second});
    }
    return ties;
}
