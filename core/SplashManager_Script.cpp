/*
 * Shows one toast at a time and feeds it from a queue of notices when the screen is quiet. Show
 * only records the request; onUpdate starts the routine that opens the window, counts the visible
 * time and hides it. Notices take the same path through toast(), and isNoticeUp marks that the
 * current toast is one of them. Times are real seconds, so a slowed or stopped game doesn't hold a
 * toast.
 */
#include "core/SplashManager_Script.hpp"

#include <algorithm>

#include "config/Bahasa.hpp"
#include "config/BahasaManager_Script.hpp"
#include "engine/ui/widgets.hpp"

constexpr float kUsual_s = 3, kOpensAfter_s = 0.1f, kLonger_s = 3.5f;
constexpr float kBeforeNotice_s = 1, kNotice_s = 8, kNoticeRead_s = 3;

static auto toastExposed =
    Exposed<SplashManager_Script>("SplashManager_Script").FIELD(window).FIELD(textMessage).FIELD(message);

void SplashManager_Script::Show(std::string_view pesan, float val) {
    message = pesan;
    // Takes the mark from a notice this toast replaces, so its time isn't counted as the notice's
    // reading time.
    isNoticeUp = false;
    showSplash = true;
    timeToHide = 0;
    delay = additional = val == 0 ? kUsual_s : val;
}

void SplashManager_Script::Hide() {
    window->setActive(false);
    showSplash = false;
}

void SplashManager_Script::Notify(std::string_view key) {
    // A key that is already waiting is not queued twice.
    if (std::ranges::count(notices, key) == 0) notices.emplace_back(key);
}

/// A notice stays first in the line until it has been read: when another toast takes its place, it comes again.
void SplashManager_Script::ShowNextNotice() {
    // Three visible seconds count as read, though the notice stays up for eight. Replaced after
    // two, it remains at the front of the queue.
    if (isNoticeUp && window->active() && timeToHide >= kNoticeRead_s) {
        isNoticeUp = false;
        notices.pop_front();
    }
    const auto* languages = BahasaManager_Script::instance.get();
    const bool quiet = languages && languages->isLoadedCompletely && !showSplash && !window->active();
    // Any toast resets the count, so a notice needs a full second of unbroken quiet.
    quiet_s = quiet ? quiet_s + Clock::realDelta : 0;
    if (notices.empty() || quiet_s < kBeforeNotice_s) return;
    toast(notices.front(), kNotice_s);
    // Has to follow toast(), because Show clears this mark.
    isNoticeUp = true;
    quiet_s = 0;   // the window opens a moment later
}

void SplashManager_Script::onUpdate() {
    ShowNextNotice();
    if (showSplash) {
        // Cleared first, so one request starts the routine once and not again in the next frame.
        showSplash = false;
        start(ShowAsync());
    }
    if (!window->active()) return;
    timeToHide += Clock::realDelta;
    // A delay of -1 is left behind by the last hiding. If the window is active again without a new
    // Show, it stays for additional + 3.5 seconds: 6.5 after a usual toast.
    if (timeToHide < (delay > 0 ? delay : additional + kLonger_s)) return;
    Hide();
    delay = -1;
}

Routine SplashManager_Script::ShowAsync() {
    co_await RealSeconds(kOpensAfter_s);
    window->setActive(true);
    textMessage->text(message);   // the newest one, whoever asked
}

void toast(std::string_view key, float seconds) {
    SplashManager_Script::instance->Show(Bahasa::Translate(key), seconds);
}
