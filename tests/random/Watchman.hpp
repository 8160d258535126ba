#pragma once
#include <functional>
#include <mutex>
#include <string>

#include "tests/random/Experience.hpp"

/// "menus", "match", "training", "shoot-out", "penalty", "table-soccer", or a challenge's button on the home screen.
std::string_view Whereabouts();

/// Looks at every frame for what must never be, whatever the player does, and notes where the time goes.
class Watchman {
public:
    Watchman(Experience& experience, bool tellsLog);
    ~Watchman();
    void Look();
    void Complain(std::string_view what);   ///< of each thing once

private:
    void Read(std::string_view line);
    void CheckWallet();
    void CheckTime();

    Experience& experience_;
    std::function<void(std::string_view)> logBefore_;
    std::vector<std::string> errors_;   // from the log, which any thread writes
    std::mutex errorsLock_;
    std::set<std::string> complaints_;
    float stopped_s_ = 0;
    bool wasPaused_ = false;
};
