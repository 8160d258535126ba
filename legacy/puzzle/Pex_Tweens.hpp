#pragma once
#include <functional>
#include <vector>

#include "legacy/puzzle/Sprites.hpp"

class FlatParticles;
class FlatSprite;

/// Runs from 0 to 1 along a curve, once, again and again, or to and fro. What follows the run is its heirs' business.
class Pex_TweenBase : public Component {
public:
    enum PlayType { Deful = 0, One = 1, Loop = 2, PingPong = 3 };

    virtual void Play();
    virtual void StopPlay();   ///< the end of a run
    void NoteTime() { playTimeNote = Now(); }
    bool isPlaying() const { return _isPlaying; }
    float currentCurveValue();   ///< ends the run when it is over
    void AddOnFinished(std::function<void()> call) { m_onFinish.push_back(std::move(call)); }
    void ClearOnFinished() { m_onFinish.clear(); }

    void onWake() override;
    void onEnable() override;
    void onUpdate() override;

    PlayType playType = Deful;
    std::vector<float> curve{0, 0, 1, 1};   ///< keys as pairs of progress and value; it is flat at each
    float animationTime = 1;                ///< s a run; 0 ends at once
    bool enablePlay = false, awakePlay = true;
    bool isLocal = true;
    bool lgnoreTimeScale = true;   ///< set, it goes by the game's clock; else by the real one
    bool isPing = true;            ///< forwards

protected:
    virtual void Apply(float value) = 0;
    double playTimeNote = 0;

private:
    double Now() const { return lgnoreTimeScale ? Clock::now : Clock::real; }
    float OnCurve(float progress) const;
    using OnFinish = std::vector<std::function<void()>>;
    OnFinish m_onFinish;
    bool _isPlaying = false;
};

/// What on an object has a colour.
class Pex_TintTween : public Pex_TweenBase {
public:
    void onStart() override;

protected:
    Ref<Graphic> maskableGraphic;
    Ref<FlatSprite> render;
    Ref<SpriteRenderer> spriteRender;
    Ref<FlatParticles> particle;
};

class Pex_AlphaTween : public Pex_TintTween {
public:
    void Play() override;
    float fromAlpha = 0, toAlpha = 1;
    bool isStartRandomValue = false;   ///< it waits for a part of a run first

private:
    void Apply(float value) override;
};

class Pex_ColorTween : public Pex_TintTween {
public:
    Colour fromColor, toColor;

private:
    void Apply(float value) override;
};

/// Begins by putting its object at `fromVector`.
class Pex_VectorTween : public Pex_TweenBase {
public:
    void Play() override;
    Vec3 fromVector, toVector;

protected:
    virtual void Put(Vec3 vector) = 0;

private:
    void Apply(float value) override { Put(mix(fromVector, toVector, value)); }
};

class Pex_PositionTween : public Pex_VectorTween {
public:
    Vec3 value() const { return isLocal ? object().local().position : object().position(); }
    void value(Vec3 place) { Put(place); }
    void SetStartToCurrentValue() { fromVector = value(); }
    void SetEndToCurrentValue() { toVector = value(); }
    void SetCurrentValueToStart() { Put(fromVector); }
    void SetCurrentValueToEnd() { Put(toVector); }

private:
    void Put(Vec3 vector) override;
};

class Pex_RotateTween : public Pex_VectorTween {
    void Put(Vec3 vector) override;
};

class Pex_ScaleTween : public Pex_VectorTween {
public:
    Pex_ScaleTween() { fromVector = toVector = {1, 1, 1}; }

private:
    void Put(Vec3 vector) override;
};
