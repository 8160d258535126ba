#include "engine/flat/flat_particles.hpp"

#include <algorithm>

#include "engine/core.hpp"

// clang-format off
static auto flatParticlesExposed = Exposed<FlatParticles>("FlatParticles")
    .FIELD(layer).FIELD(burst).FIELD(rate).FIELD(trail).FIELD(emits)
    .FIELD(loops).FIELD(plays).FIELD(endsObject).FIELD(life).FIELD(speed)
    .FIELD(drag).FIELD(radius).FIELD(heading).FIELD(cone).FIELD(spin)
    .FIELD(art).FIELD(size).FIELD(light).FIELD(aligned)
    .text("ink2", colourField(&FlatParticles::ink2)).text("ink", colourField(&FlatParticles::ink));
// clang-format on

void FlatParticles::onEnable() {
    FlatDrawable::onEnable();
    particles_.clear();
    played_ = false;
    if (plays) letGoBurst();
}

void FlatParticles::play() {
    for (const auto& part : findAll<FlatParticles>(object())) part->letGoBurst();
}

void FlatParticles::stop() {
    for (const auto& part : findAll<FlatParticles>(object())) {
        part->particles_.clear();
        part->played_ = false;
        part->ends_s_ = 0;
    }
}

void FlatParticles::letGoBurst() {
    played_ = true;
    ends_s_ = Clock::now + double(life.y);
    for (int i = 0; i < burst; ++i) letGo(xy(object().position()), Clock::now);
}

void FlatParticles::letGo(Vec2 at, double when_s) {
    if (world.headless || art.empty()) return;
    const float way_deg = rollOf(object().turn()) + 90 + heading + looks.real(-cone / 2, cone / 2);
    const Vec2 way{std::cos(way_deg * kDegree), std::sin(way_deg * kDegree)};
    const float turn_deg = aligned ? way_deg : spin != 0 ? looks.real(0, 360) : 0;
    particles_.push_back({at + way * looks.real(0, radius), way * looks.real(speed.x, speed.y), when_s,
                          looks.real(life.x, life.y), burst == 1 ? 1 : looks.real(0.7f, 1.15f), turn_deg,
                          looks.real(-spin, spin), size_t(looks.whole(0, int(art.size()) - 1))});
}

void FlatParticles::onPose() {
    if (played_ && !playing()) {
        if (endsObject) return destroy(object());
        if (loops) letGoBurst();
    }
    std::erase_if(
        particles_, [](const Particle& one) { return one.born_s + double(one.life_s + Clock::delta) < Clock::now; });
    if (!emits || (rate <= 0 && trail <= 0)) return;

    const Vec2 from = xy(object().shown(0).position), to = xy(object().shown(1).position);   // equal after a jump
    owed_ += rate * Clock::delta + trail * distance(from, to);
    const int count = int(owed_);
    owed_ -= float(count);
    for (int i = 1; i <= count; ++i) {
        const float share = float(i) / float(count);
        letGo(mix(from, to, share), Clock::now - double((1 - share) * Clock::delta));
    }
}

void FlatParticles::draw(FlatCanvas& canvas) {
    constexpr float kFadesFrom = 0.45f;   // share of its life
    if (particles_.empty()) return;
    for (size_t i = pictures_.size(); i < art.size(); ++i) pictures_.push_back(canvas.painter.art(art[i]));
    // One print of each drawing serves all sizes.
    const float print_px = std::clamp(std::round(std::max(size.x, size.y) * canvas.unit_px), 8.0f, 256.0f);
    for (const Particle& one : particles_) {
        const float age_s = float(canvas.now_s - one.born_s), share = age_s / one.life_s;
        if (share < 0 || share >= 1) continue;
        const float flown_s = drag > 0 ? (1 - std::exp(-drag * age_s)) / drag : age_s;
        const Vec2 at = canvas.pixelOf(one.from + one.velocity * flown_s);
        const float size_px = mix(size.x, size.y, share * (2 - share)) * one.scale * canvas.unit_px;
        const Colour colour = mix(ink, ink2, share).faded(1 - smooth(kFadesFrom, 1, share));
        canvas.painter.pushScale(at, size_px / print_px, {}, 1, one.turn_deg + one.spin_deg * age_s);
        canvas.painter.picture(
            Rect{at.x, at.y, 0, 0}.grown(print_px / 2), *pictures_[one.art], light ? asLight(colour) : colour);
        canvas.painter.popScale();
    }
}
