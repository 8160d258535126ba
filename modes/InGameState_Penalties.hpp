#pragma once
#include <array>
#include <map>
#include <string>
#include <vector>

#include "engine/core.hpp"

class Player_Script;
class PosisiKameraItem_Script;

/// A shoot-out, or a round of penalty practice.
struct MatchShootOut {
    int pinaltiSkorKita = 0, pinaltiSkorLawan = 0;
    int pinaltiExecutionKitaCounter = 0, pinaltiExecutionLawanCounter = 0;        ///< kicks taken
    bool pinaltiExecutionDone = false;                                            ///< it is decided
    bool pinaltiTimKita = true;                                                   ///< the user's team kicks
    std::vector<int> pinaltiKickerKitaResultList, pinaltiKickerLawanResultList;   ///< of each kick: 1 goal, -1 missed
    std::vector<std::string> pinaltiKickerKitaList, pinaltiKickerLawanList;       ///< who took it
    std::vector<int> listExecutorKita, listExecutorLawan;   ///< numbers of the takers, in their shuffled order

    // ---- the present kick
    Ref<Player_Script> pinaltiExecutor;   ///< who takes it
    Ref<Object> pinaltiExecutorObject;
    bool pinaltiStarted = false;             ///< he is on his way
    int pinaltiGlobalStep = 0;               ///< 0 run-up, 1 the ball flies, 2 to 4 afterwards
    int pinaltiPlayerStep = 0;               ///< within that
    int pinaltiResultDone = 0;               ///< 0 open, 1 goal, -1 missed: the first to decide it counts
    float pinaltiTimeToWaitResult = 0;       ///< s since he struck
    float sinceOutcome_s = 0;                ///< real s since it was decided
    bool pressedOn = false;                  ///< the user has seen enough of it
    bool pinaltyLawanReady = false;          ///< the computer's kick is counted down
    float pinaltiCounterTime = 0;            ///< s until then
    Vec3 pinaltiTargetKita;                  ///< where the user aims
    Vec3 pinaltiArahKitaLari;                ///< where his man looks in the run-up
    float pinaltiYDist = 4;                  ///< how high he shoots
    bool pinaltiKiperRandom = false;         ///< the keeper guesses his side
    int kicksToLeft = 0, kicksToRight = 0;   ///< of the user's: what the keeper has learnt
    int keeperLeansTo = 0;                   ///< sign of x: there he takes a step in the run-up; 0: nowhere
    bool isKiperGeserKiri = false, isKiperGeserKanan = false;   ///< the user holds the button that moves his keeper
    int pinaltiAnimasiRandomer = 0;                             ///< 0 to 99: picks the scorer's walk
    std::string pinaltiAnimasiResult;                           ///< the clip of his joy or sorrow
    bool pinaltiAnimasiSuccessTested = false;                   ///< the kick's clip has been seen playing, or restarted
    float pinaltiAnimasiTrial_Duration = 0;                     ///< s until it may be restarted again
    int pinaltiAnimasiStep = 0;                                 ///< of his celebration
    float reactionShown_s = 0;
    float pinaltiWaitAfterAnimasi = 0, pinaltiTimeToKembaliKeTempat = 0;   ///< s that he has walked after it; run back
};

/// How penalties are taken, and where.
struct MatchPenaltyProps {
    static constexpr int PINALTI_MODE_LATIHAN = 0, PINALTI_MODE_TANDING = 1;   ///< practice; the end of a drawn match
    int pinaltiMode = PINALTI_MODE_LATIHAN;
    static constexpr int MODE_CONTROL_PINALTI_BIASA = 0,
                         MODE_CONTROL_PINALTI_BUTTON = 1;   ///< by a drag; by stick and button
    int MODE_CONTROL_PINALTI = MODE_CONTROL_PINALTI_BUTTON;
    bool defaultKiriKanan = true;      ///< the left button sends the keeper to side -1
    int iterasiPower = 0;              ///< 0 to 2, in turn: how hard the makers' next test shot is
    float pinaltiAnimasiTrial = 0;     ///< restarts of this kick's clip; 2 at most
    float pinaltiCounterTimeMax = 5;   ///< s before a kick of the computer
    std::string pinaltiAnimasi = "mx_kick_pinalti";
    std::string pinaltiAnimasiResultSukses = "sujud_new", pinaltiAnimasiResultGagal = "nyesel_gol_gagal";
    std::array<bool, 10> pinaltiSelebrasi{};              ///< which of pinaltiResultSuksesArr the scorers show
    std::vector<std::string> pinaltiSelebrasiActivated;   ///< their clips

    // ---- practice has levels and coins of its own, apart from those of the challenges
    int CHALLENGE_LEVEL_MAX = 15;
    int challengeLevelLatest = 0, challengeLevelCurrent = 0;
    int scoreCoinSementara = 0;           ///< coins earned so far
    std::map<int, int> mapStarAchieved;   ///< by level

    // ---- places
    Ref<Object> pinaltiTitikPutih, pinaltiTitikPemain;   ///< the spot; where the run-up begins
    std::vector<Ref<Object>> pinaltiPosisiInitialKita, pinaltiPosisiInitialLawan;   ///< where the others wait
    std::vector<Ref<PosisiKameraItem_Script>> listPosisiPinalti;       ///< of the camera, for the user's kicks
    std::vector<Vec3> listPosisiPinaltiLawan = std::vector<Vec3>(6);   ///< for the computer's
    int pinaltiKameraPosisiKita = 0, pinaltiKameraPosisiKiper = 0;     ///< the chosen one of each
    Vec3 posisiPinaltiEnd_Posisi, posisiPinaltiEnd_PosisiLihat_v2;     ///< the camera at the end, and where it looks
    Ref<Object> parentPosisiPinalti;                                   ///< holds listPosisiPinalti
    Ref<Object> sampleIndikator;                                       ///< moved to the aim of each kick
    Ref<Object> penaltyReferee, penaltyRefereePlace;

    // ---- looks
    int pinaltiEfekGawangChoice = 0;   ///< of pinaltiEfekGawangArr
};
