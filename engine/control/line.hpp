#pragma once
#include <optional>
#include <string>
#include <string_view>

/// Where the test channel's commands come from and its answers go: a socket on this machine, or standard input and
/// output. One caller at a time; when one goes, the next may come.
class ControlLine {
public:
    ControlLine() = default;
    ControlLine(const ControlLine&) = delete;
    ControlLine& operator=(const ControlLine&) = delete;
    ~ControlLine() { close(); }

    /// Returns why that was not possible, or nothing.
    std::string open(const std::string& place);
    void close();
    bool isOpen() const { return listening_ >= 0 || in_ >= 0; }

    /// The next command, if one has come within `wait_ms`.
    std::optional<std::string> next(int wait_ms);
    void answer(std::string_view line);

private:
    void hangUp();
    void read(int wait_ms);
    int listening_ = -1, in_ = -1, out_ = -1;
    std::string socket_, received_;
};
