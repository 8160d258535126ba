#pragma once
#include <string>
#include <string_view>

#include "engine/core.hpp"

/// Launches matches, and owns the loading popup in which everybody reports what is being made ready.
class MatchManager_Script : public Component {
public:
    static inline Instance<MatchManager_Script> instance;
    void SetProgress(std::string_view message, int persen) { progressMessage = message, progressPersen = persen; }

    std::string progressMessage;
    int progressPersen = 0;
};
