/*
 * Reads settings and leaderboards from text snapshots and remembers which boards may already come
 * from the server. Snapshots go through FindText, so a long enough shipped file wins over the
 * player's copy; Rows then turns the lines into the row type that is asked for. The unlocked ids
 * live in two maps and, joined by "-", in the GlobalClass store: Reload fills the maps at the
 * start, and Unlock extends both.
 */
#include "backend/files/StorageManager_Script.hpp"
#include "community/leaderboards/ScoreDuelFavorit.hpp"
#include "community/leaderboards/ScoreKlasemen.hpp"
#include "community/leaderboards/ScoreKontribusiTerbaik.hpp"
#include "community/leaderboards/ScoreTop.hpp"
#include "config/Settingan.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"
#include "monetisation/BonusManager_Script.hpp"

constexpr size_t kShortestSnapshot = 49, kShortestRow = 10;   // texts must be longer

StorageManager_Script::Text StorageManager_Script::Get_CacheDataFromStreamingAssets(std::string_view file) {
    return FindText(file, kShortestSnapshot);
}

// ---- settings -------------------------------------------------------------------------------------------------------

std::optional<std::map<std::string, std::string>> StorageManager_Script::Get_Settingan() const {
    const Text snapshot = Get_CacheDataFromStreamingAssets("settingan");
    // No text gives no result at all, while a text without a usable line gives an empty map.
    if (!snapshot || snapshot->empty()) return {};
    std::map<std::string, std::string> settings;
    // "AxSettinganxB" stores "B" under "A". A line with a second separator has three parts and is
    // skipped; when a key is repeated, the later line wins.
    for (const auto& line : Utiliti::split(*snapshot, "\n"))
        if (auto parts = Utiliti::split(line, "xSettinganx"); parts.size() == 2) settings[parts[0]] = parts[1];
    return settings;
}

bool StorageManager_Script::isSettinganOfflineUdehPernah() const {
    return GlobalClass::instance->getDataInt(SETTINGAN_OFFLINE, 0) > 0;
}
void StorageManager_Script::setSettinganOfflineUdehPernah() {
    GlobalClass::instance->saveDataInt(SETTINGAN_OFFLINE, 1);
}

// ---- boards ---------------------------------------------------------------------------------------------------------

template <class Row>
std::optional<std::vector<Row>> StorageManager_Script::Rows(std::string_view datapathVal) {
    // Row needs a static fromStringCache that takes one line. LocalName is applied here because
    // FindText uses names as they are.
    Text snapshot = Get_CacheDataFromStreamingAssets(LocalName(datapathVal));
    // A file without a year stands for every year that has none of its own.
    const std::string_view anyYear = datapathVal.substr(0, datapathVal.rfind('/'));
    // If "top/yearly/2024" has no file, "top/yearly" is tried as "top_yearly". Without a "/"
    // before "yearly" there is no such second try.
    if (!snapshot && anyYear.ends_with("/yearly")) snapshot = Get_CacheDataFromStreamingAssets(LocalName(anyYear));
    if (!snapshot) return {};
    std::vector<Row> rows;
    // Leaves out blank lines and others of up to 10 units. The result can thus be an empty list,
    // which differs from none: the file was there.
    for (const auto& line : Utiliti::split(*snapshot, "\n"))
        if (Utiliti::length(line) > kShortestRow) rows.push_back(Row::fromStringCache(line));
    return rows;
}

std::optional<std::vector<ScoreTop>> StorageManager_Script::Get_TopGlobal(std::string_view datapathVal) const {
    return Rows<ScoreTop>(datapathVal);
}
std::optional<std::vector<ScoreKontribusiTerbaik>> StorageManager_Script::Get_KontribusiTerbaik(
    std::string_view datapathVal) const {
    return Rows<ScoreKontribusiTerbaik>(datapathVal);
}
std::optional<std::vector<ScoreKlasemen>> StorageManager_Script::Get_Klasemen(std::string_view datapathVal) const {
    return Rows<ScoreKlasemen>(datapathVal);
}
std::vector<ScoreDuelFavorit> StorageManager_Script::Get_Klasemen_Clasico(std::string_view datapathVal) const {
    // Here a missing file and a file without usable rows look the same to the caller.
    return Rows<ScoreDuelFavorit>(datapathVal).value_or(std::vector<ScoreDuelFavorit>());
}

// ---- which boards come from the server ------------------------------------------------------------------------------

void StorageManager_Script::Unlock(Ids& known, const char* key, int id) {
    // Keeps an id from being appended to the stored text again on each call.
    if (known.contains(id)) return;
    known[id] = id;
    const std::string stored = GlobalClass::instance->getData(key, "");
    // With "3-7" stored, id 9 makes "3-7-9"; the first id stands alone, without a separator.
    GlobalClass::instance->saveData(key, stored.empty() ? text(id) : text(stored, "-", id));
}

void StorageManager_Script::Reload(Ids& known, const char* key) {
    // Adds to the map without clearing it, so a restart keeps the ids unlocked so far. A text that
    // gives no numbers adds nothing.
    for (const int id : Utiliti::splitToIntArr(GlobalClass::instance->getData(key, ""), "-").value_or(Utiliti::Ints()))
        known[id] = id;
}

void StorageManager_Script::SetKontribusi_AllowUpdateFromServer(int tim) {
    Unlock(mapKontribusiTerbaik, TABLE_KONTRIBUSI_TERBAIK, tim);
}
void StorageManager_Script::SetKlasemen_AllowUpdateFromServer(int gameid) {
    Unlock(mapKlasemen, TABLE_KLASEMEN_ALLOW, gameid);
}

bool StorageManager_Script::IsKontribusiTerbaikFromServerAllowed(int tim) const {
    // One of three conditions is enough: a bonus day after the first, an unlocked id, or the
    // setting at 0. The other kind of board below has no such setting.
    return BonusManager_Script::instance->GetDayNumOfBonus() > 1 || mapKontribusiTerbaik.contains(tim) ||
           Settingan::getEnableSuporterTerbaikOfflineAwal() == 0;
}
bool StorageManager_Script::IsKlasemenFromServerAllowed(int gameId) const {
    return BonusManager_Script::instance->GetDayNumOfBonus() > 1 || mapKlasemen.contains(gameId);
}
