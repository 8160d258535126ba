/*
 * Turns the attributes of screen files into functions that write into a Design, and works out from
 * them how a widget looks in a given set of states. Skin::set cuts off a state such as "hover.",
 * finds the reader for the rest in a table and lets it read the value once; Skin::change keeps the
 * function that comes out. Skin::design replays the kept functions on a fresh Design and remembers
 * the result until the next change.
 */
#include "engine/ui/look.hpp"

#include <algorithm>
#include <map>

#include "engine/scene/exposed.hpp"

namespace ui {
namespace {

using Apply = std::function<void(Design&)>;
/// Reads a value once; what comes out sets it. Nothing: the value has the wrong form.
using Reader = Apply (*)(std::string_view);

// The member is a template argument, not a capture, so that readers built on this are plain
// functions that fit a Reader. No value gives an empty Apply, which Skin::set reports.
template <auto Group, auto Member, class Value>
Apply setter(const std::optional<Value>& value) {
    if (!value) return {};
    return [value = *value](Design& d) { d.*Group.*Member = value; };
}
template <auto Member>
Apply placeSize(std::string_view v) {
    return setter<&Design::place, Member>(Theme::size(v));
}
template <auto Member>
Apply lookSize(std::string_view v) {
    return setter<&Design::look, Member>(Theme::size(v));
}
template <auto Member>
Apply lookColour(std::string_view v) {
    return setter<&Design::look, Member>(Theme::colour(v));
}
template <auto Group, auto Member, class Value>
Apply parsed(std::string_view v) {
    Value value{};
    return setter<Group, Member>(exposed::parse(v, value) ? std::optional(value) : std::nullopt);
}
template <auto Member>
Apply placeNumber(std::string_view v) {
    return parsed<&Design::place, Member, int>(v);
}
template <auto Member>
Apply placeSwitch(std::string_view v) {
    return parsed<&Design::place, Member, bool>(v);
}

template <class Value>
using Words = std::map<std::string_view, Value>;
template <class Value>
std::optional<Value> chosen(const Words<Value>& words, std::string_view v) {
    const auto found = words.find(v);
    return found == words.end() ? std::nullopt : std::optional(found->second);
}

const Words<Flow> kFlows = {{"stack", Flow::Stack}, {"row", Flow::Row}, {"col", Flow::Column}, {"grid", Flow::Grid}};
const Words<Stand> kStands = {
    {"start", Stand::Start},
    {"center", Stand::Centre},
    {"end", Stand::End},
    {"stretch", Stand::Stretch},
    {"between", Stand::Between}};
const Words<Side> kSides = {{"start", Side::Start}, {"center", Side::Centre}, {"end", Side::End}};
// Across first, then down: "wide-top" stretches in x and stands at the start in y.
const Words<std::pair<Stand, Stand>> kAnchors = {
    {"top-left", {Stand::Start, Stand::Start}},    {"top", {Stand::Centre, Stand::Start}},
    {"top-right", {Stand::End, Stand::Start}},     {"left", {Stand::Start, Stand::Centre}},
    {"center", {Stand::Centre, Stand::Centre}},    {"right", {Stand::End, Stand::Centre}},
    {"bottom-left", {Stand::Start, Stand::End}},   {"bottom", {Stand::Centre, Stand::End}},
    {"bottom-right", {Stand::End, Stand::End}},    {"fill", {Stand::Stretch, Stand::Stretch}},
    {"wide-top", {Stand::Stretch, Stand::Start}},  {"wide", {Stand::Stretch, Stand::Centre}},
    {"wide-bottom", {Stand::Stretch, Stand::End}}, {"tall-left", {Stand::Start, Stand::Stretch}},
    {"tall", {Stand::Centre, Stand::Stretch}},     {"tall-right", {Stand::End, Stand::Stretch}},
};
// One bit a corner, clockwise from the top left: 1, 2, 4, 8. So "top" is 1 + 2, "right" 2 + 4,
// "bottom" 4 + 8 and "left" 8 + 1.
const Words<unsigned> kCorners = {{"all", 15}, {"none", 0}, {"top", 3}, {"bottom", 12}, {"left", 9}, {"right", 6}};

/// One number for all sides, two for top-and-bottom and the sides, or four from the top clockwise.
Apply pad(std::string_view v) {
    std::vector<float> n;
    while (!v.empty()) {
        // After the last space find returns npos, which is cut to the length; end + 1 would then
        // lie past the end, hence the second min below.
        const auto end = std::min(v.find(' '), v.size());
        const auto one = Theme::size(v.substr(0, end));
        if (!one) return {};
        n.push_back(*one);
        v.remove_prefix(std::min(end + 1, v.size()));
    }
    if (n.size() != 1 && n.size() != 2 && n.size() != 4) return {};
    const size_t count = n.size();
    // The remainder repeats what was not given: "4 8" becomes 4, 8, 4, 8. An empty value was
    // turned away above, so count is not 0.
    const std::array<float, 4> all{n[0], n[1 % count], n[2 % count], n[3 % count]};
    return [all](Design& d) { d.place.pad = all; };
}

Apply at(std::string_view v) {
    const auto anchor = chosen(kAnchors, v);
    if (!anchor) return {};
    return [anchor = *anchor](Design& d) { std::tie(d.place.atX, d.place.atY) = anchor; };
}

Apply type(std::string_view v) {
    const auto* type = Theme::type(v);
    if (!type) return {};
    // Only the pointer is kept, so the text type has to outlive the designs that use it.
    return [type](Design& d) { d.place.type = type; };
}

Apply fill(std::string_view v) {
    const auto colour = Theme::colour(v);
    if (!colour) return {};
    // Sets both, so one colour is enough for an even fill. A fill2 has to be applied after it or
    // is overwritten.
    return [colour = *colour](Design& d) { d.look.fill = d.look.fill2 = colour; };
}

Apply ink(std::string_view v) {
    const auto colour = Theme::colour(v);
    if (!colour) return {};
    return [colour = *colour](Design& d) {
        d.look.ink = colour;
        d.look.hasInk = true;
    };
}

Apply direction(std::string_view v) {
    if (v != "h" && v != "v") return {};
    return [sideways = v == "h"](Design& d) { d.look.sideways = sideways; };
}

/// Pictures and patterns are looked for when they are first drawn.
template <auto Member>
Apply name(std::string_view v) {
    // A copy, since the function may run when the text behind v is gone.
    return [value = std::string(v)](Design& d) { d.look.*Member = value; };
}

const std::map<std::string_view, Reader> kAttributes = {
    // place
    {"w", placeSize<&Place::w>},
    {"h", placeSize<&Place::h>},
    {"most", placeSize<&Place::most>},
    {"grow", placeSize<&Place::grow>},
    {"basis", placeSize<&Place::basis>},
    {"pad", pad},
    {"gap", placeSize<&Place::gap>},
    {"dx", placeSize<&Place::dx>},
    {"dy", placeSize<&Place::dy>},
    {"at", at},
    {"cols", placeNumber<&Place::cols>},
    {"layer", placeNumber<&Place::layer>},
    {"layout", [](std::string_view v) { return setter<&Design::place, &Place::flow>(chosen(kFlows, v)); }},
    {"align", [](std::string_view v) { return setter<&Design::place, &Place::align>(chosen(kStands, v)); }},
    {"pack", [](std::string_view v) { return setter<&Design::place, &Place::pack>(chosen(kStands, v)); }},
    {"ltr", placeSwitch<&Place::leftToRight>},
    // letters
    {"type", type},
    {"scale", placeSize<&Place::scale>},
    {"wrap", placeSwitch<&Place::wrap>},
    {"lines", placeNumber<&Place::lines>},
    {"marks", placeSwitch<&Place::marks>},
    {"talign", [](std::string_view v) { return setter<&Design::place, &Place::side>(chosen(kSides, v)); }},
    // look
    {"fill", fill},
    {"fill2", lookColour<&Look::fill2>},
    {"dir", direction},
    {"light", lookSize<&Look::light>},
    {"line", lookColour<&Look::line>},
    {"lineW", lookSize<&Look::lineWidth>},
    {"radius", lookSize<&Look::radius>},
    {"corners", [](std::string_view v) { return setter<&Design::look, &Look::corners>(chosen(kCorners, v)); }},
    {"shadow", [](std::string_view v) { return setter<&Design::look, &Look::shadow>(Theme::shadow(v)); }},
    {"glow", lookColour<&Look::glow>},
    {"pattern", name<&Look::pattern>},
    {"patternInk", lookColour<&Look::patternInk>},
    {"skew", lookSize<&Look::skew>},
    {"alpha", lookSize<&Look::alpha>},
    {"zoom", lookSize<&Look::zoom>},
    {"ink", ink},
    {"src", name<&Look::picture>},
    {"flip", parsed<&Design::look, &Look::flip, bool>},
};

const Words<unsigned> kStates = {
    {"on", On}, {"hover", Hover}, {"focus", Focus}, {"press", Press}, {"off", Off}, {"keys", Keys}};

}   // namespace

unsigned stateNamed(std::string_view name) { return chosen(kStates, name).value_or(0); }

// Gives 0 for the style, 1 for "fill", 2 for other plain names, 3 for "hover.fill" and 4 for
// "hover.fill2". Set in another order, a plain attribute would wipe what was said for its states,
// and fill would cover fill2.
int attributeRank(std::string_view name) {
    if (name == "style") return 0;
    const int state = name.find('.') == name.npos ? 0 : 2;
    const bool fill = name == "fill" || name.ends_with(".fill");   // before fill2
    return 1 + state + (fill ? 0 : 1);
}

std::string Skin::set(std::string_view attribute, std::string_view value) {
    if (attribute == "style") {
        const auto* style = Theme::style(value);
        if (!style) return text("there is no style \"", value, "\"");
        std::string problem;
        // Each entry goes through set, so it may name a state and can be replaced later. A wrong
        // one does not stop the rest; the last problem is returned.
        for (const auto& [name, own] : *style)
            if (auto wrong = set(name, own); !wrong.empty()) problem = text("style ", value, ": ", wrong);
        return problem;
    }
    unsigned state = 0;
    auto plain = attribute;
    if (const auto dot = attribute.find('.'); dot != attribute.npos) {
        state = stateNamed(attribute.substr(0, dot));
        // An unknown state must stop here: change would take 0 as "no state" and wipe the
        // attribute in all of them.
        if (!state) return text("there is no state \"", attribute.substr(0, dot), "\"");
        plain = attribute.substr(dot + 1);
    }
    const auto known = kAttributes.find(plain);
    if (known == kAttributes.end()) return text("there is no attribute \"", attribute, "\"");
    auto apply = known->second(value);
    // Comes before change, so a value of the wrong form leaves the former one in force.
    if (!apply) return text(attribute, "=\"", value, "\" has the wrong form");
    change(plain, std::move(apply), state);
    return {};
}

void Skin::change(std::string_view attribute, std::function<void(Design&)> apply, unsigned state) {
    // A plain "fill" also removes "hover.fill", while "hover.fill" removes only an earlier
    // "hover.fill".
    std::erase_if(changes_, [&](const Change& c) { return c.attribute == attribute && (c.state == state || !state); });
    changes_.push_back({state, std::string(attribute), std::move(apply)});
    // Destroys the designs handed out so far. Whoever keeps a pointer to one has to ask design
    // again, as Node::change and Node::set do.
    made_.clear();
}

unsigned Skin::statesThatMatter() const {
    unsigned all = 0;
    for (const Change& c : changes_) all |= c.state;
    return all;
}

const Design& Skin::design(unsigned states) const {
    // With changes for Hover alone, Hover | Focus (3) becomes 1. States that change nothing thus
    // share one Made, and callers can tell from an equal address that nothing differs.
    states &= statesThatMatter();
    for (const auto& made : made_)
        if (made->states == states) return made->design;
    // Allocated one by one, so that designs stay where they are when made_ grows.
    auto& made = made_.emplace_back(new Made{states, {}});
    // 0 passes the test below whatever the states are, so what holds always is applied first and
    // each later state writes over it.
    for (const unsigned state : {0u, +Keys, +Hover, +Focus, +On, +Press, +Off})
        for (const Change& c : changes_)
            if (c.state == state && (state & states) == state) c.apply(made->design);
    return made->design;
}

Look mix(const Look& from, const Look& to, float share) {
    Look look = to;   // what has no between changes at once
    for (const auto colour : {&Look::fill, &Look::fill2, &Look::line, &Look::glow, &Look::patternInk, &Look::ink}) {
        const Colour a = from.*colour, b = to.*colour;   // what cannot be seen has no colour to blend with
        // From transparent black to opaque red, the start is red.faded(0) and not black, so no
        // dark tone shows on the way.
        look.*colour = ::mix(a.a > 0 ? a : b.faded(0), b.a > 0 ? b : a.faded(0), share);
    }
    for (const auto number : {&Look::light, &Look::lineWidth, &Look::radius, &Look::skew, &Look::alpha, &Look::zoom})
        look.*number = ::mix(from.*number, to.*number, share);
    return look;
}

}   // namespace ui
