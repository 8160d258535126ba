#pragma once
#include "engine/core.hpp"

class Image;

/// A switch of two pictures.
class SlideCheckBox_Script : public Component {
public:
    void SetAktif(bool val);

    Ref<Image> aktif, nonAktif;   ///< shown while it is on, and while it is off
};
