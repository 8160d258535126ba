/*
 * Asks for the newest results of a game and writes them into rows, whose layout depends on the
 * kind of competition and on whether the row is static.
 */
#include "community/leaderboards/TerbaruManager_Script.hpp"

#include "backend/client/FirebaseManagement.hpp"
#include "config/Settingan.hpp"

static auto latestExposed = ExposedList<TerbaruManager_Script>("TerbaruManager_Script", "terbaruArrUI");
static auto latestRowExposed =
    ExposedSupporterRow<TerbaruItem_Script>("TerbaruItem_Script").FIELD(pertandingan).FIELD(namaAsal).FIELD(level);

std::string TerbaruManager_Script::BuildDataPath() const {
    // The path has no period, unlike those of the boards for best results and supporters.
    return text(FirebaseManagement::instance->TABLE_SOCCER_DAILY_TERBARU, "/", gameId);
}

/// Keys grow with time: should the backend keep more than are shown, the newest are the last.
Query TerbaruManager_Script::Question() const { return {.last = Settingan::getNumMatchTerbaru()}; }

void TerbaruManager_Script::Fill(TerbaruItem_Script& view, const ScoreTerbaru& row, int shown, int) {
    using namespace board_rows;
    // In a league, a listed row reads "Brazil vs Chile" with "3-1" in the level label. A static
    // one reads "Brazil vs Chile (3-1)" with "W 5" for level 5.
    const bool slot = tipe_data == STATIC, goalsApart = !slot && GoalsStandForStage();
    const std::string teams = Pairing(row.tim_kita, row.tim_lawan), goals = Goals(row.score_kita, row.score_lawan);
    const std::string stage = goalsApart ? goals : Stage(row.level);
    view.SetSupporter(row.hash_id);
    view.time = row.last_update;
    view.SetNamaAsal(row);
    Write(view.pertandingan, goalsApart ? teams : text(teams, " (", goals, ")"));
    Write(view.level, stage);
    // A competition without stages leaves no empty label behind.
    if (view.level) view.level->show(!stage.empty());
    Write(view.waktu, row.ShownTime());
    if (view.ShowPlayerOrTeams(row.tim_kita, row.tim_lawan))
        view.LoadAvatarOrPhoto(slot ? 0 : row.use_avatar, row.avatar_img);
    if (!slot) Stripe(view.frame, shown);
}

void TerbaruItem_Script::SetNamaAsal(const ScoreTerbaru& row) {
    board_rows::Write(namaAsal, text(row.nama, " | ", row.asal));
    board_rows::Write(nama, row.nama);
    board_rows::Write(asal, row.asal);
}
