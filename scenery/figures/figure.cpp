/*
 * Draws people whose bodies and textures are made by workers, while the drawing thread only looks
 * whether a job is over. For each picture, prepare asks for the shared body, lets dress and feel
 * start or collect paintings, creates the entity once both body and clothes exist, and ends with
 * pose, which moves the bones and throws the shadow. Kits, inks and the shader are shared by all
 * figures: the static setters only write them down, and each figure notices the difference at its
 * next prepare. A common counter of unfinished figures answers allReady.
 */
#include "scenery/figures/figure.hpp"

#include <OgreBone.h>
#include <OgreEntity.h>
#include <OgreMaterialManager.h>
#include <OgrePass.h>
#include <OgreSceneManager.h>
#include <OgreSceneNode.h>
#include <OgreSkeletonInstance.h>
#include <OgreTechnique.h>
#include <OgreTextureUnitState.h>

#include <algorithm>
#include <array>
#include <map>
#include <optional>
#include <utility>

#include "engine/animation/animator.hpp"
#include "engine/base/chance.hpp"
#include "engine/base/log.hpp"
#include "engine/render/materials.hpp"
#include "engine/render/ogre.hpp"
#include "engine/render/renderer.hpp"
#include "engine/render/textures.hpp"
#include "engine/scene/exposed.hpp"
#include "engine/scene/workers.hpp"
#include "scenery/figures/figure_mesh.hpp"
#include "scenery/stadium/ground_mask.hpp"
#include "scenery/stadium/stature.hpp"

static auto figureExposed =
    Exposed<Figure>("Figure")
        .FIELD(person)
        .FIELD(kit)
        .FIELD(playerName)
        .FIELD(number)
        .FIELD(gloves)
        .FIELD(spook)
        .FIELD(seldom)
        .FIELD(skin);

namespace {
/// What the kits of the match look like now.
struct Wardrobe {
    // Names missing here, such as matBajuKita before surface() sets it, fall back to what Clothes
    // itself starts with.
    std::map<std::string, std::string> surfaces{
        {"matBajuLawan", "#1d4fb0"},       {"matCelanaLawan", "#f4f4f4"},     {"matKaosKakiLawan", "#1d4fb0"},
        {"matBajuWasit", "#1b1b20"},       {"matCelanaWasit", "#1b1b20"},     {"matKaosKakiWasit", "#1b1b20"},
        {"matCelanaKitaKiper", "#202024"}, {"matCelanaLawanKiper", "#202024"}};
    std::map<std::string, std::pair<Colour, Colour>> inks;
    // Fills in shirts and socks of both keepers from the defaults of KeeperShirts, so that these
    // names are present from the start.
    Wardrobe() { keepers({}); }
    void keepers(const KeeperShirts& shirts) {
        for (const char* part : {"matBaju", "matKaosKaki"}) {
            surfaces[text(part, "KitaKiper")] = shirts.kita;
            surfaces[text(part, "LawanKiper")] = shirts.lawan;
        }
    }
    // Looks up with find, so asking for an unknown name does not add an empty entry that would
    // hide the fallback next time.
    std::string of(const std::string& name, const std::string& otherwise) const {
        const auto found = surfaces.find(name);
        return found != surfaces.end() ? found->second : otherwise;
    }
} wardrobe;

/// Bodies are made by workers: one for each hair style with and without gloves, and one for each spook.
class SharedBody {
public:
    // Numbers the bodies without gaps: hair style 3 has 3 * 2 + 0 = 6 without gloves and 7 with
    // them, and spooks are counted from kMen on. The first request for a number starts its job;
    // later ones find it there.
    SharedBody(Hair hair, bool gloves, Spook spook)
        : number(spook == Spook::None ? int(hair) * 2 + gloves : kMen + int(spook)), job(jobOf(number)) {
        if (!job) job.emplace([=] { return spook == Spook::None ? makeBody(hair, gloves) : makeSpook(spook); });
    }
    bool ready() const { return job->over(); }
    // Ask only once ready() is true. The name carries the number, so figures with the same body
    // ask for the same mesh name.
    Ogre::MeshPtr mesh() const { return figures::makeMesh(text("figure body ", number), job->result()); }

private:
    static constexpr int kMen = 2 * int(Hair::count);
    using Making = std::optional<Job<BodyMesh>>;
    // The jobs live in a static array and are never emptied here, so a SharedBody can be a
    // short-lived local while its body stays.
    static Making& jobOf(int number) {
        static std::array<Making, kMen + int(Spook::count)> all;
        return all[size_t(number)];
    }
    // Must be declared before `job`: members are initialised in this order, and `job` is looked up
    // with `number`.
    int number;
    Making& job;
};

// Goes up once for a figure at its first prepare, and down when its first clothes are finished or
// when it goes before that.
int waiting = 0;   // figures without body or clothes

/// A man must stand out from the grass in any light: besides the sun he has a soft lamp beside the camera and a bright
/// rim towards the sky. Cloth and skin swallow more light than grass. The vertex colour holds what folds, arms and chin
/// shade.
const char* const kFragment = R"(
in vec3 at, side;
in vec4 tint;
in vec2 uv;
void main() {
    vec3 colour = colourOf(texture(map0, uv).rgb) * 0.74 + 0.006;
    vec3 n = normalize(side), from = normalize(eye - at);
#ifdef FLOODLIT
    float sun = 1.0;
#else
    float sun = mix(sunLight.w, 1.0, sunAt(at));
#endif
    float seen = max(dot(n, from), 0.0), rim = 1.0 - seen;
    vec3 light = sunLight.rgb * (sun * max(dot(n, toSun.xyz) * 0.93 + 0.07, 0.0) * 1.05);
    light += mix(grassLight.rgb * 1.5, skyLight.rgb * 1.25, n.y * 0.5 + 0.5);
    light += vec3(0.28, 0.28, 0.30) * seen;
    light *= 1.2 / (1.0 + 0.2 * light.g);   // the brightest keeps its folds
    light *= tint.r * tint.r * mix(0.64, 1.0, clamp(at.y * 1.1, 0.0, 1.0));   // legs and grass take light away below
    rim *= rim * rim * (0.35 + 0.65 * max(n.y + 0.4, 0.0));
    vec3 shine = sunLight.rgb * (sun * 0.06 * pow(max(dot(n, normalize(from + toSun.xyz)), 0.0), 18.0));
    float smoothness = mix(0.25, 1.0, smoothstep(0.012, 0.032, dot(colour, vec3(0.33))));
    rim *= smoothness, shine *= smoothness;   // dark hair would look like a helmet
    shine += (skyLight.rgb + rimLight.rgb * sun) * (rim * 0.20);
    pixel = shown((colour * light + shine * tint.r) * mix(1.0, lampsAt(at.xz), 0.7), at, 1.0);
}
)";
// Part of every material's name, and compared with each figure's lit_ to find those that still
// have the old one.
std::string shaderNow = "sunlit";

/// All figures share their shaders; each has its own texture.
Ogre::MaterialPtr materialWith(const std::string& texture) {
    // Texture and shader together make the name, so going back to an earlier shader finds the
    // material already made. A new one is cloned from the base of that shader and differs only in
    // its picture and sharpness.
    const std::string name = text(texture, " ", shaderNow);
    if (auto known = Ogre::MaterialManager::getSingleton().getByName(name)) return known;
    auto material =
        materials::make({.name = "figure " + shaderNow,
                         .vertex = "",
                         .fragment = text(shaderNow == "floodlit" ? "#define FLOODLIT\n" : "", kFragment),
                         .textures = {"white"},
                         .clamped = true,   // else seams show
                         .casts = true,
                         .onGrass = true})
            ->clone(name);
    materials::picture(material, texture);
    constexpr float kSharper = -0.45f;   // numbers and hems stay legible from the stand
    // A negative bias picks finer mipmaps, here by nearly half a level.
    material->getTechnique(0)->getPass(0)->getTextureUnitState(0)->setTextureMipmapBias(kSharper);
    return material;
}

/// How he stands, cheers and carries himself. Hands on gloves are busy with the ball.
Animator::Manner mannerOf(int person) {
    // The seed depends on the number alone, so the same person always gets the same manner. The
    // order of the draws counts too: a new draw put between them changes all that follow.
    Chance draw(uint64_t(person) * 0xD1B54A32D192ED03u + 5);
    Animator::Manner manner{
        .who = person, .mirrored = draw.whole(0, 1) == 1, .ahead = draw.real(0, 1), .pace = draw.real(0.88f, 1.1f)};
    auto& turns = manner.carriage.turns;
    const float stoops_deg = draw.real(-5, 6), wide_deg = draw.real(-3, 9), bent_deg = draw.real(-14, 12);
    turns[bone::Spine] = turnAbout({1, 0, 0}, stoops_deg);
    // The neck takes back four fifths of the stoop: at 5 degrees it turns by -4, which leaves the
    // head tipped by 1.
    turns[bone::Neck] = turnAbout({1, 0, 0}, -0.8f * stoops_deg);
    // The sign spreads the arms to opposite sides by the same angle.
    for (const auto& [arm, out] : {std::pair{bone::LeftArm, 1.f}, std::pair{bone::RightArm, -1.f}}) {
        turns[arm] = turnAbout({0, 0, 1}, out * wide_deg);
        // Relies on the numbering of the bones: the forearm comes directly after its arm.
        turns[arm + 1] = turnAbout({1, 0, 0}, bent_deg);
    }
    return manner;
}

/// What throws a man's shadow: rods with round ends between two places on a bone.
struct Rod {
    // The places are in the bone's own space and, like the radii, in the size of an unscaled
    // figure; throwShadow scales them.
    int bone;
    Vec3 from, to;
    float radiusFrom, radiusTo;
};
constexpr Rod kRods[] = {
    {bone::Hips, {0, -0.02f, 0}, {0, 0.12f, 0}, 0.15f, 0.14f},
    {bone::Spine1, {0, -0.10f, 0}, {0, 0.14f, 0}, 0.14f, 0.15f},
    {bone::Head, {0, -0.08f, 0}, {0, 0.19f, 0}, 0.07f, 0.11f},
    {bone::LeftArm, {0, 0, 0}, {0, -0.29f, 0}, 0.075f, 0.05f},
    {bone::RightArm, {0, 0, 0}, {0, -0.29f, 0}, 0.075f, 0.05f},
    {bone::LeftForeArm, {0, 0, 0}, {0, -0.37f, 0}, 0.042f, 0.035f},
    {bone::RightForeArm, {0, 0, 0}, {0, -0.37f, 0}, 0.042f, 0.035f},
    {bone::LeftUpLeg, {0, 0, 0}, {0, -0.44f, 0}, 0.10f, 0.062f},
    {bone::RightUpLeg, {0, 0, 0}, {0, -0.44f, 0}, 0.10f, 0.062f},
    {bone::LeftLeg, {0, 0, 0}, {0, -0.44f, 0}, 0.06f, 0.04f},
    {bone::RightLeg, {0, 0, 0}, {0, -0.44f, 0}, 0.06f, 0.04f},
    {bone::LeftFoot, {0, -0.04f, -0.03f}, {0, -0.06f, 0.17f}, 0.04f, 0.04f},
    {bone::RightFoot, {0, -0.04f, -0.03f}, {0, -0.06f, 0.17f}, 0.04f, 0.04f},
};

/// `stand` leads from the figure's own space into the game's.
void throwShadow(const Posture& posture, const Pose& stand) {
    // Taken from y because x is negative in the pose that comes from pose(), and because x and z
    // also contain the build.
    const float size = stand.scale.y;
    const Joints joints = jointsOf(posture);
    std::array<GroundMask::Limb, std::size(kRods)> limbs;
    std::ranges::transform(kRods, limbs.begin(), [&](const Rod& rod) {
        return GroundMask::Limb{stand * joints.point(rod.bone, rod.from), stand * joints.point(rod.bone, rod.to),
                                rod.radiusFrom * size, rod.radiusTo * size};
    });
    // The patch under the body shrinks as the hips rise above 1: at 1.5 its radius is 0.45 * 0.5 =
    // 0.225 times the size, and from 1.8 up it stays at 0.09.
    const float flying = std::max(posture.hips.y - 1, 0.0f);
    GroundMask::body(limbs, stand * flat(posture.hips), 0.45f * size * std::max(1 - flying, 0.2f));
}
}   // namespace

/// His texture: what it shows, and what a worker is painting.
struct Figure::Worn {
    std::string texture;
    Person person;
    // What the latest job was given, not what the figure wants now; dress compares the two.
    Clothes clothes;
    bool dressed = false;
    std::optional<Job<std::vector<uint32_t>>> job;
    // Side of the texture in pixels, kept from the start of the job because its result has to be
    // read with the same size.
    int size = 0;
    // `face` is what the texture shows, `nextFace` what faceJob is painting; the second becomes
    // the first only when the pixels are in place.
    Feeling face = Feeling::Calm, nextFace = Feeling::Calm;
    std::optional<Job<std::vector<uint32_t>>> faceJob;
    bool awaited = false;   // he has been in a picture: nobody waits for those who are switched off
    // Gives back his share of the counter if he goes before he was dressed, or else allReady would
    // stay false for good.
    ~Worn() { waiting -= awaited && !dressed; }
};

// Nothing is repainted here: each figure that wears the surface sees the change when dress
// compares its clothes.
void Figure::surface(const std::string& name, const std::string& picture) { wardrobe.surfaces[name] = picture; }
void Figure::keepers(const KeeperShirts& shirts) { wardrobe.keepers(shirts); }
void Figure::ink(const std::string& kit, Colour fill, Colour edge) { wardrobe.inks[kit] = {fill, edge}; }
void Figure::shader(const std::string& name) {
    check(name == "sunlit" || name == "floodlit", "figures have no shader \"", name, "\"");
    shaderNow = name;
}
// Also true before any figure has been prepared, since only prepare counts them.
bool Figure::allReady() { return waiting == 0; }

void Figure::onWake() {
    auto* animator = object().get<Animator>();
    if (!animator) return;
    // Multiplies what is there, so a second call would apply his height twice.
    animator->size *= who().height;   // rules read bones: it counts without a window too
    if (spook == Spook::None && !gloves) animator->manner(mannerOf(person));
}

Person Figure::who() const {
    Person born = Person::ofSeed(uint64_t(person));
    if (skin >= 0) born.skin = skin;
    return born;
}

Clothes Figure::clothes() const {
    Clothes worn;
    worn.shirt = wardrobe.of("matBaju" + kit, worn.shirt);
    worn.shorts = wardrobe.of("matCelana" + kit, worn.shorts);
    worn.socks = wardrobe.of("matKaosKaki" + kit, worn.socks);
    worn.boots = wardrobe.of("matSepatu" + kit, worn.boots);
    // Left unset without gloves, so that bare hands and gloves also differ when clothes are
    // compared.
    if (gloves) worn.gloves = wardrobe.of("matSarungTangan" + kit, "#f2f2f6");
    worn.name = playerName;
    worn.number = number;
    if (const auto found = wardrobe.inks.find(kit); found != wardrobe.inks.end())
        std::tie(worn.ink, worn.edge) = found->second;
    return worn;
}

void Figure::build(Ogre::SceneNode& node) {
    GroundMask::start();
    worn_ = std::make_shared<Worn>();
    // The figure's own number keeps the texture name apart from that of others in the same kit.
    worn_->texture = text("figure ", Ref<Figure>(this).number());
    body_ = nullptr;
    stand_ = node.createChildSceneNode();   // built facing +z, so it turns round
    // Ogre takes w first: this is half a turn about the y axis.
    stand_->setOrientation(Ogre::Quaternion(0, 0, 1, 0));
}

void Figure::prepare(float share) {
    // exchange makes this count him once, however often he is prepared.
    if (!std::exchange(worn_->awaited, true)) ++waiting;
    // Making this object is what starts the worker if nobody has asked for such a body yet.
    const SharedBody made(who().hair, gloves, spook);
    if (!body_ && !made.ready()) return;
    dress();
    // Stays true after the first painting, so he keeps the old clothes on while new ones are being
    // painted.
    if (!worn_->dressed) return;
    feel();
    if (!body_) {
        body_ = drawing::scene().createEntity(made.mesh());
        body_->setMaterial(materialWith(worn_->texture));
        body_->setVisibilityFlags(drawing::SeenScene);
        stand_->attachObject(body_);
        // Once is enough, as the entity has a skeleton of its own; pose sets position and turn of
        // the bones but not this shape.
        figures::shape(*body_->getSkeleton(), who().shape);
    }
    // lit_ is empty at first, so a new body passes here as well and records its shader.
    if (lit_ != shaderNow) body_->setMaterial(materialWith(worn_->texture)), lit_ = shaderNow;
    pose(share);
}

/// A worker paints what he should wear whenever that has changed.
void Figure::dress() {
    Worn& worn = *worn_;
    const Clothes wanted = clothes();
    // One job at a time. If his number goes from 7 to 8 and, while that is painted, to 9, the 8 is
    // finished first; then the clothes still differ and the 9 is begun.
    if (!worn.job && (!worn.dressed || !(wanted == worn.clothes))) {
        worn.clothes = wanted;
        worn.size = Renderer::software() ? 512 : 1024;
        // Everything is captured by value and `this` is not, so the worker never touches the
        // figure. `kits` is not used in the body: it is there to live as long as the job.
        worn.job.emplace(
            [born = who(), kind = spook, seed = person, wanted, size = worn.size, kits = keepKitPictures()] {
                return kind == Spook::None ? paintFigure(born, wanted, size) : paintSpook(kind, seed, size);
            });
    }
    if (!worn.job || !worn.job->over()) return;
    Pixels pixels(worn.size, worn.size);
    pixels.bgra = worn.job->result();
    // The software driver keeps textures in the memory of the game: fine colours would take 16 MB more.
    textures::put(worn.texture, pixels, Renderer::software() ? textures::Colours::Coarse : textures::Colours::Fine);
    worn.job.reset();
    // Has to come before the next line: only the first clothes lower the counter, repainting does
    // not.
    waiting -= !worn.dressed;
    worn.dressed = true;
    // The new texture replaced the painted face as well. If he feels anything but calm, feel sees
    // the difference and paints it again.
    worn.face = Feeling::Calm;
}

/// Only the face is painted anew: whole textures of a team would hold the picture up.
void Figure::feel() {
    Worn& worn = *worn_;
    // No face is begun or put in while clothes are being painted, as the whole new texture would
    // overwrite it.
    if (spook != Spook::None || worn.job) return;
    if (!worn.faceJob && feels != worn.face) {
        // Remembered because `feels` may change before the worker is done; the difference then
        // starts another face.
        worn.nextFace = feels;
        worn.faceJob.emplace([born = who(), next = feels, size = worn.size] { return paintFace(born, next, size); });
    }
    if (!worn.faceJob || !worn.faceJob->over()) return;
    // FacePlace is measured on a texture of 1024: at 512 a place of 100 becomes 50. Whole numbers
    // are rounded down.
    const auto inTexture = [&](int place) { return place * worn.size / 1024; };
    Pixels pixels(inTexture(FacePlace::width), inTexture(FacePlace::height));
    pixels.bgra = worn.faceJob->result();
    textures::putPart(worn.texture, inTexture(FacePlace::x), inTexture(FacePlace::y), pixels);
    worn.faceJob.reset();
    worn.face = worn.nextFace;
}

void Figure::pose(float share) {
    auto* animator = object().get<Animator>();
    if (!animator) return;
    auto shown = animator->shown(share);
    // `share` blends the previous value into the latest, here and for the posture below, so that
    // movement stays smooth between updates.
    shown.object.position += mix(asideBefore_, aside_, share);
    if (instead_.share > 0) {
        // Times are blended only forwards within one clip. A loop that goes from 0.95 to 0.05
        // would otherwise be drawn at 0.5 halfway, in the middle of the clip; a new or restarted
        // clip takes its latest time at once.
        const bool goesOn = insteadBefore_.clip == instead_.clip && insteadBefore_.time < instead_.time;
        const Posture drawn =
            instead_.clip->at(goesOn ? mix(insteadBefore_.time, instead_.time, share) : instead_.time);
        shown.posture = mix(shown.posture, drawn, smooth(mix(insteadBefore_.share, instead_.share, share)));
    }
    const Person now = who();
    node()->setPosition(toOgre(shown.object.position));
    node()->setOrientation(toOgre(shown.object.turn));
    // Lowers the body by the standing height, since the node itself is at the object's position;
    // the shadow's pose below does the same.
    stand_->setPosition(0, -animator->standing, 0);
    constexpr float kTaller = 0.6f;   // men differ more than the rules need to know
    // onWake has already put his height into the size, so this adds to it: a height of 1.05 gives
    // 1.05 * 1.03, about 1.08 times the usual. Build widens x and z only.
    const float tall = animator->size * stature::kLarger * (1 + kTaller * (now.height - 1));
    stand_->setScale(tall * now.build, tall, tall * now.build);
    auto* skeleton = body_->getSkeleton();
    const auto bone = [skeleton](int i) { return skeleton->getBone(static_cast<unsigned short>(i)); };
    const Vec3 hips = shown.posture.hips;
    bone(bone::Hips)->setPosition(hips.x, hips.y, hips.z);
    const auto turn = [bone](int i, Quat q) { bone(i)->setOrientation(q.w, q.x, q.y, q.z); };
    for (int i = 0; i < bone::count; ++i) turn(i, shown.posture.turns[i]);
    // Sleeve bones are not part of the posture; their turns are worked out from it.
    for (const auto& sleeve : kSleeveBones) turn(sleeve.number, sleeve.turn(shown.posture));
    // The bones were set by hand and not by an Ogre animation, so Ogre has to be told, or it may
    // go on drawing with the old matrices.
    skeleton->_notifyManualBonesDirty();
    // Mirrors x where stand_ has its half turn, so the shadow's limbs are placed from the same
    // posture without asking Ogre's nodes.
    const Vec3 mirrored = Vec3{-now.build, 1, now.build} * tall;
    const Pose stand = shown.object * Pose{{0, -animator->standing, 0}, {}, mirrored};
    stature::stands(stand.position);
    throwShadow(shown.posture, stand);
}
