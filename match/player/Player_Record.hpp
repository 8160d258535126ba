#pragma once
#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/animator.hpp"
#include "match/engine/MatchBasics.hpp"
#include "match/player/Player_State.hpp"

class Collider;
class InGameState_Script;
class Sphere;
class Text;

/// Numbers and tables that all players share.
struct PlayerConstants {
    static constexpr std::string_view TAG_PLAYER_KITA = tags::kPlayerKita, TAG_PLAYER_LAWAN = tags::kPlayerLawan;
    static constexpr std::string_view kTagChallenger = "Challenger";   ///< who takes a skill challenge

    static constexpr int TIPE_SERANGAN_HAJAR = 0, TIPE_SERANGAN_TAHAN = 1;   ///< presses forward, holds back
    /// The turn before a pass.
    static constexpr int PASS_PRE_STEP_NONE = -1, PASS_PRE_STEP_STARTED = 0, PASS_PRE_STEP_ONGOING = 1,
                         PASS_PRE_STEP_DONE = 2;
    static constexpr int SLIDING_DRAG_GO_TARGET = 0, SLIDING_DRAG_DOING = 1, SLIDING_DRAG_DONE = 2;
    static constexpr int END_GAME_FASE_PRE = 0, END_GAME_FASE_AWAL = 1, END_GAME_FASE_AKHIR = 2;   ///< the walk-off
    static constexpr int STRATEGI_LAWAN_A = 0, STRATEGI_LAWAN_B = 1;
    static constexpr std::string_view waveDekat = "waving_single", waveJauh = "waving_double";   ///< near, far
    static constexpr std::array<std::string_view, 2> AnimIddleArr{"iddle_looking", "iddle_looking"};
    static constexpr std::array<float, 9> xRandom{-3, 3, -3, 1, -1, 1, -2, 2, 0};   ///< m across the goal: a shot's aim

    static inline float m_Speed = 5;             ///< rate of the slow turns, a second
    static inline int touchTarget = -1;          ///< number of the team-mate tapped for a pass
    static inline bool IS_LAWAN_IDDLE = false;   ///< debugging: the computer does not chase
};

/// Who he is.
struct PlayerIdentity {
    int no = 0;                  ///< 0 to 9: his index in the team's arrays
    std::string nama;            ///< the name on his label
    std::string tag;             ///< his object's, taken at start-up
    bool isPlayerKita = false;   ///< of the user's team
    TypePlayer type = TypePlayer::DEFENDER;
    int tipeSerangan = 0;   ///< TIPE_SERANGAN_...
    Role_Challenge roleChallenge = Role_Challenge::ROLE_PENGUMPAN;
    int power = 0;                     ///< level 0 to 5: index into the tables of power and speed
    int STRATEGI_LAWAN = 1;            ///< STRATEGI_LAWAN_A or _B
    int isOnPeralihanRinganTipe = 0;   ///< from the scene. 0: he runs on to a loose ball, else a touch clip takes it
    float randFactor5 = 0.5f;          ///< his own number from 0 to 5
    int randValPlayer = 0;             ///< 0 to 9, drawn before each kick-off: how he waits for it
    int signKejar = 1;                 ///< his own side, -1 or 1
};

/// What he works with. The scene owns all of it.
struct PlayerReferences {
    Ref<InGameState_Script> inGame;
    Ref<Sphere> sphere;
    Ref<Object> keeper, keeper_oponent;   ///< the user's and the computer's, whichever team he is of
    Ref<Animator> animator;
    Ref<Collider> capsuleCollider, meshCollider;   ///< the second one is optional
    Ref<Object> meshColliderObject;
    bool isCustomBone = false;                  ///< the bones are given: start-up does not look for them
    Bone foot_bone, hand_bone, headTransform;   ///< right toes, right palm, head
    Bone foot_bone_kiri, hand_bone_kiri;        ///< the left ones
    Ref<Object> direction1, direction2, direction3, direction4, direction5, direction6, direction7, direction8;
    Ref<Object> lookObj;                ///< his head follows it: the ball
    Ref<Object> rightHandObj;           ///< optional: his right hand reaches for it
    bool isDisableAnimatorIK = false;   ///< neither of the two
    Ref<Object> dummy;                  ///< an empty object to work out directions with
    Ref<Text> playerName;               ///< the label over his head
};

/// Where he is in his life.
struct PlayerLife {
    Player_State state = Player_State::OPENING_CEREMONY;
    bool isStartInited = false;                       ///< start-up has finished
    bool startAsyncDone = false;                      ///< the compass detectors are bound
    bool isPlayerTotalOff = false;                    ///< left out of a challenge: no callback does anything
    Vec3 resetPosition;                               ///< where he stood at start-up
    Vec3 initialPosition;                             ///< home: the place he returns to
    Vec3 currentPosition;                             ///< after the last frame
    std::string animRestSelected = "iddle_looking";   ///< his idle
    float timeToRefreshNearestOponent = 0;            ///< s
    int lengketKita = -1, lengketLawan = -1;          ///< number of the man he sticks to, in each team
    int noTargetKita = -1, noTargetLawan = 0;         ///< number of his pass's receiver, by his team
    OPO_ACTION oponentAction = OPO_ACTION::RUNNING;
    bool playerNameEnabled = false;        ///< the label is shown
    std::vector<Vec3> listDraggingLocal;   ///< the drag that steers his shot or tackle; empty: none
};
