#pragma once
#include <charconv>
#include <concepts>
#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>

/// Texts out of parts, whatever the locale: text("entry ", 12, " is no file name").
inline void appendTo(std::string& out, std::string_view part) { out += part; }
inline void appendTo(std::string& out, char part) { out += part; }
void appendTo(std::string& out, std::same_as<bool> auto part) { out += part ? "true" : "false"; }   // no pointers
template <class Number>
    requires((std::integral<Number> || std::floating_point<Number>) && !std::same_as<Number, bool> &&
             !std::same_as<Number, char>)
void appendTo(std::string& out, Number part) {
    char digits[64];
    out.append(digits, std::to_chars(digits, digits + sizeof digits, part).ptr);
}
template <class... Parts>
std::string text(const Parts&... parts) {
    std::string out;
    (appendTo(out, parts), ...);
    return out;
}

/// Our own mistakes. The guard round each callback logs them and the game goes on; tests fail.
struct Fault : std::logic_error {
    using std::logic_error::logic_error;
};
template <class... Parts>
[[noreturn]] void fail(const Parts&... parts) {
    throw Fault(text(parts...));
}
template <class... Parts>
void check(bool holds, const Parts&... parts) {
    if (!holds) [[unlikely]]
        fail(parts...);
}

/// One line for whoever looks after the game, on standard error. Safe on every thread.
void logText(std::string_view line);
template <class... Parts>
void logLine(const Parts&... parts) {
    logText(text(parts...));
}
/// Faults caught by the guards since the start: tests expect none.
int faultsLogged();
void logFault(std::string_view where, std::string_view what);
/// Gets every line in place of standard error; an empty one gives it back. Returns the one before.
std::function<void(std::string_view)> logTo(std::function<void(std::string_view)> sink);
