// Much of the game asks `if (field)` or `if (Manager::instance)` first, so what a scene forgets would be silent.
#include <cxxabi.h>
#include <fnmatch.h>
#include <gtest/gtest.h>

#include "app/AppManager_Script.hpp"
#include "engine/base/files.hpp"
#include "engine/base/texts.hpp"
#include "engine/scene/loader.hpp"
#include "modes/InGameExtended.hpp"
#include "sidegame/LevelController.hpp"
#include "tests/challenges/ChallengeBench.hpp"
#include "tests/wiring/Sources.hpp"

namespace {
/// What the scenes hold between them, read from their files alone: nothing wakes.
struct Scenes {
    // Handlers are kept as "Class.name". All three sets grow with each Read, so one Scenes can
    // hold the findings of many files.
    std::set<std::string> classes, handlersCalled;
    std::set<std::string> unbound;   ///< "Class.field of object"

    // Loads the files together into one sleeping object, notes what they hold, then empties the
    // world for the next call.
    void Read(const std::vector<std::string>& files) {
        Object& asleep = world.create("");
        // Must come before loading, or the components would wake as they arrive.
        asleep.setActive(false);
        for (const std::string& file : files) SceneFile::load(file, asleep);
        for (const auto& component : findAll<Component>(asleep)) Note(*component);
        // The type's own table holds each handler once, so a higher count means that something
        // loaded shares it. This has to be asked before the world is cleared, while the holders
        // still exist.
        for (const ComponentType* type : types::all())
            for (const auto& [name, handler] : type->handlers)
                if (handler.use_count() > 1) handlersCalled.insert(text(type->name, ".", name));   // a button has it
        world.clear();
    }
    void Note(const Component& component) {
        const ComponentType& type = component.type();
        classes.insert(type.name);
        // A bound field counts as forgotten when it is written as null or as an empty list; fields
        // that are not bound may be empty.
        for (const auto& [name, field] : type.fields)
            if (field->isBound && (field->json(component) == "null" || field->json(component) == "[]"))
                unbound.insert(text(type.name, ".", name, " of ", component.object().path()));
    }
};

// Looks at the folder itself, not below it, and gives paths relative to the assets, as the loader
// is handed them elsewhere here. Without a beginning, every XML file counts.
std::vector<std::string> FilesIn(const std::string& folder, std::string_view beginning = {}) {
    std::vector<std::string> files;
    const auto entries = listFolder(ASSETS "/" + folder, {".xml"});
    for (const FolderEntry& entry : entries.value())
        if (!entry.folder && entry.name.starts_with(beginning)) files.push_back(text(folder, "/", entry.name));
    return files;
}

/// With all that it loads while it runs.
std::vector<std::string> FilesOfTheGame() {
    std::vector<std::string> files = {"scenes/start.xml", "scenes/table-soccer.xml", "scenes/workbench/all.xml"};
    // Stadiums are found by the beginning of their names, so a new one is checked without being
    // listed here.
    std::ranges::copy(FilesIn("scenes", "Stadium"), back_inserter(files));
    return files;
}

/// Those that only `--scene` and the tools open.
std::vector<std::string> ScenesOfTheirOwn() {
    std::vector<std::string> files = FilesIn("scenes/legacy");
    for (const char* name : {"clip-actors", "movement-test", "physics-test", "recorder", "template-menus"})
        files.push_back(text("scenes/", name, ".xml"));
    files.push_back("puzzle/catalogue.xml");
    return files;
}

/// Fails for each finding that excused.txt does not name, and for each of its lines of these kinds that names none.
void ExpectOnlyExcused(std::vector<std::string> findings, const std::set<std::string>& kinds) {
    // The words before the first colon are the line's kind. Lines of other kinds are skipped, so
    // each test can use the same file without complaining about the other's excuses.
    for (const std::string& line : splitAt(requireFile(ASSETS "/../tests/wiring/excused.txt"), "\n")) {
        if (!kinds.contains(line.substr(0, line.find(':')))) continue;
        const auto isMeant = [&](const std::string& finding) {
            // The whole line is a pattern, in which `*` and forms such as `@(a|b)` work: "not
            // bound: Door.* of *" would excuse every unbound field of Door.
            return fnmatch(line.c_str(), finding.c_str(), FNM_EXTMATCH) == 0;
        };
        // One line may excuse many findings. They are gone for the lines after it, so a later line
        // that matches only those is itself reported as excused for nothing.
        if (!std::erase_if(findings, isMeant)) findings.push_back("excused for nothing: " + line);
    }
    std::string all;
    for (const std::string& finding : findings) all += text("\n  ", finding);
    if (!all.empty()) ADD_FAILURE() << "Mend these, or give the reason in tests/wiring/excused.txt:" << all;
}

// A handler is reported only if its class stands in a scene, nothing loaded holds it, and no code
// calls a function of that name. The last goes by the bare name, so a call to another class's
// function of the same name is enough.
std::vector<std::string> HandlersOutOfReach(const Scenes& scenes, const Sources& sources) {
    std::vector<std::string> handlers;
    for (const ComponentType* type : types::all())
        for (const auto& [name, handler] : type->handlers)
            if (const auto both = text(type->name, ".", name);
                scenes.classes.contains(type->name) && !scenes.handlersCalled.contains(both) &&
                !sources.called.contains(name))
                handlers.push_back(both);
    return handlers;
}

// Filled by the hook below during play; as a set it names a type once, however often it is asked
// for.
std::set<std::string> missed;
void NoteMissed(const std::type_info& type) {
    char* name = abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr);
    missed.insert(text("asked for in vain: ", name));
    // The demangled name is allocated with malloc and belongs to the caller, so it is freed once
    // its text is in the set.
    free(name);
}

// The runs between the steps matter: LevelController::instance is only found once its object has
// been active, which opening the side game must bring about first.
void PlayTableSoccer(ChallengeBench& bench) {
    AppManager_Script::instance->_Click_Challenge2DKick();
    bench.Run(3);
    LevelController::instance->Klik_WizardStart_Play();
    bench.Run(20);
    AppManager_Script::instance->_Click_Challenge2D_Back();
    bench.Run(2);
}

void PlayAMatch(ChallengeBench& bench) {
    bench.wayIn->PlayAnother();
    bench.KickOff();
    bench.user->setEnabled(true);
    // Jumps over most of both halves: a run of 30, the clock to 44, another run of 30, the clock
    // to 89, and then on to the end. This way play passes through the end of each half without
    // lasting a whole match.
    for (const int minute : {44, 89}) {
        bench.Run(30);
        bench.SetClock(minute);
    }
    check(bench.RunUntil([&] { return bench.IsOver(); }, 400), "the match did not end");
}
}   // namespace

TEST(Wiring, EveryFieldIsBoundAndEveryManagerStandsInAScene) {
    Options options;
    options.headless = true;
    const Program program(options);
    world.clear();
    Scenes scenes;
    scenes.Read(FilesOfTheGame());
    // Copied before the other scenes are read, since their classes go into the same set.
    const auto classesOfTheGame = scenes.classes;
    // Read one at a time, so that scenes that do not belong together never share a world.
    for (const std::string& file : ScenesOfTheirOwn()) scenes.Read({file});
    const Sources sources(ASSETS "/..");

    // Has to follow the reading above, which is what produces the reports.
    std::vector<std::string> findings = SceneFile::reports();   // among them buttons whose handler does not exist
    for (const std::string& field : scenes.unbound) findings.push_back("not bound: " + field);
    for (const std::string& field : sources.referencesNeverSet) findings.push_back("never set: " + field);
    for (const std::string& handler : HandlersOutOfReach(scenes, sources))
        findings.push_back("never called: " + handler);
    for (const auto& [name, file] : sources.singletons) {
        // A manager from legacy/ may stand in any scene. Any other must be in one that the game
        // itself loads, or be put on an object by code.
        const auto& classes = file.starts_with("legacy/") ? scenes.classes : classesOfTheGame;
        if (!classes.contains(name) && !sources.added.contains(name)) findings.push_back("in no scene: " + name);
    }
    ExpectOnlyExcused(findings, {"not bound", "never set", "never called", "in no scene"});
}

// Standing in a scene is not enough: an instance is only found once its object has been active.
TEST(Wiring, EveryManagerIsAwakeWhenItIsAskedFor) {
    // Set before the bench is made, so that what is asked for during its start counts too.
    types::onAbsent = NoteMissed;
    ChallengeBench bench;
    PlayTableSoccer(bench);
    bench.Open("volley");
    bench.Start(0);
    // An outcome of 0 fails the test, but play goes on, so the managers asked for later are still
    // noted.
    EXPECT_NE(bench.AwaitOutcome(), 0);
    bench.Tap("challenge-play/exit");
    bench.Run(1);
    bench.challenge().Klik_Challenge_Exit_Confirm_Yes();
    bench.Run(3);
    PlayAMatch(bench);
    // Taken off while the bench still stands, so that nothing asked for during its teardown is
    // noted.
    types::onAbsent = nullptr;
    ExpectOnlyExcused({missed.begin(), missed.end()}, {"asked for in vain"});
}
