#pragma once
#include <vector>

#include "content/ClassMatch.hpp"
#include "core/MyLogger.hpp"
#include "engine/core.hpp"
#include "engine/ui/widget.hpp"

// Rows of the first lists of duels and trophies, which no screen shows.

/// A pair of teams with the goals of all their duels.
class Classico_Script : public Component {
public:
    void Klik_Play() const { MyLogger::LogKhususOn1("Play " + Pairing()); }
    void Klik_Info() const { MyLogger::LogKhususOn1("Info " + Pairing()); }
    void Klik_Info_Terbaik() const { MyLogger::LogKhususOn2("Info " + Pairing()); }

    Ref<Widget> no, tim_kita, tim_lawan, skor_vs, kontribusi, logo_kita, logo_lawan;
    Ref<Object> kontribusiObject;
    std::string scoreClassicoAgregat;
    int index = 0;
    std::vector<ClassMatchPtr> listHistori;

private:
    std::string Pairing() const { return tim_kita->text() + " vs " + tim_lawan->text(); }
};

/// A pair that the player has put together.
struct ClassicoCustom {
    int tim_kita = -1, tim_lawan = -1;
    ClassTeamPtr timKitaObject, timLawanObject;
};

/// One of a duel's best players: his place, name, town and team; matches, wins, draws, goals for and against, points.
class ClassClassicoInfoTerbaik : public Component {
public:
    Ref<Widget> no, nickname, asal, jagoan, skorMatch, skorWin, skorDraw, skorGM, skorGK, skorPoints;
};

/// One winner of a trophy.
class GridPiala : public Component {
public:
    Ref<Widget> noText, namaText, asalText, jagoanText, tanggalText, infoText;
};
