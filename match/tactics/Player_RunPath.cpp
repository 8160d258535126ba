#include "match/player/Player_Script.hpp"

void Player_Script::SetArahLari(Vec3 target) {
    constexpr float kRunOn_m = 5.5f;   // the curve leaves in the direction in which he is running
    constexpr int kSegments = 20;
    const Vec3 controlPoints[] = {position(), position(), position() + forward() * kRunOn_m, target};
    DrawCurve(1, kSegments, controlPoints);
}

void Player_Script::DrawCurve(int curves, int segments, std::span<const Vec3> controlPoints) {
    listVectorArah.clear();
    for (int curve = 0; curve < curves; ++curve) {
        const auto p = controlPoints.subspan(curve * 3);
        for (int segment = 1; segment <= segments; ++segment) {
            const float t = float(segment) / segments;
            const Vec3 point = p.size() >= 4 ? CalculateCubicBezierPoint(t, p[0], p[1], p[2], p[3])
                                             : CalculateCubicBezierPoint(t, p[0], p[1], p[2]);
            if (point != Vec3{}) listVectorArah.push_back(point);
        }
    }
}

Vec3 Player_Script::CalculateCubicBezierPoint(float t, Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3) {
    return CalculateCubicBezierPoint(t, p0, p1, p2) + t * t * t * p3;
}

Vec3 Player_Script::CalculateCubicBezierPoint(float t, Vec3 p0, Vec3 p1, Vec3 p2) {
    const float u = 1 - t;
    return u * u * u * p0 + 3 * u * u * t * p1 + 3 * u * t * t * p2;
}

Vec3 Player_Script::GetArahLari_UpdateStack() {
    if (listVectorArah.empty()) return position();
    if (listVectorArah.size() > 1 && squaredDistance(position(), listVectorArah.front()) <= 1_m)
        listVectorArah.erase(listVectorArah.begin());
    return listVectorArah.front();
}

Vec3 Player_Script::GetArahLari_Last() { return listVectorArah.empty() ? position() : listVectorArah.back(); }
