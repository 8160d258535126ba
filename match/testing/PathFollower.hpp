#pragma once
#include <vector>

#include "match/testing/Markers.hpp"

class LineRenderer;

/// A smooth path: a chain of cubic curves that share their ends, and a walk along it.
class PathFollower : public SceneMarker {
public:
    void Init();
    Vec3 First();
    Vec3 Next(Vec3 posisi);   ///< two entries further; behind the last, anywhere on the pitch
    static Vec3 CalculateCubicBezierPoint(float t, Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3);

    void onStart() override { Init(); }
    void DrawMarker(Wires& wires) const override;

    static constexpr int kControlPoints = 0, kCurvePoints = 1;   ///< modes; in any other the target stays
    int mode = kCurvePoints;
    Ref<Object> pathParent;   ///< its children are the control points
    std::vector<Ref<Object>> controlPoints;
    int max = 0, curveCount = 0;   ///< control points, curves
    int SEGMENT_COUNT = 10;        ///< points a curve
    std::vector<Vec3> listKoordinat;
    int index = 0;     ///< of the walk
    Vec3 pathTarget;   ///< the point last handed out
    Ref<LineRenderer> lineRenderer;
    int layerOrder = 0;   ///< lines lie in the scene's depth: it orders nothing
};

/// A point of a path.
class PathStepScript : public Component {};
