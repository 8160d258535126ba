
/*
 * Fills the sponsors' strip from the list of adverts that Iklan keeps. UpdateDisplayIklan has a
 * used or empty list refilled and hides the strip if there is still nothing in it. Otherwise Iklan
 * settles the current advert, and ShowAdvert puts it into one of three holders.
 */
#include "core/Utiliti.hpp"
#include "engine/render/surface.hpp"
#include "engine/ui/widget.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "monetisation/Iklan.hpp"

// The sponsors' strip, and three advert displays of the controller that nothing switches on.

void InGameState_Script::UpdateDisplayIklan() {
    if (Iklan::IsIklanAllDisplayedDoneOrEmpty()) Iklan::EnlistIklanCustom();
    if (Iklan::listIklanForDisplay.empty()) {
        Iklan::currentIklan = nullptr;
        templateBannerDisplayed = false;
        templateBanner->setActive(false);
        return;
    }
    Iklan::GetOrCheckCurrentIklan();
    if (iklanDisplayedIterasiPrev != Iklan::iklanDisplayIterasi) {
        iklanDisplayedIterasiPrev = Iklan::iklanDisplayIterasi;
        templateBannerContent->setActive(true);
    }
    if (Iklan::currentIklan) ShowAdvert(*Iklan::currentIklan);
}

/// With a picture, with a text, or with both.
void InGameState_Script::ShowAdvert(Iklan& advert) {
    // Five characters or fewer count as nothing: "Promo" alone is no message, and the strip then
    // keeps what it showed before.
    const bool picture = Utiliti::length(advert.gambar) > 5, message = Utiliti::length(advert.pesan) > 5;
    if (!picture && !message) return;
    if (picture && message) {
        if (!advert.isGambarLokal()) Iklan::RefreshIklanImage();
        // Asked again, since the refresh may have made the picture local.
        if (advert.isGambarLokal()) templateBannerMixedGambar->picture(advert.getGambarLokalSprite());
        templateBannerMixedPesan->text(advert.pesan);
    } else if (picture) {
        if (advert.isGambarLokal()) templateBannerImage->picture(advert.getGambarLokalSprite());
    } else {
        templateBannerText->text(advert.pesan);
    }
    templateBannerMixedHolder->setActive(picture && message);
    templateBannerImageHolder->setActive(picture && !message);
    templateBannerTextHolder->setActive(message && !picture);
}
