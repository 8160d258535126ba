#pragma once
#include <string>
#include <string_view>

/// Arabic as the game shows it: without the marks of short vowels, digits as Arabic writes them. Letters are joined and
/// put in order where texts are drawn, so that lines still break; the places {0} stay, to be filled later.
std::string ShapeArabic(std::string_view text);
