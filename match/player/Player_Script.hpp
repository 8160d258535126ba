#pragma once
#include <span>

#include "engine/core.hpp"
#include "match/attic/Player_Attic.hpp"
#include "match/ball/Player_Contacts.hpp"
#include "match/control/Player_Carrier.hpp"
#include "match/engine/MatchBasics.hpp"
#include "match/player/Player_Assists.hpp"
#include "match/player/Player_Expressions.hpp"
#include "match/player/Player_Frame.hpp"
#include "match/player/Player_Kicks.hpp"
#include "match/player/Player_Motion.hpp"
#include "match/player/Player_Record.hpp"
#include "match/player/Player_Testing.hpp"
#include "match/player/ResultHelper.hpp"
#include "match/tactics/Player_ComputerCarrier.hpp"
#include "match/tactics/Player_Roles.hpp"
#include "match/tactics/Player_Tackles.hpp"
#include "modes/Player_ChallengeAction.hpp"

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
        public PlayerPoseBlend,
        public PlayerMoving,
        public PlayerTurning,
        public Player_Testing,
        // passes, shots and assists
        public PlayerKicks,
        public PlayerGathering,
        public PlayerChoices,
        public PlayerAssists,
        // the user's carrier
        public PlayerCarrier,
        // the computer's carrier
        public PlayerStrategy,
        public PlayerComputerCarrier,
        // places in the team, marking and tackles
        public PlayerHomeSpot,
        public PlayerRoles,
        public PlayerChase,
        public PlayerShadow,
        public PlayerSlide,
        // ball contacts and detectors
        public PlayerContacts,
        public PlayerDetectors,
        // labels, bubbles and celebrations
        public PlayerLabels,
        public PlayerCelebrationClips,
        public PlayerExpressions,
        // challenges
        public PlayerChallengeAction,
        // the engine's Component, with what nothing calls
        public PlayerAttic {
public:
    static constexpr int order = update_order::kPlayers;

    // ==== life cycle and frame
    using enum Player_State;

    // ---- shorthands for all who write his behaviour
    Vec3 position() const { return object().position(); }
    Vec3 forward() const { return object().forward(); }
    bool HoldsBall() const;
    bool IsKicking() const { return state == PASSING || state == SHOOTING; }
    bool IsSliding() const { return state == TACKLE || state == TACKLE_AND_SHOOT; }
    bool IsInvolvedInPlay() const;   ///< the carrier, the active man of either team, a blocker
    bool IsInMatch() const;          ///< he and the controller have started, and a match is running
    bool IsInPlay() const;           ///< no set piece, no break, no celebration
    bool IsLedByScript() const;      ///< penalties, podium, challenges and tests
    bool IsInOpeningCeremony() const;
    bool IsStandingInHub() const;                                ///< the running blend is asked for idle or guard
    const Object* FirstBlockingMark() const;                     ///< of his side's blocking path
    Vec3 BallOrCarrier() const;                                  ///< the carrier's place, or the ball's when it is free
    float AttackSign() const { return isPlayerKita ? 1 : -1; }   ///< of z, in which he attacks
    Vec3 GoalToAttack() const;
    Vec3 OwnGoal() const;
    bool IsEitherKeeperHolding() const;    ///< isOnPegangBola of one of the two
    bool IsEitherKeeperThrowing() const;   ///< isOnPegangBola_UpDanPassHand of one of the two
    /// This frame's step along his facing; negative: backwards. Runners multiply their pace by kStepShare.
    void MoveForward(float metresPerSecond);
    static constexpr float kStepShare = 0.9f;

    // ---- start-up and callbacks (Player_Script.cpp)
    void onWake() override;
    void onEnable() override;
    void onStep() override;     ///< Player_Distances.cpp
    void onUpdate() override;   ///< Player_Frame.cpp
    void onLate() override;
    void onPose() override;   ///< Player_HeadAim.cpp
    void ForgetLastMatch();   ///< every role, timer and clip request as it was before his first match
    void WriteLog(std::string_view data) override;   ///< silent unless the controller's debug switches ask for him
    bool IsLogging() const;                          ///< they do: ask before you build a text
    void TraceDebugKitaAndLawan() {}                 ///< for whoever debugs one man: before overlays and state

    // ---- states (Player_States.cpp)
    void UpdatePlayerState();                        ///< one step of the state machine
    void ChangePlayerState(Player_State stateVal);   ///< with what OPONENT_ATTACK and STOLE_BALL need at their start
    void HandBack();                                 ///< he has the ball: to CONTROLLING or OPONENT_ATTACK, by his team
    bool isOnRestingState() const;
    bool isOnRunningState() const;

    // ---- kick-off (Player_KickOff.cpp)
    void casePrepareKickOff();
    void caseKickOffer();
    void SetAfterGoalKicker() { isAfterGoalKicker = true; }   ///< he takes the coming kick-off
    void SetSTATE_PASSING_KickOff();

    // ---- questions and marks (Player_Distances.cpp)
    static bool isInBatas(float xVal, float xMin, float xMax) { return xMin <= xVal && xVal <= xMax; }
    bool isSedangShootAtauPassing() const;     ///< he is passing or shooting, or was in the last 2 s
    bool IsOnKiperPeralihanAction() const;     ///< the keeper of the ball's half holds it or is about to release it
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
    void PlayAnimator_Backward();
    void PlayAnimator_Running_DirectAnim();
    void SetParamAnimator(std::string_view key, bool val);
    void NormalizeTransisiAll();                             ///< every parameter off
    void SetPeralihanStateAnimator(std::string_view clip);   ///< through the hub to that clip
    void SetParamsGoaler();                                  ///< before the scorer's celebration
    /// -1 while another state is current, 0 in a transition, above 1 after its end.
    float GetNormalizedTime_Animator(std::string_view animasi) const override;
    bool IsCurrentState_Animator(std::string_view namaVal) const;
    bool IsPlaying_Animator(std::string_view namaVal) const;   ///< "the clip is running": current and before its end
    static bool isStateLastKnownIsPassOrShooting(std::string_view clip);
    static bool IsInAksiOf(std::string_view anim, std::span<const std::string_view> animSlowArr);

    // ---- the running blend (Player_RunningBlend.cpp)
    void AnimateRunningBlend(RUNNING_STATE val) override;   ///< once a frame: eases the blend and carries him forward
    /// One running step; he slows down near the target unless he has or chases the ball.
    void AnimateRunningBlend_RunningWithDistance(SquaredDistance way);
    void SetStateAnimateRunningBlend(RUNNING_STATE val);   ///< without entering the hub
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
    void animateRunningAsOwner(float additionalSpeed, Vec3 sasaran);   ///< with the ball, and with turning clips
    /// The step to posisiNext, forwards, backwards or sideways by the movement model (ResultHelper.hpp).
    void AnimateMovement(Vec3 posisiAwal, Vec3 posisiNext, Vec3 bolaStart, Vec3 bolaEnd);
    /// The same, but false and nothing done where it would be a plain run.
    bool AnimateMovement_New(Vec3 posisiAwal, Vec3 posisiNext, Vec3 bolaStart, Vec3 bolaEnd);
    void AnimateHindariTackle();   ///< one frame of the leap over a tackle
    void SetIsOnRunningPre(bool val);
    void BeginTrick(std::string_view clip);

    // ---- turning (Player_Turning.cpp)
    void LookAtCustom(Vec3 target) override;   ///< the usual turn: smooth where the controller says so, else plain
    void LookAtCustom_Biasane(Vec3 target);    ///< plain: eased near the ball, steered further off, at once far off
    void LookAtCustomSooner(Vec3 target);      ///< quick
    void LookAtCustomDirectly(Vec3 target) { LookAtCustomDirectly(object(), target); }   ///< at once
    void LookAtCustomDirectly(Object& source, Vec3 target);                              ///< for his `dummy`
    void LookAtCustomDynamic(Vec3 target);           ///< only if he matters to the ball
    void LookAtAssistPenerima();                     ///< a receiver's facing, by the kind of assist
    float GetAngle(Vec3 target) const;               ///< degrees from his facing, positive to the right
    void TurnBy(float angle_deg);                    ///< to the right
    void EaseTurnTowards(Vec3 target, float rate);   ///< this frame's share of the angle, at `rate` a second
    void SetIsOnLookAtValidation_Target(Vec3 point);
    void SetOnLookAtAnimated(bool on, Vec3 point);   ///< the turn before an action
    void SetOnLookAtAnimated(bool on);
    void StabilizePosisiPemain();   ///< keeps his feet on the grass

    // ==== passes, shots and assists
    // ---- choosing and starting a pass (Player_PassChoice.cpp)
    void SetSTATE_PASSING(Vec3 target = kNoPoint);           ///< without a point: to the receiver whose number he holds
    void StepIntoPass();                                     ///< the computer's man, to `noTargetLawan`
    Vec3 GetPassKitaPosisiTarget();                          ///< the user's tap, else the predicted receiver
    void GetPassTargetAndAnimasiPrePass_Kita(Vec3 target);   ///< chooses his turn before the pass, or none
    void RevalidatePrediksiPassingNo();                      ///< makes sure that a team-mate is predicted
    int GetTargetPassing();                                  ///< a receiver's number, for restarts and the computer
    Player_Script* GetPlayerTerdekat(Vec3 point) const;      ///< the team-mate nearest to it
    /// Any team-mate ahead of him who is further than that from the ball.
    Player_Script* GetPlayerTerdekatKitaKeArahGawangMusuh(SquaredDistance minimumDistance) const;
    void SetDekatiSasaranPassing(Vec3 point, Player_Script& passer);   ///< he runs to where a tapped pass goes
    void StartAfterPassing(Vec3 target);                               ///< his run after the pass
    static float GetArah(const Object& from, Vec3 point);   ///< degrees from its facing, positive to the right
    // ---- the states PASSING and SHOOTING (Player_Passing.cpp, Player_Shooting.cpp)
    void Case_Passing();
    void ForgetPassRequest();   ///< the tapped point and the height: a pass that the user has not asked for has neither
    void Case_Shooting();
    // ---- what starts a shot (Player_ShotStart.cpp)
    void UpdateSpeedShoot();   ///< the more he is pressed, the quicker his clip
    /// Starts the ball's curve for the user's shot at `aim`, and gives the point to kick at.
    Vec3 StartCurledAim(Vec3 aim, float shorter_m = 0);
    void SteerTowardsShot(Vec3 aim);   ///< one step of his turn
    void RaiseShotSignal();            ///< tells the keepers
    void WaitAfterShot();              ///< he watches it
    void ShootBanana_ExecuteFromCorner();
    // ---- gathering a loose ball (Player_Gathering.cpp)
    Frame UpdatePeralihanRingan();
    void StopPeralihanRingan();   ///< ends it in whichever phase
    // ---- the assist's passer (Player_AssistPass.cpp)
    void StartAssistAsPengumpan(Player_Script& receiver);
    void StopAssistPengumpan();
    void startPrePass(Vec3 defaultTarget);   ///< fixes where the ball must arrive, and his clip
    void startKickPass();
    int CariJumlahLawanDiSekitar(float perimeter) const;   ///< opponents in the square of so many m around him
    // ---- the assist's receiver (Player_AssistStart.cpp, Player_AssistReceiver.cpp, Player_AssistFinish.cpp)
    void StartAssistAsPenerima();
    void StopAssistPenerima();
    void UpdateAssistPenerima();        ///< one frame of the role; it always ends his frame
    void StopPergerakan();              ///< he waits for the ball where he stands
    void SetLawanJemputBolaAssist();    ///< he awaits an ordinary pass where he is
    Vec3 GetPrediksiBolaToMe() const;   ///< where the ball will pass him; zero: nowhere near
    void DrawPenandaCornerKick_AssistSasaran();
    void StrikeAssist();          ///< volley, bicycle kick or header
    void PlayFinishClip();        ///< that of his shot after stopping the ball
    void ExecuteStopAndShoot();   ///< one frame of the shot after stopping the ball
    // ---- tackles, tricks and the home spot's box (Player_Choices.cpp)
    std::string GetTackleAnimasi();   ///< also chooses standing or sliding, and the side
    void DefineTackeKananKiriOnMoving();
    Vec3 GetTargetTackle();
    bool IsBehindCarrier() const;
    void PlayAudioTackle() const;
    std::string_view GetLokasiAmanLari() const;   ///< a trick to get past those in front of him; empty: none
    bool isStyleJumpAvalaibleFromMax() const;
    void initBound();
    void AdjustBound(Vec3 point);   ///< pushes the box along until the point is in it
    bool InsideBound(Vec3 point) const;
    bool IsAboutToKick() const;   ///< a carrier in a pass, a shot, a trick or a turn

    // ==== the user's carrier

    void Case_Controlling();   ///< one frame under the user's thumbs (UserCarrier.cpp)

    // ==== the computer's carrier
    // ---- his frame and his intent (Player_ComputerCarrier.cpp)
    void StepOponentAttack();     ///< the state OPONENT_ATTACK
    void Case_Oponent_Attack();   ///< one frame of his decisions
    void SetStateOponentAttack();
    void StartOponentAttack();                  ///< picks the first free spot to run to
    void SetOponentAction(OPO_ACTION action);   ///< SHOOTING also draws the aim
    // ---- the curve he runs along (Player_RunPath.cpp)
    void SetArahLari(Vec3 target);
    void DrawCurve(int curves, int segments, std::span<const Vec3> controlPoints);
    static Vec3 CalculateCubicBezierPoint(float t, Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3);
    static Vec3 CalculateCubicBezierPoint(float t, Vec3 p0, Vec3 p1, Vec3 p2);
    Vec3 GetArahLari_UpdateStack();   ///< its next point; one that he has reached is dropped
    Vec3 GetArahLari_Last();
    // ---- whom he passes to (Player_ComputerPass.cpp)
    bool ValidatePassingOrAssist(bool useCadangan, bool onlyFirstChoice);   ///< strategy B; true: decided
    int GetTargetPassing_CaseOponentAttack();                               ///< strategy A's receiver
    void EvaluatePrePass_Oponent();                                         ///< strategy A: pass or run on
    void GetPassTargetAndAnimasiPrePass();
    // ---- what he sees round him (Player_Outlook.cpp)
    Player_Script* CekIsDepanAdaOrigin();          ///< a team-mate ahead who waits on his home spot
    bool IsAdaTemanDiDepanKitaDanJarakLumayan();   ///< a team-mate is well ahead, or level and wide
    /// One of these opponents stands in the line to the target.
    bool CekPenghalang(std::span<Player_Script* const> listCalon, Player_Script* target);
    bool CekIsDepanAdaOther_Passing();   ///< an opponent near the ball is in the receiver's direction
    Player_Script& CekIsDepanAdaOther_Passing_v2(Player_Script& check);   ///< him, or another if his line is blocked
    Player_Script* GetPemain(std::string_view key);                       ///< the user's player of that number
    Player_Script* GetPlayerTerdekatGawangMusuh(std::string_view tag);    ///< the team-mate nearest the other goal

    // ==== places in the team, marking and tackles
    // ---- home spot (Player_HomeSpot.cpp)
    void UpdateLogicInitialPositionKita();
    void UpdateLogicInitialPositionLawan();
    void ValidateInitialPosition(Vec3 candidate);   ///< takes it as the home spot unless it is near the old one
    void UpdateOriginValidated();                   ///< refreshes `originValidated` when due, and `distValidated`
    static std::array<Vec3, 8> GetBasicPosition(float x, float y, float z);   ///< a ring 10 m round that point
    static Vec3 GetBasicPosition(const std::array<Vec3, 8>& ring, int index) { return ring.at(index - 1); }
    // ---- blocking and marking (Player_Defending.cpp)
    /// Whoever the carrier runs past closes his way for a moment, also who neither chases nor blocks. Who has just been
    /// robbed by him gets between him and the goal first.
    Frame StepIntoCarriersWay();
    void StartBlocking(int indexBlocking);
    void UpdateBlocking();
    void StopBlocker();
    Frame RunBlockerRole();
    void StartPenjagaan(int target);
    void StopPenjagaan();
    void GantiPenjagaan();   ///< stops marking and has all pairs made anew
    Frame RunMarkingRole();
    // ---- runs without the ball; each Run... takes the whole frame (Player_Runs.cpp)
    void StartOffsideAvoid(float pos_x, float pos_y, float pos_z);
    void StopAvoid();
    void RunOffsideAvoidance();
    void StartTandem();
    void StopTandem();
    void DropRoles();   ///< no slide, no run from offside or beside the carrier, no part in an assist
    void RunSupportRun();
    void RunAfterPass();
    void RunDraggedTackle();
    // ---- winning the ball (Player_Chase.cpp, Player_Tackles.cpp)
    void StepStoleBall();        ///< the state STOLE_BALL
    void JumpForHighBall();      ///< begins isOnJumpingHeading
    void GoOnWithJump();         ///< one frame of it
    void StepTackle();           ///< the state TACKLE
    void StepTackleAndShoot();   ///< the state TACKLE_AND_SHOOT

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
    void EnableCollider(bool on);
    void ReachForRollingBall();   ///< with a leg, when it comes by
    void PulseCollider();         ///< off and on again: a ball that already touches him is reported as a new contact
    void RearmColliderLater() { enableColliderLaterTime = 0, enableColliderLater = true; }   ///< in a moment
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

    // ==== labels, bubbles and celebrations
    // ---- over his head and at his feet (Player_Labels.cpp)
    void CreateLabels();     ///< his own name label and two bubbles, hidden; once
    void DrawPlayerName();   ///< places it, and shows it when the match wants it
    void EnablePlayerName(bool val);
    void SetPlayerName(std::string_view name), ResetPlayerName();
    void PlacePlayerName(float above_m, Vec2 aside);   ///< over his head, and so far from there on the screen
    void UpdatePosisiPlayerNameAndBubble();
    /// `tipe`: the kind of phrase, of ExpressoManager; `posisi`: which bubble, of BubbleExpreso.
    void ShowBubbleExpreso(std::string_view pesan, int tipe, int posisi, float durasi);
    void UpdateBubbleExpreso(), UpdateContentBubble(std::string_view pesan), HideBubbleExpresso();
    void DropBubble();                                                 ///< before it has been shown to its end
    void ShowKerlapKerlipAtasKepala(), HideKerlapKerlipAtasKepala();   ///< the sparkle that points him out
    void EnableSignalCircle(bool val);
    // ---- what starts and ends an expression (Player_Expressions.cpp)
    void SetBahagiaMassal(), SetBahagiaMassalOff();   ///< happy
    void SetSedihMassal(), SetSedihMassalOff();       ///< sad
    void SetWavingMotion(), SetWavingMotion_Off();
    void SetOnEndGame(bool val);
    void InitPemanasan();   ///< draws his warm-up
    void AnimateSelebrasiPanggung();
    void SetPlayAnimationModelChallenge() { isPlayAnimationModelChallenge = true; }
    Routine PlayMix(std::vector<std::string> phrases),
        PlayMixRapat(std::vector<std::string> phrases);   ///< Rapat: closer together
    // ---- one frame of each occasion; each ends his frame (Player_Ceremony.cpp)
    void PlayTeamExpression();   ///< while sedihMassal or bahagiaMassal
    void PlayEndGameWalk();
    void PlayReactionScene();
    void PlayPodiumPose();
    void PlayOpeningCeremony();

    // ==== challenges
    void PlayChallengeAction();   ///< one frame of what his place in the level tells him to do (modes/challenge)

private:
    // ==== life cycle and frame
    Routine StartAsync();
    Routine LoadStartAsync();

    // ==== moving, turning and clips
    void PlaceAt(Vec3 point) override { object().position(point); }   // serves the movement test

    // ==== labels, bubbles and celebrations
    Routine ShowBubbleExpresoEnum(std::string pesan, int posisi, float durasi);
    Routine ShowKerlapKerlipEnum();
};
