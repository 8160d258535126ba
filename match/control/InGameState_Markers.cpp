/*
 * Shows and hides the signs around the controlled player and draws the small picture that tells
 * where a shot would cross the goal line. The switches share SwitchMarker, which touches an object
 * only when its flag changes, so they can be called again and again with the same value.
 * RefreshPlayerMarkers places the ring first and then picks its look from the flags this has set.
 * For the sight, TriggerPosisiArahShootGawang gives leave, RefreshShotSight checks the conditions
 * and the interval, and RelocatePosisiArahShootGawang computes the crossing point and draws it.
 */
#include "match/control/InGameState_Markers.hpp"

#include <algorithm>
#include <cmath>

#include "core/Utiliti.hpp"
#include "engine/ui/widgets.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"

static auto markersExposed =
    Exposed<InGameState_Script>("InGameState_Script")
        .FIELD(shuriken)
        .FIELD(shurikenOnOwned)
        .FIELD(shurikenOnNormal)
        .FIELD(shurikenOnSprint)
        .FIELD(sprintIndikator)
        .FIELD(shurikenTarget)
        .FIELD(shurikenDirection)
        .FIELD(sasaranPassingPlace)
        .FIELD(sasaranCornerPlace)
        .FIELD(popupCornerHelp)
        .FIELD(dragDistanceObject)
        .FIELD(BtnDirectionAutoInfo)
        .FIELD(trivial)
        .FIELD(cubeTester)
        .FIELD(popupTargetShoot)
        .FIELD(popupTargetShoot_PosisiBola)
        .FIELD(popupTargetShoot_PosisiKiper)
        .FIELD(popupTargetShoot_PosisiArah)
        .FIELD(arrPenandaGerakanBola)
        .FIELD(popupTargetShoot_InfoText)
        .FIELD(popupTargetShoot_InfoTextBG)
        .FIELD(arahShootPenanda)
        .FIELD(arahShootLocator);

namespace {

constexpr float kRingOverFeet_m = 0.1f;
constexpr float kSightBeamHeight = 3.45f;
constexpr float kSightDotsFrom_z = 54, kSightHeight = 0.5f;
constexpr float kSightBallFrom_z = 5, kSightCarrierFrom_z = 7;
// Bounds on the value before PlaceInSight negates it. With the multiplier at -12, a crossing at x
// = 8 gives -96, is held at -83 and is drawn 83 to the right.
constexpr float kSightRightmost = -83, kSightLeftmost = 87;   // units of the picture that the ball stays within

// Flag and object must agree from the start: if the flag is false while the object is visible, a
// call with false leaves it visible.
void SwitchMarker(const Ref<Object>& marker, bool& shown, bool val) {
    if (std::exchange(shown, val) != val) marker->setActive(val);
}

/// The nearer the goal, the livelier the sight.
float SightInterval_s(float ballZ) { return ballZ < 20 ? 0.2f : ballZ < 30 ? 0.05f : 0.01f; }

/// The picture shows the goal as the shooter sees it.
void PlaceInSight(Object& sign, float left, float up) { sign.localPosition({-left, up, 0}); }

void LabelSight(const MatchShotSight& sight, bool onTarget) {
    // Static, so the two colours are parsed once, on the first call.
    static const Colour kOnTarget = Utiliti::hexToColor("40B900"), kOffTarget = Utiliti::hexToColor("B92E00");
    const std::string_view label = onTarget ? "SHOOT ON TARGET" : "OFF TARGET";
    // The text itself serves as the memory of the last state; the background changes only together
    // with it.
    if (sight.popupTargetShoot_InfoText->text() == label) return;
    sight.popupTargetShoot_InfoText->text(label);
    sight.popupTargetShoot_InfoTextBG->fill(onTarget ? kOnTarget : kOffTarget);
}

}   // namespace

// ---- the switches ---------------------------------------------------------------------------------------------------

void InGameState_Script::EnableShuriken_(bool val) { SwitchMarker(shuriken, enableShuriken, val); }
void InGameState_Script::EnableShuriken_Owned(bool val) { SwitchMarker(shurikenOnOwned, enableShurikenOwned, val); }
void InGameState_Script::EnableShuriken_Normal(bool val) { SwitchMarker(shurikenOnNormal, enableShurikenNormal, val); }
void InGameState_Script::EnableShuriken_Sprint(bool val) { SwitchMarker(shurikenOnSprint, enableShurikenSprint, val); }
void InGameState_Script::EnableSprintIndikator_(bool val) { SwitchMarker(sprintIndikator, enableSprintIndikator, val); }
void InGameState_Script::EnableShuriken_Target(bool val) { SwitchMarker(shurikenTarget, enableShurikenTarget, val); }
void InGameState_Script::EnableShuriken_Direction(bool val) {
    SwitchMarker(shurikenDirection, enableShurikenDirection, val);
}
void InGameState_Script::EnableSasaranPassingPlace(bool val) {
    SwitchMarker(sasaranPassingPlace, sasaranPassingPlace_Val, val);
}
void InGameState_Script::EnableSasaranCornerPlace(bool val) {
    SwitchMarker(sasaranCornerPlace, sasaranCornerPlace_Val, val);
}
void InGameState_Script::EnableDragDistanceObject(bool val) {
    SwitchMarker(dragDistanceObject, dragDistanceObject_Val, val);
}
void InGameState_Script::EnableAutoDirection_(bool val) {
    SwitchMarker(BtnDirectionAutoInfo, enableAutoDirection, val);
}
void InGameState_Script::EnablePopupArahShoot(bool val) {
    SwitchMarker(popupTargetShoot, EnablePopupArahShoot_Val, val);
}

void InGameState_Script::EnablepopupCornerHelp(bool val) {
    SwitchMarker(popupCornerHelp, popupCornerHelp_Val, val);
    // A corner's buttons take the places and keys of the others; a golden moment's corner is played with the usual
    // ones.
    const bool ownButtons = val && state != PLAYING;
    // Set on every call, not just when val changes, because state may have changed while val
    // stayed the same.
    cornerButtons->setActive(ownButtons);
    openPlayPanels->setActive(!ownButtons);
}

// ---- who is controlled ----------------------------------------------------------------------------------------------

void InGameState_Script::MarkControlledPlayer() {
    const Player_Script* man = ControlledPlayer();
    // Must be worked out before the next line, which overwrites enableShuriken. The ring jumps if
    // it was hidden or lay under somebody else.
    const bool jumps = !enableShuriken || shurikenPlayer.get() != man;
    EnableShuriken_(man && state == PLAYING);
    // Past this point man is not null, since the ring is enabled only with a controlled player and
    // in play.
    if (!enableShuriken) return;
    const Vec3 place = man->position() + Vec3{0, kRingOverFeet_m, 0};
    if (jumps) shuriken->place(place);
    else shuriken->position(place);
    shuriken->turn(man->object().turn());
    // Fetched again because man points to a const player and the Ref needs one that is not.
    shurikenPlayer = *ControlledPlayer();
    EnableShuriken_Sprint(man->specialSprintNew > 0);
    EnableSprintIndikator_(man->specialSprintNew > 0);
}

void InGameState_Script::RefreshPlayerMarkers() {
    // Has to run first: it sets enableShuriken and enableShurikenSprint, which are read below.
    MarkControlledPlayer();
    const bool attacks = sphereState == SPHERE_STATE_HOLD_KITA;
    EnableShuriken_Target(state == PLAYING && attacks && prediksiPassingNo >= 0);
    // While the ring is hidden or he sprints, the other two looks keep their last setting.
    if (!enableShuriken || enableShurikenSprint) return;
    EnableShuriken_Owned(attacks && sphere->owner);
    // Reads the flag that the line above has just set, so exactly one of the two looks is on.
    EnableShuriken_Normal(!enableShurikenOwned);
}

void InGameState_Script::DetectAutoDirection() {
    // A target of exactly (0, 0, 0) counts as no direction given.
    EnableAutoDirection_(sphereState != SPHERE_STATE_HOLD_KITA && controDirectionTarget == Vec3{});
}

// ---- the shot's sight -----------------------------------------------------------------------------------------------

void InGameState_Script::TriggerPosisiArahShootGawang(bool val) {
    isInsidePenandaStatic = val;
    if (!val) EnablePopupArahShoot(false);
}

void InGameState_Script::LocateArahShootPenanda(const Player_Script& pl) {
    // Height and facing are levelled, so the beam stays horizontal whatever the player's pose.
    arahShootPenanda->place(atHeight(pl.position(), kSightBeamHeight), lookAlong(flat(pl.forward())));
}

// Follows the way from owner towards target until it has covered the distance in z to the goal
// line. With 20 m to go and a way of (0.6, 0, 0.8), the length is 20 / 0.8 = 25 m and the crossing
// lies 15 m to the side. Signs are dropped, so the way has to point towards the goal for the
// result to lie on its line.
Vec3 InGameState_Script::LocateArahShoot(const Player_Script& owner, Vec3 target) {
    constexpr float kFlattest = 1e-3f;   // a way along the goal line would never cross it
    arahShootLocator->place(owner.position(), lookAlong(target - owner.position()));
    const Vec3 way = arahShootLocator->forward();
    const float length_m = std::fabs(kGoalLine_z - owner.position().z) / std::max(std::fabs(way.z), kFlattest);
    return atHeight(owner.position() + way * length_m, kSightHeight);
}

void InGameState_Script::RefreshShotSight(float dt_s) {
    const float ballZ = sphere->position().z;
    constexpr float kHoldsIt_s = 0.3f;   // else it would only flash up
    const bool holdsIt = state == PLAYING && sphere->owner && Clock::now - sphere->ownedSince_s > kHoldsIt_s;
    // The beam stays where the user's last carrier left it: without one, it says nothing.
    if (!isInsidePenandaStatic || ballZ <= kSightBallFrom_z || sphereState != SPHERE_STATE_HOLD_KITA || !holdsIt)
        return EnablePopupArahShoot(false);
    timeToUpdatePenandaShoot += dt_s;
    // With the ball at z = 25 the interval is 0.05 s: steps of 0.02 s add up to 0.06 on the third
    // call, which draws. Time counts only while the conditions above hold.
    if (timeToUpdatePenandaShoot <= SightInterval_s(ballZ)) return;
    timeToUpdatePenandaShoot = 0;
    RelocatePosisiArahShootGawang();
}

// Needs a carrier, which RefreshShotSight has checked before it calls this.
void InGameState_Script::RelocatePosisiArahShootGawang() {
    const Player_Script& shooter = *sphere->owner_script;
    // Returns without hiding anything, so a sight already shown keeps its last picture while he is
    // short of this z.
    if (shooter.position().z < kSightCarrierFrom_z) return;

    const float scale = widthGawangOnTextureMultiplier_v2;
    const Vec3 crossing = LocateArahShoot(shooter, shooter.position() + shooter.forward());
    PlaceInSight(*popupTargetShoot_PosisiBola, std::clamp(scale * crossing.x, kSightRightmost, kSightLeftmost), 0);
    PlaceInSight(*popupTargetShoot_PosisiKiper, scale * keeper_oponent->position().x, 0);
    // Turned back towards the shooter, so that its forward leads from the goal line along the
    // shot's way.
    popupTargetShoot_PosisiArah->place(crossing, lookAlong(shooter.position() - crossing));
    // The dots lie 1 m, 2 m, 3 m and so on back from the crossing, in the order of the list.
    for (float back_m = 1; const auto& dot : arrPenandaGerakanBola) {
        const Vec3 onWay = crossing + popupTargetShoot_PosisiArah->forward() * back_m++;
        // A dot at z = 52 gets (54 - 52) * -12 = -24, so dots further from the goal stand lower in
        // the picture.
        PlaceInSight(*dot, scale * onWay.x, (kSightDotsFrom_z - onWay.z) * scale);
    }
    EnablePopupArahShoot(isInsidePenandaStatic);
    // Judged by the true crossing in metres, not by the clamped place in the picture; both ends of
    // the goal's width count as on target.
    LabelSight(*this, widthGawang_start <= crossing.x && crossing.x <= widthGawang_end);
}

// The angle gets its sign from source, which acts as the axis: with source (0, 1, 0), turning from
// (0, 0, 1) to (1, 0, 0) gives 90, and the reverse gives -90. Opposite directions have a zero
// cross product and so come out as positive 180.
float InGameState_Script::GetAngle(Vec3 source, Vec3 baseDirection, Vec3 endDirection) {
    const float angle_deg = angleBetween(baseDirection, endDirection);
    return dot(source, cross(baseDirection, endDirection)) < 0 ? -angle_deg : angle_deg;
}
