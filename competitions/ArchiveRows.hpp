#pragma once
#include "competitions/MatchSchedule.hpp"
#include "engine/core.hpp"

class Widget;

/// The button of a season in the archive.
class OptionalHelper_Script : public Component {
public:
    void Klik();

    enum SUMBER { PIALA_LIGA = 0 } sumber = PIALA_LIGA;   ///< the list that it belongs to
    int index = 0;                                        ///< its place there
    Ref<Widget> image;                                    ///< the season's trophy
    Ref<Widget> rank;                                     ///< stands where there is none
};

/// One week of an archived season.
class MatchItem_Script : public Component {
public:
    void SetUI();

    MatchSchedule schedule;
    int level = 0;   ///< the row's number, from 0
    Ref<Widget> txtNo, txtKita, txtLawan, txtScore, txtWaktu, logoKita, logoLawan;
    Ref<Widget> objEven, objOdd;   ///< its two shades
};
