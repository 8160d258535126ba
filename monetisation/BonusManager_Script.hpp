#pragma once
#include <string>
#include <string_view>

#include "core/OrderedMap.hpp"
#include "engine/core.hpp"

/// The server's date, the days on which the game has run, and the two bonuses of the home screen.
class BonusManager_Script : public Component {
public:
    static inline Instance<BonusManager_Script> instance;

    // ---- days
    std::string tanggal;   ///< the server's date at the start of this run; empty until it has come
    static std::string Today() { return instance ? instance->tanggal : std::string(); }
    static bool IsDate(std::string_view answer);   ///< fit to be a part of keys and paths
    int GetDayNumOfBonus();                        ///< on how many days the game has run
    void LoadFromDB();                             ///< adds the stored days to those in memory
    void SaveToDB();

    // ---- bonuses. Each pays only while it is due.
    void Klaim_Bonus_Daily();   ///< after its video
    void Klaim_Bonus_Welcome();
    bool IsWelcomeTaken() const { return SaveBonusWelcomeToRemote() == 1; }
    int SaveBonusWelcomeToRemote() const;   ///< the stored flag, for the cloud save
    void RestoreBonusWelcomeFromRemote(int val);

    bool bonusAvailableWelcome = false, bonusAvailableDaily = false;
    bool bonusWelcomeAndDailyInfoReady = false;   ///< the backend has told whether today's is taken
    int bonusWelcomeCoin = 0, bonusDailyCoin = 0;

    static constexpr const char* TABLE_BONUS_WELCOME_TAKEN_SIGN = "TABLE_BONUS_WELCOME_TAKEN_SIGN_";
    static constexpr const char *table = "BONUS_DAILY_", *delimiter = "xBDDBx";   ///< of the stored days

    void onStart() override;

private:
    Routine AskDate();
    Routine CheckBonuses();
    void CountToday();

    OrderedMap<std::string, std::string> mapDataDay;   // each date under itself
};
