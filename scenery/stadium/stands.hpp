#pragma once
#include <string>
#include <vector>

#include "engine/render/drawable.hpp"
#include "scenery/stadium/stadium_plans.hpp"

namespace Ogre {
class Entity;
}

/// The stands of a stadium: walls, seats, roof and lamps, worked out from one row of figures (stadium_plans.hpp).
class Stands : public Drawable {
public:
    std::string plan = "big";
    void onEnable() override;

protected:
    void build(Ogre::SceneNode& node) override;
    void prepare(float share) override;

private:
    std::vector<Ogre::Entity*> parasols_;
};

/// The people on the stands of the same plan. Can be hidden alone.
class Crowd : public Drawable {
public:
    std::string plan = "big";
    void onEnable() override;
    void onDisable() override;
    static void flags(bool shown);   ///< weak machines leave them out

protected:
    void build(Ogre::SceneNode& node) override;
    void prepare(float share) override;

private:
    // Two parts a sector: the lowest tier, and all above it.
    std::vector<Ogre::Entity*> flags_, rows_, columns_;   // the same people in strips along the rows and across them
    std::vector<WallPoint> middles_;
};
