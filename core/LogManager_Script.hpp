#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core.hpp"

/// Debug lines in memory, a list under each key, printed when a developer asks for them.
class LogManager_Script : public Component {
public:
    static inline Instance<LogManager_Script> instance;
    enum TAG_PLAYER { PlayerTeam1 = 0, OponentTeam = 1 };

    void LogPlayerWrite(std::string_view key, std::string_view message);
    /// The same, if there is a log and that switch of it is on.
    static void WriteIf(bool LogManager_Script::* isOn, std::string_view key, std::string_view message);
    void LogPlayerRead() const;   ///< prints the lines of the player below
    void LogRead() const;         ///< prints those of `logReadKey`

    void onUpdate() override;

    // Which classes write; they ask before they do.
    bool isWriteLogPlayer = false, isWriteLogInGameExtended = false, isWriteLogSphere = false, isWriteLogCamera = false,
         isWriteLogStorage = false, isWriteLogBundleManager = false, isWriteLogBundleTeam = false,
         isWriteLogBundleMatch = false, isWriteLogChatManager = false, isWriteLogPromoItem = false,
         isWriteLogPromoManager = false, isWriteLogInGameState = false, isWriteLogGoalKeeper = false,
         isWriteLogExpressoManager = false, isWriteLogChallengeLock = false, isWriteLogBonusManager = true,
         isWriteLogAudioManager = false, isWriteLogQuoteItem = true, isWriteLogQuoteManager = true;
    bool isDebugPlayerName = false;   ///< labels over the players show their state

    // What to print: each request is served once its key is known.
    bool isReadLogPlayer = false;
    TAG_PLAYER tag = PlayerTeam1;
    int no = -1;   ///< the player's number
    bool isLogReadUmum = false;
    std::string logReadKey;
    int numLine = 30;   ///< at most so many of the last lines

private:
    void Print(std::string_view reader, const std::string& key) const;
    std::map<std::string, std::vector<std::string>, std::less<>> mapLogPlayer;
};
