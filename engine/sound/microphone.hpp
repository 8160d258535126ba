#pragma once
#include <functional>
#include <vector>

/// The computer's standard microphone. It records into a ring: after its length it goes on from the start.
class Microphone {
public:
    static bool connected();
    /// Lowest and highest sampling rate; 0 and 0 when the device takes any.
    static int lowestRate();
    static int highestRate();

    static bool start(float ring_s, int rate);   ///< false when it cannot be opened
    static bool recording();
    static int position();              ///< where in the ring the next sample goes
    static std::vector<float> ring();   ///< from -1 to 1
    static void stop();                 ///< what was recorded stays in the ring

    /// For tests: in place of the real one, which is then not asked. `hear` gives what has come since it was last
    /// asked.
    struct Standin {
        int lowestRate = 0, highestRate = 0;
        std::function<std::vector<float>()> hear;
    };
    static void replace(const Standin* standin);

private:
    static void listen();
};
