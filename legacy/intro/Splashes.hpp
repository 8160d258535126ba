#pragma once
#include "legacy/intro/Fading.hpp"

/// A title over a background, shown for some seconds.
class TitleScreen : public FadingScreen {
public:
    void onStart() override;

    PicturePtr imgTitle, bgCover;
    float displayTitleTime = 0;              ///< s shown
    float widthCover = 0, heightCover = 0;   ///< of the title, pixels

protected:
    using FadingScreen::FadingScreen;
};

/// Shows only what its scene has, then starts the game.
class SplashManager : public TitleScreen {
public:
    SplashManager() : TitleScreen("Match") {}
    void onUpdate() override;
};

/// The first screen of the chain.
class SplashFeaturedManager : public TitleScreen {
public:
    SplashFeaturedManager() : TitleScreen("Sponsor") {}
    void onUpdate() override;
};

/// The sponsor's picture, or the title where there is none.
class SplashSponsorManager : public TitleScreen {
public:
    SplashSponsorManager() : TitleScreen("typing") {}

    PicturePtr CekPromoIklan() const;   ///< of the player's files, else of the game's
    void DrawPromo() const;
    /// Fetches the picture anew, once a day, from the site that the setting SPONSOR_SITE names.
    void updateSponsorServer();

    void onStart() override;
    void onUpdate() override;

    PicturePtr adaPromoIklan;           ///< the sponsor's picture as found at the start
    bool updateSponsorSukses = false;   ///< the last refresh went well

private:
    void BeforeLoading() override { UnlockSoundOff(); }
    Routine DownloadSponsor(std::string today);
};
