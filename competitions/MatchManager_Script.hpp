#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "competitions/MatchManager_BoardCache.hpp"
#include "competitions/MatchManager_Duel.hpp"
#include "competitions/MatchManager_Launcher.hpp"
#include "competitions/MatchManager_Layouts.hpp"
#include "competitions/MatchManager_League.hpp"
#include "competitions/MatchManager_Opening.hpp"
#include "engine/core.hpp"

/// The competition hub: what a competition shows before its matches, and the way into them.
class MatchManager_Script
    : public Component,
      public HubLayouts,
      public LeagueBook,
      public DuelForm,
      public BoardCache,
      public MatchLauncher,
      public OpeningFlight {
public:
    static inline Instance<MatchManager_Script> instance;

    // ---- the screens (MatchManager_Script.cpp)
    void Show();   ///< the current competition, at its first step
    void ShowUI(int stepVal);
    void Hide(), HideUI(), HideAll();   ///< the form, the layouts on it, both
    void Klik_Show_First(), Klik_Show_Second(), Klik_Show_Next(), Klik_Back();
    void Klik_EditNames();
    void onStart() override;

    // ---- the form of a duel (MatchManager_Duel.cpp)
    void ShowFormTimClasico();   ///< both teams, as the match context has them
    void ShowOtherDuel();        ///< one of them has been changed
    void Show_Clasico_Favorit_Detail();
    void LoadKontribusiClasicoLokal();
    void Klik_Show_Switch(), Klik_Show_Next_Clasico_Empty();   ///< the sides change places; both are open again
    void Klik_Play_Clasico();

    // ---- a league's points, rank and archive (MatchManager_League.cpp)
    static int GetLigaScore(int gameId, int timJagoan);
    static void ResetLigaScore(int gameId, int timJagoan);
    /// Adds 3, 1 or 0 points, less those of the result that the schedule still has for this week.
    void SaveLigaScore(int score_kita, int score_lawan);
    static int GetLigaRank(int skor, int jumlahTim);
    int GetRankAfterMatchPrediction(int skorBaru) const;   ///< with these points for the week being played
    void LoadUI_LigaScoreAndRank();
    void LigaRank_UpdateUI_ScoreRule(), LigaRank_UpdateUI_ScoreResult(), LigaRank_UpdateUI_ListPiala();
    /// The season goes into the archive. Not normal: no match has told the boards, so this does.
    void SaveLiga_PutaranEndAndReset(bool normalCondition);
    int LigaRank_GetTrophyNum() const;   ///< seasons of all leagues that ended in ranks 1 to 3
    void Klik_PialaLiga_Show(int coutner), Klik_PialaLiga_Hide();

    // ---- the way into a match (MatchManager_Launcher.cpp)
    void Klik_Play();   ///< the match context has both teams
    void StartProgress();
    void SetProgress(std::string_view message, int persen);   ///< 100 closes the popup
    void ResetProgress();
    void UpdateMatLogoKitaLawan();   ///< both crests in the stadium and on the scoreboard
    void EnableNamaStadium(bool val);
    static std::string FixNamaStadion(std::optional<std::string_view> stadion);   ///< in lines, for its boards
    void ShowParticleHitEffects(Vec3 pos);   ///< the ball has struck something there
    void onUpdate() override;

    // ---- the camera's flight into the stadium (MatchManager_Opening.cpp)
    void AnimateOpeningCamera_Quick(), AnimateOpeningCamera_Long();   ///< begin it
    void AnimateOpeningCameraUpdate();                                ///< one frame of it, while the ceremony lasts
    void AnimateOpeningCameraUpdate_Quick(), AnimateOpeningCameraUpdate_Long();
    Routine AnimateOpeningCameraUpdate_Async();   ///< the quick flight by the clock alone
    int GetFrekuensiOpening() const;
    void IncrementFrekuensiOpening();

private:
    // ---- MatchManager_Launcher.cpp
    Routine Launch();
    Routine Klik_Play_Async();
    void PrepareStadium();
    void StartOpening();
    void HangUpCrests();
    void ShowCompetitionOnScoreboards();
    void DrawProgress();
    Routine FlashAt(Vec3 pos);
};
