// The service that ./host starts: README.md beside this file tells how it is run.
#include <csignal>
#include <cstdio>
#include <ctime>
#include <iostream>
#include <map>

#include "backend/server/periods.hpp"
#include "backend/service/web_server.hpp"

constexpr const char* kServiceUsage =
    "quarrix-service --database PLACE --assets FOLDER --shipped FOLDER [--port 8055] [--threads 8]\n"
    "    [--listen 127.0.0.1]\n"
    "quarrix-service --database PLACE --operator -    lets whoever has the secret on standard input use the tools\n";

/// Boards change their day by the clock of the service's time zone.
static int offsetHere_min(int64_t at_ms) {
    const time_t seconds = at_ms / 1000;
    tm parts{};
    localtime_r(&seconds, &parts);
    return int(parts.tm_gmtoff / 60);
}

int main(int count, char** words) try {
    std::map<std::string, std::string> options{{"--port", "8055"}, {"--threads", "8"}, {"--listen", "127.0.0.1"}};
    for (int i = 1; i + 1 < count; i += 2) options[words[i]] = words[i + 1];
    const std::string place = options["--database"], shipped = options["--shipped"], assets = options["--assets"];
    if (count % 2 == 0 || place.empty()) return std::fputs(kServiceUsage, stderr), 2;
    if (options.contains("--operator")) {
        const auto database = std::make_shared<Postgres>(place);
        preparePlayers(*database);
        std::string secret;   // never on the command line, where all could read it
        std::getline(std::cin, secret);
        Players(database).makeOperator(secret);
        return 0;
    }

    sigset_t ends;   // blocked before any thread begins, so that all of them leave these signals to sigwait
    sigemptyset(&ends);
    sigaddset(&ends, SIGTERM), sigaddset(&ends, SIGINT);
    pthread_sigmask(SIG_BLOCK, &ends, nullptr);
    BoardPeriod::utcOffset_min = offsetHere_min;
    Service service({place, shipped, [&] { return AllSeeds("", assets, shipped); }});
    WebServer web(service, uint16_t(std::stoi(options["--port"])), unsigned(std::stoi(options["--threads"])),
                  options["--listen"]);
    std::printf("listening on port %d\n", web.port());
    std::fflush(stdout);
    int signal = 0;
    sigwait(&ends, &signal);
} catch (const std::exception& problem) {
    std::fprintf(stderr, "%s\n", problem.what());
    return 1;
}
