#include "tests/remembered/Fingers.hpp"

#include "engine/render/lens.hpp"
#include "tests/matches/Sight.hpp"

constexpr int kPitchFinger = 4;
constexpr float kBetweenTouches_s = 1.5f;

void Fingers::onUpdate() {
    if (!touch_.empty()) {
        Input::send(touch_.front());
        return touch_.pop_front();
    }
    const Sight sight = Sight::Now();
    if (!sight.playing || Clock::real < next_s_) return;
    next_s_ = Clock::real + kBetweenTouches_s;
    const Vec3 mate = sight.mates[size_t(dice_.whole(0, kOutfieldPlayers - 1))];
    const Vec3 aside{dice_.real(-3, 3), 0, dice_.real(-3, 3)};
    if (sight.has == Sight::Ball::Ours) Touch(mate + aside, mate + aside);
    else if (flatDistance(mate, sight.ball) < 15) Touch(mate, sight.ball + aside);
}

void Fingers::Touch(Vec3 from, Vec3 to) {
    const Lens& lens = *Lens::filming();
    if (!lens.sees(from) || !lens.sees(to)) return;
    const auto add = [&](PointerEvent::Kind kind, Vec3 place) {
        const Vec3 pixel = lens.toScreen(place);
        touch_.push_back({kind, kPitchFinger, {pixel.x, pixel.y}, {}});
    };
    add(PointerEvent::Down, from);
    if (from != to) add(PointerEvent::Move, mix(from, to, 0.5f)), add(PointerEvent::Move, to);
    add(PointerEvent::Up, to);
}
