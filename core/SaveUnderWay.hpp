#pragma once

/// The store has handed over a save that does not lie on the disk yet. A save that failed is under way until a later
/// one has brought its values there.
bool IsSaveUnderWay();
