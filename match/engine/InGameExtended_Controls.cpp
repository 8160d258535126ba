// Which panels of the pad are shown, and both teams back on their first marks.
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"
#include "modes/InGameExtended.hpp"

static auto panelsExposed =
    Exposed<InGameExtended>("InGameExtended").FIELD(gameControlKita).FIELD(gameControlLawan).FIELD(parentPemain);

static void SwitchPanel(const Ref<Object>& panel, bool& shown, bool val) {
    if (std::exchange(shown, val) != val) panel->setActive(val);
}

void InGameExtended::EnableGameControlKita(bool val) { SwitchPanel(gameControlKita, gameControlKitaEnabled, val); }
void InGameExtended::EnableGameControlLawan(bool val) { SwitchPanel(gameControlLawan, gameControlLawanEnabled, val); }

void InGameExtended::EnableGameControlDirection(bool val) {
    if (val != gameControlDirectionEnabled) LogWrite(text("EnableGameControlDirection ", val));
    SwitchPanel(InGameState_Script::instance->popupGameControlDirection, gameControlDirectionEnabled, val);
}

void InGameExtended::ResetGameControl() {
    gameControlKitaEnabled = gameControlLawanEnabled = false;
    InGameState_Script::DisableArr({gameControlKita, gameControlLawan});
}

void InGameExtended::ResetSeranganKitaDanLawan(bool resetPosDirectly) {
    ResetFormasiSeranganKita(0);
    ResetFormasiSeranganLawan(0);
    InGameState_Script::instance->ForEachMan([&](Player_Script& man) {
        man.initialPosition =
            (man.isPlayerKita ? formasiKitaSeranganArr : formasiLawanSeranganArr).at(man.no)->position();
        if (resetPosDirectly) man.object().place(man.initialPosition);
    });
}
