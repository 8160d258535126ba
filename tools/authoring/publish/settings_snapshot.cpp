#include "backend/client/FirebaseManagement.hpp"
#include "core/GlobalClass.hpp"
#include "tools/authoring/publish/BundleGeneratorManager_Script.hpp"
#include "tools/authoring/settings_file.hpp"

/// Copies the settings that the backend holds now. A read that fails or finds none leaves an earlier file alone.
static Routine CopySettings(BundleGeneratorManager_Script& tool) {
    auto& client = *FirebaseManagement::instance;
    client.mDatabaseRefSetting = Path(client.TABLE_SOCCER_SETTING, GlobalClass::APP_ID);
    const auto settings = co_await backend.read(*client.mDatabaseRefSetting);
    if (const auto lines = SettingsLines(*settings); !lines.empty()) tool.SimpanKeFile(lines, "settingan");
    tool.done = true;
}

static const bool offered = [] {
    BundleGeneratorManager_Script::GenerateCache_Settingan = [](BundleGeneratorManager_Script& tool) {
        logLine("InitFirebaseSetting ", GlobalClass::APP_ID);
        tool.start(CopySettings(tool));
    };
    return true;
}();
