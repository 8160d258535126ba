#pragma once
#include <map>
#include <string>
#include <string_view>

/// A row of a board in its text form: keyxCxvaluexLxkeyxCxvalue.
struct BoardRow {
    std::map<std::string, std::string, std::less<>> fields;
    static BoardRow Decode(std::string_view line);
};
