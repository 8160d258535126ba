#pragma once
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/WalletItems.hpp"
#include "engine/core.hpp"

class Value;

/// How the kinds of settings are read: by key, with what counts until the server has sent one.
namespace setting {
template <class R, class D>
struct Kind {
    using Result = R;
    using Default = D;
};
struct Number : Kind<int, int> {
    static int read(std::string_view key, int standard);
};
/// 0 for a value that is no number.
struct NumberOrZero : Kind<int, int> {
    static int read(std::string_view key, int standard);
};
/// 10 more for each level of the match or challenge.
struct LevelScaled : Kind<int, int> {
    static int read(std::string_view key, int standard);
};
/// Always 1 in development builds.
struct OneInDevelopment : Kind<int, int> {
    static int read(std::string_view key, int standard);
};
/// On only for 1.
struct Switch : Kind<bool, bool> {
    static bool read(std::string_view key, bool standard);
};
/// Off also while its list, the key without "_ENABLE", is empty: there is nothing to take in turn.
struct Rotation : Kind<bool, bool> {
    static bool read(std::string_view key, bool standard);
};
struct Plain : Kind<std::string, const char*> {
    static std::string read(std::string_view key, const char* standard);
};
/// "1-4-2"
struct Numbers : Kind<std::vector<int>, const char*> {
    static std::vector<int> read(std::string_view key, const char* standard);
};
/// The digits without their dots: "2026.12.2601" is 2026122601.
struct Version : Kind<int, const char*> {
    static int read(std::string_view key, const char* standard);
};
}   // namespace setting

/// Every number, switch and link that the server can change. A getter answers at once: with the stored copy of the
/// server's value when the server has sent the key in this run, else with the default. A value that changes while the
/// game runs counts from the next start.
class Settingan {
public:
    static inline std::map<std::string, std::optional<std::string>, std::less<>> mapSetting;   ///< received in this run

    /// Takes the member of that name: of a node of the server, or of the file that came with the game.
    static void mapSettingFromFirebase(const Value& item, std::string_view key);
    static void mapSettingFromFirebase(const std::map<std::string, std::string>& item, std::string_view key);
    static void SaveSettinganArr();   ///< remembers which keys there were, for a start without the server
    static void ReadSettinganArr();   ///< makes those count as received
    static std::optional<std::string> getSettinganValue(std::string_view key);

    /// A line for each setting, for developers: key, value, where it comes from, what it governs.
    static std::string Describe();

    // Each row of the table makes a getter and constants of its key and default:
    //     Settingan::getHargaStadium(), Settingan::HARGA_STADIUM, Settingan::HARGA_STADIUM_DEFAULT
#define SETTING(Kind, getter, KEY, standard, note)                    \
    static constexpr const char* KEY = #KEY;                          \
    static constexpr setting::Kind::Default KEY##_DEFAULT = standard; \
    static setting::Kind::Result getter() { return setting::Kind::read(KEY, KEY##_DEFAULT); }
#define SETTING_BY_PLACEMENT(getter, KEY, standard, note) \
    static constexpr const char* KEY = #KEY;              \
    static constexpr int KEY##DEFAULT = standard;         \
    static int getter(int placement) { return setting::Number::read(text(KEY, placement), KEY##DEFAULT); }
#include "config/settings_table.inc"
    // Given names of the items' prices.
    SETTING(Number, getHargaPower, HARGA_POWER, "stamina"_item.price, "")
    SETTING(Number, getHargaSprint, HARGA_SPRINT, "sprint"_item.price, "")
    SETTING(Number, getHargaStyle, HARGA_STYLE, "style"_item.price, "")
    SETTING(Number, getHargaAssist, HARGA_ASSIST, "assist"_item.price, "")
    SETTING(Number, getHargaShoot, HARGA_SHOOT, "instant"_item.price, "")
    SETTING(Number, getHargaBanana, HARGA_BANANA, "curl"_item.price, "")
#undef SETTING
#undef SETTING_BY_PLACEMENT

    static int PriceOf(const WalletItem& item) { return setting::Number::read(item.priceSetting, item.price); }
    static int getBonusChallengeCoinPerTouch() { return getBonusChallengeCoin() / 10; }
    static int getBonusChallengeCoinPerGolPinalti() { return getBonusChallengeCoin() / 5; }

    // Sent by the server and read by nobody.
    static constexpr const char* ABOUT_US_DETAIL_ENABLED = "ABOUT_US_DETAIL_ENABLED";
    static constexpr const char* KOMENTATOR_DEFAULT_ENABLED = "KOMENTATOR_DEFAULT_ENABLED";
    // Defaults that also go by other names.
    static constexpr int MINIMUM_DURASI_RELOAD_DEFAULT = MINIMUM_DURASI_RELOAD_SETTING_DEFAULT;
    static constexpr int ENABLE_BANNER_CHALLENGE_DEFAULT = BANNER_CHALLENGE_ENABLE_DEFAULT;
    static constexpr int REWARD_ADS_COIN__HOURLY_DEFAULT = REWARD_ADS_COIN_HOURLY_DEFAULT;
    static constexpr int REWARD_ADS_COIN_CHALLENGE5_DAILY_DEFAULT = REWARD_ADS_COIN_CHALLENGE_DAILY_DEFAULT;
};
