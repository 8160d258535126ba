/*
 * Sends each log line, its control characters blanked except line breaks and tabs, to one sink for
 * the whole program, or to standard error while there is none.
 */
#include "engine/base/log.hpp"

#include <atomic>
#include <cstdio>
#include <mutex>

#include "engine/base/texts.hpp"

static std::mutex logLock;
static std::function<void(std::string_view)> logSink;
static std::atomic<int> faults = 0;

void logText(std::string_view line) {
    const std::string plain = utf8::printable(line, "\n\t");   // names and messages of others end up in it, too
    std::lock_guard guard(logLock);
    // Runs under the lock, so a sink must not call logText() or logTo() in turn.
    if (logSink) return logSink(plain);
    std::fprintf(stderr, "%s\n", plain.c_str());
}

std::function<void(std::string_view)> logTo(std::function<void(std::string_view)> sink) {
    std::lock_guard guard(logLock);
    std::swap(sink, logSink);
    return sink;
}

int faultsLogged() { return faults; }
void logFault(std::string_view where, std::string_view what) {
    ++faults;
    logLine("Fault in ", where, ": ", what);
}
