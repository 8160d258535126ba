/*
 * Loads one competition's record, shows it on a button and follows its teams until they are there.
 * Load and ReLoad only set state_nu to INITIAL; the next onUpdate starts LoadMatch, which takes
 * the record from the server if that has a newer one, else from this machine. ReadRecord fills the
 * fields, ShowRecord starts the pictures and the teams, and WatchTeams counts the teams frame by
 * frame. A tap before the end is remembered and carried out by onUpdate once loading is complete.
 */
#include "content/BundleMatch.hpp"

#include <algorithm>

#include "app/AppManager_Script.hpp"
#include "backend/client/FirebaseManagement.hpp"
#include "backend/files/StorageManager_Script.hpp"
#include "config/Bahasa.hpp"
#include "config/Settingan.hpp"
#include "content/BundleManager_Script.hpp"
#include "content/BundleOffline_Script.hpp"
#include "content/BundleTeam.hpp"
#include "content/ClassRuntime.hpp"
#include "core/LogManager_Script.hpp"
#include "core/Utiliti.hpp"
#include "engine/device/machine.hpp"
#include "engine/scene/timer.hpp"
#include "engine/ui/widgets.hpp"

static auto matchExposed =
    Exposed<BundleMatch>("BundleMatch")
        .FIELD(id)
        .FIELD(isLoadedCompletely)
        .FIELD(button)
        .FIELD(label)
        .FIELD(logoImage)
        .FIELD(frameImage)
        .FIELD(capaianObject)
        .FIELD(capaianText)
        .FIELD(lockMatch)
        .FIELD(progressMessage)
        .FIELD(txtProgress)
        .FIELD(progressBar)
        .FIELD(needUpdateTitle)
        .FIELD(needUpdateIcon)
        .FIELD(needUpdateFrameActivated)
        .HANDLER(Klik);

namespace {
// Seconds from a failed request to the next try, and seconds after which a load that is still
// incomplete starts over.
constexpr float kMatchRetry_s = 10, kReload_s = 20;

// A text that can't be read as numbers gives no teams, so callers need no check of their own.
BundleMatch::Teams Ids(const std::string& list) {
    return Utiliti::splitToIntArr(list, ";").value_or(BundleMatch::Teams());
}

// "1;2-3;4-" gives the groups 1, 2 and 3, 4. A piece needs at least three characters, the length
// of the shortest pair such as "1;2".
std::vector<BundleMatch::Teams> Groups(const std::string& groups) {
    std::vector<BundleMatch::Teams> all;
    for (const auto& group : Utiliti::split(groups, "-"))
        if (group.size() > 2) all.push_back(Ids(group));   // the piece behind the last "-" is none
    return all;
}

// The ending is added just when the path has neither of the two: with ".png", "a" becomes "a.png"
// but "a.jpg" stays. An empty path becomes the bare ending, which LoadPicture recognises.
std::string WithEnding(const std::string& path, std::string_view ending) {
    const bool has = path.ends_with("png") || path.ends_with("jpg");
    return has ? path : text(path, ending);
}

// A button without one of its parts does without it.
void Show(const Ref<Widget>& widget, bool yes) {
    if (widget) widget->show(yes);
}
void Write(const Ref<Widget>& widget, std::string_view what) {
    if (widget) widget->text(what);
}
}   // namespace

// ---- loading --------------------------------------------------------------------------------------------------------

void BundleMatch::onStart() {
    Show(lockMatch, false), Show(progressMessage, false), Show(capaianObject, true), Show(needUpdateTitle, false);
    // The table and both switches are static, so every button shares them and sets them to the
    // same values. The version in the name gives each version of the app its own table.
    TABLE_CACHE = text("TABLE_CACHE_MATCH_", Machine::version);
    ENABLE_CACHE = ENABLE_CACHE_READ = Settingan::getCacheMatchEnable() == 1;
}

void BundleMatch::onUpdate() {
    if (state_nu == INITIAL) {
        // Set before the start, so that one INITIAL leads to one load.
        state_nu = LOAD_DATA_WAITING;
        loading.restart(LoadMatch());
    }
    if (state_nu == LOAD_DATA_FAILED && hasPassed(last_executed, kMatchRetry_s)) state_nu = INITIAL;
    if (isLoadContent && !isLoadedCompletely) WatchTeams();
    // Stands behind WatchTeams, so the competition opens in the same frame in which its last team
    // is counted. The flag is cleared first, or Klik would be repeated in later frames.
    if (isOnLoadingAndOpenImmediately && isLoadedCompletely) {
        isOnLoadingAndOpenImmediately = false;
        Klik();
    }
}

void BundleMatch::LogWrite(std::string_view message) {
    LogManager_Script::WriteIf(
        &LogManager_Script::isWriteLogBundleTeam, "BundleMatch", message);   // one switch for both
}

Routine BundleMatch::LoadMatch() {
    isLoadedCompletely = isLoadedPartially = false;
    co_await GameSeconds(0.5f);
    // Must come before IsNewerOnServer, which compares the server's version with what the cache
    // holds.
    InitCache();
    const bool offline = AppManager_Script::PlaysOffline();
    if (!offline && IsNewerOnServer()) {
        LogWrite(text("competition ", id, " is fetched from the server"));
        const auto answer = co_await backend.read(Path(FirebaseManagement::instance->TABLE_SOCCER_BUNDLE_MATCH, id));
        if (!answer.ok()) {
            state_nu = LOAD_DATA_FAILED;
            // Lets a new tap start a reload without waiting for the retry.
            // isOnLoadingAndOpenImmediately stays up, so an earlier tap still opens the
            // competition when a later try succeeds.
            isOnReloading = false;
            co_return;
        }
        // A node that is missing or broken changes nothing: the record of this machine goes on.
        const auto record = ContentFile::FromBackend(*answer);
        // Saved only after ReadRecord has accepted it, so a record that can't be used never
        // replaces the stored one.
        if (record && ReadRecord(*record)) SaveToCache(id, *record);
        else ReadLocalRecord(offline);
    } else {
        ReadLocalRecord(offline);
    }
    state_nu = LOAD_DATA_SUCCESS;
    // If no record could be read, arrTeam still has what an earlier load put there, and that is
    // shown. Only a competition that has no teams at all is hidden.
    if (arrTeam.empty()) HideForGood();
    else ShowRecord();
}

void BundleMatch::ReadLocalRecord(bool offline) {
    auto record = ReadFromCache(id);
    // The built-in record is for offline play alone, and only when the store has nothing for this
    // id.
    if (offline && (!record || record->empty())) record = BundleOffline_Script::GetBundleMatch(id);
    if (record) ReadRecord(*record);
}

bool BundleMatch::IsNewerOnServer() const {
    const auto* content = BundleManager_Script::instance.get();
    if (!content) return false;
    const auto version = content->mapMetadataMatchVersion.find(text(id));
    // A competition without a version in the server's list is never requested; it lives on the
    // local record.
    return version != content->mapMetadataMatchVersion.end() && Cache().IsOlderThan(id, version->second, -1);
}

bool BundleMatch::ReadRecord(const ContentRecord& record) {
    const auto get = [&](const char* key) { return Utiliti::ParseMapAsString(record, key); };
    // The pairs are parsed before any field is written. If they are refused, the object keeps its
    // former record whole instead of a mixture of two.
    auto pairs = ParseFriendlyBasic(get("friendly_best_basic"));
    if (!pairs) return false;
    nama = get("nama"), nama_en = get("nama_en"), chat_channel_id = get("chat_channel_id");
    frame = get("frame"), logo = get("logo"), stadium_16 = get("stadium_16");
    putaran_start = Utiliti::parseInt(get("putaran_start"));
    friendly_tipe = Utiliti::parseInt(get("friendly_tipe"));
    friendly_best_basic = get("friendly_best_basic");
    mapFriendlyBasic = std::move(*pairs);

    // Text and numbers are set in one step here and below, so the two forms of a list can't
    // differ.
    arrTeam = Ids(tim = get("tim"));
    arrTeamFavorit = Ids(favorit = get("favorit"));
    arrTeamFavorit8 = Ids(favorit8 = get("favorit8"));
    arrTeamFavorit4 = Ids(favorit4 = get("favorit4"));
    arrTeamFavorit2 = Ids(favorit2 = get("favorit2"));
    arrTeamKualifikasi_1 = Ids(kualifikasi_1 = get("kualifikasi_1"));
    arrTeamKualifikasi_2 = Ids(kualifikasi_2 = get("kualifikasi_2"));
    arrTeamKualifikasi_32 = Ids(kualifikasi_32 = get("kualifikasi_32"));
    arrTeamKualifikasi_16 = Ids(kualifikasi_16 = get("kualifikasi_16"));
    arrTeamKualifikasi_1_groups = Groups(kualifikasi_1_groups = get("kualifikasi_1_groups"));
    arrTeamKualifikasi_2_groups = Groups(kualifikasi_2_groups = get("kualifikasi_2_groups"));
    arrTeamKualifikasi_32_groups = Groups(kualifikasi_32_groups = get("kualifikasi_32_groups"));
    arrTeamKualifikasi_16_groups = Groups(kualifikasi_16_groups = get("kualifikasi_16_groups"));
    // This lookup set belongs to the old record; isContainsTeam fills it again from arrTeam when
    // first asked.
    mapTeam.clear();
    return true;
}

// "12-34;56-78" leads from 12 to 34 and from 56 to 78, in that order and in that direction only. A
// part that isn't exactly two numbers is skipped. Empty text gives an empty map, which is valid,
// unlike the empty optional for a repeated first team.
std::optional<OrderedMap<int, int>> BundleMatch::ParseFriendlyBasic(std::string_view data) {
    OrderedMap<int, int> pairs;
    for (const auto& part : Utiliti::split(data, ";")) {
        const auto pair = Utiliti::splitToIntArr(part, "-").value_or(Teams());
        if (pair.size() != 2) continue;
        if (pairs.contains(pair[0])) return std::nullopt;
        pairs[pair[0]] = pair[1];
    }
    return pairs;
}

// The pictures load on their own and nothing here waits for them, so name and teams don't depend
// on them.
void BundleMatch::ShowRecord() {
    LoadFrame(frame);
    LoadLogo(logo);
    Write(label, Name());
    if (isLoadContent) LoadTeams();
}

void BundleMatch::LoadTeams() {
    if (listTim.empty())
        for (int team : arrTeam) listTim.push_back(BundleManager_Script::instance->ReadSimpleTeamFromCache(team));
    for (const auto& team : listTim) {
        team->object().setActive(true);
        team->SetState(INITIAL);
    }
}

/// No source has a record with teams: the start must not wait for it, and there is nothing to open.
void BundleMatch::HideForGood() {
    logLine("competition ", id, " has no record or no teams: its button is hidden");
    // Counts as loaded, which also ends the calls of WatchTeams and with them the timed reloads.
    // ApplyList of the manager can still bring the button back: if the package offers it and it is
    // hidden, it is shown and loaded again.
    isLoadedCompletely = true;
    isOnReloading = isOnLoadingAndOpenImmediately = false;
    object().setActive(false);
}

void BundleMatch::WatchTeams() {
    // Until the record has brought teams there is nothing to count. The test also keeps the total
    // above zero for the division in DrawProgress.
    if (!listTim.empty()) {
        const int total = int(listTim.size());
        const int loaded = int(std::ranges::count_if(listTim, [](const auto& tim) { return tim->isLoadedCompletely; }));
        if (AppManager_Script::instance)
            AppManager_Script::instance->UpdatePreProgressDetail(text("Loading Team ", loaded, " of ", total));
        isLoadedCompletely = loaded == total;
        SetDataLoadedCompletely(isLoadedCompletely);
        Show(progressMessage, !isLoadedCompletely);
        if (isLoadedCompletely) isOnReloading = false;
        else Show(capaianObject, false), DrawProgress(loaded, total);
    }
    // Runs on even while there are no teams yet, so a load that hangs at its record starts over as
    // well. ReLoad sets the time back to zero.
    if ((isLoadContentTime += Clock::delta) > kReload_s) ReLoad(true);
}

void BundleMatch::Load(int idVal, bool loadContentVal) {
    id = idVal;
    ReLoad(loadContentVal);
}

// Only marks the wish: several calls before the next update lead to one load. The loaded flags
// keep their values until LoadMatch resets them.
void BundleMatch::ReLoad(bool loadContentVal) {
    state_nu = INITIAL;
    isLoadContent = loadContentVal;
    isLoadContentTime = 0;
}

// ---- pictures -------------------------------------------------------------------------------------------------------

void BundleMatch::LoadFrame(const std::string& path) {
    start(LoadPicture(WithEnding(path, ".jpg"), &BundleMatch::GetFrameSprite));
}

void BundleMatch::LoadLogo(const std::string& path) {
    start(LoadPicture(WithEnding(path, ".png"), &BundleMatch::GetLogoSprite));
}

// The path is taken by value because the routine may pause during the download, when the caller's
// temporary string is long gone.
Routine BundleMatch::LoadPicture(std::string path, PicturePtr (BundleMatch::*show)()) {
    if (path.size() <= 4) co_return;   // nothing but the ending
    // A picture on this machine is used without asking the network. If the download fails,
    // isLoadedPartially isn't set here, and the button keeps the picture it has.
    if (!ContentFile::IsHere(path) && !(co_await ContentFile::Download(path)).ok()) co_return;
    (this->*show)();
    // One of the two pictures is enough. The manager waits for this flag on buttons that load no
    // content.
    isLoadedPartially = true;
}

static PicturePtr ShowPicture(PicturePtr& sprite, const std::string& path, const Ref<Widget>& image) {
    // Once read, the picture is kept and handed out again without another read; a failed read
    // leaves it empty and is tried at the next call. The picture is returned even if the button
    // has no place to show it.
    if (!sprite) sprite = StorageManager_Script::instance->GetImageSpriteFromLocal(path);
    if (sprite && image) image->picture(sprite);
    return sprite;
}

PicturePtr BundleMatch::GetLogoSprite() { return ShowPicture(logoSprite, WithEnding(logo, ".png"), logoImage); }
PicturePtr BundleMatch::GetFrameSprite() { return ShowPicture(frameSprite, WithEnding(frame, ".jpg"), frameImage); }

// ---- what others ask ------------------------------------------------------------------------------------------------

int BundleMatch::GetTipe() const { return std::max(0, Utiliti::GetGameTipe(id)); }

bool BundleMatch::isContainsTeam(int team) {
    // Filled at the first question after a record was read; ids that are repeated in arrTeam fall
    // together.
    if (mapTeam.empty()) mapTeam.insert(arrTeam.begin(), arrTeam.end());
    return mapTeam.contains(team);
}

std::string BundleMatch::Name() const { return Bahasa::selectedBahasa == Bahasa::BAHASA_INDONESIA ? nama : nama_en; }

// Reads the stored record and leaves the fields of this object alone, so the manager can collect
// teams while the button is still loading. An empty result means no record; an empty list means a
// record without teams.
std::optional<std::vector<Ref<BundleTeam>>> BundleMatch::ReadSimpleTeamFromCache() {
    const auto record = ReadFromCache(id);
    if (!record) return std::nullopt;
    std::vector<Ref<BundleTeam>> teams;
    for (int team : Ids(Utiliti::ParseMapAsString(*record, "tim")))
        teams.push_back(BundleManager_Script::instance->ReadSimpleTeamFromCache(team));
    return teams;
}

// ---- the button -----------------------------------------------------------------------------------------------------

void BundleMatch::Klik() {
    auto& app = *AppManager_Script::instance;
    if (Settingan::getCbmEnabled() == 1) {
        isOnLoadingAndOpenImmediately = false;
        // The challenge comes first only if it is neither done nor has left a bonus. The wish to
        // open is dropped before, so the competition doesn't open behind it.
        if (!app.CheckCbmDone() && app.CbmGetLastBonus().empty()) return app.ChallengeBeforeMatchShow();
    }
    if (isLoadedCompletely) {
        isOnLoadingAndOpenImmediately = false;
        // The current match is set before the app is told of the choice, so that it is in place
        // for whatever the choice starts.
        ClassRuntime::instance->SetCurrentMatch(*this);
        return app.Klik_Choose_Game(id);
    }
    // Further taps during a reload that a tap began don't start it again.
    if (isOnReloading) return;
    isOnReloading = true;
    ReLoad(true);
    app.SaveStateMustReloading(id);
    isOnLoadingAndOpenImmediately = true;   // one tap is enough
}

void BundleMatch::ShowOnHome() {
    // ShowRecord wrote the name in the language selected at that time.
    Write(label, Name());   // the record has come before the player chose his language
    Show(button, true);
}

void BundleMatch::SetLock(bool val) { Show(lockMatch, val); }

void BundleMatch::SetCapaian(int win, int draw) {
    // Three points for a win and one for a draw: 4 wins and 2 draws read "Win 4 | Draw 2 | Points
    // 14".
    SetCapaian(text("Win ", win, " | Draw ", draw, " | Points ", 3 * win + draw));
}

void BundleMatch::SetCapaian(std::string_view capaian) {
    Write(capaianText, capaian);
    Show(capaianObject, true);
}

void BundleMatch::SetCapaianTurnamen(std::string_view tim, std::string_view /*level*/, int trofi) {
    SetCapaian(text(tim, " : ", trofi, " Trophy"));
}

void BundleMatch::DrawProgress(int val, int total) {
    Write(txtProgress, text("Processing ", val, " of ", total));
    // A fraction from 0 to 1: 3 of 12 teams give 0.25. Without the conversion the integer division
    // would stay at 0 until the last team; total must not be 0.
    if (progressBar) progressBar->value(float(val) / float(total));
}

void BundleMatch::SetDataLoadedCompletely(bool val) {
    // The two are opposites, so one call switches the button between waiting and ready.
    Show(needUpdateIcon, !val);
    Show(needUpdateFrameActivated, val);
}

// ---- cache ----------------------------------------------------------------------------------------------------------

RecordCache BundleMatch::Cache() {
    // Made afresh at each call from the static settings, so a change of table or switch counts
    // from the next read or save on.
    return {"bundle_match_", TABLE_CACHE, "_TC_MATCH_CT_", "_TCR_MATCH_RCT_", ENABLE_CACHE};
}

std::optional<ContentRecord> BundleMatch::ReadFromCache(int key) { return Cache().Read(key); }
void BundleMatch::SaveToCache(int key, const ContentRecord& record) { Cache().Save(key, record); }
void BundleMatch::InitCache() { Cache().Refresh(id); }
