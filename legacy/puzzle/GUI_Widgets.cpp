/*
 * Gives the puzzle's widgets their behaviour: buttons, a cover that hides scene changes, chains of
 * lamps, bars, faders and the switches for music and sound. Most of them note sizes, colours or
 * children in onStart and work from those in onUpdate, so what they find at the start is their
 * measure for later. Optional parts are tested before use. The audio switches keep no state here
 * but ask AudionManger.
 */
#include "legacy/puzzle/GUI_Widgets.hpp"

#include "engine/ui/picture.hpp"
#include "engine/ui/ui.hpp"
#include "legacy/OldScenes.hpp"
#include "legacy/puzzle/AudionManger.hpp"

static auto guiButtonExposed = Exposed<GUI_Button>("GUI_Button").FIELD(buttonText).optional();   // else its first text
static auto guiClickExposed =
    Exposed<GUI_ButtonPlaySound>("GUI_ButtonPlaySound")
        .text("audioClip",
              [](GUI_ButtonPlaySound& click, std::string_view name) { return parse(name, click.audioClip); });
static auto guiCoverExposed = Exposed<GUI_LoadingUI>("GUI_LoadingUI").FIELD(cover);
static auto guiLampExposed = Exposed<GUI_Milight>("GUI_Milight").FIELD(openSprite).FIELD(closeSprite);
static auto guiLampsExposed =
    Exposed<GUI_MiLightList>("GUI_MiLightList").FIELD(randomType).FIELD(lightType).FIELD(speed).FIELD(openCount);
static auto guiBarExposed = Exposed<GUI_SliderImage>("GUI_SliderImage").FIELD(sliderValue);
static auto guiAlphaExposed = Exposed<GUI_Alpha>("GUI_Alpha").FIELD(alpha).FIELD(graphics);
static auto guiValueExposed =
    Exposed<GUI_ValueUI>("GUI_ValueUI")
        .FIELD(background)
        .FIELD(icon)
        .FIELD(valueText)
        .FIELD(iconText)
        .FIELD(eventButton)
        .FIELD(slider)
        .FIELD(showIconText)
        .FIELD(showEventButton)
        .FIELD(showSlider);

static void SetLayoutSize(Widget& widget, float width, float height) {
    widget.set("w", text(width));
    widget.set("h", text(height));
}

// ---- buttons

void GUI_Button::onWake() {
    // The handler is registered once and stays; whether a tap has an effect is decided in OnClick.
    Clickable().onTap(this, [self = Ref<GUI_Button>(this)] { self->OnClick(); });
}

void GUI_Button::onStart() {
    // A text that is already assigned wins. If none is found either, buttonText stays null and
    // SetText does nothing.
    if (const auto texts = findAll<Text>(object()); !buttonText && !texts.empty()) buttonText = texts.front();
}

void GUI_Button::OnClick() {
    // The callback is given the button's object, so one function can serve several buttons.
    if (buttonEventState && onButtonEventClick) onButtonEventClick(object());
}

void GUI_Button::SetGrayShader() {
    Clickable().alpha(0.45f);
    buttonEventState = false;
}

void GUI_Button::CancelGrayShader() {
    Clickable().alpha(1);
    buttonEventState = true;
}

void GUI_Button::SetActive(bool active) {
    // Showing a button also makes it usable again, even if it was greyed before; hiding it greys
    // it as well.
    active ? CancelGrayShader() : SetGrayShader();
    object().setActive(active);
}

void GUI_Button::SetText(std::string_view str) const {
    if (buttonText) buttonText->text(str);
}

void GUI_ButtonPlaySound::onStart() {
    button = object().get<GUI_Button>();
    if (button) button->Clickable().onTap(this, [self = Ref<GUI_ButtonPlaySound>(this)] { self->OnClickPlay(); });
}

void GUI_ButtonPlaySound::PlayAudio() const { AudionManger::inter().Play(audioClip, false, false, 0); }

// ---- the cover

void GUI_LoadingUI::Open() { anima = {-1, 1, true}; }
// Closing takes the cover's share from 0 up to 1, and opening takes it from 1 down to 0.
void GUI_LoadingUI::Close() { anima = {1, 0, true}; }

// The scene is not loaded here: the name waits until onUpdate has brought the cover to its end.
void GUI_LoadingUI::LoadLevel(std::string_view levelName) {
    loadLevelName = levelName;
    Close();
    isLoad = true;
}

void GUI_LoadingUI::onUpdate() {
    constexpr float kCovering_s = 0.45f;
    if (!anima.playing) {
        // The flag is cleared as it is read, so the scene is loaded once. This happens in the
        // update after the one that completed the cover.
        if (std::exchange(isLoad, false)) LoadOldScene(loadLevelName);
        return;
    }
    // The whole way takes 0.45 s of real time, so a frame of 0.045 s moves the share by 0.1. The
    // clamp makes it land exactly on 0 or 1, which the next line relies on.
    anima.share = std::clamp(anima.share + anima.speed * Clock::realDelta / kCovering_s, 0.f, 1.f);
    // The share moves before it is tested, because closing starts at 0, which would otherwise
    // count as finished.
    anima.playing = anima.share > 0 && anima.share < 1;
    cover->alpha(anima.share);
    cover->show(anima.share > 0);
}

// ---- lamps

void GUI_Milight::Wear(const std::string& sprite) const {
    // The lamp takes the size of the sprite it wears, so the open and closed pictures may differ
    // in size.
    const Vec2 size = painter().art(sprite)->size;
    image->art(sprite);
    SetLayoutSize(*image, size.x, size.y);
}

void GUI_MiLightList::onStart() {
    lights = findAll<GUI_Milight>(object());
    // Lamps that are inactive at this moment are left out for good, since the list is not built
    // again here.
    std::erase_if(lights, [](const auto& lamp) { return !lamp->active(); });
    Light();
    time = randomTimeNote = Clock::now;
    if (randomType) RandomLight();
}

void GUI_MiLightList::onUpdate() {
    // speed is the number of seconds between two steps, so a smaller value runs faster.
    if (Clock::now - time >= speed) Light(), time = Clock::now;
    if (!randomType || Clock::now - randomTimeNote < randomTime) return;
    RandomLight();
    randomTimeNote = Clock::now;
    // Each random choice after that holds for 2 to 8 s.
    randomTime = looks.real(2, 8);
}

void GUI_MiLightList::FlashLight() {
    // While flashOff is true the lamps with even indices are off and the odd ones lit; the next
    // call swaps them.
    for (size_t i = 0; i < lights.size(); ++i) lights[i]->SetLightOff((i % 2 == 0) == flashOff);
    flashOff = !flashOff;
}

void GUI_MiLightList::MoveLight() {
    const int count = int(lights.size());
    // The lit stretch wraps round the end: with 6 lamps, openCount 2 and curLight 5, lamps 5 and 0
    // are lit. Without lamps the loop does not run, so nothing is divided by zero.
    for (int i = 0; i < count; ++i) lights[size_t((curLight + i) % count)]->SetLightOff(i >= openCount);
    if (++curLight >= count) curLight = 0;
}

// ---- bars and faders

void GUI_SliderImage::onStart() {
    image = object().get<Widget>();
    // The size on the screen is divided by the scale to get layout units. It is measured once and
    // stands for a full bar, so the widget must have its full length at the start.
    const Corners corners = image->cornersOnScreen();
    const Vec2 size = (corners.bottomRight - corners.topLeft) / Ui::scale();
    curLenght = size.x, curHight = size.y;
}

// A sliderValue of 0.25 gives a quarter of the measured length; the height stays.
void GUI_SliderImage::onUpdate() { SetLayoutSize(*image, sliderValue * curLenght, curHight); }

void GUI_Alpha::onStart() {
    // The starting alphas are kept because each update multiplies them afresh: 0.8 at alpha 0.5
    // gives 0.4 however many frames pass. Multiplying the current value would fade it further each
    // frame.
    for (const auto& graphic : graphics) alphaInfos.push_back({graphic, graphic->color.a});
    onUpdate();
}

void GUI_Alpha::onUpdate() {
    for (const auto& [graphic, startAlpha] : alphaInfos) graphic->SetAlpha(startAlpha * alpha);
}

void GUI_ValueUI::SetWidth(float width) const {
    // A width of 200 gives a background of 212 by 60 and a bar of 180 by 40.
    if (background) SetLayoutSize(*background, width + 12, 60);
    if (slider) SetLayoutSize(*slider, width - 20, 40);
}

void GUI_ValueUI::onStart() {
    // The three flags can only hide a part; a part that is already hidden is not shown by them.
    if (iconText && !showIconText) iconText->hide();
    if (eventButton && !showEventButton) eventButton->object().setActive(false);
    if (slider && !showSlider) slider->hide();
}

void GUI_ValueUI::SetValue(std::string_view str) const {
    if (valueText) valueText->text(str);
}

void GUI_ValueUI::SetIconValue(std::string_view str) const {
    if (iconText) iconText->text(str);
}

void GUI_ValueUI::SetButtonEvent(std::function<void()> callback) {
    if (eventButton) eventButton->Clickable().onTap(this, std::move(callback));
}

// ---- music and sound

void AudioSwitches::musicButton_OnClick(Object&) {
    // The switch must be turned before the icon is drawn, since the icon is chosen from the
    // manager's state. The setter also saves it.
    AudionManger::musiceOff(!AudionManger::musiceOff());
    ShowMusicButtonIcon();
}

void AudioSwitches::soundButton_OnClick(Object&) {
    AudionManger::soundOff(!AudionManger::soundOff());
    ShowSoundButtonIcon();
}

void AudioSwitches::ShowMusicButtonIcon() const {
    // The button needs a child named "icon" with an Image, as the result is used without a test.
    musicButton->object().find<Image>("icon")->art(AudionManger::musiceOff() ? musicOffIcon : musicOnIcon);
}

void AudioSwitches::ShowSoundButtonIcon() const {
    soundButton->object().find<Image>("icon")->art(AudionManger::soundOff() ? soundOffIcon : soundOnIcon);
}
