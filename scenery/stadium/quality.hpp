#pragma once

/// What a weak machine leaves out, one thing after the other, chosen from how fast pictures really come.
class Quality {
public:
    static constexpr int kLevels = 5;   ///< 0 shows everything

    static int level();
    static void level(int level);   ///< within 0 to kLevels - 1
    /// Measures from now on and goes down when pictures take too long to draw; the pitch asks for it. It never goes up
    /// again by itself: a picture that changes back and forth within a match is worse than a plain one.
    static void watch();
    /// One more picture has taken so many seconds.
    static void picture(double seconds);
};

/// Draws every kind of surface and effect once, out of sight: the driver makes its programs at the first use, and the
/// first goal would stutter. Call it behind the loading bar, once the scene is there; further calls do nothing.
void warmUpPictures();
