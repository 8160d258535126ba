#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <variant>

/// What lies at a place in the backend's tree: nothing, a switch, a number, a text, or a map of such values.
class Value {
public:
    using Map = std::map<std::string, Value, std::less<>>;

    Value() = default;
    Value(bool value) : held_(value) {}
    Value(int value) : held_(int64_t(value)) {}
    Value(int64_t value) : held_(value) {}
    Value(double value);
    Value(const char* value) : held_(std::string(value)) {}
    Value(std::string_view value) : held_(std::string(value)) {}
    Value(std::string value) : held_(std::move(value)) {}
    Value(const std::optional<std::string>& value) {
        if (value) held_ = *value;   // else it is left out of records
    }
    Value(Map value) : held_(std::move(value)) {}

    bool exists() const { return held_.index() != 0; }
    bool isText() const { return asText(); }
    bool isMap() const { return std::holds_alternative<Map>(held_); }

    const std::string* asText() const { return std::get_if<std::string>(&held_); }   ///< none unless it is a text
    /// Its text form: numbers in decimal; empty for nothing and for maps.
    std::string text() const;
    /// A whole number, also one that is written as a text.
    int64_t whole(int64_t otherwise = 0) const;
    /// Its members; none unless it is a map.
    const Map& map() const;
    /// Turns it into a map if it is none.
    Map& makeMap();
    /// The member of that name, or nothing.
    const Value& operator[](std::string_view key) const;

    std::string json() const;
    static std::optional<Value> fromJson(std::string_view json);   ///< nothing when the text is damaged

    bool operator==(const Value&) const = default;
    /// How ordered reads sort: nothing, numbers, texts by their bytes. Maps count as nothing.
    static int compare(const Value& a, const Value& b);

private:
    std::variant<std::monostate, bool, int64_t, double, std::string, Map> held_;
};
