/*
 * Keeps the player's items as counts in the store, with one row of kWalletItems for each kind.
 * Reading always asks the store, while every change made here also refreshes the copy in totals.
 * The named methods only pick a row and pass it to CountOf, Gain, Spend or RaiseTo.
 */
#pragma once
#include "core/AppStore.hpp"
#include "core/WalletItems.hpp"

/// The player's coins and items, a part of the store.
class Wallet : public AppStore {
public:
    // Static, so all wallets share them. They are 0 until UpdateCoinDkkValues or a change fills
    // them.
    static inline PerItem<int> totals;   ///< copies for display and prices; the store has the truth

    // An item that was never saved counts as 0.
    int CountOf(const WalletItem& item) const { return getDataInt(item.key, 0); }
    void Gain(const WalletItem& item, int count);   ///< saved at the next frame
    // Does not ask whether there is enough: spending 5 of 3 leaves -2, so the caller must compare
    // first.
    void Spend(const WalletItem& item, int count);
    void RaiseTo(const WalletItem& item, int count);   ///< from a backup: never lowers
    void UpdateCoinDkkValues();                        ///< the copies

    // ---- given names of all that, item by item
    static constexpr int COIN_GAME = 450;   ///< shown beside the coins in a match
    // Keys in the store, not item names: SHOOT is the key of "instant" and BANANA that of "curl".
    static constexpr const char *COIN = "coin"_item.key, *STAMINA = "stamina"_item.key, *STYLE = "style"_item.key,
                                *SHOOT = "instant"_item.key, *ASSIST = "assist"_item.key, *SPRINT = "sprint"_item.key,
                                *BANANA = "curl"_item.key;
    // References into totals, not further copies, so they follow each change at once. Writing to
    // one changes the display copy but not the store.
    static inline int &TOTAL_COIN = totals["coin"_item], &TOTAL_STAMINA = totals["stamina"_item],
                      &TOTAL_STYLE = totals["style"_item], &TOTAL_INSTANT_KICK = totals["instant"_item],
                      &TOTAL_ASSIST = totals["assist"_item], &TOTAL_SPRINT = totals["sprint"_item],
                      &TOTAL_BANANA = totals["curl"_item];

    int GetCoin() const { return CountOf("coin"_item); }
    int GetStamina() const { return CountOf("stamina"_item); }
    int GetStyle() const { return CountOf("style"_item); }
    int GetShoot() const { return CountOf("instant"_item); }
    int GetAssist() const { return CountOf("assist"_item); }
    int GetSprint() const { return CountOf("sprint"_item); }
    int GetBanana() const { return CountOf("curl"_item); }

    void AddCoin(int add);   ///< also to the cloud save
    void AddStamina(int add) { Gain("stamina"_item, add); }
    void AddStyle(int add) { Gain("style"_item, add); }
    void AddShoot(int add) { Gain("instant"_item, add); }
    void AddAssist(int add) { Gain("assist"_item, add); }
    void AddSprint(int add) { Gain("sprint"_item, add); }
    void AddBanana(int add) { Gain("curl"_item, add); }

    void SubCoin(int sub) { Spend("coin"_item, sub); }
    void SubStamina(int sub) { Spend("stamina"_item, sub); }
    void SubStyle(int sub) { Spend("style"_item, sub); }
    void SubInstantKick(int sub) { Spend("instant"_item, sub); }
    void SubAssist(int sub) { Spend("assist"_item, sub); }
    void SubSprint(int sub) { Spend("sprint"_item, sub); }
    void SubBanana(int sub) { Spend("curl"_item, sub); }

    // With 300 in the store, 200 changes nothing and 500 is saved as the new count.
    void RestoreCoin(int val) { RaiseTo("coin"_item, val); }
    void RestoreStamina(int val) { RaiseTo("stamina"_item, val); }
    void RestoreStyle(int val) { RaiseTo("style"_item, val); }
    void RestoreInstantKick(int val) { RaiseTo("instant"_item, val); }
    void RestoreAssist(int val) { RaiseTo("assist"_item, val); }
    void RestoreSprint(int val) { RaiseTo("sprint"_item, val); }
    void RestoreBananaKick(int val) { RaiseTo("curl"_item, val); }

private:
    // Takes 64 bits so that Spend can negate any int.
    void Change(const WalletItem& item, int64_t by);
};
