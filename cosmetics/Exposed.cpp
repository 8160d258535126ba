// The cosmetics' components that have no source of their own, as scene and screen files name them.
#include "cosmetics/CelebrationManager_Script.hpp"
#include "cosmetics/DanceManager_Script.hpp"
#include "cosmetics/FireballEffectsManager_Script.hpp"
#include "cosmetics/GoalEffectsManager_Script.hpp"
#include "cosmetics/GolTextureManager_Script.hpp"

template <class Family>
static auto ExposeFamily(const char* name) {
    return Exposed<Family>(name).handler("Klik_Open", &Family::Klik_Open);
}

static auto celebrationsExposed = ExposeFamily<CelebrationManager_Script>("CelebrationManager_Script");
static auto dancesExposed = ExposeFamily<DanceManager_Script>("DanceManager_Script");
static auto fireballsExposed = ExposeFamily<FireballEffectsManager_Script>("FireballEffectsManager_Script");
static auto goalEffectsExposed = ExposeFamily<GoalEffectsManager_Script>("GoalEffectsManager_Script");
static auto goalTextsExposed =
    Exposed<GolTextureManager_Script>("GolTextureManager_Script")
        .handler("Klik_Setting_ParticleGol_Open", &GolTextureManager_Script::Klik_Setting_ParticleGol_Open);
