#pragma once

/// A team as the rules know it.
class ClassTeam {
public:
    int id = -1;   ///< clubs 0 to 50, national teams from 100 on
};
