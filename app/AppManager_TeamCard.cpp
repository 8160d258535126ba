/*
 * Dresses the home screen for the favourite team: name, logo, title band and colours, a theme
 * image, a background by the hour and the team's anthem. LoadTeamJagoanHome draws in layers onto
 * the same title parts: first ShowCard with the team's own look, then Klik_ThemeImage_Apply, which
 * paints over it if an image was chosen. The choice lives in the saved data under a key made from
 * the favourite's id, so changing the favourite changes the theme too.
 */
#include "app/AppManager_Script.hpp"
#include "app/AudioManager_Script.hpp"
#include "backend/files/StorageManager_Script.hpp"
#include "community/profiles/ProfileManager_Script.hpp"
#include "content/BundleManager_Script.hpp"
#include "content/BundleTeam.hpp"
#include "content/ClassTeam.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"
#include "engine/ui/widgets.hpp"

constexpr const char *kThemeKey = "THEME_IMAGE_", *kNight = "1A3444", *kWhite = "FFFFFF";
// Both hours belong to the day: 16 still shows the day picture, 17 no longer does.
constexpr int kDayBegins_h = 6, kDayEnds_h = 16;

Routine AppManager_Script::LoadJagoanHomeAndTheme_Async() {
    co_await RealSeconds(0.5f);
    LoadTeamJagoanHome();
    co_await RealSeconds(1);
    // After the card, since LoadTeamJagoanHome would otherwise draw over the custom theme.
    if (auto* profile = ProfileManager_Script::instance.get()) profile->ApplyCustomTheme_OnReal();
}

// A missing record, a missing key and an empty value all end in the fallback, so callers need no
// checks of their own.
static std::string Field(const std::optional<ContentRecord>& record, const char* key, const char* otherwise) {
    const std::string value = record ? Utiliti::ParseMapAsString(*record, key) : "";
    return Utiliti::isEmpty(value) ? otherwise : value;
}

void AppManager_Script::ShowCard(PicturePtr band, Colour title, Colour letters) {
    for (const auto& part : themeTitle) {
        // Without a band the default art has to be set, or the band of the previous team would
        // stay.
        if (band) part->picture(band);
        else part->art("spriteFrameDefault");
        part->ink(title);
    }
    for (const auto& part : themeTitleText) part->ink(letters);
}

void AppManager_Script::LoadTeamJagoanHome() {
    const int id = GlobalClass::instance->getTimJagoanHome(-1);
    if (homeJagoanInfo) homeJagoanInfo->setActive(id < 0);
    if (id < 0) {
        ShowCard(nullptr, Utiliti::hexToColor(kWhite), Utiliti::hexToColor(kWhite));
        // Even without a favourite a theme can be chosen; its key then ends in -1.
        return Klik_ThemeImage_Apply();
    }
    const auto record = BundleTeam::ReadFromCache(id);
    const auto team = BundleManager_Script::instance->ReadSimpleTeamFromCache(id);
    const auto known = ClassTeam::getClassTeamFromDB(id);
    if (homeJagoanNama) homeJagoanNama->text(Utiliti::ToUpperCase(known ? known->getNamaTim() : team->getNamaTim()));
    if (const std::string logo = Field(record, "logo", ""); !logo.empty() && homeJagoanImage)
        if (const auto picture = StorageManager_Script::instance->GetImageSpriteFromLocal_PersistentAsPriority(logo))
            homeJagoanImage->picture(picture);
    // Follows the team's logo, so that a custom one can take its place.
    if (auto* profile = ProfileManager_Script::instance.get()) profile->ApplyLogoCustom();

    const auto band = team ? team->GetBgThemeSprite() : nullptr;
    // The team's colour goes with its band only; the default art gets white. A band whose record
    // names no colour gets kNight.
    ShowCard(band, Utiliti::hexToColor(band ? Field(record, "warna_theme", kNight) : kWhite),
             Utiliti::hexToColor(Field(record, "warna_text_theme", kWhite)));
    // Must come last: ShowCard has just reset the art and inks that a chosen image replaces.
    Klik_ThemeImage_Apply();
}

void AppManager_Script::LoadTeamJagoanHome_Custom(PicturePtr sCustom) {
    // No picture leaves the card as it is. With one, the theme image is not applied again, so the
    // custom picture stays on the band.
    if (!sCustom) return;
    if (homeJagoanImage) homeJagoanImage->picture(sCustom);
    ShowCard(sCustom, Utiliti::hexToColor(kNight), Utiliti::hexToColor(kWhite));
}

// ---- theme images: ten that come with the game, one choice for each home favourite ----------------------------------

static std::string ThemeKey() { return text(kThemeKey, GlobalClass::instance->getTimJagoanHome(-1)); }
// Favourite 12 writes to THEME_IMAGE_12, so each team keeps its own choice.
void AppManager_Script::SetThemeImage(int no) { GlobalClass::instance->saveDataInt(ThemeKey(), no); }
int AppManager_Script::GetThemeImage() const { return GlobalClass::instance->getDataInt(ThemeKey(), -1); }

void AppManager_Script::Klik_ThemeImage_Open() {
    const int chosen = GetThemeImage();
    // With nothing chosen the number is -1, which matches no index and switches every marker off.
    for (int i = 0; i < int(arrThemeImageAktif.size()); ++i) arrThemeImageAktif[i]->setActive(i == chosen);
}
void AppManager_Script::Klik_ThemeImage_Pilih(int no) {
    selectedThemeImage = no;
    // Saved before the two calls below, because both read the choice back from the saved data.
    SetThemeImage(no);
    Klik_ThemeImage_Open();
    Klik_ThemeImage_Apply();
    if (auto* profile = ProfileManager_Script::instance.get(); profile && profile->popupCustomTheme)
        profile->popupCustomTheme->setActive(false);
}
void AppManager_Script::Klik_ThemeImage_Apply() {
    const int chosen = GetThemeImage();
    // Also turns away numbers outside the range, for which there would be no art name. The card
    // then keeps what ShowCard drew, so removing an image takes a new LoadTeamJagoanHome.
    const bool themed = chosen >= 0 && chosen < kThemeImages;
    if (themeShade) themeShade->show(themed);
    if (!themed) return;
    for (const auto& name : themeTitleText) name->ink(Utiliti::hexToColor(kWhite));
    for (const auto& part : themeTitle) {
        part->art(text("arrThemeImage_", chosen));
        part->ink(Utiliti::hexToColor(kWhite));
    }
}

void AppManager_Script::ApplyThemeSiangSore() {
    if (!bg) return;
    const int hour = Utiliti::getWaktuJam();
    const char* art = hour >= kDayBegins_h && hour <= kDayEnds_h ? "bgSiang" : "bgSore";
    for (const auto& background : {bg, bgTraining, bgBahasa})
        if (background) background->art(art);
}

void AppManager_Script::Klik_PlayAudioIntro() {
    const int team = GlobalClass::instance->getTimJagoanHome(-1);
    // With no favourite there is no anthem to play, so the hint that LoadTeamJagoanHome shows in
    // that case appears instead.
    if (team >= 0) AudioManager_Script::instance->PlayPenontonIntro_Asynced(team);
    else if (homeJagoanInfo) homeJagoanInfo->setActive(true);
}
