#include "monetisation/MusicPause.hpp"

#include "app/AudioManager_Script.hpp"
#include "engine/sound/sound.hpp"

static auto musicPauseExposed = Exposed<MusicPause>("MusicPause");

/// In every frame: the menu that comes up behind the window starts its tune a little later.
void MusicPause::onUpdate() {
    Source& music = *AudioManager_Script::instance->audioSourceBackground;
    if (!music.playing()) return;
    music.pause();
    paused = true;
}

void MusicPause::onDisable() {
    const auto* audio = AudioManager_Script::instance.get();
    if (std::exchange(paused, false) && audio && audio->audioSourceBackground) audio->audioSourceBackground->resume();
}
