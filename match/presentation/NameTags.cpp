#include "engine/ui/ui.hpp"
#include "engine/ui/widgets.hpp"
#include "match/ball/GoalKeeper_Script.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/BubbleExpreso.hpp"
#include "match/player/Player_Script.hpp"

namespace {

/// Around the names over the men's heads: none lies over another man, and of the computer's team only who has the ball
/// is named. A name that has gone comes back once its place has been free for a while.
class NameTags : public Component {
public:
    void onLate() override {
        auto* match = InGameState_Script::instance.get();
        if (!match || !match->OnGameMode || !match->AreTeamsReady()) return;
        FindMen(*match);
        FindTakenPlaces(*match);
        Widget& banner = *match->popupPerformanceActivePlayer->get<Widget>();
        banner_ = banner.active() ? banner.placeOnScreen() : Rect{};
        const Sphere& ball = *match->sphere;
        size_t number = 0;
        for (const auto& team : {match->playersScript, match->oponentsScript})
            for (const auto& man : team)
                Show(*man, man->isPlayerKita || ball.owner_script.get() == man.get(), strengths_[number++]);
        const GoalKeeper_Script &ours = *match->keeper_script, &theirs = *match->keeper_oponent_script;
        Show(ours, true, strengths_[number++]);
        Show(theirs, theirs.isOnPegangBola(), strengths_[number]);
        HushBehindDisplay();
        HideBanner(banner);
        if (banner.active() && match->activePlayerShown) ClearMen(banner, match->activePlayerShown);
    }

private:
    static constexpr float kCovered = 0.12f;   // share of a man that a name may hide
    static constexpr float kFade_s = 0.15f, kComesBack_s = 0.5f;
    static constexpr float kButtonsHigh = 90;
    static constexpr float kAboveHair = 7;   // units: men are drawn larger than the rules know them
    struct Strength {
        float now = 1, set = 1;
        float free_s = kComesBack_s;   // how long its place has been free
    };
    struct Body {
        const Object* man;
        Rect place;   // in window pixels
    };

    static bool IsOneOf(const std::vector<Rect>& places, Rect place) {
        return std::ranges::any_of(places, [&](Rect other) { return meet(place, other); });
    }

    /// The score, and the goal that a shooter sees at the top of the picture, would cut through the words behind them.
    void HushBehindDisplay() const {
        for (const BubbleExpreso* said : BubbleExpreso::shown)
            said->object().get<Widget>()->alpha(IsOneOf(display_, said->bubble->placeOnScreen()) ? 0 : 1);
    }

    /// The banner of the man on the ball gives way to who calls for it, and to the display.
    void HideBanner(Widget& carrier) {
        const bool hides = IsOneOf(taken_, banner_) || IsOneOf(display_, banner_);
        const float now = towards(carrierStrength_, hides ? 0 : 1, Clock::delta / kFade_s);
        if (std::exchange(carrierStrength_, now) != now) carrier.alpha(now);
    }

    /// And it goes aside for who stands behind him.
    void ClearMen(Widget& banner, const Ref<Object>& carrier) {
        constexpr Vec2 kPlaces[] = {{0, 20}, {0, 44}, {-70, 4}, {70, 4}, {0, 66}};   // units from his head
        constexpr float kPace = 9;                                                   // share of the way left, a second
        const auto coversNobody = [&](Vec2 place) {
            const Vec2 way = (place - bannerPlace_) * Ui::scale();
            const Rect there{banner_.x + way.x, banner_.y - way.y, banner_.w, banner_.h};
            return std::ranges::none_of(
                bodies_, [&](const Body& body) { return body.man != carrier.get() && meet(there, body.place); });
        };
        if (!coversNobody(bannerGoes_)) {
            const auto free = std::ranges::find_if(kPlaces, coversNobody);
            bannerGoes_ = free == std::end(kPlaces) ? kPlaces[0] : *free;
        } else if (bannerGoes_ != kPlaces[0] && coversNobody(kPlaces[0])) {
            bannerGoes_ = kPlaces[0];
        }
        bannerPlace_ = mix(bannerPlace_, bannerGoes_, std::min(kPace * Clock::delta, 1.f));
        banner.follow(carrier, "Head", {0, 0.6f, 0}, bannerPlace_);
    }

    void FindMen(const MatchPitch& match) {
        bodies_.clear();
        const auto add = [this](const Object& man) {
            constexpr float kHigh_m = 1.9f, kWide = 0.36f;
            const auto feet = Ui::onScreen(atHeight(man.position(), 0)),
                       head = Ui::onScreen(atHeight(man.position(), kHigh_m));
            if (!man.active() || !feet || !head) return;
            const float high = feet->y - head->y;
            bodies_.push_back({&man, {feet->x - high * kWide / 2, head->y, high * kWide, high}});
        };
        for (const auto& team : {match.players, match.oponents})
            for (const auto& man : team) add(*man);
        add(*match.keeper);
        add(*match.keeper_oponent);
    }

    void FindTakenPlaces(const InGameState_Script& match) {
        taken_.clear();
        if (const auto& stick = match.BtnArahPemain) taken_.push_back(stick->placeOnScreen());
        for (const BubbleExpreso* said : BubbleExpreso::shown) taken_.push_back(said->bubble->placeOnScreen());
        display_.clear();
        for (const auto& part : {match.popupTargetShoot, match.popupScoreThin})
            if (const auto* widget = part ? part->get<Widget>() : nullptr; widget && widget->active())
                display_.push_back(widget->placeOnScreen());
    }

    /// Of another man, or it would lie under buttons, the stick, a speech bubble or the banner of who has the ball.
    template <class Man>
    bool IsInTheWay(const Man& man) const {
        const auto centre = Ui::onScreen(man.headTransform.position() + Vec3{0, 0.6f, 0});
        if (!centre) return false;
        const Vec2 size = man.playerName->sizeOnScreen();
        const Rect tag{centre->x - size.x / 2, centre->y - size.y / 2 - kAboveHair * Ui::scale(), size.x, size.y};
        if (tag.bottom() > Ui::size().y - kButtonsHigh * Ui::scale()) return true;
        if (IsOneOf(taken_, tag) || IsOneOf(display_, tag) || meet(banner_, tag)) return true;
        return std::ranges::any_of(bodies_, [&](const Body& body) {
            const Rect both = common(tag, body.place);
            return body.man != &man.object() && both.w * both.h > kCovered * body.place.w * body.place.h;
        });
    }

    template <class Man>
    void Show(const Man& man, bool named, Strength& strength) const {
        if (!man.playerNameEnabled || !man.playerName) return;
        if (Object& tag = man.playerName->object(); tag.local().position.y != kAboveHair)
            tag.localPosition({0, kAboveHair, 0});
        strength.free_s = named && !IsInTheWay(man) ? strength.free_s + Clock::delta : 0;
        strength.now = towards(strength.now, strength.free_s >= kComesBack_s ? 1 : 0, Clock::delta / kFade_s);
        if (std::exchange(strength.set, strength.now) != strength.now) man.playerName->alpha(strength.now);
    }

    std::vector<Body> bodies_;
    std::vector<Rect> taken_;     // by the stick and by what men say
    std::vector<Rect> display_;   // the score, and the goal that a shooter sees
    Rect banner_;                 // of the man on the ball
    std::array<Strength, 2 * (kOutfieldPlayers + 1)> strengths_;
    float carrierStrength_ = 1;
    Vec2 bannerPlace_{0, 20}, bannerGoes_{0, 20};
};

auto nameTagsExposed = Exposed<NameTags>("NameTags");

}   // namespace
