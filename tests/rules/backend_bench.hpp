#pragma once
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

#include "backend/server/backend.hpp"
#include "engine/core.hpp"

inline void frames(int count) {
    while (count--) world.frame();
}
/// Lets frames pass until the answer has come.
template <class T>
Answer<T> answer(const Request<T>& request, int mostFrames = 500) {
    while (!request.over() && mostFrames--) world.frame();
    return request.result();
}
/// Calls with a developer's rights.
template <class Call>
auto asTool(Call call) {
    backend.tools(true);
    auto request = call();
    backend.tools(false);
    return request;
}
inline std::string stored(const Path& path) {
    return answer(asTool([&] { return backend.read(path); }))->json();
}

/// A backend with a file of its own, and a world whose frames drive it.
struct BackendBench : testing::Test {
    std::filesystem::path folder = std::filesystem::temp_directory_path() / text("backend-", getpid());
    std::vector<Seed> seeds;
    Ref<Component> somebody;

    struct Listener : Component {};

    void SetUp() override {
        std::filesystem::remove_all(folder);
        world.clear();
        world.rate(25);                          // 40 ms a frame
        Clock::startAt(1767582000000, 7 * 60);   // 10:00 in Jakarta on 5 January 2026
        somebody = &world.create("somebody").add<Listener>();
        backend.signIn([] { return Caller{.id = "me"}; });
        open();
    }
    void TearDown() override {
        backend.online(true);
        backend.delays(0, 0);
        backend.close();
        world.clear();
        std::filesystem::remove_all(folder);
    }
    void open() {
        ASSERT_TRUE(answer(backend.open({folder, [this] { return seeds; }})).ok());
    }
};
