#include "core/SlideCheckBox_Script.hpp"

#include "engine/ui/widgets.hpp"

static auto switchExposed =
    Exposed<SlideCheckBox_Script>("SlideCheckBox_Script")
        .field("aktif", &SlideCheckBox_Script::aktif)
        .field("nonAktif", &SlideCheckBox_Script::nonAktif);

void SlideCheckBox_Script::SetAktif(bool val) {
    aktif->show(val);
    nonAktif->show(!val);
}
