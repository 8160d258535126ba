#pragma once
#include <string>
#include <string_view>

namespace ui {

/// A text for an Arabic screen, whose sentences have their own digits: scores, prices and clocks get them too. The
/// first team's goals stand on the right, as the team does. Names and wordings in Latin letters ("budi99", "LEVEL 3")
/// stay as they are.
std::string withArabicDigits(std::string_view words);
/// A name as it stands in an Arabic sentence: "Legend 2010" keeps its order and its digits.
std::string withinArabic(const std::string& name);
/// The same in a sentence that runs from the left: a Hebrew or Arabic name turns nothing round but itself.
std::string withinLeftToRight(const std::string& name);

}   // namespace ui
