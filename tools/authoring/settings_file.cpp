/*
 * Makes one line of each setting, with key and divider before the value, and leaves out a value
 * that holds the divider itself, since its line would then contain it more than once.
 */
#include "tools/authoring/settings_file.hpp"

#include <algorithm>

#include "engine/base/log.hpp"

std::vector<std::string> SettingsLines(const Value& settings) {
    constexpr std::string_view divider = "xSettinganx";
    std::vector<std::string> lines;
    for (const auto& [key, setting] : settings.map()) {
        std::string value = setting.text();
        std::ranges::replace_if(value, [](char c) { return c == '\n' || c == '\r'; }, ' ');
        if (value.find(divider) == value.npos) lines.push_back(text(key, divider, value));
        else logLine(key, " holds \"", divider, "\" and was left out of the settings file.");
    }
    return lines;
}
