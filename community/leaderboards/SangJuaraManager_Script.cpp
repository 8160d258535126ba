/*
 * Fills the board of recent winners, whose loading and layout come from ListBoard and the settings
 * given to it here. The data path depends on the game, rows of teams that are not registered are
 * held back, and Fill writes one row into its view. A row has two forms: the short one of a static
 * slot, and the full one with picture, stripe and, for a league, the final place with its trophy.
 */
#include "community/leaderboards/SangJuaraManager_Script.hpp"

#include "backend/client/FirebaseManagement.hpp"
#include "competitions/MatchManager_League.hpp"
#include "config/Bahasa.hpp"
#include "config/Wordings.hpp"
#include "content/ClassTeam.hpp"

static auto championsExposed = ExposedList<SangJuaraManager_Script>("SangJuaraManager_Script", "terbaikArrUI");
static auto championRowExposed = ExposedSupporterRow<SangJuaraItem_Script>("SangJuaraItem_Script").FIELD(logoPiala);

SangJuaraManager_Script::SangJuaraManager_Script()
    : ListBoard(
          {.whenEmpty = LoadRules::Retries, .followsCompetition = true}, {.name = "SangJuara", .lastRowFirst = true}) {}

std::string SangJuaraManager_Script::BuildDataPath() const {
    return text(FirebaseManagement::instance->TABLE_SOCCER_SANG_JUARA, "/", gameId);
}

// Fill uses the team without asking again, so a row that fails here must not reach it.
bool SangJuaraManager_Script::IsShown(const ScoreSangJuara& row) const {
    return bool(ClassTeam::Registered(row.tim_kita));
}

/// A league has no single winner: the row tells how the season ended.
static void ShowSeasonsRank(SangJuaraItem_Script& view, const ScoreSangJuara& row, const ClassTeam& team) {
    board_rows::Write(view.nama, text(row.nama, " | ", Wordings::Shown(team.alias),
                                      row.rank >= 1 ? text(" | ", Bahasa::Translate("UI_PLACE"), " ", row.rank) : ""));
    board_rows::Write(view.waktu, text(row.asal, " | ", row.ShownTime()));
    if (view.asal) view.asal->hide();   // both lines above say it already
    if (!view.logoPiala) return;
    // Ranks count from 1 and the pictures from 0: rank 1 shows element 0. A rank of 0 or one
    // beyond the pictures hides the trophy, which also clears what an earlier row left in the
    // view.
    const bool hasTrophy = row.rank >= 1 && row.rank <= std::ssize(LeagueBook::arrPialaJenis);
    view.logoPiala->show(hasTrophy);
    if (hasTrophy) view.logoPiala->art(LeagueBook::arrPialaJenis[row.rank - 1]);
}

void SangJuaraManager_Script::Fill(SangJuaraItem_Script& view, const ScoreSangJuara& row, int shown, int) {
    using namespace board_rows;
    const ClassTeam& team = *ClassTeam::Registered(row.tim_kita);
    const bool slot = tipe_data == STATIC;
    view.SetSupporter(row.hash_id);
    view.time = row.last_update;
    Write(view.nama, row.nama);
    Write(view.asal, text(Wordings::Shown(slot ? team.alias : team.getNamaTim()), " | ", row.asal));
    Write(view.waktu, row.ShownTime());
    ShowCrest(view.logoTim, row.tim_kita);
    // A slot ends here, so its `data` is not set and LackPhoto has nothing to fall back on.
    if (slot) return view.LoadProfileImage();
    // Set before the picture is asked for, because LackPhoto takes the name of the substitute from
    // it.
    view.data = row;
    view.LoadAvatarOrPhoto(row.use_avatar, row.avatar_img);
    Stripe(view.frame, shown);
    // Comes last, as it writes over the name and time lines from above and hides the origin.
    if (tipe == GlobalClass::SOCCER_TIPE_LIGA) ShowSeasonsRank(view, row, team);
}

void SangJuaraItem_Script::LackPhoto() {
    if (data && !data->avatar_img.empty()) LoadProfileImage_Avatar(data->avatar_img);
}
