#include "monetisation/BonusManager_Script.hpp"

#include <set>

#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"

static auto bonusExposed =
    Exposed<BonusManager_Script>("BonusManager_Script").field("tanggal", &BonusManager_Script::tanggal);

int BonusManager_Script::GetDayNumOfBonus() {
    std::set<std::string> days;
    for (auto& day : Utiliti::split(GlobalClass::instance->getData("BONUS_DAILY_", ""), "xBDDBx"))
        if (!day.empty()) days.insert(std::move(day));
    return int(days.size());
}
