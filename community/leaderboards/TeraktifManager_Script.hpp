/*
 * Declares the board of leading supporters and its row, which adds a label for points to the
 * common player row; ListBoard calls the overrides.
 */
#pragma once
#include "community/leaderboards/ListBoard.hpp"
#include "community/leaderboards/ScoreTeraktif.hpp"
#include "community/leaderboards/SupporterRow.hpp"

class TeraktifItem_Script : public SupporterRow {
public:
    Ref<Widget> poin;
};

/// The players with the most points in a competition, whatever their team.
class TeraktifManager_Script : public ListBoard<ScoreTeraktif, TeraktifItem_Script> {
public:
    TeraktifManager_Script();

private:
    // The favourite belongs to the subject although the data path is built from gameId and the
    // period alone.
    Subject CurrentSubject() const override { return {gameId, Favourite()}; }
    std::string BuildDataPath() const override;
    void InitBahasa() override { frame().headerText->translate("MOST_ACTIVE"); }
    Query Question() const override;
    bool IsShown(const ScoreTeraktif& row) const override;
    void Fill(TeraktifItem_Script& view, const ScoreTeraktif& row, int shown, int place) override;
};
