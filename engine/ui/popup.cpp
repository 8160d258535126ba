/*
 * Opens and closes popups with a motion, and dims what lies behind them. open() and close() set
 * just a start time and a direction; progress() derives from these how far the popup is there, and
 * the motion and the dimming are computed from that. A closing popup stays active until
 * endMotions() finds its time over and switches it off. Escape goes through cancel().
 */
#include <algorithm>

#include "engine/scene/exposed.hpp"
#include "engine/ui/stage.hpp"
#include "engine/ui/widgets.hpp"

using ui::stage;

constexpr float kPop_s = 0.22f, kSlideIn_s = 0.26f, kAway_s = 0.18f;
constexpr float kPopFrom = 0.92f, kSlide = 24;

/// Of a popup that was switched off at once. Often the next one follows, and between them the scene would flash up.
static struct {
    Colour colour{0, 0, 0, 0};
    double since_s = 0;
} shadeLeft;

void Popup::onEnable() {
    Widget::onEnable();
    start_ = Clock::real;
    closing_ = false;
    node_->opened = ++stage.popups;
    if (node_->popup) stage.setFocus(nullptr);   // keys begin anew within it
}

void Popup::onDisable() {
    // Read before closing_ is cleared below, as progress() depends on it. A popup that has faded
    // out fully is at 0 and leaves no shade.
    if (const float there = progress(Clock::real); dim_.a > 0 && there > 0)
        shadeLeft = {dim_.faded(there), Clock::real};
    if (std::exchange(closing_, false)) object().setActive(false);   // else it comes back with what it lies in
    Widget::onDisable();
}

void Popup::open() {
    if (closing_) start_ = Clock::real;   // it turns round
    closing_ = false;
    object().setActive(true);
}

void Popup::close() {
    if (!active() || closing_) return;
    // Without a motion there is nothing to wait for, so it does not pass through closing_.
    if (way_ == Way::None) return object().setActive(false);
    start_ = Clock::real;
    closing_ = true;
}

bool Popup::isLeavingWith(const Widget& widget) {
    // A part counts as leaving when a popup around it is, however deep it lies.
    for (const Widget* part = &widget; part; part = part->node().above.get())
        if (const auto* popup = dynamic_cast<const Popup*>(part); popup && popup->closing_) return true;
    return false;
}

static float length_s(bool popup, bool closing) { return closing ? kAway_s : popup ? kPop_s : kSlideIn_s; }

float Popup::progress(double now) const {
    if (way_ == Way::None) return 1;
    const float share = std::clamp(float(now - start_) / length_s(way_ == Way::Pop, closing_), 0.0f, 1.0f);
    // Fast at first, then slowing. Halfway through, share 0.5 gives 1 - 0.125 = 0.875 when opening
    // and 0.125 when closing.
    const float eased = 1 - (1 - share) * (1 - share) * (1 - share);
    return closing_ ? 1 - eased : eased;
}

bool Popup::inTransition() const {
    return active() && way_ != Way::None && Clock::real < start_ + length_s(way_ == Way::Pop, closing_);
}

void Popup::endMotions() {
    // Goes through a copy of the list, since switching a popup off may change it.
    for (Component* c : std::vector(typeOf<Popup>().living)) {
        auto& panel = static_cast<Popup&>(*c);
        if (!panel.gone() && panel.closing_ && !panel.inTransition()) panel.object().setActive(false);
    }
}

ui::Motion Popup::motion(double now) const {
    const float there = progress(now);
    // At 0.875 a pop has scale 0.99; a slide is still 24 * 0.125 = 3 units away.
    if (way_ == Way::Pop) return {{}, mix(kPopFrom, 1.0f, there), there};
    return {{0, kSlide * (1 - there)}, 1, there};
}

void Popup::drawBehind(ui::Canvas& canvas) {
    if (dim_.a <= 0) return;
    const Colour now = dim_.faded(progress(canvas.now));
    canvas.painter.box({0, 0, stage.window.x, stage.window.y}, {.fill = now});
}

void Popup::drawShadeLeft(ui::Canvas& canvas) {
    constexpr float kLifts_s = 0.2f;
    const float gone = float(canvas.now - shadeLeft.since_s) / kLifts_s;
    if (gone >= 1) return;
    // Lifts slowly at first: after 0.1 s gone is 0.5 and 75 % of the shade is left.
    const Colour now = shadeLeft.colour.faded(1 - gone * gone);
    canvas.painter.box({0, 0, stage.window.x, stage.window.y}, {.fill = now});
}

bool Popup::ownAttribute(std::string_view name, std::string_view value) {
    if (name == "motion") {
        way_ = value == "pop" ? Way::Pop : value == "none" ? Way::None : Way::Slide;
        // An unknown word is reported as not understood, though the motion has then become Slide.
        return value == "pop" || value == "none" || value == "slide";
    }
    if (name == "covers") return exposed::parse(value, node_->popup);
    if (name == "escape") return exposed::parse(value, escapes_);
    if (name != "dim") return false;
    const auto named = Theme::colour(value);
    if (named) dim_ = *named;
    return named.has_value();
}

/// A player who presses Escape means the button that closes it, with all that the game does then.
void Popup::cancel() {
    if (closing_) return;
    // The game's own handler goes first, then the close button, and plain closing comes last.
    if (node_->heard(Happens::Cancel)) return happen(Happens::Cancel);
    if (Button* button = closeButton()) return stage.tap(*button);
    if (escapes_) close();
}

Button* Popup::closeButton() const {
    for (const auto& button : findAll<Button>(object()))   // a hidden part within may have one of its own
        if (button->object().name() == "close" && button->active() && button->interactable()) return button.get();
    return nullptr;
}

// Names the same three ways as cancel(); a change to one belongs in the other.
bool Popup::answersEscape() const { return escapes_ || node_->heard(Happens::Cancel) || closeButton(); }
