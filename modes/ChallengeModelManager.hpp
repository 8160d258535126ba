#pragma once
#include "engine/core.hpp"

class InGameExtended;

/// The figures that can take a man's place in a challenge.
class ChallengeModelManager : public Component {
public:
    static inline Instance<ChallengeModelManager> instance;
    void SetInGameExtended(InGameExtended& ext);
    void EnablePlayerName(bool /*show*/) {}
    void DisableModelAll() {}   ///< all go to their parking places

    Ref<InGameExtended> inGameExtended;
};
