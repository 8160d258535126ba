#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>

/// The test channel: whoever speaks it can do what a person before the screen can, and see a little more.
/// A command a line, each answered by a line of JSON once it has been carried out:
///
///     tap league/week-1     {"ok":true}     or     {"ok":false,"problem":"league/week-1 is covered by Popup"}
///     text hud/clock        {"ok":true,"value":"12:30"}
///
/// "help" lists the commands.
struct Control {
    /// A path for the socket, "-" for standard input and output. Returns why that was not possible, or nothing.
    static std::string open(const std::string& place);
    static void close();
    static bool isOpen();

    /// Between two frames: goes on with the command at hand, and takes new ones.
    static void serve();
    /// No command at hand needs time to pass.
    static bool idle();
    /// Waits a little for the next command.
    static void await();

    // What the game hands over.
    struct Store {
        std::function<std::optional<std::string>(const std::string& key)> get;
        std::function<void(const std::string& key, const std::string& value)> set;
    };
    static void store(Store store);
    static void connection(std::function<void(bool on)> change);
    /// A command of the game's own. It throws when it refuses.
    static void command(std::string name, std::string example, std::function<void(std::string_view rest)> carryOut);
    /// One that answers with a text.
    static void report(std::string name, std::function<std::string()> make);
    static void reportJson(std::string name, std::function<std::string()> make);
};
