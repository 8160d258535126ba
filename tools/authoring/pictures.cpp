/*
 * Works out which pictures the game's records name, and draws those that are out of date.
 * Collection walks the teams, competitions and fixed tables, asks Recipes for each drawing and
 * gathers jobs by path, so that a picture named twice is drawn once. DrawPictures then compares a
 * fingerprint of each job with the sums of the last run, lets several threads draw the differing
 * ones, and writes the new sums. A picture that fails is left out of the sums, which makes the
 * next run try it again.
 */
#include "tools/authoring/pictures.hpp"

#include <algorithm>
#include <atomic>
#include <iostream>
#include <map>
#include <mutex>
#include <sstream>
#include <thread>

#include "engine/base/files.hpp"
#include "engine/base/log.hpp"
#include "engine/base/spelling.hpp"
#include "engine/base/texts.hpp"
#include "tools/authoring/canvas.hpp"

namespace authoring {

namespace fs = std::filesystem;

namespace {
/// Raise it when DrawPicture or Canvas draw the same drawing differently.
constexpr int kDrawnBy = 1;

/// Drawings that need nothing but drawing: all whose names begin so.
struct Drawn {
    // What follows the prefix in a drawing's name goes between path and ending: "cards/theme_x" is
    // shipped from "theme/theme_x.jpg".
    std::string_view drawings, path, ending;
    int width, height;
};
// One prefix may stand in two rows: each avatar is drawn at 400 and again at 50 pixels.
constexpr Drawn kDrawn[] = {
    {"cards/match_frame_", "match_frame/", ".jpg", 960, 480},
    {"cards/theme_", "theme/theme_", ".jpg", 1200, 300},
    {"cards/promo_", "promo/", ".jpg", 400, 240},
    {"cards/quote_", "quote/quote_", ".png", 640, 360},
    {"boards/iklan-", "cache_banner_iklan-", ".png", 1040, 200},   // as the stadium's boards repeat them
    {"avatars/avatar_", "avatar_", ".jpg", 400, 400},
    {"avatars/avatar_", "avatar50_avatar_", ".jpg", 50, 50},
};

/// Team photos that several teams share, with the scene behind the players and shirt, shorts and trim.
struct SharedPhoto {
    std::string_view name, scene;
    std::string_view colours;
};
constexpr SharedPhoto kSharedPhotos[] = {
    {"putih", "stand", "FFFFFF,1D4FB0,C9202E"},     {"biru", "stand", "1D4FB0,FFFFFF,FFC21F"},
    {"merah", "stand", "C9202E,FFFFFF,FFC21F"},     {"kuning", "stand", "FFC21F,1D4FB0,14874A"},
    {"hijau", "stand", "14874A,FFFFFF,FFC21F"},     {"orange", "stand", "F0701C,FFFFFF,1D4FB0"},
    {"lamongan", "coast", "1D4FB0,FFFFFF,FFC21F"},  {"bandung", "volcano", "1D4FB0,FFFFFF,FFC21F"},
    {"kukar", "forest", "FFC21F,1D4FB0,C9202E"},    {"bali", "temple", "C9202E,C9202E,FFC21F"},
    {"gresik", "coast", "FFC21F,FFE58A,14235C"},    {"jakarta", "city", "F0701C,C9202E,1D1A22"},
    {"jayapura", "forest", "1D1A22,1D1A22,C9202E"}, {"malang", "volcano", "1D4FB0,FFFFFF,FFC21F"},
    {"surabaya", "city", "14874A,FFFFFF,FFC21F"},
};

/// Spectators, mostly in the colours given.
struct CrowdColours {
    std::string_view name, colours;
};
constexpr CrowdColours kCrowds[] = {
    {"default", "C9202E,F0F0F0,F0B030"}, {"biru", "1D4FB0,4BB2E6,F0F0F0"},  {"gresik", "FFC21F,14235C,FFE58A"},
    {"hijau", "14874A,F0F0F0,FFC21F"},   {"hitam", "1D1A22,8A8F99,C9202E"}, {"merah", "C9202E,A01B27,F0F0F0"},
    {"putih", "F0F0F0,FFFFFF,B9BEC8"},
};

// The key is the field of the team's record that names the picture at home; AddKit appends
// "_tandang" for the away kit.
struct KitPart {
    std::string_view key;
    std::string (Recipes::*recipe)(const Table::Row&) const;
    int width, height;
};
// The shirt's key and size are relied on elsewhere: AddKit knows the shirt by its key, and
// DrawPicture's fixed pixel positions belong to 1024 by 440.
constexpr KitPart kKitParts[] = {
    {"seragam_baju", &Recipes::Shirt, 1024, 440},
    {"seragam_celana", &Recipes::Shorts, 614, 287},
    {"seragam_kaoskaki", &Recipes::Socks, 184, 410},
    {"seragam_sepatu", &Recipes::Boots, 379, 143},
};

/// Collects the pictures. Records may share one, but then all must mean the same.
class Collection {
public:
    // Keeps references, so both must outlive the collection.
    Collection(const Catalogue& catalogue, const Recipes& recipes) : catalogue_(catalogue), recipes_(recipes) {}
    std::vector<PictureJob> All();

private:
    void Add(std::string path, std::string drawing, int width, int height, bool bleeds = false);
    void AddTeam(const std::string& id, const Record& team);
    void AddKit(const Record& team, const Table::Row& kit);
    void AddCompetition(const std::string& id, const Record& match);
    void AddDrawn();

    const Catalogue& catalogue_;
    const Recipes& recipes_;
    // Keyed by path as records name it. Being sorted, it also gives the jobs the same order in
    // each run.
    std::map<std::string, PictureJob> jobs_;
};

/// A fault in a row names the team or competition that has it.
void For(std::string_view whom, const auto& add) {
    try {
        add();
    } catch (const std::exception& problem) {
        fail(whom, ": ", problem.what());
    }
}

// Moves the jobs out of the map at the end, so a collection can be asked once.
std::vector<PictureJob> Collection::All() {
    for (auto writer : Catalogue::kTeamWriters)
        for (const auto& [id, team] : catalogue_.Teams(writer)) For("team " + id, [&] { AddTeam(id, team); });
    for (auto writer : Catalogue::kCompetitionWriters)
        for (const auto& [id, match] : catalogue_.Competitions(writer))
            For("competition " + id, [&] { AddCompetition(id, match); });
    for (const auto& photo : kSharedPhotos)
        Add(text("team_foto/", photo.name, ".png"), recipes_.Photo(photo.scene, splitAt(photo.colours, ",")), 640, 360);
    for (const auto& crowd : kCrowds)
        Add(text("penonton/penonton_", crowd.name, ".jpg"), recipes_.Crowd(splitAt(crowd.colours, ",")), 640, 160);
    AddDrawn();
    Add("stadium.png", recipes_.parts["stadium"].whole(), 1280, 800);   // which the window shows first
    std::vector<PictureJob> all;
    for (auto& [path, job] : jobs_) all.push_back(std::move(job));
    return all;
}

// The first job for a path stays. A repeat with the same drawing is dropped, and its size and
// bleeds are not compared, so callers must give one path one size. A repeat with another drawing
// fails.
void Collection::Add(std::string path, std::string drawing, int width, int height, bool bleeds) {
    const auto there = jobs_.find(path);
    if (there == jobs_.end()) jobs_[path] = {path, std::move(drawing), width, height, bleeds};
    else check(there->second.drawing == drawing, path, " is named for two different pictures");
}

// The team must have a row in both the teams and the crests table under its id. One crest drawing
// serves the logo and its thumbnail: "team/team_bali.png" also yields
// "thumb50_team/team_bali.png".
void Collection::AddTeam(const std::string& id, const Record& team) {
    const auto& row = catalogue_.teams.find("id", id);
    const auto& crest = recipes_.crests.find("id", id);
    const std::string logo = team.text("logo"), drawn = recipes_.Crest(crest);
    Add(logo, drawn, 512, 512);
    Add("thumb50_" + logo, drawn, 50, 50);
    if (team.has("koreo")) Add(team.text("koreo"), recipes_.Choreography(crest), 700, 700);
    // Names that begin otherwise are not the team's own band; the "theme/theme_" ones, for
    // instance, come from kDrawn.
    if (team.text("bg_theme").starts_with("theme/tim_"))
        Add(team.text("bg_theme"), recipes_.TitleBand(crest), 1200, 300);
    for (const auto& kit : recipes_.kits) {
        if (kit["id"] != id) continue;
        AddKit(team, kit);
        // A team's own photo shows the home kit and needs a scene. A team without one gets no
        // photo here, and may name one of kSharedPhotos.
        if (kit["side"] != "home" || !row.has("scene")) continue;
        // The order is shirt, shorts, trim, as in kSharedPhotos. The shirt therefore needs at
        // least three colours and the shorts one: shirt "A,B,C" with shorts "D" gives A, D, C.
        const auto shirt = splitAt(kit["shirt_colours"], ","), shorts = splitAt(kit["shorts_colours"], ",");
        Add(team.text("foto"), recipes_.Photo(row["scene"], {shirt[0], shorts[0], shirt[2]}), 640, 360);
    }
}

// Any side but "away" is taken as home. For an away shirt the path is read from
// "seragam_baju_tandang".
void Collection::AddKit(const Record& team, const Table::Row& kit) {
    for (const auto& part : kKitParts)
        Add(team.text(text(part.key, kit["side"] == "away" ? "_tandang" : "")), (recipes_.*part.recipe)(kit),
            part.width, part.height, part.key == "seragam_baju");
}

void Collection::AddCompetition(const std::string& id, const Record& match) {
    Add(LogoPath(match), recipes_.Trophy(recipes_.trophies.find("id", id)), 512, 512);
}

void Collection::AddDrawn() {
    // The search goes on after a match, since a drawing may belong to several kinds:
    // "avatars/avatar_x" gives "avatar_x.jpg" and "avatar50_avatar_x.jpg".
    for (const auto& kind : kDrawn)
        for (const auto& [name, drawing] : recipes_.parts)
            if (name.starts_with(kind.drawings))
                Add(text(kind.path, std::string_view(name).substr(kind.drawings.size()), kind.ending), drawing.whole(),
                    kind.width, kind.height);
}

void DrawPicture(const PictureJob& job, const fs::path& file) {
    Canvas picture(job.width, job.height);
    picture.draw(job.drawing);
    // This has to come between drawing and saving. The positions are pixels of the shirt in
    // kKitParts, with 440 its full height and 1024 its full width, so another size or layout needs
    // other numbers.
    if (job.bleeds) {
        // On the figure's texture the shirt's parts lie apart. Their edges run on into the gaps, or smoothed pictures
        // show the clear ground as a thin line at the seams.
        picture.spreadColumn(613, 614, 624, 0, 440);
        picture.spreadColumn(635, 625, 635, 0, 205);
        picture.spreadRow(204, 205, 215, 625, 1024);
    }
    picture.save(file);
}

// Covers what decides the pixels: the drawing code's number, size, bleeds and the SVG. The path is
// left out because the sums are already kept by name.
std::string SumOf(const PictureJob& job) {
    return text(fingerprint(text(kDrawnBy, ' ', job.width, 'x', job.height, job.bleeds, job.drawing)));
}

std::map<std::string, std::string> ReadSums(const fs::path& file) {
    std::map<std::string, std::string> sums;
    // Without sums from an earlier run each picture counts as new.
    if (!fs::exists(file)) return sums;
    std::istringstream lines(requireFile(file));
    // Name and sum are parted by white space, so a shipped name must not contain any.
    for (std::string name, sum; lines >> name >> sum;) sums[name] = sum;
    return sums;
}
}   // namespace

// Files and sums are kept under this flat name, so paths have to stay distinct once '/' has become
// '_'.
std::string ShippedName(std::string path) {
    std::ranges::replace(path, '/', '_');
    return path;
}

std::string LogoPath(const Record& competition) {
    const std::string logo = competition.text("logo");
    return logo.ends_with(".png") ? logo : logo + ".png";
}

std::vector<PictureJob> AllPictures(const Catalogue& catalogue, const Recipes& recipes) {
    return Collection(catalogue, recipes).All();
}

void DrawPictures(const std::vector<PictureJob>& jobs, const fs::path& shipped, const fs::path& sumsFile) {
    const auto before = ReadSums(sumsFile);
    std::map<std::string, std::string> sums;
    std::vector<const PictureJob*> changed;
    for (const auto& job : jobs) {
        const std::string name = ShippedName(job.path), sum = SumOf(job);
        const auto old = before.find(name);
        // The file is looked for as well, so a picture deleted by hand comes back although its sum
        // is unchanged.
        if (old == before.end() || old->second != sum || !fs::exists(shipped / name)) changed.push_back(&job);
        sums[name] = sum;
    }
    // Goes by the old sums and not by the folder's content, so files that this tool never recorded
    // stay.
    for (const auto& [name, sum] : before)
        if (!sums.contains(name)) fs::remove(shipped / name);

    // Hands out the work: each increment gives a thread an index no other thread gets, so a slow
    // picture does not hold up the rest.
    std::atomic<size_t> next = 0;
    std::mutex problemsLock;
    std::string problems;
    const auto work = [&] {
        for (size_t i; (i = next++) < changed.size();) {
            const std::string name = ShippedName(changed[i]->path);
            try {
                DrawPicture(*changed[i], shipped / name);
            } catch (const std::exception& problem) {
                // The lock guards both problems and sums, which all workers share. An exception
                // must not leave the thread, as that would end the program.
                const std::lock_guard lock(problemsLock);
                problems += text(name, ": ", problem.what(), '\n');
                sums.erase(name);
            }
        }
    };
    std::vector<std::jthread> workers;
    // hardware_concurrency may return 0 when it does not know, and at least one worker is needed.
    for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i) workers.emplace_back(work);
    workers.clear();   // waits for them

    // With the workers joined, sums and problems can be used without the lock.
    std::string lines;
    for (const auto& [name, sum] : sums) lines += text(name, ' ', sum, '\n');
    // Written before the check below, so that one failed picture does not make the next run draw
    // the good ones again.
    WriteFile(sumsFile, lines);
    std::cout << jobs.size() << " pictures, " << changed.size() << " drawn\n";
    check(problems.empty(), problems);
}

}   // namespace authoring
