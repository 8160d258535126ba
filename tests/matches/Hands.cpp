#include "tests/matches/Hands.hpp"

#include <algorithm>

#include "engine/input/input.hpp"
#include "engine/scene/clock.hpp"
#include "engine/ui/probe.hpp"
#include "engine/ui/widgets.hpp"

constexpr int kStickFinger = 1, kTappingFinger = 2;

static void Touch(PointerEvent::Kind kind, int finger, Vec2 at) { Input::send(PointerEvent{kind, finger, at, {}}); }

bool Hands::CanTap(std::string_view widget) { return Probe::findShown(widget) && Probe::reach(widget).problem.empty(); }

bool Hands::Tap(std::string_view widget) {
    if (!CanTap(widget)) return false;
    const Vec2 at = Probe::reach(widget).at;
    Touch(PointerEvent::Down, kTappingFinger, at);
    Touch(PointerEvent::Up, kTappingFinger, at);
    return true;
}

void Hands::Hold(const std::string& key, bool down) {
    if ((std::ranges::count(held_, key) > 0) == down) return;
    if (down) held_.push_back(key);
    else std::erase(held_, key);
    Input::send(KeyEvent{key, down});
}

void Hands::Press(const std::string& key, float seconds) {
    Hold(key, true);
    presses_.push_back({key, Clock::real + seconds});
}

void Hands::Stick(Vec2 axes) {
    if (!Probe::stick()) axes = {};   // a whistle has taken it from under his thumb
    if (axes == axes_) return;
    const bool begins = axes_ == Vec2{};
    if (begins && !Probe::reach(Probe::stick()->object().name()).problem.empty()) return;
    axes_ = axes;
    if (axes == Vec2{}) return Touch(PointerEvent::Up, kStickFinger, thumb_);
    if (begins) Touch(PointerEvent::Down, kStickFinger, Probe::stick()->pixelFor({}));
    thumb_ = Probe::stick()->pixelFor(axes);
    Touch(PointerEvent::Move, kStickFinger, thumb_);
}

void Hands::Arrows(int right, int up) {
    Hold("Right", right > 0);
    Hold("Left", right < 0);
    Hold("Up", up > 0);
    Hold("Down", up < 0);
}

void Hands::LetGo() {
    presses_.clear();
    while (!held_.empty()) Hold(std::string(held_.back()), false);
    Stick({});
}

void Hands::Update() {
    std::erase_if(presses_, [this](const KeyPress& press) {
        if (Clock::real < press.until_s) return false;
        Hold(press.key, false);
        return true;
    });
}
