#include "core/LogManager_Script.hpp"

#include <algorithm>

static auto logExposed =
    Exposed<LogManager_Script>("LogManager_Script")
        .field("isWriteLogPlayer", &LogManager_Script::isWriteLogPlayer)
        .field("isWriteLogInGameExtended", &LogManager_Script::isWriteLogInGameExtended)
        .field("isWriteLogSphere", &LogManager_Script::isWriteLogSphere)
        .field("isWriteLogCamera", &LogManager_Script::isWriteLogCamera)
        .field("isWriteLogStorage", &LogManager_Script::isWriteLogStorage)
        .field("isWriteLogBundleManager", &LogManager_Script::isWriteLogBundleManager)
        .field("isWriteLogBundleTeam", &LogManager_Script::isWriteLogBundleTeam)
        .field("isWriteLogBundleMatch", &LogManager_Script::isWriteLogBundleMatch)
        .field("isWriteLogChatManager", &LogManager_Script::isWriteLogChatManager)
        .field("isWriteLogPromoItem", &LogManager_Script::isWriteLogPromoItem)
        .field("isWriteLogPromoManager", &LogManager_Script::isWriteLogPromoManager)
        .field("isWriteLogInGameState", &LogManager_Script::isWriteLogInGameState)
        .field("isWriteLogGoalKeeper", &LogManager_Script::isWriteLogGoalKeeper)
        .field("isWriteLogExpressoManager", &LogManager_Script::isWriteLogExpressoManager)
        .field("isWriteLogChallengeLock", &LogManager_Script::isWriteLogChallengeLock)
        .field("isWriteLogBonusManager", &LogManager_Script::isWriteLogBonusManager)
        .field("isWriteLogAudioManager", &LogManager_Script::isWriteLogAudioManager)
        .field("isWriteLogQuoteItem", &LogManager_Script::isWriteLogQuoteItem)
        .field("isWriteLogQuoteManager", &LogManager_Script::isWriteLogQuoteManager)
        .field("isDebugPlayerName", &LogManager_Script::isDebugPlayerName)
        .field("isReadLogPlayer", &LogManager_Script::isReadLogPlayer)
        .field("tag", &LogManager_Script::tag)
        .field("no", &LogManager_Script::no)
        .field("isLogReadUmum", &LogManager_Script::isLogReadUmum)
        .field("logReadKey", &LogManager_Script::logReadKey)
        .field("numLine", &LogManager_Script::numLine);

void LogManager_Script::LogPlayerWrite(std::string_view key, std::string_view message) {
    mapLogPlayer[std::string(key)].emplace_back(message);
}

void LogManager_Script::WriteIf(bool LogManager_Script::* isOn, std::string_view key, std::string_view message) {
    if (auto* log = instance.get(); log && log->*isOn) log->LogPlayerWrite(key, message);
}

void LogManager_Script::onUpdate() {
    if (isReadLogPlayer && no >= 0) {
        isReadLogPlayer = false;
        LogPlayerRead();
    }
    if (isLogReadUmum && !logReadKey.empty()) {
        isLogReadUmum = false;
        LogRead();
    }
}

void LogManager_Script::LogPlayerRead() const {
    Print("LogPlayerRead", text(tag == PlayerTeam1 ? "PlayerTeam1" : "OponentTeam", "_", no));
}
void LogManager_Script::LogRead() const { Print("LogRead", logReadKey); }

void LogManager_Script::Print(std::string_view reader, const std::string& key) const {
    const auto found = mapLogPlayer.find(key);
    logLine(reader, " key ", key, " :: ", found == mapLogPlayer.end() ? "False" : "True");
    if (found == mapLogPlayer.end()) return logLine("kosong");
    const auto& lines = found->second;
    logLine(reader, " listData ", lines.size());
    std::string last;
    for (size_t i = lines.size() - std::min(lines.size(), size_t(std::max(numLine, 0))); i < lines.size(); ++i)
        last += lines[i] + "\n";
    logLine(last);
}
