#include <gtest/gtest.h>
#include <unistd.h>

#include <fstream>

#include "backend/service/postgres.hpp"
#include "tests/flows/Flow.hpp"
#include "tests/hosted/ServiceProcess.hpp"

static void waitUntilMade(const TestDatabase& database) {
    Postgres queue(database.place());
    for (int tenths = 0; tenths < 300 && queue.ask("SELECT 1 FROM queue").count(); ++tenths) usleep(100'000);
}

/// The real game, twice, and the real service.
TEST(TwoGames, SeeEachOther) {
    TestDatabase database;
    ServiceProcess service(database);
    std::map<std::string, std::unique_ptr<Flow>> players;
    for (const char* name : {"anna", "budi", "cici"})
        players[name] = std::make_unique<Flow>(GAME, "--backend " + service.address());
    Flow* playing = nullptr;
    std::ifstream lines(TESTS "/hosted/two-games.flow");
    int number = 0;
    for (std::string line, before; ++number, std::getline(lines, line); before = line) try {
            if (const auto other = players.find(line); other != players.end()) playing = other->second.get();
            else if (line == "second") sleep(1);
            else if (line == "made") waitUntilMade(database);
            else if (playing) playing->line(line == "type PHOTO" ? "type " TESTS "/../match.png" : line);
        } catch (const std::exception& problem) {
            FAIL() << "line " << number << ": " << line << "\n  after \"" << before << "\": " << problem.what() << "\n"
                   << playing->screen();
        }
    for (const auto& [name, player] : players) player->finish();
}
