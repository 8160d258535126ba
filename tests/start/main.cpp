// first-picture GAME [TIMES]
//
// Starts the game so often, each time as a new player, on an X server that shows nothing else, and watches the screen
// as he does: how long it stays empty, when the game itself begins to draw in place of the splash, and whether the
// window is ever dark again in between. Prints the medians. The result is 1 when a picture was late, missing or went
// away.
#include <X11/Xlib.h>
#include <X11/Xutil.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <set>
#include <string>
#include <thread>
#include <vector>

#include "tests/matches/Statistics.hpp"

namespace {
using Watch = std::chrono::steady_clock;
constexpr double kWanted_s = 0.6, kWatched_s = 3, kPatience_s = 30;
constexpr size_t kColoursOfAPicture = 40;

/// Every 50th row of the screen.
std::vector<unsigned long> look(Display* display) {
    constexpr int kRows = 50, kColumns = 7;
    XWindowAttributes screen;
    XGetWindowAttributes(display, DefaultRootWindow(display), &screen);
    std::vector<unsigned long> seen;
    for (int y = kRows / 2; y < screen.height; y += kRows) {
        XImage* row =
            XGetImage(display, DefaultRootWindow(display), 0, y, unsigned(screen.width), 1, AllPlanes, ZPixmap);
        for (int x = 0; row && x < screen.width; x += kColumns) seen.push_back(XGetPixel(row, x, 0));
        if (row) XDestroyImage(row);
    }
    return seen;
}

bool isPicture(const std::vector<unsigned long>& seen) {
    return std::set(seen.begin(), seen.end()).size() >= kColoursOfAPicture;
}

struct Start {
    double picture_s = kPatience_s, own_s = kPatience_s;
    bool wentDark = false;
};

Start watch(Display* display) {
    Start start;
    std::vector<unsigned long> first;
    const auto begin = Watch::now();
    for (double now_s = 0; now_s < kPatience_s && now_s < start.own_s + kWatched_s;) {
        const auto seen = look(display);
        now_s = std::chrono::duration<double>(Watch::now() - begin).count();
        if (first.empty() && isPicture(seen)) first = seen, start.picture_s = now_s;
        else if (!first.empty() && !isPicture(seen)) start.wentDark = true;
        else if (!first.empty() && start.own_s == kPatience_s && seen != first) start.own_s = now_s;
        std::this_thread::sleep_for(std::chrono::milliseconds(4));
    }
    return start;
}

Start startOnce(Display* display, const char* game) {
    std::string folder = (std::filesystem::temp_directory_path() / "first-picture-XXXXXX").string();
    if (!mkdtemp(folder.data())) return {};
    const pid_t process = fork();
    if (process == 0) {
        if (!std::freopen("/dev/null", "w", stderr)) _exit(1);
        execl(game, game, "--data", folder.c_str(), nullptr);
        _exit(1);
    }
    const Start start = watch(display);
    kill(process, SIGTERM);
    waitpid(process, nullptr, 0);
    std::filesystem::remove_all(folder);
    return start;
}

}   // namespace

int main(int count, char** words) {
    const int times = count > 2 ? std::atoi(words[2]) : 10;
    Display* display = XOpenDisplay(nullptr);
    if (count < 2 || times < 1 || !display)
        return std::fputs("first-picture GAME [TIMES], on an X server\n", stderr), 2;
    std::vector<double> pictures, own;
    bool wentDark = false;
    for (int i = 0; i < times; ++i) {
        const Start start = startOnce(display, words[1]);
        pictures.push_back(start.picture_s);
        own.push_back(start.own_s);
        wentDark |= start.wentDark;
    }
    XCloseDisplay(display);
    std::printf("first picture after %.2f s, the game's own after %.2f s; dark again: %s\n", MedianOf(pictures),
                MedianOf(own), wentDark ? "yes" : "never");
    return MedianOf(pictures) > kWanted_s || wentDark;
}
