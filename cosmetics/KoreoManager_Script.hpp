#pragma once
#include "engine/core.hpp"

struct Bitmap;

/// What the supporters show on the four stands.
class KoreoManager_Script : public Component {
public:
    static inline Instance<KoreoManager_Script> instance;
    void LoadForGame() {}                        ///< what the stands show in the match that begins
    void SaveLogoDepan(const Bitmap& texture);   ///< the player's own pictures: front, back, left, right
    void SaveLogoBelakang(const Bitmap& texture);
    void SaveLogoKiri(const Bitmap& texture);
    void SaveLogoKanan(const Bitmap& texture);
};
