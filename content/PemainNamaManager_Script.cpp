/*
 * Keeps the player's own team and player names as delimited texts in the GlobalClass store and
 * lays them over the recorded names. A read splits a text into a map from number to name, and a
 * save joins the whole map again. Team names stay in mapTimData once read, while player names are
 * parsed from the store at each request. The two Apply methods write the results into
 * ClassTeam::arrTeam and then have ClassRuntime refresh its team content.
 */
#include "content/PemainNamaManager_Script.hpp"

#include "content/BundleTeam.hpp"
#include "content/ClassRuntime.hpp"
#include "content/ClassTeam.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"

using Names = PemainNamaManager_Script::Names;

// An entry without the inner delimiter is skipped, and of two entries with the same number the
// later one wins. With the team delimiters, "7xyTIMxyLions" becomes names[7] = "Lions".
static Names Read(const std::string& key, std::string_view inner, std::string_view outer) {
    Names names;
    for (const auto& entry : Utiliti::split(GlobalClass::instance->getData(key, ""), outer)) {
        const auto parts = Utiliti::split(entry, inner);
        if (parts.size() >= 2) names[Utiliti::parseInt(parts[0])] = parts[1];
    }
    return names;
}

// The text is built from the whole map, so a name erased from the map is missing from the next
// text saved.
static void Save(const Names& names, const std::string& key, std::string_view inner, std::string_view outer) {
    std::vector<std::string> entries;
    for (const auto& [id, name] : names) entries.push_back(text(id, inner, name));
    GlobalClass::instance->saveData(key, Utiliti::listToString(entries, outer));
    GlobalClass::instance->SetAllowedToUpdate();
}

// ---- teams ----------------------------------------------------------------------------------------------------------

void PemainNamaManager_Script::GetTimData() {
    // An empty map counts as not yet read. Names changed in memory are therefore not replaced by
    // stored ones.
    if (mapTimData.empty()) mapTimData = Read(TABLE_CUSTOM_TIM, DelimiterTimInner, DelimiterTimOuter);
}
void PemainNamaManager_Script::SaveTimData() {
    Save(mapTimData, TABLE_CUSTOM_TIM, DelimiterTimInner, DelimiterTimOuter);
}

std::optional<std::string> PemainNamaManager_Script::GetTimDataName_Custom(int tim) {
    auto* editor = instance.get();
    // Callers may ask before the editor or the store exists; they then get the answer for a team
    // that was not renamed.
    if (!editor || !GlobalClass::ready) return std::nullopt;
    editor->GetTimData();
    const auto own = editor->mapTimData.find(tim);
    return own == editor->mapTimData.end() ? std::nullopt : std::optional(own->second);
}

std::string PemainNamaManager_Script::ValidateCustomAlias(int tim, const std::string& recorded) {
    const auto own = GetTimDataName_Custom(tim);
    if (!own || Utiliti::isEmpty(*own)) return recorded;
    // Trimming comes first, because a leading space would make the first word empty. "Red Lions"
    // gives "Red"; without a space find() returns npos and substr() keeps the whole name.
    const std::string_view name = Utiliti::trimmed(*own);
    return std::string(name.substr(0, name.find(' ')));
}

// Works on mapTimData as it stands, so GetTimData has to have filled it. The alias lookup calls
// GetTimData again, which leaves a filled map alone and so keeps this iteration valid.
void PemainNamaManager_Script::ApplyNamaTimReal() {
    for (const auto& [id, name] : mapTimData) {
        const auto team = ClassTeam::arrTeam.find(id);
        if (team == ClassTeam::arrTeam.end()) continue;
        team->second->nama = name;
        team->second->alias = ValidateCustomAlias(id, team->second->alias);
    }
    ClassRuntime::instance->RefreshTeamContent();
}

// ---- players --------------------------------------------------------------------------------------------------------

Names PemainNamaManager_Script::GetPemainData(int tim) {
    return Read(text(TABLE_CUSTOM_PEMAIN, tim), DelimiterPemainInner, DelimiterPemainOuter);
}
void PemainNamaManager_Script::SavePemainData(const Names& names, int tim) {
    Save(names, text(TABLE_CUSTOM_PEMAIN, tim), DelimiterPemainInner, DelimiterPemainOuter);
}

std::vector<std::string> PemainNamaManager_Script::ValidateCustomNamaPemain(int tim) {
    auto roster = BundleManager_Script::instance->GetPemain(tim).value_or(std::vector<std::string>());
    // A stored place outside the roster is ignored: with eleven names, 0 to 10 count and 11 does
    // not. A team without a roster yields an empty list.
    for (const auto& [place, name] : GetPemainData(tim))
        if (place >= 0 && size_t(place) < roster.size()) roster[size_t(place)] = name;
    return roster;
}

void PemainNamaManager_Script::ApplyNamaPemainReal() {
    // Each list is rebuilt from the bundle's roster, so a player whose own name was removed gets
    // his recorded one back.
    for (const auto& [id, team] : ClassTeam::arrTeam) team->arrPemain = ValidateCustomNamaPemain(id);
    ClassRuntime::instance->RefreshTeamContent();
}
