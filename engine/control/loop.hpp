#pragma once

/// How many logic frames are due before the next picture. They are always of equal length; a slow picture is followed
/// by up to four, what is left is dropped: the game slows down, it never jumps.
class Pace {
public:
    /// `passed_s` of real time since the last call.
    int framesDue(double passed_s, int framesPerSecond);
    /// How far time has gone from the last logic frame to the next, 0 to 1.
    float share() const { return float(owed_); }

private:
    double owed_ = 0;   // in logic frames
};

/// The game's main loop.
struct Loop {
    enum class Time { Flows, WaitsForCommands };
    /// Until the player closes the window, somebody calls end(), or `limit_s` of play are over (0: no limit).
    static void run(Time time, float limit_s);
    static void frame();   ///< one logic frame with its input and commands, for whoever drives the game himself
    static void end();
    /// Closing the terminal, logging out or Ctrl+C end the run as closing the window does, and nothing is lost.
    static void endOnSignals();
    /// Frames follow each other as fast as they can, so other threads have to be waited for.
    static bool outrunsRealTime();
    /// For weak machines: fewer pictures, while the game keeps its speed. 0: as many as the screen shows.
    static void picturesAtMost(int perSecond);
    /// Drawn between the last logic frame and this one. Always 1 where time does not flow by itself: without a window,
    /// and while it waits for commands.
    static int picturesSinceLastFrame();
};
