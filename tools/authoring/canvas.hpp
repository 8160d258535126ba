#pragma once
#include <cairo.h>

#include <filesystem>
#include <memory>
#include <string_view>

namespace authoring {

/// A drawn picture: 32 bits a pixel, alpha already multiplied in.
class Canvas {
public:
    Canvas(int width, int height);
    static Canvas read(const std::filesystem::path& png);
    int width() const { return cairo_image_surface_get_width(surface_.get()); }
    int height() const { return cairo_image_surface_get_height(surface_.get()); }
    cairo_surface_t* surface() const { return surface_.get(); }

    /// Draws an SVG text over the place; throws when it is none.
    void draw(std::string_view svg, double x, double y, double width, double height);
    void draw(std::string_view svg) { draw(svg, 0, 0, width(), height()); }
    /// Copies a part of another picture over a place, smoothed. Four numbers: left, top, width, height.
    struct Area {
        double x, y, w, h;
    };
    void paste(const Canvas& other, const Area& from, const Area& to);
    void paste(const Canvas& other, const Area& to) {
        paste(other, {0, 0, double(other.width()), double(other.height())}, to);
    }
    void fill(double red, double green, double blue);
    /// Repeats the pixels of one column or row over those beside it: see "bleed" in pictures.cpp.
    void spreadColumn(int from, int first, int last, int top, int bottom);
    void spreadRow(int from, int first, int last, int left, int right);

    /// PNG or JPEG by the name's ending, through a temporary file.
    void save(const std::filesystem::path& file) const;

private:
    struct Free {
        void operator()(cairo_surface_t* s) const { cairo_surface_destroy(s); }
    };
    explicit Canvas(cairo_surface_t* surface);
    uint32_t* row(int y) const;
    std::unique_ptr<cairo_surface_t, Free> surface_;
};

}   // namespace authoring
