#include "engine/control/loop.hpp"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <csignal>
#include <thread>

#include "engine/control/control.hpp"
#include "engine/input/input.hpp"
#include "engine/render/renderer.hpp"
#include "engine/scene/workers.hpp"
#include "engine/scene/world.hpp"

constexpr int kMostFramesAPicture = 4;
constexpr int kMostFramesOfACommand = 24;   // between two pictures, while time waits for commands and nobody looks
constexpr int kPicturesWithoutAScreensBeat = 60;   // drawn by the processor, nothing else would hold them back

int Pace::framesDue(double passed_s, int framesPerSecond) {
    owed_ += passed_s * framesPerSecond;
    const double whole = std::floor(owed_);
    owed_ -= whole;
    return int(std::min<double>(whole, kMostFramesAPicture));
}

static volatile std::sig_atomic_t ended = false;
void Loop::end() { ended = true; }

void Loop::endOnSignals() {
    std::signal(SIGPIPE, SIG_IGN);   // of a log that nobody reads any more
    struct sigaction once{};
    once.sa_handler = [](int) { ended = true; };
    once.sa_flags = SA_RESETHAND | SA_RESTART;   // a second one ends a game that hangs
    for (const int signal : {SIGHUP, SIGTERM, SIGINT}) sigaction(signal, &once, nullptr);
}

static bool waitsForCommands = false;
bool Loop::outrunsRealTime() { return world.headless || waitsForCommands; }

static int mostPictures = 0;
void Loop::picturesAtMost(int perSecond) { mostPictures = perSecond; }

static int newPictures = 1;
int Loop::picturesSinceLastFrame() { return newPictures; }

void Loop::frame() {
    [[maybe_unused]] static const bool takesInput = (world.at(World::Part::Input, Input::deliver), true);
    world.frame();
    if (Control::isOpen()) Control::serve();
}

namespace {
/// The logic frames before each picture.
class Beat {
public:
    explicit Beat(Loop::Time time) : time_(time) {}

    /// Headless: as fast as the machine can.
    void runFrame() {
        if (standsStill()) Control::await();
        else Loop::frame();
    }
    /// Before a screen: as many as are due.
    void runDueFrames() {
        if (time_ == Loop::Time::WaitsForCommands) return hurryThroughCommand();
        const auto now = std::chrono::steady_clock::now();
        const double passed_s = std::chrono::duration<double>(now - before_).count();
        before_ = now;
        ++newPictures;
        for (int due = pace_.framesDue(passed_s, world.rate()); due > 0; --due) {
            Loop::frame();
            newPictures = 0;
        }
    }
    bool hurries() const { return time_ == Loop::Time::WaitsForCommands && !Control::idle(); }
    float share() const { return time_ == Loop::Time::Flows ? pace_.share() : 1; }

private:
    bool standsStill() const { return time_ == Loop::Time::WaitsForCommands && Control::idle(); }
    void hurryThroughCommand() {
        if (standsStill()) Control::serve();
        for (int i = 0; i < kMostFramesOfACommand && !standsStill(); ++i) {
            finishWorkers();
            Loop::frame();
        }
    }

    Loop::Time time_;
    Pace pace_;
    std::chrono::steady_clock::time_point before_ = std::chrono::steady_clock::now();
};
}   // namespace

static void showPicture(Beat& beat) {
    const auto start = std::chrono::steady_clock::now();
    Input::poll();
    beat.runDueFrames();
    const bool drawn = Renderer::drawIfWorthIt(beat.share());
    world.pictureDrawn();
    const bool hasBeat = drawn && !Renderer::software();
    const int usual =
        drawn ? kPicturesWithoutAScreensBeat : world.rate();   // at rest, only a frame brings something new
    const int most = beat.hurries() ? 0 : mostPictures > 0 ? mostPictures : hasBeat ? 0 : usual;
    if (most) std::this_thread::sleep_until(start + std::chrono::microseconds(1'000'000 / most));
}

void Loop::run(Time time, float limit_s) {
    waitsForCommands = time == Time::WaitsForCommands;
    frame();   // brings the first scene to life, also where time waits for commands
    Beat beat(time);
    while (!ended && !Input::closed() && (limit_s <= 0 || Clock::real < limit_s - 1e-6)) {
        if (Renderer::isOpen() && !world.headless) showPicture(beat);
        else beat.runFrame();
    }
}
