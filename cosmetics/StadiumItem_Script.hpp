#pragma once
#include <vector>

#include "engine/core.hpp"

class Surface;

/// Stands at the root of each stadium model.
class StadiumItem_Script : public Component {
public:
    Ref<Object> penonton;                             ///< its people
    std::vector<Ref<Surface>> arrPenontonMaterials;   ///< what they hold up
    Ref<Object> baliho;                               ///< its large boards, if it has any

    void ApplyMaterial(const std::string& image);   ///< the same picture on all of them
    void SetPenontonEnabled(bool val);
};
