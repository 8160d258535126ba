#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/chance.hpp"
#include "tools/soundgen/wave.hpp"

namespace soundgen {

/// What one person calls out.
struct Call {
    float length_s = 1, attack_s = 0.08f, release_s = 0.2f;
    float pitch_Hz = 140, glide = 1;   ///< glide: the last pitch in parts of the first
    std::string_view vowels = "a";     ///< gone through evenly
    float syllables = 0;               ///< a second; 0: one long one
    float throat = 1;                  ///< resonances higher for smaller people
    float breath = 0.2f;               ///< noise in the voice: hoarse
};
Wave voice(const Call& call, Chance& chance);

/// Many people who call the same; with "mixed" each what he likes.
struct Crowd {
    int people = 100;
    std::string vowels = "a";
    float at_s = 0, gain = 1, place = 0, width = 0.9f;
    float pitch = 1.6f, glide = 1;   ///< 1: as they speak
    float start_s = 0.4f, hold_s = 2.6f, fade_s = 2;
    float again = 0;   ///< share of people who call once more, and once more...
    float breath = 0.3f;
};
void add(Stage& stage, const Crowd& crowd, Chance& chance);

/// People who talk all over the stands, some of them shouting.
struct Murmur {
    int talkers = 1500, shouts = 110, whistles = 6;
    float drums = 0.5f;   ///< far away
};
void add(Stage& stage, const Murmur& murmur, Chance& chance);

struct Applause {
    int people = 260;
    float beats = 0;   ///< a minute; 0: everybody as he likes
    float fade_s = 2;
};
void add(Stage& stage, const Applause& applause, Chance& chance);

/// A block of supporters who sing together: notes with their syllables.
struct Sung {
    double at_s, length_s;
    float key;
    char vowel;
    char consonant = 0;   ///< before it; 0: none
};
/// Gives a note the next syllable of the words, which begin again at their end: a vowel and the consonant before it.
void nextSyllable(std::string_view words, size_t& letter, Sung& note);
void add(Stage& stage, const std::vector<Sung>& song, Chance& chance, int singers = 54);

}   // namespace soundgen
