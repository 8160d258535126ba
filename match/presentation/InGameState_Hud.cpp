/*
 * Switches the panels over the pitch on and off, at once or after a wait, and folds the three
 * bars. The bar handlers swap a show button for a hide button together with the content, using the
 * list functions at the top. Klik_ShowAll and Klik_HideAll go through those same handlers, so the
 * small buttons always match their bars, and take the chat line along.
 */
#include "community/chat/ChatManager_Script.hpp"
#include "core/MyLogger.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"

// ---- lists of panels ----

void InGameState_Script::DisableArr(const Panels& arrKomponen) {
    for (const auto& panel : arrKomponen)
        if (panel) panel->setActive(false);
}

void InGameState_Script::MoveInArr(const Panels& arrKomponen) {
    for (const auto& panel : arrKomponen)
        if (panel) panel->setActive(true);
}

void InGameState_Script::EnableArr(const Panels& arrKomponen) {
    // Unlike MoveInArr this does not skip empty entries, so every panel in the list must be set.
    for (const auto& panel : arrKomponen) panel->setActive(true);
}

void InGameState_Script::DisableArr(const Ref<Popup>& panel) {
    if (panel) panel->hide();
}

void InGameState_Script::MoveInArr(const Ref<Popup>& panel) {
    if (panel) panel->open();
}

// The list is taken by value because the routine outlives the call: a reference to a list built
// for the call, as in DisableWithLatency, would be gone after the wait. The wait counts game time.
Routine InGameState_Script::DisableArrWithLatency(Panels arrKomponen, float latency) {
    co_await GameSeconds(latency);
    DisableArr(arrKomponen);
}

Routine InGameState_Script::MoveInArrWithLatency(Panels arrKomponen, float latency) {
    co_await GameSeconds(latency);
    MoveInArr(arrKomponen);
}

Routine InGameState_Script::EnableWithLatency(Ref<Object> obj, float time) { return MoveInArrWithLatency({obj}, time); }
Routine InGameState_Script::DisableWithLatency(Ref<Object> obj, float time) {
    return DisableArrWithLatency({obj}, time);
}

// The exceptions apply to the six panels in the loop. The big scoreboard and the controls are
// hidden even if arrExc names them. Comparison is by reference to the same object.
void InGameState_Script::DisableAll(const Panels& arrExc) {
    DisableArr(popupScoreBig);
    for (const auto& panel :
         {popupMidhalf, popupEndFull, popupMenuSettingNew, popupScoreThin, popupToolbar, popupPerformanceActivePlayer})
        if (std::ranges::find(arrExc, panel) == arrExc.end()) panel->setActive(false);
    ApplySettingGamepadOff();
}

// Hides the controls of all five layouts along with the direction and main groups. No setting is
// read or changed here, so showing the right layout again is up to the caller.
void InGameState_Script::ApplySettingGamepadOff() {
    DisableArr({popupGameControl1, popupGameControl2, popupGameControl3, popupGameControl4, popupGameControl5,
                parentGameControlDirection, parentGameControlMain, popupGameControlDirection});
}

// ---- the three bars that fold ----

void InGameState_Script::Klik_Toolbar_Show() {
    // The button goes and its counterpart comes in the same call, so one of the two remains to be
    // tapped. Calling this on a bar that is already open changes nothing.
    DisableArr({btnShowToolbar});
    MoveInArr({btnHideToolbar, contentToolbar, popupInfoFireballEnable});
}

void InGameState_Script::Klik_Toolbar_Hide() {
    MoveInArr({btnShowToolbar});
    DisableArr({btnHideToolbar, contentToolbar});
}

void InGameState_Script::Klik_CameraMode_Show() {
    DisableArr({btnShowCameraMode});
    MoveInArr({btnHideCameraMode, contentCameraMode});
}

void InGameState_Script::Klik_CameraMode_Hide() {
    MoveInArr({btnShowCameraMode});
    DisableArr({btnHideCameraMode, contentCameraMode});
}

void InGameState_Script::Klik_Legenda_Show() {
    DisableArr({btnShowLegenda});
    MoveInArr({btnHideLegenda, contentLegenda});
    MyLogger::Log("Klik_Legenda_Show");
}

void InGameState_Script::Klik_Legenda_Hide() {
    MoveInArr({btnShowLegenda});
    DisableArr({btnHideLegenda, contentLegenda});
    MyLogger::Log("Klik_Legenda_Hide");
}

void InGameState_Script::Klik_ShowAll() {
    MoveInArr({BtnHideAll});
    DisableArr({BtnShowAll});
    // The bars may be in different positions by now; each handler sets a fixed state instead of
    // toggling, so all end open.
    Klik_Toolbar_Show();
    Klik_CameraMode_Show();
    Klik_Legenda_Show();
    ChatManager_Script::instance->Klik_ChatLine_Show();
}

void InGameState_Script::Klik_HideAll() {
    DisableArr({BtnHideAll});
    MoveInArr({BtnShowAll});
    Klik_Toolbar_Hide();
    Klik_CameraMode_Hide();
    Klik_Legenda_Hide();
    ChatManager_Script::instance->Klik_ChatLine_Hide();
}
