#pragma once

/// Somebody who plays table soccer with the mouse: behind the nearest puck of his half and then through it, else before
/// his goal.
void PointAtTheTable();
