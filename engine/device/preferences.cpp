#include "engine/device/preferences.hpp"

#include <atomic>
#include <filesystem>
#include <map>
#include <mutex>
#include <optional>

#include "engine/device/files.hpp"
#include "engine/device/folders.hpp"
#include "engine/scene/exposed.hpp"
#include "engine/scene/workers.hpp"

// The file: a line for each value, its name, a tab, the value. Backslash, tab and line break stand as \\, \t and \n.

namespace {
std::map<std::string, std::string, std::less<>> values;
bool loaded = false;
std::atomic<bool> changed = false;   // since the last save that reached the disk
bool writable = true;   // false when the file is there but could not be read: it is not replaced then

std::mutex waitingLock, writingLock;
struct Writing {
    std::string file, content;
};
std::optional<Writing> waiting;   // only the newest is of interest

void escape(std::string& out, std::string_view from) {
    for (const char c : from) {
        if (c == '\\') out += "\\\\";
        else if (c == '\t') out += "\\t";
        else if (c == '\n') out += "\\n";
        else out += c;
    }
}
std::string unescape(std::string_view from) {
    std::string out;
    out.reserve(from.size());
    for (size_t i = 0; i < from.size(); ++i) {
        if (from[i] != '\\' || i + 1 == from.size()) out += from[i];
        else if (const char c = from[++i]; c == 't') out += '\t';
        else out += c == 'n' ? '\n' : c;
    }
    return out;
}

std::string file() { return Folders::data() + "/preferences"; }

void load() {
    if (loaded) return;
    loaded = true;
    const auto content = readFile(file());
    writable = content || !std::filesystem::exists(file());
    if (!writable) logLine(file(), " cannot be read. Nothing will be saved, so that it stays as it is.");
    for (std::string_view rest = content ? std::string_view(*content) : ""; !rest.empty();) {
        const auto line = rest.substr(0, rest.find('\n'));
        rest.remove_prefix(std::min(rest.size(), line.size() + 1));
        if (const auto tab = line.find('\t'); tab != line.npos)
            values[unescape(line.substr(0, tab))] = unescape(line.substr(tab + 1));
        else logLine(file(), ": a line without a value, skipped");
    }
}

template <class Number>
Number number(std::string_view name, Number missing) {
    load();
    const auto found = values.find(name);
    Number value;
    return found != values.end() && exposed::parse(found->second, value) ? value : missing;
}

void writeNewest() {
    std::lock_guard one(writingLock);   // a worker with an older state must not come last
    std::optional<Writing> newest;
    {
        std::lock_guard guard(waitingLock);
        newest.swap(waiting);
    }
    if (newest && !writeFile(newest->file, newest->content)) changed = true;   // the next save tries again
}
}   // namespace

bool Preferences::has(std::string_view name) { return load(), values.contains(name); }

std::string Preferences::get(std::string_view name, std::string_view missing) {
    load();
    const auto found = values.find(name);
    return found == values.end() ? std::string(missing) : found->second;
}
int Preferences::getInt(std::string_view name, int missing) { return number(name, missing); }
float Preferences::getFloat(std::string_view name, float missing) { return number(name, missing); }

void Preferences::set(std::string_view name, std::string_view value) {
    load();
    const auto found = values.find(name);
    if (found != values.end() && found->second == value) return;
    values.insert_or_assign(std::string(name), std::string(value));
    changed = true;
}
void Preferences::set(std::string_view name, int value) { set(name, text(value)); }
void Preferences::set(std::string_view name, float value) { set(name, text(value)); }
void Preferences::remove(std::string_view name) {
    load();
    const auto found = values.find(name);
    if (found == values.end()) return;
    values.erase(found);
    changed = true;
}
void Preferences::clear() {
    load();
    if (!values.empty()) changed = true;
    values.clear();
}

void Preferences::save() {
    if (!changed || !writable) return;
    changed = false;
    Writing now{file(), {}};
    for (const auto& [name, value] : values) {
        escape(now.content, name);
        now.content += '\t';
        escape(now.content, value);
        now.content += '\n';
    }
    {
        std::lock_guard guard(waitingLock);
        waiting = std::move(now);
    }
    if (world.headless) writeNewest();
    else giveToWorker(writeNewest);
}

void Preferences::finish() {
    save();
    writeNewest();   // waits for a worker that is at it
}

void Preferences::reload() {
    finish();
    values.clear();
    loaded = changed = false;
}
