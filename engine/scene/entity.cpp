/*
 * Gives each entity a slot in a shared table, through which a Ref finds it by index and
 * generation. Destroying raises the generation, so a Ref that holds 3 finds nothing once the slot
 * stands at 4, even when another entity has moved in.
 */
#include "engine/scene/entity.hpp"

#include <algorithm>

namespace slots {
// Made before the world and ended after it, in whatever order the files are linked.
[[gnu::init_priority(101)]] std::vector<Slot> table(1);
thread_local const std::vector<Move>* moves = nullptr;
[[gnu::init_priority(101)]] static std::vector<uint32_t> unused;

bool moved(uint32_t& index, uint32_t& generation) {
    const auto move = std::lower_bound(
        moves->begin(), moves->end(), index, [](const Move& m, uint32_t from) { return m.from < from; });
    if (move == moves->end() || move->from != index || table[index].generation != generation) return false;
    index = move->to;
    generation = move->generation;
    return true;
}

static uint32_t take() {
    if (unused.empty()) {
        // Growing may move the whole table: no reference to a slot may be held while an entity is
        // made.
        table.emplace_back();
        return uint32_t(table.size() - 1);
    }
    const uint32_t slot = unused.back();
    unused.pop_back();
    return slot;
}
}   // namespace slots

Entity::Entity() : slot_(slots::take()), generation_(slots::table[slot_].generation) {
    slots::table[slot_].entity = this;
}

Entity::Entity(const Entity& original) : slot_(original.slot_), generation_(original.generation_) {
    // Outside cloning, or when the original is not among the moves, the copy gets a slot of its
    // own.
    if (!slots::moves || !slots::moved(slot_, generation_)) {
        slot_ = slots::take();
        generation_ = slots::table[slot_].generation;
    }
    slots::table[slot_].entity = this;
}

void Entity::forget() {
    auto& slot = slots::table[slot_];
    // May run twice, the second time from the destructor. By then the slot can belong to another
    // entity, which must not lose it.
    if (slot.entity != this || slot.generation != generation_) return;
    slot.entity = nullptr;
    ++slot.generation;
    slots::unused.push_back(slot_);
}

Entity::~Entity() { forget(); }
