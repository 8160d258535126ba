#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "content/BundleManager_Script.hpp"

struct Bitmap;
class InputField;
class Popup;
class Scroll;
class Widget;

/// A team in the editor's list.
class TimNamaItem_Script : public Component {
public:
    void Klik();
    void SetEnabled(bool yes);   ///< it is the one being edited
    Widget& Row() const;
    int idTim = -1;
};

/// One of the selected team's eleven.
class PemainNamaItem_Script : public Component {
public:
    void Klik();
    void SetEnabled(bool yes);
    Widget& Row() const;
    int no = 0;   ///< his place in the team's record: 0 is the goalkeeper
};

/// The editor of team and player names and of team logos. Everybody who names a team or a player asks here first.
class PemainNamaManager_Script : public Component {
public:
    static inline Instance<PemainNamaManager_Script> instance;
    using Names = std::map<int, std::string>;   ///< the player's own, by team or by place in the team

    // ---- names for the rest of the game
    static std::optional<std::string> GetTimDataName_Custom(int tim);   ///< nothing: the team was not renamed
    /// The short name on scoreboards: of a renamed team the first word.
    static std::string ValidateCustomAlias(int tim, const std::string& recorded);
    /// The eleven names of the team's record, with the player's own ones in their places.
    static std::vector<std::string> ValidateCustomNamaPemain(int tim);

    // ---- the store: texts of entries, parted by the delimiters below
    static constexpr const char *TABLE_CUSTOM_TIM = "CUSTOM_TIM_NAMA", *TABLE_CUSTOM_PEMAIN = "CUSTOM_PEMAIN_NAMA";
    static constexpr const char *DelimiterTimInner = "xyTIMxy", *DelimiterTimOuter = "xzTIMxz",
                                *DelimiterPemainInner = "xyPEMAINxy", *DelimiterPemainOuter = "xzPEMAINxz";
    static Names GetPemainData(int tim);
    static void SavePemainData(const Names& names, int tim);
    void GetTimData();
    void SaveTimData();
    void ApplyNamaTimReal();   ///< own names into the registry of teams
    void ApplyNamaPemainReal();

    // ---- the window (PemainNamaManager_Editor.cpp)
    void Klik_Open();
    void Klik_Open_TimKita();
    void Klik_Open_TimLawan();
    void Klik_OpenHome();   ///< at the home favourite
    void Klik_Close();
    void SetReloadMatchKlasemenOnClose() { reloadMatchKlasemenOnClose = true; }
    void Klik_Select_Tim(TimNamaItem_Script& row);
    void Klik_Select_Pemain(PemainNamaItem_Script& row);
    void Klik_SaveFormNamaPemain(), Klik_ResetFormNamaPemain();
    void Klik_EditFormNamaTim(), Klik_CloseFormNamaTim(), Klik_SaveFormNamaTim(), Klik_ResetFormNamaTim();
    void Klik_EditFormLogoTim(), Klik_UploadFormLogoTim(), Klik_ResetFormLogoTim();
    void Klik_Test_ApplyLogo() { ApplyLogoTim(); }
    void SaveLogoTim(const Bitmap& texture);   ///< the player's own logo for the selected team

    void onStart() override;
    void onUpdate() override;

    Names mapTimData;      ///< own team names
    Names mapPemainData;   ///< own player names of the selected team
    int selectedTim = -1, selectedPemain = -1;
    bool reloadMatchKlasemenOnClose = false;   ///< the hub opens again when the editor closes
    float timeToUpdate = 0, batas = 10;        ///< s since the list was last refreshed, and until it is next time

    // ---- from the scene
    Ref<Popup> form;
    Ref<Widget> parentUI;   ///< the list of teams
    Ref<Scroll> scrollbar;
    Ref<TimNamaItem_Script> itemTim;
    std::vector<Ref<PemainNamaItem_Script>> listPemainUI;
    Ref<Widget> pageNamaPemain, formNamaTim, formLogoTim, formNamaPemain, helpEditPemain;
    Ref<Widget> selectedTimTxt, logoTimSelected;
    Ref<InputField> inputNamaTim, inputNamaPemain;

private:
    Routine Begin();
    const std::vector<Ref<BundleTeam>>& GetListBundleTeam();
    void ApplyUITim();
    void ApplyUIPemain();
    void ShowSelectedTeam();
    void ResetFormNamaPemain();
    void ApplyPlayerNames();
    void ApplyLogoTim();
    void RefreshOtherScreens();
    void SelectTeam(int tim, bool scrollThere);
    Ref<BundleTeam> SelectedRecord() const;

    std::vector<Ref<BundleTeam>> listTimExisting;   // in the order of the rows
    std::vector<Ref<TimNamaItem_Script>> listTimUI;
    int languageOfOrder = -1;
};
