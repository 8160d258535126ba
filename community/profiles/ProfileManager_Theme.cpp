// The player's own pictures for the home screen.
#include <filesystem>

#include "app/AppManager_Script.hpp"
#include "app/AudioManager_Script.hpp"
#include "backend/files/StorageManager_Script.hpp"
#include "backend/picker/ImagePickerManager_Script.hpp"
#include "community/profiles/ProfileManager_Script.hpp"
#include "content/BundleManager_Script.hpp"
#include "content/BundleTeam.hpp"
#include "content/ClassTeam.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"
#include "engine/base/files.hpp"
#include "engine/device/folders.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"

// clang-format off
static auto themeExposed = Exposed<ProfileManager_Script>("ProfileManager_Script")
    .FIELD(popupCustomTheme).FIELD(stadiumThemeBg).FIELD(themeOffer).FIELD(themeEditor)
    .FIELD(themeBgOnMenu).FIELD(btnCustomBgAktif).FIELD(btnCustomBgInAktif)
    .FIELD(themeFrameOnMenu).optional().FIELD(btnCustomFrameAktif).optional().FIELD(btnCustomFrameInAktif).optional()
    .FIELD(themeLogoOnMenu).FIELD(btnCustomLogoAktif).FIELD(btnCustomLogoInAktif)
    .HANDLER(Klik_CustomTheme_Show).HANDLER(Klik_CustomTheme_Hide).HANDLER(Klik_CustomTheme_Apply)
    .HANDLER(Klik_CustomTheme_UploadBackground).HANDLER(Klik_CustomTheme_DeleteThemeBg)
    .HANDLER(Klik_CustomTheme_UploadFrame).HANDLER(Klik_CustomTheme_DeleteThemeFrame)
    .HANDLER(Klik_CustomTheme_UploadLogo).HANDLER(Klik_CustomTheme_DeleteThemeLogo)
    .HANDLER(Klik_Toggle_CustomTheme_Bg).HANDLER(Klik_Toggle_CustomTheme_Frame)
    .HANDLER(Klik_Toggle_CustomTheme_Logo);
// clang-format on

static void ThemeClick() { AudioManager_Script::instance->PlayAudioKlik(); }

// ---- the popup ------------------------------------------------------------------------------------------------------

void ProfileManager_Script::Klik_CustomTheme_Show() {
    // Must come before the test below: it loads the three pictures, and a single one of them is
    // enough to open the editor.
    ApplyCustomTheme_OnPopupMenu();
    ApplyVisibilityButtonEnable();
    // Who has a picture has seen the video before.
    const bool unlocked =
        customThemeActivatedViaRewards || themeBgCustomSprite || themeFrameCustomSprite || themeLogoCustomSprite;
    // Exactly one of the two is visible. With no picture and no video watched the offer shows;
    // with only a saved frame the editor shows.
    themeOffer->show(!unlocked);
    themeEditor->show(unlocked);
    popupCustomTheme->setActive(true);
    store().setCustomThemeOpenedStatus(1);
    AppManager_Script::instance->Klik_ThemeImage_Open();
    AudioManager_Script::instance->PlayAudioOpenPage_Asynced();
    InGameState_Script::FirebaseEventLog("custom_theme_open");
}

// Closes the popup and nothing more. Pictures and switches that were changed meanwhile stay
// stored, but this does not put them on the home screen; Klik_CustomTheme_Apply does.
void ProfileManager_Script::Klik_CustomTheme_Hide() {
    popupCustomTheme->setActive(false);
    ThemeClick();
}

void ProfileManager_Script::Klik_CustomTheme_Success_ViaRewards() {
    // Set first, because Klik_CustomTheme_Show reads it to choose the editor over the offer.
    // Nothing is stored here.
    customThemeActivatedViaRewards = true;
    Klik_CustomTheme_Show();
}

void ProfileManager_Script::ApplyCustomTheme_OnPopupMenu() {
    // Reads the files again on every call, so the previews follow a picture that was just saved or
    // deleted.
    LoadCustomTheme();
    const auto preview = [](const Ref<Widget>& widget, const PicturePtr& picture) {
        // The frame's widget is optional in the scene. A preview without a picture is hidden and
        // keeps its old content unseen.
        if (!widget) return;
        widget->show(picture != nullptr);
        if (picture) widget->picture(picture);
    };
    preview(themeBgOnMenu, themeBgCustomSprite);
    preview(themeFrameOnMenu, themeFrameCustomSprite);
    preview(themeLogoOnMenu, themeLogoCustomSprite);
}

// ---- the three files ------------------------------------------------------------------------------------------------

PicturePtr ProfileManager_Script::ReadParticleTexture(std::string_view file) {
    return StorageManager_Script::instance->GetImageTextureFromLocal(file);
}

void ProfileManager_Script::LoadCustomTheme() {
    // Each field is overwritten even when its file is gone. It then becomes null, and that null is
    // what hides previews and background elsewhere.
    themeBgCustomSprite = ReadParticleTexture(FILE_THEME_BG);
    themeFrameCustomSprite = ReadParticleTexture(FILE_THEME_FRAME);
    themeLogoCustomSprite = ReadParticleTexture(FILE_THEME_LOGO);
}

static void PickThemePicture(TipePickerSource target) {
    // Only opens the picker, with the target saying which of the three pictures is wanted. Storing
    // is left to SaveThemePicture.
    ImagePickerManager_Script::instance->Klik_Show(target);
    ThemeClick();
}
void ProfileManager_Script::Klik_CustomTheme_UploadBackground() { PickThemePicture(THEME_BG); }
void ProfileManager_Script::Klik_CustomTheme_UploadFrame() { PickThemePicture(THEME_FRAME); }
void ProfileManager_Script::Klik_CustomTheme_UploadLogo() { PickThemePicture(THEME_LOGO); }

void ProfileManager_Script::SaveThemePicture(std::string_view file, const Bitmap& texture) {
    // The file has to be written before the refresh, which shows what it reads back from storage
    // and not the bitmap passed in. The home screen is not touched.
    StorageManager_Script::SaveOwnPicture(file, texture);
    ApplyCustomTheme_OnPopupMenu();
}

void ProfileManager_Script::DeleteThemePicture(std::string_view file) {
    std::error_code problem;
    // With an error code the call reports a problem instead of throwing. A file that does not
    // exist is no problem: the code stays clear and the previews are refreshed. After a real
    // failure they are left as they were.
    std::filesystem::remove(pathIn(Folders::files(), file), problem);
    if (problem) logLine(file, " could not be deleted: ", problem.message());
    else ApplyCustomTheme_OnPopupMenu();
    ThemeClick();
}

// ---- their switches -------------------------------------------------------------------------------------------------

void ProfileManager_Script::ApplyVisibilityButtonEnable() {
    // The 1 passed in is the default, so a picture counts as switched on until the player turns it
    // off. Anything but 1 reads as off.
    showHideCustomBg = store().getCustomThemeEnableBg(1) == 1;
    showHideCustomFrame = store().getCustomThemeEnableFrame(1) == 1;
    showHideCustomLogo = store().getCustomThemeEnableLogo(1) == 1;
    const auto showSwitch = [this](bool isOn, const Ref<Widget>& on, const Ref<Widget>& off) {
        // A switch is a pair of buttons, and half a pair is left alone. The frame's two are
        // optional in the scene.
        if (!on || !off) return;
        // Before the theme is activated both buttons are hidden. Afterwards just one shows: with
        // isOn true it is the "on" button.
        on->show(customThemeActivated && isOn);
        off->show(customThemeActivated && !isOn);
    };
    showSwitch(showHideCustomBg, btnCustomBgAktif, btnCustomBgInAktif);
    showSwitch(showHideCustomFrame, btnCustomFrameAktif, btnCustomFrameInAktif);
    showSwitch(showHideCustomLogo, btnCustomLogoAktif, btnCustomLogoInAktif);
}

void ProfileManager_Script::ThemeSwitchFlipped() {
    // The setter has written to the store by now. Reading it back brings the members and the
    // buttons in line with what is stored.
    ApplyVisibilityButtonEnable();
    ThemeClick();
}
void ProfileManager_Script::Klik_Toggle_CustomTheme_Bg() {
    // Negates the member, not the stored value, so the two must agree beforehand. From on, false
    // is stored as 0, reads back as off, and the next tap stores 1.
    store().setCustomThemeEnableBg(!showHideCustomBg);
    ThemeSwitchFlipped();
}
void ProfileManager_Script::Klik_Toggle_CustomTheme_Frame() {
    store().setCustomThemeEnableFrame(!showHideCustomFrame);
    ThemeSwitchFlipped();
}
void ProfileManager_Script::Klik_Toggle_CustomTheme_Logo() {
    store().setCustomThemeEnableLogo(!showHideCustomLogo);
    ThemeSwitchFlipped();
}

// ---- on the home screen ---------------------------------------------------------------------------------------------

void ProfileManager_Script::Klik_CustomTheme_Apply() {
    // Has to be set before the call below, which refreshes the switches and would otherwise keep
    // their buttons hidden.
    customThemeActivated = true;
    ApplyCustomTheme_OnReal();
    ThemeClick();
}

void ProfileManager_Script::ApplyCustomTheme_OnReal() {
    // Without the background widget nothing is applied, the logo and the logged event included.
    if (!stadiumThemeBg) return;
    LoadCustomTheme();
    ApplyVisibilityButtonEnable();
    // Needs both a picture and its switch. The picture is handed over below even while the widget
    // is hidden, so it is in place when that shows again.
    stadiumThemeBg->show(themeBgCustomSprite && showHideCustomBg);
    if (themeBgCustomSprite) stadiumThemeBg->picture(themeBgCustomSprite);
    // The team's card is loaded first and the logo comes after it, so that the player's own logo
    // is not covered by the team's.
    AppManager_Script::instance->LoadTeamJagoanHome();
    ApplyLogoCustom();
    InGameState_Script::FirebaseEventLog("custom_theme_apply");
}

static void PutFavouriteOnCard(AppManager_Script& shell) {
    // -1 stands for no favourite team. It is not looked up, and without a record the card keeps
    // what it shows.
    const int id = store().getTimJagoanHome(-1);
    const auto record = id < 0 ? std::nullopt : BundleTeam::ReadFromCache(id);
    if (!record) return;
    BundleManager_Script::instance->ReadSimpleTeamFromCache(id);
    const auto known = ClassTeam::getClassTeamFromDB(id);
    // The team's own name comes first; the "nama" of the cached record steps in when the lookup
    // finds no team.
    shell.homeJagoanNama->text(
        Utiliti::ToUpperCase(known ? known->getNamaTim() : Utiliti::ParseMapAsString(*record, "nama")));
    const std::string logo = Utiliti::ParseMapAsString(*record, "logo");
    // By now the name is set, so a record without a logo changes the words on the card but leaves
    // its picture.
    if (logo.empty()) return;
    if (const auto picture = StorageManager_Script::instance->GetImageSpriteFromLocal_PersistentAsPriority(logo))
        shell.homeJagoanImage->picture(picture);
}

void ProfileManager_Script::ApplyLogoCustom() {
    AppManager_Script& shell = *AppManager_Script::instance;
    if (!shell.homeJagoanImage) return;
    showHideCustomLogo = store().getCustomThemeEnableLogo(1) == 1;   // the card is filled before any other refresh
    if (!showHideCustomLogo) return PutFavouriteOnCard(shell);
    // Read only when no earlier step has loaded it, since this can run without LoadCustomTheme
    // before it. If the switch is on but there is no file, the card is left as it is.
    if (!themeLogoCustomSprite) themeLogoCustomSprite = ReadParticleTexture(FILE_THEME_LOGO);
    if (themeLogoCustomSprite) shell.homeJagoanImage->picture(themeLogoCustomSprite);
}
