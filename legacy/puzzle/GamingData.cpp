/*
 * Sets up one play from a level and counts its joined lines and covered crystals; UpdateData reads
 * the lines as they stand, so it has to run after each change.
 */
#include "legacy/puzzle/GamingData.hpp"

void GamingData::Init(const GameLevel& initLevel) {
    latticeMatrix = initLevel.latticeMatrix.GetNewLatticeMatrix();
    crystalCount = initLevel.crystalCount();
    for (const TargetPointInfo& pair : initLevel.targetPoints) targetPoints.push_back(pair.GetNewInfo());
}

bool GamingData::Joins(const TargetPointInfo& line) {
    // A single cell would match its own item and count as joined.
    if (line.lineLatticeCoords.size() < 2) return false;
    return latticeMatrix.GetLattice(*line.FirstLatticeCoord())->item ==
           latticeMatrix.GetLattice(*line.LastLatticeCoord())->item;
}

void GamingData::UpdateData() {
    completeLine = int(std::ranges::count_if(targetPoints, [this](const auto& line) { return Joins(line); }));
    getCrystal = int(std::ranges::count_if(latticeMatrix.lattices, [this](const Lattice& cell) {
        return cell.IsPlain() && TargetPointInfo::Holding(targetPoints, cell.Coord());
    }));
}
