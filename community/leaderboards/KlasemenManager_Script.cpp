/*
 * Shows the table of a league for one period, with the player's favourite marked and scrolled into
 * view. Shipped rows are completed with the league's missing teams and sorted by ReorderKlasemen
 * before they become the board's rows. A competition can also go live:
 * Klik_KlasemenRealtime_SuccessActivate remembers its game id and restarts the board,
 * ApplyLiveMode derives the flag from the remembered ids, and while that is set onUpdate looks at
 * the age of the rows and sends the board back to INITIAL once they are too old.
 */
#include "community/leaderboards/KlasemenManager_Script.hpp"

#include "backend/client/FirebaseManagement.hpp"
#include "backend/files/StorageManager_Script.hpp"
#include "backend/server/backend.hpp"
#include "community/leaderboards/PlayedOut.hpp"
#include "community/leaderboards/SupporterRow.hpp"
#include "competitions/MatchManager_Script.hpp"
#include "config/Bahasa.hpp"
#include "config/Settingan.hpp"
#include "content/BundleManager_Script.hpp"
#include "content/BundleMatch.hpp"
#include "content/ClassRuntime.hpp"
#include "core/Utiliti.hpp"
#include "monetisation/RewardManager_Script.hpp"

static auto standingsExposed =
    ExposedList<KlasemenManager_Script>("KlasemenManager_Script", "klasemenArrUI")
        .FIELD(popupKlasemenRealtime)
        .FIELD(BtnKlasemenRealtime)
        .FIELD(popupInfoTips)
        .FIELD(popupInfoTipsText)
        .FIELD(isOnRealtimeKlasemen)
        .HANDLER(Klik_KlasemenRealtime_Show)
        .HANDLER(Klik_KlasemenRealtime_Close)
        .HANDLER(Klik_KlasemenRealtime_WatchVideo)
        .HANDLER(Klik_Popup_InfoTips_Close);
static auto standingsRowExposed =
    Exposed<KlasemenItem_Script>("KlasemenItem_Script")
        .FIELD(nama)
        .FIELD(logo)
        .FIELD(poin)
        .FIELD(place)
        .FIELD(frame)
        .FIELD(played)
        .FIELD(won)
        .FIELD(drawn)
        .FIELD(goalDifference);

// ---- loading --------------------------------------------------------------------------------------------------------

KlasemenManager_Script::KlasemenManager_Script()
    : ListBoard({.whenEmpty = LoadRules::Retries}, {.name = "Klasemen", .closesGaps = true, .tellsLastUpdate = true}) {}

void KlasemenManager_Script::onEnable() {
    ENABLE_KLASEMEN_OFFLINE_AWAL = Settingan::getEnableKlasemenOfflineAwal() == 1;
    drawn = false;   // rows that are kept are drawn anew: names and favourite may have changed
    ListBoard::onEnable();
    // The exchange returns the old flag and sets it, so the tips show at the first opening and are
    // hidden at later ones.
    popupInfoTips->show(!std::exchange(isAlreadyDisplayPopupTips, true));
    // The game id may be another than last time, so live mode is worked out again at each opening.
    ApplyLiveMode();
}

void KlasemenManager_Script::onUpdate() {
    ListBoard::onUpdate();
    if (isOnRealtimeKlasemen) CheckLiveRows(Clock::realDelta);
}

void KlasemenManager_Script::UpdateUI_IfAvailable() {
    // In other states there is no finished set of rows to draw again.
    if (active() && state == DONE) LoadUI();
}

std::string KlasemenManager_Script::BuildDataPath() const {
    return text(FirebaseManagement::instance->TABLE_SOCCER_KLASEMEN, "/", gameId, "/", PeriodPath());
}

bool KlasemenManager_Script::IsServerAllowed() const {
    return !ENABLE_KLASEMEN_OFFLINE_AWAL || StorageManager_Script::instance->IsKlasemenFromServerAllowed(gameId);
}

void KlasemenManager_Script::TakeShippedRows() {
    auto shipped = StorageManager_Script::instance->Get_Klasemen(dataPath);
    // When Widen agrees, this read ends here and the board goes on with a longer period: without a
    // weekly file it tries the month, then the year. It refuses when the player has chosen the
    // period himself, and then the notice follows.
    if (!shipped && Widen()) return;   // to the year, which has a file
    // Without one it waits for its time-outs, and asks each time whether the backend has opened.
    if (!shipped) return frame().ShowNotice("UI_BOARD_EMPTY");
    // Sorting has to come first, as the next line gives the list away.
    ReorderKlasemen(*shipped);
    TakeRows(std::move(*shipped));
}

/// The backend knows a league's teams from the first result on that it is told, and it is told of no defeat.
void KlasemenManager_Script::AddMissingTeams(Rows& list) const {
    const auto& all = BundleManager_Script::instance->listMatch;
    const auto league = std::ranges::find(all, gameId, [](const auto& competition) { return competition->id; });
    if (league == all.end() || (*league)->GetTipe() != GlobalClass::SOCCER_TIPE_LIGA) return;
    // A new row has only its team set, and the other fields keep their defaults. The search covers
    // rows just added, so a team that is listed twice still gets one row.
    for (const int team : (*league)->arrTeam)
        if (std::ranges::find(list, team, &ScoreKlasemen::tim) == list.end()) list.emplace_back().tim = team;
}

/// Points, then matches, then goals. The backend's one number for all three cannot tell large totals apart.
void KlasemenManager_Script::ReorderKlasemen(Rows& list) const {
    // Comes before the sort, so that the added teams get their places by the same rule as the
    // others.
    AddMissingTeams(list);
    // A period numbered above PlayedOut::Year is taken as Year.
    if (!backend.isShared())   // else friends would see tables that differ, and miss what one of them has won
        PlayedOut::Add(list, gameId, Favourite(), PlayedOut::Period(std::min<int>(periode, PlayedOut::Year)));
    // Tuples compare from the left: 10 points from 4 matches stand above 10 points from 3,
    // whatever the goals. Rows equal in all three keep their order.
    std::ranges::stable_sort(
        list, std::greater(), [](const ScoreKlasemen& row) { return std::tuple(row.nilai, row.jumlah, row.gm); });
}

// ---- what it shows --------------------------------------------------------------------------------------------------

void KlasemenManager_Script::LoadLabel() {
    frame().headerText->text(text(Bahasa::Translate("KLASEMEN_DUNIA"), " ", Utiliti::getTanggal_YearlyStatistik()));
    popupInfoTipsText->translate("KLASEMEN_TIPS");
}

void KlasemenManager_Script::Klik_Popup_InfoTips_Close() {
    popupInfoTips->hide();
    isAlreadyDisplayPopupTips = true;
}

bool KlasemenManager_Script::IsShown(const ScoreKlasemen& row) const {
    if (!ClassTeam::Registered(row.tim)) return false;
    const auto league = ClassRuntime::instance->currentMatch;
    // A board with fixed slots takes any registered team. One with copied rows takes only teams of
    // the current competition, and none while there is no such competition.
    return tipe_data == STATIC || (league && league->isContainsTeam(row.tim));
}

void KlasemenManager_Script::Fill(KlasemenItem_Script& view, const ScoreKlasemen& row, int shown, int place) {
    using namespace board_rows;
    // A copied row without a widget for its place carries the number in the name, as in "3. "
    // before the team.
    const bool numbered = tipe_data == DYNAMIC && !view.place;
    // Widened before the subtraction, so that it cannot overflow. Goals of 5 to 2 are shown as
    // "+3", 2 to 5 as "-3" and a level count as "0".
    const int64_t lead = int64_t(row.gm) - row.gk;
    WritePlace(view.place, place);
    Write(view.nama, numbered ? text(place, ". ", TeamName(row.tim)) : TeamName(row.tim));
    ShowCrest(view.logo, row.tim);
    Write(view.poin, text(row.nilai));
    Write(view.played, text(row.jumlah));
    Write(view.won, text(row.win));
    Write(view.drawn, text(row.draw));
    Write(view.goalDifference, text(lead > 0 ? "+" : "", lead));
    Stripe(view.frame, shown);
    auto* line = view.object().get<Widget>();
    // Without a widget on the row's own object there is nothing to mark or to scroll to; the texts
    // are already written.
    if (!line) return;
    line->chosen(row.tim == Favourite());
    if (row.tim == Favourite()) ownTeamShown.restart(ShowOwnTeam(line));
}

/// It is what he looks for, and begins far down.
Routine KlasemenManager_Script::ShowOwnTeam(Ref<Widget> line) {
    co_await RealSeconds(0.1f);   // until the rows have their places
    // The row may have been removed during the wait, which is why `line` is tested again. A
    // container that does not scroll is left as it is.
    if (auto* list = dynamic_cast<Scroll*>(frame().rowContainer.get()); list && line) list->reveal(*line);
}

// ---- live rows ------------------------------------------------------------------------------------------------------

void KlasemenManager_Script::Klik_KlasemenRealtime_Show() {
    // A board that is already live has nothing to offer here.
    if (!isOnRealtimeKlasemen) popupKlasemenRealtime->open();
}
void KlasemenManager_Script::Klik_KlasemenRealtime_Close() { popupKlasemenRealtime->close(); }

// Nothing goes live yet: that happens in Klik_KlasemenRealtime_SuccessActivate.
void KlasemenManager_Script::Klik_KlasemenRealtime_WatchVideo() {
    RewardManager_Script::instance->Klik_Watch_VideoAds_ForKlasemenRealtime(*this);
}

void KlasemenManager_Script::Klik_KlasemenRealtime_SuccessActivate() {
    // Has to be in the set before ApplyLiveMode, which looks it up there.
    mapKlasemenRealtime.insert(gameId);
    popupKlasemenRealtime->hide();
    ApplyLiveMode();
    // Dropped before the restart, or the new read could be answered with the rows that the hub
    // still keeps.
    Uncache(dataPath);
    StorageManager_Script::instance->SetKlasemen_AllowUpdateFromServer(gameId);
    Restart();   // the shipped rows must not pass for live ones
}

void KlasemenManager_Script::ApplyLiveMode() {
    constexpr int64_t kLiveCache_min = 35;
    isOnRealtimeKlasemen = mapKlasemenRealtime.contains(gameId);
    if (isOnRealtimeKlasemen) MINIMUM_DURASI_RELOAD = kLiveCache_min;
    BtnKlasemenRealtime->chosen(isOnRealtimeKlasemen);
}

void KlasemenManager_Script::CheckLiveRows(float dt_s) {
    constexpr float kCheckEvery_s = 10;
    constexpr int64_t kStaleFrom_min = 5;
    // Adds up frame times and goes on only above 10 s: with frames of 0.5 s the twentieth reaches
    // exactly 10 and returns, the twenty-first checks.
    if ((timeToCheckRealtime += dt_s) <= kCheckEvery_s) return;
    timeToCheckRealtime = 0;
    const int64_t age_min = MatchManager_Script::instance->GetStatistikInfo_TimeToUpdate(dataPath);
    // Rows aged 4 minutes stay, at 5 they are read again. A read that is under way is not
    // disturbed; the next check comes some 10 s later.
    if (age_min >= kStaleFrom_min && state != LOAD_DATA_WAITING) state = INITIAL;
}
