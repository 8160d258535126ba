/*
 * Gives the listed surfaces of a stadium model one shared picture, and switches its people on or
 * off as a whole.
 */
#include "cosmetics/StadiumItem_Script.hpp"

#include "engine/render/surface.hpp"

static auto itemExposed =
    Exposed<StadiumItem_Script>("StadiumItem_Script").FIELD(penonton).FIELD(baliho).FIELD(arrPenontonMaterials);

void StadiumItem_Script::ApplyMaterial(const std::string& image) {
    for (auto& material : arrPenontonMaterials) material->picture = image;
}

void StadiumItem_Script::SetPenontonEnabled(bool val) { penonton->setActive(val); }
