#include "tests/matches/OwnProcess.hpp"

#include <sys/wait.h>
#include <unistd.h>

#include <deque>

#include "engine/base/texts.hpp"
#include "engine/scene/exposed.hpp"

OwnProcess::OwnProcess(const std::function<Result()>& work) {
    std::fflush(nullptr);
    process_ = fork();
    check(process_ >= 0 && printed_ && result_, "no process can be started");
    if (process_ > 0) return;
    dup2(fileno(printed_), STDOUT_FILENO);
    std::setvbuf(stdout, nullptr, _IOLBF, 0);
    try {
        std::fputs(work().dump(-1, ' ', false, Result::error_handler_t::replace).c_str(), result_);
    } catch (const std::exception& problem) {
        std::fprintf(stderr, "%s\n", problem.what());
        std::exit(1);
    }
    std::exit(0);
}

OwnProcess::Result OwnProcess::Finish() {
    int status = 0;
    waitpid(process_, &status, 0);
    std::rewind(printed_), std::rewind(result_);
    for (char line[4096]; std::fgets(line, sizeof line, printed_);) std::fputs(line, stdout);
    const Result result = status == 0 ? Result::parse(result_) : Result();
    std::fclose(printed_), std::fclose(result_);
    return result;
}

void SeedRange::Read(std::string_view option, std::string_view value) {
    if (option == "--jobs") return check(exposed::parse(value, jobs) && jobs > 0, "--jobs needs a number");
    const auto ends = splitAt(value, "-");
    check(exposed::parse(ends.front(), first) && exposed::parse(ends.back(), last), "seeds are 7 or 1-20");
}

void SeedRange::PlayEach(const std::function<OwnProcess::Result(uint64_t)>& play,
                         const std::function<void(uint64_t, const OwnProcess::Result&)>& take) const {
    std::deque<OwnProcess> playing;
    for (uint64_t next = first, oldest = first; oldest <= last; ++oldest) {
        for (; next <= last && playing.size() < jobs; ++next) playing.emplace_back([&] { return play(next); });
        take(oldest, playing.front().Finish());
        playing.pop_front();
    }
}
