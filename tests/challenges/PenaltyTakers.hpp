#pragma once

/// Prints how often the best penalty scores that is always taken alike, and how often it does when its taker changes
/// the corner. True: as figures.md wants it.
bool MeasurePenalties(int level, int kicks);
