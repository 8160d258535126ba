#pragma once
#include "engine/core.hpp"

class Image;
class Text;
class Widget;

/// One language in the chooser.
class BahasaItem_Script : public Component {
public:
    void Klik();
    void SetAktif(bool aktif);   ///< shows or hides the marks of the chosen one

    int id = 0;
    Ref<Text> label, ownName, goalShout;
    Ref<Widget> dye;   ///< the coloured part
    Ref<Image> aktifRound, aktifBackground;
};
