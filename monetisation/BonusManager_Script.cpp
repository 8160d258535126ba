#include "monetisation/BonusManager_Script.hpp"

#include <algorithm>
#include <vector>

#include "backend/client/FirebaseManagement.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"

constexpr const char *kDays = "BONUS_DAILY_", *kBetweenDays = "xBDDBx";

static auto bonusExposed =
    Exposed<BonusManager_Script>("BonusManager_Script").field("tanggal", &BonusManager_Script::tanggal);

static std::vector<std::string> Days() {
    std::vector<std::string> days;
    for (auto& day : Utiliti::split(GlobalClass::instance->getData(kDays, ""), kBetweenDays))
        if (!day.empty() && std::ranges::find(days, day) == days.end()) days.push_back(std::move(day));
    return days;
}

int BonusManager_Script::GetDayNumOfBonus() { return int(Days().size()); }

Routine BonusManager_Script::AskDate() {
    co_await Until([] {
        return GlobalClass::ready && FirebaseManagement::instance && FirebaseManagement::instance->firebaseReady;
    });
    const auto date = co_await backend.post("/get_date");
    if (!date.ok()) co_return;
    tanggal = *date;
    CountDay();
}

void BonusManager_Script::CountDay() {
    auto days = Days();
    if (tanggal.empty() || std::ranges::find(days, tanggal) != days.end()) return;
    days.push_back(tanggal);
    GlobalClass::instance->saveData(kDays, Utiliti::listToString(days, kBetweenDays));
}
