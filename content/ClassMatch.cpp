/*
 * Turns a match into one line of text and back. toString joins the fields in a fixed order and
 * toObject finds them again by position alone, so a new field can only be added at the end, where
 * shorter texts may lack it. Teams are stored as ids and looked up among the registered ones when
 * read.
 */
#include "content/ClassMatch.hpp"

#include <algorithm>

#include "core/Utiliti.hpp"

namespace {
// Fields 0 to 8 are the two team ids and seven numbers; field 13, the date, is the last that must
// be present.
constexpr size_t kNumbers = 9, kOldFields = 14;   // the first fields are numbers; round and home flag came later

/// Names and news come from outside: one that held the delimiter would shift all fields behind it.
std::string Clean(std::string field) {
    // Searches from the start after each removal, because the remains can join into a new
    // delimiter: xCDxCDKCxKCx first becomes xCDKCx and then empty.
    for (size_t at; (at = field.find(ClassMatch::DELIMITER_KOMPONEN)) != field.npos;)
        field.erase(at, std::string_view(ClassMatch::DELIMITER_KOMPONEN).size());
    return field;
}

// Accepts digits only, so an empty field or a minus sign makes toObject refuse the text.
bool IsNumber(std::string_view field) {
    return !field.empty() && std::ranges::all_of(field, [](char c) { return c >= '0' && c <= '9'; });
}

ClassTeamPtr Team(const std::string& id) { return ClassTeam::Registered(Utiliti::parseInt(id, -1)); }
}   // namespace

// Both teams must be set, as their ids are read without a test.
std::string ClassMatch::toString(const ClassMatch& duel) {
    return Utiliti::listToString(
        Utiliti::Texts{text(duel.kita->id), text(duel.lawan->id), text(duel.level), text(duel.skorKita),
                       text(duel.skorLawan), text(duel.possKita), text(duel.possLawan), text(duel.tolvashKita),
                       text(duel.tolvashLawan), Clean(duel.news), Clean(duel.goalerKita), Clean(duel.goalerLawan),
                       Clean(duel.stadion), Clean(duel.tanggal), text(duel.putaran), text(duel.kandang)},
        DELIMITER_KOMPONEN);
}

ClassMatchPtr ClassMatch::toObject(std::string_view data) {
    // Must run before Team(), which looks only among registered teams.
    ClassTeam::init();
    const auto fields = Utiliti::split(data, DELIMITER_KOMPONEN);
    // The length is tested first, so that the check of nine fields stays within the list.
    if (fields.size() < kOldFields || !std::all_of(fields.begin(), fields.begin() + kNumbers, IsNumber)) return nullptr;
    auto match = std::make_shared<ClassMatch>();
    match->kita = Team(fields[0]), match->lawan = Team(fields[1]);
    if (!match->kita || !match->lawan) return nullptr;
    // In the order of fields 2 to 8: level comes from field 2, tolvashLawan from field 8.
    int ClassMatch::* const numbers[] = {
        &ClassMatch::level,     &ClassMatch::skorKita,    &ClassMatch::skorLawan,   &ClassMatch::possKita,
        &ClassMatch::possLawan, &ClassMatch::tolvashKita, &ClassMatch::tolvashLawan};
    for (size_t i = 0; i < std::size(numbers); ++i) *match.*numbers[i] = Utiliti::parseInt(fields[i + 2]);
    match->news = fields[9], match->goalerKita = fields[10], match->goalerLawan = fields[11];
    match->stadion = fields[12], match->tanggal = fields[13];
    // Each later field is tested by itself, so a text of fourteen leaves round and home flag at 0.
    if (fields.size() > 14) match->putaran = Utiliti::parseInt(fields[14]);
    if (fields.size() > 15) match->kandang = Utiliti::parseInt(fields[15]);
    return match;
}

// Names each value, as in [kita][124]::[lawan][125]; the order differs from toString and texts
// keep any delimiter, so toObject cannot read it.
std::string ClassMatch::toStringDebug(const ClassMatch& duel) {
    std::string line;
    const auto add = [&](std::string_view name, const auto& value) {
        line += text(line.empty() ? "" : "::", '[', name, "][", value, ']');
    };
    add("kita", duel.kita->id), add("lawan", duel.lawan->id), add("putaran", duel.putaran), add("level", duel.level);
    add("skorKita", duel.skorKita), add("skorLawan", duel.skorLawan);
    add("possKita", duel.possKita), add("possLawan", duel.possLawan);
    add("tolvashKita", duel.tolvashKita), add("tolvashLawan", duel.tolvashLawan);
    add("news", duel.news), add("goalerKita", duel.goalerKita), add("goalerLawan", duel.goalerLawan);
    add("stadion", duel.stadion), add("tanggal", duel.tanggal), add("kandang", duel.kandang);
    return line;
}
