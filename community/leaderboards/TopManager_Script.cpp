/*
 * Shows the best results of a challenge, either from rows shipped with the game or from the
 * server. IsServerAllowed makes that choice for the current game, and shipped rows are sorted the
 * way the query sorts live ones, so both can be displayed alike. A button offers live rows for
 * watching a video; on success the permission is stored, the cached rows are dropped and the board
 * starts again.
 */
#include "community/leaderboards/TopManager_Script.hpp"

#include "backend/client/FirebaseManagement.hpp"
#include "backend/files/StorageManager_Script.hpp"
#include "config/Settingan.hpp"
#include "config/Wordings.hpp"
#include "content/ClassTeam.hpp"
#include "monetisation/RewardManager_Script.hpp"

static auto topExposed =
    ExposedList<TopManager_Script>("TopManager_Script", "TopArrUI")
        .FIELD(ENABLE_KLASEMEN_OFFLINE_AWAL)
        .FIELD(popupKlasemenRealtime)
        .FIELD(BtnKlasemenRealtime)
        .HANDLER(Klik_KlasemenRealtime_Show)
        .HANDLER(Klik_KlasemenRealtime_Close)
        .HANDLER(Klik_KlasemenRealtime_WatchVideo);
static auto topRowExposed = ExposedSupporterRow<TopItem_Script>("TopItem_Script").FIELD(level).FIELD(info);

TopManager_Script::TopManager_Script()
    : ListBoard({.whenEmpty = LoadRules::Widens, .widest = NONE},
                {.name = "Top", .lastRowFirst = true, .tellsLastUpdate = true, .noRowsAreEmpty = true}) {}

void TopManager_Script::SetGameId(int gameIdVal) {
    gameId = gameIdVal;
    // A longer period reached for the former game must not carry over to the new one.
    periode = DAILY;
}

std::string TopManager_Script::BuildDataPath() const {
    return text(FirebaseManagement::instance->TABLE_SOCCER_CHALLENGE_TOP, "/401/", gameId, "/", PeriodPath());
}

void TopManager_Script::InitBahasa() {
    frame().headerText->text("RECENT TOP GLOBAL");
    // The offer makes sense while a subject is set and the server is not yet allowed.
    BtnKlasemenRealtime->show(HasSubject() && !IsServerAllowed());
}

int TopManager_Script::MostRows() const { return Settingan::getNumMatchTop(); }
// Sorted upwards, the last rows are the highest, and lastRowFirst then turns them round. With
// urutan 1 to 50 and a limit of 20, rows 31 to 50 arrive and 50 stands on top.
Query TopManager_Script::Question() const { return {.orderBy = "urutan", .last = MostRows()}; }

bool TopManager_Script::IsServerAllowed() const {
    const StorageManager_Script& files = *StorageManager_Script::instance;
    // One of the three conditions is enough. The shipped rows are looked up last, when neither the
    // switch nor the permission has settled the matter.
    return !ENABLE_KLASEMEN_OFFLINE_AWAL || files.IsKlasemenFromServerAllowed(gameId) ||
           !files.Get_TopGlobal(PathOfYear());   // without shipped rows there is nothing else to see
}

void TopManager_Script::TakeShippedRows() {
    // A missing file counts as an empty list. The upward sort matches the order of the query,
    // which lastRowFirst relies on.
    Rows shipped = StorageManager_Script::instance->Get_TopGlobal(dataPath).value_or(Rows());
    std::ranges::stable_sort(shipped, {}, &ScoreTop::urutan);
    TakeRows(std::move(shipped));
}

// ---- rows -----------------------------------------------------------------------------------------------------------

void TopManager_Script::Fill(TopItem_Script& view, const ScoreTop& row, int shown, int) {
    using namespace board_rows;
    view.SetSupporter(row.hash_id);
    // Has to precede SetNamaAsal, which reads the view's gameId to decide whether `info` is shown.
    view.gameId = gameId, view.time = row.last_update;
    view.SetNamaAsal(row);
    // A static row has neither place nor stripe and shows the stage of the current competition.
    // Its picture is the uploaded photo or, by the settings, the crests of both teams.
    if (tipe_data == STATIC) {
        Write(view.level, Stage(row.level));
        Write(view.waktu, row.ShownTime());
        if (view.ShowPlayerOrTeams(row.tim_kita, row.tim_lawan)) view.LoadProfileImage();
        return;
    }
    WritePlace(view.place, shown + 1);
    // Also beside the shoot-out of a cup match: they are levels of a challenge, no rounds.
    Write(view.level, GoalsStandForStage() ? Goals(row.score_kita, row.score_lawan) : text("Level ", row.level));
    Write(view.waktu, row.ShownTime());
    ShowCrest(view.logoTim, row.tim_kita);
    view.LoadAvatarOrPhoto(row.use_avatar, row.avatar_img);
    Stripe(view.frame, shown);
}

void TopItem_Script::SetNamaAsal(const ScoreTop& row) {
    const std::string &ours = ClassTeam::Registered(row.tim_kita)->nama,
                      &theirs = ClassTeam::Registered(row.tim_lawan)->nama;
    board_rows::Write(nama, text(row.nama, " | ", Wordings::Shown(ours)));
    board_rows::Write(asal, row.asal);
    info->show(gameId == GlobalClass::GAME_ID_CHALLENGE_PINALTI);
    info->text(text(ours, " vs ", theirs, " (", board_rows::Goals(row.score_kita, row.score_lawan), ")"));
}

// ---- live rows ------------------------------------------------------------------------------------------------------

void TopManager_Script::Klik_KlasemenRealtime_Show() { popupKlasemenRealtime->open(); }
void TopManager_Script::Klik_KlasemenRealtime_Close() { popupKlasemenRealtime->close(); }

void TopManager_Script::Klik_KlasemenRealtime_WatchVideo() {
    // The board hands itself over so that it can be told of the success.
    RewardManager_Script::instance->Klik_Watch_VideoAds_ForTopRealtime(*this);
}

void TopManager_Script::Klik_KlasemenRealtime_SuccessActivate() {
    popupKlasemenRealtime->hide();
    // Cached rows under this path would otherwise be shown again after the restart instead of live
    // ones.
    Uncache(dataPath);
    periode = DAILY;
    // Must be stored before Restart, since IsServerAllowed asks for it under the same gameId.
    StorageManager_Script::instance->SetKlasemen_AllowUpdateFromServer(gameId);
    Restart();   // with a new budget: the way through the shipped files has spent the old one
}

// A time of 0 or less counts as unknown, and the text that came with the record is shown instead.
std::string DatedRow::ShownTime() const { return last_update > 0 ? Wordings::Date(last_update) : last_update_str; }
