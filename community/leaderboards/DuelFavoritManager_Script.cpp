/*
 * Lists the pairs of teams whose duels count most in a competition and lets the player pick one.
 * The overrides give ListBoard the path, the question and the drawing of a row; when the read ends
 * empty, the competition's own pairs take the place of rows. A pick has two steps: SelectMatch
 * marks a row and remembers it by competition, then SelectMatch_Next writes its teams into the
 * match context and opens the next form. The remembered picks refer to row views, so they last
 * only as long as those.
 */
#include "community/leaderboards/DuelFavoritManager_Script.hpp"

#include "backend/client/FirebaseManagement.hpp"
#include "backend/files/StorageManager_Script.hpp"
#include "community/leaderboards/SupporterRow.hpp"
#include "competitions/MatchManager_Script.hpp"
#include "config/Settingan.hpp"
#include "config/Wordings.hpp"
#include "content/ClassRuntime.hpp"
#include "core/SplashManager_Script.hpp"
#include "core/Utiliti.hpp"

static auto duelsExposed =
    ExposedList<DuelFavoritManager_Script>("DuelFavoritManager_Script", "duelFavoritArrUI")
        .FIELD(popupSelectedMatch)
        .FIELD(logoKita)
        .FIELD(logoLawan)
        .FIELD(timKita)
        .FIELD(timLawan)
        .FIELD(popupHelp)
        .FIELD(boardsOfDuel)
        .HANDLER(SelectMatch_Next)
        .HANDLER(Klik_Play)
        .HANDLER(Klik_Play_Empty)
        .HANDLER(Klik_Help_Close);
static auto duelRowExposed =
    Exposed<DuelFavoritItem_Script>("DuelFavoritItem_Script")
        .FIELD(namaKita)
        .FIELD(poinKita)
        .FIELD(logoKita)
        .FIELD(namaLawan)
        .FIELD(poinLawan)
        .FIELD(logoLawan)
        .FIELD(aktif)
        .FIELD(imageSkor1)
        .FIELD(imageSkor2)
        .FIELD(warnaGenap)
        .FIELD(warnaGanjil)
        .HANDLER(Klik);

// ---- loading --------------------------------------------------------------------------------------------------------

DuelFavoritManager_Script::DuelFavoritManager_Script()
    : ListBoard({.whenEmpty = LoadRules::Widens}, {.name = "DuelFavorit", .tellsLastUpdate = true}) {}

void DuelFavoritManager_Script::onEnable() {
    constexpr int kOpeningsWithHelp = 3;
    // The counter is compared before it is raised, so the help opens with 0, 1 and 2 and stays
    // shut from the fourth opening on.
    if (popupHelp) popupHelp->show(helpShowCounter < kOpeningsWithHelp);
    ++helpShowCounter;
    // Read before ListBoard::onEnable, because IsServerAllowed goes by it.
    ENABLE_KLASEMEN_OFFLINE_CLASICO_AWAL = Settingan::getEnableKlasemenClasicoOfflineAwal() == 1;
    popupSelectedMatch->hide();
    ListBoard::onEnable();
    // Comes after ListBoard::onEnable, so that a pick whose row view has gone by then is dropped
    // and not selected again.
    std::erase_if(mapSelectedMatch, [](const auto& picked) { return !picked.second; });
    // Selecting anew brings back the popup that was hidden above. The test with contains keeps the
    // lookup from adding an empty entry.
    if (mapSelectedMatch.contains(gameId)) SelectMatch(*mapSelectedMatch[gameId]);
}

std::string DuelFavoritManager_Script::BuildDataPath() const {
    return text(FirebaseManagement::instance->TABLE_SOCCER_CLASICO, "/", gameId, "/", PeriodPath());
}

Query DuelFavoritManager_Script::Question() const { return {.orderBy = "urutan", .first = 10}; }

// With the setting off the backend may always be read; with it on, the storage manager decides for
// each competition.
bool DuelFavoritManager_Script::IsServerAllowed() const {
    return !ENABLE_KLASEMEN_OFFLINE_CLASICO_AWAL ||
           StorageManager_Script::instance->IsKlasemenFromServerAllowed(gameId);
}

void DuelFavoritManager_Script::TakeShippedRows() {
    Rows shipped = StorageManager_Script::instance->Get_Klasemen_Clasico(dataPath);
    // The order in Question is for the backend, so shipped rows are sorted here: largest jumlah
    // first, equal ones as they were.
    std::ranges::stable_sort(shipped, std::greater(), &ScoreDuelFavorit::jumlah);
    TakeRows(std::move(shipped));
}

void DuelFavoritManager_Script::Clear() {
    ListBoard::Clear();
    // Asked after the base has cleared, since selectedMatch is empty once its row view is gone. A
    // pick that is still there keeps its popup.
    if (!selectedMatch) popupSelectedMatch->hide();
}

void DuelFavoritManager_Script::GiveUp() {
    // Only an empty read is filled up with the default pairs; a failed one is not. If there are no
    // pairs either, the state stays LOAD_DATA_EMPTY for the base to deal with.
    if (state == LOAD_DATA_EMPTY) LoadDataDefault();
    if (!rowViews.empty()) state = DONE, drawn = true;   // so that they, and a pick among them, are kept like others
    ListBoard::GiveUp();
}

// ---- rows -----------------------------------------------------------------------------------------------------------

bool DuelFavoritManager_Script::IsShown(const ScoreDuelFavorit& row) const {
    return board_rows::AreKnown(row.tim_kita, row.tim_lawan);
}

void DuelFavoritManager_Script::ShowTeams(Item& view, const ScoreDuelFavorit& row) {
    const auto nameOf = [this](int id) {
        // The team is used without a test for null, so callers pass only rows with known teams.
        // LoadDataDefault asks IsShown for that reason.
        const ClassTeam& team = *ClassTeam::Registered(id);
        return Utiliti::ToTitleCase(tipe_data == STATIC ? team.getNamaTim() : team.alias);
    };
    view.namaKita->text(nameOf(row.tim_kita));
    view.namaLawan->text(nameOf(row.tim_lawan));
    board_rows::ShowCrest(view.logoKita, row.tim_kita);
    board_rows::ShowCrest(view.logoLawan, row.tim_lawan);
    // The view keeps its own copy of the row. SelectMatch and PilihItem read it without a test, so
    // a view must have gone through here before it can be picked.
    view.scoreDuelFavorit = row;
    view.manager = this;
}

void DuelFavoritManager_Script::Fill(Item& view, const ScoreDuelFavorit& row, int shown, int) {
    ShowTeams(view, row);
    view.poinKita->text(text(row.score_kita));
    view.poinLawan->text(text(row.score_lawan));
    // A `shown` of 1 takes warnaGenap, 0 and 2 take warnaGanjil.
    view.SetWarna(shown % 2 == 1);
}

void DuelFavoritManager_Script::LoadDataDefault() {
    // Rows that are already there are left alone, and a screen without a template has nothing to
    // copy.
    if (!rowViews.empty() || !rowTemplate) return;
    for (const auto& [first, second] : mapFriendlyBasic) {
        ScoreDuelFavorit pair;
        pair.tim_kita = first, pair.tim_lawan = second;
        if (!IsShown(pair)) continue;
        Item& view = AddView();
        ShowTeams(view, pair);
        view.poinKita->text("-");
        view.poinLawan->text("-");
    }
}

// An empty text makes BoardFrame::ShowLastUpdate leave its line blank.
std::string DuelFavoritManager_Script::TimeText(const ScoreDuelFavorit& row) const {
    return row.last_update > 0 ? Wordings::Date(row.last_update) : std::string();
}

void DuelFavoritItem_Script::Klik() {
    if (manager) manager->SelectMatch(*this);
}

void DuelFavoritItem_Script::SetWarna(bool genap) {
    for (const auto& behind : {imageSkor1, imageSkor2})
        if (behind) behind->fill(Utiliti::hexToColor(genap ? warnaGenap : warnaGanjil));
}

void DuelFavoritItem_Script::SetActive(bool val) {
    aktif->show(val);
    for (const auto& behind : {imageSkor1, imageSkor2})
        if (behind) behind->show(!val);
}

// ---- picking one ----------------------------------------------------------------------------------------------------

void DuelFavoritManager_Script::Mark(const Item& view) {
    // Compares addresses, so marking one row also takes the mark off the one before.
    for (const auto& row : rowViews) row->SetActive(row.get() == &view);
}

// Looks up with find, so that asking adds no entry. The result points into the row view's own copy
// and must not be kept beyond the life of that view.
const ScoreDuelFavorit* DuelFavoritManager_Script::Marked(int competition) const {
    const auto picked = mapSelectedMatch.find(competition);
    return picked != mapSelectedMatch.end() && picked->second ? &*picked->second->scoreDuelFavorit : nullptr;
}

void DuelFavoritManager_Script::SelectMatch(Item& view) {
    board_rows::ShowCrest(logoKita, view.scoreDuelFavorit->tim_kita);
    board_rows::ShowCrest(logoLawan, view.scoreDuelFavorit->tim_lawan);
    timKita->text(view.namaKita->text());
    timLawan->text(view.namaLawan->text());
    // Both are set before the boards below refresh, so that one that asks Marked finds the new
    // pair.
    mapSelectedMatch[gameId] = selectedMatch = &view;
    popupSelectedMatch->show();
    if (popupHelp) popupHelp->hide();   // it asks for just this
    Mark(view);
    for (const auto& board : boardsOfDuel) board->Refresh();
}

void DuelFavoritManager_Script::SelectMatch_Next() {
    if (!selectedMatch) return;
    // The match context needs the two teams before the next form opens.
    PilihItem(*selectedMatch);
    MatchManager_Script::instance->Klik_Show_Next();
}

void DuelFavoritManager_Script::PilihItem(Item& view) {
    Mark(view);
    // A view that is not among the rows leaves the index as it was.
    for (size_t i = 0; i < rowViews.size(); ++i)
        if (rowViews[i].get() == &view) selectedFavoritItem = int(i);
    ClassRuntime::instance->SetPropsKita(view.scoreDuelFavorit->tim_kita);
    ClassRuntime::instance->SetPropsLawan(view.scoreDuelFavorit->tim_lawan);
}

void DuelFavoritManager_Script::Klik_Play() {
    // The index is set by PilihItem alone, so a row that is merely marked still brings up this
    // hint.
    if (selectedFavoritItem < 0) toast("SELECT_MATCH_FIRST", 3);
}
