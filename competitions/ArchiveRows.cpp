/*
 * Fills the rows of an archived season's weeks and passes a click on a season's button to
 * MatchManager_Script. A row's schedule and level must be set before SetUI, which reads both.
 */
#include "competitions/ArchiveRows.hpp"

#include "competitions/MatchManager_Script.hpp"
#include "competitions/WeekRows.hpp"
#include "engine/ui/widgets.hpp"

static auto seasonButtonExposed =
    Exposed<OptionalHelper_Script>("OptionalHelper_Script").FIELD(image).FIELD(rank).HANDLER(Klik);

static auto archivedWeekExposed =
    Exposed<MatchItem_Script>("MatchItem_Script")
        .FIELD(txtNo)
        .FIELD(txtKita)
        .FIELD(txtLawan)
        .FIELD(txtScore)
        .FIELD(txtWaktu)
        .FIELD(logoKita)
        .FIELD(logoLawan)
        .FIELD(objEven)
        .FIELD(objOdd);

void OptionalHelper_Script::Klik() {
    if (sumber == PIALA_LIGA) MatchManager_Script::instance->Klik_PialaLiga_Show(index);
}

void MatchItem_Script::SetUI() {
    const auto show = [](int id, Widget& name, Widget& crest) {
        // An unregistered team is shown as "?", and its crest keeps the picture it had.
        const ClassTeamPtr team = ClassTeam::Registered(id);
        name.text(team ? team->alias : "?");
        if (team) crest.picture(team->getLogoThumb());
    };
    show(schedule.timKita, *txtKita, *logoKita);
    show(schedule.timLawan, *txtLawan, *logoLawan);
    // The row's number comes from its place in the list, while the line below shows the week kept
    // in the schedule.
    txtNo->text(weeks::Label(level));
    txtWaktu->text(text(weeks::Label(schedule.week), " | ", schedule.waktu));
    txtScore->text(text(schedule.skorKita, " - ", schedule.skorLawan));
    txtScore->set("fill", weeks::ColourOf(schedule));
    // Row 0 gets the even shade, row 1 the odd one.
    objEven->show(level % 2 == 0);
    objOdd->show(level % 2 == 1);
}
