// The rules by which presses and drags begin, lengthen and cut lines.
#include <cmath>

#include "legacy/puzzle/AudionManger.hpp"
#include "legacy/puzzle/GameController.hpp"

TargetPointInfo* GameController::LatticeInTargetLine(const Lattice& thisLattice) {
    return TargetPointInfo::Holding(gamingData.targetPoints, thisLattice.Coord());
}

TargetPointInfo* GameController::GetTargetPointFromItem(Ref<Item> thisItem) {
    return TargetPointInfo::OfItem(gamingData.targetPoints, thisItem);
}

// Null both for a missing cell and for a cell without a view. Callers that pass the coordinates of
// a line or its ends rely on a view being there.
Game_LatticeGUI* GameController::GetLatticeGUI(int x, int y) {
    const Lattice* cell = latticeGUIMatrix.GetLattice(x, y);
    return cell && cell->latticeObject ? cell->latticeObject->get<Game_LatticeGUI>() : nullptr;
}

std::vector<Game_LatticeGUI*> GameController::AllCells() {
    std::vector<Game_LatticeGUI*> views;
    for (const Lattice& cell : latticeGUIMatrix.lattices)
        if (auto* view = GetLatticeGUI(cell.x, cell.y)) views.push_back(view);
    return views;
}

// ---- the pointer

Game_LatticeGUI* GameController::CellUnder(Vec2 pixel) {
    // The pixel is cast onto the plane of the board, and toOwn takes out the centring of the root.
    // Cell centres then lie on whole numbers, so 1.4 rounds to cell 1 and 1.6 to cell 2.
    const auto hit = gameCamera->mainCamera->OnPlane(pixel, latticeGUIRoot->position().y);
    if (!hit) return nullptr;
    const Vec3 onBoard = latticeGUIRoot->toOwn(*hit);
    return GetLatticeGUI(int(std::lround(onBoard.x)), int(std::lround(onBoard.z)));
}

/// A quick hand crosses several cells between two frames.
void GameController::FollowPointer(Vec2 from) {
    constexpr float kLookEvery_px = 8;
    // A move of 40 px gives 5 steps: four looks on the way, 8 px apart, and the end itself below.
    // Under 16 px only the end is looked at, and with 0 steps the division is not reached.
    const int steps = int(distance(from, pointer.at) / kLookEvery_px);
    for (int step = 1; step < steps; ++step)
        SetClickLatticeGUI(CellUnder(from + (pointer.at - from) * (float(step) / float(steps))));
    SetClickLatticeGUI(CurTouchLatticeGUI());
}

void GameController::LightEnds(bool on) {
    if (!clickDownLattice || !clickDownLattice->isItemPoint) return;
    const TargetPointInfo& line = *GetTargetPointFromItem(clickDownLattice->item);
    for (const LatticeCoord end : {line.lattice01Coord, line.lattice02Coord})
        GetLatticeGUI(end.x, end.y)->IsComplete(on);
}

void GameController::BeginPress(Game_LatticeGUI& cell) {
    clickDownLattice = &*cell.lattice;
    // A press inside a line counts as begun at that line's first cell, so the line is cut at the
    // pressed cell and grows on from there instead of being cleared. A press on an empty cell
    // stays on a cell that is no item point, and AddLatticeToLine then ignores the whole drag.
    if (const auto* line = LatticeInTargetLine(*cell.lattice); line && !cell.isItemPoint())
        clickDownLattice = gamingData.latticeMatrix.GetLattice(*line->FirstLatticeCoord());
    LightEnds(true);
    logLine("Start Line!");
}

void GameController::EndPress() {
    // The ends are found through clickDownLattice, so they must be put out before it is cleared.
    LightEnds(false);
    SetClickLatticeGUI(nullptr);
    clickDownLattice = nullptr;
    // The step is not reset. If it is still -1, note 0 leads to -1, which AddLatticeToTargetLine
    // turns into note 1 going up.
    addLatticeCombeID = 0;
}

void GameController::SetClickLatticeGUI(Game_LatticeGUI* clickGUI) {
    // Many looks fall on one cell; only entering a different one may change a line. Null, off the
    // board, ends the highlight but not the press.
    if (clickGUI == curTouchLatticeGUI.get()) return;
    if (curTouchLatticeGUI) curTouchLatticeGUI->IsClick(false);
    curTouchLatticeGUI = clickGUI;
    if (!clickGUI) return;
    clickGUI->IsClick(true);
    if (!clickDownLattice) BeginPress(*clickGUI);
    AddLatticeToLine(clickGUI);
}

// ---- lines

void GameController::AddLatticeToLine(Game_LatticeGUI* addLatticeGUI) {
    if (!addLatticeGUI || !clickDownLattice || !clickDownLattice->isItemPoint) return;
    const Lattice& cell = *addLatticeGUI->lattice;
    TargetPointInfo& line = *GetTargetPointFromItem(clickDownLattice->item);
    const bool isPressedCell = &cell == clickDownLattice;
    // A line that has begun cannot run through the end of another pair.
    if (!line.lineLatticeCoords.empty() && cell.isItemPoint && cell.item != line.item) return;
    // A complete line takes no further cell, but going back onto one of its own may still shorten
    // it.
    if (TargetLineIsComplete(line) && !line.ContainsCoord(cell.Coord())) return;

    // The holder may be another line or this same one, so the head is read only after the removal.
    // Coming back to the pressed end empties the line, and that cell becomes its first again.
    if (auto* crossed = LatticeInTargetLine(cell)) crossed->RemoveCoordAtCoords(cell.Coord());
    if (isPressedCell) line.ClearLineCoords();
    const auto head = line.LastLatticeCoord();
    // Only a side neighbour of the head is added; a cell reached by a jump or diagonally is passed
    // over.
    if (!head || Lattice::IsSideLattice(*gamingData.latticeMatrix.GetLattice(*head), cell))
        AddLatticeToTargetLine(line, cell);
    DrawTargetLine();
    gamingData.UpdateData();
}

void GameController::AddLatticeToTargetLine(TargetPointInfo& targetPoint, const Lattice& addLattice) {
    targetPoint.AddLineCoords(addLattice.Coord());
    const auto& notes = gameAudioSetting.linkAudio;
    AudionManger::inter().Play(notes.at(size_t(addLatticeCombeID)), false, false, 0);
    addLatticeCombeID += combeSpeed;
    // The notes run up and back without repeating the turning point: four of them sound as 0 1 2 3
    // 2 1 0 1.
    if (addLatticeCombeID >= int(notes.size())) addLatticeCombeID = int(notes.size()) - 2, combeSpeed = -1;
    if (addLatticeCombeID < 0) addLatticeCombeID = 1, combeSpeed = 1;
}

void GameController::DrawTargetLine() {
    // Every cell is reset before the lines claim theirs, so cells that a cut has released get
    // their crystal back and lose their colour.
    if (CollectsCrystals())
        for (const auto* cell : AllCells()) cell->ShowCrystal(), cell->SetPointColor({});
    for (const TargetPointInfo& line : gamingData.targetPoints) {
        lineContorller->SetLineComplete(&lineContorller->DrawLine(line.item, line.GetLineVectors()));
        if (!CollectsCrystals()) continue;
        for (const LatticeCoord at : line.lineLatticeCoords) {
            const Game_LatticeGUI& cell = *GetLatticeGUI(at.x, at.y);
            cell.SetPointColor(line.item->itemColor);
            cell.GetCrystal();
            if (!cell.isItemPoint() && at == line.LastLatticeCoord()) cell.ShowAddEffect(line.item->itemColor);
        }
    }
}

void GameController::ShowLatticeExclamation() {
    if (!CollectsCrystals()) return;
    // Marks the cells that no line covers, to show where crystals are still missing.
    for (const auto* cell : AllCells())
        if (!LatticeInTargetLine(*cell->lattice)) cell->ShowExclamation(true);
}

void GameController::HideAllLatticeExclamation() {
    if (!CollectsCrystals()) return;
    for (const auto* cell : AllCells()) cell->ShowExclamation(false);
}
