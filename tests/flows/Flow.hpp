#pragma once
#include <filesystem>
#include <map>
#include <memory>
#include <string>

#include "tests/flows/GameProcess.hpp"

/// Plays a flow: lines with commands of the test channel (engine/control), as a player would give them.
///
///     start --dev             starts the game, with these options; again: restarts it, its saved data stay
///     wipe                    ends the game and removes its saved data; the backend stays
///     kill                    the game dies where it stands, as in a power cut
///     try tap claim-daily     a command that may be refused
///     tap home/play           a command; it must succeed
///     text hud/clock
///     = 12:30                 what it answered. Also: ~ contains this, ! was refused and why, < or > than a number
///     keep goals              the answer gets a name: $goals stands for it in later lines
///     through A 600 B C       the game goes on until A is shown, 600 s at most; B and C are tapped whenever they can
///     be
///     with entry              goes on with the lines of tests/screens/shared/entry.way, then here
///
/// league-match.flow has the way into a match and to its end. "with profile" spares a new player's form. $language is
/// "en" at first.
/// An interstitial or the house's advert that covers what is to be tapped is closed first.
/// Games run headless with --step and a new --data folder; "start window ..." opens one, for flows that look at
/// pictures.
class Flow {
public:
    /// Each start of the game gets `options` beside its own.
    explicit Flow(std::string program, std::string options = {});
    ~Flow();

    void line(const std::string& written);   ///< throws what went wrong
    /// The last command had no expectation: then it must have succeeded.
    void settle();
    void finish();   ///< ends the game, which must have logged no fault
    void keep(const std::string& name, std::string value) { kept_["$" + name] = std::move(value); }
    Json value(const std::string& command);   ///< its answer; it must succeed
    std::string screen();                     ///< what is shown, for whoever looks for the reason of a failure

private:
    void start(const std::string& options);
    void wipe();
    void kill();
    void attempt(const std::string& command);
    std::string withKeptAnswers(std::string words) const;
    void with(const std::string& name);
    void through(const std::string& rest);
    bool closeAdvertInTheWay(const Json& answer);
    void expect(char sign, const std::string& wanted);

    std::string program_, options_;
    std::filesystem::path data_;
    std::unique_ptr<GameProcess> game_;
    Json answer_;
    std::map<std::string, std::string> kept_{{"$language", "en"}};
    bool judged_ = true;
};
