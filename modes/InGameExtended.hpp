#pragma once
#include <string>

#include "engine/core.hpp"

/// The match controller's second half: skill challenges, and the shape of both teams.
class InGameExtended : public Component {
public:
    static inline Instance<InGameExtended> instance;
    int challengeGameId = 0;                        ///< the challenge that opens next
    std::string GetChallengeNameFull() const;
    void Klik_Challenge_Open();
    void EnablePlayerNameParent(bool /*show*/, int /*unused*/) {}
};
