#pragma once
#include <string>
#include <string_view>

#include "competitions/MatchManager_League.hpp"
#include "competitions/MatchManager_Opening.hpp"
#include "engine/core.hpp"

class KlasemenManager_Script;
class KontribusiTerbaikManager_Script;

/// The competition hub: what a competition shows before its matches, and the way into them.
class MatchManager_Script : public Component, public OpeningFlight, public MatchManagerLeague {
public:
    static inline Instance<MatchManager_Script> instance;
    void Show();   ///< the current competition, at its first page
    void SetProgress(std::string_view message, int persen);
    void ShowFormTimClasico() {}                    ///< both teams of a duel, as the match context has them
    void UpdateMatLogoKitaLawan() {}                ///< their crests in the match
    Ref<KlasemenManager_Script> statLigaKlasemen;   ///< standings
    Ref<KontribusiTerbaikManager_Script> statLigaKontribusiTerbaik;   ///< best supporters
    int LigaRank_GetTrophyNum() const;                                ///< league seasons that ended in ranks 1 to 3
    bool isOnGameSquare = false;                                      ///< its view of the pitch is open
    std::string progressMessage;                                      ///< of the loading popup
    int progressPersen = 0;

    // ---- the camera's flight into the stadium (MatchManager_Opening.cpp)
    void AnimateOpeningCamera_Quick(), AnimateOpeningCamera_Long();   ///< begin it
    void AnimateOpeningCameraUpdate();                                ///< one frame of it, while the ceremony lasts
    void AnimateOpeningCameraUpdate_Quick(), AnimateOpeningCameraUpdate_Long();
    Routine AnimateOpeningCameraUpdate_Async();   ///< the quick flight by the clock alone
    int GetFrekuensiOpening() const;
    void IncrementFrekuensiOpening();
};
