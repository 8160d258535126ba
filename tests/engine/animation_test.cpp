/*
 * Runs figures through a world of 35 frames a second and compares two views of them: what the
 * rules see (bone, joints, posture, object) and what the picture shows (shown). A typical test
 * asks for a clip with set or play, lets some frames pass and measures joints, while a few sample
 * clips directly without any animator. The clips are one collection shared by the whole program.
 * The Figures suite loads it once, and the ClipText tests put small texts in its place and load
 * the real clips again when they are done.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <functional>

#include "engine/animation/animator.hpp"
#include "engine/animation/clip_bake.hpp"
#include "engine/core.hpp"

namespace {
struct Figures : testing::Test {
    // Loading happens once, before the first test of the suite, so the complaints are kept until a
    // test can turn them into failures.
    static void SetUpTestSuite() { reports = Clips::load(ASSETS "/clips"); }
    void SetUp() override {
        world.clear();
        world.rate(35);
    }
    void TearDown() override { world.clear(); }
    // Adds one more figure at the origin and returns its animator, which must not be used after
    // world.clear(). Tests that call this in a loop without clearing leave the earlier figures in
    // the world.
    static Animator& man(const char* name = "man") {
        Object& object = world.create(name);
        object.place({0, 0.255f, 0});
        return object.add<Animator>();
    }
    static void frames(int count) {
        while (count--) world.frame();
    }
    static inline std::vector<std::string> reports;
};

/// Runs straight on at a steady speed, as the rules move a player.
struct Runner : Component {
    float speed = 0;
    // The step depends on the length of the frame: at speed 5.1 and 35 frames a second he moves
    // about 0.146 a frame, in whatever direction he faces.
    void onUpdate() override { object().position(object().position() + object().forward() * speed * Clock::delta); }
};
}   // namespace

TEST_F(Figures, EveryClipThatTheRulesAskForIsThere) {
    for (const std::string& report : reports) ADD_FAILURE() << report;
    EXPECT_FALSE(Clips::all().empty());
}

TEST_F(Figures, AClipIsAskedForInOneFrameInTransitionInTheNextAndCurrentInTheOneAfter) {
    Animator& a = man();
    frames(2);
    EXPECT_TRUE(a.current("RunningBlend"));
    // A time of -1 means that the clip has no part in the posture at all, which differs from 0,
    // its first moment.
    EXPECT_EQ(a.time("3D_shot"), -1);
    a.set("3D_shot", true);
    frames(1);
    EXPECT_TRUE(a.inTransition());
    // The frame of the transition still shows the clip at its start. Only the frame after it moves
    // the time on and drops the hub, whose time is then -1.
    EXPECT_EQ(a.time("3D_shot"), 0);
    frames(1);
    EXPECT_FALSE(a.inTransition());
    EXPECT_TRUE(a.current("3D_shot"));
    EXPECT_GT(a.time("3D_shot"), 0);
    EXPECT_EQ(a.time("RunningBlend"), -1);

    a.set("3D_shot", false);   // once it runs, its parameter no longer matters
    frames(20);
    EXPECT_TRUE(a.playing("3D_shot"));
    frames(40);
    // Current and playing part ways at the end of a clip: past time 1 it no longer plays, but
    // stays current until another parameter leads him away. Rules that wait for the end must ask
    // for playing or the time.
    EXPECT_TRUE(a.current("3D_shot")) << "it holds its last posture until it is led back";
    EXPECT_GT(a.time("3D_shot"), 1);
    EXPECT_FALSE(a.playing("3D_shot"));
    a.set("RunningBlend", true);
    frames(2);
    EXPECT_TRUE(a.current("RunningBlend"));
}

TEST_F(Figures, AUnknownNameIsReportedOnceAndNobodyFreezes) {
    Animator& a = man();
    std::vector<std::string> lines;
    const auto before = logTo([&](std::string_view line) { lines.emplace_back(line); });
    a.set("3D_shott", true);
    frames(20);
    a.play("3D_shott");
    // The usual log must be back before the ASSERT below, which may leave the test early: the
    // function given to logTo refers to a local vector.
    logTo(before);
    // The name is used by set, may be looked at in 20 frames and is used again by play, yet gives
    // one line.
    ASSERT_EQ(lines.size(), 1u);
    EXPECT_NE(lines[0].find("\"3D_shott\""), std::string::npos);
    EXPECT_TRUE(a.current("RunningBlend"));
    a.set("3D_shott", false);
    a.set("3D_shot", true);
    frames(2);
    EXPECT_TRUE(a.current("3D_shot"));
}

TEST_F(Figures, TheNameOfAGaitLeadsToItsPlaceInTheHub) {
    for (const char* figure : {"player", "keeper", "referee"}) {
        Animator& a = man(figure);
        a.figure = figure;
        a.play("3D_shot");
        // The shot comes first so that he is surely out of the hub, and finding him there
        // afterwards proves that the gait's name led him back. With play this holds at once,
        // without a frame; with set, further down, it takes the usual two frames.
        a.play("iddle_guard_3d");
        EXPECT_TRUE(a.current("RunningBlend")) << figure;
        EXPECT_EQ(a.blendPosition(), -1);
        a.play("3D_shot");
        a.set("running_lurus", true);
        frames(2);
        EXPECT_TRUE(a.current("RunningBlend")) << figure;
        EXPECT_GE(a.blendPosition(), 3);
    }
}

TEST_F(Figures, ThePictureSwingsRoundAfterASuddenTurn) {
    Animator& a = man();
    // Yaw of the shown figure's forward direction. The object itself has the new facing at once,
    // and just the picture lags behind.
    const auto shownYaw = [&] { return yawOf(a.shown(1).object.turn * Vec3{0, 0, 1}); };
    frames(2);
    a.object().turn(turnAbout({0, 1, 0}, 170));
    frames(1);
    // After one frame the picture must have set out, but not be there yet: between 20 and 90 of
    // the 170 degrees. After 15 frames in all it has to arrive within one degree.
    EXPECT_GT(shownYaw(), 20);
    EXPECT_LT(shownYaw(), 90);
    frames(14);
    EXPECT_NEAR(shownYaw(), 170, 1);
}

TEST_F(Figures, EachManHasHisOwnWayInPicturesAndNoneInTheRules) {
    // Each call starts from an empty world and runs the same 40 frames, so that two results differ
    // by manner alone. Number 0 gets no manner, 1 is mirrored and 0.3 ahead, 2 is not mirrored and
    // 0.6 ahead.
    const auto rightHand = [](const char* clip, int who) {   // as rules and picture have it
        world.clear();
        Animator& a = man();
        if (who > 0) a.manner({.who = who, .mirrored = who == 1, .ahead = 0.3f * float(who)});
        a.set(clip, true);
        frames(40);
        return std::pair{a.bone("RightHand").position(), jointOf(a.shown(1).posture, bone::RightHand).at};
    };
    for (const char* clip : {"iddle_guard_3d", "iddle_looking", "hore", "mx_dance_chicken"}) {
        const auto nobody = rightHand(clip, 0), one = rightHand(clip, 1), other = rightHand(clip, 2);
        // The comparison is exact on purpose: a manner that leaked into the rules even by a
        // rounding error would make the game depend on who is shown.
        EXPECT_EQ(nobody.first, one.first) << clip;
        EXPECT_EQ(nobody.first, other.first) << clip;
        EXPECT_GT(distance(one.second, other.second), 0.05f) << clip;
    }
}

TEST_F(Figures, PicturesMayShowAnotherClipThanTheRulesSee) {
    struct Heads {
        std::vector<Vec3> rules;
        float lowestShown = 9;
    };
    const auto leap = [](std::string_view shown) {
        world.clear();
        Animator& a = man();
        a.showAs("style_rolling_depan", shown);
        a.set("style_rolling_depan", true);
        Heads heads;
        // 45 frames are about 1.3 seconds. The rules' head is recorded in each of them, because
        // the whole path has to agree between the two runs and not just its end.
        for (int i = 0; i < 45; ++i) {
            frames(1);
            heads.rules.push_back(a.bone("Head").position());
            heads.lowestShown = std::min(heads.lowestShown, jointOf(a.shown(1).posture, bone::Head).at.y);
        }
        return heads;
    };
    const Heads rolls = leap(""), strides = leap("leap.short");
    EXPECT_EQ(rolls.rules, strides.rules);
    // The same roll for the rules looks different: in one picture the head goes down below 0.5, in
    // the other it stays above 1.2.
    EXPECT_LT(rolls.lowestShown, 0.5f);
    EXPECT_GT(strides.lowestShown, 1.2f);
}

TEST_F(Figures, WhoLayTakesHalfASecondToGetUpInThePictureAndKeepsToTheGrass) {
    Animator& a = man();
    a.showAs("sliding_depan_kanan", "slide.right");
    a.play("sliding_depan_kanan");
    frames(20);
    a.play(Animator::kHub);
    float stoodUp_s = 0;
    for (int i = 1; i <= 25; ++i) {
        frames(1);
        const Posture shown = a.shown(1).posture;
        // Keeps the last frame in which the shown hips were still below 0.9. The limits after the
        // loop accept frames 11 (0.314 s) to 19 (0.543 s).
        if (shown.hips.y < 0.9f) stoodUp_s = float(i) / 35;
        EXPECT_NEAR(lowestPoint(jointsOf(shown)), 0, 0.03f) << i;
        // By frame 8 the rules have his hips up, although the picture needs at least until frame
        // 11. Getting up must cost him no time in the game.
        if (i == 8) EXPECT_GT(a.posture().hips.y, 0.85f) << "the rules have him on his feet";
    }
    EXPECT_GT(stoodUp_s, 0.3f);
    EXPECT_LT(stoodUp_s, 0.55f);
}

TEST_F(Figures, WhoStumblesBendsDoubleInThePictureOnlyAndKeepsToTheGrass) {
    Animator& a = man();
    a.set("speed_running_blend", 1.5f);
    frames(10);
    a.stumble();
    // Both start above any head, so the first frame replaces them. The two minima are then held
    // against each other: the shown head must dip below 1.35 while the rules' head stays above
    // 1.45.
    float lowestHead = 9, lowestForRules = 9;
    for (int i = 0; i < 40; ++i) {
        frames(1);
        const Joints shown = jointsOf(a.shown(1).posture);
        lowestHead = std::min(lowestHead, shown.at[bone::Head].y);
        lowestForRules = std::min(lowestForRules, a.joints().at[bone::Head].y);
        EXPECT_NEAR(lowestPoint(shown), 0, 0.08f) << i;
    }
    EXPECT_LT(lowestHead, 1.35f);
    EXPECT_GT(lowestForRules, 1.45f);
    // After 40 frames, a good second, the stumble must have faded from the picture, or it would
    // stay apart from the rules for good.
    EXPECT_NEAR(jointOf(a.shown(1).posture, bone::Head).at.y, a.joints().at[bone::Head].y, 0.05f) << "he runs on";
}

TEST_F(Figures, HandsStretchForAPlaceInThePictureOnly) {
    const Vec3 ball{0.9f, 1.9f, 0.5f};
    Animator& a = man();
    const auto handsFromBall = [&] {
        const Posture shown = a.shown(1).posture;
        // The joints of a posture are in the figure's own coordinates, so the ball has to be
        // brought there before a distance means anything. The larger of the two distances counts,
        // which makes both hands reach.
        const auto away = [&](int hand) { return distance(jointOf(shown, hand).at, a.toFigure(ball)); };
        return std::max(away(bone::LeftHand), away(bone::RightHand));
    };
    frames(20);
    const Vec3 hand = a.bone("RightHand").position();
    const float idle_m = handsFromBall();
    // The wish is repeated before each frame, as rules would do that follow a moving ball.
    for (int i = 0; i < 8; ++i) a.stretchFor(ball), frames(1);
    EXPECT_LT(handsFromBall(), idle_m - 0.5f);
    EXPECT_LT(distance(a.bone("RightHand").position(), hand), 0.05f);
}

TEST_F(Figures, AManWhoIsTurnedAboutAndBackHardlyMovesInThePicture) {
    Animator& a = man();
    frames(2);
    float most = 0;
    // The first frame is the same as in ThePictureSwingsRoundAfterASuddenTurn, where more than 20
    // degrees are demanded. Together the two tests hold that first swing between 20 and 35
    // degrees, so whoever changes its speed has to satisfy both.
    for (const float yaw : {170, 0, 0, 0, 0, 0}) {
        a.object().turn(turnAbout({0, 1, 0}, yaw));
        frames(1);
        most = std::max(most, std::fabs(yawOf(a.shown(1).object.turn * Vec3{0, 0, 1})));
    }
    EXPECT_LT(most, 35);
}

TEST_F(Figures, NoFrameStepsOverAShortWindow) {
    for (int wait = 0; wait < 12; ++wait) {   // the window falls anywhere between two frames
        Animator& a = man();
        a.speed(1 + float(wait) * 0.13f);
        a.play("3D_shot");
        int touched = 0;
        for (int i = 0; i < 60; ++i) {
            frames(1);
            // The window is a ten-thousandth of the clip, far less than one frame covers, so
            // comparing the current time with it would nearly always miss. What counts is the
            // stretch since the frame before. Exactly one hit is wanted, because two would kick
            // the ball twice.
            touched += a.passed("3D_shot", 0.2700f, 0.2701f);
        }
        EXPECT_EQ(touched, 1) << "at speed " << 1 + float(wait) * 0.13f;
    }
}

TEST_F(Figures, StandingFeetDoNotSlide) {
    const struct {
        float blend, speed;
    } kPaces[] = {{0.9f, 1.76f}, {1.9f, 3.4f}, {2.5f, 4.2f}, {3.5f, 5.1f}, {4.0f, 5.6f}, {4.5f, 6.0f}};
    for (const auto& pace : kPaces) {
        Animator& a = man();
        a.object().add<Runner>().speed = pace.speed;
        a.set("speed_running_blend", pace.blend);
        frames(30);
        Vec3 stood[2];
        bool stands[2] = {};
        float worst = 0;
        int steps = 0;
        for (int i = 0; i < 200; ++i) {
            frames(1);
            for (int foot = 0; foot < 2; ++foot) {
                const Vec3 ball = a.bone(foot ? "LeftToeBase" : "RightToeBase").position();
                const bool down = ball.y < 0.0256f;
                // The place is renewed in every frame, so this is the slide between two
                // neighbouring frames on the ground, not over a whole step. The first frame of a
                // contact is left out, as the foot was still coming down. At blend 3.5 a foot that
                // was merely carried along would slide 0.146 and not 0.005.
                if (down && stands[foot]) worst = std::max(worst, flatDistance(ball, stood[foot]));
                steps += down && !stands[foot];
                stands[foot] = down;
                stood[foot] = ball;
            }
        }
        // Without a number of steps the next check would also pass for feet that never touch the
        // ground.
        EXPECT_GT(steps, 10) << "blend " << pace.blend;
        EXPECT_LT(worst, 0.005f) << "blend " << pace.blend;
    }
}

TEST_F(Figures, ASwitchDoesNotJerk) {
    Animator& a = man();
    a.object().add<Runner>().speed = 5.1f;
    a.set("speed_running_blend", 3.5f);
    // Gives the largest turn of any bone within one frame, in degrees. Plain running sets the
    // measure, and the four frames around the switch may exceed it by 8, so the limit follows the
    // clips when those change.
    const auto fastest = [&](int count) {
        float most = 0;
        for (int i = 0; i < count; ++i) {
            const Posture before = a.posture();
            frames(1);
            for (int b = 0; b < bone::count; ++b)
                most = std::max(most, angleBetween(before.turns[b], a.posture().turns[b]));
        }
        return most;
    };
    frames(20);
    const float running = fastest(25);
    a.set("3D_shot", true);
    const float switching = fastest(4);
    EXPECT_LT(switching, running + 8) << "running alone turns a bone by " << running << " degrees a frame";
}

/// Rules let the ball go at these moments: then hand, foot or head must be at its fastest and at the ball's height.
TEST_F(Figures, BallsLeaveWhenTheBodySendsThem) {
    const struct {
        const char *figure, *clip;
        int bone;
        float moment, lowest, highest;
    } kContacts[] = {
        {"player", "3D_shot", bone::RightToeBase, 0.27f, 0.05f, 0.3f},
        {"player", "3D_short_pass", bone::RightToeBase, 0.3f, 0.05f, 0.3f},
        {"player", "kick_keras", bone::RightToeBase, 0.3f, 0.05f, 0.3f},
        {"player", "3D_volley", bone::RightToeBase, 0.3f, 0.6f, 1.0f},
        {"player", "3D_volley_kiri", bone::LeftToeBase, 0.3f, 0.6f, 1.0f},
        {"player", "3D_overhead", bone::RightToeBase, 0.28f, 1.5f, 2.2f},
        {"player", "3D_jump_head", bone::Head, 0.3f, 2.0f, 2.3f},
        {"player", "saque_esquina", bone::RightToeBase, 0.5f, 0.05f, 0.3f},
        {"player", "mx_kick_pinalti", bone::RightToeBase, 0.5f, 0.05f, 0.3f},
        {"player", "mx_kick_pinalti_kiri", bone::LeftToeBase, 0.5f, 0.05f, 0.3f},
        {"player", "pass", bone::RightToeBase, 0.5f, 0.05f, 0.3f},
        {"player", "saque_banda", bone::RightPalm, 0.5f, 1.7f, 2.3f},
        {"player", "throw_in_new", bone::RightPalm, 0.5f, 1.7f, 2.3f},
        {"keeper", "3D_short_pass", bone::RightToeBase, 0.2f, 0.05f, 0.3f},
        {"keeper", "saque_esquina", bone::RightToeBase, 0.5f, 0.05f, 0.3f},
        {"keeper", "3D_GK_over_throw", bone::RightPalm, 0.6f, 1.4f, 2.3f},
        {"keeper", "3D_GK_under_throw", bone::RightPalm, 0.4f, 0.1f, 0.8f},
    };
    for (const auto& contact : kContacts) {
        const Clip* clip = Clips::find(contact.figure, contact.clip);
        ASSERT_TRUE(clip) << contact.clip;
        // Time is a share of the clip from 0 to 1, as in the table, and not seconds.
        const auto place = [&](float time) { return jointsOf(clip->at(time)).at[contact.bone]; };
        EXPECT_GT(place(contact.moment).y, contact.lowest) << contact.clip;
        EXPECT_LT(place(contact.moment).y, contact.highest) << contact.clip;
        // Looks for the moment at which the bone is fastest. Speed is the way between 0.005 before
        // and 0.005 after, not divided by the time, since it is compared with others of the same
        // span. For a contact at 0.27 the peak may lie from 0.225 to 0.315.
        float fastest = 0, when = 0;
        for (float time = 0.05f; time < 0.95f; time += 0.005f)
            if (const float speed = distance(place(time - 0.005f), place(time + 0.005f)); speed > fastest)
                fastest = speed, when = time;
        EXPECT_NEAR(when, contact.moment, 0.045f) << contact.clip;
    }
}

TEST_F(Figures, DivesReachThePostOnTheirOwnSide) {
    for (const char* height : {"down", "mid", "up"})
        for (const bool right : {true, false}) {
            const std::string name = text("3D_GK_sidecatch_", height, right ? "_kanan" : "_kiri");
            const Joints joints = jointsOf(Clips::find("keeper", name)->at(0.36f));
            // In a clip's own coordinates the right side is -x, while an unturned figure in the
            // world has its right at +x. The sign makes the reach positive for both sides, so a
            // dive to the wrong side fails the lower limit.
            const float side = (right ? -1.0f : 1.0f) * joints.at[right ? bone::RightPalm : bone::LeftPalm].x;
            EXPECT_GT(side, 1.7f) << name;
            EXPECT_LT(side, 2.7f) << name;
        }
}

TEST_F(Figures, NothingJerksInAnyClip) {
    for (const auto& [figure, clip] : Clips::all()) {
        // Samples each clip 60 times a second, so that the limits are per sixtieth of a second
        // whatever its length. A clip of one second gives 60 steps.
        const int frames = int(clip->length_s() * 60);
        for (int i = 1; i <= frames; ++i) {
            const Posture before = clip->at(float(i - 1) / float(frames)),
                          now = clip->at(std::min(float(i) / float(frames), 0.9999f));
            ASSERT_LT(distance(before.hips, now.hips), 0.17f)
                << figure << "/" << clip->name() << " at " << i << " of " << frames;
            for (int b = 0; b < bone::count; ++b)
                ASSERT_LT(angleBetween(before.turns[b], now.turns[b]), 45)
                    << figure << "/" << clip->name() << ", " << bone::all[b].name << " at " << i << " of " << frames;
        }
    }
}

/// How far the hips go, and how far they turn, from one logic frame to the next.
struct Jump {
    float way = 0, turn = 0;
    // Notes the hips before the rules act and compares them after the frame. A facing or place set
    // by the rules is therefore part of the measured jump. The maxima are kept from one call to
    // the next, so a fresh measurement needs a fresh Jump.
    void watch(Animator& a, int frames, const std::function<void(int)>& rules = {}) {
        for (int i = 0; i < frames; ++i) {
            const Vec3 at = a.bone("Hips").position();
            const Quat facing = a.bone("Hips").turn();
            if (rules) rules(i);
            world.frame();
            way = std::max(way, flatDistance(at, a.bone("Hips").position()));
            turn = std::max(turn, angleBetween(facing, a.bone("Hips").turn()));
        }
    }
};

TEST_F(Figures, WhoHasTurnedStaysTurnedWhenTheRulesGiveHimTheNewFacing) {
    for (const int late : {0, 1, 3}) {   // frames between the new facing and the run that follows
        Animator& a = man();
        a.set("3D_180_turn", true);
        frames(2);
        int done = -1;
        Jump jump;
        jump.watch(a, 40, [&](int i) {
            // The clip has turned the hips while the object still faces the old way. Here the
            // object takes over the half turn, and the animator must take it out of the posture in
            // the same frame: counted twice or dropped, it would show as a jump of about 180
            // degrees against the 32 allowed.
            if (done < 0 && a.time("3D_180_turn") >= 0.99f) {
                a.object().turn(fromAngles({0, 180, 0}) * a.object().turn());
                done = i;
            }
            // With late = 0 this follows in the same call that turned the object; otherwise the
            // clip stays at its end for that many frames under the new facing.
            if (done >= 0 && i == done + late) {
                a.set("3D_180_turn", false);
                a.set("RunningBlend", true);
            }
        });
        EXPECT_GT(done, 0);
        EXPECT_LT(jump.turn, 32) << late << " frames late";
        // The yaw may come out near 180 or near -180, which is the same direction.
        EXPECT_NEAR(std::fabs(yawOf(a.bone("Hips").turn() * Vec3{0, 0, 1})), 180, 15);
    }
}

TEST_F(Figures, WhoHasRunUpToTheBallGoesOnFromThere) {
    Animator& a = man();
    a.play("mx_kick_pinalti");
    frames(84);
    EXPECT_GT(a.bone("Hips").position().z, 3.2f);
    Jump jump;
    // The run-up has carried the hips more than 3.2 away from the object, which stayed behind.
    // Neither the way through the hub nor the object being fetched at i = 14 may move the hips by
    // 0.2 in a frame.
    jump.watch(a, 20, [&](int i) {
        if (i == 2) a.set("RunningBlend", true);   // through the hub to what he feels about it
        if (i == 6) a.set("RunningBlend", false), a.set("victory", true);
        if (i == 14) a.object().place({0, 0.255f, a.bone("RightToeBase").position().z});   // the rules fetch him
    });
    EXPECT_LT(jump.way, 0.2f);
    EXPECT_NEAR(a.bone("Hips").position().z, 3.4f, 0.4f);
}

TEST_F(Figures, OnlyRootMotionCarriesThePlayerAlong) {
    for (const bool on : {false, true}) {
        Animator& a = man();
        a.rootMotion(on);
        a.play("style_rolling_depan");
        frames(45);
        EXPECT_NEAR(a.object().position().z, on ? 3 : 0, 0.02f);
        a.set("RunningBlend", true);
        frames(10);
        // Once the roll is over its way must be neither lost nor added again: with root motion the
        // hips stand at 3, not at 0 or 6.
        EXPECT_NEAR(a.bone("Hips").position().z, on ? 3 : 0, 0.2f);
    }
}

TEST_F(Figures, BonesStandWhereTheBodyIsAlsoForTurnedAndSmallFigures) {
    Animator& a = man();
    frames(1);
    EXPECT_GT(a.bone("model/Root/Hips/RightUpLeg/RightLeg/RightFoot/RightToeBase").position().x, 0.05f);
    EXPECT_NEAR(a.bone("Head").position().y, 1.55f, 0.06f);
    EXPECT_LT(distance(a.bone("Head").shown(1), a.bone("Head").position()), 1e-4f);
    EXPECT_FALSE(a.bone("Tail"));
    a.object().place({10, 0.255f, 0}, fromAngles({0, 90, 0}));
    // No frame runs between placing him and asking, so bones must follow the object at once and
    // not from the next frame on.
    EXPECT_LT(a.bone("RightHand").position().z, -0.1f) << "facing +x, his right is towards -z";
    a.size = 0.5f;
    // Size works from the ground up: half of 1.55 is about 0.78. Shrinking about the object's own
    // height of 0.255 would give 0.90 and fail.
    EXPECT_NEAR(a.bone("Head").position().y, 0.78f, 0.04f);
    const Vec3 there{12, 1, 3};
    EXPECT_NEAR(distance(a.toWorld(a.toFigure(there)), there), 0, 1e-4f);
}

TEST_F(Figures, TheHeadFollowsWhatHeLooksAt) {
    struct Looker : Component {
        Vec3 at;
        // The target is given anew for each posture. {5, 1.7, 5} lies at a yaw of 45 degrees; {5,
        // 1.7, -8} lies at about 148, which the neck must not follow beyond 85.
        void onPose() override { object().get<Animator>()->lookAt(at); }
    };
    Animator& a = man();
    Looker& looker = a.object().add<Looker>();
    looker.at = {5, 1.7f, 5};
    frames(30);
    const Vec3 right = a.bone("Head").turn() * Vec3{0, 0, 1};
    EXPECT_NEAR(yawOf(right), 45, 6);
    looker.at = {5, 1.7f, -8};
    frames(60);
    EXPECT_LT(yawOf(a.bone("Head").turn() * Vec3{0, 0, 1}), 85) << "nobody turns his head right round";
    destroy(looker.object());
}

TEST(ClipText, SaysWhatIsWrongAndWhere) {
    Clips::clear();
    const auto problems = Clips::loadText("test.txt", R"(
        clip good 1.0
        t 0 50 100
        hip 0 40 0
        clip bad 1.0 lop
        t 0 50 100
        hip 0 40
        kneee 3
        plant X 0 10
        touch R.hand nose 0 50
        clip other from nobody)");
    std::string all;
    for (const auto& problem : problems) all += problem + "\n";
    for (const char* expected : {"test.txt:5: unknown option \"lop\"", "test.txt:7: has 2 values for 3 times",
                                 "test.txt:8: there is no row \"kneee\"", "test.txt:9: \"plant\"",
                                 "no palm can touch \"nose\"", "there is no clip \"nobody\"", "needs a length"})
        EXPECT_NE(all.find(expected), std::string::npos) << expected << " is missing in:\n" << all;
    // Faults in other clips must not cost the good one, which is still found.
    EXPECT_TRUE(Clips::find("player", "good"));
    Clips::load(ASSETS "/clips");
}

TEST(ClipText, MissingMisnamedAndOverlongClipsAreReportedAtLoad) {
    const std::string folder = testing::TempDir() + "clips";
    std::filesystem::create_directories(folder);
    // One misspelt name gives two reports: 3D_volley is asked for and missing, 3D_vollley is there
    // and not asked for. The third is "backwards", which lasts 14 s where names.txt allows 4.5.
    std::ofstream(folder + "/some.txt") << "clip 3D_shot 1.4\nclip 3D_vollley 2\nclip backwards 14\n";
    std::ofstream(folder + "/names.txt") << "player 3D_shot\nplayer 3D_volley\nplayer backwards 4.5\n";
    const auto before = logTo([](std::string_view) {});
    const auto problems = Clips::load(folder);
    logTo(before);
    // Comes before the ASSERT, which would otherwise leave the folder behind when it fails.
    std::filesystem::remove_all(folder);
    ASSERT_EQ(problems.size(), 3u);
    EXPECT_NE(problems[0].find("no clip \"3D_volley\""), std::string::npos) << problems[0];
    EXPECT_NE(problems[1].find("lasts 14 s"), std::string::npos) << problems[1];
    EXPECT_NE(problems[2].find("3D_vollley"), std::string::npos) << problems[2];
    Clips::load(ASSETS "/clips");
}

TEST(ClipText, LeftAndRightVariantsAreMirrors) {
    Clips::clear();
    Clips::loadText("test.txt", "clip kanan 1.0\nt 0 50 100\nR.hip 0 80 0\npel.turn 0 -30 0\nclip kiri mirror kanan");
    const Joints right = jointsOf(Clips::find("player", "kanan")->at(0.5f)),
                 left = jointsOf(Clips::find("player", "kiri")->at(0.5f));
    for (int i = 0; i < bone::count; ++i) {
        // A mirror changes two things: the joint is that of the twin bone, and its x changes sign.
        // Height and depth stay.
        const Vec3 other = right.at[bone::twin(i)];
        EXPECT_NEAR(distance(left.at[i], {-other.x, other.y, other.z}), 0, 1e-5f) << bone::all[i].name;
    }
    Clips::load(ASSETS "/clips");
}
