#include "tests/random/RandomHands.hpp"

#include <algorithm>
#include <cstdio>

#include "engine/base/texts.hpp"
#include "engine/input/input.hpp"
#include "engine/ui/probe.hpp"
#include "engine/ui/ui.hpp"
#include "engine/ui/widgets.hpp"

namespace {
constexpr int kRandomFinger = 3;
constexpr float kPromiseKept = 0.6f;   // of what lies one press further
constexpr const char* kAnyKeys[] = {
    "Space",  "Space",  "Space", "S",         "S",          "D", "D",  "A",    "W",    "E",    "Q",
    "Escape", "Return", "Tab",   "Backspace", "Left Shift", "P", "F1", "F12",  "1",    "2",    "3",
    "C",      "F",      "N",     "T",         "X",          "Z", "Up", "Down", "Left", "Right"};
constexpr const char* kEditingKeys[] = {
    "Return", "Return", "Backspace", "Delete", "Home", "End", "Left", "Right", "Tab"};

/// Scripts, what the saved game and the records divide their values with, and what means something to a format.
constexpr std::string_view kAnyWords[] = {
    "budi",
    "Sari Rahma",
    "Bandung",
    "gol!",
    "7",
    "0",
    "-1",
    "2147483648",
    "1e99",
    "NaN",
    "null",
    "3.5",
    " ",
    "   ",
    "مرحبا بالعالم",
    "שלום",
    "नमस्ते क्षत्रिय",
    "สวัสดีครับ",
    "足球比赛",
    "축구",
    "Привет",
    "İıßǅ",
    "Việt",
    "⚽🏆",
    "👨‍👩‍👧‍👦",
    "🇮🇩",
    "é́́́́",
    "\u202eabc",
    "\u200b",
    "\ufeff",
    "\u2028",
    "\U0010ffff",
    "﷽",
    "x_RGGR_x",
    "x_CGGC_x",
    "xMLschMLx",
    "xKCDKCKx",
    "xRNiNRx",
    "xYx",
    "x",
    "==>",
    ";",
    ":",
    " : ",
    ",",
    "|",
    "-",
    "_",
    "#",
    "=",
    "&",
    "\n",
    "\t",
    "\r",
    "a.b",
    "$[x]",
    "a/b",
    "../../a",
    "\\",
    "'",
    "\"",
    "'); DROP TABLE a;--",
    "%s%n",
    "{0}",
    "{",
    "}",
    "<b>",
    "</b>",
    "<",
    "&amp;",
    "@UI_PLAY",
    "http://a.example/",
    "a@b.example"};

template <class List>
const auto& AnyOf(const List& list, Chance& dice) {
    return list[dice.whole(0, int(std::size(list)) - 1)];
}

bool ClosesWindow(const Pressable& button) {
    constexpr std::string_view kEndings[] = {"/close", "/back", "/done", "/resume", "/leave", "/no"};
    return std::ranges::any_of(kEndings, [&](auto ending) { return button.name.ends_with(ending); });
}

bool LeavesGame(const Pressable& button) {
    return button.name.ends_with("leaving/yes") || button.name.ends_with("stopping/yes") ||
           button.name.ends_with("question/yes");
}
}   // namespace

std::vector<Pressable> Pressable::All() {
    std::vector<Pressable> all;
    for (const Widget* widget : Probe::tappableWidgets()) {
        const std::string name = NameOfWidget(*widget);
        all.push_back({name, FamilyOf(name), widget->placeOnScreen().centre(),
                       dynamic_cast<const InputField*>(widget) != nullptr});
    }
    return all;
}

std::string Pressable::Names() {
    std::set<std::string> families;
    for (const Pressable& button : All()) families.insert(button.family);
    std::string names;
    for (const std::string& family : families) names += text(" ", family);
    return names;
}

void RandomHands::PressAnything() {
    ++experience_.counts["random presses"];
    if (Input::isTyping() && dice_.odds(0.7f)) return Type();
    const int kind = dice_.whole(0, 19);
    if (kind < 13) TouchAnyButton();
    else if (kind < 17) Key(AnyOf(kAnyKeys, dice_), dice_.real(0, 1) * dice_.real(0, 4));
    else if (kind < 18) TurnWheel();
    else if (kind < 19) Sweep();
    else Stick({dice_.real(-1, 1), dice_.real(-1, 1)});
}

// ---- buttons

/// Once, twice, or to stay there or be dragged until the next touch.
void RandomHands::TouchAnyButton() {
    Lift();
    auto buttons = Pressable::All();
    NoteWhatCame(buttons);
    if (staysInGame && dice_.odds(0.95f)) std::erase_if(buttons, LeavesGame);
    if (buttons.empty()) return;
    const Pressable& button = MostTempting(buttons);
    last_ = button.name;
    const int how = dice_.whole(0, 11);
    if (how > 1) {
        Touch(button);
        if (how == 2) Touch(button);
        return;
    }
    Tell(text(how == 0 ? "holds " : "drags ", button.name));
    PutDown(button.at);
    if (how == 1) MoveTo(button.at + Vec2{dice_.real(-200, 200), dice_.real(-200, 200)});
}

/// A long list tempts no more than one button does.
const Pressable& RandomHands::MostTempting(const std::vector<Pressable>& buttons) {
    std::map<std::string_view, int> rows;
    for (const Pressable& button : buttons) ++rows[button.family];
    const Pressable* chosen = nullptr;
    float sum = 0;
    for (const Pressable& button : buttons) {
        const float weight = Temptation(button) / float(rows[button.family]);
        sum += weight;
        if (!chosen || dice_.odds(weight / sum)) chosen = &button;
    }
    return *chosen;
}

float RandomHands::Temptation(const Pressable& button) const {
    const auto novelty = [this](const std::string& name) {
        const auto count = experience_.pressed.find(name);
        const float times = count == experience_.pressed.end() ? 1 : float(count->second + 1);
        return 1 / (times * times);
    };
    const auto promise = experience_.promise.find(button.name);
    const float temptation = std::max({novelty(button.family), novelty(button.name) / 8,
                                       promise == experience_.promise.end() ? 0 : promise->second, 1e-4f});
    return ClosesWindow(button) ? temptation / 10 : temptation;   // first he looks round
}

void RandomHands::NoteWhatCame(const std::vector<Pressable>& buttons) {
    float best = 0;
    std::set<std::string> names;
    for (const Pressable& button : buttons) {
        if (!beside_.contains(button.name)) best = std::max(best, Temptation(button));
        names.insert(button.name);
    }
    if (!last_.empty()) experience_.promise[std::exchange(last_, {})] = best * kPromiseKept;
    beside_ = std::move(names);
}

void RandomHands::Touch(const Pressable& button) {
    Tell(text("taps ", button.name));
    Count(button);
    PutDown(button.at);
    Lift();
}

void RandomHands::Count(const Pressable& button) {
    ++experience_.pressed[button.name];
    if (button.family != button.name) ++experience_.pressed[button.family];
}

// ---- keys and texts

void RandomHands::Key(const std::string& key, float seconds) {
    Tell(text("key ", key, " for ", seconds, " s"));
    Press(key, seconds);
}

void RandomHands::Type() {
    if (dice_.odds(0.3f)) return Key(AnyOf(kEditingKeys, dice_), 0);
    std::string words;
    for (int parts = dice_.odds(0.05f) ? 200 : dice_.whole(0, 4); parts > 0; --parts) words += AnyOf(kAnyWords, dice_);
    ++experience_.counts["texts typed"];
    if (dice_.odds(0.5f)) return Replace(words);
    const bool composing = dice_.odds(0.1f);
    Tell(text(composing ? "composes " : "types ", words));
    Input::send(TextEvent{words, composing, dice_.whole(0, utf8::characters(words))});
}

void RandomHands::Replace(std::string_view words) {
    Tell(text("types anew ", words));
    Input::send(TextEvent{"", true});
    Input::send(KeyEvent{.key = "A", .down = true, .control = true});
    Input::send(KeyEvent{"A"});
    Input::send(TextEvent{std::string(words)});
}

// ---- the bare screen

void RandomHands::Sweep() {
    const Vec2 from = AnyPlace(), to = AnyPlace();
    Tell(text("sweeps from ", exposed::json(from), " to ", exposed::json(to)));
    PutDown(from);
    MoveTo(to);
}

void RandomHands::TurnWheel() {
    const auto buttons = Pressable::All();
    Tell("turns the wheel");
    const float notches = dice_.real(-12, 6);
    Input::send(
        PointerEvent{PointerEvent::Wheel, 0, buttons.empty() ? AnyPlace() : dice_.pick(buttons).at, {0, notches}});
}

Vec2 RandomHands::AnyPlace() { return {dice_.real(0, Ui::size().x), dice_.real(0, Ui::size().y)}; }

void RandomHands::PutDown(Vec2 at) {
    Lift();
    Input::send(PointerEvent{PointerEvent::Down, kRandomFinger, *(finger_ = at), {}});
}

void RandomHands::MoveTo(Vec2 at) { Input::send(PointerEvent{PointerEvent::Move, kRandomFinger, *(finger_ = at), {}}); }

void RandomHands::Lift() {
    if (const auto at = std::exchange(finger_, {})) Input::send(PointerEvent{PointerEvent::Up, kRandomFinger, *at, {}});
}

void RandomHands::Rest() {
    Lift();
    LetGo();
    last_.clear();
}

void RandomHands::Tell(std::string_view what) const {
    if (tells) std::puts(text(std::round(Clock::real * 100) / 100, " s  ", what).c_str());
}
