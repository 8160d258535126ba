#include "match/engine/InGameState_Script.hpp"

#include "app/AppManager_Script.hpp"
#include "app/LaterPage.hpp"
#include "backend/client/FirebaseManagement.hpp"
#include "core/GlobalClass.hpp"
#include "modes/InGameExtended.hpp"

static auto controllerExposed =
    Exposed<InGameState_Script>("InGameState_Script")
        .field("OnGameMode", &InGameState_Script::OnGameMode)
        .field("state", &InGameState_Script::state);

void InGameState_Script::onStart() {
    initDone = false;
    OnGameMode = false;
    state = HOME_APP_MENU;
    start(UpdateReklame());
}

void InGameState_Script::onUpdate() {
    if (GlobalClass::ready) initDone = true;
}

void InGameState_Script::_Click_Pinalti_Open() {
    LaterPage::instance->Show(InGameExtended::instance->GetChallengeNameFull(), "cbmMasterLogo_6", [] {
        AppManager_Script::instance->LoadAppMenu();
    });
}

void InGameState_Script::onLate() {}
void InGameState_Script::onStep() {}
void InGameState_Script::Init3DProps() {}
void InGameState_Script::StartGame() {}
void InGameState_Script::StopGame() {}
void InGameState_Script::ApplyNameToPlayer() {}
