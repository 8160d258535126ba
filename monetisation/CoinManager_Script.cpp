/*
 * Runs the coin shop and keeps the wallet's texts current. Buy works out from balance and price
 * whether five units, one or none change hands, and books the result in the store. The texts
 * follow by themselves: onUpdate compares the coin and stamina totals with those last shown and
 * calls UpdateUI when they differ, when UpdateUINow asks for it, or after a minute. ListItems
 * comes first, as it builds the item lists and finds texts that UpdateUI fills. The timers use
 * real time, so they also run while a match stands still.
 */
#include "monetisation/CoinManager_Script.hpp"

#include "app/AudioManager_Script.hpp"
#include "backend/client/FirebaseManagement.hpp"
#include "config/Settingan.hpp"
#include "content/ClassTeam.hpp"
#include "core/GlobalClass.hpp"
#include "core/SplashManager_Script.hpp"
#include "core/Utiliti.hpp"
#include "cosmetics/Showroom.hpp"
#include "engine/ui/ui.hpp"
#include "engine/ui/widgets.hpp"
#include "monetisation/RewardManager_Script.hpp"

// Prices are for a pack of this size; a single unit costs the price divided by it, rounded down.
constexpr int kUnitsInPack = 5;
constexpr float kWalletRefresh_s = 60, kPurchaseNote_s = 2.5f, kDoubleClick_s = 0.3f;

// clang-format off
static auto shopExposed = Exposed<CoinManager_Script>("CoinManager_Script")
    .FIELD(popupCoinUtama).FIELD(popupCoinUtama_ContentBig).FIELD(popupCoinUtama_ContentSmall)
    .FIELD(coinProgress).FIELD(coinProgressLabel).FIELD(HelperAddStamina).FIELD(coin_test_add)
    .FIELD(coinUtamaText).FIELD(coinUtamaSmallText).FIELD(coinHeaderText).FIELD(coinHomeText)
    .FIELD(staminaHomeText).FIELD(windowList).FIELD(menuList)
    .HANDLER(Klik_Open).HANDLER(Klik_Open_Small).HANDLER(Klik_Close).HANDLER(Klik_AddCoin)
    .HANDLER(Klik_Tukar).HANDLER(Klik_TukarPotion).HANDLER(Klik_TukarStyle).HANDLER(Klik_TukarSprint)
    .HANDLER(Klik_TukarAssist).HANDLER(Klik_TukarShoot).HANDLER(Klik_TukarBanana).HANDLER(Klik_Test_AddCoin);

// The given names of the items' texts.
constexpr struct {
    // Each name leads to one member of ItemTexts for this item, so a scene can bind that text
    // directly.
    const WalletItem& item;
    const char *countOnMenu, *countOnPopup, *price, *priceNew;
} kTextNames[] = {
    {"stamina"_item, "staminaHeaderText",    "staminaUtamaText",      "txtHargaPotion", "txtHargaPotionNew"},
    {"sprint"_item,  "sprintOnMenuTxt",      "sprintOnPopupTxt",      "txtHargaSprint", "txtHargaSprintNew"},
    {"style"_item,   "styleOnMenuTxt",       "styleOnPopupTxt",       "txtHargaStyle",  "txtHargaStyleNew"},
    {"assist"_item,  "assistOnMenuTxt",      "assistOnPopupTxt",      "txtHargaAssist", "txtHargaAssistNew"},
    {"instant"_item, "instantKickOnMenuTxt", "instantKickOnPopupTxt", "txtHargaKick",   "txtHargaKickNew"},
    {"curl"_item,    "bananaKickOnMenuTxt",  "bananaKickOnPopupTxt",  "txtHargaBanana", "txtHargaBananaNew"},
};
// clang-format on
static auto textsExposed = [] {
    using Texts = CoinManager_Script::ItemTexts;
    // Starts from a copy of the fields above. shopExposed is defined earlier in this file, so it
    // is initialized before this runs.
    auto exposed = shopExposed;
    for (const auto& row : kTextNames) {
        const auto expose = [&](const char* name, auto which) {
            // Resolves the text when called, for the shop it is given. The reference to row stays
            // valid after the loop because kTextNames is static.
            const auto find = [&row, which](auto& shop) -> auto& { return shop.itemTexts[row.item].*which; };
            exposed.field(name, find).optional();   // where a scene names none, ListItems does
        };
        expose(row.countOnMenu, &Texts::countOnMenu);
        expose(row.countOnPopup, &Texts::countOnPopup);
        expose(row.price, &Texts::price);
        expose(row.priceNew, &Texts::priceNew);
    }
    return exposed;
}();

// ---- opening and closing --------------------------------------------------------------------------------------------

void CoinManager_Script::Klik_Open() {
    Showroom::instance->WritePrices();
    Open(*popupCoinUtama_ContentBig);
}
void CoinManager_Script::Klik_Open_Small() { Open(*popupCoinUtama_ContentSmall); }

void CoinManager_Script::Open(Object& content) {
    // Also keeps a countdown left by Klik_Open_ForSeconds from closing this opening.
    isOpenForSeconds = false;   // an earlier opening's: this one lasts until it is closed
    UpdateUI();
    // Exactly one of the two contents is on at a time, since both share the popup around them.
    for (const auto& one : {popupCoinUtama_ContentBig, popupCoinUtama_ContentSmall})
        one->setActive(one.get() == &content);
    popupCoinUtama->setActive(true);
    AudioManager_Script::instance->PlayAudioKlik();
}

void CoinManager_Script::Klik_Open_ForSeconds(float f) {
    Klik_Open();
    // Set after Klik_Open, because Open clears it.
    isOpenForSeconds = true;
    isOpenForSecondsDuration = f;
}

void CoinManager_Script::Klik_Close() {
    // Hides the contents and the stamina hint too, so that the next opening starts without them.
    for (const auto& part : {popupCoinUtama, popupCoinUtama_ContentBig, popupCoinUtama_ContentSmall, HelperAddStamina})
        part->setActive(false);
    AudioManager_Script::instance->PlayAudioKlik();
}

// ---- buying ---------------------------------------------------------------------------------------------------------

void CoinManager_Script::Klik_Tukar(const std::string& name) {
    for (const WalletItem& item : kWalletItems)
        if (item.price && item.name == name) return Buy(item);
    check(false, "the shop sells no ", name);
}

void CoinManager_Script::Buy(const WalletItem& item) {
    isOpenForSeconds = false;   // it is in use
    if (!item.price) return;    // nobody pays for what is free
    // Drops a second click on the same item within 0.3 s; another item goes through at once.
    // Refused clicks do not move boughtAt_s, so they do not prolong the lock. Items are told apart
    // by address.
    if (lastBought == &item && Clock::real - boughtAt_s < kDoubleClick_s) return;
    lastBought = &item, boughtAt_s = Clock::real;
    const int balance = GlobalClass::TOTAL_COIN, price = prices[item], priceOfOne = price / kUnitsInPack;
    // Both comparisons are strict, so a purchase leaves at least one coin. At a price of 500, a
    // balance of 501 buys five units for 500, a balance of 500 buys one for 100, and a balance of
    // 100 buys nothing.
    const int units = price < balance ? kUnitsInPack : priceOfOne < balance ? 1 : 0;
    if (units > 0) {
        StartProgress();
        store().SubCoin(units == 1 ? priceOfOne : price);
        store().Gain(item, units);   // asks for the save that holds both
    } else {
        coinProgress->setActive(false);   // it tells of the purchase before
        toast("COIN_NOT_ENOUGH");
    }
    AudioManager_Script::instance->PlayAudioKlik();
    StopProgress();
    // Shown for a full pack of stamina, not for a single unit; Klik_Close takes it away again.
    if (&item == &"stamina"_item && units == kUnitsInPack) HelperAddStamina->setActive(true);
}

void CoinManager_Script::StartProgress() {
    coinProgressLabel->translate("BELI_SUKSES");   // there is nothing to wait for
    coinProgress->setActive(true);
}

// Restarting drops the earlier countdown, so the note stays 2.5 s after the latest purchase:
// bought at 0 s and 2 s, it goes at 4.5 s.
void CoinManager_Script::StopProgress() { hidingProgress.restart(HideProgressLater()); }

Routine CoinManager_Script::HideProgressLater() {
    co_await RealSeconds(kPurchaseNote_s);
    coinProgress->setActive(false);
}

void CoinManager_Script::Klik_AddCoin() {
    isOpenForSeconds = false;
    RewardManager_Script::instance->Klik_Open();
    AudioManager_Script::instance->PlayAudioOpenPage_Asynced();
}

void CoinManager_Script::Klik_Test_AddCoin() { store().AddCoin(coin_test_add); }

// ---- prices and wallet ----------------------------------------------------------------------------------------------

void CoinManager_Script::UpdateHargaFromServer() {
    // The HARGA_ names are references into prices, so they change along with it.
    for (const WalletItem& item : kWalletItems) prices[item] = Settingan::PriceOf(item);
    UpdateUINow();   // an open shop must not ask another price than it shows
}

static void WriteOnAll(std::initializer_list<Ref<Text>> labels, std::string_view words) {
    // Scenes may leave out any of these texts, and a missing one is passed over.
    for (const auto& label : labels)
        if (label) label->text(words);
}

void CoinManager_Script::UpdateUI() {
    WriteOnAll({coinUtamaText, coinUtamaSmallText, coinHeaderText, coinHomeText},
               Utiliti::ToThousandDelimited(GlobalClass::TOTAL_COIN));
    if (staminaHomeText) staminaHomeText->text(text(GlobalClass::TOTAL_STAMINA));
    for (const WalletItem& item : kWalletItems) {
        // Items without a price have no place in the shop, and ListItems prepares no texts for
        // them.
        if (!item.price) continue;
        const ItemTexts& texts = itemTexts[item];
        WriteOnAll({texts.countOnMenu, texts.countOnPopup}, text(Wallet::totals[item]));
        WriteOnAll({texts.price, texts.priceNew},
                   Ui::translated(item.priceText, {Utiliti::ToThousandDelimited(prices[item])}));
    }
}

// Any value above kWalletRefresh_s makes the next onUpdate write the texts. Several calls before
// it cost one rewrite.
void CoinManager_Script::UpdateUINow() { timeToCheck = 100; }

void CoinManager_Script::onStart() {
    // Has to precede the routine, whose UpdateUI writes into the texts found here.
    ListItems();
    start(ShowWalletWhenLoaded());
}

/// The page has its own button for each item; the lists get theirs here.
void CoinManager_Script::ListItems() {
    // Fills a place that is still empty, so a text bound by the scene through kTextNames takes
    // precedence.
    const auto show = [](Ref<Text>& place, const Ref<Text>& found) {
        if (!place) place = found;
    };
    for (const WalletItem& item : kWalletItems) {
        if (!item.price) continue;
        const std::string drawing = text("item-", item.name);
        ItemTexts& texts = itemTexts[item];
        show(texts.countOnPopup, popupCoinUtama_ContentBig->find<Text>(text(item.name, "/stock")));
        show(texts.price, popupCoinUtama_ContentBig->find<Text>(text(item.name, "/price")));

        const auto row = windowList->add(find<Button>("coin-shop/templates/ware-row"), item.name);
        row->find<Image>("picture")->art(drawing);
        // The name is what Klik_Tukar looks an item up by.
        row->value(item.name);
        show(texts.priceNew, row->find<Text>("price"));

        // Items not used in a match get a row in the shop but no kit in the match's menu.
        if (!item.inMatch) continue;
        const auto kit = menuList->add(find<Widget>("squad/templates/kit"), item.name);
        kit->find<Image>("picture")->art(drawing);
        show(texts.countOnMenu, kit->find<Text>("count"));
    }
}

Routine CoinManager_Script::ShowWalletWhenLoaded() {
    co_await RealSeconds(0.5f);
    // Before this the wallet's totals may not be loaded, so the texts are written once more when
    // both are ready.
    co_await Until([] { return FirebaseManagement::IsReady() && ClassTeam::isInitTimDone; });
    UpdateUI();
}

/// On real time: the shop also opens over a match that stands still.
void CoinManager_Script::onUpdate() {
    timeToCheck += Clock::realDelta;
    // Stamina and coins are the totals compared. A change to another item alone shows after
    // UpdateUINow or when the minute is up.
    if (timeToCheck > kWalletRefresh_s || GlobalClass::TOTAL_STAMINA != totalStaminaPrev ||
        GlobalClass::TOTAL_COIN != totalCoinPrev) {
        timeToCheck = 0;
        UpdateUI();
        totalStaminaPrev = GlobalClass::TOTAL_STAMINA;
        totalCoinPrev = GlobalClass::TOTAL_COIN;
    }
    // The countdown runs down inside the condition, and the first test keeps it still while no
    // timed opening is active.
    if (isOpenForSeconds && (isOpenForSecondsDuration -= Clock::realDelta) <= 0) {
        // Klik_Close leaves this flag alone; if it stayed set, the shop would be closed, with its
        // click sound, in every later frame.
        isOpenForSeconds = false;
        Klik_Close();
    }
}
