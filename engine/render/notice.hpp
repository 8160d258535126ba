#pragma once
#include <string>

/// A small window with a text, for a game that has none of its own. It needs no OpenGL, which may be what is missing.
namespace notice {
void show(const std::string& message);   ///< until the player has closed it
}   // namespace notice
