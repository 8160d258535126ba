#include "app/AppManager_Script.hpp"

#include "config/BahasaManager_Script.hpp"
#include "core/GlobalClass.hpp"

static auto shellExposed = Exposed<AppManager_Script>("AppManager_Script")
    .field("openingStep", &AppManager_Script::openingStep);

void AppManager_Script::onStart() { start(StartAsync()); }

Routine AppManager_Script::StartAsync() {
    co_await Until([] { return GlobalClass::ready; });
    isIpAddressExist = true;
    co_await NextFrame();   // the chooser makes its buttons
    openingStep = 0;
    openingStepBahasa = true;
}

void AppManager_Script::onUpdate() {
    if (openingStep != 0 || !openingStepBahasa) return;
    openingStepBahasa = false;
    if (auto* chooser = BahasaManager_Script::instance.get()) chooser->Open();
}
