#pragma once
#include <map>
#include <memory>
#include <string>
#include <typeinfo>
#include <vector>

#include "engine/scene/component.hpp"

/// Callbacks that a class has of its own: the frame calls no others.
enum Callback : unsigned { OnStep = 1, OnUpdate = 2, OnLate = 4, OnPose = 8 };

/// A field or handler that scene files and the test channel reach by name (engine/scene/exposed.hpp).
struct ExposedField;
struct ExposedHandler;

/// What the engine knows of a class of components.
struct ComponentType {
    std::string name;   ///< as scene files write it; empty while it is not exposed
    unsigned callbacks = 0;
    int order = 1000;   ///< a class's own `static constexpr int order`: lower numbers are updated first
    Component* (*create)() = nullptr;
    Component* (*copy)(const Component&) = nullptr;
    const std::type_info* info = nullptr;
    std::map<std::string, std::shared_ptr<ExposedField>, std::less<>> fields;
    std::map<std::string, std::shared_ptr<ExposedHandler>, std::less<>> handlers;
    mutable std::vector<Component*> living;   ///< by creation
};

namespace types {
template <class Member>
constexpr bool isOwn = !std::is_same_v<Member, void (Component::*)()>;
template <class T>
constexpr unsigned callbacksOf() {
    unsigned own = 0;
    // A callback that is private in T cannot be named here: then it is one of T's own.
    if constexpr (requires { &T::onStep; }) own |= isOwn<decltype(&T::onStep)> ? OnStep : 0;
    else own |= OnStep;
    if constexpr (requires { &T::onUpdate; }) own |= isOwn<decltype(&T::onUpdate)> ? OnUpdate : 0;
    else own |= OnUpdate;
    if constexpr (requires { &T::onLate; }) own |= isOwn<decltype(&T::onLate)> ? OnLate : 0;
    else own |= OnLate;
    if constexpr (requires { &T::onPose; }) own |= isOwn<decltype(&T::onPose)> ? OnPose : 0;
    else own |= OnPose;
    return own;
}
std::vector<ComponentType*>& all();
ComponentType& enter(ComponentType type);
/// Told whenever the instance of a class is looked for in vain: tests listen.
inline void (*onAbsent)(const std::type_info&) = nullptr;
}   // namespace types

template <class T>
ComponentType& typeOf() {
    static ComponentType& type = []() -> ComponentType& {
        ComponentType t;
        t.callbacks = types::callbacksOf<T>();
        if constexpr (requires { T::order; }) t.order = T::order;
        if constexpr (std::is_default_constructible_v<T>) t.create = []() -> Component* { return new T; };
        if constexpr (std::is_copy_constructible_v<T>)
            t.copy = [](const Component& c) -> Component* { return new T(static_cast<const T&>(c)); };
        t.info = &typeid(T);
        return types::enter(std::move(t));
    }();
    return type;
}
