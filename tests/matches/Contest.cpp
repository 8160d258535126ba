/*
 * Turns the figures of one match into a record of shares, times and counts, and the records of
 * many matches into text for a person. AsJson names each figure; the functions behind Summary take
 * those names from the first match and look them up in the rest, so a list must hold at least one
 * match, and each match the same names. Goals, shots, corners, throw-ins and the worst cases stand
 * beside these three groups and do not come from AsJson. PrintContest and PrintInvented get their
 * matches from the play function handed to them and print a line for each setting.
 */
#include "tests/matches/Contest.hpp"

#include <algorithm>
#include <cmath>

#include "engine/base/log.hpp"
#include "engine/base/texts.hpp"
#include "engine/scene/exposed.hpp"
#include "tests/matches/Habit.hpp"
#include "tests/matches/Statistics.hpp"

using Json = OwnProcess::Result;

namespace {
// What came to the end stands first, then how many there were: [3, 10] for 3 of 10. SharesOf reads
// the two by these positions.
Json Pair(Share share) { return {share.are, share.of}; }

struct Result {
    int won = 0, drawn = 0, lost = 0, goalless = 0, withThreeGoals = 0;   // three: or more
    double scored = 0, conceded = 0;                                      // goals a match

    // Goes through the list once. A 2:1 raises won and withThreeGoals, a 0:0 raises drawn and
    // goalless. Each match adds its goals already divided by the number of matches, which makes
    // scored and conceded means at the end.
    explicit Result(const std::vector<Json>& matches) {
        for (const Json& match : matches) {
            const int ours = match["goals"][0], theirs = match["goals"][1];
            ++(ours > theirs ? won : ours == theirs ? drawn : lost);
            goalless += ours + theirs == 0;
            withThreeGoals += ours + theirs >= 3;
            scored += double(ours) / double(matches.size());
            conceded += double(theirs) / double(matches.size());
        }
    }
    std::string Text() const {
        // Each match is in just one of won, drawn and lost, so their sum is the number of matches.
        // It must not be 0, as each share is divided by it.
        const auto share = [all = won + drawn + lost](int of) { return text(Rounded(100.0 * of / all, 1), " %"); };
        return text("won ", share(won), ", drawn ", share(drawn), ", goals ", Rounded(scored), " : ", Rounded(conceded),
                    ", goalless ", share(goalless), ", three goals or more ", share(withThreeGoals));
    }
};

// Adds up both numbers over all matches before dividing, so a match weighs as much as it has
// cases: 1 of 2 and 1 of 8 give 2 of 10, that is 20 %, not the mean of 50 % and 12.5 %.
std::string SharesOf(const std::vector<Json>& matches) {
    std::string lines;
    for (const auto& [name, first] : matches.front()["shares"].items()) {
        long are = 0, of = 0;
        for (const Json& match : matches) are += long(match["shares"][name][0]), of += long(match["shares"][name][1]);
        // What did not happen in any match gets no line; there is nothing to divide by.
        if (of > 0) lines += text("  ", name, ": ", Rounded(100.0 * double(are) / double(of), 10), " % of ", of, "\n");
    }
    return lines;
}

// Throws the single times of all matches into one list for each name, so the median is that of the
// events, not of the matches.
std::string TimesOf(const std::vector<Json>& matches) {
    std::string lines;
    for (const auto& [name, first] : matches.front()["times"].items()) {
        std::vector<double> all;
        for (const Json& match : matches)
            for (const double value : match["times"][name]) all.push_back(value);
        // Without a single value there is no element to read below.
        if (all.empty()) continue;
        std::ranges::sort(all);
        lines += text("  ", name, ": median ", Rounded(MedianOf(all)), " s, nine of ten ",
                      Rounded(all[all.size() * 9 / 10]), " s\n");
    }
    return lines;
}

std::string MeansOf(const std::vector<Json>& matches) {
    std::string lines;
    for (const auto& [name, first] : matches.front()["counts"].items()) {
        std::vector<double> all;
        double sum = 0;
        // One number from each match, so the list is as long as there are matches. Once it is
        // sorted, its last element is the most.
        for (const Json& match : matches) sum += all.emplace_back(match["counts"][name]);
        std::ranges::sort(all);
        lines += text("  ", name, ": mean ", Rounded(sum / double(all.size())), ", median ", Rounded(MedianOf(all)),
                      ", most ", all.back(), "\n");
    }
    return lines;
}

/// Of both teams together.
std::string MediansOf(const std::vector<Json>& matches) {
    std::string lines = "  both teams, medians:";
    for (const char* name : {"shots", "goals", "corners", "throw_ins"}) {
        std::vector<double> all;
        for (const Json& match : matches) {
            const Json& value = match[name];
            // A pair holds one number for each team and is added up; a plain number is taken as it
            // is.
            all.push_back(value.is_array() ? double(value[0]) + double(value[1]) : double(value));
        }
        lines += text(" ", name, " ", MedianOf(all));
    }
    return lines + "\n";
}

/// Of all matches, so that no median hides the one that went wrong.
std::string WorstOf(const std::vector<Json>& matches) {
    int giveUps = 0;
    double dead_s = 0, stuck_s = 0;
    for (const Json& match : matches) {
        giveUps += int(match["give_ups"]);
        dead_s = std::max(dead_s, double(match["longest_dead_ball_s"]));
        stuck_s = std::max(stuck_s, double(match["longest_stuck_s"]));
    }
    return text(
        "  give-ups in all ", giveUps, ", longest dead ball ", dead_s, " s, longest stuck man ", stuck_s, " s\n");
}

// Each is handed on as MatchSetting::user and played in two weeks, which makes twenty lines.
// PrintContest compares with "runs" and "afar" by their spelling.
constexpr const char* kPlans[] = {
    "runs", "runs-near", "afar", "instant", "curls", "curls-far", "crosses", "to-and-fro", "keeps-lead", "through"};
}   // namespace

// A single week is both the front and the back of the split, so "11" sets both ends to 11. The
// first week must not be after the last, which keeps the divisor in WeekFor at 1 or more: with
// 9-11 it is 3, and seed 7 gives week 10.
void MatchSetting::ReadWeeks(std::string_view value) {
    const auto ends = splitAt(value, "-");
    check(exposed::parse(ends.front(), firstWeek) && exposed::parse(ends.back(), lastWeek) && firstWeek <= lastWeek,
          "weeks are 11 or 9-11");
}

Json AsJson(const ContestFigures& figures, const DuelFigures& duels) {
    const auto& [ours, theirs] = figures.teams;
    // ContestNotes counts each shot in all three distance shares of its team, so the "of" of any
    // one of them is the number of all the team's shots. The counts below take it from
    // shotsWithin18m.
    Json json{
        {"shares",
         {{"the user's shots that are from within 18 m", Pair(ours.shotsWithin18m)},
          {"the user's shots that are from 18 to 25 m", Pair(ours.shotsFrom18To25m)},
          {"the user's shots that are from over 25 m", Pair(ours.shotsFromOver25m)},
          {"the computer's shots that are from within 18 m", Pair(theirs.shotsWithin18m)},
          {"the computer's shots that are from 18 to 25 m", Pair(theirs.shotsFrom18To25m)},
          {"the computer's shots that are from over 25 m", Pair(theirs.shotsFromOver25m)},
          {"goals of the user's shots from within 18 m, straight after a pass", Pair(ours.goalsAfterPass)},
          {"goals of the user's other shots from within 18 m", Pair(ours.goalsOfOthers)},
          {"goals of the computer's shots from within 18 m, straight after a pass", Pair(theirs.goalsAfterPass)},
          {"goals of the computer's other shots from within 18 m", Pair(theirs.goalsOfOthers)},
          {"goals of the user's plain shots from 11 to 16 m", Pair(figures.goalsFrom11To16m)},
          {"of these, before his first goal", Pair(figures.goalsFromNear[0])},
          {"after it", Pair(figures.goalsFromNear[1])},
          {"from 20 to 25 m", Pair(figures.goalsFrom20To25m)},
          {"from over 25 m", Pair(figures.goalsFromOver25m)},
          {"goals of the user's curled shots", Pair(figures.curledGoals[0])},
          {"goals of the computer's curled shots", Pair(figures.curledGoals[1])},
          {"runs from the own half that end in a shot", Pair(figures.runsToShots)},
          {"passes that go where the stick points", Pair(figures.passesByStick)},
          {"goals of the user's corners", Pair(figures.cornerGoals[0])},
          {"goals of the computer's corners", Pair(figures.cornerGoals[1])},
          {"standing", Pair(figures.standing)},
          {"walking and jogging", Pair(figures.walking)},
          {"running backwards", Pair(figures.backwards)}}},
        {"times",
         {{"ball gone after the pass button", figures.passAfter_s},
          {"a tackle, until he obeys again", figures.tackleTakes_s},
          {"a slide", figures.slideTakes_s},
          {"a goal, until play goes on", figures.goalToPlay_s}}},
        {"counts",
         {{"the user's shots", ours.shotsWithin18m.of},
          {"the computer's shots", theirs.shotsWithin18m.of},
          {"the user's attacks to within 18 m of the line", ours.attacks},
          {"the computer's attacks to within 18 m of the line", theirs.attacks},
          {"two men in one place", duels.bodies},
          {"posts beside a carrier", duels.posts},
          {"slow balls through a man", duels.rolledBy},
          {"half turns", figures.halfTurns},
          {"full circles", figures.fullCircles},
          {"balls let past", figures.letPast},
          {"fastest sprint of the user's men, m/s", Rounded(figures.fastest_mps[0])},
          {"fastest sprint of the computer's men, m/s", Rounded(figures.fastest_mps[1])}}}};
    constexpr const char* kSides[] = {"from before or beside", "from behind", "at a man who kicks already"};
    constexpr const char* kReaches[] = {"under 0.5 m", "0.5 to 1.5 m", "over 1.5 m"};
    // Adds eighteen shares, named after the three indices of duels.tackles. The words in kSides
    // and kReaches must stand in the order of those indices.
    for (size_t team = 0; team < 2; ++team)
        for (size_t side = 0; side < 3; ++side)
            for (size_t reach = 0; reach < 3; ++reach)
                json["shares"][text(team == 0 ? "the user's" : "the computer's", " tackles that win the ball, ",
                                    kSides[side], ", ", kReaches[reach])] = Pair(duels.tackles[team][side][reach]);
    return json;
}

std::string Summary(const std::vector<Json>& matches) {
    return text(Result(matches).Text(), "\n", SharesOf(matches), TimesOf(matches), MeansOf(matches), MediansOf(matches),
                WorstOf(matches));
}

void PrintContest(const std::function<std::vector<Json>(const MatchSetting&)>& play) {
    const auto line = [&](std::string_view name, const MatchSetting& setting) {
        const std::vector<Json> matches = play(setting);
        // A string_view need not end in a zero, so its length goes along as the precision. Shorter
        // names are filled up to 34 places, longer ones are not cut.
        std::printf("%-34.*s %s\n", int(name.size()), name.data(), Result(matches).Text().c_str());
        // Shows the line as soon as its matches are over, even where stdout is a file or a pipe
        // and would be held back.
        std::fflush(stdout);
        return matches;
    };
    std::string shots;
    for (const std::string_view plan : kPlans)
        for (const int week : {1, 11}) {
            // With the same first and last week, WeekFor gives that week for any seed.
            const std::vector<Json> matches = line(text(plan, ", week ", week), {std::string(plan), week, week, 4});
            // The shares of these two plans are kept back until the end, so that they do not break
            // up the table of lines.
            if (plan == "runs" || plan == "afar")
                shots += text("\nWho plays \"", plan, "\", in week ", week, ":\n", SharesOf(matches));
        }
    // Kept for the summary at the end, which thus needs no second round of matches.
    const std::vector<Json> matches = line("average, weeks 1 to 3", {"average", 1, 3, 4});
    line("average, weeks 9 to 11", {"average", 9, 11, 4});
    line("strong, weeks 1 to 3", {"strong", 1, 3, 4});
    line("strong, weeks 9 to 11", {"strong", 9, 11, 4});
    line("average, squad with all its power", {"average", 1, 3, 5});
    // Levels go up to 5, so level 1 is the 20 %.
    line("average, squad with 20 % of it", {"average", 1, 3, 1});
    std::printf("%s\nThe average user in weeks 1 to 3:\n%s", shots.c_str(), Summary(matches).c_str());
}

// Overwrites only the user in its own copy of the setting; weeks and squad level hold for all
// habits. The dice are made once, before the first habit, as dice made anew from the seed would
// start over each time. With habits at 0 or below nothing is played.
void PrintInvented(int habits, MatchSetting setting, uint64_t seed,
                   const std::function<std::vector<Json>(const MatchSetting&)>& play) {
    for (Chance dice(seed); habits > 0; --habits) {
        setting.user = Habit::Invented(dice).Text();
        std::printf("%s | %s\n", Result(play(setting)).Text().c_str(), setting.user.c_str());
        std::fflush(stdout);
    }
}
