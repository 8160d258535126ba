#pragma once
#include <string_view>

#include "match/ball/GoalKeeper_Script.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"

/// The steps of a keeper's frame, which only his own files call.
namespace keeping {
using Keeper = GoalKeeper_Script;
using Blend = GoalKeeper_Script::RUNNING_STATE;

enum SaveHeight { kLow, kMiddle, kUpper };
enum SaveStep { kDiveStarts, kCatchWindow, kDiveEnds, kGettingUp, kSaveOver };

inline constexpr float kKeeperHeight = 0.299324f;   ///< y of his place

// ---- GoalKeeper_Animation.cpp
Frame SwitchOverThroughHub(Keeper& keeper);
bool IsUnderWay(const Keeper& keeper, std::string_view clip);   ///< past its first moment and before its end
bool IsGettingUp(const Keeper& keeper);

// ---- GoalKeeper_Movement.cpp
void Guard(Keeper& keeper, float dt_s);
void SideStepTowards(Keeper& keeper, Vec3 place, float dt_s);
bool IsStepping(const Keeper& keeper);
bool IsWorthStepsTo(const Keeper& keeper, Vec3 place);   ///< once he has set out, he goes all the way
void WalkHome(Keeper& keeper, float dt_s);
void GoHome(Keeper& keeper);
void Face(Keeper& keeper, Vec3 point);
void TurnTo(Keeper& keeper, Vec3 point);   ///< in play not at once, but as a man turns on the spot
void FaceUpThePitch(Keeper& keeper);
void StepForward(Keeper& keeper, float way_m);
void StepRight(Keeper& keeper, float way_m);
bool FacesCross(const Keeper& keeper);                 ///< an opponent is about to shoot from a team-mate's ball
Vec3 OnShotsLine(const Keeper& keeper, float depth);   ///< there, where a shot to either post is as far from him

// ---- GoalKeeper_Sortie.cpp
bool IsRunInto(const Keeper& keeper);   ///< by whoever has the ball, also his own man: he takes it
void BeginSortie(Keeper& keeper);
void ComeOut(Keeper& keeper, float dt_s);
Frame SlideAtCarrier(Keeper& keeper);

// ---- GoalKeeper_Holding.cpp
Vec3 PlaceInHands(const Keeper& keeper);
void BeginScoop(Keeper& keeper);
void PutBallInHands(Keeper& keeper);
void FinishCatch(Keeper& keeper, float dt_s);   ///< a frame of that: he rises, and stands with the ball
void ScoopUp(Keeper& keeper, float dt_s);
void HoldBall(Keeper& keeper, float dt_s);
void ThrowOut(Keeper& keeper, float dt_s);
void PassShort(Keeper& keeper, float dt_s);

// ---- GoalKeeper_Delivery.cpp
/// The man who gets the ball, how it leaves the hand or the foot, and by how many seconds his team is first at it.
struct Delivery {
    Player_Script* mate = nullptr;
    Vec3 velocity;
    float lead_s = -100;
};
const char* ChooseThrow(const Keeper& keeper);   ///< the clip
Delivery ChooseDelivery(const Keeper& keeper);   ///< for the clip that runs

// ---- GoalKeeper_Shots.cpp
Frame AnswerShots(Keeper& keeper, float dt_s);
bool IsInOpenPlay(const Keeper& keeper);     ///< of a match; only there he reads where a shot will come
void DiveTo(Keeper& keeper, Vec3 comesTo);   ///< low or high, to the left, straight up or to the right

// ---- GoalKeeper_Saves.cpp
inline constexpr float kOnTargetWithin_x = 4.7f;
Frame PlaySave(Keeper& keeper, float dt_s);
/// The ball is in the net or out: he still lands and gets up, unless the match controller has other plans for him.
Frame WatchDeadBall(Keeper& keeper);
void StretchForShot(const Keeper& keeper);   ///< in pictures
bool GoesWellWide(const Keeper& keeper);     ///< in open play, and by so much that he can tell

// ---- GoalKeeper_Leaps.cpp
inline constexpr int kBest = 4;   ///< from this level on
int LevelOf(const Keeper& keeper);
float TimeLeft_s(const Keeper& keeper);   ///< until the ball is at his depth
void RecogniseShot(Keeper& keeper);
bool HasToLeap(const Keeper& keeper);           ///< or the shot will be past him
float Surprise(const Keeper& keeper);           ///< by the shot, from 0 to 1
bool IsSurprised(const Keeper& keeper);         ///< more than half: he stands, and leaps too late
bool MustLeapFromClose(const Keeper& keeper);   ///< also before the ball is in a dive zone

// ---- GoalKeeper_Prediction.cpp
bool HeadsBeyond(const Sphere& ball, float depth);   ///< a second ahead it is nearer to that depth's goal line
bool IsStillBefore(const Sphere& ball, const Keeper& keeper);
/// Where he first gets, on his feet, to a slow ball that comes to his goal or stops in his area. Else kNoPoint.
Vec3 GathersAt(const Keeper& keeper);
/// Its places on a straight line until it is `beyond_m` past that depth. Empty when it moves away from there.
std::vector<Vec3> StraightWayTo(const BallBody& body, float depth, float beyond_m, float step_s);

// ---- GoalKeeper_Reactions.cpp
Frame RestAfterAction(Keeper& keeper, float dt_s);
Frame ActInChallenge(Keeper& keeper, float dt_s);
void ShowMood(Keeper& keeper, float dt_s);

// ---- GoalKeeper_Labels.cpp
void PlaceOverhead(Keeper& keeper);

/// A debug line, put together only when somebody reads it.
template <class... Parts>
void Trace(const Keeper& keeper, const Parts&... parts) {
    if (keeper.DEBUG_ANIMATOR) logLine(parts...);
}

inline bool Has(std::string_view clip, std::string_view part) { return clip.find(part) != clip.npos; }

/// -1 for the user's keeper, +1 for the computer's: the sign of his goal's z.
inline float EndOf(const Keeper& keeper) { return keeper.position().z < 0 ? -1 : 1; }
inline const auto& Mates(const Keeper& keeper) {
    return EndOf(keeper) < 0 ? keeper.inGame->playersScript : keeper.inGame->oponentsScript;
}
inline const auto& Rivals(const Keeper& keeper) {
    return EndOf(keeper) < 0 ? keeper.inGame->oponentsScript : keeper.inGame->playersScript;
}
/// Where the ball comes to his goal line.
inline Vec3 CrossesLineAt(const Keeper& keeper) { return keeper.sphere->ComesTo(kGoalLine_z * EndOf(keeper), 1); }

inline bool IsIn(const Keeper& keeper, GoalKeeper_State first, GoalKeeper_State last) {
    return keeper.state >= first && keeper.state <= last;
}
}   // namespace keeping
