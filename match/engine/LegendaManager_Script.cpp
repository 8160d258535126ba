/*
 * Draws the minimap by moving a dot for each man and the ball. Opening the map colours and places
 * the dots at once; afterwards they are refreshed about ten times a second. Both paths first go
 * through AdoptMatch, since everything behind it uses the controller and the teams unchecked. Each
 * icon is finally placed by Put, which limits the position, scales it and turns it to suit the
 * camera.
 */
#include "match/engine/LegendaManager_Script.hpp"

#include "config/Bahasa.hpp"
#include "engine/scene/timer.hpp"
#include "engine/ui/widget.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/player/Player_Script.hpp"
#include "match/presentation/Camera_Script.hpp"
#include "modes/InGameExtended.hpp"

static auto minimapExposed =
    Exposed<LegendaManager_Script>("LegendaManager_Script")
        .FIELD(arrKita)
        .FIELD(arrLawan)
        .FIELD(bola)
        .FIELD(fokusKita)
        .FIELD(kiperKita)
        .FIELD(kiperLawan)
        .FIELD(signSeranganAktif)
        .FIELD(signBertahanAktif)
        .FIELD(pengali)
        .HANDLER(Klik_Pilih_Bahasa);

constexpr float kMinimapEvery_s = 0.1f;

/// A map that is opened while the play rests would show the last match, or all dots on the centre spot.
void LegendaManager_Script::onEnable() {
    if (!AdoptMatch()) return;
    DressDots();
    UpdatePosisi_v1();
}

void LegendaManager_Script::onUpdate() {
    if (!AdoptMatch() || !hasPassed(timeToUpdate, kMinimapEvery_s)) return;
    const ScorerTimeHUD& clock = *ScorerTimeHUD::instance;
    const bool hasKickedOff = clock.timeMatch > 0;
    // From kick-off to minute 90 the dots also follow the men while play rests, say after a goal.
    // Before and after that only open play moves them.
    if ((hasKickedOff && clock.minutes <= 90) || inGame->state == InGameState::PLAYING) UpdatePosisi_v1();
}

// The controller is looked up until it is found once and then kept, but the teams are asked for on
// each call.
bool LegendaManager_Script::AdoptMatch() {
    if (!inGame && InGameState_Script::initDone) inGame = InGameState_Script::instance.get();
    return inGame && inGame->AreTeamsReady();
}

void LegendaManager_Script::DressDots() {
    for (const auto& man : arrKita) man->fill(inGame->teamColours.kita);
    for (const auto& man : arrLawan) man->fill(inGame->teamColours.lawan);
    kiperKita->set("fill", inGame->keeperShirts.kita);
    kiperLawan->set("fill", inGame->keeperShirts.lawan);
}

void LegendaManager_Script::UpdatePosisi_v1() {
    // Dots and men share the number, so both dot lists need an entry for each outfield player.
    for (int no = 0; no < kOutfieldPlayers; ++no) {
        arrLawan[no]->show(inGame->oponents[no]->active());   // a training leaves some out
        Put(*arrLawan[no], inGame->oponents[no]->position());
    }
    Put(*kiperLawan, inGame->keeper_oponent->position());
    EnableFokusKita(PutUsersSide());
}

// The computer's dots are borrowed: each takes the target of the user's man with the same number.
// The dot of the computer's keeper is not moved here.
void LegendaManager_Script::UpdatePosisi_v2_CheckNextOrigin() {
    for (int no = 0; no < kOutfieldPlayers; ++no) Put(*arrLawan[no], inGame->playersScript[no]->initialPosition);
    fokusKita->show(PutUsersSide());
    const bool attacks = InGameExtended::instance->seranganState == State_Serangan::KITA_MENYERANG;
    signSeranganAktif->show(attacks);
    signBertahanAktif->show(!attacks);
}

// With nobody steered the ring keeps its last place, and the caller hides it by the result.
bool LegendaManager_Script::PutUsersSide() {
    for (int no = 0; no < kOutfieldPlayers; ++no) Put(*arrKita[no], inGame->players[no]->position());
    Put(*kiperKita, inGame->keeper->position());
    Put(*bola, inGame->sphere->position());
    const Player_Script* steered = inGame->ControlledPlayer();
    if (steered) Put(*fokusKita, steered->position());
    return steered != nullptr;
}

// With 10 units to the metre, a man at x 10, z 20 lands at (200, -100), and at (-200, 100) with
// camera setting 1. A ball at z 80 is held at 56, thus 560.
void LegendaManager_Script::Put(Widget& icon, Vec3 pitch) const {
    // What is far outside (a man parked by the training, a ball in the stands) stays at the map's edge.
    const Vec2 place = ToMap({std::clamp(pitch.x, -39.f, 39.f), 0, std::clamp(pitch.z, -56.f, 56.f)});
    // Filmed from the other touch line the teams play the other way round, and so does the map.
    const float side = Camera_Script::instance->settingKamera == 1 ? -1 : 1;
    // Changing both signs turns the map by half a circle; changing one would mirror it and swap
    // the wings.
    icon.object().localPosition({place.x * side, place.y * side, 0});
}

void LegendaManager_Script::EnableFokusKita(bool val) {
    // Called with every refresh, so the widget is touched only when the value changes.
    if (std::exchange(enableStatusKita, val) != val) fokusKita->show(val);
}

void LegendaManager_Script::Klik_Pilih_Bahasa(int index) { Bahasa::SetBahasa(index); }
