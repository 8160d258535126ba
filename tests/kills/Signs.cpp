/*
 * Calls a function on each frame or on each file event in a folder, and on top of that kills its
 * own process at a counted sign. Frames tell through the world's Answers part, writes through a
 * detached thread that reads inotify.
 */
#include "tests/kills/Signs.hpp"

#include <sys/inotify.h>
#include <unistd.h>

#include <csignal>
#include <thread>

#include "engine/core.hpp"

static void OnEachWriteIn(const std::string& folder, std::function<void()> tell) {
    const int events = inotify_init1(IN_CLOEXEC);
    check(inotify_add_watch(events, folder.c_str(), IN_CREATE | IN_MODIFY | IN_CLOSE_WRITE | IN_MOVED_TO | IN_DELETE) >=
              0,
          folder, " cannot be watched");
    std::thread([events, tell = std::move(tell)] {
        alignas(inotify_event) char some[4096];
        // One read can bring several events. Each is a header and len bytes of name, so the step
        // differs from event to event.
        for (ssize_t size; (size = read(events, some, sizeof some)) > 0;)
            for (const char* at = some; at < some + size; tell())
                at += sizeof(inotify_event) + reinterpret_cast<const inotify_event*>(at)->len;
    }).detach();
}

void OnEach(Sign sign, const std::string& dataFolder, std::function<void()> tell) {
    if (sign == Frame) world.at(World::Part::Answers, std::move(tell));
    else OnEachWriteIn(sign == WriteOfSave ? dataFolder : dataFolder + "/backend", std::move(tell));
}

void DieAt(Moment moment, const std::string& dataFolder) {
    OnEach(moment.sign, dataFolder, [moment]() mutable {
        // A count of 3 reaches 0 at the third sign. A count of 0 becomes -1 at the first and does
        // not fire.
        if (--moment.count != 0) return;
        if (moment.delay.count() == 0) Die();
        std::thread([delay = moment.delay] {
            std::this_thread::sleep_for(delay);
            Die();
        }).detach();
    });
}

void Die() {
    kill(getpid(), SIGKILL);
    while (true) pause();
}
