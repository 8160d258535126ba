#pragma once
#include <optional>
#include <set>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "cosmetics/OptionalData.hpp"
#include "cosmetics/OptionalSimple_Script.hpp"
#include "engine/core.hpp"
#include "engine/ui/widget.hpp"

/// A row in the table of a family. A new one comes last, since choices are saved by number; its drawing in
/// assets/art is dance_07.svg or the like, its label a text (config/Wordings.hpp).
struct OptionEntry {
    std::string_view content;   ///< the clip or effect
    int price = 0;              ///< coins
    std::string_view label = content;
};

/// What dances, celebrations, goal effects, fireballs and ball trails share: a list to choose from, a choice for each
/// competition apart, and purchases that hold in all of them. They draw from `looks`: no match depends on a taste.
class OptionFamily : public Component {
public:
    virtual void Load(int gameId);   ///< takes the choice for what is played next
    virtual void Klik_Open();        ///< the list, for the competition in hand
    virtual void Klik_Close();
    virtual void Toggle(int index);
    void SavePembelian(int index);   ///< records that the row is bought
    void SaveActiveData() const;

    std::string getAktifInfo() const;        ///< the label of the first chosen row
    PicturePtr getAktifInfo_Image() const;   ///< its icon, or none
    PicturePtr Icon(int index) const;
    bool IsChosen(int index) const;
    std::string_view ContentOf(int index) const { return Entry(index).content; }   ///< the row's clip or effect
    std::optional<int> NextToBuy();   ///< the cheapest row that the user does not own yet
    std::optional<int> PriceOfNext();

    void onStart() override { start(InitDataWhenReady()); }

    const std::string_view TABLE;              ///< + game id: the chosen rows, "0-3-4-"
    int activeGameId = 1203;                   ///< whose choice is in hand
    std::vector<int> mapActiveData;            ///< the chosen rows, in the order in which they came
    std::set<std::string> mapAvailableProps;   ///< the contents that the user owns
    std::vector<OptionalData> listData;
    std::vector<Ref<OptionalSimple_Script>> listUI;

    // ---- of the scene
    bool modeMulti = true;   ///< several rows can be chosen at once
    Ref<Object> popup;       ///< the list; each family has a name of its own for it
    Ref<Widget> parentUI;    ///< holds the rows
    Ref<OptionalSimple_Script> rowTemplate;
    std::vector<std::string> arrLogo;   ///< drawings; without any, each row has the one of its name: "dance_07"

protected:
    struct Kind {
        std::string_view table;
        std::string_view rowName;   ///< of rows on the screen, and of their drawings
        std::span<const OptionEntry> entries;
        std::string_view firstChoice;
        std::string_view alwaysOwned = {};   ///< contents, as purchases are stored
        bool waitsForTeams = true;
    };
    explicit OptionFamily(const Kind& kind) : TABLE(kind.table), kind(kind) {}

    virtual void ApplyToGame();   ///< reads the choice; each family then makes its pick
    void OpenFor(int gameId);
    void GetActiveData();
    void ReadActiveSet(std::string_view rows);   ///< an empty text stores and takes the first choice

    int Rows() const { return int(kind.entries.size()); }
    const OptionEntry& Entry(int index) const;
    int AnyChosenRow() const;   ///< any row at all when none is chosen

    // ---- for the testers' buttons
    static void AnnounceTest(int index, std::string_view name);
    void TestNextClip();   ///< all men show it
    int celebrateIndex = 0;

private:
    Routine InitDataWhenReady();
    void InitData();
    void GetPembelian();
    void UpdateGUI();
    void MakeRow(const OptionalData& option);
    void MarkChosenRecords();

    const Kind kind;
};

/// What scene and screen files may name of every family.
template <class Family>
Exposed<Family> ExposeFamily(const char* name, const char* popupName) {
    return Exposed<Family>(name)
        .field(popupName, &Family::popup)
        .FIELD(parentUI)
        .FIELD(rowTemplate)
        .FIELD(arrLogo)
        .FIELD(modeMulti)
        .FIELD(mapActiveData)
        .HANDLER(Klik_Open)
        .HANDLER(Klik_Close);
}
