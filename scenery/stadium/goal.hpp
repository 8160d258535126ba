#pragma once
#include "engine/render/drawable.hpp"

/// A goal frame with its net. The origin is the middle of the goal line; forward looks to the pitch.
class GoalModel : public Drawable {
public:
    float left = -4, right = 4;   ///< inner sides of the posts, seen along forward
    float height = 2.7f;          ///< under the bar
    bool broken = false;          ///< bent posts and a torn net, for the moment after a goal

    /// Something hit the net at this place of the world: it bulges and swings back.
    void strike(Vec3 place, float speed);

    float struckSpeed() const { return speed_; }   ///< of the last strike

protected:
    void build(Ogre::SceneNode& node) override;
    void prepare(float share) override;

private:
    Vec3 struck_;
    float speed_ = 0, push_ = 0;
    double since_ = 0;   // game time of the strike
};

/// On a solid part of the net: what hits it makes the drawn net bulge.
class GoalNet : public Component {
public:
    Ref<GoalModel> goal;
    void onContactBegin(Object& other, Vec3 point, Vec3 relativeVelocity) override;
};
