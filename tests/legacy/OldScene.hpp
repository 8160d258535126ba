/*
 * Runs the whole program headless on one named scene, for tests that step it frame by frame and
 * send it pointer events. Each event gets a frame of its own, so the game sees press and release
 * apart.
 */
#pragma once
#include <gtest/gtest.h>

#include "app/Program.hpp"
#include "engine/control/loop.hpp"
#include "engine/core.hpp"
#include "engine/input/input.hpp"
#include "engine/ui/probe.hpp"

/// The program without a window, started as `--scene NAME` starts it.
class OldScene {
public:
    explicit OldScene(std::string name) : game_(Showing(std::move(name))) { Loop::frame(); }
    ~OldScene() { EXPECT_EQ(faultsLogged(), 0); }

    // The limit is real time, not game time. The test is asked once more at the end, so the result
    // holds for the last frame.
    static bool RunUntil(const std::function<bool()>& test, float limit_s) {
        for (const double end_s = Clock::real + limit_s; Clock::real < end_s && !test();) Loop::frame();
        return test();
    }
    static void Run(float seconds) {
        RunUntil([] { return false; }, seconds);
    }
    static void Point(PointerEvent::Kind kind, Vec2 at) {
        Input::send(PointerEvent{kind, 0, at, {}});
        Loop::frame();
    }
    static void Tap(Vec2 at) { Point(PointerEvent::Down, at), Point(PointerEvent::Up, at), Loop::frame(); }
    // When the widget cannot be reached, the assertion returns from here and no tap is sent.
    static void Tap(std::string_view widget) {
        const auto reach = Probe::reach(widget);
        ASSERT_EQ(reach.problem, "") << widget;
        Tap(reach.at);
    }

private:
    static Options Showing(std::string name) {
        Options options;
        options.headless = true;
        options.scene = std::move(name);
        return options;
    }
    Program game_;
};
