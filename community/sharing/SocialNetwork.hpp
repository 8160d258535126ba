#pragma once
#include <string>
#include <vector>

#include "backend/server/value.hpp"

/// The social network's side of posting. It has none on a desktop, and says so in its own form of answer.
struct SocialNetwork {
    struct Post {
        std::string link, title, description, picture;
    };
    static std::string AppId() { return {}; }
    static std::vector<std::string> Permissions() { return {}; }   ///< of who is signed in: nobody
    /// A map in JSON: "posted" or "did_complete", "cancelled", "error".
    static std::string ShareLink(const Post& /*post*/) {
        return Value(Value::Map{{"posted", false}, {"error", "not available on this computer"}}).json();
    }
};
