#pragma once
#include <exception>
#include <string_view>

#include "engine/base/log.hpp"
#include "match/engine/MatchBasics.hpp"

class InGameState_Script;
class Object;
class Sphere;
enum class InGameState;
struct FrameKeeping;
struct MatchAssists;
struct MatchClocks;
struct MatchPitch;
struct MatchTactics;

/// The steps of the controller's frame. InGameState_Driver.cpp holds their order.
namespace frame {
using Match = InGameState_Script;

/// A fault in the work is logged, and the caller goes on: a popup or a picture must not cost the match.
template <class Work>
void Guarded(std::string_view what, Work work) {
    try {
        work();
    } catch (const std::exception& fault) {
        logFault(text("Error in ", what), fault.what());
    }
}

// ---- a ball that is stuck (InGameState_Watchdogs.cpp)
void WatchFarOutBall(Match& match, float dt_s);
Frame WatchRestingBall(Match& match, float dt_s);
void WatchKinematicBall(Match& match, float dt_s);
void WatchLostBall(Match& match, float dt_s);

// ---- clocks, marks and counters of play (InGameState_Aids.cpp)
void RunAidClocks(Match& match, float dt_s);
void RunKickOffClock(MatchClocks& match, float dt_s);
void RunTackleClocks(MatchTactics& match, float dt_s);
void ChooseSideRunners(Match& match);
void EndAssistedShot(MatchAssists& match, const Sphere& ball);
void EndAssistsOfOtherTeam(Match& match);
void ShowCarrierBanner(Match& match);
void ShowMinimapInPlay(Object& minimap, InGameState state);
void AimByDrag(Match& match, float dt_s);
void AwaitCornerTarget(Match& match);
void AgeCornerMark(Match& match, float dt_s);
void DrawRunsBeforePassing(Match& match, float dt_s);
void CountPossession(Match& match, float dt_s);
void WriteScoreboards(Match& match);
void ShowPassPlan(Match& match, float dt_s);
void FollowScorer(Match& match);
void AgeLastShot(MatchClocks& match, Object& mark, float dt_s);   ///< the mark is where it flies
void MarkReceiver(Match& match);

// ---- what is due at a minute (InGameState_Timetable.cpp)
void AgeSmartBanner(MatchClocks& match, int half, float dt_s);
void ShowHalfBanner(Match& match);
void BringInStadiumSound(MatchClocks& match);
void UnfoldDisplay(Match& match);
void PlayAnthems(MatchClocks& match);
void PlayChant(MatchClocks& match);
void ReportFrameRate(Match& match);
void RunSlowClocks(Match& match, float dt_s);
void ScrollTicker(FrameKeeping& match, float dt_s);
void BurstGoalText(FrameKeeping& match, InGameState state, float dt_s);

// ---- training, golden moments, penalties and the popups before a match (InGameState_Modes.cpp)
void BeginTrainingGuide(Match& match);
void CancelTrainingSetPiece(Match& match);
Frame WatchTraining(Match& match);
Frame StepGoldenMoment(MatchPitch& match);
void ShowOpeningPopups(Match& match, float dt_s);
void StepPenalty(Match& match, float dt_s);

// ---- kick-off and goals (InGameState_KickOff.cpp, InGameState_Celebration.cpp)
void PrepareKickOff(Match& match);
void KickOffAtOnce(Match& match);
void OfferKickOff(Match& match);
void StepBreak(Match& match);
void StepCelebration(Match& match, float dt_s);
}   // namespace frame
