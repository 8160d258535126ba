#pragma once

/// What one supporter has won for a team in a period.
class ScoreKontribusi {
public:
    int tim = -1;
    int rank = 0;
    int nilai = 0;   ///< points
};
