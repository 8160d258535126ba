// Themes, and the looks of table, pucks and paddles.
#include "core/GlobalClass.hpp"
#include "cosmetics/BallEffectsManager_Script.hpp"
#include "engine/ui/widgets.hpp"
#include "sidegame/LevelController.hpp"
#include "sidegame/TableHud.hpp"

// Keeps the chosen theme, table top, puck look and paddle looks as numbers in the store, and puts
// them on the materials, sprites and previews that show them. A number indexes parallel lists, one
// with the drawing for the table and one with the picture for the menus. RestoreLooks brings the
// stored numbers back, while the Klik_ handlers take a new one, apply it and store it. Themes sit
// on top: choosing one also sets a table top, an explosion and ball effects. ThemeLoad must have
// filled listUI before a theme is applied, since the entries there carry what it brings.
constexpr const char *kTableThemeKey = "THEME_TABLE_", *kTableTopKey = "BACKGROUND_SELECTED_",
                     *kPuckLookKey = "BALL_SELECTED";
// Indexed by side, 0 for player one and 1 for player two, the same numbering that matSelectedBat
// uses.
constexpr const char* kBatLookKeys[] = {"TEXTURE_KITA_", "TEXTURE_LAWAN_"};
constexpr const char* kBatSpinKeys[] = {"TEXTURE_ROTATE_KITA_", "TEXTURE_ROTATE_LAWAN_"};
constexpr int kFloodlitTheme = 1;
constexpr int kPageOfPuckLooks = 3;

int LevelController::GetThemeSelected() { return store().getDataInt(kTableThemeKey, 0); }
int LevelController::getBackgroundSelected() { return store().getDataInt(kTableTopKey, 0); }
// Who has chosen nothing plays with a white ball, and each paddle has its side's colour: red on the left, blue.
int LevelController::getBallSelected() { return store().getDataInt(kPuckLookKey, 4); }
int LevelController::getTextureKita() { return store().getDataInt(kBatLookKeys[0], 0); }
int LevelController::getTextureLawan() { return store().getDataInt(kBatLookKeys[1], 1); }
int LevelController::getTextureRotateKita() { return store().getDataInt(kBatSpinKeys[0], 0); }
int LevelController::getTextureRotateLawan() { return store().getDataInt(kBatSpinKeys[1], 0); }
// The setters store what they are given without a range check; RestoreLooks and the theme refresh
// wrap numbers as they read them.
void LevelController::SaveThemeSelected(int index) { store().saveDataInt(kTableThemeKey, index); }
void LevelController::setBackgroundSelected(int index) { store().saveDataInt(kTableTopKey, index); }
void LevelController::setBallSelected(int index) { store().saveDataInt(kPuckLookKey, index); }
void LevelController::setTextureKita(int index) { store().saveDataInt(kBatLookKeys[0], index); }
void LevelController::setTextureLawan(int index) { store().saveDataInt(kBatLookKeys[1], index); }
void LevelController::setTextureRotateKita(int on) { store().saveDataInt(kBatSpinKeys[0], on); }
void LevelController::setTextureRotateLawan(int on) { store().saveDataInt(kBatSpinKeys[1], on); }

/// A stored number may come from a longer list than today's.
static int WithinLooks(int index, const auto& list) { return int(size_t(index) % list.size()); }

// Table top and puck go through their click handlers, which write the wrapped number back to the
// store. The paddles use ApplyBatTexture, which stores nothing, because Klik_Bat_Texture would act
// on whichever side matSelectedBat names. The lists must be filled before this runs: wrapping
// divides by their size.
void LevelController::RestoreLooks() {
    Klik_Background(WithinLooks(getBackgroundSelected(), backgroundArr));
    Klik_Ball(WithinLooks(getBallSelected(), BallArr));
    ApplyBatTexture(0, WithinLooks(getTextureKita(), batTextureArr));
    ApplyBatTexture(1, WithinLooks(getTextureLawan(), batTextureArr));
    applyRotationKita(getTextureRotateKita() == 1);
    applyRotationLawan(getTextureRotateLawan() == 1);
}

// ---- themes ---------------------------------------------------------------------------------------------------------

void LevelController::ThemeLoad() {
    // Counting from listUI.size() makes a second call harmless: entries that exist are kept and
    // just the missing ones are added.
    for (size_t i = listUI.size(); i < arrOptionalThemeLabelNew.size(); ++i) {
        ThemeItem_Script& entry = *listUI.emplace_back(themeParent->add(themeTemplate, text("theme-", i)));
        entry.id = int(i);
        entry.label->text(arrOptionalThemeLabelNew[i]);
        entry.fireballEffects = arrOptionalThemeFireballEffects[i];
        entry.golEffects = arrOptionalThemeGoalEffects[i];
        // A theme needs an entry in each of the lists read here; at() throws if the sprite or
        // background list is shorter than the labels.
        entry.contentBackground = arrOptionalThemeSprite.at(i);
        entry.object().find<Widget>("ground")->art(entry.contentBackground);
        // Two lookups: the theme gives the number of its table top, and that number gives the
        // picture.
        entry.object().find<Widget>("top")->art(backgroundSpriteArr.at(size_t(arrOptionalThemeBackground.at(i))));
    }
    Klik_SettingNew_Theme_UpdateUI();
}

void LevelController::Klik_SettingNew_Theme_UpdateUI() {
    // With four themes a stored 6 becomes 6 % 4 = 2, which is "DARK THEME 3".
    themeSelected = WithinLooks(GetThemeSelected(), arrOptionalThemeLabelNew);
    themeGridInfo->text(arrOptionalThemeLabelNew[size_t(themeSelected)]);
    for (const auto& entry : listUI) entry->SetAktif(entry->id == themeSelected);
}

void LevelController::Klik_SettingNew_Theme_Open() {
    Klik_SettingNew_Theme_UpdateUI();
    ShowWizardPage(gridContent_Theme);
}

void LevelController::Klik_SettingNew_Theme_Close() {
    Klik_SettingNew_Theme_UpdateUI();
    ShowWizardPage(gridUtama);
}

// Saving comes first because ThemeApply reads the theme back from the store. ApplyThemeEffects is
// called outright, since ThemeApply skips it once a goal effect is stored. The theme's own table
// top then replaces the one chosen before.
void LevelController::Klik_Theme_Select(int index) {
    SaveThemeSelected(index);
    ThemeApply();
    ApplyThemeEffects();
    Klik_Background(arrOptionalThemeBackground.at(size_t(themeSelected)));
}

/// What the player has chosen since he took the theme stays: table top, explosion, ball effects.
void LevelController::ThemeApply() {
    // Sets themeSelected, on which the lines below depend.
    Klik_SettingNew_Theme_UpdateUI();
    ground->art(listUI[size_t(themeSelected)]->contentBackground);
    if (themeSelected == kFloodlitTheme) EfekCoolStadium->setActive(true);
    // A stored goal effect stands for ball effects too: while there is one, neither is touched.
    if (!store().getData(GOL_EFFECTS_TABLE)) ApplyThemeEffects();
}

void LevelController::ApplyThemeEffects() {
    const ThemeItem_Script& theme = *listUI[size_t(themeSelected)];
    Klik_Game_Setting_Gol_Effect(theme.golEffects);
    BallEffectsManager_Script& effects = *BallEffectsManager_Script::instance;
    // Load comes before SetActiveData so that the theme's effects are set on this game's data, and
    // the save must precede ApplyEffectsBola.
    effects.Load(GlobalClass::GAME_ID_CHALLENGE_2D);
    effects.SetActiveData(theme.fireballEffects);
    effects.SaveActiveData();   // the pucks show what is stored
    ApplyEffectsBola();
}

// ---- table and pucks ------------------------------------------------------------------------------------------------

void LevelController::Klik_Background_Open() {
    Click();
    popupBackground->open();
}

void LevelController::Klik_Background_Close() {
    Click();
    popupBackground->close();
}

// An index outside either list throws before anything is stored, so a bad number does not reach
// the store from here.
void LevelController::Klik_Background(int index) {
    Click();
    backgroundMaterial->art = backgroundArr.at(size_t(index));
    selectedBackground->art(backgroundSpriteArr.at(size_t(index)));
    setBackgroundSelected(selectedBackgroundIndex = index);
    ActivateAt(iconSelectedArr, index);
}

void LevelController::Klik_Ball_Open() {
    // Set before opening, so that the settings come up at the puck looks.
    settingIndex = kPageOfPuckLooks;
    Klik_Game_Setting_Open();
}

void LevelController::Klik_Ball(int index) {
    Click();
    BallMaterial->art = BallArr.at(size_t(index));
    // Pucks have no separate menu pictures; the preview uses the same drawing as the material.
    selectedBall->art(BallMaterial->art);
    setBallSelected(selectedBallIndex = index);
    ActivateAt(iconSelectedBallArr, index);
}

// ---- paddles --------------------------------------------------------------------------------------------------------

void LevelController::Klik_Bat_Texture_Open(int index) {
    Click();
    // One popup serves both sides. This remembers whose paddle it is open for, and the later
    // clicks on looks and spin rely on it.
    matSelectedBat = index;
    popupBatTexture->open();
    ActivateAt(iconSelectedTextureArr, index == 0 ? getTextureKita() : getTextureLawan());
    bat_rotate_info = btnRotateState = (index == 0 ? getTextureRotateKita() : getTextureRotateLawan()) == 1;
    ShowRotateButton();
}

void LevelController::Klik_Bat_Texture_Close() {
    Click();
    popupBatTexture->close();
}

void LevelController::Klik_Bat_Texture(int index) {
    Click();
    ActivateAt(iconSelectedTextureArr, index);
    ApplyBatTexture(matSelectedBat, index);
    if (matSelectedBat == 0) setTextureKita(index);
    else setTextureLawan(index);
    // The spin shown on the button goes with the new look, and is applied and stored again along
    // with it.
    SetSpinOfSelectedBat();
}

// Changes the shared material of a side and its previews in wizard and settings, but stores
// nothing: that is left to the caller. Any side other than 0 means player two.
void LevelController::ApplyBatTexture(int side, int index) {
    (side == 0 ? matBatPlayer : matBatOponent)->art = batTextureArr.at(size_t(index));
    for (const auto& preview : side == 0 ? selectedTextureBatPlayer : selectedTextureBatOponent)
        preview->art(batSpriteArr.at(size_t(index)));
}

void LevelController::Klik_Bat_Rotate() {
    // A tap that is refused leaves state, button and store as they were.
    if (!AcceptSwitchTap()) return;
    bat_rotate_info = btnRotateState = !btnRotateState;
    ShowRotateButton();
    Click();
    SetSpinOfSelectedBat();
}

// The flag serves as index: false is 0 and picks btnRotateOff, true is 1 and picks btnRotateOn.
void LevelController::ShowRotateButton() { ActivateAt(std::array{btnRotateOff, btnRotateOn}, btnRotateState); }

void LevelController::SetSpinOfSelectedBat() {
    if (matSelectedBat == 0) applyRotationKita(bat_rotate_info), setTextureRotateKita(bat_rotate_info);
    else applyRotationLawan(bat_rotate_info), setTextureRotateLawan(bat_rotate_info);
}

// Sets the faces of all three paddles of the side, those for two people as well as the one against
// the computer, so the choice holds in either mode.
void LevelController::applyRotationKita(bool enable) {
    for (const auto& face : {particleBatPlayer, particleBatPlayer1, particleBatPlayer2}) face->spins = enable;
}

void LevelController::applyRotationLawan(bool enable) {
    for (const auto& face : {particleBatOponent, particleBatOponent1, particleBatOponent2}) face->spins = enable;
}

// Entries 0 and 1 are the kits for two people, 2 and 3 those against the computer, player one's
// first in each pair. The list therefore needs four entries.
void LevelController::ApplySeragam(int ofMode) {
    const size_t first = ofMode == MODE_HUMAN_VS_HUMAN ? 0 : 2;
    matSeragamPlayer->art = seragamTextureArr.at(first);
    matSeragamOponent->art = seragamTextureArr.at(first + 1);
}
