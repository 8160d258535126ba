#pragma once
#include "backend/server/rules.hpp"

/// The same for all names that look alike: without what nobody sees, in small letters, and with one letter for those of
/// other scripts and widths that cannot be told from it. Boards show "name | town", so it ends at such a bar.
std::string asSeen(std::string_view name);
bool isBlankName(std::string_view name);   ///< it would look like none
std::string inSmallLetters(std::string_view name);
/// Screens put bars between a name, a town and a time: nobody's own words look like several of them.
std::string withoutBars(std::string_view words);

/// Whether the player may show himself under that name: it does not look like another player's nickname, nor like those
/// kept for moderators. `beside` is any place in the tables of the same build, whose nicknames stand there as seen.
bool mayBear(const Caller& caller, std::string_view name, const Path& beside, TreeDriver& tree);
