/*
 * Runs the screens for playing, pausing and a solved level, and what their buttons do.
 * GameGUI_Controller listens to the puzzle's status and shows or hides the playing and solved
 * screens by it, while the pause is opened and closed by buttons. The playing screen reads the
 * puzzle's data on each update; the solved screen reads it when it is shown. Scenes change behind
 * the loading cover, and the level to play next travels in the static assetGameLevel.
 */
#include "legacy/puzzle/GameGUI.hpp"

#include "legacy/puzzle/AudionManger.hpp"
#include "legacy/puzzle/Pex_Tweens.hpp"

static auto statusFollowerExposed = Exposed<GameGUI_Controller>("GameGUI_Controller");
static auto playScreenExposed =
    Exposed<GameGUI_GamingUI>("GameGUI_GamingUI")
        .FIELD(timeText)
        .FIELD(targetText)
        .FIELD(linkText)
        .FIELD(stars)
        .FIELD(puaseButton);
static auto pauseScreenExposed =
    Exposed<GameGUI_PuaseUI>("GameGUI_PuaseUI")
        .FIELD(playButton)
        .FIELD(homeButton)
        .FIELD(restartButton)
        .FIELD(musicButton)
        .FIELD(soundButton);
static auto solvedScreenExposed =
    Exposed<GameGUI_LevelComplete>("GameGUI_LevelComplete")
        .FIELD(nextButton)
        .FIELD(homeButton)
        .FIELD(restartButton)
        .FIELD(stars)
        .FIELD(timeText)
        .FIELD(targetText)
        .FIELD(gameOverUI);

static const GamingData& PuzzlePlayed() { return GameController::Instance()->gamingData; }
static void CoverAndLoad(std::string_view scene) { GUI_LoadingUI::Instance()->LoadLevel(scene); }

void GameGUI_Controller::onStart() {
    GameController::Instance()->onGameStatusChange.listen(this, [this](auto status) { OnGameStatusChange(status); });
    GameGUI_GamingUI::Instance()->Hide();
    GameGUI_LevelComplete::Instance()->Hide();
    // Besides hiding the screen this clears gamePuased, which is static and would otherwise keep
    // its value from an earlier scene.
    GameGUI_PuaseUI::Instance()->Hide();
}

// From GameOver until LevelCompletions neither screen is up, which leaves the view to the closing
// animation of the board.
void GameGUI_Controller::OnGameStatusChange(GameController::GameStatus changeStatus) {
    if (changeStatus == GameController::Gaming) GameGUI_GamingUI::Instance()->Show();
    if (changeStatus == GameController::GameOver) GameGUI_GamingUI::Instance()->Hide();
    if (changeStatus == GameController::LevelCompletions) GameGUI_LevelComplete::Instance()->Show();
}

// ---- while it is played

void GameGUI_GamingUI::onStart() { puaseButton->SetNewListener(this, &GameGUI_GamingUI::puaseButton_OnClick); }

void GameGUI_GamingUI::onUpdate() {
    const GamingData& played = PuzzlePlayed();
    // On other kinds of level both texts stay as the scene set them.
    if (GameController::Instance()->CollectsCrystals()) {
        targetText->text(text(played.getCrystal, "/", played.crystalCount));
        linkText->text(text(played.completeLine, "/", played.targetPoints.size()));
    }
    timeText->text(Pex_GameTool::TimeString(played.gameTime));
    // With limits 3000 and 6000, the third star goes at 3001 and the second at 6001; the first
    // stays. The upper branch leaves the third alone, as it went while the time lay between the
    // limits.
    if (played.gameTime > GameController::star2Time) stars.at(1)->setActive(false);
    else if (played.gameTime > GameController::star3Time) stars.at(2)->setActive(false);
}

void GameGUI_GamingUI::puaseButton_OnClick(Object&) {
    GameGUI_PuaseUI::Instance()->Show();
    Hide();
}

// ---- the pause

void GameGUI_PuaseUI::onStart() {
    playButton->SetNewListener(this, &GameGUI_PuaseUI::playButton_OnClick);
    homeButton->SetNewListener(this, &GameGUI_PuaseUI::homeButton_OnClick);
    restartButton->SetNewListener(this, &GameGUI_PuaseUI::restartButton_OnClick);
    BindSwitches(this);
}

void GameGUI_PuaseUI::Show() {
    Pex_ComponentSingletonObject::Show();
    // The hold slows time to 0 for as long as it is kept, and the flag makes GameController::Play
    // return before it reads the pointer. Hide must undo both.
    pause = slowTo(0);
    GameController::gamePuased = true;
}

void GameGUI_PuaseUI::Hide() {
    Pex_ComponentSingletonObject::Hide();
    pause.release();
    GameController::gamePuased = false;
}

void GameGUI_PuaseUI::playButton_OnClick(Object&) {
    Hide();
    GameGUI_GamingUI::Instance()->Show();
}
void GameGUI_PuaseUI::homeButton_OnClick(Object&) { CoverAndLoad("Levels"), Hide(); }
// The level is not chosen here: the new scene takes assetGameLevel if one is set, else its own.
void GameGUI_PuaseUI::restartButton_OnClick(Object&) { CoverAndLoad("Game"), Hide(); }

// ---- solved

void GameGUI_LevelComplete::onStart() {
    nextButton->SetNewListener(this, &GameGUI_LevelComplete::nextButton_OnClick);
    homeButton->SetNewListener(this, &GameGUI_LevelComplete::homeButton_OnClick);
    restartButton->SetNewListener(this, &GameGUI_LevelComplete::restartButton_OnClick);
    gameOverUI->setActive(false);
}

void GameGUI_LevelComplete::Show() {
    Pex_ComponentSingletonObject::Show();
    HideAllStar();
    timeText->text(Pex_GameTool::TimeString(PuzzlePlayed().gameTime));
    // The total is also the number collected, since Play ends a level only when every crystal is
    // taken.
    targetText->text(text(PuzzlePlayed().crystalCount));
    start(ShowStar());
    AudionManger::inter().Play("Win");
}

void GameGUI_LevelComplete::HideAllStar() const {
    // Darkens all stars first, so that ShowStar has only to light up those that were won.
    for (const auto& star : stars) star->SetColor({0, 0, 0, 0.5f});
}

Routine GameGUI_LevelComplete::ShowStar() {
    static constexpr const char* kNotes[] = {"Star_01", "Star_02", "Star_03"};
    // Settle gives 1 to 3, which must not exceed the notes or the stars in the list. Each star
    // starts to grow, its note follows 0.4 s later, and only then comes the next star.
    const auto totalStar = size_t(PuzzlePlayed().starCount);
    for (size_t number = 0; number < totalStar; ++number) {
        stars.at(number)->SetColor({});
        stars[number]->object().get<Pex_ScaleTween>()->Play();
        co_await GameSeconds(0.4f);
        AudionManger::inter().Play(kNotes[number]);
    }
}

void GameGUI_LevelComplete::nextButton_OnClick(Object&) {
    const Ref<GameLevel> solved = GameController::Instance()->gameLevel, next = solved->NextLevel();
    // Null and the same level again both mean that there is none further, and gameOverUI appears
    // instead.
    if (next && next != solved) {
        // Has to be set before the scene loads, because GameController picks it up as it wakes.
        GameController::assetGameLevel = next;
        return CoverAndLoad("Game");
    }
    gameOverUI->setActive(true);
    gameOverUI->get<Pex_ScaleTween>()->Play();
}
void GameGUI_LevelComplete::homeButton_OnClick(Object&) { CoverAndLoad("Levels"); }
void GameGUI_LevelComplete::restartButton_OnClick(Object&) { CoverAndLoad("Game"); }
