#pragma once
#include <string>
#include <string_view>
#include <vector>

/// The parts between the dividers, empty ones too.
std::vector<std::string> splitAt(std::string_view text, std::string_view divider);

/// Texts are UTF-8 everywhere; these count in characters, not in bytes.
namespace utf8 {
bool isValid(std::string_view text);
/// With the replacement sign in place of each byte that belongs to no character.
std::string mended(std::string_view text);
/// With a blank for each control character but those kept: some move about whoever reads them in a terminal. Accents
/// that are piled up over a letter, and so over the lines above, go.
std::string printable(std::string_view text, std::string_view kept = {});
int characters(std::string_view text);
/// Whether a sign leaves a mark where it stands: blanks, controls, joiners and fillers do not.
bool isSeen(char32_t sign);
bool showsAnything(std::string_view text);
/// Without signs that nobody sees and piles of accents, and with " " for every blank. Joiners stay where words and
/// emoji need them.
std::string visible(std::string_view text);
/// As a reader counts them: "की" is one letter, and so is a family of emoji.
size_t letters(std::string_view text);
/// As UTF-16 counts them: two for an emoji. Limits of names and messages are given so.
size_t units(std::string_view text);
std::string_view firstCharacters(std::string_view text, int count);
/// At most so many bytes, and no half character.
std::string_view firstBytes(std::string_view text, size_t count);
}   // namespace utf8
