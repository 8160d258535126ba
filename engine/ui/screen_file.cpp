/*
 * Turns the elements of screen files into widgets. prepare(), handed to SceneFile as a hook,
 * rewrites the XML in place: a <use> gives way to filled copies of its template's parts, and the
 * templates themselves are taken out at the end. The makers registered under the element names
 * then add the widget that belongs to a name and pass its attributes, sorted by rank, to
 * Node::read. A problem travels back as text, empty when all went well, and is reported with the
 * file's name. Templates are held as pugi handles, which are good only while their document and
 * nodes exist.
 */
#include <algorithm>
#include <map>
#include <pugixml.hpp>

#include "engine/flat/flat_view.hpp"
#include "engine/scene/loader.hpp"
#include "engine/ui/node.hpp"
#include "engine/ui/widgets.hpp"

/// Screen files: what their elements become, and their templates.
namespace ui {
namespace {

// ---- templates ------------------------------------------------------------------------------------------------------

using Values = std::map<std::string, std::string, std::less<>>;
using Templates = std::map<std::string, pugi::xml_node, std::less<>>;
// Counts templates within templates, not nested elements. Without this bound two templates that
// use each other would be expanded without end.
constexpr int kDeepest = 30;

/// Templates that all screens may use.
const Templates& commonTemplates() {
    // The documents must live as long as the handles taken from them. Entries of a std::map never
    // move, so both the document and the returned reference stay valid when another folder is
    // added.
    static std::map<std::string, std::pair<pugi::xml_document, Templates>, std::less<>> byFolder;
    auto& [file, templates] = byFolder[SceneFile::assetsFolder()];
    // A document without nodes counts as not loaded yet, so a missing file is tried again at the
    // next call.
    if (!file.first_child() && file.load_file(text(SceneFile::assetsFolder(), "/screens/common.xml").c_str()))
        for (const auto& node : file.document_element().children("template"))
            templates[node.attribute("name").value()] = node;
    return templates;
}

/// "week-{n}" with n=4 is "week-4"; what has no value becomes nothing.
std::string filled(std::string_view from, const Values& values, Values& used) {
    std::string out;
    while (!from.empty()) {
        // Without a '{' the search for '}' starts at the end of the text and finds nothing, which
        // ends the loop. For "week-{n}" open is 5 and close is 7, so "week-" is copied and "n"
        // looked up.
        const auto open = from.find('{'), close = from.find('}', std::min(open, from.size()));
        if (close == from.npos) break;
        out += from.substr(0, open);
        const auto name = from.substr(open + 1, close - open - 1);
        if (const auto value = values.find(name); value != values.end()) out += value->second;
        // The name is noted even when it has no value: insert() must know that the template asked
        // for it.
        used.emplace(name, "");
        from.remove_prefix(close + 1);
    }
    // What follows the last closed brace is kept as it stands, an unclosed '{' included. Values
    // put in are not searched for braces again.
    return out.append(from);
}

/// Fills the {values} of a template's part. Parts whose `if` has no value go (then it is false), or stay switched off
/// in one that code will copy.
bool fill(pugi::xml_node node, const Values& values, Values& used, bool forCode) {
    for (auto attribute = node.first_attribute(); attribute;) {
        // Taken beforehand, as the attribute may be removed below.
        const auto next = attribute.next_attribute();
        const std::string_view before = attribute.value();
        if (before.find('{') != before.npos) {
            const std::string now = filled(before, values, used);
            // An attribute that came out empty is removed, so that the widget behaves as if it had
            // not been written. An empty `if` must stay, since the step below reads it as false.
            if (now.empty() && std::string_view(attribute.name()) != "if") node.remove_attribute(attribute);
            else attribute.set_value(now.c_str());
        }
        attribute = next;
    }
    if (const auto condition = node.attribute("if")) {
        // Only emptiness is false here: if="no" counts as true.
        const bool dropped = !*condition.value();
        node.remove_attribute(condition);
        if (dropped && !forCode) {
            node.parent().remove_child(node);
            return false;
        }
        // Code may switch the part on later, so it has to exist in the copy.
        if (dropped) node.append_attribute("active").set_value("no");
    }
    for (auto inner = node.first_child(); inner;) {
        // The call below may take this child out of its parent, after which it could not be asked
        // for its sibling.
        const auto next = inner.next_sibling();
        fill(inner, values, used, forCode);
        inner = next;
    }
    return true;
}

// Expands the templates of one screen. It is good for one run: own_ points at template nodes that
// the run removes as its last step.
class Expansion {
public:
    explicit Expansion(std::string_view file) : file_(file) {}

    void run(pugi::xml_node screen) {
        for (const auto& node : screen.children("template")) own_[node.attribute("name").value()] = node;
        // Gathered before anything is expanded, because expanding puts nodes in and takes others
        // out among these very children.
        std::vector<pugi::xml_node> named;
        for (const auto& node : screen.children())
            if (std::string_view(node.name()) != "template") named.push_back(node);
        for (const auto& node : named) expand(node, 0);
        keepForCode(screen);
    }

private:
    // Walks down to each <use>. The depth grows only in insert(), when the parts of a template are
    // expanded in turn.
    void expand(pugi::xml_node node, int depth) {
        if (std::string_view(node.name()) == "use") return insert(node, depth);
        for (auto inner = node.first_child(); inner;) {
            // insert() removes the <use> and puts its copies before it, so the walk goes on behind
            // them; insert() has already expanded those copies itself.
            const auto next = inner.next_sibling();
            expand(inner, depth);
            inner = next;
        }
    }

    /// Puts the template's parts in the place of <use>. What no {value} takes is an attribute of the first part itself.
    void insert(pugi::xml_node use, int depth) {
        const std::string_view name = use.attribute("t").value();
        const pugi::xml_node from = find(name);
        if (!from || depth > kDeepest) {
            SceneFile::report(file_, nullptr,
                              from ? text("templates use each other in a circle: ", name)
                                   : text("there is no template \"", name, "\""));
            use.parent().remove_child(use);
            return;
        }
        // The template's attributes are the defaults and those of <use> overwrite them. As the
        // template's own name is among them, {name} falls back to it when <use> gives none.
        Values values, used;
        for (const auto& one : from.attributes()) values[one.name()] = one.value();
        for (const auto& one : use.attributes()) values[one.name()] = one.value();
        std::vector<pugi::xml_node> parts;
        // Copies go directly before <use>, one after the other, and so keep the template's order.
        // Text between the parts is left behind.
        for (const auto& part : from.children())
            if (part.type() == pugi::node_element) parts.push_back(use.parent().insert_copy_before(part, use));
        // fill() has already taken a refused part out of the document; here its dead handle goes
        // as well, before anything below touches it.
        std::erase_if(parts, [&](const auto& part) { return !fill(part, values, used, false); });
        // With <use t="week" n="4" width="80"/> and a part <button text="{n}"/>, n is used up in
        // the text and width is set on the button. If the first part is itself a <use>, it
        // receives the attribute as a value for its own template.
        for (const auto& one : use.attributes())
            if (!parts.empty() && std::string_view(one.name()) != "t" && !used.contains(one.name()))
                set(parts.front(), one.name(), one.value());
        // Comes after fill(), so that braces in the content of <use> are not filled with this
        // template's values, and before expand(), so that a <use> within that content is expanded
        // too.
        for (auto& part : parts) fillSlots(part, use);
        for (auto& part : parts) expand(part, depth + 1);
        use.parent().remove_child(use);
    }

    // Removes first, because appending alone would leave two attributes of one name.
    static void set(pugi::xml_node node, const char* name, const char* value) {
        node.remove_attribute(name);
        node.append_attribute(name).set_value(value);
    }

    // Each slot gets its own copy of all that stands inside <use>; with nothing inside, the slot
    // just disappears. Copied content is not searched for further slots.
    static void fillSlots(pugi::xml_node node, const pugi::xml_node& use) {
        for (auto inner = node.first_child(); inner;) {
            const auto next = inner.next_sibling();
            if (std::string_view(inner.name()) == "slot") {
                for (const auto& content : use.children()) node.insert_copy_before(content, inner);
                node.remove_child(inner);
            } else {
                fillSlots(inner, use);
            }
            inner = next;
        }
    }

    // The screen's own templates come first and hide common ones of the same name. An empty node
    // means there is none.
    pugi::xml_node find(std::string_view name) const {
        if (const auto found = own_.find(name); found != own_.end()) return found->second;
        const auto& common = commonTemplates();
        const auto found = common.find(name);
        return found == common.end() ? pugi::xml_node() : found->second;
    }

    /// A template of one part also lies in the screen, switched off, for code to copy: it has the template's name.
    void keepForCode(pugi::xml_node screen) {
        pugi::xml_node holder;
        for (const auto& [name, from] : own_) {
            const auto part = from.find_child([](const auto& node) { return node.type() == pugi::node_element; });
            // A template with several parts has no single thing to copy, and one with a slot would
            // lack its content, so both are passed over.
            if (part && !part.next_sibling() && !from.select_node(".//slot")) {
                if (!holder) {
                    holder = screen.append_child("object");   // the last one: parts of the screen are found first
                    holder.append_attribute("name").set_value("templates");
                    holder.append_attribute("active").set_value("no");
                }
                auto copy = holder.append_copy(part);
                Values values, used;
                for (const auto& one : from.attributes()) values[one.name()] = one.value();
                // Only the template's own defaults are at hand here. Parts whose condition fails
                // stay in, switched off.
                fill(copy, values, used, true);
                // A <use> is about to be replaced. Given the name now, it hands it on as {name}
                // instead of the inner template's own name.
                if (std::string_view(copy.name()) == "use") set(copy, "name", name.c_str());
                // This may replace the copy and leave its handle dead, which is why the name is
                // then set on the holder's last child.
                expand(copy, 0);
                set(holder.last_child(), "name", name.c_str());
            }
        }
        // Last of all, as own_ still points at these nodes until here. Gone, they are not taken
        // for elements of the screen.
        while (screen.remove_child("template")) {}
    }

    std::string file_;
    Templates own_;
};

// A file whose root is not <screen> is left as it is.
void prepare(pugi::xml_document& file, std::string_view name) {
    if (const auto screen = file.child("screen")) Expansion(name).run(screen);
}

// ---- elements -------------------------------------------------------------------------------------------------------

const std::map<std::string_view, Happens> kHappenings = {
    {"tap", Happens::Tap},         {"press", Happens::Press},   {"release", Happens::Release},
    {"enter", Happens::Enter},     {"exit", Happens::Exit},     {"drag", Happens::Drag},
    {"changed", Happens::Changed}, {"submit", Happens::Submit}, {"cancel", Happens::Cancel}};

}   // namespace

/// For attributes that switch something off: touch="no".
static std::string readOpposite(std::string_view value, bool& to) {
    // The parse writes here rather than into the target, so a value that cannot be read leaves the
    // target unchanged.
    bool yes = true;
    if (!exposed::parse(value, yes)) return text("\"", value, "\" is neither yes nor no");
    to = !yes;
    return {};
}

/// "UI_WEEK|4"
void Node::readTranslated(std::string_view value) {
    // Expects the text without its '@'. For "UI_WEEK|4" end is 7 and the key "UI_WEEK"; one pass
    // then cuts off 8 characters and adds "4". A bar at the very end adds an empty value.
    auto end = std::min(value.find('|'), value.size());
    const auto key = value.substr(0, end);
    std::vector<std::string> all;
    while (end < value.size()) {
        value.remove_prefix(end + 1);
        end = std::min(value.find('|'), value.size());
        all.emplace_back(value.substr(0, end));
    }
    widget.translate(key, std::move(all));
}

// Gives one attribute to the widget and returns the problem, empty if there is none. The widget
// itself is asked first, so its kind can take a name before the general meanings below see it.
std::string Node::read(std::string_view name, std::string_view value) {
    if (widget.ownAttribute(name, value)) return {};
    if (name == "text") {
        if (value.starts_with('@')) readTranslated(value.substr(1));
        else widget.text(value);
        return {};
    }
    if (name == "state") {
        // An unknown name gives 0, which changes neither set of states and is reported at the end.
        // On and Off go into `own`, the others into `preview`, and the design is chosen from both
        // together.
        const unsigned state = stateNamed(value);
        if (state & (On | Off)) own |= state;
        else preview |= state;
        states = own | preview;
        design = &skin->design(states);
        return state ? std::string() : text("there is no state \"", value, "\"");
    }
    if (name == "verbatim") return exposed::parse(value, verbatim) ? "" : text("\"", value, "\" is neither yes nor no");
    if (name == "touch") return readOpposite(value, letsThrough);
    if (name == "keys") return readOpposite(value, keysPass);
    if (const auto happening = kHappenings.find(name); happening != kHappenings.end()) {
        const Action action(value);
        // The list is copied, extended and put in place as a new one, so whoever shares the old
        // list keeps it unchanged. The action is added even if it has a problem to report.
        auto all = fileHandlers ? *fileHandlers : FileHandlers();
        all.emplace_back(happening->second, action);
        fileHandlers = std::make_shared<FileHandlers>(std::move(all));
        return action.problem();
    }
    return set(name, value);
}

namespace {

/// The loader itself reads these.
bool ofObject(std::string_view name) { return name == "name" || name == "active" || name == "tag" || name == "keep"; }

// Makes the function that builds one kind of widget. The defaults are string literals, so the
// views taken of them below stay good.
template <class Kind>
SceneFile::Maker maker(std::vector<std::pair<const char*, const char*>> defaults) {
    return [defaults = std::move(defaults)](Object& object, const pugi::xml_node& element, std::string_view file) {
        Node& node = object.add<Kind>().node();
        std::vector<std::pair<std::string_view, std::string_view>> attributes;
        // A default counts only where the element is silent: <row> is laid out as a row, while
        // <row layout="col"> never sees that default.
        for (const auto& [name, value] : defaults)
            if (!element.attribute(name)) attributes.emplace_back(name, value);
        for (const auto& one : element.attributes())
            if (!ofObject(one.name())) attributes.emplace_back(one.name(), one.value());
        // Attributes take effect in order of rank, however the file orders them. Stable, so that
        // within one rank defaults come first and the rest keep the file's order.
        std::ranges::stable_sort(attributes, {}, [](const auto& one) { return attributeRank(one.first); });
        // A faulty attribute is reported and the others are still read; the widget stays in either
        // case.
        for (const auto& [name, value] : attributes)
            if (const auto problem = node.read(name, value); !problem.empty())
                SceneFile::report(file, &object, problem);
        return true;
    };
}

// Registers everything while the program's static objects are set up; the value itself serves only
// to make that happen. Elements such as row, col and grid are the same Widget with another default
// layout.
const bool known = [] {
    SceneFile::prepare(prepare);
    SceneFile::element("screen", maker<Widget>({}));
    SceneFile::element("stack", maker<Widget>({}));
    SceneFile::element("row", maker<Widget>({{"layout", "row"}}));
    SceneFile::element("col", maker<Widget>({{"layout", "col"}}));
    SceneFile::element("grid", maker<Widget>({{"layout", "grid"}}));
    SceneFile::element("text", maker<Text>({}));
    SceneFile::element("image", maker<Image>({}));
    SceneFile::element("button", maker<Button>({{"style", "button"}}));
    SceneFile::element("toggle", maker<Toggle>({{"style", "toggle"}}));
    SceneFile::element("segment", maker<Segment>({{"layout", "row"}}));
    SceneFile::element("slider", maker<Slider>({}));
    SceneFile::element("progress", maker<Progress>({{"style", "progress"}}));
    SceneFile::element("scroll", maker<Scroll>({{"layout", "col"}}));
    SceneFile::element("input", maker<InputField>({{"style", "field"}}));
    SceneFile::element("panel", maker<Popup>({}));
    SceneFile::element(
        "popup", maker<Popup>({{"covers", "yes"}, {"motion", "pop"}, {"dim", "shade/62"}, {"layer", "100"}}));
    SceneFile::element("spark", maker<Spark>({}));
    SceneFile::element("flat", maker<FlatView>({}));
    SceneFile::element("joystick", maker<Joystick>({}));
    return true;
}();

}   // namespace
}   // namespace ui
