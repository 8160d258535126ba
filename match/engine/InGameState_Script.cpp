#include "match/engine/InGameState_Script.hpp"

#include "core/GlobalClass.hpp"

static auto controllerExposed = Exposed<InGameState_Script>("InGameState_Script")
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
