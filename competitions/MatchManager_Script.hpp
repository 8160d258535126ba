#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "competitions/MatchManager_Launcher.hpp"
#include "competitions/MatchManager_League.hpp"
#include "competitions/MatchManager_Opening.hpp"
#include "engine/core.hpp"

class KlasemenManager_Script;
class KontribusiTerbaikManager_Script;

/// The competition hub: what a competition shows before its matches, and the way into them.
class MatchManager_Script : public Component, public MatchLauncher, public OpeningFlight, public MatchManagerLeague {
public:
    static inline Instance<MatchManager_Script> instance;
    void Show();   ///< the current competition, at its first page
    void Hide();
    void ShowFormTimClasico() {}                    ///< both teams of a duel, as the match context has them
    Ref<KlasemenManager_Script> statLigaKlasemen;   ///< standings
    Ref<KontribusiTerbaikManager_Script> statLigaKontribusiTerbaik;   ///< best supporters
    int LigaRank_GetTrophyNum() const;                                ///< league seasons that ended in ranks 1 to 3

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
