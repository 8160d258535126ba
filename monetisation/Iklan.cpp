/*
 * Packs the whole list of adverts into one string for the store and unpacks it again, one row for
 * an advert and one column for a field. After unpacking, Reindex sorts the positions of the
 * adverts by their display mode. The schedule works on those positions, so they have to be made
 * anew whenever the list changes.
 */
#include "monetisation/Iklan.hpp"

#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"

constexpr std::string_view DELIMITER_ROW = "xRRx", DELIMITER_COL = "xCCx";
constexpr size_t kFieldsOfAdvert = 14;

std::string Iklan::GetString() const {
    // ParseCachedAdvert reads the columns back by place alone, so a new field goes to the same
    // place in both lists and raises kFieldsOfAdvert.
    const std::string fields[] = {
        firebase_key,      pesan,          gambar,           video,          link,           text(display_mode),
        start_date,        end_date,       text(start_time), text(end_time), text(periodic), text(status),
        text(last_update), last_update_str};
    std::string out;
    for (const auto& field : fields) {
        out += field;
        out += DELIMITER_COL;
    }
    return out;
}

void Iklan::save() {
    if (listIklan.empty()) return;
    std::string all;
    for (const Iklan& advert : listIklan) {
        all += advert.GetString();
        all += DELIMITER_ROW;
    }
    GlobalClass::instance->saveData(TABLE, all);
}

/// Nothing for a row that is cut off, or has words in place of a number.
static std::optional<Iklan> ParseCachedAdvert(const std::vector<std::string>& parts) {
    if (parts.size() < kFieldsOfAdvert) return {};
    Iklan advert;
    auto part = parts.begin();
    bool sound = true;
    // The parse stands before "&& sound" so that it runs, and moves part on, even after a field
    // has failed.
    const auto take = [&](auto&... fields) { ((sound = exposed::parse(*part++, fields) && sound), ...); };
    take(advert.firebase_key, advert.pesan, advert.gambar, advert.video, advert.link, advert.display_mode,
         advert.start_date, advert.end_date, advert.start_time, advert.end_time, advert.periodic, advert.status,
         advert.last_update, advert.last_update_str);
    return sound ? std::optional(std::move(advert)) : std::nullopt;
}

void Iklan::Load() {
    const std::string stored = GlobalClass::instance->getData(TABLE, "");
    // Even a row of empty fields has 14 column marks and a row mark of 4 characters, 60 in all, so
    // 3 or fewer hold no advert and the list in memory stays.
    if (Utiliti::length(stored) <= 3) return;
    listIklan.clear();
    for (const auto& row : Utiliti::split(stored, DELIMITER_ROW)) {
        const auto parts = Utiliti::split(row, DELIMITER_COL);
        // Passes over the empty piece behind the last row mark without a log line.
        if (parts.size() < 2) continue;
        if (auto advert = ParseCachedAdvert(parts)) listIklan.push_back(std::move(*advert));
        else logLine("iklan: the stored advert ", parts[0], " is damaged and was skipped");
    }
    Reindex();
}

void Iklan::Reindex() {
    // It points into listIklan, whose elements may have moved or gone.
    currentIklan = nullptr;
    listIklanForDisplay.clear();
    std::vector<int>* const lists[] = {
        &listIklanBreakEvent, &listIklanTimeBased, &listIklanOnceDaily, &listIklanPeriodic};
    for (auto* list : lists) list->clear();
    // A negative mode turns into a huge size_t, so like a mode of 4 or more it lands in no list.
    for (size_t position = 0; position < listIklan.size(); ++position)
        if (const auto mode = size_t(listIklan[position].display_mode); mode < std::size(lists))
            lists[mode]->push_back(int(position));
}
