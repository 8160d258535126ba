/*
 * Plays sounds through OpenAL, but keeps their time itself. A Source holds voices that run by
 * Clock::real, with or without a card, so playing() and time() answer the same on a silent
 * machine. Speakers lends each voice an OpenAL source once there is a context, a free place and
 * decoded samples; until then frame() tries again. When a voice ends or is cut, drop() moves its
 * speaker to `leaving`, where it fades out before it is deleted. If the device goes away, voices
 * only lose their speakers and get new ones on the next card.
 */
#include "engine/sound/sound.hpp"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <AL/efx.h>
#include <dlfcn.h>
#include <sndfile.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <filesystem>
#include <map>

#include "engine/base/files.hpp"
#include "engine/device/folders.hpp"
#include "engine/scene/exposed.hpp"
#include "engine/scene/workers.hpp"
#include "engine/scene/world.hpp"
#include "engine/sound/sound_format.hpp"
#include "engine/sound/stream.hpp"
#include "engine/sound/variety.hpp"

namespace fs = std::filesystem;

constexpr int kMostVoices = 32;   // at once; who comes later is not heard
constexpr float kLongest_s = 2;   // of a clip that is kept decoded; what is longer is read while it plays

// The samples of a short file go from `decoded` to `buffer`, and `decoded` is then emptied; when
// the card is left, decode() can read the file again. A clip made by soundOf() has no file to go
// back to and keeps its samples. The mutable fields are there because clips are shared as const.
class SoundClip {
public:
    using Samples = std::vector<short>;
    std::string path;   // empty: the samples are all there is
    float seconds = 0;
    int channels = 1, rate = 48000;
    mutable std::shared_future<Samples> decoded;   // asked for when it is first played
    mutable ALuint buffer = 0;                     // the card's copy; the samples here are given up then
    std::vector<SoundPtr> takes;                   // the others
    mutable size_t lastTake = 0;                   // 0: itself
    mutable double lastShot_s = -1;                // real time

    SoundClip() = default;
    SoundClip(const SoundClip&) = delete;
    ~SoundClip();

    // Without a path there is nothing to stream from, so a clip made from samples counts as short
    // however long it is.
    bool isLong() const { return seconds > kLongest_s && !path.empty(); }

    void decode() const {
        if (decoded.valid()) return;
        // The task sits in a shared_ptr because a packaged_task cannot be copied, while a lambda
        // holding the pointer can. The path is captured by value, so the worker does not need the
        // clip to be alive still.
        auto work = std::make_shared<std::packaged_task<Samples()>>([path = path] { return read(path); });
        decoded = work->get_future().share();
        giveToWorker([work] { (*work)(); });
    }
    bool ready() const {
        if (world.headless && decoded.valid()) decoded.wait();   // its clock does not run evenly
        return decoded.valid() && decoded.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
    }

    /// Itself or one of the others, but never the one that sounded last.
    const SoundClip& anyTake() const {
        if (takes.empty()) return *this;
        // A step of at least 1 and at most takes.size() cannot come round to the same place. With
        // two others there are three places: from 1, a step of 1 leads to 2 and a step of 2 to 0,
        // the clip itself.
        lastTake = (lastTake + size_t(variety.whole(1, int(takes.size())))) % (takes.size() + 1);
        return lastTake == 0 ? *this : *takes[lastTake - 1];
    }

    static Samples read(const std::string& path) {
        SF_INFO info{};
        SNDFILE* file = sf_open(path.c_str(), SFM_READ, &info);
        if (!file) return {};
        Samples samples(size_t(info.frames * info.channels));
        // This may read fewer frames than the header promised; the resize cuts off the rest, which
        // would else play as silence. A file that cannot be opened gives no samples at all.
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
    // A file is read afresh, on the calling thread, because its decoded samples may already have
    // been given up to the card.
    const auto whole = clip.path.empty() ? clip.decoded.get() : SoundClip::read(clip.path);
    std::vector<float> values(whole.size());
    std::ranges::transform(whole, values.begin(), [](short value) { return float(value) / 32767; });
    return values;
}

/// "kick.ogg", "kick~2.ogg"...
static std::string fileOfTake(const std::string& path, int number) {
    // Without a dot rfind gives npos, the largest size_t, so the number goes to the end: "kick"
    // becomes "kick~2".
    const size_t dot = std::min(path.rfind('.'), path.size());
    return text(std::string_view(path).substr(0, dot), '~', number, std::string_view(path).substr(dot));
}

SoundPtr soundFile(const std::string& path) {
    // Two requests for one path share a clip as long as somebody holds it. An entry whose clip is
    // gone locks to null, and the file is loaded anew.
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
    // Counting ends at the first gap: with "kick~2.ogg" and "kick~4.ogg" only the first is found.
    // A take that exists but cannot be played is left out, and counting goes on.
    for (int number = 2; fs::exists(fileOfTake(path, number)); ++number)
        if (auto take = soundFile(fileOfTake(path, number))) clip->takes.push_back(std::move(take));
    known[path] = clip;
    return clip;
}

SoundPtr soundOf(std::vector<float> samples, int channels, int rate) {
    SoundClip::Samples values(samples.size());
    // Clamped before the conversion, since a value beyond 1 would not fit into a short.
    std::ranges::transform(
        samples, values.begin(), [](float value) { return short(std::clamp(value, -1.0f, 1.0f) * 32767); });
    auto clip = std::make_shared<SoundClip>();
    // `samples` holds all channels interleaved: 96000 values in 2 channels at 48000 a second last
    // 1 second.
    clip->seconds = float(double(samples.size()) / channels / rate);
    clip->channels = channels;
    clip->rate = rate;
    // The promise is kept at once, so the clip looks like a file whose decoding has finished, and
    // ready() and giveToCard() need no special case.
    std::promise<SoundClip::Samples> there;
    there.set_value(std::move(values));
    clip->decoded = there.get_future().share();
    return clip;
}

// Starts decoding ahead of the first play, for the other takes too, as anyTake() may pick one of
// them. Without a context nothing is decoded.
void prepare(const SoundPtr& clip) {
    if (!clip || !Speakers::heard()) return;
    if (!clip->buffer && !clip->isLong()) clip->decode();
    for (const SoundPtr& take : clip->takes) prepare(take);
}

bool parse(std::string_view name, SoundPtr& clip) {
    clip = name.empty() ? nullptr : soundFile(pathIn(Folders::shipped(), name));
    // An empty name is valid and means no clip; a name whose file cannot be played is a failure.
    return clip || name.empty();
}

// ---- loudspeakers of the scene: they count time, the card only follows ----------------------------------------------

bool Source::Voice::over() const { return !loop && Clock::real - started >= length(*clip); }

// Told of each voice that begin() adds, whether or not a card plays it. A clip made from samples
// has no path, so its file name is empty.
static Speakers::Watcher watcher;
void Speakers::watch(Watcher w) { watcher = std::move(w); }

// The voices are not copied: a speaker belongs to one voice, and two sources would else both drop
// it. Pause, fader and place in the stands start at their defaults as well.
Source::Source(const Source& original)
    : Component(original),
      clip_(original.clip_),
      volume_(original.volume_),
      fade_s_(original.fade_s_),
      loop_(original.loop_) {}

void Source::begin(SoundPtr clip, SoundManner how, bool loop, bool main) {
    if (!clip) return;
    const SoundClip& take = clip->anyTake();
    if (watcher) watcher(*this, fs::path(take.path).filename(), how);
    const float share = main && fade_s_ > 0 ? 0.0f : 1.0f;
    // The voice keeps both the clip that was asked for, by which fadeOut() finds it, and the take
    // that sounds. The pointer to the take shares ownership with the clip, so the clip and its
    // list of takes live as long as the voice.
    voices_.push_back({clip, SoundPtr(clip, &take), how, loop, main, Clock::real, share, 0});
    Speakers::start(*this, voices_.back());
}

void Source::play() {
    resume();
    // Dropped before being erased: drop() hands the speaker on to `leaving`, and erasing the voice
    // first would lose its number.
    for (Voice& voice : voices_)
        if (voice.main) Speakers::drop(*this, voice);
    std::erase_if(voices_, [](const Voice& voice) { return voice.main; });
    begin(clip_, {}, loop_, true);
}
/// Who asks for the same sound at the same moment gets one together: a puck that trembles between two paddles would
/// else add it up to several times its height.
void Source::oneShot(SoundPtr clip, SoundManner how) {
    constexpr double kAtOnce_s = 0.08;
    // The moment is kept in the clip, so this holds across all sources. After a shot at 10.00 s
    // one at 10.05 is ignored and one at 10.09 is heard; an ignored one does not move the mark.
    if (!clip || std::fabs(Clock::real - clip->lastShot_s) < kAtOnce_s) return;
    clip->lastShot_s = Clock::real;
    begin(std::move(clip), how, false, false);
}
// The voices leave the list at once and no longer count as sounding, while their speakers fade on
// in `leaving`.
void Source::fadeOut(const SoundPtr& clip, float within_s) {
    std::erase_if(voices_, [&](Voice& voice) {
        if (voice.clip != clip) return false;
        Speakers::drop(*this, voice, within_s);
        return true;
    });
}

void Source::pause() {
    if (std::exchange(paused_, true)) return;
    pausedAt_ = Clock::real;
    Speakers::pause(*this, true);
}
void Source::resume() {
    if (!std::exchange(paused_, false)) return;
    // Moves the start by the length of the pause, so that the voice's time goes on where it stood:
    // started at 10, paused at 12 and resumed at 15, it now counts from 13 and is still 2 seconds
    // in.
    for (Voice& voice : voices_) voice.started += Clock::real - pausedAt_;
    Speakers::pause(*this, false);
}
void Source::stop() {
    for (Voice& voice : voices_) Speakers::drop(*this, voice);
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

void Source::fromStands(bool on) {
    if (std::exchange(fromStands_, on) == on) return;
    // Filter and echo are settings of each speaker, so the voices already playing have to be told
    // as well.
    for (const Voice& voice : voices_) Speakers::place(*this, voice);
}

bool Source::playing() const {
    return !paused_ && std::ranges::any_of(voices_, [](const Voice& voice) { return voice.main && !voice.over(); });
}
float Source::time() const {
    for (const Voice& voice : voices_) {
        if (!voice.main) continue;
        // While paused, the time stands at pausedAt_. A loop of 4 seconds that has run for 10
        // gives 2; a voice that does not loop stays at its full length.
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
// Voices that hold a speaker: start() raises it and drop() lowers it. Those in `leaving` no longer
// take up one of the kMostVoices.
static int voicesOut = 0;
// Set by open() and cleared by close(); while false, as with the silent device, lookForDevice()
// does nothing.
static bool followsDevice = false;

// ---- the stadium, as far as it changes a sound

static ALuint stadium = 0, echo = 0, air = 0;   // the room, its echo, and the filter on the straight way
static bool echoes = false;
// Far enough back that the echo stays off at time 0.
static double stoodIn_s = -100;   // when somebody last sounded there, in real time

static void buildStadium() {
    // Without the effects extension `stadium` stays 0, and the functions that use the room check
    // for that.
    if (!alcIsExtensionPresent(device, ALC_EXT_EFX_NAME)) return;
    alGenEffects(1, &echo);
    alEffecti(echo, AL_EFFECT_TYPE, AL_EFFECT_REVERB);
    for (const auto& [what, value] : std::initializer_list<std::pair<ALenum, float>>{
             {AL_REVERB_DENSITY, 1},
             {AL_REVERB_DIFFUSION, 0.9f},
             {AL_REVERB_GAIN, 0.9f},
             {AL_REVERB_GAINHF, 0.35f},
             {AL_REVERB_DECAY_TIME, 2.2f},
             {AL_REVERB_DECAY_HFRATIO, 0.5f},
             {AL_REVERB_REFLECTIONS_GAIN, 0.35f},
             {AL_REVERB_REFLECTIONS_DELAY, 0.11f},
             {AL_REVERB_LATE_REVERB_GAIN, 0.7f},
             {AL_REVERB_LATE_REVERB_DELAY, 0.08f}})
        alEffectf(echo, what, value);
    alGenAuxiliaryEffectSlots(1, &stadium);
    alGenFilters(1, &air);
    alFilteri(air, AL_FILTER_TYPE, AL_FILTER_LOWPASS);
    alFilterf(air, AL_LOWPASS_GAIN, 1);
    alFilterf(air, AL_LOWPASS_GAINHF, 0.5f);
}

/// An echo costs as much as all else that menus play, also when there is nothing to throw back.
static void echoWhereNeeded(bool somebodyIsThere) {
    constexpr double kRingsOn_s = 4;
    if (!stadium) return;
    if (somebodyIsThere) stoodIn_s = Clock::real;
    // Stays on for a while after the last source has left the stands, so that the echo can die
    // away: last there at 20 s, it is taken out at 24 s.
    const bool needed = Clock::real < stoodIn_s + kRingsOn_s;
    if (std::exchange(echoes, needed) != needed)
        alAuxiliaryEffectSloti(stadium, AL_EFFECTSLOT_EFFECT, needed ? ALint(echo) : AL_EFFECT_NULL);
}

static void sayNothing(const char*, int, const char*, int, const char*, ...) {}
void Speakers::silenceDriver() {
    // The last 0 leaves a value alone that the environment already has.
    setenv("ALSOFT_LOGLEVEL", "0", 0);
    using Handler = void (*)(const char*, int, const char*, int, const char*, ...);
    // Looked up while running, so the program also starts where this library is absent. It is not
    // closed again, as the handler stays set in it.
    if (void* library = dlopen("libasound.so.2", RTLD_LAZY))
        if (auto set = reinterpret_cast<int (*)(Handler)>(dlsym(library, "snd_lib_error_set_handler"))) set(sayNothing);
}

// Takes over the opened device, which may be null. Afterwards device and context are either both
// set or both null, which is why the rest may check just one of them.
static bool use(ALCdevice* opened, const ALCint* attributes) {
    device = opened;
    context = device ? alcCreateContext(device, attributes) : nullptr;
    if (!context) {
        if (device) alcCloseDevice(device);
        device = nullptr;
        return false;
    }
    alcMakeContextCurrent(context);
    buildStadium();
    return true;
}

void Speakers::countFrames() {
    static bool counting = false;
    if (!std::exchange(counting, true)) world.at(World::Part::End, [] { frame(); });
}

void Speakers::open(const std::string& settingsFile) {
    // Comes before the check for a device: frame() has to run even without a card, to end voices
    // and to search for one.
    countFrames();
    if (device) return;
    streams::byHand(false);
    setenv("ALSOFT_CONF", settingsFile.c_str(), 0);   // short buffers: a kick is heard when it is seen
    silenceDriver();
    use(alcOpenDevice(nullptr), nullptr);
    // Set even if opening failed, so that lookForDevice() keeps trying.
    followsDevice = true;
}
bool Speakers::heard() { return context; }

bool Speakers::openSilent() {
    close();
    countFrames();
    streams::byHand(true);
    // render() relies on this form: two floats for each frame, 48000 frames a second.
    const ALCint form[] = {
        ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT, ALC_FLOAT_SOFT, ALC_FREQUENCY, 48000, 0};
    return use(alcLoopbackOpenDeviceSOFT(nullptr), form);
}
std::vector<float> Speakers::render(float seconds) {
    // Half a second is 24000 frames, or 48000 floats; alcRenderSamplesSOFT counts frames, hence
    // the division by 2. Without a device the result is silence.
    std::vector<float> samples(size_t(seconds * 48000) * 2);
    if (device) alcRenderSamplesSOFT(device, samples.data(), ALCsizei(samples.size() / 2));
    return samples;
}
/// All clips that the card has a copy of.
static std::vector<const SoundClip*> onCard;

SoundClip::~SoundClip() {
    if (!buffer) return;
    // Without a context there is nothing to delete, as leaveCard() has already freed the buffers.
    if (context) alDeleteBuffers(1, &buffer);
    std::erase(onCard, this);
}

/// Voices that nobody counts any more, but that are still on their way out: one that was cut off would click.
struct Leaving {
    ALuint speaker;
    SoundPtr take;
    float gain, share, fade_s;
};
// Each entry holds its take, because OpenAL does not delete a buffer that a speaker still uses;
// the clip must outlive the speaker.
static std::vector<Leaving> leaving;

static void deleteSpeaker(ALuint speaker) {
    streams::end(speaker);
    alDeleteSources(1, &speaker);
}

void Speakers::close() {
    followsDevice = false;
    // Unlike leaveCard(), this ends the voices themselves, so nothing goes on when another device
    // is opened.
    for (Component* component : typeOf<Source>().living) static_cast<Source&>(*component).stop();
    leaveCard();
}

/// Voices keep their time: on another card they go on where they are.
void Speakers::leaveCard() {
    if (!device) return;
    for (Component* component : typeOf<Source>().living) {
        auto& source = static_cast<Source&>(*component);
        for (auto& voice : source.voices_) drop(source, voice);
    }
    // No fading here, since the card is about to go. Speakers are deleted before the echo slot and
    // the buffers, which cannot be deleted while in use; the context goes last because all these
    // calls need it.
    for (const Leaving& voice : std::exchange(leaving, {})) deleteSpeaker(voice.speaker);
    if (stadium) alDeleteAuxiliaryEffectSlots(1, &stadium), alDeleteEffects(1, &echo), alDeleteFilters(1, &air);
    stadium = echo = air = 0;
    // On the next card the effect is not yet in its slot, and echoWhereNeeded() puts it there only
    // when this value changes.
    echoes = false;
    for (const SoundClip* clip : std::exchange(onCard, {})) {
        alDeleteBuffers(1, &clip->buffer);
        // With 0 here the next start() decodes the clip again and gives it to the new card.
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
    // Remembered without a context too, so that lookForDevice() can set it on a new card. Muting
    // leaves it untouched.
    listenerGain = std::clamp(volume, 0.0f, 1.0f);
    if (context) alListenerf(AL_GAIN, listenerSilent ? 0 : listenerGain);
}

void listenerMuted(bool muted) {
    listenerSilent = muted;
    listenerVolume(listenerGain);
}

static void giveToCard(const SoundClip& clip) {
    if (clip.buffer) return;
    // The samples must be ready by now, or get() would hold up the frame; start() sees to that.
    const auto& samples = clip.decoded.get();
    alGenBuffers(1, &clip.buffer);
    alBufferData(clip.buffer, clip.channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, samples.data(),
                 ALsizei(samples.size() * sizeof(short)), clip.rate);
    onCard.push_back(&clip);
    if (!clip.path.empty()) clip.decoded = {};
}

/// Decoding goes on beside the game. A little late, a voice still begins with its first note; later, where it is by
/// then.
void Speakers::start(const Source& source, Source::Voice& voice) {
    const SoundClip& clip = *voice.take;
    if (!context || voice.speaker) return;
    if (!clip.isLong()) {
        if (!clip.buffer) clip.decode();
        // Not decoded yet: the voice stays without a speaker, and frame() calls again. The same
        // goes for one turned away below because too many are playing.
        if (!clip.buffer && !clip.ready()) return;
    }
    if (voicesOut >= kMostVoices) return;
    alGenSources(1, &voice.speaker);
    if (!voice.speaker) return;
    ++voicesOut;
    place(source, voice);
    loudness(source);
    // 0.3 seconds late, a voice begins at its start. 5 seconds late, a loop of 1.5 seconds begins
    // at 0.5, as it also does when it moves to a new card.
    const float late_s = float(Clock::real - voice.started),
                from_s = late_s > 0.5f ? std::fmod(late_s, clip.seconds) : 0;
    if (clip.isLong()) {
        streams::begin(voice.speaker, clip.path, from_s, voice.loop);
    } else {
        giveToCard(clip);
        alSourcei(voice.speaker, AL_BUFFER, ALint(clip.buffer));
        alSourcei(voice.speaker, AL_LOOPING, voice.loop);
        if (from_s > 0) alSourcef(voice.speaker, AL_SEC_OFFSET, from_s);
        alSourcePlay(voice.speaker);
    }
    // A shot can be asked for while its source is paused; it then waits with the others for
    // resume().
    if (source.paused_) pause(voice.speaker, true);
}

void Speakers::place(const Source& source, const Source::Voice& voice) {
    if (!voice.speaker) return;
    const float aside = std::clamp(voice.how.place, -1.0f, 1.0f) * 0.5f;   // of the way to straight aside
    alSourcei(voice.speaker, AL_SOURCE_RELATIVE, AL_TRUE);
    // The point lies at distance 1 whatever the side, so moving aside does not change the
    // loudness: place 1 gives 0.5 to the right and 0.87 ahead.
    alSource3f(voice.speaker, AL_POSITION, aside, 0, -std::sqrt(1 - aside * aside));
    alSourcef(voice.speaker, AL_PITCH, voice.how.pitch);
    if (!stadium) return;
    // From the stands, the straight way loses half its high tones and the sound is also sent to
    // the room; otherwise both are taken off again.
    alSourcei(voice.speaker, AL_DIRECT_FILTER, ALint(source.fromStands_ ? air : AL_FILTER_NULL));
    alSource3i(voice.speaker, AL_AUXILIARY_SEND_FILTER, ALint(source.fromStands_ ? stadium : AL_EFFECTSLOT_NULL), 0,
               AL_FILTER_NULL);
}

void Speakers::drop(const Source& source, Source::Voice& voice, float fade_s) {
    constexpr float kTail_s = 0.5f;   // one that is over may still ring on, when it is played lower than it is
    if (!voice.speaker) return;
    // The longer of the fade asked for and the voice's own: the tail if it is over, the source's
    // fade if it is the main one, else none. The voice stays in its list without a speaker, so a
    // caller that wants it gone must erase it, or frame() starts it again; leaveCard() counts on
    // that.
    fade_s = std::max(fade_s, voice.over() ? kTail_s : voice.main ? source.fade_s_ : 0);
    float gain = 0;
    alGetSourcef(voice.speaker, AL_GAIN, &gain);
    if (fade_s <= 0) alSourcef(voice.speaker, AL_GAIN, 0);   // the mixer glides there
    // `gain` is what the card plays now, a fade-in still under way included, so the new share
    // begins at 1 without a jump.
    leaving.push_back({voice.speaker, voice.take, gain, 1, fade_s});
    voice.speaker = 0;
    --voicesOut;
}
void Speakers::fadeLeaving() {
    std::erase_if(leaving, [](Leaving& voice) {
        // Deleted one pass after the share has reached 0, which gives the mixer time to get down
        // to silence.
        if (voice.share <= 0) return deleteSpeaker(voice.speaker), true;
        voice.share = std::max(voice.share - Clock::realDelta / voice.fade_s, 0.0f);
        alSourcef(voice.speaker, AL_GAIN, voice.gain * voice.share);
        return false;
    });
}

void Speakers::pause(unsigned speaker, bool on) {
    streams::pause(speaker, on);
    (on ? alSourcePause : alSourcePlay)(speaker);
}
void Speakers::pause(const Source& source, bool on) {
    for (const auto& voice : source.voices_)
        if (voice.speaker) pause(voice.speaker, on);
}
void Speakers::loudness(const Source& source) {
    for (const auto& voice : source.voices_)
        if (voice.speaker)
            alSourcef(voice.speaker, AL_GAIN,
                      std::clamp(voice.how.volume * source.volume_ * source.fader_, 0.0f, 1.0f) * voice.share);
}

/// Headphones come and go, and so does the sound of a whole desktop.
void Speakers::lookForDevice() {
    constexpr double kEvery_s = 3;
    static double next_s = 0;
    static std::future<ALCdevice*> found;   // asked for beside the game: where there is none, that takes a while
    if (!followsDevice || Clock::real < next_s) return;
    // While a search is running, next_s lies in the past, so this is asked each frame until the
    // worker is done. get() empties the future; the context is made here and not on the worker. A
    // search that found nothing leads straight to the next one below.
    if (found.valid()) {
        if (found.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return;
        if (use(found.get(), nullptr)) listenerVolume(listenerGain);
    }
    next_s = Clock::real + kEvery_s;
    ALCint connected = 0;
    if (device) alcGetIntegerv(device, ALC_CONNECTED, 1, &connected);
    if (connected) return;
    leaveCard();
    auto search = std::make_shared<std::packaged_task<ALCdevice*()>>([] { return alcOpenDevice(nullptr); });
    found = search->get_future();
    giveToWorker([search] { (*search)(); });
}

void Speakers::frame() {
    // Comes first, so that voices that have just lost or gained a card are dealt with by the loop
    // below in the same frame.
    lookForDevice();
    streams::fill();
    fadeLeaving();
    echoWhereNeeded(std::ranges::any_of(typeOf<Source>().living, [](const Component* component) {
        return static_cast<const Source&>(*component).fromStands_;
    }));
    for (Component* component : typeOf<Source>().living) {
        auto& source = static_cast<Source&>(*component);
        // A paused voice must not be asked whether it is over: its start is only moved on in
        // resume(), and until then it would seem to have run out.
        if (source.gone() || source.paused_) continue;
        for (auto& voice : source.voices_) {
            if (voice.over()) drop(source, voice);
            else if (!voice.speaker) start(source, voice);
            if (voice.share >= 1) continue;
            // Only a main voice with a fade begins below 1. With a fade of 2 seconds, a frame of
            // 0.02 adds 0.01.
            voice.share = std::min(voice.share + Clock::realDelta / source.fade_s_, 1.0f);
            loudness(source);
        }
        // Erased after the loop, which holds references into this list; the speakers of these
        // voices were handed on by drop() above.
        std::erase_if(source.voices_, [](const auto& voice) { return voice.over(); });
    }
}

/// What a scene file writes goes through the setter.
template <class T>
static auto through(void (Source::*set)(T)) {
    return [set](Source& source, std::string_view written) {
        T value{};
        // Text that does not parse leaves the source as it was and is reported as false. As the
        // setter is used, a volume of 1.5 arrives as 1.
        const bool fits = exposed::parse(written, value);
        if (fits) (source.*set)(value);
        return fits;
    };
}

static auto sourceExposed =
    Exposed<Source>("Source")
        .text("volume", through<float>(&Source::volume))
        .text("fade", through<float>(&Source::fade))
        .text("loop", through<bool>(&Source::loop));
