#pragma once
#include "engine/core.hpp"

struct Bitmap;

/// What the player chooses for the stadium.
class StadiumManager_Script : public Component {
public:
    static inline Instance<StadiumManager_Script> instance;
    void SaveBalihoKiri(const Bitmap& texture);   ///< the player's own pictures for the two large boards
    void SaveBalihoKanan(const Bitmap& texture);
};
