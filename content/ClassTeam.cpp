/*
 * Makes team objects from the loaded records and keeps one per id in arrTeam. init walks the
 * loaded list and asks the store first: getClassTeamFromDB reads the text, extract takes the id
 * from it and FromId builds the object from the team's record. Lookups by id read the registry and
 * answer with null or a default when a team is not there. activateTim separately gathers the teams
 * of one competition or of those that have loaded.
 */
#include "content/ClassTeam.hpp"

#include <algorithm>

#include "content/BundleManager_Script.hpp"
#include "content/BundleMatch.hpp"
#include "content/BundleTeam.hpp"
#include "content/PemainNamaManager_Script.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"

// Members are initialised in the order of their declaration: id and nama have to stay ahead of
// alias and namaOriginal, which read them.
ClassTeam::ClassTeam(BundleTeam& teamVal)
    : id(teamVal.id),
      nama(teamVal.getNamaTim()),
      namaOriginal(nama),
      alias(PemainNamaManager_Script::ValidateCustomAlias(id, teamVal.alias)),
      nickname(teamVal.nickname),
      arrPemain(teamVal.GetPemainNamaOriginal()),
      logo(teamVal.GetLogoSpriteThumb()),
      foto(teamVal.GetFotoSprite()),
      bundleTeam(teamVal) {
    if (logo) return;
    // Both flags are set before INITIAL asks for a new load, which begins with the next frame.
    teamVal.loadResourceOnline = teamVal.forceReloadFromServer = true;
    teamVal.SetState(BundleTeam::INITIAL);
    teamVal.object().setActive(true);
}

ClassTeamPtr ClassTeam::FromId(int id) {
    const auto& teams = BundleManager_Script::instance->mapTeam;
    const auto record = teams.find(id);
    // A new object with every call, not entered in the registry; changes to it do not reach the
    // registered one.
    return record == teams.end() ? nullptr : std::make_shared<ClassTeam>(*record->second);
}

std::string ClassTeam::getNamaTim(int tim) const { return BundleTeam::DisplayName(tim, nama); }

PicturePtr ClassTeam::getLogo() const { return BundleManager_Script::instance->GetLogoTeam(bundleTeam->logo); }
PicturePtr ClassTeam::getLogoThumb() const { return bundleTeam->GetLogoSpriteThumb(); }
std::optional<ClassTeam::Names> ClassTeam::getPemain(int team) {
    return BundleManager_Script::instance->GetPemain(team);
}

// ---- registry -------------------------------------------------------------------------------------------------------

void ClassTeam::init(int force) {
    if (force == 0 && arrTeam.size() > 3) return;
    arrTeam.clear();
    for (const auto& team : BundleManager_Script::instance->listTeam) {
        auto made = getClassTeamFromDB(team->id);
        arrTeam.emplace(team->id, made ? made : std::make_shared<ClassTeam>(*team));
    }
    isInitTimDone = true;
}

ClassTeamPtr ClassTeam::Registered(int id) {
    const auto team = arrTeam.find(id);
    return team == arrTeam.end() ? nullptr : team->second;
}

std::string ClassTeam::StadiumOf(int id) {
    const ClassTeamPtr team = Registered(id);
    return team && team->bundleTeam ? team->bundleTeam->stadium : "";
}

std::string ClassTeam::getTeamName(int teamId) {
    const auto team = arrTeam.find(teamId);
    return team == arrTeam.end() ? "TEAM" : team->second->getNamaTim();
}

std::optional<std::vector<int>> ClassTeam::getTeamArr(int gameId) {
    for (const auto& match : BundleManager_Script::instance->listMatch)
        if (match->id == gameId) return match->arrTeam;
    return std::nullopt;
}

std::string ClassTeam::getNamaPemainOriginal(int tim, int pemain) {
    const auto names = getPemain(tim).value_or(Names());
    // The sign is tested before the cast; with 11 names, 0 to 10 give a name and 11 gives an empty
    // text.
    return pemain >= 0 && size_t(pemain) < names.size() ? names[size_t(pemain)] : std::string();
}

void ClassTeam::activateTim(int gameId) {
    teamListActive.clear(), teamListFavorit.clear(), teamListActiveMap.clear();
    // emplace succeeds only for a new id, so {3, 5} followed by {5, 8} gives 3, 5, 8 in order of
    // first appearance.
    const auto add = [](const std::vector<int>& teams) {
        for (int team : teams)
            if (teamListActiveMap.emplace(team, team).second) teamListActive.push_back(team);
    };
    for (const auto& match : BundleManager_Script::instance->listMatch) {
        // -1 adds up the completely loaded ones. Any other id takes its competition's teams,
        // loaded or not, for both lists and stops; if it is not found, both stay empty.
        if (gameId == -1 && match->isLoadedCompletely) add(match->arrTeam);
        if (match->id != gameId) continue;
        add(match->arrTeam);
        teamListFavorit = teamListActive;
        break;
    }
}

// ---- texts ----------------------------------------------------------------------------------------------------------

std::string ClassTeam::toString() const {
    // Blank names are dropped, so a player's place in the text may differ from his place in
    // arrPemain.
    return text(id, DIVIDER, nama, DIVIDER, alias, DIVIDER, convertArrayToString(cleanStringArr(arrPemain), "xCi"));
}

void ClassTeam::save() const { GlobalClass::instance->saveData(text(CLASS_TEAM, id), toString()); }

ClassTeamPtr ClassTeam::getClassTeamFromDB(int id) {
    const std::string stored = GlobalClass::instance->getData(text(CLASS_TEAM, id), "");
    return stored.size() > 3 ? extract(stored) : nullptr;
}

ClassTeamPtr ClassTeam::extract(std::string_view text) {
    const auto parts = convertStringToArray(text, DIVIDER);
    // Fewer than the four parts of toString, id, name, alias and players, is no team.
    return parts.size() < 4 ? nullptr : FromId(parseInt(parts[0]));
}

std::string ClassTeam::convertArrayToString(const Names& arr, std::string_view delimiter) {
    return Utiliti::vectorToString(arr, delimiter);
}
ClassTeam::Names ClassTeam::convertStringToArray(std::string_view str, std::string_view delimiter) {
    return Utiliti::split(str, delimiter);
}
ClassTeam::Names ClassTeam::cleanStringArr(const Names& input) {
    Names clean;
    std::ranges::copy_if(input, std::back_inserter(clean), [](const auto& name) { return !Utiliti::isEmpty(name); });
    return clean;
}
int ClassTeam::parseInt(std::string_view str, int def) { return Utiliti::parseInt(str, def); }
