/*
 * Chains cubic curves through the children of one object, samples them into a list that a line
 * renderer draws, and hands out points of the path one at a time. Init must run before a walk, as
 * it fills the lists and the count that the walk reads. The place in the walk is kept between
 * calls, so walkers that share a path also share their progress.
 */
#include "match/testing/PathFollower.hpp"

#include "engine/render/line_renderer.hpp"
#include "engine/render/wires.hpp"
#include "match/engine/MatchBasics.hpp"

static auto pathExposed =
    Exposed<PathFollower>("PathFollower")
        .FIELD(pathParent)
        .FIELD(mode)
        .FIELD(SEGMENT_COUNT)
        .FIELD(lineRenderer)
        .optional()   // else its own object's
        .FIELD(layerOrder);
static auto pathStepExposed = Exposed<PathStepScript>("PathStepScript");

Vec3 PathFollower::CalculateCubicBezierPoint(float t, Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3) {
    const float u = 1 - t;
    return p0 * (u * u * u) + p1 * (3 * u * u * t) + p2 * (3 * u * t * t) + p3 * (t * t * t);
}

void PathFollower::Init() {
    controlPoints.assign(pathParent->children().begin(), pathParent->children().end());
    max = int(controlPoints.size());
    check(max >= 4, "a path needs four control points");
    const auto at = [this](int number) { return controlPoints[size_t(number)]->position(); };
    index = 1;
    pathTarget = at(1);
    curveCount = (max - 1) / 3;
    listKoordinat = {at(0)};
    // Curves start three points apart, as the last point of one is the first of the next. Seven
    // control points give curves from 0 and from 3, and ten segments each make 1 + 2 * 10 = 21
    // entries.
    for (int first = 0; first < curveCount * 3; first += 3)
        for (int i = 1; i <= SEGMENT_COUNT; ++i)
            listKoordinat.push_back(CalculateCubicBezierPoint(
                float(i) / float(SEGMENT_COUNT), at(first), at(first + 1), at(first + 2), at(first + 3)));
    if (!lineRenderer) lineRenderer = object().get<LineRenderer>();
    lineRenderer->points.assign(listKoordinat.begin() + 1, listKoordinat.end());
}

static Vec3 AnywhereOffThePath() {
    return {float(chance.whole(-20, 19)), kStandingHeight, float(chance.whole(-40, 39))};
}

Vec3 PathFollower::First() {
    if (listKoordinat.empty()) return AnywhereOffThePath();
    index = 0;
    return pathTarget = listKoordinat.front();
}

Vec3 PathFollower::Next(Vec3 /*posisi*/) {
    // With seven control points a walk from First() goes 0, 2, 4, 6; at 6 the test 7 >= 6 ends it,
    // and the index returns to 0.
    if (index + 1 >= max - 1) {
        index = 0;
        return AnywhereOffThePath();
    }
    index = (index + 2) % max;
    if (mode == kCurvePoints) pathTarget = listKoordinat.at(size_t(index));
    if (mode == kControlPoints) pathTarget = controlPoints[size_t(index)]->position();
    return pathTarget;
}

void PathFollower::DrawMarker(Wires& wires) const {
    const auto points = pathParent->children();
    for (size_t i = 0; i < points.size(); ++i)
        wires.line(points[i]->position(), points[(i + 1) % points.size()]->position(), {1, 0, 0});
}
