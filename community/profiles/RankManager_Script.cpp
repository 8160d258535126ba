#include "community/profiles/RankManager_Script.hpp"

#include "app/AppManager_Script.hpp"
#include "config/Settingan.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"
#include "monetisation/BonusManager_Script.hpp"

static auto rankExposed = Exposed<RankManager_Script>("RankManager_Script");

static std::string WinDrawKey(int gameId) { return text("SOCCER_WIN_DRAW_", gameId); }

std::pair<int, int> RankManager_Script::GetSoccerWinDraw(int gameId) {
    const std::string stored = store().getData(WinDrawKey(gameId), "");
    const auto counts = Utiliti::splitToIntArr(stored, "-").value_or(std::vector<int>());
    return counts.size() == 2 ? std::pair(counts[0], counts[1]) : std::pair(0, 0);
}

void RankManager_Script::SaveSoccerWinDraw(int gameId, int won, int drawn) {
    const auto [wins, draws] = GetSoccerWinDraw(gameId);
    store().saveData(WinDrawKey(gameId), text(wins + won, "-", draws + drawn));
}

static std::string ChallengeLevelKey(int gameId) {
    std::string key = text("CHALLENGE_LEVEL_", gameId);
    if (gameId == GlobalClass::GAME_ID_CHALLENGE_MOMENTS)
        key += AppManager_Script::instance->momenType == AppLaunch::MOMEN_CORNER_KICK
                   ? "_MOMEN_CORNER_KICK"
                   : "_MOMEN_DEFAULT";
    return key;
}

int RankManager_Script::GetChallengeLevelLatest(int gameId) { return store().getDataInt(ChallengeLevelKey(gameId), 0); }

void RankManager_Script::SaveChallengeLevel(int gameId, int level) {
    store().saveDataInt(ChallengeLevelKey(gameId), level);
}

int RankManager_Script::FirstDayGift() {
    return BonusManager_Script::instance->GetDayNumOfBonus() < 2 ? Settingan::getModalAdderHariPertama() : 0;
}
