#pragma once

class GoalProcess;

/// Writes the newspaper's headline and story of a match into its record.
class GoalGenerator {
public:
    static void generateJudul(GoalProcess& /*match*/) {}
    static void generateNarasi(GoalProcess& /*match*/) {}
};
