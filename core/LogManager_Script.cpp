/*
 * Collects debug lines in memory under text keys and prints the tail of one list on request.
 * Writers come in through WriteIf, which checks a switch, or through LogPlayerWrite, which
 * doesn't. Requests are flags that onUpdate polls, so they can be set from outside at any moment
 * and are answered in the next update.
 */
#include "core/LogManager_Script.hpp"

#include <algorithm>

static auto logExposed =
    Exposed<LogManager_Script>("LogManager_Script")
        .FIELD(isWriteLogPlayer)
        .FIELD(isWriteLogInGameExtended)
        .FIELD(isWriteLogSphere)
        .FIELD(isWriteLogCamera)
        .FIELD(isWriteLogStorage)
        .FIELD(isWriteLogBundleManager)
        .FIELD(isWriteLogBundleTeam)
        .FIELD(isWriteLogBundleMatch)
        .FIELD(isWriteLogChatManager)
        .FIELD(isWriteLogPromoItem)
        .FIELD(isWriteLogPromoManager)
        .FIELD(isWriteLogInGameState)
        .FIELD(isWriteLogGoalKeeper)
        .FIELD(isWriteLogExpressoManager)
        .FIELD(isWriteLogChallengeLock)
        .FIELD(isWriteLogBonusManager)
        .FIELD(isWriteLogAudioManager)
        .FIELD(isWriteLogQuoteItem)
        .FIELD(isWriteLogQuoteManager)
        .FIELD(isDebugPlayerName)
        .FIELD(isReadLogPlayer)
        .FIELD(tag)
        .FIELD(no)
        .FIELD(isLogReadUmum)
        .FIELD(logReadKey)
        .FIELD(numLine);

void LogManager_Script::LogPlayerWrite(std::string_view key, std::string_view message) {
    // The first message under a key creates its list. Lists are not trimmed here; numLine limits
    // the printing alone.
    mapLogPlayer[std::string(key)].emplace_back(message);
}

void LogManager_Script::WriteIf(bool LogManager_Script::* isOn, std::string_view key, std::string_view message) {
    // The switch is passed as a pointer to a member, so one function serves all of them. The
    // caller has built the message by then, even if the switch is off.
    if (auto* log = instance.get(); log && log->*isOn) log->LogPlayerWrite(key, message);
}

void LogManager_Script::onUpdate() {
    // A request without a number stays pending while no is below 0. The flag is cleared before the
    // printing, so one request prints once.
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
    // Builds keys such as PlayerTeam1_7; lines for a player are found only if they were written
    // under exactly this form.
    Print("LogPlayerRead", text(tag == PlayerTeam1 ? "PlayerTeam1" : "OponentTeam", "_", no));
}
void LogManager_Script::LogRead() const { Print("LogRead", logReadKey); }

void LogManager_Script::Print(std::string_view reader, const std::string& key) const {
    // A lookup with find leaves the map as it is, so asking for an unknown key creates no empty
    // list.
    const auto found = mapLogPlayer.find(key);
    logLine(reader, " key ", key, " :: ", found == mapLogPlayer.end() ? "False" : "True");
    if (found == mapLogPlayer.end()) return logLine("kosong");
    const auto& lines = found->second;
    logLine(reader, " listData ", lines.size());
    std::string last;
    // Starts so that at most numLine lines remain: 100 lines with numLine 30 start at index 70,
    // and 10 lines start at 0. Taking the smaller number first keeps the unsigned subtraction from
    // wrapping, and a negative numLine counts as 0.
    for (size_t i = lines.size() - std::min(lines.size(), size_t(std::max(numLine, 0))); i < lines.size(); ++i)
        last += lines[i] + "\n";
    logLine(last);
}
