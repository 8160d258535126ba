#include "engine/device/preferences.hpp"

#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <map>
#include <memory>
#include <mutex>

#include "engine/base/files.hpp"
#include "engine/device/folders.hpp"
#include "engine/scene/exposed.hpp"
#include "engine/scene/workers.hpp"

// The file: a head with the sum of all that follows, then a line for each value, its name, a tab, the value. Backslash,
// tab and line break stand as \\, \t and \n.

namespace {
constexpr std::string_view kHead = "quarrix preferences 1 ";
constexpr size_t kSumLength = 16;

struct State {
    std::mutex lock;
    std::mutex writing;   // one flush at a time: an older state must not come last
    // Shared with a flush that is on its way: a value is replaced, never changed.
    std::map<std::string, std::shared_ptr<const std::string>, std::less<>> values;
    bool loaded = false;
    bool changed = false;   // since the last flush that reached the disk
    bool writable = true;   // false when the file is there but could not be read: it is not replaced then
    bool damaged = false;
};
State state;

std::string file() { return followed(Folders::data() + "/preferences"); }   // some keep it elsewhere, behind a link
std::string lastGoodFile() { return file() + ".last"; }

std::string sumOf(std::string_view bytes) {   // FNV-1a: finds damage, not forgery
    uint64_t sum = 14695981039346656037u;
    for (const unsigned char c : bytes) sum = (sum ^ c) * 1099511628211u;
    char digits[kSumLength + 1];
    std::snprintf(digits, sizeof digits, "%016llx", static_cast<unsigned long long>(sum));
    return digits;
}

void escape(std::string& out, std::string_view from) {
    while (true) {
        const auto plain = from.substr(0, from.find_first_of("\\\t\n"));
        out += plain;
        if (plain.size() == from.size()) return;
        const char c = from[plain.size()];
        out += c == '\\' ? "\\\\" : c == '\t' ? "\\t" : "\\n";
        from.remove_prefix(plain.size() + 1);
    }
}
std::string unescape(std::string_view from) {
    if (from.find('\\') == from.npos) return std::string(from);
    std::string out;
    out.reserve(from.size());
    for (size_t i = 0; i < from.size(); ++i) {
        if (from[i] != '\\' || i + 1 == from.size()) out += from[i];
        else if (const char c = from[++i]; c == 't') out += '\t';
        else out += c == 'n' ? '\n' : c;
    }
    return out;
}

/// False when the content is damaged: nothing of it is taken then.
bool take(std::string_view content, State& s) {
    if (!content.starts_with(kHead)) return false;
    content.remove_prefix(kHead.size());
    const auto sum = content.substr(0, kSumLength);
    content.remove_prefix(std::min(content.size(), kSumLength + 1));
    if (sumOf(content) != sum) return false;
    while (!content.empty()) {
        const auto line = content.substr(0, content.find('\n'));
        content.remove_prefix(std::min(content.size(), line.size() + 1));
        if (const auto tab = line.find('\t'); tab != line.npos)
            s.values[unescape(line.substr(0, tab))] =
                std::make_shared<const std::string>(unescape(line.substr(tab + 1)));
    }
    return true;
}

void load(State& s) {
    s.loaded = true;
    const auto content = readFile(file());
    if (content && take(*content, s)) return;
    std::error_code unknown;
    s.writable = content || (!std::filesystem::exists(file(), unknown) && !unknown);
    if (!s.writable) return logLine(file(), " cannot be read. Nothing will be saved, so that it stays as it is.");
    if (content) {
        const std::string aside = file() + ".damaged";
        s.damaged = true;
        std::rename(file().c_str(), aside.c_str());
        logLine(file(), " is damaged. It was set aside as ", aside, "; the last good one is taken.");
    }
    if (const auto last = readFile(lastGoodFile()); last && take(*last, s)) s.changed = true;   // to be written again
}

/// The state, read from the disk at its first use, while `lock` holds it.
State& locked(std::unique_lock<std::mutex>& lock) {
    lock = std::unique_lock(state.lock);
    if (!state.loaded) load(state);
    return state;
}

std::shared_ptr<const std::string> find(std::string_view name) {
    std::unique_lock<std::mutex> lock;
    const State& s = locked(lock);
    const auto found = s.values.find(name);
    return found == s.values.end() ? nullptr : found->second;
}

template <class Number>
Number number(std::string_view name, Number missing) {
    const auto found = find(name);
    Number value;
    return found && exposed::parse(*found, value) ? value : missing;
}
}   // namespace

bool Preferences::has(std::string_view name) { return find(name) != nullptr; }

std::string Preferences::get(std::string_view name, std::string_view missing) {
    const auto found = find(name);
    return found ? *found : std::string(missing);
}
int Preferences::getInt(std::string_view name, int missing) { return number(name, missing); }
float Preferences::getFloat(std::string_view name, float missing) { return number(name, missing); }

void Preferences::set(std::string_view name, std::string value) {
    auto fresh = std::make_shared<const std::string>(std::move(value));
    std::unique_lock<std::mutex> lock;
    State& s = locked(lock);
    auto& place = s.values[std::string(name)];
    if (place && *place == *fresh) return;
    place.swap(fresh);
    s.changed = true;
}
void Preferences::set(std::string_view name, int value) { set(name, text(value)); }
void Preferences::set(std::string_view name, float value) { set(name, text(value)); }
void Preferences::remove(std::string_view name) {
    std::unique_lock<std::mutex> lock;
    State& s = locked(lock);
    const auto found = s.values.find(name);
    if (found == s.values.end()) return;
    s.values.erase(found);
    s.changed = true;
}
void Preferences::clear() {
    std::unique_lock<std::mutex> lock;
    State& s = locked(lock);
    if (!s.values.empty()) s.changed = true;
    s.values.clear();
}

bool Preferences::changed() {
    std::unique_lock<std::mutex> lock;
    return locked(lock).changed;
}

/// A second name for the file, which then stays when a new one takes the first. A kill at any point leaves one whole.
static void keepLastGood() {
    if (access(file().c_str(), F_OK) != 0) return;   // set aside: the last good one is needed still
    unlink(lastGoodFile().c_str());
    if (link(file().c_str(), lastGoodFile().c_str()) != 0) logLine(lastGoodFile(), " could not be kept.");
}

bool Preferences::flush() {
    const std::lock_guard one(state.writing);
    std::unique_lock<std::mutex> lock;
    State& s = locked(lock);
    if (!s.changed) return true;
    if (!s.writable) return false;
    const auto values = s.values;
    s.changed = false;
    lock.unlock();

    std::string lines;
    for (const auto& [name, value] : values) {
        escape(lines, name);
        lines += '\t';
        escape(lines, *value);
        lines += '\n';
    }
    keepLastGood();
    if (writeFile(file(), text(kHead, sumOf(lines), '\n', lines))) return true;
    lock.lock();
    s.changed = true;
    return false;
}

void Preferences::save() {
    const auto write = [] { (void)flush(); };   // the log has the reason, and the next save tries again
    if (world.headless) write();
    else giveToWorker(write);
}

void Preferences::finish() { (void)flush(); }

bool Preferences::wereDamaged() {
    std::unique_lock<std::mutex> lock;
    return locked(lock).damaged;
}

bool Preferences::areUnreadable() {
    std::unique_lock<std::mutex> lock;
    return !locked(lock).writable;
}

void Preferences::reload() {
    finish();
    const std::lock_guard lock(state.lock);
    state.values.clear();
    state.loaded = state.changed = state.damaged = false;
    state.writable = true;
}
