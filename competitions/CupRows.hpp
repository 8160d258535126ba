#pragma once
#include <optional>

#include "competitions/ClassPiala.hpp"
#include "engine/core.hpp"

class Widget;

/// One match in the bracket of a cup.
class TurnamenItem_Script : public Component {
public:
    void SetUI();
    void SetAktif(bool aktif);                   ///< it is the one to be played next
    void ShowResult(const ClassMatch* played);   ///< none: "-"
    void ShowRecord(const ClassMatch* played);   ///< all of it, as a trophy keeps it; none: an empty card
    void ShowWayOn(bool through);                ///< the line to the next round lights up
    void Klik() {}
    static constexpr float kWayAhead = 0.4f;   ///< strength of a line that has not been gone yet

    ClassTeamPtr kita, lawan;
    int level = 0;

    // ---- from the scene
    Ref<Widget> txtNo, txtLawan, txtScore, txtWaktu;   ///< number, both teams, result, date (may be missing)
    Ref<Widget> logo, ourLogo;
    Ref<Widget> objAktif, objNonAktif;
    Ref<Widget> wayOn;   ///< may be missing
};

/// One match in a group round of the world cup. The side at home stands first, whatever the fields are called.
class PialaDuniaItem_Script : public Component {
public:
    void SetUI();
    void SetAktif(bool aktif);   ///< it is the one to be played next
    void Klik() {}

    ClassTeamPtr kita, lawan;
    int kandangTandang = 0;              ///< 0: the user's team is at home, 1: the opponent
    int skorKita = -1, skorLawan = -1;   ///< -1: not played
    int level = 0;

    // ---- from the scene
    Ref<Widget> txtNo, txtNamaKita, txtNamaLawan, txtScoreKita, txtScoreLawan, txtTanggal, logoKita, logoLawan;
    Ref<Widget> objAktif;
    Ref<Widget> score;   ///< the plate of both figures
};

/// A place on the shelf of trophies.
class PialaItem_Script : public Component {
public:
    void SetAktif(bool val);   ///< a trophy stands there
    void Klik();

    std::optional<ClassPiala> piala;
    int index = 0;
    enum Sumber { TURNAMEN_STANDAR = 0, TURNAMEN_PIALA_DUNIA = 1 } sumber = TURNAMEN_STANDAR;   ///< whose shelf it is
    Ref<Widget> aktifObject;
};
