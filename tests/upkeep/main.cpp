// upkeep GAME
//
// Plays in a window and in real time, and measures what the game takes of the computer: of a processor's core while the
// home screen rests, and of memory a minute after a kick-off. The result is 1 when one is too much.
#include <signal.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <string>
#include <thread>

#include "tests/flows/GameProcess.hpp"

namespace {
constexpr double kWantedCore_percent = 5, kWantedMemory_MB = 450;
using namespace std::chrono_literals;

/// Of all its threads.
double ProcessorTime_s(pid_t process) {
    std::ifstream file("/proc/" + std::to_string(process) + "/stat");
    std::string all{std::istreambuf_iterator(file), {}};
    std::istringstream fields(all.substr(all.rfind(')') + 1));
    std::string skipped;
    for (int i = 0; i < 11; ++i) fields >> skipped;
    double user = 0, system = 0;
    fields >> user >> system;
    return (user + system) / double(sysconf(_SC_CLK_TCK));
}

/// Its own, and files such as libraries that it has in use.
struct Memory {
    double own_MB = 0, all_MB = 0;
};
Memory MemoryOf(pid_t process) {
    std::ifstream file("/proc/" + std::to_string(process) + "/status");
    Memory memory;
    for (std::string key; file >> key;) {
        double kilobytes = 0;
        if (key == "VmRSS:" && file >> kilobytes) memory.all_MB = kilobytes * 1024 / 1e6;
        if (key == "RssAnon:" && file >> kilobytes) memory.own_MB = kilobytes * 1024 / 1e6;
    }
    return memory;
}

void Do(GameProcess& game, const std::string& command) {
    const Json answer = game.ask(command);
    if (!answer["ok"]) throw std::runtime_error(command + ": " + answer.value("problem", ""));
}

void GoHome(GameProcess& game) {
    for (const char* command :
         {"set COUNTRY_ ID", "set PROFILE_NICKNAME_ Budi", "set USE_AVT 1", "set CBM_BONUS_TODAY_ 2026-01-01",
          "set TEAM_JAGOAN_HOME_ 100", "set TABLE_TRAINING_BEFORE_MATCH__ 1", "set TABLE_CHALLENGE_BEFORE_MATCH__ 1",
          "wait language-en 60", "tap language-en", "wait home/play 60"})
        Do(game, command);
}

/// Space goes on wherever something waits.
void KickOff(GameProcess& game) {
    const auto end = std::chrono::steady_clock::now() + 180s;
    while (true) {
        const Json front = game.ask("tappable")["value"];
        const bool plays = std::ranges::find(front, "controls/layout") != front.end();
        if (plays && game.ask("field InGameState_Script.state")["value"] == 0) return;
        if (std::chrono::steady_clock::now() > end) throw std::runtime_error("no kick-off before " + front.dump());
        game.ask("key Space");
        std::this_thread::sleep_for(300ms);
    }
}

/// A minute after a kick-off.
Memory PlayMatch(GameProcess& game) {
    KickOff(game);
    std::this_thread::sleep_for(60s);
    return MemoryOf(game.process());
}

/// The first match on a computer takes more: the driver compiles the game's shaders, and keeps them.
double FirstMatch_MB(const char* program, const std::string& data) {
    GameProcess game(program, data, "window live");
    GoHome(game);
    return PlayMatch(game).all_MB;
}

bool Measure(const char* program, const std::string& folder) {
    const double first_MB = FirstMatch_MB(program, folder + "/first");
    GameProcess game(program, folder, "window live");
    GoHome(game);
    std::this_thread::sleep_for(20s);   // what a match needs is made in the meantime
    constexpr auto kRest = 15s;
    const double before_s = ProcessorTime_s(game.process());
    std::this_thread::sleep_for(kRest);
    const double core_percent = (ProcessorTime_s(game.process()) - before_s) / double(kRest.count()) * 100;
    const Memory home = MemoryOf(game.process()), match = PlayMatch(game);
    std::printf(
        "home screen: %.1f %% of a core, %.0f MB; match: %.0f MB, of which %.0f MB are files such as libraries; the "
        "first one on this computer: %.0f MB\n",
        core_percent, home.all_MB, match.all_MB, match.all_MB - match.own_MB, first_MB);
    return core_percent <= kWantedCore_percent && std::max(first_MB, match.all_MB) <= kWantedMemory_MB;
}
}   // namespace

int main(int count, char** words) {
    if (count != 2) return std::fputs("upkeep GAME, where there is a display\n", stderr), 2;
    setenv("ALSOFT_DRIVERS", "null", 0);   // sounds are played, also where nothing can be heard
    std::string folder = (std::filesystem::temp_directory_path() / "upkeep-XXXXXX").string();
    if (!mkdtemp(folder.data())) return 2;
    setenv("MESA_SHADER_CACHE_DIR", (folder + "/shaders").c_str(), 1);
    int result = 2;
    try {
        result = Measure(words[1], folder) ? 0 : 1;
    } catch (const std::exception& problem) {
        std::fprintf(stderr, "%s\n", problem.what());
    }
    std::filesystem::remove_all(folder);
    return result;
}
