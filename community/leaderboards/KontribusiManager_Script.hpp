/*
 * Pairs two records of one player on a single board, each with its own path and its own optional
 * score. One coroutine, Read(), serves both, and the Record value tells it which pair of members
 * to use.
 */
#pragma once
#include <optional>

#include "community/leaderboards/Board.hpp"
#include "community/leaderboards/ScoreKontribusi.hpp"
#include "community/leaderboards/SupporterRow.hpp"

/// A line of a list of contributions.
class KontribusiItem_Script : public SupporterRow {};

/// The points that the player has won for his team, and his rank among its supporters.
class KontribusiManager_Script : public Board {
public:
    KontribusiManager_Script();

    Ref<Widget> kontribusiPoinText, kontribusiRankText;
    Ref<Widget> namaTimText, logoTimImage;
    Ref<Widget> namaLoyality;   ///< the caption

private:
    enum class Record { Points, Rank };
    Subject CurrentSubject() const override { return SupportedSubject(); }
    bool HasSubject() const override { return HasSupportedTeam(); }
    std::string BuildDataPath() const override;
    void InitBahasa() override;
    void Clear() override;
    void LoadData() override;
    void LoadUI() override { drawing.restart(Draw()); }
    void ShowProgressUI() override;
    std::string PathIn(const std::string& table) const;
    Routine LoadDataPoin() { return Read(Record::Points, dataPathPoin); }
    Routine LoadDataRank() { return Read(Record::Rank, dataPathRank); }
    // The path is taken by value: the coroutine needs its own copy across its waits, to compare
    // with a member that may have changed.
    Routine Read(Record which, std::string path);
    Routine Draw();
    void ShowValues();
    void TellHome(Record which, const ScoreKontribusi& score) const;

    // Empty after Clear(), which makes reads under way drop their results.
    std::string dataPathPoin, dataPathRank;
    // Empty until a read brings a record; ShowValues() then writes a placeholder.
    std::optional<ScoreKontribusi> scorePoin, scoreRank;
    Run drawing;
};
