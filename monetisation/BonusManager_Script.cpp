/*
 * Asks the server's date once per run, counts the days played and works out which bonuses are due.
 * onStart launches two routines that meet at tanggal: AskDate fills it and CheckBonuses waits for
 * it, so without a date the daily bonus stays off and the day goes uncounted. The claim methods
 * pay into the store and leave a mark there that later checks read. The daily bonus is marked at
 * the backend as well.
 */
#include "monetisation/BonusManager_Script.hpp"

#include <algorithm>
#include <cctype>
#include <vector>

#include "app/AppManager_Script.hpp"
#include "backend/client/FirebaseManagement.hpp"
#include "backend/client/Outbox.hpp"
#include "community/profiles/ProfileManager_Script.hpp"
#include "config/Settingan.hpp"
#include "content/ClassTeam.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"
#include "monetisation/RewardManager_Script.hpp"

/// The date of the last daily bonus. It is saved with its coins, so it holds when the backend's record got lost.
constexpr const char* kDailyBonusTakenOn = "BONUS_DAILY_TAKEN_";
constexpr size_t kLongestDate = 32;
constexpr int kWelcomeCoinsWithoutSetting = 3300;

static auto bonusExposed =
    Exposed<BonusManager_Script>("BonusManager_Script")
        .FIELD(tanggal)
        .FIELD(bonusAvailableWelcome)
        .FIELD(bonusAvailableDaily)
        .FIELD(bonusWelcomeAndDailyInfoReady)
        .HANDLER(Klaim_Bonus_Welcome);

// The date becomes part of the path, which is why AskDate accepts nothing that fails IsDate.
static Path DailyBonusRecord(const std::string& date) {
    return Path(FirebaseManagement::instance->TABLE_SOCCER_BONUS, date, store().getHashAplikasi());
}

void BonusManager_Script::onStart() {
    start(AskDate());
    start(CheckBonuses());
}

// ---- days -----------------------------------------------------------------------------------------------------------

bool BonusManager_Script::IsDate(std::string_view answer) {
    // The sign is unsigned because std::isalnum is undefined for the negative values that bytes
    // above 127 have where char is signed.
    const auto harmless = [](unsigned char sign) { return std::isalnum(sign) || sign == '-' || sign == '_'; };
    // The delimiter is all letters and would pass as harmless, yet a date containing it would fall
    // apart when LoadFromDB splits the list.
    return !answer.empty() && answer.size() <= kLongestDate && std::ranges::all_of(answer, harmless) &&
           answer.find(delimiter) == answer.npos;
}

Routine BonusManager_Script::AskDate() {
    co_await Until(FirebaseManagement::IsReady);
    const auto date = co_await backend.post("/get_date");
    if (!date.ok()) co_return;
    if (IsDate(*date)) tanggal = *date;
    else logLine("the server's answer is no date: no daily bonus in this run");
}

int BonusManager_Script::GetDayNumOfBonus() {
    LoadFromDB();
    return int(mapDataDay.size());
}

void BonusManager_Script::LoadFromDB() {
    // Merges without clearing. Each date is its own key, so a day both stored and in memory counts
    // once. An empty store yields no day.
    for (const auto& day : Utiliti::split(store().getData(table, ""), delimiter))
        if (!day.empty()) mapDataDay[day] = day;
}

void BonusManager_Script::SaveToDB() {
    std::vector<std::string> days;
    for (const auto& [day, same] : mapDataDay) days.push_back(day);
    // Replaces the whole stored list, so LoadFromDB has to run before, as in CountToday; otherwise
    // days not in memory would be lost.
    if (!days.empty()) store().saveData(table, Utiliti::listToString(days, delimiter));
}

void BonusManager_Script::CountToday() {
    LoadFromDB();
    // A second start on the same day ends here and saves nothing.
    if (mapDataDay.contains(tanggal)) return;
    mapDataDay[tanggal] = tanggal;
    SaveToDB();
    store().SetAllowedToUpdate();
}

// ---- bonuses --------------------------------------------------------------------------------------------------------

Routine BonusManager_Script::CheckBonuses() {
    // The shell may not exist yet, hence the null test within the condition.
    co_await Until([this] {
        const auto* shell = AppManager_Script::instance.get();
        return !tanggal.empty() && ClassTeam::isInitTimDone && shell && shell->isNicknameAndHashIdReady;
    });
    co_await RealSeconds(0.1f);
    bonusWelcomeCoin = Settingan::getRewardAdsCoin_Welcome();
    bonusDailyCoin = Settingan::getRewardAdsCoin_Daily();
    LoadFromDB();
    // Decided before the backend is asked, so it stands even if the read below fails.
    bonusAvailableWelcome = !IsWelcomeTaken();

    const auto record = co_await backend.read(DailyBonusRecord(tanggal));
    // Without an answer the daily bonus stays off and today is not counted in this run.
    if (!record.ok()) co_return;
    // Either mark is enough to refuse: the record at the backend or the date in the store.
    bonusAvailableDaily = !(*record)["hash_id"].exists() && store().getData(kDailyBonusTakenOn, "") != tanggal;
    bonusWelcomeAndDailyInfoReady = true;
    FirebaseManagement::instance->SendStatistikNew();   // with the days before today
    CountToday();
    AppManager_Script::instance->Klik_UpdateRank();
}

void BonusManager_Script::Klaim_Bonus_Daily() {
    // Clears the flag while testing it, so a second call pays nothing.
    if (!std::exchange(bonusAvailableDaily, false)) return;
    AppManager_Script::instance->btnClaimDaily->setActive(false);
    RewardManager_Script::instance->Klik_PopupBonusOrReward_Show(bonusDailyCoin);
    store().saveData(kDailyBonusTakenOn, tanggal);
    store().AddCoin(bonusDailyCoin);
    // The same path and key that CheckBonuses looks at.
    Outbox::Send(DailyBonusRecord(tanggal) / "hash_id", store().getHashAplikasi());
}

void BonusManager_Script::Klaim_Bonus_Welcome() {
    AppManager_Script::instance->btnClaimWelcome->setActive(false);
    // Asks the stored mark, not bonusAvailableWelcome, which is still false before CheckBonuses
    // gets that far.
    if (IsWelcomeTaken()) return;
    // The claim may come before CheckBonuses has read the amounts. 0 counts as unset: the setting
    // is tried first, then 3300.
    if (bonusWelcomeCoin == 0) bonusWelcomeCoin = Settingan::getRewardAdsCoin_Welcome();
    if (bonusWelcomeCoin == 0) bonusWelcomeCoin = kWelcomeCoinsWithoutSetting;
    RewardManager_Script& rewards = *RewardManager_Script::instance;
    rewards.currentRewardType = RewardManager_Script::REWARD_ADD_COIN;
    rewards.Klik_PopupBonusOrReward_Show(bonusWelcomeCoin);
    store().AddCoin(bonusWelcomeCoin);
    bonusAvailableWelcome = false;
    store().saveDataInt(TABLE_BONUS_WELCOME_TAKEN_SIGN, 1);
    ProfileManager_Script::instance->UpdateProfileWithEmailInfo_CbmAndBonus();
}

int BonusManager_Script::SaveBonusWelcomeToRemote() const {
    return store().getDataInt(TABLE_BONUS_WELCOME_TAKEN_SIGN, 0);
}
// Stores the value as it comes. After 1 Klaim_Bonus_Welcome refuses; after any other value it
// pays.
void BonusManager_Script::RestoreBonusWelcomeFromRemote(int val) {
    store().saveDataInt(TABLE_BONUS_WELCOME_TAKEN_SIGN, val);
}
