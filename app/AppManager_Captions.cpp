/*
 * Writes stored results into the menu: supporter rank, trophy counts, the achievement on
 * competitions and the level of challenges. Each call reads the managers afresh and puts the text
 * straight into widgets or competition objects, so a caption is as old as the last call. Kept
 * between calls are the time of the last trophy count and the flag for the advert.
 * UpdateMatchAchievement also sets the locks, so it has to run again once the Cbm bonus is
 * recorded. The advert joins the same listMatch that the captions walk through.
 */
#include "app/AppManager_Script.hpp"
#include "community/profiles/RankManager_Script.hpp"
#include "competitions/ClassHistori.hpp"
#include "competitions/ClassPiala.hpp"
#include "competitions/ClassTurnamen.hpp"
#include "competitions/MatchManager_Script.hpp"
#include "competitions/PialaDuniaManager_Script.hpp"
#include "config/Settingan.hpp"
#include "content/BundleManager_Script.hpp"
#include "content/BundleMatch.hpp"
#include "content/ClassTeam.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"
#include "engine/ui/widgets.hpp"
#include "monetisation/AdsCustomManager_Script.hpp"
#include "monetisation/BonusManager_Script.hpp"

constexpr int64_t kTrophyPause_ms = 45000;   // counting reads every trophy of every team

// Writes the weakest answer first and lets better ones replace it: the player's own points, then
// league points with a team, then a real rank. A rank of {7, 120, 900} reads "120 [900 Poin]"
// beside the name of team 7.
void AppManager_Script::ShowRankIfAvailable() {
    if (!rankLabelText || !rankValueText) return;
    rankLabelText->text(": : Supporter Rank");
    const auto* own = RankManager_Script::instance.get();   // until the boards know the player
    rankValueText->text(text(own ? own->GetSoccerPoint(own->RANK_SCORE_TIPE_LIGA) : 0, " Poin"));
    const auto rank = GetInfoRankLeague(), points = GetInfoPoinLeague();
    if (rank) {
        rankLabelText->text(text(": : Supporter Rank [@ ", ClassTeam::getTeamName((*rank)[0]), "]"));
        rankValueText->text(text((*rank)[1], " [", (*rank)[2], " Poin]"));
    } else if (points) {
        rankLabelText->text(text(": : Supporter Rank [", ClassTeam::getTeamName((*points)[0]), "]"));
        rankValueText->text(text((*points)[2], " Poin"));
    }
}

void AppManager_Script::UpdateTrophy() {
    const int64_t since_ms = Clock::millis() - trophyHitungLast;   // below 0: the clock has been put back
    // At 44999 ms it still returns, at 45000 it counts again. Without the labels it leaves before
    // the time is stamped, so a count that did not happen starts no pause.
    if (!trophyLigaTxt || !trophyTurnamenTxt || (since_ms >= 0 && since_ms < kTrophyPause_ms)) return;
    trophyHitungLast = Clock::millis();
    int cups = 0;
    for (const auto& match : BundleManager_Script::instance->listMatch) {
        const int type = match->GetTipe();
        if (type != GlobalClass::SOCCER_TIPE_TURNAMEN && type != GlobalClass::SOCCER_TIPE_ROAD_TO_PIALA_DUNIA) continue;
        for (const int team : match->arrTeam) cups += ClassPiala::ReadAll_Count(match->id, team);
    }
    trophyLigaTxt->text(text(MatchManager_Script::instance->LigaRank_GetTrophyNum()));
    trophyTurnamenTxt->text(text(cups));
}

Routine AppManager_Script::UpdateMatchAchievement_Async() {
    co_await RealSeconds(1.2f);
    UpdateMatchAchievement();
}

static void ShowCupAchievement(BundleMatch& match) {
    // Without a favourite team in this competition the fallback -1 comes back, and the caption
    // stays as it is.
    const int team = GlobalClass::instance->getTimJagoan(match.id, -1);
    if (team < 0) return;
    match.SetCapaianTurnamen(
        ClassTeam::getTeamName(team), ClassTurnamen::GetLevelName(ClassHistori::GetActiveLevel(match.id, team)),
        ClassPiala::ReadAll_Count(match.id, team));
}

void AppManager_Script::UpdateMatchAchievement() {
    auto* bonus = BonusManager_Script::instance.get();
    const bool firstDay = !bonus || bonus->GetDayNumOfBonus() <= 1;
    // CheckCbmDone can store today's date, so asking it is not free of effects; it is reached when
    // the mission is enabled and this is the first day. A missing bonus manager counts as the
    // first day.
    const bool locked = Settingan::getCbmEnabled() == 1 && firstDay && !CheckCbmDone() && CbmGetLastBonus().empty();
    for (const auto& match : BundleManager_Script::instance->listMatch) {
        switch (match->GetTipe()) {
        case GlobalClass::SOCCER_TIPE_LIGA:
        case GlobalClass::SOCCER_TIPE_CLASICO: {
            const auto [wins, draws] = RankManager_Script::GetSoccerWinDraw(match->id);
            match->SetCapaian(wins, draws);
            break;
        }
        case GlobalClass::SOCCER_TIPE_TURNAMEN: ShowCupAchievement(*match); break;
        case GlobalClass::SOCCER_TIPE_ROAD_TO_PIALA_DUNIA:
            if (GlobalClass::instance->getTimJagoan(match->id, -1) >= 0)   // else there is nothing to tell yet
                match->SetCapaian(PialaDuniaManager_Script::GetInfoCapaian(match->id));
            break;
        }
        // The lock is the same for the whole list, including types that get no caption above.
        match->SetLock(locked);
    }
}

void AppManager_Script::UpdateChallengeAchievementLevel() {
    for (size_t i = 0; i < levelChallengeInfoArr.size() && i < levelChallengeIdArr.size(); ++i) {
        const int id = levelChallengeIdArr[i], level = RankManager_Script::GetChallengeLevelLatest(id);
        // Levels count from 0 in the data and from 1 on screen: 0 reads "LEVEL 1". The 2D
        // challenge shows its number unchanged, so 0 reads "WIN 0".
        levelChallengeInfoArr[i]->text(
            id == GlobalClass::GAME_ID_CHALLENGE_2D ? text("WIN ", level) : text("LEVEL ", level + 1));
    }
}

/// An advert can stand among the competitions, for everybody or for players in Indonesia only.
void AppManager_Script::ValidateIklanBundleMatch() {
    auto* adverts = AdsCustomManager_Script::instance.get();
    // Leaving here does not set the flag, so a later visit tries again once the advert has
    // arrived.
    if (!adverts || !adverts->enableIklanBundleMatch || iklanBundleMatchAdded || !adverts->iklan) return;
    const std::string country = GlobalClass::instance->getCountry();
    // A restricted advert needs the player in ID and its own country equal to that in either case:
    // "id" passes, while "MY" fails even for a player in MY.
    if (adverts->isSpecificCountry && (country != "ID" || Utiliti::ToUpperCase(adverts->specificCountry) != country))
        return;
    iklanBundleMatchAdded = true;
    auto& content = *BundleManager_Script::instance;
    if (std::ranges::find(content.listMatch, adverts->iklan) != content.listMatch.end()) return;
    adverts->iklan->object().setActive(true);
    content.listMatch.push_back(adverts->iklan);
    content.SetParentToHome();
}
