#pragma once
#include <set>

#include "community/leaderboards/ListBoard.hpp"
#include "community/leaderboards/ScoreKlasemen.hpp"

class KlasemenItem_Script : public Component {
public:
    Ref<Widget> nama, logo, poin;
    Ref<Widget> place;                                       ///< without it the number stands before the name
    Ref<Widget> frame, played, won, drawn, goalDifference;   ///< may be missing
};

/// A league's teams by the points that all their supporters have won.
class KlasemenManager_Script : public ListBoard<ScoreKlasemen, KlasemenItem_Script> {
public:
    KlasemenManager_Script();
    void UpdateUI_IfAvailable();   ///< draws the rows it has once more: a team has another name

    void Klik_KlasemenRealtime_Show();   ///< the offer of live rows for a video
    void Klik_KlasemenRealtime_Close();
    void Klik_KlasemenRealtime_WatchVideo();
    void Klik_KlasemenRealtime_SuccessActivate();   ///< the video has been seen
    void Klik_Popup_InfoTips_Close();

    void onEnable() override;
    void onUpdate() override;

    Ref<Popup> popupKlasemenRealtime;
    Ref<Widget> BtnKlasemenRealtime;   ///< opens the offer; chosen while the board is live
    Ref<Widget> popupInfoTips, popupInfoTipsText;
    bool isOnRealtimeKlasemen = false;   ///< live: it looks for newer rows by itself

private:
    std::string BuildDataPath() const override;
    void InitBahasa() override { LoadLabel(); }
    Query Question() const override { return {.orderBy = "urutan"}; }
    int64_t CacheMinutes() const override { return MINIMUM_DURASI_RELOAD; }
    bool IsServerAllowed() const override;
    void TakeShippedRows() override;
    void ReorderKlasemen(Rows& list) const override;
    void AddMissingTeams(Rows& list) const;
    Ref<Widget> ProgressLabel(KlasemenItem_Script& slot) const override { return slot.nama; }
    bool IsShown(const ScoreKlasemen& row) const override;
    void Fill(KlasemenItem_Script& view, const ScoreKlasemen& row, int shown, int place) override;
    std::string TimeText(const ScoreKlasemen& row) const override { return row.ShownTime(); }
    Routine ShowOwnTeam(Ref<Widget> line);
    void LoadLabel();
    void ApplyLiveMode();
    void CheckLiveRows(float dt_s);

    bool ENABLE_KLASEMEN_OFFLINE_AWAL = true;   // a new player sees the shipped rows
    int64_t MINIMUM_DURASI_RELOAD = 60;         // minutes for which the hub's cache will do
    std::set<int> mapKlasemenRealtime;          // the leagues that are live, until the game ends
    float timeToCheckRealtime = 0;              // s
    bool isAlreadyDisplayPopupTips = false;
    Run ownTeamShown;
};
