#pragma once
#include <vector>

#include "engine/sound/sound.hpp"
#include "legacy/puzzle/BoardViews.hpp"
#include "legacy/puzzle/GamingData.hpp"

struct GameAudioSetting {
    SoundPtr itemClickAudio;
    std::vector<SoundPtr> linkAudio;   ///< notes that a growing line plays up and down; at least two
    SoundPtr linkCompleteAudio;
};

/// Plays one level of the line puzzle: builds its board, follows the pointer, counts the time and grants the stars.
class GameController : public Pex_ComponentSingletonObject<GameController> {
public:
    enum GameStatus { Wait = 0, LoadGround, LoadItem, WaitStart, Gaming, GameOver, GameSettlement, LevelCompletions };

    // ---- the course of a level (GameController.cpp)
    void SetGameStatus(GameStatus setStatus);
    bool CollectsCrystals() const { return gameLevel->levelType == GameLevel::GetAllCrystal; }
    void onWake() override;
    void onStart() override;
    void onUpdate() override;

    // ---- drawing lines (GameController_Lines.cpp)
    Game_LatticeGUI* CurTouchLatticeGUI() { return CellUnder(pointer.at); }
    void SetClickLatticeGUI(Game_LatticeGUI* clickGUI);
    void AddLatticeToLine(Game_LatticeGUI* addLatticeGUI);
    void AddLatticeToTargetLine(TargetPointInfo& targetPoint, const Lattice& addLattice);
    bool TargetLineIsComplete(const TargetPointInfo& targetPoint) { return gamingData.Joins(targetPoint); }
    TargetPointInfo* LatticeInTargetLine(const Lattice& thisLattice);
    TargetPointInfo* GetTargetPointFromItem(Ref<Item> thisItem);
    Game_LatticeGUI* GetLatticeGUI(int x, int y);
    void DrawTargetLine();
    void ShowLatticeExclamation(), HideAllLatticeExclamation();

    static inline bool gamePuased = false;
    static inline int star3Time = 10, star2Time = 30;   ///< hundredths of a second below which those stars are won
    static inline Ref<GameLevel> assetGameLevel;        ///< the level that the next scene plays

    Signal<GameStatus> onGameStatusChange;
    Ref<Game_LatticeGUI> latticeGUI;   ///< templates
    Ref<Game_ItemGUI> gameItemGUI;
    Ref<GameLevel> gameLevel;
    GameAudioSetting gameAudioSetting;
    GamingData gamingData;
    GameStatus gameStatus = Wait;

private:
    Routine BuildGround(), BuildItems(), EndLevel();
    void BuildCell(int x, int y);
    void Play(), Settle();

    Game_LatticeGUI* CellUnder(Vec2 pixel);
    void FollowPointer(Vec2 from), BeginPress(Game_LatticeGUI& cell), EndPress();
    void LightEnds(bool on);
    std::vector<Game_LatticeGUI*> AllCells();

    Ref<Object> itemUI, latticeGUIRoot, itemGUIRoot, lineRoot, overStar;
    Ref<GameLineController> lineContorller;
    Ref<Game_Camera> gameCamera;
    LatticeMatrix latticeGUIMatrix;   // whose cells know their views
    std::vector<Ref<Game_ItemGUI>> itemGUIs;
    bool isDoLoadGround = false, isDoLoadItem = false, isDoGameSettlement = false;
    double timeNote = 0;   // when play began

    PrimaryPointer pointer;
    Ref<Game_LatticeGUI> curTouchLatticeGUI;
    const Lattice* clickDownLattice = nullptr;   // where the press counts as begun
    int addLatticeCombeID = 0, combeSpeed = 1;   // the next note, and the step to the one after
};
