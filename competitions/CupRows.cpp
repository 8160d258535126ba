#include "competitions/CupRows.hpp"

#include "competitions/PialaDuniaManager_Script.hpp"
#include "competitions/TurnamenManager_Script.hpp"
#include "competitions/WeekRows.hpp"
#include "engine/ui/widgets.hpp"

static auto cupTieExposed =
    Exposed<TurnamenItem_Script>("TurnamenItem_Script")
        .field("txtNo", &TurnamenItem_Script::txtNo)
        .field("txtLawan", &TurnamenItem_Script::txtLawan)
        .field("txtScore", &TurnamenItem_Script::txtScore)
        .field("txtWaktu", &TurnamenItem_Script::txtWaktu)
        .field("logo", &TurnamenItem_Script::logo)
        .field("ourLogo", &TurnamenItem_Script::ourLogo)
        .field("objAktif", &TurnamenItem_Script::objAktif)
        .field("objNonAktif", &TurnamenItem_Script::objNonAktif)
        .field("wayOn", &TurnamenItem_Script::wayOn);

static auto worldCupFixtureExposed =
    Exposed<PialaDuniaItem_Script>("PialaDuniaItem_Script")
        .field("txtNo", &PialaDuniaItem_Script::txtNo)
        .field("txtNamaKita", &PialaDuniaItem_Script::txtNamaKita)
        .field("txtNamaLawan", &PialaDuniaItem_Script::txtNamaLawan)
        .field("txtScoreKita", &PialaDuniaItem_Script::txtScoreKita)
        .field("txtScoreLawan", &PialaDuniaItem_Script::txtScoreLawan)
        .field("txtTanggal", &PialaDuniaItem_Script::txtTanggal)
        .field("logoKita", &PialaDuniaItem_Script::logoKita)
        .field("logoLawan", &PialaDuniaItem_Script::logoLawan)
        .field("objAktif", &PialaDuniaItem_Script::objAktif)
        .field("score", &PialaDuniaItem_Script::score);

static auto trophySlotExposed =
    Exposed<PialaItem_Script>("PialaItem_Script")
        .field("sumber", &PialaItem_Script::sumber)
        .field("aktifObject", &PialaItem_Script::aktifObject)
        .handler("Klik", &PialaItem_Script::Klik);

static void ColourScorePlate(Widget& plate, int ours, int theirs) {
    const bool played = ours >= 0;
    plate.set("fill", played ? weeks::ColourOf(ours, theirs) : "sand/60");
    plate.set("ink", played ? "white" : "ink2");
}

// ---- in a bracket ---------------------------------------------------------------------------------------------------

void TurnamenItem_Script::SetUI() {
    txtNo->text(text(level + 1));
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
    kita = played ? played->kita : nullptr, lawan = played ? played->lawan : nullptr;
    SetUI();
    SetAktif(false);
    ShowResult(played);
    ShowWayOn(true);
    if (!txtWaktu) return;
    txtWaktu->text(played ? played->tanggal : "");
    txtWaktu->show();
}

void TurnamenItem_Script::ShowWayOn(bool through) {
    if (wayOn) wayOn->alpha(through ? 1 : kWayAhead);
}

// ---- in a group round -----------------------------------------------------------------------------------------------

void PialaDuniaItem_Script::SetUI() {
    const auto show = [this](const ClassTeam& team, int goals, Widget& name, Widget& crest, Widget& figure) {
        name.text(team.alias);
        crest.picture(team.getLogoThumb());
        figure.text(skorKita >= 0 ? text(goals) : "");
    };
    if (txtNo) txtNo->text(text(level + 1));
    const bool away = kandangTandang == 1;
    show(away ? *lawan : *kita, away ? skorLawan : skorKita, *txtNamaKita, *logoKita, *txtScoreKita);
    show(away ? *kita : *lawan, away ? skorKita : skorLawan, *txtNamaLawan, *logoLawan, *txtScoreLawan);
    ColourScorePlate(*score, skorKita, skorLawan);
}

void PialaDuniaItem_Script::SetAktif(bool aktif) { objAktif->show(aktif); }

// ---- on the shelf ---------------------------------------------------------------------------------------------------

void PialaItem_Script::SetAktif(bool val) { aktifObject->show(val); }

void PialaItem_Script::Klik() {
    if (!piala || piala->tanggal.empty()) return;
    if (sumber == TURNAMEN_STANDAR) TurnamenManager_Script::instance->Klik_Piala(*piala);
    else PialaDuniaManager_Script::instance->Klik_Piala(*piala);
}
