#pragma once
#include <string>

#include "engine/core.hpp"
#include "match/engine/InGameExtended_Controls.hpp"
#include "match/presentation/InGameExtended_Stage.hpp"
#include "match/tactics/InGameExtended_Shape.hpp"
#include "modes/InGameExtended_Challenge.hpp"

/// The match controller's second half: skill challenges, and the shape of both teams.
class InGameExtended
    :   // fields by theme
        // team shape
        public ExtendedLinks,
        public ExtendedFormations,
        public ExtendedMarks,
        public ExtendedShape,
        // match presentation
        public ExtendedStage,
        // controls
        public ExtendedControls,
        // challenges
        public ChallengeCatalogue,
        public ChallengeRun,
        public ChallengeProps,
        // the engine's part
        public Component {
public:
    static inline Instance<InGameExtended> instance;

    // ==== team shape
    // ---- formations (InGameExtended_Formations.cpp)
    void DoPopulateFormasi(int randomLawan);   ///< loads both teams'; 1: the computer draws one of two
    void ChangeFormasiSeranganKita();
    void ChangeFormasiBertahanKita();
    void ChangeFormasiLawan();
    void PopulateFormasiKita();
    void PopulateFormasiLawan();
    void PopulateFormasiKita_Serangan();
    void PopulateFormasiKita_Bertahan();
    void PopulateFormasiLawan_Serangan();
    void PopulateFormasiLawan_Bertahan();
    void UpdateFormasiModel(std::string_view tipe, int formasi);
    std::string_view GetFormasiKita_Label() const;
    std::string_view GetFormasiLawan_Label() const;
    // ---- lines and blocks (InGameExtended_Lines.cpp)
    void UpdateFormasiKitaSerang(int noPemain, float zPosExpected);   ///< slides the set until his mark lies there
    void UpdateFormasiLawanSerang(int noPemain, float zPosExpected);
    void ResetFormasiSeranganKita(float zAdder);   ///< the attack marks at their authored places plus that
    void ResetFormasiSeranganLawan(float zAdder);
    void ResetFormasiBertahanKita();   ///< chooses the block by the ball's depth
    void ResetFormasiBertahanLawan();
    void ChooseUserBlock();   ///< the same, and the attack line keeps its offset
    void ChooseComputerBlock();
    void UpdateFormasiKitaBertahan();
    void UpdateFormasiLawanBertahan();
    void ResetFormasiOnPassHand();   ///< both teams spread out while a keeper holds the ball
    void ResetFormasiOnGoalKick();
    void UpdateTerkiriDanTerkananKita(float zDist);
    void UpdateTerkiriDanTerkananLawan(float zDist);
    // ---- start and frame (InGameExtended_Frame.cpp)
    void onStart() override;
    void onUpdate() override;
    Routine StartAsync();   ///< waits for store, backend and controller, then loads the formations
    void ApplyBahasa() {}   ///< it has no texts of its own
    // ---- kick-off and ordered lists (InGameExtended_KickOff.cpp)
    void PlaceKickOffPosition();
    bool IsPrepareToKickOffReady() const;
    void clearPosisiKickOffPemain(std::string_view tag);   ///< that team steps back 5 m from the halfway line
    std::vector<PlayerInfo> GetOrderedPlayerByDistanceToBola(std::string_view tag) const;
    std::vector<PlayerInfo> GetOrderedPlayerByDistanceToGawangSendiri(std::string_view tag) const;
    std::vector<PlayerInfo> GetOrderedPlayerByPosisiToGawangSendiri(std::string_view tag) const;
    std::vector<PlayerInfo> GetOrderedPlayerByPosisiToGawangLawan(std::string_view tag) const;
    std::vector<PlayerInfo> GetOrderedPlayerByFreeNum(std::string_view tag) const;
    void PlacePemainPinggirLapangan();   ///< test layout: both teams out of the way
    void ATestPlacePosisiFormasiTestControlling();
    // ---- blockers and the tackle marker (InGameExtended_Blockers.cpp)
    float GetJarakBlocking(int kita) const;   ///< m from the carrier to the path; 1: the user's team
    void WatchBlockers();                     ///< each frame of play: moves the path, and chooses anew when that is due
    void UpdateParentBlockingPosisi();
    void UpdateBlockerSystem();
    void cariBlocker(std::string_view tag, float posisiCenderung);   ///< -1: that team defends the goal at -z
    void cariBlockerCritical(std::string_view tag, float posisiCenderung);
    void SetTackleNow(std::string_view tag, int no);
    void SetTackleDone();
    bool IsLawanTackle(std::string_view tag) const;   ///< a man of another team than this is sliding at the carrier

    // ==== controls
    // ---- panels of the pad (match/engine/InGameExtended_Controls.cpp); each switch may be called in every frame
    void EnableGameControlKita(bool val), EnableGameControlLawan(bool val), EnableGameControlDirection(bool val);
    void ResetGameControl();   ///< hides both panels
    /// The attack marks back at their authored places, which become the men's homes; true: the men are put there.
    void ResetSeranganKitaDanLawan(bool resetPosDirectly = true);

    // ==== challenges

    // ---- which one runs, and its attempt (InGameExtended.cpp)
    bool isOnChallenge() const;                     ///< any, also a golden moment, which is played in PLAYING
    bool isOnChallengeMoment() const;               ///< the golden moment is the chosen game
    bool isOnChallengeMomentAndBelumDone() const;   ///< and still undecided
    bool isOnChallengeKiper() const;                ///< the user keeps goal
    /// The ball has been struck and nothing has decided the attempt yet.
    bool IsAttemptOpen() const;
    std::string GetChallengeName() const;
    std::string GetChallengeNameFull() const;
    void Klik_Challenge_Open();
    void Klik_Challenge_WaitForResultNow();
    void Klik_Challenge_ResetProps();
    Routine Klik_Challenge_Result_Opened();
    void Klik_PopupDoubleOpportunity_Close() {}
    void SetFiturDoubleOpportunity(int /*gameId*/) {}   ///< its video has been seen
    void AddMoreCoinsOnChallenge_Frekuensi() {}         ///< counts a video for coins
    Ref<Object> BtnMoreCoinsOnChallenge;                ///< offers one
    void UpdateExecute() {}          ///< one frame of an attempt
    void UpdateExecuteMoments() {}   ///< of a golden moment
    void UpdateEfekChallengeExecutor() {}
    void UpdateQuickSettingGUI() {}
    void LogWrite(std::string_view pesan) const;

    // ---- the men on the places of a level (InGameExtended_Placement.cpp)
    void PlaceChallengePlayerKitaAndLawan();
    void PlacePemainTengahLapangan();                                   ///< scattered over the middle of the pitch
    void PlacePemainIstirahatSemua();                                   ///< all rest
    Player_Script* GetPlayerTerdekatBola(std::string_view tag) const;   ///< of that team, the nearest to the ball

    // ---- joy, sorrow and names (InGameExtended_Expressions.cpp)
    void SetMassalEkspresiKemenangan();   ///< the user's team is glad, the other sad
    void SetMassalEkspresiKekalahan();
    void ResetMassalEkspresi();
    Routine PlayAudioYel_Kemenangan();
    void EnablePlayerNameParent(bool val, int dummy = 0);

    // ---- signs that help to aim (InGameExtended_Aim.cpp)
    void RenderShootPlanDirection(Vec3 start, Vec3 end);
    void AnimateMatArrowStart();
    void EnableRendererCube(bool val);
    void EnableRendererPanah(bool val);
    void DisableRendererArah();
    void RenderPassPlanDirection(Vec3 start, Vec3 end);
    void EnableDisableRendererArah_Pass(bool val);
    void EnableChallengeSpherePosition(bool val);
    void DisableRendererTrailBola(bool force);
    /// To which side a curled shot from `awal` towards `arah` bends: challengeBananaDirectionPredictUp.
    void PredictArahBolaLingkar(Vec3 awal, Vec3 arah, bool isGawangKita);
    static float GetAngle(Vec3 sumber, Vec3 satu,
                          Vec3 dua);   ///< degrees from `satu` to `dua - sumber`, about `sumber`
};
