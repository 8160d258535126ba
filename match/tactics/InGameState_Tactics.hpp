#pragma once
#include <vector>

#include "core/OrderedMap.hpp"
#include "engine/core.hpp"

class Player_Script;

/// What the controller knows of offside line, support runs, tackles and marking. It starts anew with each match.
struct MatchTactics {
    // ---- offside line: of each team, the man reported nearest to the user's goal line
    Ref<Player_Script> pemainKitaTerkiriOffide, pemainLawanTerkiriOffide;
    Ref<Player_Script> kitaOnPertahananTerdalam, lawanOnPertahananTerdalam;   ///< nearest to their own goals

    // ---- the computer's support runners
    Ref<Player_Script> tandemKiri, tandemKanan;   ///< at x <= 0, at x > 0
    Ref<Player_Script> sphereOwnerLastChecked;    ///< the carrier for whom they were chosen

    // ---- tackles
    float timeToAllowTackleKita = 0, timeToAllowTackleLawan = 0;   ///< s since that team was last allowed one
    bool isOnTackleAndBolaFree = false;                            ///< the running slide goes for a free ball
    bool kritis = false;                                           ///< for the commentary: a goal is in danger

    // ---- marking and blocking
    int enablePenjagaanKita = -1, enablePenjagaanLawan = -1;   ///< 1: that team's markers take their spots, -1 not
    int enableBlockerKita = -1, enableBlockerLawan = -1;       ///< the same for its blockers
    /// Attackers in the zone that the user's / the computer's team defends, each with his marker or -1; by number.
    OrderedMap<int, int> mapPenjagaanAreaKita, mapPenjagaanAreaLawan;
    /// The other way round: that team's markers, each with his man.
    OrderedMap<int, int> mapPenjagaanAreaKitaPenjaga, mapPenjagaanAreaLawanPenjaga;
    bool penjagaanNeedUpdate = false;    ///< look at the pairs in the next frame
    float penjagaanNeedUpdateTime = 0;   ///< s since the last look
};

/// Settings, switches and scene objects of the team logic.
struct TacticsSettings {
    float jarakPenjagaanKita = 6, jarakPenjagaanLawan = 2;   ///< m from the marked man to his marker's home spot
    float distance_to_blocking_test = -0.1f;   ///< from 0 on: m from the carrier to the computer's blocking path
    bool ShootAsAssist_Lawan = false;          ///< strategy A lays the ball on for a team-mate wherever it can

    // ---- markers that show a developer what the team logic has in mind
    Ref<Object> arahLariAmanOponent;                                      ///< where the computer's carrier runs
    Ref<Object> arahLariAmanOponentTandem1, arahLariAmanOponentTandem2;   ///< its left and right support runner
    std::vector<Ref<Object>> arahLariBlokir;                              ///< the blockers' spots, by path point

    // ---- log switches
    bool isDebugOffside = false, isDebugTandem = false;
    bool isTraceBlocking = false, isTracePenjagaan = false, isTraceOponentAction = false;
};
