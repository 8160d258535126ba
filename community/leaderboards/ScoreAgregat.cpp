/*
 * Turns sums of matches into a line of text, back again, and into records for storing. Each class
 * describes itself by lists that pair a key with a pointer to a member, and the same lists serve
 * for writing and reading. The order in them is therefore the format of the line: toString and
 * toObject must join the same lists, and lines already stored become unreadable or wrong when the
 * order changes. Reading also looks up the teams and gives nothing when one is not registered.
 */
#include "community/leaderboards/ScoreAgregat.hpp"

#include "community/leaderboards/ClassClassico.hpp"
#include "community/leaderboards/ClassLigaKlasemen.hpp"
#include "core/Utiliti.hpp"

std::string JoinFields(const RowFields& fields, std::string_view divider, std::string_view rowDivider) {
    std::string line;
    for (const RowField& field : fields) {
        // Compares addresses to find the first field, so the divider stands only between values.
        // An empty value still keeps its place: "a", "" and "c" give two dividers in a row.
        if (&field != &fields.front()) line += divider;
        line += WithoutDividers(field.Get().text(), {divider, rowDivider});
    }
    return line;
}

bool SplitFields(const RowFields& fields, std::string_view line, std::string_view divider) {
    const auto parts = Utiliti::split(line, divider);
    // Longer lines must pass: a duel's line begins with the same 15 values as a pair's and adds
    // two for the mode.
    if (parts.size() < fields.size()) return false;
    // The fields before a bad value are already written when this gives up, so the caller has to
    // drop the object, as each toObject here does.
    for (size_t i = 0; i < fields.size(); ++i)
        if (!fields[i].Set(parts[i])) return false;
    return true;
}

// For people to read: team 7 appears as [tim][7]. Dividers are left in the values, and nothing
// here reads this form back.
static std::string InBrackets(const RowFields& fields) {
    std::string info;
    for (const RowField& field : fields) info += text("[", field.key, "][", field.Get().text(), "]");
    return info;
}

// ---- pairs ----------------------------------------------------------------------------------------------------------

ScoreFavoritAgregat::ScoreFavoritAgregat(std::string keyVal, int urutanVal, int timKitaVal, int timLawanVal,
                                         int scoreKitaVal, int scoreLawanVal, int nilaiVal, int64_t lastUpdateVal,
                                         std::string lastUpdateStrVal)
    : tim_kita(timKitaVal), tim_lawan(timLawanVal) {
    // Inherited members cannot stand in the initializer list, so they are assigned here. The
    // counts and the points of either side keep their zeros.
    score_key = std::move(keyVal), urutan = urutanVal, nilai = nilaiVal;
    score_kita = scoreKitaVal, score_lawan = scoreLawanVal;
    last_update = lastUpdateVal, last_update_str = std::move(lastUpdateStrVal);
}

// The list points into this very object. It must not outlive it, and it cannot be made from a
// const one, which is why the methods below work on a copy.
RowFields ScoreFavoritAgregat::Head() {
    return {{"firebase_key", &firebase_key}, {"score_key", &score_key},     {"urutan", &urutan},
            {"tim_kita", &tim_kita},         {"tim_lawan", &tim_lawan},     {"score_kita", &score_kita},
            {"score_lawan", &score_lawan},   {"last_update", &last_update}, {"last_update_str", &last_update_str}};
}
RowFields ScoreFavoritAgregat::Counts() {
    return {{"jumlah", &jumlah}, {"jumlah_kita", &jumlah_kita}, {"jumlah_lawan", &jumlah_lawan}};
}
RowFields ScoreFavoritAgregat::Points() {
    return {{"nilai", &nilai}, {"nilai_kita", &nilai_kita}, {"nilai_lawan", &nilai_lawan}};
}
RowFields ScoreClassicoAgregat::Mode() { return {{"classico", &classico}, {"classico_key", &classico_key}}; }

// Both teams are looked up even if the first is missing; the result is true only with both.
bool ScoreFavoritAgregat::FindTeams() {
    timKitaObject = ClassTeam::Registered(tim_kita), timLawanObject = ClassTeam::Registered(tim_lawan);
    return timKitaObject && timLawanObject;
}

std::string ScoreFavoritAgregat::toString(ScoreFavoritAgregat record) {
    return JoinFields(
        record.Head() + record.Counts() + record.Points(), DELIMITER_KOMPONEN, ClassFavorit::SEPARATOR_KLASEMEN_ITEM);
}

std::optional<ScoreFavoritAgregat> ScoreFavoritAgregat::toObject(std::string_view line) {
    ScoreFavoritAgregat record;
    const RowFields fields = record.Head() + record.Counts() + record.Points();
    // The fields write straight into `record`, so the split must come first: FindTeams needs the
    // ids that it sets.
    if (!SplitFields(fields, line, DELIMITER_KOMPONEN) || !record.FindTeams()) return {};
    return record;
}

std::string ScoreFavoritAgregat::toStringInfo(ScoreFavoritAgregat record) {
    // Points come before counts here, unlike in toString, so this order must not be used for
    // lines.
    return InBrackets(record.Head() + record.Points() + record.Counts());
}

Value ScoreFavoritAgregat::ToDictionary() const {
    ScoreFavoritAgregat record = *this;
    // Counts and points are left out of the stored record; only the line of toString carries them.
    return FieldsAsRecord(record.Head());
}

std::string ScoreClassicoAgregat::toString(ScoreClassicoAgregat record) {
    // The mode goes last, so the places before it stay those of a pair's line.
    return JoinFields(record.Head() + record.Counts() + record.Points() + record.Mode(), DELIMITER_KOMPONEN,
                      ClassClassico::SEPARATOR_KLASEMEN_ITEM);
}

std::optional<ScoreClassicoAgregat> ScoreClassicoAgregat::toObject(std::string_view line) {
    ScoreClassicoAgregat record;
    const RowFields fields = record.Head() + record.Counts() + record.Points() + record.Mode();
    // A pair's line, with 15 values instead of 17, fails here and gives nothing.
    if (!SplitFields(fields, line, DELIMITER_KOMPONEN) || !record.FindTeams()) return {};
    return record;
}

std::string ScoreClassicoAgregat::toStringInfo(ScoreClassicoAgregat record) {
    return InBrackets(record.Head() + record.Points() + record.Counts() + record.Mode());
}

Value ScoreClassicoAgregat::ToDictionary() const {
    ScoreClassicoAgregat record = *this;
    // The mode goes along with the head, as the teams alone do not tell one mode's duel from
    // another's.
    return FieldsAsRecord(record.Head() + record.Mode());
}

// ---- teams of a league ----------------------------------------------------------------------------------------------

ScoreLigaAgregat::ScoreLigaAgregat(int timVal, int winVal, int drawVal, int scoreKitaVal, int scoreLawanVal,
                                   int64_t lastUpdateVal, std::string lastUpdateStrVal)
    : tim(timVal), win(winVal), draw(drawVal) {
    // The key is the team's id alone, so a team has one key whoever it played.
    score_key = getScoreKey(tim);
    score_kita = scoreKitaVal, score_lawan = scoreLawanVal;
    last_update = lastUpdateVal, last_update_str = std::move(lastUpdateStrVal);
}

RowFields ScoreLigaAgregat::Head() {
    return {{"firebase_key", &firebase_key},
            {"score_key", &score_key},
            {"urutan", &urutan},
            {"tim", &tim},
            {"win", &win},
            {"draw", &draw},
            {"score_kita", &score_kita},
            {"score_lawan", &score_lawan},
            {"last_update", &last_update},
            {"last_update_str", &last_update_str}};
}
// The line leaves out `jumlah`, so an object read from it has 0 matches until someone fills them
// in. AllFields puts `jumlah` before `nilai`; reading a line with it would take the points for
// matches.
RowFields ScoreLigaAgregat::StoredFields() { return Head() + RowFields{{"nilai", &nilai}}; }
RowFields ScoreLigaAgregat::AllFields() { return Head() + RowFields{{"jumlah", &jumlah}, {"nilai", &nilai}}; }

std::string ScoreLigaAgregat::toString(ScoreLigaAgregat record) {
    return JoinFields(record.StoredFields(), DELIMITER_KOMPONEN, ClassLigaKlasemen::SEPARATOR_KLASEMEN_ITEM);
}

std::optional<ScoreLigaAgregat> ScoreLigaAgregat::toObject(std::string_view line) {
    ScoreLigaAgregat record;
    if (!SplitFields(record.StoredFields(), line, DELIMITER_KOMPONEN)) return {};
    // Looked up only now, since `tim` is set by the split.
    record.timObject = ClassTeam::Registered(record.tim);
    if (!record.timObject) return {};
    return record;
}

std::string ScoreLigaAgregat::toStringInfo() const { return InBrackets(ScoreLigaAgregat(*this).AllFields()); }
// The temporary copy lives until the end of the whole expression, so the pointers in its fields
// hold while they are read. Unlike a pair's record, this one includes matches and points.
Value ScoreLigaAgregat::ToDictionary() const { return FieldsAsRecord(ScoreLigaAgregat(*this).AllFields()); }
