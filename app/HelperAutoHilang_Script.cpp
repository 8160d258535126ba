/*
 * Adds up the time since the object was enabled and hides it once that exceeds displayMax;
 * enabling it again starts afresh.
 */
#include "app/HelperAutoHilang_Script.hpp"

static auto hintExposed =
    Exposed<HelperAutoHilang_Script>("HelperAutoHilang_Script").FIELD(displayMax).HANDLER(Klik_Hide);

void HelperAutoHilang_Script::onEnable() {
    timeToHide = 0;
    isAutoHidden = displayMax >= 0;
}

void HelperAutoHilang_Script::onUpdate() {
    if (!isAutoHidden || (timeToHide += Clock::delta) <= displayMax) return;
    isAutoHidden = false;
    Klik_Hide();
}
