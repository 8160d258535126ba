// Penalties: practice, and the shoot-out after a drawn match.
#include "app/AppManager_Script.hpp"
#include "app/LaterPage.hpp"
#include "config/Bahasa.hpp"
#include "match/engine/InGameState_Script.hpp"

// Exposes the places used for penalties, answers the penalty button with a LaterPage whose
// callback loads the app menu, and switches the penalty controls on and off.
static auto penaltiesExposed =
    Exposed<InGameState_Script>("InGameState_Script")
        .field("pinaltiTitikPutih", &InGameState_Script::pinaltiTitikPutih)
        .field("pinaltiTitikPemain", &InGameState_Script::pinaltiTitikPemain)
        .field("pinaltiPosisiInitialKita", &InGameState_Script::pinaltiPosisiInitialKita)
        .field("pinaltiPosisiInitialLawan", &InGameState_Script::pinaltiPosisiInitialLawan);

void InGameState_Script::_Click_Pinalti_Open() {
    LaterPage::instance->Show(
        Bahasa::Translate("UI_PENALTY"), "cbmMasterLogo_6", [] { AppManager_Script::instance->LoadAppMenu(); });
}

void InGameState_Script::EnablepopupPinaltiKiperKitaControlAtas(bool val) {
    // The value is kept even while the widget is unset, so that the last wish can still be read.
    popupPinaltiKiperKitaControlAtas_Val = val;
    if (popupPinaltiKiperKitaControlAtas) popupPinaltiKiperKitaControlAtas->setActive(val);
}

void InGameState_Script::Klik_Challenge_Control_Open(bool val) {
    // Any of the three may be unset and is then passed over.
    for (const auto& control : {pinaltiGameControl, pinaltiGameControlDirection, pinaltiGameControlDirectionChild})
        if (control) control->setActive(val);
}
