#pragma once
#include <string>
#include <vector>

// The store's password is made by chance at the first start. It lies in two files of the player's folder that nobody
// else may read; the second one also keeps every other password that the first has held.

/// The one that saves are written with. Throws when it can be neither read nor written: nothing is saved under a
/// password that would be lost.
std::string StorePassword();
/// All that a save may have been written with, the likeliest first.
std::vector<std::string> KnownStorePasswords();
/// This one opens the save: it is used from now on, and both files get it back.
void KeepStorePassword(const std::string& password);
/// None opens the save: both files are kept as they are, beside those that the game goes on with.
void KeepDamagedStorePasswords();
