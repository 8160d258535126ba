/*
 * Passes events to the statistics service, on Android and iOS only. FirebaseEventLog starts a
 * routine on the controller that waits 1.2 s of game time and then logs. Other threads use
 * FirebaseEventLogStatic, which merely queues the name; SendQueuedEvents empties that queue every
 * 5 s and starts the same routine for each name.
 */
#include <mutex>

#include "backend/client/FirebaseManagement.hpp"
#include "engine/device/machine.hpp"
#include "engine/scene/timer.hpp"
#include "match/engine/InGameState_Script.hpp"

namespace {

constexpr float kEventDelay_s = 1.2f, kEventQueueEvery_s = 5;

/// Advert networks answer on threads of their own.
std::mutex eventQueueLock;

bool PlatformSendsEvents() {
    const std::string platform = Machine::platform();
    return platform == "Android" || platform == "iOS";
}

/// Without a controller that can wait for it, an event is dropped: statistics are never worth an error.
InGameState_Script* EventSender() {
    auto* match = InGameState_Script::instance.get();
    return match && match->object().active() && PlatformSendsEvents() ? match : nullptr;
}

}   // namespace

void InGameState_Script::FirebaseEventLog(std::string_view nama) {
    // The routine outlives this call, so it gets a string of its own; the text behind the view may
    // be gone by then.
    if (auto* match = EventSender()) match->start(match->FirebaseEventLogAsync(std::string(nama)));
}

void InGameState_Script::FirebaseEventLog(std::string_view nama, std::string_view param, int value) {
    if (auto* match = EventSender())
        match->start(match->FirebaseEventLogAsync(std::string(nama), std::string(param), value));
}

void InGameState_Script::FirebaseEventLogStatic(std::string_view nama) {
    const std::lock_guard lock(eventQueueLock);
    if (PlatformSendsEvents()) listFirebaseLog.emplace_back(nama);
}

void InGameState_Script::SendQueuedEvents() {
    if (!hasPassed(timeToCheckFirebaseLog, kEventQueueEvery_s)) return;
    std::vector<std::string> names;
    {
        // Swapped out under the lock and started after it, so other threads wait no longer than
        // the swap takes.
        const std::lock_guard lock(eventQueueLock);
        names.swap(listFirebaseLog);
    }
    for (std::string& name : names) start(FirebaseEventLogAsync(std::move(name)));
}

Routine InGameState_Script::FirebaseEventLogAsync(std::string nama) {
    co_await GameSeconds(kEventDelay_s);
    if (PlatformSendsEvents()) FirebaseManagement::LogEvent(nama);
}

Routine InGameState_Script::FirebaseEventLogAsync(std::string nama, std::string param, int value) {
    co_await GameSeconds(kEventDelay_s);
    if (PlatformSendsEvents()) FirebaseManagement::LogEventWithValue(nama, param, value);
}
