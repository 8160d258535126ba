#include "tests/matches/WildUser.hpp"

#include <algorithm>
#include <cstdio>
#include <cstdlib>

#include "backend/server/backend.hpp"
#include "engine/device/web.hpp"
#include "engine/input/input.hpp"
#include "engine/physics/physics.hpp"
#include "engine/ui/probe.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/PitchReport.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/player/Player_Script.hpp"

namespace {
namespace wild {
constexpr int kFinger = 3;
constexpr float kPatience_s = 150;   // for a podium, the result and the way into the next match
constexpr const char* kKeys[] = {"Space",  "Space", "S",  "S", "D", "D", "A",  "W",    "E",    "Left Shift", "Escape",
                                 "Return", "P",     "F1", "1", "2", "3", "Up", "Down", "Left", "Right"};

/// How the names of buttons end that lead out of a page or on to the match. The first that is there is taken.
constexpr std::string_view kWaysOut[] = {
    "/no",    "/cancel", "/claim", "/resume", "/go-on", "/continue",     "/decline", "/real-match",
    "/start", "/skip",   "/close", "/back",   "/ok",    "/corner-cross", "/leave"};

/// For the computer's end and the right side: chance mirrors them.
constexpr struct {
    Vec3 place, velocity;
} kAwkwardBalls[] = {
    {{2.8f, 1, 54}, {0, 0, 20}},   // a goal
    {{2.8f, 1, 54}, {0, 0, 20}},   //
    {{1, 3.2f, 56.2f}, {}},        // on the net
    {{3.8f, 1, 53}, {0, 0, 15}},   // at the post
    {{3, 0.3f, 55}, {}},           // still on the goal line
    {{15, 0.3f, 55.2f}, {}},       //
    {{37.7f, 0.3f, 20}, {}},       // still on the touch line
    {{37, 1, 10}, {9, 0, 0}},      // a throw-in
    {{37, 1, 54}, {9, 0, 9}},      // over the flag
    {{20, 1, 54.5f}, {0, 0, 9}},   // a corner or a goal kick
    {{9, 1, 54.5f}, {0, 0, 9}},    //
    {{30, 9, 30}, {30, 12, 0}},    // over the boards
    {{0, 9, 48}, {0, 12, 30}},     //
    {{0, 0.3f, 42}, {}},           // before the goal
};

InGameState_Script& Game() { return *InGameState_Script::instance; }
bool IsInOpenPlay() { return Game().OnGameMode && Game().state == InGameState::PLAYING && Clock::scale == 1; }

/// Where something was seen first, and what it did.
struct Standing {
    Ref<Object> thing;
    Vec3 place;
    Player_State state{};

    /// A man may rest or keep watch on his spot for as long as the ball stays away.
    bool IsAlive() const {
        if (flatDistance(thing->position(), place) > 0.3f) return true;
        const auto* man = thing->get<Player_Script>();
        if (!man) return false;
        const bool atHome =
            state == Player_State::RESTING || (state == Player_State::GO_ORIGIN && man->isOnRestingState());
        return atHome || man->state != state || man->isOnPenjagaan || man->isPemainBlocker;
    }
};

void Connect(bool on) {
    WebRequest::online(on);
    backend.online(on);
}

template <class List>
const auto& AnyOf(const List& list, Chance& dice) {
    return list[dice.whole(0, int(std::size(list)) - 1)];
}

std::string Complaint(std::string_view what) {
    return text(what, " at ", Clock::real, " s, state ", int(Game().state), ", time scale ", Clock::scale,
                ", to press: ", exposed::json(Probe::tappable()), Game().OnGameMode ? PitchReport() : "");
}
}   // namespace wild
}   // namespace

std::string WildUser::Play(int fits) {
    setenv("PATH", "/nowhere", 1);   // no link that he presses may open a browser
    match_.user->setEnabled(false);
    for (int fit = 0; fit < fits; ++fit) {
        if (const auto wrong = Recover(); !wrong.empty()) return wild::Complaint(wrong);
        if (const auto wrong = WatchPlay(); !wrong.empty()) return wild::Complaint(wrong);
        HaveFit();
    }
    return faultsLogged() > 0 ? "a fault was logged" : "";
}

// ---- out of his senses

void WildUser::HaveFit() {
    using namespace wild;
    Tell("FIT");
    if (IsInOpenPlay() && dice_.whole(0, 2) == 0) ScorerTimeHUD::instance->timeMatch += dice_.real(0, 200);
    if (IsInOpenPlay() && dice_.whole(0, 3) > 0) MisplaceBall();
    Connect(dice_.whole(0, 4) > 0);
    Wait(dice_.real(0, 1) * dice_.real(0, 8));
    for (int left = dice_.whole(1, 40); left > 0; left -= Game().OnGameMode ? 1 : 3) {
        PressAnything();
        Wait(dice_.whole(0, 2) == 0 ? 0.01f : dice_.real(0, 0.7f));
    }
    Lift();
    hands_.LetGo();
    Wait(0.1f);
    if (!Game().OnGameMode) Connect(true);
}

void WildUser::PressAnything() {
    ++presses;
    const int kind = dice_.whole(0, 9);
    if (kind < 6) return TouchWidget();
    if (kind < 9) {
        const std::string key = wild::AnyOf(wild::kKeys, dice_);
        Tell(text("key ", key));
        return hands_.Press(key, dice_.real(0, 1) * dice_.real(0, 5));
    }
    hands_.Stick({dice_.real(-1, 1), dice_.real(-1, 1)});
}

/// Once, twice, or to stay there or be dragged until the next touch.
void WildUser::TouchWidget() {
    Lift();
    auto widgets = Probe::tappable();
    if (widgets.empty()) return;
    const std::string& widget = wild::AnyOf(widgets, dice_);
    const int how = dice_.whole(0, 5);
    Vec2 at = Probe::reach(widget).at;
    Tell(text("touch ", widget, " ", how));
    pressed.insert(widget);
    if (how == 0) at = {dice_.real(0, 1280), dice_.real(0, 800)};
    for (int touches = how == 1 ? 2 : 1; touches > 0; --touches) {
        Lift();
        Input::send(PointerEvent{PointerEvent::Down, wild::kFinger, at, {}});
        finger_ = at;
    }
    if (how == 2) Input::send(PointerEvent{PointerEvent::Move, wild::kFinger, at + Vec2{dice_.real(-40, 40), -20}, {}});
    if (how > 2 || how == 1) Lift();
}

void WildUser::Lift() {
    if (const auto at = std::exchange(finger_, {})) Input::send(PointerEvent{PointerEvent::Up, wild::kFinger, *at, {}});
}

void WildUser::MisplaceBall() {
    Sphere& ball = *wild::Game().sphere;
    if (ball.IsHeldByKeeper() || ball.isKinematicState) return;
    const auto& [place, velocity] = wild::AnyOf(wild::kAwkwardBalls, dice_);
    const float side = dice_.whole(0, 1) ? 1 : -1, end = dice_.whole(0, 1) ? 1 : -1;
    ball.Free();
    ball.SetPosition({place.x * side, place.y, place.z * end});
    ball.rgBody->velocity({velocity.x * side, velocity.y, velocity.z * end});
    Tell(text("ball to ", exposed::json(ball.position())));
}

void WildUser::Wait(float seconds) {
    (void)match_.RunUntil([this] { return hands_.Update(), false; }, seconds);
}

void WildUser::Tell(std::string_view what) const {
    if (tells) std::printf("%7.2f s  %.*s\n", Clock::real, int(what.size()), what.data());
}

// ---- in his senses

/// Until the match clock runs. Now and then the next fit comes on the way there.
std::string WildUser::Recover() {
    using namespace wild;
    for (const double end_s = Clock::real + kPatience_s; Clock::real < end_s;) {
        const auto time_before = ScorerTimeHUD::instance ? ScorerTimeHUD::instance->timeMatch : 0;
        Wait(0.7f);
        if (launching_ && !match_.wayIn->HasArrived()) continue;
        matches += std::exchange(launching_, false);
        if (IsInOpenPlay() && ScorerTimeHUD::instance->timeMatch > time_before && time_before > 0) return {};
        GoOn();
        const bool inABreak = Game().state == InGameState::ISTIRAHAT_BABAK;
        const bool mayHaveFit = !launching_ && !Probe::tappable().empty();   // a fit must not hide a dead end
        if (mayHaveFit && dice_.whole(0, inABreak ? 2 : 24) == 0) return {};
    }
    return "nothing leads on";
}

void WildUser::GoOn() {
    using namespace wild;
    const auto widgets = Probe::tappable();
    if (!Game().OnGameMode && std::ranges::count(widgets, "home/play") > 0) {
        launching_ = true;
        return match_.wayIn->PlayAnother();
    }
    if (Game().state == InGameState::PLAYING && Clock::scale > 0) hands_.Press("Up", 0.3f);   // a training waits for it
    const size_t first = dice_.whole(0, 3) == 0 ? dice_.whole(0, int(std::size(kWaysOut)) - 1) : 0;   // out of a circle
    for (const auto ending : std::span(kWaysOut).subspan(first))
        for (const auto& widget : widgets)
            if (widget.ends_with(ending) && Hands::Tap(widget)) return Tell(text("goes on by ", widget));
    if (!Game().OnGameMode) hands_.Press("Escape");
    const bool waitsForHim = !Game().OnGameMode || Clock::scale == 0;
    if (waitsForHim && dice_.whole(0, 9) == 0) TouchWidget(), Lift();   // a page whose way out he does not know
}

/// Now and then he plays in earnest for a while: the pad must be there, and nobody may stand for good.
std::string WildUser::WatchPlay() {
    using namespace wild;
    if (!IsInOpenPlay() || Game().onTrainingMode || dice_.whole(0, 1) > 0) return {};
    constexpr float kLongEnough_s = 20;
    std::vector<Standing> standing{{Game().sphere->object(), Game().sphere->position()}};
    Game().ForEachMan([&](Player_Script& man) { standing.push_back({man.object(), man.position(), man.state}); });
    bool sawStick = false, sawToolbar = false;
    match_.user->setEnabled(true);
    const bool interrupted = match_.RunUntil(
        [&] {
            std::erase_if(standing, std::mem_fn(&Standing::IsAlive));
            sawStick |= Probe::stick() != nullptr, sawToolbar |= Game().popupToolbar->active();
            return Game().state != InGameState::PLAYING || (standing.empty() && sawStick && sawToolbar);
        },
        kLongEnough_s);
    match_.user->setEnabled(false);
    if (interrupted) return {};
    return !standing.empty() ? standing.front().thing->name() + " never moves" : sawStick ? "no toolbar" : "no stick";
}
