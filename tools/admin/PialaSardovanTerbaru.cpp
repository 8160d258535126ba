/*
 * Keeps the recent winners in one shared list, stores that list as a single delimited text, and
 * hands out the winners of the chosen tournament. Saving and loading must agree on the order of
 * the columns and on the two delimiters. Grouping by tournament is put off until a list is asked
 * for, and its result is kept in a shared map.
 */
#include "tools/admin/PialaSardovanTerbaru.hpp"

#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "core/MyLogger.hpp"
#include "core/Utiliti.hpp"

using Winner = PialaSardovanTerbaru;
Winner::List Winner::listPialaSardovanTerbaru;
std::map<int, Winner::List> Winner::mapListPiala;

/// Without the first three letters of a delimiter, not even the next delimiter can complete one.
static std::string FitForWinnersList(std::string field) {
    if (field == "RR") return "RR ";   // the delimiters on either side would make it a row's end
    // Every match becomes one blank and the search starts again: "axRRxb" turns into "a xb".
    for (const std::string_view sign : {"xRR", "xCC", "RRx", "CCx", "\n", "\r"})
        for (size_t at; (at = field.find(sign)) != field.npos;) field.replace(at, sign.size(), " ");
    return field;
}

std::string Winner::GetString() const {
    std::string line;
    // Load reads these columns by number, 0 to 7. turnamen follows as column 8, without a
    // delimiter behind it.
    for (const std::string& field : {firebase_key, hash_id, text(jagoan), tanggal, text(waktu), nama, asal, info})
        line += FitForWinnersList(field) + DELIMITER_COL;
    return text(line, turnamen);
}

void Winner::save() {
    if (listPialaSardovanTerbaru.empty()) return;
    std::string all;
    for (const Winner& winner : listPialaSardovanTerbaru) all += winner.GetString() + DELIMITER_ROW;
    store().saveData(TABLE, all);
}

void Winner::Load() {
    const std::string all = store().getData(TABLE).value_or("");
    // Shorter than a single row delimiter, so it holds no saved row, and the list in memory stays.
    if (all.size() < 4) return;
    listPialaSardovanTerbaru.clear();
    for (const std::string& row : Utiliti::split(all, DELIMITER_ROW)) {
        const auto f = Utiliti::split(row, DELIMITER_COL);
        if (f.size() < 8) continue;
        // A row of eight columns has no turnamen and counts for tournament 1.
        Winner winner{f[0], f[1], 0, f[3], 0, f[5], f[6], f[7], f.size() > 8 ? Utiliti::parseInt(f[8], 1) : 1};
        if (exposed::parse(f[2], winner.jagoan) && exposed::parse(f[4], winner.waktu))
            listPialaSardovanTerbaru.push_back(std::move(winner));
    }
}

void Winner::splitPialaSardovan() {
    MyLogger::LogKhususOn2("PialaSardovan SPLIT");
    mapListPiala.clear();
    for (const Winner& winner : listPialaSardovanTerbaru) {
        MyLogger::LogKhususOn2(text("PialaSardovan Iterate [turnamen][", winner.turnamen, "]"));
        const auto [group, isNew] = mapListPiala.try_emplace(winner.turnamen);
        MyLogger::LogKhususOn2(isNew ? "PialaSardovan SPLIT Create NEW" : "PialaSardovan SPLIT Use Existing");
        group->second.push_back(winner);
        MyLogger::LogKhususOn2(text("PialaSardovan SPLIT SIZE ", group->second.size()));
    }
}

Winner::List Winner::getListPialaSardovan() {
    const int total = int(listPialaSardovanTerbaru.size()), chosen = ClassRuntime::modePilihanTurnamen;
    // exchange stores the new size and returns the old one: going from 0 to 20 winners groups
    // them, and asking again at 20 does not.
    if (std::exchange(totalPrev, total) != total) splitPialaSardovan();
    const bool known = mapListPiala.contains(chosen);
    MyLogger::LogKhususOn2(
        text("getListPialaSardovan [ClassRuntime.modePilihanTurnamen][", chosen, "][Contains?][", known, "]"));
    // Looked up only when known, because indexing the map would create an empty group.
    return known ? mapListPiala[chosen] : List();
}
