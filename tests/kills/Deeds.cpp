/*
 * Holds the table of deeds, each with a way that brings the game to the brink of a gain or a
 * purchase and the taps that complete it, and the Owner who performs them on a saved game. Prepare
 * sets up coins, competitions and the matches before the final; a way is then gone, and Do insists
 * on every tap while TryAgain takes what is still on offer. Possessions gathers what the player
 * has from the store, the match history and the backend into one map, so that two states can be
 * compared.
 */
#include "tests/kills/Deeds.hpp"

#include <algorithm>

#include "app/AppManager_Script.hpp"
#include "backend/client/FirebaseManagement.hpp"
#include "community/profiles/ProfileManager_Script.hpp"
#include "community/profiles/RankManager_Script.hpp"
#include "competitions/ClassHistori.hpp"
#include "competitions/ClassPiala.hpp"
#include "competitions/MatchManager_Script.hpp"
#include "content/BundleManager_Script.hpp"
#include "content/BundleMatch.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"
#include "cosmetics/DanceManager_Script.hpp"
#include "cosmetics/StadiumManager_Script.hpp"
#include "engine/ui/probe.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "modes/InGameExtended.hpp"
#include "monetisation/BonusManager_Script.hpp"
#include "sidegame/LevelController.hpp"
#include "sidegame/Puck.hpp"

namespace {
// The ways, Prepare and Possessions share these, so the matches that are played and the trophies
// and histories that are counted belong to the same competitions and team.
constexpr int kLeague = 1007, kCup = 1110, kTeam = 100, kMatchesBeforeFinal = 5;

/// The store's keys that begin so are possessions.
constexpr std::string_view kPossessions[] = {
    "MY",
    "PROFILE_ASAL_",
    "PEMBELIAN_",
    "TABLE_PURCHASE_STADIUM",
    "UNCLAIMED_MATCH_BONUS_",
    "ACTIVE_LEVEL_",
    "TABLE_LIGA_SCORE_",
    "MATCH_SCHEDULE_",
    "TURNAMEN_STRUKTUR_",
    "DATA_RANK_",
    "SOCCER_WIN_DRAW",
    "TABLE_SUPER_POIN_",
    "CHALLENGE_LEVEL_",
    "CBM_LIST",
    "CRW_LIST",
    "CRW_BONUS_TODAY_",
    "BONUS_DAILY_TAKEN_",
    "TABLE_BONUS_WELCOME_TAKEN_SIGN_",
    "TABLE_FREKUENSI_ADS_DAILY",
};

/// As soon as it can be. Adverts in the way are closed.
bool Press(ChallengeBench& bench, std::string_view button, float within_s) {
    bool pressed = false;
    const auto press = [&] {
        // Once tapped, the button is not tapped again, however often RunUntil asks. Adverts are
        // tried only when the button itself could not be reached.
        pressed = pressed || Hands::Tap(button);
        if (!pressed) Hands::Tap("spot/close") || Hands::Tap("house/leave");
        return pressed;
    };
    // The extra 0.6 s run only after a successful tap and give the next screen time to come up
    // before the next button is sought.
    if (bench.RunUntil(press, within_s)) bench.Run(0.6f);
    return pressed;
}

void PressAll(ChallengeBench& bench, const std::vector<std::string_view>& buttons) {
    for (const std::string_view button : buttons)
        if (!Press(bench, button, 60))
            fail(button, " could not be tapped, only ", Utiliti::listToString(Probe::tappable(), " "));
}

// ---- the ways to the deeds

void OpenCompetition(ChallengeBench& bench, int id) {
    MatchManager_Script& hub = *MatchManager_Script::instance;
    hub.HideAll();
    store().setTimJagoan(id, kTeam);
    // An id that is not in the list clicks nothing, and the check below then fails after 60 s.
    for (const auto& competition : BundleManager_Script::instance->listMatch)
        if (competition->id == id) competition->Klik();
    check(bench.RunUntil([&] { return hub.formMatch->shown(); }, 60), "competition ", id, " did not open");
    bench.Run(0.6f);
}

void KickOffIn(ChallengeBench& bench, int competition, std::string_view playButton) {
    OpenCompetition(bench, competition);
    PressAll(bench, {playButton});
    // The bench's user is enabled only on the way to the kick-off. He is switched off again before
    // the ways write their scores, so he plays no part in what follows.
    bench.user->setEnabled(true);
    const bool playing = bench.RunUntil(InGameState::PLAYING, 90);
    check(playing, "no kick-off; on offer: ", Utiliti::listToString(Probe::tappable(), " "));
    bench.user->setEnabled(false);
}

void LeadAtTheWhistle() {
    // Needs a match in play, so it comes after KickOffIn. Only one side's score is written and the
    // clock put to 90; the end itself comes while the bench runs on, waiting for the deed's first
    // tap.
    InGameState_Script& match = *InGameState_Script::instance;
    match.bFirstHalf = 1;
    match.score_kita = 2;
    MatchBench::SetClock(90);
}

void ToLeagueWhistle(ChallengeBench& bench) {
    KickOffIn(bench, kLeague, "league/play");
    LeadAtTheWhistle();
}

void ToFinalWhistle(ChallengeBench& bench) {
    KickOffIn(bench, kCup, "cup/play");
    LeadAtTheWhistle();
}

void ToWonLevel(ChallengeBench& bench) {
    bench.Open("volley");
    bench.Start(0);
    InGameExtended& level = bench.challenge();
    // The level is not played: one goal from one try and 113 coins are written in, and then the
    // result is opened directly. The values must stand before that call.
    level.challengeGol = level.challengeResultDone = level.challengeExecutionCounter = 1;
    level.scoreCoinSementara = 113;
    level.Klik_Challenge_Result_Open();
}

/// The computer's kick is under way that ends a practice which the user wins.
void ToWonPenalties(ChallengeBench& bench) {
    bench.Open("penalty");
    PressAll(bench, {"challenge-levels/penalty/next", "penalty-windows/tips/continue"});
    InGameState_Script& match = *InGameState_Script::instance;
    // One side has taken 5 kicks and scored 5, the other has taken 4. The lists of results and
    // kickers get as many entries as the counters say, 5 and 4, and pinaltiTimKita is false, so
    // the kick started below is the other side's fifth.
    match.pinaltiExecutionKitaCounter = match.pinaltiSkorKita = 5, match.pinaltiExecutionLawanCounter = 4;
    match.pinaltiKickerKitaResultList.assign(5, 1), match.pinaltiKickerLawanResultList.assign(4, -1);
    match.pinaltiKickerKitaList.assign(5, "he"), match.pinaltiKickerLawanList.assign(4, "they");
    match.pinaltiTimKita = false;
    match._Click_Pinalti_Init_Next();
}

void ToWonTableSoccer(ChallengeBench& bench) {
    AppManager_Script::instance->_Click_Challenge2DKick();
    PressAll(bench, {"setup/play"});
    LevelController& table = *LevelController::instance;
    // The scores are written before the puck is moved, so that the goal it makes is counted on top
    // of 20.
    table.Player1Score = table.scoreCollected = 20;
    table.mPuck->object().place({22, 0, 0});   // into the goal
}

void ToChangedProfile(ChallengeBench& bench) {
    AppManager_Script::instance->EditProfile();
    bench.Run(0.6f);
    // The new text is only typed in here; it is the deed's tap on "form/save" that keeps it.
    ProfileManager_Script::instance->inputAsal->text("Makassar");
}

void ToShop(ChallengeBench& bench) { PressAll(bench, {"home/shop"}); }
void ToVideos(ChallengeBench& bench) { PressAll(bench, {"home/shop", "big/free-coins"}); }
// Three deeds start from here, daily, welcome and mission, and differ only in the claim they tap.
void ToClaims(ChallengeBench& bench) { PressAll(bench, {"tabs/rank"}); }

// Both in a match, where the store does not save by the clock.
void ToDances(ChallengeBench& bench) {
    KickOffIn(bench, kLeague, "league/play");
    DanceManager_Script::instance->Klik_Open();
}
void ToStadiums(ChallengeBench& bench) {
    KickOffIn(bench, kLeague, "league/play");
    // The country is only borrowed: it is changed before the stadiums open and put back before the
    // deed's own taps, so the purchase is made with the player's own country in the store.
    const std::string home = store().getCountry();
    store().setCountry("BR");   // where few are free
    StadiumManager_Script::instance->Klik_Open();
    PressAll(bench, {"stadium-options/chosen"});
    store().setCountry(home);
}

Options OnSavedGame(const std::string& folder) {
    Options options = MatchBench::WithoutAWindow(1);
    // The folder decides whose game this is: another Owner on the same folder goes on with what
    // was saved there.
    options.data = folder;
    return options;
}
}   // namespace

std::span<const Deed> Deeds() {
    // Static, so that the span and references to single deeds stay valid after the return. The
    // order of the taps counts, for each button appears only after the one before, and TryAgain
    // treats the first differently.
    static const Deed all[] = {
        {"league",
         ToLeagueWhistle,
         {"popupEndFull/continue", "popupEndResume/continue", "popupEndBonus/claim"},
         Deed::Repeatable,
         1},
        {"stadium", ToStadiums, {"model-4", "locked/buy"}, Deed::Once},
        {"daily", ToClaims, {"claim-daily", "reward/ok"}, Deed::Once},
        {"challenge", ToWonLevel, {"challenge-result/result/next"}, Deed::Repeatable},
        {"final",
         ToFinalWhistle,
         {"celebration/podium/go-on", "popupEndFull/continue", "popupEndResume/continue", "popupEndBonus/claim"},
         Deed::Repeatable,
         1},
        {"penalties",
         ToWonPenalties,
         {"penalty-windows/to-result/continue", "penalty-windows/result/continue"},
         Deed::Repeatable},
        {"table", ToWonTableSoccer, {"notice/go-on", "winner/next", "pay/next"}, Deed::Repeatable},
        {"profile", ToChangedProfile, {"form/save"}, Deed::Once},
        {"item", ToShop, {"big/curl/buy"}, Deed::Repeatable},
        {"dance", ToDances, {"dances/dance-2", "offer/yes"}, Deed::Once},
        {"welcome", ToClaims, {"claim-welcome", "reward/ok"}, Deed::Once},
        {"hourly", ToVideos, {"earn/hourly", "reward/ok"}, Deed::Repeatable},
        {"mission", ToClaims, {"claim-challenges", "reward/ok"}, Deed::Once},
    };
    return all;
}

// ---- the owner ------------------------------------------------------------------------------------------------------

Owner::Owner(const std::string& folder) : ChallengeBench(OnSavedGame(folder)) {
    // The claims depend on what is looked up here, so no deed may begin before it is ready.
    check(RunUntil([] { return BonusManager_Script::instance->bonusWelcomeAndDailyInfoReady; }, 30),
          "the bonuses were not looked up");
    Run(1);
}

void Owner::Prepare() {
    store().AddCoin(50000);
    store().saveData(AppManager_Script::TABLE_CRW_LIST, "1201;1202;1203;1204;1205");
    // Neither the first mission nor a new rank adds coins of its own.
    AppManager_Script::instance->CbmSetTodayBonus("2026-01-01");
    store().saveDataInt(RankKeys::RANK_HIGHEST, 1000);

    // The cup is opened last, so that it is the competition at hand when the test matches below
    // are played.
    OpenCompetition(*this, kLeague);   // draws its schedule
    OpenCompetition(*this, kCup);
    InGameState_Script& match = *InGameState_Script::instance;
    match.ENABLE_POWER_MANAGEMENT = false;   // the men stay fit for the final
    match.test_score_kita = 1, match.test_score_lawan = 0;
    // Each round settles one match at the 1:0 set above. After 5 of them the final is next, which
    // is what ToFinalWhistle opens.
    for (int played = 0; played < kMatchesBeforeFinal; ++played) {
        match.Z_Klik_Test_Turnamen();
        Run(0.6f);
    }
}

// Does only the taps; the deed's way must have been gone before. A button that does not come
// within 60 s is a failure.
void Owner::Do(const Deed& deed) { PressAll(*this, deed.taps); }

void Owner::TryAgain(const Deed& deed) {
    // A missing button is passed over, because the deed may already be done, wholly or in part.
    // The first gets 1 s and the others 8 s, so the four taps of "final" are waited for at most 1
    // + 3 × 8 = 25 s.
    for (const std::string_view button : deed.taps) Press(*this, button, button == deed.taps.front() ? 1 : 8);
}

Value Owner::InBackend(const Path& place) {
    // The tools are on only while the read is issued, so the game's own requests during the wait
    // below are made without them.
    backend.tools(true);
    const auto request = backend.read(place);
    backend.tools(false);
    check(RunUntil([&] { return request.over(); }, 5) && request.result().ok(), place.text(), " cannot be read");
    return *request.result();
}

Value Owner::Possessions() {
    // Gives writes still under way time to reach the store and the backend before anything is
    // counted.
    Run(2);
    Value::Map all;
    store_text::read(store().mapToString(), [&](std::string key, std::string value) {
        const auto fits = [&](std::string_view start) { return key.starts_with(start); };
        // Keys with other beginnings are left out, so settings and the like make no difference
        // when two results are compared.
        if (std::ranges::any_of(kPossessions, fits)) all[key] = value;
    });
    all["trophies"] = ClassPiala::ReadAll_Count(kCup, kTeam);

    const FirebaseManagement& client = *FirebaseManagement::instance;
    const std::string player = store().getHashAplikasi();
    for (const int id : {kLeague, kCup}) {
        // The same matches are counted twice, in the player's history and on the backend's board,
        // so a match that reached only one of them shows up as a difference.
        all[text("matches in the history of ", id)] = int(ClassHistori::ReadHistory(id, kTeam, -1, -1).size());
        all[text("matches on the board of ", id)] =
            InBackend(Path(client.TABLE_SOCCER_DAILY_TERAKTIF, id, "all", player))["jumlah"].whole();
    }
    for (const auto& table :
         {client.TABLE_SOCCER_RUNTIME, client.TABLE_SOCCER_CHALLENGE_TOP_RAW, client.TABLE_SOCCER_BONUS})
        all["records in " + table] = int(InBackend(Path(table)).map().size());
    // For these tables only the number of records is kept: a repeated record under a new key
    // raises it, one written over the old key does not.
    return all;
}
