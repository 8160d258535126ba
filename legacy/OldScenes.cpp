/*
 * Maps the name of an old scene to the scene file that the world loads.
 */
#include "legacy/OldScenes.hpp"

#include "engine/core.hpp"

void LoadOldScene(std::string_view name) {
    const bool isTheGame = name == "Match" || name == "Football_match" || name == "Level";
    world.loadScene(isTheGame ? "scenes/start.xml" : text("scenes/legacy/", name, ".xml"));
}
