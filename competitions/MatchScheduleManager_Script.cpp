/*
 * Shows the weeks of a league season as a list, with the selected match beside it, and starts that
 * match. When the screen comes up it either keeps its rows or has LoadUI read the season from
 * MatchSchedule and build them again. Selection runs through SetSelectedMatch, which fills the
 * panel, redraws the rows and scrolls to the week. Playing first passes SetUpSelectedMatch, which
 * puts the teams into the match context before MatchManager_Script takes over.
 */
#include "competitions/MatchScheduleManager_Script.hpp"

#include <algorithm>

#include "competitions/ClassHistori.hpp"
#include "competitions/MatchManager_Script.hpp"
#include "competitions/MatchSchedule.hpp"
#include "competitions/WeekRows.hpp"
#include "content/ClassRuntime.hpp"
#include "core/SplashManager_Script.hpp"
#include "core/Utiliti.hpp"
#include "engine/ui/widgets.hpp"

using ScheduleScreen = MatchScheduleManager_Script;
using ScheduleRow = MatchScheduleItem_Script;

static auto scheduleRowExposed =
    Exposed<ScheduleRow>("MatchScheduleItem_Script")
        .FIELD(timKita)
        .FIELD(timLawan)
        .FIELD(logoKita)
        .FIELD(logoLawan)
        .FIELD(poinKita)
        .FIELD(poinLawan)
        .FIELD(week)
        .FIELD(lockImage)
        .FIELD(aktif)
        .FIELD(score)
        .FIELD(nextUp)
        .HANDLER(Klik);

static auto scheduleExposed =
    Exposed<ScheduleScreen>("MatchScheduleManager_Script")
        .FIELD(selectedMatchIndex)
        .FIELD(headerText)
        .FIELD(weeksPlayed)
        .FIELD(scrollbar)
        .FIELD(prefabParent)
        .FIELD(prefab)
        .FIELD(weekSelected)
        .FIELD(timKitaSelected)
        .FIELD(timLawanSelected)
        .FIELD(logoKitaSelected)
        .FIELD(logoLawanSelected)
        .FIELD(stadiumSelected)
        .FIELD(btnPlay)
        .FIELD(popupLigaRestart)
        .HANDLER(Klik_Play)
        .HANDLER(Klik_Liga_Restart_Confirm)
        .HANDLER(Klik_Liga_Restart_Confirm_Yes)
        .HANDLER(Klik_Liga_Restart_Confirm_No);

constexpr int64_t kRowsStayFresh_ms = 30'000;
constexpr float kListLaidOut_s = 0.2f;

// Team 0 stands in when no team is stored for the league, as in the hub's LoadLeague; both must
// use the same default to load the same season.
static int LeagueFavourite() { return store().getTimJagoan(ClassRuntime::instance->gameId, 0); }

// ---- a row ----------------------------------------------------------------------------------------------------------

Widget& ScheduleRow::Row() const { return *object().get<Widget>(); }
// A locked week can be selected and looked at too; it is refused only when the user wants to play
// it.
void ScheduleRow::Klik() { manager->SetSelectedMatch(weekIndex); }
void ScheduleRow::SetAktif(bool on) { aktif->show(on); }

void ScheduleRow::Show(const MatchSchedule& match, bool locked) {
    const auto show = [](int id, Widget& name, Widget& crest) {
        const ClassTeamPtr team = ClassTeam::Registered(id);
        // An id without a registered team leaves the name and crest of the row as they are.
        if (!team) return;
        name.text(Utiliti::ToTitleCase(team->getNamaTim()));
        crest.picture(team->getLogoThumb());
    };
    show(match.timKita, *timKita, *logoKita);
    show(match.timLawan, *timLawan, *logoLawan);
    week->text(weeks::Label(weekIndex));
    poinKita->text(locked ? "-" : text(match.skorKita));
    poinLawan->text(locked ? "-" : text(match.skorLawan));
    score->set("fill", locked ? "sand/60" : weeks::ColourOf(match));
    score->set("ink", locked ? "ink2" : "white");
    // A row has three states. Locked: the plate with dashes, and the lock. Played: the plate with
    // the score. Open without a result: nextUp in place of the plate.
    score->show(locked || match.HasResult());
    nextUp->show(!locked && !match.HasResult());
    lockImage->show(locked);
    Row().alpha(locked ? 0.62f : 1);
}

// ---- the list -------------------------------------------------------------------------------------------------------

void ScheduleScreen::onEnable() {
    LoadLabel();
    gameId = ClassRuntime::instance->gameId, tipe = ClassRuntime::instance->tipe;
    const int favourite = LeagueFavourite();
    // Fresh rows are kept and the selection returns to the last open week, whatever was selected
    // before.
    if (AreRowsFresh(favourite)) return SetSelectedMatch(MatchSchedule::lastActiveIndex);
    // Noted only on a reload, so the 30 seconds run from the last reload and not from the last
    // visit.
    gameIdLast = gameId, jagoanLast = favourite, accessLast = Clock::millis();
    LoadUI();
}

// Needs gameId to be set first, as onEnable does. The starting values of gameIdLast and
// shownRevision are -1, so the first visit normally builds the rows. A changed season is caught by
// its revision, however short the time.
bool ScheduleScreen::AreRowsFresh(int favourite) const {
    return gameId == gameIdLast && favourite == jagoanLast && shownRevision == MatchSchedule::revision &&
           Clock::millis() - accessLast < kRowsStayFresh_ms;
}

void ScheduleScreen::LoadLabel() { headerText->translate("LABEL_MATCH_SCHEDULE"); }

void ScheduleScreen::LoadUI() {
    MatchSchedule::Load(ClassRuntime::instance->gameId, LeagueFavourite());
    // Read after Load, which may raise the revision itself; read earlier, it would make the new
    // rows look outdated at once.
    shownRevision = MatchSchedule::revision;
    prefabParent->clear();
    listPrefabUI.clear();
    // Weeks that lack a team get no row, so the place of a row in the list may differ from its
    // week. That is why each row carries its weekIndex.
    for (int index = 0; index < int(MatchSchedule::listSchedule.size()); ++index)
        if (weeks::HasTwoTeams(MatchSchedule::listSchedule[index])) AddRow(index);
    SetSelectedMatch(MatchSchedule::lastActiveIndex);
}

void ScheduleScreen::AddRow(int index) {
    const auto row = prefabParent->add(prefab, text("week-", index + 1));
    row->manager = *this;
    row->weekIndex = index;
    listPrefabUI.push_back(row);
}

// Refreshes the existing rows without reading the store. Whether a row is locked follows
// lastActiveIndex and not the status of the week.
void ScheduleScreen::UpdateUI() {
    for (const auto& row : listPrefabUI) {
        if (const MatchSchedule* match = MatchSchedule::WeekAt(row->weekIndex))
            row->Show(*match, row->weekIndex > MatchSchedule::lastActiveIndex);
        // A locked week is not marked in the list even when the panel shows it.
        row->SetAktif(row->weekIndex == selectedMatchIndex && row->weekIndex <= MatchSchedule::lastActiveIndex);
    }
    const auto& season = MatchSchedule::listSchedule;
    weeksPlayed->text(text(std::ranges::count_if(season, &MatchSchedule::HasResult), " / ", season.size()));
}

// ---- the selected week ----------------------------------------------------------------------------------------------

void ScheduleScreen::SetSelectedMatch(int index) {
    const MatchSchedule* match = MatchSchedule::WeekAt(index);
    // An index outside the season changes nothing, so an empty season leaves the panel and the
    // selection alone.
    if (!match) return;
    ShowSelected(*match, index);
    selectedMatchIndex = index;
    // The rows compare themselves with selectedMatchIndex, so it has to be set before this.
    UpdateUI();
    if (active()) scrolling.restart(ScrollToSelected());
}

void ScheduleScreen::ShowSelected(const MatchSchedule& match, int index) {
    const auto show = [](const ClassTeamPtr& team, Widget& name, Widget& crest) {
        name.text(team ? team->getNamaTim() : "");
        if (team) crest.picture(team->getLogo());
        else crest.art("spriteTeamDefault");
    };
    weekSelected->text(weeks::Label(index));
    show(ClassTeam::Registered(match.timKita), *timKitaSelected, *logoKitaSelected);
    show(ClassTeam::Registered(match.timLawan), *timLawanSelected, *logoLawanSelected);
    // The venue is the opponent's stadium when kandang is 1 and otherwise that of the user's team.
    stadiumSelected->text(ClassTeam::StadiumOf(ClassRuntime::instance->kandang == 1 ? match.timLawan : match.timKita));
}

Routine ScheduleScreen::ScrollToSelected() {
    const auto reveal = [this] {
        for (const auto& row : listPrefabUI)
            if (row->weekIndex == selectedMatchIndex) scrollbar->reveal(row->Row());
    };
    // Done twice: at once for rows that already have their place, and again 0.2 seconds later for
    // rows that have just been added.
    reveal();
    co_await GameSeconds(kListLaidOut_s);
    reveal();
}

// Returns true only once the match context has both teams; otherwise a toast gives the reason and
// the context is untouched.
bool ScheduleScreen::SetUpSelectedMatch() {
    selectedMatchIndex = std::max(selectedMatchIndex, 0);
    const MatchSchedule* match = MatchSchedule::WeekAt(selectedMatchIndex);
    if (!match || !weeks::HasTwoTeams(*match)) {
        toast("PILIH_ITEM_DAHULU");
        return false;
    }
    // The first week may be played whatever its status, so a season can always be begun.
    if (match->status != MatchSchedule::kOpen && selectedMatchIndex != 0) {
        toast("MATCH_INACTIVE_DUE_PREV");
        return false;
    }
    // The index of the last week, not their number: 9 for a season of 10.
    const int lastWeek = int(MatchSchedule::listSchedule.size()) - 1;
    ClassRuntime::instance->SetProps(match->timKita, match->timLawan, selectedMatchIndex, lastWeek, -1);
    return true;
}

void ScheduleScreen::Klik_Play() {
    if (SetUpSelectedMatch()) MatchManager_Script::instance->Klik_Play();
}

void ScheduleScreen::Klik_Play_Test() {
    LoadUI();
    SetUpSelectedMatch();
}

void ScheduleScreen::Test_Reload() {
    LoadUI();
    MatchManager_Script::instance->LoadUI_LigaScoreAndRank();
}

// ---- beginning the season anew --------------------------------------------------------------------------------------

void ScheduleScreen::Klik_Liga_Restart_Confirm() { popupLigaRestart->open(); }
void ScheduleScreen::Klik_Liga_Restart_Confirm_No() { popupLigaRestart->close(); }

void ScheduleScreen::Klik_Liga_Restart_Confirm_Yes() {
    const ClassRuntime& match = *ClassRuntime::instance;
    const int favourite = LeagueFavourite();
    // The progress, history and points are cleared before the season is. Reset works on the season
    // last loaded; LoadUI then draws and stores a new one and builds its rows, and the points and
    // rank are redrawn last, when all of that is in place.
    ClassHistori::SetActiveLevel(match.gameId, favourite, 0);
    ClassHistori::ResetHistory(match.gameId, match.teamKitaId, match.teamLawanId, -1);
    MatchManager_Script::ResetLigaScore(match.gameId, favourite);
    MatchSchedule::Reset();
    LoadUI();
    MatchManager_Script::instance->LoadUI_LigaScoreAndRank();
    popupLigaRestart->close();
}
