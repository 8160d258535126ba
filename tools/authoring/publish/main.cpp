/// Writes all records into the shipped folder and, with --server, into the backend: `publish [--server] [--data DIR]
/// [WRITER]`. Running games take a record whose version has been raised at their next start. `publish --defaults` puts
/// the default settings, promotions, boards and quotes into the backend instead, and `publish --settings` copies the
/// backend's settings into the shipped folder. `publish --set NAME=VALUE` changes one setting of the backend.
/// `publish --boards` copies this year's boards into the shipped folder, for the competitions that this game offers.
/// `publish --moderator INSTALL` lets that player look after the chat, and --no-moderator ends it. `publish --chat`
/// lists what players have written; --approve and --delete take a message's key or a player's install id. `publish
/// --results` lists what a player has sent for the boards, and --delete-results takes that away; --delete-pictures does
/// so with his photo. With `--backend ADDRESS` all this is done at a backend that players share, if its operator's
/// secret lies in the data folder (./host puts it there).
#include <cstdio>
#include <functional>
#include <map>

#include "app/AppManager_Script.hpp"
#include "backend/client/FirebaseManagement.hpp"
#include "backend/files/StorageManager_Script.hpp"
#include "backend/server/ServerDefaults.hpp"
#include "config/Settingan.hpp"
#include "content/BundleManager_Script.hpp"
#include "content/ClassTeam.hpp"
#include "core/GlobalClass.hpp"
#include "engine/base/texts.hpp"
#include "engine/device/folders.hpp"
#include "engine/scene/loader.hpp"
#include "tools/authoring/publish/AdminDataManager_Script.hpp"
#include "tools/authoring/publish/BundleGeneratorManager_Script.hpp"
#include "tools/authoring/publish/messages.hpp"
#include "tools/authoring/publish/results.hpp"
#include "tools/authoring/publish/run.hpp"

static bool writeDefaults() {
    ClassTeam::isInitTimDone = true;   // the tool waits for the teams, yet writes none
    const auto& tool = world.create("Tool").add<AdminDataManager_Script>();
    return runUntil([&] { return tool.done; });
}

/// Those that the game reads, and what else the backend has.
static bool isSetting(const std::string& name) {
    for (const std::string& line : splitAt(Settingan::Describe(), "\n")) {
        const std::string key = line.substr(0, line.find(" = "));
        if (key == name || (key.ends_with('*') && name.starts_with(key.substr(0, key.size() - 1)))) return true;
    }
    const Path stored(FirebaseManagement::instance->TABLE_SOCCER_SETTING, ServerDefaults::kQuarrixAndroid);
    return Path::isName(name) && AnswerTo(backend.read(stored / name))->exists();
}

/// For every package of the game.
static bool writeSetting(const std::string& assignment) {
    const size_t sign = assignment.find('=');
    if (sign == 0 || sign == assignment.npos) return std::puts("--set needs NAME=VALUE"), false;
    const auto& client = *FirebaseManagement::instance;
    if (!runUntil([&] { return client.firebaseReady; })) return false;
    if (!isSetting(assignment.substr(0, sign)))
        return std::printf("There is no setting %s.\n", assignment.substr(0, sign).c_str()), false;
    std::map<Path, Value> changes;
    for (const int app : {ServerDefaults::kQuarrixAndroid, ServerDefaults::kQuarrixIOS, ServerDefaults::kIndonesia})
        changes[Path(client.TABLE_SOCCER_SETTING, app, assignment.substr(0, sign))] = assignment.substr(sign + 1);
    const auto written = backend.update(std::move(changes));
    if (!runUntil([&] { return written.over(); }) || !written.result().ok()) return false;
    std::printf("%s holds from the game's next start on.\n", assignment.c_str());
    return true;
}

static bool deletePictures(const std::string& install) {
    if (!Path::isName(install)) return std::puts("This is no ID of a player."), false;
    if (!runUntil([] { return FirebaseManagement::instance->firebaseReady; })) return false;
    const auto removed = AnswerTo(backend.removeFile(GlobalClass::FOLDER_PROFILE + install));
    std::puts(removed.ok() ? "deleted" : "There are no pictures of that player.");
    return removed.ok();
}

static BundleGeneratorManager_Script& makeTool(bool server) {
    Object& object = world.create("Tool");
    object.setActive(false);
    auto& tool = object.add<BundleGeneratorManager_Script>();
    tool.isEnableUpdateToServer = server;
    tool.assets = Folders::assets();
    tool.shipped = Folders::shipped();
    object.setActive(true);
    return tool;
}

static bool copySettings() {
    auto& tool = makeTool(false);
    tool.endRoutines();   // no records this time
    if (!runUntil([] { return FirebaseManagement::instance->firebaseReady; })) return false;
    tool.isGenerateCache_Settingan = true;
    return runUntil([&] { return tool.done; });
}

static bool loadContent() {
    constexpr double kPatience_s = 120;
    world.create("Files").add<StorageManager_Script>();
    SceneFile::assetsFolder(Folders::assets());
    SceneFile::load("scenes/content.xml", world.root());
    AppManager_Script::isIpAddressExist = true;   // the country is the one that the game has stored
    const auto loaded = [] { return BundleManager_Script::instance->isLoadedCompletely; };
    runUntil([&] { return loaded() || Clock::real > kPatience_s; });
    if (!loaded()) std::puts("the competitions could not be loaded");
    return loaded();
}

static bool copyBoards() {
    if (!loadContent()) return false;
    auto& tool = makeTool(false);
    tool.endRoutines();   // no records this time
    tool.isGenerateCache_Klasemen = tool.isGenerateCache_KontribusiTerbaik = tool.isGenerateCache_Top = true;
    return runUntil([&] { return !tool.IsMakingSnapshots(); }) && tool.snapshotsFailed == 0;
}

static bool writeContent(bool server, const std::string& writer) {
    auto& tool = makeTool(server);
    if (!runUntil([&] { return tool.done; })) return false;
    if (!writer.empty()) tool.Save(writer);
    return true;
}

constexpr const char* kPublishUsage =
    "publish [--data FOLDER] [--backend ADDRESS] [--set NAME=VALUE | --defaults | --settings | --boards | --server |\n"
    "        --moderator INSTALL | --no-moderator INSTALL | --chat | --approve WHICH | --delete WHICH |\n"
    "        --results WHO | --delete-results WHICH | --delete-pictures INSTALL] [WRITER]";

/// What it does in place of writing the content, by its option; the second ones take a word.
static const std::map<std::string, bool (*)()> kDeeds{
    {"--defaults", writeDefaults}, {"--settings", copySettings}, {"--boards", copyBoards}, {"--chat", Messages::List}};
static const std::map<std::string, bool (*)(const std::string&)> kDeedsWith{
    {"--set", writeSetting},
    {"--moderator", Messages::Appoint},
    {"--no-moderator", Messages::Dismiss},
    {"--approve", Messages::Approve},
    {"--delete", Messages::Delete},
    {"--results", Results::List},
    {"--delete-results", Results::Delete},
    {"--delete-pictures", deletePictures}};

int main(int count, char** words) {
    bool server = false;
    std::string writer, address;
    std::function<bool()> carryOut = [&] { return writeContent(server, writer); };
    for (int i = 1; i < count; ++i) {
        const std::string word = words[i];
        const char* next = i + 1 < count && *words[i + 1] ? words[i + 1] : nullptr;   // "" is a slip, too
        if (word == "--server") server = true;
        else if (const auto deed = kDeeds.find(word); deed != kDeeds.end()) carryOut = deed->second;
        else if (const auto deed = kDeedsWith.find(word); deed != kDeedsWith.end() && next)
            carryOut = std::bind_front(deed->second, std::string(words[++i]));
        else if (word == "--backend" && next) address = words[++i];
        else if (word == "--data" && next) {
            if (const auto problem = Folders::data(words[++i]); !problem.empty()) return std::puts(problem.c_str()), 1;
        } else if (word.starts_with('-')) return std::puts(kPublishUsage), 1;   // a slip must not write anything
        else writer = word;
    }
    // For this time only: which one the game itself uses stays as it is.
    if (const auto problem = address.empty() ? "" : Backend::choose(address); !problem.empty())
        return std::puts(problem.c_str()), 1;
    Clock::followSystem();
    backend.tools(true);
    world.create("Store").add<GlobalClass>();
    world.create("Client").add<FirebaseManagement>();
    const bool done = carryOut();
    backend.close();
    return done ? 0 : 1;
}
