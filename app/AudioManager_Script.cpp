#include "app/AudioManager_Script.hpp"

static auto audioExposed = Exposed<AudioManager_Script>("AudioManager_Script");
