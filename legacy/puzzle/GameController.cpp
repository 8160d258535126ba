/*
 * Carries one puzzle level from an empty board to its stars as a chain of statuses that onUpdate
 * looks at each frame. Two coroutines build the cells and then the items, one piece per frame, and
 * each sets the next status when it ends. Play then turns pointer movement into lines until a
 * release finds the level solved, after which Settle grades it and EndLevel animates the finish.
 * SetGameStatus announces each change through a signal, so listeners need not poll.
 */
#include "legacy/puzzle/GameController.hpp"

#include "engine/base/texts.hpp"
#include "legacy/puzzle/AudionManger.hpp"
#include "legacy/puzzle/GUI_Widgets.hpp"
#include "legacy/puzzle/Pex_Tweens.hpp"

static auto puzzleControllerExposed =
    Exposed<GameController>("GameController")
        .FIELD(latticeGUI)
        .FIELD(gameItemGUI)
        .FIELD(gameStatus)
        .text("gameLevel",
              [](GameController& puzzle, std::string_view number) {   // of the first group
                  int index = 0;
                  const auto* group = GameLevelManger::Shipped()->GetGroup(0);
                  if (!exposed::parse(number, index)) return false;
                  if (group) puzzle.gameLevel = group->GetLevel(index);
                  return true;
              })
        .text("linkAudio", [](GameController& puzzle, std::string_view names) {
            return std::ranges::all_of(splitAt(names, " "), [&](const std::string& name) {
                return parse(name, puzzle.gameAudioSetting.linkAudio.emplace_back());
            });
        });

void GameController::onWake() {
    SetInstance(*this);
    // The static level outlives the scene, so a choice made before loading replaces the scene's
    // own level; null keeps the latter.
    if (assetGameLevel) gameLevel = assetGameLevel;
}

void GameController::onStart() {
    constexpr struct {
        int fromLevel, threeStars, twoStars;
    } kLimits[] = {{0, 3000, 6000}, {30, 2000, 4500}, {100, 1200, 4000}, {500, 1000, 3000}};
    constexpr float kBoardHeight = -4;
    if (!gameLevel) return;
    itemUI = object().find<Object>("ItemUI");
    latticeGUIRoot = itemUI->find<Object>("LatticeGUIRoot");
    itemGUIRoot = itemUI->find<Object>("ItemGUIRoot");
    lineRoot = itemUI->find<Object>("LineRoot");
    overStar = object().find<Object>("OverStar");
    lineContorller = findAll<GameLineController>(object()).at(0);
    // Centres the board: with 5 columns the roots stand at x = -2, so cells 0 to 4 cover -2 to 2.
    // The cast comes before the division to keep the half of even counts.
    for (const auto& root : {latticeGUIRoot, itemGUIRoot, lineRoot})
        root->place({float(1 - gameLevel->xCount()) / 2, kBoardHeight, float(1 - gameLevel->yCount()) / 2});
    gameCamera = Game_Camera::Instance();
    // The last row that fits wins, so the rows must ascend: level 120 passes 0, 30 and 100 and
    // gets 1200 and 4000, which is 12 s and 40 s.
    for (const auto& row : kLimits)
        if (gameLevel->levelID >= row.fromLevel) star3Time = row.threeStars, star2Time = row.twoStars;
}

// The field is assigned before the signal goes out, so listeners already read the new status.
void GameController::SetGameStatus(GameStatus setStatus) { onGameStatusChange.send(gameStatus = setStatus); }

void GameController::onUpdate() {
    if (!gameLevel) return;
    switch (gameStatus) {
    case Wait: SetGameStatus(LoadGround); break;
    case LoadGround:
        // The status lasts for many frames while the coroutine works; the flag keeps each of them
        // from starting another build.
        if (!std::exchange(isDoLoadGround, true)) start(BuildGround());
        break;
    case LoadItem:
        if (!std::exchange(isDoLoadItem, true)) start(BuildItems());
        break;
    case WaitStart:
        // Time counts only from the moment the cover is gone, so loading costs the player no
        // stars.
        if (GUI_LoadingUI::Instance()->isHide()) SetGameStatus(Gaming), timeNote = Clock::now;
        break;
    case Gaming:   Play(); break;
    case GameOver: SetGameStatus(GameSettlement); break;
    case GameSettlement:
        if (!std::exchange(isDoGameSettlement, true)) Settle();
        break;
    case LevelCompletions: break;
    }
    // EndLevel moves itemUI with a tween, and the star has to stay with the board.
    overStar->position(itemUI->position());
}

// Board y becomes local z, one unit per cell; the centring comes from the root alone.
template <class View>
static Ref<View> PutOnBoard(Ref<View> pattern, Object& root, LatticeCoord at) {
    const Ref<View> view = clone(pattern, root);
    view->object().placeLocal({{float(at.x), 0, float(at.y)}, {}, {1, 1, 1}});
    view->object().setActive(true);
    return view;
}

void GameController::BuildCell(int x, int y) {
    using enum LatticeMatrixDirection;
    const auto has = [&](LatticeMatrixDirection way) { return !Lattice::IsNull(gameLevel->GetLattice(x, y, way)); };
    const auto view = PutOnBoard(latticeGUI, *latticeGUIRoot, {x, y});
    view->SetLine(has(Up), has(Down), has(Left), has(Right));
    view->SetLattice(gameLevel->GetLattice(x, y));
    view->object().name(text("LatticeGUI(", x, "_", y, ")"));
    latticeGUIMatrix.GetLattice(x, y)->latticeObject = view->object();
}

Routine GameController::BuildGround() {
    gamingData.Init(*gameLevel);
    latticeGUIMatrix.CreateLattices(gameLevel->xCount(), gameLevel->yCount());
    for (int x = 0; x < gameLevel->xCount(); ++x)
        for (int y = 0; y < gameLevel->yCount(); ++y) {
            // Gaps get no view and cost no frame; GetLatticeGUI later answers null for them.
            if (Lattice::IsNull(gameLevel->GetLattice(x, y))) continue;
            BuildCell(x, y);
            co_await NextFrame();
        }
    SetGameStatus(LoadItem);
}

Routine GameController::BuildItems() {
    for (const TargetPointInfo& pair : gamingData.targetPoints)
        for (const LatticeCoord end : std::array{pair.lattice01Coord, pair.lattice02Coord}) {
            itemGUIs.push_back(PutOnBoard(gameItemGUI, *itemGUIRoot, end));
            itemGUIs.back()->SetItem(pair.item);
            // Needs the cells of BuildGround, which is why items have a status of their own after
            // it.
            if (auto* cell = GetLatticeGUI(end.x, end.y)) cell->itemGUI = itemGUIs.back();
            co_await NextFrame();
        }
    DrawTargetLine();
    SetGameStatus(WaitStart);
}

void GameController::Play() {
    if (gamePuased) return;
    gamingData.gameTime = int((Clock::now - timeNote) * 100);
    const Vec2 before = pointer.at;
    pointer.Read();
    if (pointer.wentDown) HideAllLatticeExclamation();
    // On the frame of a press the path starts at the pointer itself, or a line would be dragged in
    // from wherever it was before.
    if (pointer.held) FollowPointer(pointer.wentDown ? pointer.at : before);
    if (!pointer.wentUp) return;
    if (CollectsCrystals() && gamingData.isAllLineComplete()) {
        if (gamingData.isGetAllCrystal()) SetGameStatus(GameOver);
        else ShowLatticeExclamation();
    }
    EndPress();
}

void GameController::Settle() {
    start(EndLevel());
    // With limits 3000 and 6000, a time of 2999 earns three stars, 3000 two and 6000 one. ShowStar
    // reads the count once EndLevel has reached LevelCompletions, about 2.2 s later.
    gamingData.starCount = gamingData.gameTime < star3Time ? 3 : gamingData.gameTime < star2Time ? 2 : 1;
    gameLevel->SetStar(gamingData.starCount);
}

Routine GameController::EndLevel() {
    co_await GameSeconds(0.4f);
    lineRoot->setActive(false);
    itemUI->get<Pex_PositionTween>()->Play();
    co_await GameSeconds(1);
    overStar->get<Pex_RotateTween>()->Play();
    overStar->get<Pex_AlphaTween>()->Play();
    overStar->get<Pex_ScaleTween>()->Play();
    AudionManger::inter().Play("Star");
    co_await GameSeconds(0.8f);
    gameLevel->OpenNextLevel();
    SetGameStatus(LevelCompletions);
}
