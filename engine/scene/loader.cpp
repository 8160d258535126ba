/*
 * Turns scene XML into objects, components and field values. A load makes an inactive, nameless
 * holder, and Build walks the elements below it: objects and components arise at once, while field
 * values are queued as text. When the tree stands, finish() sets the queued fields, and moving the
 * top object to its real parent sets off the wake callbacks. Makers, preparing steps, the assets
 * folder and the list of problems are shared by all loads, so makers and steps must be registered
 * before a file that needs them is read.
 */
#include "engine/scene/loader.hpp"

#include <algorithm>
#include <map>
#include <pugixml.hpp>

#include "engine/scene/exposed.hpp"
#include "engine/scene/world.hpp"

namespace {
std::string assets = "assets";
std::vector<std::string> problems;
// Made on first use, so a static initialiser in another source file can register a maker before
// this file's own globals are constructed.
std::map<std::string, SceneFile::Maker, std::less<>>& makers() {
    static std::map<std::string, SceneFile::Maker, std::less<>> makers;
    return makers;
}
std::vector<std::function<void(pugi::xml_document&, std::string_view)>>& steps() {
    static std::vector<std::function<void(pugi::xml_document&, std::string_view)>> steps;
    return steps;
}

/// One load: builds all objects, then sets the fields (references may point forward), then wakes them.
class Build {
public:
    // `values` is the include element, whose attributes fill the placeholders before the preparing
    // steps see the file. Returns null, after a report, if the file cannot be read or parsed.
    Object* file(std::string_view file, Object& parent, int depth, const pugi::xml_node& values = {}) {
        pugi::xml_document xml;
        const auto result = xml.load_file(text(assets, "/", file).c_str());
        if (!result) {
            SceneFile::report(file, nullptr, text(result.description(), ", at byte ", result.offset));
            return nullptr;
        }
        if (values) fillIn(xml, values);
        return document(xml, file, parent, depth);
    }
    Object* document(pugi::xml_document& xml, std::string_view file, Object& parent, int depth) {
        for (const auto& step : steps()) step(xml, file);
        return element(xml.document_element(), file, parent, depth);
    }
    void finish() {
        // Resolved only now, when the objects of the load exist. These values go to the end of the
        // queue, so they win over an attribute of the component that sets the same field.
        for (const auto& [type, field, value, file] : laterFields_) {
            if (Component* component = soleOf(type)) fields_.push_back({component, field, value, file});
            else SceneFile::report(file, nullptr, text("there is not just one ", type, " to take \"", field, "\""));
        }
        for (const auto& [component, field, value, file] : fields_) {
            exposed::here = &component->object();
            const auto known = component->type().fields.find(field);
            const auto problem = known == component->type().fields.end()
                                     ? text(component->type().name, " has no field \"", field, "\"")
                                     : known->second->set(*component, value);
            if (!problem.empty()) SceneFile::report(file, &component->object(), problem);
        }
        exposed::here = nullptr;
    }

private:
    // The strings are copies: the XML document they come from is gone by the time finish() runs.
    struct Field {
        Component* component;
        std::string name, value, file;
    };

    // Names its component by class, since that component may stand further down or in a file not
    // read yet.
    struct LaterField {
        std::string type, name, value, file;
    };

    // Looks through the living components of the whole world, not just of this load. Null if the
    // class is unknown, or if none or several are left after skipping those that are gone.
    static Component* soleOf(std::string_view name) {
        const ComponentType* type = exposedType(name);
        if (!type) return nullptr;
        const auto isThere = [](const Component* component) { return !component->gone(); };
        if (std::ranges::count_if(type->living, isThere) != 1) return nullptr;
        return *std::ranges::find_if(type->living, isThere);
    }
    void fields(const pugi::xml_node& node, std::string_view file) {
        for (const auto& attribute : node.attributes())
            if (std::string_view(attribute.name()) != "of")
                laterFields_.push_back(
                    {node.attribute("of").value(), attribute.name(), attribute.value(), std::string(file)});
    }
    /// Puts the values of an include in place of each "{name}" of the file.
    static void fillIn(pugi::xml_node node, const pugi::xml_node& values) {
        // Fills attribute values, not text between elements. Nested include elements are filled as
        // well, so a file can hand a value on with no="{no}". A placeholder without a value stays
        // as written.
        for (auto attribute : node.attributes()) {
            std::string filled = attribute.value();
            if (filled.find('{') == filled.npos) continue;
            for (const auto& value : values.attributes()) {
                const std::string place = text("{", value.name(), "}");
                const std::string_view by = value.value();
                // Going on behind the inserted text keeps a value that contains its own
                // placeholder from being replaced for ever. With no="4", "p{no}{no}" becomes
                // "p4{no}", the search resumes at 2 and gives "p44".
                for (size_t at = 0; (at = filled.find(place, at)) != filled.npos; at += by.size())
                    filled.replace(at, place.size(), by);
            }
            attribute.set_value(filled.c_str());
        }
        for (const auto& inner : node.children()) fillIn(inner, values);
    }

    Object* element(const pugi::xml_node& node, std::string_view file, Object& parent, int depth) {
        Object& object = world.create(node.attribute("name").value(), &parent);
        const bool active = node.attribute("active").as_bool(true);
        object.setActive(active);
        placeObject(object, node, file);
        object.tag = node.attribute("tag").value();
        object.keep = node.attribute("keep").as_bool();
        const auto maker = makers().find(std::string_view(node.name()));
        if (maker != makers().end()) {
            if (!maker->second(object, node, file)) return &object;
        } else if (std::string_view(node.name()) != "object" && depth) {
            // Depth 0 is the root of the file given to load(), which may have any name; an
            // included file's root lies deeper and is checked. The object stays despite the
            // report, and its children are still read.
            SceneFile::report(file, &object, text("there is no element <", node.name(), ">"));
        }
        for (const auto& inner : node.children()) {
            if (inner.type() != pugi::node_element) continue;
            const std::string_view name = inner.name();
            if (name[0] >= 'A' && name[0] <= 'Z') component(object, inner, file);
            else if (name == "fields") fields(inner, file);
            else if (name == "include") include(inner, file, object, depth);
            else element(inner, file, object, depth + 1);
        }
        return &object;
    }
    void include(const pugi::xml_node& node, std::string_view from, Object& parent, int depth) {
        // Depth counts nested elements as well as includes. A file that includes itself directly
        // below its root gets one deeper each round and is stopped at 101.
        if (depth > 100) return SceneFile::report(from, &parent, "files include each other in a circle");
        if (Object* top = file(node.attribute("file").value(), parent, depth + 1, node))
            if (const auto active = node.attribute("active")) top->setActive(active.as_bool());
    }
    void component(Object& object, const pugi::xml_node& node, std::string_view file) {
        const ComponentType* type = exposedType(node.name());
        if (!type || !type->create)
            return SceneFile::report(file, &object, text("there is no component ", node.name()));
        Component& made = object.add(*type);
        for (const auto& attribute : node.attributes()) {
            // Needs no other object, so it is set at once; the rest waits in the queue, because a
            // path may lead to an object not built yet.
            if (std::string_view(attribute.name()) == "enabled") made.setEnabled(attribute.as_bool());
            else fields_.push_back({&made, attribute.name(), attribute.value(), std::string(file)});
        }
    }
    static void placeObject(Object& object, const pugi::xml_node& node, std::string_view file) {
        Pose pose;
        Vec3 angles;
        const auto read = [&](const char* name, Vec3& to) {
            const std::string_view value = node.attribute(name).value();
            if (!value.empty() && !exposed::parse(value, to))
                SceneFile::report(file, &object, text(name, " \"", value, "\" is not three numbers"));
        };
        if (!node.attribute("pos") && !node.attribute("turn") && !node.attribute("scale")) return;
        if (makers().contains(std::string_view(node.name()))) return;   // widgets have a "scale" of their own
        read("pos", pose.position);
        read("turn", angles);
        read("scale", pose.scale);
        pose.turn = fromAngles(angles);
        // placeLocal also sets the earlier pose, so the object does not glide to its place in its
        // first frame.
        object.placeLocal(pose);
    }

    std::vector<Field> fields_;
    std::vector<LaterField> laterFields_;
};

Ref<Object> wake(Build& build, Object* top, Object& holder, Object& parent) {
    // Fields come first, while the holder still keeps everything asleep. Moving top below an
    // active parent then runs onWake and onEnable. The holder goes last, since an object deletes
    // the children it still has. If reading failed, top is null and just the holder goes.
    build.finish();
    Ref<Object> made = top;
    if (top) top->parent(parent);
    destroy(holder);
    return made;
}
}   // namespace

// The file is built below an inactive holder at its place in the tree, so that paths resolve and nothing wakes early.
template <class Read>
static Ref<Object> loadBelow(Object& parent, Read read) {
    Object& holder = world.create("", nullptr);
    holder.setActive(false);
    Build build;
    return wake(build, read(build, holder), holder, parent);
}

Ref<Object> SceneFile::load(std::string_view file, Object& parent) {
    return loadBelow(parent, [&](Build& build, Object& holder) { return build.file(file, holder, 0); });
}

Ref<Object> SceneFile::loadText(std::string_view name, std::string_view xmlText, Object& parent) {
    return loadBelow(parent, [&](Build& build, Object& holder) -> Object* {
        pugi::xml_document xml;
        if (const auto result = xml.load_buffer(xmlText.data(), xmlText.size()); !result) {
            report(name, nullptr, text(result.description(), ", at byte ", result.offset));
            return nullptr;
        }
        return build.document(xml, name, holder, 0);
    });
}

std::vector<std::string> SceneFile::reports() { return std::exchange(problems, {}); }

void SceneFile::report(std::string_view file, const Object* at, std::string_view problem) {
    problems.push_back(at ? text(file, ", ", at->path(), ": ", problem) : text(file, ": ", problem));
    logText(problems.back());
}

void SceneFile::element(std::string name, Maker maker) { makers()[std::move(name)] = std::move(maker); }
void SceneFile::prepare(std::function<void(pugi::xml_document&, std::string_view)> step) {
    steps().push_back(std::move(step));
}
void SceneFile::assetsFolder(std::string folder) { assets = std::move(folder); }
const std::string& SceneFile::assetsFolder() { return assets; }
