#pragma once
#include <vector>

#include "engine/core.hpp"

class Spark;

/// Bursts of stars and coins over the interface. Only the latest one is seen.
class EffectsManager_Script : public Component {
public:
    static inline Instance<EffectsManager_Script> instance;
    static inline int TIPE_STAR_GOLD = 4, TIPE_STAR_COIN_IN = 5, TIPE_STAR_COIN_OUT = 6, TIPE_STAR_WHITE = 7;

    /// At a widget, or where an object of the scene is seen. It begins in the next frame.
    void PlayEffects(Ref<Object> obj, int selected);
    void PlayEffects(const Component& obj, int selected) { PlayEffects(obj.object(), selected); }
    void PlayEffectsLoop(Ref<Object> obj, int selected);   ///< at once, until it is stopped
    void StopEffects(int selected);

    void onUpdate() override;

    // ---- of the scene: an object and its sprites for each of the eight kinds
    std::vector<Ref<Object>> effectsObjectArr;
    std::vector<Ref<Spark>> effectsPlayerArr;
    Ref<Object> particleDisplayer;     ///< holds them
    Ref<Object> particleDisplayer2D;   ///< the same while table soccer is played

private:
    void PlayEffects();   // what was asked for last
    Routine PlayEffect_Async();
    Object& Displayer() const;
    void Play(Object& at, int selected);

    Ref<Object> efekObject;
    int efekSelected = 0;
    bool isOnEffect = false;   // asked for, not begun
};
