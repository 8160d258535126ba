#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/sound/sound.hpp"
#include "engine/ui/widgets.hpp"
#include "legacy/puzzle/Pex_Tools.hpp"
#include "legacy/puzzle/Sprites.hpp"

/// Gives the button of its object one listener that can be replaced, and a grey state in which that is not called.
class GUI_Button : public Component {
public:
    using OnGUI_ButtonEventClick = std::function<void(Object& go)>;
    void SetNewListener(OnGUI_ButtonEventClick action) { onButtonEventClick = std::move(action); }
    template <class Screen>
    void SetNewListener(Screen* screen, void (Screen::*handler)(Object&)) {
        SetNewListener([owner = Ref<Screen>(screen), handler](Object& go) { ((*owner).*handler)(go); });
    }
    void OnClick();
    void SetGrayShader(), CancelGrayShader();
    void SetActive(bool active);
    void SetText(std::string_view str) const;
    Button& Clickable() const { return *object().get<Button>(); }

    void onWake() override;
    void onStart() override;

    Ref<Text> buttonText;
    bool buttonEventState = true;   ///< the listener is called

private:
    OnGUI_ButtonEventClick onButtonEventClick;
};

/// The click of the button on its object, grey or not.
class GUI_ButtonPlaySound : public Component {
public:
    void OnClickPlay() { PlayAudio(); }
    void PlayAudio() const;
    void onStart() override;

    Ref<GUI_Button> button;
    SoundPtr audioClip;
};

/// The cover that hides each change of scene.
class GUI_LoadingUI : public Pex_ComponentSingletonObject<GUI_LoadingUI> {
public:
    void Open(), Close();
    void LoadLevel(std::string_view levelName);
    bool isHide() const { return anima.speed < 0 && !anima.playing; }

    void onStart() override { Open(); }
    void onUpdate() override;

    static inline std::string loadLevelName = "Levels";
    Ref<Widget> cover;

private:
    struct Covering {
        float speed = 0, share = 1;   // forwards it covers the screen
        bool playing = false;
    } anima;
    bool isLoad = false;
};

class GUI_Milight : public Component {
public:
    void Open() const { Wear(openSprite); }
    void Close() const { Wear(closeSprite); }
    void SetLightOff(bool off) const { off ? Close() : Open(); }
    void onWake() override { image = object().get<Image>(); }

    std::string openSprite, closeSprite;
    Ref<Image> image;

private:
    void Wear(const std::string& sprite) const;   // at its own size
};

/// The lamps below it blink by turns, or a stretch of them runs round.
class GUI_MiLightList : public Component {
public:
    enum LightType { flash = 0, move = 1 };
    void Light() { lightType == move ? MoveLight() : FlashLight(); }
    void RandomLight() { lightType = LightType(looks.whole(flash, move)); }
    void onStart() override;
    void onUpdate() override;

    bool randomType = false;   ///< the pattern changes now and then
    LightType lightType = flash;
    float speed = 0.3f;   ///< s between two steps
    int openCount = 7;    ///< lamps of the stretch

private:
    void FlashLight(), MoveLight();
    std::vector<Ref<GUI_Milight>> lights;
    double time = 0, randomTimeNote = 0;   // of the last step, of the last change
    float randomTime = 0.8f;               // s until the next change
    bool flashOff = false;
    int curLight = 0;
};

/// A picture that is as much narrower as its value is below 1.
class GUI_SliderImage : public Component {
public:
    void onStart() override;
    void onUpdate() override;

    float sliderValue = 1;
    float curLenght = 0, curHight = 0;   ///< units, at the start
    Ref<Widget> image;
};

/// Fades several graphics together.
class GUI_Alpha : public Component {
public:
    void onStart() override;
    void onUpdate() override;

    float alpha = 1;
    std::vector<Ref<Graphic>> graphics;

private:
    struct ItemAlphaInfo {
        Ref<Graphic> graphic;
        float startAlpha;
    };
    std::vector<ItemAlphaInfo> alphaInfos;
};

/// A bar with a value, and as wanted a second text, a button and a slider.
class GUI_ValueUI : public Component {
public:
    void SetWidth(float width) const;
    void SetValue(std::string_view str) const, SetIconValue(std::string_view str) const;
    void SetSliderValue(float value) const { slider->value(value); }
    void SetButtonEvent(std::function<void()> callback);
    void onWake() override { SetWidth(300); }
    void onStart() override;

    Ref<Widget> background, icon;
    Ref<Text> valueText, iconText;
    Ref<GUI_Button> eventButton;
    Ref<Slider> slider;
    bool showIconText = false, showEventButton = false, showSlider = false;
};

/// What the pause and the map's settings have in common.
class AudioSwitches {
public:
    void musicButton_OnClick(Object& go), soundButton_OnClick(Object& go);
    void ShowMusicButtonIcon() const, ShowSoundButtonIcon() const;

    Ref<GUI_Button> musicButton, soundButton;
    std::string musicOffIcon = "puzzle/music-off", musicOnIcon = "i-music";
    std::string soundOffIcon = "i-sound-off", soundOnIcon = "i-sound";

protected:
    template <class Screen>
    void BindSwitches(Screen* screen) {
        musicButton->SetNewListener<Screen>(screen, &Screen::musicButton_OnClick);
        soundButton->SetNewListener<Screen>(screen, &Screen::soundButton_OnClick);
        ShowMusicButtonIcon(), ShowSoundButtonIcon();
    }
};
