/*
 * Shared helpers of the old screens: places and sizes in whole pixels, a label aligned to the top,
 * and two components that old scenes use for their services and links.
 */
#include "legacy/OldTools.hpp"

#include "config/Bahasa.hpp"
#include "config/BahasaManager_Script.hpp"
#include "engine/device/preferences.hpp"
#include "engine/ui/ui.hpp"
#include "legacy/OldScenes.hpp"

static auto sceneServicesExposed = Exposed<SceneServices>("SceneServices");
static auto sceneLinksExposed = Exposed<SceneLinks>("SceneLinks").HANDLER(Open);

int ScreenWidth() { return int(Ui::size().x); }
int ScreenHeight() { return int(Ui::size().y); }
Rect WholeScreen() { return {0, 0, float(ScreenWidth()), float(ScreenHeight())}; }

Rect CentredOnScreen(Vec2 size) {
    return {float(ScreenWidth() / 2) - size.x / 2, float(ScreenHeight() / 2) - size.y / 2, size.x, size.y};
}

Vec2 ScaledSize(const Picture& picture, int length, int reference) {
    // Multiplies before dividing, as 480 / 800 alone would be 0 in whole numbers. A width of 300
    // with length 480 and reference 800 gives 180.
    return {float(int(picture.size.x) * length / reference), float(int(picture.size.y) * length / reference)};
}

void LabelFromTop(Rect place, std::string_view words, GuiStyle style) {
    style.side = Side::Centre;
    // The place becomes exactly as high as the wrapped text, so centring has no room to move it
    // down.
    place.h = painter().layText(words, style.font, place.w, Overflow::Wrap, style.side)->size().y;
    Gui::label(place, words, style);
}

void SceneServices::onStart() {
    for (const auto& service : findAll<Component>(object())) service->object().keep = false;
    for (const auto& languages : findAll<BahasaManager_Script>(object())) {
        // English is loaded first and stays in use when no language was ever chosen.
        languages->LoadDictionaryDefault(Bahasa::arrLangFile[Bahasa::BAHASA_INGGRIS]);
        if (Preferences::has(Bahasa::BAHASA))
            languages->LoadDictionaryCustom(Bahasa::arrLangFile.at(size_t(Bahasa::GetBahasa())));
    }
}

void SceneLinks::Open(const std::string& name) { LoadOldScene(name); }
