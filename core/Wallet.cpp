/*
 * Changes the counts in the store and their copies in totals together. Gain and Spend both go
 * through Change.
 */
#include "core/Wallet.hpp"

#include <algorithm>
#include <limits>

#include "community/profiles/ProfileManager_Script.hpp"

/// Counts end at the limits of their numbers: a rich player never turns poor.
void Wallet::Change(const WalletItem& item, int64_t by) {
    // The sum is made in 64 bits, so it cannot overflow before it is clamped.
    const int64_t count = CountOf(item) + by;
    totals[item] = int(std::clamp<int64_t>(count, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
    saveDataInt(item.key, totals[item]);
}

void Wallet::Gain(const WalletItem& item, int count) {
    Change(item, count);
    SetAllowedToUpdate();
}

void Wallet::Spend(const WalletItem& item, int count) { Change(item, -int64_t(count)); }

void Wallet::RaiseTo(const WalletItem& item, int count) {
    // Takes the stored count first, since the copy may be out of date.
    totals[item] = CountOf(item);
    if (totals[item] < count) saveDataInt(item.key, totals[item] = count);
}

void Wallet::UpdateCoinDkkValues() {
    for (const WalletItem& item : kWalletItems) totals[item] = CountOf(item);
}

void Wallet::AddCoin(int add) {
    Gain("coin"_item, add);
    // Without a profile manager the coins are still saved in the store.
    if (auto* profile = ProfileManager_Script::instance.get()) profile->UpdateProfileWithEmailInfo_CoinDKK();
}
