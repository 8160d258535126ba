#pragma once
#include <span>
#include <string>
#include <utility>

#include "engine/base/log.hpp"

/// The words behind a test program's name, taken one after the other.
class CommandLine {
public:
    explicit CommandLine(std::span<char* const> words) : rest_(words) {}

    bool Empty() const { return rest_.empty(); }
    std::string_view NextOption() { return option_ = Take(); }
    std::string Value() {   ///< of that option
        check(!Empty(), option_, " needs a value");
        return Take();
    }
    std::span<char* const> Rest() { return std::exchange(rest_, {}); }

private:
    const char* Take() { return std::exchange(rest_, rest_.subspan(1)).front(); }

    std::span<char* const> rest_;
    std::string_view option_;
};
