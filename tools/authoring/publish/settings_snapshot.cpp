#include "backend/client/FirebaseManagement.hpp"
#include "core/GlobalClass.hpp"
#include "tools/authoring/publish/BundleGeneratorManager_Script.hpp"
#include "tools/authoring/settings_file.hpp"

/// Copies the settings that the backend holds now. A read that fails or finds none leaves an earlier file alone.
Routine BundleGeneratorManager_Script::GenerateCache_Settingan() {
    logLine("InitFirebaseSetting ", GlobalClass::APP_ID);
    auto& client = *FirebaseManagement::instance;
    client.mDatabaseRefSetting = Path(client.TABLE_SOCCER_SETTING, GlobalClass::APP_ID);
    const auto settings = co_await backend.read(*client.mDatabaseRefSetting);
    if (const auto lines = SettingsLines(*settings); !lines.empty()) SimpanKeFile(lines, "settingan");
    done = true;
}
