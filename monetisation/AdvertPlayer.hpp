#pragma once
#include <array>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/core.hpp"

class Progress;
class Widget;

enum class AdvertFormat { Banner, SmartBanner, SquareBanner, Interstitial, Rewarded };
enum class AdvertPlace { Top, Bottom, Centre };

/// What an advert network tells about an advert. A spot ends with Closed, after RewardEarned when it is a rewarded one
/// and was seen whole. A banner is Opened when it appears, and Closed when the player is back from a click on it.
enum class AdvertEvent { Loaded, FailedToLoad, Opened, FailedToShow, Clicked, RewardEarned, Closed };

struct AdvertOrder {
    AdvertFormat format;
    std::string unit;         ///< the network's name for this kind of advert in this game
    std::string extra = {};   ///< "npa=1"
};

/// One advert, from its order to its end. It belongs to whoever ordered it: dropped, it tells nothing any more, and a
/// banner is gone from the screen.
struct Advert {
    enum class Stage { Loading, Loaded, Showing, Spent };
    AdvertOrder order;
    std::function<void(AdvertEvent)> tell;
    Stage stage = Stage::Loading;
    AdvertPlace place = AdvertPlace::Top;   ///< of a banner
    bool wanted = false;                    ///< a banner is seen while it is loaded and wanted

    bool isBanner() const { return order.format <= AdvertFormat::SquareBanner; }
};
using AdvertPtr = std::shared_ptr<Advert>;

/// Stands in for all advert networks: shows banners and plays spots of the game's own brands. A spot runs in real time
/// while the game stands still. Nothing leaves the machine. When to load and what to pay are the rules of those who
/// order.
class AdvertPlayer : public Component {
public:
    static inline Instance<AdvertPlayer> instance;
    static constexpr float kSpot_s = 5;

    /// Videos for those who ask for one always. Banners and interstitials once the operator has units of his own.
    static bool Has(AdvertFormat format);
    [[nodiscard]] AdvertPtr Load(AdvertOrder order,
                                 std::function<void(AdvertEvent)> tell);   ///< answers in a later frame
    void Play(const AdvertPtr& spot);   ///< fails for one that is not loaded, and while another plays
    bool IsPlaying() const { return playing.running(); }
    AdvertPtr BannerOnShow(AdvertFormat format) const { return bannerOnShow[size_t(format)].lock(); }
    void Klik_Skip();

    // ---- the development switch: what real networks do
    enum class Supply { Ready, Empty, Failing };
    void SetSupply(Supply kind, float late_s = 0);   ///< anything but a ready one also ends what waits to be played
    void Click();                                    ///< on all that is shown. Our brands have no page to lead to
    static void AddCommands();                       ///< for the test channel

    void onUpdate() override;

    // ---- of the scene
    Ref<Object> window, rewardHint, skipButton, closeButton;
    Ref<Widget> stage, emblem, brand, slogan, board, countdown;
    Ref<Progress> progress;
    std::vector<Ref<Widget>> bannerViews;   ///< by format

private:
    Routine Deliver(std::weak_ptr<Advert> ordered);
    Routine RunSpot(bool rewarded);
    void DressStage(bool rewarded);
    void PoseStage(float at_s);
    void TakeDown();
    void TellViewer(AdvertEvent event);
    void ShowBanner(AdvertFormat format);

    Supply supply = Supply::Ready;
    float loading_s = 0;
    std::vector<std::weak_ptr<Advert>> orders;   // oldest first
    std::weak_ptr<Advert> onShow;
    std::array<std::weak_ptr<Advert>, 3> bannerOnShow;   // by format
    std::array<AdvertPlace, 3> bannerPlaces{};
    size_t spotsShown = 0;   // the brands take turns
    Run playing;
    TimeHold standstill;
};
