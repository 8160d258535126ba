#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/world.hpp"

/// What only the sources of engine/scene see of the world.
struct World::Private {
    struct Running {
        RoutineState* routine = nullptr;
        uint64_t id = 0;
    };
    struct Hold {
        int id;
        float scale;
        const Object* holder;
    };
    struct Work {
        Part part;
        std::function<void()> call;
    };
    std::vector<Component*> steps, updates, lates, poses;   // by order_
    std::vector<Component*> toStart;
    std::vector<Object*> destroyed;
    std::vector<Running> slots = std::vector<Running>(1);
    std::vector<uint32_t> unusedSlots;
    std::vector<uint32_t> order;   // slots of all routines, as they were started
    std::vector<Hold> holds;
    std::vector<Work> work;
    std::string nextScene;
    Object* scene = nullptr;
    uint64_t lastRoutine = 0, lastComponent = 0;
    int lastHold = 0;
    int stepDebt = 0;     // thousandths of a frame's physics
    bool sweep = false;   // lists hold destroyed components

    void end(RoutineState& routine);
    void resume(RoutineState& routine);
};

/// Exceptions of game code are logged with the place they came from, and the frame goes on.
template <class Function>
void guarded(const Component& component, const char* callback, Function function) {
    try {
        function();
    } catch (const std::exception& problem) {
        logFault(text(component.type().name.empty() ? component.type().info->name() : component.type().name, " of ",
                      component.object().path(), ", ", callback),
                 problem.what());
    }
}
