#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/component.hpp"

/// A sound file. Its length is known at once, from the file's head; the samples are decoded by a worker when it is
/// first played. Asking for the same file again gives the same clip.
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

    void play();   ///< the clip from its start
    void oneShot(SoundPtr clip, float volume = 1);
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
        SoundPtr clip;
        float volume = 1;
        bool loop = false, main = false;
        double started = 0;     // real time, moved on by pauses
        unsigned speaker = 0;   // of the sound card; 0: none yet, or no card
        bool over() const;
    };
    void begin(SoundPtr clip, float volume, bool loop, bool main);
    std::vector<Voice> voices_;
    SoundPtr clip_;
    float volume_ = 1, fader_ = 1;
    bool loop_ = false, paused_ = false;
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
    static void silenceDriver();   ///< without a card the system's sound library would fill the terminal

private:
    friend class Source;
    static void start(const Source& source, Source::Voice& voice);
    static void drop(Source::Voice& voice);
    static void pause(const Source& source, bool on);
    static void loudness(const Source& source);
    static void countFrames();
    static void frame();
};
