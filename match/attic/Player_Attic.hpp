#pragma once
#include <array>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core.hpp"
#include "match/engine/MatchBasics.hpp"
#include "match/player/PlayerInfo.hpp"
#include "match/player/Player_State.hpp"

class Player_Script;

/// What the operations below remember. It begins anew with each match.
struct PlayerSpare {
    bool is_player_core = false;     ///< his place in the order that initCorePlayer makes
    float distanceCoreToLawan = 0;   ///< m
    Vec3 prevIsStoleGuardPosition;
    std::vector<Ref<Player_Script>> listTargetKita;   ///< the candidates of GetNoTargetKita
    SquaredDistance distanceToLawan;                  ///< to the nearest opponent
    Ref<Object> kitaTerdekat5m;                       ///< a user's man within 5 m of the ball
    /// Chase targets that change only now and then.
    Vec3 targetControllingValidated, updateTargetKejarKitaValidated;
    float timeToPass = 0;                     ///< s that DefineTimeToPassLawan would let him carry the ball
    bool directionHindarOn = false;           ///< he has a way round the opponent before him,
    Vec3 directionHindar;                     ///< by this point,
    float directionHindarTime = 0;            ///< for so many s
    bool isLawanPalingDekatMusuh = false;     ///< the foremost of his team, when GetFronter found nobody
    bool isAlreadyWajibPass = false;          ///< he has made a pass that he had to make
    int passPreType = 0;                      ///< of the pass that he prepares: 0 he turns first, 2 he does not
    int opoActionShootStep = 0;               ///< his turn before a shot: 0 not yet, 1 playing, 2 over
    std::string animasiPreShoot;              ///< its clip
    int animasiPreShootTrial = 0;             ///< attempts to start it
    bool isAdaFrontOnShootingCheck = false;   ///< he has looked along the line of this shot
    bool isAdaFrontOnShooting = false;        ///< an opponent stands in it: he steps aside first
    Vec3 isAdaFrontOnShootingArah;            ///< towards this point
    float isAdaFrontOnShootingDuration = 0;   ///< s of that
    int animateVestranoState = 0;             ///< step of the run-and-jump show
    float animateVestranoElapsed = 0;         ///< s
};

/// What an outfield player can do and nothing asks of him.
class PlayerAttic : public Component, public PlayerSpare {
public:
    void LogWrite(std::string_view pesan) const;   ///< into the log manager's channel of this player
    std::string getInfo() const;                   ///< "PlayerTeam1:Budi[7]"
    void SetStateOnGuard();

    // ---- hooks without effect, for whoever debugs one man
    void DebugPersonal(std::string_view /*pesan*/) {}
    void UpdateCustom() {}
    void ChangeAnimatorParams(std::string_view /*clip*/) {}
    void CalidateAnimatorParamsChange() {}
    void PlayAnimator_Tackle() {}

    // ---- clips
    void PlayAnimator_RunningV2(float distance);
    void PlayAnimator_RunningSlow(), PlayAnimator_RunningFast();
    void PlayAnimator_PauseOn(float time), PlayAnimator_Resume();
    Routine AnimasiSlower(std::string animasi, float brenti = 0.5f);   ///< waits so many s, then plays it
    Routine AnimasiSlowerAfter(std::string animasi, float brenti);     ///< plays it, then waits
    void SetStateAnimateRunningBlend_ForceUrgent(RUNNING_STATE val);
    void animateRunningNormal(Vec3 sasaran), animateRunningNormalSooner(Vec3 sasaran);
    void animateRunningMiring();   ///< one physics step sideways past the ball
    void animateRest(), animateVestrano();
    Routine PlayShurikenOnShoot_Async();

    // ---- passes and shots
    void StopAfterPassing();
    bool ValidateShootingOrAssist();   ///< strategy B's chance to shoot; true: decided
    /// One of these opponents stands in the line to that point.
    bool CekPenghalangByPosition(std::span<Player_Script* const> listCalon, Vec3 pos);
    void GetNoTargetKita(const Object& holder);   ///< takes the first of the men below
    std::vector<Ref<Player_Script>> GetSasaranKitaBerarah(
        const Object& holder) const;   ///< three, from his left to his right
    std::vector<Ref<Player_Script>> GetSasaranKitaCoreTerdekatLawan(
        const Object& holder) const;                                           ///< the most closely marked three
    static std::vector<Vec3> CopyListTo(std::span<const Ref<Object>> marks);   ///< their places
    std::vector<Vec3> GetGoalTargetLawan(int accuracy), GetGoalTargetLawanPrev(int accuracy);   ///< aims to draw from
    bool isLawanOnAreaKickLangsungKita() const,
        isKitaOnAreaKickLangsungLawan() const;   ///< the ball lies where one shoots at once

    // ---- the user's men
    void UpdateTargetControlling(Vec3 target), updateTargetKejarKitaValidate(Vec3 target);
    void AdjustLookAtKita(), UpdatePathHindarKita(const Object& detector);   ///< a way round the man in front
    float GetJangkauanAdderMaks() const, GetStaminaTambahanKitaOnTikiTaka() const;
    bool IsCaseKitaBerkuasa() const;   ///< the user's team has the ball, or had it last
    void isAroundFront(const Object&) const {}

    // ---- the computer's men
    OPO_ACTION GetOponentAction() const;
    void AdjustLookAt(), UpdatePathHindar(const Object& item);   ///< a way round the opponent before him
    float GetStaminaTambahanLawan();                             ///< extra speed near the user's goal, by level
    void DefineTimeToPassLawan();
    bool isExactlyInFront(const Object& other) const;
    bool NoOneInFront(std::span<const Ref<Object>> others);   ///< true when one of them IS in front
    bool BerhadapanLangsungKiperOnLawan(Object& lawan);       ///< few defenders are left before him
    bool isLawanHalangiGawang(Object& penendang, Object& gawang, std::span<const Ref<Object>> others);
    bool IsBolaDiantaraDanDekatGawangSendiri();
    bool IsCaseLawanBerkuasa() const;                       ///< the computer has the ball, or had it last
    std::vector<Ref<Object>> GetSasaranLawanCore() const;   ///< the computer's men before z 5
    std::vector<Ref<Object>> GetSasaranLawanCoreTerdekat(const Object* excluded) const;   ///< four far forward
    bool isOnPosisiIdealOnShoot() const;          ///< he sees enough of the goal
    int isLawanOnAreaKickLangsungKickDerajat();   ///< one of the CASE_OPO_ codes
    /// Somebody near the ball is in the direction of his shot; for the user's man, of his pass.
    bool CekIsDepanAdaOther_Shooting(Vec3 targetShoot);
    bool isOnKotakPinalti_Other() const;              ///< in the penalty box that he attacks
    bool isOnAreaWajibKickAssist(int number) const;   ///< a pass to that man has to be an assist
    int GetFronter();                                 ///< number of the team-mate to play forward to, or -1
    float GetJarakX_ToKiperLawan() const;             ///< m across the pitch to the keeper whom he attacks
    Vec3 GetBuangBolaLawan() const;                   ///< where the computer would clear the ball to
    Vec3 GetRunAmanLawan(const Object* runner);       ///< place of the computer's man nearest to the ball

    TypePlayerDetail sub_type = TypePlayerDetail::DEFENDER_CENTER;
    LokasiType lokasi = LokasiType::AREA_LAWAN;
    /// The computer's carrier: no shot, shoot at once, pass or shoot, must pass.
    static constexpr int CASE_OPO_SHOOT_NO = 0, CASE_OPO_LANGSUNG_SHOOT = 1, CASE_OPO_FRONTER_PASS_OR_SHOOT = 2,
                         CASE_OPO_WAJIB_PASS = 3;
    static constexpr int PARAM_NETRAL = 0, PARAM_REST = 1, PARAM_RUN = 2, PARAM_PASS = 3, PARAM_BLENDING = 4;
    static constexpr std::array<const char*, 2> arrAnimasi{
        "running_30us", "nux_jump_vestrano"};                                         ///< the run-and-jump show
    static inline std::vector<PlayerInfo> players_sort_gawang, players_sort_sphere;   ///< the choice of core players
    static inline int inputPlayerIndex = 0;   ///< into the user's roster, for the commentary

private:
    Player_Script& man();
    const Player_Script& man() const;
};
