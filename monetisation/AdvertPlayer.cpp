/*
 * Serves adverts from a built-in table of brands. It keeps weak pointers, so an advert lives as
 * long as its owner holds what Load returned. Load starts Deliver, which after the set delay tells
 * Loaded or FailedToLoad. Banners are then picked up by onUpdate, which looks every frame for a
 * loaded and wanted one per format. Spots wait for Play, which starts RunSpot; that holds game
 * time, poses the stage frame by frame and ends through TakeDown, as Klik_Skip does. Both kinds
 * take their brand from one shared counter.
 */
#include "monetisation/AdvertPlayer.hpp"

#include <algorithm>
#include <cmath>

#include "app/AudioManager_Script.hpp"
#include "config/Settingan.hpp"
#include "engine/control/control.hpp"
#include "engine/ui/theme.hpp"
#include "engine/ui/widgets.hpp"
#include "monetisation/CustomApp_Script.hpp"

static auto advertPlayerExposed =
    Exposed<AdvertPlayer>("AdvertPlayer")
        .FIELD(window)
        .FIELD(rewardHint)
        .FIELD(skipButton)
        .FIELD(closeButton)
        .FIELD(bannerViews)
        .FIELD(stage)
        .FIELD(emblem)
        .FIELD(brand)
        .FIELD(slogan)
        .FIELD(board)
        .FIELD(countdown)
        .FIELD(progress)
        .HANDLER(Klik_Skip);

namespace {

/// The brands of the boards round the pitch.
constexpr struct Spot {
    // slogan is a translation key while brand is plain text; the two dyes become the ground's fill
    // and fill2. Banners leave board unused.
    const char *brand, *slogan, *emblem, *board, *dye, *darkDye;
} kSpots[] = {
    {"Ombak", "UI_SPOT_OMBAK", "spot-ombak", "boards/iklan-1", "indigo", "indigo2"},
    {"Kukuru", "UI_SPOT_KUKURU", "spot-kukuru", "boards/iklan-2", "red", "mengkudu2"},
    {"Rimba", "UI_SPOT_RIMBA", "spot-rimba", "boards/iklan-5", "leaf", "leaf2"},
    {"Loreng", "UI_SPOT_LORENG", "spot-loreng", "boards/iklan-3", "soga", "soga2"},
    {"Layang", "UI_SPOT_LAYANG", "spot-layang", "boards/iklan-6", "mengkudu", "mengkudu2"},
    {"Gamela", "UI_SPOT_GAMELA", "spot-gamela", "boards/iklan-7", "night3", "indigo2"},
};

// When each part of a spot comes in; each has its chime.
constexpr float kEmblemCue_s = 0, kBrandCue_s = 0.7f, kSloganCue_s = 1.6f, kEntrance_s = 0.6f;
// Must rise, because RunSpot waits for one cue at a time in this order. The index is also the
// number handed to PlayAudioStar.
constexpr float kSpotCues_s[] = {kEmblemCue_s, kBrandCue_s, kSloganCue_s};

/// From 0 at its cue to 1, slowing down.
float Entrance(float at_s, float cue_s) {
    // The clamp gives 0 before the cue and 1 from 0.6 s after it. Cubing what is left slows the
    // end: 0.3 s after the cue left is 0.5, so the result is already 1 - 0.125 = 0.875.
    const float left = 1 - std::clamp((at_s - cue_s) / kEntrance_s, 0.0f, 1.0f);
    return 1 - left * left * left;
}

void DressAs(const Spot& spot, Widget& ground, Widget& emblem, Widget& brand, Widget& slogan) {
    ground.set("fill", spot.dye);
    ground.set("fill2", spot.darkDye);
    emblem.art(spot.emblem);
    brand.text(spot.brand);
    slogan.translate(spot.slogan);
}

}   // namespace

bool AdvertPlayer::Has(AdvertFormat format) {
    return format == AdvertFormat::Rewarded || Settingan::getCustomAdmob() == CustomApp_Script::kOwnUnits;
}

AdvertPtr AdvertPlayer::Load(AdvertOrder order, std::function<void(AdvertEvent)> tell) {
    const auto advert = std::make_shared<Advert>(Advert{std::move(order), std::move(tell)});
    // Dropped adverts leave expired entries behind, which each new order clears. The others keep
    // their sequence, on which ShowBanner relies to find the latest.
    std::erase_if(orders, [](const auto& earlier) { return earlier.expired(); });
    orders.push_back(advert);
    start(Deliver(advert));
    return advert;
}

// Takes a weak pointer so that the wait does not keep a dropped advert alive.
Routine AdvertPlayer::Deliver(std::weak_ptr<Advert> ordered) {
    co_await RealSeconds(loading_s);
    const AdvertPtr advert = ordered.lock();
    if (!advert || advert->stage != Advert::Stage::Loading) co_return;
    // supply is read after the wait, so a switch made meanwhile still counts for this order. Under
    // Failing the advert does load; it is Play that refuses it.
    const bool filled = supply != Supply::Empty && Has(advert->order.format);
    // Set before the owner is told, so that a Play called from within his Loaded callback finds
    // the spot loaded.
    advert->stage = filled ? Advert::Stage::Loaded : Advert::Stage::Spent;
    advert->tell(filled ? AdvertEvent::Loaded : AdvertEvent::FailedToLoad);
}

// ---- banners --------------------------------------------------------------------------------------------------------

void AdvertPlayer::onUpdate() {
    // These formats come first in AdvertFormat, so their values 0 to 2 can index bannerViews,
    // bannerOnShow and bannerPlaces.
    for (const auto format : {AdvertFormat::Banner, AdvertFormat::SmartBanner, AdvertFormat::SquareBanner})
        ShowBanner(format);
}

/// Of those that are wanted, the latest.
void AdvertPlayer::ShowBanner(AdvertFormat format) {
    AdvertPtr banner;
    for (const auto& order : orders)
        if (AdvertPtr advert = order.lock();
            advert && advert->order.format == format && advert->wanted && advert->stage == Advert::Stage::Loaded)
            banner = std::move(advert);

    Widget& view = *bannerViews[size_t(format)];
    // Replaced even by null, so a banner that was hidden for a while counts as new: it takes the
    // next brand and is told Opened again.
    const AdvertPtr before = std::exchange(bannerOnShow[size_t(format)], banner).lock();
    view.show(banner != nullptr);
    if (!banner) return;
    if (banner != before || banner->place != bannerPlaces[size_t(format)]) {
        constexpr const char* kAnchors[] = {"top", "bottom", "center"};
        // The index expression also records the new place. kAnchors must follow the order of
        // AdvertPlace.
        view.set("at", kAnchors[size_t(bannerPlaces[size_t(format)] = banner->place)]);
    }
    // A banner that has merely moved keeps its brand and gets no second Opened.
    if (banner == before) return;
    DressAs(kSpots[spotsShown++ % std::size(kSpots)], *view.find<Widget>("ground"), *view.find<Widget>("emblem"),
            *view.find<Widget>("brand"), *view.find<Widget>("slogan"));
    banner->tell(AdvertEvent::Opened);
}

// ---- spots ----------------------------------------------------------------------------------------------------------

void AdvertPlayer::Play(const AdvertPtr& spot) {
    const AdvertPtr kept = spot;   // its owner may drop it while he is told
    // A refusal leaves the stage as it is, so a loaded spot turned away because another plays can
    // be tried again.
    if (kept->stage != Advert::Stage::Loaded || playing.running() || supply == Supply::Failing)
        return kept->tell(AdvertEvent::FailedToShow);
    kept->stage = Advert::Stage::Showing;
    onShow = kept;
    playing.restart(RunSpot(kept->order.format == AdvertFormat::Rewarded));
    kept->tell(AdvertEvent::Opened);
}

// The reward is told after the loop, so ending this routine early, as Klik_Skip does, forfeits it.
Routine AdvertPlayer::RunSpot(bool rewarded) {
    DressStage(rewarded);
    standstill = slowTo(0);
    window->setActive(true);
    size_t chimes = 0;
    for (float at_s = 0; at_s < kSpot_s; at_s += Clock::realDelta) {
        PoseStage(at_s);
        // At most one chime a frame: after a stall from 0.5 s to 2 s, the second and third come in
        // successive frames instead of together.
        if (chimes < std::size(kSpotCues_s) && at_s >= kSpotCues_s[chimes])
            AudioManager_Script::instance->PlayAudioStar(int(chimes++));
        co_await NextFrame();
    }
    // The window is closed and time released before the owner hears anything, so his callbacks
    // meet a running game.
    TakeDown();
    if (rewarded) TellViewer(AdvertEvent::RewardEarned);
    TellViewer(AdvertEvent::Closed);
}

void AdvertPlayer::Klik_Skip() {
    if (!playing.running()) return;
    playing.end();
    TakeDown();
    TellViewer(AdvertEvent::Closed);
}

// Works even if the owner has dropped the advert: the window and the hold on time do not depend on
// it. Spent makes a second Play of the same advert fail.
void AdvertPlayer::TakeDown() {
    window->setActive(false);
    standstill.release();
    if (const AdvertPtr advert = onShow.lock()) advert->stage = Advert::Stage::Spent;
}

// Looks the advert up anew for each event, so an owner who drops it on RewardEarned hears no
// Closed.
void AdvertPlayer::TellViewer(AdvertEvent event) {
    if (const AdvertPtr advert = onShow.lock()) advert->tell(event);
}

void AdvertPlayer::DressStage(bool rewarded) {
    // Counts 0 to 5 run through the six brands and 6 starts over. Banners advance the same count.
    const Spot& spot = kSpots[spotsShown++ % std::size(kSpots)];
    DressAs(spot, *stage, *emblem, *brand, *slogan);
    board->art(spot.board);
    rewardHint->setActive(rewarded);
    skipButton->setActive(rewarded);
    closeButton->setActive(!rewarded);
}

void AdvertPlayer::PoseStage(float at_s) {
    const float emblemIn = Entrance(at_s, kEmblemCue_s), brandIn = Entrance(at_s, kBrandCue_s),
                sloganIn = Entrance(at_s, kSloganCue_s);
    emblem->alpha(emblemIn);
    // Slides in from an offset of 80 while swaying by up to 8. At 0.3 s emblemIn is 0.875, which
    // leaves 10 of the slide.
    emblem->set("dy", text(80 * (1 - emblemIn) + 8 * std::sin(2.4f * at_s)));
    brand->alpha(brandIn);
    brand->set("dx", text(120 * (1 - brandIn)));
    slogan->alpha(sloganIn);
    slogan->set("dx", text(60 * (1 - sloganIn)));
    board->alpha(sloganIn);
    // Rounded up, it starts at 5 and shows 1 at 4.2 s. It does not reach 0, since RunSpot poses
    // the stage while at_s is below kSpot_s.
    countdown->text(text(int(std::ceil(kSpot_s - at_s))));
    progress->value(at_s / kSpot_s);
}

// ---- the development switch -----------------------------------------------------------------------------------------

void AdvertPlayer::SetSupply(Supply kind, float late_s) {
    supply = kind;
    loading_s = late_s;
    if (kind == Supply::Ready && late_s <= 0) return;
    // Waiting spots are spent silently; their owner learns of it when Play answers FailedToShow.
    // Banners stay.
    for (const auto& order : orders)
        if (const AdvertPtr advert = order.lock();
            advert && !advert->isBanner() && advert->stage == Advert::Stage::Loaded)
            advert->stage = Advert::Stage::Spent;
}

// A playing spot takes the click alone. Otherwise each banner on show gets Clicked and Closed in
// one go, as there is no page to come back from.
void AdvertPlayer::Click() {
    if (IsPlaying()) return TellViewer(AdvertEvent::Clicked);
    for (const auto& shown : bannerOnShow) {
        const AdvertPtr banner = shown.lock();
        if (!banner) continue;
        banner->tell(AdvertEvent::Clicked);
        banner->tell(AdvertEvent::Closed);
    }
}

void AdvertPlayer::AddCommands() {
    Control::command("adverts", "adverts ready, adverts empty, adverts failing, adverts late 4, adverts click",
                     [](std::string_view how) {
                         if (how == "click") return instance->Click();
                         constexpr std::string_view kLate = "late ";
                         float late_s = 0;
                         // The check also fills late_s: "late 4" gives 4, while the other words
                         // leave it at 0.
                         check(how == "ready" || how == "empty" || how == "failing" ||
                                   (how.starts_with(kLate) && exposed::parse(how.substr(kLate.size()), late_s)),
                               "adverts are ready, empty, failing, or late by some seconds");
                         instance->SetSupply(how == "empty"     ? Supply::Empty
                                             : how == "failing" ? Supply::Failing
                                                                : Supply::Ready,
                                             late_s);
                     });
}
