#pragma once
#include <vector>

#include "engine/core.hpp"

class DuelFavoritManager_Script;
class KlasemenManager_Script;
class KontribusiTerbaikManager_Script;
class MatchScheduleManager_Script;
class SangJuaraManager_Script;
class TerbaruManager_Script;
class Widget;

/// Fields of the competition hub: its form, and on it a layout of two steps for each kind of competition.
/// Boards: Klasemen the standings, KontribusiTerbaik the best supporters, Terbaru the latest results, SangJuara the
/// champions, DuelFavorit the favourite duels.
struct HubLayouts {
    Ref<Widget> formMatch;
    Ref<Widget> BtnChangeTimNameHelper;      ///< opens the editor of names
    std::vector<Ref<Widget>> arrTextTitle;   ///< the competition's name
    std::vector<Ref<Widget>> stepTabs;       ///< one for each step
    Ref<Widget> coinsText;
    Ref<Widget> changeTeam;   ///< opens the chooser of the competition's team
    int step = 1;             ///< or 2

    Ref<Widget> formLiga, formLigaStep1, formLigaStep2;
    std::vector<Ref<Widget>> ligaLogoArr;
    Ref<MatchScheduleManager_Script> matchScheduleManager;
    Ref<KlasemenManager_Script> statLigaKlasemen;
    Ref<KontribusiTerbaikManager_Script> statLigaKontribusiTerbaik;
    Ref<TerbaruManager_Script> statLigaTerbaru;
    Ref<SangJuaraManager_Script> statLigaSangJuara;

    Ref<Widget> formTurnamen, formTurnamenStep1, formTurnamenStep2;
    std::vector<Ref<Widget>> turnamenLogoArr;
    Ref<SangJuaraManager_Script> statTurnamenSangJuara;
    Ref<TerbaruManager_Script> statTurnamenTerbaru;

    Ref<Widget> formPialaDunia, formPialaDuniaStep1, formPialaDuniaStep2;
    std::vector<Ref<Widget>> pialaDuniaLogoArr;
    Ref<SangJuaraManager_Script> statPialaDuniaSangJuara;
    Ref<TerbaruManager_Script> statPialaDuniaTerbaru;

    Ref<Widget> formClasico, formClasicoStep1, formClasicoStep2;
    std::vector<Ref<Widget>> clasicoLogoArr;
    Ref<DuelFavoritManager_Script> statClasicoDuelFavorit;
    Ref<TerbaruManager_Script> statClasicoTerbaru;
    Ref<KontribusiTerbaikManager_Script> statClasicoKontribusiTerbaik;
    bool isShowClasicoViaFavorite = false;   ///< the duel was picked among the favourite ones
};
