#include "monetisation/AdvertPlayer.hpp"

#include <algorithm>
#include <cmath>

#include "app/AudioManager_Script.hpp"
#include "engine/control/control.hpp"
#include "engine/ui/theme.hpp"
#include "engine/ui/widgets.hpp"

static auto advertPlayerExposed =
    Exposed<AdvertPlayer>("AdvertPlayer")
        .field("window", &AdvertPlayer::window)
        .field("stage", &AdvertPlayer::stage)
        .field("emblem", &AdvertPlayer::emblem)
        .field("brand", &AdvertPlayer::brand)
        .field("slogan", &AdvertPlayer::slogan)
        .field("board", &AdvertPlayer::board)
        .field("countdown", &AdvertPlayer::countdown)
        .field("progress", &AdvertPlayer::progress)
        .handler("Klik_Skip", &AdvertPlayer::Klik_Skip);

namespace {

/// The brands of the boards round the pitch.
constexpr struct Spot {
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
constexpr float kSpotCues_s[] = {kEmblemCue_s, kBrandCue_s, kSloganCue_s};

/// From 0 at its cue to 1, slowing down.
float Entrance(float at_s, float cue_s) {
    const float left = 1 - std::clamp((at_s - cue_s) / kEntrance_s, 0.0f, 1.0f);
    return 1 - left * left * left;
}

}   // namespace

AdvertPtr AdvertPlayer::LoadRewarded(std::function<void(AdvertEvent)> tell) {
    const auto advert = std::make_shared<Advert>();
    advert->tell = std::move(tell);
    start(Deliver(advert));
    return advert;
}

Routine AdvertPlayer::Deliver(std::weak_ptr<Advert> ordered) {
    co_await RealSeconds(loading_s);
    const AdvertPtr advert = ordered.lock();
    if (!advert) co_return;
    const bool filled = supply != Supply::Empty;
    advert->stage = filled ? Advert::Stage::Loaded : Advert::Stage::Spent;
    advert->tell(filled ? AdvertEvent::Loaded : AdvertEvent::FailedToLoad);
}

void AdvertPlayer::Show(const AdvertPtr& advert) {
    const AdvertPtr kept = advert;   // its owner may drop it while he is told
    if (kept->stage != Advert::Stage::Loaded || playing.running() || supply == Supply::Failing)
        return kept->tell(AdvertEvent::FailedToShow);
    kept->stage = Advert::Stage::Showing;
    onShow = kept;
    playing.restart(Play());
    kept->tell(AdvertEvent::Opened);
}

Routine AdvertPlayer::Play() {
    DressStage();
    standstill = slowTo(0);
    window->setActive(true);
    size_t chimes = 0;
    for (float at_s = 0; at_s < kSpot_s; at_s += Clock::realDelta) {
        PoseStage(at_s);
        if (chimes < std::size(kSpotCues_s) && at_s >= kSpotCues_s[chimes])
            AudioManager_Script::instance->PlayAudioStar(int(chimes++));
        co_await NextFrame();
    }
    TakeDown();
    TellViewer(AdvertEvent::RewardEarned);
    TellViewer(AdvertEvent::Closed);
}

void AdvertPlayer::Klik_Skip() {
    if (!playing.running()) return;
    playing.end();
    TakeDown();
    TellViewer(AdvertEvent::Closed);
}

void AdvertPlayer::TakeDown() {
    window->setActive(false);
    standstill.release();
    if (const AdvertPtr advert = onShow.lock()) advert->stage = Advert::Stage::Spent;
}

void AdvertPlayer::TellViewer(AdvertEvent event) {
    if (const AdvertPtr advert = onShow.lock()) advert->tell(event);
}

void AdvertPlayer::DressStage() {
    const Spot& spot = kSpots[spotsShown++ % std::size(kSpots)];
    stage->set("fill", spot.dye);
    stage->set("fill2", spot.darkDye);
    emblem->art(spot.emblem);
    brand->text(spot.brand);
    slogan->translate(spot.slogan);
    board->art(spot.board);
}

void AdvertPlayer::PoseStage(float at_s) {
    const float emblemIn = Entrance(at_s, kEmblemCue_s), brandIn = Entrance(at_s, kBrandCue_s),
                sloganIn = Entrance(at_s, kSloganCue_s);
    emblem->alpha(emblemIn);
    emblem->set("dy", text(80 * (1 - emblemIn) + 8 * std::sin(2.4f * at_s)));
    brand->alpha(brandIn);
    brand->set("dx", text(120 * (1 - brandIn)));
    slogan->alpha(sloganIn);
    slogan->set("dx", text(60 * (1 - sloganIn)));
    board->alpha(sloganIn);
    countdown->text(text(int(std::ceil(kSpot_s - at_s))));
    progress->value(at_s / kSpot_s);
}

void AdvertPlayer::AddCommands() {
    Control::command(
        "adverts", "adverts ready, adverts empty, adverts failing, adverts late 4", [](std::string_view how) {
            constexpr std::string_view kLate = "late ";
            float late_s = 0;
            check(how == "ready" || how == "empty" || how == "failing" ||
                      (how.starts_with(kLate) && exposed::parse(how.substr(kLate.size()), late_s)),
                  "adverts are ready, empty, failing, or late by some seconds");
            instance->supply = how == "empty" ? Supply::Empty : how == "failing" ? Supply::Failing : Supply::Ready;
            instance->loading_s = late_s;
        });
}
