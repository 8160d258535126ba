/*
 * Draws short bursts of small pictures that fly out from a point or in towards it. play() notes
 * the point and launch() rolls all chances of a burst at once; drawAbove() then derives place,
 * size and fading of a sprite from its age alone. A kind must be set before play(). A loop has no
 * timer: drawing itself launches the next burst.
 */
#include <algorithm>
#include <cmath>

#include "engine/base/chance.hpp"
#include "engine/ui/stage.hpp"
#include "engine/ui/theme.hpp"
#include "engine/ui/widgets.hpp"

using ui::stage;

constexpr float kGrow = 0.15f, kFade = 0.35f;   // shares of a sprite's life

// A press goes through to what lies beneath.
Spark::Spark() { node_->letsThrough = true; }

void Spark::kind(std::string_view name) {
    kind_ = Theme::spark(name);
    check(kind_, "the theme has no spark \"", name, "\"");
    loops_ = kind_->loops;
}

bool Spark::ownAttribute(std::string_view name, std::string_view value) {
    // An unknown kind is not taken, so the check in kind() is not reached and Node::read goes on
    // with the attribute.
    if (name != "kind" || !Theme::spark(value)) return false;
    kind(value);
    return true;
}

void Spark::play() { play(*this); }
void Spark::play(const Widget& at) { play(at.placeOnScreen().centre()); }
void Spark::play(Vec2 at) {
    check(kind_, object().path(), " has no kind of spark");
    // Kept in units, not pixels; drawAbove() multiplies by the scale again.
    at_ = at / stage.scale;
    stopped_ = false;
    launch(Clock::real);
}

void Spark::stop() {
    stopped_ = true;   // until it is played again
    // Only sprites still waiting for their start go; those in flight finish their life.
    std::erase_if(sprites_, [](const Sprite& s) { return s.start > Clock::real; });
}

bool Spark::playing() const { return active() && ((loops_ && !stopped_) || Clock::real < ends_); }

void Spark::launch(double start) {
    std::erase_if(sprites_, [&](const Sprite& s) { return s.start + s.life_s < start; });
    for (int i = 0; i < kind_->count; ++i) {
        const float angle = looks.real(0, 360) * kDegree;
        const Vec2 way{std::cos(angle), std::sin(angle)};
        const float speed = kind_->speed * looks.real(0.55f, 1.15f), life = kind_->life_s * looks.real(0.7f, 1.0f);
        // Flying inwards, a sprite starts exactly as far out as it travels in its life, and so
        // ends at the centre.
        const Vec2 from = way * (kind_->inwards ? speed * life : kind_->spread * looks.real(0, 1));
        sprites_.push_back({from, way * (kind_->inwards ? -speed : speed), kind_->size * looks.real(0.6f, 1.2f), life,
                            start + double(kind_->over_s) * i / std::max(1, kind_->count), looks.whole(0, 1000)});
    }
    // Never too early: the last sprite starts before over_s has passed and lives no longer than
    // life_s.
    ends_ = start + double(kind_->over_s + kind_->life_s);
}

void Spark::drawAbove(ui::Canvas& canvas, Rect) {
    if (!kind_ || kind_->art.empty()) return;
    const double next = ends_ - double(kind_->life_s);
    // A new burst begins when the last one has sent out all its sprites. It starts from that
    // moment, not from now, so the stream has no gap.
    if (loops_ && !stopped_ && canvas.now > next && !sprites_.empty()) launch(next);
    for (const Sprite& s : sprites_) {
        const float t = float(canvas.now - s.start), share = t / s.life_s;
        if (t < 0 || share >= 1) continue;
        // The speed falls evenly to nothing, so a sprite covers half of speed * life. Inwards it
        // must stay constant, or the centre would not be reached.
        const float slowed =
            kind_->inwards ? t : s.life_s * (1 - (1 - share) * (1 - share)) / 2;   // air holds them back
        const Vec2 at = at_ + s.from + s.speed * slowed + Vec2{0, kind_->gravity * t * t / 2};
        const float size = s.size * std::min(1.0f, share / kGrow) * canvas.scale;
        const float alpha = std::min(1.0f, (1 - share) / kFade);
        // The same number picks the picture and the ink in each frame, so a sprite keeps its
        // looks.
        const auto picture = canvas.painter.art(kind_->art[size_t(s.look) % kind_->art.size()]);
        const Colour ink = kind_->inks.empty() ? Colour{} : kind_->inks[size_t(s.look) % kind_->inks.size()];
        if (picture)
            canvas.painter.picture({at.x * canvas.scale - size / 2, at.y * canvas.scale - size / 2, size, size},
                                   *picture, ink.faded(alpha));
    }
}
