#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <ctime>

#include "engine/core.hpp"
#include "engine/render/lens.hpp"
#include "engine/render/renderer.hpp"
#include "engine/scene/loader.hpp"

static double cpu(clockid_t clock) {
    timespec t;
    clock_gettime(clock, &t);
    return double(t.tv_sec) * 1e3 + double(t.tv_nsec) * 1e-6;
}

int main(int count, char** words) {
    const auto start = std::chrono::steady_clock::now();
    SceneFile::assetsFolder(ASSETS);
    if (const auto problem = Renderer::open({.width = 1280, .height = 720, .logFile = "/tmp/ogre.log", .hidden = true}); !problem.empty()) {
        std::fprintf(stderr, "%s\n", problem.c_str());
        return 1;
    }
    world.headless = false;
    SceneFile::load("scenes/stadium.xml", world.create("Main"));
    auto& camera = world.create("CameraMain");
    auto& lens = camera.add<Lens>();
    const float n[7] = {60, 15, 0, 20, -90, 0, 25};
    float v[7];
    for (int i = 0; i < 7; ++i) v[i] = i + 2 < count ? float(std::atof(words[i + 2])) : n[i];
    lens.cut({v[0], v[1], v[2]}, fromAngles({v[3], v[4], v[5]}), v[6]);
    world.frame();
    Renderer::draw(1);
    std::printf("%.0f ms\n", std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
    for (int i = 0; i < 10; ++i) Renderer::draw(1);
    const double all = cpu(CLOCK_PROCESS_CPUTIME_ID), own = cpu(CLOCK_THREAD_CPUTIME_ID);
    const auto t = std::chrono::steady_clock::now();
    for (int i = 0; i < 30; ++i) Renderer::draw(1);
    const double mine = (cpu(CLOCK_THREAD_CPUTIME_ID) - own) / 30, rest = (cpu(CLOCK_PROCESS_CPUTIME_ID) - all) / 30 - mine;
    std::printf("main %.1f + workers %.1f/8 = %.1f ms; ", mine, rest, mine + rest / 8);
    std::printf("%.1f ms a picture\n", std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - t).count() / 30);
    Renderer::shot(words[1]);
    world.clear();
    Renderer::close();
}
