/*
 * Shows the puzzle's board: its cells, the ends and strokes of its lines, and the camera and
 * corner objects that fit its size. The level comes from GameController, and colours come from the
 * items or from the caller. A cell keeps its own copy of its Lattice, and most of its display
 * depends on whether that copy is an item point. GameLineController keeps one stroke per item and
 * reuses it at each redraw.
 */
#include "legacy/puzzle/BoardViews.hpp"

#include "legacy/puzzle/GameController.hpp"
#include "legacy/puzzle/Pex_Tweens.hpp"

static auto itemViewExposed = Exposed<Game_ItemGUI>("Game_ItemGUI").FIELD(itemIconImage).FIELD(itemFlashImage);
static auto cellViewExposed =
    Exposed<Game_LatticeGUI>("Game_LatticeGUI")
        .FIELD(crystal)
        .FIELD(clickBackground)
        .FIELD(pointSprite)
        .FIELD(addEffectSprite)
        .FIELD(upLine)
        .FIELD(rightLine)
        .FIELD(exclamationIcon)
        .FIELD(completeEffect)
        .FIELD(groundRender);
static auto lineViewsExposed = Exposed<GameLineController>("GameLineController");
static auto boardCameraExposed = Exposed<Game_Camera>("Game_Camera").FIELD(is3D);
static auto boardAnchorExposed = Exposed<Scene_Anchors>("Scene_Anchors").FIELD(anchors);

void Game_ItemGUI::SetItem(Ref<Item> setItem) {
    item = setItem;
    itemIconImage->color = itemFlashImage->color = item->itemColor;
}

// ---- a cell

void Game_LatticeGUI::onStart() {
    IsClick(false);
    completeEffect->object().setActive(false);
    ShowExclamation(false);
    // This needs the Game_Camera singleton to exist when the cell starts.
    if (groundRender) groundRender->object().setActive(Game_Camera::Instance()->is3D);
}

void Game_LatticeGUI::SetLattice(const Lattice* setLattice) {
    constexpr float kDot = 0.1f;
    // A null lattice leaves the cell showing what it showed before.
    if (Lattice::IsNull(setLattice)) return;
    // The copy has to come first, because isItemPoint below reads it. An item point shows neither
    // crystal nor dot.
    lattice = setLattice->GetNewLattice();
    crystal->setActive(GameController::Instance()->CollectsCrystals() && !isItemPoint());
    pointSprite->object().setActive(!isItemPoint());
    pointSprite->object().localScale({kDot, kDot, kDot});
}

// Two joints are enough: the one to the left is the left neighbour's right joint, and the one
// below is the lower neighbour's upper joint.
void Game_LatticeGUI::SetLine(bool up, bool /*down*/, bool /*left*/, bool right) const {
    upLine->object().setActive(up);
    rightLine->object().setActive(right);
}

void Game_LatticeGUI::IsClick(bool isClick) const {
    if (clickBackground) clickBackground->setActive(isClick);
}

void Game_LatticeGUI::ShowCrystal() const {
    if (!isItemPoint()) crystal->setActive(true);
}
void Game_LatticeGUI::GetCrystal() const {
    if (!isItemPoint()) crystal->setActive(false);
}

void Game_LatticeGUI::IsComplete(bool complete) const {
    completeEffect->object().setActive(complete);
    // item() dereferences the lattice without a test. isItemPoint is false for a cell without one
    // and so guards the call.
    if (isItemPoint()) completeEffect->color = item()->itemColor;
}

void Game_LatticeGUI::SetPointColor(Colour color) const {
    constexpr float kStoneShowsThrough = 0.45f;   // so that the line stands out against it
    pointSprite->color = color;
    if (groundRender) groundRender->color = mix(color, Colour{}, kStoneShowsThrough);
}

void Game_LatticeGUI::ShowAddEffect(Colour color) const {
    if (!addEffectSprite) return;
    // Only red, green and blue are replaced; the sprite keeps the alpha it has.
    addEffectSprite->color = {color.r, color.g, color.b, addEffectSprite->color.a};
    // Tweens still running are left alone, so repeated calls do not restart the pulse.
    for (Component* part : addEffectSprite->object().components())
        if (auto* tween = dynamic_cast<Pex_TweenBase*>(part); tween && !tween->isPlaying()) tween->Play();
}

// ---- lines

GameLineController::LineObject* GameLineController::GetLineObject(Ref<Item> thisItem) {
    const auto found = std::ranges::find(lineObjects, thisItem, &LineObject::item);
    return found == lineObjects.end() ? nullptr : &*found;
}

GameLineController::LineObject& GameLineController::AddLineObject(Ref<Item> thisItem) {
    // The first line uses the scene's own stroke, and each later one a clone of it. Growing the
    // vector may move its elements, so pointers and references from earlier calls must not be kept
    // across this one.
    return lineObjects.emplace_back(
        thisItem, lineObjects.empty() ? lineRender : clone(lineRender, object()), std::vector<Vec3>());
}

GameLineController::LineObject& GameLineController::DrawLine(Ref<Item> item, std::vector<Vec3> linePath) {
    LineObject* known = GetLineObject(item);
    LineObject& line = known ? *known : AddLineObject(item);
    // The path is moved into the record and copied from there to the stroke, replacing whatever
    // points a clone brought along.
    line.lineRender->points = line.path = std::move(linePath);
    SetLineComplete(&line);
    return line;
}

void GameLineController::SetLineComplete(const LineObject* setLine) {
    if (setLine && setLine->lineRender)
        setLine->lineRender->color = setLine->lineRender->emissionColor = setLine->item->itemColor;
}

// ---- the camera

void Game_Camera::onStart() {
    mainCamera = object().get<SpriteCamera>();
    gameLevel = GameController::Instance()->gameLevel;
    // Without a level the camera keeps the place and settings it already has.
    if (!gameLevel) return;
    const auto width = float(gameLevel->xCount());
    mainCamera->orthographic = !is3D;
    mainCamera->fog = is3D;
    if (!is3D) {
        // A board 8 wide gives 5.2, and one 5 wide would give 2.2 but is held at 3.
        mainCamera->orthographicSize = std::max(width - 2.8f, 3.f);
        return object().place({0, 5, 0}, fromAngles({90, 0, 0}));
    }
    // A board 9 wide gives back = 4 and height = 12, so the camera stands at (-7.6, 12, -7.6) with
    // fog from 19 to 23. Boards up to 7 wide share the smallest distance, back = 2.
    const float back = std::max(width - 5, 2.f), height = 2 * back + 4;
    object().place({-(back + 3.6f), height, -(back + 3.6f)}, fromAngles({60, 45, 0}));
    mainCamera->fogStart = height + 7;
    mainCamera->fogEnd = height + 11;
}

void Scene_Anchors::onStart() {
    gameLevel = GameController::Instance()->gameLevel;
    // Only these two anchors move their object, and they need a level. For 5 by 7 cells they give
    // (-1, 0, 7) and (5, 0, 7); the other values leave the object in place.
    if (anchors == LeftUp) object().place({-1, 0, float(gameLevel->yCount())});
    if (anchors == RightUp) object().place({float(gameLevel->xCount()), 0, float(gameLevel->yCount())});
}
