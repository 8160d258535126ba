#pragma once
#include "engine/core.hpp"
#include "engine/sound/sound.hpp"

/// Everything that is heard.
class AudioManager_Script : public Component {
public:
    static inline Instance<AudioManager_Script> instance;
    void SetAudioYel2(int /*team*/, ClipPtr /*clip*/) {}   ///< the chant of that team
    void SetAudioIntro(int /*team*/, ClipPtr /*clip*/) {}  ///< its anthem
};
