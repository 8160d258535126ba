/*
 * Plays a script of plain lines on three running games that share one service and one fresh
 * database. Play starts the games and hands each line to Line, which switches between players,
 * waits, runs the operator's tool, checks what it printed, or passes the line to the game in hand.
 * Expectations go to Judge, which may repeat the last command kept in asked, so a script must name
 * a player before it expects anything of a game.
 */
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "backend/service/players.hpp"
#include "engine/base/files.hpp"
#include "tests/flows/Flow.hpp"
#include "tests/hosted/ServiceProcess.hpp"

namespace {
/// The real game, more than once, the real service, and its operator.
class TwoGames : public testing::Test {
protected:
    void Play(const char* flow);

private:
    void Line(const std::string& line);
    void Judge(const std::string& expectation);
    void WaitUntilMade();
    void Operate(std::string words);

    // The order of these members matters: the service is built from the database, and destruction
    // runs backwards, so the games go first, then the service, then the database.
    TestDatabase database;
    ServiceProcess service{database};
    std::map<std::string, std::unique_ptr<Flow>> players;
    Flow* playing = nullptr;
    std::string asked;   // the game that is played
    std::string said;    // by the operator's tool
};

void TwoGames::WaitUntilMade() {
    Postgres queue(database.place());
    // Looks every 0.1 s, at most 300 times, so about 30 s. After that the script simply goes on,
    // and a later expectation has to notice what is missing.
    for (int tenths = 0; tenths < 300 && queue.ask("SELECT 1 FROM queue").count(); ++tenths) usleep(100'000);
}

/// A player's name stands for his install's ID, which the operator reads in that player's profile.
void TwoGames::Operate(std::string words) {
    const std::filesystem::path folder = database.folder() + "/operator", secret = folder / "backend/secret-127.0.0.1";
    if (!exists(secret)) {
        create_directories(secret.parent_path());
        check(writeFile(secret, std::string(64, 'o'), 0600), "the operator has no secret");
        Players(std::make_shared<Postgres>(database.place())).makeOperator(std::string(64, 'o'));
    }
    // Only a name at the end of the words, after a space, is replaced; the space stays.
    for (const auto& [name, player] : players)
        if (words.ends_with(" " + name))
            words.replace(
                words.size() - name.size(), name.size(), player->value("get HASH_APLIKASI_").get<std::string>());
    const std::string answer = database.folder() + "/answer";
    // The paths reach the shell as variables and are expanded inside quotes, while the words are
    // pasted in as they are and split by the shell into arguments.
    setenv("TOOL", PUBLISH, 1), setenv("PLACE", folder.c_str(), 1), setenv("ANSWER", answer.c_str(), 1);
    const std::string line = text(R"("$TOOL" --data "$PLACE" --backend )", service.address(), " ", words);
    const int result = std::system((line + R"( >"$ANSWER" 2>&1)").c_str());   // no path can end a quotation there
    said = readFile(answer).value_or("");
    check(result == 0, "the operator's ", words, " failed: ", said);
}

/// What others do comes over the line, and a busy machine may need a moment more for it.
void TwoGames::Judge(const std::string& expectation) {
    const bool canBeAskedAgain = asked.starts_with("text ") || asked.starts_with("tree ");
    // Only "text" and "tree" are asked again; repeating another command, such as "type", would
    // carry it out twice. With 20 tries left the expectation is judged up to 21 times, with half a
    // second between, about 10 s in all. Otherwise the first failure is thrown on at once.
    for (int triesLeft = canBeAskedAgain ? 20 : 0;; --triesLeft) try {
            return playing->line(expectation);
        } catch (const std::exception&) {
            if (!triesLeft) throw;
            usleep(500'000);
            playing->line("advance 0.2");
            playing->line(asked);
        }
}

void TwoGames::Line(const std::string& line) {
    if (const auto other = players.find(line); other != players.end()) playing = other->second.get();
    else if (line == "second") sleep(1);
    else if (line == "made") WaitUntilMade();
    else if (line.starts_with("operator ")) Operate(line.substr(9));
    else if (line.starts_with("said ")) check(said.find(line.substr(5)) != said.npos, "the operator was told: ", said);
    else if (line.starts_with('=') || line.starts_with('~') || line.starts_with('!')) Judge(line);
    else if (playing && !line.empty() && !line.starts_with('#')) {
        // Kept before it is carried out, because Judge repeats it; expectations, comments and
        // blank lines leave it unchanged.
        asked = line == "type PHOTO" ? "type " TESTS "/../match.png" : line;
        playing->line(asked);
    }
}

void TwoGames::Play(const char* flow) {
    for (const char* name : {"anna", "budi", "cici"})
        players[name] = std::make_unique<Flow>(GAME, "--backend " + service.address());
    std::ifstream lines(std::string(TESTS "/hosted/") + flow);
    ASSERT_TRUE(lines) << flow;
    int number = 0;
    for (std::string line, before; ++number, std::getline(lines, line); before = line) try {
            Line(line);
        } catch (const std::exception& problem) {
            FAIL() << flow << ", line " << number << ": " << line << "\n  after \"" << before
                   << "\": " << problem.what() << "\n"
                   << (playing ? playing->screen() : "");
        }
    for (const auto& [name, player] : players) player->finish();
}
}   // namespace

TEST_F(TwoGames, SeeEachOther) { Play("two-games.flow"); }
TEST_F(TwoGames, AModeratorReadsMessagesFirst) { Play("moderation.flow"); }
