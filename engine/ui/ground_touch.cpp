/*
 * Turns pointer events into touches on the ground of the filmed scene. Only the listener switched
 * on last is asked; it holds one pointer from press to release or loss, and turns down events of
 * others. A drag reports its beginning, its moves, and then either its end or its loss.
 */
#include "engine/ui/ground_touch.hpp"

#include <optional>
#include <utility>
#include <vector>

#include "engine/input/input.hpp"
#include "engine/render/lens.hpp"
#include "engine/ui/ui.hpp"

namespace {

constexpr float kGroundDragStarts = 10;   // units that turn a press into a drag

/// Those that are switched on; the last one listens.
std::vector<GroundTouch*> groundListeners;

std::optional<Vec3> groundUnder(Vec2 pixel) {
    const Lens* lens = Lens::filming();
    if (!lens || lens->through(pixel).y >= 0) return {};
    return lens->onGround(pixel);
}

}   // namespace

void GroundTouch::onEnable() { groundListeners.push_back(this); }

void GroundTouch::onDisable() {
    // Out of the list first, then a drag still under way is reported as lost.
    std::erase(groundListeners, this);
    lose();
}

bool GroundTouch::take(const PointerEvent& event) {
    if (groundListeners.empty()) return false;
    GroundTouch& listener = *groundListeners.back();
    if (event.kind == PointerEvent::Down) return listener.press(event);
    if (event.pointer != listener.pointer_) return false;
    if (event.kind == PointerEvent::Move) listener.move(event.at);
    if (event.kind == PointerEvent::Up) listener.release(event.at);
    if (event.kind == PointerEvent::Cancel) listener.lose();
    return true;
}

bool GroundTouch::press(const PointerEvent& event) {
    const auto point = groundUnder(event.at);
    // A negative pointer_ means none is held, so a second finger is refused while the first is
    // down.
    if (pointer_ >= 0 || !point) return false;
    pointer_ = event.pointer;
    startPixel_ = event.at;
    start_ = last_ = *point;
    return true;
}

void GroundTouch::move(Vec2 pixel) {
    last_ = groundUnder(pixel).value_or(last_);
    // The distance counts only until the drag begins; afterwards even a return to the start is
    // reported. At a scale of 2 it takes 20 pixels.
    if (!dragging_ && distance(startPixel_, pixel) < kGroundDragStarts * Ui::scale()) return;
    if (!std::exchange(dragging_, true)) onDragBegin(start_);
    onDrag(last_);
}

void GroundTouch::release(Vec2 pixel) {
    last_ = groundUnder(pixel).value_or(last_);
    pointer_ = -1;
    const bool dragged = std::exchange(dragging_, false);
    onTap(last_);
    if (dragged) onDragEnd(last_);
}

void GroundTouch::lose() {
    pointer_ = -1;
    if (std::exchange(dragging_, false)) onDragLost();
}
