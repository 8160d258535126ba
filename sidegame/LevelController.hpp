#pragma once
#include "engine/core.hpp"

/// A level of table soccer: still to be built.
class LevelController : public Component {
public:
    static inline Instance<LevelController> instance;
    Ref<Object> BtnMoreCoinsOnChallenge;          ///< offers a video for coins
    void AddMoreCoinsOnChallenge_Frekuensi() {}   ///< counts one for today
};
