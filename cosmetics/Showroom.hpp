#pragma once
#include "cosmetics/OptionalSimple_Script.hpp"
#include "engine/core.hpp"

class Animator;
class Widget;

/// The shop's show of dances, goal effects and fireballs: the family's list, and beside it the chosen row in motion,
/// with its price. What is bought there serves in all competitions.
class Showroom : public Component {
public:
    static inline Instance<Showroom> instance;
    using Kind = OptionalSimple_Script::Sumber;

    void Klik_Open(Kind kind);   ///< at the next row that can be bought
    void Klik_Buy();
    void Show(OptionalSimple_Script& row);
    bool IsOpen() const { return bool(family); }
    void WritePrices();   ///< on the shop's buttons: what the next one of each costs. In a match there are none

    void onUpdate() override;

    // ---- of the scene
    Ref<Object> stage;   ///< loaded with the first show
    Ref<Widget> shopButtons;

private:
    void ShowNext();
    void ShowPrice();
    void End();
    void Leave();   ///< back to the shop

    Ref<OptionFamily> family;   // that is shown, or none
    Ref<OptionalSimple_Script> shown;
    int ownCompetition = 0;   // that the player had chosen before
    Ref<Object> exhibit;      // a copy of the effect that the match uses
    bool sellsShown = false;
    float since_s = 0;
};
