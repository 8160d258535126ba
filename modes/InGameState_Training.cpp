// From the opening to the kick-off: the training panel, the duties before a first match, and the help.
#include "competitions/MatchManager_Script.hpp"
#include "core/GlobalClass.hpp"
#include "match/engine/InGameState_Script.hpp"

static auto trainingExposed =
    Exposed<InGameState_Script>("InGameState_Script")
        .handler("Klik_OpeningStart", &InGameState_Script::Klik_OpeningStart)
        .handler("Klik_QuickSetting_Open", &InGameState_Script::Klik_QuickSetting_Open);

void InGameState_Script::Klik_Training_Open() { Klik_QuickSetting_Open(); }

void InGameState_Script::Klik_QuickSetting_Open() {
    Update_QuickSetting_GUI();
    DisableArr({popupSkipOpening});
    MoveInArr({popupQuickSetting});
    if (MatchManager_Script::instance->isOnGameSquare && isOpenFromSquare) Klik_Training_Close();
}

void InGameState_Script::SetTrainingGUIEnable(bool val) {
    isTrainingGUIEnable = val;
    if (parentTrainingHelper) parentTrainingHelper->setActive(val);
}

Routine InGameState_Script::Klik_Help_ControlMode() { co_return; }

void InGameState_Script::Klik_OpeningStart() {
    DisableArr({popupOpening});
    Klik_OpeningStartDone();
}

void InGameState_Script::Klik_OpeningStartDone() {
    initPlayerStateOnIstirahatBabak = looserPositionReset = false;
    prepareToKickOffStep = 0;
    state = PREPARE_TO_KICK_OFF;
    stateChanging = true;
    StopParticleAwal();
}

int InGameState_Script::GetTrainingBeforeMatchNum() { return store().getDataInt(TABLE_TRAINING_BEFORE_MATCH, 0); }
void InGameState_Script::SetTrainingBeforeMatchNum() {
    store().saveDataInt(TABLE_TRAINING_BEFORE_MATCH, GetTrainingBeforeMatchNum() + 1);
}
int InGameState_Script::getRealMatchCounter() { return store().getDataInt(TABLE_REAL_COUNTER, 0); }
void InGameState_Script::incRealMatchCounter() { store().saveDataInt(TABLE_REAL_COUNTER, getRealMatchCounter() + 1); }
