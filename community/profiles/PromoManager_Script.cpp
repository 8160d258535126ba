/*
 * Shows promotions in a popup on the way from a match to the menus. The reading and its timing
 * belong to PromotedList, which asks Node where to read, hands the records to Keep and later calls
 * LoadUI to build the cards. The popup opens only if cards exist by then; otherwise the player
 * goes straight on to the menus.
 */
#include "community/profiles/PromoManager_Script.hpp"

#include "app/AppManager_Script.hpp"
#include "backend/client/FirebaseManagement.hpp"
#include "core/GlobalClass.hpp"
#include "core/LogManager_Script.hpp"
#include "core/Utiliti.hpp"
#include "engine/ui/widgets.hpp"
#include "monetisation/AdsManager_Script.hpp"

static auto promotionsExposed =
    Exposed<PromoManager_Script>("PromoManager_Script")
        .FIELD(popupPromo)
        .FIELD(parentPromo)
        .FIELD(cardTemplate)
        .HANDLER(Klik_Close);
static auto promotionExposed =
    Exposed<PromoItem_Script>("PromoItem_Script")
        .FIELD(profileImage)
        .FIELD(deskripsiWrapper)
        .FIELD(deskripsiTxt)
        .HANDLER(Klik);

void PromoManager_Script::Klik_Open() {
    AdsManager_Script::instance->ShowInterstitial(1);
    // Counts the cards that were built, not the records read. With none, closing still loads the
    // menus, so the player is not left without a screen.
    if (IsAvailable()) popupPromo->setActive(true);
    else Klik_Close();
}

void PromoManager_Script::Klik_Close() {
    if (popupPromo) popupPromo->setActive(false);
    AppManager_Script::instance->LoadAppMenu(true);
    AppManager_Script::instance->ShowNextMatch();
}

Path PromoManager_Script::Node() const {
    return Path(FirebaseManagement::instance->TABLE_SOCCER_PROMO, GlobalClass::APP_ID);
}

void PromoManager_Script::Keep(const std::vector<Value>& records) {
    // Each Value is converted by PromotedRecord's constructor, and the new list replaces the old
    // one as a whole.
    listPromo = std::vector<PromoItem>(records.begin(), records.end());
}

void PromoManager_Script::LoadUI() {
    parentPromo->clear();
    listPromoUI.clear();
    for (const PromoItem& promo : listPromo) {
        if (promo.enabled != 1) continue;
        // Names count built cards, not records: enabled values of 1, 0, 1 give card-0 and card-1.
        const auto card = parentPromo->add(cardTemplate, text("card-", listPromoUI.size()));
        // The card needs its record before ApplyUI, which reads the words from it.
        card->promo = promo;
        card->ApplyUI();
        listPromoUI.push_back(card);
    }
}

void PromoManager_Script::NoteEmptyRecord() const {
    LogWrite("Data Promo item is Kosong. Silakan cek kembali semua data dan setting2-an");
}

void PromoManager_Script::LogWrite(std::string_view message) {
    LogManager_Script::WriteIf(&LogManager_Script::isWriteLogPromoManager, "PromoManager", message);
}

// ---- a card ---------------------------------------------------------------------------------------------------------

void PromoItem_Script::ApplyUI() {
    // Words shorter than 4 count as none and their wrapper is hidden.
    deskripsiWrapper->setActive(Utiliti::length(promo.deskripsi) >= 4);
    deskripsiTxt->text(promo.deskripsi);
    // The picture is only requested here; the card's next onUpdate starts loading it.
    isLoadImage = true;
}

void PromoItem_Script::LogWrite(std::string_view message) const {
    LogManager_Script::WriteIf(&LogManager_Script::isWriteLogPromoItem, "PromoItem", message);
}
