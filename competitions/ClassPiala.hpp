#pragma once

/// A trophy that a team has won.
class ClassPiala {
public:
    static int ReadAll_Count(int gameId, int team);   ///< 0 when none
};
