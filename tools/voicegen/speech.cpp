#include "tools/voicegen/speech.hpp"

#include <espeak-ng/speak_lib.h>

#include <algorithm>
#include <filesystem>

#include "engine/base/log.hpp"

using soundgen::Wave;

namespace voicegen {
namespace {
constexpr float kSilence = 0.002f;
constexpr float kLongestPause_s = 0.12f;   // a reader rests longer after a sentence than a commentator can
constexpr int kVolume_percent = 45;        // at 100 the synthesiser cuts off its own shouts

int collect(short* samples, int count, espeak_EVENT* events) {
    Wave& wave = *static_cast<Wave*>(events->user_data);
    for (int i = 0; i < count; ++i) wave.push_back(float(samples[i]) / 32768);
    return 0;
}

/// No silence at the ends, and none within that is longer than `longest` samples.
Wave tightened(const Wave& wave, size_t longest) {
    Wave tight;
    size_t pause = longest, end = 0;
    for (float value : wave) {
        pause = std::abs(value) < kSilence ? pause + 1 : 0;
        if (pause <= longest) tight.push_back(value);
        if (pause == 0) end = tight.size();
    }
    tight.resize(end);
    return tight;
}
}   // namespace

Speaker::Speaker(std::string voicesFolder) : voicesFolder_(std::move(voicesFolder)) {
    rate_ = espeak_Initialize(AUDIO_OUTPUT_SYNCHRONOUS, 0, nullptr, espeakINITIALIZE_DONT_EXIT);
    check(rate_ > 0, "espeak-ng does not start: is its data installed?");
    espeak_SetSynthCallback(collect);
    espeak_SetParameter(espeakVOLUME, kVolume_percent, 0);
}
Speaker::~Speaker() { espeak_Terminate(); }

/// The library cuts a path off at 59 characters, so it gets the short name, from within the folder.
void Speaker::takeVoice(const std::string& mood) {
    const std::string file = text(mood, ".voice");
    const std::filesystem::path before = std::filesystem::current_path();
    std::filesystem::current_path(voicesFolder_);
    const espeak_ERROR result = espeak_SetVoiceByFile(file.c_str());
    std::filesystem::current_path(before);
    check(result == EE_OK, voicesFolder_, '/', file, " is no voice");
    mood_ = mood;
}

Wave Speaker::say(const Passage& passage) {
    if (passage.mood != mood_) takeVoice(passage.mood);
    Wave wave;
    const auto result = espeak_Synth(passage.words.c_str(), passage.words.size() + 1, 0, POS_CHARACTER, 0,
                                     espeakCHARS_UTF8 | espeakENDPAUSE, nullptr, &wave);
    check(result == EE_OK && !wave.empty(), '"', passage.words, "\" could not be spoken");
    return wave;
}

Wave Speaker::say(const Line& line) {
    Wave all;
    for (const Passage& passage : line.passages) {
        const Wave wave = say(passage);
        all.insert(all.end(), wave.begin(), wave.end());
    }
    return tightened(all, size_t(kLongestPause_s * float(rate_)));
}

}   // namespace voicegen
