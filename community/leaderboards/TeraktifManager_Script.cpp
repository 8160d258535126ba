/*
 * Loads the supporters with the most points for one game and period and writes them into rows,
 * each with place, name, home town, points and picture.
 */
#include "community/leaderboards/TeraktifManager_Script.hpp"

#include "backend/client/FirebaseManagement.hpp"
#include "community/leaderboards/KontribusiTerbaikManager_Script.hpp"
#include "content/ClassTeam.hpp"
#include "core/Utiliti.hpp"

static auto activeExposed = ExposedList<TeraktifManager_Script>("TeraktifManager_Script", "kontribusiTerbaikArrUI");
static auto activeRowExposed = ExposedSupporterRow<TeraktifItem_Script>("TeraktifItem_Script").FIELD(poin);

TeraktifManager_Script::TeraktifManager_Script()
    : ListBoard({.whenEmpty = LoadRules::Widens, .widest = ALL, .followsCompetition = true},
                {.name = "Teraktif", .isCached = false}) {}

std::string TeraktifManager_Script::BuildDataPath() const {
    // The period ALL has a path part of its own from Utiliti; the other periods use PeriodPath().
    return text(FirebaseManagement::instance->TABLE_SOCCER_DAILY_TERAKTIF, "/", gameId, "/",
                periode == ALL ? Utiliti::getTanggal_AllStatistik() : PeriodPath());
}

Query TeraktifManager_Script::Question() const { return LeadingSupporters(); }

bool TeraktifManager_Script::IsShown(const ScoreTeraktif& row) const {
    // Static rows appear even when their team is not registered.
    return tipe_data == STATIC || ClassTeam::Registered(row.tim);
}

void TeraktifManager_Script::Fill(TeraktifItem_Script& view, const ScoreTeraktif& row, int shown, int place) {
    using namespace board_rows;
    view.SetSupporter(row.hash_id);
    // The number is the place handed in by the board, while the stripe below follows the count of
    // rows already shown.
    WritePlace(view.place, place);
    Write(view.nama, text(Utiliti::ToTitleCase(row.nama), " | ", Utiliti::ToTitleCase(row.asal)));
    Write(view.poin, text(row.nilai));
    Stripe(view.frame, shown);
    view.LoadAvatarOrPhoto(row.use_avatar, row.avatar_img);
}
