/*
 * Drives the paddles and answers their hits. In a frame a Bat first settles its target, from a
 * touch or from the computer's choice, then turns the way there into a speed for its body. A
 * target of zero means none. A contact only leaves a flag, which the computer's choice reads in a
 * later frame.
 */
#include "sidegame/Bat.hpp"

#include "engine/physics/flat.hpp"
#include "sidegame/LevelController.hpp"
#include "sidegame/Puck.hpp"
#include "sidegame/Utils.hpp"

constexpr float kComputerBatDrag = 14.9f;
constexpr float kComputerRests_s = 1;   // after each strike

template <class Kind>
static auto ExposeBat(const char* name) {
    return Exposed<Kind>(name)
        .FIELD(Area)
        .optional()   // the controller gives a paddle its half
        .FIELD(HitEffectSpeed)
        .FIELD(HitEffect)
        .FIELD(TargetPoint)
        .TABLE_CLIP(Kind, HitEffectSound);
}
static auto batExposed =
    ExposeBat<Bat>("Bat").FIELD(IsAI).FIELD(modelMovement).FIELD(dragMovement).FIELD(minimumSpeed).FIELD(maximumSpeed);
static auto batCustomExposed = ExposeBat<BatCustom>("BatCustom");
static auto facePuckExposed = Exposed<FacePuck>("FacePuck");

// Compares the square, so whatever lies within about 0.003 of the origin counts as no target.
static bool IsNoTarget(Vec3 point) { return squaredLength(point) < 0.00001_m; }

void BatBase::onEnable() {
    body = BodyOf(object());
    audio = AudioOf(object());
    TargetPoint = object().position();
}

// False for the puck too when nobody listens: then aiSentuhPuck stays unset, and the computer's
// paddle does not fall back after its strike.
bool BatBase::Hit(const Object& other, Vec3 point, Vec3 relativeVelocity) {
    PlayOnTable(audio, HitEffectSound);
    if (HitEffect && length(relativeVelocity) > float(HitEffectSpeed))
        SpawnHitEffect(*HitEffect, object(), point, object().position());
    if (other.tag != kPuckTag || !BatHitPuckEvent.IsHeard()) return false;
    BatHitPuckEvent.Raise(*this);
    return true;
}

void BatCustom::onStart() { Bounds = RoomWithin(*object().get<FlatSprite>(), *Area); }

// ---- steering -------------------------------------------------------------------------------------------------------

void Bat::onStart() {
    // Replaces the defaults of the header; the gain becomes 30 * 30 = 900 units a second, each
    // second.
    MaxSpeed = 120, speed = 30, MinSpeed = 80;
    TargetPoint = {};
    initialPosition = object().position();
    CalculateBounding();
}

void Bat::CalculateBounding() {
    // Without an Area the old bounds stay, so whoever sets it later must call this again.
    if (Area) Bounds = RoomWithin(*Area, *Area);
}

void Bat::ResetPosisi() {
    object().place(initialPosition);
    body->stop();
    // A target left over would drive the paddle off again in the next frame.
    TargetPoint = TargetPointTouch = {};
}

void Bat::onContactBegin(Object& other, Vec3 point, Vec3 relativeVelocity) {
    if (Hit(other, point, relativeVelocity)) aiSentuhPuck = true;
}

void Bat::onUpdate() {
    if (!level) {
        level = LevelController::instance.get();
        return;
    }
    const float dt_s = Clock::delta;
    // A touch is used up when taken, but the target stays, so the paddle keeps driving there until
    // another comes.
    if (IsAI) ChooseComputerTarget(dt_s);
    else if (!IsNoTarget(TargetPointTouch)) TargetPoint = std::exchange(TargetPointTouch, {});
    if (IsNoTarget(TargetPoint) || dt_s <= 0) return;

    const int model = IsAI ? SlowsNearTarget : modelMovement;
    // The model of a person's paddle comes from data; a number outside the enum leaves the paddle
    // unsteered.
    if (model < SlowsNearTarget || model > FollowsSmoothly) return;
    if (model == FollowsSmoothly) FollowSmoothly(dt_s);
    else Steer(model, dt_s);
    body->drag = IsAI ? kComputerBatDrag : dragMovement;
}

void Bat::Steer(int model, float dt_s) {
    const Vec3 way = TargetPoint - object().position();
    const float gap = length(way);
    Vec3 velocity = SteeredVelocity(way, length(body->velocity()), dt_s * float(speed * speed), MinSpeed, MaxSpeed);
    if (model == SlowsNearTarget && gap < 1) velocity *= gap * level->pengaliInterpolasi;
    if (model == StopsNearTarget && gap < 1) velocity = {};
    // At gap 2 and 1/60 s a frame the factor is 1/30: a speed of 120 becomes 4.
    if (model == CreepsNearTarget && gap < 3) velocity *= gap * dt_s;
    body->velocity(xy(velocity));
}

void Bat::FollowSmoothly(float dt_s) {
    // Unlike Steer, this moves the object itself. The smoothing carries vv from frame to frame, so
    // nothing else may write it.
    object().position(smoothDamp(object().position(), TargetPoint, vv, minimumSpeed, maximumSpeed, dt_s));
    body->velocity(xy(vv));
}

// ---- the computer's paddle: its half is the right one ---------------------------------------------------------------

static bool LiesSlowAtMiddleLine(const Puck& puck) {
    // Such a puck may lie outside Bounds, where CanStrike refuses it, so it gets a test without
    // them.
    const float x = puck.object().position().x;
    return x > -0.65f && x < 1.85f && puck.Speed() < 2;
}

void Bat::ChooseComputerTarget(float dt_s) {
    timeToRest += dt_s;
    // While resting it keeps its target, except that a touch since the strike sends it back once
    // to aiKiperTengah. The timer starts at zero, so it also rests at first.
    if (timeToRest < kComputerRests_s) {
        if (std::exchange(aiSentuhPuck, false)) TargetPoint = level->aiKiperTengah->position();
        return;
    }
    const Puck& puck = *level->mPuck;
    if (Bounds.holds(xy(puck.object().position()))) {
        if (CanStrike(puck)) Strike(puck);
        else TargetPoint = level->aiPojokKananAtas->position();
    } else if (LiesSlowAtMiddleLine(puck)) {
        Strike(puck);
    } else {
        // Extra pucks count only while the main one is outside Bounds and not slow at the middle.
        for (const auto& extra : level->multiBallListActive)
            if (CanStrike(*extra)) Strike(*extra);   // the last one wins
    }
}

bool Bat::CanStrike(const Puck& puck) const {
    const Vec3 place = puck.object().position();
    // The puck must lie to the left. With the paddle at x 9 and the puck at x 1, ahead is 8:
    // enough at speed 4, too far at speed 5.
    const float ahead = object().position().x - place.x, reach = puck.Speed() < 5 ? 16 : 6;
    return Bounds.holds(xy(place)) && ahead > 0 && ahead < reach;
}

void Bat::Strike(const Puck& puck) {
    // The place is copied once: during the rest that starts here the target does not follow the
    // puck.
    TargetPoint = puck.object().position();
    timeToRest = 0;
    aiSentuhPuck = false;
}

// ---- facing ---------------------------------------------------------------------------------------------------------

void FacePuck::onStart() {
    const Ref<LevelController> controller = object().get<Bat>()->Controller;
    // There is no puck until the first reset of the board, and the paddle keeps its turn
    // meanwhile.
    controller->BoardResetEvent.Subscribe(this, [this, controller](Component&) { puck = controller->GetPuck(); });
    controller->PlayerScoredEvent.Subscribe(this, [this](Player) { puck = nullptr; });
}

void FacePuck::onUpdate() {
    constexpr float kFacing_rad = -1.7077799f;
    if (puck)
        PointUp(object(), Utils::VectorHelp::Rotate(xy(object().position() - puck->object().position()), kFacing_rad));
}
