/*
 * Plays flow lines against a game run as a child process. A command leaves its reply in answer_
 * with judged_ false; lines that begin with a sign test that reply, and any other command first
 * settles it. So a refusal nobody expected comes to light one line late, or at the end, when
 * finish() settles the last one. Failures travel as exceptions up to whoever feeds in the lines.
 */
#include "tests/flows/Flow.hpp"

#include <cctype>
#include <cstdlib>
#include <fstream>
#include <iterator>
#include <sstream>
#include <stdexcept>
#include <vector>

namespace {
// Strings lose their JSON quotes, so that a flow can write = 12:30; a number or a bool is compared
// as its JSON text.
std::string plain(const Json& value) { return value.is_string() ? value.get<std::string>() : value.dump(); }

/// What is on the screen, a line for each widget that has a name or says something.
void outline(const Json& widget, int depth, std::string& out) {
    const std::string name = widget.value("name", ""), words = widget.value("text", ""),
                      state = widget.value("state", "");
    // A widget with neither name nor text adds no line and no indent, since tells counts as 0 in
    // depth + tells.
    const bool tells = !name.empty() || !words.empty();
    if (tells) out += std::string(size_t(depth) * 2, ' ') + name + " \"" + words + "\" " + state + "\n";
    for (const Json& inside : widget.value("in", Json::array())) outline(inside, depth + tells, out);
}

/// Returns what is wrong with the answer, or nothing.
std::string judge(const Json& answer, char sign, const std::string& wanted) {
    const bool ok = answer.at("ok");
    const std::string got = ok ? plain(answer.value("value", Json(""))) : answer.at("problem").get<std::string>();
    // For ! the text is sought in the problem, for the other signs in the value. An empty text is
    // found in anything, so a bare ! takes any refusal. With < and > a value that is no number
    // makes stod throw, which fails the flow too.
    const auto holds = [&] {
        switch (sign) {
        case '=': return ok && got == wanted;
        case '~': return ok && got.find(wanted) != got.npos;
        case '!': return !ok && got.find(wanted) != got.npos;
        case '<': return ok && std::stod(got) < std::stod(wanted);
        case '>': return ok && std::stod(got) > std::stod(wanted);
        default:  return ok;
        }
    };
    return holds() ? "" : (ok ? "answered \"" : "was refused: \"") + got + "\"";
}

// mkdtemp writes over the six X in place, so it needs the string's own buffer; each Flow thus gets
// a folder of its own.
std::filesystem::path newFolder() {
    std::string name = std::filesystem::temp_directory_path() / "quarrix-flow-XXXXXX";
    if (!mkdtemp(name.data())) throw std::runtime_error("there is no room for " + name);
    return name;
}
}   // namespace

Flow::Flow(std::string program, std::string options)
    : program_(std::move(program)), options_(std::move(options)), data_(newFolder()) {}

Flow::~Flow() {
    // The game has to end before its folder goes, or it could still write there.
    game_.reset();
    std::filesystem::remove_all(data_);
}

void Flow::line(const std::string& written) {
    if (written.empty() || written[0] == '#') return;
    const std::string words = withKeptAnswers(written);
    if (std::string_view("=~!<>").find(words[0]) != std::string_view::npos) {
        judged_ = true;
        // "= 12:30" gives the sign '=' and, from the third character on, "12:30". answer_ stays,
        // so several expectations can follow one command.
        return expect(words[0], words.size() > 2 ? words.substr(2) : "");
    }
    settle();
    if (words == "start" || words.starts_with("start ")) return start(words.substr(5));
    if (words == "wipe") return wipe();
    if (words.starts_with("with ")) return with(words.substr(5));
    // A flow need not begin with start: its first command starts a game with the options of the
    // constructor alone.
    if (!game_) start("");
    if (words == "kill") return kill();
    if (words.starts_with("try ")) return attempt(words.substr(4));
    if (words.starts_with("keep ")) return keep(words.substr(5), plain(answer_.at("value")));
    if (words.starts_with("through ")) return through(words.substr(8));
    // Each closed advert means asking anew; only the last reply is kept for judging.
    answer_ = game_->ask(words);
    while (closeAdvertInTheWay(answer_)) answer_ = game_->ask(words);
    judged_ = false;
}

void Flow::settle() {
    if (!judged_) expect(' ', "");
    judged_ = true;
}

void Flow::finish() {
    settle();
    if (!game_) return;
    // quit answers with the number of faults logged, so it is asked before the process is let go.
    const Json faults = game_->ask("quit").at("value");
    game_.reset();
    if (faults != 0) throw std::runtime_error("the game logged faults: " + faults.dump());
}

Json Flow::value(const std::string& command) {
    settle();
    // Settled on the spot: judged_ stays true, so the next line does not judge this reply again.
    // Adverts are not closed here, and a reply without a value gives null.
    answer_ = game_->ask(command);
    expect(' ', "");
    return answer_.value("value", Json());
}

// The try spans the whole function: asking a dead game throws, and that must not hide the failure
// being reported.
std::string Flow::screen() try {
    std::string out;
    const Json all = game_ ? game_->ask("tree").at("value") : Json::array();
    for (const Json& top : all) outline(top, 1, out);
    return "On the screen:\n" + out;
} catch (const std::exception&) {
    return "The game is gone.\n";
}

void Flow::start(const std::string& options) {
    // A restart ends the running game in the orderly way, so its faults fail the flow here.
    finish();
    game_ = std::make_unique<GameProcess>(program_, data_, options + " " + options_);
}

void Flow::wipe() {
    finish();
    for (const auto& entry : std::filesystem::directory_iterator(data_))
        if (entry.path().filename() != "backend") std::filesystem::remove_all(entry);
}

void Flow::kill() {
    // No quit goes out, so no faults are counted; the reset then reaps the process.
    game_->kill();
    game_.reset();
}

void Flow::attempt(const std::string& command) {
    // Repeats only after an advert was closed. Any other refusal is dropped, and answer_ keeps the
    // reply of an earlier command.
    while (closeAdvertInTheWay(game_->ask(command))) {}
}

std::string Flow::withKeptAnswers(std::string words) const {
    // The search goes on behind the inserted answer, so one that holds its own name is not
    // replaced for ever. At first "language-$language" becomes "language-en".
    for (const auto& [name, answer] : kept_)
        for (size_t at = 0; (at = words.find(name, at)) != words.npos; at += answer.size())
            words.replace(at, name.size(), answer);
    return words;
}

void Flow::with(const std::string& name) {
    std::ifstream lines(SHARED "/" + name + ".way");
    if (!lines) throw std::runtime_error("there is no " + name + ".way");
    std::string at;
    try {
        for (std::string next; std::getline(lines, next);) {
            if (std::isalpha(next[0])) {
                settle();   // a refusal belongs to the line before
                at = next;
            }
            line(next);
        }
        // No line follows the last command, so it is judged here, while the message can still name
        // the .way file.
        settle();
    } catch (const std::exception& problem) {
        throw std::runtime_error(name + ".way: " + at + ": " + problem.what());
    }
}

void Flow::through(const std::string& rest) {
    std::istringstream words(rest);
    std::string aim;
    int limit_s = 0;
    words >> aim >> limit_s;
    const std::vector<std::string> buttons{std::istream_iterator<std::string>(words), {}};
    // "through A 600 B C" makes up to 600 rounds: wait for A with a limit of 1, then tap B and C,
    // whose refusals do not matter.
    for (int second = 0; second < limit_s; ++second) {
        if (game_->ask("wait " + aim + " 1").at("ok")) return;
        for (const std::string& button : buttons) closeAdvertInTheWay(game_->ask("tap " + button));
    }
    throw std::runtime_error(aim + " did not come");
}

/// As any player does, whatever he was about to do.
bool Flow::closeAdvertInTheWay(const Json& answer) {
    const std::string problem = answer.value("problem", "");
    if (problem.find("covered by") == problem.npos) return false;
    if (game_->ask("tap spot/close").at("ok")) return true;
    // Looks behind "covered by" only, as the name of the covered button may hold "house" as well.
    if (problem.find("house", problem.find("covered by")) == problem.npos) return false;
    game_->ask("key Escape");
    return game_->ask("advance 0.1").at("ok");
}

void Flow::expect(char sign, const std::string& wanted) {
    if (const auto problem = judge(answer_, sign, wanted); !problem.empty()) throw std::runtime_error(problem);
}
