#pragma once
#include "backend/server/rules.hpp"

/// A player's record comes again, because his game was closed before the answer. It counts once, and nothing is wrong.
struct Repeated : Refused {
    using Refused::Refused;
};
