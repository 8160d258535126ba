#pragma once
#include <string>
#include <string_view>

namespace ui {

/// Around a name that stands within a text of the other direction.
constexpr std::string_view kNameBegins = "\u2068", kNameEnds = "\u2069";

/// A text for an Arabic screen, whose sentences have their own digits: scores, prices and clocks get them too, and keep
/// their order. Names and wordings in Latin letters ("budi99", "LEVEL 3") stay as they are.
std::string withArabicDigits(std::string_view words);

}   // namespace ui
