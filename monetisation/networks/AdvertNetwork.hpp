#pragma once
#include <functional>
#include <initializer_list>
#include <string>
#include <string_view>

#include "engine/core.hpp"
#include "monetisation/AdvertPlayer.hpp"

/// The advert of one kind that a network has in hand, or none.
class AdvertSlot {
public:
    /// The analytics event that tells of something that happened to it.
    struct Report {
        AdvertEvent event;
        const char* name;
    };
    using Listener = std::function<void(AdvertEvent)>;

    void Load(AdvertOrder order, Listener listener = {});   ///< in place of the one before
    void Release() { advert.reset(); }
    bool IsEmpty() const { return !advert; }
    bool IsLoading() const { return advert && advert->stage == Advert::Stage::Loading; }
    bool IsLoaded() const { return advert && advert->stage == Advert::Stage::Loaded; }
    const AdvertOrder& Order() const { return advert->order; }

    bool Play();   ///< a spot. False when none is loaded
    void MoveTo(AdvertPlace place);
    void SetVisible(bool visible);   ///< a banner, from when it is loaded

private:
    AdvertPtr advert;
};

/// A rewarded video is loaded anew 65 s after one was shown, and 10 s after one was missed. On game time.
struct RewardReload {
    bool isLoadRewardNext = false;
    float timeToLoadRewardNext = 0;

    void AfterShow() { *this = {true, 0}; }
    void AfterMiss() { *this = {true, kReload_s - kRetry_s}; }
    bool IsDueAfter(float dt_s);   ///< once

private:
    static constexpr float kReload_s = 65, kRetry_s = 10;
};

/// What the wrappers of all networks share. Each keeps its own rules of loading and showing on the advert player.
class AdvertNetwork : public Component {
public:
    /// False when the step failed, which is logged behind these words.
    static bool Attempt(std::string_view complaint, const std::function<void()>& step);

protected:
    using Reports = std::initializer_list<AdvertSlot::Report>;
    static const char* NameOf(AdvertEvent event, Reports reports);   ///< none: it is not reported
    static void Report(AdvertEvent event, Reports reports);
    static void PayOn(AdvertEvent event, const char* report);   ///< when it says that a video was seen whole
    static std::string UnitOrTest(const std::string& unit, std::string_view testUnit);   ///< by the kind of build

    /// Once the game is ready: a rewarded video, later an interstitial, and then the timers run.
    Routine LoadFirstAdverts(std::function<void()> rewarded, std::function<void()> interstitial);
    bool initAdsDone = false;

    std::string account;   ///< with the network: never logged
};
