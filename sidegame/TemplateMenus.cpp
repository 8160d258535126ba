/*
 * Switches the panels of two plain menus and passes the choices of the table soccer one to its
 * controller. That menu opens and closes with Escape, pausing and resuming the game as it does,
 * and its tab groups report difficulty and points through events. While bInit is unset, its key,
 * buttons and tabs change nothing.
 */
#include "sidegame/TemplateMenus.hpp"

#include "core/Utiliti.hpp"
#include "engine/input/input.hpp"
#include "sidegame/LevelController.hpp"
#include "sidegame/MenuWidgets.hpp"

template <class Menu>
static auto ExposeMenu(const char* name) {
    // The two menus have no common base of their own, only members of the same names, which is why
    // this is a template. It returns the description so that a menu can add its own fields.
    return Exposed<Menu>(name)
        .FIELD(mOptionsMenu)
        .FIELD(mSelfMenu)
        .FIELD(ToggleSound)
        .FIELD(ToggleMusic)
        .HANDLER(OptionsButtonPressed)
        .HANDLER(BackButtonPressed)
        .HANDLER(StartButtonPressed)
        .HANDLER(QuitButtonPressed)
        .HANDLER(MusicToggleButtonPressed)
        .HANDLER(SoundToggleButtonPressed);
}
static auto mainMenuExposed = ExposeMenu<MainMenu>("MainMenu");
static auto optionsMenuExposed = Exposed<OptionsMenu>("OptionsMenu");
static auto hockeyMenuExposed =
    ExposeMenu<HockeyMainMenu>("HockeyMainMenu")
        .FIELD(StageSelect)
        .FIELD(Controller)
        .FIELD(AIDifficultySelect)
        .FIELD(PointsToWinTabGroup)
        .FIELD(CurrentLevel)
        .FIELD(bInit)
        .HANDLER(OpenMainMenu);

void MainMenu::onEnable() {
    // Puts the panels in their first state: the menu itself shown, the options hidden.
    BackButtonPressed();
    ToggleSound->ToggleButtonChangedEvent.Subscribe(this, [this](bool) { SoundToggleButtonPressed(); });
    ToggleMusic->ToggleButtonChangedEvent.Subscribe(this, [this](bool) { MusicToggleButtonPressed(); });
}

void MainMenu::OptionsButtonPressed() {
    mSelfMenu->setActive(false);
    mOptionsMenu->setActive(true);
}

void MainMenu::BackButtonPressed() {
    mSelfMenu->setActive(true);
    mOptionsMenu->setActive(false);
}

void HockeyMainMenu::onWake() {
    // The whole object goes, not just this component. The test against `this` lets the holder of
    // the place wake again.
    if (Instance && Instance.get() != this) return destroy(object());
    Instance = this;
    object().keep = true;
}

void HockeyMainMenu::onEnable() {
    for (const auto& panel : {mOptionsMenu, mSelfMenu, StageSelect}) panel->setActive(false);
    // Has to agree with the hidden panels, since the next Escape flips it.
    Open = false;
    AIDifficultySelect->TabChangedEvent.Subscribe(
        this, [this](const auto& tab) { AIDifficultySelect_TabChangedEvent(tab); });
    PointsToWinTabGroup->TabChangedEvent.Subscribe(
        this, [this](const auto& tab) { PointsToWinTabGroup_TabChangedEvent(tab); });
}

void HockeyMainMenu::onUpdate() {
    const bool held = Input::held("Escape");
    // Acts only in the frame in which the key goes down: held for three frames, it toggles once.
    // The exchange stands first so that a release is recorded as well.
    if (!std::exchange(backKeyHeld, held) && held) OpenMainMenu();
}

void HockeyMainMenu::ShowOnly(Ref<Object> panel) {
    if (!bInit) return;
    // A null panel matches none of them and so closes all three.
    for (const auto& one : {mOptionsMenu, mSelfMenu, StageSelect}) one->setActive(one == panel);
}

void HockeyMainMenu::OpenMainMenu() {
    if (!bInit) return;
    // Flipped first, because both the panel and the pause below follow the new state.
    Open = !Open;
    ShowOnly(Open ? StageSelect : nullptr);
    if (Open) Controller->PauseGame();
    else Controller->ResumeGame();
}

void HockeyMainMenu::AIDifficultySelect_TabChangedEvent(const std::string& newCatagory) {
    if (bInit) Controller->SetAIDifficulty(newCatagory);
}

void HockeyMainMenu::PointsToWinTabGroup_TabChangedEvent(const std::string& newCatagory) {
    if (!bInit) return;
    const auto points = Utiliti::wholeNumber(newCatagory);
    // The tab's name is itself the number: "7" sets 7 points, while a name such as "seven" fails
    // here before the value is read.
    check(points.has_value(), "the tab \"", newCatagory, "\" is no number of points");
    Controller->SetPointsToWin(*points);
}
