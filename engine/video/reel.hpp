#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

/// A film in memory, decoded as it is asked for. For workers, one at a time.
/// Its bytes may come from anywhere: only plain film files are read, none that names other files or addresses.
class Reel {
public:
    static constexpr int kWidth = 1280, kHeight = 720;   ///< of every picture; another shape gets black bars
    static constexpr int kChannels = 2, kRate = 48000;
    static constexpr float kLongest_s = 300;

    /// Nothing when the bytes are no film.
    static std::shared_ptr<Reel> open(std::string bytes);
    ~Reel();

    float length() const { return length_s_; }
    std::vector<float> takeSound() { return std::move(sound_); }   ///< left and right by turns; none in a silent film
    /// The picture of that moment, red first, rows from the top. Empty when it is still the one given last.
    /// Time only goes forward.
    std::vector<uint8_t> pictureAt(float time_s);

private:
    class Track;
    Reel();
    void decodeSound();

    std::string bytes_;
    std::unique_ptr<Track> pictures_;
    std::vector<float> sound_;
    float length_s_ = 0;
};
