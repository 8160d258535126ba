/*
 * Starts the game with pipes at its standard input and output and talks to it in turns: one
 * command line out, one JSON line back. Closing the command pipe is what tells the game to end,
 * and the destructor then waits for it.
 */
#include "tests/flows/GameProcess.hpp"

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <sstream>
#include <stdexcept>
#include <vector>

GameProcess::GameProcess(const std::string& program, const std::string& data, const std::string& options) {
    std::vector<std::string> words{program, "--control", "-", "--data", data};
    std::istringstream more(options);
    bool window = false, live = false;
    // "window" and "live" are not passed on; they only hold back --headless and --step.
    for (std::string word; more >> word;)
        if (word == "window") window = true;
        else if (word == "live") live = true;
        else words.push_back(word);
    if (!window) words.push_back("--headless");
    if (!live) words.push_back("--step");
    std::vector<char*> arguments;
    // These pointers lead into words, which must not grow from here on.
    for (auto& word : words) arguments.push_back(word.data());
    arguments.push_back(nullptr);

    int in[2], out[2];
    // Without O_CLOEXEC the child would inherit the writing end of its own input and never see it
    // close. The copies made by dup2 stay open.
    if (pipe2(in, O_CLOEXEC) || pipe2(out, O_CLOEXEC)) throw std::runtime_error("no pipe to the game");
    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    posix_spawn_file_actions_adddup2(&files, in[0], 0);
    posix_spawn_file_actions_adddup2(&files, out[1], 1);
    const int failed = posix_spawn(&process_, program.c_str(), &files, nullptr, arguments.data(), environ);
    posix_spawn_file_actions_destroy(&files);
    close(in[0]);
    // While this end stayed open here, a dead game would never show as EOF in ask().
    close(out[1]);
    if (failed) throw std::runtime_error("the game " + program + " does not start");
    commands_ = fdopen(in[1], "w");
    answers_ = fdopen(out[0], "r");
}

GameProcess::~GameProcess() {
    fclose(commands_);   // the game ends with its commands
    fclose(answers_);
    waitpid(process_, nullptr, 0);
}

// Only sends the signal; the destructor collects the process.
void GameProcess::kill() { ::kill(process_, SIGKILL); }

Json GameProcess::ask(const std::string& command) {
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
