/*
 * Moves the camera after its target, shakes it at scores, wins and hits, and scrolls backgrounds.
 * CameraFollow adds the pull of nearby points to the target's place and covers part of the gap in
 * a frame. CameraShaker turns the controller's events into shakes, but has no camera until the
 * paddles have spawned. Points of interest sign on and off as they are enabled and disabled.
 */
#include "sidegame/CameraFollow.hpp"

#include <algorithm>

#include "sidegame/Bat.hpp"
#include "sidegame/LevelController.hpp"

// Returns a reader for one member of the shaker, so that three fields share the code. The pair is
// read as a Vec2: x is the strength, y the seconds.
static auto ShakeField(ShakeValues CameraShaker::* field) {   // strength and seconds
    return [field](CameraShaker& shaker, std::string_view value) {
        Vec2 both;
        const bool read = exposed::parse(value, both);
        shaker.*field = {both.x, both.y};
        return read;
    };
}
static auto cameraFollowExposed =
    Exposed<CameraFollow>("CameraFollow")
        .FIELD(target)
        .FIELD(offset)
        .FIELD(IsDefaultCamera)
        .FIELD(InterestRange)
        .FIELD(ClippingBottomLeft)
        .FIELD(ClippingTopRight);
static auto cameraShakerExposed =
    Exposed<CameraShaker>("CameraShaker")
        .FIELD(controller)
        .text("PlayerScores", ShakeField(&CameraShaker::PlayerScores))
        .text("PlayerWins", ShakeField(&CameraShaker::PlayerWins))
        .text("HitBat", ShakeField(&CameraShaker::HitBat));
static auto pointOfInterestExposed =
    Exposed<CameraPointOfInterest>("CameraPointOfInterest").FIELD(Cam).optional();   // else the default camera
static auto tileParalaxExposed = Exposed<TileParalax>("TileParalax").FIELD(Target).FIELD(Ratio);

void CameraFollow::onWake() {
    // The first camera to wake is the default until one marked so wakes; of several marked, the
    // last wins.
    if (!DefaultCamera || IsDefaultCamera) DefaultCamera = this;
    // onUpdate uses the target unchecked, so a camera without one follows itself.
    if (!target) target = object();
}

void CameraFollow::AddPOI(Ref<Object> transform) {
    check(bool(transform), "Object is null");
    // A point listed twice would pull twice and also raise the count that the sum is divided by.
    if (!std::ranges::count(PointsOfInterest, transform)) PointsOfInterest.push_back(transform);
}

void CameraFollow::onUpdate() {
    const Vec3 here = object().position();
    POIOffset = PullOfInterest();
    Position = atDepth(xy(target->position() + offset) + POIOffset, here.z);
    Shake();
    // SMoothTransitionDelay is a share of the gap, not a time: at 0.1, a gap of 10 moves the
    // camera by 1 in this frame.
    smoothed = atDepth(xy(smoothed + (Position - here) * SMoothTransitionDelay), here.z);
    object().position(smoothed);
}

Vec2 CameraFollow::PullOfInterest() const {
    if (!bPOI || PointsOfInterest.empty()) return {};
    Vec2 sum;
    for (const auto& point : PointsOfInterest) {
        if (!point) continue;
        const Vec2 way = xy(point->position() - target->position());
        // The pull is strongest at half the range. With a range of 10, a point 5 away weighs 0.5
        // and gives 2.5; alone with the target it is halved to 1.25.
        sum = sum + way * std::clamp(1 - length(way) / InterestRange, 0.0f, 1.0f);
    }
    const auto count = float(PointsOfInterest.size() + 1);   // the target is one of them
    // The corners are thus offsets from the target, not places in the level.
    return FlatBounds{ClippingBottomLeft, ClippingTopRight}.nearest(sum / count);
}

void CameraFollow::StartScreenShake(float strength, float duration_s) {
    // A shake under way is not restarted, or the tilted turn of that moment would be kept as
    // originRotation.
    if (std::exchange(bShaking, true)) return;
    originRotation = object().turn();
    shake_intensity = strength / 30;
    // The decay is taken off at each call of Shake. Without a duration it equals the whole
    // strength, so one frame is shaken and the next restores the turn.
    shake_decay = duration_s > 0 ? shake_intensity * kTableStep_s / duration_s : shake_intensity;
}

void CameraFollow::Shake() {
    if (shake_intensity <= 0) {
        if (std::exchange(bShaking, false)) object().turn(originRotation);
        return;
    }
    // Starts from the kept turn, so the tilts do not add up from frame to frame.
    Quat turn = originRotation;
    for (float* part : {&turn.x, &turn.y, &turn.z, &turn.w})
        *part += 0.2f * looks.real(-shake_intensity, shake_intensity);
    // The four parts were changed separately, so the length is no longer 1 and must be restored.
    object().turn(normalised(turn));
    shake_intensity -= shake_decay;
}

void CameraShaker::onEnable() {
    if (!controller) return logLine("Controller not set, set it in the editor");
    controller->PlayerScoredEvent.Subscribe(this, [this](Player scorer) { controller_PlayerScoredEvent(scorer); });
    controller->PlayerWonEvent.Subscribe(this, [this](Player winner) { controller_PlayerWonEvent(winner); });
    controller->BatsSpawnedEvent.Subscribe(this, [this](Component&) { controller_BatsSpawnedEvent(); });
}

// The computer falls back after a strike only while somebody listens to its paddle: this does.
void CameraShaker::controller_BatsSpawnedEvent() {
    camera = controller->CameraMain->object().get<CameraFollow>();
    // Leaving here or below means no paddle gets its listener from this shaker.
    if (!camera) return logLine("Camera Follow not in scene");
    Bats = controller->GetBats();
    if (Bats.empty()) return logLine("Bats are not loaded yet!");
    for (const auto& bat : Bats)
        bat->BatHitPuckEvent.Subscribe(this, [this](Component& sender) { CameraShaker_BatHitPuckEvent(sender); });
}

void CameraShaker::Shake(ShakeValues values) {
    // Shakes asked for before the paddles have spawned are dropped.
    if (camera) camera->StartScreenShake(values.ShakeIntensity, values.ShakeDuration);
}

void CameraPointOfInterest::onEnable() {
    if (!Cam) GetDefaultCamera();
    if (Cam) Cam->AddPOI(object());
}

void CameraPointOfInterest::onDisable() {
    if (!Cam) GetDefaultCamera();
    // The camera skips only points that are gone, so a disabled one would still pull if it stayed
    // listed.
    if (Cam) Cam->RemovePOI(object());
}

void TileParalax::onStart() {
    // A random start keeps layers with the same ratio from lining up.
    FixedOffset = {looks.real(0, 1), looks.real(0, 1)};
    renderer = object().get<FlatSprite>();
    if (!renderer) logLine("Missing renderer component");
}

void TileParalax::onStep() {
    if (!renderer) return;
    const Vec2 tiles = xy(Target->position()) / Ratio + FixedOffset;
    // Only the part of a tile counts, as whole tiles look alike in a repeating texture. A target
    // at x 20, a Ratio of 10 and a FixedOffset of 0.3 give 2.3 tiles, hence an offset of -0.3.
    renderer->material->offset = {std::floor(tiles.x) - tiles.x, std::floor(tiles.y) - tiles.y};
}
