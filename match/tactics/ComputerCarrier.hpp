#pragma once
#include "match/tactics/Tactics.hpp"

/// What the files of the computer's carrier share. His team attacks towards -z: ahead of him is a smaller z.
namespace tactics {

/// His compass sectors (mapMataAngin), clockwise from straight ahead.
enum Sector { kAhead = 1, kAheadRight = 2, kAheadLeft = 8 };

inline bool IsOccupied(const Player_Script& man, Sector sector) { return man.mapMataAngin.contains(sector); }
inline bool IsFrontBlocked(const Player_Script& man) {
    return IsOccupied(man, kAhead) || IsOccupied(man, kAheadRight) || IsOccupied(man, kAheadLeft);
}
inline int OpponentsAround(const Player_Script& man) { return int(man.mapTriggerLain.size()); }
inline int AdaptiveLevel(const Player_Script& man) { return man.inGame->GetLevelOfRevengeLawan(); }

inline constexpr SquaredDistance kNobodyNear = rootOf(INFINITY);
inline constexpr SquaredDistance kWorthAPass = rootOf(50);   ///< 7.1 m: nearer mates gain nothing by one

/// From the user's man to the ball, or `none` when he has none.
inline SquaredDistance UsersManToBall(const Player_Script& man, SquaredDistance none) {
    const auto& active = man.sphere->inputPlayerScript;
    return active ? active->distanceToBola : none;
}

template <class... Parts>
void TraceCarrier(Player_Script& man, const Parts&... parts) {
    Trace(man, man.inGame->isTraceOponentAction, parts...);
}

// ---- Player_ComputerCarrier.cpp
void IntendPass(Player_Script& man);             ///< the receiver is chosen when the pass begins
void RunToSpot(Player_Script& man, Vec3 spot);   ///< lays a new curve
void LeapOverTackle(Player_Script& man);
void KeepBallAtFoot(Player_Script& man, float ahead_m);   ///< during a turn or a trick

// ---- one frame of each strategy (StrategyA.cpp, StrategyB.cpp)
void PlayStrategyA(Player_Script& man);
void PlayStrategyB(Player_Script& man);

// ---- Player_Outlook.cpp
Men OpponentsNear(const Player_Script& man);   ///< the user's men in the square of 8 m round him
/// One of them stands in the man's line to the target, or hugs him on that side; `check` names who asks, in the trace.
bool IsLineBlocked(Player_Script& man, std::span<Player_Script* const> opponents, Vec3 target, std::string_view check);
bool IsDirectionCovered(const Player_Script& man, Vec3 target);   ///< by one of the other team who is near the ball
bool WaitsBeforeGoal(const Player_Script& mate);                  ///< where an assist finds him
/// Of these, in their order, the first to whom the line is open.
Player_Script* FirstOpen(Player_Script& man, const Men& mates, const Men& opponents);

// ---- Player_ComputerPass.cpp
void PreparePass(Player_Script& man);               ///< strategy A: one frame, up to the kick
void ReleasePass(Player_Script& man);               ///< plays it; the keepers learn who kicks, and from where
bool AssistsOneOf(Player_Script& man, Men mates);   ///< false when all lines are blocked

// ---- Player_ComputerShot.cpp
void ReleaseShot(Player_Script& man);
bool HasSomebodyToAssist(Player_Script& man);
void StartAssist(Player_Script& man);   ///< to the best placed team-mate

}   // namespace tactics
