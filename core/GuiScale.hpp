#pragma once
#include "engine/core.hpp"

/// Fits an object of the scene to the window's size, once, when it starts. Widgets fit by themselves.
class GuiScale : public Component {
public:
    void SetScale();
    void onStart() override { SetScale(); }

    int defaultWidth = 1024, defaultHeight = 768;               ///< what it was designed for; only their product counts
    int defaultWidthScreen = 1280, defaultHeightScreen = 800;   ///< the window that needs no change
    Vec3 scaleSize, scalePosition;                              ///< what was set
    float originalX = 0, originalY = 0;
};
