#pragma once
#include <sys/types.h>

#include <cstdio>
#include <functional>
#include <nlohmann/json.hpp>
#include <string_view>
#include <thread>

/// Work in a process of its own: class-wide values outlive a game, and a crash must not end the others. What it prints
/// waits in a file, so that several come out in their order.
class OwnProcess {
public:
    using Result = nlohmann::ordered_json;
    explicit OwnProcess(const std::function<Result()>& work);
    Result Finish();   ///< null when it crashed

private:
    std::FILE *printed_ = std::tmpfile(), *result_ = std::tmpfile();
    pid_t process_ = 0;
};

/// "--seeds 1-20 --jobs 8"
struct SeedRange {
    uint64_t first = 1, last = 1;
    unsigned jobs = std::thread::hardware_concurrency();

    void Read(std::string_view option, std::string_view value);   ///< one of those two
    /// Each in a process of its own. The results are taken in the order of their seeds.
    void PlayEach(const std::function<OwnProcess::Result(uint64_t seed)>& play,
                  const std::function<void(uint64_t seed, const OwnProcess::Result&)>& take) const;
};
