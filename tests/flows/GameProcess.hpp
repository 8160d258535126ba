#pragma once
#include <sys/types.h>

#include <cstdio>
#include <nlohmann/json.hpp>
#include <string>

using Json = nlohmann::json;

/// The game as a child process that takes a line and gives one. It runs headless unless an option is "window", and time
/// moves only for commands unless one is "live".
class GameProcess {
public:
    GameProcess(const std::string& program, const std::string& data, const std::string& options);
    GameProcess(const GameProcess&) = delete;
    GameProcess& operator=(const GameProcess&) = delete;
    ~GameProcess();

    Json ask(const std::string& command);
    void kill();
    pid_t process() const { return process_; }

private:
    pid_t process_ = 0;
    FILE *commands_ = nullptr, *answers_ = nullptr;
};
