#include "content/PilihTimManager_Script.hpp"

static auto chooserExposed = Exposed<PilihTimManager_Script>("PilihTimManager_Script")
    .handler("ShowFromHome", &PilihTimManager_Script::ShowFromHome)
    .handler("Klik_PickForChallenge", &PilihTimManager_Script::Klik_PickForChallenge);
