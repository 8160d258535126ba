/*
 * Stores a board as one list of cells, row after row, and finds, resizes and measures it by
 * coordinates. Each cell also holds its own x and y, which SetAllLatticeCoord renews when
 * CreateLattices or Resize builds the list anew. Lookups by coordinate go through GetLattice,
 * which answers null off the board, and neighbours and spans rest on that answer. Pointers to
 * cells reach into the list, so they don't outlast a resize.
 */
#include "legacy/puzzle/Lattice.hpp"

#include <algorithm>

Lattice Lattice::GetNewLattice() const {
    Lattice copy = *this;
    copy.latticeObject = nullptr;
    return copy;
}

bool Lattice::IsSideLattice(const Lattice& currentLattice, const Lattice& sideLattice) {
    // A diagonal neighbour is 1 + 1 = 2 away and doesn't count.
    return &currentLattice != &sideLattice &&
           std::abs(currentLattice.x - sideLattice.x) + std::abs(currentLattice.y - sideLattice.y) < 2;
}

void LatticeMatrix::CreateLattices(int xLatticeCount, int yLatticeCount) {
    xCount = xLatticeCount, yCount = yLatticeCount;
    lattices = GetNewLattices(xCount, yCount);
    SetAllLatticeCoord();
}

void LatticeMatrix::SetAllLatticeCoord() {
    for (int x = 0; x < xCount; ++x)
        for (int y = 0; y < yCount; ++y) GetLattice(x, y)->SetXY(x, y);
}

Lattice* LatticeMatrix::GetLatticeFromList(int xPos, int yPos, int xLatticeCount, List& list) {
    const auto index = size_t(GetInexInList(xPos, yPos, xLatticeCount));
    return index < list.size() ? &list[index] : nullptr;
}

LatticeMatrix::List& LatticeMatrix::SetLatticeInList(int xPos, int yPos, int xLatticeCount, List& list,
                                                     const Lattice& setLattice) {
    if (Lattice* place = GetLatticeFromList(xPos, yPos, xLatticeCount, list)) *place = setLattice;
    return list;
}

Lattice* LatticeMatrix::GetLattice(int xPos, int yPos) {
    // The index alone isn't enough: on a board 4 wide, (4,0) gives index 4, which is the cell
    // (0,1).
    const bool inside = xPos >= 0 && yPos >= 0 && xPos < xCount && yPos < yCount;
    return inside ? GetLatticeFromList(xPos, yPos, xCount, lattices) : nullptr;
}

// In the order of LatticeMatrixDirection, which is used as the index. The four edge steps must
// stay first, as GetSideLattice takes only these for a quartet.
constexpr LatticeCoord kLatticeSteps[] = {{0, 1}, {0, -1}, {-1, 0}, {1, 0}, {-1, 1}, {1, 1}, {-1, -1}, {1, -1}};

Lattice* LatticeMatrix::GetLattice(int xPos, int yPos, LatticeMatrixDirection dirction) {
    if (size_t(dirction) >= std::size(kLatticeSteps)) return nullptr;
    const LatticeCoord step = kLatticeSteps[size_t(dirction)];
    return GetLattice(xPos + step.x, yPos + step.y);
}

Lattice* LatticeMatrix::GetLattice(const Lattice* thisLattice, LatticeMatrixDirection dirction) {
    return thisLattice ? GetLattice(thisLattice->x, thisLattice->y, dirction) : nullptr;
}

void LatticeMatrix::SetLattice(int xPos, int yPos, const Lattice& setLattice) {
    if (Lattice* place = GetLattice(xPos, yPos)) *place = setLattice;
}

LatticeMatrix LatticeMatrix::GetNewLatticeMatrix() const {
    LatticeMatrix copy = *this;
    for (Lattice& cell : copy.lattices) cell = cell.GetNewLattice();
    return copy;
}

std::vector<Lattice*> LatticeMatrix::GetSideLattice(int xPos, int yPos, bool isQuartet) {
    std::vector<Lattice*> neighbours;
    for (int way = 0; way < (isQuartet ? 4 : 8); ++way)
        if (Lattice* cell = GetLattice(xPos, yPos, LatticeMatrixDirection(way)); !Lattice::IsNull(cell))
            neighbours.push_back(cell);
    chance.shuffle(neighbours);
    return neighbours;
}

void LatticeMatrix::Resize(int width, int height) {
    // A cell's index depends on the width, so (1,1) goes from 5 to 6 when 4 columns become 5;
    // cells are therefore copied by coordinate, and those beyond the new size are dropped.
    List resized = GetNewLattices(width, height);
    for (const Lattice& cell : lattices)
        if (cell.x < width && cell.y < height) SetLatticeInList(cell.x, cell.y, width, resized, cell);
    lattices = std::move(resized);
    xCount = width, yCount = height;
    // Needs the new counts, and gives the added cells their coordinates, which are 0,0 until now.
    SetAllLatticeCoord();
}

// At least one row, or the first column of an empty board would have no cells.
void LatticeMatrix::AddXLattices() { Resize(xCount + 1, std::max(yCount, 1)); }
void LatticeMatrix::AddYLattices() { Resize(std::max(xCount, 1), yCount + 1); }
void LatticeMatrix::RemoveXLattices() {
    if (xCount >= 2) Resize(xCount - 1, yCount);
}
void LatticeMatrix::RemoveYLattices() {
    if (yCount >= 2) Resize(xCount, yCount - 1);
}

bool LatticeMatrix::AllLatticeIsFull() const {
    return std::ranges::all_of(lattices, [](const Lattice& cell) { return cell.isItemPoint || cell.isLinePoint; });
}

void LatticeMatrix::ResetAllLattice() {
    for (Lattice& cell : lattices) cell.Reset();
}

LatticeMatrix::LatticeMatrixLength LatticeMatrix::SpanFrom(LatticeCoord first, LatticeCoord step) {
    LatticeMatrixLength span;
    for (int i = 0; const Lattice* cell = GetLattice(first.x + step.x * i, first.y + step.y * i); ++i) {
        // Holes inside the span count: hole, cell, hole, cell gives startPos 1 and length 3. A row
        // of holes alone leaves both 0.
        if (cell->isNull) continue;
        if (span.length == 0) span.startPos = i;
        span.length = i - span.startPos + 1;
    }
    return span;
}
LatticeMatrix::LatticeMatrixLength LatticeMatrix::GetMatrixWidth(int yPos) { return SpanFrom({0, yPos}, {1, 0}); }
LatticeMatrix::LatticeMatrixLength LatticeMatrix::GetMatrixHeight(int xPos) { return SpanFrom({xPos, 0}, {0, 1}); }
