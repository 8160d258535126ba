#pragma once
#include <string_view>

#include "engine/core.hpp"

class BallBody;
class GoalKeeper_Script;

/// A box before a goal: a fast ball that comes into it makes the keeper dive, in open play to where he sees it come,
/// else to the box's side.
class DiveZone : public Component {
public:
    enum TipeKiriKanan { TIPE_KIRI, TIPE_KANAN };   ///< as the keeper sees it

    bool bolaMengarahKeKiper() const;   ///< the ball will be behind this box within a second
    static Vec3 GetVectorBasedOnZ(const BallBody& body,
                                  float zTarget);   ///< where it passes that depth, going straight
    static void LogWrite(std::string_view message);

    void onEnter(Object& other) override;

    TipeKiriKanan hitOnTriggerType = TIPE_KIRI;
    Ref<GoalKeeper_Script> goalKeeper;

private:
    virtual int HeightOfSave() const = 0;
};

/// For a ball at chest height or above.
class GoalKeeperJump : public DiveZone {
public:
    enum TipeMiddleUpper { TIPE_MIDDLE, TIPE_UPPER };
    TipeMiddleUpper hitOnTriggerTypeMiddleUpper = TIPE_MIDDLE;

private:
    int HeightOfSave() const override;
};

/// For a low ball.
class GoalKeeperJump_Down : public DiveZone {
    int HeightOfSave() const override;
};
