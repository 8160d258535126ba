/*
 * Keeps the player's counts in two places: the stored entry, which is the authority, and a TOTAL_
 * field that mirrors it in memory. Additions run through Gain, subtractions through Change and
 * minimum amounts through Restore; these three read the stored entry first and leave the field
 * equal to it. UpdateCoinDkkValues fills the fields from the store without writing. Code that
 * saves a count by another path has to refresh the field itself.
 */
#include <algorithm>
#include <limits>

#include "community/profiles/ProfileManager_Script.hpp"
#include "core/GlobalClass.hpp"

/// Counts end at the limits of their numbers: a rich player never turns poor.
static int Sum(int64_t count, int64_t change) {
    // The sum is formed in 64 bits, so it can't overflow before it is clamped: 2147483647 + 10
    // makes 2147483657 and is cut to 2147483647.
    return int(std::clamp<int64_t>(count + change, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}

// The old value of total plays no part: it is overwritten with the stored count plus the change,
// so a stale field is corrected here too.
void GlobalClass::Change(const char* key, int& total, int64_t change) {
    total = Sum(getDataInt(key, 0), change);
    saveDataInt(key, total);
}

// SetAllowedToUpdate comes after the save, and belongs to gains alone: subtractions call Change
// directly and don't reach it.
void GlobalClass::Gain(const char* key, int& total, int add) {
    Change(key, total, add);
    SetAllowedToUpdate();
}

// Raises a count to at least val and never lowers it. With 50 stored and val 80, 80 is saved; with
// 100 stored, the field becomes 100 and nothing is written.
void GlobalClass::Restore(const char* key, int& total, int val) {
    total = getDataInt(key, 0);
    if (total < val) saveDataInt(key, total = val);
}

// These getters ask the store, not the TOTAL_ fields, so they are right even before the fields
// have been filled.
int GlobalClass::GetCoin() const { return getDataInt(COIN, 0); }
int GlobalClass::GetStamina() const { return getDataInt(STAMINA, 0); }
int GlobalClass::GetStyle() const { return getDataInt(STYLE, 0); }
int GlobalClass::GetShoot() const { return getDataInt(SHOOT, 0); }
int GlobalClass::GetAssist() const { return getDataInt(ASSIST, 0); }
int GlobalClass::GetSprint() const { return getDataInt(SPRINT, 0); }
int GlobalClass::GetBanana() const { return getDataInt(BANANA, 0); }

void GlobalClass::AddCoin(int add) {
    Gain(COIN, TOTAL_COIN, add);
    // The profile is told after Gain, when the store and TOTAL_COIN already hold the new count.
    // Without a profile manager the coins are still added.
    if (auto* profile = ProfileManager_Script::instance.get()) profile->UpdateProfileWithEmailInfo_CoinDKK();
}
void GlobalClass::AddStamina(int add) { Gain(STAMINA, TOTAL_STAMINA, add); }
void GlobalClass::AddStyle(int add) { Gain(STYLE, TOTAL_STYLE, add); }
// The entry SHOOT is mirrored by TOTAL_INSTANT_KICK; the subtraction and the restore below use the
// same pair.
void GlobalClass::AddShoot(int add) { Gain(SHOOT, TOTAL_INSTANT_KICK, add); }
void GlobalClass::AddAssist(int add) { Gain(ASSIST, TOTAL_ASSIST, add); }
void GlobalClass::AddSprint(int add) { Gain(SPRINT, TOTAL_SPRINT, add); }
void GlobalClass::AddBanana(int add) { Gain(BANANA, TOTAL_BANANA, add); }

// Widened before the minus sign, because the lowest int has no positive counterpart in 32 bits.
// The floor is that of int, not zero: 20 less 30 is stored as -10.
void GlobalClass::SubCoin(int sub) { Change(COIN, TOTAL_COIN, -int64_t(sub)); }
void GlobalClass::SubStamina(int sub) { Change(STAMINA, TOTAL_STAMINA, -int64_t(sub)); }
void GlobalClass::SubStyle(int sub) { Change(STYLE, TOTAL_STYLE, -int64_t(sub)); }
void GlobalClass::SubInstantKick(int sub) { Change(SHOOT, TOTAL_INSTANT_KICK, -int64_t(sub)); }
void GlobalClass::SubAssist(int sub) { Change(ASSIST, TOTAL_ASSIST, -int64_t(sub)); }
void GlobalClass::SubSprint(int sub) { Change(SPRINT, TOTAL_SPRINT, -int64_t(sub)); }
void GlobalClass::SubBanana(int sub) { Change(BANANA, TOTAL_BANANA, -int64_t(sub)); }

void GlobalClass::RestoreCoin(int val) { Restore(COIN, TOTAL_COIN, val); }
void GlobalClass::RestoreStamina(int val) { Restore(STAMINA, TOTAL_STAMINA, val); }
void GlobalClass::RestoreStyle(int val) { Restore(STYLE, TOTAL_STYLE, val); }
void GlobalClass::RestoreInstantKick(int val) { Restore(SHOOT, TOTAL_INSTANT_KICK, val); }
void GlobalClass::RestoreAssist(int val) { Restore(ASSIST, TOTAL_ASSIST, val); }
void GlobalClass::RestoreSprint(int val) { Restore(SPRINT, TOTAL_SPRINT, val); }
void GlobalClass::RestoreBananaKick(int val) { Restore(BANANA, TOTAL_BANANA, val); }

void GlobalClass::UpdateCoinDkkValues() {
    TOTAL_COIN = GetCoin();
    TOTAL_STAMINA = GetStamina();
    TOTAL_STYLE = GetStyle();
    TOTAL_INSTANT_KICK = GetShoot();
    TOTAL_ASSIST = GetAssist();
    TOTAL_SPRINT = GetSprint();
    TOTAL_BANANA = GetBanana();
}
