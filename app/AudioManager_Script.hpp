#pragma once
#include "engine/core.hpp"
#include "engine/sound/sound.hpp"

/// Everything that is heard.
class AudioManager_Script : public Component {
public:
    static inline Instance<AudioManager_Script> instance;
    void PlayAudioKlik() {}
    void PlayAudioOpenPage_Asynced() {}
    void PlayAudioMenu_Asynced(bool /*useJagoanIntro*/ = true) {}   ///< after the favourite team's anthem
    void PlayPenontonIntro_Asynced(int /*team*/) {}
    void StopAudioMenu() {}
    void StopPenontonIntro_Asynced() {}
    void PauseAudioBackground() {}
    Ref<Source> audioSourceBackground, audioSourceIntro;
    ClipPtr audioIntroClip;
    void SetAudioYel2(int /*team*/, ClipPtr /*clip*/) {}   ///< the chant of that team
    void SetAudioIntro(int /*team*/, ClipPtr /*clip*/) {}  ///< its anthem
};
