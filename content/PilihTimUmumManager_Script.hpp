#pragma once
#include <vector>

#include "engine/core.hpp"

class Popup;
class Scroll;
class Widget;

/// One team in the picker's list.
class PilihTimUmumItem_Script : public Component {
public:
    void Klik();
    void SetActive();
    void SetInActive();
    Widget& Row() const;

    int teamId = -1;
};

/// Picks either side of a match that stands alone: a challenge or a duel. A tap puts the team into the match context
/// and leads back to the form; nothing is stored.
class PilihTimUmumManager_Script : public Component {
public:
    static inline Instance<PilihTimUmumManager_Script> instance;

    enum Sumber { FORM_CHALLENGE = 0, FORM_CLASICO = 1 };
    static constexpr int TIPE_KITA = 0, TIPE_LAWAN = 1;   ///< whose team is being picked
    void Klik_ShowFromChallenge(int tipeVal);             ///< among all teams
    void Klik_ShowFromClasico(int tipeVal);               ///< among those of the current competition
    void Klik_Pilih_Selected(int id);
    void Klik_Apply();
    void Hide();
    void UpdateTeams();   ///< after the player has changed a name or a crest

    void onStart() override;

    std::vector<Ref<PilihTimUmumItem_Script>> listTeamUI;
    Sumber sumber = FORM_CHALLENGE;
    int gameId = -1;       ///< -1: teams of all competitions
    int selectedId = -1;   ///< the team of that side, then the one tapped last
    int tipe = TIPE_KITA;

    // ---- from the scene
    Ref<Popup> formPilihTimUmum;
    Ref<Widget> parentPilihTimUmum, btnApply, heading;
    Ref<Scroll> scroll;
    Ref<PilihTimUmumItem_Script> itemPilihTimUmum;

private:
    void Show(int tipeVal);
    void PrepareTeamList(int gameId);
    void UpdateSelectedUI();
};
