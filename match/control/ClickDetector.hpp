#pragma once
#include <vector>

#include "engine/core.hpp"
#include "engine/ui/ground_touch.hpp"

class InGameState_Script;

/// The pitch under the finger: a tap is a pass; a drag is a team-mate's slide in open play, and the way of the shot at
/// a penalty or in a challenge.
class ClickDetector : public GroundTouch {
public:
    enum class Drag { None = -1, Begun = 0, Moved = 1, Ended = 2 };

    bool ValidateKeBola(float x, float y, float z) const;   ///< near enough to the ball for the way of a shot

    void onEnable() override;

    Ref<InGameState_Script> inGame;           ///< none for the first half second
    std::vector<Vec3> listDragging;           ///< of the drag at hand: the way of a shot
    std::vector<Vec3> listDraggingMovement;   ///< and in open play
    Drag state = Drag::None;

private:
    void onTap(Vec3 point) override;
    void onDragBegin(Vec3 start) override;
    void onDrag(Vec3 point) override;
    void onDragEnd(Vec3 point) override;
    void onDragLost() override;

    Routine FindController();
    bool IsInMatch() const;
    bool DragsSlide() const;
    bool DragsShot() const;
    void ExtendShot(Vec3 point);
    void EndDrag();
};
