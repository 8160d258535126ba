/*
 * Checks flat physics where steps are long compared with the things in the way. Each test builds
 * its bodies with body(), sets speeds, lets the world run some frames and then reads the positions
 * and what the Ear on each object has counted. The world is shared, so it is emptied before and
 * after each test.
 */
#include <gtest/gtest.h>

#include "engine/core.hpp"
#include "engine/physics/flat.hpp"

namespace {
struct Board : testing::Test {
    struct Ear : Component {
        int contacts = 0, goals = 0, left = 0;
        Vec3 speed;
        void onContactBegin(Object&, Vec3, Vec3 relative) override { ++contacts, speed = relative; }
        void onEnter(Object&) override { ++goals; }
        void onExit(Object&) override { ++left; }
    };
    void SetUp() override {
        world.clear();
        world.rate(50);
    }
    void TearDown() override { world.clear(); }
    static FlatBody& body(const char* name, Vec2 at, FlatBody::Motion motion, float radius, Vec2 size, float bounce,
                          bool sensor = false) {
        Object& o = world.create(name);
        // The object sleeps until all values are set and the Ear is on it, so what wakes up is the
        // finished body.
        o.setActive(false);
        o.place({at.x, at.y, 0});
        FlatBody& b = o.add<FlatBody>();
        b.motion = motion, b.radius = radius, b.size = size, b.bounce = bounce, b.sensor = sensor;
        o.add<Ear>();
        o.setActive(true);
        return b;
    }
    static void run(int frames) {
        while (frames--) world.frame();
    }
};
}   // namespace

TEST_F(Board, AFastPuckNeverMissesAGoalAndBouncesOffEveryWall) {
    FlatBody& puck = body("puck", {0, 0}, FlatBody::Motion::Free, 0.5f, {}, 0);
    FlatBody& goal = body("goal", {10, 0}, FlatBody::Motion::Fixed, 0, {0.5f, 6}, 0, true);
    FlatBody& wall = body("wall", {20, 0}, FlatBody::Motion::Fixed, 0, {1, 20}, 0.9f);
    Ear &net = *goal.object().get<Ear>(), &ear = *wall.object().get<Ear>();
    // At 50 frames a second a speed of 240 is 4.8 a frame, far more than the goal is wide. The
    // start moves by 0.1 each round, so the steps end at other places around goal and wall. A
    // bounce of 0.9 leaves 216.
    for (int i = 1; i <= 20; ++i) {
        puck.object().place({0.1f * float(i), 0, 0});
        puck.velocity({240, 0});
        run(6);
        EXPECT_EQ(ear.contacts, i);
        EXPECT_NEAR(puck.velocity().x, -216, 3);
        EXPECT_NEAR(std::fabs(ear.speed.x), 240, 3);
    }
    EXPECT_GE(net.goals, 20);
    // The way back may lead through the goal again, and the last visit may not have ended yet.
    EXPECT_GE(net.left, net.goals - 1);
    puck.object().place({15, 0, 0});
    puck.velocity({0.9f, 0});
    // 300 frames are 6 seconds, enough for 5.4 units; the wall is less than 5 away, and the bounce
    // should leave about 0.81.
    run(300);
    EXPECT_LT(puck.velocity().x, -0.5f) << "a slow puck must not stick to the wall";
}

TEST_F(Board, APaddleWithDragReachesItsPlaceAndStops) {
    FlatBody& paddle = body("paddle", {0, 0}, FlatBody::Motion::Free, 1, {}, 0);
    paddle.drag = 14.9f;
    for (int i = 0; i < 100; ++i) {
        // A frame at 120 covers up to 2.4, so the paddle may overshoot; the way is then negative
        // and brings it back at eight times the distance.
        const float way = 10 - paddle.object().position().x;
        paddle.velocity({way > 1 ? 120 : way * 8, 0});
        run(1);
    }
    EXPECT_NEAR(paddle.object().position().x, 10, 0.2f);
    run(100);
    EXPECT_NEAR(length(paddle.velocity()), 0, 0.01f);
}
