/*
 * Opens real SDL windows through the renderer, draws into one and saves a picture of it, and sends
 * the other an F11 press to switch it to the full screen and back. The settings read from one
 * window open the next.
 */
#include "engine/render/renderer.hpp"

#include <SDL.h>
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/input/input.hpp"

static void pressF11() {
    SDL_Event press{};
    // In SDL's event union the common type and the key event's own type share their place, so one
    // assignment sets both.
    press.type = press.key.type = SDL_KEYDOWN;
    press.key.keysym.scancode = SDL_SCANCODE_F11;
    SDL_PushEvent(&press);
    for (int i = 0; i < 20; ++i) {   // the window manager takes its time
        Input::poll();
        SDL_Delay(10);
    }
}

TEST(Renderer, ShowsAnEmptyNightInTheSizeAskedFor) {
    ASSERT_EQ(Renderer::open({.width = 640, .height = 400, .hidden = true}), "");
    EXPECT_EQ(Renderer::size(), (Vec2{640, 400}));
    for (int i = 0; i < 3; ++i) Renderer::draw(1);
    const std::string file = testing::TempDir() + "night.png";
    ASSERT_TRUE(Renderer::shot(file));
    EXPECT_GT(std::filesystem::file_size(file), 100u);
    std::filesystem::remove(file);
    Renderer::close();
}

TEST(Renderer, F11FillsTheScreenWhichIsRememberedWithTheSizeBefore) {
    ASSERT_EQ(Renderer::open({.width = 640, .height = 400}), "");
    pressF11();
    const WindowSettings left = Renderer::settings();
    EXPECT_TRUE(left.full);
    EXPECT_EQ(left.width, 640);
    EXPECT_EQ(left.height, 400);
    Renderer::close();

    // The settings still hold 640 x 400 beside the full flag, so leaving the full screen has a
    // size to return to.
    ASSERT_EQ(Renderer::open(left), "");
    EXPECT_TRUE(Renderer::settings().full);
    pressF11();
    EXPECT_FALSE(Renderer::settings().full);
    Renderer::close();
}
