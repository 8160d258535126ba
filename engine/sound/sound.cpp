#include "engine/sound/sound.hpp"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <dlfcn.h>
#include <sndfile.h>

#include <algorithm>
#include <cstdlib>
#include <map>

#include "engine/base/files.hpp"
#include "engine/device/folders.hpp"
#include "engine/scene/exposed.hpp"
#include "engine/scene/workers.hpp"
#include "engine/scene/world.hpp"
#include "engine/sound/sound_format.hpp"

constexpr int kMostVoices = 32;   // at once; who comes later is not heard

class SoundClip {
public:
    using Samples = std::vector<short>;
    std::string path;   // empty: the samples are all there is
    float seconds = 0;
    int channels = 1, rate = 48000;
    mutable std::shared_future<Samples> decoded;   // asked for when it is first played
    mutable ALuint buffer = 0;                     // the card's copy; the samples here are given up then

    SoundClip() = default;
    SoundClip(const SoundClip&) = delete;
    ~SoundClip();

    void decode() const {
        if (decoded.valid()) return;
        auto work = std::make_shared<std::packaged_task<Samples()>>([path = path] { return read(path); });
        decoded = work->get_future().share();
        giveToWorker([work] { (*work)(); });
    }
    bool ready() const {
        return decoded.valid() && decoded.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
    }

    static Samples read(const std::string& path) {
        SF_INFO info{};
        SNDFILE* file = sf_open(path.c_str(), SFM_READ, &info);
        if (!file) return {};
        Samples samples(size_t(info.frames * info.channels));
        const auto read = sf_readf_short(file, samples.data(), info.frames);
        samples.resize(size_t(std::max<sf_count_t>(0, read) * info.channels));
        sf_close(file);
        return samples;
    }
};

float length(const SoundClip& clip) { return clip.seconds; }
int channels(const SoundClip& clip) { return clip.channels; }
int samplingRate(const SoundClip& clip) { return clip.rate; }

std::vector<float> samples(const SoundClip& clip) {
    const auto whole = clip.path.empty() ? clip.decoded.get() : SoundClip::read(clip.path);
    std::vector<float> values(whole.size());
    std::ranges::transform(whole, values.begin(), [](short value) { return float(value) / 32767; });
    return values;
}

SoundPtr soundFile(const std::string& path) {
    static std::map<std::string, std::weak_ptr<const SoundClip>> known;   // an anthem is let go when nobody holds it
    if (const auto found = known[path].lock()) return found;
    const SoundFormat info = formatOfSound(path);
    if (info.frames <= 0 || info.rate <= 0 || info.channels < 1 || info.channels > 2) {
        logLine(path, " is no sound that can be played: it stays silent");
        return {};
    }
    auto clip = std::make_shared<SoundClip>();
    clip->path = path;
    clip->seconds = float(double(info.frames) / info.rate);
    clip->channels = info.channels;
    clip->rate = info.rate;
    known[path] = clip;
    return clip;
}

SoundPtr soundOf(std::vector<float> samples, int channels, int rate) {
    SoundClip::Samples values(samples.size());
    std::ranges::transform(
        samples, values.begin(), [](float value) { return short(std::clamp(value, -1.0f, 1.0f) * 32767); });
    auto clip = std::make_shared<SoundClip>();
    clip->seconds = float(double(samples.size()) / channels / rate);
    clip->channels = channels;
    clip->rate = rate;
    std::promise<SoundClip::Samples> there;
    there.set_value(std::move(values));
    clip->decoded = there.get_future().share();
    return clip;
}

void prepare(const SoundPtr& clip) {
    if (clip && Speakers::heard() && !clip->buffer) clip->decode();
}

bool parse(std::string_view name, SoundPtr& clip) {
    clip = name.empty() ? nullptr : soundFile(pathIn(Folders::shipped(), name));
    return clip || name.empty();
}

// ---- loudspeakers of the scene: they count time, the card only follows ----------------------------------------------

bool Source::Voice::over() const { return !loop && Clock::real - started >= length(*clip); }

Source::Source(const Source& original)
    : Component(original), clip_(original.clip_), volume_(original.volume_), loop_(original.loop_) {}

void Source::begin(SoundPtr clip, float volume, bool loop, bool main) {
    if (!clip) return;
    voices_.push_back({std::move(clip), volume, loop, main, Clock::real, 0});
    Speakers::start(*this, voices_.back());
}

void Source::play() {
    resume();
    for (Voice& voice : voices_)
        if (voice.main) Speakers::drop(voice);
    std::erase_if(voices_, [](const Voice& voice) { return voice.main; });
    begin(clip_, 1, loop_, true);
}
void Source::oneShot(SoundPtr clip, float volume) { begin(std::move(clip), volume, false, false); }

void Source::pause() {
    if (std::exchange(paused_, true)) return;
    pausedAt_ = Clock::real;
    Speakers::pause(*this, true);
}
void Source::resume() {
    if (!std::exchange(paused_, false)) return;
    for (Voice& voice : voices_) voice.started += Clock::real - pausedAt_;
    Speakers::pause(*this, false);
}
void Source::stop() {
    for (Voice& voice : voices_) Speakers::drop(voice);
    voices_.clear();
    paused_ = false;
}
void Source::volume(float share) {
    volume_ = std::clamp(share, 0.0f, 1.0f);
    Speakers::loudness(*this);
}
void Source::fader(float share) {
    if (std::exchange(fader_, share) != share) Speakers::loudness(*this);
}

bool Source::playing() const {
    return !paused_ && std::ranges::any_of(voices_, [](const Voice& voice) { return voice.main && !voice.over(); });
}
float Source::time() const {
    for (const Voice& voice : voices_) {
        if (!voice.main) continue;
        const float time = float((paused_ ? pausedAt_ : Clock::real) - voice.started), whole = length(*voice.clip);
        return voice.loop ? std::fmod(time, whole) : std::min(time, whole);
    }
    return 0;
}
std::vector<SoundPtr> Source::sounding() const {
    std::vector<SoundPtr> clips;
    for (const Voice& voice : voices_)
        if (!voice.over()) clips.push_back(voice.clip);
    return clips;
}

// ---- the card -------------------------------------------------------------------------------------------------------

static ALCdevice* device = nullptr;
static ALCcontext* context = nullptr;
static int voicesOut = 0;

static void sayNothing(const char*, int, const char*, int, const char*, ...) {}
void Speakers::silenceDriver() {
    setenv("ALSOFT_LOGLEVEL", "0", 0);
    using Handler = void (*)(const char*, int, const char*, int, const char*, ...);
    if (void* library = dlopen("libasound.so.2", RTLD_LAZY))
        if (auto set = reinterpret_cast<int (*)(Handler)>(dlsym(library, "snd_lib_error_set_handler"))) set(sayNothing);
}

static bool use(ALCdevice* opened, const ALCint* attributes) {
    device = opened;
    context = device ? alcCreateContext(device, attributes) : nullptr;
    if (!context) {
        if (device) alcCloseDevice(device);
        device = nullptr;
        return false;
    }
    alcMakeContextCurrent(context);
    return true;
}

void Speakers::countFrames() {
    static bool counting = false;
    if (!std::exchange(counting, true)) world.at(World::Part::End, [] { frame(); });
}

void Speakers::open(const std::string& settingsFile) {
    countFrames();
    if (device) return;
    setenv("ALSOFT_CONF", settingsFile.c_str(), 0);   // short buffers: a kick is heard when it is seen
    silenceDriver();
    use(alcOpenDevice(nullptr), nullptr);
}
bool Speakers::heard() { return context; }

bool Speakers::openSilent() {
    close();
    countFrames();
    const ALCint form[] = {
        ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT, ALC_FLOAT_SOFT, ALC_FREQUENCY, 48000, 0};
    return use(alcLoopbackOpenDeviceSOFT(nullptr), form);
}
std::vector<float> Speakers::render(float seconds) {
    std::vector<float> samples(size_t(seconds * 48000) * 2);
    if (device) alcRenderSamplesSOFT(device, samples.data(), ALCsizei(samples.size() / 2));
    return samples;
}
/// All clips that the card has a copy of.
static std::vector<const SoundClip*> onCard;

SoundClip::~SoundClip() {
    if (!buffer) return;
    if (context) alDeleteBuffers(1, &buffer);
    std::erase(onCard, this);
}

void Speakers::close() {
    if (!device) return;
    for (Component* component : typeOf<Source>().living) static_cast<Source&>(*component).stop();
    for (const SoundClip* clip : std::exchange(onCard, {})) {
        alDeleteBuffers(1, &clip->buffer);
        clip->buffer = 0;
    }
    alcMakeContextCurrent(nullptr);
    alcDestroyContext(context);
    alcCloseDevice(device);
    device = nullptr;
    context = nullptr;
}

static float listenerGain = 1;
static bool listenerSilent = false;

void listenerVolume(float volume) {
    listenerGain = std::clamp(volume, 0.0f, 1.0f);
    if (context) alListenerf(AL_GAIN, listenerSilent ? 0 : listenerGain);
}

void listenerMuted(bool muted) {
    listenerSilent = muted;
    listenerVolume(listenerGain);
}

static void giveToCard(const SoundClip& clip) {
    if (clip.buffer) return;
    const auto& samples = clip.decoded.get();
    alGenBuffers(1, &clip.buffer);
    alBufferData(clip.buffer, clip.channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, samples.data(),
                 ALsizei(samples.size() * sizeof(short)), clip.rate);
    onCard.push_back(&clip);
    if (!clip.path.empty()) clip.decoded = {};
}

static float gain(float voice, float source, float fader) { return std::clamp(voice * source * fader, 0.0f, 1.0f); }

/// Decoding goes on beside the game. A little late, a voice still begins with its first note; later, where it is by
/// then.
void Speakers::start(const Source& source, Source::Voice& voice) {
    const SoundClip& clip = *voice.clip;
    if (!context || voice.speaker) return;
    if (!clip.buffer) clip.decode();
    if ((!clip.buffer && !clip.ready()) || voicesOut >= kMostVoices) return;
    giveToCard(clip);
    alGenSources(1, &voice.speaker);
    if (!voice.speaker) return;
    ++voicesOut;
    alSourcei(voice.speaker, AL_BUFFER, ALint(clip.buffer));
    alSourcei(voice.speaker, AL_LOOPING, voice.loop);
    alSourcef(voice.speaker, AL_GAIN, gain(voice.volume, source.volume_, source.fader_));
    const float late = float(Clock::real - voice.started);
    if (late > 0.5f) alSourcef(voice.speaker, AL_SEC_OFFSET, std::fmod(late, clip.seconds));
    alSourcePlay(voice.speaker);
    if (source.paused_) alSourcePause(voice.speaker);
}
void Speakers::drop(Source::Voice& voice) {
    if (!voice.speaker) return;
    if (context) alDeleteSources(1, &voice.speaker);
    voice.speaker = 0;
    --voicesOut;
}
void Speakers::pause(const Source& source, bool on) {
    for (const auto& voice : source.voices_)
        if (voice.speaker) (on ? alSourcePause : alSourcePlay)(voice.speaker);
}
void Speakers::loudness(const Source& source) {
    for (const auto& voice : source.voices_)
        if (voice.speaker) alSourcef(voice.speaker, AL_GAIN, gain(voice.volume, source.volume_, source.fader_));
}

void Speakers::frame() {
    for (Component* component : typeOf<Source>().living) {
        auto& source = static_cast<Source&>(*component);
        if (source.gone() || source.paused_) continue;
        for (auto& voice : source.voices_) {
            if (voice.over()) drop(voice);
            else if (!voice.speaker) start(source, voice);
        }
        std::erase_if(source.voices_, [](const auto& voice) { return voice.over(); });
    }
}

static auto sourceExposed =
    Exposed<Source>("Source")
        .text("volume",
              [](Source& source, std::string_view value) {
                  float share = 1;
                  const bool fits = exposed::parse(value, share);
                  source.volume(share);
                  return fits;
              })
        .text("loop", [](Source& source, std::string_view value) {
            bool on = false;
            const bool fits = exposed::parse(value, on);
            source.loop(on);
            return fits;
        });
