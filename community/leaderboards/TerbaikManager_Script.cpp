/*
 * Shows the best results of a game and period: teams with goals, the player, his team's crest and
 * his picture.
 */
#include "community/leaderboards/TerbaikManager_Script.hpp"

#include "backend/client/FirebaseManagement.hpp"

static auto bestExposed = ExposedList<TerbaikManager_Script>("TerbaikManager_Script", "terbaikArrUI");
static auto bestRowExposed =
    ExposedSupporterRow<TerbaikItem_Script>("TerbaikItem_Script").FIELD(pertandingan).FIELD(namaAsal);

TerbaikManager_Script::TerbaikManager_Script()
    : ListBoard({.whenEmpty = LoadRules::Widens, .followsCompetition = true}, {.name = "Terbaik", .isCached = false}) {}

std::string TerbaikManager_Script::BuildDataPath() const {
    return text(FirebaseManagement::instance->TABLE_SOCCER_DAILY_TERBAIK, "/", gameId, "/", PeriodPath());
}

void TerbaikManager_Script::Fill(TerbaikItem_Script& view, const ScoreTerbaik& row, int shown, int) {
    using namespace board_rows;
    view.SetSupporter(row.hash_id);
    // Numbered by rows shown, so a result left out for an unknown team makes no gap: if the first
    // is skipped, the next one still gets place 1.
    WritePlace(view.place, shown + 1);
    Write(view.pertandingan,
          text(Pairing(row.tim_kita, row.tim_lawan), " (", Goals(row.score_kita, row.score_lawan), ")"));
    Write(view.namaAsal, text(row.nama, " - ", row.asal));
    ShowCrest(view.logoTim, row.tim_kita);
    Stripe(view.frame, shown);
    view.LoadAvatarOrPhoto(row.use_avatar, row.avatar_img);
}
