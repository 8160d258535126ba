#pragma once
#include <string_view>

/// Swaps to the old scene of that name at the end of the frame. The names of the match lead to the game itself.
void LoadOldScene(std::string_view name);
