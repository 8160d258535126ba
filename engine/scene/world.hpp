#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/object.hpp"

/// All objects, and the logic frame that drives them. There is one: `world`.
class World {
public:
    World();
    ~World();

    // ---- the frame
    /// Logic frames a second: 35 in matches, 27 in menus.
    void rate(int framesPerSecond);
    int rate() const { return rate_; }
    /// One logic frame, always of equal length.
    void frame();
    /// A picture has been drawn: routines that wait for one go on. Headless, frame() does it itself.
    void pictureDrawn();
    /// How far real time has come from the last physics step towards the next, 0 to 1.
    float stepShare() const;
    /// What the other parts of the engine do at their place in each frame, in the order in which they were added.
    enum class Part { Answers, Input, Physics, Pose, End };
    void at(Part part, std::function<void()> work);

    // ---- objects
    Object& root() { return *root_; }
    /// Active at once, below `parent` or at the top.
    Object& create(std::string name, Object* parent = nullptr);
    Object* findObject(std::string_view path) { return root_->findObject(path); }
    /// Replaces all objects but those with `keep`, at the end of the frame. The file's name: "scenes/match.xml".
    void loadScene(std::string file);
    /// Destroys everything at once, kept objects too.
    void clear();

    bool headless = true;       ///< no window; time runs as fast as it can, late workers are waited for
    bool development = false;   ///< started with --dev
    uint64_t changes = 1;   ///< raised whenever something is created, destroyed, moved in the tree, switched on or off

private:
    friend class Object;
    friend class Component;
    friend class Run;
    friend class TimeHold;
    friend struct RoutineState;
    friend struct Cloning;
    friend void destroy(Object* object);
    void startNew();
    void wakeRoutines(Wait::For what);
    void swapScene();
    void freeDestroyed();

    struct Private;
    std::unique_ptr<Private> p;
    Object* root_;
    int rate_ = 27;
};
extern World& world;

/// Out of the tree at once: found by nobody, no callbacks, routines ended. Memory is freed when the frame ends.
void destroy(Object* object);
inline void destroy(Object& object) { destroy(&object); }
template <class T>
void destroy(const Ref<T>& ref) {
    if (T* target = ref.get()) {
        if constexpr (std::is_same_v<T, Object>) destroy(target);
        else destroy(&target->object());
    }
}

/// A copy with all components and children. Every Ref into the template names the same thing in the copy, also in
/// vectors and stored handlers (so handlers capture a Ref, never `this`). Templates lie inactive; so does the copy.
Ref<Object> clone(const Object& original, Object& parent);
template <class T>
Ref<T> clone(const Ref<T>& original, Object& parent) {
    if constexpr (std::is_same_v<T, Object>) return clone(*original, parent);
    else return clone(original->object(), parent)->template get<T>();
}

/// From the top of the tree: find<Sphere>("Main/Ball").
template <class T>
Ref<T> find(std::string_view path) {
    return world.root().find<T>(path);
}
Ref<Object> findTag(std::string_view tag);
/// Parent first, children in scene order; inactive ones too.
template <class T>
void collect(const Object& under, std::vector<Ref<T>>& found) {
    for (Component* c : under.components())
        if (auto* match = dynamic_cast<T*>(c)) found.push_back(match);
    for (Object* child : under.children()) collect(*child, found);
}
template <class T>
std::vector<Ref<T>> findAll(const Object& under = world.root()) {
    std::vector<Ref<T>> found;
    collect(under, found);
    return found;
}

/// The one component of a class: `static inline Instance<Sphere> instance;`
/// An active object's, else that of one that has been active before, else none. Using none throws.
template <class T>
class Instance {
public:
    T* get() const {
        T* last = last_.get();
        if (last && last->object().active()) return last;
        if (searched_ != world.changes) {
            searched_ = world.changes;
            last_ = search();
        }
        return last_.get();
    }
    explicit operator bool() const { return get(); }
    T* operator->() const { return &**this; }
    T& operator*() const {
        T* found = get();
        if (!found) [[unlikely]]
            fail("there is no ", typeid(T).name(), " that has ever been active");
        return *found;
    }

private:
    static T* search() {
        T* before = nullptr;
        for (const ComponentType* type : types::all()) {
            if (type->living.empty() || !dynamic_cast<T*>(type->living.front())) continue;
            for (Component* c : type->living) {
                if (c->gone()) continue;
                if (c->object().active()) return dynamic_cast<T*>(c);
                if (!before && c->wasAwake()) before = dynamic_cast<T*>(c);
            }
        }
        if (!before && types::onAbsent) types::onAbsent(typeid(T));
        return before;
    }
    mutable Ref<T> last_;
    mutable uint64_t searched_ = 0;
};
