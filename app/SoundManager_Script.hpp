#pragma once
#include "engine/core.hpp"
#include "engine/sound/sound.hpp"

/// An older loudspeaker for the referee's whistle alone.
class SoundManager_Script : public Component {
public:
    void PlayAudioPrit(bool panjang) { audioPrit->oneShot(panjang ? audioPritLong : audioPritShort); }

    Ref<Source> audioPrit;
    SoundPtr audioPritShort, audioPritLong;
};
