/*
 * Builds a body's surface part by part and turns it into a mesh that bones can bend. Rings of
 * points are added, joined to their neighbours and closed at the open ends; faces name points by
 * index, so points may move but must keep their order. faceOut then settles the winding of one
 * part, and relax can smooth the whole. finish comes last, because it takes normals and shading
 * from the points as they stand and splits those on a texture seam into several vertices.
 */
#include "scenery/figures/loft.hpp"

#include <cmath>
#include <thread>

namespace lofting {

int Loft::add(Vec3 point, Weights weight) {
    points.push_back(point);
    weights.push_back(std::move(weight));
    return int(points.size()) - 1;
}

// The corners must go round the quad in order. Both cuts keep that order, so neighbouring faces
// agree on which side is out.
void Loft::quad(Corner a, Corner b, Corner c, Corner d) {
    // Cut along the shorter diagonal: the surface bulges evenly.
    if (distance(points[a.point], points[c.point]) <= distance(points[b.point], points[d.point])) {
        faces.push_back({a, b, c});
        faces.push_back({a, c, d});
    } else {
        faces.push_back({a, b, d});
        faces.push_back({b, c, d});
    }
}

// Both rings need equally many points, matched by index. The last quad returns to point 0 but
// takes the extra uv: with 28 points, i = 27 joins points 27 and 0 with uvs 27 and 28. With uv 0
// instead, that quad would squeeze the whole picture into one column.
void Loft::join(const Ring& a, const Ring& b) {
    const int n = int(a.points.size());
    for (int i = 0; i < n; ++i) {
        const int next = (i + 1) % n;
        quad({a.points[i], a.uvs[i]}, {a.points[next], a.uvs[i + 1]}, {b.points[next], b.uvs[i + 1]},
             {b.points[i], b.uvs[i]});
    }
}

void Loft::close(const Ring& ring, Weights weight, Vec3 out, Vec2 uv, Cap cap) {
    Vec3 middle;
    for (int p : ring.points) middle += points[p];
    const int centre = add(middle / float(ring.points.size()) + out, std::move(weight));
    for (int i = 0; i < int(ring.points.size()); ++i) {
        Corner a{ring.points[i], ring.uvs[i]}, b{ring.points[(i + 1) % ring.points.size()], ring.uvs[i + 1]};
        // join runs along its first ring from i to next and along its second one backwards. A cap
        // has to use the shared edge the other way round, so one at the beginning swaps; faceOut
        // turns whole parts and could not mend a single cap.
        if (cap == Cap::Begins) std::swap(a, b);
        faces.push_back({a, b, Corner{centre, uv}});
    }
}

// Adds up the signed volumes between the faces and a middle point; only the sign of the sum
// matters. All faces turn or none, so the part must be closed and wound the same way throughout.
void Loft::faceOut(size_t first) {
    Vec3 middle;
    for (size_t i = first; i < faces.size(); ++i) middle += points[faces[i][0].point];
    middle = middle / float(std::max<size_t>(faces.size() - first, 1));
    float volume = 0;
    for (size_t i = first; i < faces.size(); ++i)
        volume += dot(points[faces[i][0].point] - middle,
                      cross(points[faces[i][1].point] - middle, points[faces[i][2].point] - middle));
    if (volume >= 0) return;
    for (size_t i = first; i < faces.size(); ++i) std::swap(faces[i][1], faces[i][2]);
}

// A share of 1 moves a point half way to the middle of its neighbours in a round; points with no
// share, or beyond the end of `share`, stay.
void Loft::relax(int rounds, const std::vector<float>& share) {
    std::vector<std::vector<int>> near(points.size());
    for (const auto& face : faces)
        for (int k = 0; k < 3; ++k) {
            near[face[k].point].push_back(face[(k + 1) % 3].point);
            near[face[k].point].push_back(face[(k + 2) % 3].point);
        }
    while (rounds--) {
        // A round reads only the old places, so the result does not depend on the order of the
        // points.
        std::vector<Vec3> moved = points;
        for (size_t i = 0; i < points.size(); ++i) {
            if (i >= share.size() || share[i] <= 0 || near[i].empty()) continue;
            Vec3 sum;
            for (int p : near[i]) sum += points[p];
            moved[i] = mix(points[i], sum / float(near[i].size()), share[i] * 0.5f);
        }
        points = std::move(moved);
    }
}

namespace {
/// How much of the sky each point sees, from rays that reach 32 cm: folds, armpits and chin get dark.
void addShading(const std::vector<Vec3>& points, const std::vector<Vec3>& normals,
                const std::vector<std::array<int, 3>>& faces, std::vector<float>& shades) {
    constexpr int kRays = 40;
    constexpr float kReach = 0.32f;
    std::array<Vec3, kRays> rays;
    for (int i = 0; i < kRays; ++i) {   // evenly over a ball
        // Equal steps in height cut a ball into bands of equal area, and the constant turn spreads
        // the rays around it.
        const float y = 1 - 2 * (float(i) + 0.5f) / kRays, r = std::sqrt(1 - y * y), a = float(i) * 2.39996f;
        rays[i] = {r * std::cos(a), y, r * std::sin(a)};
    }
    const auto work = [&](size_t from, size_t until) {
        std::vector<std::array<Vec3, 3>> near;
        for (size_t p = from; p < until; ++p) {
            // Start 6 mm above the skin, or rays would hit the faces they start from.
            const Vec3 at = points[p] + normals[p] * 0.006f;
            near.clear();
            for (const auto& face : faces) {
                const Vec3 a = points[face[0]], b = points[face[1]], c = points[face[2]];
                // Only the first corner is tested, so the limit is wider than the reach: about 38
                // cm, which leaves room for the size of a face.
                if (dot(a - at, a - at) > kReach * kReach * 1.4f) continue;
                const bool before =
                    dot(a - at, normals[p]) > 0 || dot(b - at, normals[p]) > 0 || dot(c - at, normals[p]) > 0;
                if (before) near.push_back({a, b - a, c - a});   // the body itself lies behind its own skin
            }
            float open = 0, all = 0;
            for (Vec3 ray : rays) {
                const float facing = dot(ray, normals[p]);
                // Rays below or along the skin do not count; the others count more the straighter
                // they leave it.
                if (facing <= 0.05f) continue;
                all += facing;
                bool hit = false;
                for (const auto& [a, ab, ac] : near) {
                    // Ray against triangle: u and v are the place within it, t the distance. The
                    // sign of det is not asked, so both sides of a face block light.
                    const Vec3 h = cross(ray, ac);
                    const float det = dot(ab, h);
                    if (std::fabs(det) < 1e-9f) continue;
                    const Vec3 s = at - a;
                    const float u = dot(s, h) / det;
                    if (u < 0 || u > 1) continue;
                    const Vec3 q = cross(s, ab);
                    const float v = dot(ray, q) / det, t = dot(ac, q) / det;
                    if (v < 0 || u + v > 1 || t < 0 || t > kReach) continue;
                    hit = true;
                    break;
                }
                if (!hit) open += facing;
            }
            // From 0.35 where all is covered to 1 under open sky; half open gives 0.675.
            shades[p] = all > 0 ? 0.35f + 0.65f * open / all : 1;
        }
    };
    // The number of cores may be reported as 0, hence at least one worker. Rounding the share up
    // covers the rest: 100 points among 8 make 13 each, and the last gets 91 to 99.
    const size_t workers = std::clamp<size_t>(std::thread::hardware_concurrency(), 1, 8),
                 share = points.size() / workers + 1;
    // Workers write separate elements of `shades`, so no lock is needed. The threads join when
    // this vector goes, before anything they refer to.
    std::vector<std::jthread> threads;
    for (size_t i = 0; i < workers; ++i)
        threads.emplace_back([&, i] {
            work(std::min(i * share, points.size()), std::min((i + 1) * share, points.size()));
        });
}
}   // namespace

BodyMesh Loft::finish() const {
    std::vector<Vec3> normals(points.size());
    std::vector<std::array<int, 3>> corners;
    for (const auto& face : faces) {
        const Vec3 p = points[face[0].point];
        // Left at its full length, which grows with the area, so big faces weigh more in a point's
        // normal.
        const Vec3 normal = cross(points[face[1].point] - p, points[face[2].point] - p);
        for (const auto& corner : face) normals[corner.point] += normal;
        corners.push_back({face[0].point, face[1].point, face[2].point});
    }
    for (Vec3& normal : normals) normal = normalised(normal);
    std::vector<float> shades(points.size(), 1);
    addShading(points, normals, corners, shades);

    BodyMesh mesh;
    // One vertex for each pair of point and uv. Both sides of a seam get their own, but with the
    // same normal and shade.
    std::map<std::tuple<int, float, float>, int> known;
    for (const auto& face : faces) {
        std::array<int, 3> out;
        for (int k = 0; k < 3; ++k) {
            const auto& [point, uv] = face[k];
            const auto [at, added] = known.try_emplace({point, uv.x, uv.y}, int(mesh.vertices.size()));
            out[k] = at->second;
            if (!added) continue;
            BodyMesh::Vertex v{points[point], normals[point], uv, {}, {}, shades[point]};
            std::vector<std::pair<float, int>> strongest;
            for (const auto& [number, weight] : weights[point])
                if (weight > 0.01f) strongest.push_back({weight, number});
            // A vertex holds four bones at most, and what is left is scaled back to a sum of 1: of
            // 0.5, 0.3, 0.1, 0.06 and 0.04 the last goes, and 0.5 becomes 0.5 / 0.96 = 0.52.
            std::ranges::sort(strongest, std::greater{});
            if (strongest.size() > 4) strongest.resize(4);
            float sum = 0;
            for (const auto& [weight, number] : strongest) sum += weight;
            for (size_t i = 0; i < strongest.size(); ++i)
                v.bones[i] = strongest[i].second, v.weights[i] = strongest[i].first / sum;
            mesh.vertices.push_back(v);
        }
        mesh.faces.push_back(out);
    }
    return mesh;
}

}   // namespace lofting
