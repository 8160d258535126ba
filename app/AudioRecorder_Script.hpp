#pragma once
#include <string>
#include <vector>

#include "engine/core.hpp"
#include "engine/sound/sound.hpp"

/// Three buttons: record a short take from the microphone, stop and keep it, hear it again.
class AudioRecorder_Script : public Component {
public:
    void Klik_Record();
    void Klik_StopAndSave();
    void Klik_Play();

    /// Writes a clip as a WAV file; ".wav" is added to names without it. Throws when the file cannot be written.
    bool Save(std::string filename, const SoundClip& clip) const;
    /// Without what is no louder than `min` at both ends; nothing when all is as silent.
    static SoundPtr TrimSilence(const SoundClip& clip, float min);
    static SoundPtr TrimSilence(std::vector<float> samples, float min, int channels, int hz);

    void onStart() override;
    void onDisable() override;

    Ref<Source> goAudioSource;   ///< holds the take
    bool micConnected = false;
    int minFreq = 0, maxFreq = 0;   ///< sampling rates of the microphone
    static constexpr int HEADER_SIZE = 44;
};
