/*
 * Starts, wakes and ends the coroutines that components run across frames. Run::begin enters a
 * routine in the slot table, the start order and its object's linked list, then runs it to its
 * first wait; World::wakeRoutines later asks the waits that are due and resumes those that are
 * over. A Run holds only a slot and an id, so it may outlive its routine. Ending empties the slot,
 * which is handed out again only after wakeRoutines has dropped it from the order.
 */
#include "engine/scene/routine.hpp"

#include "engine/scene/private.hpp"

Routine::~Routine() {
    if (state_) state_->handle().destroy();
}

void RoutineState::unhandled_exception() {
    try {
        throw;
    } catch (const std::exception& problem) {
        logFault(text("a routine of ", object->path()), problem.what());
    }
}

Run Run::begin(Routine routine) {
    RoutineState* state = std::exchange(routine.state_, nullptr);
    // Owns the coroutine while a check can still throw, so a refused routine is destroyed; after
    // the checks the slot table takes over.
    Routine unstarted(state);
    check(state && state->owner, "an empty routine cannot be started");
    Object& object = state->owner->object();
    check(object.active(), "a routine was started on ", object.path(), ", which is switched off");
    unstarted.state_ = nullptr;

    auto& p = *world.p;
    uint32_t slot;
    if (p.unusedSlots.empty()) {
        slot = uint32_t(p.slots.size());
        p.slots.emplace_back();
    } else {
        slot = p.unusedSlots.back();
        p.unusedSlots.pop_back();
    }
    state->object = &object;
    state->slot = slot;
    state->id = ++p.lastRoutine;
    state->after = object.routines_;
    if (object.routines_) object.routines_->before = state;
    object.routines_ = state;
    p.slots[slot] = {state, state->id};
    p.order.push_back(slot);

    Run run;
    run.slot_ = slot;
    run.id_ = state->id;
    p.resume(*state);
    return run;
}

// Ids only count up, so a reused slot does not match: a Run with id 12 is over once its slot says
// 0 or 15.
bool Run::running() const { return id_ && world.p->slots[slot_].id == id_; }

void Run::end() {
    if (running()) world.p->end(*world.p->slots[slot_].routine);
    id_ = 0;
}

void Run::restart(Routine routine) {
    end();
    *this = begin(std::move(routine));
}

/// Counts at once. The body of a routine that ends itself runs on to its next wait; then its locals are cleaned up.
void World::Private::end(RoutineState& routine) {
    if (routine.ended) return;
    routine.ended = true;
    slots[routine.slot] = {};
    if (routine.before) routine.before->after = routine.after;
    else routine.object->routines_ = routine.after;
    if (routine.after) routine.after->before = routine.before;
    // A coroutine must not be destroyed while its code is running; in that case resume does it
    // once control is back.
    if (!routine.inside) routine.handle().destroy();
}

void World::Private::resume(RoutineState& routine) {
    routine.inside = true;
    routine.wait = nullptr;
    routine.handle().resume();
    routine.inside = false;
    if (routine.ended) routine.handle().destroy();
    else if (routine.handle().done()) end(routine);
}

void World::wakeRoutines(Wait::For what) {
    auto& order = p->order;
    const size_t count = order.size();   // those that are started meanwhile wait until the next frame
    size_t kept = 0;
    for (size_t i = 0; i < count; ++i) {
        const uint32_t slot = order[i];
        RoutineState* routine = p->slots[slot].routine;
        if (!routine) {
            p->unusedSlots.push_back(slot);
            continue;
        }
        order[kept++] = slot;
        // Frame and step waits are not asked in the frame they began in; picture waits are, as the
        // picture comes after.
        if (!routine->wait || (routine->since == Clock::frame && what != Wait::For::Picture) ||
            routine->wait->what() != what)
            continue;
        bool over = false;
        try {
            over = routine->wait->over();
        } catch (const std::exception& problem) {
            logFault(text("a wait of ", routine->object->path()), problem.what());
            p->end(*routine);
            continue;
        }
        if (over) p->resume(*routine);
    }
    // Closes only the gap that dropped slots left; entries from count on are routines started
    // during the loop.
    order.erase(order.begin() + kept, order.begin() + count);
}
