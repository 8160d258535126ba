/*
 * Turns touches on the shoot and pass buttons into flags on the ball's object and writes them out
 * as text beside the sticks' axes. The buttons and the readout meet in one BallRequests component,
 * which whoever comes first adds, so their order of starting does not matter. Each of them needs
 * sphere to be set, as its update dereferences it.
 */
#include "legacy/match/OldButtons.hpp"

#include "core/MyLogger.hpp"
#include "engine/ui/widget.hpp"
#include "legacy/match/Joysticks.hpp"

static auto shootButtonExposed = Exposed<Shoot_Script>("Shoot_Script").FIELD(sphere);
static auto passButtonExposed =
    Exposed<Pass_Script>("Pass_Script").FIELD(sphere).text("labelTexture", artField(&Pass_Script::labelTexture));
static auto readoutExposed = Exposed<OldControlsReadout>("OldControlsReadout").FIELD(sphere);

constexpr float kPassButtonMargin_px = 20;

BallRequests& BallRequests::Of(Object& ball) {
    auto* requests = ball.get<BallRequests>();
    // Adding only where none was found keeps writers and reader on the same flags.
    return requests ? *requests : ball.add<BallRequests>();
}

static bool IsOnImage(const Object& button, const FingerTouch& touch, TouchPhase phase) {
    // The button's object must have a ScreenImage, which is used without a check.
    return touch.phase == phase && button.get<ScreenImage>()->HitTest(touch.position);
}

void Shoot_Script::onUpdate() {
    BallRequests& ball = BallRequests::Of(*sphere);
    for (const FingerTouch& touch : TouchScreen::touches()) {
        // Both flags are written anew for each touch. With an empty list nothing is written, and
        // they keep their last values.
        ball.pressiPhoneShootButton = IsOnImage(object(), touch, TouchPhase::Stationary);
        ball.pressiPhoneShootButtonEnded = IsOnImage(object(), touch, TouchPhase::Ended);
    }
}

void Pass_Script::onUpdate() {
    BallRequests& ball = BallRequests::Of(*sphere);
    for (const FingerTouch& touch : TouchScreen::touches()) {
        MyLogger::LogB("Hit Pass Button Ada Lho ");
        ball.pressiPhonePassButton = IsOnImage(object(), touch, TouchPhase::Ended);
        MyLogger::LogB(ball.pressiPhonePassButton ? "Hit Pass Button Start " : "Hit Pass Button End ");
    }
    if (!labelTexture) return;
    const Rect room = WholeScreen().grown(-kPassButtonMargin_px);
    const Vec2 size = labelTexture->size;
    // Stands after the loop, so a press here counts even if the last touch has just cleared the
    // flag. A 100 by 50 label on 1280 by 720 lies at 1160, 650.
    if (Gui::button({room.right() - size.x, room.bottom() - size.y, size.x, size.y}, labelTexture, {}))
        ball.pressiPhonePassButton = true;
}

void OldControlsReadout::onUpdate() {
    // Rounded to whole hundredths: an axis of 0.456 is shown as 46.
    const auto percent = [](Vec2 axes) { return text(std::lround(axes.x * 100), " ", std::lround(axes.y * 100)); };
    std::string lines = text("stick: ", percent(VirtualJoystickRegion::VJRnormals));
    for (const auto& stick : findAll<Joystick_Script>())
        lines += text("\n", stick->object().name(), ": ", percent(stick->position), ", taps ", stick->tapCount);
    const BallRequests& ball = BallRequests::Of(*sphere);
    object().get<Widget>()->text(text(lines, "\nshoot held: ", ball.pressiPhoneShootButton, "\nshoot released: ",
                                      ball.pressiPhoneShootButtonEnded, "\npass: ", ball.pressiPhonePassButton));
}
