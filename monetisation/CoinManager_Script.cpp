#include "monetisation/CoinManager_Script.hpp"

#include "app/AudioManager_Script.hpp"
#include "backend/client/FirebaseManagement.hpp"
#include "config/Settingan.hpp"
#include "content/ClassTeam.hpp"
#include "core/GlobalClass.hpp"
#include "core/SplashManager_Script.hpp"
#include "core/Utiliti.hpp"
#include "engine/ui/ui.hpp"
#include "engine/ui/widgets.hpp"
#include "monetisation/RewardManager_Script.hpp"

constexpr int kUnitsInPack = 5;
constexpr float kWalletRefresh_s = 60, kPurchaseCover_s = 2.5f;

// clang-format off
static auto shopExposed = Exposed<CoinManager_Script>("CoinManager_Script")
    .FIELD(popupCoinUtama).FIELD(popupCoinUtama_ContentBig).FIELD(popupCoinUtama_ContentSmall)
    .FIELD(coinProgress).FIELD(coinProgressLabel).FIELD(HelperAddStamina).FIELD(coin_test_add)
    .FIELD(coinUtamaText).FIELD(coinUtamaSmallText).FIELD(coinHeaderText).FIELD(coinHomeText)
    .FIELD(staminaUtamaText).FIELD(staminaHeaderText).FIELD(staminaHomeText)
    .FIELD(sprintOnMenuTxt).FIELD(styleOnMenuTxt).FIELD(assistOnMenuTxt)
    .FIELD(instantKickOnMenuTxt).FIELD(bananaKickOnMenuTxt)
    .FIELD(sprintOnPopupTxt).FIELD(styleOnPopupTxt).FIELD(assistOnPopupTxt)
    .FIELD(instantKickOnPopupTxt).FIELD(bananaKickOnPopupTxt)
    .FIELD(txtHargaPotion).FIELD(txtHargaStyle).FIELD(txtHargaAssist)
    .FIELD(txtHargaKick).FIELD(txtHargaBanana).FIELD(txtHargaSprint)
    .FIELD(txtHargaPotionNew).FIELD(txtHargaStyleNew).FIELD(txtHargaAssistNew)
    .FIELD(txtHargaKickNew).FIELD(txtHargaBananaNew).FIELD(txtHargaSprintNew)
    .HANDLER(Klik_Open).HANDLER(Klik_Open_Small).HANDLER(Klik_Close).HANDLER(Klik_AddCoin)
    .HANDLER(Klik_TukarPotion).HANDLER(Klik_TukarStyle).HANDLER(Klik_TukarSprint).HANDLER(Klik_TukarAssist)
    .HANDLER(Klik_TukarShoot).HANDLER(Klik_TukarBanana).HANDLER(Klik_Test_AddCoin);
// clang-format on

// ---- opening and closing --------------------------------------------------------------------------------------------

void CoinManager_Script::Klik_Open() { Open(*popupCoinUtama_ContentBig); }
void CoinManager_Script::Klik_Open_Small() { Open(*popupCoinUtama_ContentSmall); }

void CoinManager_Script::Open(Object& content) {
    UpdateUI();
    for (const auto& one : {popupCoinUtama_ContentBig, popupCoinUtama_ContentSmall})
        one->setActive(one.get() == &content);
    popupCoinUtama->setActive(true);
    AudioManager_Script::instance->PlayAudioKlik();
}

void CoinManager_Script::Klik_Open_ForSeconds(float f) {
    Klik_Open();
    isOpenForSeconds = true;
    isOpenForSecondsDuration = f;
}

void CoinManager_Script::Klik_Close() {
    for (const auto& part : {popupCoinUtama, popupCoinUtama_ContentBig, popupCoinUtama_ContentSmall, HelperAddStamina})
        part->setActive(false);
    AudioManager_Script::instance->PlayAudioKlik();
}

// ---- buying ---------------------------------------------------------------------------------------------------------

void CoinManager_Script::Klik_TukarPotion() {
    if (Exchange(HARGA_POWER, &GlobalClass::AddStamina) == kUnitsInPack) HelperAddStamina->setActive(true);
}
void CoinManager_Script::Klik_TukarStyle() { Exchange(HARGA_STYLE, &GlobalClass::AddStyle); }
void CoinManager_Script::Klik_TukarSprint() { Exchange(HARGA_SPRINT, &GlobalClass::AddSprint); }
void CoinManager_Script::Klik_TukarAssist() { Exchange(HARGA_ASSIST, &GlobalClass::AddAssist); }
void CoinManager_Script::Klik_TukarShoot() { Exchange(HARGA_SHOOT, &GlobalClass::AddShoot); }
void CoinManager_Script::Klik_TukarBanana() { Exchange(HARGA_BANANA, &GlobalClass::AddBanana); }

int CoinManager_Script::Exchange(int price, void (GlobalClass::*add)(int)) {
    const int balance = GlobalClass::TOTAL_COIN, priceOfOne = price / kUnitsInPack;
    const int units = price < balance ? kUnitsInPack : priceOfOne < balance ? 1 : 0;
    if (units > 0) {
        StartProgress();
        store().SubCoin(units == 1 ? priceOfOne : price);
        (store().*add)(units);   // asks for the save that holds both
    } else {
        toast("COIN_NOT_ENOUGH");
    }
    AudioManager_Script::instance->PlayAudioKlik();
    StopProgress();
    return units;
}

void CoinManager_Script::StartProgress() {
    coinProgressLabel->translate("PLEASE_WAIT");
    coinProgress->setActive(true);
}

void CoinManager_Script::StopProgress() { hidingProgress.restart(HideProgressLater()); }

Routine CoinManager_Script::HideProgressLater() {
    co_await RealSeconds(kPurchaseCover_s);
    coinProgress->setActive(false);
}

void CoinManager_Script::Klik_AddCoin() {
    RewardManager_Script::instance->Klik_Open();
    AudioManager_Script::instance->PlayAudioOpenPage_Asynced();
}

void CoinManager_Script::Klik_Test_AddCoin() { store().AddCoin(coin_test_add); }

// ---- prices and wallet ----------------------------------------------------------------------------------------------

void CoinManager_Script::UpdateHargaFromServer() {
    HARGA_SHOOT = Settingan::getHargaShoot();
    HARGA_BANANA = Settingan::getHargaBanana();
    HARGA_ASSIST = Settingan::getHargaAssist();
    HARGA_POWER = Settingan::getHargaPower();
    HARGA_SPRINT = Settingan::getHargaSprint();
    HARGA_STYLE = Settingan::getHargaStyle();
    UpdateUINow();   // an open shop must not ask another price than it shows
}

static void WriteOnAll(std::initializer_list<Ref<Text>> labels, std::string_view words) {
    for (const auto& label : labels)
        if (label) label->text(words);
}

void CoinManager_Script::UpdateUI() {
    WriteOnAll({coinUtamaText, coinUtamaSmallText, coinHeaderText, coinHomeText},
               Utiliti::ToThousandDelimited(GlobalClass::TOTAL_COIN));
    WriteOnAll({staminaUtamaText, staminaHeaderText, staminaHomeText}, text(GlobalClass::TOTAL_STAMINA));

    WriteOnAll({txtHargaPotion, txtHargaPotionNew}, Ui::translated("UI_PRICE_STAMINA", {text(HARGA_POWER)}));
    WriteOnAll({txtHargaStyle, txtHargaStyleNew}, Ui::translated("UI_PRICE_STYLE", {text(HARGA_STYLE)}));
    WriteOnAll({txtHargaAssist, txtHargaAssistNew}, Ui::translated("UI_PRICE_ASSIST", {text(HARGA_ASSIST)}));
    WriteOnAll({txtHargaKick, txtHargaKickNew}, Ui::translated("UI_PRICE_INSTANT", {text(HARGA_SHOOT)}));
    WriteOnAll({txtHargaBanana, txtHargaBananaNew}, Ui::translated("UI_PRICE_BANANA", {text(HARGA_BANANA)}));
    WriteOnAll({txtHargaSprint, txtHargaSprintNew}, Ui::translated("UI_PRICE_SPRINT", {text(HARGA_SPRINT)}));

    WriteOnAll({assistOnMenuTxt, assistOnPopupTxt}, text(GlobalClass::TOTAL_ASSIST));
    WriteOnAll({instantKickOnMenuTxt, instantKickOnPopupTxt}, text(GlobalClass::TOTAL_INSTANT_KICK));
    WriteOnAll({bananaKickOnMenuTxt, bananaKickOnPopupTxt}, text(GlobalClass::TOTAL_BANANA));
    WriteOnAll({styleOnMenuTxt, styleOnPopupTxt}, text(GlobalClass::TOTAL_STYLE));
    WriteOnAll({sprintOnMenuTxt, sprintOnPopupTxt}, text(GlobalClass::TOTAL_SPRINT));
}

void CoinManager_Script::UpdateUINow() { timeToCheck = 100; }

Routine CoinManager_Script::ShowWalletWhenLoaded() {
    co_await RealSeconds(0.5f);
    co_await Until([] { return FirebaseManagement::IsReady() && ClassTeam::isInitTimDone; });
    UpdateUI();
}

/// On real time: the shop also opens over a match that stands still.
void CoinManager_Script::onUpdate() {
    timeToCheck += Clock::realDelta;
    if (timeToCheck > kWalletRefresh_s || GlobalClass::TOTAL_STAMINA != totalStaminaPrev ||
        GlobalClass::TOTAL_COIN != totalCoinPrev) {
        timeToCheck = 0;
        UpdateUI();
        totalStaminaPrev = GlobalClass::TOTAL_STAMINA;
        totalCoinPrev = GlobalClass::TOTAL_COIN;
    }
    if (isOpenForSeconds && (isOpenForSecondsDuration -= Clock::realDelta) <= 0) {
        isOpenForSeconds = false;
        Klik_Close();
    }
}
