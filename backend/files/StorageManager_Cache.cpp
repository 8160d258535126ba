/*
 * Keeps downloaded pictures on the disk and clears them out together after a number of days of
 * play. Their file names are collected in mapImageSpriteCache and mirrored as one joined string in
 * the GlobalClass store, so that a later run still knows what to delete. ValidateCache reads that
 * store and merges its names into the map before it counts the days, because PurgeCache deletes
 * just what the map holds.
 */
#include <filesystem>

#include "app/AppManager_Script.hpp"
#include "backend/files/StorageManager_Script.hpp"
#include "config/Settingan.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"
#include "engine/base/bitmap.hpp"
#include "engine/base/files.hpp"
#include "engine/device/folders.hpp"

constexpr std::string_view kCachePrefix = "cache_";

static void ShowCacheProgress(std::string_view what) {
    if (auto* shell = AppManager_Script::instance.get())
        shell->UpdatePreProgressDetail(text("Loading Storage : Validate Cache : ", what));
}

/// Locations come from the server: what separates the names in the stored list must not stand in one.
std::string StorageManager_Script::CacheName(std::string_view lokasi) {
    // "banner/iklan-1.png" becomes "cache_banner_iklan-1.png". A name that already has the prefix
    // keeps it as it is, so applying this twice gives the same name.
    std::string name = Utiliti::replace(LocalName(lokasi), ";", "%3B");
    return name.starts_with(kCachePrefix) ? name : text(kCachePrefix, name);
}

PicturePtr StorageManager_Script::GetImageSpriteCache(std::string_view lokasi) {
    if (lokasi.empty()) return nullptr;
    const std::string name = CacheName(lokasi);
    auto picture = GetImageSpriteFromLocal_PersistentAsPriority(name);
    // Just the map learns the name here; the stored list gets it with the next Record.
    if (picture) mapImageSpriteCache[name] = name;
    return picture;
}

void StorageManager_Script::SaveCache(std::string_view lokasi, const Bitmap& tex) {
    LogWrite(text("StorageManager SaveCache ", lokasi));
    if (lokasi.empty()) return;
    const std::string name = CacheName(lokasi);
    const std::string path = pathIn(Folders::files(), name);
    check(!path.empty() && writeFile(path, pngBytes(tex)), name, " could not be written");
    // Comes after the check, so that a picture that could not be written is not listed.
    Record(name);
}

void StorageManager_Script::SaveCacheNew_MetaAja(std::string_view lokasi) {
    if (!lokasi.empty()) Record(CacheName(lokasi));
}

void StorageManager_Script::Record(const std::string& cacheName) {
    mapImageSpriteCache[cacheName] = cacheName;
    std::string names;
    // The whole map is written each time. The last ";" may leave an empty name when split, which
    // StoredCacheNames drops for want of the prefix.
    for (const auto& [name, same] : mapImageSpriteCache) names += name + ";";
    GlobalClass::instance->saveData(CACHE_CONTENT, names);
}

std::vector<std::string> StorageManager_Script::StoredCacheNames() const {
    auto names = Utiliti::split(GlobalClass::instance->getData(CACHE_CONTENT, ""), ";");
    // Nothing but pictures of the cache, whatever has come into the stored list.
    std::erase_if(names, [](const std::string& name) { return !name.starts_with(kCachePrefix) || !isFileName(name); });
    return names;
}

void StorageManager_Script::ValidateCache() {
    ShowCacheProgress("Checking");
    GlobalClass& store = *GlobalClass::instance;
    // Those of earlier runs belong to the list, too, or they would never be removed.
    for (const auto& name : StoredCacheNames()) mapImageSpriteCache[name] = name;

    const std::string today = Utiliti::getTanggalNoJam();
    OrderedMap<std::string, int> days;
    for (const auto& day : Utiliti::split(store.getData(CACHE_LAST_SAVE, ""), CACHE_UMUR_DELIMITED))
        if (!day.empty()) days[day];
    // Several starts on one day count once. With a maximum of 3, two earlier days and today make 3
    // and the cache is cleared; PurgeCache then stores a new day list with today alone.
    days[today];
    if (int(days.size()) >= Settingan::getUmurCacheMax()) return PurgeCache();

    std::string joined;
    for (const auto& [day, none] : days) joined += day + CACHE_UMUR_DELIMITED;
    LogWrite(text("CACHE_LAST_SAVE ", joined));
    store.saveData(CACHE_LAST_SAVE, joined);
    ShowCacheProgress("Updated");
}

void StorageManager_Script::PurgeCache() {
    ShowCacheProgress("Cleansing");
    for (const auto& [name, same] : mapImageSpriteCache) {
        std::error_code missing;   // somebody has removed it already
        // The path lies in the player's folder, so a shipped picture that a lookup has put into
        // the map stays.
        std::filesystem::remove(pathIn(Folders::files(), name), missing);
    }
    mapImageSpriteCache.clear();
    GlobalClass::instance->saveData(CACHE_LAST_SAVE, Utiliti::getTanggalNoJam());
    GlobalClass::instance->saveData(CACHE_CONTENT, "");
    ShowCacheProgress("Cleansing Done");
}
