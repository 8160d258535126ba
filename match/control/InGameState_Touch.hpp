#pragma once
#include <vector>

#include "engine/core.hpp"
#include "match/engine/MatchBasics.hpp"

class LineRenderer;
class Player_Script;
class Text;

/// What taps and drags on the pitch have asked for. A new match forgets it all.
struct MatchTouchRequests {
    // ---- a tap: pass there
    Vec3 sasaranPassingTouch = kNoPoint;            ///< (1, 1, 1): no tap
    Ref<Player_Script> sasaranPassingTouchPlayer;   ///< the carrier it was meant for
    float sasaranPassingPlaceTimer = 0;             ///< s since the tap

    // ---- a drag in open play: a team-mate slides along it
    Vec3 sasaranSlidingTouch_StartPos, sasaranSlidingTouch_EndPos;
    bool sasaranSlidingOnTouchOn = false;   ///< its start is marked
    float sasaranSlidingOnTouchTimer = 0;   ///< s since then

    // ---- a drag at a penalty or in a challenge: the way of the shot
    std::vector<Vec3> listDragging;   ///< the finished way; empty: none
    bool isOnDragging = false;        ///< one is being drawn...
    Vec3 isOnDraggingPosition;        ///< ...and has come this far; (0, 0, 0): none
    SquaredDistance dragDistance;     ///< from the ball to that point
};

/// How taps and drags are shown on the pitch.
struct MatchTouch {
    bool DragControlEnabled = false;          ///< a drag in open play orders a slide
    Ref<Text> DragControlEnableText;          ///< "ON" or "OFF"
    Ref<Object> sasaranSlidingOnTouchPlace;   ///< marks where the slide begins
    TimeHold slidingDragHold;                 ///< slow motion while the finger moves

    // ---- the way of the slide, as a row of pieces
    Ref<Object> ropePrefab;                  ///< one piece
    std::vector<Ref<Object>> listPathDrag;   ///< made at their first use
    int segmentsToCreate = 0;                ///< steps of the way drawn last
    float distanceOfStep = 0;                ///< share of the way from one piece to the next
    float lerpValue = 0;                     ///< share of the way at which the last piece lies,
    Vec3 instantiatePosition;                ///< and its place
    bool SegmentDrag_Off_Val = false;        ///< pieces are shown

    Ref<LineRenderer> shootingLineRenderer;           ///< the way of a shot
    Ref<Text> dragDistanceText, test_distance_drag;   ///< show `dragDistance`
};
