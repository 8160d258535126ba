#include "match/control/InGameState_Items.hpp"

#include <array>

#include "community/profiles/RankManager_Script.hpp"
#include "config/Settingan.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "core/SplashManager_Script.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "modes/InGameExtended.hpp"
#include "monetisation/RewardManager_Script.hpp"

static auto itemsExposed =
    Exposed<InGameState_Script>("InGameState_Script")
        .FIELD(modalBanana)
        .FIELD(modalInstantKick)
        .FIELD(modalAssist)
        .FIELD(modalStyle)
        .FIELD(controlAvailabilityBananaKickTxt)
        .FIELD(controlAvailabilityBananaKickTxt_Mode2)
        .FIELD(controlAvailabilityInstantKickTxt)
        .FIELD(controlAvailabilityInstantKickTxt_Mode2)
        .FIELD(controlAvailabilityAssistTxt)
        .FIELD(controlAvailabilityAssistTxt_Mode2)
        .FIELD(controlAvailabilityStyleTxt)
        .FIELD(controlAvailabilityStyleTxt_Mode2)
        .FIELD(controlInfoPerformanceUnder)
        .FIELD(showPerformanceUnderMessageTxt)
        .FIELD(paketBananaInfo)
        .FIELD(popupControlAutonomous)
        .FIELD(popupControlAutonomousInfo)
        .FIELD(popupControlAutonomousAktif)
        .FIELD(popupControlAutonomousLabel)
        .FIELD(semiAutoVideoSign)
        .HANDLER(Klik_UnderPerformanceMessage_Close)
        .HANDLER(Klik_PaketBanana_Watch)
        .HANDLER(Klik_Control_Autonomous_Activate)
        .HANDLER(Klik_Control_Autonomous_ConfirmYes)
        .HANDLER(Klik_Control_Autonomous_ConfirmNo)
        .HANDLER(Klik_Control_Autonomous_Close);

namespace {

constexpr float kPackToast_s = 2.5f;
constexpr int kSemiAutoOfferAfter_min = 5;

/// Where one kind of item is kept and shown.
struct ItemStock {
    int& inMatch;
    const int& inWallet;
    void (GlobalClass::*takeFromWallet)(int);
    bool& available;
    int perPack;
    std::array<Ref<Text>, 2> counts;   // by layout
};

/// In the order of ControlItem.
std::array<ItemStock, 4> ItemStocks(MatchItems& m) {
    return {
        {{m.modalBanana,
          GlobalClass::TOTAL_BANANA,
          &GlobalClass::SubBanana,
          m.showPerformanceBanana,
          m.paketBanana,
          {m.controlAvailabilityBananaKickTxt, m.controlAvailabilityBananaKickTxt_Mode2}},
         {m.modalInstantKick,
          GlobalClass::TOTAL_INSTANT_KICK,
          &GlobalClass::SubInstantKick,
          m.showPerformanceInstantKick,
          m.paketInstant,
          {m.controlAvailabilityInstantKickTxt, m.controlAvailabilityInstantKickTxt_Mode2}},
         {m.modalAssist,
          GlobalClass::TOTAL_ASSIST,
          &GlobalClass::SubAssist,
          m.showPerformanceAssist,
          m.paketAssist,
          {m.controlAvailabilityAssistTxt, m.controlAvailabilityAssistTxt_Mode2}},
         {m.modalStyle,
          GlobalClass::TOTAL_STYLE,
          &GlobalClass::SubStyle,
          m.showPerformanceStyle,
          m.paketStyle,
          {m.controlAvailabilityStyleTxt, m.controlAvailabilityStyleTxt_Mode2}}}};
}

void WriteItemCount(const ItemStock& stock, const auto& inMatch, const auto& inWallet) {
    for (const auto& label : stock.counts) label->text(text("[ ", inMatch, " + ", inWallet, " ]"));
}

}   // namespace

// ---- the stock ------------------------------------------------------------------------------------------------------

void InGameState_Script::RefillMatchStock() {
    const RankManager_Script& rank = *RankManager_Script::instance;
    modalStyle = rank.GetModalStyle();
    modalInstantKick = rank.GetModalInstantKick();
    modalAssist = rank.GetModalAssist();
    modalSprint = rank.GetModalSprint();
    modalBanana = rank.GetModalBanana();
    modalUpdateChange = true;
    isOnReload_Banana = isOnReload_Instant = isOnReload_Assist = isOnReload_Style = false;
    onePackCounter = 0;
    isOnePackMatchAvailable_v2 = onePackMax > 0;
    paketBananaInfo->setActive(isOnePackMatchAvailable_v2);
}

bool InGameState_Script::isOnChallengeMode() {
    return ClassRuntime::instance->tipe == GlobalClass::SOCCER_TIPE_CHALLENGE;
}

bool InGameState_Script::AllowItem(ControlItem item) {
    if (onTrainingMode) return true;
    modalUpdateChange = true;
    if (ItemStocks(*this)[size_t(item)].available || isOnChallengeMode()) return true;
    ShowPerformanceControlUnderMessage();
    return false;
}

void InGameState_Script::SpendItem(ControlItem item) {
    if (onTrainingMode) return;
    const ItemStock stock = ItemStocks(*this)[size_t(item)];
    if (stock.inWallet < 1) --stock.inMatch;
    else if (!inGameExtended->isOnChallengeMoment()) (store().*stock.takeFromWallet)(1);
}

void InGameState_Script::UpdateControlStatusAvailability() {
    if (onTrainingMode) {
        for (const ItemStock& stock : ItemStocks(*this)) WriteItemCount(stock, "-", "-");
        return;
    }
    for (const ItemStock& stock : ItemStocks(*this)) stock.available = stock.inMatch > 0 || stock.inWallet > 0;
    modalUpdateChange = true;   // the wallet may have been filled in the menu, or a training has left its dashes
    ResetReloadVisibility_All();
    if (ENABLE_RELOAD_BYTIME) ReloadEmptyItems();
}

void InGameState_Script::RefreshItemCounts() {
    if (!std::exchange(modalUpdateChange, false)) return;
    for (const ItemStock& stock : ItemStocks(*this)) {
        if (onTrainingMode) WriteItemCount(stock, "-", "-");
        else WriteItemCount(stock, stock.inMatch, stock.inWallet);
    }
}

// ---- used up, and more for a video ----------------------------------------------------------------------------------

void InGameState_Script::ShowPerformanceControlUnderMessage() {
    paketBananaInfo->setActive(isOnePackMatchAvailable_v2);
    showPerformanceUnderMessageTxt->translate("ITEM_IS_EMPTY");
    controlInfoPerformanceUnder->setActive(true);
    emptyItemHold = slowTo(0);
    isPerformanceUnderShow = true;
}

void InGameState_Script::KeepEmptyItemMessageUp() {
    if (isPerformanceUnderShow && !(emptyItemHold.held() && controlInfoPerformanceUnder->activeSelf()))
        ShowPerformanceControlUnderMessage();
}

void InGameState_Script::Klik_UnderPerformanceMessage_Close() {
    emptyItemHold.release();
    controlInfoPerformanceUnder->setActive(false);
    isPerformanceUnderShow = false;
}

void InGameState_Script::Klik_PaketBanana_Watch() {
    RewardManager_Script::instance->Klik_Watch_VideoAds_ForPaketBanana();
}

void InGameState_Script::Klik_PaketBanana_Success() {
    Klik_UnderPerformanceMessage_Close();
    onePackMax = Settingan::getOnePackMax();
    for (const ItemStock& stock : ItemStocks(*this)) stock.inMatch += stock.perPack;
    UpdateControlStatusAvailability();
    modalUpdateChange = true;
    isOnePackMatchAvailable_v2 = ++onePackCounter < onePackMax;
    paketBananaInfo->setActive(false);
    SplashManager_Script::instance->Show(
        "Congratulations!, You've got one pack of game controls reload.", kPackToast_s);
}

// ---- semi-automatic running -----------------------------------------------------------------------------------------

void InGameState_Script::Klik_Control_Autonomous_Activate() {
    if (ControlAutonomouslyActivated) {
        ControlAutonomouslyState = !ControlAutonomouslyState;
        return Klik_Control_Assist_UI_Update();
    }
    popupControlAutonomousInfo->translate("KONFIRMASI_AKTIFKAN_CONTROL_AUTO", popupControlHarga);
    popupControlAutonomous->setActive(true);
    semiAutoOfferHold = slowTo(0);
}

void InGameState_Script::Klik_Control_Autonomous_ConfirmYes() {
    RewardManager_Script::instance->Klik_Watch_VideoAds_ForAutoMovement();
}

void InGameState_Script::Klik_Control_Autonomous_ConfirmNo() { Klik_Control_Autonomous_Close(); }

void InGameState_Script::Klik_Control_Autonomous_Close() {
    popupControlAutonomous->setActive(false);
    semiAutoOfferHold.release();
}

void InGameState_Script::Klik_Control_Assist_UI_Update() {
    popupControlAutonomousAktif->setActive(ControlAutonomouslyState);
    popupControlAutonomousLabel->text(ControlAutonomouslyState ? ":: SEMI AUTO" : ":: MANUAL");
    semiAutoVideoSign->setActive(!ControlAutonomouslyActivated);
}

void InGameState_Script::OfferSemiAutoOnce() {
    if (!ControlAutonomousOffer || ScorerTimeHUD::instance->minutes <= kSemiAutoOfferAfter_min) return;
    if (ControlAutonomouslyActivated) ControlAutonomousOffer = false;
    else if (!ControlAutonomouslyState) {
        ControlAutonomousOffer = false;
        Klik_Control_Autonomous_Activate();
    }
}
