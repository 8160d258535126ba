/*
 * Answers questions about the theme by name: colours, sizes, shadows, text types, styles and kinds
 * of spark. The first question that needs the file reads theme.xml as a whole into maps, and later
 * ones only look up. Colours are read before the sparks, whose inks refer to them by name. What is
 * not found comes back empty, save in the free function colour(), which checks that the name is
 * known. Pointers that are handed out lead into these maps and last as long as `loaded` keeps
 * them.
 */
#include "engine/ui/theme.hpp"

#include <map>
#include <memory>
#include <pugixml.hpp>

#include "engine/scene/exposed.hpp"
#include "engine/scene/loader.hpp"

namespace {

constexpr const char* kFile = "theme.xml";

// Everything here is a copy, as the XML document is gone once theme() has read it. The transparent
// std::less<> lets a string_view be looked up without making a string.
struct Loaded {
    std::map<std::string, Colour, std::less<>> colours;
    std::map<std::string, float, std::less<>> sizes;
    std::map<std::string, Shade, std::less<>> shadows;
    std::map<std::string, TextType, std::less<>> types;
    std::map<std::string, Theme::Attributes, std::less<>> styles;
    std::map<std::string, SparkKind, std::less<>> sparks;
};
std::unique_ptr<Loaded> loaded;

std::optional<Colour> hex(std::string_view digits) {
    uint32_t value = 0;
    const auto end = digits.data() + digits.size();
    const auto result = std::from_chars(digits.data(), end, value, 16);
    // Exactly six digits, all of them read: "#FF8000" gives 255, 128, 0, while "#F80" and
    // "#FF80zz" give nothing. With six digits no part can exceed 255.
    if (digits.size() != 6 || result.ec != std::errc() || result.ptr != end) return {};
    return rgb(int(value >> 16), int(value >> 8 & 255), int(value & 255));
}

// Takes "#RRGGBB" or a known name, either with a percentage behind a slash: "shade/62" is the
// colour shade faded to 0.62. It is given the theme instead of calling theme(), since it also
// serves while that is still being filled.
std::optional<Colour> readColour(const Loaded& theme, std::string_view name) {
    const auto slash = name.find('/');
    const auto plain = name.substr(0, slash);
    std::optional<Colour> found;
    if (plain.starts_with('#')) found = hex(plain.substr(1));
    else if (const auto known = theme.colours.find(plain); known != theme.colours.end()) found = known->second;
    if (!found || slash == name.npos) return found;
    float percent = 0;
    // A percentage that cannot be read spoils the whole colour instead of being passed over.
    if (!exposed::parse(name.substr(slash + 1), percent)) return {};
    return found->faded(percent / 100);
}

void readTokens(Loaded& theme, const pugi::xml_node& file) {
    for (const auto& group : file.children("colours"))
        for (const auto& one : group.attributes()) {
            // Colours are entered in the file's order, so one may be built on another above it,
            // but not on one further down. A colour that fails is reported and left out; the
            // others are still read.
            if (const auto value = readColour(theme, one.value())) theme.colours[one.name()] = *value;
            else SceneFile::report(kFile, nullptr, text("the colour ", one.name(), " is no \"#RRGGBB\""));
        }
    for (const auto& group : file.children("sizes"))
        for (const auto& one : group.attributes()) theme.sizes[one.name()] = one.as_float();
    // The level stays text, so it need not be a number. Missing figures become 0.
    for (const auto& one : file.children("shadow"))
        theme.shadows[one.attribute("level").value()] = {
            one.attribute("blur").as_float(), one.attribute("drop").as_float(), one.attribute("strength").as_float()};
}

// Attributes that are missing get the defaults written here, so a type needs to name only what
// differs from them.
TextType readType(const pugi::xml_node& node) {
    TextType type;
    type.name = node.attribute("name").value();
    type.style.size = node.attribute("size").as_float(15.5f);
    type.style.weight = node.attribute("weight").as_int(500);
    type.style.width = node.attribute("width").as_int(100);
    type.style.slanted = node.attribute("slanted").as_bool();
    type.style.capitals = node.attribute("capitals").as_bool();
    type.style.spacing = node.attribute("spacing").as_float();
    type.smallest = node.attribute("smallest").as_float(1);
    return type;
}

std::vector<std::string> words(std::string_view list) {
    std::vector<std::string> all;
    exposed::assign(all, list);
    return all;
}

SparkKind readSpark(const Loaded& theme, const pugi::xml_node& node) {
    SparkKind kind;
    kind.name = node.attribute("name").value();
    kind.art = words(node.attribute("art").value());
    // An unknown ink becomes a default Colour without a report. It keeps its place in the list, so
    // the share of sprites that the other inks get does not change.
    for (const auto& name : words(node.attribute("inks").value()))
        kind.inks.push_back(readColour(theme, name).value_or(Colour{}));
    // The value that a new SparkKind already has serves as the default for a missing attribute.
    kind.count = node.attribute("count").as_int(kind.count);
    kind.life_s = node.attribute("life").as_float(kind.life_s);
    kind.over_s = node.attribute("over").as_float(kind.over_s);
    kind.size = node.attribute("size").as_float(kind.size);
    kind.spread = node.attribute("spread").as_float(kind.spread);
    kind.speed = node.attribute("speed").as_float(kind.speed);
    kind.gravity = node.attribute("gravity").as_float(kind.gravity);
    kind.inwards = node.attribute("inwards").as_bool();
    kind.loops = node.attribute("loops").as_bool();
    return kind;
}

const Loaded& theme() {
    if (loaded) return *loaded;
    // Set before the file is read, so a file that fails is reported once and not tried again. The
    // maps then keep what could be read, perhaps nothing.
    loaded = std::make_unique<Loaded>();
    pugi::xml_document xml;
    if (const auto result = xml.load_file(text(SceneFile::assetsFolder(), "/", kFile).c_str()); !result)
        SceneFile::report(kFile, nullptr, text(result.description(), ", at byte ", result.offset));
    const auto file = xml.document_element();
    readTokens(*loaded, file);
    // Of two types with the same name the later one replaces the earlier.
    for (const auto& node : file.children("type")) loaded->types[node.attribute("name").value()] = readType(node);
    for (const auto& node : file.children("spark"))
        loaded->sparks[node.attribute("name").value()] = readSpark(*loaded, node);
    for (const auto& node : file.children("style")) {
        // A style that appears twice is not replaced: the later attributes are added behind the
        // earlier ones, in the file's order.
        auto& style = loaded->styles[node.attribute("name").value()];
        for (const auto& one : node.attributes())
            if (std::string_view(one.name()) != "name") style.emplace_back(one.name(), one.value());
    }
    return *loaded;
}

// Null if the name is missing. Entries of a std::map do not move, so the pointer outlasts later
// additions to the map.
template <class Map>
auto* lookUp(const Map& map, std::string_view name) {
    const auto found = map.find(name);
    return found == map.end() ? nullptr : &found->second;
}

}   // namespace

std::optional<Colour> Theme::colour(std::string_view name) { return readColour(theme(), name); }
// A plain number stands for itself and does not touch the theme: "12" is 12, and only what is no
// number is looked up as a name.
std::optional<float> Theme::size(std::string_view name) {
    float number = 0;
    if (exposed::parse(name, number)) return number;
    const auto* found = lookUp(theme().sizes, name);
    return found ? std::optional(*found) : std::nullopt;
}
std::optional<Shade> Theme::shadow(std::string_view level) {
    // "0" means no shadow and needs no entry in the file.
    if (level == "0") return Shade{};
    const auto* found = lookUp(theme().shadows, level);
    return found ? std::optional(*found) : std::nullopt;
}
const TextType* Theme::type(std::string_view name) { return lookUp(theme().types, name); }
const Theme::Attributes* Theme::style(std::string_view name) { return lookUp(theme().styles, name); }
const SparkKind* Theme::spark(std::string_view name) { return lookUp(theme().sparks, name); }

// For names that must exist. Where a missing colour is to be handled, Theme::colour returns an
// empty optional instead.
Colour colour(std::string_view name) {
    const auto found = Theme::colour(name);
    check(found.has_value(), "the theme has no colour \"", name, "\"");
    return *found;
}
