#pragma once
#include <string>
#include <vector>

#include "engine/render/drawable.hpp"

/// A burst, fountain or cloud of particles out of the table assets/effects.xml. It starts whenever its object is
/// switched on. Its particles live on game time and cost the processor nothing: shaders work out where each one is.
class Effect : public Drawable {
public:
    std::string name;
    bool loop = false;       ///< goes on until stop()
    bool realTime = false;   ///< goes on while the game stands still; set before it starts
    float delay = 0;         ///< s before it begins
    float size = 1;
    Vec3 tint{1, 1, 1};    ///< for those that come in many colours
    std::string picture;   ///< for those that throw one: a painted texture or a file

    void play();            ///< from the beginning
    void stop();            ///< no new particles; those that fly fade out
    bool playing() const;   ///< something of it is still to be seen

    void onEnable() override;

protected:
    void build(Ogre::SceneNode& node) override;
    void prepare(float share) override;

private:
    double now() const;
    double started_ = 0;   // game time
    double stopped_ = 1e9;
    std::string thrown_;   // the picture that it shows now
};

/// All that the table has.
std::vector<std::string> effectNames();
/// How many of their particles effects show; weak machines get a quarter.
void particleShare(float share);
void warmUpEffects();   ///< makes their shaders
