/*
 * Gives the network wrappers their common tools. AdvertSlot passes orders to the advert player and
 * holds the advert it gets back, RewardReload times the next rewarded video, and the helpers of
 * AdvertNetwork turn advert events into analytics and payment. LoadFirstAdverts spaces out the
 * first loads and then sets initAdsDone.
 */
#include "monetisation/networks/AdvertNetwork.hpp"

#include "backend/client/FirebaseManagement.hpp"
#include "core/GlobalClass.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "monetisation/RewardManager_Script.hpp"

void AdvertSlot::Load(AdvertOrder order, Listener listener) {
    // Calling an empty std::function throws, so a missing listener becomes one that does nothing.
    if (!listener) listener = [](AdvertEvent) {};
    advert = AdvertPlayer::instance->Load(std::move(order), std::move(listener));
}

bool AdvertSlot::Play() {
    if (!IsLoaded()) return false;
    AdvertPlayer::instance->Play(advert);
    return true;
}

void AdvertSlot::MoveTo(AdvertPlace place) {
    if (advert) advert->place = place;
}

void AdvertSlot::SetVisible(bool visible) {
    if (advert) advert->wanted = visible;
}

bool RewardReload::IsDueAfter(float dt_s) {
    // Time counts only while a reload is planned. AfterShow starts the count at 0; AfterMiss
    // starts it at 65 - 10 = 55, which leaves 10 s.
    if (!isLoadRewardNext || (timeToLoadRewardNext += dt_s) <= kReload_s) return false;
    *this = {};
    // Clears the plan and the count together, so one plan gives true once.
    return true;
}

bool AdvertNetwork::Attempt(std::string_view complaint, const std::function<void()>& step) {
    try {
        step();
        return true;
    } catch (const std::exception& problem) {
        logLine(complaint, problem.what());
        return false;
    }
}

const char* AdvertNetwork::NameOf(AdvertEvent event, Reports reports) {
    const auto* report = std::ranges::find(reports, event, &AdvertSlot::Report::event);
    return report == reports.end() ? nullptr : report->name;
}

void AdvertNetwork::Report(AdvertEvent event, Reports reports) {
    if (const char* name = NameOf(event, reports)) InGameState_Script::FirebaseEventLogStatic(name);
}

void AdvertNetwork::PayOn(AdvertEvent event, const char* report) {
    // Other events end here, so a listener can hand over whatever it hears.
    if (event != AdvertEvent::RewardEarned) return;
    InGameState_Script::FirebaseEventLogStatic(report);
    RewardManager_Script::instance->Klik_Finished_Video_Ads();
}

std::string AdvertNetwork::UnitOrTest(const std::string& unit, std::string_view testUnit) {
    return GlobalClass::MODE_APP == GlobalClass::MODE_PRODUCTION ? unit : std::string(testUnit);
}

Routine AdvertNetwork::LoadFirstAdverts(std::function<void()> rewarded, std::function<void()> interstitial) {
    co_await Until(FirebaseManagement::IsReady);
    co_await GameSeconds(2);
    // Counted in game time from readiness, the rewarded video loads at 2 s, the interstitial at 12
    // s, and initAdsDone follows at 17 s.
    rewarded();
    co_await GameSeconds(10);
    interstitial();
    co_await GameSeconds(5);
    initAdsDone = true;
}
