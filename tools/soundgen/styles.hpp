#pragma once
#include <string>
#include <vector>

namespace soundgen {

/// How the anthems of some teams are made; a block of assets/sound/styles.txt.
struct Style {
    std::string name, text;           ///< the text of the whole block
    std::vector<std::string> files;   ///< of the teams that it belongs to, without "intro_"
    std::vector<std::string> head;    ///< lines for the score: scale, bar, room
    int units = 4;                    ///< bars of a phrase
    std::vector<float> keys;
    std::vector<std::string> leads;         ///< instruments; one is drawn
    std::string second;                     ///< the one that joins the lead in the second phrase
    std::vector<std::vector<int>> chords;   ///< of a phrase; one is drawn for each
    std::vector<std::string> rhythms;       ///< of a bar; two are drawn
    std::vector<std::string> endings;       ///< of a phrase's last bar
    struct Accompaniment {
        std::string how, name, instrument;   // how: strum, bass, drum or pulse
        float level, place;
        std::vector<std::string> patterns;   // one is drawn
        bool later;                          // joins in the second phrase
    };
    std::vector<Accompaniment> parts;
};

std::vector<Style> readStyles(const std::string& text, const std::string& file);

}   // namespace soundgen
