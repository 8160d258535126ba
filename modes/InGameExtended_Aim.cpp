// Signs on the grass that help to aim a pass or a shot, and the side to which a curled shot bends.
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"
#include "modes/ChallengeLevel_Script.hpp"
#include "modes/InGameExtended.hpp"
#include "scenery/stadium/marks.hpp"

static auto aimSignsExposed =
    Exposed<InGameExtended>("InGameExtended")
        .FIELD(challengeRendererCube)
        .FIELD(matArrowBody)
        .FIELD(challengeRendererPanah)
        .FIELD(challengeRendererCube_Pass)
        .FIELD(challengeSpherePosition)
        .FIELD(challengeRendererDirectionDummy)
        .FIELD(cubeDummySphere)
        .FIELD(cubeDummyPanah)
        .FIELD(efekKakiKanan)
        .FIELD(challengeRenderArr);

static constexpr float kSignHeight = 0.3f;
static constexpr float kArrowBeginsAfter_m = 2, kArrowHeadBeyond_m = 0.55f;
static constexpr int64_t kTrailStays_ms = 2000;

// Touches the object only when the wish changes, which makes calls in every frame cheap. `shown`
// holds the last wish, not the object's real state: a sign switched elsewhere would make the next
// call with the same value do nothing.
static void SwitchSign(Object& sign, bool& shown, bool val) {
    if (std::exchange(shown, val) != val) sign.setActive(val);
}

static void StretchBar(Object& bar, Vec3 from, Vec3 to) {
    const Vec3 middle = atHeight(mix(from, to, 0.5f), kSignHeight);
    const Quat along = lookAlong(flat(to - from));
    if (bar.activeSelf()) bar.position(middle), bar.turn(along);
    else bar.place(middle, along);
    // The mark is stretched by its length, not by scaling the object: from z 2 to z 10 the centre
    // lies at z 6 and size.y is 8.
    bar.get<GroundMark>()->size.y = flatDistance(from, to);
}

void InGameExtended::RenderShootPlanDirection(Vec3 start, Vec3 end) {
    const Vec3 ahead = normalised(flat(end - start));
    // With the ball at z 0 and the aim at z 10, the shaft runs from z 2 to z 10 and the head sits
    // at z 10.55. All parts are placed before they are switched on, so none appears at its old
    // spot.
    StretchBar(*challengeRendererCube, start + ahead * kArrowBeginsAfter_m, end);
    challengeRendererPanah->place(atHeight(end + ahead * kArrowHeadBeyond_m, kSignHeight), lookAlong(ahead));
    challengeRendererDirectionDummy->place(atHeight(start, kSignHeight), lookAlong(ahead));
    EnableRendererCube(true);
    EnableRendererPanah(true);
    EnableRendererDirection(true);
}

void InGameExtended::AnimateMatArrowStart() {
    // Moves by a fixed step for each call, not by the clock: 0.05 * 0.1 = 0.005 with the default
    // values.
    matArrowBody->offset = uvOffsetArrow = uvOffsetArrow + uvAnimateRateArrow * dTimeKoreo;
}

void InGameExtended::EnableRendererCube(bool val) { SwitchSign(*challengeRendererCube, EnableRendererCube_Val, val); }
void InGameExtended::EnableRendererPanah(bool val) {
    SwitchSign(*challengeRendererPanah, EnableRendererPanah_Val, val);
}
void InGameExtended::EnableRendererDirection(bool val) {
    SwitchSign(*challengeRendererDirectionDummy, EnableRendererDirection_Val, val);
}

void InGameExtended::DisableRendererArah() {
    EnableRendererCube(false);
    EnableRendererPanah(false);
    EnableRendererDirection(false);
}

void InGameExtended::RenderPassPlanDirection(Vec3 start, Vec3 end) {
    StretchBar(*challengeRendererCube_Pass, start, end);
    EnableDisableRendererArah_Pass(true);
}
void InGameExtended::EnableDisableRendererArah_Pass(bool val) {
    SwitchSign(*challengeRendererCube_Pass, EnableDisableRendererArah_PassVal, val);
}
void InGameExtended::EnableChallengeSpherePosition(bool val) {
    SwitchSign(*challengeSpherePosition, EnableChallengeSpherePosition_Val, val);
}

void InGameExtended::DisableRendererTrailBola(bool force) {
    // The interval counts from the last hiding, not from when the dots were laid. Hidden at 5000
    // ms, an unforced call at 6500 does nothing and one at 7000 hides again; a forced call also
    // restarts the interval.
    if (!force && Clock::sinceStart_ms() - disableRendererTrailBolaLast < kTrailStays_ms) return;
    disableRendererTrailBolaLast = Clock::sinceStart_ms();
    for (const auto& dot : challengeRenderArr) dot->object().setActive(false);
}

void InGameExtended::EnableDisableArr(bool val, std::span<const Ref<Object>> arr) {
    for (const auto& part : arr)
        if (part) part->setActive(val);
}

void InGameExtended::EnableEfekKakiKanan(bool val) { SwitchSign(*efekKakiKanan, efekKakiKanan_Val, val); }

void InGameExtended::UpdateEfekChallengeExecutor() {
    // Without a kicker the effect stays as it was; hiding it takes EnableEfekKakiKanan(false).
    if (!challengeExecutor) return;
    EnableEfekKakiKanan(true);
    efekKakiKanan->position(challengeExecutor->foot_bone.position());
    challengeExecutor->StabilizePosisiPemain();
}

void InGameExtended::PredictArahBolaLingkar(Vec3 awal, Vec3 arah, bool isGawangKita) {
    if (cubeDummySphere) cubeDummySphere->place(awal), cubeDummyPanah->place(arah);
    const Vec3 straightAhead{awal.x, awal.y, awal.z != 0 && arah.z < 0 ? -54.0f : 54.0f};
    Vec3 goal = isGawangKita ? inGame->gawangKitaPosisi : inGame->gawangLawanPosisi;
    goal.x = 0;
    const float toGoal = std::fabs(GetAngle(awal, straightAhead, goal)),
                toAim = std::fabs(GetAngle(awal, straightAhead, arah));
    // The shot bends back towards the middle of the goal. From x 0, z 30 with the goal at z 54,
    // toGoal is 0 degrees; an aim at x 3 or -3 gives about 7. For x 3 the test is 0 < 7, true,
    // towards negative x; for x -3 it is 0 > 7, false. Equal angles give false.
    challengeBananaDirectionPredictUp = awal.x > arah.x ? toGoal > toAim : toGoal < toAim;
}

// `satu` is taken as a direction as it stands, `dua` as a point seen from `sumber`. `sumber` also
// serves as the axis that gives the sign: with sumber (0, 1, 0) and satu (0, 0, 1), dua (1, 1, 0)
// yields 90 and (-1, 1, 0) yields -90.
float InGameExtended::GetAngle(Vec3 sumber, Vec3 satu, Vec3 dua) {
    const float angle_deg = angleBetween(satu, dua - sumber);
    return dot(cross(satu, dua - sumber), sumber) < 0 ? -angle_deg : angle_deg;
}
