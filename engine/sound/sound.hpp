#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/component.hpp"

/// A sound file. Its length is known at once, from the file's head; the samples are decoded by a worker when it is
/// first played, those of a long one piece by piece while it plays. Asking for the same file again gives the same clip.
/// One that has other takes beside it, "kick~2.ogg" and so on for "kick.ogg", never sounds the same twice in a row.
class SoundClip;
using SoundPtr = std::shared_ptr<const SoundClip>;
/// Nothing when the file is missing or no sound. Ogg, MP3 and WAV.
SoundPtr soundFile(const std::string& path);
/// A clip made of samples from -1 to 1, those of a stereo sound by turns.
SoundPtr soundOf(std::vector<float> samples, int channels, int rate);
float length(const SoundClip& clip);   ///< in seconds
int channels(const SoundClip& clip);
int samplingRate(const SoundClip& clip);
std::vector<float> samples(const SoundClip& clip);
/// Decodes it now on a worker, so that it is heard at once when it is played: for kicks and clicks.
void prepare(const SoundPtr& clip);
/// In scene files a clip stands under the name of its shipped file; an empty text is an empty slot.
bool parse(std::string_view name, SoundPtr& clip);

/// The loudness of everything, 0 to 1.
void listenerVolume(float volume);
/// Nothing is heard, whatever the loudness.
void listenerMuted(bool muted);

/// How a short sound is played; as it lies in its file, unless told otherwise.
struct SoundManner {
    float volume = 1, pitch = 1;
    float place = 0;   ///< -1 left to 1 right; only sounds in mono can move
};

/// A loudspeaker in the scene: one main voice and any number of one-shot sounds over it. Volume, pause and stop act on
/// all of them. What is playing counts in real time against the clips' lengths, so everything goes the same way with a
/// sound card, without one and headless.
class Source : public Component {
public:
    Source() = default;
    Source(const Source& original);   ///< silent at first
    void clip(SoundPtr clip) { clip_ = std::move(clip); }
    const SoundPtr& clip() const { return clip_; }
    void volume(float share);   ///< 0 to 1
    float volume() const { return volume_; }
    /// The player's own control, on top of the volume: 1 changes nothing, 2 is twice as loud.
    void fader(float share);
    void loop(bool on) { loop_ = on; }
    bool loop() const { return loop_; }
    /// The main voice comes and goes within that time, as far as an ear can tell: for all else it is on or off.
    void fade(float seconds) { fade_s_ = seconds; }
    /// From the stands of a stadium: through its air and with its echo. Else it is as near as the player.
    void fromStands(bool on);

    void play();   ///< the clip from its start
    void oneShot(SoundPtr clip, SoundManner how = {});
    void fadeOut(const SoundPtr& clip, float within_s);   ///< all voices of that clip
    void pause();
    void resume();
    void stop();
    bool playing() const;                     ///< the main voice; not while it pauses
    float time() const;                       ///< of the main voice, in seconds
    std::vector<SoundPtr> sounding() const;   ///< by all voices, in the order in which they began

private:
    friend class Speakers;
    void onDisable() override { stop(); }
    struct Voice {
        SoundPtr clip, take;   // the take is what sounds; it counts as long as the clip
        SoundManner how;
        bool loop = false, main = false;
        double started = 0;     // real time, moved on by pauses
        float share = 1;        // of its loudness, while it comes
        unsigned speaker = 0;   // of the sound card; 0: none yet, or no card
        bool over() const;
    };
    void begin(SoundPtr clip, SoundManner how, bool loop, bool main);
    std::vector<Voice> voices_;
    SoundPtr clip_;
    float volume_ = 1, fader_ = 1;
    float fade_s_ = 0;
    bool loop_ = false, paused_ = false, fromStands_ = false;
    double pausedAt_ = 0;
};

/// The sound card. Without one nothing is heard and nothing else changes.
class Speakers {
public:
    static void open(const std::string& settingsFile);
    static bool heard();   ///< there is a card
    /// For tests: mixes into memory instead; `render` gives the next samples, left and right by turns, at 48 kHz.
    static bool openSilent();
    static std::vector<float> render(float seconds);
    static void close();
    /// Called with each sound that begins, and the file of its take.
    using Watcher = std::function<void(const Source&, const std::string& file, const SoundManner&)>;
    static void watch(Watcher watcher);
    static void silenceDriver();   ///< without a card the system's sound library would fill the terminal

private:
    friend class Source;
    static void start(const Source& source, Source::Voice& voice);
    static void drop(const Source& source, Source::Voice& voice, float fade_s = 0);
    static void place(const Source& source, const Source::Voice& voice);
    static void fadeLeaving();
    static void pause(const Source& source, bool on);
    static void pause(unsigned speaker, bool on);
    static void loudness(const Source& source);
    static void countFrames();
    static void leaveCard(), lookForDevice();
    static void frame();
};
