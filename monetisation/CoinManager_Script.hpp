#pragma once
#include "core/WalletItems.hpp"
#include "engine/core.hpp"

class Text;
class Widget;

/// The coin shop: sells the wallet's items for coins, and keeps every text that shows the wallet current.
class CoinManager_Script : public Component {
public:
    static inline Instance<CoinManager_Script> instance;
    static inline PerItem<int> prices{&WalletItem::price};   ///< coins for five units
    static inline int &HARGA_POWER = prices["stamina"_item], &HARGA_STYLE = prices["style"_item],
                      &HARGA_SPRINT = prices["sprint"_item], &HARGA_ASSIST = prices["assist"_item],
                      &HARGA_SHOOT = prices["instant"_item], &HARGA_BANANA = prices["curl"_item];

    void Klik_Open();         ///< as a whole page
    void Klik_Open_Small();   ///< as a window
    void Klik_Open_ForSeconds(float f);
    void Klik_Close();

    /// Five units when the wallet holds more than their price, else one for a fifth of it.
    void Buy(const WalletItem& item);
    void Klik_Tukar(const std::string& name);   ///< the item of that name
    void Klik_TukarPotion() { Buy("stamina"_item); }
    void Klik_TukarStyle() { Buy("style"_item); }
    void Klik_TukarSprint() { Buy("sprint"_item); }
    void Klik_TukarAssist() { Buy("assist"_item); }
    void Klik_TukarShoot() { Buy("instant"_item); }
    void Klik_TukarBanana() { Buy("curl"_item); }
    void Klik_AddCoin();   ///< the ways to earn some
    void Klik_Test_AddCoin();
    void StartProgress();
    void StopProgress();   ///< a moment later

    void UpdateHargaFromServer();   ///< takes the prices from the settings
    void UpdateUI();
    void UpdateUINow();   ///< coins and items are shown anew in the next frame

    void onStart() override;
    void onUpdate() override;

    // ---- of the scene; any text may be missing
    Ref<Object> popupCoinUtama, popupCoinUtama_ContentBig, popupCoinUtama_ContentSmall;
    Ref<Object> coinProgress;   ///< stands over the shop after a purchase
    Ref<Text> coinProgressLabel;
    Ref<Object> HelperAddStamina;   ///< tells what to do with new stamina
    Ref<Text> coinUtamaText, coinUtamaSmallText, coinHeaderText, coinHomeText;
    Ref<Text> staminaHomeText;
    Ref<Widget> windowList, menuList;   ///< of the items, in the window and in a match's menu: the shop fills them
    int coin_test_add = 0;

    struct ItemTexts {
        Ref<Text> countOnMenu, countOnPopup;
        Ref<Text> price, priceNew;   ///< on the page, in the window
    };
    PerItem<ItemTexts> itemTexts;

private:
    void Open(Object& content);
    void ListItems();
    Routine ShowWalletWhenLoaded();
    Routine HideProgressLater();

    float timeToCheck = 0;                         // s since the texts were written
    int totalCoinPrev = 0, totalStaminaPrev = 0;   // what they show
    bool isOpenForSeconds = false;
    float isOpenForSecondsDuration = 0;   // s left
    const WalletItem* lastBought = nullptr;
    double boughtAt_s = 0;
    Run hidingProgress;
};
