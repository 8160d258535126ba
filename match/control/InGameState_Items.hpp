#pragma once
#include <array>

#include "core/WalletItems.hpp"
#include "engine/core.hpp"

class Progress;
class Text;

/// One kind of item in this match. The wallet's items go first, then those that each match hands out.
struct MatchItem {
    int left = 0;             ///< free ones
    bool available = false;   ///< there is one, free or in the wallet

    // ---- used up, it comes back with time, where that is switched on
    bool isOnReload = false;
    float reloaded = 0;       ///< percent
    float reloadSpeed = 20;   ///< percent a second

    /// What its button shows, in layout 0 and in layout 1. The game finds it by the item's name.
    struct Button {
        Ref<Text> count;
        Ref<Object> cover;   ///< while it reloads, with a bar and a figure on it
        Ref<Progress> bar;
        Ref<Text> percent;
    };
    std::array<Button, 2> buttons;
};

/// The items of this match and the offers of more.
struct MatchItems {
    MatchItems() {
        for (const WalletItem& item : kWalletItems) items[item].left = item.atStart;
    }

    PerItem<MatchItem> items;
    bool modalUpdateChange = false;   ///< the counts on the buttons must be written anew

    // ---- the message that an item is used up
    Ref<Object> controlInfoPerformanceUnder;
    Ref<Text> showPerformanceUnderMessageTxt;
    bool isPerformanceUnderShow = false;   ///< it is up until the user closes it
    TimeHold emptyItemHold;

    // ---- packs for a video
    int onePackMax = 5;                       ///< packs that a match may grant
    int onePackCounter = 0;                   ///< packs granted in this match
    bool isOnePackMatchAvailable_v2 = true;   ///< there may be another
    Ref<Object> paketBananaInfo;              ///< the offer of one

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

    // ---- given names of all that, item by item (those of the buttons: InGameState_ItemNames.cpp)
    int &modalBanana = items["curl"_item].left, &modalInstantKick = items["instant"_item].left,
        &modalAssist = items["assist"_item].left, &modalStyle = items["style"_item].left,
        &modalSprint = items["sprint"_item].left;
    bool &showPerformanceBanana = items["curl"_item].available,
         &showPerformanceInstantKick = items["instant"_item].available,
         &showPerformanceAssist = items["assist"_item].available, &showPerformanceStyle = items["style"_item].available;
    static constexpr int paketBanana = "curl"_item.inPack, paketInstant = "instant"_item.inPack,
                         paketAssist = "assist"_item.inPack, paketStyle = "style"_item.inPack;
    bool &isOnReload_Banana = items["curl"_item].isOnReload, &isOnReload_Instant = items["instant"_item].isOnReload,
         &isOnReload_Assist = items["assist"_item].isOnReload, &isOnReload_Style = items["style"_item].isOnReload;
    float &reloadValue_Banana = items["curl"_item].reloaded, &reloadValue_Instant = items["instant"_item].reloaded,
          &reloadValue_Assist = items["assist"_item].reloaded, &reloadValue_Style = items["style"_item].reloaded;
    float &reloadSpeed_Banana = items["curl"_item].reloadSpeed,
          &reloadSpeed_Instant = items["instant"_item].reloadSpeed,
          &reloadSpeed_Assist = items["assist"_item].reloadSpeed, &reloadSpeed_Style = items["style"_item].reloadSpeed;
};

struct MatchReloads {
    static inline bool ENABLE_RELOAD_BYTIME = false;   ///< used-up items come back with time
    float reloadValue_Multiplier_v2 = 0.15f;           ///< on all their speeds
};
