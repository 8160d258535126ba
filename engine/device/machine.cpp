/*
 * Answers questions about the computer and hands links and messages to the desktop. Headless runs
 * get fixed answers for memory and battery. A link is checked before another program is started
 * with it, and a message opens a window only if standard error is no terminal.
 */
#include "engine/device/machine.hpp"

#include <SDL_power.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <csignal>
#include <thread>

#include "engine/base/log.hpp"
#include "engine/device/preferences.hpp"
#include "engine/render/notice.hpp"
#include "engine/scene/world.hpp"

std::string Machine::platform() { return Preferences::get("PLATFORM", "Android"); }

int Machine::memory_MB() {
    if (world.headless) return 8192;
    // Multiplied in 64 bits, since the bytes would overflow an int: 4194304 pages of 4096 bytes,
    // shifted right by 20, are 16384 MB.
    static const int found = int(int64_t(sysconf(_SC_PHYS_PAGES)) * sysconf(_SC_PAGE_SIZE) >> 20);
    return found;
}

float Machine::battery() {
    // Stays -1 headless, and is -1 too when SDL cannot tell the charge.
    int percent = -1;
    if (!world.headless) SDL_GetPowerInfo(nullptr, &percent);
    return percent < 0 ? -1.0f : float(percent) / 100;
}

static bool isWebLink(const std::string& link) {
    const bool web = link.starts_with("https://") || link.starts_with("http://");
    return web && std::ranges::all_of(link, [](unsigned char c) { return c > ' ' && c != 127; });
}

bool Machine::openLink(const std::string& link) {
    if (!isWebLink(link)) return logLine("Not opened, for it is no link to a page: ", link), false;
    char program[] = "xdg-open";
    std::string page = link;
    char* words[] = {program, page.data(), nullptr};   // no shell: nothing in the link can become a command
    pid_t opener = 0;
    if (posix_spawnp(&opener, program, nullptr, nullptr, words, environ) != 0)
        return logLine("The desktop offers no way to open ", link), false;
    // Waiting collects the ended child, which would otherwise stay as a zombie. A thread does it
    // so that the game need not stand still.
    std::thread([opener] { waitpid(opener, nullptr, 0); }).detach();   // it may live as long as the browser
    return true;
}

void Machine::tellPlayer(const std::string& message) {
    if (isatty(STDERR_FILENO)) return;
    for (const int end : {SIGHUP, SIGTERM, SIGINT}) std::signal(end, SIG_DFL);   // nobody must press a button first
    notice::show(message);
}
