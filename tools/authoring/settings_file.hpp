#pragma once
#include <string>
#include <vector>

#include "backend/server/value.hpp"

/// The lines of the shipped file "settingan": a new player's settings when the game is not to ask the server first.
/// A line break within a value would cut it, so it becomes a blank.
std::vector<std::string> SettingsLines(const Value& settings);
