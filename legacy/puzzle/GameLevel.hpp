#pragma once
#include <optional>
#include <string>
#include <vector>

#include "legacy/puzzle/Item.hpp"
#include "legacy/puzzle/Lattice.hpp"

class GameLevelManger;

/// A pair of ends, and the line between them as far as it goes.
class TargetPointInfo {
public:
    std::optional<LatticeCoord> FirstLatticeCoord() const, LastLatticeCoord() const;
    bool ContainsCoord(LatticeCoord coord) const;
    bool AddLineCoords(LatticeCoord addCoord);            ///< a line that holds it is cut there first
    void RemoveCoordAtCoords(LatticeCoord removeCoord);   ///< with all that follows it
    void ClearLineCoords() { lineLatticeCoords.clear(); }
    std::vector<Vec3> GetLineVectors() const;
    TargetPointInfo GetNewInfo() const { return {item, lattice01Coord, lattice02Coord, {}}; }
    std::vector<std::string> lineCoordsString() const;

    /// The first of them whose line holds that place; the first of that item. None when there is none.
    static TargetPointInfo* Holding(std::vector<TargetPointInfo>& lines, LatticeCoord coord);
    static TargetPointInfo* OfItem(std::vector<TargetPointInfo>& lines, Ref<Item> item);

    Ref<Item> item;
    LatticeCoord lattice01Coord, lattice02Coord;
    std::vector<LatticeCoord> lineLatticeCoords;
};

/// One level of the line puzzle: its board, its pairs with a solution, and how far the player has come with it.
class GameLevel : public Component {
public:
    enum LevelType { GetAllCrystal = 0 };

    // ---- the board (GameLevel.cpp)
    int xCount() const { return latticeMatrix.xCount; }
    int yCount() const { return latticeMatrix.yCount; }
    int latticeCount() const { return latticeMatrix.latticeCount(); }
    int targetPointCount() const { return int(targetPoints.size()); }
    int crystalCount() const;
    Lattice* GetLattice(int x, int y) { return latticeMatrix.GetLattice(x, y); }
    Lattice* GetLattice(LatticeCoord coord) { return latticeMatrix.GetLattice(coord); }
    Lattice* GetLattice(int x, int y, LatticeMatrixDirection direction) {
        return latticeMatrix.GetLattice(x, y, direction);
    }
    TargetPointInfo* GetTargetPoint(int index) {
        return index < targetPointCount() ? &targetPoints.at(size_t(index)) : nullptr;
    }
    TargetPointInfo* GetTargetPoint(Ref<Item> getItem) { return TargetPointInfo::OfItem(targetPoints, getItem); }
    static float LatticeSistance(const Lattice& lattice01, const Lattice& lattice02);   ///< in steps

    // ---- progress, in the preferences (GameLevel.cpp)
    bool isUnlock() const { return m_isUnlock || m_isPlayerUnlock; }
    int starCount() const { return getStarCount; }
    void LoadData() { GetStar(), GetPass(); }
    int GetStar();
    bool GetPass();
    void SetStar(int starC);   ///< only a better count is kept
    void SetPass() const;
    Ref<GameLevel> NextLevel();   ///< the last one answers with itself
    void OpenNextLevel();
    void SetIds(int group, int inGroup, int inCatalogue);

    // ---- making levels (GameLevel_Authoring.cpp)
    void SetXYCount(int x, int y);
    void AddXLattices() { latticeMatrix.AddXLattices(); }
    void AddYLattices() { latticeMatrix.AddYLattices(); }
    void RemoveXLattices(), RemoveYLattices();   ///< not below 4, and none with an end in it
    TargetPointInfo& AddTargetPoint() { return targetPoints.emplace_back(); }
    void RemoveTargetPoint(const TargetPointInfo* removePoint);
    void ClearAllTargetPoint();
    /// Lays a line for each item so that they cover the board. False when it found none: the level stays as it was.
    bool AutoSetTargetPoint(const ItemManger::Items& items);

    LevelType levelType = GetAllCrystal;
    LatticeMatrix latticeMatrix;
    std::vector<TargetPointInfo> targetPoints;
    bool m_isUnlock = false, m_isPlayerUnlock = false;   ///< open from the start; opened by play
    int getStarCount = 0;
    bool isEditor = false;   ///< one of its numbers has been changed
    std::string sceneName;
    int myGroupID = 0, levelID = 0, levelInGroupID = 0;   ///< of its group; in the catalogue; in its group
    Ref<GameLevelManger> _levelManager;

private:
    struct AStarNote {
        Lattice* lattices;                   ///< the cell of this step
        std::vector<Lattice*> linkLattice;   ///< neighbours that have been tried from it
    };
    struct AStarPath {
        std::vector<LatticeCoord> path;
        int pathLength() const { return int(path.size()); }
    };
    using Walk = std::vector<AStarNote>;

    std::string ProgressKey(std::string_view kind) const;
    void SetNewTargetPointFromItems(const ItemManger::Items& items);
    bool PlacePair(Ref<Item> item);
    std::vector<Lattice*> GetCanSetItemPointLattcies();
    bool LatticeInTargetLine(const Lattice& cell) { return TargetPointInfo::Holding(targetPoints, cell.Coord()); }
    bool LineFullAllLattice(), CheckAllNote();
    bool FullSideLattice(TargetPointInfo& line);
    std::optional<AStarPath> GetAStarPath(Lattice* startLattice, Lattice* targetLattice);
    Lattice* BestNextStep(const Walk& walk, const Lattice& target);
    static bool AStarNoteLineContains(const Walk& walk, const Lattice* cell);
    std::optional<size_t> GetLastCrossNote(const Walk& walk);
};

class GameLevelGroup {
public:
    int levelCount() const { return int(levels.size()); }
    Ref<GameLevel> GetLevel(int inex) const { return inex < levelCount() ? levels.at(size_t(inex)) : nullptr; }
    bool isUnlock() const { return !levels.empty() && levels.front()->isUnlock(); }
    void AddLevel(Ref<GameLevel> addLevel);
    void RemoveLevel(Ref<GameLevel> removeLevel) { std::erase(levels, removeLevel); }
    void RemoveLevelAt(int inex);

    std::string name;
    Ref<GameLevelManger> levelManger;
    int ID = 0;
    std::vector<Ref<GameLevel>> levels;
    std::string sceneName;
    bool isInGame = true;
};

/// The catalogue: groups of levels in the order of play. It outlives the scenes.
class GameLevelManger : public Component {
public:
    static Ref<GameLevelManger> Shipped();   ///< loaded when it is first asked for

    int groupCount() const { return int(groups.size()); }
    GameLevelGroup* GetGroup(int inex) { return inex < groupCount() ? &groups.at(size_t(inex)) : nullptr; }
    std::vector<std::string> groupNames() const;
    GameLevelGroup& AddGroup() { return groups.emplace_back(); }
    void RemoveGroup(const GameLevelGroup* removeGroup);

    // ---- as a file (GameLevelManger_File.cpp)
    GameLevelGroup& BeginGroup(std::string name);
    GameLevel& AppendLevel(int width, int height);   ///< to the last group, with all its numbers
    void Read(std::string_view catalogue);
    std::string Written() const;

    std::vector<GameLevelGroup> groups;
    std::vector<std::string> aiNames;
    Ref<ItemManger> itemManger;
};
