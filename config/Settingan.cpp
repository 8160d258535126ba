/*
 * Reads settings by key, takes in what the server sends, and lists the settings for developers.
 * Receive writes each value twice: mapSetting tells that the key has come, while the value itself
 * is read back from GlobalClass. The readers therefore ask mapSetting first and take the default
 * when the key is not there. SaveSettinganArr and ReadSettinganArr carry the list of keys over to
 * a later start, so saving has to follow receiving.
 */
#include "config/Settingan.hpp"

#include "app/AppManager_Script.hpp"
#include "backend/server/value.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"

constexpr const char* kKeyList = "META";   // the stored setting that names all keys: ";K1;K2"
constexpr const char* kBetween = ";";

// ---- reading --------------------------------------------------------------------------------------------------------

static bool IsReceived(std::string_view key) { return Settingan::mapSetting.contains(key); }
static std::string WithoutDots(std::string_view version) { return Utiliti::replace(version, ".", ""); }

std::optional<std::string> Settingan::getSettinganValue(std::string_view key) {
    return GlobalClass::instance->getSettingan(key);
}

// The default also counts for a received value that is no number.
int setting::Number::read(std::string_view key, int standard) {
    return IsReceived(key) ? Utiliti::parseInt(Settingan::getSettinganValue(key), standard) : standard;
}
int setting::NumberOrZero::read(std::string_view key, int standard) {
    return IsReceived(key) ? Utiliti::parseInt(Settingan::getSettinganValue(key)) : standard;
}
// With a level of 3 and a setting of 50 this gives 10 * 3 + 50 = 80; while there is no
// ClassRuntime the level counts as 0.
int setting::LevelScaled::read(std::string_view key, int standard) {
    const auto* playing = ClassRuntime::instance.get();
    return 10 * (playing ? playing->level : 0) + Number::read(key, standard);
}
int setting::OneInDevelopment::read(std::string_view key, int standard) {
    return GlobalClass::MODE_APP == GlobalClass::MODE_DEVELOPMENT ? 1 : Number::read(key, standard);
}
// Once a value has come, the default no longer matters: "0" and "2" both mean off.
bool setting::Switch::read(std::string_view key, bool standard) {
    return IsReceived(key) ? Utiliti::parseInt(Settingan::getSettinganValue(key)) == 1 : standard;
}
bool setting::Rotation::read(std::string_view key, bool standard) {
    // For "X_ENABLE" the list is "X". Its default "1" has one entry, so a list that never came
    // does not turn the switch off.
    const auto list = key.substr(0, key.rfind("_ENABLE"));
    return Switch::read(key, standard) && !Numbers::read(list, "1").empty();
}
std::string setting::Plain::read(std::string_view key, const char* standard) {
    return IsReceived(key) ? Settingan::getSettinganValue(key).value_or(standard) : standard;
}
std::vector<int> setting::Numbers::read(std::string_view key, const char* standard) {
    return Utiliti::splitToIntArr(Plain::read(key, standard), "-").value_or(std::vector<int>());
}
int setting::Version::read(std::string_view key, const char* standard) {
    return Utiliti::parseInt(WithoutDots(Plain::read(key, standard)), Utiliti::parseInt(WithoutDots(standard)));
}

// ---- what the server sends ------------------------------------------------------------------------------------------

static void Receive(std::string_view key, const std::string& value) {
    Settingan::mapSetting.insert_or_assign(std::string(key), value);
    GlobalClass::instance->setSettingan(key, value);
}
void Settingan::mapSettingFromFirebase(const Value& item, std::string_view key) {
    Receive(key, Utiliti::ParseMapAsString(item, key));
}
void Settingan::mapSettingFromFirebase(const std::map<std::string, std::string>& item, std::string_view key) {
    Receive(key, Utiliti::ParseMapAsString(item, key));
}

// Keys A and B are stored as ";A;B", so no key may contain a semicolon. The new list replaces the
// former one.
void Settingan::SaveSettinganArr() {
    std::string keys;
    for (const auto& [key, value] : mapSetting) keys += kBetween + key;
    GlobalClass::instance->setSettingan(kKeyList, keys);
}

void Settingan::ReadSettinganArr() {
    const auto keys = getSettinganValue(kKeyList);
    if (!keys || keys->empty()) return;
    // The getters ask whether a key is in the map, so putting it there is what brings the stored
    // value into force.
    for (const auto& key : Utiliti::split(*keys, kBetween)) mapSetting[key] = getSettinganValue(key);
}

// ---- for developers -------------------------------------------------------------------------------------------------

namespace {
std::string Shown(const std::vector<int>& list) { return Utiliti::listToString(list, "-"); }
template <class Plain>
std::string Shown(const Plain& value) {
    return text(value);
}

const char* SourceOf(std::string_view key) {
    const auto* shell = AppManager_Script::instance.get();
    return !IsReceived(key) ? "default" : shell && shell->isPlayOffline ? "stored" : "server";
}

template <class Result>
std::string Row(std::string_view key, const Result& value, std::string_view note) {
    return text(key, " = ", Shown(value), "   ", SourceOf(key), note.empty() ? "" : "   ", note, "\n");
}

/// Every placement that the server has named, and the default for all others.
std::string RowsByPlacement(std::string_view prefix, int standard, std::string_view note) {
    // The star stands for the placements that the server has not named; a received key that starts
    // with the prefix gets a row of its own below.
    std::string rows = Row(text(prefix, "*"), standard, note);
    for (const auto& [key, value] : Settingan::mapSetting)
        if (key.starts_with(prefix)) rows += Row(key, setting::Number::read(key, standard), "");
    return rows;
}
}   // namespace

std::string Settingan::Describe() {
    std::string rows;
    // The getters for item prices are declared after the table and are not part of it, so the
    // prices get their rows here.
    for (const WalletItem& item : kWalletItems)
        if (item.price) rows += Row(item.priceSetting, PriceOf(item), text("coins for five ", item.name, " items"));
// The table that makes the getters in the class makes rows here, because both macros are defined
// anew before it is included.
#define SETTING(Kind, getter, KEY, standard, note) rows += Row(KEY, getter(), note);
#define SETTING_BY_PLACEMENT(getter, KEY, standard, note) rows += RowsByPlacement(KEY, KEY##DEFAULT, note);
#include "config/settings_table.inc"
#undef SETTING
#undef SETTING_BY_PLACEMENT
    return rows;
}
