// play_flow GAME FILE plays one flow. Flow.hpp tells how they are written.
#include <fstream>
#include <iostream>

#include "tests/flows/Flow.hpp"

// Returns 1 at the first failure, with the line, the one before it and the screen; a missing file
// is reported the same way.
int main(int, char** words) {
    const std::string file = words[2];
    std::ifstream lines(file);
    std::string line, before;
    int number = 0;
    Flow flow(words[1]);
    try {
        if (!lines) throw std::runtime_error("there is no such file");
        // Counted before reading, so the first line is 1 and a failure in finish() shows one past
        // the last.
        while (++number, std::getline(lines, line)) {
            flow.line(line);
            if (!line.empty()) before = line;
        }
        flow.finish();
    } catch (const std::exception& problem) {
        std::cout << file << ":" << number << ": " << line << "\n  after \"" << before << "\": " << problem.what()
                  << "\n"
                  << flow.screen();
        return 1;
    }
}
