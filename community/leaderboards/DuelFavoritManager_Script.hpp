#pragma once
#include <map>

#include "community/leaderboards/ListBoard.hpp"
#include "community/leaderboards/ScoreDuelFavorit.hpp"
#include "core/OrderedMap.hpp"

class DuelFavoritManager_Script;

class DuelFavoritItem_Script : public Component {
public:
    void Klik();
    void SetWarna(bool genap);   ///< the colour behind the goals: of an even row, or of an odd one
    void SetActive(bool val);

    Ref<Widget> namaKita, poinKita, logoKita, namaLawan, poinLawan, logoLawan;   ///< name, goals of all duels, crest
    Ref<Widget> aktif;                                                           ///< marks the picked row
    Ref<Widget> imageSkor1, imageSkor2;                                          ///< behind the goals; may be missing
    std::string warnaGenap = "464646", warnaGanjil = "004F49";
    std::optional<ScoreDuelFavorit> scoreDuelFavorit;
    Ref<DuelFavoritManager_Script> manager;
};

/// The duels that were played most. The player can pick one as his next match.
class DuelFavoritManager_Script : public ListBoard<ScoreDuelFavorit, DuelFavoritItem_Script> {
public:
    using Item = DuelFavoritItem_Script;
    DuelFavoritManager_Script();

    void SelectMatch(Item& view);   ///< marks it
    void SelectMatch_Next();        ///< on to the form of the marked duel
    void PilihItem(Item& view);     ///< its teams become those of the match context
    void Klik_Play();
    void Klik_Play_Empty() {}
    void Klik_Help_Close() { popupHelp->hide(); }
    const ScoreDuelFavorit* Marked(int competition) const;   ///< none while no row of it is

    void onEnable() override;

    OrderedMap<int, int> mapFriendlyBasic;   ///< the competition's own pairs of teams, for when nobody has played
    Ref<Item> selectedMatch;
    int selectedFavoritItem = -1;   ///< the row that was last taken to the form
    Ref<Widget> popupSelectedMatch, logoKita, logoLawan, timKita, timLawan;
    Ref<Widget> popupHelp;
    std::vector<Ref<Board>> boardsOfDuel;   ///< those that follow the marked duel

private:
    std::string BuildDataPath() const override;
    void InitBahasa() override { frame().headerText->translate("DUEL_FAVORIT"); }
    Query Question() const override;
    bool IsServerAllowed() const override;
    void TakeShippedRows() override;
    void Clear() override;
    void GiveUp() override;
    bool IsShown(const ScoreDuelFavorit& row) const override;
    void Fill(Item& view, const ScoreDuelFavorit& row, int shown, int place) override;
    std::string TimeText(const ScoreDuelFavorit& row) const override;
    void ShowTeams(Item& view, const ScoreDuelFavorit& row);
    void LoadDataDefault();
    void Mark(const Item& view);

    bool ENABLE_KLASEMEN_OFFLINE_CLASICO_AWAL = true;   // a new player sees the shipped rows
    int helpShowCounter = 0;
    std::map<int, Ref<Item>> mapSelectedMatch;   // by competition
};
