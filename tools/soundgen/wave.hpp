#pragma once
#include <cmath>
#include <cstddef>
#include <numbers>
#include <vector>

namespace soundgen {

constexpr int kRate = 48000;
constexpr float kTurn = 2 * std::numbers::pi_v<float>;

using Wave = std::vector<float>;   ///< one channel

inline size_t frames(double seconds) { return seconds > 0 ? size_t(seconds * kRate) : 0; }
inline float gainOf(float decibels) { return std::pow(10.0f, decibels / 20); }

/// A filter with two poles. Levels in its pass band are kept.
class Filter {
public:
    static Filter band(float centre_Hz, float q);   ///< 0 dB at its centre
    static Filter low(float edge_Hz, float q = 0.7f);
    static Filter high(float edge_Hz, float q = 0.7f);
    float operator()(float in) {
        const float out = a0_ * in + s1_;
        s1_ = a1_ * in - b1_ * out + s2_;
        s2_ = a2_ * in - b2_ * out;
        return out;
    }
    /// Another sound colour without a click.
    void become(const Filter& other) {
        a0_ = other.a0_, a1_ = other.a1_, a2_ = other.a2_, b1_ = other.b1_, b2_ = other.b2_;
    }

private:
    float a0_ = 1, a1_ = 0, a2_ = 0, b1_ = 0, b2_ = 0, s1_ = 0, s2_ = 0;
};

/// A sound in the making, in stereo. As a loop it is a ring: what would ring on beyond its end goes on at its start.
class Stage {
public:
    explicit Stage(double seconds, bool loop = false) : left(frames(seconds)), right(frames(seconds)), loop(loop) {}
    size_t size() const { return left.size(); }

    /// Place: -1 left to 1 right.
    void add(const Wave& wave, double at_s, float gain = 1, float place = 0);
    void add(const Stage& other, double at_s = 0, float gain = 1);
    void scale(float gain);
    void filter(const Filter& filter);
    void saturate(float drive);   ///< soft clipping; 1 is hardly heard
    void room(float seconds, float share, float damping_Hz = 5000);
    void widen(float factor);   ///< what differs between the sides grows
    void fade(double last_s);
    void cut(float quieterThan = 0.0005f);   ///< silence at the end

    Wave left, right;
    bool loop;
};

}   // namespace soundgen
