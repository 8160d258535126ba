#pragma once
#include <map>
#include <set>
#include <string>
#include <vector>

/// What only the game's sources can tell, since nothing registers it. Goes by names alone, whatever their class.
struct Sources {
    explicit Sources(const std::string& top);

    std::map<std::string, std::string> singletons;   ///< classes with an `Instance`, and their file
    std::set<std::string> added;                     ///< components that code puts on an object
    std::set<std::string> called;                    ///< functions that code calls
    /// References in classes that code reads but nothing exposes or fills: "name of file".
    std::vector<std::string> referencesNeverSet;
};
