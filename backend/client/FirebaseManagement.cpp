/*
 * Brings the game's backend client up and keeps its connection flags. The start waits for the
 * store, fills in the table names, registers how the caller is identified and opens the backend in
 * a routine; only after a successful open are places bound, readers started and the connection
 * listened to. News of the connection then sets the flags behind the static readiness checks, and
 * onUpdate carries out work that was only marked before. A failed open leaves the client unbound
 * until TryAgain goes through the start again.
 */
#include "backend/client/FirebaseManagement.hpp"

#include "app/AppManager_Script.hpp"
#include "backend/client/Outbox.hpp"
#include "backend/server/seeds.hpp"
#include "community/leaderboards/ClassClassico.hpp"
#include "community/leaderboards/ClassLigaKlasemen.hpp"
#include "community/profiles/ProfileManager_Script.hpp"
#include "config/BahasaManager_Script.hpp"
#include "core/GlobalClass.hpp"
#include "core/SplashManager_Script.hpp"
#include "core/Utiliti.hpp"
#include "engine/device/folders.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "monetisation/CoinManager_Script.hpp"
#include "monetisation/Iklan.hpp"

static auto clientExposed =
    Exposed<FirebaseManagement>("FirebaseManagement")
        .FIELD(firebaseReady)
        .FIELD(isConnected)
        .FIELD(isConnectedReal)
        .FIELD(ENABLE_LISTENER_SETTING)
        .FIELD(ENABLE_SETTINGAN_OFFLINE_AWAL)
        .FIELD(webClientId);

// ---- tables ---------------------------------------------------------------------------------------------------------

struct Table {
    // A pointer to the member that receives the name, so one loop can fill them all. A table that
    // is declared but has no row in kTables keeps an empty name.
    std::string BackendTables::* field;
    std::string_view node;
    // In a development build "soccer_chat" becomes "test_soccer_chat", while a row that sets this
    // to false, such as "soccer_clasico", keeps its bare name.
    bool prefixed = true;
};
constexpr Table kTables[] = {
    {&BackendTables::TABLE_AKUN, "akun"},
    {&BackendTables::TABLE_USERNAME, "username"},
    {&BackendTables::TABLE_EMAIL, "email"},
    {&BackendTables::TABLE_SOCCER_KLASEMEN, "soccer_klasemen"},
    {&BackendTables::TABLE_SOCCER_DAILY_TERBAIK, "soccer_daily_terbaik"},
    {&BackendTables::TABLE_SOCCER_DAILY_TERBARU, "soccer_daily_terbaru"},
    {&BackendTables::TABLE_SOCCER_DAILY_TERAKTIF, "soccer_daily_teraktif"},
    {&BackendTables::TABLE_SOCCER_DUEL_FAVORIT, "soccer_duel_favorit"},
    {&BackendTables::TABLE_SOCCER_KONTRIBUSI, "soccer_kontribusi"},
    {&BackendTables::TABLE_SOCCER_KONTRIBUSI_TERBAIK, "soccer_kontribusi_terbaik"},
    {&BackendTables::TABLE_SOCCER_CHALLENGE_BEST_LEVEL, "soccer_challenge_best_level"},
    {&BackendTables::TABLE_SOCCER_SANG_JUARA, "soccer_sang_juara"},
    {&BackendTables::TABLE_GAME_SESSION, "game_session"},
    {&BackendTables::TABLE_GAME_SESSION_RUNTIME, "game_session_runtime"},
    {&BackendTables::TABLE_SOCCER_RUNTIME, "soccer_runtime"},
    {&BackendTables::TABLE_SOCCER_TRIGGER, "soccer_trigger"},
    {&BackendTables::TABLE_SOCCER_BUNDLE_PAKET, "soccer_bundle_paket"},
    {&BackendTables::TABLE_SOCCER_BUNDLE_MATCH, "soccer_bundle_match"},
    {&BackendTables::TABLE_SOCCER_BUNDLE_TEAM, "soccer_bundle_team"},
    {&BackendTables::TABLE_SOCCER_BUNDLE_METADATA, "soccer_bundle_metadata"},
    {&BackendTables::TABLE_SOCCER_BONUS, "soccer_bonus"},
    {&BackendTables::TABLE_SOCCER_SETTING, "soccer_setting"},
    {&BackendTables::TABLE_SOCCER_CHAT, "soccer_chat"},
    {&BackendTables::TABLE_SOCCER_CHAT_V2, "soccer_chat_v2"},
    {&BackendTables::TABLE_SOCCER_CHAT_TEMP, "soccer_chat_temp"},
    {&BackendTables::TABLE_SOCCER_PROMO, "soccer_promo"},
    {&BackendTables::TABLE_SOCCER_BANNER_FIELD, "soccer_banner_field"},
    {&BackendTables::TABLE_SOCCER_REWARD_DAILY, "soccer_reward_daily"},
    {&BackendTables::TABLE_SOCCER_CHALLENGE_LOCK, "soccer_challenge_lock"},
    {&BackendTables::TABLE_SOCCER_SARAN, "soccer_saran"},
    {&BackendTables::TABLE_SOCCER_QUOTE, "soccer_quote"},
    {&BackendTables::TABLE_SOCCER_STATISTIK, "soccer_statistik"},
    {&BackendTables::TABLE_SOCCER_CLASICO_RAW, "soccer_clasico_raw"},
    {&BackendTables::TABLE_SOCCER_CLASICO, "soccer_clasico", false},
    {&BackendTables::TABLE_SOCCER_CHALLENGE_TOP_RAW, "soccer_challenge_top_raw", false},
    {&BackendTables::TABLE_SOCCER_CHALLENGE_TOP, "soccer_challenge_top", false},
};

// Runs in the constructor of BackendTables and again in InitFirebase. DB_PRE is static, so each
// call sets the prefix for all objects, while the names are filled in only for this one.
void BackendTables::InitTableName() {
    DB_PRE = GlobalClass::MODE_APP == GlobalClass::MODE_PRODUCTION ? "" : kDevelopmentPrefix;
    for (const Table& table : kTables) this->*table.field = text(table.prefixed ? DB_PRE : "", table.node);
}

// ---- start ----------------------------------------------------------------------------------------------------------

bool FirebaseManagement::IsReady() { return GlobalClass::ready && instance && instance->firebaseReady; }
bool FirebaseManagement::IsOnLine() { return IsReady() && instance->isConnected; }
// Stays true after the line has dropped, unlike IsOnLine, so it suits a wait that needs the
// backend once but not a check before sending.
bool FirebaseManagement::HasBeenOnLine() { return GlobalClass::ready && instance && instance->HasBeenConnected(); }

void FirebaseManagement::onWake() {
    object().keep = true;
    storage = &backend;
}

void FirebaseManagement::onStart() { start(StartAsync()); }

Routine FirebaseManagement::StartAsync() {
    // The caller's id and e-mail and the push token are read from the store, so nothing may begin
    // before it is loaded.
    co_await Until([] { return GlobalClass::ready; });
    InitFirebase();
}

void FirebaseManagement::InitFirebase() {
    InitTableName();
    // A function is handed over instead of a finished Caller, so id and e-mail are looked up
    // whenever it is called. An address that CleanEmail does not accept becomes an empty one.
    backend.signIn([] {
        GlobalClass& store = *GlobalClass::instance;
        return Caller{.id = store.getHashAplikasi(), .mail = Utiliti::CleanEmail(store.getProfileEmail()).value_or("")};
    });
    // Cleared before the new attempt starts: while that one is under way CouldNotOpen says no, and
    // a further TryAgain does nothing.
    couldNotOpen = false;
    opening.restart(CheckDependencies());
}

void FirebaseManagement::TryAgain() {
    if (CouldNotOpen()) InitFirebase();
}

/// Whether the backend can be used on this machine. Only then is anything bound, and the readers start.
Routine FirebaseManagement::CheckDependencies() {
    // Hangs on world.development and not on the MODE_APP that chooses the table prefix; the two
    // can differ.
    if (world.development) backend.delays(30, 150);   // as between a phone and its server
    // The prefix is copied into the function, so the seeds are made with the one in force now,
    // even if DB_PRE is set again before the backend asks for them.
    const auto seeds = [pre = DB_PRE] { return AllSeeds(pre, Folders::assets(), Folders::shipped()); };
    const auto opened =
        co_await backend.open({Folders::data() + "/backend", seeds, Folders::shipped(), Backend::chosen()});
    couldNotOpen = !opened.ok();
    if (couldNotOpen) {
        logLine("The backend cannot be used: ", opened.problem, ". Only playing offline is possible.");
        co_return;
    }
    dependencyStatus = DependencyStatus::Available;
    if (backend.wasDamaged()) SplashManager_Script::Notify("UI_BACKEND_SET_ASIDE");
    InitFirebaseRemoteConfig();
    mDatabaseRef.emplace();
    if (!Outbox::instance.get()) object().add<Outbox>();
    // A stored token of no more than one character counts as none; with a longer one messaging is
    // not set up here.
    if (Utiliti::length(GlobalClass::instance->getTokenFcm()) <= 1) InitFirebaseCloudMessagingNotification();
    InitFirebaseAkunAndSoccer();
    InitFirebaseGameLain();
    InitFirebaseSetting();
    InitFirebaseIklan();
    // Comes last because its news can set firebaseReady: whoever has waited for IsReady then finds
    // mDatabaseRefAkun and the place of the adverts already bound.
    ValidateConnection();
}

void FirebaseManagement::InitFirebaseAkunAndSoccer() {
    mDatabaseRefAkun = Path(TABLE_AKUN);
    mDatabaseRefUsername = Path(TABLE_USERNAME);
}

// ---- connection -----------------------------------------------------------------------------------------------------

void FirebaseManagement::ValidateConnection() {
    backend.listen(
        this, Path::connection(), On::Value, [this](const News& event) { HandleValueChangedKoneksi(event); });
}

void FirebaseManagement::HandleValueChangedKoneksi(const News& event) {
    const bool failed = !event.problem.empty();
    // Has to come before the flags change, since it records whether both were set until now. When
    // the line was up and the news says 0, wasConnected becomes true here and isConnected false
    // below, and HasBeenConnected goes on answering true.
    wasConnected = HasBeenConnected();
    if (!failed) firebaseReady = isConnected = isConnectedReal = event.value.whole() != 0;
    const auto* shell = AppManager_Script::instance.get();
    // Comes after the news has been taken over, so that playing offline wins over a value of 0 as
    // well as over a failure. isConnectedReal is left alone here and keeps what was last reported.
    if (shell && shell->isPlayOffline) firebaseReady = isConnected = true;
    else if (failed) firebaseReady = isConnected = false;
}

// ---- each frame -----------------------------------------------------------------------------------------------------

void FirebaseManagement::onUpdate() {
    backend.watchClock();
    // The exchange clears a mark before its work begins. The work is therefore done once for each
    // mark, and a mark set again meanwhile is picked up by a later frame instead of being lost.
    if (std::exchange(isSignPlayGamesGagal, false)) SignInWithGmail();
    // With the switch off the mark is not consumed, so the listener is still added if the switch
    // is turned on later. ReadSettings sets the mark after InitFirebaseSetting has bound
    // mDatabaseRefSetting, which is why the place can be dereferenced below.
    if (ENABLE_LISTENER_SETTING && std::exchange(isAddListenerSetting, false)) {
        backend.listen(this, *mDatabaseRefSetting, On::Changed,
                       [this](const News& child) { HandleValueChangedSettingan(child, false); });
        if (auto* shop = CoinManager_Script::instance.get()) shop->UpdateHargaFromServer();
        if (auto* match = InGameState_Script::instance.get()) match->UpdateBonusMatchFromServer();
    }
    if (std::exchange(isSaveProfileEmailInfo, false)) ProfileManager_Script::instance->SaveProfileWithEmailInfo();
}

// ---- standings and adverts in the store -----------------------------------------------------------------------------

static std::vector<ScoreClassicoAgregat> listScoreClassicoAgregat;
static std::vector<ScoreLigaAgregat> listScoreLigaAgregat;

Routine FirebaseManagement::SaveAllFirebaseOnStart() {
    co_await GameSeconds(10);
    SaveAllToDBLater();
}

void FirebaseManagement::SaveAllToDBLater() {
    // HandleValueChangedIklan looks at this mark: as long as it is false, advert news changes only
    // the list in memory and does no saving of its own.
    isSaveAllDoneOnce = false;
    ClassClassico::SaveToDB(listScoreClassicoAgregat);
    ClassLigaKlasemen::SaveToDB(listScoreLigaAgregat);
    Iklan::save();
    Iklan::Load();
    isSaveAllDoneOnce = true;
}
