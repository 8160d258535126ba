/*
 * Turns the levels of the roster into a power percentage for each team and holds the match up
 * while the user's team is too weak. CekStamina hands out the levels and stores both percentages,
 * which stay as they are until it runs again. HoldForTeamPower opens the refusal and, while that
 * is pending, has the levels read anew at each call, so that a top-up lets the match go on. The
 * top-up adds power through PowerManager_Script and then refreshes the percentages and the menu.
 * The older meter at the end is separate: it depends on what was bought and on the minute of the
 * match.
 */
#include "match/control/InGameState_TeamPower.hpp"

#include <algorithm>
#include <span>

#include "core/EffectsManager_Script.hpp"
#include "core/GlobalClass.hpp"
#include "core/SplashManager_Script.hpp"
#include "engine/ui/widgets.hpp"
#include "match/ball/Sphere.hpp"
#include "match/control/PerformanceClass.hpp"
#include "match/control/PowerManager_Script.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/player/Player_Script.hpp"

static auto teamPowerExposed =
    Exposed<InGameState_Script>("InGameState_Script")
        .FIELD(ENABLE_POWER_MANAGEMENT)
        .FIELD(avgPowerMinimum)
        .FIELD(avgPowerTimKita)
        .FIELD(avgPowerTimLawan)
        .FIELD(popupPowerTooLow)
        .FIELD(popupPowerTooLowText)
        .FIELD(popupPowerTooLowHelpExchangeCoin)
        .FIELD(popupPowerTooLowHelpAddToPlayer)
        .FIELD(popupPowerTooLowMenuInfoText)
        .FIELD(popupPowerTooLowMenuValueText)
        .FIELD(popupAddStaminaHelp)
        .FIELD(AddOtomasiStaminaSource)
        .FIELD(AddOtomasiStaminaTarget)
        .HANDLER(Klik_PopupPowerTooLow_Close)
        .HANDLER(Klik_PopupPowerTooLow_Recharge)
        .HANDLER(Klik_AddOtomatisStaminaPemain);

namespace {

constexpr float kPercentPerLevel = 2;
constexpr int kTopUpEffect = 3;

/// Gives each man the level of his roster entry, and returns the team's power in percent.
float HandOutLevels(std::span<const Ref<Player_Script>> team, std::span<const int> levels) {
    // The roster is shifted by one: man 0 has entry 1, and entry 0 is not used. A negative level
    // counts as 0. The sum is not divided by the men present, so ten men at level 3 make 60
    // percent, but only 54 if one place is empty.
    int sum = 0;
    for (size_t no = 0; no < team.size() && no + 1 < levels.size(); ++no)
        if (team[no]) sum += team[no]->power = std::max(levels[no + 1], 0);
    return kPercentPerLevel * float(sum);
}

}   // namespace

// ---- the gate -------------------------------------------------------------------------------------------------------

void InGameState_Script::CekStamina() {
    const PerformanceClass& levels = *PerformanceClass::instance;
    avgPowerTimKita = HandOutLevels(playersScript, levels.performanceKitaArr_Old);
    avgPowerTimLawan = HandOutLevels(oponentsScript, levels.performanceLawanArr_Old);
}

// Returns true as long as the match must wait. The first call judges by the percentages already
// stored, so CekStamina must have run before it.
bool InGameState_Script::HoldForTeamPower() {
    if (isOnPopupPowerTooLowWaiting) CekStamina();
    if (IsUnderStamina()) {
        // The popup may have been closed while the team is still too weak; the next call then
        // brings it up again.
        if (!popupPowerTooLow->activeSelf()) Klik_PopupPowerTooLow_Open();
        return true;
    }
    // The exchange makes the closing happen once, at the first call after the team has recovered.
    if (std::exchange(isOnPopupPowerTooLowWaiting, false)) Klik_PopupPowerTooLow_Close();
    return false;
}

void InGameState_Script::CekStamina_UpdateGUI() {
    // A minimum of 0 refuses nobody, so the line about it is hidden.
    popupPowerTooLowMenuInfoText->show(avgPowerMinimum > 0);
    popupPowerTooLowMenuInfoText->text(text("Minimum Power Percentage is ", avgPowerMinimum, " %"));
    popupPowerTooLowMenuValueText->text(text(avgPowerTimKita, " %"));
}

void InGameState_Script::Klik_PopupPowerTooLow_Open() {
    CekStamina_UpdateGUI();
    isOnPopupPowerTooLowWaiting = true;
    playerLogicOff = true;
    popupPowerTooLowText->translate("POWER_TOO_LOW_INFO");
    popupPowerTooLow->setActive(true);
}

// The waiting flag stays set here. HoldForTeamPower clears it, and only when the team is strong
// enough.
void InGameState_Script::Klik_PopupPowerTooLow_Close() {
    playerLogicOff = false;
    popupPowerTooLow->setActive(false);
    if (!IsUnderStamina()) popupAddStaminaHelp->setActive(false);
}

// The popup makes way for the menu, but playerLogicOff and the waiting flag stay on: the men stand
// still until HoldForTeamPower finds enough power or the popup is closed.
void InGameState_Script::Klik_PopupPowerTooLow_Recharge() {
    Click_GameMenu_Open();
    Click_GameMenu_SubContent_Display(0);
    popupAddStaminaHelp->setActive(true);
    popupPowerTooLow->setActive(false);
}

// The two hints take turns once, four seconds and then two, and neither is left showing at the
// end.
Routine InGameState_Script::Show_PopupPowerTooLow_Async() {
    popupPowerTooLowHelpExchangeCoin->setActive(true);
    popupPowerTooLowHelpAddToPlayer->setActive(false);
    co_await RealSeconds(4);
    popupPowerTooLowHelpExchangeCoin->setActive(false);
    popupPowerTooLowHelpAddToPlayer->setActive(true);
    co_await RealSeconds(2);
    popupPowerTooLowHelpAddToPlayer->setActive(false);
}

// ---- the top-up -----------------------------------------------------------------------------------------------------

void InGameState_Script::Klik_AddOtomatisStaminaPemain() {
    if (GlobalClass::TOTAL_STAMINA > 0) start(AddOtomatisStaminaPemainAnimate());
    else SplashManager_Script::instance->Show("Stamina Backup is Empty. Buy some first.", 3);
}

Routine InGameState_Script::AddOtomatisStaminaPemainAnimate() {
    co_await RealSeconds(0.2f);
    EffectsManager_Script::instance->PlayEffects(AddOtomasiStaminaSource, kTopUpEffect);
    // The points must be handed out before CekStamina below, or the menu would show the old
    // percentage.
    AddOtomatisStaminaPemain();
    co_await RealSeconds(0.3f);
    EffectsManager_Script::instance->PlayEffects(AddOtomasiStaminaTarget, kTopUpEffect);
    CekStamina();
    CekStamina_UpdateGUI();
}

// Each round gives every entry a turn, from 10 down to 1, before anyone has a second. With 3
// points in the backup there are three rounds, thirty calls in all, and the high entries are
// served first.
void InGameState_Script::AddOtomatisStaminaPemain() {
    // After as many rounds as there are levels, either the points are gone or everybody is at the top.
    for (int round = std::min(GlobalClass::TOTAL_STAMINA, PerformanceClass::kTopLevel); round > 0; --round)
        for (int entry = kOutfieldPlayers; entry >= 1; --entry) PowerManager_Script::instance->AddPower(entry);
}

// ---- the older power meter ------------------------------------------------------------------------------------------

void InGameState_Script::UpdateTolvashInAppState() {
    poweredFull = store().getTolvashPower(currentLevel);
    akurasiFull = store().getTolvashAkurasi(currentLevel);
}

int MatchTeamPower::MeterClass(int full) {
    constexpr int kTiredFrom_min = 51;
    // Only the value 1 counts as full, and then the minute is not looked at. Otherwise minute 50
    // still gives class 2 and minute 51 gives class 1.
    return full == 1 ? 3 : ScorerTimeHUD::instance->minutes < kTiredFrom_min ? 2 : 1;
}
int MatchTeamPower::MeterPercent(int meterClass) { return meterClass == 3 ? 100 : meterClass == 2 ? 75 : 40; }

// With poweredFull at 0 in minute 60 the class is 1, and GetTeamPower makes 40 percent of it.
int InGameState_Script::GetTeamPowerClass() const { return MeterClass(poweredFull); }
int InGameState_Script::GetTeamPower() const { return MeterPercent(GetTeamPowerClass()); }
