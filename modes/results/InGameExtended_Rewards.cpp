// Rewards and adverts of challenges.
#include "modes/InGameExtended.hpp"

void InGameExtended::Klik_PopupDoubleOpportunity_Close() {}
void InGameExtended::SetFiturDoubleOpportunity(int) {}
void InGameExtended::AddMoreCoinsOnChallenge_Frekuensi() {}
void InGameExtended::ValidateMoreCoinsOnChallenge_Frekuensi() {}

int InGameExtended::IklanPattern_GetCounter() const {
    const auto found = mapCounterIklanPattern.find(challengeGameId);
    return found == mapCounterIklanPattern.end() ? 0 : found->second;
}
void InGameExtended::IklanPattern_Increment() { ++mapCounterIklanPattern[challengeGameId]; }
