#pragma once
#include <string>
#include <vector>

#include "engine/base/chance.hpp"
#include "tools/soundgen/score.hpp"
#include "tools/soundgen/styles.hpp"

namespace soundgen {

/// A melody in steps of its scale; times in parts of a bar.
struct Tune {
    struct Note {
        double at, length;
        int degree;
    };
    std::vector<Note> notes;
    /// How many notes must be changed, added or left out to make the other one of it, whatever the key.
    int distance(const Tune& other) const;
};

/// An anthem of about 14 s: two phrases of some 6.3 s and a final chord. The menus fade it after the first.
struct Anthem {
    std::string file;
    const Style* style = nullptr;
    uint64_t seed = 0;
    std::vector<int> firstChords, secondChords;
    Tune tune;
    Stage play() const;
};

/// A chant: call and answer over drums, with claps from half way.
struct Chant {
    std::string file;
    uint64_t seed = 0;
    float tempo = 120, key = 48;
    std::string words, scale;
    Tune call;   ///< four bars of two beats: call and answer
    Stage play() const;
};

/// Composes them in the order of their names, each unlike all before it.
std::vector<Anthem> composeAnthems(std::vector<std::string> files, const std::vector<Style>& styles);
std::vector<Chant> composeChants(std::vector<std::string> files);

}   // namespace soundgen
