#include "community/profiles/ProfileManager_Script.hpp"

#include "app/AppManager_Script.hpp"
#include "backend/StorageManager_Script.hpp"
#include "core/GlobalClass.hpp"

std::optional<std::string> ProfileManager_Script::GetUseAvatarName() const { return GlobalClass::instance->getData("USE_AVT_NM"); }
int ProfileManager_Script::GetUseAvatar() const { return GlobalClass::instance->getDataInt("USE_AVT", 0); }
int ProfileManager_Script::GetInfoButtonProfileShowDone() const { return GlobalClass::instance->getDataInt("TBL_BTNPROFILE", 0); }
int ProfileManager_Script::GetInfoUploadPictureDone() const { return GlobalClass::instance->getDataInt("TBL_PICDONE", 0); }

static auto profileExposed = Exposed<ProfileManager_Script>("ProfileManager_Script")
    .field("popupCustomTheme", &ProfileManager_Script::popupCustomTheme)
    .handler("Show", &ProfileManager_Script::Show)
    .handler("Klik_CustomTheme_Show", &ProfileManager_Script::Klik_CustomTheme_Show);

void ProfileManager_Script::Klik_CustomTheme_Show() {
    if (!popupCustomTheme) popupCustomTheme = find<Object>("theme-picker/window");
    if (popupCustomTheme) popupCustomTheme->setActive(true);
    GlobalClass::instance->setCustomThemeOpenedStatus(1);
    AppManager_Script::instance->Klik_ThemeImage_Open();
}

void ProfileManager_Script::SaveThemeBg(const Bitmap& texture) {
    StorageManager_Script::SaveOwnPicture("theme_bg_custom.png", texture);
}
void ProfileManager_Script::SaveThemeFrame(const Bitmap& texture) {
    StorageManager_Script::SaveOwnPicture("theme_frame_custom.png", texture);
}
void ProfileManager_Script::SaveThemeLogo(const Bitmap& texture) {
    StorageManager_Script::SaveOwnPicture("theme_logo_custom.png", texture);
}
