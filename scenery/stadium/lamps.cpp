/*
 * Gathers panels and their glow as quads in two shapes; hang() then shows what add() has laid
 * until then. Both shaders multiply their glow by rimLight.w, so the lamps go out without a new
 * mesh.
 */
#include "scenery/stadium/lamps.hpp"

#include "engine/render/materials.hpp"
#include "engine/render/ogre.hpp"

namespace {

const char* const kLampFragment = R"(
in vec3 at, side;
in vec4 tint;
in vec2 uv;
void main() {
    float on = 1.0 - smoothstep(0.30, 0.42, length(fract(uv) - 0.5));
    vec3 glass = mix(vec3(0.05), vec3(0.35), on) * lightOn(at, side);
    pixel = shown(glass + vec3(1.0, 0.97, 0.88) * (on * rimLight.w * 5.0), at, 1.0);
}
)";
const char* const kHaloFragment = R"(
in vec3 at, side;
in vec4 tint;
in vec2 uv;
void main() {
    float near = max(1.0 - length(uv), 0.0);
    pixel = vec4(vec3(1.0, 0.96, 0.86) * (near * near * (0.3 + 0.7 * near) * rimLight.w * 0.6), 1.0);
}
)";

const materials::Look kLamps{.name = "lamps", .vertex = {}, .fragment = kLampFragment, .twoSided = true};
const materials::Look kHalos{
    .name = "lamp halos", .vertex = {}, .fragment = kHaloFragment, .blend = materials::Blend::Added, .twoSided = true};

}   // namespace

void Lamps::add(Vec3 middle, Vec3 out, Vec2 half, int columns, int rows) {
    const Vec3 left = Vec3{-out.z, 0, out.x};
    // The top leans against `out`: for (0, 0, 1) this gives (0, 0.91, -0.41), which tilts the
    // panel down by 24 degrees.
    const Vec3 up = normalised(Vec3{0, 1, 0} + out * -0.45f);
    // The texture places below count lamps, and the shader's fract() makes one round lamp of each
    // cell.
    const Vec3 a = left * half.x, u = up * half.y;
    panels_.face(
        middle + a - u, middle - a - u, middle - a + u, middle + a + u, {}, {0, float(rows)}, {float(columns), 0});
    // Both sides follow the panel's width, and the glow hangs 0.4 before it.
    const Vec3 wide = left * (half.x * 2.6f), high = up * (half.x * 2.2f), m = middle - out * 0.4f;
    halos_.face(m + wide - high, m - wide - high, m - wide + high, m + wide + high, {}, {-1, 1}, {1, -1});
}

void Lamps::hang(Ogre::SceneNode& node, const std::string& name) const {
    show(node, panels_, name + " lamps", materials::make(kLamps));
    show(node, halos_, name + " halos", materials::make(kHalos), 70);
}
