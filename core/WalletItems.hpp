#pragma once
#include <cstddef>
#include <iterator>
#include <string_view>

/// What the player's wallet can hold. Store, cloud save, settings, shop and matches go through this table: a new item
/// costs a row here, its button in assets/screens/coin-shop.xml, a drawing in assets/art/items and its texts.
struct WalletItem {
    const char* name;                ///< in code, as "curl"_item, and in screens; its drawing is item-curl
    const char* key;                 ///< in the store
    std::string_view inCloud = "";   ///< its field of the cloud save; empty: it is not kept there
    // ---- in the shop
    std::string_view priceSetting = "";   ///< coins for five, as the backend sets them
    int price = 0;                        ///< until it has; 0: not for sale
    std::string_view priceText = "";      ///< on the button; {0} is the price
    // ---- in a match, beside those in the wallet
    int inMatch = 0;   ///< free ones that each match begins with
    int inPack = 0;    ///< more of them for a video
    int atStart = 0;   ///< free ones until the first match since the game was started: for challenges
};

// clang-format off
inline constexpr WalletItem kWalletItems[] = {
    // name     key           in the cloud    price setting   price  its text           in a match, in a pack, at the start
    {"coin",    "MYCOINT_",   "coin"},
    {"stamina", "MYPOTIONT_", "",             "HARGA_POWER",    750, "UI_PRICE_STAMINA"},
    {"sprint",  "MYSPRINT_",  "sprint",       "HARGA_SPRINT",     0, "",                  3, 0, 3},   // costs none
    {"style",   "MYSTYLE_",   "style",        "HARGA_STYLE",    750, "UI_PRICE_STYLE",    3, 7, 5},
    {"assist",  "MYASSIST_",  "assist",       "HARGA_ASSIST",   750, "UI_PRICE_ASSIST",   1, 5, 5},
    {"instant", "MYSHOOT_",   "instant_kick", "HARGA_SHOOT",   1000, "UI_PRICE_INSTANT",  2, 5, 3},
    {"curl",    "MYBANANA_",  "banana_kick",  "HARGA_BANANA",  1500, "UI_PRICE_BANANA",   1, 7, 3},
};
// clang-format on

/// The row of that name. One that there is not does not compile.
consteval const WalletItem& operator""_item(const char* name, size_t length) {
    const WalletItem* item = kWalletItems;
    while (item->name != std::string_view(name, length)) ++item;
    return *item;
}

/// A value for each item: `totals["curl"_item]`.
template <class T>
struct PerItem {
    PerItem() = default;
    constexpr explicit PerItem(T WalletItem::* column) {   // begins with a column of the table
        for (const WalletItem& item : kWalletItems) (*this)[item] = item.*column;
    }
    PerItem(const PerItem&) = delete;   // its values also go by other names, which a copy would not have

    constexpr T& operator[](const WalletItem& item) { return values[&item - kWalletItems]; }
    constexpr const T& operator[](const WalletItem& item) const { return values[&item - kWalletItems]; }

private:
    T values[std::size(kWalletItems)]{};
};
