#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/math.hpp"
#include "engine/scene/entity.hpp"
#include "engine/scene/routine.hpp"

class Object;
struct ComponentType;

/// Ends what it stands for when it goes, or when the component that listens is switched off.
class Subscription {
public:
    Subscription() = default;
    explicit Subscription(std::function<void()> end);
    Subscription(const Subscription&) {}
    Subscription& operator=(const Subscription&) = delete;
    Subscription(Subscription&&) = default;
    Subscription& operator=(Subscription&& other) noexcept;
    ~Subscription() { end(); }
    void end();
    bool alive() const { return end_ && *end_; }

private:
    friend class Component;
    std::shared_ptr<std::function<void()>> end_;
};

/// Game time is slowed while this lives: the smallest held value counts. Nobody sets 1.
class TimeHold {
public:
    TimeHold() = default;
    TimeHold(const TimeHold&) {}
    TimeHold& operator=(const TimeHold&) = delete;
    TimeHold(TimeHold&& other) noexcept : id_(std::exchange(other.id_, 0)) {}
    TimeHold& operator=(TimeHold&& other) noexcept;
    ~TimeHold() { release(); }
    void release();
    bool held() const;

private:
    friend class Component;
    explicit TimeHold(int id) : id_(id) {}
    int id_ = 0;
};

/// Behaviour and data on an object. Callbacks come in the order in which they stand here, only while the object is
/// active and the component enabled; an exception in one is logged, and the frame goes on with the next callback.
class Component : public Entity {
public:
    virtual void onWake() {}      ///< once, at the first activation; touch only your own fields
    virtual void onEnable() {}    ///< at every activation; the others are awake
    virtual void onStart() {}     ///< once, before the first update
    virtual void onStep() {}      ///< before each physics step
    virtual void onUpdate() {}    ///< each logic frame
    virtual void onLate() {}      ///< after all updates and routines: cameras
    virtual void onPose() {}      ///< after the animators: look-at, hands
    virtual void onDisable() {}   ///< switched off or destroyed while active

    virtual void onEnter(Object&) {}   ///< a body came into one of this object's triggers
    virtual void onStay(Object&) {}
    virtual void onExit(Object&) {}
    /// Two solid bodies touch for the first time; the speed is the other's relative to this one, before the impact.
    virtual void onContactBegin(Object& /*other*/, Vec3 /*point*/, Vec3 /*relativeVelocity*/) {}

    Object& object() const { return *object_; }
    const ComponentType& type() const { return *type_; }
    /// Gets callbacks: object active, component enabled.
    bool active() const { return running_; }
    bool enabled() const { return enabled_; }
    bool wasAwake() const { return awake_; }   ///< its object has been active at some time
    void setEnabled(bool on);                  ///< stops callbacks, not routines

    /// Runs the routine up to its first wait. It ends when this object is switched off.
    Run start(Routine routine) { return Run::begin(std::move(routine)); }
    /// Ends all routines of this component.
    void endRoutines();
    /// Slows game time (0 stands still) until the hold is released or this object is switched off.
    [[nodiscard]] TimeHold slowTo(float scale);
    /// Ends the subscription when this object is switched off.
    void keep(Subscription subscription);

protected:
    Component() = default;
    Component(const Component& original) : Entity(original), enabled_(original.enabled_) {}

private:
    friend class Object;
    friend class World;
    friend struct Cloning;
    friend void destroy(Object* object);
    Object* object_ = nullptr;
    const ComponentType* type_ = nullptr;
    uint64_t order_ = 0;   // place among all updates: class, then creation
    bool enabled_ = true, running_ = false, awake_ = false, started_ = false;
    std::vector<Subscription> subscriptions_;
};

/// Calls every listener, in the order in which they came. Listeners of objects that are switched off are gone.
template <class... Values>
class Signal {
public:
    Signal() = default;
    Signal(const Signal&) {}
    Signal& operator=(const Signal&) = delete;
    void listen(Component* listener, std::function<void(Values...)> handler) {
        auto entry = std::make_shared<std::function<void(Values...)>>(std::move(handler));
        listeners_.push_back(entry);
        listener->keep(Subscription([entry] { *entry = nullptr; }));
    }
    void send(Values... values) {
        for (size_t i = 0; i < listeners_.size(); ++i)
            if (auto entry = listeners_[i]; *entry) (*entry)(values...);
        std::erase_if(listeners_, [](const auto& entry) { return !*entry; });
    }

private:
    std::vector<std::shared_ptr<std::function<void(Values...)>>> listeners_;
};
