#pragma once
#include <vector>

#include "engine/core.hpp"

/// An older pad that knew its buttons as rectangles of the window, in pixels.
struct MatchTouchAreas {
    static constexpr int EFFECT_PASS = 0, EFFECT_SPRINT = 1, EFFECT_TACKLE = 2, EFFECT_SHOOT = 3, EFFECT_PASS_LOW = 10,
                         EFFECT_PASS_HIGH = 11, EFFECT_SHOOT_LOW = 30, EFFECT_SHOOT_HIGH = 31;

    bool isOnPassButton(float x, float y) const { return Hits(x, y, xPosPass, yPosPass, widthPass, heightPass); }
    bool isOnPassLowButton(float x, float y) const {
        return Hits(x, y, xPosPassLow, yPosPassLow, widthPassLow, heightPassLow);
    }
    bool isOnPassHighButton(float x, float y) const {
        return Hits(x, y, xPosPassHigh, yPosPassHigh, widthPassHigh, heightPassHigh);
    }
    bool isOnShootButton(float x, float y) const { return Hits(x, y, xPosShoot, yPosShoot, widthShoot, heightShoot); }
    bool isOnShootLowButton(float x, float y) const {
        return Hits(x, y, xPosShootLow, yPosShootLow, widthShootLow, heightShootLow);
    }
    bool isOnShootHighButton(float x, float y) const {
        return Hits(x, y, xPosShootHigh, yPosShootHigh, widthShootHigh, heightShootHigh);
    }
    bool isOnTackleButton(float x, float y) const {
        return Hits(x, y, xPosTackle, yPosTackle, widthTackle, heightTackle);
    }
    bool isOnSprintButton(float x, float y) const {
        return Hits(x, y, xPosSprint, yPosSprint, widthSprint, heightSprint);
    }
    void fireEffectButton(int tipe);   ///< lights the button of one of the EFFECT_ kinds

    Vec2 GetRadius(Vec2 mid, Vec2 end, float max);                         ///< `end`, drawn back into the circle
    static Vec2 GetRadiusAlwaysOnPinggir(Vec2 mid, Vec2 end, float max);   ///< `end`, put on the circle
    static std::vector<Vec2> GetTouches();                                 ///< places of all pointers that are down
    void SetTargetSpecialPosition(Vec2 onScreen);
    void DetectTouchOrClickPrev2();   ///< follows the first pointer, once a frame

    float xPosPass = 0, yPosPass = 0, widthPass = 0, heightPass = 0;
    float xPosPassLow = 0, yPosPassLow = 0, widthPassLow = 0, heightPassLow = 0;
    float xPosPassHigh = 0, yPosPassHigh = 0, widthPassHigh = 0, heightPassHigh = 0;
    float xPosShoot = 0, yPosShoot = 0, widthShoot = 0, heightShoot = 0;
    float xPosShootLow = 0, yPosShootLow = 0, widthShootLow = 0, heightShootLow = 0;
    float xPosShootHigh = 0, yPosShootHigh = 0, widthShootHigh = 0, heightShootHigh = 0;
    float xPosTackle = 0, yPosTackle = 0, widthTackle = 0, heightTackle = 0;
    float xPosSprint = 0, yPosSprint = 0, widthSprint = 0, heightSprint = 0;
    float delimAdder = 5;   ///< rim of a button that does not count
    /// 1 when the button has just been lit.
    float effectPass = 0, effectPassLow = 0, effectPassHigh = 0, effectShoot = 0, effectShootLow = 0,
          effectShootHigh = 0, effectTackle = 0, effectSprint = 0;

    // ---- its stick
    Vec2 origin;                         ///< the middle
    float stickLength = 50;              ///< how far the knob goes
    Vec2 stickPoint;                     ///< the knob
    Vec2 startPos, endPos, endPosPrev;   ///< where the pointer went down, where it is, and where it was before
    bool pointerWasDown = false;
    bool sentuhArea = false;          ///< a pointer has been inside the circle
    Vec3 targetSpecialCalon;          ///< a touched point of the pitch...
    float targetSpecialElapsed = 0;   ///< ...and the s for which it counts

private:
    bool Hits(float x, float y, float left, float top, float width, float height) const;
};
