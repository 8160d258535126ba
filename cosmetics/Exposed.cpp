// The cosmetics' components that have no source of their own, as scene and screen files name them.
#include "cosmetics/GolTextureManager_Script.hpp"

static auto goalTextsExposed =
    Exposed<GolTextureManager_Script>("GolTextureManager_Script")
        .handler("Klik_Setting_ParticleGol_Open", &GolTextureManager_Script::Klik_Setting_ParticleGol_Open);
