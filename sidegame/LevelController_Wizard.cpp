// Who plays, how a game is won, and with how many pucks. Every change is stored at once.
#include <algorithm>

#include "config/Wordings.hpp"
#include "core/GlobalClass.hpp"
#include "core/MyLogger.hpp"
#include "core/Utiliti.hpp"
#include "engine/ui/widgets.hpp"
#include "sidegame/LevelController.hpp"
#include "sidegame/Puck.hpp"
#include "sidegame/TableHud.hpp"

namespace {

constexpr std::string_view kChoiceDivider = "xYx";

/// One of two kinds, and a number that goes with it.
struct StoredChoice {
    int kind, number;
};

// "1xYx3" reads as kind 1 with number 3. Fewer than two numbers give nothing, and the callers then
// keep the values they have.
std::optional<StoredChoice> ReadChoice(std::string_view key) {
    const auto parts = Utiliti::splitToIntArr(store().getData(key, ""), kChoiceDivider);
    if (!parts || parts->size() < 2) return {};
    // The kind becomes an index into pairs of widgets, so it is forced to 0 or 1, and the number
    // may not be negative: "5xYx-2" becomes kind 1, number 0.
    return StoredChoice{std::clamp((*parts)[0], 0, 1), std::max((*parts)[1], 0)};
}

void WriteChoice(std::string_view key, StoredChoice choice) {
    store().saveData(key, text(choice.kind, kChoiceDivider, choice.number));
}

// Wraps round, so a stored index that is too large still finds an option: 7 among three options
// gives place 1. The options must not be empty, here and in the two functions below.
int OptionAt(std::span<const int> options, int index) { return options[size_t(index) % options.size()]; }
int NextOption(std::span<const int> options, int index) { return (index + 1) % int(options.size()); }
int PlaceOfOption(std::span<const int> options, int value) {   // the first one's, when it is none of them
    // For a value that is not found, find returns the end, whose distance is the size, and size %
    // size is 0.
    return int(size_t(std::ranges::find(options, value) - options.begin()) % options.size());
}

void EnableOnlyTab(const std::vector<Ref<TabItem_Script>>& tabs, int chosen) {
    for (size_t i = 0; i < tabs.size(); ++i) tabs[i]->SetEnabled(int(i) == chosen);
}

}   // namespace

// The stored choices must be read before the updates below, because each update also writes to the
// store and would replace the player's choice with the current values.
void LevelController::PrepareWizard() {
    MyLogger2D::LogDev("PrepareWizard ");
    winRuleSingleIndex = 1;
    if (const auto stored = ReadChoice(TABLE_BALLMODE)) {
        multiBallMode = stored->kind;
        // A number stored with the other kind is no place among the multi options, so these then
        // start at 1.
        winRuleMultiIndex = multiBallMode == BALL_MODE_MULTI ? stored->number : 1;
    }
    batsAll->setActive(false);
    Klik_Wizard_WinRule_Open();
    Klik_SettingNew_Versus_UpdateUI();
    Klik_Name_Open();
    Klik_SettingNew_Winning_Close();
    Klik_SettingNew_Theme_UpdateUI();
    // The flag is cleared in the same step as it is read, so the theme is applied here only the
    // first time.
    if (std::exchange(isApplyThemeOnceAtFirstAuto, false)) ThemeApply();
    Klik_Wizard_BallMode_Update();
}

// Switches the given page on and the other four off, so two pages cannot stand over each other.
void LevelController::ShowWizardPage(Ref<Object> page) {
    for (const auto& one : {gridUtama, gridContent_Versus, gridContent_Winning, gridContent_BallNum, gridContent_Theme})
        one->setActive(one == page);
}

void LevelController::Klik_Tab_Next() {
    Click();
    // Names are saved on the way out of their tab; the last tab stays where it is when Next is
    // tapped again.
    if (currentIndex == TAB_NAME) Klik_Name_Save();
    currentIndex = std::min(currentIndex + 1, TAB_START);
}

void LevelController::Klik_Tab_Play() {
    Click();
    Klik_WizardStart_Play();
}

void LevelController::Klik_WizardStart_Play() {
    // Saving skips an empty field and opening fills it again with the stored or the given name.
    // The order matters: opening first would overwrite what was just typed.
    Klik_Name_Save();
    Klik_Name_Open();   // nobody plays without a name
    ChangeScene(SCENE_GAME);
}

// ---- who plays ------------------------------------------------------------------------------------------------------

void LevelController::Klik_SettingNew_Versus_Open() {
    Klik_SettingNew_Versus_UpdateUI();
    ShowWizardPage(gridContent_Versus);
}

void LevelController::Klik_SettingNew_Versus_Close() {
    Klik_SettingNew_Versus_UpdateUI();
    ShowWizardPage(gridUtama);
}

void LevelController::Klik_Versus_Pilih(int id) {
    Click();
    // Must come before mode changes, since the mode is part of the key; later, the old names would
    // be stored under the new mode.
    Klik_Name_Save();   // each mode has names of its own
    mode = id;
    Klik_Name_Open();
    Klik_SettingNew_Versus_UpdateUI();
}

void LevelController::Klik_SettingNew_Versus_UpdateUI() {
    ActivateAt(arrVersusChoice, mode);
    ActivateAt(arrVersusDisplay, mode);
    versusGridInfo->translate(arrVersusDisplayLabel.at(size_t(mode)));
    ApplySeragam(mode);
}

/// What the players are called until they say otherwise. Stored like this, shown in the player's language.
static std::string_view GivenName(int mode, int player) {
    if (mode == LevelController::MODE_HUMAN_VS_COMPUTER) return player == 1 ? "Player" : "Computer";
    return player == 1 ? "Player 1" : "Player 2";
}

void LevelController::Klik_Name_Open() {
    const auto offer = [](Widget& input, Widget& label, const std::string& stored, std::string_view given) {
        // A given name is shown translated, a name of the player's own exactly as he typed it.
        input.text(stored.empty() || stored == given ? Wordings::Shown(given) : stored);
        if (stored.empty()) label.text(given);
    };
    offer(*inputTimKita, *timKita, getNamaPlayer1(mode), GivenName(mode, 1));
    offer(*inputTimLawan, *timLawan, getNamaPlayer2(mode), GivenName(mode, 2));
}

// The way back from Klik_Name_Open: a field that still shows the translated given name is stored
// untranslated, so it follows the player when he changes the language.
void LevelController::Klik_Name_Save() {
    const auto named = [&](const std::string& typed, int player) {
        const std::string given(GivenName(mode, player));
        return typed == Wordings::Shown(given) ? given : typed;
    };
    // An empty field is not stored, so the earlier name stays.
    if (!inputTimKita->text().empty()) setNamaPlayer1(mode, named(inputTimKita->text(), 1));
    if (!inputTimLawan->text().empty()) setNamaPlayer2(mode, named(inputTimLawan->text(), 2));
}

std::string LevelController::getNamaPlayer1(int mode) { return store().getData(text(NAMA_PLAYER_1, mode), ""); }
std::string LevelController::getNamaPlayer2(int mode) { return store().getData(text(NAMA_PLAYER_2, mode), ""); }
void LevelController::setNamaPlayer1(int mode, std::string_view nama) {
    store().saveData(text(NAMA_PLAYER_1, mode), nama);
}
void LevelController::setNamaPlayer2(int mode, std::string_view nama) {
    store().saveData(text(NAMA_PLAYER_2, mode), nama);
}

// ---- how a game is won ----------------------------------------------------------------------------------------------

void LevelController::Klik_SettingNew_Winning_Open() {
    Klik_Wizard_WinRule_Open();
    ShowWizardPage(gridContent_Winning);
}

void LevelController::Klik_SettingNew_Winning_Close() {
    Klik_SettingNew_Winning_UpdateUI();
    ShowWizardPage(gridUtama);
}

// The stored number is the value itself, such as the score to reach, so its place is looked up
// again here. A value that is no longer offered falls back to the first option.
void LevelController::Klik_Wizard_WinRule_Open() {
    if (const auto stored = ReadChoice(TABLE_WINRULE)) {
        winRuleSelected = stored->kind;
        if (winRuleSelected == WIN_RULE_SCORE)
            winRuleScoreIndex = PlaceOfOption(arrWinRuleScoreOptionsAvailable, stored->number);
        else winRuleTimeIndex = PlaceOfOption(arrWinRuleTimeOptionsAvailable, stored->number);
    }
    // Choosing also plays the click, works out winRuleValue and writes the rule back to the store.
    Klik_Wizard_WinRule_Pilih(winRuleSelected);
}

void LevelController::Klik_Wizard_WinRule_Pilih(int val) {
    Click();
    winRuleSelected = val;
    Klik_Wizard_WinRule_Update();
}

void LevelController::Klik_Wizard_WinRule_Score_Tap() {
    Click();
    winRuleScoreIndex = NextOption(arrWinRuleScoreOptionsAvailable, winRuleScoreIndex);
    Klik_Wizard_WinRule_Update();
}

void LevelController::Klik_Wizard_WinRule_Time_Tap() {
    Click();
    winRuleTimeIndex = NextOption(arrWinRuleTimeOptionsAvailable, winRuleTimeIndex);
    Klik_Wizard_WinRule_Update();
}

// winRuleValue must be worked out before the UI update, which shows it and stores it.
void LevelController::Klik_Wizard_WinRule_Update() {
    winRuleValue = winRuleSelected == WIN_RULE_SCORE ? OptionAt(arrWinRuleScoreOptionsAvailable, winRuleScoreIndex)
                                                     : OptionAt(arrWinRuleTimeOptionsAvailable, winRuleTimeIndex);
    Klik_SettingNew_Winning_UpdateUI();
}

// Refreshing is also saving: each call ends by writing the rule, so closing the page needs no save
// of its own.
void LevelController::Klik_SettingNew_Winning_UpdateUI() {
    ActivateAt(arrWinningChoice, winRuleSelected);
    ActivateAt(arrWinningDisplay, winRuleSelected);
    winningGridInfo->translate(arrWinningDisplayLabel.at(size_t(winRuleSelected)), winRuleValue);
    EnableOnlyTab(arrWinRuleChoice, winRuleSelected);
    ActivateAt(arrWinRuleForm, winRuleSelected);
    arrWinRuleFormText.at(size_t(winRuleSelected))->text(text(winRuleValue));
    Klik_Wizard_WinRule_Save();
}

void LevelController::Klik_Wizard_WinRule_Save() { WriteChoice(TABLE_WINRULE, {winRuleSelected, winRuleValue}); }

// ---- how many pucks -------------------------------------------------------------------------------------------------

void LevelController::Klik_SettingNew_BallNum_Open() {
    // Only the kind is taken from the store; the places among the options stay as they are in
    // memory.
    if (const auto stored = ReadChoice(TABLE_BALLMODE)) multiBallMode = stored->kind;
    Klik_Wizard_BallMode_Open();
    ShowWizardPage(gridContent_BallNum);
}

void LevelController::Klik_SettingNew_BallNum_Close() {
    Klik_SettingNew_BallNum_UpdateUI();
    ShowWizardPage(gridUtama);
}

void LevelController::Klik_Wizard_BallMode_Open() {
    // A mode below BALL_MODE_SINGLE cannot index the tabs, so it is raised to single.
    Klik_Wizard_BallMode_Pilih(std::max(multiBallMode, BALL_MODE_SINGLE));
}

void LevelController::Klik_Wizard_BallMode_Pilih(int val) {
    Click();
    multiBallMode = val;
    Klik_Wizard_BallMode_Update();
}

void LevelController::Klik_Wizard_BallMode_Single_Tap() {
    winRuleSingleIndex = NextOption(arrBallModeSingleOptions, winRuleSingleIndex);
    Klik_Wizard_BallMode_Update();
}

void LevelController::Klik_Wizard_BallMode_Multi_Tap() {
    Click();
    winRuleMultiIndex = NextOption(arrBallModeMultiOptions, winRuleMultiIndex);
    Klik_Wizard_BallMode_Update();
}

// Both forms get their text, though only the chosen one sets ballModeValue. The call at the end
// goes on to store the choice and put the pucks on the table.
void LevelController::Klik_Wizard_BallMode_Update() {
    const int single = OptionAt(arrBallModeSingleOptions, winRuleSingleIndex);
    const int multi = OptionAt(arrBallModeMultiOptions, winRuleMultiIndex);
    EnableOnlyTab(arrBallModeChoice, multiBallMode);
    ActivateAt(arrBallModeForm, multiBallMode);
    arrBallModeFormText[BALL_MODE_SINGLE]->text(text(single));
    arrBallModeFormText[BALL_MODE_MULTI]->text(text(multi));
    ballModeValue = multiBallMode == BALL_MODE_SINGLE ? single : multi;
    Klik_SettingNew_BallNum_UpdateUI();
}

void LevelController::Klik_SettingNew_BallNum_UpdateUI() {
    ActivateAt(arrBallNumDisplay, multiBallMode);
    ballnumGridInfo->translate(arrBallNumDisplayLabel.at(size_t(multiBallMode)), ballModeValue);
    Klik_Wizard_BallMode_Save();
}

void LevelController::Klik_Wizard_BallMode_Save() {
    // Unlike the win rule, this stores the place among the options and not the value, so
    // reordering the options changes what a stored choice means.
    WriteChoice(
        TABLE_BALLMODE, {multiBallMode, multiBallMode == BALL_MODE_SINGLE ? winRuleSingleIndex : winRuleMultiIndex});
    ApplyMultiBall();
}

void LevelController::ApplyMultiBall() {
    // Single play has no extra pucks; for multi the option itself is the number of extras beside
    // the main one.
    ShowExtraPucks(multiBallMode == BALL_MODE_SINGLE ? 0 : OptionAt(arrBallModeMultiOptions, winRuleMultiIndex));
}

// Takes the first count pucks of multiBallAvailable and switches the rest off: with 2, pucks 0 and
// 1 play. count must lie between 0 and the number of available pucks, or the copied range runs
// past the end.
void LevelController::ShowExtraPucks(int count) {
    multiBallTotal = quickSettingAdditionalBallIndex = count;
    quickSettingAdditionalBallText->text(text(count));
    multiBallListActive.assign(multiBallAvailable.begin(), multiBallAvailable.begin() + count);
    for (size_t i = 0; i < multiBallAvailable.size(); ++i) multiBallAvailable[i]->object().setActive(int(i) < count);
}
