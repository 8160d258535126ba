#pragma once
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace authoring {

/// A package, competition or team as the game reads it: keys in the order in which they were first set.
class Record {
public:
    using Value = std::variant<std::string, int>;
    struct Entry {
        std::string key;
        Value value;
    };

    /// A key that is there already keeps its place.
    void set(std::string_view key, Value value);
    /// Moves a key so that it follows another one.
    void moveBehind(std::string_view key, std::string_view other);
    bool has(std::string_view key) const { return find(key); }
    /// The value's text form; empty when there is none.
    std::string text(std::string_view key) const;
    /// The whole number that the value's text form holds, or `otherwise`.
    int number(std::string_view key, int otherwise = 0) const;
    const std::vector<Entry>& entries() const { return entries_; }
    /// One line a key: "nama ==> Bali Taksu".
    std::string fileText() const;

private:
    const Entry* find(std::string_view key) const;
    std::vector<Entry> entries_;
};

/// Records of one writer by their keys ("121", "401/ID"), in the order in which they are written.
class RecordBook {
public:
    using Entry = std::pair<std::string, Record>;
    void add(std::string key, Record record);   ///< a later record replaces an earlier one at its place
    const Record& operator[](std::string_view key) const;
    auto begin() const { return entries_.begin(); }
    auto end() const { return entries_.end(); }
    size_t size() const { return entries_.size(); }

private:
    std::vector<Entry> entries_;
};

}   // namespace authoring
