// The screen on which the player chooses, unlocks, previews and applies a stadium.
#include "app/AudioManager_Script.hpp"
#include "competitions/MatchManager_Script.hpp"
#include "config/Settingan.hpp"
#include "config/Wordings.hpp"
#include "core/GlobalClass.hpp"
#include "core/SplashManager_Script.hpp"
#include "core/Utiliti.hpp"
#include "cosmetics/OptionalSimple_Script.hpp"
#include "cosmetics/StadiumManager_Script.hpp"
#include "engine/render/bloom.hpp"
#include "engine/render/lens.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/presentation/CameraManager_Script.hpp"
#include "monetisation/BonusManager_Script.hpp"
#include "monetisation/CoinManager_Script.hpp"
#include "monetisation/RewardManager_Script.hpp"

using Stadiums = StadiumManager_Script;

// clang-format off
static auto stadiumScreenExposed = Exposed<Stadiums>("StadiumManager_Script")
    .FIELD(ENABLE_SEWA_PRICE_ON_APPLY).FIELD(popupStadiumCustom).FIELD(popupFormStadium)
    .FIELD(popupPilihanStadium).FIELD(arrStadiumOptions).FIELD(popupWarningMessage)
    .FIELD(pupupWarningMessageText).FIELD(pupupWarningMessageViaRewardsText)
    .FIELD(hargaStadiumText).FIELD(popupApplyWarning).FIELD(textHargaWarningApply)
    .FIELD(frameBayarOnApply).FIELD(textHargaApply).FIELD(windowPilihanFieldGrass)
    .FIELD(btnPreviewStop).FIELD(placeholderSelectedStadium).FIELD(placeholderSelectedStadiumText)
    .FIELD(placeholderSelectedNuansaText).FIELD(placeholderSelectedLapanganText)
    .FIELD(placeholderSelectedVisibilityText).FIELD(arrNuansaOptions)
    .FIELD(popupStadiumRomantisBloomEffect).FIELD(popupStadiumRomantisBloomEffect_Text)
    .FIELD(popupStadiumRomantisBalihoEffect).FIELD(popupStadiumRomantisBalihoEffect_Text)
    .HANDLER(Klik_Open_Pilihan_Stadium).HANDLER(Klik_Close_Pilihan_Stadium).HANDLER(Klik_Pilih_Penonton)
    .HANDLER(Klik_Pilih_Nuansa).HANDLER(Klik_Pilih_Lapangan).HANDLER(Klik_Bloom_Effect)
    .HANDLER(Klik_Baliho_Effect).HANDLER(Klik_Preview).HANDLER(Klik_Preview_Stop)
    .HANDLER(Klik_ApplyWarning_Show).HANDLER(Klik_ApplyWarning_Yes).HANDLER(Klik_ApplyWarning_No)
    .HANDLER(Klik_Cancel).HANDLER(Klik_Purchase_Stadium).HANDLER(Klik_UnlockStadium_ViaRewards);
// clang-format on

namespace {

struct StadiumCard {
    const char *name, *art;
};
// A card's position is its model number, in the order of the STADIUM_ constants: card 2 belongs to
// STADIUM_GHOSTLY. Cards are read by index without a bounds check, so a new model or a further row
// needs a card here too.
constexpr StadiumCard kStadiumCards[] = {
    {"STANDARD STADIUM", "stadium_0_standard"}, {"BIG STADIUM", "stadium_1_big"},
    {"HAUNTED STADIUM", "stadium_2_haunted"},   {"MINI STADIUM", "stadium_3_mini"},
    {"COOL STADIUM", "stadium_4_cool"},
};
// The free limits are model numbers and count inclusively: 1 leaves models 0 and 1 free, while 10
// lies above the highest model, 4, so nothing is locked there.
constexpr int kLastFreeStadium = 1, kLastFreeStadiumInIndonesia = 10, kPatternsFromDay = 2;

void ClickOfStadium() { AudioManager_Script::instance->PlayAudioKlik(); }

void AskForMoreCoins(float toast_s, float shop_s) {
    toast("COIN_NOT_ENOUGH", toast_s);
    CoinManager_Script::instance->Klik_Open_ForSeconds(shop_s);
}

}   // namespace

// ---- opening and closing

void Stadiums::Klik_Open() {
    InGameState_Script& match = *InGameState_Script::instance;
    InitNamaStadium();
    openOnStartUp = false;
    HARGA_APPLY = Settingan::getHargaApplyStadium();
    HARGA_STADIUM = Settingan::getHargaStadium();
    match.Click_GameMenu_Sementara_Close();
    const Lens& lens = *CameraManager_Script::instance->CameraMainScript;
    // The camera is noted only on the change from closed to open. A second call while the screen
    // is up could otherwise store a preview's camera as the place to go back to.
    if (!std::exchange(match.isOnStadiumCustom, true)) cameraBefore = lens.object().pose(), viewBefore_deg = lens.view;
    const std::string charge = Utiliti::ToThousandDelimited(HARGA_APPLY);
    textHargaApply->text(charge);
    textHargaWarningApply->translate("YOU_WILL_CHARGED_FOR_SURE", charge);
    ApplyStadium();
    ShowCrowdChoice();
    ShowStadiumChoice();
    ShowMoodChoice();
    ShowPatternChoice();
    popupFormStadium->setActive(true);
    popupStadiumCustom->setActive(true);
    windowPilihanFieldGrass->show(BonusManager_Script::instance->GetDayNumOfBonus() >= kPatternsFromDay);
    // Noted before the panel is closed, because CloseScreen needs it to decide whether to open the
    // panel again.
    coversTrainingPanel = match.popupTraining->active();
    if (coversTrainingPanel) match.Klik_Training_Close();
}

void Stadiums::Klik_Open_On_StartUp() {
    Klik_Open();
    // Set only after Klik_Open, which clears it. The charge frame was drawn with the flag still
    // false, hence the second ShowStadiumChoice.
    openOnStartUp = true;
    ShowStadiumChoice();   // which costs nothing this once: nobody has asked for the form
    popupFormStadium->find<Button>("close")->set("key", "Space");   // who wants to play leaves it as it is
}

// Fills rows by position, whereas the choice and the locks go by row->index. Both must agree: row
// 3 has to carry index 3, or a name would stand beside another model's lock.
void Stadiums::InitNamaStadium() {
    for (size_t i = 0; i < arrStadiumOptions.size(); ++i) {
        arrStadiumOptions[i]->label->text(kStadiumCards[i].name);
        arrStadiumOptions[i]->logo->art(kStadiumCards[i].art);
    }
}

// This screen saves the four choices in Klik_Apply, so applying the stored ones again is enough to
// undo a preview, a changed pattern or hidden boards.
void Stadiums::Klik_Cancel() {
    ApplyStadium();
    CloseScreen();
}

/// Back to where the player came from. The panel before a match clears score and clock: never in the middle of one.
void Stadiums::CloseScreen() {
    InGameState_Script& match = *InGameState_Script::instance;
    popupStadiumCustom->setActive(false);
    ClickOfStadium();
    match.isOnStadiumCustom = false;
    popupStadiumRomantisBloomEffect->hide();
    CameraManager_Script::instance->CameraMainScript->cut(cameraBefore.position, cameraBefore.turn, viewBefore_deg);
    if (openOnStartUp || coversTrainingPanel) match.Klik_Training_Open();
    if (match.state == InGameState::MENU_GAME) match.Click_GameMenu_Sementara_Open();
}

// ---- the form

void Stadiums::ShowStadiumChoice() {
    for (const auto& row : arrStadiumOptions) row->SetEnable(row->index == selectedStadium);
    placeholderSelectedStadium->art(kStadiumCards[selectedStadium].art);
    placeholderSelectedStadiumText->text(kStadiumCards[selectedStadium].name);
    frameBayarOnApply->show(IsApplyCharged());
}

void Stadiums::ShowCrowdChoice() {
    placeholderSelectedVisibilityText->text(selectedPenontonVisible ? "Visible" : "Invisible [only sound]");
}

// Marks the mood in the form only; the light on the scene changes with Klik_Preview or Klik_Apply.
// The pattern differs: ShowPatternChoice loads it at once.
void Stadiums::ShowMoodChoice() {
    Klik_Close_Pilihan_Stadium();
    for (size_t i = 0; i < arrNuansaOptions.size(); ++i) arrNuansaOptions[i]->show(int(i) == selectedNuansa);
    placeholderSelectedNuansaText->text(arrNuansaLabel[selectedNuansa]);
}

void Stadiums::ShowPatternChoice() {
    Klik_Close_Pilihan_Stadium();
    // Painted in the colours of selectedNuansa, which may be a mood that is chosen but not yet on
    // the scene.
    LoadLapangan(selectedLapangan);
}

void Stadiums::Klik_Pilih_Penonton() {
    ClickOfStadium();
    selectedPenontonVisible = !selectedPenontonVisible;
    ShowCrowdChoice();
}

void Stadiums::Klik_Pilih_Nuansa() {
    ClickOfStadium();
    // Wraps round after the last label: with three moods, 2 becomes (2 + 1) % 3 = 0.
    selectedNuansa = (selectedNuansa + 1) % int(std::size(arrNuansaLabel));
    ShowMoodChoice();
}

void Stadiums::Klik_Pilih_Lapangan() {
    ClickOfStadium();
    selectedLapangan = (selectedLapangan + 1) % int(std::size(arrLapanganLabel));
    ShowPatternChoice();
}

// ---- the list and its locks

void Stadiums::Klik_Open_Pilihan_Stadium() {
    popupApplyWarning->setActive(false);
    popupWarningMessage->setActive(false);
    if (isShowPilihanStadium) return Klik_Close_Pilihan_Stadium();
    const int lastFree = store().getCountry() == "ID" ? kLastFreeStadiumInIndonesia : kLastFreeStadium;
    for (const auto& row : arrStadiumOptions) {
        const int no = row->index;
        // One reason is enough to open a row: the free range, a reward video or a purchase.
        // Outside Indonesia, model 3 with neither video nor purchase goes to SetLockedByDays,
        // which gets the current bonus day.
        if (no <= lastFree || IsStadium_UnlockByRewards(no) || IsBought(no)) row->UnlockedByDaysOnPurchase();
        else row->SetLockedByDays(no, BonusManager_Script::instance->GetDayNumOfBonus());
        row->SetHarga(HARGA_STADIUM);
        row->SetEnable(no == selectedStadium);
    }
    isShowPilihanStadium = true;
    popupPilihanStadium->setActive(true);
}

void Stadiums::Klik_Close_Pilihan_Stadium() {
    isShowPilihanStadium = false;
    popupPilihanStadium->setActive(false);
}

// A tap on a locked model leads to the offer and leaves selectedStadium alone. One opened by a
// reward passes even when its row still reports itself locked. The model on the scene waits for
// the preview or for applying.
void Stadiums::Klik_Pilih_Stadium(int no, bool lockedByDays, int day, std::string_view label) {
    if (lockedByDays && !IsStadium_UnlockByRewards(no)) return OfferStadium(no, day, label);
    if (!lockedByDays) popupWarningMessage->setActive(false);
    ClickOfStadium();
    selectedStadium = no;
    ShowStadiumChoice();
    // The large boards belong to model 4; HideBaliho stores nothing, so the player's setting for
    // them outlasts a look at another model.
    if (no == STADIUM_COOL) ApplyBaliho();
    else HideBaliho();
}

void Stadiums::OfferStadium(int no, int day, std::string_view label) {
    // The buttons of the offer pass no model number, so purchase and reward both take it from
    // here.
    selectedStadiumForPurchase = no;
    selectedStadiumForPurchaseLabel = label;
    const std::string name = Wordings::Shown(Utiliti::toTitleCaseArr(kStadiumCards[size_t(no)].name));   // no capitals
    pupupWarningMessageText->translate("STADIUM_AVAILABLE_ON_DAY_OR_BUY", name, day);
    pupupWarningMessageViaRewardsText->translate("STADIUM_AVAILABLE_REWARDS", name);
    hargaStadiumText->text(Utiliti::ToThousandDelimited(HARGA_STADIUM));
    popupWarningMessage->setActive(true);
}

// Having exactly the price is enough: at a price of 10000, 10000 coins buy and 9999 lead to the
// shop with the offer left open. The purchase unlocks the row but does not select it; the player
// still has to tap it.
void Stadiums::Klik_Purchase_Stadium() {
    if (GlobalClass::TOTAL_COIN < HARGA_STADIUM) return AskForMoreCoins(4, 7);
    popupWarningMessage->setActive(false);
    store().SubCoin(HARGA_STADIUM);
    SavePurchaseStadium(selectedStadiumForPurchase);
    store().SetAllowedToUpdate();
    arrStadiumOptions[size_t(selectedStadiumForPurchase)]->UnlockedByDaysOnPurchase();
    SplashManager_Script::instance->Show("Success", 2);
}

void Stadiums::Klik_UnlockStadium_ViaRewards() {
    RewardManager_Script::instance->Klik_Watch_VideoAds_ForStadiumAccess();
}

void Stadiums::Klik_UnlockStadium_ViaRewards_Success() {
    mapStadiumUnlockViaRewards.insert(selectedStadiumForPurchase);
    // Klik_Open_Pilihan_Stadium is a toggle. With the flag cleared it builds the list anew, now
    // with this model open, instead of closing it.
    isShowPilihanStadium = false;
    Klik_Open_Pilihan_Stadium();
}

// ---- the preview

void Stadiums::Klik_Preview() {
    InGameState_Script& match = *InGameState_Script::instance;
    LoadStadium(selectedStadium);
    LoadPenonton(selectedPenontonVisible, selectedStadium);
    LoadNuansa(selectedNuansa);
    LoadLapangan(selectedLapangan);
    if (selectedStadium == STADIUM_COOL) ApplyStoredBloom();
    else bloomEffects->object().setActive(false);
    match.isOnStadiumCustomPreview = true;
    match.isOnStadiumCustomPreviewDegree = 0;
    // Zero lets the spooks come out for this preview, even if an earlier one had them out already.
    isOnPreviewStep = 0;
    Klik_Close_Pilihan_Stadium();
    popupFormStadium->setActive(false);
    btnPreviewStop->setActive(true);
    if (selectedStadium != STADIUM_GHOSTLY) Stop_Placement();
}

// Brings the form back but not the stored stadium: the previewed one stays on the scene until
// Klik_Apply or Klik_Cancel calls ApplyStadium.
void Stadiums::Klik_Preview_Stop() {
    InGameState_Script::instance->isOnStadiumCustomPreview = false;
    StopPlacement_OnPreview();
    btnPreviewStop->setActive(false);
    popupFormStadium->setActive(true);
}

// ---- applying

bool Stadiums::IsApplyCharged() const {
    // All four conditions must hold. A model opened by a video or by the free range still pays
    // here; a purchased one, the standard one or a screen opened at match start does not.
    return !openOnStartUp && selectedStadium != STADIUM_STANDARD && !IsBought(selectedStadium) &&
           ENABLE_SEWA_PRICE_ON_APPLY;
}

void Stadiums::Klik_ApplyWarning_Show() {
    if (!IsApplyCharged()) return Klik_ApplyWarning_Yes();
    Klik_Close_Pilihan_Stadium();
    popupApplyWarning->setActive(true);
}

void Stadiums::Klik_ApplyWarning_No() { popupApplyWarning->setActive(false); }

void Stadiums::Klik_ApplyWarning_Yes() {
    if (selectedStadium != STADIUM_GHOSTLY) Stop_Placement();
    popupApplyWarning->setActive(false);
    Klik_Apply();
}

void Stadiums::Klik_Apply() {
    // The charge comes before saving, so a refusal keeps the old stored choice and leaves the form
    // open for another attempt.
    if (IsApplyCharged()) {
        if (GlobalClass::TOTAL_COIN <= HARGA_APPLY) return AskForMoreCoins(3, 6);
        store().SubCoin(HARGA_APPLY);
    }
    SavePilihanVisibility(selectedPenontonVisible);
    SavePilihanStadium(selectedStadium);
    SavePilihanNuansa(selectedNuansa);
    SavePilihanLapangan(selectedLapangan);
    store().SetAllowedToUpdate();
    // Puts the stored choice on the scene, hence after the four saves.
    ApplyStadium();
    CloseScreen();
}
