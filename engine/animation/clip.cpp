/*
 * Holds one library of motion clips under keys of the form "figure/name" and answers questions
 * about them. load() and loadText() pass table texts through a ClipReader to take(), which stores
 * the clips and then links hubs and ways to them; load() also compares the result with names.txt.
 * A Clip starts as a bare table: the first question that needs postures, contacts or travel bakes
 * it, once, on whichever thread asks. The library owns the clips and hands out plain pointers, so
 * clear() ends the life of what they point to.
 */
#include "engine/animation/clip.hpp"

#include <algorithm>
#include <filesystem>
#include <map>
#include <mutex>
#include <set>
#include <sstream>

#include "engine/animation/clip_bake.hpp"
#include "engine/animation/clip_table.hpp"
#include "engine/base/files.hpp"
#include "engine/base/log.hpp"
#include "engine/scene/exposed.hpp"
#include "engine/scene/loader.hpp"
#include "engine/scene/workers.hpp"

// The flag and its result live together so that baked() can fill them from a const Clip, on a
// worker or in a frame.
struct Clip::Baked {
    std::once_flag once;
    BakedClip clip;
};

Clip::Clip(std::shared_ptr<const ClipTable> table) : table_(std::move(table)), baked_(std::make_unique<Baked>()) {}
Clip::~Clip() = default;
const std::string& Clip::name() const { return table_->name; }
float Clip::length_s() const { return table_->length_s; }
bool Clip::loops() const { return table_->loops; }
// Forward and sideways speed combine as a hypotenuse: 3 and 4 m/s over 0.5 s give 2.5 m.
float Clip::stride_m() const { return std::hypot(table_->speed, table_->side) * table_->length_s; }
float Clip::turned_deg() const { return baked().clip.turned_deg; }
const std::string& Clip::pace() const { return table_->pace; }
bool Clip::sided() const { return table_->sided; }
std::span<const Contact> Clip::contacts() const { return baked().clip.contacts; }

bool Clip::follows(std::string_view before) const {
    return std::ranges::any_of(table_->after, [&](const std::string& name) {
        // Text after the first star is compared letter by letter, so a name has one wildcard at
        // most.
        const size_t star = name.find('*');
        if (star == std::string::npos) return before == name;
        const std::string_view begins = std::string_view(name).substr(0, star);
        const std::string_view ends = std::string_view(name).substr(star + 1);
        // Without the size check both ends could share letters: "ab*ba" would accept "aba".
        return before.size() >= begins.size() + ends.size() && before.starts_with(begins) && before.ends_with(ends);
    });
}

const Clip::Baked& Clip::baked() const {
    // A second thread that asks meanwhile waits here until the postures are complete.
    std::call_once(baked_->once, [this] { baked_->clip = bake(*table_); });
    return *baked_;
}

Posture Clip::at(float time) const {
    const auto& postures = baked().clip.postures;
    const float last = float(postures.size() - 1);
    // A loop at 1.25 shows 0.25, and at exactly 1 its first posture, which the baking made equal
    // to the last.
    const float place = (table_->loops ? time - std::floor(time) : std::clamp(time, 0.0f, 1.0f)) * last;
    // At time 1 with 61 postures, place is 60; i stays at 59 with a share of 1, so i + 1 remains
    // inside.
    const int i = std::min(int(place), int(last) - 1);
    return mix(postures[i], postures[i + 1], place - float(i));
}

Vec3 Clip::travelled(float time) const {
    const auto& way = baked().clip.travelled;
    // Empty for a clip whose forward row does not change. Time is clamped for loops too, so
    // further rounds add no way here.
    if (way.empty()) return {};
    const float place = std::clamp(time, 0.0f, 1.0f) * float(way.size() - 1);
    const int i = std::min(int(place), int(way.size()) - 2);
    return mix(way[i], way[i + 1], place - float(i));
}

// ---- all clips ------------------------------------------------------------------------------------------------------

namespace {
struct Library {
    std::map<std::string, std::unique_ptr<Clip>, std::less<>> clips;   // by "figure/name"
    std::map<std::string, std::vector<HubPlace>, std::less<>> hubs;
    std::map<const Clip*, std::vector<const Clip*>> ways;
} library;

/// names.txt: a figure, a clip and the longest time that the rules wait for it, in seconds.
struct Wanted {
    std::string figure, name;
    float longest_s = 12;
};

std::vector<Wanted> readNames(std::string_view all) {
    std::vector<Wanted> names;
    std::istringstream lines{std::string(all)};
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line.substr(0, line.find('#')));
        Wanted wanted;
        std::string longest;
        // Blank lines, pure remarks and lines with a single word fall out here; without a third
        // word the 12 s stay.
        if (!(words >> wanted.figure >> wanted.name)) continue;
        if (words >> longest) exposed::parse(longest, wanted.longest_s);
        names.push_back(wanted);
    }
    return names;
}

void take(ClipReader& reader, std::vector<std::string>& problems) {
    // Clips come first, because hubs and ways look them up by name below.
    for (auto& [key, table] : reader.build()) library.clips[key] = std::make_unique<Clip>(table);
    for (const auto& hub : reader.hubs) {
        auto& places = library.hubs[hub.figure];
        // A later hub for the same figure replaces the earlier one; ways further down add up
        // instead.
        places.clear();
        for (const auto& [position, name] : hub.places) {
            if (const Clip* clip = Clips::find(hub.figure, name)) places.push_back({position, clip});
            else problems.push_back(text("hub of ", hub.figure, ": there is no clip \"", name, "\""));
        }
    }
    for (const auto& [figure, name, others] : reader.ways)
        for (const std::string& other : others) {
            const Clip *clip = Clips::find(figure, name), *way = Clips::find(figure, other);
            if (clip && way) library.ways[clip].push_back(way);
            else problems.push_back(text("ways of ", name, ": there is no clip \"", clip ? other : name, "\""));
        }
    problems.insert(problems.end(), reader.problems.begin(), reader.problems.end());
}

void compare(const std::vector<Wanted>& names, std::vector<std::string>& problems) {
    std::set<const Clip*> asked;
    for (const auto& [figure, places] : library.hubs)
        for (const HubPlace& place : places) asked.insert(place.clip);
    // What a hub or a way uses counts as asked for and needs no line in names.txt.
    for (const auto& [clip, others] : library.ways) asked.insert(others.begin(), others.end());
    for (const Wanted& wanted : names) {
        const auto found = library.clips.find(text(wanted.figure, "/", wanted.name));
        const Clip* clip = found != library.clips.end() ? found->second.get() : Clips::find(wanted.figure, wanted.name);
        asked.insert(clip);
        if (!clip)
            problems.push_back(
                text("no clip \"", wanted.name, "\" for ", wanted.figure, ", though names.txt asks for it"));
        else if (clip->length_s() > wanted.longest_s)
            problems.push_back(text("clip \"", wanted.name, "\" of ", wanted.figure, " lasts ", clip->length_s(),
                                    " s, the rules wait ", wanted.longest_s));
    }
    for (const auto& [key, clip] : library.clips)
        if (!asked.contains(clip.get()))
            problems.push_back(
                text("clip \"", key, "\" has no line in names.txt: misspelt, or below another \"figure\" line?"));
}
}   // namespace

std::vector<std::string> Clips::load(const std::string& folder) {
    clear();
    std::vector<std::filesystem::path> files;
    std::error_code none;
    // With the error code a missing folder yields no files instead of an exception, and is
    // reported below.
    for (const auto& file : std::filesystem::directory_iterator(folder, none))
        if (file.path().extension() == ".txt" && file.path().filename() != "names.txt") files.push_back(file.path());
    // The directory's own order is unspecified; sorting makes the order of reading the same
    // everywhere.
    std::ranges::sort(files);
    std::vector<std::string> problems;
    if (files.empty()) problems.push_back("there are no clips in " + folder);
    ClipReader reader;
    for (const auto& file : files) reader.add(file.filename().string(), readFile(file).value_or(""));
    take(reader, problems);
    compare(readNames(readFile(folder + "/names.txt").value_or("")), problems);
    for (const std::string& problem : problems) logLine("Clips: ", problem);
    return problems;
}

// Adds to what is loaded, without clear(), the comparison with names.txt or the log.
std::vector<std::string> Clips::loadText(std::string_view file, std::string_view text) {
    std::vector<std::string> problems;
    ClipReader reader;
    reader.add(file, text);
    take(reader, problems);
    return problems;
}

void Clips::clear() {
    finishWorkers();   // they may still be at work on one
    library = {};
}

void Clips::ready() {
    if (!library.clips.empty()) return;
    load(SceneFile::assetsFolder() + "/clips");
    if (world.headless) return;   // there each is worked out when it is first played
    giveToWorker([] {
        // The contacts are thrown away: asking for them bakes the clip. If two jobs meet on one
        // clip, call_once lets one work and the other wait.
        for (const auto& [key, clip] : library.clips) clip->contacts();
    });
    for (const auto& [key, clip] : library.clips) giveToWorker([clip = clip.get()] { clip->contacts(); });
}

// For "keeper" and "dive" it tries "keeper/dive", then "player/dive"; null when neither exists.
const Clip* Clips::find(std::string_view figure, std::string_view name) {
    for (std::string_view whose : {figure, std::string_view("player")})
        if (const auto found = library.clips.find(text(whose, "/", name)); found != library.clips.end())
            return found->second.get();
    return nullptr;
}

std::span<const HubPlace> Clips::hub(std::string_view figure) {
    // A figure whose hub exists but is empty gets that empty one, not the player's.
    for (std::string_view whose : {figure, std::string_view("player")})
        if (const auto found = library.hubs.find(whose); found != library.hubs.end()) return found->second;
    return {};
}

std::span<const Clip* const> Clips::ways(const Clip& clip) {
    const auto found = library.ways.find(&clip);
    return found != library.ways.end() ? std::span<const Clip* const>(found->second) : std::span<const Clip* const>();
}

std::vector<Clips::Entry> Clips::all() {
    std::vector<Entry> entries;
    for (const auto& [key, clip] : library.clips) entries.push_back({key.substr(0, key.find('/')), clip.get()});
    return entries;
}
