#pragma once

/// Prints in how many scenes of the challenges and penalties both posts are in the picture when somebody goes for goal,
/// and how many pictures in a row show neither ball nor goal while a goal falls. True: as figures.md wants it.
bool MeasureViews();
