/*
 * Declares the board of best results and its row; the board says where the data lies, in which
 * order it is wanted and which rows may appear, and ListBoard does the rest.
 */
#pragma once
#include "community/leaderboards/ListBoard.hpp"
#include "community/leaderboards/ScoreTerbaik.hpp"
#include "community/leaderboards/SupporterRow.hpp"

class TerbaikItem_Script : public SupporterRow {
public:
    Ref<Widget> pertandingan;   ///< teams and goals
    Ref<Widget> namaAsal;
};

/// The highest wins in a competition.
class TerbaikManager_Script : public ListBoard<ScoreTerbaik, TerbaikItem_Script> {
public:
    TerbaikManager_Script();

private:
    Subject CurrentSubject() const override { return {gameId, Favourite()}; }
    std::string BuildDataPath() const override;
    void InitBahasa() override { frame().headerText->translate("SKOR_TERBAIK"); }
    Query Question() const override { return {.orderBy = "urutan"}; }
    // This row has no label for progress, so the one for name and home town serves.
    Ref<Widget> ProgressLabel(TerbaikItem_Script& slot) const override { return slot.namaAsal; }
    // Both teams must be registered, as Fill names both.
    bool IsShown(const ScoreTerbaik& row) const override { return board_rows::AreKnown(row.tim_kita, row.tim_lawan); }
    void Fill(TerbaikItem_Script& view, const ScoreTerbaik& row, int shown, int place) override;
};
