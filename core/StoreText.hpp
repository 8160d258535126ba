#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>

struct TextHash {   // look-ups by string_view make no copy
    using is_transparent = void;
    size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
};
/// Persistent values by their keys. One without a value is known but not saved.
using StoreValues = std::unordered_map<std::string, std::optional<std::string>, TextHash, std::equal_to<>>;

/// All values as one text: key x_CGGC_x value, entries joined by x_RGGR_x.
namespace store_text {
std::string write(const StoreValues& values);
/// Entries in the order of the text. One without a value comes with an empty one, one with several is skipped.
void read(std::string_view text, const std::function<void(std::string key, std::string value)>& entry);
}   // namespace store_text
