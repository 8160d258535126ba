/*
 * Keeps the match's stock of items, decides whether one may be used, and runs the offers of more
 * items and of semi-automatic running. UpdateControlStatusAvailability derives each item's
 * available flag from the free stock and the wallet; AllowItem goes by that flag alone, and
 * SpendItem changes the stock without touching it, so the flag must be derived again after a
 * change. Changed counts reach the buttons through modalUpdateChange, which RefreshItemCounts acts
 * on later. Both offers hold time back in a member until their close handler releases it.
 */
#include "match/control/InGameState_Items.hpp"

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

// Both figures are generic so that training can pass dashes: 3 free and 12 in the wallet give "[ 3
// + 12 ]", training gives "[ - + - ]". A layout without a count text is passed over.
void WriteCount(const MatchItem& item, const auto& inMatch, const auto& inWallet) {
    for (const auto& button : item.buttons)
        if (button.count) button.count->text(text("[ ", inMatch, " + ", inWallet, " ]"));
}

}   // namespace

// ---- the stock ------------------------------------------------------------------------------------------------------

/// Each item's button carries its count and the cover of its reload, both named after it.
void InGameState_Script::FindItemButtons() {
    for (const WalletItem& item : kWalletItems)
        for (const size_t layout : {0, 1}) {
            const Ref<Object>& panel = layout == 0 ? controlModeKita_v1 : controlModeKita_v2;
            MatchItem::Button& button = items[item].buttons[layout];
            // The count stands for the whole button: once it is set, cover, bar and percent are
            // not looked up either, and a repeated call keeps what the first one found.
            if (button.count) continue;   // the scene has named it
            button.count = panel->find<Text>(text(item.name, "-left"));
            button.cover = panel->find<Object>(text(item.name, "-reload"));
            if (!button.cover) continue;
            button.bar = button.cover->find<Progress>("bar");
            button.percent = button.cover->find<Text>("percent");
        }
}

// Sets the counts but not the available flags, so UpdateControlStatusAvailability has to follow
// before AllowItem can judge by the new stock.
void InGameState_Script::RefillMatchStock() {
    for (const WalletItem& item : kWalletItems) {
        items[item].left = RankManager_Script::instance->GetModal(item);
        items[item].isOnReload = false;
    }
    modalUpdateChange = true;
    onePackCounter = 0;
    isOnePackMatchAvailable_v2 = onePackMax > 0;
    paketBananaInfo->setActive(isOnePackMatchAvailable_v2);
}

bool InGameState_Script::isOnChallengeMode() {
    return ClassRuntime::instance->tipe == GlobalClass::SOCCER_TIPE_CHALLENGE;
}

// Training and challenges pass whatever the stock. A refusal also puts up the message that the
// item is used up, so this is no mere query.
bool InGameState_Script::AllowItem(const WalletItem& item) {
    if (onTrainingMode) return true;
    modalUpdateChange = true;
    if (items[item].available || isOnChallengeMode()) return true;
    ShowPerformanceControlUnderMessage();
    return false;
}

// The wallet goes first, the free ones after it: with 1 in the wallet and 2 free, the free ones
// are touched only once the wallet's total is below 1. During a challenge moment an item that the
// wallet holds costs nothing.
void InGameState_Script::SpendItem(const WalletItem& item) {
    if (onTrainingMode) return;
    if (Wallet::totals[item] < 1) --items[item].left;
    else if (!inGameExtended->isOnChallengeMoment()) store().Spend(item, 1);
}

void InGameState_Script::UpdateControlStatusAvailability() {
    // Training leaves the available flags as they are and writes its dashes at once, without
    // waiting for RefreshItemCounts.
    if (onTrainingMode) return WriteItemCounts();
    for (const WalletItem& item : kWalletItems)
        items[item].available = items[item].left > 0 || Wallet::totals[item] > 0;
    modalUpdateChange = true;   // the wallet may have been filled in the menu, or a training has left its dashes
    ResetReloadVisibility_All();
    if (ENABLE_RELOAD_BYTIME) ReloadEmptyItems();
}

void InGameState_Script::RefreshItemCounts() {
    // The exchange clears the flag as it reads it, so several changes between two calls cost one
    // writing of the texts.
    if (std::exchange(modalUpdateChange, false)) WriteItemCounts();
}

void InGameState_Script::WriteItemCounts() {
    for (const WalletItem& item : kWalletItems) {
        if (onTrainingMode) WriteCount(items[item], "-", "-");
        else WriteCount(items[item], items[item].left, Wallet::totals[item]);
    }
}

// ---- used up, and more for a video ----------------------------------------------------------------------------------

void InGameState_Script::ShowPerformanceControlUnderMessage() {
    paketBananaInfo->setActive(isOnePackMatchAvailable_v2);
    showPerformanceUnderMessageTxt->translate("ITEM_IS_EMPTY");
    controlInfoPerformanceUnder->setActive(true);
    // Kept in a member because the slowing must outlast this call, until
    // Klik_UnderPerformanceMessage_Close releases it.
    emptyItemHold = slowTo(0);
    isPerformanceUnderShow = true;
}

// Puts the message up again if either its hold on time or its panel was lost while the flag still
// says that it is up.
void InGameState_Script::KeepEmptyItemMessageUp() {
    if (isPerformanceUnderShow && !(emptyItemHold.held() && controlInfoPerformanceUnder->activeSelf()))
        ShowPerformanceControlUnderMessage();
}

void InGameState_Script::Klik_UnderPerformanceMessage_Close() {
    emptyItemHold.release();
    controlInfoPerformanceUnder->setActive(false);
    // Without this, KeepEmptyItemMessageUp would bring the closed message straight back.
    isPerformanceUnderShow = false;
}

void InGameState_Script::Klik_PaketBanana_Watch() {
    RewardManager_Script::instance->Klik_Watch_VideoAds_ForPaketBanana();
}

void InGameState_Script::Klik_PaketBanana_Success() {
    Klik_UnderPerformanceMessage_Close();
    onePackMax = Settingan::getOnePackMax();
    for (const WalletItem& item : kWalletItems) items[item].left += item.inPack;
    // Must come after the stock has grown: AllowItem would otherwise go on refusing items that the
    // pack has just brought.
    UpdateControlStatusAvailability();
    modalUpdateChange = true;
    // Counts this pack before comparing: with a maximum of 5, the fourth leaves 4 < 5 and another
    // offer, the fifth leaves none.
    isOnePackMatchAvailable_v2 = ++onePackCounter < onePackMax;
    // Hidden even if another pack may follow; the next message about an empty item decides anew
    // whether to show it.
    paketBananaInfo->setActive(false);
    SplashManager_Script::instance->Show(
        "Congratulations!, You've got one pack of game controls reload.", kPackToast_s);
}

// ---- semi-automatic running -----------------------------------------------------------------------------------------

void InGameState_Script::Klik_Control_Autonomous_Activate() {
    // Once unlocked, the same button just flips the mode and opens no offer.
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

// Lamp and label follow the user's wish, the video sign follows the unlocking, so an unlocked mode
// that is switched off shows MANUAL without the sign.
void InGameState_Script::Klik_Control_Assist_UI_Update() {
    popupControlAutonomousAktif->setActive(ControlAutonomouslyState);
    popupControlAutonomousLabel->text(ControlAutonomouslyState ? ":: SEMI AUTO" : ":: MANUAL");
    semiAutoVideoSign->setActive(!ControlAutonomouslyActivated);
}

void InGameState_Script::OfferSemiAutoOnce() {
    if (!ControlAutonomousOffer || ScorerTimeHUD::instance->minutes <= kSemiAutoOfferAfter_min) return;
    // Tested first because Klik_Control_Autonomous_Activate would flip an unlocked mode instead of
    // asking. Minute 5 itself is still too early for the offer.
    if (ControlAutonomouslyActivated) ControlAutonomousOffer = false;
    else if (!ControlAutonomouslyState) {
        ControlAutonomousOffer = false;
        Klik_Control_Autonomous_Activate();
    }
}
