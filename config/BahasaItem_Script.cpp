#include "config/BahasaItem_Script.hpp"

#include "config/BahasaManager_Script.hpp"
#include "engine/ui/widgets.hpp"

static auto itemExposed =
    Exposed<BahasaItem_Script>("BahasaItem_Script")
        .field("id", &BahasaItem_Script::id)
        .field("label", &BahasaItem_Script::label)
        .field("ownName", &BahasaItem_Script::ownName)
        .field("goalShout", &BahasaItem_Script::goalShout)
        .field("dye", &BahasaItem_Script::dye)
        .field("aktifRound", &BahasaItem_Script::aktifRound)
        .field("aktifBackground", &BahasaItem_Script::aktifBackground)
        .handler("Klik", &BahasaItem_Script::Klik);

void BahasaItem_Script::Klik() { BahasaManager_Script::instance->Klik_Pilih_Bahasa(id); }

void BahasaItem_Script::SetAktif(bool aktif) {
    aktifRound->show(aktif);
    aktifBackground->show(aktif);
    object().get<Widget>()->chosen(aktif);
}
