#pragma once

/// Prints how many games of table soccer against the computer somebody wins who watches the puck, and how many one who
/// rams without looking. True: as figures.md wants it.
bool MeasureTableSoccer(int games);
