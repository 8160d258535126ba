#pragma once
#include <string_view>

class BundleTeam;
class Widget;

/// What all lists of teams share.
struct TeamList {
    /// One national team is left out where the server says so; all others are always listed.
    static bool Shows(int team);
    /// Whether a name stands before another one, as lists of the player's language have it: by letters, then accents,
    /// then capitals; Chinese ones by pinyin, Japanese ones by sound.
    static bool Before(std::string_view name, std::string_view other);
    /// Name and small crest of a team, as the player has them, into the "title" and "logo" of its row.
    static void Fill(Widget& row, BundleTeam& team);
    static void Fill(Widget& row, int team);   ///< once its record has been read
};
