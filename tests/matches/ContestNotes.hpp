#pragma once
#include <array>
#include <optional>
#include <string_view>
#include <vector>

#include "engine/core.hpp"
#include "match/engine/InGameState.hpp"
#include "match/engine/MatchBasics.hpp"
#include "match/engine/MatchEvents.hpp"

class Player_Script;
class ScriptedUser;

/// How many of a kind of thing came to the end that one asks about: shots that were goals, runs that led to a shot.
struct Share {
    int of = 0, are = 0;
};
inline void Count(Share& share, bool is) { ++share.of, share.are += is; }

/// How a team comes to its goals. Distances are to the middle of the goal, from where the shooter stands.
struct AttackFigures {
    int attacks = 0;   ///< possessions in which one of its men has the ball within 18 m of the goal line
    Share shotsWithin18m, shotsFrom18To25m, shotsFromOver25m;   ///< of all its shots, headers and volleys too
    Share goalsAfterPass, goalsOfOthers;   ///< of plain shots within 18 m: straight after a team-mate's pass, or not
};

/// What tells whether a match is a contest, and whether its men move like men.
struct ContestFigures {
    std::array<AttackFigures, 2> teams;   ///< the user's, the computer's
    std::vector<float> goalToPlay_s;      ///< until play goes on in that half, for who presses Space

    // ---- the user's plain shots by foot, by the distance to the middle of the goal
    Share goalsFrom11To16m, goalsFrom20To25m, goalsFromOver25m;
    std::array<Share, 2> goalsFromNear;   ///< from 11 to 16 m, before his first goal and after it
    std::array<Share, 2> curledGoals;     ///< the user's, the computer's
    Share runsToShots;                    ///< carried by one man of the user's out of his own half
    Share passesByStick;                  ///< with a team-mate within 45 degrees of it and 30 m: to such a man
    std::array<Share, 2> cornerGoals;     ///< within 10 s of the kick
    std::vector<float> passAfter_s;       ///< from the press to the ball's leaving
    std::vector<float> tackleTakes_s, slideTakes_s;

    // ---- all outfield players in open play
    int halfTurns = 0;     ///< over 120 degrees within 0.11 s, no further than 30 m from the ball
    int fullCircles = 0;   ///< turned right round, one way, with no second's rest between
    int letPast = 0;       ///< rolling balls that pass a standing man within 1.3 m; not those knocked off his own feet
    Share standing, walking, backwards;   ///< of their time; walking: and jogging
    float fastest_mps[2] = {};            ///< over half a second, by team
};

/// Watches beside MatchNotes. It changes nothing.
class ContestNotes : public Component {
public:
    explicit ContestNotes(Ref<ScriptedUser> user) : user_(std::move(user)) {}
    ContestFigures figures;

    void onEnable() override;
    void onLate() override;
    void onDisable() override;

private:
    struct Motion {
        static constexpr int kTurnFrames = 4, kSprintFrames = 18;
        std::array<Vec3, kSprintFrames> places;   // of the last frames, in a ring
        std::array<float, kTurnFrames> facings_deg;
        int frames = 0, restUntil = 0;   // since the whistle; a half turn counts once
        float tackle_s = -1;
        float lastFacing_deg = 0, turned_deg = 0, restsFor_s = 0;   // turned: one way, since he last rested
        bool slides = false, ballIsNear = false, ballWasHis = false;
    };
    struct FlyingShot {
        int side;
        std::vector<Share*> counts;
        float age_s = 0;
    };

    void Note(MatchEvent event, const Object& who, std::string_view remark);
    void NoteShot(const Player_Script& man, bool plain);
    void NoteChance(const Player_Script& man, bool plain);
    void NotePass(const Player_Script& man);
    void NoteGoals();
    void NoteWait();
    void NoteCarrier();
    void NoteAttack(const Player_Script& carrier);
    void NoteCorners();
    void NoteOrder();
    void NoteMotion(Motion& motion, const Player_Script& man);
    void NoteCircle(Motion& motion, float facing_deg);
    void NoteTackle(Motion& motion, const Player_Script& man);
    void NoteBallGoingPast(Motion& motion, const Player_Script& man, float pace_mps);

    Ref<ScriptedUser> user_;
    std::function<void(MatchEvent, const Object&, std::string_view)> before_;   // also hears of all events
    std::optional<FlyingShot> shot_;
    std::array<int, 2> score_{};
    InGameState state_ = InGameState::HOME_APP_MENU;
    int cornerSide_ = -1;
    int attackSide_ = -1;   // whose possession has been counted as an attack
    float sinceCorner_s_ = 100;
    float sinceGoal_s_ = 0;
    bool maySkip_ = false;   // the celebration, by Space
    Ref<Player_Script> carrier_;
    bool gotPass_ = false;   // the carrier, from a team-mate
    float carried_s_ = 0;    // by him, until he swings at it
    bool fromOwnHalf_ = false, isRun_ = false;
    double orderSeen_s_ = -1;
    std::vector<int> mates_;   // that the stick points at, when he presses
    std::array<Motion, 2 * kOutfieldPlayers> motions_;
};
