/*
 * Scales an object and its position by the ratio of the window's size to a reference window,
 * separately for width and height, so proportions may change.
 */
#include "core/GuiScale.hpp"

#include "core/MyLogger.hpp"
#include "engine/ui/ui.hpp"

static auto scaleExposed =
    Exposed<GuiScale>("GuiScale")
        .FIELD(defaultWidth)
        .FIELD(defaultHeight)
        .FIELD(defaultWidthScreen)
        .FIELD(defaultHeightScreen);

void GuiScale::SetScale() {
    // The position is read from the object itself, so a second call would scale the already scaled
    // position again.
    const Vec3 before = object().position();
    originalX = before.x, originalY = before.y;
    // The design width cancels out but must not be 0: for a window 1920 wide, 1024 * 1920 / 1280 /
    // 1024 gives 1.5.
    const float x = float(defaultWidth * int(Ui::size().x)) / float(defaultWidthScreen) / float(defaultWidth);
    const float y = float(defaultHeight * int(Ui::size().y)) / float(defaultHeightScreen) / float(defaultHeight);
    scaleSize = {x, y, 1};
    scalePosition = {x * originalX, y * originalY, before.z};
    object().localScale(scaleSize);
    object().place(scalePosition);
    MyLogger::LogAD(text("SetScale to ", x, ", ", y));
    MyLogger::LogAD(text("Posisi from ", originalX, ", ", originalY));
    MyLogger::LogAD(text("Posisi to ", scalePosition.x, ", ", scalePosition.y));
}
