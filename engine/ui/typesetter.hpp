#pragma once
#include <cairo.h>
#include <pango/pango.h>

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/ui/paint.hpp"

template <class T>
struct Unref {
    void operator()(T* object) const { g_object_unref(object); }
};
template <class T>
using Owned = std::unique_ptr<T, Unref<T>>;   // objects of Pango

/// A glyph at its place: x from the left of its block, y is the line the letters stand on.
struct PlacedGlyph {
    uint32_t glyph;
    uint32_t font;   ///< Typesetter::font
    float x, y;
};

/// A text as it was set, with its glyphs.
class TypesetText : public TextBlock {
public:
    const std::vector<PlacedGlyph>& glyphs() const { return glyphs_; }

    Vec2 size() const override { return size_; }
    int lines() const override { return int(lineStarts_.size()); }
    bool rightToLeft() const override { return rightToLeft_; }
    bool shortened() const override { return shortened_; }
    /// A word was longer than its line, by the rules of its script: Chinese breaks between any two signs, Thai does
    /// not.
    bool breaksWord() const;
    Rect caret(size_t place) const override;
    size_t placeAt(Vec2 point) const override;
    size_t step(size_t place, int steps) const override;
    size_t beside(size_t place, int way) const override;
    std::vector<Rect> selection(size_t from, size_t to) const override;

private:
    friend class Typesetter;
    std::vector<PlacedGlyph> glyphs_;
    std::vector<float> lineStarts_;   // x of each line within the room
    float lineHeight_ = 0;
    Vec2 size_;
    bool rightToLeft_ = false, shortened_ = false;
    Owned<PangoLayout> layout_;   // knows where carets stand
};

/// Sets texts in all scripts out of the game's own fonts. It needs no window, so widgets lie equally without one.
class Typesetter {
public:
    Typesetter();
    ~Typesetter();

    std::shared_ptr<const TypesetText> set(std::string_view text, const TextStyle& style, float room, Overflow overflow,
                                           Side side);
    void language(std::string code);
    /// The font of a placed glyph, at its size.
    cairo_scaled_font_t* font(uint32_t number) const { return fonts_[number].scaled; }

private:
    struct Words;
    Words wordsOf(std::string_view text, const TextStyle& style) const;
    bool readsFromRight(const std::string& words) const;
    std::shared_ptr<const TypesetText> compose(std::string_view text, const TextStyle& style, float room,
                                               Overflow overflow, Side side);
    void keepWordsWhole(PangoAttrList* attributes, const std::string& text, const TextStyle& style, float room);
    void placeLine(TypesetText& block, PangoLayoutLine* line, float start, float baseline);
    uint32_t numberOf(PangoFont* font);
    void forgetUnused();

    struct Font {
        Owned<PangoFont> pango;   // held: a font that is freed could give its address to another
        cairo_scaled_font_t* scaled;
    };
    struct Request {
        std::string text;
        TextStyle style;
        float room;
        Overflow overflow;
        Side side;
        bool operator==(const Request&) const = default;
    };
    struct RequestHash {
        size_t operator()(const Request& r) const;
    };
    Owned<PangoFontMap> map_;
    Owned<PangoContext> fromLeft_, fromRight_;
    std::string language_ = "en";
    bool readingSideIsRight_ = false;
    std::vector<Font> fonts_;
    std::unordered_map<PangoFont*, uint32_t> fontNumbers_;
    std::unordered_map<Request, std::shared_ptr<const TypesetText>, RequestHash> known_;
    size_t mostKept_ = 0;
};
