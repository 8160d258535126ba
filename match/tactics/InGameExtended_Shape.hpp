#pragma once
#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core.hpp"
#include "match/engine/InGameState.hpp"

class InGameState_Script;
class Player_Script;
class Sphere;
struct PlayerInfo;

enum class State_Serangan { KITA_MENYERANG = 0, KITA_BERTAHAN = 1 };   ///< the user's team attacks, defends

/// The match as this object sees it.
struct ExtendedLinks {
    std::vector<Ref<Object>> posisiPemainPodium;   ///< places on the podium, by number
    Ref<Object> arahPodium;                        ///< what the men there turn to
    Ref<Object> arahPodiumMata;                    ///< what the men on the podium look at
    bool initDone = false;                         ///< its start routine has finished
    Ref<InGameState_Script> inGame;
    Ref<Sphere> sphere;
    InGameState state = InGameState::PLAYING;   ///< the controller's, copied in each frame of a match
    int sphereState = 0;                        ///< likewise
};

/// The scene's formations. Each has a set of ten marks for attack, one for the middle block ("Middle"), one for the
/// block before the own goal ("Belakang"), and a model that is active while it is the team's choice.
struct ExtendedFormations {
    static constexpr int kFormations = 5;
    static constexpr std::array<std::string_view, kFormations> FORMASI_LABEL = {
        "4 - 2 - 4", "4 - 4 - 2", "4 - 3 - 3", "6 - 3 - 1", "3 - 2 - 2 - 3"};
    static constexpr auto FORMASI_LABEL_LAWAN = FORMASI_LABEL;

    Ref<Object> formasiKita424, formasiKitaMiddle424, formasiKitaBelakang424, formasiKita424Model;
    Ref<Object> formasiKita442, formasiKitaMiddle442, formasiKitaBelakang442, formasiKita442Model;
    Ref<Object> formasiKita433, formasiKitaMiddle433, formasiKitaBelakang433, formasiKita433Model;
    Ref<Object> formasiKita631, formasiKitaMiddle631, formasiKitaBelakang631, formasiKita631Model;
    Ref<Object> formasiKita3223, formasiKitaMiddle3223, formasiKitaBelakang3223, formasiKita3223Model;
    Ref<Object> formasiLawan424, formasiLawanMiddle424, formasiLawanBelakang424, formasiLawan424Model;
    Ref<Object> formasiLawan442, formasiLawanMiddle442, formasiLawanBelakang442, formasiLawan442Model;
    Ref<Object> formasiLawan433, formasiLawanMiddle433, formasiLawanBelakang433, formasiLawan433Model;
    Ref<Object> formasiLawan631, formasiLawanMiddle631, formasiLawanBelakang631, formasiLawan631Model;
    Ref<Object> formasiLawan3223, formasiLawanMiddle3223, formasiLawanBelakang3223, formasiLawan3223Model;

    // ---- blocking paths: three points each, which move and turn with their parent
    Ref<Object> pathBlockingImajiner;   ///< stands at the carrier and looks at the goal he attacks
    Ref<Object> pathBlockingParentKita, pathBlockingParentLawan;
    std::vector<Ref<Object>> pathBlockingKitaArr, pathBlockingLawanArr;
    float jarakBlockingMax_v2 = 16;   ///< m from the carrier to the path, before it is shortened near the goal
};

/// The formations in use: a mark for each man, by his number.
struct ExtendedMarks {
    int formasiKitaSeranganTipe = 1, formasiKitaBertahanTipe = 1;   ///< the user's formation in attack, in defence
    int formasiLawanTipe = 1;                                       ///< the computer's, in both
    std::vector<Ref<Object>> formasiModelKitaArr, formasiModelLawanArr;

    // ---- attack: the whole set slides along the pitch
    std::vector<Ref<Object>> formasiKitaSeranganArr, formasiLawanSeranganArr;      ///< the moving marks
    std::vector<Vec3> formasiKitaResetSeranganArr, formasiLawanResetSeranganArr;   ///< their places as authored
    float formasiDistanceMovementKita = 15;   ///< m by which a carrier's own mark runs ahead of him, in both teams

    // ---- defence: one of two blocks, by the ball's depth
    std::vector<Ref<Object>> formasiKitaMiddleArr, formasiKitaBelakangArr;
    std::vector<Ref<Object>> formasiLawanMiddleArr, formasiLawanBelakangArr;
    std::vector<Ref<Object>> formasiKitaBertahanArr, formasiLawanBertahanArr;   ///< the block in force
};

/// How the shape of both teams follows the play. It starts anew with each match.
struct ExtendedShape {
    bool isRefreshFormasi = true;   ///< load all sets anew in the next frame of play

    // ---- attack lines
    float zAdderFormasiLast_Kita = -1, zAdderFormasiLast_Lawan = -1;   ///< the offset asked for last; -1: none
    float timeToResetSeranganAgainAfterSame = 0.25f;   ///< s until the user's is applied again unchanged
    static constexpr float kNoLineKita = -999, kNoLineLawan = 999;
    /// The furthest offset of the running attack: a line never falls back while its team keeps the ball.
    float lastSeranganKitaDistance = kNoLineKita, lastSeranganLawanDistance = kNoLineLawan;
    float updateFormasiKitaLast = 0, updateFormasiLawanLast = 0;   ///< s until that line may follow its carrier again

    // ---- whose ball it is
    State_Serangan seranganState = State_Serangan::KITA_MENYERANG;
    bool freePrevKita = false, freePrevLawan = false;   ///< the ball is free, and that team had it last
    bool kitaLebihDekatDariLawan = false, lawanLebihDekatDariKita = false;   ///< clearly nearer to a loose ball
    bool isResetFormasiKiperPegangBola = false;   ///< both teams have spread out for this hold of a keeper
    float kinematicStateTime = 0;                 ///< s that the ball has been carried in midfield during play
    bool isBolaOnProcessPassOrShoot = false;      ///< a pass or shot is under way
    float isBolaOnProcessPassOrShootTime = 0;     ///< s until it no longer counts as that

    // ---- kick-off
    Ref<Player_Script> passerScript, passedScript;   ///< who plays the first pass, and to whom
    int passerIndex = -1, passedIndex = -1;          ///< their numbers

    // ---- blockers
    static constexpr int BLOCKING_STATE_KITA = 1, BLOCKING_STATE_LAWAN = 2;
    int blockingState = -1;                           ///< the team that blocked last; -1 before the first choice
    int sphereStatePrevHolderTim = -1;                ///< possession in the last frame
    Ref<Player_Script> sphereStatePrevHolderPlayer;   ///< and the carrier
    bool isBlockingBerubahLokasi = false;             ///< the ball has been at the halfway line since the last choice
    float blockersPosted_s = 0;                       ///< since the last choice

    // ---- who is sliding at the carrier now
    std::string tackleNowTag;   ///< his team; empty: nobody
    int tackleNowNo = -1;
};
