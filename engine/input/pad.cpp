/*
 * Turns a controller's events into key events and sends them through Input, so that takers hear
 * the same KeyEvent as from a keyboard. The stick serves twice: stick gives its lean as a vector,
 * and pressPad treats its four ways as buttons. A pressed button stays in padHeld with the key it
 * stood for, which the release and the repeats then use.
 */
#include "engine/input/pad.hpp"

#include <SDL.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <utility>

#include "engine/input/input.hpp"
#include "engine/scene/clock.hpp"

namespace {
constexpr float kRest = 0.22f;         // of the stick's way: worn ones never stand quite in the middle
constexpr float kPressedFrom = 0.5f;   // a trigger, and the stick where it stands for arrows
constexpr double kFirstRepeat_s = 0.4, kRepeat_s = 0.11;

struct HeldPad {
    std::string key;
    double repeats_s;
};
std::map<SDL_JoystickID, SDL_GameController*> pads;
std::map<std::string, HeldPad, std::less<>> padHeld;
std::function<std::string(std::string_view)> padKeys;
Vec2 padStick;   // as it stands; y down
bool padUsed = false;

// Tells of real changes only; the flag is set first, so a taker that asks isUsed gets the new
// answer.
void usePad(bool yes) {
    if (std::exchange(padUsed, yes) != yes) Input::labelsChanged();
}

bool givesWay(std::string_view button) { return button.starts_with("stick") || button.starts_with("dp"); }

void pressPad(std::string_view button, bool down) {
    const auto held = padHeld.find(button);
    // moveStick reports all four ways at each motion; a way whose state has not changed ends here,
    // as does the release of a button that stood for no key.
    if (down == (held != padHeld.end())) return;
    if (down) {
        usePad(true);
        const std::string key = padKeys ? padKeys(button) : "";
        if (key.empty()) return;
        padHeld.emplace(button, HeldPad{key, Clock::real + kFirstRepeat_s});
        Input::send(KeyEvent{key, true});
    } else {
        // The key chosen at the press, since padKeys may by now name another. Copied because the
        // erase destroys it.
        const std::string key = held->second.key;
        padHeld.erase(held);
        Input::send(KeyEvent{key});
    }
}

void moveStick(Uint8 axis, float way) {
    (axis == SDL_CONTROLLER_AXIS_LEFTX ? padStick.x : padStick.y) = way;
    if (length(padStick) > kPressedFrom) usePad(true);
    // The larger lean decides: at (0.8, 0.6) only stickright stays pressed, although both exceed
    // the threshold.
    const bool across = std::fabs(padStick.x) > std::fabs(padStick.y);
    const auto leans = [](float to) { return to > kPressedFrom; };
    pressPad("stickleft", across && leans(-padStick.x));
    pressPad("stickright", across && leans(padStick.x));
    pressPad("stickup", !across && leans(-padStick.y));
    pressPad("stickdown", !across && leans(padStick.y));
}

void takeAxis(const SDL_ControllerAxisEvent& axis) {
    const float way = std::clamp(float(axis.value) / 32767, -1.0f, 1.0f);
    if (axis.axis == SDL_CONTROLLER_AXIS_LEFTX || axis.axis == SDL_CONTROLLER_AXIS_LEFTY) moveStick(axis.axis, way);
    if (axis.axis == SDL_CONTROLLER_AXIS_TRIGGERLEFT) pressPad("lefttrigger", way > kPressedFrom);
    if (axis.axis == SDL_CONTROLLER_AXIS_TRIGGERRIGHT) pressPad("righttrigger", way > kPressedFrom);
}
}   // namespace

void GamePad::keys(std::function<std::string(std::string_view)> choose) { padKeys = std::move(choose); }
bool GamePad::isUsed() { return padUsed; }
void GamePad::keyboardUsed() { usePad(false); }

// Stretches what lies beyond the rest zone to 0 to 1, so that the result does not jump at its
// edge: a lean of 0.61 gives (0.61 - 0.22) / 0.78 = 0.5 in the same direction.
Vec2 GamePad::stick() {
    const float far = length(padStick);
    if (far <= kRest) return {};
    const float share = std::min((far - kRest) / (1 - kRest), 1.0f);
    return Vec2{padStick.x, -padStick.y} * (share / far);
}

void GamePad::releaseAll() {
    padStick = {};
    padHeld.clear();   // the keys themselves are released with all others
}

void GamePad::repeatHeld() {
    for (auto& [button, held] : padHeld) {
        if (!givesWay(button) || Clock::real < held.repeats_s) continue;
        // Counted from now: after a long pause one repeat comes, not a burst.
        held.repeats_s = Clock::real + kRepeat_s;
        Input::send(KeyEvent{held.key, true, true});
    }
}

bool GamePad::take(const SDL_Event& event) {
    switch (event.type) {
    case SDL_CONTROLLERDEVICEADDED:
        if (SDL_GameController* pad = SDL_GameControllerOpen(event.cdevice.which))
            pads[SDL_JoystickInstanceID(SDL_GameControllerGetJoystick(pad))] = pad;
        return true;
    case SDL_CONTROLLERDEVICEREMOVED:
        if (const auto gone = pads.extract(event.cdevice.which)) SDL_GameControllerClose(gone.mapped());
        while (!padHeld.empty()) pressPad(std::string(padHeld.begin()->first), false);
        padStick = {};
        // Stands before usePad(false), which clears the flag asked for here.
        if (padUsed) Input::left();
        usePad(false);
        return true;
    case SDL_CONTROLLERBUTTONDOWN:
    case SDL_CONTROLLERBUTTONUP:
        pressPad(SDL_GameControllerGetStringForButton(SDL_GameControllerButton(event.cbutton.button)),
                 event.type == SDL_CONTROLLERBUTTONDOWN);
        return true;
    case SDL_CONTROLLERAXISMOTION: takeAxis(event.caxis); return true;
    default:                       return false;
    }
}
