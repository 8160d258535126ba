#pragma once

/// What a weak machine leaves out, one thing after the other, chosen from how fast pictures really come. The shadows
/// stay.
class Quality {
public:
    static constexpr int kLevels = 5;   ///< 0 shows everything

    static int level();
    static void level(int level);   ///< within 0 to kLevels - 1
    static void beginAnew();        ///< each match begins with everything, whatever the machine was busy with before
    /// Measures from now on, goes down when pictures take too long to draw, and up again once there has been room for a
    /// while: for longer and longer, if that was too much. The pitch asks for it.
    static void watch();
    /// One more picture has taken so many seconds.
    static void picture(double seconds);
};

/// Draws every kind of surface and effect once, out of sight: the driver makes its programs at the first use, and the
/// first goal would stutter. Call it behind the loading bar of each match, once the scene is there; later calls only
/// begin the quality anew.
void warmUpPictures();
