/*
 * Shows exactly one of two pictures, so both must be assigned before SetAktif is called.
 */
#include "core/SlideCheckBox_Script.hpp"

#include "engine/ui/widgets.hpp"

static auto switchExposed = Exposed<SlideCheckBox_Script>("SlideCheckBox_Script").FIELD(aktif).FIELD(nonAktif);

void SlideCheckBox_Script::SetAktif(bool val) {
    aktif->show(val);
    nonAktif->show(!val);
}
