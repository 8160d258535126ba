/*
 * Passes a tap on one language of the chooser to BahasaManager_Script by its id, and switches the
 * marks of the chosen one when that manager says so.
 */
#include "config/BahasaItem_Script.hpp"

#include "config/BahasaManager_Script.hpp"
#include "engine/ui/widgets.hpp"

static auto itemExposed =
    Exposed<BahasaItem_Script>("BahasaItem_Script")
        .FIELD(id)
        .FIELD(label)
        .FIELD(ownName)
        .FIELD(goalShout)
        .FIELD(dye)
        .FIELD(aktifRound)
        .FIELD(aktifBackground)
        .HANDLER(Klik);

void BahasaItem_Script::Klik() { BahasaManager_Script::instance->Klik_Pilih_Bahasa(id); }

// The manager calls this on all its rows, so the old mark goes as the new one comes.
void BahasaItem_Script::SetAktif(bool aktif) {
    aktifRound->show(aktif);
    aktifBackground->show(aktif);
    object().get<Widget>()->chosen(aktif);
}
