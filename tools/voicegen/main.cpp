/// Speaks the commentator's lines: `voicegen ASSETS SHIPPED`. Fails when one is too short or too long for a line, not
/// as loud as it should be, or would be cut off by a loudspeaker.
#include <iostream>
#include <ranges>

#include "engine/base/log.hpp"
#include "tools/made.hpp"
#include "tools/soundgen/sounds.hpp"
#include "tools/voicegen/broadcast.hpp"
#include "tools/voicegen/speech.hpp"

using namespace soundgen;
using namespace voicegen;

static void checkTake(const Line& line, const Stage& take) {
    const double seconds = double(take.size()) / kRate;
    const float lufs = loudness(take.left, take.left, true, Loudness::Loudest), peak = truePeak(take.left, take.left);
    check(seconds > 0.4 && seconds < 8, line.file, " lasts ", seconds, " s");
    check(std::abs(lufs - line.lufs()) < 0.6f, line.file, " has ", lufs, " LUFS in place of ", line.lufs());
    check(peak <= -1.5f, line.file, " reaches ", peak, " dB");
}

static void run(const std::string& folder, const std::filesystem::path& shipped) {
    const std::vector<Line> lines = readScript(folder + "/lines.txt");
    Speaker speaker(folder);
    std::vector<Wave> spoken;
    for (const Line& line : lines) spoken.push_back(speaker.say(line));
    const std::string problems = onAllProcessors(lines.size(), [&](size_t i) {
        const Stage take = broadcast(spoken[i], speaker.rate(), lines[i].lufs());
        checkTake(lines[i], take);
        writeSound(take, true, shipped / lines[i].file);
    });
    check(problems.empty(), problems);
    RemoveOutdated(shipped, "voices", lines | std::views::transform(&Line::file));
}

int main(int count, char** arguments) try {
    if (count != 3) return std::cerr << "voicegen ASSETS SHIPPED\n", 2;
    run(text(arguments[1], "/sound/commentator"), arguments[2]);
    return 0;
} catch (const std::exception& problem) {
    std::cerr << "voicegen: " << problem.what() << '\n';
    return 1;
}
