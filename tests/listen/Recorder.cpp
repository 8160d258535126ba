/*
 * Turns the running game into a stereo mix with notes on what went on meanwhile. After each frame
 * a hook has the mixer render just the time that the real clock has gained, while a watcher notes
 * sounds as they begin. Both stamp their notes with the length of the mix so far, so all share one
 * time line. Only one Recorder may live at a time, as hook and watcher serve a single one.
 */
#include "tests/listen/Recorder.hpp"

#include <sndfile.h>

#include <algorithm>
#include <cmath>
#include <fstream>

#include "app/AudioManager_Script.hpp"
#include "competitions/MatchManager_Script.hpp"
#include "engine/core.hpp"
#include "engine/ui/widgets.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "modes/penalties/PenaltyRules.hpp"

static Recorder* recorder = nullptr;   // that hears the world's frames

Recorder::Recorder(Hears hears) : hears_(hears), heard_s_(Clock::real) {
    check(Speakers::openSilent(), "the sound library has no loopback here");
    // Hooked in once for the whole process and never taken out, so it asks `recorder`, which is
    // null between recordings, and captures no object.
    static const bool once =
        (world.at(World::Part::End,
                  [] {
                      if (recorder) recorder->hear();
                  }),
         true);
    (void)once;
    recorder = this;
    Speakers::watch([this](const Source& source, const std::string& file, const SoundManner& how) {
        begun.push_back({seconds(), source.object().name(), file, how.place});
    });
}

Recorder::~Recorder() {
    // The watcher holds this object, so it must not outlive it.
    Speakers::watch(nullptr);
    recorder = nullptr;
}

void Recorder::silenceOthers() const {
    auto& audio = *AudioManager_Script::instance;
    for (const auto& source :
         {audio.audioSourceCenter, audio.audioSourceYel2, audio.audioSourceIntro, audio.audioSourceKomentator})
        source->fader(0);
    if (std::ranges::count(audio.audioGemuruhStadion, audio.audioSourceBackground->clip()) == 0)
        audio.audioSourceBackground->fader(0);
}

void Recorder::hear() {
    if (hears_ == Hears::OnlyTheCrowd) silenceOthers();
    const auto& match = *InGameState_Script::instance;
    const auto& audio = *AudioManager_Script::instance;
    frames.push_back({samples.size() / 2, match.state, std::fabs(match.sphere->position().z), Clock::delta > 0,
                      match.OnGameMode && !MatchManager_Script::instance->popupLoadingMatch->shown(),
                      audio.audioSourceIntro->playing() || audio.audioSourceYel2->playing(),
                      !audio.audioSourceKomentator->sounding().empty(), !audio.audioSourceCenter->sounding().empty(),
                      match.pinaltiGlobalStep == penalty::kRunUp, match.score_kita, match.score_lawan});
    // Totals are rounded, not steps, so errors do not add up: after 0.01001 s 480 are due, after
    // 0.02002 s 961 in all, thus 481 more.
    const auto due = std::llround((Clock::real - heard_s_) * kRate) - std::llround(seconds() * kRate);
    const auto sound = Speakers::render((float(due) + 0.5f) / kRate);
    samples.insert(samples.end(), sound.begin(), sound.end());
}

void Recorder::write(const std::string& file) const {
    SF_INFO info{};
    info.samplerate = kRate, info.channels = 2, info.format = SF_FORMAT_WAV | SF_FORMAT_FLOAT;
    SNDFILE* out = sf_open(file.c_str(), SFM_WRITE, &info);
    check(out, file, " cannot be written");
    const auto written = sf_writef_float(out, samples.data(), sf_count_t(samples.size() / 2));
    // Closing comes first in the condition, so the file is closed even when too little was
    // written.
    check(sf_close(out) == 0 && written * 2 == std::ssize(samples), file, " could not be written whole");
    std::ofstream list(file + ".txt");
    for (const auto& [at_s, loudspeaker, sound, place] : begun)
        list << at_s << " s  " << loudspeaker << "  " << sound << '\n';
}
