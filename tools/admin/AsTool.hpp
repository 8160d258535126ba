#pragma once
#include "backend/server/backend.hpp"

/// While it lives, calls to the backend have the makers' rights. It must not live across a wait.
struct AsTool {
    AsTool() { backend.tools(true); }
    ~AsTool() { backend.tools(false); }
    AsTool(const AsTool&) = delete;
};

/// Sent and forgotten.
inline void WriteAsTool(std::map<Path, Value> records) {
    const AsTool rights;
    backend.update(std::move(records));
}
