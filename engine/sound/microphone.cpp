/*
 * Records mono sound into a ring of floats, from OpenAL's default capture device or from a Standin
 * set by replace(). start() opens the device, sizes the ring and has listen() called in the Input
 * part of the frame, where it moves what has newly come into the ring. stop() closes the device
 * but leaves the ring and the position as they are until the next start().
 */
#include "engine/sound/microphone.hpp"

#include <AL/al.h>
#include <AL/alc.h>

#include <optional>

#include "engine/scene/world.hpp"
#include "engine/sound/sound.hpp"

static std::optional<Microphone::Standin> standin;
static ALCdevice* recorder = nullptr;
static bool on = false;
static std::vector<float> heard;   // the ring
static size_t place = 0;

// Stops first, because newSamples() picks its side by `standin` alone: a recording begun with a
// Standin has no open recorder to go on with.
void Microphone::replace(const Standin* other) {
    stop();
    standin = other ? std::optional(*other) : std::nullopt;
}

bool Microphone::connected() {
    if (standin) return true;
    if (world.headless) return false;   // runs are equal whatever is plugged in
    Speakers::silenceDriver();
    const ALCchar* name = alcGetString(nullptr, ALC_CAPTURE_DEFAULT_DEVICE_SPECIFIER);
    return name && *name;
}
int Microphone::lowestRate() { return standin ? standin->lowestRate : 0; }
int Microphone::highestRate() { return standin ? standin->highestRate : 0; }

bool Microphone::start(float ring_s, int rate) {
    stop();
    if (!standin) {
        // The device keeps half a second until the next frame takes it.
        recorder = connected() ? alcCaptureOpenDevice(nullptr, ALCuint(rate), AL_FORMAT_MONO16, rate / 2) : nullptr;
        if (!recorder) return false;
        alcCaptureStart(recorder);
    }
    static bool counting = false;
    // Registered once, however often recording starts; between recordings listen() returns at once
    // because `on` is false.
    if (!std::exchange(counting, true)) world.at(World::Part::Input, listen);
    heard.assign(size_t(ring_s * float(rate)), 0);
    place = 0;
    return on = true;
}

static std::vector<float> newSamples() {
    if (standin) return standin->hear();
    ALCint count = 0;
    alcGetIntegerv(recorder, ALC_CAPTURE_SAMPLES, 1, &count);
    std::vector<short> samples(static_cast<size_t>(count));
    if (count > 0) alcCaptureSamples(recorder, samples.data(), count);
    std::vector<float> values;
    // 32768 keeps the lowest short at exactly -1; the highest, 32767, comes out just below 1.
    for (short sample : samples) values.push_back(float(sample) / 32768);
    return values;
}

void Microphone::listen() {
    if (!on) return;
    for (float sample : newSamples()) {
        heard[place] = sample;
        place = (place + 1) % heard.size();
    }
}

bool Microphone::recording() { return on; }
int Microphone::position() { return int(place); }
std::vector<float> Microphone::ring() { return heard; }

void Microphone::stop() {
    on = false;
    if (!recorder) return;
    alcCaptureStop(recorder);
    alcCaptureCloseDevice(recorder);
    recorder = nullptr;
}
