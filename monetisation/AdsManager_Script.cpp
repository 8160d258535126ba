#include "monetisation/AdsManager_Script.hpp"

#include "core/SplashManager_Script.hpp"
#include "monetisation/RewardManager_Script.hpp"

constexpr float kLongestWaitForVideo_s = 10;

static auto advertsExposed =
    Exposed<AdsManager_Script>("AdsManager_Script")
        .field("popupWaiting", &AdsManager_Script::popupWaiting)
        .handler("Klik_CancelReward", &AdsManager_Script::Klik_CancelReward);

void AdsManager_Script::ShowReward(int /*placement*/) {
    if (IsRewardUnderWay()) return;
    rewarded = AdvertPlayer::instance->LoadRewarded([this](AdvertEvent event) { HearOfReward(event); });
    waiting.restart(WaitForReward());
}

/// The game waits with the player: a video never bursts in on a match that has gone on.
Routine AdsManager_Script::WaitForReward() {
    standstill = slowTo(0);
    popupWaiting->setActive(true);
    co_await RealSeconds(kLongestWaitForVideo_s);
    GiveUpReward();
}

void AdsManager_Script::HearOfReward(AdvertEvent event) {
    switch (event) {
    case AdvertEvent::Loaded:       return AdvertPlayer::instance->Show(rewarded);
    case AdvertEvent::Opened:       return EndWait();
    case AdvertEvent::FailedToLoad:
    case AdvertEvent::FailedToShow: return GiveUpReward();
    case AdvertEvent::RewardEarned: rewarded.reset(); return RewardManager_Script::instance->Klik_Finished_Video_Ads();
    case AdvertEvent::Closed:       return rewarded.reset();
    }
}

void AdsManager_Script::EndWait() {
    waiting.end();
    standstill.release();
    popupWaiting->setActive(false);
}

void AdsManager_Script::Klik_CancelReward() {
    EndWait();
    rewarded.reset();
}

void AdsManager_Script::GiveUpReward() {
    toast("UI_NO_VIDEO");
    Klik_CancelReward();
}
