#include "engine/ui/ui.hpp"
#include "engine/ui/widget.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/BubbleExpreso.hpp"

namespace {

/// On a part of the display: it fades while the ball or the user's man is behind it.
class MakesWay : public Component {
public:
    bool onlyInPlay = false;     ///< it also goes for reactions, celebrations, breaks and the menu
    bool forBubbles = false;     ///< it also fades while somebody speaks behind it
    bool underLineUps = false;   ///< it goes while a kick-off waits, for the big scoreboard lies there
    bool forMen = false;         ///< it grows faint while any man is behind it
    bool forShows = false;       ///< it goes for reactions and celebrations, until somebody reaches for it

    void onLate() override {
        if (!InGameState_Script::instance) return;
        const float aim = IsOutOfPlace() ? 0 : HidesShow() ? kUnseen : IsInTheWay() ? kFaded : HidMan() ? kFaint : 1;
        if (strength_ == aim) return;
        strength_ = towards(strength_, aim, Clock::realDelta / kFade_s);
        object().get<Widget>()->alpha(strength_);
    }

private:
    static constexpr float kFaded = 0.18f, kFaint = 0.45f, kFade_s = 0.3f;
    static constexpr float kUnseen = 0.002f;   // but there: its keys go on working
    static constexpr float kMargin = 36;       // units: it is gone before they arrive

    /// Not in a lesson or at a corner either: its panel and the taker stand just where the map is.
    static bool IsPlayed() {
        const auto& match = *InGameState_Script::instance;
        const InGameState state = match.state;
        const bool inLesson = match.parentTrainingHelper_Skip && match.parentTrainingHelper_Skip->active();
        const bool atCorner = state >= InGameState::CORNER && state < InGameState::CORNER_DONE;
        if (inLesson || atCorner || match.isOnSceneKhusus()) return false;
        return state != InGameState::GOAL && state != InGameState::ISTIRAHAT_BABAK && state != InGameState::MENU_GAME;
    }
    /// On the near side the thrower stands just where the map is.
    bool HidesThrow() const {
        const InGameState state = InGameState_Script::instance->state;
        return state >= InGameState::THROW_IN && state < InGameState::THROW_IN_DONE && HidesPlay();
    }
    bool IsOutOfPlace() const {
        return (onlyInPlay && (!IsPlayed() || HidesThrow())) ||
               (underLineUps && InGameState_Script::instance->popupKickOff->active());
    }
    bool HidesShow() {
        const auto& match = *InGameState_Script::instance;
        const bool show = match.state == InGameState::GOAL || match.isOnSceneKhusus();
        if (!show) showBegan_s_ = Clock::real;
        return forShows && show && Clock::real - Ui::pointerQuiet_s() <= showBegan_s_ + kShotIsOver_s;
    }
    bool IsInTheWay() const { return (HidesPlay() || HidesBubble()) && !HasFocus(); }
    bool HasFocus() const { return Ui::focused() && Ui::focused()->object().isBelow(object()); }
    bool HidesPlay() const {
        const auto& match = *InGameState_Script::instance;
        if (!match.OnGameMode || Clock::scale == 0) return false;
        const Rect room = Room();
        const Vec3 ball = match.sphere->object().position();   // over a thrower's head: he stands below it
        return Covers(room, ball) || Covers(room, flat(ball)) || CoversMan(room, match.sphere->inputPlayer);
    }
    /// A moment ago, too: it does not flicker while one after the other runs by.
    bool HidMan() {
        const auto& match = *InGameState_Script::instance;
        if (!forMen || !match.OnGameMode) return false;
        const auto covers = [room = Room()](const Ref<Object>& man) { return CoversMan(room, man); };
        if (std::ranges::any_of(match.players, covers) || std::ranges::any_of(match.oponents, covers))
            hidMan_s_ = Clock::real;
        return Clock::real - hidMan_s_ < kComesBack_s;
    }
    bool HidesBubble() const {
        return forBubbles && std::ranges::any_of(BubbleExpreso::shown, [this](const BubbleExpreso* said) {
                   return meet(said->bubble->placeOnScreen(), object().get<Widget>()->placeOnScreen());
               });
    }
    Rect Room() const { return object().get<Widget>()->placeOnScreen().grown(kMargin * Ui::scale()); }
    static bool Covers(Rect room, Vec3 place) {
        const auto point = Ui::onScreen(place);
        return point && room.holds(*point);
    }
    static bool CoversMan(Rect room, const Ref<Object>& man) {
        return man && Covers(room, man->position() + Vec3{0, 0.8f, 0});
    }

    static constexpr float kShotIsOver_s = 0.5f;   // until then the finger is still that of the shot
    static constexpr float kComesBack_s = 1;
    double showBegan_s_ = 0, hidMan_s_ = -kComesBack_s;
    float strength_ = 1;
};

auto makesWayExposed =
    Exposed<MakesWay>("MakesWay").FIELD(onlyInPlay).FIELD(forBubbles).FIELD(underLineUps).FIELD(forMen).FIELD(forShows);

}   // namespace
