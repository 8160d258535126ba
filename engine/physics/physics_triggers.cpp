/*
 * Finds out who is inside which trigger and delivers the events of a step. noticeBall() runs after
 * each sub-step of flight, noticeBodies() once after them all; both go through notice(), which
 * compares the overlap with the zone's list of who is inside and queues the difference through
 * tell(). deliver() then sorts the queue and calls the components: zone events go to the trigger's
 * object, contacts to both objects. Callbacks may switch things off, so an event is tested again
 * just before its delivery.
 */
#include <algorithm>
#include <cmath>

#include "engine/physics/physics_world.hpp"

using namespace physics;

namespace {
struct Outer {   // what the quick test needs to know of a body
    Vec3 middle;
    float reach;
    int body;
    uint32_t tag;
};

/// Most pairs have nothing to do with each other or are far apart: this settles them.
bool mayConcern(const Zone& zone, const Outer& outer) {
    const Vec3 apart = outer.middle - zone.place.position;
    const float far = zone.reach + outer.reach;
    // Whoever is already inside passes however far away, or a body that jumped out of reach would
    // never get its exit.
    return ((zone.mask & outer.tag) && std::fabs(apart.z) < far && dot(apart, apart) < far * far) ||
           std::ranges::count(zone.inside, outer.body, &Inside::body);
}
}   // namespace

// Neither the trigger's own object counts nor one that the trigger's object hangs below.
bool Physics::World::notices(const Zone& zone, const Body& body) const {
    return (zone.mask & body.tag) && zone.object != body.object && !zone.object->isBelow(*body.object);
}

void Physics::World::notice(int zoneNumber, int bodyNumber, Vec3 low, Vec3 high, float radius) {
    Zone& zone = zones[zoneNumber];
    const Body& body = bodies[bodyNumber];
    const bool within = notices(zone, body) && overlaps(zone.volume, zone.place, low, high, radius);
    auto known = std::ranges::find(zone.inside, bodyNumber, &Inside::body);
    // The entry belongs to the body's earlier time of being on. It ends with an exit, and if the
    // body is still within, the next lines let it enter anew.
    if (known != zone.inside.end() && known->generation != body.generation) {   // off and on again meanwhile
        tell(Kind::Exit, zoneNumber, bodyNumber, Kind::Exit);
        zone.inside.erase(known);
        known = zone.inside.end();
    }
    if (within && known == zone.inside.end()) {
        zone.inside.push_back({bodyNumber, body.generation, true});
        tell(Kind::Enter, zoneNumber, bodyNumber, Kind::Enter);
    } else if (!within && known != zone.inside.end()) {
        // Somebody who came in this same step leaves with the turn of the enters, so that the
        // sorting does not put the exit before its own enter. A fast ball can do both within the
        // sub-steps of one step.
        tell(Kind::Exit, zoneNumber, bodyNumber, known->isNew ? Kind::Enter : Kind::Exit);
        zone.inside.erase(known);
    }
}

void Physics::World::tell(Kind kind, int zone, int body, Kind turn) {
    events.push_back({kind, int(turn), zone, body, zones[zone].generation, bodies[body].generation, {}, {}});
}

void Physics::World::noticeBall() {
    const Vec3 centre = fromBullet(ballSolid->getWorldTransform().getOrigin());
    const Outer outer{centre, ball->radius_, ball->number_, bodies[ball->number_].tag};
    for (size_t z = 0; z < zones.size(); ++z)
        if (zones[z].on && mayConcern(zones[z], outer)) notice(int(z), ball->number_, centre, centre, ball->radius_);
}

void Physics::World::noticeBodies() {
    static std::vector<Outer> outers;   // of the bodies that are on, side by side in memory
    outers.clear();
    uint32_t tags = 0;
    for (size_t b = 0; b < bodies.size(); ++b) {
        const Body& body = bodies[b];
        if (!body.on || !body.collider) continue;
        // The ball around the whole body: a capsule 1.8 high with radius 0.3 has low and high 1.2
        // apart, so it reaches 0.3 + 0.6 = 0.9 from its middle.
        outers.push_back({(body.low + body.high) / 2, body.radius + (body.high.y - body.low.y) / 2, int(b), body.tag});
        tags |= body.tag;
    }
    for (size_t z = 0; z < zones.size(); ++z) {
        Zone& zone = zones[z];
        // No body that is on has a tag this zone wants. It is still visited while somebody is
        // inside, for the exits and stays below.
        const bool onlyForBall = !(zone.mask & tags);   // as most are
        if (!zone.on || (onlyForBall && zone.inside.empty())) continue;
        for (const Outer& outer : outers)
            if (mayConcern(zone, outer))
                notice(int(z), outer.body, bodies[outer.body].low, bodies[outer.body].high, bodies[outer.body].radius);
        // Bodies that are off are not among the outers, so notice() never sees them leave; their
        // exits are told here.
        std::erase_if(zone.inside, [&](const Inside& entry) {
            if (bodies[entry.body].on) return false;
            tell(Kind::Exit, int(z), entry.body, Kind::Exit);
            return true;
        });
        // The ball's entry is among these too. Clearing isNew closes the step: from now on an exit
        // takes its ordinary turn.
        for (Inside& entry : zone.inside) {
            entry.isNew = false;
            if (zone.trigger->stay) tell(Kind::Stay, int(z), entry.body, Kind::Stay);
        }
    }
}

// ---- events: after the step, never from inside the library ----------------------------------------------------------

void Physics::World::deliver() {
    // The queue is emptied before the first callback, so nothing that a callback queues can
    // disturb the list being walked.
    const auto due = std::exchange(events, {});
    std::vector<const Event*> sorted;
    for (const Event& event : due) sorted.push_back(&event);
    // Stable, because events of equal order must stay in the sequence in which they were told.
    std::ranges::stable_sort(sorted, {}, [](const Event* event) { return event->order(); });
    for (const Event* event : sorted) {
        if (event->kind == Kind::Contact) deliverContact(*event);
        else deliverZone(*event);
    }
}

void Physics::World::toAll(Object& object, const char* callback, const std::function<void(Component&)>& call) {
    // A copy, because a callback may add components to the object or remove them during the walk.
    const std::vector<Component*> components(object.components().begin(), object.components().end());
    for (Component* component : components) {
        // Asked just before each call: an earlier callback may have switched this one off.
        if (!component->active()) continue;
        try {
            call(*component);
        } catch (const std::exception& problem) {
            logFault(text(object.path(), ", ", callback), problem.what());
        }
    }
}

void Physics::World::deliverZone(const Event& event) {
    const Zone& zone = zones[event.first];
    const Body& body = bodies[event.second];
    if (!zone.on || zone.generation != event.generation || !body.object || !zone.object) return;
    // An exit is delivered even when the body is off, since switching it off is one way of
    // leaving.
    if (event.kind != Kind::Exit && (!body.on || body.generation != event.other)) return;
    Object &here = *zone.object, &there = *body.object;
    const char* name = event.kind == Kind::Exit ? "onExit" : event.kind == Kind::Enter ? "onEnter" : "onStay";
    if (watcher && event.kind != Kind::Stay) watcher(name, here, there);
    toAll(here, name, [&](Component& c) {
        if (event.kind == Kind::Exit) c.onExit(there);
        else if (event.kind == Kind::Enter) c.onEnter(there);
        else c.onStay(there);
    });
}

void Physics::World::deliverContact(const Event& event) {
    if (!ball) return;
    const Body &body = bodies[event.second], &flying = bodies[ball->number_];
    if (!body.on || body.generation != event.generation || !flying.on || flying.generation != event.other) return;
    // References that can be tested again: the first round of callbacks may remove either object
    // before the second.
    const Ref<Object> here = body.object, there = flying.object;
    if (watcher) watcher("onContactBegin", *here, *there);
    toAll(*here, "onContactBegin", [&](Component& c) { c.onContactBegin(*there, event.point, event.velocity); });
    if (here && there)
        toAll(*there, "onContactBegin", [&](Component& c) { c.onContactBegin(*here, event.point, -event.velocity); });
}
