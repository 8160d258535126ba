/*
 * Settles which competitions are on offer and keeps a button for each. Begin waits for the stores
 * and then sets state to INITIAL; from there onUpdate drives the work, starting LoadData, the
 * server request and the building of buttons as state and flags ask for them. Whichever load finds
 * a list passes it to UseList, which only notes the ids; ApplyList turns them into buttons in an
 * update, and CheckCompleteness watches until they have loaded. A failed load is tried again
 * later. The last part hands out shared team objects and attaches sounds to them.
 */
#include "content/BundleManager_Script.hpp"

#include <algorithm>

#include "app/AppManager_Script.hpp"
#include "app/AudioManager_Script.hpp"
#include "backend/client/FirebaseManagement.hpp"
#include "backend/files/StorageManager_Script.hpp"
#include "config/Settingan.hpp"
#include "content/BundleMatch.hpp"
#include "content/BundleOffline_Script.hpp"
#include "content/BundleTeam.hpp"
#include "core/GlobalClass.hpp"
#include "core/LogManager_Script.hpp"
#include "core/Utiliti.hpp"
#include "engine/device/machine.hpp"
#include "engine/scene/timer.hpp"

static auto managerExposed =
    Exposed<BundleManager_Script>("BundleManager_Script")
        .FIELD(isLoadedCompletely)
        .FIELD(templateBundleMatch)
        .FIELD(templateBundleMatchParent)
        .optional()   // the home screen hands it over
        .FIELD(templateBundleTeam)
        .FIELD(templateBundleTeamParent);

namespace {
// Seconds from a failed load to the next LoadData.
constexpr float kRetry_s = 10;

// False as well while no storage manager exists, so a routine can wait on it from the first frame.
bool FilesReady() { return StorageManager_Script::instance && StorageManager_Script::instance->isInitDone; }

void Tell(std::string_view progress) {
    if (AppManager_Script::instance) AppManager_Script::instance->UpdatePreProgress(progress);
}
}   // namespace

// ---- the package ----------------------------------------------------------------------------------------------------

void BundleManager_Script::onStart() {
    // Package 401 goes without its number: its key is TABLE_CACHE_PAKET_ and the version, while
    // package 402 would get TABLE_CACHE_PAKET_402_ and the version. The country is put behind this
    // at each read and save, so packages, versions and countries don't overwrite each other's
    // lists.
    TABLE_CACHE = text("TABLE_CACHE_PAKET_", PAKET_ID == 401 ? "" : text(PAKET_ID, '_'), Machine::version);
    beginning.restart(Begin());
}

void BundleManager_Script::StartOffline() { beginning.restart(Begin()); }

Routine BundleManager_Script::Begin() {
    co_await GameSeconds(0.1f);
    // InitCache reads the store and may need package files, so INITIAL must not be set before both
    // are ready.
    co_await Until([] { return GlobalClass::ready && FilesReady(); });
    state = INITIAL;
}

void BundleManager_Script::onUpdate() {
    if (isLoadingFromServerNow) {
        // Cleared before the start, because LoadingDataFromServer raises it again itself for its
        // one immediate retry.
        isLoadingFromServerNow = false;
        request.restart(LoadingDataFromServer());
        return;
    }
    if (state == INITIAL) {
        // Changed before the start, so that the next frame doesn't launch a second load.
        state = LOAD_DATA_WAITING;
        loading.restart(LoadData());
    }
    if (state == LOAD_DATA_SUCCESS && isLoadingMatch) ApplyList();
    // INITIAL repeats the whole of LoadData, so the versions are read again too, not just the
    // list.
    if (state == LOAD_DATA_FAILED && hasPassed(last_executed, kRetry_s)) state = INITIAL;
    // With no buttons yet the check would find nothing unfinished and report everything as loaded,
    // hence the test for an empty list.
    if (!isLoadedCompletely && !listMatch.empty()) CheckCompleteness();
}

Routine BundleManager_Script::LoadData() {
    co_await GameSeconds(0.5f);
    Tell("Loading Cache. Waiting..");
    co_await Until([] { return AppManager_Script::isIpAddressExist; });
    Tell("Loading Cache. Started..");
    // Comes before InitMetaData, so on a first load a list is judged here by stored records and
    // package files alone.
    InitCache();
    co_await Until([] { return FirebaseManagement::instance && FirebaseManagement::instance->firebaseReady; });
    Tell("Loading Storage");
    co_await Until(FilesReady);
    co_await GameSeconds(1);
    Tell("Loading Cache");
    const bool offline = AppManager_Script::PlaysOffline();
    if (!offline) {
        Tell("Loading MetaData");
        const auto versions = co_await backend.read(Path(FirebaseManagement::instance->TABLE_SOCCER_BUNDLE_METADATA));
        if (!versions.ok()) {
            state = LOAD_DATA_FAILED;
            co_return;
        }
        InitMetaData(*versions);
    }
    Tell("Loading Match Details");
    const std::string country = Country();
    const int local = GlobalClass::instance->getCacheDbVersion(TABLE_CACHE + country, 0);
    LogWrite(text("package list: version here ", local, ", on the server ", Settingan::getCacheDbVersion()));
    // With version 3 here and 5 on the server the list is requested in the next frame, and state
    // stays LOAD_DATA_WAITING until then. With 5 on both sides, or offline, the stored list is
    // used, and the built-in one if the store has none that is usable.
    if (!offline && local < Settingan::getCacheDbVersion()) isLoadingFromServerNow = true;
    else UseList(ReadFromCache(country).value_or(BundleOffline_Script::GetBundlePaket()));
}

void BundleManager_Script::InitMetaData(const Value& versions) {
    const auto read = [](const Value& group, auto& into) {
        // Emptied first, so that an id the server no longer names doesn't keep its old version.
        into.clear();
        for (const auto& [id, record] : group.map()) into[id] = Utiliti::ParseMapAsInt(record, "v");
    };
    read(versions["match"], mapMetadataMatchVersion);
    read(versions["team"], mapMetadataTeamVersion);
    InitMetadataDone = true;
}

Routine BundleManager_Script::LoadingDataFromServer() {
    const std::string country = Country();
    // Saved before the answer comes: ValidatePaketBundleID_Country compares with the country last
    // asked for, even if that request fails.
    PaketBundleID_Country_Save(country);
    const Path packages(FirebaseManagement::instance->TABLE_SOCCER_BUNDLE_PAKET, PAKET_ID);
    // Most packages differ by country; a package for all is a text itself.
    std::vector<Path> places = {packages / "_COMMON", packages};
    // The first place that holds a text decides, so the country's own list goes ahead of the
    // common one, and the package node itself comes last.
    if (!country.empty()) places.insert(places.begin(), packages / country);
    for (const Path& place : places) {
        const auto answer = co_await backend.read(place);
        if (!answer.ok()) {
            state = LOAD_DATA_FAILED;
            // The first failure asks again in the next frame. The exchange uses that chance up, so
            // later failures leave the flag down and wait for the retry in onUpdate.
            isLoadingFromServerNow = std::exchange(isLoadingFromServerAbleRestart, false);
            co_return;
        }
        const std::string* list = answer->asText();
        if (!list) continue;
        if (!NamesACompetition(*list)) break;   // an empty or damaged one takes nothing away
        SaveToCache(*list, country);
        UseList(*list);
        co_return;
    }
    // The server has none: the list of this machine is kept, and the server asked again at the next start.
    UseList(ReadFromCache(country).value_or(BundleOffline_Script::GetBundlePaket()));
}

void BundleManager_Script::LogWrite(std::string_view message) {
    LogManager_Script::WriteIf(&LogManager_Script::isWriteLogBundleManager, "BundleManager", message);
}

/// Two capital letters, else unknown: the stored text comes from outside and becomes part of names and paths.
std::string BundleManager_Script::Country() {
    const std::string country = GlobalClass::instance->getCountry();
    const auto capital = [](char c) { return c >= 'A' && c <= 'Z'; };
    // "ID" passes, while "id" and "IDN" become empty. An empty country means the store key has no
    // suffix and just the shared places are asked.
    return country.size() == 2 && capital(country[0]) && capital(country[1]) ? country : std::string();
}

void BundleManager_Script::InitCache() {
    const std::string country = Country();
    // With ENABLE_CACHE_PAKET off, a usable package file replaces the stored list at every load.
    // With it on, files are read just when the store has no usable list.
    if (!ENABLE_CACHE_PAKET || !ReadFromCache(country)) {
        std::vector<std::string> files = {
            text("bundle_paket_", PAKET_ID), text("bundle_paket_", PAKET_ID, "__COMMON"), "bundle_paket_401"};
        if (!country.empty()) files.insert(files.begin(), text("bundle_paket_", PAKET_ID, '_', country));
        // From the most specific file to the general one: the first that parses to a list that
        // isn't empty is stored, and the rest are not read.
        for (const auto& file : files) {
            const auto found = ContentFile::Text(file);
            const auto list = found ? ContentFile::ParsePackage(*found) : std::nullopt;
            if (!list || list->empty()) continue;
            SaveToCache(*list, country);
            break;
        }
    }
    InitCacheDone = true;
}

void BundleManager_Script::SaveToCache(std::string_view list, std::string_view country) {
    GlobalClass::instance->saveData(text(TABLE_CACHE, country), list);
    // LoadData compares this number with the server's, so list and version must be saved under the
    // same key. A list stored without it would count as version 0 and be requested again.
    GlobalClass::instance->setCacheDbVersion(text(TABLE_CACHE, country), Settingan::getCacheDbVersion());
}

std::optional<std::string> BundleManager_Script::ReadFromCache(std::string_view country) {
    auto list = GlobalClass::instance->getData(text(TABLE_CACHE, country));
    // A stored list that names no known competition counts as missing, so callers fall back to the
    // package file or the built-in list.
    return list && NamesACompetition(*list) ? list : std::nullopt;
}

/// A list without one would leave the player before an empty home screen.
bool BundleManager_Script::NamesACompetition(std::string_view list) const {
    // One known id is enough. Known means that the server gave a version for it, a record is in
    // the store, or a package file exists; entries that are no whole number don't count. The other
    // ids in the list are not checked here.
    return std::ranges::any_of(Utiliti::split(list, ";"), [this](const std::string& entry) {
        const auto id = Utiliti::wholeNumber(entry);
        return id && (mapMetadataMatchVersion.contains(text(*id)) || BundleMatch::ReadFromCache(*id) ||
                      ContentFile::Text(text("bundle_match_", *id)));
    });
}

void BundleManager_Script::PaketBundleID_Country_Save(std::string_view country) {
    GlobalClass::instance->saveData(PaketBundleIDCurrent, country);
}

std::optional<std::string> BundleManager_Script::PaketBundleID_Country_Read() {
    return GlobalClass::instance->getData(PaketBundleIDCurrent);
}

void BundleManager_Script::ValidatePaketBundleID_Country(std::string_view country) {
    // An empty country changes nothing. If none was ever saved, the empty optional differs from
    // any text, so the first real country also causes a request.
    if (!country.empty() && country != PaketBundleID_Country_Read()) isLoadingFromServerNow = true;
}

// ---- the buttons ----------------------------------------------------------------------------------------------------

void BundleManager_Script::UseList(std::string_view list) {
    arrMatchId.clear();
    for (const auto& entry : Utiliti::split(list, ";")) {
        const auto id = Utiliti::wholeNumber(entry);
        if (!id || *id <= 0) logLine("package ", PAKET_ID, ": \"", entry, "\" is no competition, skipped");
        else if (!Utiliti::isIn(text(*id), arrMatchId)) arrMatchId.push_back(text(*id));
    }
    // Both are needed: onUpdate calls ApplyList when the state is a success and a list is waiting.
    isLoadingMatch = true;
    state = LOAD_DATA_SUCCESS;
}

/// New competitions get a button, dropped ones lose theirs; the same ones load again in place.
void BundleManager_Script::ApplyList() {
    if (AppManager_Script::instance) AppManager_Script::instance->GetStateMustReloading();
    isLoadingMatch = false;
    std::vector<std::string> existing;
    for (const auto& match : listMatch)
        if (match->isLoadContent) existing.push_back(text(match->id));
    // With buttons 1 and 2 and a package of 2 and 3, 3 is added and 1 has expired. Hidden buttons
    // are still in listMatch and count as existing, so a competition that returns gets its old
    // button back and not a second one.
    const auto added = Utiliti::IsNotIn(arrMatchId, existing), expired = Utiliti::IsNotIn(existing, arrMatchId);
    LogWrite(text("arrMatchIdBaru ", Utiliti::listToString(added, ";")));
    LogWrite(text("arrMatchIdExpired ", Utiliti::listToString(expired, ";")));
    for (const auto& match : listMatch) {
        if (!match->isLoadContent) continue;   // the advert among them
        // Whether it was hidden must be read before setActive changes it. In the example 2 stays
        // as it is; a button that comes back loads again, and so do all offered ones when nothing
        // was added or dropped.
        const bool offered = !Utiliti::isIn(text(match->id), expired), hidden = !match->object().activeSelf();
        match->object().setActive(offered);
        if (offered && (hidden || (added.empty() && expired.empty()))) match->ReLoad(true);
    }
    for (const auto& id : added) AddMatch(Utiliti::parseInt(id));
}

// The new button starts under this object, not in the home list; ApplyParentToHome moves it there.
// Load only marks it, and its own update begins the work.
void BundleManager_Script::AddMatch(int id) {
    const Ref<BundleMatch> match = clone(templateBundleMatch, object());
    match->object().name(text("competition-", id));
    match->object().setActive(true);
    match->Load(id, true);
    listMatch.push_back(match);
}

// The home screen must have set templateBundleMatchParent before this is called. Going through
// listMatch in order keeps the buttons in that order.
void BundleManager_Script::ApplyParentToHome() {
    for (const auto& match : listMatch) {
        match->object().parent(*templateBundleMatchParent);
        match->ShowOnHome();
    }
}

void BundleManager_Script::CheckCompleteness() {
    // What the package has dropped while it was loading holds up nobody.
    const auto loaded = [](const Ref<BundleMatch>& match) {
        if (!match->object().activeSelf()) return true;
        // A button without content has no teams to wait for, so one picture is enough.
        return match->isLoadContent ? match->isLoadedCompletely : match->isLoadedPartially;
    };
    const auto first = std::ranges::find_if_not(listMatch, loaded);   // the first that is still on its way
    isLoadedCompletely = first == listMatch.end();
    timeToShowMatchProgress += Clock::delta;
    // Silent for the first 0.05 s of each round of about half a second, then told at every check.
    // The number is the position of the first unfinished button: if the first three are done and
    // the fourth is not, it says 3 even when later ones have finished.
    if (timeToShowMatchProgress > 0.05f)
        Tell(text("Loading Match ", first - listMatch.begin(), " of ", listMatch.size()));
    if (timeToShowMatchProgress > 0.5f) timeToShowMatchProgress = 0;
}

// ---- teams ----------------------------------------------------------------------------------------------------------

const std::vector<Ref<BundleTeam>>& BundleManager_Script::InitTeamAllDistinctFromCache() {
    listTeam.clear();
    mapTeam.clear();
    for (const auto& match : listMatch)
        for (const auto& team : match->ReadSimpleTeamFromCache().value_or(std::vector<Ref<BundleTeam>>()))
            if (!team->nama.empty() && mapTeam.emplace(team->id, team).second) listTeam.push_back(team);
    return listTeam;
}

Ref<BundleTeam> BundleManager_Script::ReadSimpleTeamFromCache(int id) {
    // The reference points into the map itself, so the object made below is stored under its id
    // before its record is read. A std::map doesn't move its elements when others are added, which
    // keeps the reference valid.
    auto& team = mapTeamAllCache[id];
    if (team) return team;
    team = clone(templateBundleTeam, templateBundleTeamParent ? *templateBundleTeamParent : object());
    team->object().name(text("team-", id));
    team->id = id;
    ++totalTeamInstatiated;
    BundleTeam::ReadSimpleTeamFromCache(id, *team);
    return team;
}

std::optional<std::vector<std::string>> BundleManager_Script::GetPemain(int tim) {
    // The team index is built at the first question. An id that is in no competition's stored
    // record gives nothing, not an empty list.
    if (listTeam.empty()) InitTeamAllDistinctFromCache();
    const auto team = mapTeam.find(tim);
    return team == mapTeam.end() ? std::nullopt : std::optional(team->second->GetPemainNamaOriginal());
}

PicturePtr BundleManager_Script::GetLogoTeam(std::string_view logo) {
    return StorageManager_Script::instance->GetImageSpriteFromLocal_PersistentAsPriority(logo);
}

void BundleManager_Script::LoadYelFromDisk(Ref<BundleTeam> team, std::string path) {
    // If the file can't be read, yel_audio is left empty, and neither the audio manager nor
    // mapTeam is touched.
    team->yel_audio = soundFile(path);
    if (!team->yel_audio) return logLine(path, " is no sound");
    AudioManager_Script::instance->SetAudioYel2(team->id, team->yel_audio);
    mapTeam[team->id] = team;
}

void BundleManager_Script::LoadIntroFromDisk(Ref<BundleTeam> team, std::string path) {
    // The same course as LoadYelFromDisk, for the intro: the team's field is set first, and only a
    // readable sound goes further.
    team->intro_audio = soundFile(path);
    if (!team->intro_audio) return logLine(path, " is no sound");
    AudioManager_Script::instance->SetAudioIntro(team->id, team->intro_audio);
    mapTeam[team->id] = team;
}
