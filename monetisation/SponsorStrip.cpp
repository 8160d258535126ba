/*
 * Follows the match frame by frame and keeps the sponsors' strip in step with it. When match mode
 * begins, the adverts are saved, loaded again and their missing pictures fetched. During play,
 * Refresh runs about once a second: it charges the passed time to the advert on show, lets the
 * match choose what to display and sets templateBannerDisplayed. That flag lives in the match, and
 * onUpdate applies it to the strip at the end of the frame.
 */
#include "monetisation/SponsorStrip.hpp"

#include "backend/files/FileDownloadManager.hpp"
#include "engine/ui/widget.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "monetisation/Iklan.hpp"

constexpr float kStripRefresh_s = 1;

static auto sponsorStripExposed = Exposed<SponsorStrip>("SponsorStrip").HANDLER(Klik);

// clang-format off
static auto stripOfMatchExposed = Exposed<InGameState_Script>("InGameState_Script")
    .FIELD(templateBanner).FIELD(templateBannerContent).FIELD(templateBannerMixedHolder)
    .FIELD(templateBannerImageHolder).FIELD(templateBannerTextHolder).FIELD(templateBannerMixedGambar)
    .FIELD(templateBannerMixedPesan).FIELD(templateBannerImage).FIELD(templateBannerText);
// clang-format on

void SponsorStrip::Klik() { Iklan::Klik_Iklan(); }

void SponsorStrip::onUpdate() {
    InGameState_Script& match = *InGameState_Script::instance;
    // exchange stores the new mode and returns the old one, so inMatch is already the new value
    // when it is read on the right. The branch runs in the frame where match mode begins, not
    // where it ends.
    if (std::exchange(inMatch, match.OnGameMode) != match.OnGameMode && inMatch) {
        Iklan::save();
        Iklan::Load();
        FetchPictures();
    }
    if (!inMatch || match.state != InGameState::PLAYING) {
        match.templateBannerDisplayed = false;
    } else if ((sinceRefresh_s += Clock::delta) >= kStripRefresh_s) {
        // Passes on the time gathered, not a fixed second: frames of 0.4 s give a call with 1.2.
        // Time outside play is not gathered.
        Refresh(std::exchange(sinceRefresh_s, 0.0f));
    }
    match.templateBanner->setActive(match.templateBannerDisplayed);
}

void SponsorStrip::FetchPictures() {
    // The insert stands last, so an address is remembered only when its download starts, and two
    // adverts with one picture cause one download.
    for (const Iklan& advert : Iklan::listIklan)
        if (!advert.gambar.empty() && !FileDownloadManager::getInstance().getImageLocal(advert.gambar) &&
            fetched.insert(advert.gambar).second)
            start(FileDownloadManager::getImageServer2(*this, advert.gambar));
}

/// An advert counts against the limit of the hour when its turn is over.
void SponsorStrip::Refresh(float passed_s) {
    InGameState_Script& match = *InGameState_Script::instance;
    if (Iklan* shown = Iklan::currentIklan; shown && (shown->timeToDisplay += passed_s) > Iklan::kLongestTurn_s) {
        if (shown->display_mode == Iklan::DISPLAY_MODE_PERIODIC) Iklan::setKuotaPerJam();
        if (shown->display_mode == Iklan::DISPLAY_MODE_TIME_BASED) Iklan::setKuotaPerJamTertentu();
    }
    // The update comes after the quotas are charged, and currentIklan is read afresh below because
    // the advert may have changed.
    match.UpdateDisplayIklan();
    match.templateBannerDisplayed = Iklan::currentIklan != nullptr;
}
