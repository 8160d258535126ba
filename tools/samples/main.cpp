/// Makes the snapshots of the yearly boards that a new game shows before it asks the backend: `samples ASSETS SHIPPED`.
/// Sample players send raw results, the backend's jobs make the boards of them. Only teams' boards come so: those of
/// people show nobody who is none. The files name no year, so they serve in any, and every build makes the same.
#include <algorithm>
#include <iostream>
#include <map>
#include <ranges>
#include <sstream>

#include "backend/server/jobs.hpp"
#include "backend/server/periods.hpp"
#include "community/leaderboards/ScoreDuelFavorit.hpp"
#include "community/leaderboards/ScoreKlasemen.hpp"
#include "engine/base/chance.hpp"
#include "tools/authoring/catalogue.hpp"
#include "tools/authoring/snapshots.hpp"
#include "tools/made.hpp"

using namespace authoring;

namespace {
constexpr int kSupportersOfTeam = 6, kMostWeeks = 6, kPairsOfDuel = 10, kMostDuels = 30;
constexpr int kLeague = 0, kDuel = 3;
constexpr int64_t kPlayedAt_ms = 1767268800000;   // 1 January 2026, at noon

// Reads numbers with one separating character between them, whichever it is: "3,14" gives 3 and
// 14. An empty text gives an empty list, and reading stops at the first thing that is no number.
std::vector<int> Ids(const std::string& list) {
    std::vector<int> ids;
    std::istringstream in(list);
    for (int id; in >> id; in.ignore()) ids.push_back(id);
    return ids;
}

// Plays all competitions in one tree. The counters and the chances run on from one competition to
// the next, so the order of the calls helps to decide what the boards show.
class Samples {
public:
    Samples() {
        tree_->begin(TreeDriver::Access::Read, kPlayedAt_ms);   // only tells the time: nothing is ever taken back
    }

    void League(int game, const Record& league) {
        const auto teams = Ids(league.text("tim"));
        tree_->put(Path("soccer_bundle_match", game, "tim"), league.text("tim"));
        // Six new players for each team: a league of 18 teams has 108.
        for (const int team : teams)
            for (int supporter = 0; supporter < kSupportersOfTeam; ++supporter) {
                const std::string player = NewPlayer();
                // Counts down so that the number of weeks is drawn once; in the loop's condition
                // it would be drawn anew each time.
                for (int week = luck_.whole(1, kMostWeeks); week > 0; --week)
                    SendResult(player, game, team, Opponent(teams, team));
            }
        Add(Path("soccer_klasemen", game), ScoreKlasemen::FromRecord);
    }

    void Duels(int game, const Record& duels) {
        // Duels are between the favourites if the record names some, otherwise between all its
        // teams.
        const auto teams = Ids(duels.text(duels.text("favorit").empty() ? "tim" : "favorit"));
        // With fewer than two teams there is nobody to meet, and no duel is sent.
        for (int pair = 0; pair < kPairsOfDuel && teams.size() > 1; ++pair) {
            const int team = luck_.pick(teams), opponent = Opponent(teams, team);
            for (int match = luck_.whole(1, kMostDuels); match > 0; --match) {
                // Decides whose supporter sends the result, so both sides of the pair gain some.
                // The raw record of the duel names the pair in the same order each time.
                const bool ours = luck_.odds(0.5f);
                SendResult(NewPlayer(), game, ours ? team : opponent, ours ? opponent : team);
                Send("soccer_clasico_raw", {{"game_id", game}, {"tim_kita", team}, {"tim_lawan", opponent}});
            }
        }
        Add(Path("soccer_clasico", game), ScoreDuelFavorit::FromRecord);
    }

    std::map<std::string, std::string> files;   ///< a board each

private:
    std::string NewPlayer() { return text("sample", ++players_); }
    // Takes the list as a copy, so the erasing does not touch the caller's. A team alone in its
    // league becomes its own opponent.
    int Opponent(std::vector<int> teams, int team) {
        std::erase(teams, team);
        return teams.empty() ? team : luck_.pick(teams);
    }

    /// Never a defeat: the game does not send those.
    void SendResult(const std::string& player, int game, int team, int opponent) {
        // The goals are built on top of those against: 2 against and 1 more make 3 to 2, and 0
        // more a draw.
        const int against = luck_.whole(0, 2), goals = against + luck_.whole(0, 3);
        Send("soccer_runtime",
             {{"game_id", game},
              {"hash_id", player},
              {"tim_kita", team},
              {"tim_lawan", opponent},
              {"score_kita", goals},
              {"score_lawan", against}});
    }
    void Send(const char* table, const Value::Map& record) {
        // One count for both tables, so no record overwrites another.
        const Path place(table, ++results_);
        tree_->put(place, record);
        // The queue holds only the place; the record is put there first, for the jobs that Add
        // runs later.
        tree_->enqueue(place);
    }

    // Turns the results sent so far into a board and keeps its lines as a file's text. To be
    // called once a competition's results are all in the tree.
    template <class Row>
    void Add(const Path& place, Row (*read)(const Value&)) {
        Jobs::run(*tree_, tree_->takeQueued(INT32_MAX), kPlayedAt_ms);
        const BoardPeriod year = BoardPeriod::around(kPlayedAt_ms).back();
        const Path board = place / year.kind / year.name;
        // The parent leaves out the period's own name, and slashes become underscores:
        // soccer_klasemen/101/KIND turns into soccer_klasemen_101_KIND.
        std::string name = board.parent().text(), content;
        std::ranges::replace(name, '/', '_');
        for (const auto& line : SnapshotLines(tree_->children(board, {"urutan"}), read)) content += line + '\n';
        // A board without lines makes no file, so RemoveOutdated deletes the one an earlier run
        // may have left.
        if (!content.empty()) files[name] = std::move(content);
    }

    std::unique_ptr<TreeDriver> tree_ = makeMemoryTree();
    // The fixed seed makes builds repeatable. One more or one fewer draw anywhere changes all
    // results after it.
    Chance luck_{30};
    int players_ = 0, results_ = 0;
};

void WriteAll(const Catalogue& catalogue, const std::filesystem::path& shipped) {
    RecordBook competitions;
    for (const auto writer : Catalogue::kCompetitionWriters)
        for (const auto& [id, record] : catalogue.Competitions(writer)) competitions.add(id, record);
    Samples samples;
    for (const auto& [id, record] : competitions) {
        // The second character of the id tells the kind of competition: "105" is a league, "132" a
        // duel, and other digits are passed over.
        if (id[1] - '0' == kLeague) samples.League(std::stoi(id), record);
        if (id[1] - '0' == kDuel) samples.Duels(std::stoi(id), record);
    }
    for (const auto& [name, content] : samples.files) WriteFile(shipped / name, content);
    // Runs after the writing, with the names of this run's files, so only files of the run before
    // that were not made again go.
    RemoveOutdated(shipped, "sample_boards", std::views::keys(samples.files));
}
}   // namespace

int main(int count, char** arguments) {
    if (count != 3) return std::cerr << "samples ASSETS SHIPPED\n", 2;
    try {
        // WriteFile does not create folders, so the target must exist first; one that is already
        // there is no error.
        std::filesystem::create_directories(arguments[2]);
        WriteAll(Catalogue(arguments[1]), arguments[2]);
    } catch (const std::exception& problem) {
        return std::cerr << "samples: " << problem.what() << '\n', 1;
    }
}
