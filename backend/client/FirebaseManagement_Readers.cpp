/*
 * Fills the settings, the adverts and the list of other games from the backend's records. The Init
 * methods bind a place and start a routine that reads it once, except that shipped settings can
 * take the place of the first read. Adverts get their listeners straight away; settings get theirs
 * only after the read, through a mark that onUpdate picks up. Advert and game records are checked
 * field by field, and an incomplete one is skipped without stopping the rest.
 */
#include "backend/client/FirebaseManagement.hpp"
#include "backend/files/StorageManager_Script.hpp"
#include "community/profiles/GameLain.hpp"
#include "config/Settingan.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"
#include "monetisation/Iklan.hpp"

// ---- settings -------------------------------------------------------------------------------------------------------

void FirebaseManagement::InitFirebaseSetting() {
    // When the shipped settings are taken, mDatabaseRefSetting stays unbound and ReadSettings does
    // not run, so its mark is not set and onUpdate adds no settings listener on that account.
    if (ENABLE_SETTINGAN_OFFLINE_AWAL && UseShippedSettings()) return;
    mDatabaseRefSetting = Path(TABLE_SOCCER_SETTING, GlobalClass::APP_ID);
    start(ReadSettings());
}

/// Once on each device: the settings of the day on which the game was built.
bool FirebaseManagement::UseShippedSettings() {
    auto& files = *StorageManager_Script::instance;
    if (files.isSettinganOfflineUdehPernah()) return false;
    const auto settings = files.Get_Settingan();
    if (!settings || settings->empty()) {
        logLine("Coba Load Settingan dari Local GAGAL - Kosong");
        return false;
    }
    for (const auto& [key, value] : *settings) Settingan::mapSettingFromFirebase(*settings, key);
    // Marked only after the settings have been taken over, so a missing or empty file is tried
    // again at the next start.
    files.setSettinganOfflineUdehPernah();
    return true;
}

Routine FirebaseManagement::ReadSettings() {
    const auto settings = co_await backend.read(*mDatabaseRefSetting);
    // An empty answer changes and saves nothing, so the settings from before remain in use.
    if (!settings->map().empty()) {
        for (const auto& [key, value] : settings->map()) {
            if (value.isMap()) logLine("Parse Error tp GPP ", key, " is no plain value");
            else Settingan::mapSettingFromFirebase(*settings, key);
        }
        Settingan::SaveSettinganArr();
    }
    isAddListenerSetting = true;   // whatever came: prices and bonuses also follow settings that come later
}

void FirebaseManagement::HandleValueChangedSettingan(const News& child, bool /*isAdd*/) {
    if (!child.problem.empty()) return logLine(child.problem);
    // Only for this run, and getters read the stored copy: it counts after the next start.
    if (!child.value.isMap()) Settingan::mapSetting[child.key] = child.value.text();
}

// ---- adverts --------------------------------------------------------------------------------------------------------

static std::optional<std::string> TextOf(const Value& record, std::string_view field) {
    const std::string* text = record[field].asText();
    return text ? std::optional(*text) : std::nullopt;
}

/// Nothing when a field is missing or has another type.
static std::optional<Iklan> ReadAdvert(const Value& record) {
    Iklan advert;
    const std::pair<std::string*, const char*> texts[] = {
        {&advert.firebase_key, "firebase_key"},
        {&advert.pesan, "pesan"},
        {&advert.gambar, "gambar"},
        {&advert.video, "video"},
        {&advert.link, "link"},
        {&advert.start_date, "start_date"},
        {&advert.end_date, "end_date"}};
    for (const auto& [field, name] : texts) {
        auto value = TextOf(record, name);
        if (!value) return {};
        *field = std::move(*value);
    }
    const std::pair<int*, const char*> numbers[] = {
        {&advert.display_mode, "display_mode"},
        {&advert.start_time, "start_time"},
        {&advert.end_time, "end_time"},
        {&advert.status, "status"},
        {&advert.periodic, "periodic"}};
    for (const auto& [field, name] : numbers) {
        // Numbers are parsed from their text form, and a single one that is not whole refuses the
        // entire advert.
        const auto value = Utiliti::wholeNumber(record[name].text());
        if (!value) return {};
        *field = *value;
    }
    // Existence is asked for separately, because whole() and text() hand back a plain value that
    // would not show that the field is missing.
    if (!record["last_update"].exists() || !record["last_update_str"].exists()) return {};
    advert.last_update = record["last_update"].whole();
    advert.last_update_str = record["last_update_str"].text();
    return advert;
}

void FirebaseManagement::InitFirebaseIklan() {
    mDatabaseRefIklan = Path(Iklan::TABLE);
    // The read and the listeners may answer in either order. ReadAdverts clears the list before it
    // fills it, and HandleValueChangedIklan replaces the entry whose firebase_key it already
    // knows, so an advert that comes both ways is not entered twice.
    start(ReadAdverts());
    backend.listen(
        this, *mDatabaseRefIklan, On::Added, [this](const News& child) { HandleValueChangedIklan(child, true); });
    backend.listen(
        this, *mDatabaseRefIklan, On::Changed, [this](const News& child) { HandleValueChangedIklan(child, false); });
    backend.listen(
        this, *mDatabaseRefIklan, On::Removed, [this](const News& child) { HandleValueChangedIklanRemove(child); });
}

Routine FirebaseManagement::ReadAdverts() {
    const auto adverts = co_await backend.list(*mDatabaseRefIklan, {"urutan"});
    if (adverts->empty()) co_return;
    // Cleared only once there is something to put in; an empty answer leaves the present adverts
    // standing.
    Iklan::listIklan.clear();
    for (const Child& child : *adverts) {
        if (auto advert = ReadAdvert(child.value)) Iklan::listIklan.push_back(std::move(*advert));
        else logLine("iklan/", child.key, " is no advert and was skipped.");
    }
    // Each method here that changes listIklan ends its change with this call; a new one has to do
    // the same.
    Iklan::Reindex();
}

void FirebaseManagement::HandleValueChangedIklan(const News& child, bool /*isAdd*/) {
    if (!child.problem.empty()) return logLine(child.problem);
    auto advert = ReadAdvert(child.value);
    // A changed record that has become incomplete leaves the entry already in the list as it was.
    if (!advert) return;
    const auto known = std::ranges::find(Iklan::listIklan, advert->firebase_key, &Iklan::firebase_key);
    if (known != Iklan::listIklan.end()) *known = std::move(*advert);
    else Iklan::listIklan.push_back(std::move(*advert));
    Iklan::Reindex();
    if (!isSaveAllDoneOnce) return;
    Iklan::save();
    Iklan::Load();
}

void FirebaseManagement::HandleValueChangedIklanRemove(const News& child) {
    if (!child.problem.empty()) return logLine(child.problem);
    // Looks for the child's key, whereas entries are stored with the firebase_key field of their
    // record. The two must be equal for a removal to find its advert.
    const auto known = std::ranges::find(Iklan::listIklan, child.key, &Iklan::firebase_key);
    // News without a record in it removes nothing, and neither does a key that is not in the list.
    if (child.value.isMap() && known != Iklan::listIklan.end()) Iklan::listIklan.erase(known);
    Iklan::Reindex();
}

// ---- our other games ------------------------------------------------------------------------------------------------

void FirebaseManagement::InitFirebaseGameLain() {
    mDatabaseRefGameLain = Path(GameLain::TABLE);
    start(ReadOtherGames());
}

Routine FirebaseManagement::ReadOtherGames() {
    const auto games = co_await backend.list(*mDatabaseRefGameLain, {"urutan"});
    if (games->empty()) co_return;
    GameLain::listGameLain.clear();
    for (const Child& child : *games) {
        const auto key = TextOf(child.value, "firebase_key"), message = TextOf(child.value, "pesan"),
                   picture = TextOf(child.value, "gambar"), link = TextOf(child.value, "link");
        const auto place = Utiliti::wholeNumber(child.value["urutan"].text());
        // All five fields are needed; a "urutan" that is no whole number is enough to leave the
        // game out.
        if (!key || !message || !picture || !link || !place) {
            logLine("game_lain/", child.key, " is no game and was skipped.");
            continue;
        }
        OtherGame game;
        game.firebase_key = *key, game.pesan = *message, game.gambar = *picture, game.link = *link,
        game.urutan = *place;
        // Must stand before the move below, which would take the address out of game. The routine
        // receives its own copy of the string, so it can go on after this loop has ended. A
        // download that fails leaves the game in the list, only without a new picture in
        // mapGambar.
        start(DownloadFromFirebaseStorage(game.gambar));
        GameLain::listGameLain.push_back(std::move(game));
    }
}
