#pragma once
#include "cosmetics/OptionalSimple_Script.hpp"

/// Asks whether a locked option is to be bought, and takes the coins.
class Beli_Script : public Component {
public:
    static inline Instance<Beli_Script> instance;

    void Open(OptionalSimple_Script::Sumber source, int index, Ref<OptionalSimple_Script> row);
    void Klik_ConfirmYes();
    void Klik_ConfirmNo();

    void onUpdate() override;

    // ---- of the scene
    Ref<Object> popupBeli;
    Ref<Widget> hargaText, coinText;   ///< the price; the wallet
    Ref<Widget> optionName, optionIcon;

    // ---- the option in hand
    OptionalSimple_Script::Sumber sumber = OptionalSimple_Script::DANCE_MANAGER;
    int index = 0;
    Ref<OptionalSimple_Script> item;

private:
    void ShowWallet();
    void Close();
    int coinsShown = 0;
};
