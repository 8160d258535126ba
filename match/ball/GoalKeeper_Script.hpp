#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/core.hpp"
#include "match/attic/GoalKeeper_Attic.hpp"
#include "match/ball/GoalKeeper_Fields.hpp"
#include "match/engine/MatchBasics.hpp"
#include "match/player/ResultHelper.hpp"

class BallBody;

/// A goalkeeper: guards his goal, reads shots, dives, comes out, holds the ball and gives it away.
/// A save has a side (-1 his left, 0 straight, +1 his right) and a height (0 low, 1 middle, 2 upper).
class GoalKeeper_Script
    : public KeeperAttic,   // the engine's Component, with what nothing calls
      public ShotSignal,
      public KeeperLinks,
      public KeeperMotion,
      public KeeperSortie,
      public KeeperSave,
      public KeeperHolding,
      public KeeperReactions,
      public KeeperClips,
      public KeeperAnimation,
      public KeeperLabels,
      public KeeperTesting {
public:
    static constexpr int order = update_order::kKeepers;
    using enum GoalKeeper_State;
    static constexpr std::string_view TAG_KIPER_LAWAN = tags::kKeeperLawan;
    using KeeperAttic::PlayAnimator_Running, KeeperAttic::UpdateKecepatanKiper;   // other forms of those below

    Vec3 position() const { return object().position(); }

    // ---- state (GoalKeeper_Script.cpp)
    void ResetForMatch();   ///< forgets what he did in the last match, and its shot signal
    void SetState(GoalKeeper_State next);
    void ChangeState();
    void ChangeStateAnimationGoOrigin(GoalKeeper_State mode, Vec3 target);   ///< only notes them: callers set `state`
    void EnableCollider(bool on);
    void LearnTheirCurl();
    bool HasSecuredBall() const;                 ///< it is in his hands, or he is taking it
    bool KeepsCatch() const;                     ///< the same in a golden moment, which ends with it
    bool isOnPegangBola() const;                 ///< the same, or it has touched him and he may yet take it
    bool isOnPegangBola_UpDanPassHand() const;   ///< he holds or throws it
    void ResetActionDll();                       ///< ends a save and puts him on his spot
    /// Tells both keepers of a shot. One from open play also gives the place it was struck from.
    static void RaiseShotSignal(std::string_view teamTag);
    static void RaiseShotSignal(std::string_view teamTag, Vec3 from, float seenComing_s = 0);

    // ---- penalties and challenges (GoalKeeper_Reactions.cpp)
    void SetKiperAfterActionBeud(bool val);
    void PlayAnimator_KiperBahagia();
    void PlayAnimator_KiperSedih();

    // ---- standing and walking (GoalKeeper_Movement.cpp)
    void UpdateKecepatanKiper();
    bool AnimateMovement_New(Object& obj, Vec3 posisiPrev, Vec3 posisiAwal, Vec3 posisiNext, Vec3 bolaStart,
                             Vec3 bolaEnd);   ///< false: the caller runs forward as usual
    void LookAtCustom(Object& source, Vec3 target);
    static float GetArah(const Object& obj, Vec3 point);   ///< degrees from its facing to the point; negative: left
    float GetAngle(Vec3 point) const { return GetArah(object(), point); }
    void StabilizePosisiPemain();
    bool IsBolaDiantaraDanDekatGawangSendiri() const;   ///< a carrier comes towards his goal
    static bool isInBatas(float xVal, float xMin, float xMax) { return xMin <= xVal && xVal <= xMax; }
    bool isOnAreaKiper(Vec3 pos) const;

    // ---- whom he gives the ball to (GoalKeeper_Delivery.cpp)
    int GetSasaranPassHandTerdekat() const;   ///< number of the team-mate nearest to the ball
    Vec3 GetPemainTerdekat() const;           ///< place of a free team-mate, or above the centre spot
    bool IsLagiSendirianAman() const;         ///< no outfield player is within 7 m of the ball

    // ---- where the ball will be (GoalKeeper_Prediction.cpp)
    /// Three places for each of `steps`, without ground, goals and men.
    static std::vector<Vec3> Plot(const BallBody& body, Vec3 from, Vec3 velocity, int steps);
    Vec3 GetPrediksiBola(float zTarget) const;   ///< where it passes that depth within his reach
    bool bolaMengarahKeKiper() const;            ///< it will be behind him within a second

    // ---- saves (GoalKeeper_Dives.cpp)
    void SetArahGerakanBasedOnTrigger(int arah, int bolaBawah);   ///< starts one, unless one runs
    void KiperAction_Animator(int bolaBawah, int arah);           ///< one frame of it
    void KiperActionAfter_Animator(std::string_view anim, bool animToCatchTheBall,
                                   bool waitForBolaLewatKiperOrElapsedTime);
    void SetKiperOnActionStep(int step);
    void EnableTriggerLong(bool val);
    void EnableTriggerShort(bool val);
    bool isOnJumpActions() const;   ///< in a dive to a side
    void ResetSlowMotionKiper();
    void SetTimeScale(float val);   ///< his own hold on game time; 1 lets go

    // ---- clips (GoalKeeper_Animation.cpp)
    void PlayAnimator_Custom(std::string_view anim);
    void PlayAnimator_Custom_DirectFast(std::string_view clip);   ///< at once, from whatever he does
    void SetPeralihanStateAnimator(std::string_view clip);
    void SetParamAnimator(std::string_view key, bool val);
    void NormalizeTransisiAll();
    /// One frame in the hub. Only RUNNING moves him, along his facing.
    void AnimateRunningBlend(RUNNING_STATE val, float kecepatanKiperCurrent, bool forceReset = false);
    void AnimateRunningBlend(RUNNING_STATE val) { AnimateRunningBlend(val, kecepatanKiper); }
    void SetStateAnimateRunningBlend(RUNNING_STATE val);
    void ResetRunningBlend(RUNNING_STATE stateAnim);
    void PlayAnimator_RestGuard(bool /*directAnimPose*/ = false) { AnimateRunningBlend(RUNNING_STATE::IDDLE_GUARD, 0); }
    void PlayAnimator_Rest(bool /*directAnimPose*/ = false) { AnimateRunningBlend(RUNNING_STATE::IDDLE, 0); }
    void PlayAnimator_Running() { AnimateRunningBlend(RUNNING_STATE::RUNNING); }
    void PlayAnimator_Running_OnlyAnim() { AnimateRunningBlend(RUNNING_STATE::RUNNING_ANIM_ONLY); }
    /// `kiri` is the left of whoever faces him.
    void PlayAnimator_Kepiting(bool kiri) { PlayAnimator_Custom(kiri ? animasiKepitingKanan : animasiKepitingKiri); }
    float GetNormalizedTime_Animator(std::string_view animasi) const;   ///< 0 in a transition, -1 when not current
    bool IsCurrentState_Animator(std::string_view namaVal) const;
    bool IsPlaying_Animator(std::string_view namaVal) const;

    // ---- over his head, and his logs (GoalKeeper_Labels.cpp)
    void ShowBubbleExpreso(std::string pesan, int tipe, float durasi);
    void HideBubbleExpresso();
    void UpdateContentBubble(std::string_view pesan);
    void UpdateBubbleExpreso();
    void ShowKerlapKerlipAtasKepala();
    void DrawPlayerName();
    void EnablePlayerName(bool val);
    Routine ValidateFOV_Async();
    static void LogWrite(std::string_view message);
    void WriteLog(std::string_view data) const;

    // ---- for developers (GoalKeeper_Testing.cpp)
    void Testing_SetUp(Vec3 from, Vec3 arah);
    void Testing_OnGoing();   ///< one frame of the round
    void testKiperAction();   ///< dives for testPosisiBola

    void onEnable() override;
    void onStep() override;
    void onUpdate() override;
    void onPose() override;
    void onContactBegin(Object& other, Vec3 point, Vec3 relativeVelocity) override;

    GoalKeeper_State state = GoalKeeper_State::RESTING;
    GoalKeeper_State prevState = GoalKeeper_State::RESTING;   ///< at the last check for a change
    bool isTemporaryDisable = false;                          ///< the match controller is resetting him

private:
    Routine StartAsync();
    void ClearOverhead();   ///< ends bubble and sparkle before their time
    Routine ShowBubbleExpreso_Async(std::string pesan, int tipe, float durasi);
    Routine ShowKerlapKerlipAtasKepala_Async();
    Run bubbleRun, sparkleRun;   ///< the newest call owns the bubble and the sparkle
    TimeHold slowMotion;
};
