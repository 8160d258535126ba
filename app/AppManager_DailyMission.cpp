#include "app/AppManager_Script.hpp"
#include "config/Bahasa.hpp"
#include "config/Settingan.hpp"
#include "core/GlobalClass.hpp"
#include "core/SplashManager_Script.hpp"
#include "core/Utiliti.hpp"
#include "engine/ui/widgets.hpp"
#include "monetisation/BonusManager_Script.hpp"

constexpr size_t kChallengesBeforeMatch = 2;   // more than these, and the day's mission is done

static std::string MissionDay() {
    const auto* bonus = BonusManager_Script::instance.get();
    return bonus ? bonus->tanggal : std::string();
}

void AppManager_Script::CbmListGet() {
    cbmListChallenge.clear();
    const std::string stored = GlobalClass::instance->getData(TABLE_CBM_LIST, "");
    if (!stored.empty()) cbmListChallenge = Utiliti::splitToIntArr(stored, ";").value_or(std::vector<int>());
}
void AppManager_Script::CmbListSave() {
    GlobalClass::instance->saveData(TABLE_CBM_LIST, Utiliti::listToString(cbmListChallenge, ";"));
}
std::string AppManager_Script::CbmGetLastBonus() const { return GlobalClass::instance->getData(CBM_BONUS_TODAY, ""); }
void AppManager_Script::CbmSetLastBonusGive(std::string_view date) {
    GlobalClass::instance->saveData(CBM_DONE_TODAY, date);
}

bool AppManager_Script::CheckCbmDone() {
    const std::string today = MissionDay();
    if (cbmListChallenge.size() <= kChallengesBeforeMatch)
        return !today.empty() && GlobalClass::instance->getData(CBM_DONE_TODAY, "") == today;
    CbmSetLastBonusGive(today);
    return true;
}

void AppManager_Script::ChallengeBeforeMatchShow() {
    if (!CheckCbmDone() && cbmListChallenge.empty())
        SplashManager_Script::instance->Show(Bahasa::Translate("PLAY_CHALLENGE_BEFORE_MATCH"), 3);
}

Routine AppManager_Script::RevalidateCbm_Async() {
    co_await RealSeconds(1.1f);
    CheckCbmDone();
}

Routine AppManager_Script::CheckButtonClaim_Async() {
    const Ref<BonusManager_Script> bonus = BonusManager_Script::instance.get();
    if (!bonus || !btnClaimWelcome) co_return;
    btnClaimWelcome->setActive(!bonus->IsWelcomeTaken());
    const auto showAmount = [](const Ref<Widget>& label, int coins) {
        if (label) label->text(Utiliti::ToThousandDelimited(coins));
    };
    showAmount(claimWelcomeValue, Settingan::getRewardAdsCoin_Welcome());   // it can be claimed offline too
    if (!bonus->bonusWelcomeAndDailyInfoReady) co_return;                   // the bonus check starts this again

    btnClaimDaily->setActive(bonus->bonusAvailableDaily);
    if (btnClaimChallengeDaily)
        btnClaimChallengeDaily->setActive(bonus->tanggal != store().getData("CRW_BONUS_TODAY_", ""));
    showAmount(claimDailyValue, Settingan::getRewardAdsCoin_Daily());
    showAmount(claimChallengeDailyValue, Settingan::getRewardAdsCoin_ChallengeDaily());
}
