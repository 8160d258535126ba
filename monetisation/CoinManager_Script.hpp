#pragma once
#include "engine/core.hpp"

class GlobalClass;
class Text;

/// The coin shop: sells the six match items for coins, and keeps every text that shows the wallet current.
class CoinManager_Script : public Component {
public:
    static inline Instance<CoinManager_Script> instance;
    /// Coins for five units. POWER is stamina, SHOOT the instant kick.
    static inline int HARGA_POWER = 750, HARGA_STYLE = 750, HARGA_SPRINT = 750, HARGA_ASSIST = 750, HARGA_SHOOT = 1000,
                      HARGA_BANANA = 1500;

    void Klik_Open();         ///< as a whole page
    void Klik_Open_Small();   ///< as a window
    void Klik_Open_ForSeconds(float f);
    void Klik_Close();

    /// Five units when the wallet holds more than their price, else one for a fifth of it.
    void Klik_TukarPotion(), Klik_TukarStyle(), Klik_TukarSprint(), Klik_TukarAssist(), Klik_TukarShoot(),
        Klik_TukarBanana();
    void Klik_AddCoin();   ///< the ways to earn some
    void Klik_Test_AddCoin();
    void StartProgress();
    void StopProgress();   ///< a moment later

    void UpdateHargaFromServer();   ///< takes the six prices from the settings
    void UpdateUI();
    void UpdateUINow();   ///< coins and items are shown anew in the next frame

    void onStart() override { start(ShowWalletWhenLoaded()); }
    void onUpdate() override;

    // ---- of the scene; any text may be missing
    Ref<Object> popupCoinUtama, popupCoinUtama_ContentBig, popupCoinUtama_ContentSmall;
    Ref<Object> coinProgress;   ///< covers the shop after a purchase
    Ref<Text> coinProgressLabel;
    Ref<Object> HelperAddStamina;   ///< tells what to do with new stamina
    Ref<Text> coinUtamaText, coinUtamaSmallText, coinHeaderText, coinHomeText;
    Ref<Text> staminaUtamaText, staminaHeaderText, staminaHomeText;
    Ref<Text> sprintOnMenuTxt, styleOnMenuTxt, assistOnMenuTxt, instantKickOnMenuTxt, bananaKickOnMenuTxt;
    Ref<Text> sprintOnPopupTxt, styleOnPopupTxt, assistOnPopupTxt, instantKickOnPopupTxt, bananaKickOnPopupTxt;
    Ref<Text> txtHargaPotion, txtHargaStyle, txtHargaAssist, txtHargaKick, txtHargaBanana, txtHargaSprint;
    Ref<Text> txtHargaPotionNew, txtHargaStyleNew, txtHargaAssistNew, txtHargaKickNew, txtHargaBananaNew,
        txtHargaSprintNew;   ///< the same in the window
    int coin_test_add = 0;

private:
    void Open(Object& content);
    int Exchange(int price, void (GlobalClass::*add)(int));   // returns the units bought
    Routine ShowWalletWhenLoaded();
    Routine HideProgressLater();

    float timeToCheck = 0;                         // s since the texts were written
    int totalCoinPrev = 0, totalStaminaPrev = 0;   // what they show
    bool isOpenForSeconds = false;
    float isOpenForSecondsDuration = 0;   // s left
    Run hidingProgress;
};
