/*
 * Runs the old title screen on timers that count from its start. The music begins at 0.2 s, the
 * emblem rises from 1.4 s, the backgrounds appear at 4.4 s, the skip icon blinks from 11 s, and
 * after 12 s a tap anywhere leads to the menu. Each update first moves the offsets and then draws
 * with them, backgrounds before emblem so that the emblem lies in front.
 */
#include "legacy/intro/Cover.hpp"

#include "core/GlobalClass.hpp"
#include "engine/base/texts.hpp"
#include "engine/scene/timer.hpp"
#include "legacy/OldScenes.hpp"
#include "legacy/intro/TypingManager.hpp"

static auto coverExposed =
    Exposed<CoverManager>("CoverManager")
        .text("imgGaruda", artField(&CoverManager::imgGaruda))
        .text("imgTitle", artField(&CoverManager::imgTitle))
        .text("imgKiri", artField(&CoverManager::imgKiri))
        .text("imgKanan", artField(&CoverManager::imgKanan))
        .text("bgSpread", artField(&CoverManager::bgSpread))
        .text("bgTransparent", artField(&CoverManager::bgTransparent))
        .text("iconSkip", artField(&CoverManager::iconSkip))
        .text("garudaSound", soundField(&CoverManager::garudaSound));
static auto menu2DExposed =
    Exposed<Menu2DManager>("Menu2DManager").text("garudaSound", soundField(&Menu2DManager::garudaSound));

constexpr float kMusicFrom_s = 0.2f, kEmblemFrom_s = 1.4f, kBackgroundsFrom_s = 4.4f, kIconFrom_s = 11, kTapFrom_s = 12;
constexpr float kEmblemStepEvery_s = 0.1f, kIconShown_s = 0.9f, kIconEvery_s = 1.4f;

void MusicScreen::onStart() {
    garudaPlayer = object().add<Source>();
    garudaPlayer->volume(GlobalClass::GetMenuVolume());
    garudaPlayer->clip(garudaSound);
    garudaPlayer->loop(true);
    start(SoundCover());
}

Routine MusicScreen::SoundCover() {
    co_await GameSeconds(kMusicFrom_s);
    garudaPlayer->play();
}

void CoverManager::onStart() {
    // Creates the player and starts the music, which overriding onStart would otherwise drop.
    MusicScreen::onStart();
    // Both start half a screen away, and a step unit is a fifth of that, so five units bring them
    // home.
    displayTitleOffset = float(ScreenHeight() / 2), displayTitleStep = displayTitleOffset / 5;
    displayBgOffset = float(ScreenWidth() / 2), displayBgStep = displayBgOffset / 5;
}

void CoverManager::onUpdate() {
    timeToLeave += Clock::delta;
    // Leaves at once, without a fade, and skips the drawing of this update.
    if (timeToLeave > kTapFrom_s && Gui::button(WholeScreen(), bgTransparent, {})) return LoadOldScene("Menu 2D");
    displayTitleTime += Clock::delta;
    if (displayTitleTime > kEmblemFrom_s) {
        SlidePanels();
        RaiseEmblem();
        if (displayTitleTime > kBackgroundsFrom_s) DrawBackgrounds();
        DrawEmblem();
    }
    if (timeToLeave > kIconFrom_s) BlinkSkipIcon();
}

void CoverManager::SlidePanels() {
    // The counter grows with each call, so the slide gathers speed. At 60 updates a second the
    // offset reaches zero in the twelfth call, where max() stops it from overshooting.
    displayBgOffset = std::max(0.f, displayBgOffset - Clock::delta * displayBgStep * float(displayBgCounter));
    displayBgCounter += 5;
}

void CoverManager::RaiseEmblem() {
    if (!hasPassed(displayTitleTimeMovement, kEmblemStepEvery_s)) return;
    // The steps are 0, 2 and 4 units long. On a screen 600 pixels high the offset goes 300, 300,
    // 180 and then 0, as the third step would overshoot.
    displayTitleOffset = std::max(0.f, displayTitleOffset - displayTitleStep * float(displayTitleCounter));
    displayTitleCounter += 2;
}

void CoverManager::DrawBackgrounds() const {
    // On a width of 800 the left panel spans 0 to 483 and the right one 317 to 800, so they
    // overlap in the middle. The opposite signs below make them come from below and from above.
    const int half = ScreenWidth() / 2, overlap = ScreenWidth() * 83 / 800;
    const float width = float(half + overlap), height = float(ScreenHeight());
    Gui::picture({0, displayBgOffset, width, height}, imgKiri);
    Gui::picture({float(half - overlap), -displayBgOffset, width, height}, imgKanan);
    Gui::picture(WholeScreen(), bgSpread);
}

void CoverManager::DrawEmblem() const {
    // The emblem is drawn in the size of another picture, a fifth smaller on screens under 500
    // pixels high.
    Rect place = CentredOnScreen(imgTitle->size * (ScreenHeight() < 500 ? 0.8f : 1));
    place.y += displayTitleOffset;
    Gui::picture(place, imgGaruda);
}

void CoverManager::BlinkSkipIcon() {
    timeToKedip += Clock::delta;
    Rect place = CentredOnScreen(iconSkip->size);
    place.x = float(ScreenWidth()) - place.w - 70;
    // Shown for 0.9 s, then hidden until the cycle starts over after 1.4 s.
    if (timeToKedip < kIconShown_s) Gui::picture(place, iconSkip);
    if (timeToKedip > kIconEvery_s) timeToKedip = 0;
}

float Menu2DManager::GetWidthText(std::string_view isi, const GuiStyle& style, int fontSize) {
    float widest = 0;
    for (const std::string& line : splitAt(isi, "\n"))
        widest = std::max(widest, TypingManager::stringWidth(line, style.font, fontSize));
    return widest;
}
