#pragma once
#include <map>
#include <set>
#include <string>

/// Where a key is used first: "assets/screens/home.xml:12".
using UsedKeys = std::map<std::string, std::string>;

/// Keys that code, screens and data name. Those that are put together end in "_": one text at least begins with it.
UsedKeys findUsedKeys(const std::string& root);

/// All characters that the game's fonts have.
std::set<char32_t> lettersOfFonts(const std::string& root);
