#pragma once
#include "legacy/puzzle/GUI_Widgets.hpp"
#include "legacy/puzzle/GameController.hpp"

/// Shows the screen that fits the puzzle's status.
class GameGUI_Controller : public Component {
public:
    void OnGameStatusChange(GameController::GameStatus changeStatus);
    void onStart() override;
};

/// Time, crystals, lines, and the stars that can still be won.
class GameGUI_GamingUI : public Pex_ComponentSingletonObject<GameGUI_GamingUI> {
public:
    void puaseButton_OnClick(Object& go);
    void onStart() override;
    void onUpdate() override;

    Ref<Text> timeText, targetText, linkText;
    std::vector<Ref<Object>> stars;
    Ref<GUI_Button> puaseButton;
};

class GameGUI_PuaseUI : public Pex_ComponentSingletonObject<GameGUI_PuaseUI>, public AudioSwitches {
public:
    void Show() override;
    void Hide() override;
    void playButton_OnClick(Object& go), homeButton_OnClick(Object& go), restartButton_OnClick(Object& go);
    void onStart() override;

    Ref<GUI_Button> playButton, homeButton, restartButton;

private:
    TimeHold pause;
};

class GameGUI_LevelComplete : public Pex_ComponentSingletonObject<GameGUI_LevelComplete> {
public:
    void Show() override;
    void HideAllStar() const;
    Routine ShowStar();   ///< those that were won, one after the other
    void nextButton_OnClick(Object& go), homeButton_OnClick(Object& go), restartButton_OnClick(Object& go);
    void onStart() override;

    Ref<GUI_Button> nextButton, homeButton, restartButton;
    std::vector<Ref<Graphic>> stars;
    Ref<Text> timeText, targetText;
    SoundPtr starAudio;
    Ref<Object> gameOverUI;   ///< there is no further level
};
