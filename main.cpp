/*
 * Reads the options, runs the game and turns failures into exit codes: 2 for bad options, 1 for an
 * exception, which is also shown to the player when the options call for it.
 */
#include <cstdio>

#include "app/Program.hpp"
#include "engine/core.hpp"
#include "engine/device/machine.hpp"

int main(int count, char** words) {
    Options options;
    try {
        if (const auto problem = options.read({words + 1, words + count}); !problem.empty()) {
            std::fprintf(stderr, "%s\n%s", problem.c_str(), Options::help().c_str());
            return 2;
        }
        if (options.wantsHelp) return std::fputs(Options::help().c_str(), stdout), 0;
        Program game(options);
        game.Run();
    } catch (const std::exception& problem) {
        std::fprintf(stderr, "%s\n", problem.what());
        if (options.forPlayer()) Machine::tellPlayer(problem.what());
        return 1;
    }
}
