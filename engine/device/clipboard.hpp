#pragma once
#include <string>

/// The desktop's clipboard; without a window, one of the game's own.
void toClipboard(const std::string& text);
std::string fromClipboard();
