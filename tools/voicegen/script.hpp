#pragma once
#include <string>
#include <vector>

namespace voicegen {

/// Words that are said in one mood.
struct Passage {
    std::string mood, words;
};

/// A file among the shipped ones, and what is said in it.
struct Line {
    std::string file;
    std::vector<Passage> passages;
    float lufs() const;   ///< of its loudest 400 ms: as its loudest mood asks
};

/// The lines of assets/sound/commentator/lines.txt, which tells its own signs. Throws at a line that it cannot read.
std::vector<Line> readScript(const std::string& file);

}   // namespace voicegen
