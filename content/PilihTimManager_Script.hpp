#pragma once
#include <string>
#include <vector>

#include "engine/core.hpp"

class Popup;
class Scroll;
class Spark;
class Widget;

/// One team in the chooser's list.
class PilihTimItem_Script : public Component {
public:
    void Klik();
    Widget& Row() const;

    int index = 0;         ///< its place in the sorted list
    std::string namaTim;   ///< sorts it
    int idTim = -1;
};

/// The favourite-team chooser: for a competition, or for the home screen. A tap plays the team's anthem, Next keeps the
/// choice.
class PilihTimManager_Script : public Component {
public:
    static inline Instance<PilihTimManager_Script> instance;

    /// Who opened it decides where Next and Back lead.
    enum Sumber { TURNAMEN_UMUM_GAME_ID = 0, HOME = 1, MATCH_INSIDE = 2, MATCH_OUTSIDE = 3 };
    void Show() { Open(TURNAMEN_UMUM_GAME_ID); }   ///< for the current competition
    void ShowFromHome() { Open(HOME); }
    void Show_FromInsideMatch() { Open(MATCH_INSIDE); }
    void Show_FromOutsideMatch() { Open(MATCH_OUTSIDE); }
    void ShowExecute();
    void Hide();

    void Klik_Jagoan_Pilih(int index);
    void Klik_Next();
    void Klik_Back();
    void UpdateSelectedUI();
    void UpdateTeams();   ///< after the player has changed a name or a crest
    void StartContinuousEmission();
    void StopEmission();

    void onStart() override;

    std::vector<Ref<PilihTimItem_Script>> listTeamArrDataAndUI;   ///< as shown
    int gameId = -1;                                              ///< the competition; not used for the home screen
    int selectedTeamJagoan = -1;                                  ///< the favourite as stored
    int selectedTeamTmp = -1;                                     ///< tapped since the chooser opened
    Sumber sumber = TURNAMEN_UMUM_GAME_ID;

    // ---- from the scene
    Ref<Popup> contentJagoan;
    Ref<Widget> btnNext, listPilihTim, selectedTeamImage, selectedTeamText;
    Ref<Widget> selectedTeamFoto, purpose, nothingSelected;
    Ref<Scroll> scroll;
    Ref<PilihTimItem_Script> itemPilihTim;
    Ref<Spark> particles;

private:
    void Open(Sumber from);
    void PrepareTeamList(int gameId);
    void PrepareTeamListBebas();
    void ShufflePosisiTimScroller();
    void BeginList();
    void AddItem(int team, std::string name);
    int TeamOfPlayersCountry() const;   // -1: it has none
    void Suggest(int team);
    void ShowCard(int team);   // -1: none is chosen yet
    void MarkChosen(int team);
    Object& FavouriteClub() const;
    void Leave();
    Routine ApplyPilihJagoanEffect(int tim);
    Routine PlayParticleEffect();

    Run preview, sparkle;
};
