#pragma once
#include <string>

/// The players' chat in the hands of a backend's operator. Each tells what came of it, and whether it went well.
class Messages {
public:
    static bool List();   ///< oldest first; those that wait for a moderator say so

    // Of one message, by its place, or of a player's all, by his install id.
    static bool Approve(const std::string& which);
    static bool Delete(const std::string& which);   ///< or whatever record the jobs have left out, by its place

    /// The right to use a moderator's name and view. An install id stands in the player's profile.
    static bool Appoint(const std::string& install);
    static bool Dismiss(const std::string& install);
};
