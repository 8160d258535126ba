#pragma once
#include <span>

#include "tests/screens/Way.hpp"

/// What is wrong at the stops of these ways, a line each, but for what meant.txt says is meant so.
std::vector<std::string> Faults(std::span<const Way> ways);
/// The screens, popups and pages that no stop has shown; not those that lie within them.
std::vector<std::string> NotReached(std::span<const Way> ways);
