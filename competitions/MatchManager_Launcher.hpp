#pragma once
#include <string>
#include <vector>

#include "engine/core.hpp"

class InGameState_Script;
class Progress;
class Surface;
class Widget;

/// Fields of the competition hub: the way from a menu into a running match, and what it hangs up for that match.
struct MatchLauncher {
    Ref<InGameState_Script> inGame;
    bool isOnGameSquare = false;   ///< a match that was started here is under way
    int Klik_Play_Counter = 0;     ///< launches that have ended
    Run launching;

    Ref<Widget> popupLoadingMatch, popupLoadingMatchMessage;
    Ref<Progress> progressBar;
    std::string loadingMessage;
    int loadingProgress = 0;         ///< percent
    bool isOnProgressLoad = false;   ///< the popup does not show these two yet

    Ref<Surface> matTeamKita, matTeamLawan;                      ///< both crests in the stadium
    Ref<Widget> logoPopupScoreThin, popupBigScoreLogo;           ///< the competition's logo on both scoreboards
    Ref<Widget> popupBigScorePertandingan;                       ///< and the round's name
    Ref<Object> popupScorebig_TimKita, popupScorebig_TimLawan;   ///< the halves of the large one

    std::vector<Ref<Object>> arrParticleHitEffects;   ///< flashes where the ball strikes, used in turn
    Ref<Object> particleSparksHitEffects;
    int particleHitCounterEffects = 0;   ///< whose turn it is
};
