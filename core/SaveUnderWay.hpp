#pragma once

/// The store has handed over a save that has neither reached the disk nor failed yet.
bool IsSaveUnderWay();
