#pragma once
#include "legacy/puzzle/GameLevel.hpp"

/// One play of a level: the lines as they are drawn, and what they amount to.
class GamingData {
public:
    void Init(const GameLevel& initLevel);
    void UpdateData();   ///< counts anew, after a line has changed

    int allLatticeCount() const { return latticeMatrix.xCount * latticeMatrix.yCount; }
    bool isGetAllCrystal() const { return getCrystal >= crystalCount; }
    bool isAllLineComplete() const { return completeLine >= int(targetPoints.size()); }
    bool Joins(const TargetPointInfo& line);   ///< it runs from one end of its item to the other

    LatticeMatrix latticeMatrix;
    std::vector<TargetPointInfo> targetPoints;
    int completeLine = 0;
    int getCrystal = 0;   ///< plain cells that lines cover
    int gameTime = 0;     ///< hundredths of a second
    int starCount = 0;
    int crystalCount = 0;
};
