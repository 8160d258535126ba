// The two missions that lead into the skill challenges, and the claim buttons of the home screen.
#include "app/AppManager_Script.hpp"
#include "app/AudioManager_Script.hpp"
#include "community/profiles/ProfileManager_Script.hpp"
#include "config/Settingan.hpp"
#include "config/Wordings.hpp"
#include "core/EffectsManager_Script.hpp"
#include "core/GlobalClass.hpp"
#include "core/SplashManager_Script.hpp"
#include "core/Utiliti.hpp"
#include "engine/ui/ui.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "monetisation/BonusManager_Script.hpp"
#include "monetisation/RewardManager_Script.hpp"

// clang-format off
static auto missionsExposed = Exposed<AppManager_Script>("AppManager_Script")
    .FIELD(popupChallengeBeforeMatch).FIELD(popupChallengeBeforeMatchProgress)
    .FIELD(popupChallengeBeforeMatchBonus).FIELD(popupChallengeBeforeMatchCoin)
    .FIELD(cbmOnGoingPenandaArr).FIELD(cbmDonePenandaArr).FIELD(cbmDoneLogoArr)
    .FIELD(cbmDoneLabelArr).FIELD(helperShowHomeChallenge).FIELD(posisiCoinOnHome)
    .FIELD(OnMisiLengkapiCbm)
    .HANDLER(Klik_PopupChallengeBeforeMatch_Close).HANDLER(Klik_PopupChallengeBeforeMatch_Play)
    .HANDLER(Klik_ClaimRewardOnChallenge);
// clang-format on

namespace {
namespace mission {

// Both are numbers of challenges, whereas the limits in ReadList are characters of stored text.
constexpr size_t kChallengesBeforeMatch = 3, kLongestListForCloud = 4;

/// A stored list that has grown long is cut, and stored so.
std::vector<int> ReadList(const char* key) {
    // Up to 35 characters stay as they are; from 36 to 50 the newest end is kept, and beyond 50
    // the first 35 characters. Eight ids of four digits joined by ";" take 39: the cut falls at 39
    // - 30 = 9, which is a separator, so one more character goes and six whole ids of 29
    // characters remain.
    constexpr size_t kFarTooLong = 50, kLongest = 35, kTail = 30;
    std::string stored = store().getData(key, "");
    if (stored.size() > kLongest) {
        if (stored.size() > kFarTooLong) stored.resize(kLongest);
        else stored.erase(0, stored.size() - kTail + (stored[stored.size() - kTail] == ';'));
        store().saveData(key, stored);
    }
    if (stored.empty()) return {};
    // Text that cannot be split into numbers gives an empty list, so callers need no error path.
    return Utiliti::splitToIntArr(stored, ";").value_or(std::vector<int>());
}

void Tell(std::string_view key, std::string second, float shown_s) {
    SplashManager_Script::instance->Show(
        Utiliti::Retranslate(Ui::translated(key, {Wordings::Shown("Super Challenge"), Wordings::Shown(second)})),
        shown_s);
}

void ShowCoinsComingIn(const Ref<Object>& place) {
    EffectsManager_Script::instance->PlayEffects(place, EffectsManager_Script::TIPE_STAR_COIN_IN);
    AudioManager_Script::instance->PlayAudioCoin();
}

}   // namespace mission
}   // namespace

// ---- three challenges before the first match ------------------------------------------------------------------------

void AppManager_Script::CbmListGet() { cbmListChallenge = mission::ReadList(TABLE_CBM_LIST); }
void AppManager_Script::CmbListSave() {
    store().saveData(TABLE_CBM_LIST, Utiliti::listToString(cbmListChallenge, ";"));
}
// Empties the stored text; the ids in memory stay until CbmListGet reads again.
void AppManager_Script::CmbListReset() { store().saveData(TABLE_CBM_LIST, ""); }
// The cloud gets the stored text, not the list in memory, so CmbListSave has to come first.
// Restoring writes to the store as well, and CbmListGet must follow before the restored ids count.
std::string AppManager_Script::SaveCbmListToServer() const { return store().getData(TABLE_CBM_LIST, ""); }
void AppManager_Script::RestoreCbmListFromServer(std::string_view data) { store().saveData(TABLE_CBM_LIST, data); }
// Two dates are kept apart: this one says the three challenges are done, CBM_BONUS_TODAY that the
// coins were given. Between the two the mission is finished but unpaid, which is the state
// RevalidateCbm looks for.
std::string AppManager_Script::CbmGetLastBonusGiven() const { return store().getData(CBM_DONE_TODAY, ""); }
void AppManager_Script::CbmSetLastBonusGive(std::string_view date) { store().saveData(CBM_DONE_TODAY, date); }
std::string AppManager_Script::CbmGetLastBonus() const { return store().getData(CBM_BONUS_TODAY, ""); }
void AppManager_Script::CbmSetTodayBonus(std::string_view date) { store().saveData(CBM_BONUS_TODAY, date); }

void AppManager_Script::CbmAddChallengeDone(int gameId) {
    cbmListChallenge.push_back(gameId);
    CmbListSave();
    // The list is saved on the device each time, but the profile is sent for lengths 1 to 4; from
    // the fifth challenge on nothing more goes out from here.
    if (cbmListChallenge.size() <= mission::kLongestListForCloud)
        ProfileManager_Script::instance->UpdateProfileWithEmailInfo_CbmAndBonus();
}

/// Without the server's date it counts as done: nobody is kept from his matches for want of a connection.
bool AppManager_Script::CheckCbmDone() {
    if (CbmGetLastBonusGiven() == BonusManager_Script::Today()) return true;
    if (cbmListChallenge.size() < mission::kChallengesBeforeMatch) return false;
    // The question also records the answer. The first call that finds three challenges stores the
    // day, and later calls that day are answered by the first test even after the stored list has
    // been emptied.
    CbmSetLastBonusGive(BonusManager_Script::Today());
    return true;
}

void AppManager_Script::ChallengeBeforeMatchShow() {
    // Stays set while the mission is open; the bonus routine clears it at its end.
    OnMisiLengkapiCbm = !CheckCbmDone();
    if (cbmListChallenge.empty()) mission::Tell("PLAY_CHALLENGE_BEFORE_MATCH", "Super Match", 2);
    Klik_PopupChallengeBeforeMatch_Open();
}

void AppManager_Script::Klik_PopupChallengeBeforeMatch_Open() {
    if (Settingan::getCbmEnabled() != 1) return;
    // Marks are filled in before the popup becomes visible. It opens on the progress part with
    // bonus and coin hidden, and ChallengeBeforeMatchBonusShow swaps them later.
    Update_PopupChallenge_BeforeMatch_GUI();
    popupChallengeBeforeMatch->setActive(true);
    popupChallengeBeforeMatchProgress->setActive(true);
    popupChallengeBeforeMatchBonus->setActive(false);
    popupChallengeBeforeMatchCoin->setActive(false);
}

void AppManager_Script::Klik_PopupChallengeBeforeMatch_Close() { popupChallengeBeforeMatch->setActive(false); }

void AppManager_Script::Klik_PopupChallengeBeforeMatch_Play(int gameId) {
    if (CheckCbmDone()) return;   // the list of what he has played shows until his coins come
    Klik_PopupChallengeBeforeMatch_Close();
    // Three challenges have entrances of their own; other ids go to StartChallenge as they are.
    switch (gameId) {
    case GlobalClass::GAME_ID_CHALLENGE_2D:      return _Click_Challenge2DKick();
    case GlobalClass::GAME_ID_CHALLENGE_PINALTI: return _Click_Pinalti();
    case GlobalClass::GAME_ID_CHALLENGE_MOMENTS: return _Click_ChallengeGoldenMoments();
    default:                                     return StartChallenge(gameId);
    }
}

void AppManager_Script::Update_PopupChallenge_BeforeMatch_GUI() {
    // Starting at the size of the map makes this run once: the first call adds all nine, later
    // ones find 9 and skip. That relies on the ids in cbmMaster being different. Logos are named
    // by position, not id: 1203 stands at index 2 and gets "cbmMasterLogo_2".
    for (size_t i = cbmMapIdAndLabel.size(); i < cbmMaster.size(); ++i) {
        cbmMapIdAndLogo[cbmMaster[i].id] = text("cbmMasterLogo_", i);
        cbmMapIdAndLabel[cbmMaster[i].id] = cbmMaster[i].label;
    }
    for (size_t slot = 0; slot < mission::kChallengesBeforeMatch; ++slot) {
        // The list's length is the index of the next slot. With one challenge played, slot 0 is
        // filled, slot 1 carries the "next" mark and slot 2 has neither; with three or more no
        // slot is next. An id without a label leaves its slot untouched.
        cbmOnGoingPenandaArr[slot]->setActive(slot == cbmListChallenge.size());
        if (slot >= cbmListChallenge.size() || !cbmMapIdAndLabel.contains(cbmListChallenge[slot])) continue;
        cbmDonePenandaArr[slot]->setActive(true);
        cbmDoneLogoArr[slot]->art(cbmMapIdAndLogo[cbmListChallenge[slot]]);
        cbmDoneLogoArr[slot]->show();
        cbmDoneLabelArr[slot]->text(text(cbmMapIdAndLabel[cbmListChallenge[slot]], " Ch."));
    }
}

Routine AppManager_Script::RevalidateCbm_Async() {
    co_await RealSeconds(1.1f);
    RevalidateCbm();
}

void AppManager_Script::RevalidateCbm() {
    // The second test asks whether a bonus was ever recorded, not whether it was today's, so one
    // recorded date of whatever day ends this path.
    if (!CheckCbmDone() || !CbmGetLastBonus().empty()) return;
    start(ChallengeBeforeMatchBonusShow());
    InGameState_Script::FirebaseEventLog("CBM_open");
}

Routine AppManager_Script::ChallengeBeforeMatchBonusShow() {
    co_await RealSeconds(0.1f);
    // Tested after the wait, with no pause before the date is written below: if the routine was
    // started twice, the second run finds today's date and leaves before adding coins.
    if (BonusManager_Script::Today() == CbmGetLastBonus()) co_return;
    // Must come before UpdateMatchAchievement, which keeps the competitions locked as long as no
    // bonus date is stored.
    CbmSetTodayBonus(BonusManager_Script::Today());
    store().AddCoin(bonusCbm);
    LoadCoin();
    UpdateMatchAchievement();   // the locks go from the competitions
    Klik_PopupChallengeBeforeMatch_Open();
    // The finished slots stay in view for half a second before the bonus replaces them.
    co_await RealSeconds(0.5f);
    popupChallengeBeforeMatchProgress->setActive(false);
    co_await RealSeconds(0.5f);
    popupChallengeBeforeMatchBonus->setActive(true);
    popupChallengeBeforeMatchCoin->setActive(true);
    co_await RealSeconds(0.2f);
    // The coins are already his; this part is show. By now 0.5 + 0.5 + 0.2 = 1.2 s have passed
    // since the popup opened, time enough to close it, and then a splash names the amount instead.
    if (popupChallengeBeforeMatch->active()) {
        mission::ShowCoinsComingIn(popupChallengeBeforeMatchCoin);
    } else {
        // Whoever is quick is in the stadium by now, which has no purse for them to fly to.
        if (!InGameState_Script::instance->OnGameMode) mission::ShowCoinsComingIn(posisiCoinOnHome);
        SplashManager_Script::instance->Show("Extra Bonus : " + Utiliti::ToThousandDelimited(bonusCbm), 3);
    }
    OnMisiLengkapiCbm = false;
    CmbListReset();
    InGameState_Script::FirebaseEventLog("CBM_success");
}

// ---- coins for five challenges, once a day --------------------------------------------------------------------------

void AppManager_Script::CrwListGet() {
    crwListChallenge = mission::ReadList(TABLE_CRW_LIST);
    // Tells an empty list from one not read yet.
    isCrwListLoaded = true;
}
void AppManager_Script::CrwListSave() {
    store().saveData(TABLE_CRW_LIST, Utiliti::listToString(crwListChallenge, ";"));
}
void AppManager_Script::CrwListReset() { store().saveData(TABLE_CRW_LIST, ""); }
std::string AppManager_Script::CrwGetLastBonus() const { return store().getData(CRW_BONUS_TODAY, ""); }
void AppManager_Script::CrwSetTodayBonus(std::string_view date) { store().saveData(CRW_BONUS_TODAY, date); }
std::string AppManager_Script::CrwGetLastActive() const { return store().getData(CRW_DONE_TODAY, ""); }
void AppManager_Script::CrwSetTodayDone(std::string_view date) { store().saveData(CRW_DONE_TODAY, date); }
bool AppManager_Script::CrwBelumAdaBonusToday() const { return BonusManager_Script::Today() != CrwGetLastBonus(); }

void AppManager_Script::CrwAddChallengeDone(int gameId) {
    // Without this read, the save below would replace the earlier challenges in the store with the
    // new one alone.
    if (!isCrwListLoaded) CrwListGet();
    crwListChallenge.push_back(gameId);
    CrwListSave();
}

void AppManager_Script::Klik_ClaimRewardOnChallenge() {
    if (!isCrwListLoaded) CrwListGet();
    if (ValidateChallengeRewards()) {
        // With enough challenges but today's bonus already taken, the tap does nothing.
        if (CrwBelumAdaBonusToday()) start(ChallengeRewardsBonusShow());
        return;
    }
    // CrwListReset leaves the list in memory as it was, so the count is taken from the store
    // again. Two challenges in it make 5 - 2 = 3 still to play.
    CrwListGet();
    mission::Tell("MINIMUM_CHALLENGE_FOR_REWARDS", text(CHALLENGE_REWARDS_MIN_NUM - int(crwListChallenge.size())), 3);
    helperShowHomeChallenge->setActive(true);
}

Routine AppManager_Script::ChallengeRewardsBonusShow() {
    co_await RealSeconds(0.1f);
    if (!CrwBelumAdaBonusToday()) co_return;   // a second tap
    // Read once, so that the popup names the same amount that is added below.
    const int coins = Settingan::getRewardAdsCoin_ChallengeDaily();
    RewardManager_Script::instance->currentRewardType = RewardManager_Script::REWARD_ADD_COIN;
    RewardManager_Script::instance->Klik_PopupBonusOrReward_Show(coins);
    // One save holds date, list and coins: the bonus is neither lost nor paid twice.
    CrwSetTodayBonus(BonusManager_Script::Today());
    CrwListReset();
    store().AddCoin(coins);
    LoadCoin();
    btnClaimChallengeDaily->setActive(false);
    co_await RealSeconds(0.2f);
    mission::ShowCoinsComingIn(posisiCoinOnHome);
}

// ---- the claim buttons ----------------------------------------------------------------------------------------------

Routine AppManager_Script::CheckButtonClaim_Async() {
    const Ref<BonusManager_Script> bonus = BonusManager_Script::instance.get();
    if (!bonus || !btnClaimWelcome) co_return;
    // Set before the readiness test, because the welcome bonus does not wait for the server's
    // answer.
    btnClaimWelcome->setActive(!bonus->IsWelcomeTaken());
    const auto showAmount = [](const Ref<Widget>& label, int coins) {
        if (label) label->text(Utiliti::ToThousandDelimited(coins));
    };
    showAmount(claimWelcomeValue, Settingan::getRewardAdsCoin_Welcome());   // it can be claimed offline too
    if (!bonus->bonusWelcomeAndDailyInfoReady) co_return;                   // the bonus check starts this again

    btnClaimDaily->setActive(bonus->bonusAvailableDaily);
    btnClaimChallengeDaily->setActive(CrwBelumAdaBonusToday());
    showAmount(claimDailyValue, Settingan::getRewardAdsCoin_Daily());
    showAmount(claimChallengeDailyValue, Settingan::getRewardAdsCoin_ChallengeDaily());
    if (!isCrwListLoaded) CrwListGet();
    // "2 / 5" goes over the caption of the last claim button. UpdateUI_Localization writes the
    // plain word on all of them, so this routine has to start after it, as it does in
    // Klik_ShowRank.
    if (!ValidateChallengeRewards() && !labelClaim.empty())   // how far he is, until there is something to claim
        labelClaim.back()->text(text(crwListChallenge.size(), " / ", CHALLENGE_REWARDS_MIN_NUM));
}
