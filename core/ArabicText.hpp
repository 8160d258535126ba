#pragma once
#include <string>
#include <string_view>

/// Arabic as the game shows it: without the marks of short vowels, digits as Arabic writes them. Letters are joined and
/// put in order where texts are drawn, so that lines still break and places can still be filled.
std::string ShapeArabic(std::string_view text);
