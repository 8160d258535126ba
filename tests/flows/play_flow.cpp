// Plays a flow: a text file of commands of the test channel (engine/control), as a player would give them.
//
//     start --dev             starts the game, with these options; again: restarts it, its saved data stay
//     wipe                    ends the game and removes its saved data; the backend stays
//     kill                    the game dies where it stands, as in a power cut
//     try tap claim-daily     a command that may be refused
//     tap home/play           a command; it must succeed
//     text hud/clock
//     = 12:30                 what it answered. Also: ~ contains this, ! was refused and why, < or > than a number
//     keep goals              the answer gets a name: $goals stands for it in later lines
//     through A 600 B C       the game goes on until A is shown, 600 s at most; B and C are tapped whenever they can be
//
// An interstitial or the house's advert that covers what is to be tapped is closed first.
// Games run headless with --step and a new --data folder; "start window ..." opens one, for flows that look at
// pictures.
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <iterator>
#include <map>
#include <memory>
#include <nlohmann/json.hpp>
#include <sstream>
#include <stdexcept>
#include <string>
#include <vector>

using Json = nlohmann::json;

namespace {
/// The game as a child process that takes a line and gives one.
class Game {
public:
    Game(const std::string& program, const std::string& data, const std::string& options) {
        std::vector<std::string> words{program, "--control", "-", "--step", "--data", data};
        std::istringstream more(options);
        bool window = false;
        for (std::string word; more >> word;)
            if (word == "window") window = true;
            else words.push_back(word);
        if (!window) words.push_back("--headless");
        std::vector<char*> arguments;
        for (auto& word : words) arguments.push_back(word.data());
        arguments.push_back(nullptr);

        int in[2], out[2];
        if (pipe(in) || pipe(out)) throw std::runtime_error("no pipe to the game");
        posix_spawn_file_actions_t files;
        posix_spawn_file_actions_init(&files);
        posix_spawn_file_actions_adddup2(&files, in[0], 0);
        posix_spawn_file_actions_adddup2(&files, out[1], 1);
        for (int end : {in[0], in[1], out[0], out[1]}) posix_spawn_file_actions_addclose(&files, end);
        const int failed = posix_spawn(&process_, program.c_str(), &files, nullptr, arguments.data(), environ);
        posix_spawn_file_actions_destroy(&files);
        close(in[0]);
        close(out[1]);
        if (failed) throw std::runtime_error("the game " + program + " does not start");
        commands_ = fdopen(in[1], "w");
        answers_ = fdopen(out[0], "r");
    }
    Game(const Game&) = delete;
    Game& operator=(const Game&) = delete;
    ~Game() {
        fclose(commands_);   // the game ends with its commands
        fclose(answers_);
        waitpid(process_, nullptr, 0);
    }
    void kill() { ::kill(process_, SIGKILL); }
    Json ask(const std::string& command) {
        std::fprintf(commands_, "%s\n", command.c_str());
        std::fflush(commands_);
        std::string line;
        for (int c; (c = std::fgetc(answers_)) != EOF;) {
            if (c != '\n') line += char(c);
            else if (line.starts_with("{\"ok\"")) return Json::parse(line);
            else line.clear();   // some library spoke
        }
        throw std::runtime_error("the game ended at this command");
    }

private:
    pid_t process_ = 0;
    FILE *commands_ = nullptr, *answers_ = nullptr;
};

std::string plain(const Json& value) { return value.is_string() ? value.get<std::string>() : value.dump(); }

/// What is on the screen, a line for each widget that has a name or says something.
void outline(const Json& widget, int depth, std::string& out) {
    const std::string name = widget.value("name", ""), words = widget.value("text", ""),
                      state = widget.value("state", "");
    const bool tells = !name.empty() || !words.empty();
    if (tells) out += std::string(size_t(depth) * 2, ' ') + name + " \"" + words + "\" " + state + "\n";
    for (const Json& inside : widget.value("in", Json::array())) outline(inside, depth + tells, out);
}

/// Returns what is wrong with the answer, or nothing.
std::string judge(const Json& answer, char sign, const std::string& wanted) {
    const bool ok = answer.at("ok");
    const std::string got = ok ? plain(answer.value("value", Json(""))) : answer.at("problem").get<std::string>();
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

class Flow {
public:
    Flow(std::string program, std::filesystem::path data) : program_(std::move(program)), data_(std::move(data)) {}

    void line(const std::string& written) {
        if (written.empty() || written[0] == '#') return;
        const std::string words = withKeptAnswers(written);
        if (std::string_view("=~!<>").find(words[0]) != std::string_view::npos) {
            judged_ = true;
            return expect(words[0], words.size() > 2 ? words.substr(2) : "");
        }
        settle();
        if (words == "start" || words.starts_with("start ")) return start(words.substr(5));
        if (words == "wipe") return wipe();
        if (!game_) start("");
        if (words == "kill") return kill();
        if (words.starts_with("try ")) return attempt(words.substr(4));
        if (words.starts_with("keep ")) return keep(words.substr(5));
        if (words.starts_with("through ")) return through(words.substr(8));
        answer_ = game_->ask(words);
        while (closeAdvertInTheWay(answer_)) answer_ = game_->ask(words);
        judged_ = false;
    }
    /// The last command had no expectation: then it must have succeeded.
    void settle() {
        if (!judged_) expect(' ', "");
        judged_ = true;
    }
    void finish() {
        settle();
        if (!game_) return;
        const Json faults = game_->ask("quit").at("value");
        game_.reset();
        if (faults != 0) throw std::runtime_error("the game logged faults: " + faults.dump());
    }
    std::string screen() {
        std::string out;
        const Json all = game_ ? game_->ask("tree").at("value") : Json::array();
        for (const Json& top : all) outline(top, 1, out);
        return out;
    }

private:
    void start(const std::string& options) {
        finish();
        game_ = std::make_unique<Game>(program_, data_, options);
    }
    void wipe() {
        finish();
        for (const auto& entry : std::filesystem::directory_iterator(data_))
            if (entry.path().filename() != "backend") std::filesystem::remove_all(entry);
    }
    void kill() {
        game_->kill();
        game_.reset();
    }
    void attempt(const std::string& command) {
        while (closeAdvertInTheWay(game_->ask(command))) {}
    }
    void keep(const std::string& name) { kept_["$" + name] = plain(answer_.at("value")); }
    std::string withKeptAnswers(std::string words) const {
        for (const auto& [name, answer] : kept_)
            for (size_t at = 0; (at = words.find(name, at)) != words.npos; at += answer.size())
                words.replace(at, name.size(), answer);
        return words;
    }
    void through(const std::string& rest) {
        std::istringstream words(rest);
        std::string aim;
        int limit_s = 0;
        words >> aim >> limit_s;
        const std::vector<std::string> buttons{std::istream_iterator<std::string>(words), {}};
        for (int second = 0; second < limit_s; ++second) {
            if (game_->ask("wait " + aim + " 1").at("ok")) return;
            for (const std::string& button : buttons) closeAdvertInTheWay(game_->ask("tap " + button));
        }
        throw std::runtime_error(aim + " did not come");
    }
    /// As any player does, whatever he was about to do.
    bool closeAdvertInTheWay(const Json& answer) {
        const std::string problem = answer.value("problem", "");
        if (problem.find("covered by") == problem.npos) return false;
        if (game_->ask("tap spot/close").at("ok")) return true;
        if (problem.find("house", problem.find("covered by")) == problem.npos) return false;
        game_->ask("key Escape");
        return game_->ask("advance 0.1").at("ok");
    }
    void expect(char sign, const std::string& wanted) {
        if (const auto problem = judge(answer_, sign, wanted); !problem.empty()) throw std::runtime_error(problem);
    }

    std::string program_;
    std::filesystem::path data_;
    std::unique_ptr<Game> game_;
    Json answer_;
    std::map<std::string, std::string> kept_;
    bool judged_ = true;
};
}   // namespace

int main(int, char** words) {
    const std::string program = words[1], file = words[2];
    const auto data = std::filesystem::temp_directory_path() / ("quarrix-flow-" + std::to_string(getpid()));
    std::filesystem::create_directory(data);
    std::ifstream lines(file);
    std::string line, before;
    int number = 0, result = 0;
    {
        Flow flow(program, data);
        try {
            if (!lines) throw std::runtime_error("there is no such file");
            while (++number, std::getline(lines, line)) {
                flow.line(line);
                if (!line.empty()) before = line;
            }
            flow.finish();
        } catch (const std::exception& problem) {
            std::cout << file << ":" << number << ": " << line << "\n  after \"" << before << "\": " << problem.what()
                      << "\n";
            result = 1;
            try {
                std::cout << "On the screen:\n" << flow.screen();
            } catch (const std::exception&) {
                std::cout << "The game is gone.\n";
            }
        }
    }
    std::filesystem::remove_all(data);
    return result;
}
