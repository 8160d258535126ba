#pragma once
#include "engine/core.hpp"

class Widget;

/// A speech bubble of a player or a keeper.
class BubbleExpreso : public Component {
public:
    static constexpr int TIPE_ATAS = 0, TIPE_KIRI = 1;   ///< above the head; beside it, with its tail on the left
    int tipe = TIPE_ATAS;
    Ref<Widget> teks, bubble;
    bool ofKeeper = false;
    void Klik();   ///< opens the editor of its phrase

    /// A hidden copy of the screen's bubble of that kind.
    static Ref<BubbleExpreso> Make(int tipe);
    /// From now on it keeps its distance to a point `above_m` over the man's head and `aside` from there on the screen.
    void adjustPosisi(Object& man, float above_m, Vec2 aside = {});

    static inline std::vector<const BubbleExpreso*> shown;
    void onEnable() override { shown.push_back(this); }
    void onDisable() override { std::erase(shown, this); }
};
