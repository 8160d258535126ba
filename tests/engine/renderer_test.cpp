#include "engine/render/renderer.hpp"

#include <gtest/gtest.h>

#include <filesystem>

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
