#pragma once
#include <string>

/// The store's password: made by chance at the first start, in a file of the player's folder that nobody else may read.
/// Throws when it can be neither read nor written: nothing is saved under a password that would be lost.
std::string StorePassword();
