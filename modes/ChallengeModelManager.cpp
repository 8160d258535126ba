#include "modes/ChallengeModelManager.hpp"

#include "modes/InGameExtended.hpp"

static auto challengeModelsExposed = Exposed<ChallengeModelManager>("ChallengeModelManager");

void ChallengeModelManager::SetInGameExtended(InGameExtended& ext) { inGameExtended = ext; }
