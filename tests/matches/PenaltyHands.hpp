#pragma once
#include "core/Utiliti.hpp"
#include "engine/ui/probe.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "tests/matches/Hands.hpp"
#include "tests/matches/MatchBench.hpp"

/// Somebody who takes and keeps penalties with the keyboard.
class PenaltyHands {
public:
    struct Way {
        float aim_m;    ///< from the goal's middle; to the left and the right in turn
        float hold_s;   ///< the shoot button
        bool dives;     ///< a moment after he has seen where the ball goes
    };
    static constexpr Way kWell{3, 0.3f, true}, kBadly{0, 1, false};

    PenaltyHands(MatchBench& bench, Way way) : way(way), bench_(bench) {}

    void Hold(const std::string& key, float seconds) {
        hands_.Hold(key, true);
        bench_.Run(seconds);
        hands_.Hold(key, false);
        bench_.Run(0.03f);
    }
    /// Waits for that window's button.
    void GoOnAt(std::string_view window) {
        const std::string button = text("penalty-windows/", window, "/continue");
        bench_.Run(0.4f);
        bool tapped = false;
        check(bench_.RunUntil([&] { return tapped = tapped || Hands::Tap(button); }, 20), button, " does not come");
        bench_.Run(0.1f);
    }
    void AwaitControls() {
        check(bench_.RunUntil([&] { return game().pinaltiGameControl->active() || game().pinaltyLawanReady; }, 5),
              "no controls");
    }
    /// Up to the moment at which it is in or not. True: a goal.
    bool Kick() {
        AwaitControls();
        game().pinaltiTimKita ? Shoot() : Keep();
        check(bench_.RunUntil([&] { return game().pinaltiResultDone != 0; }, 15), "the kick has no outcome in step ",
              game().pinaltiGlobalStep, ", on offer: ", Utiliti::listToString(Probe::tappable(), " "));
        return game().pinaltiResultDone == 1;
    }
    void AwaitNextKick() {
        check(bench_.RunUntil([&] { return !game().pinaltiStarted; }, 15), "the kick hangs");
    }
    void PlayToTheEnd() {
        for (int kicks = 0; !game().pinaltiExecutionDone; ++kicks) {
            check(kicks < 40, "the shoot-out has no end");
            Kick();
            AwaitNextKick();
        }
    }

    Way way;

private:
    static InGameState_Script& game() { return *InGameState_Script::instance; }
    static float AimedAside() {
        const Vec3 shot = game().pinaltiTargetKita - game().pinaltiTitikPutih->position();
        return std::fabs(shot.x / shot.z) * 11;
    }
    void Shoot() {
        const std::string key = ++shots_ % 2 == 0 ? "Left" : "Right";
        hands_.Hold(key, way.aim_m > 0);
        check(bench_.RunUntil([&] { return AimedAside() >= way.aim_m; }, 3), "the aim does not move");
        hands_.Hold(key, false);
        Hold("Space", way.hold_s);
    }
    void Keep() {
        check(bench_.RunUntil([&] { return game().pinaltiGlobalStep == 1; }, 9), "the computer does not shoot");
        if (!way.dives) return;
        bench_.Run(0.15f);
        const float aside_m = game().sphere->position().x;
        Hold(aside_m < -0.15f ? "Q" : aside_m > 0.15f ? "E" : "W", 0.03f);
    }

    MatchBench& bench_;
    Hands hands_;
    int shots_ = 0;
};
