#pragma once
#include <functional>
#include <memory>
#include <string_view>

#include "engine/core.hpp"

class Progress;
class Widget;

/// What an advert network tells about an advert. A spot ends with Closed, after RewardEarned when it was seen whole.
enum class AdvertEvent { Loaded, FailedToLoad, Opened, FailedToShow, RewardEarned, Closed };

/// One advert, from its order to its end. It belongs to whoever ordered it: dropped, it tells nothing any more.
struct Advert {
    enum class Stage { Loading, Loaded, Showing, Spent };
    Stage stage = Stage::Loading;
    std::function<void(AdvertEvent)> tell;
};
using AdvertPtr = std::shared_ptr<Advert>;

/// Stands in for all advert networks: plays spots of the game's own brands, in real time, while the game stands still.
/// Nothing leaves the machine. When to load and what to pay are the rules of those who order.
class AdvertPlayer : public Component {
public:
    static inline Instance<AdvertPlayer> instance;
    static constexpr float kSpot_s = 5;

    [[nodiscard]] AdvertPtr LoadRewarded(std::function<void(AdvertEvent)> tell);   ///< answers in a later frame
    void Show(const AdvertPtr& advert);   ///< fails for one that is not loaded, and while another plays
    void Klik_Skip();

    // ---- the development switch: what real networks do
    enum class Supply { Ready, Empty, Failing };
    Supply supply = Supply::Ready;
    float loading_s = 0;
    static void
    AddCommands();   ///< for the test channel: adverts ready, adverts empty, adverts failing, adverts late 4

    // ---- of the scene
    Ref<Object> window;
    Ref<Widget> stage, emblem, brand, slogan, board, countdown;
    Ref<Progress> progress;

private:
    Routine Deliver(std::weak_ptr<Advert> ordered);
    Routine Play();
    void DressStage();
    void PoseStage(float at_s);
    void TakeDown();
    void TellViewer(AdvertEvent event);

    std::weak_ptr<Advert> onShow;
    size_t spotsShown = 0;   // the brands take turns
    Run playing;
    TimeHold standstill;
};
