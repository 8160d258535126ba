/*
 * Declares the board of newest results and its row, which can show name and home town in one label
 * or in two.
 */
#pragma once
#include "community/leaderboards/ListBoard.hpp"
#include "community/leaderboards/ScoreTerbaru.hpp"
#include "community/leaderboards/SupporterRow.hpp"

class TerbaruItem_Script : public SupporterRow {
public:
    void SetNamaAsal(const ScoreTerbaru& row);

    Ref<Widget> pertandingan;      ///< the teams
    Ref<Widget> namaAsal, level;   ///< may be missing
};

/// The latest results of all players in a competition or challenge.
class TerbaruManager_Script : public ListBoard<ScoreTerbaru, TerbaruItem_Script> {
public:
    // The query delivers the oldest of the chosen results first, so the list is turned round to
    // put the newest on top.
    TerbaruManager_Script() : ListBoard({}, {.name = "Terbaru", .lastRowFirst = true}) {}

private:
    std::string BuildDataPath() const override;
    void InitBahasa() override { frame().headerText->translate("TERBARU"); }
    Query Question() const override;
    // Both teams must be registered because the row names the two of them.
    bool IsShown(const ScoreTerbaru& row) const override { return board_rows::AreKnown(row.tim_kita, row.tim_lawan); }
    void Fill(TerbaruItem_Script& view, const ScoreTerbaru& row, int shown, int place) override;
};
