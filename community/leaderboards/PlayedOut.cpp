/*
 * Plays an invented round robin for the teams of a table and lifts the rows that lag behind it. A
 * period is first turned into a first and a last day; then the teams are copied, put in order of
 * id and taken through the days one by one, each match adding to both of its teams. Last, a shown
 * row takes over the played sums where these are ahead. Nothing is drawn at random: strengths and
 * results are computed from league, day and pairing, so past days come out the same each time. The
 * only thing kept between calls is the day number behind the yearly table.
 */
#include "community/leaderboards/PlayedOut.hpp"

#include <algorithm>
#include <chrono>

#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"

namespace {
namespace played_out {
using Standings = std::vector<ScoreKlasemen>;
using Days = std::chrono::sys_days;

constexpr const char* kSinceKey = "STANDINGS_SINCE_";
constexpr int kPlayedBefore_days = 75;   // when the player comes: a ladder that he can climb within the weeks after

// Mixes the bits of a seed into an even spread. Unsigned arithmetic wraps by definition, so a seed
// gives the same number on every device.
uint64_t Lot(uint64_t seed) {
    seed += 0x9e3779b97f4a7c15;
    seed = (seed ^ (seed >> 30)) * 0xbf58476d1ce4e5b9;
    seed = (seed ^ (seed >> 27)) * 0x94d049bb133111eb;
    return seed ^ (seed >> 31);
}
// Nested, so that the place of a value counts: (1, 2, 0) and (2, 1, 0) give different lots.
uint64_t Lot(uint64_t a, uint64_t b, uint64_t c) { return Lot(Lot(Lot(a) ^ b) ^ c); }

/// From the weakest, 0, to the strongest, 1.
std::vector<float> StrengthsOf(const Standings& teams, int league) {
    const auto lot = [league](const ScoreKlasemen& team) { return Lot(uint64_t(league), uint64_t(team.tim), 0); };
    std::vector<float> strengths;
    for (const ScoreKlasemen& team : teams) {
        // A team's strength is the share of the others whose lot is lower: four teams with
        // different lots get 0, 1/3, 2/3 and 1. The division needs two teams or more, which Add
        // has made sure of.
        const auto weaker = std::ranges::count_if(teams, [&](const auto& other) { return lot(other) < lot(team); });
        strengths.push_back(float(weaker) / float(teams.size() - 1));
    }
    return strengths;
}

void Note(ScoreKlasemen& team, int goals, int against) {
    ++team.jumlah;
    team.win += goals > against, team.draw += goals == against;
    team.nilai += goals > against ? 3 : goals == against;
    team.gm += goals, team.gk += against;
}

void Play(ScoreKlasemen& one, ScoreKlasemen& other, float lead, uint64_t lot) {
    constexpr float kDrawn = 0.26f, kWonByEquals = (1 - kDrawn) / 2, kPerLead = 0.37f;
    // Equals win 37, draw 26 and lose 37 of 100 matches. A lead of 0.5 raises the wins to 0.37 +
    // 0.185 = 0.555, draws then reach up to 0.815 and the rest is lost. The draws stay at 26
    // whatever the lead.
    const float share = float(lot % 1000) / 1000, won = kWonByEquals + kPerLead * lead;
    // Uses other digits of the lot than the share does. Lot 7654 has share 0.654, least 7 % 3 = 1
    // and margin 1 + 2 % 3 = 3, so between equals the other team wins 4:1.
    const int least = int(lot / 1000 % 3), margin = 1 + int(lot / 3000 % 3);
    if (share < won) Note(one, least + margin, least), Note(other, least, least + margin);
    else if (share < won + kDrawn) Note(one, least, least), Note(other, least, least);
    else Note(one, least, least + margin), Note(other, least + margin, least);
}

/// One stands still, the others go round it: in as many days as there are others, each meets each.
void PlayDay(Standings& teams, const std::vector<float>& strengths, int league, int day) {
    // The last team is the one that stands still. With four teams and turn 1, pair 0 is team 1
    // against team 3 and pair 1 is team 2 against (1 + 3 - 1) % 3 = 0.
    const size_t round = teams.size() - 1, turn = size_t(day) % round;
    for (size_t pair = 0; pair < teams.size() / 2; ++pair) {
        const size_t one = (turn + pair) % round, other = pair == 0 ? round : (turn + round - pair) % round;
        if (one != other)
            Play(teams[one], teams[other], strengths[one] - strengths[other],
                 Lot(uint64_t(league), uint64_t(day), pair));
    }
}

int Number(Days day) { return int(day.time_since_epoch().count()); }

/// The day on which the player first saw a table.
int Since(int today) {
    // 0 stands for "not yet stored", so the first call writes today and later calls leave that day
    // alone.
    const int since = store().getDataInt(kSinceKey, 0);
    if (since == 0) store().saveDataInt(kSinceKey, today);
    return since == 0 ? today : since;
}

int FirstDayOf(PlayedOut::Period period, Days today) {
    const std::chrono::year_month_day date(today);
    switch (period) {
    case PlayedOut::Day:   return Number(today);
    // Day 17 gives 16 % 7 = 2, so its week began on the 15th. Days 29 to 31 form a short week of
    // their own.
    case PlayedOut::Week:  return Number(today) - int(unsigned(date.day()) - 1) % 7;   // a month's weeks begin with it
    case PlayedOut::Month: return Number(Days(date.year() / date.month() / 1));
    case PlayedOut::Year:  break;
    }
    const int newYear = Number(Days(date.year() / 1 / 1)), since = Since(Number(today));
    // First seen on 1 June, the table begins on 18 March; first seen on 1 February, or in an
    // earlier year, it begins on 1 January.
    return std::max(since - kPlayedBefore_days, newYear);
}
}   // namespace played_out
}   // namespace

void PlayedOut::Add(std::vector<ScoreKlasemen>& standings, int league, int own, Period period) {
    const auto today = std::chrono::floor<std::chrono::days>(Utiliti::now());
    const played_out::Days day(today.time_since_epoch());
    Add(standings, league, own, played_out::FirstDayOf(period, day), played_out::Number(day));
}

void PlayedOut::Add(std::vector<ScoreKlasemen>& standings, int league, int own, int firstDay, int lastDay) {
    using namespace played_out;
    if (standings.size() < 2) return;
    Standings teams;
    // Only the id is copied, so the played sums begin at zero and people's results have no part in
    // them.
    for (const ScoreKlasemen& row : standings) teams.emplace_back().tim = row.tim;
    // Pairings and lots go by position, so without this order a change in the ranking would replay
    // the past days differently.
    std::ranges::sort(teams, {}, &ScoreKlasemen::tim);   // the rows come in the order of their points
    const auto strengths = StrengthsOf(teams, league);
    for (int day = firstDay; day <= lastDay; ++day) PlayDay(teams, strengths, league, day);
    // Points decide, and matches only when the points are equal: 12 points from 6 matches stand
    // above 12 points from 5.
    const auto standing = [](const ScoreKlasemen& row) { return std::pair(row.nilai, row.jumlah); };
    for (ScoreKlasemen& row : standings) {
        const ScoreKlasemen& played = *std::ranges::find(teams, row.tim, &ScoreKlasemen::tim);
        // What is played replaces a row as a whole and is never added to it, so its results,
        // points and goals still fit together. The order of the rows and their `urutan` stay as
        // they were.
        if (row.tim == own || standing(row) >= standing(played)) continue;
        row.jumlah = played.jumlah, row.win = played.win, row.draw = played.draw;
        row.nilai = played.nilai, row.gm = played.gm, row.gk = played.gk;
    }
}
