/// Writes all records into the shipped folder and, with --server, into the backend: `publish [--server] [--data DIR] [WRITER]`.
/// Running games take a record whose version has been raised at their next start.
#include <cstdio>
#include <cstring>

#include "backend/FirebaseManagement.hpp"
#include "community/leaderboards/ClassClassico.hpp"
#include "community/leaderboards/ClassLigaKlasemen.hpp"
#include "core/GlobalClass.hpp"
#include "engine/device/folders.hpp"
#include "tools/authoring/publish/BundleGeneratorManager_Script.hpp"

int main(int count, char** words) {
    bool server = false;
    std::string writer;
    for (int i = 1; i < count; ++i) {
        if (!std::strcmp(words[i], "--server")) server = true;
        else if (!std::strcmp(words[i], "--data") && i + 1 < count) {
            if (const auto problem = Folders::data(words[++i]); !problem.empty()) return std::puts(problem.c_str()), 1;
        } else writer = words[i];
    }
    Clock::followSystem();
    backend.tools(true);
    world.create("Store").add<GlobalClass>();
    world.create("Client").add<FirebaseManagement>();
    Object& object = world.create("Tool");
    object.setActive(false);
    auto& tool = object.add<BundleGeneratorManager_Script>();
    tool.isEnableUpdateToServer = server;
    tool.assets = Folders::assets();
    tool.shipped = Folders::shipped();
    object.setActive(true);

    const int faults = faultsLogged();
    while (!tool.done && faultsLogged() == faults) world.frame();
    if (tool.done && !writer.empty()) tool.Save(writer);
    backend.close();
    return tool.done ? 0 : 1;
}
