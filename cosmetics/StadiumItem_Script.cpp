#include "cosmetics/StadiumItem_Script.hpp"

#include "engine/render/surface.hpp"

static auto itemExposed =
    Exposed<StadiumItem_Script>("StadiumItem_Script")
        .field("penonton", &StadiumItem_Script::penonton)
        .field("baliho", &StadiumItem_Script::baliho)
        .field("arrPenontonMaterials", &StadiumItem_Script::arrPenontonMaterials);

void StadiumItem_Script::ApplyMaterial(const std::string& image) {
    for (auto& material : arrPenontonMaterials) material->picture = image;
}

void StadiumItem_Script::SetPenontonEnabled(bool val) { penonton->setActive(val); }
