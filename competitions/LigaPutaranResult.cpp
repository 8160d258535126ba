/*
 * Archives finished seasons in one stored text per competition, where one delimiter parts the
 * seasons and another separator the four fields within each, so neither may occur inside a field.
 */
#include "competitions/LigaPutaranResult.hpp"

#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"

std::string LigaPutaranResult::ArchiveKey(int gameId) { return text(TABLE_LIGA_PUTARAN_RESULT, gameId); }

std::string LigaPutaranResult::ToStringData() const {
    return text(tim, separator, rank, separator, waktu, separator, data);
}

void LigaPutaranResult::ToObject(std::string_view str) {
    auto fields = Utiliti::split(str, separator);
    // Missing fields become empty texts, which keeps the four indexes below valid.
    fields.resize(4);
    tim = Utiliti::parseInt(fields[0]), rank = Utiliti::parseInt(fields[1]);
    waktu = fields[2], data = fields[3];
    listSchedule = data.empty() ? std::vector<MatchSchedule>() : MatchSchedule::ToObjectPilihan(data);
}

void LigaPutaranResult::AddNew(int gameId, int tim, int rank, std::string_view data) {
    const LigaPutaranResult season{tim, rank, Utiliti::getTanggalJam(), std::string(data), {}};
    // The delimiter goes only between seasons; one in front of the first would make GetAll read an
    // entry that was never added.
    const std::string before = store().getData(ArchiveKey(gameId), "");
    store().saveData(
        ArchiveKey(gameId), text(before, before.empty() ? "" : DELIMITER_PUTARAN_RESULT, season.ToStringData()));
}

std::vector<LigaPutaranResult> LigaPutaranResult::GetAll(int gameId) {
    const std::string stored = store().getData(ArchiveKey(gameId), "");
    std::vector<LigaPutaranResult> seasons;
    // No archive means no seasons, not one season full of zeros.
    if (stored.empty()) return seasons;
    for (const std::string& entry : Utiliti::split(stored, DELIMITER_PUTARAN_RESULT))
        seasons.emplace_back().ToObject(entry);
    return seasons;
}
