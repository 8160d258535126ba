#pragma once
#include <optional>
#include <string>
#include <string_view>

/// Whole files and the folders they lie in. Safe on every thread.

/// The bytes of a file, or nothing when it cannot be read.
std::optional<std::string> readFile(const std::string& path);

/// Writes through a temporary file, syncs and renames: a kill or a full disk leaves the old file whole.
/// Only the player may read what is written. Returns why it failed, or nothing.
[[nodiscard]] std::string writeFile(const std::string& path, std::string_view bytes);

/// Whether a text from outside can be the name of a file: no folders in it, not hidden, no control characters.
bool isFileName(std::string_view name);

/// Where everything of this player lies. It exists; `--data DIR` chooses another one.
const std::string& dataFolder();
void dataFolder(std::string folder);
