/*
 * Shows the user's squad and turns stamina points into levels. A click on a row goes to AddPower,
 * which raises the level through PerformanceClass, repaints the row and takes the point. Rows hold
 * only copies of level and form, so ShowLevel has to follow each change. ApplyToTimPemain has to
 * fill the page before the first click, because it gives the rows their entry numbers.
 */
#include "match/control/PowerManager_Script.hpp"

#include <algorithm>

#include "app/AudioManager_Script.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"
#include "engine/ui/widgets.hpp"
#include "match/control/PerformanceClass.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "monetisation/CoinManager_Script.hpp"

static auto powerRowExposed =
    Exposed<PemainPowerItem_Script>("PemainPowerItem_Script")
        .FIELD(nama)
        .FIELD(noTxt)
        .FIELD(power)
        .FIELD(powerValueText)
        .FIELD(powerBar)
        .FIELD(pemain)
        .optional()   // the game sets it
        .FIELD(BtnAdd)
        .FIELD(BtnSetting)
        .HANDLER(Klik_Add)
        .HANDLER(Klik_Setting);
static auto powerManagerExposed =
    Exposed<PowerManager_Script>("PowerManager_Script")
        .FIELD(arrPemainNama)
        .FIELD(arrPemainPower)
        .FIELD(txtNamaTim)
        .FIELD(staminaCount)
        .FIELD(popupAdd_Pilihan)
        .HANDLER(Klik_Topup_Open)
        .HANDLER(Klik_Topup_Close)
        .HANDLER(Klik_Topup_Pilih);

void PemainPowerItem_Script::SetUI() {
    const bool atTop = powerValue >= PerformanceClass::kTopLevel;
    if (BtnAdd) BtnAdd->setActive(!atTop);
    if (BtnSetting) BtnSetting->setActive(atTop);
    if (powerBar) powerBar->value(powerBarProcentage);
    // Only the picture is clamped to 0 to 5, since the name of the art is built from it; the text
    // shows the level as it is.
    if (power) power->art(text("powerLevel_", std::clamp(powerValue, 0, PerformanceClass::kTopLevel)));
    if (powerValueText) powerValueText->text(text(powerValue));
}

void PemainPowerItem_Script::Klik_Add() {
    PowerManager_Script::instance->AddPower(no);
    AudioManager_Script::instance->PlayAudioKlik();
}

void PowerManager_Script::ApplyToTimPemain() {
    // Closed before the team is looked up, so the popup is gone even when there is no team.
    popupAdd_Pilihan->setActive(false);
    const ClassTeamPtr& team = ClassRuntime::instance->teamKita;
    if (!team) return;
    txtNamaTim->text(team->getNamaTim());
    for (size_t entry = 0; entry < PerformanceClass::kEntries; ++entry) {
        // A roster shorter than eleven blanks the remaining names, so none of a former team stays
        // on the page.
        arrPemainNama.at(entry)->nama->text(
            entry < team->arrPemain.size() ? Utiliti::trimmed(team->arrPemain[entry]) : "");
        ShowLevel(int(entry));
    }
}

void PowerManager_Script::ShowLevel(int entry) {
    const PerformanceClass& squad = *PerformanceClass::instance;
    PemainPowerItem_Script& row = *arrPemainPower.at(size_t(entry));
    row.no = entry;
    row.powerValue = squad.performanceKitaArr_Old.at(size_t(entry));
    // Form is kept in percent and the bar takes a share: 80 becomes 0.8.
    row.powerBarProcentage = squad.performanceKitaArr[size_t(entry)] / 100;
    row.SetUI();
}

void PowerManager_Script::AddPower(int entry) {
    PerformanceClass& squad = *PerformanceClass::instance;
    if (GlobalClass::TOTAL_STAMINA <= 0 ||
        squad.performanceKitaArr_Old.at(size_t(entry)) >= PerformanceClass::kTopLevel)
        return;
    // The point is taken last. A bad entry throws in the check above, before a level or a point
    // has changed.
    squad.PerformancePlayerAdd(ClassRuntime::instance->teamKitaId, entry, 1);
    ShowLevel(entry);
    store().SubStamina(1);
    CoinManager_Script::instance->UpdateUINow();
}

/// Points come and go by the shop too. The figures at the page's head follow them while it is open.
void PowerManager_Script::onUpdate() {
    // While the figure is hidden, -1 stands for "nothing shown", so reopening the page refreshes
    // it. With 3 shown and 5 in the wallet, the exchange returns 3 and stores 5; the two differ,
    // so the text and the stamina checks are renewed once.
    if (!staminaCount->shown()) staminaShown = -1;
    else if (std::exchange(staminaShown, GlobalClass::TOTAL_STAMINA) != GlobalClass::TOTAL_STAMINA) {
        staminaCount->text(text(staminaShown));
        InGameState_Script::instance->CekStamina();
        InGameState_Script::instance->CekStamina_UpdateGUI();
    }
}

void PowerManager_Script::Klik_Topup_Open() {
    popupAdd_Pilihan->setActive(true);
    AudioManager_Script::instance->PlayAudioOpenPage_Asynced();
}

void PowerManager_Script::Klik_Topup_Close() {
    popupAdd_Pilihan->setActive(false);
    AudioManager_Script::instance->PlayAudioKlik();
}
