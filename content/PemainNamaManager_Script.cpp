#include "content/PemainNamaManager_Script.hpp"

#include "backend/StorageManager_Script.hpp"

static auto namesExposed = Exposed<PemainNamaManager_Script>("PemainNamaManager_Script")
    .handler("Klik_OpenHome", &PemainNamaManager_Script::Klik_OpenHome);

void PemainNamaManager_Script::SaveLogoTim(const Bitmap& texture) {
    const std::string name = StorageManager_Script::LocalName(selectedLogo);
    check(!name.empty(), "no team is selected");
    StorageManager_Script::SaveOwnPicture(name, texture);
    StorageManager_Script::SaveOwnPicture("thumb50_" + name, texture);
}
