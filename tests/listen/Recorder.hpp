#pragma once
#include <string>
#include <vector>

#include "engine/sound/sound.hpp"
#include "match/engine/InGameState.hpp"

/// Keeps what a player would hear. The mixer gives as much sound as the game's clock has gone on, so the mix is true
/// however fast the game runs.
class Recorder {
public:
    static constexpr int kRate = 48000;
    enum class Hears { Everything, OnlyTheCrowd };

    explicit Recorder(Hears hears);
    ~Recorder();
    Recorder(const Recorder&) = delete;

    struct Frame {
        size_t at;   ///< its first sample
        InGameState state;
        float ball_m;            ///< from the half-way line
        bool running, stadium;   ///< time runs; the stadium is in the picture
        bool song, speech;       ///< supporters sing; the commentator speaks
        bool effect;             ///< anything short: kicks, whistles, roars
        bool awaitsKick;         ///< of a penalty
        int ours, theirs;        ///< goals
    };
    struct Begun {
        double at_s;
        std::string loudspeaker, file;
        float place;   ///< -1 left to 1 right
    };
    std::vector<float> samples;   ///< left and right by turns
    std::vector<Frame> frames;
    std::vector<Begun> begun;

    double seconds() const { return double(samples.size()) / 2 / kRate; }
    void write(const std::string& file) const;   ///< as a WAV file, with a list of what began when

private:
    void hear();
    void silenceOthers() const;
    Hears hears_;
    double heard_s_ = 0;
};
