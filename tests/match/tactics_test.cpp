// Team shape, marking, blocking and tackles, and the football that the computer plays.
#include <gtest/gtest.h>

#include <set>

#include "match/ball/GoalKeeper_Script.hpp"
#include "match/tactics/Tactics.hpp"
#include "tests/matches/MatchBench.hpp"

namespace {

/// A match in open play in which nobody moves: the test sets the scene.
class Tactics : public testing::Test {
protected:
    // Lets a real match begin and then freezes men, keepers and ball. The match and its shape
    // logic still run, so a short bench.Run in a test shows their decisions without anybody
    // walking away from his place.
    void SetUp() override {
        bench.KickOff();
        bench.Run(3);
        match().ForEachMan([](Player_Script& man) {
            man.setEnabled(false);
            // The cast assigns only the roles part of the man, so marking, blocking and support
            // runs from the first 3 s are wiped while the rest of him stays.
            static_cast<PlayerRoles&>(man) = {};
            man.StopAssistPenerima();
            man.state = Player_State::RESTING;
        });
        match().keeper_script->setEnabled(false);
        match().keeper_oponent_script->setEnabled(false);
        ball().setEnabled(false);
        ball().ClearSphereOwnershipDkk();
        match().tandemKiri = match().tandemKanan = nullptr;
    }
    void TearDown() override { EXPECT_EQ(faultsLogged(), 0); }

    static InGameState_Script& match() { return *InGameState_Script::instance; }
    static InGameExtended& shape() { return *InGameExtended::instance; }
    static Sphere& ball() { return *match().sphere; }
    static Player_Script& user(int no) { return *match().playersScript[no]; }
    static Player_Script& computer(int no) { return *match().oponentsScript[no]; }

    // Measures again after each move, because a man who is switched off does not refresh his own
    // distances, and the tactics choose by them.
    static void Put(Player_Script& man, float x, float z) {
        man.object().place({x, kStandingHeight, z});
        Measure();
    }
    static void PutBall(float x, float z) {
        ball().rgBody->place({x, kStandingHeight, z});
        ball().Stop();
        // Distances are kept squared: a ball 3 m from the goal has 9 here.
        ball().distanceToGawang = squaredDistance(ball().position(), match().gawangKitaPosisi);
        ball().distanceToGawangLawan = squaredDistance(ball().position(), match().gawangLawanPosisi);
        Measure();
    }
    /// He stands there, and the ball lies a metre beside him.
    static void Carry(Player_Script& man, float x, float z) {
        Put(man, x, z);
        PutBall(x + 1, z);
        // The ball is in place before it gets its owner. The match is told the side afterwards,
        // since the ball is switched off and the shape logic depends on that state.
        ball().setOwnerUrgently(man.object(), man);
        match().SetSphereState(man.isPlayerKita ? tactics::kUserHasBall : tactics::kComputerHasBall);
    }
    // Sets the distance to the ball and to a man's own goal. The distance to the other goal is
    // left alone, so a test that needs it sets it by hand.
    static void Measure() {
        match().ForEachMan([](Player_Script& man) {
            man.distanceToBola = squaredDistance(man.position(), ball().position());
            man.distanceToGawangSendiri = squaredDistance(man.position(), man.OwnGoal());
        });
    }
    /// Both teams along the touch lines of the computer's half, with nobody near anybody.
    static void ClearPitch() {
        // Man 0 stands at z 20 and man 9 at z 47, the users at x -35 and the computer's men at x
        // 35.
        for (int no = 0; no < kOutfieldPlayers; ++no)
            Put(user(no), -35, 20.0f + 3 * no), Put(computer(no), 35, 20.0f + 3 * no);
        // Contacts noted at the old places would otherwise still count as men nearby.
        match().ForEachMan([](Player_Script& man) { man.ResetTriggerContent(), man.ResetTriggerArahMataAngin(); });
    }
    // A multiset, so that two men on one point show up: {0, 1, 1} differs from {0, 1, 2}.
    static std::multiset<int> BlockedPoints(const Team& team) {
        std::multiset<int> points;
        for (const auto& man : team)
            if (man->isPemainBlocker) points.insert(man->isPemainBlocker_BlockingIndex);
        return points;
    }
    static float MarkZ(const std::vector<Ref<Object>>& marks, int no) { return marks[no]->position().z; }

    MatchBench bench;
};

}   // namespace

TEST_F(Tactics, APassByLinesGoesToAFreeManNearerToTheGoalCalmOrBoldInTurn) {
    using enum TypePlayer;
    EXPECT_EQ(user(3).PlayerIdentity::type, DEFENDER);
    EXPECT_EQ(user(4).PlayerIdentity::type, MIDDLER);
    EXPECT_EQ(computer(8).PlayerIdentity::type, ATTACKER);
    ClearPitch();
    // The higher the number, the nearer to the other goal: man 4 has 26 m to go, man 8 has 22.
    for (int no = 0; no < kOutfieldPlayers; ++no)
        user(no).distanceToGawangLawan = metres(30.0f - no), user(no).distanceToGawangSendiri = metres(10.0f + no);
    // An entry here means that somebody is close to man 9, who is the furthest forward and must
    // therefore be passed over.
    user(9).mapTriggerLain["0"] = {};
    match().sphereArea = 3;

    std::multiset<int> chosen;
    // From man 2 the choice alternates between 4, the first midfielder, and 8, the most advanced
    // free man. Their order is left open; only two of each is required.
    for (int pass = 0; pass < 4; ++pass) chosen.insert(match().GetSasaranPassing(DEFENDER, tags::kPlayerKita, 2));
    EXPECT_EQ(chosen, (std::multiset{4, 4, 8, 8}));
    EXPECT_EQ(match().GetSasaranPassing(ATTACKER, tags::kPlayerKita, 8), -1) << "the only man ahead is marked";
}

TEST_F(Tactics, StickyMarkingCutsOffTheCarrierAndShadowsEachOtherManFarForward) {
    ClearPitch();
    for (int no = 0; no < kOutfieldPlayers; ++no) Put(user(no), -35, -3.0f * no);
    // Computer 1 is equally far from users 7 and 8, one metre across and three along. He takes 7,
    // so computer 2 must get 8 and not the same man again.
    Put(user(8), -10, 30), Put(user(7), -12, 30), Put(computer(1), -11, 33), Put(computer(2), -11, 38);
    Carry(user(9), 5, 25);
    Put(computer(3), 5, 27);
    match().BertahanLawanLengket();
    EXPECT_EQ(match().lawanPencegat.get(), &computer(3));
    EXPECT_EQ(computer(1).lengketKita, 7);
    EXPECT_EQ(computer(2).lengketKita, 8);
    const auto sticks = [](const auto& man) { return man->state == Player_State::BERTAHAN_LENGKET; };
    // Two and not three: the man who cuts off the carrier is not in the shadowing state.
    EXPECT_EQ(std::ranges::count_if(match().oponentsScript, sticks), 2);

    ball().inputPlayerScript = user(8);
    Put(user(8), -10, 50);
    match().CegahOffsideKita();
    EXPECT_EQ(user(8).state, Player_State::MOVE_BACK);
    // Computer 9 stands deepest, at z 47, so the user at z 50 is sent back to z 42.
    EXPECT_FLOAT_EQ(user(8).backPosition.z, computer(9).position().z - 5);
}

TEST_F(Tactics, EveryFormationLoadsFromItsAuthoredPlacesHoweverFarPlayHasMovedIt) {
    PutBall(0, 0);
    for (int formation = 0; formation < 5; ++formation) {
        // Each type is set 5 too high on purpose; the Change calls must bring it back into 0 to 4.
        shape().formasiKitaSeranganTipe = shape().formasiKitaBertahanTipe = shape().formasiLawanTipe = formation + 5;
        shape().ChangeFormasiSeranganKita(), shape().ChangeFormasiBertahanKita(), shape().ChangeFormasiLawan();
        EXPECT_EQ(shape().formasiKitaSeranganTipe, formation);
        EXPECT_TRUE(shape().formasiModelLawanArr[formation]->active());
        // Copied before the marks are moved, to compare with afterwards.
        const auto authored = std::pair(shape().formasiKitaResetSeranganArr, shape().formasiLawanResetSeranganArr);

        shape().ResetFormasiSeranganKita(17), shape().ResetFormasiSeranganLawan(-17);
        EXPECT_FLOAT_EQ(MarkZ(shape().formasiKitaSeranganArr, 4), authored.first[4].z + 17);
        // Loading again while the marks stand 17 m away must not take those places for the
        // authored ones, or the formation would drift with each load.
        shape().PopulateFormasiKita(), shape().PopulateFormasiLawan();
        EXPECT_EQ(std::pair(shape().formasiKitaResetSeranganArr, shape().formasiLawanResetSeranganArr), authored);
    }
}

TEST_F(Tactics, TheAttackLineRunsAheadOfTheCarrierNeverBackAndStopsItsSpearheadAtTheLimit) {
    const auto& marks = shape().formasiKitaSeranganArr;
    // The computer has the ball first, so that the user's attack starts afresh and no earlier
    // advance holds the line.
    Carry(computer(4), 0, 5);
    bench.Run(0.3f);
    Carry(user(4), 0, -20);
    bench.Run(0.3f);
    // Mark 4 runs 15 m ahead of its carrier: -20 + 15 = -5. With the carrier back at -30 that
    // would be -15, but the line does not retreat during one attack.
    EXPECT_NEAR(MarkZ(marks, 4), -5, 0.01f);
    Carry(user(4), 0, -30);
    bench.Run(0.6f);
    EXPECT_NEAR(MarkZ(marks, 4), -5, 0.01f);

    // The limit for the foremost mark grows with the carrier's advance.
    for (const auto [carrierZ, limit] : {std::pair{19.0f, 30.0f}, {25, 42}, {35, 48.5f}}) {
        Carry(user(4), 0, carrierZ);
        bench.Run(0.3f);
        EXPECT_NEAR(MarkZ(marks, 9), limit, 0.01f);
    }
    Carry(computer(4), 0, -19);
    bench.Run(0.3f);
    EXPECT_NEAR(MarkZ(shape().formasiLawanSeranganArr, 9), -32, 0.01f);

    // The line had gone forward with the carrier at z -19. Only because the catch ends that attack
    // can mark 4 now stand at 30 - 15 = 15.
    match().keeper_script->state = GoalKeeper_State::UP_WITH_BALL;
    bench.Run(0.1f);
    match().keeper_script->state = GoalKeeper_State::RESTING;
    Carry(computer(4), 0, 30);
    bench.Run(0.3f);
    EXPECT_NEAR(MarkZ(shape().formasiLawanSeranganArr, 4), 15, 0.01f) << "the keeper's catch has ended that attack";
}

TEST_F(Tactics, ALineThatRanOnBehindALooseBallIsStoppedAgainForTheNextCarrier) {
    // With no carrier there is no limit yet, so the shift of -60 takes the foremost mark beyond z
    // -60. The same shift with a carrier must stop it at -32.
    match().sphere->Free();
    shape().ResetFormasiSeranganLawan(-60);
    EXPECT_LT(MarkZ(shape().formasiLawanSeranganArr, 9), -60);
    Carry(computer(0), 0, 20);
    shape().ResetFormasiSeranganLawan(-60);
    EXPECT_NEAR(MarkZ(shape().formasiLawanSeranganArr, 9), -32, 0.01f);
}

TEST_F(Tactics, NobodyWhoMarksOrSlidesIsSentOnASupportRun) {
    ClearPitch();
    Carry(computer(4), 0, 0);
    // One man on each side of the carrier and 10 m ahead, both well placed for a support run. Only
    // their duties keep them from it, as the second half shows by removing these.
    Put(computer(8), -20, -10), Put(computer(9), 20, -10);
    computer(8).isOnPenjagaan = true;
    computer(9).state = Player_State::TACKLE;
    match().UpdateTandemLawan_KananKiri(false);
    EXPECT_FALSE(computer(8).isOnTandem || computer(9).isOnTandem);

    computer(8).isOnPenjagaan = false;
    computer(9).state = Player_State::MOVE_AUTOMATIC;
    match().UpdateTandemLawan_KananKiri(false);
    EXPECT_TRUE(computer(8).isOnTandem && computer(9).isOnTandem);
}

TEST_F(Tactics, AMarkerWhoGetsTheBallLetsHisManGo) {
    ClearPitch();
    Put(computer(7), 25, -30);
    user(2).StartPenjagaan(7);
    ASSERT_TRUE(user(2).isOnPenjagaan);
    Carry(user(2), 25, -16);
    // The role ends itself and lets the rest of the man's frame go on, so that he can play the
    // ball at once.
    EXPECT_EQ(user(2).RunMarkingRole(), Frame::GoesOn);
    EXPECT_FALSE(user(2).isOnPenjagaan);
}

TEST_F(Tactics, TheDefenceBlockFollowsTheBallAlsoInTheAttackersOwnHalf) {
    // The values jump across the switch between -9 and -11, so the block has to change at every
    // step and cannot pass by staying where it was.
    for (const auto [z, deep] : {std::pair{-11.0f, true}, {30, false}, {-30, true}, {-9, false}}) {
        Carry(computer(4), 0, z);
        bench.Run(0.1f);
        EXPECT_EQ(shape().formasiKitaBertahanArr, deep ? shape().formasiKitaBelakangArr : shape().formasiKitaMiddleArr)
            << z;
    }
    // The computer's block drops back somewhere between z 14 and z 16.
    for (const auto [z, deep] : {std::pair{16.0f, true}, {-30, false}, {14, false}}) {
        Carry(user(4), 0, z);
        bench.Run(0.1f);
        EXPECT_EQ(
            shape().formasiLawanBertahanArr, deep ? shape().formasiLawanBelakangArr : shape().formasiLawanMiddleArr)
            << z;
    }
}

TEST_F(Tactics, HomeIsTheDefenceMarkUntilTheBallIsWonAndTheMainBackStaysInHisHalf) {
    Carry(computer(4), 0, 5);
    bench.Run(0.2f);
    ball().Free();
    match().SetSphereState(tactics::kFree);
    // A home far from any expected place, so that keeping the old one would be noticed.
    user(6).initialPosition = {30, 0, 40};
    user(6).shapeDoubt_s = 3;   // the ball has been theirs for a while
    user(6).UpdateLogicInitialPositionKita();
    EXPECT_EQ(user(6).initialPosition, shape().formasiKitaBertahanArr[6]->position());

    Carry(user(4), 0, 35);
    bench.Run(0.3f);
    user(0).initialPosition = {0, 0, -40};
    user(0).shapeDoubt_s = 3;
    user(0).UpdateLogicInitialPositionKita();
    // With the carrier at z 35 the line would draw the main back over the halfway line; he stops a
    // little short of it, by his own random margin.
    EXPECT_EQ(user(0).initialPosition.z, -user(0).randFactor5);

    // The first wish is cut to the pitch, giving (36, -53). The second differs by only half a
    // metre each way, so the old home stays.
    user(3).ValidateInitialPosition({50, 0, -60});
    user(3).ValidateInitialPosition({35.5f, 0, -52.5f});
    EXPECT_EQ(user(3).initialPosition, (Vec3{36, 0, -53})) << "a small change does not move him";
}

TEST_F(Tactics, EachBlockingPointHasOneManAlsoAfterTheBallHasChangedSides) {
    Carry(computer(4), 0, -5);
    bench.Run(0.1f);
    // At z -5 the carrier is not yet near enough for anybody to block.
    EXPECT_TRUE(BlockedPoints(match().playersScript).empty());
    Carry(computer(5), 20, -12);
    bench.Run(0.1f);
    EXPECT_EQ(BlockedPoints(match().playersScript), (std::multiset{0, 1, 2})) << "the middle, too";
    // A new carrier on the other side must not bring a second set of blockers: the points are
    // still taken once each.
    Carry(computer(6), -30, -45);
    bench.Run(0.1f);
    EXPECT_EQ(BlockedPoints(match().playersScript), (std::multiset{0, 1, 2}));
    // The blocking points follow the carrier sideways only in part: x -10 for a carrier at x -30.
    EXPECT_FLOAT_EQ(shape().pathBlockingParentKita->position().x, -10);

    Carry(user(9), 0, 30);
    Put(computer(0), 0, 38);
    // He stands 8 m before the carrier on the goal's side, a natural blocker, but his chase comes
    // first.
    computer(0).state = Player_State::STOLE_BALL;
    bench.Run(0.1f);
    EXPECT_EQ(BlockedPoints(match().oponentsScript), (std::multiset{0, 1, 2}));
    EXPECT_FALSE(computer(0).isPemainBlocker) << "the chaser goes on chasing";
}

TEST_F(Tactics, AnAttackerInTheZoneGetsTheNearestFreeDefenderOnTheGoalsSide) {
    ClearPitch();
    Carry(computer(4), 0, -16);
    bench.Run(0.1f);
    // The carrier at z -16 has just called up blockers, and a man with that duty is not free for
    // marking.
    for (const auto& man : match().playersScript) man->StopBlocker();
    Put(user(1), 25, -29);   // nearest, but on the wrong side
    Put(user(2), 25, -33);
    Put(user(3), 25, -38);
    // Man 2 is 3 m from the attacker and on the right side, but busy. That leaves man 3, who is 8
    // m away.
    user(2).state = Player_State::CONTROLLING;
    Put(computer(7), 25, -30);
    bench.Run(0.2f);
    EXPECT_TRUE(user(3).isOnPenjagaan);
    EXPECT_EQ(match().mapPenjagaanAreaKita, (OrderedMap<int, int>{{7, 3}}));

    // At z -10 the attacker is out of the zone, and the pair must vanish from both maps, or man 3
    // would count as taken.
    Put(computer(7), 25, -10);
    bench.Run(0.2f);
    EXPECT_FALSE(user(3).isOnPenjagaan);
    EXPECT_TRUE(match().mapPenjagaanAreaKitaPenjaga.empty());
}

TEST_F(Tactics, AttackersMoreThanTwoMetresBeyondTheLastManAreSentBack) {
    ClearPitch();
    // The last man stands at z -36. Attacker 7 is exactly 2 m beyond him and still allowed, 8 is
    // 2.1 m beyond, 9 is 6 m beyond.
    Put(user(0), 3, -36), Put(computer(7), 0, -38), Put(computer(8), 0, -38.1f), Put(computer(9), 9, -42);
    computer(9).isOnTandem = true;
    // The match judges by the rearmost man of each team, so both are registered before the check.
    match().UpdatePosisiTerkiriKitaZ(user(0));
    match().UpdatePosisiTerkiriLawanZ(computer(9));
    // With the ball level with the last man nobody is sent back; with the ball at z -20 the same
    // places are too far forward.
    PutBall(0, -36);
    match().ValidatePosisiOffside();
    EXPECT_FALSE(computer(9).isAvoidOffside);

    PutBall(0, -20);
    match().ValidatePosisiOffside();
    EXPECT_FALSE(computer(7).isAvoidOffside);
    // Attacker 8 goes to 2 m before the last man, -36 + 2 = -34. Attacker 9, on a support run,
    // goes to -33. Each keeps his own x.
    EXPECT_EQ(computer(8).isAvoidOffsideTujuan, (Vec3{0, user(0).position().y, -34}));
    EXPECT_EQ(computer(9).isAvoidOffsideTujuan, (Vec3{9, user(0).position().y, -33})) << "each straight back";
}

TEST_F(Tactics, TheUsersForwardsWaitNoNearerToTheGoalThanTheLastManOrTheBall) {
    const auto waitsAt_z = [](float ball_z) {
        PutBall(0, ball_z);
        user(9).initialPosition = {5, kStandingHeight, 45};
        user(9).originValidated = {};   // he goes there at once
        user(9).UpdateOriginValidated();
        return user(9).originValidated.z;
    };
    for (int no = 0; no < kOutfieldPlayers; ++no) Put(computer(no), 35, 20.0f - no);
    // The deepest opponent stands at z 20, so that is the line. A ball at z 30 moves it to 30, and
    // with an opponent at z 50 the man's own place at 45 is reached.
    EXPECT_FLOAT_EQ(waitsAt_z(10), 20);
    EXPECT_FLOAT_EQ(waitsAt_z(30), 30);
    Put(computer(3), 35, 50);
    EXPECT_FLOAT_EQ(waitsAt_z(10), 45);
}

TEST_F(Tactics, ALoneStrikerWithAManBeforeHimShootsAtLast) {
    ClearPitch();
    Player_Script& striker = computer(9);
    Carry(striker, 5, -36.5f);
    Put(user(3), 5, -39);
    // Only the striker is switched on; the defender 2.5 m before him stays a fixed obstacle.
    striker.setEnabled(true);
    striker.SetStateOponentAttack();
    EXPECT_TRUE(bench.RunUntil([&] { return striker.state == Player_State::SHOOTING; }, 5));
}

TEST_F(Tactics, ACarrierWhoLosesTheBallRunsAfterItAndGoesOnToTheGoal) {
    ClearPitch();
    Player_Script& carrier = computer(9);
    Carry(carrier, 0, -10);
    carrier.setEnabled(true);
    carrier.SetStateOponentAttack();
    carrier.SetOponentAction(OPO_ACTION::PASSING);   // as he may have meant to before the halfway line
    ball().setEnabled(true);
    ball().Free();
    PutBall(2.5f, -8);   // behind him
    EXPECT_TRUE(bench.RunUntil([&] { return carrier.HoldsBall(); }, 4));
    // Both must hold in the same frame: with the ball at his feet and 10 m beyond where he began,
    // so winning it back alone is not enough.
    EXPECT_TRUE(bench.RunUntil([&] { return carrier.HoldsBall() && carrier.position().z < -20; }, 6));
}

TEST_F(Tactics, TheComputerTacklesSoonerAsItFallsBehindAndAtOnceInItsBands) {
    match().avgPowerTimLawan = 60;   // as if all were at level 3
    const struct {
        int level;
        float ballZ, waited_s;
        // With the ball at z 0 the wait shrinks with the level: 4 s are needed at level 0, while
        // 2.7 s do at level 1 and 1.4 s at level 4. At z 20 level 0 may go at once, at z -44 only
        // from level 1 on.
        bool allowed;
    } cases[] = {{0, 0, 3.8f, false}, {0, 0, 4, true},   {1, 0, 2.7f, true}, {0, 20, 0, true},  {0, -44, 0, false},
                 {1, -44, 0, true},   {2, -49, 0, true}, {4, 20, 1, false},  {4, 0, 1.4f, true}};
    for (const auto& each : cases) {
        match().levelOfRevengeLawan = each.level;
        match().timeToAllowTackleLawan = each.waited_s;
        PutBall(0, each.ballZ);
        EXPECT_EQ(match().IsTimeToTackle(tags::kPlayerLawan), each.allowed) << each.level << " at " << each.ballZ;
        // A granted tackle starts the wait anew; a refused one leaves the time as it is.
        EXPECT_EQ(match().timeToAllowTackleLawan, each.allowed ? 0 : each.waited_s);
    }
}

TEST_F(Tactics, ASlideWhoseClipNeverStartsHasMissedAfterItsReplaysEveryTime) {
    Player_Script& man = computer(3);
    PutBall(-30, 0);
    Put(man, -30, 2);
    // The second round shows that the count of replays starts from zero again. If it did not, this
    // slide would end too soon.
    for (int slide = 0; slide < 2; ++slide) {
        man.state = Player_State::TACKLE_AND_SHOOT;
        man.isTackling = true;
        man.tackleAnimasi = "mx_tackle_new";
        int frames = 0;   // the animator never gets its turn
        while (man.state == Player_State::TACKLE_AND_SHOOT && ++frames < 1000) man.StepTackleAndShoot();
        EXPECT_NEAR(frames * Clock::delta, 3, 0.2f);
        EXPECT_FALSE(man.isTackling);
    }
    Put(man, -30, 8);
    man.state = Player_State::TACKLE_AND_SHOOT;
    man.StepTackleAndShoot();   // slides
    man.StepTackleAndShoot();
    EXPECT_NE(man.state, Player_State::TACKLE_AND_SHOOT) << "not again and again after a ball that is gone";
}

TEST_F(Tactics, TheRunAfterATrickEndsEvenWhenItsLeapNeverStarts) {
    Player_Script& man = computer(6);
    Carry(man, 20, 0);
    man.STRATEGI_LAWAN = man.STRATEGI_LAWAN_A;
    man.isOnRunningPre = man.isOnRunningPre_Pasca = true;
    // The man is switched off, so his attack step is called by hand, for at most 3.2 s of frames.
    for (int frame = 0; frame * Clock::delta < 3.2f && man.isOnRunningPre; ++frame) man.Case_Oponent_Attack();
    EXPECT_FALSE(man.isOnRunningPre);
}

TEST_F(Tactics, TheComputerPrefersAFreeManAhead) {
    ClearPitch();
    Player_Script& carrier = computer(4);
    Carry(carrier, 20, 0);
    Put(computer(0), 35, 50);   // out of a pass's reach
    // The computer plays towards negative z: man 6 is 15 m ahead, man 7 only 6 m, and man 5 is 12
    // m behind.
    Put(computer(5), 20, 12), Put(computer(6), 20, -15), Put(computer(7), 20, -6);
    Put(computer(0), 35, 50);   // out of reach, or he would be drawn as well
    ASSERT_TRUE(carrier.ValidatePassingOrAssist(false, false));
    EXPECT_EQ(carrier.noTargetLawan, 6);
    EXPECT_EQ(carrier.oponentAction, OPO_ACTION::PASSING);
    // An opponent beside man 6 makes him unfree. With the second flag set nobody is left to pass
    // to; without it the man behind will do.
    computer(6).DetectorAddPemainLain("2");
    EXPECT_FALSE(carrier.ValidatePassingOrAssist(true, true));
    ASSERT_TRUE(carrier.ValidatePassingOrAssist(true, false));
    EXPECT_EQ(carrier.noTargetLawan, 5);
}

// ---- the computer left to itself

namespace {
struct Style {
    int strategy, formation;
    // GoogleTest finds this by argument lookup and uses it to name a failing case: strategy 1 with
    // formation 3 prints as B3.
    friend void PrintTo(Style style, std::ostream* out) { *out << (style.strategy ? "B" : "A") << style.formation; }
};
class ComputersFootball : public testing::TestWithParam<Style> {};
}   // namespace

TEST_P(ComputersFootball, ItWinsTheBallFromAnIdleUserAndPassesItsWayToShots) {
    MatchBench bench;
    bench.KickOff();
    InGameState_Script& match = *InGameState_Script::instance;
    InGameExtended& shape = *match.inGameExtended;
    shape.formasiKitaSeranganTipe = shape.formasiKitaBertahanTipe = shape.formasiLawanTipe = GetParam().formation;
    // Raised after the three types are set, so that the refresh picks up the new formation for
    // both teams.
    shape.isRefreshFormasi = true;
    for (const auto& man : match.oponentsScript) man->STRATEGI_LAWAN = GetParam().strategy;
    bench.user->setEnabled(true);

    const MatchFigures& figures = bench.notes->figures;
    // Index 1 holds the computer's figures. All three goals must be met in one match, in whatever
    // order.
    const auto hasShownAll = [&] {
        return figures.tacklesWon[1] >= 1 && figures.passesArrived[1] >= 5 && figures.shots[1] >= 1;
    };
    EXPECT_TRUE(bench.RunUntil(hasShownAll, 900))
        << figures.tacklesWon[1] << " tackles, " << figures.passesArrived[1] << " passes, " << figures.shots[1]
        << " shots";
    EXPECT_EQ(figures.giveUps, 0);
    EXPECT_EQ(faultsLogged(), 0);
}

// Covers each of the formations 0 to 4 once, and both strategies, without playing all ten pairs.
INSTANTIATE_TEST_SUITE_P(Tactics, ComputersFootball,
                         testing::Values(Style{1, 0}, Style{1, 1}, Style{1, 3}, Style{0, 2}, Style{0, 4}));
