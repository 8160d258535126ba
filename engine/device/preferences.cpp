#include "engine/device/preferences.hpp"

#include <unistd.h>

#include <algorithm>
#include <charconv>
#include <cstdio>
#include <map>
#include <memory>
#include <mutex>

#include "engine/device/files.hpp"
#include "engine/scene/log.hpp"

// The file: a head with the sum of all that follows, then an entry a line, "name=value". Line feeds, backslashes and
// the "=" of names are written as \n, \\ and \e.

namespace {
constexpr std::string_view kHead = "quarrix preferences 1 ";
constexpr size_t kSumLength = 16;

struct State {
    std::mutex lock;
    std::mutex writing;   // one flush at a time, so that an older text never replaces a newer one
    // Shared with a flush that is on its way: a value is replaced, never changed.
    std::map<std::string, std::shared_ptr<const std::string>, std::less<>> values;
    bool loaded = false, changed = false, damaged = false;
};
State& state() {
    static State state;
    return state;
}

std::string fileOf() { return dataFolder() + "preferences"; }

std::string sumOf(std::string_view bytes) {   // FNV-1a: tells damage, not forgery
    uint64_t sum = 14695981039346656037u;
    for (const unsigned char c : bytes) sum = (sum ^ c) * 1099511628211u;
    char digits[kSumLength + 1];
    std::snprintf(digits, sizeof digits, "%016llx", static_cast<unsigned long long>(sum));
    return digits;
}

void appendEscaped(std::string& out, std::string_view part, bool isName) {
    while (!part.empty()) {
        const auto plain = part.find_first_of(isName ? "\\\n=" : "\\\n");
        out += part.substr(0, plain);
        if (plain == part.npos) return;
        out += part[plain] == '\\' ? "\\\\" : part[plain] == '\n' ? "\\n" : "\\e";
        part.remove_prefix(plain + 1);
    }
}

std::string unescaped(std::string_view part) {
    std::string out;
    while (true) {
        const auto mark = part.find('\\');
        out += part.substr(0, mark);
        if (mark == part.npos || mark + 1 == part.size()) return out;
        const char kind = part[mark + 1];
        out += kind == 'n' ? '\n' : kind == 'e' ? '=' : kind;
        part.remove_prefix(mark + 2);
    }
}

/// False when the text is damaged: nothing is taken from it then.
bool parse(std::string_view file, State& s) {
    if (!file.starts_with(kHead)) return false;
    file.remove_prefix(kHead.size());
    if (file.size() <= kSumLength || file[kSumLength] != '\n') return false;
    const auto sum = file.substr(0, kSumLength);
    file.remove_prefix(kSumLength + 1);
    if (sumOf(file) != sum) return false;
    while (!file.empty()) {
        const auto line = file.substr(0, file.find('\n'));
        file.remove_prefix(std::min(file.size(), line.size() + 1));
        const auto equals = line.find('=');
        if (equals == line.npos) continue;
        s.values[unescaped(line.substr(0, equals))] =
            std::make_shared<const std::string>(unescaped(line.substr(equals + 1)));
    }
    return true;
}

void load(State& s) {   // under its lock
    s.loaded = true;
    const std::string path = fileOf();
    const auto file = readFile(path);
    if (file && parse(*file, s)) return;
    if (file) {
        s.damaged = true;
        const std::string aside = path + ".damaged";
        std::rename(path.c_str(), aside.c_str());
        logLine(path, " is damaged: set aside as ", aside, ", the last good one is taken");
    }
    const auto last = readFile(path + ".last");
    if (last && parse(*last, s)) s.changed = true;   // so that the next flush makes it the current one again
}

State& loaded(std::unique_lock<std::mutex>& lock) {
    State& s = state();
    lock = std::unique_lock(s.lock);
    if (!s.loaded) load(s);
    return s;
}

std::shared_ptr<const std::string> find(std::string_view name) {
    std::unique_lock<std::mutex> lock;
    State& s = loaded(lock);
    const auto found = s.values.find(name);
    return found == s.values.end() ? nullptr : found->second;
}

template <class Number>
Number numberOf(std::string_view name, Number otherwise) {
    const auto value = find(name);
    Number number;
    if (!value) return otherwise;
    const auto end = value->data() + value->size();
    const auto result = std::from_chars(value->data(), end, number);
    return result.ec == std::errc() && result.ptr == end ? number : otherwise;
}
}   // namespace

bool Preferences::has(std::string_view name) { return find(name) != nullptr; }
std::string Preferences::getText(std::string_view name, std::string_view otherwise) {
    const auto value = find(name);
    return value ? *value : std::string(otherwise);
}
int Preferences::getInt(std::string_view name, int otherwise) { return numberOf(name, otherwise); }
float Preferences::getFloat(std::string_view name, float otherwise) { return numberOf(name, otherwise); }

void Preferences::set(std::string_view name, std::string value) {
    auto shared = std::make_shared<const std::string>(std::move(value));
    std::unique_lock<std::mutex> lock;
    State& s = loaded(lock);
    auto& place = s.values[std::string(name)];
    if (place && *place == *shared) return;
    place.swap(shared);
    s.changed = true;
}
void Preferences::set(std::string_view name, int value) { set(name, text(value)); }
void Preferences::set(std::string_view name, float value) { set(name, text(value)); }

void Preferences::remove(std::string_view name) {
    std::unique_lock<std::mutex> lock;
    State& s = loaded(lock);
    const auto found = s.values.find(name);
    if (found == s.values.end()) return;
    s.values.erase(found);
    s.changed = true;
}

bool Preferences::changed() {
    std::unique_lock<std::mutex> lock;
    return loaded(lock).changed;
}

std::string Preferences::flush() {
    const std::lock_guard oneAtATime(state().writing);
    std::unique_lock<std::mutex> lock;
    State& s = loaded(lock);
    if (!s.changed) return {};
    const auto values = s.values;
    const std::string path = fileOf();
    s.changed = false;
    lock.unlock();

    std::string body;
    for (const auto& [name, value] : values) {
        appendEscaped(body, name, true);
        body += '=';
        appendEscaped(body, *value, false);
        body += '\n';
    }
    // The link keeps the old file when the new one takes its name. A kill between the steps leaves at least one whole.
    const std::string last = path + ".last";
    if (access(path.c_str(), F_OK) == 0) {
        unlink(last.c_str());
        if (link(path.c_str(), last.c_str()) != 0) logLine(last, " could not be kept");
    }
    auto problem = writeFile(path, text(kHead, sumOf(body), '\n', body));
    if (!problem.empty()) {
        lock.lock();
        s.changed = true;
    }
    return problem;
}

bool Preferences::wasDamaged() {
    std::unique_lock<std::mutex> lock;
    return loaded(lock).damaged;
}

void Preferences::reload() {
    State& s = state();
    const std::lock_guard lock(s.lock);
    s.values.clear();
    s.loaded = s.changed = s.damaged = false;
}
