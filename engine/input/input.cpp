/*
 * Collects pointer, key and text events in a queue and hands them out once a logic frame. poll
 * reads SDL's events, offers each to GamePad first and turns the rest into calls of send, which
 * only queue. deliver works the queue off through handOut, and there the tables of what is down
 * change; until then held and touches answer as before. The taker that accepts a press is
 * remembered with it, so that its later events go to that one without asking the others.
 */
#include "engine/input/input.hpp"

#include <SDL.h>
#include <unicode/uchar.h>
#include <unicode/unistr.h>
#include <unicode/uscript.h>

#include <algorithm>
#include <deque>
#include <map>
#include <set>
#include <utility>
#include <variant>

#include "engine/base/log.hpp"
#include "engine/input/pad.hpp"
#include "engine/render/renderer.hpp"
#include "engine/scene/clock.hpp"

namespace {
using Event = std::variant<PointerEvent, KeyEvent, TextEvent>;
// Equal numbers keep the order in which they were added. A multimap does not move its entries when
// others join, so the tables of presses can point at the functions in it.
template <class E>
using Takers = std::multimap<int, std::function<bool(const E&)>>;

Takers<PointerEvent> pointerTakers;
Takers<KeyEvent> keyTakers;
std::function<void(const TextEvent&)> textTaker;
std::function<void()> keyboardTaker;

std::deque<Event> waiting;   // for the next logic frame

/// What is down as the game has seen it, and who took it. A taker of none: nobody did.
struct PointerPress {
    Vec2 at;
    const std::function<bool(const PointerEvent&)>* taker;
};
std::map<int, PointerPress> pointersDown;
std::map<std::string, const std::function<bool(const KeyEvent&)>*, std::less<>> keysDown;
std::set<std::string, std::less<>> fresh;   // pressed within this frame: released in the next one at the earliest

bool typingOn = false, windowClosed = false;
std::function<bool()> mayClose;
std::function<void()> leftTaker;

// Asks in rising order and stops at the first true: with takers at 0 and 100, the second hears
// only what the first refused. The address returned is that of the function within the map, valid
// until the taker is removed.
template <class E>
const std::function<bool(const E&)>* offer(const Takers<E>& takers, const E& event) {
    for (const auto& [order, taker] : takers)
        if (taker(event)) return &taker;
    return nullptr;
}

void handOut(const PointerEvent& event) {
    const auto press = pointersDown.find(event.pointer);
    const bool isDown = press != pointersDown.end();
    switch (event.kind) {
    case PointerEvent::Down:
        if (isDown) return;
        pointersDown[event.pointer] = {event.at, nullptr};   // first, so that a taker may already ask for its end
        if (const auto* taker = offer(pointerTakers, event))
            if (const auto now = pointersDown.find(event.pointer); now != pointersDown.end()) now->second.taker = taker;
        return;
    case PointerEvent::Up:
    case PointerEvent::Cancel:
        // An end without a press is dropped, as when the button comes up after releaseAll has
        // already cancelled it.
        if (!isDown) return;
        // Taken out of the table before the call, so a taker that asks touches no longer finds
        // this pointer.
        if (const auto* taker = pointersDown.extract(press).mapped().taker) (*taker)(event);
        return;
    case PointerEvent::Move:
        if (!isDown) {
            offer(pointerTakers, event);
            return;
        }
        // Kept even when nobody took the press, since touches and releaseAll read it.
        press->second.at = event.at;
        if (const auto* taker = press->second.taker) (*taker)(event);
        return;
    case PointerEvent::Wheel: offer(pointerTakers, event); return;
    }
}

// A repeat for a key that is not in the table counts as a new press, which happens when a key
// stays down through releaseAll. A repeat of a known one goes to its taker alone; a second down
// without the repeat flag is dropped.
void handOut(const KeyEvent& event) {
    const auto press = keysDown.find(event.key);
    if (!event.down) {
        if (press == keysDown.end()) return;
        if (const auto* taker = keysDown.extract(press).mapped()) (*taker)(event);
    } else if (press == keysDown.end()) {
        keysDown[event.key] = nullptr;
        if (const auto* taker = offer(keyTakers, event))
            if (const auto now = keysDown.find(event.key); now != keysDown.end()) now->second = taker;
    } else if (event.repeat && press->second) {
        (*press->second)(event);
    }
}

void handOut(const TextEvent& event) {
    // Asked here and not in send: text that was queued before typing ended is dropped.
    if (typingOn && textTaker) textTaker(event);
}

/// Names a press, so that its end can be told apart from others. Empty for what neither begins nor ends one.
struct Press {
    std::string name;
    bool begins = false;
};
Press pressOf(const PointerEvent& event) {
    if (event.kind == PointerEvent::Move || event.kind == PointerEvent::Wheel) return {};
    return {text("pointer ", event.pointer), event.kind == PointerEvent::Down};
}
// A repeat also counts as a beginning, so a release that follows it within the same frame waits as
// well.
Press pressOf(const KeyEvent& event) { return {event.key, event.down}; }
Press pressOf(const TextEvent&) { return {}; }
}   // namespace

void Input::pointers(int order, std::function<bool(const PointerEvent&)> taker) {
    pointerTakers.emplace(order, std::move(taker));
}
void Input::keys(int order, std::function<bool(const KeyEvent&)> taker) { keyTakers.emplace(order, std::move(taker)); }
void Input::texts(std::function<void(const TextEvent&)> taker) { textTaker = std::move(taker); }

void Input::keyboardChanged(std::function<void()> taker) { keyboardTaker = std::move(taker); }

// Presses point into the takers, so both must go together.
void Input::clear() {
    waiting.clear();
    pointersDown.clear();
    keysDown.clear();
    pointerTakers.clear();
    keyTakers.clear();
    textTaker = nullptr;
    keyboardTaker = nullptr;
    typingOn = false;
}

std::vector<Vec2> Input::touches() {
    std::vector<Vec2> places;
    for (const auto& [pointer, press] : pointersDown) places.push_back(press.at);
    return places;
}

bool Input::isTyping() { return typingOn; }
bool Input::held(std::string_view key) { return !typingOn && keysDown.contains(key); }

static double lastEvent_s = 0;
double Input::quiet_s() { return Clock::real - lastEvent_s; }

// Only the newest entry is merged: Move, Move, Down, Move of one pointer becomes Move, Down, Move,
// so the order around a press stays.
void Input::send(const PointerEvent& event) {
    lastEvent_s = Clock::real;
    // Of many moves between two frames only the last place counts.
    if (auto* last = waiting.empty() ? nullptr : std::get_if<PointerEvent>(&waiting.back());
        last && last->kind == PointerEvent::Move && event.kind == PointerEvent::Move && last->pointer == event.pointer)
        last->at = event.at;
    else waiting.push_back(event);
}
void Input::send(const KeyEvent& event) {
    lastEvent_s = Clock::real;
    waiting.push_back(event);
}
void Input::send(const TextEvent& event) { waiting.push_back(event); }

// With A down, A up, B down in the queue, the first call hands out A down and stops at A up, for A
// is fresh. The next call empties fresh and hands out A up and B down.
void Input::deliver() {
    fresh.clear();
    // A click can be shorter than a frame. Its end waits for the next one, so that rules which look at what is held
    // once a frame never miss it; all that came later waits behind it.
    while (!waiting.empty()) {
        const Press press = std::visit([](const auto& event) { return pressOf(event); }, waiting.front());
        if (!press.begins && fresh.contains(press.name)) return;
        if (press.begins) fresh.insert(press.name);
        // Taken off the queue before the takers run, so that one that throws does not get the same
        // event again at the next call.
        const Event event = std::move(waiting.front());
        waiting.pop_front();
        // A fault costs this event only and the loop goes on. If a taker throws at a press, the
        // press stays in the table without an owner.
        try {
            std::visit([](const auto& e) { handOut(e); }, event);
        } catch (const std::exception& problem) {
            logFault("the answer to an input", problem.what());
        }
    }
}

// Only queues the ends; the tables change when deliver reaches them. Everything is collected
// first, because send appends to the queue that is being read.
void Input::releaseAll() {
    std::map<int, Vec2> pointers;
    std::set<std::string> keys;
    for (const auto& [pointer, press] : pointersDown) pointers[pointer] = press.at;
    for (const auto& [key, taker] : keysDown) keys.insert(key);
    // A waiting press may already have its release behind it; the second end then finds nothing
    // down and handOut drops it.
    for (const Event& event : waiting) {   // also what the game has not seen yet
        if (const auto* e = std::get_if<PointerEvent>(&event); e && e->kind == PointerEvent::Down)
            pointers[e->pointer] = e->at;
        if (const auto* e = std::get_if<KeyEvent>(&event); e && e->down) keys.insert(e->key);
    }
    for (const auto& [pointer, at] : pointers) send(PointerEvent{PointerEvent::Cancel, pointer, at, {}});
    for (const auto& key : keys) send(KeyEvent{key});
}

// ---- the window's events --------------------------------------------------------------------------------------------

static std::vector<SDL_FingerID> fingers;   // pointer 1 is the first of them; lifted ones leave a gap of 0

// Ids are stored plus one, so that an id of 0 is not taken for a gap. Fingers 7 and 9 give {8, 10}
// and the pointers 1 and 2; when 7 lifts, {0, 10} remains and the next new finger becomes pointer
// 1.
static int pointerOf(SDL_FingerID finger) {
    size_t place = 0;
    while (place < fingers.size() && fingers[place] != finger + 1) ++place;
    if (place == fingers.size())
        for (place = 0; place < fingers.size() && fingers[place];) ++place;
    if (place == fingers.size()) fingers.push_back(0);
    fingers[place] = finger + 1;
    return int(place) + 1;
}

static void takeFinger(const SDL_TouchFingerEvent& finger) {
    const Vec2 size = Renderer::size();
    const int pointer = pointerOf(finger.fingerId);
    const auto kind = finger.type == SDL_FINGERDOWN ? PointerEvent::Down
                      : finger.type == SDL_FINGERUP ? PointerEvent::Up
                                                    : PointerEvent::Move;
    // SDL gives a finger's place as a share of the window: x 0.5 at a width of 1280 is 640.
    Input::send(PointerEvent{kind, pointer, {finger.x * size.x, finger.y * size.y}, {}});
    if (kind == PointerEvent::Up) fingers[size_t(pointer - 1)] = 0;
}

// SDL also makes mouse events out of touches. Its moves and clicks of that kind are skipped, or a
// finger would count twice, as itself and as the mouse.
static void takeMouse(const SDL_Event& event) {
    if (event.type == SDL_MOUSEMOTION) {
        if (event.motion.which != SDL_TOUCH_MOUSEID)
            Input::send(PointerEvent{PointerEvent::Move, 0, {float(event.motion.x), float(event.motion.y)}, {}});
    } else if (event.type == SDL_MOUSEWHEEL) {
        Input::send(PointerEvent{PointerEvent::Wheel,
                                 0,
                                 {float(event.wheel.mouseX), float(event.wheel.mouseY)},
                                 {event.wheel.preciseX, event.wheel.preciseY}});
    } else if (event.button.button == SDL_BUTTON_LEFT && event.button.which != SDL_TOUCH_MOUSEID) {
        const auto kind = event.type == SDL_MOUSEBUTTONDOWN ? PointerEvent::Down : PointerEvent::Up;
        Input::send(PointerEvent{kind, 0, {float(event.button.x), float(event.button.y)}, {}});
    }
}

static void changeFullScreen() {
    SDL_Window* window = Renderer::window();
    const bool full = SDL_GetWindowFlags(window) & SDL_WINDOW_FULLSCREEN;
    SDL_SetWindowFullscreen(window, full ? 0 : SDL_WINDOW_FULLSCREEN_DESKTOP);
}

static bool isLatinLetter(SDL_Keycode key) { return key >= SDLK_a && key <= SDLK_z; }

static void takeKey(const SDL_KeyboardEvent& key) {
    const auto [place, sym, with, unused] = key.keysym;
    if (key.type == SDL_KEYDOWN) GamePad::keyboardUsed();
    if (place == SDL_SCANCODE_F11 && key.type == SDL_KEYDOWN && !key.repeat) return changeFullScreen();
    // The place gives the name, the layout the letter: on a French keyboard the key in the place
    // of the American W has the key "W" and the letter "Z".
    Input::send(KeyEvent{SDL_GetScancodeName(place), key.type == SDL_KEYDOWN, key.repeat != 0, (with & KMOD_SHIFT) != 0,
                         (with & KMOD_CTRL) != 0, isLatinLetter(sym) ? SDL_GetKeyName(sym) : ""});
}

/// Signs that the game's fonts have and that stand alone. Hindi keyboards have vowel signs in places of the match.
static bool canBeShown(UChar32 sign) {
    static constexpr UScriptCode kScripts[] = {USCRIPT_COMMON, USCRIPT_LATIN, USCRIPT_GREEK,      USCRIPT_CYRILLIC,
                                               USCRIPT_ARABIC, USCRIPT_THAI,  USCRIPT_DEVANAGARI, USCRIPT_BENGALI};
    UErrorCode problem = U_ZERO_ERROR;
    const UScriptCode script = uscript_getScript(sign, &problem);
    // Vowel signs belong to the listed Indian scripts, so the script alone would let them through;
    // their category, a mark, keeps them out.
    return u_isgraph(sign) && !(U_GET_GC_MASK(sign) & U_GC_M_MASK) &&
           std::ranges::find(kScripts, script) != std::end(kScripts);
}

std::string Input::printedOn(std::string_view key) {
    std::string shown(key);
    if (key.size() != 1 || key[0] < 'A' || key[0] > 'Z') return shown;
    const SDL_Keycode there = SDL_GetKeyFromScancode(SDL_GetScancodeFromName(shown.c_str()));
    if (there & SDLK_SCANCODE_MASK || !canBeShown(there)) return shown;
    // Emptied because toUTF8String appends.
    shown.clear();
    return icu::UnicodeString(u_toupper(there)).toUTF8String(shown);
}

static void takeWindow(const SDL_WindowEvent& window) {
    if (window.event == SDL_WINDOWEVENT_SIZE_CHANGED) Renderer::resized();
    if (window.event != SDL_WINDOWEVENT_FOCUS_LOST) return;
    // The pad forgets its held buttons first, else repeatHeld would press their keys again after
    // the release. The keys it pressed are ended by Input::releaseAll, which finds them in the
    // table or the queue.
    GamePad::releaseAll();
    Input::releaseAll();
    Input::left();
}

void Input::poll() {
    static const bool padsAreWatched = SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER) == 0;
    if (padsAreWatched) GamePad::repeatHeld();
    if (!typingOn && SDL_IsTextInputActive()) SDL_StopTextInput();   // SDL begins with it switched on
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        if (GamePad::take(event)) continue;
        switch (event.type) {
        case SDL_QUIT:            windowClosed = !mayClose || mayClose(); break;
        case SDL_WINDOWEVENT:     takeWindow(event.window); break;
        case SDL_MOUSEMOTION:
        case SDL_MOUSEWHEEL:
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:   takeMouse(event); break;
        case SDL_FINGERDOWN:
        case SDL_FINGERMOTION:
        case SDL_FINGERUP:        takeFinger(event.tfinger); break;
        case SDL_KEYDOWN:
        case SDL_KEYUP:           takeKey(event.key); break;
        case SDL_KEYMAPCHANGED:   labelsChanged(); break;
        case SDL_TEXTINPUT:       send(TextEvent{event.text.text}); break;
        case SDL_TEXTEDITING:     send(TextEvent{event.edit.text, true, event.edit.start}); break;
        case SDL_TEXTEDITING_EXT:
            send(TextEvent{event.editExt.text, true, event.editExt.start});
            // This kind's text lies on the heap and is the receiver's to free; the event sent
            // holds its own string.
            SDL_free(event.editExt.text);
            break;
        default: break;
        }
    }
}

bool Input::closed() { return windowClosed; }
void Input::beforeClose(std::function<bool()> asked) { mayClose = std::move(asked); }
void Input::whenLeft(std::function<void()> taker) { leftTaker = std::move(taker); }
void Input::left() {
    if (leftTaker) leftTaker();
}
void Input::labelsChanged() {
    if (keyboardTaker) keyboardTaker();
}

// The flag changes even without a window, so isTyping and held follow it. Repeated calls with on
// move the rectangle along with the caret, but SDL's text input starts and stops only at a change.
void Input::typing(bool on, Vec2 caret, float lineHeight) {
    const bool before = std::exchange(typingOn, on);
    if (!Renderer::isOpen()) return;
    if (on) {
        const SDL_Rect place{int(caret.x), int(caret.y), 1, int(lineHeight)};   // input methods open their list there
        SDL_SetTextInputRect(&place);
        if (!before) SDL_StartTextInput();
    } else if (before) {
        SDL_StopTextInput();
    }
}
