/*
 * Brings a team's record and its files onto the machine and hands out names and pictures from
 * them. Load() only marks the team as INITIAL; onUpdate later starts LoadTeam, which takes the
 * record from the server, the cache or the built-in teams and copies it into the fields. If files
 * are wanted, one routine for each then looks for it or downloads it and sets its flag, and
 * ValidateContent turns the flags into isLoadedCompletely. The cache's name and switches are
 * static and set in onStart, so they are shared by all teams.
 */
#include "content/BundleTeam.hpp"

#include <algorithm>

#include "app/AppManager_Script.hpp"
#include "backend/client/FirebaseManagement.hpp"
#include "backend/files/StorageManager_Script.hpp"
#include "config/Settingan.hpp"
#include "content/BundleManager_Script.hpp"
#include "content/BundleOffline_Script.hpp"
#include "content/PemainNamaManager_Script.hpp"
#include "core/LogManager_Script.hpp"
#include "core/Utiliti.hpp"
#include "engine/device/machine.hpp"
#include "engine/scene/timer.hpp"

static auto teamExposed = Exposed<BundleTeam>("BundleTeam").FIELD(id).FIELD(nama).FIELD(isLoadedCompletely);

namespace {
constexpr float kTeamRetry_s = 10, kLook_s = 1.5f;

struct FixedName {
    int team;
    const char* nama;
};
/// Shown in place of the record's names while the server asks for it.
constexpr FixedName kFixedNames[] = {
    {0, "Persib City"},  {1, "Persela City"},    {2, "Arema City"},    {4, "Persebaya City"},
    {5, "Persija City"}, {36, "Persiraya City"}, {37, "Persita City"},
};
}   // namespace

/// In the order in which they are fetched.
const BundleTeam::Resource BundleTeam::kResources[] = {
    {&BundleTeam::foto, &BundleTeam::isLoadFoto, false},
    {&BundleTeam::logo, &BundleTeam::isLoadLogo, false},
    {&BundleTeam::bg_theme, &BundleTeam::isLoadBgTheme, true},
    {&BundleTeam::koreo, &BundleTeam::isLoadKoreo, true},
    {&BundleTeam::seragam_baju, &BundleTeam::isLoadBaju, false},
    {&BundleTeam::seragam_celana, &BundleTeam::isLoadCelana, false},
    {&BundleTeam::seragam_kaoskaki, &BundleTeam::isLoadKaosKaki, false},
    {&BundleTeam::seragam_sepatu, &BundleTeam::isLoadSepatu, false},
    {&BundleTeam::seragam_baju_tandang, &BundleTeam::isLoadBajuTandang, false},
    {&BundleTeam::seragam_celana_tandang, &BundleTeam::isLoadCelanaTandang, false},
    {&BundleTeam::seragam_kaoskaki_tandang, &BundleTeam::isLoadKaosKakiTandang, false},
    {&BundleTeam::seragam_sepatu_tandang, &BundleTeam::isLoadSepatuTandang, false},
    {&BundleTeam::penonton, &BundleTeam::isLoadPenonton, false},
    {&BundleTeam::yel, nullptr, false},
    {&BundleTeam::intro, nullptr, false},
};

// ---- loading --------------------------------------------------------------------------------------------------------

void BundleTeam::onStart() {
    // The app's version becomes part of the cache's table name, and Cache() passes that name on at
    // each call.
    TABLE_CACHE = text("TABLE_CACHE_TEAM_", Machine::version);
    ENABLE_CACHE = ENABLE_CACHE_READ = Settingan::getCacheTeamEnable() == 1;
}

/// Over a hundred teams are asked for at once: some in each frame keep the loading screen moving.
static bool MayBegin() {
    // With a hundred teams waiting, eight start in each frame, so the last four start in the
    // thirteenth.
    constexpr int kInOneFrame = 8;
    static uint64_t frame = 0;
    static int begun = 0;
    // exchange stores the current frame and returns the one before, so the count goes back to zero
    // just once, at the first call in a new frame.
    if (std::exchange(frame, Clock::frame) != Clock::frame) begun = 0;
    return begun++ < kInOneFrame;
}

void BundleTeam::onUpdate() {
    // The state is tested first because MayBegin counts each call: a team with nothing to load
    // must not use up a place. A team that is refused stays INITIAL and asks again in the next
    // frame.
    if (state_nu == INITIAL && MayBegin()) {
        // Set before the routine starts, or the next update would start the load a second time.
        state_nu = LOAD_DATA_WAITING;
        timeToCheckLoadComplete = 0;
        loading.restart(LoadTeam());
    }
    // A failed load goes back through INITIAL, so repeated loads are spread over frames like first
    // ones.
    if (state_nu == LOAD_DATA_FAILED && hasPassed(last_executed, kTeamRetry_s)) state_nu = INITIAL;
    // Looking ends once the team is complete, until LoadTeam clears the flag again.
    if (!isLoadedCompletely && hasPassed(timeToCheckLoadComplete, kLook_s)) ValidateContent();
}

void BundleTeam::LogWrite(std::string_view message) {
    LogManager_Script::WriteIf(&LogManager_Script::isWriteLogBundleTeam, "BundleTeam", message);
}

Routine BundleTeam::LoadTeam() {
    isLoadedCompletely = false;
    // Has to come before the versions are compared: a newer record file replaces the cached one
    // first, and IsNewerOnServer then judges what is really held.
    InitCache();
    const bool offline = AppManager_Script::PlaysOffline();
    // Being offline rules out only the fetch for a newer version; a forced reload asks the server
    // even then.
    if (forceReloadFromServer || (!offline && IsNewerOnServer())) {
        forceReloadFromServer = false;
        LogWrite(text("team ", id, " is fetched from the server"));
        const auto answer = co_await backend.read(Path(FirebaseManagement::instance->TABLE_SOCCER_BUNDLE_TEAM, id));
        const auto record = ContentFile::FromBackend(*answer);
        // A record that exists but cannot be read counts as a failure and is tried again, just
        // like a failed request. One that does not exist is a valid answer and is not repeated.
        if (!answer.ok() || (answer->exists() && !record)) {
            state_nu = LOAD_DATA_FAILED;
            co_return;
        }
        state_nu = LOAD_DATA_SUCCESS;
        if (!record) co_return;   // the backend has none: what has been read before stays
        // The copy takes its version from the record itself, so a fetch that failed is repeated.
        SaveToCache(id, *record);
        ReadRecord(*record);
    } else {
        auto record = ReadFromCache(id);
        // The built-in team comes last, so a cached record with the same id wins over it.
        if (offline && (!record || record->empty())) record = BundleOffline_Script::GetTeam(id);
        if (!record) co_return;
        ReadRecord(*record);
    }
    // Must follow ReadRecord, since the paths to fetch are taken from the fields it fills.
    if (loadResourceOnline) LoadResources();
}

// Without the manager, or without a version listed for this team, the answer is false and LoadTeam
// stays with the local copy.
bool BundleTeam::IsNewerOnServer() const {
    const auto* content = BundleManager_Script::instance.get();
    if (!content) return false;
    const auto version = content->mapMetadataTeamVersion.find(text(id));
    return version != content->mapMetadataTeamVersion.end() && Cache().IsOlderThan(id, version->second, 0);
}

// Assigns each field, also those whose key is absent, so that numbers of an earlier record do not
// linger: a record without level gives 3, whatever stood there before.
void BundleTeam::ReadRecord(const ContentRecord& record) {
    const auto get = [&](const char* key) { return Utiliti::ParseMapAsString(record, key); };
    const auto number = [&](const char* key, int def) {
        return record.contains(key) ? Utiliti::parseInt(get(key), def) : def;
    };
    level = number("level", 3);
    nama = get("nama"), alias = get("alias"), nickname = get("nickname");
    warna = number("warna", 0);
    warna_theme = get("warna_theme"), warna_text_theme = get("warna_text_theme"), bg_theme = get("bg_theme");
    stadium = get("stadium"), yel = get("yel"), intro = get("intro");
    logo = get("logo"), foto = get("foto"), koreo = get("koreo"), penonton = get("penonton");
    koreo_tipe = number("koreo_tipe", 0);
    seragam_baju = get("seragam_baju"), seragam_celana = get("seragam_celana");
    seragam_kaoskaki = get("seragam_kaoskaki"), seragam_sepatu = get("seragam_sepatu");
    seragam_baju_tandang = get("seragam_baju_tandang"), seragam_celana_tandang = get("seragam_celana_tandang");
    seragam_kaoskaki_tandang = get("seragam_kaoskaki_tandang"), seragam_sepatu_tandang = get("seragam_sepatu_tandang");
    // The inner assignment keeps the whole text in pemain while its parts go to arrPemain.
    arrPemain = Utiliti::split(pemain = get("pemain"), ",");
}

// Without loadResourceOnline no file is waited for. Otherwise the thirteen resources with a flag
// must all be there; yel and intro have none and never hold the team back.
void BundleTeam::ValidateContent() {
    isLoadedCompletely = !loadResourceOnline || std::ranges::all_of(kResources, [this](const Resource& resource) {
        return !resource.here || this->*resource.here;
    });
}

// ---- pictures and sounds --------------------------------------------------------------------------------------------

void BundleTeam::LoadResources() {
    // The routines start in table order but may finish in any; each touches only its own flag, so
    // one failed download does not stop the others.
    for (const Resource& resource : kResources) start(LoadResource(resource));
}

// The reference is still used after the co_await, which works because it points into the static
// kResources.
Routine BundleTeam::LoadResource(const Resource& resource) {
    // A copy, so that a record read during the download cannot change the path under way.
    const std::string path = this->*resource.path;
    // A path of up to two characters counts as no file. That is enough for bg_theme and koreo,
    // which may be missing, while an unnamed foto leaves its flag false and the team incomplete.
    const bool named = path.size() > 2;
    bool here = named ? ContentFile::IsHere(path) : resource.mayBeMissing;
    if (named && !here) here = (co_await ContentFile::Download(path)).ok();
    if (here && resource.here) this->*resource.here = true;
}

/// What is not there yet is looked for again next time.
static PicturePtr Keep(PicturePtr& sprite, const std::string& path, bool playersFirst) {
    // The picture is stored in the caller's member through the reference, so later calls return it
    // without a search until that member is cleared.
    if (!sprite) sprite = StorageManager_Script::instance->GetImageTextureFromLocal(!playersFirst, path);
    return sprite;
}

PicturePtr BundleTeam::GetLogoSprite() { return Keep(logoSprite, logo, true); }
// The prefix goes before the folder as well: team/team_lite_biru.png becomes
// thumb50_team/team_lite_biru.png.
PicturePtr BundleTeam::GetLogoSpriteThumb() { return Keep(logoSpriteThumb, "thumb50_" + logo, true); }
PicturePtr BundleTeam::GetBgThemeSprite() { return Keep(bg_themeSprite, bg_theme, false); }
PicturePtr BundleTeam::GetKoreoSprite() { return Keep(koreoSprite, koreo, false); }
PicturePtr BundleTeam::GetFotoSprite() { return Keep(fotoSprite, foto, false); }

// Clears both sizes, because Keep would otherwise go on returning the old pictures, and looks for
// both again at once.
PicturePtr BundleTeam::GetLogoSpriteAndReset() {
    logoSprite = logoSpriteThumb = nullptr;
    GetLogoSpriteThumb();
    return GetLogoSprite();
}

// Searched anew at each call, unlike the sprites that Keep holds.
static std::string File(const std::string& path) { return StorageManager_Script::FindImage(true, path); }
std::string BundleTeam::getPenontonTexture() const { return File(penonton); }
std::string BundleTeam::getBajuTexture() const { return File(seragam_baju); }
std::string BundleTeam::getCelanaTexture() const { return File(seragam_celana); }
std::string BundleTeam::getKaoskakiTexture() const { return File(seragam_kaoskaki); }
std::string BundleTeam::getSepatuTexture() const { return File(seragam_sepatu); }
std::string BundleTeam::getBajuTandangTexture() const { return File(seragam_baju_tandang); }
std::string BundleTeam::getCelanaTandangTexture() const { return File(seragam_celana_tandang); }
std::string BundleTeam::getKaoskakiTandangTexture() const { return File(seragam_kaoskaki_tandang); }
std::string BundleTeam::getSepatuTandangTexture() const { return File(seragam_sepatu_tandang); }

// The file is read at the first call and its result, even a failed one, is kept until the program
// ends. An entry holds two hex colours, fill before edge; with FFFFFF,000000 the number is white
// with a black edge. An unknown shirt, or an entry without exactly two parts, gets the same white
// and black.
BundleTeam::NumberColours BundleTeam::ColoursOfNumbers(const std::string& seragam_baju) {
    static const std::optional<ContentRecord> shirts = ContentFile::Read("shirt_numbers");
    const auto colours = Utiliti::split(shirts ? Utiliti::ParseMapAsString(*shirts, seragam_baju) : "", ",");
    if (colours.size() != 2) return {{1, 1, 1}, {0, 0, 0}};
    return {Utiliti::hexToColor(colours[0]), Utiliti::hexToColor(colours[1])};
}

// ---- names ----------------------------------------------------------------------------------------------------------

std::string BundleTeam::DisplayName(int tim, const std::string& otherwise) {
    // The player's own name wins even while the fixed names are asked for. Without one, team 2 is
    // then shown as Arema City, while team 3 is not in the table and keeps the name passed in.
    if (auto custom = PemainNamaManager_Script::GetTimDataName_Custom(tim)) return *custom;
    if (Settingan::getUseNamaTimCritical() == 1)
        if (const auto fixed = std::ranges::find(kFixedNames, tim, &FixedName::team); fixed != std::end(kFixedNames))
            return fixed->nama;
    return otherwise;
}

// The fallback is this object's own nama, whichever id is passed.
std::string BundleTeam::getNamaTim(int tim) const { return DisplayName(tim, nama); }

std::vector<std::string> BundleTeam::GetPemainNamaOriginal() const { return arrPemain; }

// ---- cache ----------------------------------------------------------------------------------------------------------

RecordCache BundleTeam::Cache() {
    // Built anew for each use, so it follows the current values of TABLE_CACHE and ENABLE_CACHE.
    return {"bundle_team_", TABLE_CACHE, "_TC_TEAM_CT_", "_TCR_TEAM_RCT_", ENABLE_CACHE};
}

std::optional<ContentRecord> BundleTeam::ReadFromCache(int id) { return Cache().Read(id); }
void BundleTeam::SaveToCache(int id, const ContentRecord& record) { Cache().Save(id, record); }
void BundleTeam::InitCache() { Cache().Refresh(id); }

// Fills the caller's object from the cache alone, without starting a load or touching its state.
// If the cache has nothing, the team comes back unchanged, its id included.
BundleTeam& BundleTeam::ReadSimpleTeamFromCache(int id, BundleTeam& team) {
    if (const auto record = ReadFromCache(id)) {
        team.id = id;
        team.ReadRecord(*record);
    }
    return team;
}
