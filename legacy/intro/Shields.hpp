#pragma once
#include "engine/core.hpp"
#include "engine/flat/flat_sprite.hpp"

/// Marks the sprite of its object as a shield that can be chosen.
struct ShieldMenu : Component {
    std::string nameTeam;
};

/// A touch on a shield chooses it; one on the sprite tagged "playbutton" keeps the choice and starts the game.
class ChooseTeam : public Component {
public:
    void onStart() override;
    void onUpdate() override;

    Ref<FlatMaterial> normalMaterial, selectMaterial;
    std::vector<Ref<ShieldMenu>> shields;
    std::string localOrVisit;   ///< the side, and the name of its preference
    std::string Selected;

private:
    void Choose(const ShieldMenu& chosen);
};

/// Shows the shield that was chosen for a side on the sprite of its object.
class SetShield : public Component {
public:
    void onStart() override;
    std::string localOrVisiting;
};

/// For the buttons of the old menu.
struct ApplicationManager : Component {
    void Play();
    void Quit();
};

struct SelfDestroy : Component {};   ///< does nothing
