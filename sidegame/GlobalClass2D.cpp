/*
 * Keeps small values as encrypted preferences, one for each key, and builds an install id and a
 * first-use mark on them. Saves go through saveData, which encrypts with KUNCI_DATA() and flushes
 * at once; reads go through getData, which falls back to the caller's default. Both sides must get
 * the same password, or what was stored before can no longer be read.
 */
#include "sidegame/GlobalClass2D.hpp"

#include "core/GlobalClass.hpp"
#include "core/SecureDevicePrefs.hpp"
#include "core/Utiliti.hpp"
#include "engine/device/preferences.hpp"

// Looked up at each use, so a changed setting applies from the next read or write on, while values
// already stored keep the password they were written with.
std::string GlobalClass2D::KUNCI_DATA() { return Preferences::get("KUNCI_DATA", "k7vq3mzt5wbn8yhj"); }

GlobalClass& GlobalClass2D::getInstanceStatic() {
    if (!instance) instance = new GlobalClass;   // lives as long as the program
    return *instance;
}

// A failed flush is only logged; callers of saveData and deleteData are not told.
static void WriteSmallStore() {
    if (!Preferences::flush()) logLine("Error the preferences could not be written");
}

void GlobalClass2D::saveData(std::string_view key, std::string_view data) {
    SecureDevicePrefs::SetString(key, data, KUNCI_DATA());
    WriteSmallStore();
}

void GlobalClass2D::saveDataInt(std::string_view key, int data) { saveData(key, text(data)); }

void GlobalClass2D::deleteData(std::string_view key) {
    // The old value is overwritten with a blank before its key is removed, and one flush then
    // covers both steps.
    SecureDevicePrefs::SetString(key, " ", KUNCI_DATA());
    SecureDevicePrefs::DeleteString(key);
    WriteSmallStore();
}

std::string GlobalClass2D::getData(Key key, std::string_view def) const {
    // No key and an unknown key both give the default without a log line; only a value that is
    // there but cannot be read is logged.
    if (!key || !SecureDevicePrefs::HasKey(*key)) return std::string(def);
    const auto value = SecureDevicePrefs::Read(*key, KUNCI_DATA());
    if (!value) logLine("Error ", *key, " cannot be read with this password");
    return value.value_or(std::string(def));
}

int GlobalClass2D::getDataInt(Key key, int def) const {
    // The default travels as text: with def 5 a missing key yields "5", which parses back to 5.
    // The error branch is thus for a stored value that is no number, and key is set there.
    const auto number = Utiliti::wholeNumber(getData(key, text(def)));
    if (!number) logLine("Error ", *key, " holds no whole number");
    return number.value_or(def);
}

std::string GlobalClass2D::getRandomId() { return GlobalClass::getRandomId(8); }

std::string GlobalClass2D::getHashAplikasi() {
    // Milliseconds from the start of year 1 to 1970: 719162 days of 86400000 ms. The sum is right
    // only while Utiliti::now() counts in milliseconds.
    constexpr int64_t kYearOneTo1970_ms = 62'135'596'800'000;
    // An empty answer means that no id is there or that it cannot be read; in both cases a new one
    // is made and saved over it.
    if (std::string known = getData(HASH_APLIKASI, ""); !known.empty()) return known;
    const std::string made = text(Utiliti::now().time_since_epoch().count() + kYearOneTo1970_ms, "-", getRandomId());
    saveData(HASH_APLIKASI, made);
    return made;
}

// Asking changes the answer: the first call stores the mark, so a second caller gets false. Keep
// the result if several places need it.
bool GlobalClass2D::isUserBaru() {
    if (!getData(USER_BARU, "").empty()) return false;
    saveData(USER_BARU, "WOKE");
    return true;
}
