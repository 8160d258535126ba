/*
 * Exposes the whistle's loudspeaker and its two clips by name; the clips are set from text, which
 * parse turns into sounds.
 */
#include "app/SoundManager_Script.hpp"

static auto soundManagerExposed =
    Exposed<SoundManager_Script>("SoundManager_Script")
        .FIELD(audioPrit)
        .text("audioPritShort",
              [](SoundManager_Script& s, std::string_view file) { return parse(file, s.audioPritShort); })
        .text("audioPritLong",
              [](SoundManager_Script& s, std::string_view file) { return parse(file, s.audioPritLong); });
