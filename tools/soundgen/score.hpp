#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "tools/soundgen/wave.hpp"

namespace soundgen {

/// Music in numbers. Lines of a score:
///
///     tempo 116 · key 62 · scale major · bar 4 · loop       key: the first note of the scale, 60 is the middle C
///     part lead 56 0 30         instrument, loudness in LU against the others, place from -100 to 100
///     lead 5 56 1' . | 2' 1'6 5 .                           a word is a beat, its signs share it
///     strum guitar .x.x.x.x 1 5 6 1                         a pattern a bar, a chord a bar
///     bass double x..f 1 5 6 1                              x: the chord's root, f its fifth, o the octave
///     drum kendang T.KTD.B.T.KTD.BD x8                      strokes, repeated
///
/// In melodies ' is an octave up, , one down, # half a tone up, . holds the note, 0 is a rest, | only helps the eye but
/// must stand where a bar ends. Instruments: numbers of the sound font, "kit", saron, bonang, gong, kendang, clap.
class Score {
public:
    struct Note {
        double at, length;   // beats
        float key, loud;     // of drums: the stroke's letter
    };
    struct Part {
        std::string name, instrument;
        float level = 0, place = 0;
        std::vector<Note> notes;
        double end = 0;   // where the next line goes on
        bool drums() const { return instrument == "kit" || instrument == "kendang" || instrument == "clap"; }
    };

    double tempo = 120;   ///< beats a minute
    float key = 60;
    int bar = 4;   ///< beats
    bool loop = false;
    float room = 0.2f;
    std::vector<Part> parts;

    void read(std::string_view line);   ///< any line above
    void scale(std::string_view name);
    Part& part(std::string_view name);
    void melody(Part& part, std::string_view words);
    void strum(Part& part, std::string_view pattern, const std::vector<int>& chords);
    void bass(Part& part, std::string_view pattern, const std::vector<int>& chords);
    void drum(Part& part, std::string_view pattern, int times);

    int steps() const { return int(cents_.size()); }   ///< notes of the scale in an octave
    float pitch(int degree) const;                     ///< degree 0 is the key; any number up or down
    std::vector<int> chord(int root) const;            ///< its degrees, 1 being the first

    /// At least as long as its notes; `tail_s` for what rings on.
    Stage play(double tail_s = 2) const;

private:
    void breathe();
    Stage render(double tail_s) const;
    Stage sound(const Part& part, double seconds) const;
    std::vector<float> cents_ = {0, 200, 400, 500, 700, 900, 1100};
};

Score readScore(const std::string& text, const std::string& file);

}   // namespace soundgen
