#pragma once
#include "legacy/intro/Fading.hpp"

/// A screen with a column of large buttons.
class OldChooser : public FadingScreen {
public:
    float widthMenu = 0, heightMenu = 0;   ///< of a button, pixels

protected:
    using FadingScreen::FadingScreen;
    void TakeSizeOf(const Picture& button);
    GuiStyle styleTeksPiihan{.font = {.size = 92, .weight = 800, .width = 75}, .ink = {}, .side = Side::Centre};
};

/// Asks how loud the game shall be, and leads to the typed chant.
class PilihSoundManager : public OldChooser {
public:
    PilihSoundManager() : OldChooser("typing") {}
    void onStart() override;
    void onUpdate() override;

    PicturePtr bgCover;
    PicturePtr menuOrange, menuHijau;   ///< a button; the chosen one
    float displayTitleTime = 0;         ///< s since the first choice
    bool isKlik = false;                ///< a choice has been made
    bool isSecondTime = false;          ///< "OFF" is offered
    int selectedVolume = -1;            ///< the chosen row

private:
    void Offer(int row, Rect place, std::string_view label, float volume);
};

/// What is left of the language chooser: it measures its buttons, and neither draws nor leaves by itself.
class PilihBahasaManager : public OldChooser {
public:
    PilihBahasaManager() : OldChooser("Pilih Sound") {}
    void onStart() override { TakeSizeOf(*menuBahasaAktif); }

    PicturePtr menuBahasaAktif;   ///< the button of the chosen language
};
