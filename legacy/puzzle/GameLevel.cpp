/*
 * Edits the lines between paired ends, keeps a level's stars and unlocking in the preferences, and
 * looks after the list of groups. A line is an ordered list of cells, without repeats as long as
 * it grows through AddLineCoords. Progress is stored under the level's group and in-group numbers,
 * so SetIds has to run before progress is read or written. NextLevel uses the same numbers as
 * indices into the catalogue, and OpenNextLevel stores the unlocking of the level it returns.
 */
#include "legacy/puzzle/GameLevel.hpp"

#include "engine/device/preferences.hpp"

// ---- lines

std::optional<LatticeCoord> TargetPointInfo::FirstLatticeCoord() const {
    return lineLatticeCoords.empty() ? std::nullopt : std::optional(lineLatticeCoords.front());
}
std::optional<LatticeCoord> TargetPointInfo::LastLatticeCoord() const {
    return lineLatticeCoords.empty() ? std::nullopt : std::optional(lineLatticeCoords.back());
}

bool TargetPointInfo::ContainsCoord(LatticeCoord coord) const { return std::ranges::count(lineLatticeCoords, coord); }

bool TargetPointInfo::AddLineCoords(LatticeCoord addCoord) {
    // Cutting first keeps each cell in the line once: adding (0,1) to (0,0) (0,1) (0,2) leaves
    // (0,0) (0,1), so drawing back shortens the line.
    RemoveCoordAtCoords(addCoord);
    lineLatticeCoords.push_back(addCoord);
    return true;
}

void TargetPointInfo::RemoveCoordAtCoords(LatticeCoord removeCoord) {
    lineLatticeCoords.erase(std::ranges::find(lineLatticeCoords, removeCoord), lineLatticeCoords.end());
}

std::vector<Vec3> TargetPointInfo::GetLineVectors() const {
    std::vector<Vec3> points;
    for (const auto [x, y] : lineLatticeCoords) points.push_back({float(x), 0, float(y)});
    return points;
}

std::vector<std::string> TargetPointInfo::lineCoordsString() const {
    std::vector<std::string> places;
    for (const auto [x, y] : lineLatticeCoords) places.push_back(text("(", x, ",", y, ")"));
    return places;
}

TargetPointInfo* TargetPointInfo::Holding(std::vector<TargetPointInfo>& lines, LatticeCoord coord) {
    const auto found = std::ranges::find_if(lines, [&](const auto& line) { return line.ContainsCoord(coord); });
    // It points into the vector, so don't keep it while lines are added or removed.
    return found == lines.end() ? nullptr : &*found;
}

TargetPointInfo* TargetPointInfo::OfItem(std::vector<TargetPointInfo>& lines, Ref<Item> item) {
    const auto found = std::ranges::find(lines, item, &TargetPointInfo::item);
    return found == lines.end() ? nullptr : &*found;
}

// ---- a level

int GameLevel::crystalCount() const { return int(std::ranges::count_if(latticeMatrix.lattices, &Lattice::IsPlain)); }

float GameLevel::LatticeSistance(const Lattice& lattice01, const Lattice& lattice02) {
    // Counts steps along both axes and takes no account of holes: (1,2) to (4,0) is 3 + 2 = 5.
    return float(std::abs(lattice01.x - lattice02.x) + std::abs(lattice01.y - lattice02.y));
}

void GameLevel::SetIds(int group, int inGroup, int inCatalogue) {
    isEditor = isEditor || group != myGroupID || inGroup != levelInGroupID || inCatalogue != levelID;
    myGroupID = group, levelInGroupID = inGroup, levelID = inCatalogue;
}

std::string GameLevel::ProgressKey(std::string_view kind) const {
    // Group 2, level 3 stores its stars under "StarCount:GroupID2LevelID3"; a level given other
    // numbers reads other entries.
    return text(kind, myGroupID, "LevelID", levelInGroupID);
}

int GameLevel::GetStar() { return getStarCount = Preferences::getInt(ProgressKey("StarCount:GroupID")); }

bool GameLevel::GetPass() {
    m_isPlayerUnlock = Preferences::get(ProgressKey("LevelUnlock:GroupID")) == "True";
    return isUnlock();
}

void GameLevel::SetStar(int starC) {
    if (GetStar() >= starC) return;   // the stored count: the map may never have shown this level
    Preferences::set(ProgressKey("StarCount:GroupID"), getStarCount = starC);
    Preferences::save();
}

// Writes only the preferences: isUnlock() on this object changes when GetPass next reads them.
void GameLevel::SetPass() const {
    Preferences::set(ProgressKey("LevelUnlock:GroupID"), "True");
    Preferences::save();
}

Ref<GameLevel> GameLevel::NextLevel() {
    if (!_levelManager) return nullptr;
    // GetLevel gives null past the group's last level; the first level of the next group is then
    // tried, and an empty group there ends the search. myGroupID must be the index of an existing
    // group.
    Ref<GameLevel> next = _levelManager->GetGroup(myGroupID)->GetLevel(levelInGroupID + 1);
    if (const auto* following = _levelManager->GetGroup(myGroupID + 1); !next && following)
        next = following->GetLevel(0);
    return next ? next : Ref<GameLevel>(this);
}

void GameLevel::OpenNextLevel() {
    if (const auto next = NextLevel()) next->SetPass();
}

// ---- the catalogue

void GameLevelGroup::AddLevel(Ref<GameLevel> addLevel) {
    if (std::ranges::find(levels, addLevel) == levels.end()) levels.push_back(addLevel);
}

void GameLevelGroup::RemoveLevelAt(int inex) {
    if (inex < levelCount()) levels.erase(levels.begin() + inex);
}

std::vector<std::string> GameLevelManger::groupNames() const {
    std::vector<std::string> names;
    for (const GameLevelGroup& group : groups) names.push_back(group.name.empty() ? "Unnamed" : group.name);
    return names;
}

void GameLevelManger::RemoveGroup(const GameLevelGroup* removeGroup) {
    // Found by address, so the pointer has to come from this catalogue; a copy of a group matches
    // nothing.
    if (const auto found = std::ranges::find(groups, removeGroup, [](const auto& group) { return &group; });
        found != groups.end())
        groups.erase(found);
}
