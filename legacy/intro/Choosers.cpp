/*
 * Draws the sound chooser anew in each update and reads its buttons in the same calls. A press
 * stores the volume and starts a timer, and when that runs out the screen fades to the next scene.
 */
#include "legacy/intro/Choosers.hpp"

#include "config/Bahasa.hpp"
#include "core/GlobalClass.hpp"

static auto soundChooserExposed =
    Exposed<PilihSoundManager>("PilihSoundManager")
        .text("bgCover", artField(&PilihSoundManager::bgCover))
        .text("menuOrange", artField(&PilihSoundManager::menuOrange))
        .text("menuHijau", artField(&PilihSoundManager::menuHijau))
        .FIELD(selectedVolume);
static auto oldLanguageChooserExposed = Exposed<PilihBahasaManager>("PilihBahasaManager")
                                            .text("menuBahasaAktif", artField(&PilihBahasaManager::menuBahasaAktif));

constexpr float kNormalVolume = 0.6f, kLowVolume = 0.3f;
constexpr float kLeavesAfterChoice_s = 2.4f;

void OldChooser::TakeSizeOf(const Picture& button) {
    // Sized for a screen 800 pixels high: on one of 480, a button of 400 by 100 becomes 240 by 60.
    const Vec2 size = ScaledSize(button, ScreenHeight(), 800);
    widthMenu = size.x, heightMenu = size.y;
}

void PilihSoundManager::onStart() {
    TakeSizeOf(*menuHijau);
    // Read once, so the unlocking in onUpdate shows "OFF" only on a later visit.
    isSecondTime = IsSoundOffUnlocked();
}

void PilihSoundManager::onUpdate() {
    Gui::picture(WholeScreen(), bgCover);
    Rect place = CentredOnScreen({widthMenu, heightMenu});
    place.y = float(ScreenHeight() / 2) - 2 * heightMenu;
    styleTeksPiihan.font.size = float(ScreenWidth() * 32 / 800);
    Gui::label(place, Bahasa::Translate("PILIH_LEVEL_SUARA"), styleTeksPiihan);

    styleTeksPiihan.font.size = float(ScreenWidth() * 24 / 800);
    place.y += float(ScreenHeight() * 80 / 480);
    Offer(0, place, "NORMAL", kNormalVolume);
    Offer(1, place, Bahasa::Translate("SUARA_LOW"), kLowVolume);
    if (isSecondTime) Offer(2, place, "OFF", 0);

    // Another row may still be chosen while this runs, and that does not start the wait again.
    if (isKlik) displayTitleTime += Clock::delta;
    if (displayTitleTime <= kLeavesAfterChoice_s) return;
    // Reached in every update until the scene is gone. Both calls bear repeating: one stores the
    // same value, the other does nothing during a fade.
    UnlockSoundOff();
    fadeSplash();
}

void PilihSoundManager::Offer(int row, Rect place, std::string_view label, float volume) {
    place.y += float(row) * heightMenu;
    // The picture is picked before the press is known, so a new choice lights up in the next
    // update.
    if (Gui::button(place, selectedVolume == row ? menuHijau : menuOrange, {})) {
        selectedVolume = row;
        isKlik = true;
        GlobalClass::SetMenuVolume(volume);
        GlobalClass::SetGameVolume(volume);
    }
    Gui::label(place, label, styleTeksPiihan);
}
