#pragma once
#include <span>

#include "engine/core.hpp"
#include "match/ball/Player_Contacts.hpp"
#include "match/control/Player_Carrier.hpp"
#include "match/engine/MatchBasics.hpp"
#include "match/player/Player_Frame.hpp"
#include "match/player/Player_Motion.hpp"
#include "match/player/Player_Record.hpp"
#include "match/player/Player_Testing.hpp"
#include "match/player/ResultHelper.hpp"

/// One of the twenty outfield players: who he is, what he is doing, and how he does it.
class Player_Script
    :   // fields by theme
        // life cycle and frame
        public PlayerConstants,
        public PlayerIdentity,
        public PlayerReferences,
        public PlayerLife,
        public PlayerFrame,
        public PlayerKickOff,
        public PlayerAssistPasser,
        public PlayerErrands,
        public PlayerGoalJoy,
        public PlayerReaction,
        public PlayerDistances,
        // moving, turning and clips
        public PlayerClips,
        public PlayerMoving,
        public PlayerTurning,
        public Player_Testing,
        // passes, shots and assists
        // the user's carrier
        public PlayerCarrier,
        // the computer's carrier
        // places in the team, marking and tackles
        // ball contacts and detectors
        public PlayerContacts,
        public PlayerDetectors,
        // labels, bubbles and celebrations
        // challenges
        // the engine's part
        public Component {
public:
    static constexpr int order = update_order::kPlayers;

    // ==== life cycle and frame
    using enum Player_State;

    // ---- shorthands for all who write his behaviour
    Vec3 position() const { return object().position(); }
    Vec3 forward() const { return object().forward(); }
    bool HoldsBall() const;
    Vec3 BallOrCarrier() const;   ///< the carrier's place, or the ball's when it is free
    Vec3 GoalToAttack() const;
    Vec3 OwnGoal() const;
    bool IsEitherKeeperHolding() const;    ///< isOnPegangBola of one of the two
    bool IsEitherKeeperThrowing() const;   ///< isOnPegangBola_UpDanPassHand of one of the two
    /// This frame's step along his facing; negative: backwards. The usual factor 0.9 is the caller's.
    void MoveForward(float metresPerSecond);

    // ---- start-up and callbacks (Player_Script.cpp)
    void onEnable() override;
    void onStep() override;     ///< Player_Distances.cpp
    void onUpdate() override;   ///< Player_Frame.cpp
    void onLate() override;
    void onPose() override;   ///< Player_Turning.cpp: head and hand
    void ForgetLastMatch();   ///< every role, timer and clip request as it was before his first match
    void WriteLog(std::string_view data) override;   ///< silent unless the controller's debug switches ask for him
    bool IsLogging() const;                          ///< they do: ask before you build a text
    void LogWrite(std::string_view pesan) const;     ///< into the log manager's channel of this player
    std::string getInfo() const;                     ///< "PlayerTeam1:Budi[7]"

    // ---- states (Player_States.cpp)
    void UpdatePlayerState();                        ///< one step of the state machine
    void ChangePlayerState(Player_State stateVal);   ///< with what OPONENT_ATTACK and STOLE_BALL need at their start
    void HandBack();                                 ///< he has the ball: to CONTROLLING or OPONENT_ATTACK, by his team
    bool isOnRestingState() const;
    bool isOnRunningState() const;

    // ---- kick-off (Player_KickOff.cpp)
    void casePrepareKickOff();
    void caseKickOffer();
    void SetSTATE_PASSING_KickOff();

    // ---- questions and marks (Player_Distances.cpp)
    static bool isInBatas(float xVal, float xMin, float xMax) { return xMin <= xVal && xVal <= xMax; }
    bool isSedangShootAtauPassing() const;   ///< he is passing or shooting, or was in the last 2 s
    bool IsOnKiperPeralihanAction() const;   ///< the keeper of the ball's half holds it or is about to release it
    void SetStateOnGuard();
    void SetSceneKhususEvent(int peristiwa);   ///< starts his reaction to kEventMissed or kEventGoal

    // ==== moving, turning and clips
    // ---- clips (Player_Clips.cpp)
    /// The one way to a named state: names of walking, running and standing go to the hub, all others are clips.
    void PlayAnimator_Custom(std::string_view stateVal) override;
    void PlayAnimator_Custom_DirectFast(std::string_view clip);
    void PlayAnimator_Custom_LookAt_Start(std::string_view clip);   ///< a turning clip, at once
    void PlayAnimator_Custom_LookAt_End();                          ///< back to what it interrupted
    void PlayAnimator_Rest();                                       ///< an idle by match state and number
    void PlayAnimator_RestGuard();
    void PlayAnimator_Walking();   ///< the legs only, as all of these: the caller moves him
    void PlayAnimator_WalkingHappy();
    void PlayAnimator_WalkingSad();
    void PlayAnimator_Running();
    void PlayAnimator_RunningV2(float /*distance*/) { PlayAnimator_Running(); }
    void PlayAnimator_RunningSlow();
    void PlayAnimator_Backward();
    void PlayAnimator_Running_DirectAnim();
    void PlayAnimator_RunningFast();   ///< this one does move him
    void PlayAnimator_PauseOn(float time);
    void PlayAnimator_Resume();
    void SetParamAnimator(std::string_view key, bool val);
    void NormalizeTransisiAll();                                       ///< every parameter off
    void SetPeralihanStateAnimator(std::string_view clip);             ///< through the hub to that clip
    void SetParamsGoaler();                                            ///< before the scorer's celebration
    Routine AnimasiSlower(std::string animasi, float brenti = 0.5f);   ///< waits so many s, then plays it
    Routine AnimasiSlowerAfter(std::string animasi, float brenti);     ///< plays it, then waits
    /// -1 while another state is current, 0 in a transition, above 1 after its end.
    float GetNormalizedTime_Animator(std::string_view animasi) const override;
    bool IsCurrentState_Animator(std::string_view namaVal) const;
    bool IsPlaying_Animator(std::string_view namaVal) const;   ///< "the clip is running": current and before its end
    static bool isStateLastKnownIsPassOrShooting(std::string_view clip);
    static bool IsInAksiOf(std::string_view anim, std::span<const std::string_view> animSlowArr);

    // ---- the running blend (Player_RunningBlend.cpp)
    void AnimateRunningBlend(RUNNING_STATE val) override;   ///< once a frame: eases the blend and carries him forward
    /// One running step; he slows down near the target (a squared distance) unless he has or chases the ball.
    void AnimateRunningBlend_RunningWithDistance(float distance);
    void SetStateAnimateRunningBlend(RUNNING_STATE val);   ///< without entering the hub
    void SetStateAnimateRunningBlend_ForceUrgent(RUNNING_STATE val) { SetStateAnimateRunningBlend(val); }
    void ResetRunningBlend(RUNNING_STATE val);
    void SetRunningBlendOn(bool val);

    // ---- movement modes (Player_MovementModes.cpp)
    void ChangeStateAnimation(StateAnimation stateVal) { stateAnimationCurrent = stateVal; }
    void ChangeStateAnimationGoOrigin(StateAnimation stateVal, Vec3 to);
    void ChangeStateAnimationKejarTarget(StateAnimation stateVal, Vec3 targetVal);
    void ExecuteAnimation();                          ///< one frame of the applied mode
    bool IsDiharuskanArahMundur(Vec3 target) const;   ///< he must go there backwards to keep the ball in view

    // ---- running (Player_Running.cpp)
    void animateRunning(float additionalSpeed, Vec3 sasaran);
    void animateRunningNormal(Vec3 sasaran) { animateRunning(0, sasaran); }
    void animateRunningNormalSooner(Vec3 sasaran) { animateRunning(0, sasaran); }
    void animateRunningAsOwner(float additionalSpeed, Vec3 sasaran);   ///< with the ball, and with turning clips
    void animateRunningMiring();                                       ///< one physics step sideways past the ball
    /// The step to posisiNext, forwards, backwards or sideways by the movement model (ResultHelper.hpp).
    void AnimateMovement(Vec3 posisiAwal, Vec3 posisiNext, Vec3 bolaStart, Vec3 bolaEnd);
    /// The same, but false and nothing done where it would be a plain run.
    bool AnimateMovement_New(Vec3 posisiAwal, Vec3 posisiNext, Vec3 bolaStart, Vec3 bolaEnd);
    void AnimateHindariTackle();   ///< one frame of the leap over a tackle
    void SetIsOnRunningPre(bool val);

    // ---- turning (Player_Turning.cpp)
    void LookAtCustom(Vec3 target) override;   ///< the usual turn: smooth where the controller says so, else plain
    void LookAtCustom_Biasane(Vec3 target);    ///< plain: eased near the ball, steered further off, at once far off
    void LookAtCustomSooner(Vec3 target);      ///< quick
    void LookAtCustomDirectly(Vec3 target) { LookAtCustomDirectly(object(), target); }   ///< at once
    void LookAtCustomDirectly(Object& source, Vec3 target);                              ///< for his `dummy`
    void LookAtCustomDynamic(Vec3 target);   ///< only if he matters to the ball
    void LookAtAssistPenerima();             ///< a receiver's facing, by the kind of assist
    float GetAngle(Vec3 target) const;       ///< degrees from his facing, positive to the right
    void SetIsOnLookAtValidation_Target(Vec3 point);
    void SetOnLookAtAnimated(bool on, Vec3 point);   ///< the turn before an action
    void SetOnLookAtAnimated(bool on);
    void StabilizePosisiPemain();   ///< keeps his feet on the grass

    // ==== passes, shots and assists

    // ==== the user's carrier

    void Case_Controlling();   ///< one frame under the user's thumbs (UserCarrier.cpp)

    // ==== the computer's carrier

    // ==== places in the team, marking and tackles

    // ==== ball contacts and detectors

    // ---- his body against the ball (Player_Contacts.cpp)
    void onContactBegin(Object& other, Vec3 point, Vec3 relativeVelocity) override;
    void onEnter(Object& other) override;
    void onExit(Object& other) override;
    bool InsideLapangan() const;   ///< he stands on the pitch
    void SetTackle(std::string_view reason);
    void Do_Action_Tackle_Flag();   ///< begins the pause between two tackles
    bool isOnTackleNow() const;     ///< his clip is a tackle
    void UpdateTargetStole(Vec3 target);
    void EnableCollider(bool on);   ///< off and on again gives a new contact with a ball that touches him
    void EnableMeshCollider(bool on);
    void StopSlidingDrag();
    // ---- who stands round him (Player_Detectors.cpp)
    void EnableDetektorArah(bool on, bool force = false);
    void ResetTriggerArahMataAngin();
    void DetectorAdd(int sector, Object& player);
    void DetectorRemove(int sector);
    void EnableDetektorPemain(bool on);
    void ResetTriggerContent();
    void DetectorAddPemainLain(const std::string& number);
    void DetectorAddPemainSesama(const std::string& number);
    void DetectorRemovePemainLain(const std::string& number);
    void DetectorRemovePemainSesama(const std::string& number);
    // ---- open space (Player_SafeSpots.cpp)
    Vec3 CariLokasiAman();                ///< some 10 m away, where few of the user's men are
    Vec3 CariLokasiAman_HindariLawan();   ///< opposite his occupied sectors
    static int GetMataAnginAktif(const OrderedMap<int, Ref<Object>>& sectors, int ordinal);   ///< from 1; -1: none
    bool IsCaseLawanBerkuasa() const;                       ///< the computer has the ball, or had it last
    std::vector<Ref<Object>> GetSasaranLawanCore() const;   ///< the computer's men before z 5
    std::vector<Ref<Object>> GetSasaranLawanCoreTerdekat(const Object* excluded) const;   ///< four far forward
    Vec3 GetBuangBolaLawan() const;               ///< where the computer would clear the ball to
    Vec3 GetRunAmanLawan(const Object* runner);   ///< place of the computer's man nearest to the ball

    // ==== labels, bubbles and celebrations

    // ==== challenges

private:
    // ==== life cycle and frame
    Routine StartAsync();
    Routine LoadStartAsync();

    // ==== moving, turning and clips
    void PlaceAt(Vec3 point) override { object().position(point); }   // these two serve the movement test
    void Film(Vec3 from, Vec3 towards) override;

    // ==== passes, shots and assists

    // ==== the user's carrier

    // ==== the computer's carrier

    // ==== places in the team, marking and tackles

    // ==== ball contacts and detectors

    // ==== labels, bubbles and celebrations

    // ==== challenges
};
