// levels PICTURE.png [volley keeper ...]: draws the levels of the skill challenges from above, the goal at the top.
// Yellow: who shoots. Cyan: the passer. White: the ball. Green: the user's men. Red: the computer's, with their
// actions.
#include <cairo.h>

#include <cstdio>

#include "engine/scene/loader.hpp"
#include "modes/ChallengeLevel_Script.hpp"
#include "modes/challenge/ActionNames.hpp"

namespace {
// At 5 pixels a metre a tile shows 74 m across and, below its caption, about 39 m from the goal
// line.
constexpr int kColumns = 5, kTileWidth_px = 370, kTileHeight_px = 230;
constexpr double kPixelsPerMetre = 5, kGoalLine_m = 55, kCaption_px = 34;
constexpr Vec3 kInks[] = {{0.3f, 0.9f, 1}, {1, 0.85f, 0.1f}, {1, 1, 1}, {0.5f, 1, 0.5f}, {1, 0.3f, 0.25f}};   // by Tipe

// One picture for all tiles. Draw sets the end of the pitch and the origin anew for each level, so
// the private methods work only from within it.
class LevelSheet {
public:
    explicit LevelSheet(int rows)
        : surface_(cairo_image_surface_create(CAIRO_FORMAT_RGB24, kColumns * kTileWidth_px, rows * kTileHeight_px)),
          pen_(cairo_create(surface_)) {}
    ~LevelSheet() { cairo_destroy(pen_), cairo_surface_destroy(surface_); }
    bool Save(const char* file) const { return cairo_surface_write_to_png(surface_, file) == CAIRO_STATUS_SUCCESS; }

    void Draw(const ChallengeLevel_Script& level, const std::string& title, int tile) {
        // Must come first: OnTile uses it for every point of this level.
        end_ = level.owner->position().z < 0 ? -1 : 1;
        cairo_save(pen_);
        // Tile 7 is in column 2 of row 1, so its corner lies at (740, 230).
        cairo_translate(pen_, tile % kColumns * kTileWidth_px, tile / kColumns * kTileHeight_px);
        cairo_rectangle(pen_, 2, 2, kTileWidth_px - 4, kTileHeight_px - 4);
        // Half a pitch is deeper than the tile, and lines may lead out of it; the clip keeps them
        // off the neighbours. cairo_restore lifts it again.
        cairo_clip(pen_);
        cairo_set_source_rgb(pen_, 0.1, 0.33, 0.17);
        cairo_paint(pen_);
        DrawLines();
        Write({8, 18}, 12, text(title, "  ", level.about));
        if (level.pengumpan) Line(level.sphere->position(), level.owner->position(), kInks[0]);
        for (const auto& place : findAll<ChallengePosisi>(level.object())) DrawPlace(*place, level);
        cairo_restore(pen_);
    }

private:
    // Multiplying both x and z by the end turns the pitch by half a circle instead of mirroring
    // it, so left and right stay true. With the goal at negative z, (10, -44) gives x = 185 - 50 =
    // 135 and y = 34 + 11 * 5 = 89.
    Vec2 OnTile(Vec3 at) const {
        return {float(kTileWidth_px / 2 + at.x * end_ * kPixelsPerMetre),
                float(kCaption_px + (kGoalLine_m - at.z * end_) * kPixelsPerMetre)};
    }

    void DrawLines() {
        cairo_set_source_rgba(pen_, 1, 1, 1, 0.4);
        cairo_set_line_width(pen_, 1);
        // All boxes hang from the goal line and are centred. The goal's depth is negative, so it
        // reaches 10 pixels up into the caption.
        for (const Vec2 box : {Vec2{70, 55}, Vec2{40, 16.5f}, Vec2{18, 5.5f}, Vec2{8, -2}})   // width and depth
            cairo_rectangle(pen_, (kTileWidth_px - box.x * kPixelsPerMetre) / 2, kCaption_px, box.x * kPixelsPerMetre,
                            box.y * kPixelsPerMetre);
        cairo_stroke(pen_);
    }

    void Write(Vec2 at, double size_px, const std::string& words) {
        cairo_set_source_rgb(pen_, 1, 1, 1);
        cairo_set_font_size(pen_, size_px);
        cairo_move_to(pen_, at.x, at.y);
        cairo_show_text(pen_, words.c_str());
        // Text leaves the pen at its end, and the next arc would be joined to that point by a
        // line.
        cairo_new_path(pen_);
    }

    void Line(Vec3 from, Vec3 to, Vec3 ink) {
        cairo_set_source_rgba(pen_, ink.x, ink.y, ink.z, 0.7);
        cairo_move_to(pen_, OnTile(from).x, OnTile(from).y);
        cairo_line_to(pen_, OnTile(to).x, OnTile(to).y);
        cairo_stroke(pen_);
    }

    void DrawPlace(const ChallengePosisi& place, const ChallengeLevel_Script& level) {
        // The type is used directly as an index, so the inks must keep the order of its values.
        const Vec3 ink = kInks[place.tipePosisi];
        const Vec2 at = OnTile(place.position());
        // The two extra targets count only as a pair; they are drawn as a path from the place to
        // the first and on to the second.
        const bool hasTwo = place.aksiPemainTargetDuo1 && place.aksiPemainTargetDuo2;
        // A target that is the ball gets no line.
        if (place.aksiPemainTarget.get() != &level.sphere->object())
            Line(place.position(), place.aksiPemainTarget->position(), ink);
        if (hasTwo) Line(place.position(), place.aksiPemainTargetDuo1->position(), ink);
        if (hasTwo) Line(place.aksiPemainTargetDuo1->position(), place.aksiPemainTargetDuo2->position(), ink);
        cairo_set_source_rgb(pen_, ink.x, ink.y, ink.z);
        cairo_arc(pen_, at.x, at.y, place.tipePosisi == place.TIPE_SHPERE ? 2 : 3.5, 0, 2 * M_PI);
        cairo_fill(pen_);
        if (place.aksiPemain != place.REST) Write(at + Vec2{5, 10}, 7, std::string(kActionNames[place.aksiPemain]));
    }

    // Stands before pen_ because members are initialised in this order and the pen is made on the
    // surface.
    cairo_surface_t* surface_;
    cairo_t* pen_;
    double end_ = -1;   // of the pitch: the sign of the goal's z
};
}   // namespace

int main(int count, char** words) {
    if (count < 2) return std::fputs("levels PICTURE.png [volley keeper ...]\n", stderr), 2;
    std::vector<std::string> kinds(words + 2, words + count);
    if (kinds.empty()) kinds = {"volley", "bicycle", "header", "free-kick", "curled", "keeper", "moment", "corner"};
    SceneFile::assetsFolder(ASSETS);
    Object& all = world.create("Levels");
    std::vector<std::pair<std::string, Ref<ChallengeLevel_Script>>> levels;
    for (const std::string& kind : kinds) {
        const Ref<Object> file = SceneFile::load(text("levels/", kind, ".xml"), all);
        // Any report while loading ends the run before a picture is written.
        if (!SceneFile::reports().empty()) return 1;
        // Starts again for each file, so titles run "volley 1", "volley 2", then "keeper 1".
        int number = 0;
        for (const auto& level : findAll<ChallengeLevel_Script>(*file))
            levels.emplace_back(text(kind, " ", ++number), level);
    }
    // Rounds up to full rows: 11 levels give (11 + 4) / 5 = 3.
    LevelSheet sheet((int(levels.size()) + kColumns - 1) / kColumns);
    for (int tile = 0; const auto& [title, level] : levels) sheet.Draw(*level, title, tile++);
    return sheet.Save(words[1]) ? 0 : 1;
}
