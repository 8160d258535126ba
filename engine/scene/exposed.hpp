#pragma once
#include <algorithm>
#include <concepts>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/object.hpp"
#include "engine/scene/world.hpp"

/// What scene files, buttons and the test channel reach by name.
///
///     static auto controllerExposed = Exposed<InGameState_Script>("InGameState_Script")   // in its .cpp
///         .FIELD(scoreThin_Time)
///         .FIELD(sphere).optional()   // why it may be empty
///         .HANDLER(Click_PauseResume);
///
/// field() and handler() take another name, or one of several operations that share a name.
#define FIELD(name) field(#name, []<class Owner>(Owner*) { return &Owner::name; })
#define HANDLER(name) handler(#name, []<class Owner>(Owner*) { return &Owner::name; })

struct ExposedField {
    /// Sets the field from a file's text. Returns what is wrong with it, or nothing.
    std::function<std::string(Component&, std::string_view)> set;
    std::function<std::string(const Component&)> json;   ///< its value as JSON
    bool isBound = false;   ///< a reference, or a list of them, that no component may be without
};
struct ExposedHandler {
    std::function<void(Component&, std::string_view)> call;
};

namespace exposed {
std::string quoted(std::string_view text);   // as JSON
bool parse(std::string_view from, bool& to);
bool parse(std::string_view from, std::string& to);
bool parse(std::string_view from, Vec2& to);
bool parse(std::string_view from, Vec3& to);
template <class Number>
    requires(std::integral<Number> || std::floating_point<Number>)
bool parse(std::string_view from, Number& to) {
    if (from.starts_with('+')) from.remove_prefix(1);
    const auto end = from.data() + from.size();
    const auto result = std::from_chars(from.data(), end, to);
    return result.ec == std::errc() && result.ptr == end;
}
template <class Enum>
    requires std::is_enum_v<Enum>
bool parse(std::string_view from, Enum& to) {
    int number;
    if (!parse(from, number)) return false;
    to = Enum(number);
    return true;
}

std::string json(bool value);
std::string json(const std::string& value);
std::string json(Vec2 value);
std::string json(Vec3 value);
template <class Number>
    requires(std::integral<Number> || std::floating_point<Number>)
std::string json(Number value) {
    return text(value);
}
template <class Enum>
    requires std::is_enum_v<Enum>
std::string json(Enum value) {
    return text(int(value));
}
template <class T>
std::string json(const Ref<T>& ref) {
    if (!ref) return "null";
    if constexpr (std::is_same_v<T, Object>) return exposed::quoted(ref->path());
    else return exposed::quoted(ref->object().path());
}
template <class T>
std::string json(const std::vector<T>& list) {
    std::string all = "[";
    for (const auto& item : list) all += (all.size() > 1 ? "," : "") + exposed::json(item);
    return all + "]";
}

template <class Value>
constexpr bool isReference = false;
template <class T>
constexpr bool isReference<Ref<T>> = true;
template <class T>
constexpr bool isReference<std::vector<Ref<T>>> = true;

/// All objects that a path names, in scene order: with a "*" in it there can be many.
std::vector<Object*> named(std::string_view path);
/// Where paths begin that are written "./name", and what "." is: the object whose field the loader is setting.
inline Object* here = nullptr;

template <class T>
std::string assign(Ref<T>& to, Object* found, std::string_view path) {
    if (!found) return text("there is no \"", path, "\"");
    if constexpr (std::is_same_v<T, Object>) to = found;
    else if (T* component = found->get<T>()) to = component;
    else return text("\"", path, "\" has no such component");
    return {};
}
template <class V>
std::string assign(V& to, std::string_view value) {
    return parse(value, to) ? std::string() : text("\"", value, "\" has the wrong form");
}
template <class T>
std::string assign(Ref<T>& to, std::string_view path) {
    const auto found = named(path);
    return assign(to, found.empty() ? nullptr : found.front(), path);
}
template <class T>
std::string assign(std::vector<Ref<T>>& to, std::string_view paths) {   // separated by commas
    to.clear();
    while (!paths.empty()) {
        const auto path = paths.substr(0, paths.find(','));
        paths.remove_prefix(std::min(path.size() + 1, paths.size()));
        const auto found = named(path);
        if (found.empty()) return text("there is no \"", path, "\"");
        for (Object* object : found)
            if (auto problem = assign(to.emplace_back(), object, path); !problem.empty()) return problem;
    }
    return {};
}
template <class V>
    requires(!std::is_same_v<V, char>)
std::string assign(std::vector<V>& to, std::string_view values) {   // separated by blanks
    to.clear();
    while (!values.empty()) {
        const auto end = values.find(' ');
        if (auto problem = assign(to.emplace_back(), values.substr(0, end)); !problem.empty()) return problem;
        values.remove_prefix(end == values.npos ? values.size() : end + 1);
    }
    return {};
}
}   // namespace exposed

template <class T>
class Exposed {
public:
    explicit Exposed(const char* name) : type_(typeOf<T>()) { type_.name = name; }

    /// `member` can also be a function that finds the field in a component.
    template <class Member>
        requires std::is_lvalue_reference_v<std::invoke_result_t<Member, T&>>
    Exposed& field(const char* name, Member member) {
        type_.fields[name] = std::make_shared<ExposedField>(ExposedField{
            [member](Component& c, std::string_view value) {
                return exposed::assign(std::invoke(member, static_cast<T&>(c)), value);
            },
            [member](const Component& c) { return exposed::json(std::invoke(member, static_cast<const T&>(c))); },
            exposed::isReference<std::remove_reference_t<std::invoke_result_t<Member, T&>>>});
        last_ = type_.fields[name].get();
        return *this;
    }
    /// The reference just named may be empty: not every user of the class has one, or the game itself sets it.
    Exposed& optional() {
        last_->isBound = false;
        return *this;
    }
    /// What a file's text does where a plain field does not fit. False: the text has the wrong form.
    Exposed& text(const char* name, std::function<bool(T&, std::string_view)> set) {
        type_.fields[name] = std::make_shared<ExposedField>(ExposedField{
            [set = std::move(set)](Component& c, std::string_view value) {
                return set(static_cast<T&>(c), value) ? std::string() : ::text("\"", value, "\" has the wrong form");
            },
            [](const Component&) { return std::string("null"); }});
        return *this;
    }
    /// A method without an argument, or with one that the file's text or the widget's value becomes.
    template <class Base>
        requires std::is_base_of_v<Base, T>
    Exposed& handler(const char* name, void (Base::*method)()) {
        return enter(name, [method](Component& c, std::string_view) { (static_cast<T&>(c).*method)(); });
    }
    template <class Base, class Value>
        requires std::is_base_of_v<Base, T>
    Exposed& handler(const char* name, void (Base::*method)(Value)) {
        return enter(name, [method, name](Component& c, std::string_view argument) {
            std::decay_t<Value> value{};
            const auto problem = exposed::assign(value, argument);
            check(problem.empty(), name, ": ", problem);
            (static_cast<T&>(c).*method)(value);
        });
    }
    // For FIELD and HANDLER, which do not know the class.
    template <class Picker>
        requires(std::is_class_v<Picker> && std::invocable<Picker, T*>)
    Exposed& field(const char* name, Picker memberOf) {
        return field(name, memberOf(static_cast<T*>(nullptr)));
    }
    template <class Picker>
        requires std::is_class_v<Picker>
    Exposed& handler(const char* name, Picker methodOf) {
        return handler(name, methodOf(static_cast<T*>(nullptr)));
    }

private:
    Exposed& enter(const char* name, std::function<void(Component&, std::string_view)> call) {
        type_.handlers[name] = std::make_shared<ExposedHandler>(ExposedHandler{std::move(call)});
        return *this;
    }
    ComponentType& type_;
    ExposedField* last_ = nullptr;
};

/// The class of that name, or none.
ComponentType* exposedType(std::string_view name);

/// What a button calls: "AppManager_Script.Klik_Choose_Game 1007". The component is the nearest one on the way up from
/// the widget, else the class's instance. Without an argument in the text, the handler gets `value`.
class Action {
public:
    Action() = default;
    explicit Action(std::string_view text);
    explicit operator bool() const { return type_; }
    std::string problem() const;   ///< why it could never be called, or nothing
    void call(Object& from, std::string_view value = {}) const;

private:
    const ComponentType* type_ = nullptr;
    std::shared_ptr<ExposedHandler> handler_;
    std::string text_, argument_;
    bool given_ = false;
};
