/*
 * Calls named handlers when a button goes down and up, and swells it meanwhile. Presses come from
 * the widget's callbacks or, for a button that resumes, from polling its key; both ways meet in
 * Down and Up. These merely set the direction of the swelling, and onStep moves the scale bit by
 * bit. Hiding the button ends a resumed hold and restores the size.
 */
#include "match/control/CustomButton.hpp"

#include <algorithm>

#include "engine/base/texts.hpp"
#include "engine/input/input.hpp"
#include "engine/physics/physics.hpp"
#include "engine/ui/widgets.hpp"

namespace {

constexpr float kHeldButtonSize = 1.1f, kButtonAtRestBelow = 1.01f;
constexpr float kButtonSwell = 10;   // share of the way that is left, a second

// Handlers with a problem stay in the list; the result tells that there is one. An empty list
// counts as good.
bool ReadHandlers(std::vector<Action>& handlers, std::string_view names) {
    handlers.clear();
    for (const std::string& name : splitAt(names, ",")) handlers.emplace_back(name);
    return std::ranges::all_of(handlers, [](const Action& handler) { return handler.problem().empty(); });
}

}   // namespace

static auto customButtonExposed =
    Exposed<CustomButton>("CustomButton")
        .FIELD(resumes)
        .text(
            "onButtonDown", [](CustomButton& b, std::string_view names) { return ReadHandlers(b.onButtonDown, names); })
        .text("onButtonUp", [](CustomButton& b, std::string_view names) { return ReadHandlers(b.onButtonUp, names); });

void CustomButton::onWake() {
    Widget* widget = object().get<Widget>();
    if (!widget || (onButtonDown.empty() && onButtonUp.empty())) return;   // others only borrow its swelling
    widget->onPress(this, [this] { Down(); });
    widget->onRelease(this, [this] { Up(); });
}

void CustomButton::Down() {
    Call(onButtonDown);
    AnimateZoomIn();
}

void CustomButton::Up() {
    Call(onButtonUp);
    AnimateZoomOut();
}

void CustomButton::onUpdate() {
    if (!resumes) return;
    const Button& button = *object().get<Button>();
    // A press that the button itself reports is left out, or Down would run twice for it.
    const bool held = !button.pressed() && Input::held(button.hotkey());
    // Acts on a change alone. If the hold ends because the button has taken over the press, Up is
    // left to its own release.
    if (std::exchange(resumed, held) == held) return;
    if (held) Down();
    else if (!button.pressed()) Up();
}

void CustomButton::Call(const std::vector<Action>& handlers) {
    for (const Action& handler : handlers) handler.call(object());
}

void CustomButton::AnimateZoomIn() {
    zoomInOutStep = 0;
    zoomInOut = true;
}

void CustomButton::AnimateZoomOut() {
    zoomInOutStep = 1;
    zoomInOut = true;
}

Routine CustomButton::TapCountdown() {
    for (currentTapTime = tapCountDuration; currentTapTime > 0; currentTapTime -= Clock::delta) co_await NextFrame();
}

void CustomButton::onStep() {
    if (!zoomInOut) return;
    const bool shrinks = zoomInOutStep == 1;
    // Covers a share of the remaining gap: if that share were a fifth, 1 would grow to 1.02, then
    // 1.036, towards 1.1.
    float size = mix(object().local().scale.x, shrinks ? 1 : kHeldButtonSize, kButtonSwell * Physics::kStep_s);
    // The approach slows down and would not arrive by itself, so below 1.01 it jumps to 1 and
    // stops. Swelling has no such end and runs on until the release.
    if (shrinks && size <= kButtonAtRestBelow) {
        size = 1;
        zoomInOut = false;
    }
    object().localScale({size, size, size});
}

/// A button that is hidden under the finger comes back at its own size.
void CustomButton::onDisable() {
    // The handlers that went down get their matching up call. It must precede the reset, because
    // Up starts the shrinking again.
    if (std::exchange(resumed, false)) Up();
    zoomInOut = false;
    object().localScale({1, 1, 1});
}
