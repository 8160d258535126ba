/*
 * Draws contact sheets from the shipped pictures: crests in three forms, photos, kits and
 * competition logos. DrawSheets reads each path from a catalogue record, loads the picture and
 * pastes it into the place that Sheet::next hands out, then saves the sheet. The shipped pictures
 * must therefore exist before it runs.
 */
#include "tools/authoring/sheets.hpp"

#include "engine/base/log.hpp"
#include "tools/authoring/canvas.hpp"
#include "tools/authoring/pictures.hpp"

namespace authoring {

namespace fs = std::filesystem;

namespace {
constexpr int kMargin = 8;
enum class Ground { Paper, Night, Grass };

/// Pictures in rows, on light or dark ground.
class Sheet {
public:
    // The stored width and height include one margin, and the rows are rounded up: 41 pictures in
    // 20 columns need (41 + 19) / 20 = 3 rows.
    Sheet(int count, int columns, int width, int height, Ground ground)
        : columns_(columns),
          width_(width + kMargin),
          height_(height + kMargin),
          bitmap_(kMargin + columns * width_, kMargin + (count + columns - 1) / columns * height_) {
        switch (ground) {
        case Ground::Paper: bitmap_.fill(1, 0.96, 0.89); break;
        case Ground::Night: bitmap_.fill(0.11, 0.06, 0.08); break;
        case Ground::Grass: bitmap_.fill(0.42, 0.55, 0.42); break;
        }
    }
    /// The top left corner of the next place.
    Canvas::Area next() {
        // Each call uses up a place. With 20 columns of 80 by 80, number 21 is the second in the
        // second row, at (96, 96).
        const int i = used_++;
        return {double(kMargin + i % columns_ * width_), double(kMargin + i / columns_ * height_),
                double(width_ - kMargin), double(height_ - kMargin)};
    }
    Canvas& bitmap() { return bitmap_; }

private:
    // These stay declared before the bitmap, whose size is computed from them during construction.
    int columns_, width_, height_, used_ = 0;
    Canvas bitmap_;
};

// The order made here is the order of teams on the crest, photo and kit sheets.
std::vector<Record> AllTeams(const Catalogue& catalogue) {
    std::vector<Record> all;
    for (auto writer : Catalogue::kTeamWriters)
        for (const auto& [id, team] : catalogue.Teams(writer)) all.push_back(team);
    return all;
}

/// A kit laid flat, seen from the front: shirt between its sleeves, shorts, socks and boots.
void LayOutKit(Canvas& on, const Canvas::Area& at, const fs::path& shipped, const Record& team, std::string_view side) {
    // The side is appended to the key, so "_tandang" reads "seragam_baju_tandang" and an empty
    // side reads "seragam_baju".
    const auto part = [&](std::string_view key) {
        return Canvas::read(shipped / ShippedName(team.text(text(key, side))));
    };
    const auto place = [&](double x, double y, double w, double h) {   // in hundredths of the place
        return Canvas::Area{at.x + x * at.w / 100, at.y + y * at.h / 100, w * at.w / 100, h * at.h / 100};
    };
    const Canvas shirt = part("seragam_baju"), shorts = part("seragam_celana"), socks = part("seragam_kaoskaki"),
                 boots = part("seragam_sepatu");
    // The source rectangles use the units of the Recipes views, such as 1024 by 440 for the shirt:
    // its front is 307 wide, and the sleeves are cut from further right.
    on.paste(shirt, {307, 0, 307, 440}, place(22, 0, 56, 44));
    on.paste(shirt, {700, 0, 97, 205}, place(4, 2, 16, 20));
    on.paste(shirt, {860, 0, 97, 205}, place(80, 2, 16, 20));
    on.paste(shorts, {0, 92, 307, 195}, place(20, 45, 29, 20));
    on.paste(shorts, {307, 92, 307, 195}, place(51, 45, 29, 20));
    // Both legs use the same sock and boot pictures. The boots start 3 hundredths further left and
    // are wider than the socks.
    for (double x : {27.0, 57.0}) {
        on.paste(socks, {0, 186, 184, 224}, place(x, 68, 16, 22));
        on.paste(boots, place(x - 3, 91, 24, 8));
    }
}
}   // namespace

void DrawSheets(const Catalogue& catalogue, const fs::path& shipped, const fs::path& folder) {
    fs::create_directories(folder);
    const auto teams = AllTeams(catalogue);
    // A team without a PNG path takes no place, so the pictures close up and the end of the sheet
    // may stay blank.
    const auto pictures = [&](const std::string& file, std::string_view key, std::string_view before, int width,
                              int height, Ground ground = Ground::Paper) {
        Sheet sheet(int(teams.size()), 20, width, height, ground);
        for (const auto& team : teams)
            if (const std::string path = team.text(key); path.ends_with(".png"))
                sheet.bitmap().paste(Canvas::read(shipped / ShippedName(std::string(before) + path)), sheet.next());
        sheet.bitmap().save(folder / file);
    };
    pictures("crests.png", "logo", "", 80, 80);
    pictures("crests-night.png", "logo", "thumb50_", 50, 50, Ground::Night);
    pictures("crests-16-pixels.png", "logo", "thumb50_", 16, 16);
    pictures("photos.png", "foto", "", 160, 90);

    // Two kits a team in 32 columns put 16 teams in a row, and a team's pair is never split
    // between rows.
    Sheet kits(2 * int(teams.size()), 32, 56, 126, Ground::Grass);
    for (const auto& team : teams)
        for (std::string_view side : {"", "_tandang"}) LayOutKit(kits.bitmap(), kits.next(), shipped, team, side);
    kits.bitmap().save(folder / "kits.png");

    // Fifty places in 17 columns give three rows, with room for 51 logos.
    Sheet trophies(50, 17, 96, 96, Ground::Night);
    for (auto writer : Catalogue::kCompetitionWriters)
        for (const auto& [id, match] : catalogue.Competitions(writer))
            trophies.bitmap().paste(Canvas::read(shipped / ShippedName(LogoPath(match))), trophies.next());
    trophies.bitmap().save(folder / "competitions.png");
}

}   // namespace authoring
