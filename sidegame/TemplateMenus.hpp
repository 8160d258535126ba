#pragma once
#include <string>

#include "engine/core.hpp"

class LevelController;
class TabGroup;
class ToggleButton;

/// A plain menu of two panels, to build others on.
class MainMenu : public Component {
public:
    void OptionsButtonPressed();
    void BackButtonPressed();
    void StartButtonPressed() {}
    void QuitButtonPressed() {}
    void MusicToggleButtonPressed() {}
    void SoundToggleButtonPressed() {}
    void onEnable() override;

    Ref<Object> mOptionsMenu, mSelfMenu;
    Ref<ToggleButton> ToggleSound, ToggleMusic;
};

class OptionsMenu : public Component {};

/// A plain menu for table soccer: pause, difficulty, points to win. The game has its wizard instead, so this one rests
/// unless its scene sets bInit. A second one destroys itself.
class HockeyMainMenu : public Component {
public:
    static inline Ref<HockeyMainMenu> Instance;

    void OpenMainMenu();   ///< pauses, or goes on
    void StartButtonPressed() { ShowOnly(StageSelect); }
    void OptionsButtonPressed() { ShowOnly(mOptionsMenu); }
    void BackButtonPressed() { ShowOnly(mSelfMenu); }
    void QuitButtonPressed() {}
    void MusicToggleButtonPressed() {}
    void SoundToggleButtonPressed() {}
    void GetButtons() {}
    void Game_Start() {}

    void onWake() override;
    void onEnable() override;
    void onUpdate() override;

    Ref<Object> mSelfMenu, mOptionsMenu, StageSelect;   ///< the last one is its pause, too
    Ref<LevelController> Controller;
    Ref<TabGroup> AIDifficultySelect, PointsToWinTabGroup;
    Ref<ToggleButton> ToggleSound, ToggleMusic;
    std::string CurrentLevel;
    bool Open = false;   ///< it has paused the game
    bool bInit = false;

private:
    void ShowOnly(Ref<Object> panel);
    void AIDifficultySelect_TabChangedEvent(const std::string& newCatagory);
    void PointsToWinTabGroup_TabChangedEvent(const std::string& newCatagory);
    bool backKeyHeld = false;
};
