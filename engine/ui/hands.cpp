/// What the player has in his hands: a pointer, or keys and the game controller alone.
#include "engine/ui/stage.hpp"

namespace ui {

constexpr float kTrembling_px = 3;            // a table that is knocked is no wish to point
constexpr double kPointerLaidAside_s = 1.5;   // keys that are used so long after the last move belong to keys alone
constexpr int kMovedByKeys = 100;

void Stage::notePointer(const PointerEvent& event) {
    if (event.pointer == kMovedByKeys) return;
    if (event.pointer == 0 && event.kind == PointerEvent::Move && !grips.contains(0)) {
        if (distance(event.at, pointedAt) < kTrembling_px) return;
        pointedAt = event.at;
    }
    pointed_s = Clock::real;
}

void Stage::chooseHands() {
    const bool keys = hands == Ui::Hands::AsSeen
                          ? keyed_s > pointed_s && (byKeys || keyed_s > pointed_s + kPointerLaidAside_s)
                          : hands == Ui::Hands::Keys;
    if (byKeys == keys) return;
    byKeys = keys;
    settle();
    for (Node* top : tops) top->spread(handStates());
}

}   // namespace ui

using ui::stage;

void Ui::hands(Hands hands) { stage.hands = hands; }
double Ui::pointerQuiet_s() { return Clock::real - stage.pointed_s; }
