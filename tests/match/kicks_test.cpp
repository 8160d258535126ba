// Passes, shots and assists on an empty pitch, played by the real men with the real ball.
#include <gtest/gtest.h>

#include "match/ball/GoalKeeper_Script.hpp"
#include "match/control/AssistKind.hpp"
#include "match/engine/MatchEvents.hpp"
#include "tests/match/EmptyPitch.hpp"

namespace {

// A test clears the pitch, puts its men in place, lines them up with the ball, starts one action
// and runs the bench until the wanted event turns up in kicked. The bool picks the side, and
// through At also the direction of play, so one set of numbers serves both teams.
class Kicks : public testing::TestWithParam<bool> {   // true: the user's team
protected:
    void SetUp() override {
        match().setEnabled(true);
        matchObserver = [this](MatchEvent event, const Object& who, std::string_view) { Note(event, who); };
    }
    void TearDown() override {
        // The observer holds this, and kicked is declared after bench and so dies before it. With
        // the observer still set, an event raised while bench is torn down would be written into a
        // dead list.
        matchObserver = nullptr;
        // A fault that the game logs fails the test even when all its own expectations hold.
        EXPECT_EQ(faultsLogged(), 0);
    }
    static InGameState_Script& match() { return *InGameState_Script::instance; }
    static Sphere& ball() { return *match().sphere; }
    static Player_Script& Mate(int no) { return *(GetParam() ? match().playersScript : match().oponentsScript)[no]; }
    /// Places are given for a team that attacks +z.
    static Vec3 At(float x, float z) {
        // The computer's places are turned half round the middle: At(4, 36) is x 4, z 36 for the
        // user and x -4, z -36 for the computer. At always carries the standing height, so a pure
        // direction is written as the difference of two places, which cancels it.
        return GetParam() ? Vec3{x, kStandingHeight, z} : Vec3{-x, kStandingHeight, -z};
    }

    /// Everybody waits behind the touch line, and does nothing until he is put on the pitch.
    void ClearPitch() {
        // The loops in the tests call this once per round, so whatever a round leaves behind in
        // the men, the match or the ball has to be put back here. The men are switched off before
        // they are moved, and the far distances keep them out of play until LineUp measures the
        // real ones.
        match().ForEachMan([](Player_Script& man) {
            man.setEnabled(false);
            man.ForgetLastMatch();
            // The shirt number serves as z, so the men of one side wait in a row and not inside
            // one another.
            man.object().place({man.isPlayerKita ? 44.0f : -44.0f, kStandingHeight, float(man.no)});
            man.distanceToBola = man.distanceToGawangLawan = 100_m;
            man.power = 3;
            man.timeToBeSelectable = 0;
        });
        for (const float end : {-1, 1}) {
            bench.keeperAt(end).setEnabled(false);
            bench.keeperAt(end).object().place({44, kStandingHeight, 20 * end});
        }
        // This assigns a fresh value to the MatchAssists base alone. An assist still running from
        // the last round ends here, while the rest of the match object keeps its state.
        static_cast<MatchAssists&>(match()) = {};
        match().state = InGameState::PLAYING;
        match().isOnKickBanana = GoalKeeper_Script::afterShoot = false;
        ball().ResetForMatch();
        ball().SetPosition({0, kStandingHeight, 0});
        ball().Stop();
        match().isOnAutoRebutKita = false;
        // Emptied last, so that events raised by the resetting itself are not taken for kicks of
        // the new round.
        kicked.clear();
    }
    // The third argument is a point to look at, not a direction, and it must differ from the
    // place. Its height is dropped, so sums such as from + At(0, 10), which count the standing
    // height twice, do no harm. The man stays switched off until LineUp.
    static void Put(Player_Script& man, Vec3 place, Vec3 facing) {
        man.object().place(place, lookAlong(flat(facing - place)));
        man.EnableCollider(true);
        man.state = Player_Script::RESTING;
        man.PlayAnimator_RestGuard();
    }
    /// Both stand still until their clips have settled, he with the ball at his feet.
    void LineUp(Player_Script& carrier, Player_Script& other) {
        // The ball is handed over and the clips run for 0.3 s while both men are still off, so
        // neither can act on the ball early. The distances are taken afterwards, from where men
        // and ball have come to rest. Naming one man twice is allowed and simply sets him up
        // twice.
        ball().GiveTo(carrier);
        bench.Run(0.3f);
        for (Player_Script* man : {&carrier, &other}) {
            man->setEnabled(true);
            man->initialPosition = man->position();
            man->distanceToBola = squaredDistance(man->position(), ball().position());
            man->distanceToGawangLawan = squaredDistance(man->position(), man->GoalToAttack());
        }
    }

    void Shoot(Player_Script& shooter, Vec3 aim) {
        LineUp(shooter, shooter);
        // Both sides' targets are set, so the helper need not ask which team the shooter plays
        // for.
        match().goalTargetKita = match().goalTargetLawan = aim;
        shooter.PlayAnimator_Custom(shooter.animasiShooting);
        shooter.state = Player_Script::SHOOTING;
        // A failed ASSERT leaves this helper but not the test that called it, so the caller's next
        // lines still run.
        ASSERT_TRUE(bench.RunUntil([&] { return Has(MatchEvent::Shot, shooter); }, 1.5f));
    }
    /// The user's carrier has one curled shot, and the button is held so long.
    void AskForCurl(float held_s) {
        match().modalBanana = 1;
        // The curled shot has to be made available before the button goes down, hence the stock of
        // one, the update and a short run first. The helper returns at the release, and the caller
        // still has to wait for the Shot event.
        match().UpdateControlStatusAvailability();
        bench.Run(0.1f);
        match().Click_Control_ShootGledek_Down_Banana();
        bench.Run(held_s);
        match().Click_Control_ShootGledek_Up();
    }
    /// Goals and shots of a good man, from so many metres before the middle line and over the pitch's width.
    std::pair<int, int> CurlAtALoneKeeper(std::initializer_list<float> depths, std::initializer_list<float> holds_s) {
        int goals = 0, shots = 0;
        for (float x = -16; x <= 16; x += 4)
            for (const float z : depths)
                for (const float held_s : holds_s) {
                    ClearPitch();
                    Player_Script& shooter = Mate(9);
                    GoalKeeper_Script& keeper = bench.keeperAt(shooter.GoalToAttack().z);
                    // Must follow ClearPitch, which sets every man's power to 3.
                    shooter.power = 4;
                    Put(shooter, At(x, z), At(0, 55));
                    keeper.setEnabled(true);
                    keeper.ResetForMatch();
                    keeper.SetKiperAfterActionBeud(false);
                    // ClearPitch has put the keeper beside the pitch, so he has to be brought back
                    // to his own starting place before the shot.
                    keeper.object().place(keeper.initial_Position);
                    keeper.PlayAnimator_RestGuard();
                    keeper.EnableCollider(true);
                    LineUp(shooter, shooter);
                    if (GetParam()) {
                        AskForCurl(held_s);
                    } else {
                        shooter.shootLawanIterator = 0;   // every fifth is curled
                        shooter.SetOponentAction(OPO_ACTION::SHOOTING);
                        shooter.PlayAnimator_Custom(shooter.animasiShooting);
                        shooter.state = Player_Script::SHOOTING;
                        shooter.RaiseShotSignal();
                    }
                    if (!bench.RunUntil([&] { return Has(MatchEvent::Shot, shooter); }, 2))
                        continue;   // the keeper was quicker
                    // Tries in which no shot was taken count neither as shot nor as goal. That is
                    // why the tests also ask for a least number of shots: a share of very few
                    // would prove nothing.
                    ++shots;
                    goals += bench.RunUntil([] { return EmptyPitch::IsInTheNet(); }, 3);
                }
        return {goals, shots};
    }
    // Starts an assist of the given kind between men 5 and 9 and returns before the ball is
    // struck. The kind is passed as a test setting, so the tests switch on assistModeTestEnable
    // first. The passer looks towards the goal he attacks, the receiver towards the passer.
    Player_Script& StartAssist(int kind, Vec3 from, Vec3 to) {
        ClearPitch();
        Player_Script &passer = Mate(5), &receiver = Mate(9);
        Put(passer, from, from + At(0, 10));
        Put(receiver, to, from);
        LineUp(passer, receiver);
        match().assistModeTest = kind;
        match().Click_Control_Assist_Pure_AsLawan_OnCorner(passer, &receiver);
        // Set after the call, so that whatever the call chose, both men play from the places the
        // test gave them and do not start with a run.
        passer.umpanMode_Lari = receiver.penerimaMode_Lari = false;
        return receiver;
    }
    /// Until the pass has left. Gives the receiver.
    Player_Script& PlayAssist(int kind, Vec3 from, Vec3 to) {
        Player_Script& receiver = StartAssist(kind, from, to);
        // EXPECT and not ASSERT, because ASSERT returns without a value and this function has to
        // give back the receiver.
        EXPECT_TRUE(bench.RunUntil([&] { return Has(MatchEvent::Pass, Mate(5)); }, 2));
        return receiver;
    }

    struct Kick {
        MatchEvent event;
        const Object* who;
        float clip;       // how far his clip had come
        float toFoot_m;   // from his right toes to the ball in the picture
    };
    void Note(MatchEvent event, const Object& who) {
        // Events of objects that are no players are dropped, so a kicked list that is not empty
        // means that a man has done something.
        const Player_Script* man = who.get<Player_Script>();
        if (!man) return;
        // The place where the ball is drawn, not that of the physics body, since the gap to the
        // foot is judged as a viewer would see it.
        const Vec3 drawn = ball().rgBody->shownPlace() + ball().rgBody->shownAside;
        kicked.push_back(
            {event, &who, man->animator->time(man->animator->stateName()), distance(man->foot_bone.position(), drawn)});
    }
    // Looks through everything noted since the last ClearPitch. Waiting for a second event of the
    // same kind by the same man would therefore end at once.
    bool Has(MatchEvent event, const Player_Script& man) const {
        return std::ranges::any_of(
            kicked, [&](const Kick& kick) { return kick.event == event && kick.who == &man.object(); });
    }

    EmptyPitch bench;
    std::vector<Kick> kicked;
};

INSTANTIATE_TEST_SUITE_P(Both, Kicks, testing::Bool(), [](const auto& team) {
    return team.param ? "User" : "Computer";
});

// The empty subclasses give one-sided tests a suite of their own. Tests in Kicks run for both
// teams, those here for the user's alone.
class UsersKicks : public Kicks {};
INSTANTIATE_TEST_SUITE_P(User, UsersKicks, testing::Values(true));
class ComputersKicks : public Kicks {};
INSTANTIATE_TEST_SUITE_P(Computer, ComputersKicks, testing::Values(false));

}   // namespace

TEST_P(Kicks, UnopposedPassesReachTheirManInAllDirections) {
    for (const float way_m : {5, 10, 18, 30})
        for (int yaw_deg = 0; yaw_deg < 360; yaw_deg += 45) {
            SCOPED_TRACE(text(way_m, " m towards ", yaw_deg));
            ClearPitch();
            Player_Script &passer = Mate(5), &receiver = Mate(6);
            // The two men stand half the way on either side of the middle: for 30 m at yaw 0 the
            // passer is at z -15 and the receiver at z 15. The passer looks the same way in each
            // round, so most passes start with his man off to the side or behind him.
            const Vec3 half = fromAngles({0, float(yaw_deg), 0}) * Vec3{0, 0, way_m / 2}, middle = At(0, 0);
            Put(passer, middle - half, middle - half + At(0, 10));
            Put(receiver, middle + half, middle);
            LineUp(passer, receiver);
            passer.noTargetKita = passer.noTargetLawan = receiver.no;
            passer.StepIntoPass();

            ASSERT_TRUE(bench.RunUntil([&] { return !kicked.empty(); }, 1.5f));
            EXPECT_LT(flatDistance(passer.position(), middle - half), 0.05f) << "he passes from where he stands";
            EXPECT_NEAR(kicked[0].clip, 0.37f, 0.025f);
            EXPECT_LT(kicked[0].toFoot_m, 0.3f);
            // First contact and possession are awaited separately, because a ball that bounces off
            // the receiver has still reached him.
            EXPECT_TRUE(bench.RunUntil([&] { return match().lastTouched.get() == &receiver.object(); }, 2.5f));
            match().isOnAutoRebutKita = true;   // a hard pass drops off him: the user goes after it
            EXPECT_TRUE(bench.RunUntil([&] { return receiver.HoldsBall(); }, 2.5f));
        }
}

TEST_P(Kicks, APassedBallIsSeenToRunOnEvenly) {
    for (int later = 0; later < 7; ++later) {   // physics steps fall differently into each of seven frames
        ClearPitch();
        Player_Script &passer = Mate(5), &receiver = Mate(6);
        Put(passer, At(0, 0), At(0, 10));
        Put(receiver, At(0, 20), At(0, 0));
        LineUp(passer, receiver);
        // Each extra frame before the pass shifts the kick against the physics steps.
        for (int frame = 0; frame < later; ++frame) bench.Run(1 / 35.0f);
        passer.noTargetKita = passer.noTargetLawan = receiver.no;
        passer.StepIntoPass();
        ASSERT_TRUE(bench.RunUntil([&] { return !kicked.empty(); }, 1.5f));
        for (int frame = 0; frame < 6; ++frame) {
            const Vec3 seen = ball().efekParent->position();
            bench.Run(1 / 35.0f);
            const float step_m = distance(ball().efekParent->position(), seen), runs_m = ball().kecepatanBola / 35;
            // The drawn step is compared with what the ball's speed gives for one frame. At 14 m/s
            // that is 14 / 35 = 0.4 m, so steps from 0.26 to 0.54 m pass, while a frame in which
            // the ball stands still or jumps double fails.
            EXPECT_NEAR(step_m / runs_m, 1, 0.35f) << "frame " << frame << ", " << later << " later";
        }
    }
}

TEST_P(Kicks, APassWithoutAChosenReceiverGoesToATeamMate) {
    ClearPitch();
    Put(Mate(5), At(0, 0), At(0, 10));
    Put(Mate(6), At(0, 12), At(0, 0));
    LineUp(Mate(5), Mate(6));
    // With -1 in both fields no receiver is chosen, and the pass has to find one by itself.
    Mate(5).noTargetKita = Mate(5).noTargetLawan = -1;
    Mate(5).SetSTATE_PASSING();
    ASSERT_TRUE(bench.RunUntil([&] { return Has(MatchEvent::Pass, Mate(5)); }, 1.5f));
    const auto receiver = GetParam() ? match().sasaranPassKita : match().sasaranPassLawan;
    ASSERT_TRUE(receiver);
    EXPECT_NE(receiver->no, 5);
    EXPECT_LT(angleBetween(flat(ball().rgBody->velocity()), flat(receiver->position() - ball().position())), 3);
}

TEST_P(ComputersKicks, ABlockedPassGoesOverTheBlockToItsMan) {
    ClearPitch();
    Player_Script &passer = Mate(5), &receiver = Mate(6), &block = *match().playersScript[3];
    Put(passer, At(0, 0), At(0, 10));
    Put(receiver, At(0, 20), At(0, 0));
    Put(block, At(0, 8), At(0, 0));
    LineUp(passer, receiver);
    // LineUp measures only the two men it is given, so the block would keep the far distance from
    // ClearPitch and not count as near. He stays switched off and is merely an obstacle 8 m along
    // a way of 20 m.
    block.distanceToBola = 8_m;
    passer.noTargetLawan = receiver.no;
    passer.StepIntoPass();
    EXPECT_TRUE(bench.RunUntil([&] { return receiver.HoldsBall(); }, 5));
}

TEST_P(UsersKicks, TheTacklePressThatCameAsTheBallWasWonIsNoShot) {
    ClearPitch();
    Put(Mate(5), At(0, 0), At(0, 10));
    // The opponent owns the ball first, so that LineUp's handover counts as winning it. LineUp
    // then runs 0.3 s, so the first press comes 0.3 s after the win and is ignored, while the
    // second comes at about 0.9 s and starts the count.
    ball().GiveTo(*match().oponentsScript[6]);
    LineUp(Mate(5), Mate(5));
    match().Click_Control_ShootGledek_Down_Free();
    EXPECT_FALSE(match().isOnShootCounting);
    bench.Run(0.6f);
    match().Click_Control_ShootGledek_Down_Free();
    EXPECT_TRUE(match().isOnShootCounting);
}

TEST_P(UsersKicks, ThePressForTheChaseIsNoInstantShotFromAfar) {
    for (const bool afar : {true, false}) {
        ClearPitch();
        Put(Mate(5), At(0, afar ? 0 : 40), At(0, 55));
        LineUp(Mate(5), Mate(5));
        // Moves the winning of the ball into the past, so that the rule of the test above has no
        // part here and the outcome rests on how long the ball has been owned and how far away the
        // goal is.
        match().ballWon_s = -1;
        ball().ownedSince_s = Clock::now;
        match().Click_Control_ShootGledek_Down();
        EXPECT_EQ(match().isOnShootCounting, !afar);
        if (!afar) continue;
        bench.Run(0.6f);
        match().Click_Control_ShootGledek_Down();
        EXPECT_TRUE(match().isOnShootCounting);
        // Taken back by hand, because the next round expects to begin with no count running.
        match().isOnShootCounting = false;
    }
}

TEST_P(Kicks, AShotLeavesTheFootAtItsMomentAndAlsoWithoutItsClip) {
    for (const std::string clip : {"3D_shot", "a clip that nobody has made"}) {
        SCOPED_TRACE(clip);
        ClearPitch();
        Player_Script& shooter = Mate(9);
        Put(shooter, At(4, 36), At(0, 55));
        shooter.animasiShooting = clip;
        shooter.shootLawanIterator = 1;                       // not a curled one
        // The log is silenced just for the shot, and the former target is put back right after. A
        // failed ASSERT inside Shoot still comes back here, so the log is restored in that case
        // too.
        const auto before = logTo([](std::string_view) {});   // the animator complains of the second
        Shoot(shooter, At(2, 55.5f));
        logTo(before);
        // Without its clip the man gives up waiting for it, yet Shoot has already required that
        // the shot came all the same.
        EXPECT_EQ(Has(MatchEvent::GiveUp, shooter), clip != "3D_shot");
        if (clip == "3D_shot") {
            EXPECT_NEAR(kicked[0].clip, 0.29f, 0.02f);
            EXPECT_LT(kicked[0].toFoot_m, 0.8f);
        }
        ASSERT_TRUE(bench.RunUntil([] { return std::abs(ball().position().z) > 54; }, 1.5f));
        EXPECT_NEAR(ball().position().x, At(2, 0).x, 0.6f);
    }
}

TEST_P(Kicks, EachKindOfAssistIsStruckOrStoppedOrElseEnds) {
    match().assistModeTestEnable = true;
    for (int kind = 0; kind < 5; ++kind)
        for (const Vec3 from : {At(24, 44), At(-18, 36), At(4, 22), At(9, 40), At(-30, 50)}) {
            SCOPED_TRACE(text(match().arrAssistName[kind], " from ", from.x, " ", from.z));
            Player_Script& receiver = PlayAssist(kind, from, At(1, 42));
            // The wait ends with a shot or with the receiver leaving the assist, so a missed ball
            // does not use up the full time. What the outcome had to be is checked below.
            ASSERT_TRUE(
                bench.RunUntil([&] { return Has(MatchEvent::Shot, receiver) || !receiver.isOnAssistPenerima; }, 5));
            const float way_m = distance(from, At(1, 42));
            // From (9, 40) the way is about 8 m and from (-30, 50) about 32 m, so headers from
            // these two may miss. The other three places lie 20 to 23 m away and must give a shot.
            const bool mayMiss = kind == match().ASSIST_MODE_HEADING && (way_m < 15 || way_m > 30);
            if (kind == match().ASSIST_MODE_STOP_BOLA) EXPECT_TRUE(receiver.HoldsBall());
            else if (!mayMiss) {
                ASSERT_TRUE(Has(MatchEvent::Shot, receiver));
                EXPECT_LT(
                    angleBetween(flat(ball().rgBody->velocity()), flat(receiver.GoalToAttack() - ball().position())),
                    15);
                EXPECT_TRUE(GoalKeeper_Script::afterShoot);
            }
            // Also after a miss both men have to leave the assist, or they would stay caught in it
            // for the rest of the match.
            EXPECT_TRUE(
                bench.RunUntil([&] { return !receiver.isOnAssistPenerima && !Mate(5).isOnAssistPengumpan; }, 4));
        }
}

TEST_P(Kicks, FootOrHeadIsAtTheBallThatIsPlayedInTheAir) {
    match().assistModeTestEnable = true;
    const auto toLimb_m = [](const Player_Script& man) {
        float least_m = 9;
        for (const char* limb : {"Head", "RightToeBase", "LeftToeBase"})
            least_m = std::min(least_m, distance(man.animator->bone(limb).position(), ball().position()));
        return least_m;
    };
    for (const int kind : {match().ASSIST_MODE_VOLLEY, match().ASSIST_MODE_BICYCLE, match().ASSIST_MODE_HEADING})
        for (const Vec3 from : {At(24, 44), At(-18, 36), At(-22, 48)}) {
            SCOPED_TRACE(text(match().arrAssistName[kind], " from ", from.x, " ", from.z));
            const Player_Script& receiver = PlayAssist(kind, from, At(1, 42));
            float gap_m = 9;
            // The gap is measured inside the event, at the moment of contact. Once RunUntil has
            // returned, ball and limbs could have moved on. Note is still called, since Has
            // depends on it.
            matchObserver = [&](MatchEvent event, const Object& who, std::string_view) {
                Note(event, who);
                if (event == MatchEvent::Shot) gap_m = toLimb_m(receiver);
            };
            EXPECT_TRUE(bench.RunUntil([&] { return Has(MatchEvent::Shot, receiver); }, 3));
            EXPECT_LT(gap_m, 0.3f);
            // The observer above refers to gap_m and receiver, which end with this round, so the
            // usual one has to be back before then.
            matchObserver = [this](MatchEvent event, const Object& who, std::string_view) { Note(event, who); };
        }
}

TEST_P(Kicks, ACrosserWhoLosesTheBallInHisSwingDoesNotCross) {
    match().assistModeTestEnable = true;
    StartAssist(match().ASSIST_MODE_VOLLEY, At(24, 40), At(1, 42));
    const Player_Script& passer = Mate(5);
    // The ball must be taken away in the middle of the swing, after the assist has begun and
    // before the pass has left.
    ASSERT_TRUE(bench.RunUntil([&] { return passer.pengumpanStep == 1; }, 2));
    ball().Free();
    // Subtracting At(0, 0) leaves a sideways offset of 1.2 m without a second standing height. The
    // ball gets a speed of just 1, so a speed below 3 at the end shows that nobody has struck it.
    bench.PutBall(passer.position() + At(1.2f, 0) - At(0, 0), At(1, 0) - At(0, 0));
    bench.Run(0.7f);
    EXPECT_FALSE(Has(MatchEvent::Pass, passer));
    EXPECT_FALSE(passer.isOnAssistPengumpan);
    EXPECT_LT(length(ball().rgBody->velocity()), 3);
}

TEST_P(UsersKicks, ACrossFromTheCornerIsMetByItsTarget) {
    for (const Vec3 spot : {At(-8, 49), At(-3, 46), At(1, 44), At(6, 48), At(0, 37)}) {
        SCOPED_TRACE(text("at ", spot.x, " ", spot.z));
        ClearPitch();
        Player_Script &taker = Mate(5), &target = Mate(9);
        Put(taker, At(-37, 54), spot);
        Put(target, spot, taker.position());
        LineUp(taker, target);
        // The men who may take part have to be registered, with the taker named, before the button
        // is pressed.
        match().InitAssistOnCornerKick({taker, target}, taker);
        match().Click_Control_Assist_Pure_OnCornerKick();
        EXPECT_TRUE(bench.RunUntil([&] { return Has(MatchEvent::Shot, target); }, 4)) << match().assistAnimasi;
    }
}

TEST_P(Kicks, AReceiverGoesAfterABallThatHasGonePastHim) {
    for (const bool past : {false, true}) {
        ClearPitch();
        Player_Script& receiver = Mate(9);
        Put(receiver, At(0, 0), At(0, -10));
        LineUp(Mate(5), receiver);
        receiver.StartAssistAsPenerima();
        match().assistMode = match().ASSIST_MODE_VOLLEY;
        ball().Free();
        // At 12 m/s the ball covers about 3.6 m in the 0.3 s. From -20 it is still on its way to
        // the man at 0, who keeps waiting; from 8 it is behind him and running off, so he must
        // drop the assist.
        bench.PutBall(At(0, past ? 8 : -20), At(0, 12) - At(0, 0));
        bench.Run(0.3f);
        EXPECT_EQ(receiver.isOnAssistPenerima, !past);
    }
}

TEST_P(Kicks, WhoStopsTheBallJustOutOfRangeRunsOnAndShoots) {
    match().assistModeTestEnable = true;
    ScorerTimeHUD::instance->minutes = 10;
    Player_Script& receiver = PlayAssist(match().ASSIST_MODE_STOP_AND_SHOOT, At(12, 14), At(0, 24.5f));
    // The run towards the goal has to be seen before the shot. Otherwise a man who shot at once
    // from where he stopped would pass as well.
    ASSERT_TRUE(bench.RunUntil([&] { return receiver.stopAndShoot_RunCloser; }, 3));
    EXPECT_TRUE(bench.RunUntil([&] { return Has(MatchEvent::Shot, receiver); }, 3));
    EXPECT_FALSE(receiver.stopAndShoot_RunCloser);
}

TEST_P(UsersKicks, CurledShotsBendRoundAManOnTheStraightLineAndComeInUnderTheBar) {
    for (const Vec3 from : {At(12, 34), At(20, 40), At(-18, 36), At(4, 24), At(-14, 38)})
        for (const float held_s : {0.3f, 0.45f, 0.65f}) {
            SCOPED_TRACE(text("from ", from.x, " ", from.z, ", held ", held_s));
            ClearPitch();
            Player_Script& shooter = Mate(9);
            Put(shooter, from, At(0, 55));
            LineUp(shooter, shooter);
            AskForCurl(held_s);
            ASSERT_TRUE(bench.RunUntil([&] { return Has(MatchEvent::Shot, shooter); }, 2));

            // The middle of the straight line from the ball to the target, taken as the shot
            // leaves: an imagined man would stand here.
            const Vec3 inTheWay = mix(ball().position(), shooter.goalTarget, 0.5f);
            float nearest_m = INFINITY;
            // Called over and over while the bench runs, so it gathers the smallest distance on
            // the side and ends the wait near the goal line. It can compare z without turning it,
            // since the user attacks +z.
            const auto flyOn = [&] {
                nearest_m = std::min(nearest_m, flatDistance(ball().position(), inTheWay));
                return ball().position().z > 54.5f;
            };
            ASSERT_TRUE(bench.RunUntil(flyOn, 3));
            EXPECT_GT(nearest_m, 0.6f);
            EXPECT_LT(std::abs(ball().position().x), 4.4f);
            EXPECT_LT(ball().position().y, 2.45f);
        }
}

TEST_P(Kicks, ALoneKeeperStopsAboutHalfOfTheCurledShots) {
    const auto [goals, shots] = CurlAtALoneKeeper({28, 32, 36, 40}, {0.1f, 0.3f, 0.5f});
    std::printf("%d of %d curled shots are goals\n", goals, shots);
    EXPECT_GT(shots, 70);
    // The bounds are whole numbers, rounded down: if all 108 tries give a shot, between 37 and 59
    // goals pass.
    EXPECT_GE(goals, shots * 35 / 100);
    EXPECT_LE(goals, shots * 55 / 100);
}

TEST_P(Kicks, ALoneKeeperStopsWhatIsCurledFromAfar) {
    // Three depths and three holds make 81 tries. If all of them give a shot, 81 * 5 / 100 allows
    // at most 4 goals.
    const auto [goals, shots] = CurlAtALoneKeeper({14, 17, 20}, {0.4f, 0.5f, 0.6f});
    EXPECT_GT(shots, 70);
    EXPECT_LE(goals, shots * 5 / 100);
}

TEST(Receivers, AnUnknownPasserOrACornerWithoutTargetsFindsNobody) {
    // A plain TEST has no fixture, so it builds its own bench and checks the fault count itself at
    // the end.
    EmptyPitch bench;
    InGameState_Script& match = bench.match();
    EXPECT_EQ(match.GetPlayerTerdekatGawangKita(-1), -1);
    match.InitAssistOnCornerKick({}, *match.playersScript[3]);
    match.Click_Control_Assist_Pure_OnCornerKick_Select();
    match.Click_Control_Assist_Pure_OnCornerKick();
    EXPECT_FALSE(match.playersScript[3]->isOnAssistPengumpan);
    EXPECT_EQ(faultsLogged(), 0);
}

TEST(AssistKinds, FollowWhereTheTwoMenStand) {
    using namespace assist_kind;
    using Kinds = MatchAssistKinds;
    const struct {
        Vec3 passer, receiver;
        int user, computer;   // with both places turned round for the computer
    } cases[] = {
        {{-15, 0, 42}, {5, 0, 42}, Kinds::ASSIST_MODE_HEADING, Kinds::ASSIST_MODE_HEADING},
        {{20, 0, 30}, {15, 0, 33}, Kinds::ASSIST_MODE_STOP_AND_SHOOT, Kinds::ASSIST_MODE_STOP_AND_SHOOT},   // 6 m apart
        {{25, 0, 30}, {12, 0, 33}, Kinds::ASSIST_MODE_BICYCLE, Kinds::ASSIST_MODE_BICYCLE},   // from the same wing
        {{-12, 0, 30}, {3, 0, 33}, Kinds::ASSIST_MODE_VOLLEY, Kinds::ASSIST_MODE_VOLLEY},
        {{0, 0, 5}, {2, 0, 20}, Kinds::ASSIST_MODE_BICYCLE, Kinds::ASSIST_MODE_STOP_BOLA},   // far from the goal
    };
    for (const auto& c : cases) {
        EXPECT_EQ(ForUser({c.passer, c.receiver, 1}, HighBall::Headed), c.user) << c.passer.x;
        // Both places and the direction are negated, so the computer gets the same picture from
        // the other end. Where the two answers differ, as in the last row, it is the rules that
        // differ and not the places.
        EXPECT_EQ(ForComputer({-c.passer, -c.receiver, -1}, HighBall::Headed), c.computer) << c.passer.x;
    }
    EXPECT_EQ(ForUser({{-15, 0, 42}, {3, 0, 42}, 1, true}, HighBall::ByAngle), Kinds::ASSIST_MODE_HEADING);   // crowded
}

TEST_P(UsersKicks, ATapAndAHighBallCountForOnePassAndTheCommentatorNamesItsMen) {
    for (const bool asked : {true, false}) {
        Player_Script &passer = Mate(5), &tapped = Mate(7), &other = Mate(9);
        // Read before ClearPitch, which might wipe it. In the second round this is what the first
        // pass left behind, and it is put back afterwards. Had the tap or the high ball outlived
        // its pass, the second pass would go to the left or high again, and the test would fail.
        const auto request = std::pair{passer.sasaranPassingTouch, passer.passType};
        ClearPitch();
        std::tie(passer.sasaranPassingTouch, passer.passType) = asked ? std::pair{At(-6, 10), 2} : request;
        Put(passer, At(0, 0), At(0, 10));
        Put(tapped, At(-6, 11), At(0, 0));
        Put(other, At(6, 10), At(0, 0));
        LineUp(passer, other);
        passer.noTargetKita = other.no;
        passer.SetSTATE_PASSING(passer.sasaranPassingTouch);
        ASSERT_TRUE(bench.RunUntil([&] { return Has(MatchEvent::Pass, passer); }, 2));
        EXPECT_EQ(ball().rgBody->velocity().x < 0, asked);
        EXPECT_EQ(ball().rgBody->velocity().y > 5, asked);
        EXPECT_EQ(match().state_info_sumber, passer.nama);
        EXPECT_EQ(match().state_info_target, (asked ? tapped : other).nama);
    }
}

TEST_P(Kicks, WhoHasGatheredTheBallTurnsWithATrickOnlyWhenTheGoalLiesOffHisWay) {
    for (const auto& [off_deg, turns] : {std::pair{0.0f, false}, {40.0f, false}, {70.0f, true}, {-170.0f, true}}) {
        ClearPitch();
        Player_Script& man = Mate(5);
        const Vec3 place = At(20, -20);   // far from the middle, where a place would pass for a direction
        // He looks off_deg away from the way to his goal. The cases at 40 and 70 enclose the angle
        // at which the trick begins, and -170 shows that the side he is turned to does not matter.
        Put(man, place, place + turnAbout({0, 1, 0}, off_deg) * flat(man.GoalToAttack() - place));
        LineUp(man, man);
        man.isOnPeralihanRingan = man.isOnPeralihanRingan_Owned = true;
        man.isOnPeralihanRingan_OwnedDuration = 2;
        // Waits until the check for a turn is over as well, because the choice read on the next
        // line is not settled before that.
        ASSERT_TRUE(bench.RunUntil([&] { return man.isOnPeralihanRingan_Pasca && !man.arahPeralihanBelokanCheck; }, 1));
        EXPECT_EQ(man.arahPeralihanBelokanGaya, turns) << off_deg;
        EXPECT_TRUE(bench.RunUntil([&] { return !man.isOnPeralihanRingan; }, 6)) << off_deg;
    }
}

TEST_P(Kicks, AManWhoGathersWithATouchClipComesAwayWithTheBall) {
    ClearPitch();
    Player_Script& man = Mate(5);
    Put(man, At(0, -1), At(0, 10));
    // LineUp is not used here, as it would hand him the ball. He stands 1 m behind the ball that
    // ClearPitch left in the middle, and has to win it through the touch clip.
    bench.Run(0.3f);
    man.setEnabled(true);
    man.distanceToBola = 1_m;
    man.isOnPeralihanRinganTipe = 1;
    man.isOnPeralihanRingan = true;
    man.PlayAnimator_Custom(man.isOnPeralihanRinganAnimasi);
    ASSERT_TRUE(bench.RunUntil([&] { return man.isOnPeralihanRingan_Pasca; }, 3));
    EXPECT_TRUE(man.HoldsBall());
    EXPECT_TRUE(bench.RunUntil([&] { return !man.isOnPeralihanRingan; }, 5));
}
