#pragma once
#include "engine/core.hpp"

class Text;
class Widget;

/// The training pitch and its guide through the controls.
struct MatchTraining {
    static constexpr const char *TABLE_TRAINING_BEFORE_MATCH = "TABLE_TRAINING_BEFORE_MATCH__",   // trainings finished
        *TABLE_CHALLENGE_BEFORE_MATCH = "TABLE_CHALLENGE_BEFORE_MATCH__",                         // challenges
            *TABLE_REAL_COUNTER = "TABLE_REAL_COUNTER_",                                          // matches
                *INFO_BUKA_TRAINING = "INFO_BUKA_TRAINING";                                       // trainings begun

    // ---- the panel
    Ref<Object> popupTraining, popupChallengeMini;
    Ref<Widget> popupTrainingContent, BtnRealMatch;
    bool EnableWarnaWarniButtonRealMatchV1 = true;   ///< that button has the colour of the user's team
    Run trainingPanelGrows;
    Ref<Object> popupTrainingAdjustmentNum;   ///< asks for the number of opponents
    Ref<Text> popupTraining_JudulText, popupTraining_JumlahPemainText, popupTraining_InfoJumlahPemainText;
    Ref<Text> NumOfTrainingOponentTxt;
    int numOfTrainingOponent = 0;   ///< 0 or 2 to 7

    // ---- a training and its end
    Ref<Object> popupTrainingModePenanda;   ///< says that this is one
    Ref<Object> popupTrainingConfimExit, popupTrainingReward;
    Ref<Text> coinTrainingText;
    TimeHold exitQuestionHold;
    bool EnableButtonExtra_Val = true;   ///< the buttons of the items are shown

    // ---- the guide
    bool onTrainingTest = false;                 ///< it runs in every training
    bool isOnTrainingGuideBeforeMatch = false;   ///< the guide is due in this training
    bool isOnTrainingGuideBeforeMatch_Started = false;
    int helpSessionMode = 0;                 ///< number of the guide's run
    int trainingHelperSkipStep = 0;          ///< 1 once it has been skipped
    bool isTrainingGUIEnable = false;        ///< parentTrainingHelper is shown
    Ref<Object> BtnExitOnGame;               ///< leaves a training or a match; gone in the second half of a cup match
    Ref<Object> parentTrainingHelper;        ///< what the guide lays over the match
    Ref<Object> HelpPenandaLingkaranMerah;   ///< its red ring
    Ref<Object> parentTrainingHelper_Skip;   ///< its skip button
    Ref<Object> popupControlModeHelp;        ///< explains the pad's layouts
    Run guideRun;
    TimeHold lessonHold;
    Ref<Object> lessonKey;   ///< stands in for the mouse in lessons that ask for a click
    Vec3 lessonSpot;         ///< where the tapped pass should go

    // Its lessons: a panel each, with title and text.
    Ref<Object> HelpContentPassingButton;
    Ref<Text> HelpContentPassingButton_Title, HelpContentPassingButton_Content;
    Ref<Object> HelpContentPassingTap;
    Ref<Text> HelpContentPassingTap_Title, HelpContentPassingTap_Content;
    Ref<Object> HelpContentStyle;
    Ref<Text> HelpContentStyle_Title, HelpContentStyle_Content;
    Ref<Object> HelpContentSteal;
    Ref<Text> HelpContentSteal_Title, HelpContentSteal_Content;
    Ref<Object> HelpContentKickBanana;
    Ref<Text> HelpContentKickBanana_Title, HelpContentKickBanana_Content;
    Ref<Object> HelpContentExpresso;
    Ref<Text> HelpContentExpresso_Title, HelpContentExpresso_Content;

    // The guide waits for the player to use a control; the control answers with the flag beside it.
    bool isHelp_WaitingForResponse_ControlMode = false, isHelp_WaitingForResponse_ControlMode_Result = false;
    bool isHelp_WaitingForResponse_Passing_Button = false, isHelp_WaitingForResponse_Passing_Button_Result = false;
    bool isHelp_WaitingForResponse_Passing_Tap = false, isHelp_WaitingForResponse_Passing_Tap_Result = false;
    int isOnTrainingBeforeMatch_Step = 0;   ///< 2 once a bubble has been tapped
    bool isHelp_WaitingForResponse_Passing_Expresso = false, isHelp_WaitingForResponse_Passing_Expresso_Result = false;
    bool isHelp_WaitingForResponse_Style = false, isHelp_WaitingForResponse_Style_Result = false;
    bool isHelp_WaitingForResponse_Steal = false, isHelp_WaitingForResponse_Steal_Result = false;
    bool isHelp_WaitingForResponse_Kick_Banana = false, isHelp_WaitingForResponse_Kick_Banana_Result = false;
};

/// A training and a challenge are due before a match on the first day.
struct MatchDuties {
    bool asksForChallenge = false;               ///< the scene switches it on
    bool isOnChallengeBeforeRealMatch = false;   ///< a challenge is played for the duty: its result leads back
    Ref<Object> popupTrainingBeforeMatch, dutySkipButton;
    Ref<Text> popupTrainingBeforeMatchText;
    Ref<Widget> HelpPosisiTraining, HelpPosisiChallenge;               ///< where the red ring goes
    Ref<Object> penandaKewajibanTraining, penandaKewajibanChallenge;   ///< marks of the open ones
    Ref<Widget> trainingTimKitaLogo, trainingTimLawanLogo, trainingTimKitaNama, trainingTimLawanNama;
};

/// Help that is read: two pages before a match, the list of controls in it, and tips.
struct MatchHelp {
    Ref<Object> popupHelp, popupHelpMenu, popupHelpControl;   ///< the window; its pages about game and controls
    Ref<Object> popupHelpMenuSub1, popupHelpMenuSub2, popupHelpMenuSub3, popupHelpMenuSub4;
    Ref<Object> popupHelpControlSub1, popupHelpControlSub2, popupHelpControlSub3, popupHelpControlSub31,
        popupHelpControlSub32;
    int helpAwalUrutan = 0;   ///< the page that has been reached
    Run helpPageBuilds;

    Ref<Object> popupGameHelp;
    Ref<Text> popupHelpStyleTxt, popupHelpInstantShootTxt, popupHelpAssistTxt, popupHelpTackleTxt,
        popupHelpDirectionTxt, popupHelpTapPassTxt, popupHelpTapShootTxt;
    TimeHold gameHelpHold;

    Ref<Object> popupStartOptionGameTips, popupInitialTips1, popupInitialTips2;
    Run gameTipsShow, initialTipsShow;
};
