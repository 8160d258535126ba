#include "community/profiles/RankManager_Script.hpp"

#include "app/AppManager_Script.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"

std::pair<int, int> RankManager_Script::GetSoccerWinDraw(int gameId) {
    const std::string stored = GlobalClass::instance->getData(text("SOCCER_WIN_DRAW_", gameId), "");
    const auto counts = Utiliti::splitToIntArr(stored, "-").value_or(std::vector<int>());
    return counts.size() == 2 ? std::pair(counts[0], counts[1]) : std::pair(0, 0);
}

int RankManager_Script::GetChallengeLevelLatest(int gameId) {
    std::string key = text("CHALLENGE_LEVEL_", gameId);
    if (gameId == GlobalClass::GAME_ID_CHALLENGE_MOMENTS)
        key += AppManager_Script::instance->momenType == AppLaunch::MOMEN_CORNER_KICK
                   ? "_MOMEN_CORNER_KICK"
                   : "_MOMEN_DEFAULT";
    return GlobalClass::instance->getDataInt(key, 0);
}
