#pragma once
#include <array>
#include <string>
#include <vector>

#include "engine/core.hpp"
#include "match/engine/InGameState.hpp"
#include "match/engine/MatchEvents.hpp"

/// What is counted of a match. Pairs are the user's, then the computer's.
struct MatchFigures {
    using Pair = std::array<int, 2>;
    Pair goals{}, shots{}, passes{}, tacklesWon{}, saves{};
    Pair onTarget{};                          ///< shots that went in, or that the keeper met
    Pair passesArrived{};                     ///< the next to have the ball was a team-mate
    Pair ballFrames{};                        ///< of open play in which the team had the ball, or had it last
    std::array<std::string, 2> goalMinutes;   ///< "12,70"
    int throwIns = 0, corners = 0, goalKicks = 0, giveUps = 0;
    float longestDeadBall_s = 0;   ///< of open play in which nobody touched it
    float longestStuck_s = 0;      ///< that a man stayed on one spot in the middle of a run or an action

    Pair carriedFrames{}, supportedFrames{};   ///< supported: two free team-mates 8 to 20 m from the carrier
    int shapeFrames = 0;
    Pair crowdedPairs{};   ///< team-mates nearer than 2.5 m, summed over those frames
};

/// Watches a match and takes notes. It changes nothing.
class MatchNotes : public Component {
public:
    MatchFigures figures;
    bool tells = false;   ///< prints the match line by line

    void onEnable() override;
    void onLate() override;
    void onDisable() override;

private:
    void Note(MatchEvent event, const Object& who, std::string_view remark);
    void NoteState();
    void NoteGoals();
    void NoteBall();
    void NoteHolder(const Object& holder);
    void NoteStuckMen();
    void NoteShape();
    void Tell(std::string_view what, const Object* who = nullptr) const;

    struct Standing {
        Vec3 at;
        float since_s = 0;
    };
    InGameState state_ = InGameState::HOME_APP_MENU;
    Ref<Object> holder_, toucher_, passer_, shooter_;
    int side_ = -1;               // that had the ball last
    bool awaitsCorner_ = false;   // the ball is over the goal line: a corner or a goal kick follows
    float untouched_s_ = 0;
    std::array<Standing, 20> standing_;
};
