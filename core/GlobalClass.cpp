#include "core/GlobalClass.hpp"

#include "app/AppManager_Script.hpp"
#include "config/Settingan.hpp"
#include "content/BundleManager_Script.hpp"
#include "core/Utiliti.hpp"
#include "engine/control/control.hpp"
#include "engine/device/machine.hpp"
#include "engine/device/preferences.hpp"

static auto storeExposed = Exposed<GlobalClass>("GlobalClass");

void GlobalClass::onWake() {
    AppStore::onWake();
    Control::store({.get = [](const std::string& key) { return instance->getData(key); },
                    .set = [](const std::string& key, const std::string& value) { instance->saveData(key, value); }});
    Control::report("settings", Settingan::Describe);
}

// ---- the install ----------------------------------------------------------------------------------------------------

static std::string RandomText(std::string_view signs, int num) {
    std::string text;
    while (num-- > 0) text += signs[size_t(chance.whole(0, int(signs.size()) - 1))];
    return text;
}
std::string GlobalClass::getRandomId(int num) {
    return RandomText("ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789", num);
}
std::string GlobalClass::getRandomIdNext(int num) {
    return RandomText("abcdefghijklmnopqrstuvwxyz0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789", num);
}

std::string GlobalClass::getHashAplikasi() {
    const std::string known = getData(HASH_APLIKASI, "");
    if (!known.empty()) return known;
    const std::string time = text(100000 + Utiliti::now().time_since_epoch().count() % 100000).substr(1);
    const std::string id = text(getRandomId(3), "_", getRandomIdNext(3), "_", time);
    setHashAplikasi(id);
    return id;
}

bool GlobalClass::isUserBaru() {
    if (!getData(USER_BARU, "").empty()) return false;
    saveData(USER_BARU, "NEW_ERA");
    return true;
}

std::string GlobalClass::getGameIdentifier() const {
    const std::string package = Machine::packageId;
    return Utiliti::replace(package.empty() ? APP_NAME : package, ".", "_");
}

std::optional<std::string> GlobalClass::WithoutDots(MaybeText name) {
    if (!name) return {};
    return Utiliti::replace(*name, "...", "");
}

int GlobalClass::getTimJagoan(int gameId, int def) {
    const int team = getDataInt(text(TEAM_JAGOAN, gameId), def);
    const auto* content = BundleManager_Script::instance.get();
    if (content && content->mapTeam.contains(team)) return team;
    // A favourite is forgotten only when no team that is still to come can be it.
    if (content && content->isLoadedCompletely) setTimJagoan(gameId, -1);
    return -1;
}

// ---- the device -----------------------------------------------------------------------------------------------------

struct MemoryClass {
    int below_MB, inMatches, inMenus;
};
static const MemoryClass& ThisMachine() {
    static constexpr MemoryClass classes[] = {
        // the first row whose limit lies above the memory wins
        {1600, 23, 15},
        {3300, 27, 20},
        {4300, 33, 25},
        {INT32_MAX, 35, 27}};
    const MemoryClass* found = classes;
    while (Machine::memory_MB() >= found->below_MB) ++found;
    return *found;
}

int GlobalClass::GetTargetFrameRate() {
    const auto* shell = AppManager_Script::instance.get();
    return shell && shell->isFrameRateTest ? shell->isFrameRateTestValue : ThisMachine().inMatches;
}
int GlobalClass::GetTargetFrameRate_Menu() { return ThisMachine().inMenus; }

void GlobalClass::SetMenuVolume(float val) { Preferences::set(AUDIO_VOLUME_MENU, val); }
float GlobalClass::GetMenuVolume() { return Preferences::getFloat(AUDIO_VOLUME_MENU, 0.5f); }
void GlobalClass::SetGameVolume(float val) { Preferences::set(AUDIO_VOLUME_GAME, val); }
float GlobalClass::GetGameVolume() { return Preferences::getFloat(AUDIO_VOLUME_GAME, 0.5f); }
