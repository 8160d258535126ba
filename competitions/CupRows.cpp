/*
 * Fills the cards of a cup: a match in a bracket, a match in a group round and a place on the
 * trophy shelf. The owner sets teams, level and scores first and then calls SetUI, which only
 * copies them into the widgets. A score of -1 means not played, and both kinds of match share one
 * way to colour the score plate. A click on a trophy goes on to the manager whose shelf it stands
 * on.
 */
#include "competitions/CupRows.hpp"

#include "competitions/PialaDuniaManager_Script.hpp"
#include "competitions/TurnamenManager_Script.hpp"
#include "competitions/WeekRows.hpp"
#include "engine/ui/widgets.hpp"

static auto cupTieExposed =
    Exposed<TurnamenItem_Script>("TurnamenItem_Script")
        .FIELD(txtNo)
        .FIELD(txtLawan)
        .FIELD(txtScore)
        .FIELD(txtWaktu)
        .FIELD(logo)
        .FIELD(ourLogo)
        .FIELD(objAktif)
        .FIELD(objNonAktif)
        .FIELD(wayOn);

static auto worldCupFixtureExposed =
    Exposed<PialaDuniaItem_Script>("PialaDuniaItem_Script")
        .FIELD(txtNo)
        .FIELD(txtNamaKita)
        .FIELD(txtNamaLawan)
        .FIELD(txtScoreKita)
        .FIELD(txtScoreLawan)
        .FIELD(txtTanggal)
        .FIELD(logoKita)
        .FIELD(logoLawan)
        .FIELD(objAktif)
        .FIELD(score);

// The only card here that exposes a handler, next to the field that says whose shelf it is.
static auto trophySlotExposed =
    Exposed<PialaItem_Script>("PialaItem_Script").FIELD(sumber).FIELD(aktifObject).HANDLER(Klik);

static void ColourScorePlate(Widget& plate, int ours, int theirs) {
    // Our score alone decides; only a played match gets a result colour.
    const bool played = ours >= 0;
    plate.set("fill", played ? weeks::ColourOf(ours, theirs) : "sand/60");
    plate.set("ink", played ? "white" : "ink2");
}

// ---- in a bracket ---------------------------------------------------------------------------------------------------

void TurnamenItem_Script::SetUI() {
    txtNo->text(text(level + 1));
    // Needs both teams, whereas the crests below are set one by one, with a default picture for a
    // missing team.
    txtLawan->text(kita && lawan ? text(kita->alias, " vs ", lawan->alias) : "");
    for (const auto& [team, crest] : {std::pair{kita, ourLogo}, {lawan, logo}}) {
        if (team) crest->picture(team->getLogoThumb());
        else crest->art("spriteTeamDefault");
    }
}

void TurnamenItem_Script::SetAktif(bool aktif) {
    objAktif->show(aktif);
    objNonAktif->show(!aktif);
}

void TurnamenItem_Script::ShowResult(const ClassMatch* played) {
    txtScore->text(played ? text(played->skorKita, "-", played->skorLawan) : "-");
    ColourScorePlate(*txtScore, played ? played->skorKita : -1, played ? played->skorLawan : -1);
}

void TurnamenItem_Script::ShowRecord(const ClassMatch* played) {
    // The teams come from the match itself and replace those set before, so a missing match
    // empties the card.
    kita = played ? played->kita : nullptr, lawan = played ? played->lawan : nullptr;
    SetUI();
    SetAktif(false);
    ShowResult(played);
    ShowWayOn(true);
    // The date is the last step, so a card without that widget still gets all the rest.
    if (!txtWaktu) return;
    txtWaktu->text(played ? played->tanggal : "");
    txtWaktu->show();
}

void TurnamenItem_Script::ShowWayOn(bool through) {
    if (wayOn) wayOn->alpha(through ? 1 : kWayAhead);
}

// ---- in a group round -----------------------------------------------------------------------------------------------

void PialaDuniaItem_Script::SetUI() {
    // Both teams must be set. Before the match is played the figures stay blank instead of showing
    // -1.
    const auto show = [this](const ClassTeam& team, int goals, Widget& name, Widget& crest, Widget& figure) {
        name.text(team.alias);
        crest.picture(team.getLogoThumb());
        figure.text(skorKita >= 0 ? text(goals) : "");
    };
    if (txtNo) txtNo->text(text(level + 1));
    // With the opponent at home and a 2-1 win for the user, the card reads 1 on the left and 2 on
    // the right.
    const bool away = kandangTandang == 1;
    show(away ? *lawan : *kita, away ? skorLawan : skorKita, *txtNamaKita, *logoKita, *txtScoreKita);
    show(away ? *kita : *lawan, away ? skorKita : skorLawan, *txtNamaLawan, *logoLawan, *txtScoreLawan);
    // Always passed from the user's side, so the colour does not depend on who plays at home.
    ColourScorePlate(*score, skorKita, skorLawan);
}

void PialaDuniaItem_Script::SetAktif(bool aktif) { objAktif->show(aktif); }

// ---- on the shelf ---------------------------------------------------------------------------------------------------

void PialaItem_Script::SetAktif(bool val) { aktifObject->show(val); }

void PialaItem_Script::Klik() {
    // An empty place, or a trophy without a date, has nothing to open.
    if (!piala || piala->tanggal.empty()) return;
    if (sumber == TURNAMEN_STANDAR) TurnamenManager_Script::instance->Klik_Piala(*piala);
    else PialaDuniaManager_Script::instance->Klik_Piala(*piala);
}
