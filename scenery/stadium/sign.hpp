#pragma once
#include <string>

#include "engine/render/drawable.hpp"

/// A text that signs in the scene show: rules write it here, wherever its signs hang at the moment.
class Caption : public Component {
public:
    std::string text;
};

/// Raised letters in the stadium, facing their object's forward: its name, a greeting. Any script.
class Sign : public Drawable {
public:
    std::string text;
    Ref<Caption> caption;   ///< says the text in its place; nothing while it is switched off
    float height = 2;       ///< of a line, in m
    float widest = 40;      ///< m; longer texts become smaller
    Vec3 tint{1, 0.78f, 0.25f};
    float glow = 0.5f;   ///< 0 painted, 1 neon

    static inline constexpr int kLetterPixels = 96;

protected:
    void build(Ogre::SceneNode& node) override;
    void prepare(float share) override;

private:
    std::string wanted() const;
    std::string shown_;
};
