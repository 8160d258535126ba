/*
 * Turns touches into stick axes in two separate ways. Joystick_Script latches the finger that
 * touches its image or pad, follows it by its id and puts the result in its own position; a latch
 * makes the other sticks let go of that finger. VirtualJoystickRegion sets its base where a touch
 * begins, moves a knob around it and publishes static values, which its instances therefore share.
 * Both work anew in each update and return to rest when the hold ends.
 */
#include "legacy/match/Joysticks.hpp"

#include "core/MyLogger.hpp"
#include "engine/flat/flat_view.hpp"

static auto thumbStickExposed =
    Exposed<Joystick_Script>("Joystick_Script")
        .FIELD(touchPad)
        .FIELD(fadeGUI)
        .FIELD(deadZone)
        .FIELD(normalize)
        .FIELD(position);
static auto regionStickExposed =
    Exposed<VirtualJoystickRegion>("VirtualJoystickRegion")
        .text("activeColor", colourField(&VirtualJoystickRegion::activeColor))
        .text("inactiveColor", colourField(&VirtualJoystickRegion::inactiveColor))
        .text("joystick2D", artField(&VirtualJoystickRegion::joystick2D))
        .text("background2D", artField(&VirtualJoystickRegion::background2D));

constexpr float kPadAtRest = 0.025f, kPadHeld = 0.15f;   // its cover
constexpr float kSecondTapWithin_s = 0.15f, kBaseMargin_px = 25;

// ---- thumb and pad

void Joystick_Script::onStart() {
    gui = object().get<ScreenImage>();
    if (!gui || !gui->texture) {
        MyLogger::LogB("Joystick object requires a valid texture!");
        // Without an image there is nothing to draw or hit, so the object switches itself off.
        return object().setActive(false);
    }
    const Vec3 share = object().position();   // of the screen
    defaultRect = gui->pixelInset;
    // The object's position is a share of the screen: 0.1 on a width of 1280 adds 128 px. After
    // that the object goes to 0, 0, since the rectangle now holds the share.
    defaultRect.x += share.x * float(ScreenWidth());
    defaultRect.y += share.y * float(ScreenHeight());
    object().place({0, 0, share.z});
    if (touchPad) touchZone = defaultRect;
    const Vec2 corner{defaultRect.x, defaultRect.y};
    guiTouchOffset = {defaultRect.w / 2, defaultRect.h / 2};
    guiCenter = corner + guiTouchOffset;
    // The corner may move half the picture's size each way. A thumb 100 px wide at x 100 goes from
    // 50 to 150, which is -1 to 1 on the axis.
    guiBoundary = {corner - guiTouchOffset, corner + guiTouchOffset};
    Restart();
}

void Joystick_Script::latchedFinger(int fingerId) {
    // One finger drives one stick: whoever held it before goes back to rest.
    if (lastFingerId == fingerId) Restart();
}

void Joystick_Script::Restart() {
    gui->pixelInset = defaultRect;
    lastFingerId = -1;
    position = fingerDownPos = {};
    FadePad(kPadAtRest);
}

void Joystick_Script::FadePad(float alpha) {
    if (touchPad && fadeGUI) gui->color.a = alpha;
}

void Joystick_Script::onUpdate() {
    if (tapTimeWindow > 0) tapTimeWindow -= Clock::delta;
    else tapCount = 0;
    if (TouchScreen::touches().empty()) Restart();
    for (const FingerTouch& touch : TouchScreen::touches()) {
        const bool isOnIt = touchZone.holds(touch.position) || gui->HitTest(touch.position);
        // The touch's phase is not asked, so a finger that slides onto the stick latches too.
        // Follow runs in the same pass, so the output already fits in the frame of the latch.
        if (isOnIt && touch.fingerId != lastFingerId) Latch(touch);
        if (touch.fingerId == lastFingerId) Follow(touch);
    }
    if (!touchPad) {
        const Vec2 aside = gui->pixelInset.centre() - guiCenter;
        position = {aside.x / guiTouchOffset.x, aside.y / guiTouchOffset.y};
    }
    // Comes last, as both kinds of stick have put their raw axes into position by now.
    position = {BeyondDeadZone(position.x, deadZone.x), BeyondDeadZone(position.y, deadZone.y)};
}

void Joystick_Script::Latch(const FingerTouch& touch) {
    FadePad(kPadHeld);
    fingerDownPos = touch.position;
    lastFingerId = touch.fingerId;
    // The window runs from the first landing and is not renewed: three landings within 0.3 s count
    // as 3, while a later one starts again at 1.
    if (tapTimeWindow > 0) ++tapCount;
    else tapCount = 1, tapTimeWindow = tapTimeDelta;
    for (const auto& other : findAll<Joystick_Script>())
        if (other.get() != this) other->latchedFinger(touch.fingerId);
}

void Joystick_Script::Follow(const FingerTouch& touch) {
    tapCount = std::max(tapCount, touch.tapCount);
    if (touchPad) {
        const Vec2 way = touch.position - fingerDownPos;
        // Half the pad's size is the full range. On a pad 200 px wide, 50 px to the right gives
        // 0.5, and 100 px or more gives 1.
        position = {std::clamp(way.x / (touchZone.w / 2), -1.f, 1.f), std::clamp(way.y / (touchZone.h / 2), -1.f, 1.f)};
    } else {
        const Vec2 corner = touch.position - guiTouchOffset;
        gui->pixelInset.x = std::clamp(corner.x, guiBoundary.min.x, guiBoundary.max.x);
        gui->pixelInset.y = std::clamp(corner.y, guiBoundary.min.y, guiBoundary.max.y);
    }
    if (touch.IsOver()) Restart();
}

float Joystick_Script::BeyondDeadZone(float value, float zone) const {
    if (std::abs(value) < zone) return 0;
    // With a zone of 0.2, 0.6 becomes 0.4 / 0.8 = 0.5, so the axis starts at 0 on the zone's edge
    // and still reaches 1. The zone must stay below 1, or the divisor is not positive.
    return normalize ? sideOf(value) * (std::abs(value) - zone) / (1 - zone) : value;
}

// ---- base and knob

static Vec2 StickRegion() { return {float(ScreenWidth() / 3), float(ScreenHeight() / 3)}; }

void VirtualJoystickRegion::onStart() {
    size = std::min(ScreenWidth(), ScreenHeight());
    backOBJ = world.create("VJR-Joystick Back");
    background = backOBJ->add<ScreenImage>();   // first, so that the knob lies on it
    joystick = object().add<ScreenImage>();
    background->texture = background2D, background->color = inactiveColor;
    joystick->texture = joystick2D;
    VJRdoubleTap = false;
    // The middle of the lower left ninth, where the base rests until the first touch.
    origin = {float(ScreenWidth() / 6), float(ScreenHeight() / 6)};
    EnableJoystick();
}

void VirtualJoystickRegion::ResetJoystick() {
    VJRvector = VJRnormals = {};
    tapTimer = kSecondTapWithin_s;
    // Keeps the released finger's id, so that GetPosition can tell a second tap of the same finger
    // while tapTimer runs.
    lastID = std::exchange(fingerID, -1);
    joystick->color = inactiveColor;
    gotPosition = false;
    position = origin;
}

Vec2 VirtualJoystickRegion::GetRadius(Vec2 midPoint, Vec2 endPoint, float maxDistance) {
    const float gap = distance(midPoint, endPoint);
    // Pulls a point that is too far out back along its line: from 0, 0 to 60, 80 the gap is 100,
    // so a limit of 50 gives 30, 40. Equal points take the first branch and divide by nothing.
    return gap <= maxDistance ? endPoint : midPoint + (endPoint - midPoint) * (maxDistance / gap);
}

void VirtualJoystickRegion::onUpdate() {
    const auto& touches = TouchScreen::touches();
    if (tapTimer > 0) tapTimer -= Clock::delta;
    // fingerID also serves as an index into the list, so the hold ends once the list is too short
    // for it.
    if (fingerID >= int(touches.size())) ResetJoystick();
    if (!enable) {
        // Empty rectangles hide both pictures; PlaceImages gives them their size back when the
        // stick is enabled.
        background->pixelInset = joystick->pixelInset = {};
        return;
    }
    // During a hold no new one is looked for, so a second finger does not move the base.
    if (!touches.empty() && !gotPosition) GetPosition(), GetConstraints();
    if (HoldingTouch()) MoveKnob();
    // The hold is asked for again because MoveKnob may have ended it.
    if (const auto* touch = HoldingTouch(); touch && touch->IsOver()) ResetJoystick();
    // The knob loses its active colour at the release, the base only when the time for a second
    // tap is over.
    if (!gotPosition && fingerID == -1 && tapTimer <= 0) background->color = inactiveColor;
    PlaceImages();
}

const FingerTouch* VirtualJoystickRegion::HoldingTouch() const {
    const auto& touches = TouchScreen::touches();
    return gotPosition && fingerID >= 0 && fingerID < int(touches.size()) ? &touches[size_t(fingerID)] : nullptr;
}

void VirtualJoystickRegion::GetPosition() {
    const auto& touches = TouchScreen::touches();
    const Vec2 region = StickRegion();
    for (const FingerTouch& listed : touches) {
        fingerID = listed.fingerId;
        if (fingerID >= int(touches.size())) continue;
        const FingerTouch& touch = touches[size_t(fingerID)];
        // Takes just touches that begin in this frame inside the region; at 1280 by 720 that is x
        // below 426 and y below 240.
        if (touch.position.x >= region.x || touch.position.y >= region.y || touch.phase != TouchPhase::Began) continue;
        origin = position = touch.position;
        joystick->color = background->color = activeColor;
        if (fingerID == lastID && tapTimer > 0) VJRdoubleTap = true;
        gotPosition = true;
    }
}

void VirtualJoystickRegion::GetConstraints() {
    const Rect base = background->pixelInset;
    // At 1280 by 720 the base is 144 px wide, so its centre stays between 72 + 25 = 97 and 426.
    // The region's limit is applied last and wins if the two cross.
    origin = {std::min(std::max(origin.x, base.w / 2 + kBaseMargin_px), StickRegion().x),
              std::min(std::max(origin.y, base.h / 2 + kBaseMargin_px), StickRegion().y)};
}

void VirtualJoystickRegion::MoveKnob() {
    for (const FingerTouch& touch : TouchScreen::touches()) {
        if (touch.fingerId != fingerID) continue;
        position = GetRadius(origin, touch.position, length);
        VJRvector = GetControls(position, origin);
        VJRnormals = VJRvector / length;
    }
    // The caller has checked that there is a hold, so the pointer is not null. The finger may
    // leave the region by one base width: at 1280 by 720 the hold ends beyond x 570 or y 384.
    const Vec2 beyond = HoldingTouch()->position - StickRegion();
    if (beyond.x > background->pixelInset.w || beyond.y > background->pixelInset.h) ResetJoystick();
    logLine("Joystick Axis:: (", VJRnormals.x, ", ", VJRnormals.y, ")");
}

void VirtualJoystickRegion::PlaceImages() {
    const auto centre = [](Rect& image, Vec2 on, int side) {
        image = {on.x - image.w / 2, on.y - image.h / 2, float(side), float(side)};
    };
    centre(background->pixelInset, origin, size / 5);
    centre(joystick->pixelInset, position, size / 11);
}
