/*
 * Drives the physics through the world's own frame loop and checks what becomes of the ball, men,
 * blocks and triggers. The Pitch fixture builds a cleared world of 50 frames a second with one
 * ball in it; its helpers kick that ball, add men and blocks, and let time pass. Contacts and
 * trigger visits are recorded by a Witness on the object concerned, so a test reads a count or a
 * running story after some frames. Distances, heights and times are compared with tolerances,
 * while rest and repeatability must be exact.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "engine/core.hpp"
#include "engine/physics/physics.hpp"

namespace {
// The story keeps the calls in the order they came, so leaving and entering again within one frame
// reads "out:man in:man". The contact count grows only when a touch begins, not while it lasts.
struct Witness : Component {
    std::string story;
    int contacts = 0;
    Vec3 speed;
    void onEnter(Object& o) override { story += "in:" + o.name() + " "; }
    void onExit(Object& o) override { story += "out:" + o.name() + " "; }
    void onStay(Object&) override { story += "stay "; }
    void onContactBegin(Object&, Vec3, Vec3 relative) override {
        ++contacts;
        speed = relative;
    }
};

/// A ball on the grass and whatever a test puts beside it.
struct Pitch : testing::Test {
    BallBody* ball = nullptr;
    void SetUp() override {
        world.clear();
        world.rate(50);   // one step a frame
        Object& o = world.create("Ball");
        o.place({0, 0.255f, 0});
        ball = &o.add<BallBody>();
    }
    void TearDown() override { world.clear(); }
    // Rounds to the nearest whole frame: at rate 50, 0.1 s is 5 frames and 0.02 s is 1. Without
    // the added half, a product just below a whole number would lose a frame.
    static void run(float seconds) {
        for (int i = int(seconds * float(world.rate()) + 0.5f); i > 0; --i) world.frame();
    }
    // Spin is cleared along with the speed, because one test kicks the same ball many times and a
    // leftover spin would carry over into the next flight.
    void kick(Vec3 from, Vec3 velocity) {
        ball->place(from);
        ball->spin({});
        ball->velocity(velocity);
    }
    // The capsule sits 0.645 above the man's position: at y 0.255 that is 0.9, half of 1.8, so he
    // reaches from the grass to 1.8 m. The collider is off while volume and offset change, and
    // goes solid with its final shape.
    static Collider& man(const char* name, Vec3 at) {
        Object& o = world.create(name);
        o.tag = "PlayerTeam1";
        o.place(at);
        Collider& body = o.add<Collider>();
        body.solid(false);
        body.volume = {Volume::Kind::Capsule, 0.24f, 1.8f, {}, 0};
        body.offset = {0, 0.645f, 0};
        body.solid(true);
        o.add<Witness>();
        return body;
    }
    // The object stays inactive until place, size and surface are set, so the collider comes alive
    // complete.
    static Collider& block(const char* name, Vec3 at, Vec3 size, ContactSurface surface) {
        Object& o = world.create(name);
        o.setActive(false);
        o.place(at);
        Collider& body = o.add<Collider>();
        body.volume = {Volume::Kind::Box, 0, 0, size, 0};
        body.surface = surface;
        o.setActive(true);
        return body;
    }
    // A bounce shows as a jump in vertical speed: the ball was falling, and within one frame that
    // speed rose by more than 0.5, which gravity cannot do. The place is read after that frame, so
    // the distance is exact to about one frame of flight. If no bounce comes, the search ends
    // after 500 frames, 10 s at rate 50.
    float landing() {   // how far from the start the ball first touches the grass
        const Vec3 start = ball->object().position();
        for (int i = 0; i < 500; ++i) {
            const float before = ball->velocity().y;
            world.frame();
            if (before < 0 && ball->velocity().y > before + 0.5f) break;
        }
        return flatDistance(start, ball->object().position());
    }
};
}   // namespace

TEST_F(Pitch, TheBallBouncesTheSameFromEveryHeightAndComesToRest) {
    constexpr float kRest = 0.255f;
    ball->drag(0);   // then the height it reaches again tells the bounce exactly
    for (float height : {0.5f, 1.0f, 1.7f, 2.9f, 4.3f, 6.0f}) {
        kick({0, height, 0}, {});
        while (ball->velocity().y <= 0) world.frame();
        float top = 0;
        // Height plus v²/2g, with 19.62 as twice 9.81, gives the top from any point of the rise,
        // so no frame has to hit the peak. From 1 m the ball falls 0.745; a bounce of 0.6 gives
        // back 0.36 of that, 0.268, and the root of the ratio is 0.6 again.
        for (; ball->velocity().y > 0; world.frame())
            top = ball->object().position().y + ball->velocity().y * ball->velocity().y / 19.62f;
        EXPECT_NEAR(std::sqrt((top - kRest) / (height - kRest)), 0.6f, 0.01f) << height;
    }
    ball->drag(0.5f);
    run(20);
    // Exactly zero, not merely small: a ball that has rolled out must not creep on.
    EXPECT_EQ(ball->velocity(), Vec3{});
    EXPECT_NEAR(ball->object().position().y, 0.255f, 0.002f);
}

TEST_F(Pitch, CalibratedKicksLandWhereTheRulesCountOnThem) {
    struct {
        const char* name;
        float from, forward, up, lands, tolerance;
    } kicks[] = {{"pass to 5", 0.255f, 9.6f, 1.2f, 2.2f, 0.2f},     {"pass to 10", 0.255f, 13.2f, 2.4f, 5.6f, 0.4f},
                 {"pass to 18", 0.255f, 23.8f, 4.32f, 16.3f, 0.6f}, {"pass to 30", 0.255f, 28.35f, 5.51f, 23.0f, 0.7f},
                 {"corner to 20", 0.255f, 25, 5.32f, 19.9f, 0.6f},  {"corner to 50", 0.255f, 40, 8.51f, 43, 1.2f}};
    // The landing is the first touch of the grass, so it falls short of the distance in the name:
    // the pass to 5 lands at 2.2 and runs on from there.
    for (const auto& k : kicks) {
        kick({0, k.from, -50}, {0, k.up, k.forward});
        EXPECT_NEAR(landing(), k.lands, k.tolerance) << k.name;
    }
}

TEST_F(Pitch, GoalKicksThrowsShotsAndPokesGoAsFarAsTheRulesCountOn) {
    struct {
        float force, lands;
    } goalKicks[] = {{9000, 47}, {11250, 52}, {16000, 52}};   // the speed limit: none flies into the far goal
    for (const auto& k : goalKicks) {
        kick({0, 0.255f, -50}, {});
        // The upward part is the same for each force, which is why one top of about 5.5 is
        // expected for all three.
        ball->pushOnce({0, 3000, k.force});
        world.frame();
        float top = 0;
        const float start = -50;
        // The bounds are a way out if no bounce is seen. From a top of 5.5 the ball meets the
        // grass at about 10 downwards, short of 11.5, and the farthest landing expected is at z 2,
        // well before 20.
        while (ball->velocity().y > -11.5f && ball->object().position().z < 20) {
            const float before = ball->velocity().y;
            world.frame();
            top = std::max(top, ball->object().position().y);
            if (before < 0 && ball->velocity().y > before + 0.5f) break;
        }
        EXPECT_NEAR(ball->object().position().z - start, k.lands, 2) << k.force;
        EXPECT_NEAR(top, 5.5f, 0.3f) << k.force;
    }

    kick({0, 1.6f, -50}, {0, 5.7f, 22.4f});   // a keeper's throw comes to a man at 28 m after one bounce
    for (int i = 0; i < 115; ++i) world.frame();
    EXPECT_NEAR(ball->object().position().z + 50, 28, 3);

    kick({0, 0.7f, 30}, {0, 7.5f, 34});   // a shot from 25 m arrives at the height of the bar
    int frames = 0;
    // Counts frames until the ball has gone the 25 m from z 30 to 55; at 50 a second, 0.9 s is 45
    // of them.
    for (; ball->object().position().z < 55; ++frames) world.frame();
    EXPECT_NEAR(float(frames) / 50, 0.9f, 0.06f);
    EXPECT_NEAR(ball->object().position().y, 2.7f, 0.35f);

    kick({0, 0.255f, 0}, {});
    ball->pushOnce({0, 0, 600});   // a tackle pokes it away
    world.frame();
    EXPECT_NEAR(ball->velocity().z, 2.4f, 0.2f);   // the grass has braked it for a step already
    run(12);
    EXPECT_NEAR(ball->object().position().z, 4, 0.6f);
}

TEST_F(Pitch, ShotsStayInTheNet) {
    // The box is 0.5 deep around z 57.4, so its front is at 57.15. The ball may drop back from it,
    // but not as far as 55.25.
    block("net", {0, 1.4f, 57.4f}, {8.4f, 2.8f, 0.5f}, {0, 0.8f});
    for (const float speed : {15.0f, 24.0f, 34.0f, 45.0f})
        for (const float up : {0.5f, 2.0f}) {
            kick({-1, 0.3f, 46}, {1, up, speed});
            run(4);
            EXPECT_GT(ball->object().position().z, 55.25f) << speed << " " << up;
        }
}

TEST_F(Pitch, TheBallFliesWhereThePredictionSays) {
    // Going up at 9, the ball is still in the air after 1 s, so no bounce enters the comparison.
    // Step 400 lies four fifths of the way from 396 to 401, hence the mix below.
    const Vec3 from{-10, 1, -30}, velocity{6, 9, 31};
    kick(from, velocity);
    run(1);
    const auto trail = plotFlight(ball->drag(), from, velocity, 27);
    // 1 s is 400 sub-steps: the trail has the places after 396 and 401.
    const Vec3 expected = mix(trail[79], trail[80], 4.0f / 5);
    EXPECT_LT(distance(ball->object().position(), expected), 0.002f);
    EXPECT_TRUE(plotFlight(0.5f, from, velocity, -1).empty());
}

TEST_F(Pitch, NoShotPassesAPostAManOrTheNet) {
    Collider& body = man("man", {30, 0.255f, 0});
    block("net", {0, 1, 3}, {20, 4, 0.5f}, {0, 0.8f});
    ball->place({0, 0.255f, -60});
    run(0.1f);
    body.object().position({0, 0.255f, 0});   // he came while the ball was far away
    run(0.1f);
    int missed = 0, escaped = 0;
    // At 45 m/s the ball covers 0.9 m a step, more than the man or the net is deep. The 300 starts
    // lie 0.003 m apart, 0.9 m in all, so the obstacle is met at every phase of a step.
    for (int i = 0; i < 300; ++i) {
        body.object().get<Witness>()->contacts = 0;
        kick({0, 0.9f, -4 - 0.003f * float(i)}, {0, 1.5f, 45});
        run(0.4f);
        missed += !body.object().get<Witness>()->contacts;
        // With the man switched off, only the net can stop the second ball; it counts as escaped
        // once its centre is past the middle of the net at z 3.
        body.solid(false);
        kick({1, 0.9f, -0.003f * float(i)}, {0, 1.5f, 45});
        run(0.6f);
        escaped += ball->object().position().z > 3;
        body.solid(true);
    }
    EXPECT_EQ(missed, 0);
    EXPECT_EQ(escaped, 0);
}

TEST_F(Pitch, ACarriedBallIsSetFreeWithoutSpeedAndTouchesAnew) {
    Collider& body = man("man", {0.45f, 0.255f, 0});
    run(0.1f);
    EXPECT_EQ(body.object().get<Witness>()->contacts, 1);
    ball->kinematic(true);
    // At 2 m the ball still reaches down to about 1.75, into the capsule that ends at 1.8, yet
    // while carried it must neither count a contact nor fall.
    ball->object().position({0.45f, 2, 0});
    run(0.5f);
    EXPECT_EQ(body.object().get<Witness>()->contacts, 1);
    EXPECT_NEAR(ball->object().position().y, 2, 1e-5);
    // A push given while the ball is carried must not be saved up and let loose when it is set
    // free.
    ball->pushOnce({0, 0, 5000});
    ball->object().position({0.45f, 0.255f, 0.45f});
    run(0.1f);
    ball->kinematic(false);
    EXPECT_EQ(ball->velocity(), Vec3{});
    run(0.1f);
    EXPECT_EQ(body.object().get<Witness>()->contacts, 2);
    EXPECT_LT(length(ball->velocity()), 0.3f);
}

TEST_F(Pitch, SwitchingAColliderOffAndOnInOneFrameGivesOneNewContact) {
    Collider& body = man("man", {0.45f, 0.255f, 0});
    Witness& witness = *body.object().get<Witness>();
    run(0.5f);
    EXPECT_EQ(witness.contacts, 1);
    for (int i = 0; i < 3; ++i) {
        // The touch has pushed the ball away, so it is put back each time. The count is read only
        // after the run, when a contact from this placing is already in it.
        ball->place({0, 0.255f, 0});
        run(0.1f);
        const int before = witness.contacts;
        body.solid(false);
        body.solid(true);
        run(0.1f);
        EXPECT_EQ(witness.contacts, before + 1);
    }
}

TEST_F(Pitch, AManWhoRunsIntoTheBallMovesItAsideAtSpeedZero) {
    Collider& body = man("man", {0, 0.255f, -3});
    float fastest = 0;
    for (int i = 0; i < 100; ++i) {
        // He walks 0.05 m a frame, 2.5 m/s, right through the place of the ball, which must give
        // way far more slowly than he comes.
        body.object().position({0, 0.255f, -3 + 0.05f * float(i)});
        world.frame();
        fastest = std::max(fastest, length(ball->velocity()));
    }
    EXPECT_EQ(body.object().get<Witness>()->contacts >= 1, true);
    EXPECT_LT(fastest, 0.6f);
}

TEST_F(Pitch, ACopyOfAManHasABodyOfHisOwn) {
    Collider& first = man("first", {2, 0.255f, 0});
    Ref<Object> second = clone(first.object(), world.root());
    // At 0.4 m the copy touches the ball, while the first man at 2 m cannot; a contact counted on
    // him would mean the two share something.
    second->place({0.4f, 0.255f, 0});
    run(0.1f);
    EXPECT_EQ(second->get<Witness>()->contacts, 1);
    EXPECT_EQ(first.object().get<Witness>()->contacts, 0);
    destroy(second);
    run(0.1f);
    man("third", {-0.4f, 0.255f, 0});   // takes the number that is free again
    run(0.1f);
    EXPECT_EQ(find<Witness>("third")->contacts, 1);
}

TEST_F(Pitch, ABallLyingOnSomethingFallsWhenThatIsSwitchedOff) {
    Collider& table = block("table", {0, 1, 0}, {2, 0.2f, 2}, {0.3f, 0.6f});
    kick({0, 1.5f, 0}, {});
    run(4);
    // The table's top is at 1.1 and the ball's centre rests 0.25 above it. Once at rest there, it
    // must still notice that its support is gone.
    EXPECT_NEAR(ball->object().position().y, 1.35f, 0.02f);
    table.solid(false);
    run(3);
    EXPECT_NEAR(ball->object().position().y, 0.255f, 0.01f);
}

TEST_F(Pitch, TriggersKnowWhoIsInsideAlsoWhenTheBallOnlyFliesThrough) {
    Object& line = world.create("line");
    line.setActive(false);
    line.place({0, 1, 5});
    Trigger& trigger = line.add<Trigger>();
    trigger.volume = {Volume::Kind::Box, 0, 0, {10, 4, 0.01f}, 0};
    Witness& witness = line.add<Witness>();
    line.setActive(true);

    for (int i = 0; i < 10; ++i) {   // 0.9 m a step: in some of these it comes and goes within one
        kick({0, 1, 0.1f * float(i)}, {0, 1, 45});
        run(0.3f);
        EXPECT_EQ(witness.story, "in:Ball out:Ball ") << i;
        witness.story.clear();
    }

    Collider& body = man("man", {0, 0.255f, 5});
    run(0.02f);
    EXPECT_EQ(witness.story, "in:man ");
    // Off and on between two frames must still be told as a leaving and a new entry, in that
    // order.
    body.solid(false);
    body.solid(true);
    run(0.02f);
    EXPECT_EQ(witness.story, "in:man out:man in:man ");
    // Switching the trigger itself off forgets who is inside without an "out", so the man enters
    // twice in a row.
    line.setActive(false);
    line.setActive(true);
    run(0.02f);
    EXPECT_EQ(witness.story, "in:man out:man in:man in:man ");
    // The man is tagged PlayerTeam1, so with this list the restarted trigger passes him over and
    // the story stays as it was.
    trigger.tags = {"OponentTeam"};
    line.setActive(false);
    line.setActive(true);
    run(0.02f);
    EXPECT_EQ(witness.story, "in:man out:man in:man in:man ");
    EXPECT_TRUE(trigger.inside().empty());
}

TEST_F(Pitch, AWedgeSeesOnlyWhatLiesAheadOfItAndNeverItsOwnMan) {
    Collider& owner = man("owner", {0, 0.255f, 0});
    Object& ahead = world.create("ahead", &owner.object());
    ahead.setActive(false);
    ahead.add<Trigger>().volume = {Volume::Kind::Wedge, 5, 2, {}, 45};
    // The owner carries this very tag, so the tag alone would not keep him out of the story.
    ahead.get<Trigger>()->tags = {"PlayerTeam1"};
    Witness& witness = ahead.add<Witness>();
    ahead.setActive(true);
    Collider& other = man("other", {0, 0.255f, 4});
    run(0.02f);
    EXPECT_EQ(witness.story, "in:other ");
    // The wedge is a child of the owner and turns with him: it now looks along x, and the other
    // man at z 4 is outside.
    owner.object().turn(fromAngles({0, 90, 0}));
    run(0.02f);
    EXPECT_EQ(witness.story, "in:other out:other ");
    // 5.1 less his radius of 0.24 is 4.86, within the wedge's reach of 5.
    other.object().place({5.1f, 0.255f, 0});   // its side still reaches in
    run(0.02f);
    EXPECT_EQ(witness.story, "in:other out:other in:other ");
}

TEST_F(Pitch, SlowMotionBendsACurvedShotAsFarAsPlay) {
    const auto bend = [this](float scale) {
        // At a scale of 0.2 the flight takes about five times as many frames, and so five times as
        // many pushes. The bends agree only if each push counts for the slowed time.
        TimeHold hold = ball->slowTo(scale);
        kick({0, 1, -25}, {0, 6, 28});
        world.rate(35);
        while (ball->object().position().z < 0) {
            ball->pushFrame({30, 0, 0});
            world.frame();
        }
        return ball->object().position().x;
    };
    const float play = bend(1), slow = bend(0.2f);
    // A clear bend in play is needed first, or the ratio below would say nothing.
    EXPECT_GT(play, 0.05f);
    EXPECT_NEAR(slow / play, 1, 0.08f);
}

TEST_F(Pitch, TenMinutesTwiceEndBitEqual) {
    // Each run rebuilds the world and the ball and restarts chance at 7, so nothing carries over
    // from the run before. The rate is set after SetUp, which would put it back to 50.
    const auto play = [this] {
        world.clear();
        SetUp();
        world.rate(35);
        chance.restart(7);
        std::vector<Collider*> men;
        for (int i = 0; i < 22; ++i) men.push_back(&man("man", {chance.real(-30, 30), 0.255f, chance.real(-50, 50)}));
        uint64_t sum = 0;
        for (int frame = 0; frame < 35 * 600; ++frame) {
            for (Collider* m : men)
                m->object().position(towards(m->object().position(), ball->object().position(), 0.15f));
            if (frame % 50 == 0) ball->velocity({chance.real(-25, 25), chance.real(0, 9), chance.real(-25, 25)});
            world.frame();
            // The bits go into the sum, not rounded values, so a difference in the last place in
            // any frame can show. The unsigned sum may wrap without harm.
            const Vec3 p = ball->object().position();
            for (float part : {p.x, p.y, p.z}) sum = sum * 31 + std::bit_cast<uint32_t>(part);
        }
        return sum;
    };
    EXPECT_EQ(play(), play());
}
