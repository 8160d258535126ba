#pragma once
#include "engine/core.hpp"

class Widget;

/// On one button of several, of which one is chosen.
class ButtonItem_Script : public Component {
public:
    void SetEnable(bool val);   ///< looks chosen, or not

    int index = 0;
    Ref<Object> aktif, nonAktif;   ///< shown while it is chosen, and while it is not
    Ref<Widget> label;
};
