/*
 * Ties subscriptions, slowed time and routines to the life of a component. Subscriptions lie in
 * the component itself, while time holds and routines are kept by the world or the object, so
 * those are found again by id or owner. Switching off ends the subscriptions before onDisable()
 * runs.
 */
#include "engine/scene/component.hpp"

#include <algorithm>

#include "engine/scene/private.hpp"

Subscription::Subscription(std::function<void()> end) : end_(std::make_shared<std::function<void()>>(std::move(end))) {}

Subscription& Subscription::operator=(Subscription&& other) noexcept {
    if (this != &other) {
        end();
        end_ = std::move(other.end_);
    }
    return *this;
}

void Subscription::end() {
    if (!end_) return;
    const auto last = std::move(end_);
    // The function is emptied before it is called, and end_ before that: a second end() from
    // within the call finds nothing to do.
    if (*last) std::exchange(*last, nullptr)();
}

TimeHold& TimeHold::operator=(TimeHold&& other) noexcept {
    if (this != &other) {
        release();
        id_ = std::exchange(other.id_, 0);
    }
    return *this;
}

void TimeHold::release() {
    if (id_) std::erase_if(world.p->holds, [this](const auto& hold) { return hold.id == id_; });
    id_ = 0;
}

bool TimeHold::held() const {
    // An id alone proves nothing, as the hold may have been removed from the world's list
    // meanwhile.
    return id_ && std::ranges::any_of(world.p->holds, [this](const auto& hold) { return hold.id == id_; });
}

TimeHold Component::slowTo(float scale) {
    world.p->holds.push_back({++world.p->lastHold, scale, object_});
    return TimeHold(world.p->lastHold);
}

void Component::keep(Subscription subscription) {
    std::erase_if(subscriptions_, [](const Subscription& s) { return !s.alive(); });
    subscriptions_.push_back(std::move(subscription));
}

void Component::endRoutines() {
    for (RoutineState* routine = object_->routines_; routine;) {
        // Read before the routine is ended, so that the walk does not depend on what ending does
        // to it.
        RoutineState* next = routine->after;
        if (routine->owner == this) world.p->end(*routine);
        routine = next;
    }
}

void Component::setEnabled(bool on) {
    if (enabled_ == on) return;
    enabled_ = on;
    if (!object_->active()) return;
    object_->noteChange();
    if (on) {
        object_->enableAll();
    } else if (running_) {
        // Cleared first, so active() is already false inside onDisable().
        running_ = false;
        subscriptions_.clear();
        guarded(*this, "onDisable", [this] { onDisable(); });
    }
    object_->noteChange();
}

std::vector<ComponentType*>& types::all() {
    static std::vector<ComponentType*> all;
    return all;
}

ComponentType& types::enter(ComponentType type) {
    all().push_back(new ComponentType(std::move(type)));   // lives as long as the program
    return *all().back();
}
