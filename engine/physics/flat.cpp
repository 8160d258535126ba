/*
 * Moves flat bodies with Box2D and tells their objects' components of touches. Each enabled
 * FlatBody owns one Box2D body with one fixture, and the body's user data points back at the
 * component. A step first carries over what code has changed on the objects, then lets Box2D run,
 * writes the places back and last delivers the touches queued meanwhile, so handlers see the new
 * places. Between steps, show draws free bodies between their last two places.
 */
#include "engine/physics/flat.hpp"

#include <box2d/box2d.h>

#include <algorithm>

#include "engine/scene/exposed.hpp"
#include "engine/scene/world.hpp"

// That limit is 2 / 0.25 = 8 board units in a Box2D step of 0.02 / 4 = 0.005 s, thus 1600 units a
// second.
constexpr float kScale = 0.25f;   // of a board unit in the library's metres: it stops bodies at 2 m a step
constexpr float kBoardStep_s = 0.02f;
constexpr int kBoardSubSteps = 4;

static b2Vec2 toBoard(Vec2 v) { return {v.x * kScale, v.y * kScale}; }
static Vec2 fromBoard(b2Vec2 v) { return {v.x / kScale, v.y / kScale}; }

static FlatBody* componentOf(b2Fixture* fixture) {
    return reinterpret_cast<FlatBody*>(fixture->GetBody()->GetUserData().pointer);
}

struct FlatWorld : b2ContactListener {
    struct Touch {
        enum Kind { Exit, Enter, Stay, Contact } kind;
        // Held as Refs and tested in tell, since a component may be gone by the time its touch is
        // delivered.
        Ref<FlatBody> a, b;
        Vec3 point, velocity;   // of b relative to a, before the bounce
    };
    b2World box{{0, 0}};
    std::vector<Touch> touches;

    FlatWorld() {
        box.SetContactListener(this);
        world.at(::World::Part::Physics, [this] { step(); });
        world.at(::World::Part::Pose, [this] { show(); });
    }

    // Box2D's world is locked while it steps, so the callbacks only queue. deliver calls the
    // components afterwards, when bodies can be created and destroyed again.
    void BeginContact(b2Contact* contact) override {
        FlatBody *a = componentOf(contact->GetFixtureA()), *b = componentOf(contact->GetFixtureB());
        b2WorldManifold where;
        contact->GetWorldManifold(&where);
        const Vec2 point = fromBoard(where.points[0]);
        const Vec2 speed = fromBoard(static_cast<b2Body*>(b->body_.at)->GetLinearVelocity() -
                                     static_cast<b2Body*>(a->body_.at)->GetLinearVelocity());
        touches.push_back({a->sensor || b->sensor ? Touch::Enter : Touch::Contact,
                           a,
                           b,
                           {point.x, point.y, 0},
                           {speed.x, speed.y, 0}});
    }
    void EndContact(b2Contact* contact) override {
        FlatBody *a = componentOf(contact->GetFixtureA()), *b = componentOf(contact->GetFixtureB());
        // Only pairs with a sensor get an exit; two solid bodies do not.
        if (a->sensor || b->sensor) touches.push_back({Touch::Exit, a, b, {}, {}});
    }
    void PreSolve(b2Contact* contact, const b2Manifold*) override {
        FlatBody *a = componentOf(contact->GetFixtureA()), *b = componentOf(contact->GetFixtureB());
        // Replaces the usual bounce between two free bodies: values of 0.2 and 0.9 give 0.9.
        if (a->motion == FlatBody::Motion::Free && b->motion == FlatBody::Motion::Free)
            contact->SetRestitution(std::max(a->bounceAmongFree, b->bounceAmongFree));
    }

    void step() {
        if (!box.GetBodyCount()) return;
        for (b2Body* body = box.GetBodyList(); body; body = body->GetNext()) takeBack(*body);
        for (int i = 0; i < kBoardSubSteps; ++i) box.Step(kBoardStep_s / kBoardSubSteps, 8, 3);
        for (b2Body* body = box.GetBodyList(); body; body = body->GetNext()) giveBack(*body);
        for (b2Contact* contact = box.GetContactList(); contact; contact = contact->GetNext()) {
            FlatBody *a = componentOf(contact->GetFixtureA()), *b = componentOf(contact->GetFixtureB());
            // Box2D also lists pairs whose bounding boxes merely overlap, hence IsTouching. Stay
            // comes once a step, not once a sub-step.
            if (contact->IsTouching() && (a->stay || b->stay)) touches.push_back({Touch::Stay, a, b, {}, {}});
        }
        deliver();
    }
    /// A frame has one step or two: pictures show bodies between their last two places, else they would stutter.
    void show() {
        if (world.headless) return;
        for (b2Body* body = box.GetBodyList(); body; body = body->GetNext()) {
            const auto& shown = *reinterpret_cast<FlatBody*>(body->GetUserData().pointer);
            // A body that code has moved since the step is left alone, or the picture would
            // override that move.
            if (shown.motion == FlatBody::Motion::Free && shown.object().position() == shown.written_)
                shown.object().showAt(mix(shown.before_, shown.written_, world.stepShare()));
        }
    }
    static void takeBack(b2Body& body) {   // code has moved the object since the last step: the body follows
        auto* component = reinterpret_cast<FlatBody*>(body.GetUserData().pointer);
        const Vec3 place = component->object().position();
        const float turn = turnOf(component->object());
        if (place != component->written_ || turn != component->turnWritten_)
            body.SetTransform(toBoard({place.x, place.y}), turn);
        if (component->object().pose().scale != component->scale_) component->shape();
        component->before_ = place;
        // With a drag of 5 the factor is 1 / (1 + 0.02 * 5) = 0.91 a step; it stays above 0
        // however great the drag.
        if (component->drag > 0)
            body.SetLinearVelocity((1 / (1 + kBoardStep_s * component->drag)) * body.GetLinearVelocity());
    }
    static void giveBack(b2Body& body) {
        auto* component = reinterpret_cast<FlatBody*>(body.GetUserData().pointer);
        if (component->motion != FlatBody::Motion::Fixed) {
            const Vec2 place = fromBoard(body.GetPosition());
            component->object().position({place.x, place.y, component->object().position().z});
            component->object().turn(turnAbout({0, 0, 1}, body.GetAngle() / kDegree));
        }
        // Read back from the object, not taken from the body: takeBack compares exactly, and the
        // rounding on the way through the turn would look like a move by other code.
        component->written_ = component->object().position();
        component->turnWritten_ = turnOf(component->object());
    }
    static float turnOf(const Object& object) {
        const Vec3 right = object.right();
        return std::atan2(right.y, right.x);
    }

    void deliver() {
        // The queue is emptied first: what a handler sets off, such as the exit when it disables a
        // body, waits for the next step and does not disturb this loop.
        for (const Touch& touch : std::exchange(touches, {})) {   // as they happened: a fast puck enters and leaves
            tell(touch.a, touch.b, touch, touch.velocity);
            // Each side hears the other's velocity relative to its own: with a at 1 and b at 3, a
            // hears 2 and b hears -2.
            tell(touch.b, touch.a, touch, -touch.velocity);
        }
    }
    static void tell(const Ref<FlatBody>& here, const Ref<FlatBody>& there, const Touch& touch, Vec3 velocity) {
        // An exit is told even when a body is switched off, because the switching off may be what
        // caused it.
        if (!here || !there || (touch.kind != Touch::Exit && !(here->active() && there->active()))) return;
        const std::vector<Component*> components(
            here->object().components().begin(), here->object().components().end());
        Object& other = there->object();
        for (Component* c : components) {
            if (!c->active()) continue;
            try {
                switch (touch.kind) {
                case Touch::Exit:    c->onExit(other); break;
                case Touch::Enter:   c->onEnter(other); break;
                case Touch::Stay:    c->onStay(other); break;
                case Touch::Contact: c->onContactBegin(other, touch.point, velocity); break;
                }
            } catch (const std::exception& problem) {
                logFault(text(c->object().path(), ", a touch on the board"), problem.what());
            }
        }
    }
};

static FlatWorld& board() {
    static FlatWorld* board = new FlatWorld;   // outlives every component
    return *board;
}

void FlatBody::onEnable() {
    b2BodyDef place;
    place.type = motion == Motion::Free ? b2_dynamicBody : motion == Motion::Led ? b2_kinematicBody : b2_staticBody;
    place.position = toBoard({object().position().x, object().position().y});
    place.angle = FlatWorld::turnOf(object());
    place.allowSleep = false;
    // Without this, Box2D does not check two dynamic bodies along their way, and fast ones could
    // pass through each other.
    place.bullet = motion == Motion::Free;
    place.userData.pointer = reinterpret_cast<uintptr_t>(this);
    body_.at = board().box.CreateBody(&place);
    shape();
    written_ = before_ = object().position();
    turnWritten_ = FlatWorld::turnOf(object());
}
// Needs an existing body and keeps it at one fixture. Destroying the old one ends its contacts, so
// a sensor whose scale changes gets an exit and, if it still touches, an enter again.
void FlatBody::shape() {
    auto* body = static_cast<b2Body*>(body_.at);
    if (body->GetFixtureList()) body->DestroyFixture(body->GetFixtureList());
    scale_ = object().pose().scale;
    b2CircleShape disc;
    b2PolygonShape box;
    disc.m_radius = radius * scale_.x * kScale;
    // SetAsBox wants half sides: a side of 4 at scale 1 gives 4 * 0.25 / 2 = 0.5.
    box.SetAsBox(size.x * scale_.x * kScale / 2, size.y * scale_.y * kScale / 2);
    b2FixtureDef surface;
    surface.shape = radius > 0 ? static_cast<b2Shape*>(&disc) : &box;
    surface.density = density;
    surface.friction = 0;
    surface.restitution = bounce;
    surface.restitutionThreshold = 0;   // else slow pucks stick to the walls
    surface.isSensor = sensor;
    surface.filter.categoryBits = uint16(kind);
    // An ignores of 2 leaves the mask 0xFFFD. Box2D lets two bodies meet only if each one's mask
    // admits the other's kind, so it is enough that one of them ignores the other.
    surface.filter.maskBits = uint16(~ignores);
    body->CreateFixture(&surface);
}
void FlatBody::onDisable() {
    board().box.DestroyBody(
        static_cast<b2Body*>(body_.at));   // ends its contacts: the exits are queued for the next step
    body_.at = nullptr;
}
Vec2 FlatBody::velocity() const {
    return body_.at ? fromBoard(static_cast<b2Body*>(body_.at)->GetLinearVelocity()) : Vec2{};
}
void FlatBody::velocity(Vec2 v) {
    if (body_.at) static_cast<b2Body*>(body_.at)->SetLinearVelocity(toBoard(v));
}
void FlatBody::stop() {
    // The body is not turned here: the next takeBack notices the changed turn and lets it follow.
    object().turn({});
    if (!body_.at) return;
    static_cast<b2Body*>(body_.at)->SetLinearVelocity({0, 0});
    static_cast<b2Body*>(body_.at)->SetAngularVelocity(0);
}

static auto flatExposed =
    Exposed<FlatBody>("FlatBody")
        .text("motion",
              [](FlatBody& body, std::string_view value) {
                  const bool known = value == "fixed" || value == "led" || value == "free";
                  // An unknown word makes the body Fixed and is reported by the false returned
                  // below.
                  body.motion = value == "free"  ? FlatBody::Motion::Free
                                : value == "led" ? FlatBody::Motion::Led
                                                 : FlatBody::Motion::Fixed;
                  return known;
              })
        .FIELD(radius)
        .FIELD(size)
        .FIELD(bounce)
        .FIELD(bounceAmongFree)
        .FIELD(density)
        .FIELD(drag)
        .FIELD(sensor)
        .FIELD(kind)
        .FIELD(ignores)
        .FIELD(stay);
