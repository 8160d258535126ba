#include <SDL.h>

#include <algorithm>
#include <cmath>

#include "engine/base/texts.hpp"
#include "engine/device/clipboard.hpp"
#include "engine/scene/exposed.hpp"
#include "engine/ui/stage.hpp"
#include "engine/ui/ui.hpp"
#include "engine/ui/widgets.hpp"

constexpr double kBlink_s = 0.53;

// ---- text -----------------------------------------------------------------------------------------------------------

InputField::InputField() { node_->clips = node_->verbatim = true; }

bool InputField::ownAttribute(std::string_view name, std::string_view value) {
    if (name == "hint") hint_ = value;
    else if (name == "limit") return exposed::parse(value, limit_);
    else return false;
    return true;
}
std::string InputField::valueText() const { return text(); }

void InputField::textChanged() {
    composition_.clear();
    caret_ = mark_ = text().size();
}

void InputField::select(size_t from, size_t to) {
    mark_ = std::min(from, text().size());
    caret_ = std::min(to, text().size());
}
std::string InputField::selected() const {
    const auto [from, to] = std::minmax(caret_, mark_);
    return text().substr(from, to - from);
}

void InputField::put(std::string_view added) {
    const auto [from, to] = std::minmax(caret_, mark_);
    std::string now = text();
    now.erase(from, to - from);
    if (limit_ > 0) added = utf8::firstCharacters(added, std::max(0, limit_ - utf8::characters(now)));
    now.insert(from, added);
    const size_t caret = from + added.size();
    const bool same = now == text();
    text(now);
    caret_ = mark_ = caret;
    blinksFrom_ = Clock::real;
    tellInput();
    if (!same) happen(Happens::Changed);
}

void InputField::erase(int step) {
    if (caret_ == mark_) mark_ = block()->step(caret_, step);
    if (caret_ != mark_) put("");
}

void InputField::moveCaret(size_t to, bool selecting) {
    caret_ = utf8::firstBytes(text(), to).size();   // what is shown is longer while an input method composes
    if (!selecting) mark_ = caret_;
    blinksFrom_ = Clock::real;
    tellInput();
}

size_t InputField::endOfSelection(int way) const {
    const auto letters = block();
    return (letters->caret(caret_).x < letters->caret(mark_).x) == (way < 0) ? caret_ : mark_;
}

// ---- keys and input methods -----------------------------------------------------------------------------------------

void InputField::typedText(const std::string& typed, bool composing, int caret) {
    composition_ = composing ? typed : "";
    compositionCaret_ = caret;
    std::string line = typed;
    std::erase(line, '\r');   // other systems' lines end with it, too
    const bool breaks = node_->design->place.wrap;
    const auto isControl = [breaks](char c) { return c == '\n' ? !breaks : (c >= 0 && c < ' ') || c == 0x7f; };
    std::ranges::replace_if(line, isControl, ' ');
    if (!composing) put(line);
    else if (caret_ != mark_) put("");
}

bool InputField::typed(const KeyEvent& event) {
    const std::string& key = event.key;
    const auto& whole = text();
    if (key == "Escape" || key == "Tab") return false;
    if (!composition_.empty()) return true;   // the input method has the keys
    if (key == "Up" || key == "Down") return false;
    if (event.control) {
        const std::string& letter = event.letter.empty() ? key : event.letter;
        if (letter == "A") select(0, whole.size());
        if ((letter == "C" || letter == "X") && caret_ != mark_) toClipboard(selected());
        if (letter == "X" && caret_ != mark_) put("");
        if (letter == "V") typedText(fromClipboard(), false, 0);
        return true;
    }
    const bool selects = caret_ != mark_ && !event.shift;   // an arrow leaves the selection at its end
    const auto beside = [&](int way) { return selects ? endOfSelection(way) : block()->beside(caret_, way); };
    if (key == "Left") moveCaret(beside(-1), event.shift);
    else if (key == "Right") moveCaret(beside(1), event.shift);
    else if (key == "Home") moveCaret(0, event.shift);
    else if (key == "End") moveCaret(whole.size(), event.shift);
    else if (key == "Backspace") erase(-1);
    else if (key == "Delete") erase(1);
    else if (key == "Return" || key == "Keypad Enter") happen(Happens::Submit);
    return true;
}

void InputField::focused(bool yes) {
    composition_.clear();
    blinksFrom_ = Clock::real;
    if (yes) tellInput();
    else Input::typing(false);
}

// ---- place ----------------------------------------------------------------------------------------------------------

std::string InputField::withComposition() const {
    std::string all = text();
    return all.insert(std::min(caret_, all.size()), composition_);
}

TextBlockPtr InputField::block() const { return node_->freeLetters(withComposition(), node_->inner().w); }

float InputField::contentHeight(float) const { return node_->lineHigh(); }

void InputField::tellInput() {
    if (ui::stage.focus.get() != this) return;
    const Rect place = node_->onScreen(), inner = node_->inner(), caret = block()->caret(caret_);
    const float s = ui::stage.scale;
    Input::typing(true, {(place.x + inner.x) * s + caret.x - slid_, (place.y + inner.y) * s + caret.y}, caret.h);
}

size_t InputField::placeAt(Vec2 place) const {
    const Rect inner = node_->inner();
    const auto letters = block();
    const float s = ui::stage.scale, top = (inner.h * s - letters->size().y) / 2;
    return letters->placeAt({(place.x - inner.x) * s + slid_, (place.y - inner.y) * s - top});
}

void InputField::pressedAt(Vec2 place) { moveCaret(placeAt(place), Input::held("Left Shift")); }
void InputField::draggedTo(Vec2 place) { moveCaret(placeAt(place), true); }

// ---- drawing --------------------------------------------------------------------------------------------------------

void InputField::drawContent(ui::Canvas& canvas, Rect place, const ui::Look&, Colour ink) {
    static const Colour chosen = colour("gold/45"), bar = colour("ember");
    const float s = canvas.scale;
    const Rect own = node_->inner(), room{place.x + own.x * s, place.y + own.y * s, own.w * s, own.h * s};
    const bool writing = ui::stage.focus.get() == this;
    const auto letters = block();
    const float top = std::round(room.y + (room.h - letters->size().y) / 2);
    const size_t caretPlace = caret_ + utf8::firstCharacters(composition_, compositionCaret_).size();
    const Rect caret = letters->caret(caretPlace);

    // A text longer than the field moves so that the caret stays in sight.
    if (!writing) slid_ = 0;
    else if (caret.x - slid_ > room.w - 2 * s) slid_ = caret.x - room.w + 2 * s;
    else if (caret.x - slid_ < 0) slid_ = caret.x;
    const float left = room.x - slid_;

    canvas.painter.pushClip({room.x - 2 * s, room.y, room.w + 4 * s, room.h});
    if (writing && caret_ != mark_)
        for (const Rect& part : letters->selection(std::min(caret_, mark_), std::max(caret_, mark_)))
            canvas.painter.box({left + part.x, top + part.y, part.w, part.h}, {.fill = chosen, .radius = 3 * s});
    if (!text().empty() || !composition_.empty()) {
        canvas.painter.text({left, top}, *letters, ink);
        if (!composition_.empty())
            for (const Rect& part : letters->selection(caret_, caret_ + composition_.size()))
                canvas.painter.box({left + part.x, top + part.bottom() - 3 * s, part.w, 1.5f * s}, {.fill = ink});
    } else if (!hint_.empty()) {
        const auto words = hint_.starts_with('@') ? Ui::translated(std::string_view(hint_).substr(1)) : hint_;
        canvas.painter.text({room.x, top}, *node_->freeLetters(words, own.w), ink.faded(0.5f));
    }
    if (writing && std::fmod(canvas.now - blinksFrom_, 2 * kBlink_s) < kBlink_s)
        canvas.painter.box({left + caret.x - s, top + caret.y + 2 * s, 2 * s, caret.h - 4 * s}, {.fill = bar});
    canvas.painter.popClip();
}
