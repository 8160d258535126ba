#pragma once
#include "engine/scene/component.hpp"

/// A camera at its object, looking along the object's forward. The one that was switched on last films for the window.
/// What it shows is worked out without a window too: rules ask where things lie on the screen.
class Lens : public Component {
public:
    float view = 60;        ///< field of view from top to bottom, in degrees; a change glides to the next logic frame
    float farClip = 1500;   ///< m beyond which nothing is drawn
    /// Shares of the picture's height by which the film lies off the lens's axis: all that is seen moves right and down
    /// by them, and what was left of the picture and above it comes in. The perspective stays.
    Vec2 shift;

    /// The lens that films, or none.
    static Lens* filming();
    /// Films from now on, also when others have been switched on later.
    void film();
    /// Jumps there at once: a cut, not a move.
    void cut(Vec3 position, Quat turn, float view_deg);
    /// The lens that films, if any, jumps there and keeps its field of view.
    static void cutTo(Vec3 position, Vec3 target);

    /// Pixels from the top left corner of the window; z is the distance ahead, negative behind the lens.
    Vec3 toScreen(Vec3 place) const;
    Vec3 toScreen(Vec3 place, float share) const;   ///< as shown in a picture between two logic frames
    bool sees(Vec3 place) const;                    ///< it lies within the picture
    /// Direction into the scene through a pixel.
    Vec3 through(Vec2 pixel) const;
    /// Where that ray meets the plane of this height; straight ahead when it never does.
    Vec3 onGround(Vec2 pixel, float height = 0) const;
    float shownView(float share) const;
    Vec2 shownShift(float share) const;

    void onEnable() override;
    void onLate() override;
    void onDisable() override;
    /// Cameras move in the frame's last step; this one only remembers what they chose.
    static constexpr int order = 100000;

private:
    // At the last two logic frames.
    float before_ = 0, last_ = 0;   // `view`
    Vec2 shiftBefore_, shiftLast_;
};
