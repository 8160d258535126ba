#pragma once

/// What an outfield player is doing. The numbers are compared and shown by the test channel: they never change.
enum class Player_State {
    OPENING_CEREMONY = 0,      ///< walking out and lining up
    PREPARE_TO_KICK_OFF = 1,   ///< taking up his place for the kick-off
    KICK_OFFER = 2,            ///< holding the ball until the kick-off is released
    RESTING = 3,
    GO_ORIGIN = 4,     ///< running back to his place in the formation
    CONTROLLING = 5,   ///< steered by the user
    BLOCKING = 6,
    PASSING = 7,
    SHOOTING = 8,
    MOVE_AUTOMATIC = 9,   ///< about to choose by himself: ball, chase, home or rest
    ONE_STEP_BACK = 10,
    STOLE_BALL = 11,       ///< the computer's active player, chasing the ball
    OPONENT_ATTACK = 12,   ///< the computer's carrier
    PICK_BALL = 13,
    CHANGE_DIRECTION = 14,
    THROW_IN = 15,
    CORNER_KICK = 16,
    TACKLE = 17,
    TACKLE_AND_SHOOT = 18,
    GOL_CELEBRATE = 19,
    MOVE_TIKI_TAKA = 20,         ///< running to a short-passing spot of the user's team
    MOVE_TIKI_TAKA_LAWAN = 21,   ///< of the computer's team
    CLOSING = 22,
    MOVE_BACK = 23,          ///< running to his spot for a set piece
    BERTAHAN_LENGKET = 24,   ///< sticking to one opponent
    HEADING = 25,
    OTHER = 26,
    PINALTI = 27,
    CHALLENGE = 28,
    PLAY_STYLE = 29,
    RESTING_AFTER_SHOOT = 30,
    LAWAN_JEMPUT_BOLA_ASSIST = 31,   ///< awaiting a pass, and fetching it if it is slow
    STOLE_BALL_REST = 32,
};

/// His line in the formation.
enum class TypePlayer { DEFENDER = 0, MIDDLER = 1, ATTACKER = 2 };

/// His role within that line.
enum class TypePlayerDetail {
    DEFENDER_CENTER = 0,
    DEFENDER_FULLBACK = 1,
    MIDDLER_CENTER_FRONT = 2,
    MIDDLER_CENTER_BACK = 3,
    MIDDLER_SIDE = 4,
    ATTACKER_FRONT = 5,
    ATTACKER_BACK = 6,
};

/// Zones of the pitch, from his own danger zone to the opponents'.
enum class LokasiType { AREA_KITA_KRITIS = 0, AREA_KITA = 1, AREA_LAWAN = 2, AREA_LAWAN_KRITIS = 3 };

/// What the computer's carrier has chosen to do.
enum class OPO_ACTION { RUNNING = 0, SHOOTING = 1, PASSING = 2 };

/// In a skill challenge: the passer, the one who takes it, an extra of the user's team, of the computer's.
enum class Role_Challenge { ROLE_PENGUMPAN = 0, ROLE_EXECUTOR = 1, ROLE_KITA = 2, ROLE_LAWAN = 3 };

/// What the running blend of an outfield player is asked for. Keepers and referee number theirs differently.
enum class RUNNING_STATE {
    IDDLE_GUARD = 0,         ///< down to the guard stance
    IDDLE = 1,               ///< to plain standing
    RUNNING = 2,             ///< speeds up and carries him forward
    RUNNING_ANIM_ONLY = 3,   ///< the legs run, the caller moves him
    NONE = 4,                ///< stays as it is
    WALKING_ANIM_ONLY = 5,   ///< the legs walk, the caller moves him
};

/// Movement modes: what ExecuteAnimation does with him in one frame.
enum class StateAnimation {
    REST = 0,                           ///< stands and faces the ball
    RUNNING = 1,                        ///< runs where the caller steers him
    WALKING = 2,                        ///< towards his side's blocking point, or the free ball
    BACKWARD = 3,                       ///< away from it, facing it
    KEJAR_TARGET_PASSING = 4,           ///< to the point that the user tapped for a pass
    GO_ORIGIN = 5,                      ///< to stateAnimationGoOriginTo, forwards or backwards
    RUNNING_KEJAR_TARGET = 6,           ///< after runningKejarTargetPos, with pauses and backward runs
    REST_GUARD = 7,                     ///< as REST, on guard
    RUNNING_KEJAR_TARGET_FORWARD = 8,   ///< straight to runningKejarTargetPos
};

constexpr const char* NameOf(StateAnimation mode) {
    constexpr const char* kNames[] = {
        "REST",
        "RUNNING",
        "WALKING",
        "BACKWARD",
        "KEJAR_TARGET_PASSING",
        "GO_ORIGIN",
        "RUNNING_KEJAR_TARGET",
        "REST_GUARD",
        "RUNNING_KEJAR_TARGET_FORWARD"};
    return kNames[int(mode)];
}
