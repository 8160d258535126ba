#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/chance.hpp"
#include "tools/soundgen/level.hpp"

namespace soundgen {

/// What stands behind a word: `decay=0.1`. Asking for a value that nobody knows, or leaving one unread, is an error.
class Values {
public:
    Values(std::string_view line, std::string where);
    const std::string& word() const { return word_; }
    float number(std::string_view name, float missing);
    float number(std::string_view name);
    std::string text(std::string_view name, std::string missing);
    bool flag(std::string_view name);
    void vary(Chance& chance);   ///< pitches, lengths and loudness a little: it is struck another time
    void allRead() const;

private:
    std::string word_, where_;
    std::map<std::string, std::string, std::less<>> values_;
};

/// One sound of assets/sound/effects.txt: a first line that says what it is, and its layers.
struct Recipe {
    std::string name, text;   ///< the text of all its layers
    double length_s = 0;
    float lufs = 0;
    Loudness meaning = Loudness::Loudest;
    bool mono = true, loop = false;
    int takes = 1;                    ///< the game never plays the same one twice in a row
    Stage make(int take = 1) const;   ///< levelled
};
std::vector<Recipe> readRecipes(const std::string& text, const std::string& file);

/// Without a comment, which begins with "#" at the start or behind a blank, and without blanks at the ends.
std::string_view meaning(std::string_view line);

}   // namespace soundgen
