#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <span>
#include <string>

/// How the game was started.
struct Options {
    bool headless = false;   ///< no window and no sound; as fast as the machine can
    /// As without a window: unless `data` names a folder, nothing is kept, and the clock is fixed.
    bool throwaway = false;
    bool shots = false;   ///< headless, but for a window in which only the command "shot" draws
    bool wantsHelp = false;
    bool development = false;
    std::string screen;                            ///< opens this page of the developers' in place of the game
    bool step = false;                             ///< time moves only while a command of the test channel needs it
    std::optional<uint64_t> seed;                  ///< equal seeds give equal runs
    float for_s = 0;                               ///< ends the run after that long
    std::string data;                              ///< the player's folder; empty: the usual one
    std::string scene;                             ///< shown alone, in place of the game; empty: the game
    std::string control;                           ///< socket of the test channel, "-" for standard input
    std::string backend;                           ///< address of a shared one, or "own"; empty: as it was
    int package = 0;                               ///< of which build the competitions are; 0: this one's
    std::map<std::string, std::string> settings;   ///< of this computer, to be kept from now on
    int width = 1280, height = 800;
    bool sized = false;   ///< the player has said so; else the window is as he left it

    /// Not a test or a tool, which would wait for ever for an answer.
    [[nodiscard]] bool forPlayer() const { return !headless && control.empty() && for_s == 0; }

    /// Reads what stands behind the program's name. Returns what is wrong with it, or nothing.
    std::string read(std::span<char* const> words);
    static std::string help();
};
