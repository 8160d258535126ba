#include <cmath>

#include "backend/files/StorageManager_Script.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"
#include "engine/base/bitmap.hpp"
#include "engine/device/folders.hpp"
#include "engine/render/surface.hpp"
#include "engine/ui/widget.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "monetisation/Iklan.hpp"

// The sponsors' strip, and three advert displays of the controller that nothing switches on.

/// Shows the next of the four frames of the crowd's picture, 20 a second.
void InGameState_Script::UpdatePenonton() {
    const int index = int(Clock::now * _fps) % (_uvTieX * _uvTieY);
    if (index == _lastIndex) return;
    _size = {1 / float(_uvTieX), 1 / float(_uvTieY)};
    penontonMaterial->offset = {float(iX) * _size.x, 1 - _size.y * float(iY)};
    if (++iX / _uvTieX == 1) {
        if (_uvTieY != 1) ++iY;
        iX = 0;
        if (iY / _uvTieY == 1) iY = 1;
    }
    _lastIndex = index;
}

void InGameState_Script::InitBannerIntersLokal() {
    if (iklanScreen && timeToDisplayBanner <= 45) return;
    const int index = (GlobalClass::getUrutanBanner(0) + 1) % 3;
    iklanScreen = StorageManager_Script::ByteArrayToSprite(text("Banner/Banner/iklan_banner_", index));
    GlobalClass::setUrutanBanner(index);
    iklanScreenUrutan = index;
    timeToDisplayBanner = 0;
}

/// Reads the sponsor's picture once; nobody shows it.
Routine InGameState_Script::coRestoreImageSponsor() {
    const std::string file = StorageManager_Script::FindImage(false, "sponsor-tolvash.png");
    if (!file.empty()) co_await onWorker([file] { return readImage(file); });
}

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
    const bool picture = Utiliti::length(advert.gambar) > 5, message = Utiliti::length(advert.pesan) > 5;
    if (!picture && !message) return;
    if (picture && message) {
        if (!advert.isGambarLokal()) Iklan::RefreshIklanImage();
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
