// Shaping a level, and the generator that covers a board with lines.
#include "legacy/puzzle/GameLevel.hpp"

constexpr int kSmallestShrunkBoard = 4;

void GameLevel::SetXYCount(int x, int y) {
    for (int i = 0; i < x; ++i) AddXLattices();
    // Starts at 1 because the first AddXLattices on an empty board already makes a row: 4 by 3
    // takes four columns, then two more rows. On a board that already has cells this adds to its
    // size.
    for (int i = 1; i < y; ++i) AddYLattices();
}

static bool HasEndWhere(const LatticeMatrix& board, int Lattice::* axis, int place) {
    return std::ranges::any_of(
        board.lattices, [&](const Lattice& cell) { return cell.isItemPoint && cell.*axis == place; });
}

void GameLevel::RemoveXLattices() {
    if (xCount() > kSmallestShrunkBoard && !HasEndWhere(latticeMatrix, &Lattice::x, xCount() - 1))
        latticeMatrix.RemoveXLattices();
}
void GameLevel::RemoveYLattices() {
    if (yCount() > kSmallestShrunkBoard && !HasEndWhere(latticeMatrix, &Lattice::y, yCount() - 1))
        latticeMatrix.RemoveYLattices();
}

void GameLevel::RemoveTargetPoint(const TargetPointInfo* removePoint) {
    const auto found = std::ranges::find(targetPoints, removePoint, [](const auto& line) { return &line; });
    if (found == targetPoints.end()) return;
    // The ends are cleared while `found` still holds their coordinates; otherwise the board would
    // keep marks that belong to no line.
    for (const LatticeCoord end : {found->lattice01Coord, found->lattice02Coord})
        if (Lattice* cell = GetLattice(end); !Lattice::IsNull(cell)) cell->ClearItemPoint();
    targetPoints.erase(found);
}

void GameLevel::ClearAllTargetPoint() {
    while (!targetPoints.empty()) RemoveTargetPoint(&targetPoints.front());
    latticeMatrix.ResetAllLattice();
}

// ---- the generator

bool GameLevel::AutoSetTargetPoint(const ItemManger::Items& items) {
    constexpr int kMostAttempts = 3000;
    if (items.empty()) return false;
    auto boardBefore = latticeMatrix;
    auto linesBefore = targetPoints;
    for (int attempt = 0; attempt < kMostAttempts; ++attempt) {
        ClearAllTargetPoint();
        SetNewTargetPointFromItems(items);
        // Only coverage counts here; the board may be covered with fewer lines than items.
        if (LineFullAllLattice()) return true;
    }
    latticeMatrix = std::move(boardBefore), targetPoints = std::move(linesBefore);
    logLine("No ", items.size(), " lines were found that cover ", object().name(), ": it stays as it was.");
    return false;
}

void GameLevel::SetNewTargetPointFromItems(const ItemManger::Items& items) {
    // Each item gets up to 101 draws of two cells; one that finds no way is left out. A null item
    // is passed over.
    constexpr int kAttemptsAPair = 101;
    for (const auto& item : items)
        for (int attempt = 0; item && attempt < kAttemptsAPair && !PlacePair(item);) ++attempt;
}

/// False when another attempt is worth it.
bool GameLevel::PlacePair(Ref<Item> item) {
    auto free = GetCanSetItemPointLattcies();
    // True though nothing was placed: with fewer than two free cells, another draw can't help.
    if (free.size() < 2) return true;
    Lattice* start = chance.pick(free);
    std::erase(free, start);
    Lattice* target = chance.pick(free);
    const auto way = GetAStarPath(start, target);
    if (!way) return false;
    // Stored and marked only once a way is known, so a failed draw leaves the board as it was.
    AddTargetPoint() = {item, start->Coord(), target->Coord(), way->path};
    start->SetItemPoint(item), target->SetItemPoint(item);
    return true;
}

std::vector<Lattice*> GameLevel::GetCanSetItemPointLattcies() {
    std::vector<Lattice*> free;
    for (Lattice& cell : latticeMatrix.lattices)
        if (cell.IsPlain() && !LatticeInTargetLine(cell)) free.push_back(&cell);
    return free;
}

bool GameLevel::LineFullAllLattice() {
    // Passes go on until no line has grown, which must happen because each growth takes a free
    // cell. FullSideLattice stands before the || so that every line gets its turn in a pass, even
    // after another has grown.
    for (bool grown = true; std::exchange(grown, false);)
        for (TargetPointInfo& line : targetPoints) grown = FullSideLattice(line) || grown;
    return CheckAllNote();
}

bool GameLevel::CheckAllNote() {
    return std::ranges::all_of(
        latticeMatrix.lattices, [this](const Lattice& cell) { return cell.isNull || LatticeInTargetLine(cell); });
}

// Moves each end by at most one cell, into a free neighbour that the shuffle in GetSideLattice
// leaves to chance. With (0,1) free, (1,1) (1,2) can become (0,1) (1,1) (1,2), and (1,1) turns
// plain. The line must not be empty.
bool GameLevel::FullSideLattice(TargetPointInfo& line) {
    auto& way = line.lineLatticeCoords;
    const LatticeCoord first = way.front();
    bool grown = false;
    for (LatticeCoord* end : {&line.lattice01Coord, &line.lattice02Coord}) {
        const auto around = latticeMatrix.GetSideLattice(end->x, end->y);
        const auto next =
            std::ranges::find_if(around, [this](const Lattice* cell) { return !LatticeInTargetLine(*cell); });
        if (next == around.end()) continue;
        GetLattice(*end)->ClearItemPoint();
        (*next)->SetItemPoint(line.item);
        // Has to come before `*end` changes: the old place tells which side of the line grows.
        way.insert(*end == first ? way.begin() : way.end(), (*next)->Coord());
        *end = (*next)->Coord();
        grown = true;
    }
    return grown;
}

// ---- a way between two cells: always to the neighbour nearest the target, and back where it is stuck

bool GameLevel::AStarNoteLineContains(const Walk& walk, const Lattice* cell) {
    return std::ranges::count(walk, cell, &AStarNote::lattices);
}

Lattice* GameLevel::BestNextStep(const Walk& walk, const Lattice& target) {
    const AStarNote& here = walk.back();
    Lattice* best = nullptr;
    for (Lattice* cell : latticeMatrix.GetSideLattice(here.lattices->x, here.lattices->y)) {
        if (LatticeInTargetLine(*cell) || AStarNoteLineContains(walk, cell) ||
            std::ranges::count(here.linkLattice, cell))
            continue;
        if (cell->isItemPoint && cell->item != walk.front().lattices->item) continue;
        // A tie keeps the earlier cell of the shuffled list, so ways vary between calls. The best
        // may still lie farther from the target than the present cell.
        if (!best || LatticeSistance(*cell, target) < LatticeSistance(*best, target)) best = cell;
    }
    return best;
}

std::optional<size_t> GameLevel::GetLastCrossNote(const Walk& walk) {
    // Begins one before the last step, which is the stuck one. A step with fewer cells tried than
    // neighbours may still have a way on; if the rest turn out to be blocked, the next call goes
    // farther back.
    for (size_t i = walk.size() - 1; i-- > 0;)
        if (walk[i].linkLattice.size() < latticeMatrix.GetSideLattice(walk[i].lattices->x, walk[i].lattices->y).size())
            return i;
    return {};
}

std::optional<GameLevel::AStarPath> GameLevel::GetAStarPath(Lattice* startLattice, Lattice* targetLattice) {
    constexpr int kMostSteps = 1001;
    if (Lattice::IsNull(startLattice) || Lattice::IsNull(targetLattice)) return {};
    Walk walk{{startLattice, {}}};
    for (int step = 0; step < kMostSteps && walk.back().lattices != targetLattice; ++step) {
        if (Lattice* next = BestNextStep(walk, *targetLattice)) {
            walk.back().linkLattice.push_back(next);
            // The cell it came from counts as tried, so that the count in GetLastCrossNote can
            // reach the number of neighbours.
            walk.push_back({next, {walk.back().lattices}});
        } else if (const auto cross = GetLastCrossNote(walk)) {
            // The crossing becomes the last step again and keeps its list of tried cells.
            walk.resize(*cross + 1);
        } else {
            return {};
        }
    }
    if (walk.back().lattices != targetLattice) return {};
    AStarPath found;
    for (const AStarNote& note : walk) found.path.push_back(note.lattices->Coord());
    return found;
}
