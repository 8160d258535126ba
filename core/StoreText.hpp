#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "core/TextMap.hpp"

/// Persistent values by their keys. One without a value is known but not saved.
using StoreValues = TextMap<std::optional<std::string>>;

/// All values as one text: key x_CGGC_x value, entries joined by x_RGGR_x.
namespace store_text {
std::string write(const StoreValues& values);
/// Whether it can be one. What another password makes of a save is not.
bool isOne(std::string_view text);
/// Entries in the order of the text. One without a value comes with an empty one, one with several is skipped.
void read(std::string_view text, const std::function<void(std::string key, std::string value)>& entry);
}   // namespace store_text
