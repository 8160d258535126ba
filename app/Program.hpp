#pragma once
#include "engine/control/options.hpp"
#include "engine/device/folders.hpp"

/// The whole game while it lives: its folder, window, test channel and world. Throws what the player should read when
/// it cannot start.
class Program {
public:
    explicit Program(const Options& options);
    ~Program();
    Program(const Program&) = delete;

    /// Until the player leaves, or the time that the options give is over.
    void Run();
    /// He has gone to another window: a game that is played waits for him.
    static void WaitForPlayer();
    /// "KEY VALUE", as the game's makers would write it into the backend.
    static void WriteSetting(std::string_view words);

private:
    Options options_;
    DataFolder data_;
};
