// Staged scenes in which developers watch a man or the keeper.
#include "app/AppManager_Script.hpp"
#include "match/testing/TestSteps.hpp"

using namespace test_steps;

// The start and the goal of a 60 m run along z for both animation testers.
constexpr Vec3 kTestRunFrom{0, kStandingHeight, -30}, kTestRunTowards{0, kStandingHeight, 30};
// A step number that no branch of the step tests answers to, so a test that reaches it rests until
// testStep is set back to 0.
constexpr int kTestOver = 100;
constexpr float kTestRunSpeed_mps = 4.5f, kBriskClip = 1.4f;

// ---- the keeper's

static void PlayOnFrom(Match& match, Vec3 ball) {
    // The ball is laid before play goes on, so the match takes over a finished scene.
    LayBall(*match.sphere, ball);
    match.state = InGameState::PLAYING;
}

// Measures from the keeper's initial position, not his present one, but along the way he faces
// now. Placing him therefore does not shift later spots, whereas turning him does.
static Vec3 BeforeKeeper(const MatchPitch& match, float distance_m) {
    return match.keeper_script->initial_Position + match.keeper->forward() * distance_m;
}

void InGameState_Script::_Click_Test_Kiper_Gerakan() {
    // He goes to the middle in x and keeps his z, so he dives from the centre of his line.
    keeper->place({0, kStandingHeight, keeper->position().z});
    keeper_script->SetArahGerakanBasedOnTrigger(test_kiper_arah, test_kiper_ketinggian);
    sphere->Free();
    state = PLAYING;
}

// A contest for a loose ball: measured from his initial position, the keeper stands at 3.1 m, the
// ball lies at 4 m and the opponent stands at 4.1 m. The ball is thus 0.9 m from the keeper and
// 0.1 m from the opponent.
void InGameState_Script::TestKiperRebutanBolaOri() {
    keeper->place(BeforeKeeper(*this, 3.1f));
    oponents[9]->place(BeforeKeeper(*this, 4.1f));
    PlayOnFrom(*this, BeforeKeeper(*this, 4));
}

// The ball lies just 4 - 3.8 = 0.2 m in front of the keeper.
void InGameState_Script::TestPassHandOri() {
    keeper->place(BeforeKeeper(*this, 3.8f));
    PlayOnFrom(*this, BeforeKeeper(*this, 4));
}

void InGameState_Script::TestBolaAtasKiperOri() {
    keeper->place(BeforeKeeper(*this, 3.8f));
    // Read after the keeper was placed, so the ball starts 2.5 m straight above his new position.
    PlayOnFrom(*this, keeper->position() + Vec3{0, 2.5f, 0});
}

void InGameState_Script::TestBolaAtasPemainOri() {
    players[6]->place(playersScript[6]->initialPosition + players[6]->forward() * 3.8f);
    PlayOnFrom(*this, players[6]->position() + Vec3{0, 2.2f, 0});
}

// Two men stand 0.6 m apart in z, and the ball drops from 5 m above the point halfway between
// them, so neither is nearer to it.
void InGameState_Script::TestBolaAtasPemainDuoRebutanOri() {
    const Vec3 spot = playersScript[6]->initialPosition;
    players[6]->place(spot);
    oponents[9]->place(spot + Vec3{0, 0, 0.6f});
    PlayOnFrom(*this, spot + Vec3{0, 5, 0.3f});
}

void InGameState_Script::Klik_Testing_KiperAnimasi() {
    AppManager_Script::instance->pemain3D->setActive(true);
    kiperTester->Testing_SetUp(kTestRunFrom, kTestRunTowards);
}

// ---- the men's clips

void InGameState_Script::Klik_Testing_BlendTree() {
    AppManager_Script::instance->pemain3D->setActive(true);
    playerTester->Testing_SetUp(kTestRunFrom, kTestRunTowards);
}

void InGameState_Script::_Click_Test_ThrowInAnimasi() { playersScript[0]->PlayAnimator_Custom("saque_banda"); }

void InGameState_Script::_Click_Test_Gerakan() {
    inTestGerakan = true;
    ForEachMan([](Player_Script& man) {
        man.PlayAnimator_Custom_DirectFast("3D_stand_iddle");
        man.PlayAnimator_Custom_DirectFast("3D_180_turn");
    });
}

// ---- scripted tests

void InGameState_Script::Klik_Testing_Start() {
    state = TESTING;
    TestSlidingNew();
    // Zero makes the next call of a step test set its scene up afresh.
    testStep = 0;
    testTipe = 2;
}

void InGameState_Script::Klik_Testing_Reset() { state = PLAYING; }
// Chooses the next distance for the ball in BeginTestSlide, which wraps the count to the length of
// arrJarakZ.
void InGameState_Script::Klik_Test_AddZ() { ++iterasiJarakZ; }

// Goes straight where the runner faces, so callers turn him first. With a delta of 0.02 s this is
// 4.5 * 0.02 = 0.09 m.
static void StrideOn(Object& runner) {
    runner.position(runner.position() + runner.forward() * (kTestRunSpeed_mps * Clock::delta));
}

// Checks that a clip and the distance noted for it fit together: step 0 plays the clip on the
// spot, step 1 waits for its end and moves the man on by that distance, and step 2 takes a single
// running stride and ends the test.
void InGameState_Script::TestAnimatePindahTempat() {
    Player_Script& man = *playersScript[3];
    if (testStep == 0) {
        // Each run of the test takes the next pair. The two arrays are read with the same index,
        // wrapped by the distances, so there must be at least as many clips as distances.
        const auto number = size_t(animationCounterTes++) % arrJarakAnimasi.size();
        animasi = GolCelebStyleCelebrationPreArr[number];
        jarakAnimasi = arrJarakAnimasi[number];
        anim = man.animator;
        man.object().place(man.initialPosition);
        PlayClip(man, animasi);
        testStep = 1;
    } else if (testStep == 1 && !anim->playing(animasi)) {
        man.object().position(man.position() + man.forward() * jarakAnimasi);
        PlayClip(man, "running");
        testStep = 2;
    } else if (testStep == 2) {
        StrideOn(man.object());
        testStep = kTestOver;
    }
}

void InGameState_Script::TestSliding() {
    // Sets the scene once; later calls do nothing until testStep is 0 again.
    if (testStep != 0) return;
    Player_Script& man = *playersScript[6];
    man.object().place(man.initialPosition);
    oponents[7]->place(man.position() + man.forward() * 3.8f);
    LayBall(*sphere, oponents[7]->position());
    man.state = Player_State::TACKLE;
    PlayClip(man, "tackle");
    testStep = 1;
}

static void BeginTestSlide(Match& match, Player_Script& man) {
    const Vec3 goal = match.keeper_script->initial_Position;
    match.keeper->place(goal);
    LayBall(*match.sphere, goal + Vec3{0, 0, match.arrJarakZ[size_t(match.iterasiJarakZ) % match.arrJarakZ.size()]});
    // Kinematic, the ball is not moved by forces while the man slides towards it.
    match.sphere->setKinematic(true);
    // One metre off in both x and z, so he starts about 1.41 m from the ball, measured level.
    man.object().place(atHeight(match.sphere->position() + Vec3{1, 0, 1}, kStandingHeight));
    Match::LookAtCustom(man.object(), match.sphere->position());
    man.state = Player_State::OTHER;
    PlayClip(man, "tackle_sliding", kBriskClip);
}

// Shoots at the next of the goal's targets, with the lift and forward power of the row for that
// distance. The three powers of a row take turns from shot to shot, and so do the targets.
static void StrikeTestShot(Match& match, const Player_Script& man) {
    // Rows must rise in upTo_m, as the first that fits is taken. The huge last limit makes sure
    // that one is found, so the search result can be dereferenced.
    constexpr struct {
        float upTo_m, lift_mps, powers[3];
    } kBands[] = {
        {20, 6, {1.4f, 2, 2.7f}}, {30, 6, {1.1f, 1.5f, 1.9f}}, {40, 3, {1, 1.2f, 1.4f}}, {1e9f, 8, {0.8f, 1, 1.3f}}};
    match.keeper->place(match.keeper_script->initial_Position);
    LayBall(*match.sphere, atHeight(man.position() + man.forward() * 0.7f, 0.7f));
    const auto& aims = match.sasaranTargetGawangKita;
    // Measured after the ball was laid before his foot; taken earlier, it would start from the
    // ball's old place.
    const Vec3 way = aims[size_t(match.iterasiJarakX++) % aims.size()]->position() - match.sphere->position();
    const auto& band = *std::ranges::find_if(kBands, [&](const auto& row) { return length(way) <= row.upTo_m; });
    // The speed equals the distance, held between 7 and the level plus 42: at level 3, a target 25
    // m away gives 25 and one 60 m away gives 45.
    const Vec3 speed = normalised(way) * std::clamp(length(way), 7.f, float(match.currentLevel) + 42);
    // Power scales the z part alone. A shot of 25 m straight along z with the first power gets 25
    // * 1.1 = 27.5 forwards and 6 upwards.
    ShootAtKeeper(match, {speed.x, band.lift_mps, speed.z * band.powers[match.iterasiPower % 3]});
    match.iterasiPower = (match.iterasiPower + 1) % 3;
}

// Slide, rise and shoot, one step per stage. Step 1 has two branches: while the slide clip plays,
// the ball is carried on the foot bone, and once it has ended, the ball is laid down and the kick
// begins. The shot leaves when the kick clip has passed 0.2.
void InGameState_Script::TestSlidingNew() {
    Player_Script& man = *playersScript[3];
    if (testStep == 0) {
        BeginTestSlide(*this, man);
        testStep = 1;
    } else if (testStep == 1 && man.animator->playing("tackle_sliding")) {
        sphere->SetPosition(man.foot_bone.position());
    } else if (testStep == 1) {
        LayBall(*sphere, atHeight(man.foot_bone.position(), 0.32f));
        PlayClip(man, "kick_keras");
        testStep = 2;
    } else if (testStep == 2 && man.animator->time("kick_keras") > 0.2f) {
        StrikeTestShot(*this, man);
        testStep = 3;
    }
}

// Steps 0 and 2 start a run, steps 1 and 3 are the runs. The first goes towards our keeper for 7
// s, then comes the turn clip, then a run towards the other keeper.
void InGameState_Script::TestTurnRunning() {
    constexpr float kRun_s = 7;
    Player_Script& man = *playersScript[3];
    if (testStep == 0 || (testStep == 2 && !man.animator->playing("turn"))) {
        PlayClip(man, "running", kBriskClip);
        timeTestRunning = 0;
        // Serves both starts: 0 becomes 1, and 2 becomes 3 once the turn clip is over.
        ++testStep;
    } else if (testStep != 2) {
        LookAtCustom(man.object(), (testStep == 1 ? keeper : keeper_oponent)->position());
        StrideOn(man.object());
        timeTestRunning += Clock::delta;
        // The second run has no end of its own; step 3 leaves here each time until testStep is
        // changed.
        if (testStep != 1 || timeTestRunning <= kRun_s) return;
        PlayClip(man, "turn");
        testStep = 2;
    }
}
