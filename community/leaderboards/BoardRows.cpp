#include "community/leaderboards/BoardRows.hpp"

#include "core/Utiliti.hpp"

BoardRow BoardRow::Decode(std::string_view line) {
    BoardRow row;
    for (const auto& pair : Utiliti::split(line, "xLx"))
        if (const auto parts = Utiliti::split(pair, "xCx"); parts.size() == 2) row.fields[parts[0]] = parts[1];
    return row;
}
