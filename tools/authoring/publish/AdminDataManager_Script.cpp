/*
 * Writes the default settings, promotions, boards and quotes of several apps to the backend.
 * UpdateContent waits until the game and its data are ready and then calls the four Save methods,
 * which go through their app groups. Settings pass through SaveSettings, which writes key by key,
 * and the other content through SaveForApps, which writes a whole node per app. The Save methods
 * send their updates without waiting, so UpdateContent ends with a read that is answered after
 * them.
 */
#include "tools/authoring/publish/AdminDataManager_Script.hpp"

#include "backend/client/FirebaseManagement.hpp"
#include "content/ClassTeam.hpp"
#include "core/GlobalClass.hpp"
#include "core/MyLogger.hpp"
#include "engine/base/files.hpp"
#include "engine/device/folders.hpp"

static auto adminExposed = Exposed<AdminDataManager_Script>("AdminDataManager_Script").FIELD(done);

// Looks the instance up at each call and needs it to exist by then.
static FirebaseManagement& client() { return *FirebaseManagement::instance; }

Routine AdminDataManager_Script::UpdateContent() {
    // Reset first, so that a second run is not taken for finished while it still waits.
    done = false;
    co_await GameSeconds(2);
    co_await Until([] { return GlobalClass::ready; });
    co_await Until([] { return client().firebaseReady; });
    co_await Until([] { return ClassTeam::isInitTimDone; });
    MyLogger::Log("UpdateContent Start");
    SaveSetting();
    SavePromo();
    SaveBanner();
    SaveQuote();
    MyLogger::Log("UpdateContent End");
    // The updates' own answers are not looked at, so done tells that the backend has worked
    // through them, not that it accepted each one.
    co_await backend.read(Path(client().TABLE_SOCCER_SETTING));   // answered after all that was written before it
    done = true;
}

// Reads the accounts anew at each call, so an edited file counts without a restart. A file that
// cannot be read is treated as an empty one.
ServerDefaults AdminDataManager_Script::Defaults() {
    return ServerDefaults(readFile(Folders::assets() + "/backend/accounts.tsv").value_or(""));
}

// ---- settings: each key is set on its own, so others of the node stay -----------------------------------------------

void AdminDataManager_Script::SaveSettings(int appId, const Value::Map& settings) {
    std::map<Path, Value> changes;
    // The key is part of the path: setting HARGA_BANANA for 401 changes table/401/HARGA_BANANA and
    // nothing beside it.
    for (const auto& [key, value] : settings) changes[Path(client().TABLE_SOCCER_SETTING, appId, key)] = value;
    backend.update(std::move(changes));
}

void AdminDataManager_Script::SaveSetting() {
    SaveSetting_Quarrix_Android();
    SaveSetting_Quarrix_IOS();
    SaveSetting_Indonesia_New();
}
void AdminDataManager_Script::SaveSetting_Quarrix_Android() { SaveSettings(401, Defaults().Settings(401)); }
void AdminDataManager_Script::SaveSetting_Quarrix_IOS() { SaveSettings(402, Defaults().Settings(402)); }
void AdminDataManager_Script::SaveSetting_Indonesia_New() {
    const Value::Map settings = Defaults().Settings(203);
    // Printed before it is saved: cetak checks that each value is text, and so a wrong one is met
    // before anything of 203 is sent.
    cetak(settings);
    SaveSettings(203, settings);
}

void AdminDataManager_Script::cetak(const Value::Map& map) {
    // Gathers lines of the form "key,value" and logs them in one piece at the end, apart from the
    // progress lines.
    std::string all;
    for (const auto& [key, value] : map) {
        check(value.isText(), key, " is no text");
        logLine("Iterate ", key);
        all += text(key, ",", value.text(), "\n");
    }
    logLine(all);
}

// ---- promotions, boards and quotes: an app's whole content is replaced ----------------------------------------------

void AdminDataManager_Script::SaveForApps(const std::string& table, std::initializer_list<int> appIds,
                                          const Value::Map& content) {
    std::map<Path, Value> changes;
    // The path ends at the app, so whatever the node held is replaced by content. {102, 300} makes
    // two entries, which go out in one update.
    for (const int appId : appIds) changes[Path(table, appId)] = content;
    backend.update(std::move(changes));
}

// The groups get the same promotions and differ in their app ids alone. No app is in two groups,
// so their order does not matter.
void AdminDataManager_Script::SavePromo() {
    SavePromo_Quelvara();
    SavePromo_Indonesia();
    SavePromo_Quarrix_Android();
    SavePromo_Quarrix_IOS();
}
void AdminDataManager_Script::SavePromo_Quelvara() {
    SaveForApps(client().TABLE_SOCCER_PROMO, {102, 300}, ServerDefaults::Promotions());
}
void AdminDataManager_Script::SavePromo_Indonesia() {
    SaveForApps(client().TABLE_SOCCER_PROMO, {203, 101, 201}, ServerDefaults::Promotions());
}
void AdminDataManager_Script::SavePromo_Quarrix_Android() {
    SaveForApps(client().TABLE_SOCCER_PROMO, {401}, ServerDefaults::Promotions());
}
void AdminDataManager_Script::SavePromo_Quarrix_IOS() {
    SaveForApps(client().TABLE_SOCCER_PROMO, {402}, ServerDefaults::Promotions());
}

// Follows the groups of SavePromo, with the same boards for each.
void AdminDataManager_Script::SaveBanner() {
    SaveBanner_Quelvara();
    SaveBanner_Indonesia();
    SaveBanner_Quarrix_Android();
    SaveBanner_Quarrix_IOS();
}
void AdminDataManager_Script::SaveBanner_Quelvara() {
    SaveForApps(client().TABLE_SOCCER_BANNER_FIELD, {102, 300}, ServerDefaults::Boards());
}
void AdminDataManager_Script::SaveBanner_Indonesia() {
    // This list is longer than the one for promotions and quotes: 105 and 106 receive boards
    // alone.
    SaveForApps(client().TABLE_SOCCER_BANNER_FIELD, {203, 201, 101, 105, 106}, ServerDefaults::Boards());
}
void AdminDataManager_Script::SaveBanner_Quarrix_Android() {
    SaveForApps(client().TABLE_SOCCER_BANNER_FIELD, {401}, ServerDefaults::Boards());
}
void AdminDataManager_Script::SaveBanner_Quarrix_IOS() {
    SaveForApps(client().TABLE_SOCCER_BANNER_FIELD, {402}, ServerDefaults::Boards());
}

// The apps here are the same as in SavePromo, so an app added to one group usually concerns both.
void AdminDataManager_Script::SaveQuote() {
    SaveQuote_Quelvara();
    SaveQuote_Indonesia();
    SaveQuote_Quarrix_Android();
    SaveQuote_Quarrix_IOS();
}
void AdminDataManager_Script::SaveQuote_Quelvara() {
    SaveForApps(client().TABLE_SOCCER_QUOTE, {102, 300}, ServerDefaults::Quotes());
}
void AdminDataManager_Script::SaveQuote_Indonesia() {
    SaveForApps(client().TABLE_SOCCER_QUOTE, {201, 203, 101}, ServerDefaults::Quotes());
}
void AdminDataManager_Script::SaveQuote_Quarrix_Android() {
    SaveForApps(client().TABLE_SOCCER_QUOTE, {401}, ServerDefaults::Quotes());
}
void AdminDataManager_Script::SaveQuote_Quarrix_IOS() {
    SaveForApps(client().TABLE_SOCCER_QUOTE, {402}, ServerDefaults::Quotes());
}

/// The names that a remote configuration would have: "401_HARGA_BANANA". They are only checked.
void AdminDataManager_Script::SaveToFirebaseRemoteConfig(int appId, const Value::Map& map) {
    Value::Map named;
    for (const auto& [key, value] : map) {
        // Stops at the first value that is not text, so the closing log line appears only when all
        // have passed.
        check(value.isText(), key, " is no text");
        named[text(appId, "_", key)] = value;
    }
    logLine("RemoteConfig BARU configured and ready!");
}
