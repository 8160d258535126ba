#pragma once
#include <cstdint>
#include <functional>
#include <type_traits>
#include <vector>

#include "engine/base/log.hpp"

class Entity;

/// Where each living object and component is found. A number of a slot is never valid twice: destroying raises it.
namespace slots {
struct Slot {
    Entity* entity = nullptr;
    uint32_t generation = 1;
};
extern std::vector<Slot> table;   // entry 0 stays empty: it is what an empty Ref names

/// While a template is cloned: from the template's slots to those of the copy, ascending by `from`.
struct Move {
    uint32_t from, to, generation;
};
extern thread_local const std::vector<Move>* moves;
bool moved(uint32_t& index, uint32_t& generation);
}   // namespace slots

/// What a Ref can name: objects and components.
class Entity {
public:
    virtual ~Entity();
    Entity& operator=(const Entity&) = delete;
    /// Destroyed, though its memory stays until the frame ends.
    bool gone() const { return slots::table[slot_].entity != this; }

protected:
    Entity();
    Entity(const Entity& original);   // in a clone: takes the slot that is reserved for the copy
    void forget();                    // every Ref to this tests false from here on

private:
    template <class T>
    friend class Ref;
    friend struct Cloning;
    uint32_t slot_;
    uint32_t generation_;
};

/// Names an object or a component without owning it. False once that is destroyed; using it then throws.
/// Copied while a template is cloned, a Ref into the template names the same thing in the copy.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* target) {
        if (target) index_ = target->Entity::slot_, generation_ = target->Entity::generation_;
    }
    Ref(T& target) : Ref(&target) {}
    Ref(const Ref& other) : index_(other.index_), generation_(other.generation_) {
        if (slots::moves) [[unlikely]]
            slots::moved(index_, generation_);
    }
    template <class Derived>
        requires(!std::is_same_v<Derived, T> && std::is_convertible_v<Derived*, T*>)
    Ref(const Ref<Derived>& other) : Ref(other.get()) {}
    Ref& operator=(const Ref& other) = default;

    T* get() const {
        const auto& slot = slots::table[index_];
        return slot.generation == generation_ ? static_cast<T*>(slot.entity) : nullptr;
    }
    explicit operator bool() const {
        const auto& slot = slots::table[index_];
        return slot.generation == generation_ && slot.entity;
    }
    T* operator->() const { return &**this; }
    T& operator*() const {
        T* target = get();
        if (!target) [[unlikely]]
            fail("used a Ref to something that is gone or was never set");
        return *target;
    }
    friend bool operator==(const Ref& a, const Ref& b) {
        return a.index_ == b.index_ && a.generation_ == b.generation_;
    }
    bool operator==(std::nullptr_t) const { return !*this; }
    uint64_t number() const { return uint64_t(index_) << 32 | generation_; }   // for hash maps

private:
    uint32_t index_ = 0, generation_ = 0;
};

template <class T>
struct std::hash<Ref<T>> {
    size_t operator()(const Ref<T>& ref) const { return std::hash<uint64_t>()(ref.number()); }
};
