#pragma once
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "content/ContentRecord.hpp"
#include "engine/core.hpp"

class Value;

/// Opens some challenges on the second day of play and more on the third. The backend keeps the days of each install.
class ChallengeLockManager_Script : public Component, public Loading {
public:
    int CheckChallengeLock();   ///< opens what the stored number of days allows, and gives that number
    Routine GetDateNow();
    Routine ValidateChallengeLock();   ///< reads the days, and adds today

    void onStart() override;
    void onUpdate() override;

    bool challengeLockDisable = true;                                ///< all are open from the first day on
    std::vector<Ref<Object>> challengeLockDay2, challengeLockDay3;   ///< lie over the buttons until that day
    std::string tanggal;                                             ///< the server's date; empty until it has come
    std::set<std::string> mapTanggal;                                ///< the days of play
    LoadStatus state = INITIAL;                                      ///< of reading them
    float last_executed = 0;                                         ///< s since that failed
    bool isNumUpdateAvailable = false;                               ///< their number is new

private:
    void CountDays(const Value& stored);
    static void LogWrite(std::string_view pesan);
};
