#pragma once
#include <vector>

#include "engine/core.hpp"

class ChallengeLevelItem;
class CustomButton;
class Image;
class Text;

/// Fields of the match controller: what is on the screen while penalties are taken.
struct MatchPenaltyScreen {
    Ref<Object> popupPinalti;   ///< all of it
    Ref<Object> pinaltiMenuLeft, pinaltiMenuRight, pinaltiMenuBottom, pinaltiMenuBottomTitle, pinaltiBtnExit;

    // ---- before the first kick
    Ref<Object> popupPinaltiLevel, challengeLevelParent;   ///< the levels of practice, and what holds their buttons
    Ref<ChallengeLevelItem> challengeLevelTemplate;
    std::vector<Ref<ChallengeLevelItem>> challengeLevelArr;      ///< by level
    Ref<Text> challengeLevelInfoTxt, challengeLevelMessageTxt;   ///< the list's title and message
    Ref<Object> popupPinaltiTanding;                             ///< starts a shoot-out
    Ref<Text> popupPinaltiTandingText;
    Ref<Object> pinaltiTips;
    Ref<Text> pinaltiTipsText;
    Ref<Object> pinaltiHelp;        ///< shows how to shoot
    bool pinaltiHelpDone = false;   ///< it has done so; the challenges have a flag of their own

    // ---- the score
    Ref<Object> popupPinaltiSkorAll, pinaltiContentSkor;                                ///< its panel
    Ref<Object> posisiSkorBig, posisiSkorSmall, posisiSkorSmallTop;                     ///< where that may stand
    Ref<Text> pinaltiTimKitaText, pinaltiTimLawanText;                                  ///< the teams' names
    Ref<Image> pinaltiTimKitaImage, pinaltiTimLawanImage;                               ///< their crests
    Ref<Text> pinaltiCounterKita, pinaltiCounterLawan;                                  ///< kicks taken
    Ref<Text> pinaltiResultKitaText, pinaltiResultLawanText;                            ///< goals
    std::vector<Ref<Text>> pinaltiKickerResultKitaText, pinaltiKickerResultLawanText;   ///< the takers, by lamp
    std::vector<Ref<Image>> pinaltiResultImageKitaArr, pinaltiResultImageLawanArr;      ///< a lamp for each kick

    // ---- a turn
    Ref<Object> pinantiInfoGiliran;   ///< banner that says whose it is
    Ref<Text> pinaltiGiliranText;
    Ref<Object> pinaltiPenandaGiliranKita, pinaltiPenandaGiliranLawan;   ///< mark that team
    Ref<Text> pinaltiCounterText;                                        ///< counts down to the computer's kick
    /// Shoot button, stick and its knob.
    Ref<Object> pinaltiGameControl, pinaltiGameControlDirection, pinaltiGameControlDirectionChild;
    Ref<Object> popupPinaltiKiperKita;              ///< the buttons that make the user's keeper dive
    Ref<Object> popupPinaltiKiperKitaControlAtas;   ///< the upper ones
    bool popupPinaltiKiperKitaControlAtas_Val = false;

    // ---- choices
    Ref<Object> pinaltiPopupSelebrasi, pinaltiPopupEfekGawang;   ///< of celebrations; of the goal's effect
    std::vector<Ref<Text>> pinaltiSelebrasiTextArr;              ///< "ON" or "OFF" for each celebration
    Ref<Text> pinaltiEfekGawangText;
    /// The advert that goes with that choice has been shown: camera, celebration, effect.
    bool pinaltiIklanPosisiKamera = false, pinaltiIklanGayaSelebrasi = false, pinaltiIklanEfekGawang = false;

    Ref<Object> penaltyGoOn;   ///< the button that ends the taker's reaction

    // ---- the end
    Ref<Object> popupPinaltiExitConfirm;
    Ref<Text> popupPinaltiExitConfirmMessage;
    TimeHold leavingPenaltiesHold;            ///< nobody shoots while it is asked
    Ref<Object> popupContinueToPopupResult;   ///< leads on to the result
    Ref<Object> popupContinueToPopupResultBtn,
        popupContinueToPopupResultInfo;   ///< its button; the note until that comes
    Ref<Object> popupPinaltiResult, challengeResultBtnNext;
    Ref<Object> challengeResultSukses, challengeResultGagal;   ///< its headings: won, lost
    std::vector<Ref<CustomButton>> challengeStarAnimasi;       ///< its stars
    Ref<Text> popupChallengeResultMessage, popupChallengeBonusCoinText, popupChallengeBonusStaminaText;

    Run turnBanner, shotHelp, scorePanelShrinks, penaltyResult;   ///< all end when the penalties are left
};
