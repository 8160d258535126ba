#pragma once
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/component.hpp"
#include "engine/scene/types.hpp"

/// A thing in the scene: a place, children and components. The world owns it.
class Object final : public Entity {
public:
    const std::string& name() const { return name_; }
    void name(std::string name);
    std::string path() const;   ///< "Main/Ball", for messages and tests
    std::string tag;
    bool keep = false;   ///< stays when another scene is loaded

    // ---- tree
    Object* parent() const { return parent_; }
    void parent(Object& parent);   ///< as the last child; its place in the world stays
    std::span<Object* const> children() const { return children_; }
    void moveTo(size_t place);   ///< among its siblings
    bool isBelow(const Object& other) const;
    uint64_t changed() const { return changed_; }   ///< World::changes when it or anything below last changed

    // ---- activity
    bool active() const { return active_; }   ///< itself and all its parents
    bool activeSelf() const { return wanted_; }
    void setActive(bool on);   ///< does its work before it returns

    // ---- components
    template <class T, class... Arguments>
    T& add(Arguments&&... arguments) {
        auto* component = new T(std::forward<Arguments>(arguments)...);
        attach(component, typeOf<T>());
        return *component;
    }
    Component& add(const ComponentType& type);
    template <class T>
    T* get() const {
        for (Component* c : components_)
            if (auto* found = dynamic_cast<T*>(c)) return found;
        return nullptr;
    }
    std::span<Component* const> components() const { return components_; }
    template <class T>
    T* getAbove() const {   ///< on itself or the nearest parent that has one
        for (const Object* o = this; o; o = o->parent_)
            if (auto* found = o->get<T>()) return found;
        return nullptr;
    }

    // ---- finding below this object, inactive ones too; steps of the path may be left out
    Object* findObject(std::string_view path) const;
    template <class T>
    Ref<T> find(std::string_view path) const {
        Object* found = findObject(path);
        if constexpr (std::is_same_v<T, Object>) return found;
        else return found ? found->get<T>() : nullptr;
    }

    // ---- place; setting glides (pictures between two logic frames blend), place() jumps
    Vec3 position() const { return pose().position; }
    void position(Vec3 world);
    Quat turn() const { return pose().turn; }
    void turn(Quat world);
    void place(Vec3 world);
    void place(Vec3 world, Quat turn);
    const Pose& local() const { return local_; }   ///< within the parent
    void local(const Pose& pose);
    void localPosition(Vec3 p) { local({p, local_.turn, local_.scale}); }
    void localTurn(Quat turn) { local({local_.position, turn, local_.scale}); }
    void localScale(Vec3 scale) { local({local_.position, local_.turn, scale}); }
    void placeLocal(const Pose& pose);                                 ///< the same, without gliding
    Pose pose() const { return poseKnown_ ? pose_ : workOutPose(); }   ///< in the world
    Vec3 forward() const { return turn() * Vec3{0, 0, 1}; }
    Vec3 right() const { return turn() * Vec3{1, 0, 0}; }
    Vec3 up() const { return turn() * Vec3{0, 1, 0}; }
    Vec3 toWorld(Vec3 own) const { return pose() * own; }
    Vec3 toOwn(Vec3 world) const;
    void lookAt(Vec3 world) { turn(lookAlong(world - position())); }
    /// Where pictures show it, `share` of the way from the last logic frame to this one.
    Pose shown(float share) const;
    Pose shownLocal(float share) const;   ///< the same within the parent
    /// For bodies whose steps don't fall on frames: pictures of this frame show it here, rules go on reading
    /// position().
    void showAt(Vec3 place);

    ~Object() override;

private:
    friend class World;
    friend class Component;
    friend class Run;
    friend struct RoutineState;
    friend struct Cloning;
    friend void destroy(Object* object);
    /// A bit for each name, shared by many names: it tells for sure only that a name is not there.
    struct Names {
        static constexpr size_t kWords = 8;
        uint64_t words[kWords]{};
        static Names of(std::string_view name);
        void add(const Names& others);
        bool mayHold(const Names& others) const;
    };
    Object() = default;
    Object(const Object& original);
    void tellNamesAbove();
    Object* findObject(std::string_view path, const Names& firstStep) const;
    void attach(Component* component, const ComponentType& type);
    void noteChange();
    Pose workOutPose() const;
    void forgetPose();
    void refreshActivity();
    void wakeAll();
    void enableAll();
    void disableAll();
    void endRoutines();

    std::string name_;
    Object* parent_ = nullptr;
    std::vector<Object*> children_;
    Names namesBelow_;   // also of those that have left; spares a search most of the tree
    std::vector<Component*> components_;
    RoutineState* routines_ = nullptr;
    struct Apart {
        Vec3 before, now;
        uint64_t frame;
    };
    std::unique_ptr<Apart> apart_;   // of showAt
    Pose local_, before_;
    mutable Pose pose_;                // asked for far more often than changed
    mutable bool poseKnown_ = false;   // only while the parent's is known too
    uint64_t moved_ = 0;               // frame of the last change of local_
    uint64_t changed_ = 0;
    bool wanted_ = true, active_ = false;
};
