#pragma once
#include <string_view>

#include "engine/core.hpp"
#include "engine/physics/physics.hpp"
#include "match/ball/Sphere_Fields.hpp"
#include "match/engine/MatchBasics.hpp"

class InGameState_Script;
class Widget;

/// The ball: who carries it, the last kick, curled flights, its effects, and the choice of each side's active man.
/// It never decides who should have it: callers do.
class Sphere
    : public Component,
      public BallOwnership,
      public BallKick,
      public BallActivePlayers,
      public BallReadings,
      public BallCurl,
      public BallCurlTuning,
      public BallEffects {
public:
    static inline Instance<Sphere> instance;
    static constexpr int order = update_order::kBall;

    Vec3 position() const { return object().position(); }

    // ---- ownership and kicks (Sphere_Ownership.cpp)
    /// Gives the ball to a man, or frees it when both are none. A man is refused while a keeper holds the ball and
    /// while `kickFlagTime` runs.
    void setOwner(Ref<Object> player, Ref<Player_Script> script);
    /// The same without refusals; it leaves the records of earlier owners and of the last touch alone.
    void setOwnerUrgently(Ref<Object> player, Ref<Player_Script> script);
    void GiveTo(Player_Script& player);   ///< setOwner with his object and himself
    void Free() { setOwner(nullptr, nullptr); }
    void setOwner_Pencegahan();       ///< a kick leaves the foot: the free ball is hard to take
    void ClearSphereOwnershipDkk();   ///< no active men, no owner
    void ClearActivePlayers();
    Ref<Object> getOwner() const { return owner; }
    Ref<Player_Script> getOwnerScript() const { return owner_script; }
    bool IsHeldByKeeper() const;      ///< either keeper's isOnPegangBola
    bool IsSecuredByKeeper() const;   ///< either keeper's HasSecuredBall: men play on for what only bounces off him
    void KickAfterFlag() { kickFlagTime = 0.5f; }
    void KickAfterFlagFaster() { kickFlagTime = 0.3f; }
    /// Records a kick that marker and camera follow. The receiver may be none, the camera's target zero.
    void KickBola(bool isPass, Ref<Player_Script> kicker, Ref<Player_Script> receiver, Vec3 cameraTarget);
    void KickBola_SoundEffectMetaActivate(Ref<Player_Script> kicker, bool isPass);   ///< only for sound and holding
    void ResetDelayHold(bool onOwned, bool onFree);
    bool isAvailableToOwned() const { return delayHold_OnFree <= 0; }

    // ---- its body (Sphere.cpp)
    void ResetForMatch();   ///< forgets owners, kicks, active men and curl of the last match
    void setKinematic(bool on);
    void SetPosition(Vec3 place);
    void Stop();            ///< velocity and spin zero
    Vec3 RollsOn() const;   ///< about so much further, if nothing is in its way
    void LogWrite(std::string_view message) const;

    // ---- active men (Sphere_ActivePlayers.cpp)
    void ActivateNearestPlayer();
    void LeaveCarrierToNextMan(const Player_Script& beaten);   ///< whom a slide has taken out of the way
    void ActivateNearestOponent();
    Vec3 WhereMetBy(const Player_Script& man) const;         ///< rolling on, when he gets there
    bool IsComingToHeadOf(const Player_Script& man) const;   ///< if he jumps now

    // ---- curled shots (Sphere_Curl.cpp)
    /// A shot that was meant so also flies straight from too far out.
    bool IsCurled() const;
    /// Where its flight meets that depth, for somebody who sees that share of its bend.
    Vec3 ComesTo(float depth_z, float seenOfCurl) const;
    void SetStartBanana(Vec3 start, Vec3 target);   ///< right after the ball has been given its velocity
    /// Lets the started curl bend nearly all the way, and gives the velocity with which it then comes in at `inGoal`.
    /// The ball is kicked no further aside than `outermost`, and no higher than keeps it under the bar.
    Vec3 FitCurlTo(Vec3 inGoal, Vec3 outermost, float speed, float lift);
    void HitungDistanceBelok(SquaredDistance way, bool keeperChallenge);

    // ---- effects (Sphere_Effects.cpp)
    void enableFireballEffects(bool on);
    void enableFireballEffectsHigh(bool on);
    void enableTrail(bool on);
    void ApplySpecialEffects();
    void ResetSpecialEffects();

    void onWake() override;
    void onEnable() override;
    void onStep() override;
    void onUpdate() override;
    void onLate() override;
    void onEnter(Object& other) override;
    void onExit(Object& other) override;

    Ref<BallBody> rgBody;
    bool isKinematicState = false;   ///< moved only by code: set pieces, a keeper's hands
    Ref<InGameState_Script> inGame;
    Ref<Object> keeper, keeper_oponent;
    Ref<Object> shadowBall;
    bool DEBUG_POSITION_SET = false;   ///< logs every SetPosition
    bool test = false;                 ///< for developers: `info` shows the speed
    Ref<Widget> info;

private:
    Routine StartAsync();
    bool IsMatchReady() const;
    void GiveControlOf(Player_Script& man, float locked_s);   ///< to the user; the lock holds off other choices
    void BendFlight(float dt_s);   ///< curl, lifts and the forces of challenges (Sphere_Curl.cpp)
    void GatherEffects();          ///< (Sphere_Effects.cpp)
    void UpdateEffects();
};
