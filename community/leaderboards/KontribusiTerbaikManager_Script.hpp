#pragma once
#include "community/leaderboards/ListBoard.hpp"
#include "community/leaderboards/ScoreKontribusiTerbaik.hpp"
#include "community/leaderboards/SupporterRow.hpp"

class KontribusiTerbaikItem_Script : public SupporterRow {
public:
    Ref<Widget> poin;
    std::optional<ScoreKontribusiTerbaik> data;   ///< a slot has none

private:
    void LackPhoto() override;
    void LackAvatar() override;
};

/// The supporters who have won the most points for the player's team; in a duel, against that opponent.
class KontribusiTerbaikManager_Script : public ListBoard<ScoreKontribusiTerbaik, KontribusiTerbaikItem_Script> {
public:
    KontribusiTerbaikManager_Script();
    void Reload();   ///< the player has another favourite team

private:
    Subject CurrentSubject() const override { return SupportedSubject(); }
    bool HasSubject() const override { return HasSupportedTeam(); }
    std::string BuildDataPath() const override;
    void InitBahasa() override { SetHeader(); }
    Query Question() const override;
    bool IsServerAllowed() const override;
    void TakeShippedRows() override;
    void ShowProgressUI() override;
    void HideProgressUI() override;
    Ref<Widget> ProgressLabel(KontribusiTerbaikItem_Script& slot) const override { return slot.nama; }
    void Fill(KontribusiTerbaikItem_Script& view, const ScoreKontribusiTerbaik& row, int shown, int place) override;
    std::string TimeText(const ScoreKontribusiTerbaik& row) const override { return row.ShownTime(); }
    void SetHeader();
    std::string NamaTim() const;   ///< of the team whose supporters are shown
};

/// The query of both boards of supporters: the best few.
Query LeadingSupporters();
