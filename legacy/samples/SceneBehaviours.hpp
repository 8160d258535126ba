#pragma once
#include "engine/core.hpp"
#include "engine/flat/flat_particles.hpp"
#include "engine/flat/flat_touch.hpp"

/// Small behaviours for the sprites of a flat scene.

/// Slides the material of its sprite with the game's clock.
struct ScrollUV : Component {
    void onStart() override { renderer = object().get<FlatSprite>(); }
    void onUpdate() override { renderer->material->offset = Vec2{scrollSpeed_X, scrollSpeed_Y} * float(Clock::now); }
    float scrollSpeed_X = 0.5f, scrollSpeed_Y = 0.5f;   ///< pictures a second
    Ref<FlatSprite> renderer;
};

struct Spinner : Component {
    void onUpdate() override;
    Ref<Object> Progress;        ///< what it turns
    float RotationSpeed = 100;   ///< degrees a second
};

/// Bobs up from where it stands, and back.
struct PingPongScript : Component {
    void onStart() override { currentPosition = xy(object().position()); }
    void onUpdate() override;
    Vec2 currentPosition;   ///< where it stands
    int arah = 0;           ///< 0 rising, 1 falling
    float max = 7;
    float step = 37;   ///< units a second
    float adder = 0;   ///< its height now
};

/// Its sprite follows the pointer that holds it, within another sprite when one is given.
class DragUI : public FlatTouch {
public:
    void onStart() override;
    void onUpdate() override;
    void onPointerPressed(const FlatPointer& pointer) override;
    void onPointerMoved(const FlatPointer& pointer) override { mousePos = pointer.place; }
    void onPointerReleased(const FlatPointer&) override { mouseDown = false; }
    void onPointerCancelled(const FlatPointer&) override { mouseDown = false; }

    Ref<FlatSprite> ParentRT, MyRect;   ///< of the object above, of its own
    float myWidth = 0, myHeight = 0;    ///< half its size, with a margin

private:
    bool mouseDown = false;
    Vec2 startMousePos, mousePos;
    Vec3 startPos;
};

/// A round patch of coloured light.
struct FlatLamp : FlatDrawable {
    void draw(FlatCanvas& canvas) override;
    Colour color;
    float radius = 1;
};

/// Sets the colour of its sprite, or else of its lamp. A click gives it any colour.
class ChangeColor : public FlatTouch {
public:
    void SetRed(float value) { OnValueChanged(value, 0); }
    void SetGreen(float value) { OnValueChanged(value, 1); }
    void SetBlue(float value) { OnValueChanged(value, 2); }
    void OnValueChanged(float value, int channel);   ///< red, green, blue, alpha
    void onPointerReleased(const FlatPointer& pointer) override;
    FlatBounds surface() const override;

private:
    Colour* Target() const;
};

struct ParticlePlayer : Component {
    void ShowParticles(int count);
    void StartContinuousEmission() { particles->loops = particles->emits = true; }
    void StopEmission() { particles->loops = particles->emits = false; }
    Ref<FlatParticles> particles;
};

/// The least of an emblem designer: the flags that it dresses.
struct SymbolController : Component {
    std::vector<Ref<Object>> GameObj;
};

/// Gives all its flags the look of the designer's first one.
struct CreateNewMaterial : Component {
    void CreateMat();
    std::vector<Ref<Object>> MyFlags, importFlags;
    Ref<Object> importFlag;
    Ref<FlatMaterial> MyMat;
};

/// Holds the names of teams' logos and photos. The first one stays from scene to scene.
class SpriteLoader : public Component {
public:
    static SpriteLoader* instance();
    void Test() {}
    void onStart() override { instance(); }
    std::vector<std::string> atlasLogo, atlasFoto, arrLogo;

private:
    static inline Ref<SpriteLoader> _instance;
};

// ---- these do nothing
struct AutoStretchSprite : Component {
    void Resize(bool /*keepAspect*/) {}
    bool KeepAspectRatio = true, ExecuteOnUpdate = true;
};
struct CentralSetting : Component {};
struct SoundLoader : Component {};
struct Notes : Component {};
