#pragma once
#include "engine/scene/component.hpp"

/// The light of a time of day. The one that was switched on last lights the whole picture. Directions and colours are
/// those of the game's space; colours are light, not paint: they go above 1.
class Mood : public Component {
public:
    Vec3 toSun{0.4f, 0.7f, 0.5f};   ///< towards the sun, at night towards the strongest floodlights
    Vec3 sun{2.3f, 2.1f, 1.7f};
    Vec3 sky{0.6f, 0.74f, 0.96f};     ///< light from above
    Vec3 ground{0.2f, 0.3f, 0.15f};   ///< light that the grass throws back
    Vec3 rim{0.3f, 0.3f, 0.3f};       ///< from behind; sets figures off against the grass
    Vec3 haze{0.5f, 0.65f, 0.85f};
    Vec3 air{};              ///< what shines in the picture on the sun's side
    float hazeReach = 900;   ///< m until half of a thing has faded into the haze
    float shade = 0.3f;      ///< how much sun the roof's shade leaves
    float exposure = 1, saturation = 1.12f;
    Vec3 shadows{0.6f, 0, 0};   ///< how dark each of three lights' shadows on the grass are
    Vec3 toSecond{-0.5f, 0.75f, 0.45f}, toThird{0.1f, 0.8f, -0.6f};   ///< the second and third light
    float floodlights = 0;                                            ///< how bright the lamps under the roof glow
    float stands = 1;                                                 ///< how much of the light reaches the stands
    float phones = 0;                                                 ///< lights in people's hands

    static const Mood* now();
    Vec3 towardsSun() const;          ///< as it stands over this stadium
    static void light(float share);   ///< what every picture begins with; captures come between pictures
    static inline void (*afterLight)(float share) = nullptr;   ///< writes what the scenery adds to the light
    void onEnable() override;
    void onDisable() override;
};

/// While it is on, the picture is brighter, whatever the mood.
class ExtraLight : public Component {
public:
    float exposure = 1.18f;
    void onEnable() override;
    void onDisable() override;
};

/// Colours of the sky. Sky::look chooses the one that is shown.
class SkyLook : public Component {
public:
    Vec3 above{0.05f, 0.2f, 0.66f}, horizon{0.42f, 0.68f, 1};
    Vec3 glow{1, 0.8f, 0.5f};   ///< round the sun
    float clouds = 0.5f, stars = 0;
};

/// What a stadium's place in the world does to light and grass.
struct Site {
    Vec3 grass{1, 1, 1};     ///< tint: rain-dark, sun-bleached
    float wet = 0;           ///< how much it shines against the light
    Vec3 rim{};              ///< ground between touchlines and boards
    float rimShare = 0;      ///< how much of it hides the grass there
    float sunTurn_deg = 0;   ///< to the right seen from above
    float sunHeight = 1;     ///< how much higher the sun stands
    float blocks = 0;        ///< 1: people wear both colours block by block
    static void set(const Site& site);
};

/// The opening in the stadium's roof, through which the sun reaches the pitch. Height 0: there is no roof.
struct RoofOpening {
    float halfWidth = 60, halfLength = 80, corner = 20, height = 0;
    static void set(const RoofOpening& opening);
    static const RoofOpening& now();
    /// 1 where the sun reaches that x and z of the grass, 0 in the shade; between them the edge is soft.
    float sunOnGrass(Vec2 place, Vec3 toSun) const;
};
