// A test of the ways to run: four men keep their places round a carrier, and a kick in slow motion.
#include <cmath>

#include "core/Utiliti.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"
#include "match/testing/PathFollower.hpp"
#include "modes/InGameExtended.hpp"

static auto testRunsExposed =
    Exposed<InGameExtended>("InGameExtended")
        .FIELD(posisiPemainUtama)
        .FIELD(posisiPemain)
        .FIELD(posisiPemain1)
        .FIELD(posisiPemain2)
        .FIELD(posisiPemain3)
        .FIELD(posisiPemain4)
        .FIELD(targetGerakanArr)
        .FIELD(targetGerakanIndex)
        .FIELD(pathFollower1)
        .FIELD(testModel)
        .FIELD(testKick)
        .HANDLER(Test_Kick);

// Chooses a way to run from two things: whether the step goes along or across the ball's way, and
// how far the man starts from the ball in both directions. The model travels in arahGerakan, the
// first field of the result; the second stays empty, and AnimateMovement reads just the first.
ResultHelper InGameExtended::GetGerakanModel(Vec3 bolaStart, Vec3 bolaEnd, Vec3 posisiAwal, Vec3 posisiEnd) {
    constexpr float kAbreast_m = 2, kNear_m = 5, kBeside_m = 10;
    const Vec3 ballWay = bolaEnd - bolaStart;
    // The comparison is strict, so a ball that stands still or moves exactly diagonally counts as
    // going along z.
    const bool ballAlongX = std::fabs(ballWay.x) > std::fabs(ballWay.z);
    // x: along the ball's way, y: across it
    const auto turned = [&](Vec3 v) { return ballAlongX ? Vec2{v.x, v.z} : Vec2{v.z, v.x}; };
    const Vec2 step = turned(posisiEnd - posisiAwal), gap = turned(posisiAwal - bolaStart);
    const auto isWithin = [&](float along_m) {
        return isInBatas(gap.x, -along_m, along_m) && isInBatas(gap.y, -kBeside_m, kBeside_m);
    };
    // Steps across the ball's way, and also a man who does not move at all, since 0 <= 0 holds.
    // Near the ball he runs forwards or backwards, farther off he gets GERAK_MIRING_B.
    if (std::fabs(step.x) <= std::fabs(step.y)) return {isWithin(kNear_m) ? GERAK_MAJU_MUNDUR : GERAK_MIRING_B, {}};
    // Steps along the ball's way. With the ball going along z, a man 3 m aside in x is
    // GERAK_MIRING_A when 1 m ahead of it, GERAK_MIRING_B when 4 m ahead and GERAK_MAJU_MUNDUR
    // when 7 m ahead. More than 10 m aside he gets the last, whatever his lead.
    return {isWithin(kAbreast_m) ? GERAK_MIRING_A : isWithin(kNear_m) ? GERAK_MIRING_B : GERAK_MAJU_MUNDUR, {}};
}

ResultHelper InGameExtended::getArahDanGerakanKepiting(Vec3 posisiAwal, Vec3 posisiEnd, Vec3 posisiBola) {
    return movement_model::SideStep(posisiAwal, posisiEnd, posisiBola);
}

ResultHelper InGameExtended::getArahDanGerakanMajuMundur(Vec3 posisiAwal, Vec3 posisiCurrent, Vec3 posisiBola) {
    return movement_model::getArahDanGerakanMajuMundur(posisiAwal, posisiCurrent, posisiBola);
}

// Plays the clip for one step, turns the man and then moves him. The model comes from the ball's
// way as passed in, while side and facing come from where the ball is now, so the caller decides
// by its own order which ball position counts.
void InGameExtended::AnimateMovement(Object& obj, Player_Script& player, Vec3 posisiAwal, Vec3 posisiNext,
                                     Vec3 bolaStart, Vec3 bolaEnd) {
    const Vec3 ball = sphere->position();
    const int model = GetGerakanModel(bolaStart, bolaEnd, posisiAwal, posisiNext).arahGerakan;
    const auto [side, facing] = model == GERAK_MAJU_MUNDUR ? getArahDanGerakanMajuMundur(posisiAwal, posisiNext, ball)
                                                           : getArahDanGerakanKepiting(posisiAwal, posisiNext, ball);
    // The sign of side is read per model: below zero picks the left clip for GERAK_MIRING_A and
    // the backward run in the last branch, while GERAK_MIRING_B takes its look-left clip for a
    // value above zero.
    if (model == GERAK_MIRING_A)
        player.PlayAnimator_Custom(side < 0 ? "mxx_run_kepiting_kiri" : "mxx_run_kepiting_kanan");
    else if (model == GERAK_MIRING_B)
        player.PlayAnimator_Custom(side > 0 ? "mxx_run_depan_tengok_kiri" : "mxx_run_depan_tengok_kanan");
    else player.PlayAnimator_Custom(side < 0 ? "mx2_run_backward" : "running");
    // In GERAK_MIRING_B the body points where he runs, as the clip itself turns the head; the
    // other models face the point the helper gave.
    const Vec3 look = model == GERAK_MIRING_B ? posisiNext : facing;
    // A man who already stands on his mark has no level direction to look in, so he keeps his old
    // heading. The turn is worked out from his old position and therefore comes before the move.
    if (flat(look - obj.position()) != Vec3{}) InGameState_Script::LookAtCustom(obj, look);
    obj.position(posisiNext);
}

namespace {
// Holds references to the test's own members, so that assigning through them in
// TestPergerakan_Init fills those members. It must not outlive the test object.
struct TestFollower {
    Ref<Object>& man;
    Ref<Player_Script>& script;
    Ref<Object>& mark;
};
std::array<TestFollower, 4> FollowersOf(InGameExtended& test) {
    return {{{test.pemain1Object, test.pemain1Player, test.posisiPemain1},
             {test.pemain2Object, test.pemain2Player, test.posisiPemain2},
             {test.pemain3Object, test.pemain3Player, test.posisiPemain3},
             {test.pemain4Object, test.pemain4Player, test.posisiPemain4}}};
}

Vec3 AfterTestStride(const Object& runner, Vec3 target) {
    constexpr float kSpeed_mps = 4;
    return towards(runner.position(), target, kSpeed_mps * Clock::delta);
}

// The index is raised before use, so after the start on mark 0 the first call leads to mark 1. It
// keeps growing and is wrapped on reading: with four marks, 4 leads back to mark 0. In curve mode
// the path follower picks the next point from where the carrier stands.
void TakeNextWaypoint(InGameExtended& test) {
    const auto number = size_t(++test.targetGerakanIndex);
    if (test.pathFollower1->mode == PathFollower::kControlPoints)
        test.targetGerakanPosition = test.targetGerakanArr[number % test.targetGerakanArr.size()]->position();
    if (test.pathFollower1->mode == PathFollower::kCurvePoints)
        test.targetGerakanPosition = test.pathFollower1->Next(test.pemainUtamaObject->position());
}
}   // namespace

// Casts the test and must run before TestPergerakan_Execute, which uses the men and the target set
// here. One of our men becomes the carrier, four opponents become his followers, and all are put
// on their marks.
void InGameExtended::TestPergerakan_Init() {
    inGame->state = InGameState::TESTING;
    pemainUtamaObject = inGame->players[1];
    pemainUtamaPlayer = inGame->playersScript[1];
    pemainUtamaObject->place(posisiPemainUtama->position());
    // Counting starts at 1, so opponents 1 to 4 take part and number 0 is left alone.
    size_t number = 1;
    for (const auto& [man, script, mark] : FollowersOf(*this)) {
        man = inGame->oponents[number];
        script = inGame->oponentsScript[number++];
        man->place(mark->position());
    }
    targetGerakanIndex = 0;
    targetGerakanPosition = pathFollower1->mode == PathFollower::kCurvePoints ? pathFollower1->First()
                                                                              : targetGerakanArr.front()->position();
}

// One frame of the test: the carrier strides to the target, the ball goes before his feet, and the
// four followers close in on their marks with the clip that suits their step.
void InGameExtended::TestPergerakan_Execute() {
    constexpr float kBallsWay_m = 3;
    constexpr SquaredDistance kArrived = 0.1_m;
    Object& carrier = *pemainUtamaObject;
    InGameState_Script::LookAtCustom(carrier, targetGerakanPosition);
    carrier.position(AfterTestStride(carrier, targetGerakanPosition));
    pemainUtamaPlayer->PlayAnimator_Custom("running");

    // The old ball position must be read before SetPosition below overwrites it. Together with a
    // point 3 m ahead of the carrier it gives the way by which the followers' runs are chosen.
    const Vec3 ballWas = sphere->position(), ballGoes = carrier.position() + carrier.forward() * kBallsWay_m;
    sphere->SetPosition(carrier.position() + carrier.forward());
    // Moves at the same pace and to the same target as the carrier.
    posisiPemain->position(AfterTestStride(*posisiPemain, targetGerakanPosition));
    for (const auto& [man, script, mark] : FollowersOf(*this))
        AnimateMovement(*man, *script, man->position(), AfterTestStride(*man, mark->position()), ballWas, ballGoes);
    if (squaredDistance(carrier.position(), targetGerakanPosition) < kArrived) TakeNextWaypoint(*this);
}

// Slows time and asks for the kick; StepTestKick plays it and brings normal time back.
void InGameExtended::Test_Kick() {
    Utiliti::SetTimeScale(0.4f);
    testKick = 1;
}

// Walks testKick from 1 (asked for) over 2 (clip running) to 3 (done). Other values do nothing, so
// it can be called all the time, and a new Test_Kick starts again from 1.
void InGameExtended::StepTestKick() {
    constexpr std::string_view kKick = "kick_keras";
    if (testKick == 1) {
        testModel->PlayAnimator_Custom_DirectFast(kKick);
        testKick = 2;
    } else if (testKick == 2 && (testModel->animator->time(kKick) >= 1 || testModel->stateLastKnown != kKick)) {
        testKick = 3;   // also when the match has taken him away: else time would stay slow
        Utiliti::SetTimeScale(1);
    }
}
