/// Makes all sounds of the game: `soundgen ASSETS SHIPPED [NAME...]`. Names choose some of them, whatever has changed.
#include <algorithm>
#include <fstream>
#include <iostream>
#include <map>
#include <set>

#include "engine/base/files.hpp"
#include "engine/base/log.hpp"
#include "engine/base/spelling.hpp"
#include "tools/soundgen/recipe.hpp"
#include "tools/soundgen/sounds.hpp"

namespace fs = std::filesystem;
using namespace soundgen;

namespace {
using Sums = std::map<std::string, std::string>;   // by file: of what it was made

// As text, because it is stored in the sums file and compared with what is read from there.
std::string sumOf(std::string_view recipe) { return text(fingerprint(recipe)); }

// Without the file the map stays empty, so every sound counts as changed. Words are split at
// blanks, so file names must not contain one.
Sums readSums(const fs::path& file) {
    Sums sums;
    std::ifstream in(file);
    for (std::string name, sum; in >> name >> sum;) sums[name] = sum;
    return sums;
}
void writeSums(const fs::path& file, const Sums& sums) {
    std::ofstream out(file);
    for (const auto& [name, sum] : sums) out << name << ' ' << sum << '\n';
}

void run(const fs::path& assets, const fs::path& shipped, const std::set<std::string>& chosen) {
    const auto sounds = allSounds(assets);
    const auto nameOf = [](const Sound& sound) { return fs::path(sound.file).stem().string(); };
    // Before any work, so that a misspelt name costs nothing.
    for (const auto& name : chosen) check(std::ranges::count(sounds, name, nameOf) > 0, "there is no sound ", name);
    const std::string program = sumOf(requireFile("/proc/self/exe"));   // another program makes other sounds
    const fs::path sumsFile = shipped.parent_path() / "sounds.sums";
    const Sums before = readSums(sumsFile);
    Sums now;
    std::vector<const Sound*> changed;
    for (const Sound& sound : sounds) {
        // Every sound gets its new sum here, even one that is not made in this run.
        const std::string& sum = now[sound.file] = sumOf(program + sound.source);
        const auto old = before.find(sound.file);
        // An equal sum is not enough: a shipped file that was deleted is made again.
        const bool same = old != before.end() && old->second == sum && fs::exists(shipped / sound.file);
        if (chosen.empty() ? !same : chosen.contains(nameOf(sound))) changed.push_back(&sound);
    }
    // The jobs share only what they read, and each writes a file of its own.
    const std::string problems = onAllProcessors(changed.size(), [&](size_t i) {
        try {
            writeSound(changed[i]->make(), changed[i]->mono, shipped / changed[i]->file);
        } catch (const std::exception& problem) {
            fail(changed[i]->file, ": ", problem.what());
        }
    });
    // Stops before the sums are written, so the next run tries again.
    check(problems.empty(), problems);
    // Here `now` also has new sums of changed sounds that were not chosen. Writing them would make
    // those pass for up to date.
    if (!chosen.empty()) return;
    for (const auto& [name, sum] : before)
        if (!now.contains(name)) fs::remove(shipped / name);   // no longer asked for
    writeSums(sumsFile, now);
}
}   // namespace

// Returns 2 for a wrong call and 1 when the work failed.
int main(int count, char** arguments) try {
    if (count < 3) return std::cerr << "soundgen ASSETS SHIPPED [NAME...]\n", 2;
    run(arguments[1], arguments[2], {arguments + 3, arguments + count});
    return 0;
} catch (const std::exception& problem) {
    std::cerr << "soundgen: " << problem.what() << '\n';
    return 1;
}
