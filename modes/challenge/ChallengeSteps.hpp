#pragma once
#include <initializer_list>

#include "engine/ui/widgets.hpp"
#include "match/ball/GoalKeeper_Script.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"
#include "modes/ChallengeLevel_Script.hpp"
#include "modes/InGameExtended.hpp"

class Lens;

/// The steps that the kinds of challenges share.
namespace attempts {
using Challenge = InGameExtended;
constexpr int kVolley = Challenge::CHALLENGE_MODE_VOLLEY_KICK, kBicycle = Challenge::CHALLENGE_MODE_BARVEK,
              kHeader = Challenge::CHALLENGE_MODE_HEADING_KICK, kFreeKick = Challenge::CHALLENGE_MODE_FREEKICK,
              kCurled = Challenge::CHALLENGE_MODE_BANANA_KICK, kMoment = Challenge::CHALLENGE_MODE_GOLDEN_MOMENT,
              kKeeping = Challenge::CHALLENGE_MODE_FREEKICK_KIPER;
constexpr int kGoal = 1, kNoGoal = -1;   ///< of challengeResultDone
constexpr float kCountdown_s = 3;
constexpr std::string_view kPassersClip = "kick_keras";

enum Step { kKick, kReaction, kNoting, kCounting, kOver };                       ///< of challengeGlobalStep
enum KickStep { kBegins, kMeetsBall, kFollowsThrough };                          ///< of challengePlayerStep in kKick
enum Shot { kShotBeforeKick, kShotAtTheBall, kShotOfFlight, kShotOfReaction };   ///< of challenge_camera_state

inline bool IsPassedBall(int game) { return game == kVolley || game == kBicycle || game == kHeader; }
inline bool IsStillBall(int game) { return game == kFreeKick || game == kCurled; }

/// Parts that the scene does not have are left out.
inline void Show(std::initializer_list<Ref<Object>> parts, bool shown = true) {
    Challenge::EnableDisableArr(shown, parts);
}
inline void Hide(std::initializer_list<Ref<Object>> parts) { Show(parts, false); }
inline void Face(Object& man, Vec3 point) { InGameState_Script::LookAtCustom(man, point); }

/// The entry of a level in a table by level; the last one for a level beyond it.
template <class T>
T OfLevel(const std::vector<T>& table, int level) {
    return table[std::min(size_t(level), table.size() - 1)];
}

// ---- InGameExtended_Loading.cpp
void SendAllToTheirWaitingPlaces(Challenge& self);
void ChooseDiveZones(const Challenge& self);
Vec3 SpotOfTheFarEnd(const Challenge& self);    ///< a man who looks there has his back to the goal
void BeginLoading(Challenge& self);             ///< challengeInitDone tells when it is over
void LoadAtOnce(Challenge& self);               ///< the next picture shows the new attempt
constexpr float kSeesWhoStandsWhere_s = 0.5f;   ///< then; the second of two quick presses must not strike already

// ---- InGameExtended_Attempt.cpp
Lens& MainLens();
void StandGoalsUp(MatchPitch& match);
void LayTrail(Challenge& self);
void TellKeeperOfShot(Challenge& self, Vec3 struckAt);   ///< and the ball lies there
/// Towards the aim at `speed_mps`, of which only the level part counts.
void Strike(Challenge& self, float speed_mps, float lift_mps);
void FollowThrough(Challenge& self, Vec3 facedAfter);   ///< until the kick's clip is over
void ConcludeShot(Challenge& self);                     ///< one frame of the steps after the kick

// ---- of those, what also serves when the user keeps goal
void LetWallMourn(const Challenge& self), LetWallRejoice(const Challenge& self);
bool HasRejoiced(Challenge& self, float askAgain_s, float wait_s);   ///< one frame of the kicker's clip and its wait
bool HasMourned(Challenge& self, std::string_view clip, float wait_s);
void EndReaction(Challenge& self);
void TurnAwayAfterLoss(Challenge& self);
void NoteResult(Challenge& self, int forUser);
void CountAttempt(Challenge& self);

// ---- InGameExtended_Cycle.cpp
bool IsWon(const Challenge& self);   ///< the level, with what he has reached in it
/// One frame: he may go on as soon as he has seen how an attempt went.
void OfferToGoOn(Challenge& self, float real_s);
}   // namespace attempts
