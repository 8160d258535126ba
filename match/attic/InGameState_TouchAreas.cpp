/*
 * Turns pointers on the window into a virtual stick, button hits and a point on the pitch. The
 * first pointer is followed from frame to frame, and each accepted move puts the knob at that
 * place, held within a circle round the middle. Hit tests and button lights stand apart from this
 * and work on what the caller passes in.
 */
#include "match/attic/InGameState_TouchAreas.hpp"

#include "engine/input/input.hpp"
#include "engine/render/lens.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/PlayerInfo.hpp"
#include "match/player/Player_Script.hpp"
#include "modes/InGameExtended.hpp"

bool MatchTouchAreas::Hits(float x, float y, float left, float top, float width, float height) const {
    return left + delimAdder <= x && x <= left + width - 2 * delimAdder && top + delimAdder <= y &&
           y <= top + height - 2 * delimAdder;
}

void MatchTouchAreas::fireEffectButton(int tipe) {
    switch (tipe) {
    case EFFECT_PASS:       effectPass = 1; break;
    case EFFECT_PASS_LOW:   effectPassLow = 1; break;
    case EFFECT_PASS_HIGH:  effectPassHigh = 1; break;
    case EFFECT_SHOOT:      effectShoot = 1; break;
    case EFFECT_SHOOT_LOW:  effectShootLow = 1; break;
    case EFFECT_SHOOT_HIGH: effectShootHigh = 1; break;
    case EFFECT_SPRINT:     effectSprint = 1; break;
    case EFFECT_TACKLE:     effectTackle = 1; break;
    default:                break;
    }
}

Vec2 MatchTouchAreas::GetRadius(Vec2 mid, Vec2 end, float max) {
    if (distance(mid, end) > max) return GetRadiusAlwaysOnPinggir(mid, end, max);
    sentuhArea = true;
    return end;
}

Vec2 MatchTouchAreas::GetRadiusAlwaysOnPinggir(Vec2 mid, Vec2 end, float max) {
    // Equal points would divide by zero. With the middle at (0, 0) and a radius of 50, (60, 80)
    // becomes (30, 40).
    return end == mid ? mid : mid + (end - mid) * (max / distance(mid, end));
}

std::vector<Vec2> MatchTouchAreas::GetTouches() { return Input::touches(); }

void MatchTouchAreas::SetTargetSpecialPosition(Vec2 onScreen) {
    const Lens* lens = Lens::filming();
    if (!lens) return;
    targetSpecialCalon = lens->onGround(onScreen);
    targetSpecialElapsed = 0.3f;
}

void MatchTouchAreas::DetectTouchOrClickPrev2() {
    constexpr float kTrembling_px = 5;
    const std::vector<Vec2> touches = GetTouches();
    // Stored before the early return, so that a release is remembered and the next touch sets a
    // new start.
    const bool wasDown = std::exchange(pointerWasDown, !touches.empty());
    if (touches.empty()) return;
    // Trembling is measured from the last accepted place, so two slow moves of 3 px add up to 6
    // and pass.
    if (!wasDown) startPos = endPos = touches.front();
    else if (distance(endPos, touches.front()) <= kTrembling_px) return;
    endPosPrev = std::exchange(endPos, touches.front());
    stickPoint = GetRadius(origin, endPos, stickLength);
}
