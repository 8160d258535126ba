#pragma once
#include "community/leaderboards/ListBoard.hpp"
#include "community/leaderboards/ScoreTop.hpp"
#include "community/leaderboards/SupporterRow.hpp"

class TopItem_Script : public SupporterRow {
public:
    void SetNamaAsal(const ScoreTop& row);

    Ref<Widget> level;   ///< may be missing
    Ref<Widget> info;    ///< teams and goals, of penalties only
    int gameId = 0;
};

/// The best results in a challenge.
class TopManager_Script : public ListBoard<ScoreTop, TopItem_Script> {
public:
    TopManager_Script();
    void SetGameId(int gameIdVal);   ///< it loads when it is switched on

    void Klik_KlasemenRealtime_Show();   ///< the offer of live rows for a video
    void Klik_KlasemenRealtime_Close();
    void Klik_KlasemenRealtime_WatchVideo();
    void Klik_KlasemenRealtime_SuccessActivate();   ///< the video has been seen

    bool ENABLE_KLASEMEN_OFFLINE_AWAL = true;   ///< a new player sees the shipped rows, if there are any
    Ref<Popup> popupKlasemenRealtime;
    Ref<Widget> BtnKlasemenRealtime;   ///< opens the offer

private:
    std::string BuildDataPath() const override;
    void InitBahasa() override;
    Query Question() const override;
    bool IsServerAllowed() const override;
    void TakeShippedRows() override;
    bool IsShown(const ScoreTop& row) const override { return board_rows::AreKnown(row.tim_kita, row.tim_lawan); }
    int MostRows() const override;
    void Fill(TopItem_Script& view, const ScoreTop& row, int shown, int place) override;
    std::string TimeText(const ScoreTop& row) const override { return row.ShownTime(); }
};
