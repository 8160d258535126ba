// The lists of levels and their stars: one for the challenges, one for penalty practice.
#include "app/AudioManager_Script.hpp"
#include "community/profiles/RankManager_Script.hpp"
#include "config/Settingan.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "core/SplashManager_Script.hpp"
#include "core/Utiliti.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "modes/InGameExtended.hpp"
#include "modes/challenge/ChallengeSteps.hpp"
#include "modes/results/ChallengeLevelItem.hpp"
#include "monetisation/RewardManager_Script.hpp"

// clang-format off
static auto challengeListExposed = Exposed<InGameExtended>("InGameExtended")
    .FIELD(popupChallengeBarvek).FIELD(challengeLevelParent).FIELD(challengeLevelTemplate).FIELD(challengeLevelHeading)
    .FIELD(levelScrollLeft).FIELD(levelScrollRight).FIELD(challengeBarvekLevelInfoTitle).FIELD(challengeBarvekLevelInfo)
    .FIELD(challengeLevelLatest).FIELD(challengeExecutionCounterMax)
    .HANDLER(Klik_Level_Scroll_Left).HANDLER(Klik_Level_Scroll_Right).HANDLER(Klik_ChallengeBarvekLevel_Next);
static auto penaltyListExposed = Exposed<InGameState_Script>("InGameState_Script")
    .FIELD(popupPinaltiLevel).FIELD(challengeLevelParent).FIELD(challengeLevelTemplate).FIELD(challengeLevelInfoTxt)
    .FIELD(challengeLevelMessageTxt).FIELD(challengeLevelLatest).FIELD(challengeLevelCurrent)
    .HANDLER(_Click_PinaltiLevel_Next);
// clang-format on

// ---- what both lists do alike: their owners name their fields alike, too -------------------------------------------

namespace {
namespace level_list {

using Stars = std::map<int, int>;
// A stored list reads "0xXx2-1xXx0-": level 0 won twice, level 1 not yet. Changing either mark
// would make the lists already stored unreadable.
constexpr const char *kBetweenLevels = "-", *kBeforeWins = "xXx";
constexpr const char *kRefusal = "ERROR_MESSAGE_LEVEL_PREV_MUST_COMPLETED", *kAllDone = "ALL_LEVEL_DONE";

std::string StarsKey(int gameId) {
    return RankManager_Script::ChallengeKey(ChallengeCatalogue::LEVEL_STAR_ACHIEVE, gameId);
}

// "0xXx2-1xXx1-" becomes {0: 2, 1: 1}. Whatever does not split into exactly two parts is passed
// over, such as the empty rest after the last mark, so an empty text gives an empty map.
Stars ParseStars(std::string_view stored) {
    Stars stars;
    for (const std::string& entry : Utiliti::split(stored, kBetweenLevels))
        if (const auto parts = Utiliti::split(entry, kBeforeWins); parts.size() == 2) {
            int& wins = stars[Utiliti::parseInt(parts[0])];
            wins = std::max(wins, Utiliti::parseInt(parts[1]));   // a level that stands twice keeps the better
        }
    return stars;
}

// Writes the whole map anew in the order of the levels; nothing is added to the old text. The map
// must therefore be loaded before it is stored, or earlier wins are lost.
void StoreStars(int gameId, const Stars& stars) {
    std::string stored;
    for (const auto& [level, wins] : stars) stored += text(level, kBeforeWins, wins, kBetweenLevels);
    store().saveData(StarsKey(gameId), stored);
}

template <class Owner>
void LoadStars(Owner& owner, int gameId) {
    const std::string stored = InGameExtended::GetLevelStarAchieve(gameId);
    owner.mapStarAchieved = ParseStars(stored);
    // Gives each existing level an entry and leaves loaded counts as they are.
    for (int level = 0; level < owner.CHALLENGE_LEVEL_MAX; ++level) owner.mapStarAchieved.try_emplace(level, 0);
    // On the first visit the zeros are stored at once. This has to follow the filling, since the
    // owner writes its own map.
    if (stored.empty()) owner.SetLevelStarAchieve(gameId);
}

// Rebuilds the list from nothing, so it can be called again without doubling buttons. It needs the
// stars loaded and CHALLENGE_LEVEL_MAX set. Ids count from 0, the labels from 1.
template <class Owner>
void MakeButtons(Owner& owner, ChallengeLevelItem::ManagerType type) {
    Widget& list = *owner.challengeLevelParent->template get<Widget>();
    list.clear();
    owner.challengeLevelArr.clear();
    for (int level = 0; level < owner.CHALLENGE_LEVEL_MAX; ++level) {
        const Ref<ChallengeLevelItem> button = list.add(owner.challengeLevelTemplate, text("level-", level + 1));
        // Tells the button which of the two owners it belongs to.
        button->managerType = type;
        button->id = level;
        button->label->text(text(level + 1));
        button->UpdateStar(owner.mapStarAchieved[level]);
        owner.challengeLevelArr.push_back(button);
    }
}

/// A stored level may lie beyond those that there are.
template <class Owner>
int ExistingLevel(const Owner& owner, int level) {
    // With 20 levels, 25 becomes 19. The lower bound is applied last, so that an empty list gives
    // 0 and not -1.
    return std::max(0, std::min(level, owner.CHALLENGE_LEVEL_MAX - 1));
}

template <class Owner>
void ShowFrames(const Owner& owner) {
    const auto& buttons = owner.challengeLevelArr;
    // A latest level below 0, as when none is stored, counts as 0, so the first level is open in
    // any case.
    for (const auto& button : buttons)
        button->UpdateFrame(button->id <= std::max(owner.challengeLevelLatest, 0) ? ChallengeLevelItem::kOpen
                                                                                  : ChallengeLevelItem::kClosed);
    // Drawn last, over the open or closed frame. A single button is not marked, and the size check
    // also stops a negative level, which becomes huge as size_t.
    if (buttons.size() >= 2 && size_t(owner.challengeLevelCurrent) < buttons.size())
        buttons[owner.challengeLevelCurrent]->UpdateFrame(ChallengeLevelItem::kChosen);
}

/// False: that level is still closed, and only the title has changed.
template <class Owner>
bool Choose(Owner& owner, int level, Text& title, Text& info) {
    level = ExistingLevel(owner, level);
    AudioManager_Script::instance->PlayAudioKlik();
    title.text(text("LEVEL ", level + 1));
    // Leaves before the chosen level is touched, so the earlier choice stays valid.
    if (level > std::max(owner.challengeLevelLatest, 0)) return false;
    if (owner.challengeLevelLatest >= owner.CHALLENGE_LEVEL_MAX) info.translate(kAllDone);
    else info.text("");
    // Set before the screen is redrawn, because the frames and, in the challenges, the number of
    // attempts are worked out from it.
    owner.challengeLevelCurrent = level;
    owner.ApplyChallengeLevelGUI();
    owner.scoreCoinSementara = 0;
    return true;
}

}   // namespace level_list
}   // namespace

// ---- challenges -----------------------------------------------------------------------------------------------------

std::string InGameExtended::GetLevelStarAchieve(int mode) { return store().getData(level_list::StarsKey(mode), ""); }
void InGameExtended::SetLevelStarAchieve(int mode) { level_list::StoreStars(mode, mapStarAchieved); }

void InGameExtended::UpdateLevelStarAchieve(int mode, int level) {
    // A level without an entry starts from 0. The whole map is stored at once, so the win is not
    // lost if the game is closed.
    ++mapStarAchieved[level];
    SetLevelStarAchieve(mode);
}

// The order matters: the number of levels bounds the stars that are filled in, the buttons show
// those stars, and the last step marks and pages the buttons.
void InGameExtended::PopulateLevel(int mode) {
    CHALLENGE_LEVEL_MAX = int(listLevelChallenge.size());
    level_list::LoadStars(*this, mode);
    level_list::MakeButtons(*this, ChallengeLevelItem::MANAGER_EXTENDED);
    ApplyChallengeLevelGUI();
}

// Keeping goal has a table of its own. If this game's attempts are doubled, the table's number is
// multiplied: with a factor of 2, 5 attempts become 10.
static int AttemptsOfChosenLevel(const InGameExtended& self) {
    const bool keepsGoal = self.challengeGameId == InGameExtended::CHALLENGE_MODE_FREEKICK_KIPER;
    const int usual =
        attempts::OfLevel(keepsGoal ? self.challengeLevelKesempatanPenyelamatanArr : self.challengeLevelKesempatanArr,
                          self.challengeLevelCurrent);
    const bool doubled = self.mapDoubleOpportunity.contains(ClassRuntime::instance->gameId);
    return doubled ? usual * RewardManager_Script::PENGALI_OPORTUNITY : usual;
}

void InGameExtended::ApplyChallengeLevelGUI() {
    level_list::ShowFrames(*this);
    // Whole division gives the page: with 10 to a page, id 25 is on page 2, the third. All the
    // buttons exist; those of other pages are only hidden.
    for (const auto& button : challengeLevelArr)
        button->object().setActive(button->id / PAGE_LEVEL_SIZE == indexPageLevel);
    levelScrollLeft->setActive(indexPageLevel > 0);
    // With 10 to a page and 30 levels, page 1 still has a right arrow (20 < 30) and page 2 has
    // none (30 < 30 is false).
    levelScrollRight->setActive((indexPageLevel + 1) * PAGE_LEVEL_SIZE < CHALLENGE_LEVEL_MAX);
    challengeExecutionCounterMax = AttemptsOfChosenLevel(*this);
    InitKesempatanDots(challengeExecutionCounterMax);
}

// Opens the list on the highest open level, with that level chosen and the attempts counted from
// 0.
void InGameExtended::Klik_ChallengeLevel_Open() {
    challengeLevelHeading->text(text(GetChallengeNameFull(), KindOfMoment()));
    popupChallengeBarvek->setActive(true);
    challengeLevelLatest = std::max(0, RankManager_Script::GetChallengeLevelLatest(challengeGameId));
    InGameState_Script::DisableArr({challengeBarvekScoreGUI, popupChallengeBtnKick, popupCounterTimer});
    // The page is set before the level is chosen, since choosing redraws the buttons for the
    // current page. The level is limited first, so that a stored one beyond the end does not open
    // an empty page.
    indexPageLevel = level_list::ExistingLevel(*this, challengeLevelLatest) / PAGE_LEVEL_SIZE;
    Klik_ChallengeLevel_Select(challengeLevelLatest);   // also draws the dots of its attempts
    challengeExecutionCounter = 0;
}

void InGameExtended::Klik_ChallengeLevel_Select(int level) {
    // A closed level brings only a message; the level chosen before and its attempts stay.
    if (!level_list::Choose(*this, level, *challengeBarvekLevelInfoTitle, *challengeBarvekLevelInfo))
        return toast(level_list::kRefusal, 2);
    // Golden moments are steered with the sticks, so none may carry an old push into the new
    // level.
    if (challengeGameId == CHALLENGE_MODE_GOLDEN_MOMENT)
        for (const auto& stick : findAll<Joystick>(*inGame->parentGameControlDirection)) stick->reset();
}

// Turning the page does not change the chosen level, which may then be out of sight. At the first
// page it stays.
void InGameExtended::Klik_Level_Scroll_Left() {
    indexPageLevel = std::max(0, indexPageLevel - 1);
    ApplyChallengeLevelGUI();
}

void InGameExtended::Klik_Level_Scroll_Right() {
    if ((indexPageLevel + 1) * PAGE_LEVEL_SIZE < CHALLENGE_LEVEL_MAX) ++indexPageLevel;
    ApplyChallengeLevelGUI();
}

void InGameExtended::Klik_ChallengeBarvekLevel_Next() {
    popupChallengeBarvek->setActive(false);
    // The tips are a routine that takes time and is kept in challengeLeadIn; without them the step
    // that would follow their closing is taken at once.
    if (Settingan::getDisplayTopGlobalScore() == 1) challengeLeadIn.restart(DisplayChallengeTips());
    else Klik_Challenge_Tips_Close();
}

// ---- penalty practice -----------------------------------------------------------------------------------------------

void InGameState_Script::SetLevelStarAchieve(int mode) { level_list::StoreStars(mode, mapStarAchieved); }

// Works like its namesake for the challenges, on the map of this class.
void InGameState_Script::UpdateLevelStarAchieve(int mode, int level) {
    ++mapStarAchieved[level];
    SetLevelStarAchieve(mode);
}

void InGameState_Script::PopulatePinaltiLevel() {
    // The choice outlives the screen, so it is brought back into range before the frames are drawn
    // from it.
    challengeLevelCurrent = level_list::ExistingLevel(*this, challengeLevelCurrent);
    level_list::LoadStars(*this, GlobalClass::GAME_ID_CHALLENGE_PINALTI);
    level_list::MakeButtons(*this, ChallengeLevelItem::MANAGER_INGAMESCRIPT);
    ApplyChallengeLevelGUI();
}

// This list has no pages and no dots of attempts, so the frames are all there is to redraw.
void InGameState_Script::ApplyChallengeLevelGUI() { level_list::ShowFrames(*this); }

void InGameState_Script::DisplayPinaltiLevels() {
    PopulatePinaltiLevel();
    popupPinaltiLevel->setActive(true);
}

// The refusal stands in the popup's message line, not in a toast, until the next permitted choice
// clears it or replaces it.
void InGameState_Script::Klik_ChallengeLevel_Select(int level) {
    if (!level_list::Choose(*this, level, *challengeLevelInfoTxt, *challengeLevelMessageTxt))
        challengeLevelMessageTxt->translate(level_list::kRefusal);
}

// The level is handed over before the popup closes and the tips or the practice itself begin.
void InGameState_Script::_Click_PinaltiLevel_Next() {
    ClassRuntime::instance->SetLevel(challengeLevelCurrent);   // the coins go by it
    popupPinaltiLevel->setActive(false);
    if (Settingan::getDisplayTopGlobalScore() == 1) DisplayPinaltiTips();
    else _Click_Pinalti_Tips_Close();
}
