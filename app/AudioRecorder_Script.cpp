/*
 * Records from the microphone into a ring of 3 s, cuts the take to the samples that came in, plays
 * it and writes it as a 16-bit WAV file. The start finds out whether there is a microphone and
 * settles the rate that recording, playing and saving then share. The game's own sound is off
 * while the microphone runs, so whatever ends a recording, be it the stop button or the component
 * going off, has to switch it on again. Trimming silence is separate and works on clips or bare
 * samples.
 */
#include "app/AudioRecorder_Script.hpp"

#include <algorithm>
#include <filesystem>

#include "app/AudioManager_Script.hpp"
#include "core/SplashManager_Script.hpp"
#include "engine/base/files.hpp"
#include "engine/device/folders.hpp"
#include "engine/sound/microphone.hpp"

constexpr float kRing_s = 3;
constexpr int kUsualRate = 44100;
constexpr std::string_view kNoMicrophone = "Microphone not connected!";

void AudioRecorder_Script::onStart() {
    micConnected = Microphone::connected();
    if (!micConnected) return logLine(kNoMicrophone);
    minFreq = Microphone::lowestRate();
    maxFreq = Microphone::highestRate();
    // Two zeros name no rate at all; without this fallback the microphone would be asked for 0 Hz.
    if (minFreq == 0 && maxFreq == 0) maxFreq = kUsualRate;
}

// A take that is cut short here is not kept, only the game's sound comes back. The manager is
// tested first because it may already be gone.
void AudioRecorder_Script::onDisable() {
    if (!Microphone::recording()) return;
    Microphone::stop();
    if (AudioManager_Script::instance) AudioManager_Script::instance->EnableAudioSourceAfterRecording();
}

void AudioRecorder_Script::Klik_Record() {
    if (Microphone::recording()) return;
    // The game falls silent only while it listens.
    if (micConnected && Microphone::start(kRing_s, maxFreq))
        AudioManager_Script::instance->DisableAudioSourceForRecording();
    else SplashManager_Script::instance->Show(kNoMicrophone, 1.6f);
}

void AudioRecorder_Script::Klik_StopAndSave() {
    const int lastTime = Microphone::position();
    // With no sample in yet, the click changes nothing and the recording goes on. Otherwise the
    // position is the length of the take: 66150 at 44100 Hz is 1.5 s.
    if (!Microphone::recording() || lastTime == 0) return;
    logLine("lastTime =", lastTime);
    Microphone::stop();
    AudioManager_Script::instance->EnableAudioSourceAfterRecording();
    auto samples = Microphone::ring();
    samples.resize(size_t(lastTime));
    const SoundPtr take = soundOf(std::move(samples), 1, maxFreq);
    goAudioSource->clip(take);
    goAudioSource->play();
    Save(Folders::files() + "/blebb.wav", *take);
}

void AudioRecorder_Script::Klik_Play() { goAudioSource->play(); }

// ---- files ----------------------------------------------------------------------------------------------------------

static std::string littleEndian(uint32_t value, int bytes) {
    // Lowest byte first: 44100 is 0xAC44, so 4 bytes of it are 44 AC 00 00.
    std::string all;
    for (; bytes > 0; --bytes, value >>= 8) all += char(value & 0xff);
    return all;
}

/// `data` bytes of 16-bit samples follow.
static std::string wavHeader(int channels, int hz, size_t data) {
    const uint32_t block = uint32_t(channels) * 2;
    // The first size leaves out the 8 bytes up to and including itself: 1000 mono samples are 2000
    // bytes of data and give 44 + 2000 - 8 = 2036.
    return "RIFF" + littleEndian(uint32_t(AudioRecorder_Script::HEADER_SIZE + data - 8), 4) + "WAVEfmt " +
           littleEndian(16, 4) + littleEndian(1, 2) + littleEndian(uint32_t(channels), 2) +
           littleEndian(uint32_t(hz), 4) + littleEndian(uint32_t(hz) * block, 4) + littleEndian(block, 2) +
           littleEndian(16, 2) + "data" + littleEndian(uint32_t(data), 4);
}

static bool endsWithWav(std::string name) {
    std::ranges::transform(name, name.begin(), [](char c) { return c >= 'A' && c <= 'Z' ? char(c + 32) : c; });
    return name.ends_with(".wav");
}

bool AudioRecorder_Script::Save(std::string filename, const SoundClip& clip) const {
    if (!endsWithWav(filename)) filename += ".wav";
    logLine(filename);
    std::filesystem::create_directories(std::filesystem::path(filename).parent_path());
    std::string data;
    // Clamped before scaling, since 1.2 * 32767 would not fit into 16 bits. -1 becomes -32767,
    // stored as the bytes 01 80.
    for (float value : samples(clip))
        data += littleEndian(uint16_t(int16_t(std::clamp(value, -1.0f, 1.0f) * 32767)), 2);
    // The header states the size of the data, so the samples had to be converted first.
    check(writeFile(filename, wavHeader(channels(clip), samplingRate(clip), data.size()) + data), filename,
          " cannot be written");
    return true;
}

// ---- silence --------------------------------------------------------------------------------------------------------

SoundPtr AudioRecorder_Script::TrimSilence(const SoundClip& clip, float min) {
    return TrimSilence(samples(clip), min, channels(clip), samplingRate(clip));
}

SoundPtr AudioRecorder_Script::TrimSilence(std::vector<float> samples, float min, int channels, int hz) {
    const auto heard = [min](float value) { return std::abs(value) > min; };
    // When nothing is loud enough the search ends at the end, everything is erased and the result
    // is null. With a min of 0.1, {0, 0.5, 0, -0.2, 0.1} becomes {0.5, 0, -0.2}: silence in the
    // middle stays.
    samples.erase(samples.begin(), std::ranges::find_if(samples, heard));
    while (!samples.empty() && !heard(samples.back())) samples.pop_back();
    return samples.empty() ? nullptr : soundOf(std::move(samples), channels, hz);
}

static auto recorderExposed =
    Exposed<AudioRecorder_Script>("AudioRecorder_Script")
        .FIELD(goAudioSource)
        .HANDLER(Klik_Record)
        .HANDLER(Klik_StopAndSave)
        .HANDLER(Klik_Play);
