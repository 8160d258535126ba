/*
 * Turns contribution records into delimited text and back. save() writes the whole of
 * mapKontribusi as one text and Load() reads it again entry by entry, both through toString() and
 * toObject(). ParseData() reads a different text, with its own delimiters, into the lists of
 * KontribusiLeaderboard::map. Nothing is escaped, so no key or field may contain a delimiter.
 */
#include "community/leaderboards/Kontribusi.hpp"

#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"

OrderedMap<std::string, Kontribusi> Kontribusi::mapKontribusi;
std::map<std::string, std::vector<KontribusiLeaderboard>> KontribusiLeaderboard::map;

// The order of the fields is the stored format, which toObject() reads by position. tim_lawan and
// score_key stand last because older texts end before them, so a new field belongs after them.
std::string Kontribusi::toString(const Kontribusi& r) {
    const char* next = DELIMITER_KOMPONEN;
    return text(r.firebase_key, next, r.rank, next, r.tim_kita, next, r.kunci, next, r.tanding, next, r.win, next,
                r.draw, next, r.poin, next, r.score_kita, next, r.score_lawan, next, r.last_update, next,
                r.last_update_str, next, r.tim_lawan, next, r.score_key);
}

std::optional<Kontribusi> Kontribusi::toObject(std::string_view data) {
    constexpr size_t kFieldsOfOldTexts = 12;
    const auto parts = Utiliti::split(data, DELIMITER_KOMPONEN);
    if (parts.size() < kFieldsOfOldTexts) return {};
    bool whole = true;
    // A bad number reads as 0 and clears whole, so the fields can be filled in one go and the
    // record refused at the end.
    const auto number = [&](size_t i) {
        const auto read = Utiliti::wholeNumber(parts[i]);
        whole &= read.has_value();
        return read.value_or(0);
    };
    Kontribusi r;
    r.firebase_key = parts[0], r.rank = number(1), r.tim_kita = number(2), r.kunci = parts[3];
    r.tanding = number(4), r.win = number(5), r.draw = number(6), r.poin = number(7);
    r.score_kita = number(8), r.score_lawan = number(9);
    r.last_update = Utiliti::parseLong(parts[10]), r.last_update_str = parts[11];
    // A text of 12 fields is accepted and leaves tim_lawan at 0 and score_key empty.
    if (parts.size() > 12) r.tim_lawan = number(12);
    if (parts.size() > 13) r.score_key = parts[13];
    if (!whole) return {};
    return r;
}

void Kontribusi::save() {
    std::string all;
    for (const auto& [key, record] : mapKontribusi) all += text(key, DELIMITER_COL, toString(record), DELIMITER_ROW);
    // An empty map writes nothing, so the stored text stays as it was.
    if (!all.empty()) store().saveData(TABLE, all);
}

// Entries are merged into the map: a stored key replaces its record, and other keys stay.
void Kontribusi::Load() {
    for (const auto& entry : Utiliti::split(store().getData(TABLE, ""), DELIMITER_ROW))
        if (const auto parts = Utiliti::split(entry, DELIMITER_COL); parts.size() == 2)
            if (const auto record = toObject(parts[1])) mapKontribusi[parts[0]] = *record;
}

void KontribusiLeaderboard::ParseData(const std::string& key, std::string_view data, std::string_view tanggal) {
    constexpr size_t kLongestWithoutItems = 4, kFields = 14;
    // So short a text leaves the key's old list in place.
    if (data.size() <= kLongestWithoutItems) return;
    std::vector<KontribusiLeaderboard> list;
    for (const auto& item : Utiliti::split(data, DELIMITER_ITEM)) {
        const auto parts = Utiliti::split(item, DELIMITER_KOMPONEN);
        if (parts.size() < kFields) continue;
        const auto number = [&](size_t i) { return Utiliti::parseInt(parts[i]); };
        // The values follow the order in which the class declares its members, for example
        // parts[5] goes to poin. Moving a member there shifts the values here.
        list.push_back({parts[0], parts[1], parts[2], number(3), number(4), number(5), number(6), number(7), number(8),
                        number(9), number(10), number(11), parts[12], parts[13], std::string(tanggal)});
    }
    map[key] = std::move(list);
}
