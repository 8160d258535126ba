#pragma once
#include <string>

#include "engine/core.hpp"

/// One object of its class a scene, which makes itself known when it wakes.
template <class T>
class Pex_ComponentSingletonObject : public Component {
public:
    static Ref<T> Instance() { return _instance; }   ///< none once its scene has gone
    static void SetInstance(T& setI) { _instance = setI; }
    virtual void Show() { _instance->object().setActive(true); }
    virtual void Hide() { _instance->object().setActive(false); }
    void onWake() override { SetInstance(static_cast<T&>(*this)); }

private:
    static inline Ref<T> _instance;
};

/// The same for what has to be made known by hand.
template <class T>
class Pex_SingletonObject : public Component {
public:
    static const T& Instance() { return _instance; }
    static void SetInstance(T setI) { _instance = std::move(setI); }

private:
    static inline T _instance{};
};

/// Makes its own object when it is first asked for, and outlives the scenes.
template <class T>
T& MadeOnFirstUse(Ref<T>& shared, const char* name) {
    if (shared) return *shared;
    Object& object = world.create(name);
    object.keep = true;
    return *(shared = object.add<T>());
}

/// Measures the frame rate by the game's clock, and logs it.
class Pex_FrameTools : public Component {
public:
    static Pex_FrameTools& inter() { return MadeOnFirstUse(_inter, "Pex_FrameTools"); }
    float getFloatFrameRate() const { return frameRate; }
    float getIntFrameRate() const;
    /// A frame's step of a change of `speed` a second; 0 at the target, and before the first frame.
    float GetValueFromFrameRate(float currentValeu, float targetValue, float speed) const;
    void onUpdate() override;

private:
    static inline Ref<Pex_FrameTools> _inter;
    double frameTime = 0;
    float frameRate = 0;
};

struct Pex_GameTool {
    /// Hundredths of a second as "02:03:45"; with 2 parts "03:45", with 1 "45".
    static std::string TimeString(int second, int strCount = 3);
};
