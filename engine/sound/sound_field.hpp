#pragma once
#include <algorithm>

#include "engine/base/texts.hpp"
#include "engine/sound/sound.hpp"

/// For Exposed::text: the shipped sound of that name.
template <class Owner>
auto soundField(SoundPtr Owner::* field) {
    return [field](Owner& owner, std::string_view name) { return parse(name, owner.*field); };
}
/// Several, with blanks between their names.
template <class Owner>
auto soundField(std::vector<SoundPtr> Owner::* field) {
    return [field](Owner& owner, std::string_view names) {
        auto& clips = owner.*field;
        clips.clear();
        return std::ranges::all_of(splitAt(names, " "), [&](const std::string& name) {
            return name.empty() || parse(name, clips.emplace_back());
        });
    };
}
