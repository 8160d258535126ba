/*
 * Shows whether a tab is the current one by switching its mark and the colour of its label.
 */
#include "core/CustomButtonUI_Script.hpp"

#include "engine/ui/theme.hpp"
#include "engine/ui/widgets.hpp"

static auto tabExposed = Exposed<CustomButtonUI_Script>("CustomButtonUI_Script").FIELD(label).FIELD(aktif);

void CustomButtonUI_Script::SetAktif(bool val) {
    aktif->setActive(val);
    label->ink(val ? rgb(255, 235, 4) : rgb(255, 255, 255));
}
