#pragma once
#include <cstdint>
#include <string>

/// The game's clocks. They stand still within a logic frame.
struct Clock {
    static inline float delta = 0;       ///< s of game time since the last frame: scaled, 0 in a pause
    static inline double now = 0;        ///< s of game time since the start
    static inline float realDelta = 0;   ///< s of real time, not scaled
    static inline double real = 0;       ///< s since the start
    static inline float scale = 1;       ///< the smallest value that a holder asks for (Component::slowTo)
    static inline uint64_t frame = 0;    ///< logic frames since the start

    /// For short spans: unlike the wall clock it is never put back.
    static int64_t sinceStart_ms() { return int64_t(real * 1000); }
    /// Wall clock, read once a frame: milliseconds since 1970 in UTC.
    static int64_t millis() { return wall_ms; }
    /// Minutes by which the player's clocks are ahead of UTC.
    static int utcOffset_min() { return offset_min; }
    /// The same at another moment: summer time may have been on.
    static int utcOffset_min(int64_t at_ms);
    /// "2026-12-26", by the player's clocks.
    static std::string localDate();

    /// For tests and headless runs: from here on the wall clock counts frames from this moment.
    static void startAt(int64_t ms, int offset_min);
    /// With a player before the screen: the system's clock, read once a frame.
    static void followSystem();

    static inline int64_t wall_ms = 0;
    static inline int offset_min = 0;
};
