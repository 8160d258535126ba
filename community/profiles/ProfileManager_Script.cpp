#include "community/profiles/ProfileManager_Script.hpp"

#include "backend/StorageManager_Script.hpp"
#include "core/GlobalClass.hpp"

std::optional<std::string> ProfileManager_Script::GetUseAvatarName() const {
    return GlobalClass::instance->getData("USE_AVT_NM");
}
int ProfileManager_Script::GetInfoUploadPictureDone() const {
    return GlobalClass::instance->getDataInt("TBL_PICDONE", 0);
}

static auto profileExposed = Exposed<ProfileManager_Script>("ProfileManager_Script");

void ProfileManager_Script::SaveThemeBg(const Bitmap& texture) {
    StorageManager_Script::SaveOwnPicture("theme_bg_custom.png", texture);
}
void ProfileManager_Script::SaveThemeFrame(const Bitmap& texture) {
    StorageManager_Script::SaveOwnPicture("theme_frame_custom.png", texture);
}
void ProfileManager_Script::SaveThemeLogo(const Bitmap& texture) {
    StorageManager_Script::SaveOwnPicture("theme_logo_custom.png", texture);
}
