/*
 * Runs the purchase popup of the option rows. Open fills it from the row and keeps source, index
 * and row for the answer. Klik_ConfirmYes subtracts the price, records the purchase with the row's
 * family and closes, while a lack of coins leaves the question open and brings up the coin popup.
 */
#include "cosmetics/Beli_Script.hpp"

#include "core/GlobalClass.hpp"
#include "core/SplashManager_Script.hpp"
#include "core/Utiliti.hpp"
#include "cosmetics/OptionFamily.hpp"
#include "cosmetics/Showroom.hpp"
#include "engine/ui/widget.hpp"
#include "monetisation/CoinManager_Script.hpp"

static auto purchaseExposed =
    Exposed<Beli_Script>("Beli_Script")
        .FIELD(popupBeli)
        .FIELD(hargaText)
        .FIELD(coinText)
        .FIELD(optionName)
        .FIELD(optionIcon)
        .HANDLER(Klik_ConfirmYes)
        .HANDLER(Klik_ConfirmNo);

void Beli_Script::Open(OptionalSimple_Script::Sumber source, int rowIndex, Ref<OptionalSimple_Script> row) {
    sumber = source, index = rowIndex, item = row;
    hargaText->text(Utiliti::ToThousandDelimited(item->harga));
    ShowWallet();
    optionName->text(item->label->text());
    if (const OptionFamily* family = OptionalSimple_Script::FamilyOf(sumber)) optionIcon->picture(family->Icon(index));
    const auto* showroom = Showroom::instance.get();
    if (!showroom || !showroom->IsOpen())
        CoinManager_Script::instance->Klik_Open();   // first: what opens later lies on top
    popupBeli->setActive(true);
}

void Beli_Script::Klik_ConfirmYes() {
    if (!item || !item->lockedByPremium) return Close();   // nothing is paid for twice
    // A wallet equal to the price is enough: 9000 coins buy a row of 9000 and leave 0.
    if (GlobalClass::TOTAL_COIN < item->harga) {
        toast("COIN_NOT_ENOUGH", 3);
        return CoinManager_Script::instance->Klik_Open();
    }
    store().SubCoin(item->harga);
    if (OptionFamily* family = OptionalSimple_Script::FamilyOf(sumber)) family->SavePembelian(index);
    toast("SUCCESS", 2);
    store().SetAllowedToUpdate();
    Close();
}

void Beli_Script::Klik_ConfirmNo() { Close(); }

void Beli_Script::Close() {
    popupBeli->setActive(false);
    // The coin popup goes too, since Open or a failed purchase may have opened it.
    CoinManager_Script::instance->Klik_Close();
}

/// Coins can be earned while the question stands.
void Beli_Script::onUpdate() {
    if (popupBeli->active() && coinsShown != GlobalClass::TOTAL_COIN) ShowWallet();
}

// The amount is noted as it is drawn, so onUpdate redraws only after the wallet has changed.
void Beli_Script::ShowWallet() { coinText->text(Utiliti::ToThousandDelimited(coinsShown = GlobalClass::TOTAL_COIN)); }
