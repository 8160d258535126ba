/*
 * Builds the list of sounds to generate without rendering them: an entry holds its file name, the
 * text it is made from and a closure that yields the finished Stage when called. Effects come from
 * a text file, scores from a folder, and anthems and chants from the file names in the table of
 * the teams. The closures keep copies or shared pointers of what they need, so they outlive the
 * functions that made them. A separate helper spreads numbered jobs over threads and returns their
 * errors as text.
 */
#include "tools/soundgen/sounds.hpp"

#include <algorithm>
#include <atomic>
#include <memory>
#include <mutex>
#include <set>
#include <sstream>
#include <thread>

#include "engine/base/files.hpp"
#include "engine/base/log.hpp"
#include "tools/soundgen/recipe.hpp"
#include "tools/soundgen/score.hpp"
#include "tools/soundgen/tunes.hpp"

namespace fs = std::filesystem;

namespace soundgen {

/// What the table says in that column, each value once.
static std::set<std::string> column(const fs::path& table, const std::string& name) {
    std::istringstream lines(requireFile(table));
    std::string line, cell;
    std::getline(lines, line);
    std::istringstream names(line);
    // Counts the columns before the wanted one: with the header "name, intro, yel", yel gives 2,
    // and three reads in a row then end on its cell.
    int place = 0;
    while (std::getline(names, cell, '\t') && cell != name) ++place;
    check(cell == name, table.string(), " has no column ", name);
    std::set<std::string> values;
    while (std::getline(lines, line)) {
        std::istringstream cells(line);
        for (int i = 0; i <= place; ++i) std::getline(cells, cell, '\t');
        // A dash marks a row without a file; the set drops repeats and sorts the rest.
        if (cell != "-") values.insert(cell);
    }
    return values;
}

/// "audio_intro/intro_bali.mp3" lies flat among the shipped files.
static std::string flat(std::string path) {
    std::ranges::replace(path, '/', '_');
    return path;
}

// The first take keeps the plain name and later ones get a number, as in hit.ogg and hit~2.ogg.
// The closure copies the recipe, because the loop variable is gone by the time it runs.
static void addEffects(std::vector<Sound>& all, const fs::path& file) {
    for (const Recipe& recipe : readRecipes(requireFile(file), file))
        for (int take = 1; take <= recipe.takes; ++take)
            all.push_back({.file = recipe.name + (take > 1 ? text("~", take) : "") + ".ogg",
                           .source = recipe.text,
                           .make = [recipe, take] { return recipe.make(take); },
                           .lufs = recipe.lufs,
                           .meaning = recipe.meaning,
                           .mono = recipe.mono,
                           .loop = recipe.loop});
}

static void addScores(std::vector<Sound>& all, const fs::path& folder) {
    for (const auto& entry : fs::directory_iterator(folder)) {
        const std::string text = requireFile(entry.path());
        // The score is read now and played later. Copies of the closure share this one Score.
        const auto score = std::make_shared<Score>(readScore(text, entry.path()));
        const auto make = [score] {
            Stage sound = score->play();
            // A loop is neither cut nor faded, since either would be heard wherever it starts
            // again.
            if (!score->loop) sound.cut(), sound.fade(0.05);
            level(sound, -16, Loudness::Whole, false);
            return sound;
        };
        all.push_back({.file = entry.path().stem().string() + ".ogg",
                       .source = text,
                       .make = make,
                       .loop = score->loop,
                       .kind = "score"});
    }
}

static void addTeams(std::vector<Sound>& all, const fs::path& assets) {
    // Some teams are cheered with what others call their anthem.
    std::set<std::string> anthems = column(assets / "content/teams.tsv", "intro"),
                          chants = {"audioYelDefault.ogg", "audioChants.ogg"};
    // The folder decides, not the column: a yel under audio_intro/ becomes an anthem. As both are
    // sets, a file named in both columns is still made once.
    for (const auto& file : column(assets / "content/teams.tsv", "yel"))
        (file.starts_with("audio_intro/") ? anthems : chants).insert(file);
    anthems.insert("audioIntroDefault.ogg");

    const fs::path stylesFile = assets / "sound/styles.txt";
    // An anthem points at its style inside this vector. The closure below holds the shared pointer
    // just to keep that style alive until play() runs.
    const auto styles = std::make_shared<std::vector<Style>>(readStyles(requireFile(stylesFile), stylesFile));
    // Composing happens here and not in the closure, because a melody has to be compared with
    // those accepted before it.
    for (const Anthem& anthem : composeAnthems({anthems.begin(), anthems.end()}, *styles))
        all.push_back({.file = flat(anthem.file),
                       .source = text(anthem.seed, anthem.style->text),
                       .make = [anthem, styles] { return anthem.play(); },
                       .kind = "anthem"});
    for (const Chant& chant : composeChants({chants.begin(), chants.end()}))
        all.push_back({.file = flat(chant.file),
                       .source = text(chant.seed),
                       .make = [chant] { return chant.play(); },
                       .kind = "chant"});
}

std::vector<Sound> allSounds(const fs::path& assets) {
    std::vector<Sound> all;
    addEffects(all, assets / "sound/effects.txt");
    addScores(all, assets / "sound/scores");
    addTeams(all, assets);
    return all;
}

std::string onAllProcessors(size_t count, const std::function<void(size_t)>& work) {
    std::atomic<size_t> next = 0;
    std::mutex lock;
    std::string problems;
    const auto worker = [&] {
        // The shared counter hands an index to one thread alone, and a quick thread simply takes
        // more of them. The try stands inside the loop, so a failed job does not end the others.
        for (size_t i; (i = next++) < count;) try {
                work(i);
            } catch (const std::exception& problem) {
                const std::lock_guard hold(lock);
                problems += text(problem.what(), '\n');
            }
    };
    std::vector<std::jthread> workers;
    // The library may report 0 processors when it cannot tell; one thread then does the work.
    for (unsigned i = std::max(1u, std::thread::hardware_concurrency()); i > 0; --i) workers.emplace_back(worker);
    // Destroying a jthread waits for it to end. This has to come before problems is read, as the
    // threads still write to it.
    workers.clear();
    return problems;
}

}   // namespace soundgen
