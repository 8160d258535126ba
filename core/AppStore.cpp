/*
 * Keeps the game's values in memory and passes changes to a writer that saves them. Set puts a
 * value into mapData, which is read from, and into changes, which the next Save hands over and
 * empties. Loading tries the known passwords on the saved entry and runs before ready is set.
 * After that onUpdate decides when to save, and onDisable and MayClose save what is left. Flags
 * carry the state between them: something changed, a save is asked for, the last one failed, the
 * player is still to be told.
 */
#include "core/AppStore.hpp"

#include "content/BundleMatch.hpp"
#include "content/BundleTeam.hpp"
#include "core/MyLogger.hpp"
#include "core/SaveUnderWay.hpp"
#include "core/SecureDevicePrefs.hpp"
#include "core/SplashManager_Script.hpp"
#include "core/StorePassword.hpp"
#include "core/Utiliti.hpp"
#include "engine/device/preferences.hpp"
#include "match/engine/InGameState_Script.hpp"

constexpr float kSaveEvery_s = 10;
constexpr size_t kShortestText = 11;   // nothing shorter can hold an entry

// ---- values ---------------------------------------------------------------------------------------------------------

std::string AppStore::getData(std::string_view key, std::string_view def) const {
    const auto found = mapData.find(key);
    return found == mapData.end() ? std::string(def) : found->second.value_or("");
}

// A missing key and a value that is none both give nullopt; an empty text comes back as an empty
// text.
std::optional<std::string> AppStore::getData(std::string_view key, std::nullopt_t) const {
    const auto found = mapData.find(key);
    return found == mapData.end() ? std::nullopt : found->second;
}

void AppStore::saveData(std::string_view key, MaybeText data) {
    Set(key, data);
    mapDataUpdate = true;
}

int AppStore::getDataInt(std::string_view key, int def) const {
    const auto found = mapData.find(key);
    if (found == mapData.end()) return def;
    const auto number = Utiliti::wholeNumber(found->second);
    if (!number) MyLogger::LogAE(text("Error ", key, " holds no whole number: ", found->second.value_or("nothing")));
    return number.value_or(def);
}

void AppStore::saveDataInt(std::string_view key, int data) { saveData(key, text(data)); }

void AppStore::deleteData(std::string_view key) {
    if (const auto found = mapData.find(key); found != mapData.end()) {
        mapData.erase(found);
        // The entry without a value tells the next save that the key has gone; erasing it from
        // mapData alone would leave changes silent about it.
        changes.insert_or_assign(std::string(key), std::nullopt);
    }
    mapDataUpdate = true;
}

int AppStore::GetAppId() const { return 401; }

// ---- records that are only cached -----------------------------------------------------------------------------------

static bool Contains(std::string_view key, std::string_view part) { return key.find(part) != key.npos; }

/// Power tables are never saved, team and competition records only while their caches are on.
static bool IsDropped(std::string_view key) {
    return Contains(key, "PLAYER_PERFORMANCE_TABLE_") ||
           (!BundleTeam::ENABLE_CACHE && Contains(key, "TABLE_CACHE_TEAM_")) ||
           (!BundleMatch::ENABLE_CACHE && Contains(key, "TABLE_CACHE_MATCH_"));
}

// Does not raise mapDataUpdate; saveData does that. Loading comes through here too and so asks for
// no save by itself, yet the loaded values are in changes and go along with the first one.
void AppStore::Set(std::string_view key, MaybeText data) {
    std::optional<std::string> value(data);
    changes.insert_or_assign(std::string(key), value);
    mapData.insert_or_assign(std::string(key), std::move(value));
    // Spares DropCachedRecords a walk over the whole map. It works because each name in IsDropped
    // contains "TABLE_"; a new one must as well.
    if (Contains(key, "TABLE_")) cachedKeys.emplace(key);
}

void AppStore::DropCachedRecords() {
    std::erase_if(cachedKeys, [this](const std::string& key) {
        if (!IsDropped(key)) return false;
        MyLogger::Log(text("Iterate key ", key, " ===> IGNORED"));
        mapData.erase(key);
        // Gone from memory and, through changes, from the saved text too.
        changes.insert_or_assign(key, std::nullopt);
        return true;
    });
}

// ---- the saved text -------------------------------------------------------------------------------------------------

std::string AppStore::mapToString() {
    DropCachedRecords();
    return store_text::write(mapData);
}

void AppStore::stringToMap(std::string_view text) {
    store_text::read(text, [this](std::string key, std::string value) {
        if (!IsDropped(key)) Set(key, value);
    });
}

static void TellOfTheSave(const char* notice) {
    logLine("The saved game: ", notice);
    SplashManager_Script::Notify(notice);
}

void AppStore::LoadMapFromDB() {
    const auto passwords = KnownStorePasswords();
    if (SecureDevicePrefs::TakeBack(kEntry, store_text::isOne, passwords)) TellOfTheSave("UI_SAVE_TAKEN_BACK");
    // Asked after TakeBack, so that it sees the entry as that call has left it.
    const bool saved = SecureDevicePrefs::HasKey(kEntry);
    if (Preferences::wereDamaged()) TellOfTheSave(saved ? "UI_SAVE_SET_ASIDE" : "UI_SAVE_LOST");
    // When the preferences are unreadable the player is told right here, so a failing save does
    // not tell him again until one is asked for expressly.
    tellsOfFailure = !Preferences::areUnreadable();
    if (!tellsOfFailure) TellOfTheSave("UI_SAVE_UNREADABLE");
    if (!saved) return;
    for (const std::string& password : passwords) {
        const auto text = SecureDevicePrefs::Read(kEntry, password);
        // A text counts when it decrypts and also has the form of a store; otherwise the next
        // password is tried.
        if (!text || !store_text::isOne(*text)) continue;
        KeepStorePassword(password);
        // A shorter text is a valid store without entries: its password is kept and the load ends
        // well, with nothing to read.
        if (text->size() >= kShortestText) stringToMap(*text);
        return;
    }
    // Reached when there is an entry but no password opens it. It is set aside before any later
    // save could write over it.
    SecureDevicePrefs::SetAside(kEntry);
    KeepDamagedStorePasswords();
    TellOfTheSave("UI_SAVE_LOCKED");
}

void AppStore::ResetAll() {
    // Waits for a save under way, which could otherwise land after the empty text and bring the
    // old values back.
    writer.finish();
    SecureDevicePrefs::SetString(kEntry, "", StorePassword());
    Preferences::save();
}

// ---- when it is saved -----------------------------------------------------------------------------------------------

void AppStore::onWake() { object().keep = true; }

void AppStore::onStart() {
    LoadMapFromDB();
    APP_ID = GetAppId();
    APP_NAME = "ZQV_ANDROID_V2_";
    // Last, because SaveRest saves nothing until this is set: a store not loaded yet must not
    // replace the saved one.
    ready = true;
}

void AppStore::onUpdate() {
    if (writer.hasFailed()) {
        // The failed save had cleared the flags, so they are raised again. isOwed lets the timed
        // save run in a match too.
        mapDataUpdate = isOwed = true;
        if (std::exchange(tellsOfFailure, false)) TellOfTheSave("UI_SAVE_FAILED");
    }
    const auto* match = InGameState_Script::instance.get();
    // Until the match state exists and is set up, no save starts here; SaveRest does not depend on
    // it.
    if (!match || !InGameState_Script::initDone) return;
    timeToUpdateDB += Clock::realDelta;
    if (isAllowedToUpdate) return Save();
    // The time runs on during a match, so after one of 90 s a waiting change is saved in the first
    // frame outside it.
    if ((match->OnGameMode && !isOwed) || timeToUpdateDB <= kSaveEvery_s) return;
    if (mapDataUpdate) Save();
    else if (Preferences::changed()) Preferences::save();   // volumes and the like, which nobody else saves
    else return;
    timeToUpdateDB = 0;
}

void AppStore::Save() {
    // Must come before the next line clears the flag: after a save that was asked for, a failure
    // is worth telling again.
    tellsOfFailure |= isAllowedToUpdate;
    mapDataUpdate = isAllowedToUpdate = isOwed = false;
    // Before changes is handed over, so that the removals travel with this save.
    DropCachedRecords();
    writer.save(std::exchange(changes, {}));
}

void AppStore::SaveRest() {
    if ((mapDataUpdate || isAllowedToUpdate) && ready) Save();
    // Waits even when nothing new was saved, as an earlier save may still be writing.
    writer.finish();
}

/// The game ends, or its scene is taken down: what is not saved yet would be lost.
void AppStore::onDisable() { SaveRest(); }

bool AppStore::MayClose() {
    constexpr double kAsksAgainAfter_s = 30;
    SaveRest();
    if (!IsSaveUnderWay() || Preferences::areUnreadable()) return true;
    // Asked at 200 s for the first time, 200 - (-100) = 300 is not below 30, so the window stays
    // open and the player is told. Asked again at 212 s, 12 is below 30 and it may close.
    if (Clock::real - std::exchange(askedToClose_s, Clock::real) < kAsksAgainAfter_s) return true;
    TellOfTheSave("UI_SAVE_FAILED");
    return false;
}
