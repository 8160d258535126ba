/*
 * Turns the rows of the team and kit tables into records, derives the number colours of each shirt
 * from them and counts the teams without eleven names. Teams picks the rows of one writer and has
 * Team build each record; ShirtNumbers goes through Teams again, so that it uses the very shirt
 * paths the records hold. The keys are set in a deliberate order, which the table of moved keys
 * then changes for single teams.
 */
#include <algorithm>
#include <iostream>

#include "engine/base/log.hpp"
#include "engine/base/texts.hpp"
#include "tools/authoring/catalogue.hpp"

namespace authoring {

namespace {
/// Records that keep a key at another place than all others: files and games that know the old order stay equal.
struct Moved {
    int team;
    std::string_view key, behind;
};
constexpr Moved kMoved[] = {
    {1, "warna_cawan", "warna_theme"}, {5, "warna_cawan", "warna_theme"}, {32, "warna_cawan", "warna_theme"},
    {7, "penonton", "foto"},           {10, "penonton", "foto"},          {13, "penonton", "foto"},
    {134, "koreo_tipe", "stadium"},    {135, "koreo_tipe", "warna"},
};

struct KitPart {
    std::string_view key, folder;
};
// The order counts: the names in a kit's "files" cell are matched to these parts by position.
constexpr KitPart kKitParts[] = {
    {"seragam_baju", "baju"},
    {"seragam_celana", "celana"},
    {"seragam_kaoskaki", "kaoskaki"},
    {"seragam_sepatu", "sepatu"}};
}   // namespace

RecordBook Catalogue::Teams(std::string_view writer) const {
    RecordBook book;
    for (const auto& row : teams)
        if (row["writer"] == writer) book.add(row["id"], Team(row));
    // A writer without any row is an error, not an empty book.
    check(book.size() > 0, "no teams of ", writer);
    return book;
}

Record Catalogue::Team(const Table::Row& row) const {
    Record team;
    const int id = row.number("id");
    // Ids from 100 to 999 get "nas_" in the logo's path, unless the word starts with "lite_": 134
    // does, 1000 does not.
    const bool national = id >= 100 && id < 1000 && !row["word"].starts_with("lite_");
    // Copies a cell as text; for "-" the key is left out of the record altogether.
    const auto put = [&](std::string_view key) {
        if (row.has(key)) team.set(key, row[key]);
    };
    team.set("v", row.number("v"));
    team.set("level", row.number("level"));
    put("nama"), put("alias"), put("nickname"), put("kode");
    team.set("warna", row.number("warna"));
    put("warna_cawan"), put("warna_theme");
    if (row.has("warna_theme")) team.set("warna_text_theme", "FFFFFF");
    put("bg_theme"), put("stadium"), put("intro"), put("yel");
    team.set("logo", text("team/team_", national ? "nas_" : "", row["word"], ".png"));
    put("foto");
    if (row.has("koreo_tipe")) {   // "-": no choreography; ".": one without a layout of its own
        team.set("koreo", text("team_koreo/koreo_", row["word"], ".jpg"));
        if (row["koreo_tipe"] != ".") team.set("koreo_tipe", row.number("koreo_tipe"));
    }
    team.set("penonton", "penonton/penonton_default.jpg");

    for (std::string_view side : {"home", "away"}) {
        const auto kit =
            std::ranges::find_if(kits, [&](const Table::Row& k) { return k["id"] == row["id"] && k["side"] == side; });
        check(kit != kits.end(), "team ", id, " has no ", side, " kit");
        const auto files = splitAt((*kit)["files"], " ");
        for (size_t i = 0; i < std::size(kKitParts); ++i) {
            const auto& part = kKitParts[i];
            // Exactly four names replace the derived ones; with any other count the name comes
            // from the team's word. For the word "x" the away shirt is
            // seragam/baju/baju_x_away.png, under seragam_baju_tandang.
            const std::string file =
                files.size() == 4 ? files[i] : text(part.folder, '_', row["word"], side == "away" ? "_away" : "");
            team.set(
                text(part.key, side == "away" ? "_tandang" : ""), text("seragam/", part.folder, '/', file, ".png"));
        }
    }
    put("pemain");
    // Comes last, when all keys are in the record. For team 7, penonton was set after the koreo
    // keys and moves up behind foto.
    for (const auto& moved : kMoved)
        if (moved.team == id) team.moveBehind(moved.key, moved.behind);
    return team;
}

Record Catalogue::ShirtNumbers() const {
    Record numbers;
    for (auto writer : kTeamWriters)
        for (const auto& [id, team] : Teams(writer))
            for (const auto& kit : kits) {
                if (kit["id"] != id) continue;
                const std::string shirt = team.text(kit["side"] == "away" ? "seragam_baju_tandang" : "seragam_baju");
                // Several kits may share one shirt file, but only if their number colours agree,
                // as the record has room for one value a shirt.
                check(!numbers.has(shirt) || numbers.text(shirt) == kit["number_colours"], shirt,
                      " has two kinds of numbers");
                numbers.set(shirt, kit["number_colours"]);
            }
    return numbers;
}

// Reports every team that differs and goes on, so one run shows them all; the caller gets their
// count.
int CheckRosters(const RecordBook& teams, std::string_view writer) {
    int wrong = 0;
    for (const auto& [id, team] : teams) {
        const size_t names = splitAt(team.text("pemain"), ",").size();
        if (names == 11) continue;
        ++wrong;
        std::clog << "Pemain Tidak Sinkron " << id << " -- nama " << team.text("nama") << " -- num "
                  << (writer == "SaveBundle_Team_Indonesia" ? names : 11) << '\n';
    }
    return wrong;
}

}   // namespace authoring
