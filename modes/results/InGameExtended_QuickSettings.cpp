// The camera's places in a challenge, and the choices round its start button.
#include "modes/InGameExtended.hpp"

void InGameExtended::PopulateKameraOptions() {}
void InGameExtended::PopulateKameraOptionsChallengeKiper() {}
void InGameExtended::UpdateQuickSettingGUI() {}
