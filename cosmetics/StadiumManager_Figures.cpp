// Where and when the haunted stadium's spooks come out.
#include "cosmetics/Baby_Script.hpp"
#include "cosmetics/StadiumManager_Script.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/ScorerTimeHUD.hpp"

// The same class is registered here a second time, for the fields that concern the spooks.
static auto hauntingExposed =
    Exposed<StadiumManager_Script>("StadiumManager_Script")
        .FIELD(babyParentAll)
        .FIELD(babySmall)
        .FIELD(babySmall_2)
        .FIELD(babyBig)
        .FIELD(babyBig_Visible)
        .FIELD(babySmall_Dancer)
        .FIELD(babyTinyArr)
        .FIELD(posisiBabyOnKita)
        .FIELD(posisiBabyOnLawan)
        .FIELD(posisiBabySmallestOnKita)
        .FIELD(posisiBabySmallestOnLawan)
        .FIELD(posisiBabyTinyArr);

namespace {

using SpookAction = Baby_Script::AnimationType;

// Counts within a half: minute 47 gives 2.
int MinuteOfHaunting() { return ScorerTimeHUD::instance->minutes % 45; }
// Draws one of the hundred numbers from 0 to 99, so 0 percent never succeeds and 100 always does.
bool SpooksDraw(int percent) { return chance.whole(0, 99) < percent; }
// A ball exactly on the halfway line, at z 0, counts as at our end.
bool IsBallAtOurEnd() { return InGameState_Script::instance->sphere->position().z <= 0; }

// Moved before it is enabled, so that it does not appear at its old place first.
void BringOut(Baby_Script& spook, const Object& point, SpookAction action) {
    spook.object().place(point.position());
    spook.StartAction(action);
    spook.Enable(true);
}

void BringOutDancer(Baby_Script& spook, const Object& point) {
    if (!spook.enabled_state) BringOut(spook, point, SpookAction::DANCING);
}

// A runner that is already out is left on its way; otherwise it would jump back to its start with
// each new placement.
void BringOutRunner(Baby_Script& spook, const Object& from, const Object& to) {
    if (spook.enabled_state) return;
    spook.SetBolakBalikPosition(from.position(), to.position());
    BringOut(spook, from, SpookAction::RUNNING);
    spook.bolakBalik = true;
}

// Decides whether the ball can hit the giant. At the opponent's end the chance is 40 percent in
// the first ten minutes of a half, then 10: minute 50 counts as 5 and gives 40. At our end it is
// possible just from minute 25 to 35, with 20 percent at a level score and 50 otherwise.
bool GiantBlocks(bool ourEnd) {
    const InGameState_Script& match = *InGameState_Script::instance;
    const int minute = MinuteOfHaunting();
    if (!ourEnd) return SpooksDraw(minute < 10 ? 40 : 10);
    return minute >= 25 && minute <= 35 && SpooksDraw(match.score_kita == match.score_lawan ? 20 : 50);
}

}   // namespace

void StadiumManager_Script::onUpdate() {
    constexpr int kSpooksComeIn_min = 2;
    const auto* match = InGameState_Script::instance.get();
    if (!match || !match->sphere || selectedStadium != STADIUM_GHOSTLY) return;
    if (match->isOnStadiumCustomPreview) {
        // The step goes from 0 to 1 with the first placement, so the frames after it leave the
        // spooks alone.
        if (std::exchange(isOnPreviewStep, 1) == 0) PlaceForPreview();
        return;
    }
    if (match->state != InGameState::PLAYING) return;
    // Armed during minute 0 of a half and used up at the first frame from minute 2 on, which gives
    // one full placement per half, at minutes 2 and 47.
    if (MinuteOfHaunting() == 0) isTimeToPlacement = true;
    if (MinuteOfHaunting() >= kSpooksComeIn_min && std::exchange(isTimeToPlacement, false)) Start_Placement(true);
    // Otherwise spooks are placed when the ball has changed ends or a replacement was asked for.
    // Start_Placement updates placementOnKita, so the next frame is quiet again.
    if (IsBallAtOurEnd() == placementOnKita && !possibleReplacementBaby) return;
    Start_Placement(false);
    possibleReplacementBaby = false;
}

// A full placement first clears all spooks and both counters. Otherwise the small ones that are
// out stay where they are, and the giant alone is placed anew.
void StadiumManager_Script::Start_Placement(bool full) {
    if (full) Stop_Placement();
    placementState = true;
    placementOnKita = IsBallAtOurEnd();
    PlaceDancersAndRunners(placementOnKita);

    const auto& points = placementOnKita ? posisiBabyOnKita : posisiBabyOnLawan;
    const int count = (placementOnKita ? placementCounterOnKita : placementCounterOnLawan)++;
    placementPosisiOnGawang = size_t(chance.whole(0, 99)) % points.size();
    // count is the number of earlier placements at this end since the last stop: the first and the
    // third bring dancers, the others spooks that stand.
    placementAnimationType = count == 0 || count == 2 ? SpookAction::DANCING : SpookAction::IDDLE_STANDING;
    if (!babySmall->enabled_state) BringOut(*babySmall, *points[placementPosisiOnGawang], placementAnimationType);
    if (!babySmall_2->enabled_state) {
        // Takes the next point, going round to 0 after the last, so that two brought out together
        // do not share one.
        placementPosisiOnGawang = (placementPosisiOnGawang + 1) % points.size();
        BringOut(*babySmall_2, *points[placementPosisiOnGawang], placementAnimationType);
    }

    // The giant stands at point 0 in 15 percent of the cases at our end and 30 at the other; else
    // it lies at point 1.
    const bool stands = SpooksDraw(placementOnKita ? 15 : 30);
    Baby_Script& giant =
        BringOutGiant(*points[stands ? 0 : 1], stands ? SpookAction::IDDLE_STANDING : SpookAction::IDDLE_LAYING);
    giant.SetCollider(GiantBlocks(placementOnKita));
}

void StadiumManager_Script::PlaceForPreview() {
    placementState = true;   // so that the next stop takes them away
    BringOut(*babySmall, *posisiBabyOnKita[0], SpookAction::DANCING);
    BringOut(*babySmall_2, *posisiBabyOnKita[2], placementAnimationType);
    BringOutGiant(*posisiBabyOnKita[1], SpookAction::IDDLE_LAYING).SetCollider(false);
    PlaceDancersAndRunners(true);
}

// Either of two giants is drawn with equal chance and the other put away, so there are never two.
// The one drawn is moved even if it was out already.
Baby_Script& StadiumManager_Script::BringOutGiant(const Object& point, SpookAction action) {
    const bool first = SpooksDraw(50);
    Baby_Script& giant = *(first ? babyBig : babyBig_Visible);
    BringOut(giant, point, action);
    (first ? babyBig_Visible : babyBig)->Enable(false);
    return giant;
}

// Needs four points for each end: dancers take 0 and 3, a runner goes between 1 and 2. The two
// tiny runners have points of their own, the same for both ends.
void StadiumManager_Script::PlaceDancersAndRunners(bool ourEnd) {
    const auto& points = ourEnd ? posisiBabySmallestOnKita : posisiBabySmallestOnLawan;
    BringOutDancer(*babySmall_Dancer[0], *points[0]);
    BringOutDancer(*babySmall_Dancer[2], *points[3]);
    BringOutRunner(*babySmall_Dancer[1], *points[1], *points[2]);
    BringOutRunner(*babyTinyArr[0], *posisiBabyTinyArr[0], *posisiBabyTinyArr[1]);
    BringOutRunner(*babyTinyArr[1], *posisiBabyTinyArr[3], *posisiBabyTinyArr[2]);
}

// A second call in a row does nothing, because the first has cleared placementState.
void StadiumManager_Script::Stop_Placement() {
    if (!std::exchange(placementState, false)) return;
    placementCounterOnKita = placementCounterOnLawan = 0;
    DisableFigures();
}

// Stops the actions without putting the spooks away; placementState stays set, so Stop_Placement
// can still do that.
void StadiumManager_Script::StopPlacement_OnPreview() {
    for (const auto& spook : {babySmall, babyBig, babyBig_Visible}) spook->StopAction();
}

// Searches below the common parent, so dancers and runners are put away too.
void StadiumManager_Script::DisableFigures() {
    for (const auto& spook : findAll<Baby_Script>(*babyParentAll)) spook->Enable(false);
}
