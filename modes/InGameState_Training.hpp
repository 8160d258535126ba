#pragma once
#include "engine/core.hpp"

/// The training pitch and its guide through the controls.
struct MatchTraining {
    static constexpr const char *TABLE_TRAINING_BEFORE_MATCH = "TABLE_TRAINING_BEFORE_MATCH__",   // trainings finished
        *TABLE_CHALLENGE_BEFORE_MATCH = "TABLE_CHALLENGE_BEFORE_MATCH__",                         // challenges
            *TABLE_REAL_COUNTER = "TABLE_REAL_COUNTER_",                                          // matches
                *INFO_BUKA_TRAINING = "INFO_BUKA_TRAINING";                                       // trainings begun

    bool isOnTrainingGuideBeforeMatch = false;   ///< the guide is due in this training
    bool isOnTrainingGuideBeforeMatch_Started = false;
    int helpSessionMode = 0;            ///< number of the guide's run: raising it ends the one before
    int trainingHelperSkipStep = 0;     ///< 1 once it has been skipped
    bool isTrainingGUIEnable = false;   ///< parentTrainingHelper is shown
    bool EnableButtonExtra_Val = true, EnableWarnaWarniButtonRealMatchV1 = true;   ///< extra controls: shown, in colour
    Ref<Object> popupTrainingModePenanda;                                          ///< tells that this is a training
    Ref<Object> BtnExitOnGame;               ///< leaves a training or a match; gone in the second half of a cup match
    Ref<Object> parentTrainingHelper;        ///< what the guide lays over the match
    Ref<Object> HelpPenandaLingkaranMerah;   ///< its red ring

    // The guide waits for the player to use a control; the control answers with the flag beside it.
    bool isHelp_WaitingForResponse_ControlMode = false, isHelp_WaitingForResponse_ControlMode_Result = false;
    bool isHelp_WaitingForResponse_Passing_Button = false, isHelp_WaitingForResponse_Passing_Button_Result = false;
    bool isHelp_WaitingForResponse_Passing_Tap = false, isHelp_WaitingForResponse_Passing_Tap_Result = false;
    bool isHelp_WaitingForResponse_Passing_Expresso = false, isHelp_WaitingForResponse_Passing_Expresso_Result = false;
    bool isHelp_WaitingForResponse_Style = false, isHelp_WaitingForResponse_Style_Result = false;
    bool isHelp_WaitingForResponse_Steal = false, isHelp_WaitingForResponse_Steal_Result = false;
    bool isHelp_WaitingForResponse_Kick_Banana = false, isHelp_WaitingForResponse_Kick_Banana_Result = false;
};
