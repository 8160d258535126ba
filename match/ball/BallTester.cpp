/*
 * Fires the ball from fixed places at the press of a key and draws, frame by frame, the outlines
 * that Physics reports and the flight ahead. The shots all go through Shoot, which wipes the last
 * curve, so Curve sets its own bend only afterwards. onUpdate keeps that push up, refreshes both
 * texts and redraws the lines. Contact events come in apart from this, through the watcher that
 * onEnable installs, and wait in a short queue for the next update.
 */
#include "match/ball/BallTester.hpp"

#include "engine/input/input.hpp"
#include "engine/physics/physics.hpp"
#include "engine/render/wires.hpp"
#include "engine/ui/theme.hpp"
#include "engine/ui/widgets.hpp"

constexpr size_t kEventsShown = 12;
constexpr float kFlightDrawn = 40;   // steps of the predictor

static auto testerExposed =
    Exposed<BallTester>("BallTester")
        .FIELD(ball)
        .FIELD(wires)
        .FIELD(man)
        .FIELD(events)
        .FIELD(speed)
        .HANDLER(Kick)
        .HANDLER(Throw)
        .HANDLER(Curve)
        .HANDLER(Pass)
        .HANDLER(ToggleMan)
        .HANDLER(Reset);

void BallTester::onEnable() {
    Physics::watch([self = Ref<BallTester>(this)](const char* event, const Object& one, const Object& other) {
        if (!self) return;
        self->latest.push_back(text(event, "  ", one.name(), " – ", other.name()));
        // Trimmed after each addition: the thirteenth event pushes out the first.
        if (self->latest.size() > kEventsShown) self->latest.pop_front();
    });
}
void BallTester::onDisable() { Physics::watch({}); }
void BallTester::onStart() {
    static constexpr struct {
        const char* key;
        void (BallTester::*act)();
    } keys[] = {{"K", &BallTester::Kick}, {"T", &BallTester::Throw},     {"C", &BallTester::Curve},
                {"P", &BallTester::Pass}, {"M", &BallTester::ToggleMan}, {"R", &BallTester::Reset}};
    // The table is static, so this handler can still read it after onStart has returned. It
    // answers true only when a listed key goes down; releases and repeats get false, so holding K
    // kicks once.
    Input::keys(100, [self = Ref<BallTester>(this)](const KeyEvent& event) {
        if (!self || !event.down || event.repeat) return false;
        for (const auto& [key, act] : keys)
            if (event.key == key) return ((*self).*act)(), true;
        return false;
    });
}

void BallTester::onUpdate() {
    // A zero bend means that no curve is flying. The push is given anew each frame and ends below
    // 8 m/s, or it would go on dragging a slow ball sideways.
    if (bend != Vec3{}) {
        ball->pushFrame(bend);
        if (length(ball->velocity()) < 8) bend = {};
    }
    std::string all;
    for (const auto& line : latest) all += line + "\n";
    events->text(all);
    // Cut to one decimal, not rounded: 13.48 gives 134, then 13.4.
    speed->text(text(int(length(ball->velocity()) * 10) / 10.0, " m/s"));
    DrawBodies();
}

void BallTester::Shoot(Vec3 from, Vec3 velocity) {
    // Bend and spin of the last shot go first, so that a key gives the same start each time.
    bend = {};
    ball->place(from);
    ball->spin({});
    ball->velocity(velocity);
}
void BallTester::Kick() { Shoot({0, 0.255f, 30}, {-1, 6, 34}); }
void BallTester::Throw() { Shoot({-12, 2.1f, 44}, {13, 3, 0}); }
void BallTester::Curve() {
    Shoot({8, 0.255f, 30}, {2, 6, 28});
    // Must follow Shoot, which clears it. The ball leaves towards +x at 2 m/s and is pushed
    // towards -x, so it swings out and then back.
    bend = {-65, 0, 0};
}
void BallTester::Pass() { Shoot({0, 0.255f, 28}, {0, 2.4f, 13.2f}); }
void BallTester::ToggleMan() { man->get<Collider>()->solid(!man->get<Collider>()->enabled()); }
void BallTester::Reset() { Shoot({0, 0.255f, 34}, {}); }

// ---- outlines -------------------------------------------------------------------------------------------------------

static void DrawVolume(Wires& wires, const Volume& volume, const Pose& place, Colour colour) {
    const Vec3 x = place.turn * Vec3{1, 0, 0}, y = place.turn * Vec3{0, 1, 0}, z = place.turn * Vec3{0, 0, 1};
    // Half the height, straight up in the world: shapes built on it stay upright however the place
    // is turned.
    const Vec3 middle = place.position, top{0, volume.height / 2, 0};
    switch (volume.kind) {
    case Volume::Kind::Sphere:
        for (const auto& [a, b] : {std::pair(x, y), std::pair(y, z), std::pair(z, x)})
            wires.circle(middle, a * volume.radius, b * volume.radius, colour);
        break;
    case Volume::Kind::Capsule:
    case Volume::Kind::Cylinder:
        // Rings at the foot, middle and top, joined by four uprights. A capsule is drawn like a
        // cylinder, without its round ends.
        for (const float end : {-1.0f, 0.0f, 1.0f})
            wires.circle(middle + top * end, {volume.radius, 0, 0}, {0, 0, volume.radius}, colour);
        for (const Vec3 side : {Vec3{1, 0, 0}, Vec3{-1, 0, 0}, Vec3{0, 0, 1}, Vec3{0, 0, -1}})
            wires.line(middle - top + side * volume.radius, middle + top + side * volume.radius, colour);
        break;
    case Volume::Kind::Box: {
        const Vec3 h = volume.size / 2;
        // Bits 0, 1 and 2 of the number choose the side in x, y and z: corner 5 is +x, -y, +z.
        const auto corner = [&](int i) {
            return middle + x * (i & 1 ? h.x : -h.x) + y * (i & 2 ? h.y : -h.y) + z * (i & 4 ? h.z : -h.z);
        };
        // Lines run only from a clear bit to the same bit set, so each of the 12 edges is drawn
        // once. Corner 0 starts three, corner 5 only the one to 7.
        for (int i = 0; i < 8; ++i)
            for (const int bit : {1, 2, 4})
                if (!(i & bit)) wires.line(corner(i), corner(i | bit), colour);
        break;
    }
    case Volume::Kind::Wedge: {
        // The angle is split evenly about the shape's z axis: with 90 degrees the straight edges
        // lie 45 to either side.
        const float half = volume.angle_deg / 2;
        for (const float end : {-1.0f, 1.0f}) {
            const Vec3 at = middle + top * end;
            wires.circle(at, x * volume.radius, z * volume.radius, colour, -half, half);
            for (const float side : {-half, half})
                wires.line(
                    at, at + (x * std::sin(side * kDegree) + z * std::cos(side * kDegree)) * volume.radius, colour);
        }
        break;
    }
    }
}

void BallTester::DrawBodies() {
    wires->clear();
    // Busy is tested first, so a trigger that is busy shows ember and not gold.
    for (const auto& outline : Physics::outlines())
        DrawVolume(*wires, outline.volume, outline.place,
                   outline.busy      ? colour("ember")
                   : outline.trigger ? colour("gold/70")
                                     : colour("white/80"));
    // Predicted afresh from the present place and speed. The bend is not passed on, so during a
    // curved shot the line leaves out the push still to come. It stops before the first point at
    // or below y 0.
    const auto flight = plotFlight(ball->drag(), ball->object().position(), ball->velocity(), int(kFlightDrawn));
    for (size_t i = 1; i < flight.size() && flight[i].y > 0; ++i)
        wires->line(flight[i - 1], flight[i], colour("green"));
}
