#pragma once
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "backend/server/path.hpp"
#include "backend/server/value.hpp"
#include "tests/challenges/ChallengeBench.hpp"

/// Something that a player does, and that changes what he owns or has achieved.
struct Deed {
    std::string_view name;
    void (*approach)(ChallengeBench&);    ///< from the home screen to where it begins; that changes no possession
    std::vector<std::string_view> taps;   ///< the deed itself
    enum { Repeatable, Once } kind;
    size_t decisiveTaps = taps.size();   ///< after so many it must have counted
};
std::span<const Deed> Deeds();

/// The game on a saved game of its own, at the home screen. One a process.
class Owner : public ChallengeBench {
public:
    explicit Owner(const std::string& folder);

    /// Makes the saved game from which every deed can be done.
    void Prepare();
    void Do(const Deed& deed);
    /// Presses what is still there of its buttons.
    void TryAgain(const Deed& deed);
    /// All that deeds change, in the store and in the backend, by name.
    Value Possessions();

private:
    Value InBackend(const Path& place);
};
