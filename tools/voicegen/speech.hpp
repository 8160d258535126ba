#pragma once
#include <string>

#include "tools/soundgen/wave.hpp"
#include "tools/voicegen/script.hpp"

namespace voicegen {

/// The speech synthesiser. There is only one in a process, and it serves one thread.
class Speaker {
public:
    explicit Speaker(std::string voicesFolder);
    ~Speaker();
    Speaker(const Speaker&) = delete;

    /// Dry, at the synthesiser's own rate, with no silence at its ends.
    soundgen::Wave say(const Line& line);
    int rate() const { return rate_; }

private:
    soundgen::Wave say(const Passage& passage);
    void takeVoice(const std::string& mood);
    std::string voicesFolder_, mood_;
    int rate_ = 0;
};

}   // namespace voicegen
