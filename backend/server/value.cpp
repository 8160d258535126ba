/*
 * Converts, compares and spells the values of the tree, and reads them from JSON. Lookups that
 * fail give references to shared empty objects, so they can be chained without checks and insert
 * nothing. Reading goes through a builder that the parser calls for each piece of text, and which
 * puts it straight into its place; writing recurses through the maps. Lists become maps on reading
 * and are written as such: [5,6] comes back as {"0":5,"1":6}.
 */
#include "backend/server/value.hpp"

#include <cmath>
#include <nlohmann/json.hpp>
#include <vector>

#include "engine/base/log.hpp"
#include "engine/base/spelling.hpp"
#include "engine/base/texts.hpp"

// Whole numbers are kept as such, whatever type they came in: 5.0 and 5 are the same value after a restart, too.
Value::Value(double value) {
    // Below this limit a double holds every whole number exactly. Infinity and NaN fail both tests
    // and leave the value as nothing.
    if (std::trunc(value) == value && std::fabs(value) < 9e15) held_ = int64_t(value);
    else if (std::isfinite(value)) held_ = value;
}

std::string Value::text() const {
    if (const auto* t = asText()) return *t;
    if (const auto* n = std::get_if<int64_t>(&held_)) return ::text(*n);
    if (const auto* n = std::get_if<double>(&held_)) return ::text(*n);
    if (const auto* b = std::get_if<bool>(&held_)) return *b ? "true" : "false";
    return {};
}

int64_t Value::whole(int64_t otherwise) const {
    if (const auto* n = std::get_if<int64_t>(&held_)) return *n;
    if (const auto* b = std::get_if<bool>(&held_)) return *b;
    const std::string* t = asText();
    // A fraction is not rounded: 2.5 gives otherwise, as do nothing and maps.
    return t ? numberIn<int64_t>(*t).value_or(otherwise) : otherwise;
}

const Value::Map& Value::map() const {
    // Static, because the reference must outlive the call.
    static const Map none;
    const auto* members = std::get_if<Map>(&held_);
    return members ? *members : none;
}

Value::Map& Value::makeMap() {
    // A plain value that was here is lost; the members of an existing map stay.
    if (!isMap()) held_ = Map();
    return std::get<Map>(held_);
}

const Value& Value::operator[](std::string_view key) const {
    static const Value nothing;
    const Map& members = map();
    const auto found = members.find(key);
    return found == members.end() ? nothing : found->second;
}

int Value::compare(const Value& a, const Value& b) {
    // Switches rank among the numbers, as 0 and 1.
    const auto rank = [](const Value& v) { return !v.exists() || v.isMap() ? 0 : v.isText() ? 2 : 1; };
    const auto number = [](const Value& v) {
        if (const auto* d = std::get_if<double>(&v.held_)) return *d;
        return double(v.whole());
    };
    // Only the sign of the result counts: a text against nothing gives 2.
    if (rank(a) != rank(b)) return rank(a) - rank(b);
    if (rank(a) == 0) return 0;
    if (rank(a) == 2) return std::get<std::string>(a.held_).compare(std::get<std::string>(b.held_));
    return number(a) < number(b) ? -1 : number(a) > number(b);
}

// ---- JSON -----------------------------------------------------------------------------------------------------------

static void write(std::string& out, const Value& value) {
    if (value.isMap()) {
        // Still '{' at the end when no member was written, which then gives "{}". Members that are
        // nothing are left out; only a value that is nothing by itself becomes "null".
        char before = '{';
        for (const auto& [key, member] : value.map()) {
            if (!member.exists()) continue;
            out += before;
            before = ',';
            appendQuoted(out, key);
            out += ':';
            write(out, member);
        }
        out += before == '{' ? "{}" : "}";
    } else if (const auto* text = value.asText()) appendQuoted(out, utf8::isValid(*text) ? *text : utf8::mended(*text));
    else out += value.exists() ? value.text() : "null";
}

std::string Value::json() const {
    std::string out;
    write(out, *this);
    return out;
}

namespace {
/// Builds the value while the text is read: no second tree, no second copy.
struct Builder : nlohmann::json_sax<nlohmann::json> {
    Value root;
    // The way from the root to the innermost open map. The pointers stay valid while members are
    // added, since a std::map does not move its elements.
    std::vector<Value*> open;
    std::string member;
    std::vector<int> items;   // of each open list: its next number; -1 for maps

    bool put(Value value) {
        place() = std::move(value);
        return true;
    }
    Value& place() {
        if (open.empty()) return root;
        // A list makes up its own names, "0", "1" and so on; in a map, key() has set the name just
        // before.
        if (items.back() >= 0) member = text(items.back()++);
        Value::Map& map = open.back()->makeMap();
        // The end is merely a hint: "10" after "9" still lands in its right place. A repeated name
        // gives the member that is there, so its last value wins.
        return map.try_emplace(map.end(), std::move(member))->second;   // our own texts come sorted
    }
    bool begin(int firstItem) {
        Value& map = place();
        map = Value::Map();
        open.push_back(&map);
        items.push_back(firstItem);
        // False stops the parser: the hundredth level is refused, which also bounds the recursion
        // of those who walk the value later.
        return open.size() < 100;
    }
    bool finish() {
        open.pop_back();
        items.pop_back();
        return true;
    }
    bool null() override { return put({}); }
    bool boolean(bool v) override { return put(v); }
    bool number_integer(number_integer_t v) override { return put(int64_t(v)); }
    // What int64_t cannot hold becomes a double and loses its last digits.
    bool number_unsigned(number_unsigned_t v) override { return v <= INT64_MAX ? put(int64_t(v)) : put(double(v)); }
    bool number_float(number_float_t v, const string_t&) override { return put(v); }
    bool string(string_t& v) override { return put(std::move(v)); }
    bool binary(binary_t&) override { return false; }
    bool start_object(size_t) override { return begin(-1); }
    bool key(string_t& name) override {
        member = std::move(name);
        return true;
    }
    bool end_object() override { return finish(); }
    bool start_array(size_t) override { return begin(0); }   // lists are maps from "0" on
    bool end_array() override { return finish(); }
    bool parse_error(size_t, const std::string&, const nlohmann::detail::exception&) override { return false; }
};
}   // namespace

std::optional<Value> Value::fromJson(std::string_view json) {
    Builder builder;
    // What was built before the damage is dropped with the builder. The text "null" does succeed,
    // with a value that is nothing.
    if (!nlohmann::json::sax_parse(json, &builder)) return {};
    return std::move(builder.root);
}
