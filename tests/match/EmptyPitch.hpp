/*
 * Turns a running match into a bench for ball and keeper tests. The constructor must kick off and
 * run first, because the singletons that it then silences are taken from the match in progress.
 * Tests place a free ball with PutBall, or call Shoot, which lets SetUpShot bring the keepers to
 * guard before it strikes. After that they step time with Run and read the ball, the keepers or
 * IsInTheNet.
 */
#pragma once
#include <cmath>

#include "match/ball/GoalKeeper_Script.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/Banda_Script.hpp"
#include "match/engine/Corner_Script.hpp"
#include "match/engine/Goal_Script.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/player/Player_Script.hpp"
#include "tests/matches/MatchBench.hpp"

/// A match in play in which only ball and keepers act: the clock stands, the lines notice nothing, and the outfield
/// players wait in two rows in midfield until a test wakes one.
class EmptyPitch : public MatchBench {
public:
    EmptyPitch() : EmptyPitch(Headless()) {}
    explicit EmptyPitch(const Options& options) : MatchBench("idle", options) {
        KickOff();
        Run(3);
        match().setEnabled(false);
        ScorerTimeHUD::instance->setEnabled(false);
        SwitchOffAll<Goal_Script>(), SwitchOffAll<Corner_Script>(), SwitchOffAll<Banda_Script>();
        ball().ClearSphereOwnershipDkk();
        for (const auto& man : findAll<Player_Script>()) {
            man->setEnabled(false);
            // The shirt number spreads a row along x in steps of 6: number 0 stands at -27, number
            // 5 at 3.
            man->object().place({float(man->no) * 6 - 27, kStandingHeight, man->isPlayerKita ? -25.0f : 25.0f});
            man->EnableCollider(false);
            man->distanceToBola = 20_m;
        }
        PutBall({0, kStandingHeight, 0});
    }

    static InGameState_Script& match() { return *InGameState_Script::instance; }
    static Sphere& ball() { return *Sphere::instance; }
    /// `end` is the sign of his goal's z.
    static GoalKeeper_Script& keeperAt(float end) {
        return end < 0 ? *match().keeper_script : *match().keeper_oponent_script;
    }

    static void PutBall(Vec3 place, Vec3 velocity = {}) {
        // SetUpShot leaves the ball kinematic, so each placement frees it before a velocity is
        // given.
        ball().setKinematic(false);
        ball().rgBody->place(place);
        ball().Stop();
        ball().rgBody->velocity(velocity);
        ball().kecepatanBola = length(velocity);
    }

    /// The keeper is on guard for a ball that lies at `from`.
    void SetUpShot(Vec3 from) {
        GoalKeeper_Script& keeper = keeperAt(from.z);
        for (GoalKeeper_Script* either : {&keeperAt(-1), &keeperAt(1)}) {
            either->ResetForMatch();
            either->SetKiperAfterActionBeud(false);
            either->PlayAnimator_RestGuard();
            either->EnableCollider(true);
        }
        PutBall(from);
        ball().setKinematic(true);
        ball().isOnPassed = false;
        Run(0.1f);
        keeper.object().place(keeper.initial_Position);
        Run(0.6f);
    }

    /// Struck so that it would pass `target` without touching the grass.
    void Shoot(Vec3 from, Vec3 target, float speed) {
        SetUpShot(from);
        // Under linear drag, `fall` is the final falling speed and `reach_s` the time the way
        // would take without drag. With drag 0.1 and 20 m at 20 m/s, `reach_s` is 1 and `flight_s`
        // is -ln(0.9) / 0.1, about 1.05 s. The logarithm needs a drag above zero and drag *
        // reach_s below 1.
        const float drag = ball().rgBody->drag(), fall = -Physics::kGravity.y / drag;
        const float reach_s = flatDistance(from, target) / speed, flight_s = -std::log(1 - drag * reach_s) / drag;
        // Solves the height equation for the upward speed at which the ball is at target.y after
        // flight_s.
        const float rise = (target.y - from.y + fall * flight_s) / reach_s - fall;
        PutBall(from, atHeight(normalised(flat(target - from)) * speed, rise));
        constexpr float kCarriedFor_s = 1;
        GoalKeeper_Script::RaiseShotSignal(from.z < 0 ? tags::kPlayerLawan : tags::kPlayerKita, from, kCarriedFor_s);
    }

    static bool IsInTheNet() {
        const Vec3 place = ball().position();
        return std::abs(place.z) > 55.25f && std::abs(place.z) < 57 && std::abs(place.x) < kPost_x && place.y < kBar_y;
    }

private:
    static Options Headless() {
        Options options;
        options.headless = true;
        options.seed = 1;
        return options;
    }
    template <class T>
    static void SwitchOffAll() {
        for (const auto& component : findAll<T>()) component->setEnabled(false);
    }
};
