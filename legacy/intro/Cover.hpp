#pragma once
#include "legacy/intro/Fading.hpp"

/// A screen whose music begins a moment after it, and goes round.
class MusicScreen : public FadingScreen {
public:
    void onStart() override;

    SoundPtr garudaSound;
    Ref<Source> garudaPlayer;

protected:
    using FadingScreen::FadingScreen;

private:
    Routine SoundCover();
};

/// The emblem rises to the middle, the backgrounds appear, and after a while a tap opens the menu.
class CoverManager : public MusicScreen {
public:
    CoverManager() : MusicScreen("Menu 2D") {}
    void onStart() override;
    void onUpdate() override;

    PicturePtr imgGaruda, imgTitle;   ///< the emblem; the picture whose size it takes
    PicturePtr imgKiri, imgKanan;     ///< the left and the right panel
    PicturePtr bgSpread, bgTransparent, iconSkip;

    float timeToLeave = 0, displayTitleTime = 0;          ///< s shown
    float displayTitleTimeMovement = 0;                   ///< s since the emblem's last step
    float displayTitleOffset = 0, displayTitleStep = 0;   ///< pixels: the emblem below its place; the unit of its steps
    float displayBgOffset = 0, displayBgStep = 0;         ///< the same for the panels
    int displayTitleCounter = 0, displayBgCounter = 0;    ///< units in the next step
    float timeToKedip = 0;                                ///< s into a blink of the icon

private:
    void SlidePanels();
    void RaiseEmblem();
    void DrawBackgrounds() const;
    void DrawEmblem() const;
    void BlinkSkipIcon();
};

/// The music of the old menu; its buttons stand in its scene.
class Menu2DManager : public MusicScreen {
public:
    Menu2DManager() : MusicScreen("Level") {}
    /// Of the longest line.
    static float GetWidthText(std::string_view isi, const GuiStyle& style, int fontSize);
};
