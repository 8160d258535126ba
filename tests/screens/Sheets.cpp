/*
 * Lays single pictures out on large JPEG sheets, each under its file's name. Both public functions
 * make lists of cells, which say where a picture lies and how large it is drawn, and WriteSheet
 * sets them in rows from left to right. The pictures are read from the paths that Wishes::picture
 * gives, so they must have been taken before.
 */
#include "tests/screens/Sheets.hpp"

#include <algorithm>

#include "engine/base/bitmap.hpp"
#include "engine/base/files.hpp"
#include "engine/base/log.hpp"

namespace {

constexpr int kReadableWidth_px = 960, kSmallHeight_px = 400, kCaption_px = 24, kGap_px = 6, kQuality = 88;
constexpr size_t kOnAPage = 6, kReadableColumns = 2;

// The size is that on the sheet, not that of the file, and leaves out the caption above the
// picture.
struct Cell {
    std::filesystem::path picture;
    int width, height;
};

Cell Readable(std::filesystem::path picture, WindowSize size) {
    // Multiplied before it is divided, as 800 / 1280 would be 0 in whole numbers: 1280x800 becomes
    // 960x600, and 3440x1440 becomes 960x401.
    return {std::move(picture), kReadableWidth_px, kReadableWidth_px * size.height / size.width};
}

// Copies row by row without clipping, so the part must lie wholly within the sheet.
void Paste(Bitmap& sheet, const Bitmap& part, int left, int top) {
    for (int y = 0; y < part.height; ++y)
        std::copy_n(
            part.pixels.begin() + y * part.width, part.width, sheet.pixels.begin() + (top + y) * sheet.width + left);
}

Bitmap Caption(const Cell& cell) {
    return drawSvg(text("<svg xmlns='http://www.w3.org/2000/svg' width='", cell.width, "' height='", kCaption_px,
                        "'><text x='4' y='18' font-family='Noto Sans' font-size='16' fill='black'>",
                        cell.picture.stem().string(), "</text></svg>"),
                   cell.width, kCaption_px);
}

/// A picture that is not there leaves its cell empty.
void WriteSheet(const std::vector<Cell>& cells, size_t columns, const std::filesystem::path& file) {
    // All rows are as high as the tallest cell needs. There must be at least one cell, since max
    // of an empty range is undefined.
    const int rowHeight = std::ranges::max(cells, {}, &Cell::height).height + kCaption_px;
    int width = 0;
    // Measured on the first row alone, so no later row may be wider. Three sizes at a height of
    // 400 take 640 + 711 + 955 and three gaps, 2324 in all.
    for (size_t i = 0; i < std::min(columns, cells.size()); ++i) width += cells[i].width + kGap_px;
    // Rounded up, so that a row begun counts as a row: 5 cells in 2 columns take 3 rows.
    Bitmap sheet(width, rowHeight * int((cells.size() + columns - 1) / columns));
    int left = 0;
    for (size_t i = 0; i < cells.size(); ++i) {
        const Cell& cell = cells[i];
        const int top = int(i / columns) * rowHeight;
        if (i % columns == 0) left = 0;
        Paste(sheet, Caption(cell), left, top);
        if (exists(cell.picture))
            Paste(sheet, readImage(cell.picture, cell.width, cell.height), left, top + kCaption_px);
        left += cell.width + kGap_px;
    }
    check(writeFile(file, jpegBytes(sheet, kQuality)), file.string(), " was not written");
}

}   // namespace

void WriteSheetsOfStop(const Wishes& wishes, const std::string& stop) {
    // Relies on sizes that run from the smallest to the widest, as kWindowSizes does. Neither the
    // sizes nor the languages may be empty here.
    const WindowSize smallest = wishes.sizes.front(), widest = wishes.sizes.back();
    std::vector<Cell> readable, all;
    for (const std::string& language : wishes.languages) {
        readable.push_back(Readable(wishes.picture(stop, language, smallest), smallest));
        for (const WindowSize size : wishes.sizes)
            all.push_back(
                {wishes.picture(stop, language, size), kSmallHeight_px * size.width / size.height, kSmallHeight_px});
    }
    // With a single size the widest is also the smallest, and the same picture would appear twice.
    if (wishes.sizes.size() > 1)
        readable.push_back(Readable(wishes.picture(stop, wishes.languages.front(), widest), widest));
    WriteSheet(readable, kReadableColumns, wishes.folder / "read" / (stop + ".jpg"));
    // As many columns as sizes: the loops above add all sizes of one language in turn, which makes
    // each language a row.
    WriteSheet(all, wishes.sizes.size(), wishes.folder / "all" / (stop + ".jpg"));
}

void WriteSheetsOfWay(const Wishes& wishes, const Way& way) {
    for (const WindowSize size : wishes.sizes)
        for (size_t first = 0; first < way.sights.size(); first += kOnAPage) {
            std::vector<Cell> cells;
            // The last sheet takes what is left: 14 stops give sheets of 6, 6 and 2, numbered 1 to
            // 3. A way without stops gives no sheet.
            for (size_t i = first; i < std::min(first + kOnAPage, way.sights.size()); ++i)
                cells.push_back(Readable(wishes.picture(way.sights[i].stop, way.language, size), size));
            const auto name = text(way.group, ".", way.language, ".", size.name(), ".", first / kOnAPage + 1, ".jpg");
            WriteSheet(cells, kReadableColumns, wishes.folder / "groups" / name);
        }
}
