/*
 * Shows one option as a row and decides what a tap on it does. The setters bring in state, price
 * and locks, and Klik later reads the lock flags in a fixed order to offer a purchase, explain the
 * lock or make the choice. Stadiums and durations have receivers of their own; other choices go to
 * the family that FamilyOf finds. ShowLock displays just its latest call, so the flags and not the
 * picture decide about a tap.
 */
#include "cosmetics/OptionalSimple_Script.hpp"

#include "app/AudioManager_Script.hpp"
#include "core/SplashManager_Script.hpp"
#include "core/Utiliti.hpp"
#include "cosmetics/BallEffectsManager_Script.hpp"
#include "cosmetics/Beli_Script.hpp"
#include "cosmetics/CelebrationManager_Script.hpp"
#include "cosmetics/DanceManager_Script.hpp"
#include "cosmetics/FireballEffectsManager_Script.hpp"
#include "cosmetics/GoalEffectsManager_Script.hpp"
#include "cosmetics/Showroom.hpp"
#include "cosmetics/StadiumManager_Script.hpp"
#include "engine/ui/widget.hpp"
#include "match/engine/InGameState_Script.hpp"

static auto optionRowExposed =
    Exposed<OptionalSimple_Script>("OptionalSimple_Script")
        .FIELD(sumber)
        .FIELD(index)
        .FIELD(label)
        .FIELD(logo)
        .FIELD(info)
        .FIELD(hargaTxt)
        .FIELD(aktif)
        .FIELD(nonAktif)
        .FIELD(lockObject)
        .HANDLER(Klik);

constexpr int64_t kBetweenRowTaps_ms = 300;
constexpr float kLockToast_s = 2;

// Durations and stadiums belong to no family and give null, so callers have to test the result.
OptionFamily* OptionalSimple_Script::FamilyOf(Sumber source) {
    switch (source) {
    case CELEBRATION_MANAGER:      return CelebrationManager_Script::instance.get();
    case DANCE_MANAGER:            return DanceManager_Script::instance.get();
    case GOAL_EFFECTS_MANAGER:     return GoalEffectsManager_Script::instance.get();
    case BALL_EFFECTS_MANAGER:     return BallEffectsManager_Script::instance.get();
    case FIREBALL_EFFECTS_MANAGER: return FireballEffectsManager_Script::instance.get();
    case DURATION_MANAGER:
    case STADIUM_MANAGER:          break;
    }
    return nullptr;
}

void OptionalSimple_Script::SetHarga(int price) {
    harga = price;
    if (hargaTxt) hargaTxt->text(Utiliti::ToThousandDelimited(price));
}

void OptionalSimple_Script::SetEnable(bool on) {
    if (auto* row = object().get<Widget>()) row->chosen(on);
    if (aktif) aktif->setActive(on);
    if (nonAktif) nonAktif->setActive(!on);
    if (info) info->text(on ? "ON" : "OFF");
}

// ---- locks

void OptionalSimple_Script::ShowLock(bool locked) {
    if (lockObject) lockObject->setActive(locked);
    if (info) info->show(locked);
}

void OptionalSimple_Script::SetLockedByPremium(bool locked) {
    lockedByPremium = locked && harga != 0;
    ShowLock(lockedByPremium);
    // Overrides what ShowLock did to info: for a free row that is not owned the lock is hidden,
    // yet info is shown.
    if (info) info->show(locked);
}

void OptionalSimple_Script::SetLockedByDays(int dayNeeded, int dayNow) {
    lockedByDaysValueCondition = dayNeeded;
    lockedByDaysValueCurrent = dayNow;
    // The needed day itself is open: with 5 needed, day 4 is locked and day 5 is not.
    ShowLock(lockedByDays = dayNow < dayNeeded);
}

void OptionalSimple_Script::UnlockedByDaysOnPurchase() {
    lockedByDays = false;
    // ShowLock is not used here, because it would hide info as well.
    if (lockObject) lockObject->setActive(false);
}

void OptionalSimple_Script::SetLockedByRank(bool locked) { ShowLock(lockedByRank = locked); }

// ---- a tap

void OptionalSimple_Script::Klik() {
    const int64_t now = Utiliti::GetTimeMillis();
    // A tap that is turned down does not move lastClick: after one accepted at 1000 ms, a tap at
    // 1200 is ignored and one at 1300 goes through.
    if (now >= lastClick && now - lastClick < kBetweenRowTaps_ms) return;   // a clock that was put back locks nothing
    lastClick = now;
    AudioManager_Script::instance->PlayAudioKlik();

    SplashManager_Script& toasts = *SplashManager_Script::instance;
    auto* showroom = Showroom::instance.get();
    const bool onShow = showroom && showroom->IsOpen();   // there the price stands beside what one sees
    if (onShow) showroom->Show(*this);
    if (onShow && lockedByPremium) return;
    // The order counts. An unpaid row leads to its purchase whatever else locks it, and stadiums
    // come before the day lock because ChooseStadium passes that lock on.
    if (lockedByPremium) Beli_Script::instance->Open(sumber, index, this);
    else if (lockedByRank) toasts.Show(text("Available for Rank ", lockedByRankValue), kLockToast_s);
    else if (sumber == STADIUM_MANAGER) ChooseStadium();
    else if (lockedByDays) toasts.Show(text("Available on Day ", lockedByDaysValueCondition), kLockToast_s);
    else Choose();
}

void OptionalSimple_Script::Choose() {
    if (sumber == DURATION_MANAGER) InGameState_Script::instance->Klik_Game_Duration_Pilih(index);
    else if (OptionFamily* family = FamilyOf(sumber)) family->Toggle(index);
}

/// Also while it is locked: the stadiums make an offer of their own.
void OptionalSimple_Script::ChooseStadium() {
    StadiumManager_Script::instance->Klik_Pilih_Stadium(index, lockedByDays, lockedByDaysValueCondition, label->text());
}
