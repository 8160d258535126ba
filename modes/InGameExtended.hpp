#pragma once
#include <string>

#include "engine/core.hpp"
#include "modes/InGameExtended_Challenge.hpp"

/// The match controller's second half: skill challenges, and the shape of both teams.
class InGameExtended
    :   // fields by theme
        // team shape
        // match presentation
        // controls
        // assists and kicks
        // challenges
        public ChallengeCatalogue,
        public ChallengeRun,
        public ChallengeProps,
        // the engine's part
        public Component {
public:
    static inline Instance<InGameExtended> instance;

    // ==== team shape

    // ==== match presentation

    // ==== controls

    // ==== assists and kicks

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
