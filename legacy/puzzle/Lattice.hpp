#pragma once
#include <memory>
#include <vector>

#include "engine/core.hpp"

class Item;

struct LatticeCoord {
    int x = 0, y = 0;
    bool Equal(const LatticeCoord* coord) const { return coord && *coord == *this; }
    bool operator==(const LatticeCoord&) const = default;
};

/// A cell of the board: a hole, an end of a line, or a plain one with a crystal.
class Lattice {
public:
    Lattice GetNewLattice() const;   ///< a copy without the view
    void SetXY(int setX, int setY) { x = setX, y = setY; }
    void Copy(const Lattice& copyLattice) { isNull = copyLattice.isNull; }
    static bool IsNull(const Lattice* thisLattice) { return !thisLattice || thisLattice->isNull; }
    /// Two different cells that share an edge, or a place.
    static bool IsSideLattice(const Lattice& currentLattice, const Lattice& sideLattice);
    void SetItemPoint(Ref<Item> setItem) { isItemPoint = true, item = setItem; }
    void ClearItemPoint() { isItemPoint = false, item = nullptr; }
    void Reset() { ClearItemPoint(), isLinePoint = false; }

    LatticeCoord Coord() const { return {x, y}; }
    bool IsPlain() const { return !isNull && !isItemPoint; }

    bool isNull = false;         ///< a hole
    bool isItemPoint = false;    ///< an end of `item`'s line
    bool isLinePoint = false;    ///< a mark for AllLatticeIsFull
    Ref<Object> latticeObject;   ///< its view, in the controller's grid
    Ref<Item> item;
    int x = 0, y = 0;
};

enum class LatticeMatrixDirection { Up, Down, Left, Right, UpLeft, UpRight, DownLeft, DownRight };

/// The cells of one board, row after row. Up is growing y.
class LatticeMatrix {
public:
    struct LatticeMatrixLength {
        int length = 0, startPos = 0;
    };
    using List = std::vector<Lattice>;

    void CreateLattices(int xLatticeCount, int yLatticeCount);
    void SetAllLatticeCoord();
    int latticeCount() const { return int(lattices.size()); }
    List& getAllLattice() { return lattices; }

    /// None off the board.
    Lattice* GetLattice(int xPos, int yPos);
    Lattice* GetLattice(LatticeCoord coord) { return GetLattice(coord.x, coord.y); }
    Lattice* GetLattice(int xPos, int yPos, LatticeMatrixDirection dirction);
    Lattice* GetLattice(const Lattice* thisLattice, LatticeMatrixDirection dirction);
    void SetLattice(int xPos, int yPos, const Lattice& setLattice);
    LatticeMatrix GetNewLatticeMatrix() const;
    /// The neighbours that are no holes, shuffled; with `isQuartet` only those across an edge.
    std::vector<Lattice*> GetSideLattice(int xPos, int yPos, bool isQuartet = true);

    void AddXLattices(), AddYLattices(), RemoveXLattices(), RemoveYLattices();
    bool AllLatticeIsFull() const;
    void ResetAllLattice();
    /// The span of real cells in a row, in a column.
    LatticeMatrixLength GetMatrixWidth(int yPos), GetMatrixHeight(int xPos);

    static List GetNewLattices(int xLatticeCount, int yLatticeCount) {
        return List(size_t(xLatticeCount * yLatticeCount));
    }
    static int GetInexInList(int xPos, int yPos, int xLatticeCount) { return xPos + yPos * xLatticeCount; }
    static List& SetLatticeInList(int xPos, int yPos, int xLatticeCount, List& list, const Lattice& setLattice);
    static Lattice* GetLatticeFromList(int xPos, int yPos, int xLatticeCount, List& list);

    List lattices;
    int xCount = 0, yCount = 0;

private:
    void Resize(int width, int height);
    LatticeMatrixLength SpanFrom(LatticeCoord first, LatticeCoord step);
};
