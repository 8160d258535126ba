#pragma once
#include <string_view>
#include <vector>

#include "engine/core.hpp"
#include "engine/sound/sound.hpp"

/// One loudspeaker of the puzzle's pool. It switches itself off when its sound is over.
class AudionObject : public Component {
public:
    void Play(SoundPtr clip, bool _isMusice);   ///< silent while its switch is off
    void Play();                                ///< from the beginning, whatever the switches say
    void Stop();
    void AddSource();
    void onUpdate() override;

    Ref<Source> audionSource;
    bool isMusice = false, isPlaying = false;
    double time = 0;   ///< of its last stop
    SoundPtr audioClip;
};

/// All that is heard in the puzzle, and its two switches. It outlives the scenes.
class AudionManger : public Component {
public:
    static AudionManger& inter();
    static bool musiceOff() { return inter()._musiceOff; }
    static bool soundOff() { return inter()._soundOff; }
    static void musiceOff(bool off), soundOff(bool off);
    void Load(), Save() const;

    /// Each gives the loudspeaker that it has used, or none.
    Ref<AudionObject> Play(std::string_view audionName, bool isMusice = false, bool isOnlyOne = false);
    Ref<AudionObject> Play(SoundPtr audionClip, bool isMusice, bool isOnlyOne, float waitTime = 0);
    void Stop(AudionObject& audionObj);
    void StopMusice();

    void onUpdate() override;
    void onDisable() override { Save(); }

    static constexpr const char *musiceSaveID = "AudionSetting_MusiceOff", *soundSaveID = "AudionSetting_SoundOff";
    std::vector<Ref<AudionObject>> audioSources;
    Ref<AudionObject> musiceObj;

private:
    bool Serves(AudionObject& speaker, const SoundPtr& clip, bool isMusice, bool isOnlyOne);
    static inline Ref<AudionManger> _inter;
    bool _musiceOff = false, _soundOff = false;
    bool curMusiceOff = false;   // as the pool has last been told
};

/// Plays a sound when a control asks for it.
class AudionPlayEventObject : public Component {
public:
    void PlayAudio();
    void PlayAudio(SoundPtr clip);
    void onWake() override { audioSource = object().get<Source>(); }

    Ref<Source> audioSource;
};
