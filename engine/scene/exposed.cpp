/*
 * Connects text with the scene: it reads and writes values, finds objects by path and calls
 * handlers by name. An Action splits its text once, when it is made, and looks up type and
 * handler; the component that gets the call is sought anew at each call(). Types come from the
 * list that types::enter() fills, and paths are resolved around here, the component's own object,
 * before the whole world.
 */
#include "engine/scene/exposed.hpp"

#include <array>

#include "engine/base/spelling.hpp"

namespace exposed {

std::string quoted(std::string_view from) {
    std::string out;
    appendQuoted(out, from);
    return out;
}

bool parse(std::string_view from, bool& to) {
    // An unknown word returns false, but has already set the value to false.
    to = from == "yes" || from == "true" || from == "1";
    return to || from == "no" || from == "false" || from == "0";
}
bool parse(std::string_view from, std::string& to) {
    to = from;
    return true;
}

template <size_t Count>
static bool parseNumbers(std::string_view from, std::array<float, Count>& to) {
    for (size_t i = 0; i < Count; ++i) {
        while (from.starts_with(' ')) from.remove_prefix(1);
        const auto end = from.find(' ');
        if (!parse(from.substr(0, end), to[i])) return false;
        from.remove_prefix(end == from.npos ? from.size() : end);
    }
    // Anything left over makes it fail: "1 2 3" is no Vec2. The callers copy the numbers only on
    // success, so a vector keeps its old value otherwise.
    return from.find_first_not_of(' ') == from.npos;
}
bool parse(std::string_view from, Vec2& to) {
    std::array<float, 2> n;
    if (!parseNumbers(from, n)) return false;
    to = {n[0], n[1]};
    return true;
}
bool parse(std::string_view from, Vec3& to) {
    std::array<float, 3> n;
    if (!parseNumbers(from, n)) return false;
    to = {n[0], n[1], n[2]};
    return true;
}

std::string json(bool value) { return value ? "true" : "false"; }
std::string json(const std::string& value) { return quoted(value); }
std::string json(Vec2 v) { return text("[", v.x, ",", v.y, "]"); }
std::string json(Vec3 v) { return text("[", v.x, ",", v.y, ",", v.z, "]"); }

static bool fits(std::string_view pattern, std::string_view name) {
    const auto star = pattern.find('*');
    if (star == pattern.npos) return pattern == name;
    if (!name.starts_with(pattern.substr(0, star))) return false;
    const auto rest = pattern.substr(star + 1);
    // The star may stand for nothing or for all the rest, so both ends are tried. For "a*c" and
    // "abc" the remaining "c" is compared with "bc", then with "c", which fits.
    for (size_t from = star; from <= name.size(); ++from)
        if (fits(rest, name.substr(from))) return true;
    return false;
}

static void collectNamed(const Object& under, std::string_view path, std::vector<Object*>& found) {
    const auto end = path.find('/');
    const auto step = path.substr(0, end);
    for (Object* child : under.children()) {
        if (!fits(step, child->name())) collectNamed(*child, path, found);
        else if (end == path.npos) found.push_back(child);
        else collectNamed(*child, path.substr(end + 1), found);
    }
}

static std::vector<Object*> namedBelow(const Object& top, std::string_view path) {
    std::vector<Object*> found;
    const auto star = path.find('*');
    if (star == path.npos) {
        if (Object* one = top.findObject(path)) found.push_back(one);
        return found;
    }
    const auto fixed = path.substr(0, star).rfind('/');   // what stands before the first step with a star: one object
    const Object* from = fixed == path.npos ? &top : top.findObject(path.substr(0, fixed));
    if (from) collectNamed(*from, fixed == path.npos ? path : path.substr(fixed + 1), found);
    return found;
}

std::vector<Object*> named(std::string_view path) {
    if (here && path == ".") return {here};
    // With "./" the search stays below the own object, even when it finds nothing. A bare name
    // without a slash goes straight to the root.
    if (here && path.starts_with("./")) return namedBelow(*here, path.substr(2));
    // What lies below the component's own object comes first: another screen may use the same names.
    if (here && path.find('/') != path.npos)
        if (auto own = namedBelow(*here, path); !own.empty()) return own;
    return namedBelow(world.root(), path);
}

}   // namespace exposed

ComponentType* exposedType(std::string_view name) {
    static std::map<std::string, ComponentType*, std::less<>> byName;
    static size_t known = 0;
    // The map is filled again only when the number of types has changed. Of two types with the
    // same name the later one counts.
    if (known != types::all().size()) {
        for (ComponentType* type : types::all())
            if (!type->name.empty()) byName[type->name] = type;
        known = types::all().size();
    }
    const auto found = byName.find(name);
    return found == byName.end() ? nullptr : found->second;
}

Action::Action(std::string_view from) : text_(from) {
    const auto blank = from.find(' '), dot = from.find('.');
    // The dot has to come before the first blank, so one inside the argument, as in "show 1.5",
    // does not count. Without a dot type_ stays empty, and problem() reports it.
    if (dot >= blank) return;
    type_ = exposedType(from.substr(0, dot));
    if (!type_) return;
    const auto handler = type_->handlers.find(from.substr(dot + 1, blank == from.npos ? from.npos : blank - dot - 1));
    if (handler != type_->handlers.end()) handler_ = handler->second;
    // A blank at the end is enough: the argument is then empty, and still replaces the value
    // passed to call().
    given_ = blank != from.npos;
    if (given_) argument_ = from.substr(blank + 1);
}

std::string Action::problem() const {
    if (text_.empty()) return {};
    if (!type_) return text("there is no component for \"", text_, "\"");
    return handler_ ? std::string() : text("there is no handler \"", text_, "\"");
}

void Action::call(Object& from, std::string_view value) const {
    if (text_.empty()) return;
    check(handler_ != nullptr, problem());
    // A destroyed component keeps its memory until the frame ends, so it can still turn up in
    // these lists.
    const auto isIt = [this](const Component* c) { return &c->type() == type_ && !c->gone(); };
    Component* target = nullptr;
    // The nearest owner wins: the object itself, then its parents, whether active or not. If one
    // object has several such components, the last is taken. After that comes the first living one
    // on an active object, and at last one that was awake at some time.
    for (Object* o = &from; o && !target; o = o->parent())
        for (Component* c : o->components())
            if (isIt(c)) target = c;
    for (Component* c : type_->living)
        if (!target && isIt(c) && c->object().active()) target = c;
    for (Component* c : type_->living)
        if (!target && isIt(c) && c->wasAwake()) target = c;
    check(target, "nobody is there for \"", text_, "\"");
    handler_->call(*target, given_ ? std::string_view(argument_) : value);
}
