/*
 * Turns the rows of the competitions table into records, replacing the names of team lists by the
 * lists themselves. Competitions() picks the rows of one writer, Competition() builds a record
 * from each, and TeamList() supplies the full field, the featured teams and the pools of the cup
 * rounds.
 */
#include "engine/base/log.hpp"
#include "engine/base/texts.hpp"
#include "tools/authoring/catalogue.hpp"

namespace authoring {

namespace {
constexpr int kQuarterFinal = 8, kSemiFinal = 4, kFinal = 2;
}

std::string Catalogue::TeamList(std::string_view name, bool favorit, int favNum) const {
    const auto& list = lists.find("name", name);
    const auto cell = [&](std::string_view column) { return list.has(column) ? list[column] : std::string(); };
    // Without favorit the round is ignored. With it, 4 reads the column "favorit4", a missing
    // column gives an empty text, and so does a round such as 16.
    if (!favorit) return list["full"];
    switch (favNum) {
    case -1:            return list.has("favorit") ? list["favorit"] : list["full"];
    case kFinal:        return cell("favorit2");
    case kSemiFinal:    return cell("favorit4");
    case kQuarterFinal: return cell("favorit8");
    default:            return {};
    }
}

RecordBook Catalogue::Competitions(std::string_view writer) const {
    RecordBook book;
    for (const auto& row : competitions)
        if (row["writer"] == writer) book.add(row["id"], Competition(row));
    // A misspelt writer would otherwise pass as an empty book.
    check(book.size() > 0, "no competitions of ", writer);
    return book;
}

Record Catalogue::Competition(const Table::Row& row) const {
    Record match;
    match.set("v", row.number("v"));
    match.set("nama", row["nama"]);
    match.set("nama_en", row["nama"]);
    match.set("chat_channel_id", row["id"]);
    match.set("logo", row["logo"]);
    match.set("frame", row["frame"]);
    match.set("tim", TeamList(row["tim"]));
    // The word "favorit" in the cell asks for the featured teams; another entry repeats the full
    // list.
    match.set("favorit", row.has("favorit") ? TeamList(row["tim"], row["favorit"] == "favorit") : "");
    const auto pool = [&](int round) { return row.has("pools") ? TeamList(row["pools"], true, round) : ""; };
    match.set("favorit8", pool(kQuarterFinal));
    match.set("favorit4", pool(kSemiFinal));
    match.set("favorit2", pool(kFinal));
    if (!row.has("more")) return match;
    for (const auto& pair : splitAt(row["more"], ", ")) {   // key=list or key=value
        // Cut at the first equals sign only, so "a=b=c" gives the key "a" and the value "b=c".
        const size_t equals = pair.find('=');
        const std::string key = pair.substr(0, equals), value = pair.substr(equals + 1);
        // Values that begin with "Get" are taken as names of team lists, so a plain text must not
        // begin so.
        if (value.starts_with("Get")) match.set(key, TeamList(value));
        else match.set(key, value);
    }
    // The one number besides the version; the campaign's first round is a text.
    if (match.has("friendly_tipe")) match.set("friendly_tipe", match.number("friendly_tipe"));
    if (match.has("putaran_start")) match.moveBehind("putaran_start", "tim");
    return match;
}

}   // namespace authoring
