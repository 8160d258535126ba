#pragma once
#include <string>
#include <vector>

#include "engine/flat/flat_view.hpp"

/// Sparks, smoke and trails of a flat scene, in game time. They stay where they were let go when the object moves on.
class FlatParticles : public FlatDrawable {
public:
    // ---- how many
    int burst = 0;     ///< when it is played
    float rate = 0;    ///< a second, while it emits
    float trail = 0;   ///< for each unit that the object moves, while it emits
    bool emits = true;
    bool loops = false;        ///< the burst comes again when the last one is over
    bool plays = false;        ///< whenever it is switched on
    bool endsObject = false;   ///< destroys its object when the burst is over

    // ---- how each one flies; two numbers are the least and the most
    Vec2 life{0.5f, 0.5f};   ///< s
    Vec2 speed;              ///< units a second
    float drag = 0;          ///< a second
    float radius = 0;        ///< they begin within it
    float heading = 0;       ///< degrees from the object's up
    float cone = 360;        ///< degrees round the heading
    float spin = 0;          ///< degrees a second, at most

    // ---- how it looks
    std::vector<std::string> art;   ///< one of these
    Vec2 size{1, 1};                ///< units, at the start and at the end
    Colour ink, ink2;               ///< likewise; it fades out besides
    bool light = false;             ///< it shines more than it covers
    bool aligned = false;           ///< its right side points where it flies

    void play();   ///< with all others on and below its object
    void stop();   ///< likewise; those that fly are gone
    bool playing() const { return active() && Clock::now < ends_s_; }

    void onEnable() override;
    void onPose() override;   // when it is known where bodies are seen
    void draw(FlatCanvas& canvas) override;

private:
    struct Particle {
        Vec2 from, velocity;
        double born_s;
        float life_s, scale, turn_deg, spin_deg;
        size_t art;
    };
    void letGoBurst();
    void letGo(Vec2 at, double when_s);

    std::vector<Particle> particles_;
    std::vector<PicturePtr> pictures_;
    float owed_ = 0;   // share of the next particle
    double ends_s_ = 0;
    bool played_ = false;
};
