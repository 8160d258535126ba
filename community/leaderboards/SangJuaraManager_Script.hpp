#pragma once
#include "community/leaderboards/ListBoard.hpp"
#include "community/leaderboards/ScoreSangJuara.hpp"
#include "community/leaderboards/SupporterRow.hpp"

class SangJuaraItem_Script : public SupporterRow {
public:
    Ref<Widget> logoPiala;                ///< his trophy; may be missing
    std::optional<ScoreSangJuara> data;   ///< a slot has none

private:
    void LackPhoto() override;
};

/// The players who have lately won a cup or finished a league.
class SangJuaraManager_Script : public ListBoard<ScoreSangJuara, SangJuaraItem_Script> {
public:
    SangJuaraManager_Script();

private:
    std::string BuildDataPath() const override;
    void InitBahasa() override { frame().headerText->translate("SANG_JUARA_TERBARU"); }
    Query Question() const override { return {}; }
    bool IsShown(const ScoreSangJuara& row) const override;
    void Fill(SangJuaraItem_Script& view, const ScoreSangJuara& row, int shown, int place) override;
};
