#pragma once
#include "engine/core.hpp"

class Progress;
class Text;

/// The moves that cost an item. The wallet's items go first, then those that each match hands out.
enum class ControlItem { Banana, InstantKick, Assist, Style };

/// The items of this match, their counts on the buttons and the offers of more.
struct MatchItems {
    // ---- free items left in this match
    int modalBanana = 3, modalInstantKick = 3, modalAssist = 5, modalStyle = 5;
    int modalSprint = 3;   ///< nothing spends these
    /// There is one, in the match's stock or in the wallet.
    bool showPerformanceBanana = false, showPerformanceInstantKick = false, showPerformanceAssist = false,
         showPerformanceStyle = false;

    // ---- counts on the buttons of layout 0 and of layout 1 ("Mode2")
    bool modalUpdateChange = false;   ///< they must be written anew
    Ref<Text> controlAvailabilityBananaKickTxt, controlAvailabilityBananaKickTxt_Mode2;
    Ref<Text> controlAvailabilityInstantKickTxt, controlAvailabilityInstantKickTxt_Mode2;
    Ref<Text> controlAvailabilityAssistTxt, controlAvailabilityAssistTxt_Mode2;
    Ref<Text> controlAvailabilityStyleTxt, controlAvailabilityStyleTxt_Mode2;

    // ---- the message that an item is used up
    Ref<Object> controlInfoPerformanceUnder;
    Ref<Text> showPerformanceUnderMessageTxt;
    bool isPerformanceUnderShow = false;   ///< it is up until the user closes it
    TimeHold emptyItemHold;

    // ---- packs for a video
    int paketBanana = 7, paketInstant = 5, paketAssist = 5, paketStyle = 7;   ///< items in one pack
    int onePackMax = 5;                                                       ///< packs that a match may grant
    int onePackCounter = 0;                                                   ///< packs granted in this match
    bool isOnePackMatchAvailable_v2 = true;                                   ///< there may be another
    Ref<Object> paketBananaInfo;                                              ///< the offer of one

    // ---- semi-automatic running
    bool ControlAutonomouslyActivated = false;   ///< unlocked by a video, until the game is closed
    bool ControlAutonomouslyState = false;       ///< the user wants it on
    bool ControlAutonomousOffer = true;          ///< the match may still offer it unasked
    int popupControlHarga = 50;                  ///< a price for the offer's text, which names none
    Ref<Object> popupControlAutonomous;          ///< the offer
    Ref<Text> popupControlAutonomousInfo;
    Ref<Object> popupControlAutonomousAktif;   ///< lamp on its button
    Ref<Object> semiAutoVideoSign;             ///< on that button until it is unlocked
    Ref<Text> popupControlAutonomousLabel;
    TimeHold semiAutoOfferHold;
};

/// Used-up items come back with time, where that is switched on. Names ending in 1 and 2: layout 0 and layout 1.
struct MatchReloads {
    static inline bool ENABLE_RELOAD_BYTIME = false;
    float reloadValue_Multiplier_v2 = 0.15f;   ///< on all speeds

    bool isOnReload_Banana = false, isOnReload_Instant = false, isOnReload_Assist = false, isOnReload_Style = false;
    float reloadValue_Banana = 0, reloadValue_Instant = 0, reloadValue_Assist = 0, reloadValue_Style = 0;   ///< percent
    /// Percent a second.
    float reloadSpeed_Banana = 20, reloadSpeed_Instant = 20, reloadSpeed_Assist = 20, reloadSpeed_Style = 20;

    // ---- on each button: a cover, and on that a bar and a figure
    Ref<Object> BtnReloadParent_BananaKick1, BtnReloadParent_BananaKick2, BtnReloadParent_InstantKick1,
        BtnReloadParent_InstantKick2, BtnReloadParent_Assist1, BtnReloadParent_Assist2, BtnReloadParent_Style1,
        BtnReloadParent_Style2;
    Ref<Progress> BtnReload_BananaKick1, BtnReload_BananaKick2, BtnReload_InstantKick1, BtnReload_InstantKick2,
        BtnReload_Assist1, BtnReload_Assist2, BtnReload_Style1, BtnReload_Style2;
    Ref<Text> BtnReloadText_BananaKick1, BtnReloadText_BananaKick2, BtnReloadText_InstantKick1,
        BtnReloadText_InstantKick2, BtnReloadText_Assist1, BtnReloadText_Assist2, BtnReloadText_Style1,
        BtnReloadText_Style2;
};
