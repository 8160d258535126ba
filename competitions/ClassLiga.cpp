/*
 * Draws a league for the player's team and keeps it in the store as a text of weeks.
 * GenerateStrukturLiga builds the pairings, shuffles the team's own, gives each a week with a
 * share of the others and saves the result. ReadStrukturLigaJadwal brings the weeks back into
 * listLigaWeek. Both work under a key that includes the chosen league mode, so the mode must be
 * the same for writing and reading.
 */
#include "competitions/ClassLiga.hpp"

#include <algorithm>

#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"

namespace {
constexpr size_t kLongestEmptyLeague = 10, kOldWeekFields = 5;
constexpr int kLastPlaceOfOurMatch = 3;

std::string OldLeagueKey(int team) { return text(ClassLiga::LIGA_STRUKTUR, ClassRuntime::modePilihanLiga, "_", team); }

bool ShareATeam(const std::string& one, const std::string& other) {
    // Compares whole ids: "3-7" and "7-12" share team 7, while "3-7" and "13-17" share none.
    const auto theirs = Utiliti::split(other, "-");
    return std::ranges::any_of(Utiliti::split(one, "-"), [&](const auto& team) { return Utiliti::isIn(team, theirs); });
}
}   // namespace

// ---- a week ---------------------------------------------------------------------------------------------------------

std::string ClassLigaWeek::toString(const ClassLigaWeek& obj) {
    // The order of these five fields is the stored format, and toObject reads them by position.
    // The last stays empty until there is a match.
    return Utiliti::listToString(
        Utiliti::Texts{
            text(obj.timLawan), text(obj.status), Utiliti::listToString(obj.listOtherVersus, ","),
            Utiliti::listToString(obj.listKitaVersus, ","), obj.match ? ClassMatch::toString(*obj.match) : ""},
        SEPARATOR_WEEK_COMPONENT);
}

std::optional<ClassLigaWeek> ClassLigaWeek::toObject(std::string_view weekStr) {
    const auto fields = Utiliti::split(weekStr, SEPARATOR_WEEK_COMPONENT);
    // Further fields are accepted and ignored; with fewer than five the week is refused.
    if (fields.size() < kOldWeekFields) return std::nullopt;
    const auto opponent = Utiliti::wholeNumber(fields[0]), outcome = Utiliti::wholeNumber(fields[1]);
    if (!opponent || !outcome) return std::nullopt;
    // The outcome is second in the text but fourth in the struct, so the fields are not passed in
    // their stored order.
    return ClassLigaWeek{*opponent, Utiliti::split(fields[2], ","), Utiliti::split(fields[3], ","), *outcome,
                         ClassMatch::toObject(fields[4])};
}

// ---- the draw -------------------------------------------------------------------------------------------------------

void ClassLiga::GenerateCombinatoric(int timKita) {
    mapKombinasi = mapKombinasiKita = mapKombinasiOther = {};
    listKombinasi = listKombinasiKita = listKombinasiOther = {};
    // Ordered pairs, so each two teams meet twice: four teams give 12 pairings, of which 3 have
    // timKita in front.
    for (const int host : ClassTeam::teamListActive)
        for (const int guest : ClassTeam::teamListActive) {
            if (host == guest) continue;
            const std::string pairing = text(host, "-", guest);
            const bool ours = host == timKita;
            // Each pairing leads to its return match, "3-7" to "7-3".
            mapKombinasi[pairing] = (ours ? mapKombinasiKita : mapKombinasiOther)[pairing] = text(guest, "-", host);
            listKombinasi.push_back(pairing);
            (ours ? listKombinasiKita : listKombinasiOther).push_back(pairing);
        }
}

ClassLiga::Pairings ClassLiga::GetKombinasiOtherPerWeek(const Pairings& others, int week, int itemPerWeek) {
    Pairings taken;
    // Steps through the list by the size of a week: with 9 pairings and 3 per week, week 1 takes
    // places 1, 4 and 7. Different weeks thus never share a place. A list that runs out gives a
    // shorter week.
    for (int at = week; int(taken.size()) < itemPerWeek && at < int(others.size()); at += itemPerWeek)
        taken.push_back(others[at]);
    return taken;
}

ClassLiga::Pairings ClassLiga::RefineListWeek(const Pairings& listOfWeek) {
    Pairings staying, setAside;
    // Compares with the neighbour in the incoming list, not with the last one that stayed: 1-2,
    // 2-3, 4-5 becomes 1-2, 4-5, 2-3. Nothing is lost, only moved to the end.
    for (size_t i = 0; i < listOfWeek.size(); ++i)
        (i > 0 && ShareATeam(listOfWeek[i - 1], listOfWeek[i]) ? setAside : staying).push_back(listOfWeek[i]);
    staying.insert(staying.end(), setAside.begin(), setAside.end());
    return staying;
}

void ClassLiga::GenerateStrukturLiga(int timKitaVal) {
    // A stored league is never drawn over. This return leaves listLigaWeek untouched, so the weeks
    // must then come from ReadStrukturLigaJadwal.
    if (store().getData(OldLeagueKey(timKitaVal), "").size() > kLongestEmptyLeague) return;
    GenerateCombinatoric(timKitaVal);
    chance.shuffle(listKombinasiKita);
    listLigaWeek.clear();
    for (const std::string& ours : listKombinasiKita) {
        // Divided inside the loop, where the team has at least one pairing and the divisor cannot
        // be zero.
        const int perWeek = int(listKombinasiOther.size() / listKombinasiKita.size());
        Pairings all = GetKombinasiOtherPerWeek(listKombinasiOther, int(listLigaWeek.size()), perWeek);
        // Limited to the size of the list, because inserting beyond its end is undefined. Refining
        // may still move our match afterwards.
        all.insert(all.begin() + std::min(chance.whole(0, kLastPlaceOfOurMatch), int(all.size())), ours);
        // Our team stands in front, so the part behind the dash is the opponent: 7 in "3-7".
        const int opponent = Utiliti::parseInt(Utiliti::split(ours, "-").back());
        // Refined twice, since one pass can put pairings with a common team side by side again.
        // The week starts with status 0 and no match.
        listLigaWeek.push_back({opponent, RefineListWeek(RefineListWeek(all)), {ours}, 0, nullptr});
    }
    SaveStrukturLiga(timKitaVal);
}

std::string ClassLiga::getStadion(int timKita, int timLawan) {
    return ClassTeam::StadiumOf(chance.whole(0, 99) < 50 ? timKita : timLawan);
}

// ---- in the store ---------------------------------------------------------------------------------------------------

void ClassLiga::SaveStrukturLiga(int jagoan) {
    Utiliti::Texts all;
    for (const ClassLigaWeek& week : listLigaWeek) all.push_back(ClassLigaWeek::toString(week));
    store().saveData(OldLeagueKey(jagoan), Utiliti::listToString(all, DELIMITER_STRUKTUR));
}

void ClassLiga::ReadStrukturLigaJadwal(int selectedTeamJagoan) {
    const std::string stored = store().getData(OldLeagueKey(selectedTeamJagoan), "");
    // With nothing stored the weeks in memory stay as they are.
    if (stored.size() < 3) return;
    listLigaWeek.clear();
    // An unreadable week is left out, so the weeks behind it move up one place.
    for (const std::string& entry : Utiliti::split(stored, DELIMITER_STRUKTUR))
        if (const auto week = ClassLigaWeek::toObject(entry)) listLigaWeek.push_back(*week);
}

// Empties only the store: the next GenerateStrukturLiga draws anew, while listLigaWeek keeps its
// weeks until then.
void ClassLiga::ResetStrukturLiga(int jagoan) { store().saveData(OldLeagueKey(jagoan), ""); }
