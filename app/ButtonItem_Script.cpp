/*
 * Switches a button between its chosen and its plain look; each of the three parts may be left
 * unset.
 */
#include "app/ButtonItem_Script.hpp"

#include "engine/ui/widget.hpp"

static auto buttonItemExposed =
    Exposed<ButtonItem_Script>("ButtonItem_Script").FIELD(index).FIELD(aktif).FIELD(nonAktif).FIELD(label);

void ButtonItem_Script::SetEnable(bool val) {
    constexpr Colour kYellow{1, 0.84f, 0.2f}, kWhite{};
    if (aktif) aktif->setActive(val);
    if (nonAktif) nonAktif->setActive(!val);
    if (label) label->ink(val ? kYellow : kWhite);
}
