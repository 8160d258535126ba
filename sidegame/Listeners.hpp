#pragma once
#include <algorithm>
#include <functional>
#include <vector>

#include "engine/core.hpp"

/// An event whose listeners stay while they are switched off, until they leave or are destroyed. Each is on the list
/// once, however often it subscribes, and they hear in the order in which they came.
template <class... Values>
class Listeners {
public:
    void Subscribe(Component* listener, std::function<void(Values...)> handler) {
        const auto known = std::ranges::find(entries, Ref<Component>(listener), &Entry::listener);
        if (known == entries.end()) entries.push_back({listener, std::move(handler)});
        else known->handler = std::move(handler);
    }
    void Unsubscribe(const Component* listener) {
        std::erase_if(
            entries, [listener](const Entry& entry) { return !entry.listener || entry.listener.get() == listener; });
    }
    bool IsHeard() const {
        return std::ranges::any_of(entries, [](const Entry& entry) { return bool(entry.listener); });
    }
    void Raise(Values... values) const {
        for (const Entry& entry : std::vector(entries))   // a handler may change the list
            if (entry.listener) entry.handler(values...);
    }

private:
    struct Entry {
        Ref<Component> listener;
        std::function<void(Values...)> handler;
    };
    std::vector<Entry> entries;
};
