#pragma once
#include <string>

#include "engine/core.hpp"

/// The match controller's second half: skill challenges, and the shape of both teams.
class InGameExtended :   // fields by theme
                         // team shape
                         // match presentation
                         // controls
                         // assists and kicks
                         // challenges
                         // the engine's part
                         public Component {
public:
    static inline Instance<InGameExtended> instance;

    // ==== team shape

    // ==== match presentation

    // ==== controls

    // ==== assists and kicks

    // ==== challenges
    int challengeGameId = 0;   ///< the challenge that opens next
    std::string GetChallengeNameFull() const;
    void Klik_Challenge_Open();
    void EnablePlayerNameParent(bool /*show*/, int /*unused*/) {}
};
