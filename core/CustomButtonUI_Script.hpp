#pragma once
#include "engine/core.hpp"

class Text;

/// The button of a tab: marked and yellow while its tab is shown.
class CustomButtonUI_Script : public Component {
public:
    void SetAktif(bool val);

    Ref<Text> label;
    Ref<Object> aktif;   ///< the mark
};
