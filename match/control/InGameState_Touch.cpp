/*
 * Turns touches on the pitch into orders: a tap names the place for a pass, a drag in open play
 * sends a man sliding along it, and a drag at a penalty or in a challenge is kept as the way of a
 * shot. A slide needs setSlidingTouchStart before setSlidingTouchEnd, with time slowed between the
 * two. Taps and slides leave a target, a mark and a timer behind, which AgePassTarget and
 * AgeSlidingMark take away, so both must be called regularly with the time passed.
 */
#include "match/control/InGameState_Touch.hpp"

#include <algorithm>
#include <cmath>

#include "core/EffectsManager_Script.hpp"
#include "engine/render/line_renderer.hpp"
#include "engine/ui/widgets.hpp"
#include "match/ball/Sphere.hpp"
#include "match/control/Rope.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"

static auto touchExposed =
    Exposed<InGameState_Script>("InGameState_Script")
        .FIELD(sasaranPassingTouch)
        .FIELD(DragControlEnabled)
        .FIELD(DragControlEnableText)
        .FIELD(sasaranSlidingOnTouchPlace)
        .FIELD(ropePrefab)
        .FIELD(shootingLineRenderer)
        .FIELD(dragDistanceText)
        .FIELD(test_distance_drag)
        .HANDLER(Klik_Toggle_DragControl);

namespace {

constexpr float kTouchMarkHeight = 0.3f;
constexpr int kTouchEffect = 3;

constexpr float kTapGoalHalfWidth_m = 5, kTapGoalDepth_m = 52;   // a tap in the goal's mouth is no pass
constexpr SquaredDistance kTapBallAtFoot = 2_m;
constexpr float kTapLasts_s = 2.5f;

constexpr float kSlideDragTimeScale = 0.3f;
constexpr SquaredDistance kSlideShortest = 2_m, kSlideLongest = 40_m;   // a shorter drag calls a slide off
constexpr float kSlideWithinX_m = 40, kSlideWithinZ_m = 54;
constexpr SquaredDistance kSlideOnStart = 1_m, kSlideCallOffReach = 5_m;
constexpr float kSlideMarkShown_s = 5;

void MarkTouch(Object& mark, Vec3 point) {
    mark.place(atHeight(point, kTouchMarkHeight));
    EffectsManager_Script::instance->PlayEffects(mark, kTouchEffect);
}

/// The first of the user's men who stands on the point, else the nearest; never the controlled one or the carrier.
Player_Script* SliderAt(const MatchPitch& game, Vec3 point) {
    // Standing within 1 m of the point ends the search, so a man at 0.9 m who comes earlier in the
    // team beats a later one at 0.2 m. The result is null only when every man is ruled out.
    Player_Script* nearest = nullptr;
    for (const Ref<Player_Script>& man : game.playersScript) {
        if (man == game.sphere->inputPlayerScript || man->HoldsBall()) continue;
        const auto away = squaredDistance(man->position(), point);
        if (away < kSlideOnStart) return man.get();
        if (!nearest || away < squaredDistance(nearest->position(), point)) nearest = man.get();
    }
    return nearest;
}

// Step and waiting time go back to 0 so that the order starts from its beginning, even for a man
// who already had one.
void OrderSlide(Player_Script& man, Vec3 from, Vec3 to) {
    man.isOnSlidingDragStep = 0;
    man.isOnSlidingDrag = true;
    man.isOnSlidingDrag_StartPos = from;
    man.isOnSlidingDrag_EndPos = to;
    man.isOnSlidingDragWaiting = 0;
}

}   // namespace

// ---- a tap: pass there ----------------------------------------------------------------------------------------------

void InGameState_Script::SetSasaranBaru(Vec3 point) {
    if (state != PLAYING || sphereState != SPHERE_STATE_HOLD_KITA) return;
    // A tap at x = 3, z = 53 is ignored, while one at x = 6, z = 53 is taken as a pass.
    if (std::fabs(point.x) <= kTapGoalHalfWidth_m && point.z >= kTapGoalDepth_m) return;
    EnableSasaranPassingPlace(true);
    MarkTouch(*sasaranPassingPlace, point);
    sasaranPassingPlaceTimer = 0;
    sasaranPassingTouch = point;
    passingKitaPreCheck = false;
    // The target stands in any case, but the passer is noted, and the tutorial answered, only if
    // the carrier has the ball within 2 m.
    if (!sphere->owner || sphere->owner_script->distanceToBola >= kTapBallAtFoot) return;
    passOwnerKita = sphere->owner_script->no;
    sasaranPassingTouchPlayer = sphere->owner_script;
    AnswerTutorial(isHelp_WaitingForResponse_Passing_Tap, isHelp_WaitingForResponse_Passing_Tap_Result);
}

// The target lives until its time is up, play stops, the other team gets the ball, or another of
// the user's men carries it. A loose ball does not end it, as the pass may still be on its way.
void InGameState_Script::AgePassTarget(float dt_s) {
    if (state == PLAYING) sasaranPassingPlaceTimer += dt_s;
    const bool anotherCarries =
        sphereState == SPHERE_STATE_HOLD_KITA && sphere->owner && sphere->owner_script != sasaranPassingTouchPlayer;
    if (state == PLAYING && sasaranPassingPlaceTimer <= kTapLasts_s && sphereState != SPHERE_STATE_HOLD_LAWAN &&
        !anotherCarries)
        return;
    sasaranPassingTouch = kNoPoint;
    EnableSasaranPassingPlace(false);
}

// ---- a drag in open play: slide along it ----------------------------------------------------------------------------

void InGameState_Script::Klik_Toggle_DragControl() {
    DragControlEnabled = !DragControlEnabled;
    DragControlEnableText->text(DragControlEnabled ? "ON" : "OFF");
}

void InGameState_Script::setSlidingTouchStart(Vec3 point) {
    sasaranSlidingTouch_StartPos = point;
    // Time stays slowed for as long as this hold is kept, so each way out of a drag has to release
    // it.
    slidingDragHold = slowTo(kSlideDragTimeScale);
}

void InGameState_Script::setSlidingTouchEnd(Vec3 point) {
    // Released before any of the returns below; a drag that is turned down would otherwise leave
    // the match slowed.
    slidingDragHold.release();
    const Vec3 start = sasaranSlidingTouch_StartPos;
    const auto length = squaredDistance(start, point);
    // A drag that is too long or ends off the pitch is dropped whole: no mark, no order, and the
    // former end point is kept. Only the end is checked against the pitch.
    if (length > kSlideLongest || std::fabs(point.x) > kSlideWithinX_m || std::fabs(point.z) > kSlideWithinZ_m) return;
    sasaranSlidingTouch_EndPos = point;
    if (length < kSlideShortest) return setSlidingTouchOff(point);

    sasaranSlidingOnTouchOn = true;
    sasaranSlidingOnTouchTimer = 0;
    sasaranSlidingOnTouchPlace->setActive(true);
    MarkTouch(*sasaranSlidingOnTouchPlace, start);
    Player_Script* slider = SliderAt(*this, start);
    // The mark is already on by now and goes out by its timer; without a slider there is just no
    // order and no rope.
    if (!slider) return;
    OrderSlide(*slider, start, point);
    DrawSegmentDrag(start, point);
}

void InGameState_Script::setSlidingTouchOff(Vec3 point) {
    // The man is looked up by the start of the drag, as for an order, but he must stand within 5 m
    // of its end to have his slide stopped.
    Player_Script* slider = SliderAt(*this, sasaranSlidingTouch_StartPos);
    if (slider && squaredDistance(slider->position(), point) < kSlideCallOffReach) slider->StopSlidingDrag();
}

void InGameState_Script::AgeSlidingMark(float dt_s) {
    // Covers a drag whose end never arrives because play stopped or the control was switched off
    // meanwhile. It comes before the test of the mark, as the hold exists before any mark does.
    if (state != PLAYING || !DragControlEnabled) slidingDragHold.release();
    if (!sasaranSlidingOnTouchOn) return;
    sasaranSlidingOnTouchTimer += dt_s;
    if (sasaranSlidingOnTouchTimer <= kSlideMarkShown_s) return;
    sasaranSlidingOnTouchOn = false;
    sasaranSlidingOnTouchPlace->setActive(false);
    // Mark and rope share one timer, which a new slide sets back to 0, so they disappear together.
    SegmentDrag_Off();
}

void InGameState_Script::DrawSegmentDrag(Vec3 from, Vec3 to) {
    Rope{listPathDrag, segmentsToCreate, distanceOfStep, lerpValue, instantiatePosition}.Lay(*ropePrefab, from, to);
    // Notes that a rope has been laid; SegmentDrag_Off hands this flag on together with the
    // pieces.
    SegmentDrag_Off_Val = true;
}

void InGameState_Script::SegmentDrag_Off() { TakeRopeAway(listPathDrag, SegmentDrag_Off_Val); }

// ---- a drag at a penalty or in a challenge: shoot along it ----------------------------------------------------------

void InGameState_Script::SetSasaranBaruDrag(const std::vector<Vec3>& way) {
    listDragging = way;
    // Points exactly at the origin are dropped before the line is filled, so that the drawn line
    // and the kept way have the same points.
    std::erase(listDragging, Vec3{});
    shootingLineRenderer->points = listDragging;
    for (Vec3& point : shootingLineRenderer->points) point.y = kStandingHeight;
    shootingLineRenderer->object().setActive(true);
}

// The way is forgotten along with the line, so no later shot can follow an old drag.
void InGameState_Script::DestroySimulasiDrag() {
    shootingLineRenderer->object().setActive(false);
    listDragging.clear();
}
