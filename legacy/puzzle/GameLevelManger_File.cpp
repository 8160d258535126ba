// The catalogue's file, and the tool that makes it anew.
#include <sstream>

#include "engine/base/files.hpp"
#include "engine/base/texts.hpp"
#include "engine/device/folders.hpp"
#include "engine/scene/loader.hpp"
#include "legacy/puzzle/GameLevel.hpp"

static auto catalogueExposed = Exposed<GameLevelManger>("GameLevelManger").FIELD(itemManger);

static std::string PuzzleCatalogueFile() { return SceneFile::assetsFolder() + "/puzzle/levels.txt"; }
static GameLevelManger& EmptyPuzzleCatalogue() {
    return *SceneFile::load("puzzle/catalogue.xml", world.root())->get<GameLevelManger>();
}

Ref<GameLevelManger> GameLevelManger::Shipped() {
    static Ref<GameLevelManger> shipped;
    if (shipped) return shipped;
    shipped = EmptyPuzzleCatalogue();
    // A file that can't be read counts as empty text, which adds no groups.
    shipped->Read(readFile(PuzzleCatalogueFile()).value_or(""));
    return shipped;
}

GameLevelGroup& GameLevelManger::BeginGroup(std::string name) {
    GameLevelGroup& group = AddGroup();
    group.name = std::move(name);
    group.levelManger = this;
    // Taken after AddGroup, so the ID is the group's index, which NextLevel hands to GetGroup.
    group.ID = groupCount() - 1;
    return group;
}

GameLevel& GameLevelManger::AppendLevel(int width, int height) {
    check(!groups.empty(), "a level stands before the first group");
    // Counts the levels of every group: after groups of 12 and 3 the next one is number 15, is
    // named "level 16" and, in the second group, has in-group number 3.
    int number = 0;
    for (const GameLevelGroup& group : groups) number += group.levelCount();
    Object& holder = world.create(text("level ", number + 1));
    holder.parent(object());
    auto& level = holder.add<GameLevel>();
    level.SetXYCount(width, height);
    // Must come before AddLevel, while levelCount() is still this level's own zero-based index.
    level.SetIds(groups.back().ID, groups.back().levelCount(), number);
    level.m_isUnlock = number == 0;
    level._levelManager = this;
    groups.back().AddLevel(level);
    return level;
}

static std::vector<Lattice*> CellsNamedIn(std::istream& words, GameLevel& level) {
    std::vector<Lattice*> cells;
    char open, comma, close;
    // Reads places such as (2,3), with or without blanks between them, and stops at the first that
    // doesn't parse or at the end of the row.
    for (LatticeCoord at; words >> open >> at.x >> comma >> at.y >> close;) {
        cells.push_back(level.GetLattice(at));
        check(cells.back(), level.object().name(), " has no cell ", at.x, ",", at.y);
    }
    return cells;
}

static void ReadPuzzleLine(std::istream& words, GameLevel& level, const ItemManger& items) {
    int number = 0;
    words >> number;
    const auto cells = CellsNamedIn(words, level);
    // The number is a position in the item list, so reordering that list changes the items of
    // levels already written.
    const Ref<Item> item = items.GetItem(number);
    check(item && cells.size() >= 2, level.object().name(), " has a line without an item or without two ends");
    // A solution runs from end to end, so its first and last cells are the ends.
    TargetPointInfo& line = level.AddTargetPoint() = {item, cells.front()->Coord(), cells.back()->Coord(), {}};
    for (const Lattice* cell : cells) line.AddLineCoords(cell->Coord());
    cells.front()->SetItemPoint(item), cells.back()->SetItemPoint(item);
}

// Works row by row, with `level` as the one that later line and holes rows belong to; a level row
// has to come before them, and a group row before the first level. Other rows, such as those that
// start with #, are passed over.
void GameLevelManger::Read(std::string_view catalogue) {
    Ref<GameLevel> level;
    for (const std::string& row : splitAt(catalogue, "\n")) {
        std::istringstream words(row);
        std::string kind, name;
        words >> kind;
        // Read as one word, so a group's name ends at the first blank.
        if (kind == "group" && words >> name) BeginGroup(name);
        if (int width, height; kind == "level" && words >> width >> height) level = AppendLevel(width, height);
        if (kind == "line") ReadPuzzleLine(words, *level, *itemManger);
        if (kind == "holes")
            for (Lattice* hole : CellsNamedIn(words, *level)) hole->isNull = true;
    }
}

static std::string WrittenPuzzleLevel(const GameLevel& level, const ItemManger::Items& items) {
    std::string all = text("level ", level.xCount(), " ", level.yCount(), "\n"), holes;
    for (const Lattice& cell : level.latticeMatrix.lattices)
        if (cell.isNull) holes += text(" (", cell.x, ",", cell.y, ")");
    if (!holes.empty()) all += text("  holes", holes, "\n");
    for (const TargetPointInfo& line : level.targetPoints) {
        // The index that GetItem takes when the row is read back.
        all += text("  line ", std::ranges::find(items, line.item) - items.begin());
        for (const std::string& place : line.lineCoordsString()) all += " " + place;
        all += "\n";
    }
    return all;
}

std::string GameLevelManger::Written() const {
    std::string all = "# The line puzzle's levels. Each line: its item, and a solution from one end to the other.\n"
                      "# Made by: ./play --headless --scene puzzle-maker --for 1\n";
    for (const GameLevelGroup& group : groups) {
        all += text("\ngroup ", group.name, "\n");
        for (const auto& level : group.levels) all += WrittenPuzzleLevel(*level, itemManger->items);
    }
    return all;
}

// ---- making all levels

namespace {
struct PuzzleIsland {
    const char* name;
    int width, height, fewestLines, mostLines, mostHoles;
};
constexpr PuzzleIsland kPuzzleIslands[] = {
    {"Sumatra", 4, 4, 3, 4, 0},    {"Jawa", 5, 5, 4, 5, 1},     {"Bali", 6, 5, 4, 6, 2},
    {"Kalimantan", 6, 6, 5, 6, 3}, {"Sulawesi", 7, 6, 6, 7, 4}, {"Papua", 7, 7, 6, 8, 5}};
constexpr int kLevelsAnIsland = 12;

/// No line is given away by ends that lie side by side.
bool IsWorthPlaying(GameLevel& level, size_t lines) {
    // Generation may leave an item out and still cover the board, so the number of lines is
    // checked too.
    return level.targetPoints.size() == lines &&
           std::ranges::none_of(level.targetPoints, [&](const TargetPointInfo& line) {
               return Lattice::IsSideLattice(
                   *level.GetLattice(line.lattice01Coord), *level.GetLattice(line.lattice02Coord));
           });
}

class PuzzleMaker : public Component {
public:
    void onStart() override {
        // Begins with a catalogue that hasn't read the level file, so old levels aren't written
        // out again.
        GameLevelManger& catalogue = EmptyPuzzleCatalogue();
        for (const PuzzleIsland& island : kPuzzleIslands) {
            catalogue.BeginGroup(island.name);
            for (int number = 0; number < kLevelsAnIsland; ++number) MakeLevel(catalogue, island, number);
        }
        check(writeFile(PuzzleCatalogueFile(), catalogue.Written()), "the levels were not written");
    }

private:
    /// Later ones have fewer and so longer lines, and more holes.
    static void MakeLevel(GameLevelManger& catalogue, const PuzzleIsland& island, int number) {
        GameLevel& level = catalogue.AppendLevel(island.width, island.height);
        // Bali, with 4 to 6 lines and at most 2 holes, steps at numbers 4 and 8: its twelve levels
        // have 6, 5 and 4 lines and ask for 0, 1 and 2 holes, four levels each.
        const int lines = island.mostLines - (island.mostLines - island.fewestLines + 1) * number / kLevelsAnIsland;
        const int holes = (island.mostHoles + 1) * number / kLevelsAnIsland;
        // Repeats with new holes and new items until a board is covered by the wanted lines;
        // there's no limit on the rounds.
        do {
            // Holes of a rejected round would otherwise add up.
            for (Lattice& cell : level.latticeMatrix.lattices) cell.isNull = false;
            // A cell may be picked twice, so `holes` is the most there can be.
            for (int i = 0; i < holes; ++i) chance.pick(level.latticeMatrix.lattices).isNull = true;
        } while (!level.AutoSetTargetPoint(catalogue.itemManger->GetRandomItems(lines)) ||
                 !IsWorthPlaying(level, size_t(lines)));
    }
};
auto puzzleMakerExposed = Exposed<PuzzleMaker>("PuzzleMaker");
}   // namespace
