/*
 * Turns a text, a style and a room into glyphs at their places, and later tells where carets and
 * selections stand among them. A request is first looked up among the texts already set. If it is
 * new, its marks and capitals are worked out, its direction is chosen and Pango breaks it into
 * lines, but the height and start of each line are reckoned here. The block keeps its Pango
 * layout, because carets are read from it. All places in a text are bytes of what was really set,
 * not of what was asked for.
 */
#include "engine/ui/typesetter.hpp"

#include <fontconfig/fontconfig.h>
#include <pango/pangocairo.h>
#include <pango/pangofc-fontmap.h>
#include <unicode/brkiter.h>
#include <unicode/locid.h>
#include <unicode/unistr.h>

#include <algorithm>
#include <cmath>

#include "engine/base/log.hpp"
#include "engine/device/folders.hpp"

namespace {

// One list serves all scripts: a letter that one family lacks is looked for in the others.
constexpr const char* kFamilies =
    "Noto Sans, Noto Sans Arabic, Noto Sans Devanagari, Noto Sans Bengali, Noto Sans Thai, Noto Sans CJK SC, "
    "Noto Sans Symbols, Noto Sans Symbols2";
// No hard limit: at this number texts that nobody holds are dropped, and those in use stay.
constexpr size_t kTextsKept = 6000;

// Every script gets equal lines, and Latin capitals stand in their middle. With the fonts' own heights rows would jump
// from one language to the next. Both as shares of the text's size.
constexpr float kCapitalHeight = 0.714f;
// Measured down from the top of the line. Were the line height 1.2, this would be 0.957: capitals
// reach from 0.243 to 0.957, with 0.243 free above and below.
constexpr float kBaseline = (kLineHeight + kCapitalHeight) / 2;

float pixels(int units) { return float(units) / PANGO_SCALE; }
// Rounds up, so that a room never gets narrower on its way to Pango: 10.0005 pixels become 10241
// units, not 10240.
int units(float pixels) { return int(std::ceil(pixels * PANGO_SCALE)); }

// Widths are percentages, brought to the steps Pango knows: 62 is extra condensed, 75 condensed,
// 90 semi condensed. From 95 on, all count as normal.
PangoStretch stretchOf(int width) {
    return width < 70   ? PANGO_STRETCH_EXTRA_CONDENSED
           : width < 81 ? PANGO_STRETCH_CONDENSED
           : width < 95 ? PANGO_STRETCH_SEMI_CONDENSED
                        : PANGO_STRETCH_NORMAL;
}

// The caller gets the reference and must give it back. A list that cannot be read is logged and
// the work goes on with what is there.
FcConfig* gameFonts() {
    FcConfig* config = FcConfigCreate();
    const std::string list = Folders::assets() + "/fonts/fonts.conf";
    if (!FcConfigParseAndLoad(config, reinterpret_cast<const FcChar8*>(list.c_str()), FcTrue))
        logLine(list, ": not readable, so texts may look odd");
    // Looks through the folders that the list names, so the list must be loaded before.
    FcConfigBuildFonts(config);
    // The narrow and heavy cuts, which Debian's main font package leaves out.
    const std::string extra = Folders::cache() + "/fonts";
    FcConfigAppFontAddDir(config, reinterpret_cast<const FcChar8*>(extra.c_str()));
    return config;
}

// The ranges end before their second number. Arabic digits (from 0x660) count as well, the digits
// 0 to 9 do not.
bool isRightToLeft(char32_t c) {
    return (c >= 0x590 && c < 0x900) || (c >= 0xFB1D && c < 0xFE00) || (c >= 0xFE70 && c < 0xFF00) ||
           (c >= 0x10800 && c < 0x11000) || (c >= 0x1E800 && c < 0x1F000);
}
/// Latin, Greek and Cyrillic. All others stay upright, and spaces between letters that join would tear them apart.
bool isEuropean(const std::string& words) {
    // One letter of another script decides for the whole text. Signs between the two ranges, such
    // as "→" at 0x2192, pass, and so does an empty text.
    for (const char* at = words.c_str(); *at; at = g_utf8_next_char(at))
        if (const auto c = g_utf8_get_char(at); (c >= 0x530 && c < 0x1E00) || c >= 0x2E80) return false;
    return true;
}

// Whole syllables as well as the single letters they are built from.
bool isHangul(char32_t c) {
    return (c >= 0xAC00 && c < 0xD7A4) || (c >= 0x1100 && c < 0x1200) || (c >= 0x3130 && c < 0x3190);
}

// Hiragana and Katakana. Han signs are left out because Chinese has them too, so they do not tell
// Japanese.
bool isKana(char32_t c) { return c >= 0x3040 && c < 0x3100; }

bool hasAny(const std::string& words, bool (*isOne)(char32_t)) {
    for (const char* at = words.c_str(); *at; at = g_utf8_next_char(at))
        if (isOne(g_utf8_get_char(at))) return true;
    return false;
}

// The language matters: a Turkish "i" becomes "İ", which takes two bytes instead of one. Offsets
// taken before this call do not fit its result.
std::string capitals(const std::string& words, const std::string& language) {
    std::string upper;
    icu::UnicodeString::fromUTF8(words).toUpper(icu::Locale(language.c_str())).toUTF8String(upper);
    return upper;
}

}   // namespace

/// What is really set: capitals made, marks taken out, damaged letters replaced.
struct Typesetter::Words {
    std::string text;
    // Bytes of the finished text above; the second is the first byte that is no longer bold.
    std::vector<std::pair<size_t, size_t>> bold;   // from, to
};

// The FreeType kind is asked for by name, since the cast to a fontconfig map below holds only for
// such a map.
Typesetter::Typesetter() : map_(pango_cairo_font_map_new_for_font_type(CAIRO_FONT_TYPE_FT)) {
    FcConfig* fonts = gameFonts();
    pango_fc_font_map_set_config(PANGO_FC_FONT_MAP(map_.get()), fonts);
    FcConfigDestroy(fonts);   // the map holds it

    cairo_font_options_t* options = cairo_font_options_create();
    cairo_font_options_set_antialias(options, CAIRO_ANTIALIAS_GRAY);
    // Hinting would pull shapes and widths to whole pixels. Without it widths grow evenly with the
    // size.
    cairo_font_options_set_hint_style(options, CAIRO_HINT_STYLE_NONE);
    cairo_font_options_set_hint_metrics(options, CAIRO_HINT_METRICS_OFF);
    // Layouts take their base direction from the context, so there is one context for each
    // direction.
    const auto context = [&](PangoDirection direction) {
        PangoContext* made = pango_font_map_create_context(map_.get());
        pango_cairo_context_set_font_options(made, options);
        pango_context_set_round_glyph_positions(made, false);
        pango_context_set_base_dir(made, direction);
        return made;
    };
    fromLeft_.reset(context(PANGO_DIRECTION_LTR));
    fromRight_.reset(context(PANGO_DIRECTION_RTL));
    cairo_font_options_destroy(options);
    // Sets the language on both contexts, so they must exist by now.
    language("en");
}
Typesetter::~Typesetter() = default;

void Typesetter::language(std::string code) {
    language_ = std::move(code);
    // Only the beginning counts, so "ar-EG" is read like "ar".
    readingSideIsRight_ = language_.starts_with("ar") || language_.starts_with("fa") || language_.starts_with("ur") ||
                          language_.starts_with("he");
    for (PangoContext* context : {fromLeft_.get(), fromRight_.get()})
        pango_context_set_language(context, pango_language_from_string(language_.c_str()));
    // Capitals, direction and breaks depend on the language, yet it is no part of a request. Old
    // entries would be found again in the wrong form. Blocks that others still hold live on.
    known_.clear();
}

// Not every part of the style goes in. Requests that differ only in the rest, such as the spacing,
// share a hash and are told apart by ==, which compares everything.
size_t Typesetter::RequestHash::operator()(const Request& r) const {
    const auto mixed = [](size_t seed, size_t value) { return seed * 1099511628211u ^ value; };
    size_t hash = std::hash<std::string>()(r.text);
    hash = mixed(hash, std::hash<float>()(r.style.size));
    hash = mixed(hash, size_t(r.style.weight * 1000 + r.style.width));
    hash = mixed(hash, std::hash<float>()(r.room));
    return mixed(hash, size_t(r.overflow) * 8 + size_t(r.side));
}

std::shared_ptr<const TypesetText> Typesetter::set(std::string_view text, const TextStyle& style, float room,
                                                   Overflow overflow, Side side) {
    Request request{std::string(text), style, room, overflow, side};
    if (const auto found = known_.find(request); found != known_.end()) return found->second;
    // The limit starts at 0, so the first call sweeps the empty store and thereby sets the real
    // limit.
    if (known_.size() >= mostKept_) forgetUnused();
    // The right side runs first. That matters because compose can come back to this method for
    // single words, which adds entries and may sweep; no place in the store is held meanwhile.
    return known_[std::move(request)] = compose(text, style, room, overflow, side);
}

void Typesetter::forgetUnused() {
    // A count of 1 means that only this store holds the text. This goes before the fonts, as a
    // dropped text lets go of its layout and so of the fonts in it.
    std::erase_if(known_, [](const auto& entry) { return entry.second.use_count() == 1; });
    // With 5000 texts left the next sweep comes at 10000, with 2000 at 6000. A fixed limit would
    // sweep at every new text once more than that are in use.
    mostKept_ = std::max(kTextsKept, 2 * known_.size());
    // Each size of the window brings its own fonts. A number is never given twice: glyphs are kept by it.
    std::erase_if(fontNumbers_, [this](const auto& entry) {
        // The last reference is the one in fonts_.
        const bool unused = G_OBJECT(entry.first)->ref_count == 1;
        // The slot is emptied but stays, so later numbers keep their meaning: when font 1 of 0, 1
        // and 2 goes, 2 is still 2 and the next new font gets 3.
        if (unused) fonts_[entry.second] = {};
        return unused;
    });
}

// With marks, "Win <b>5</b> now" becomes "Win 5 now" with the bold range 4 to 5. Without them the
// tags stay in the text as letters.
Typesetter::Words Typesetter::wordsOf(std::string_view text, const TextStyle& style) const {
    Words words;
    const auto append = [&](std::string_view part) {
        char* valid = g_utf8_make_valid(part.data(), gssize(part.size()));   // texts of other players can be damaged
        words.text += style.capitals ? capitals(valid, language_) : valid;
        g_free(valid);
    };
    while (style.marks && !text.empty()) {
        // Without an opening mark the second search starts at npos and finds nothing either, so
        // one test covers both. A "<b>" that is never closed stays visible.
        const auto open = text.find("<b>"), close = text.find("</b>", open);
        if (close == text.npos) break;
        append(text.substr(0, open));
        // Measured in the finished text, because repairs and capitals can change the number of
        // bytes.
        const size_t from = words.text.size();
        append(text.substr(open + 3, close - open - 3));
        words.bold.emplace_back(from, words.text.size());
        text.remove_prefix(close + 4);
    }
    append(text);
    return words;
}

/// What is isolated in a text, as the names in a row of the chat, has no say in its direction.
static std::string withoutNames(std::string words) {
    // The two signs are the Unicode isolates, three bytes each. With "abc" between them, 9 bytes
    // go. If the closing sign is missing, everything from the opening one on goes.
    for (size_t from; (from = words.find("\u2068")) != words.npos;) {
        const size_t to = words.find("\u2069", from);
        words.erase(from, to == words.npos ? to : to + 3 - from);
    }
    return words;
}

bool Typesetter::readsFromRight(const std::string& words) const {
    // Texts without such letters ("2–0", "3 / 11") keep their order on Arabic screens too.
    if (!hasAny(words, isRightToLeft)) return false;
    // On such a screen a single letter of these scripts is enough, even behind a Latin word.
    if (readingSideIsRight_) return true;
    const std::string around = withoutNames(words);
    // Elsewhere the first letter with a direction decides. If none is left once the names are out,
    // the text reads from the left.
    return pango_find_base_dir(around.c_str(), int(around.size())) == PANGO_DIRECTION_RTL;
}

// Takes bytes, and without bounds covers the whole text. The list owns the attribute from here on.
static void addAttribute(PangoAttrList* list, PangoAttribute* attribute, size_t from = 0, size_t to = G_MAXUINT) {
    attribute->start_index = guint(from);
    attribute->end_index = guint(to);
    pango_attr_list_insert(list, attribute);
}

// Whether to slant comes in separately, since the style may ask for it where the script forbids
// it.
static void setStyle(PangoLayout* layout, const TextStyle& style, bool slanted) {
    PangoFontDescription* font = pango_font_description_new();
    pango_font_description_set_family_static(font, kFamilies);
    // An absolute size is in pixels; a plain one would be in points and depend on the resolution.
    pango_font_description_set_absolute_size(font, double(style.size) * PANGO_SCALE);
    pango_font_description_set_weight(font, PangoWeight(style.weight));
    pango_font_description_set_stretch(font, stretchOf(style.width));
    pango_font_description_set_style(font, slanted ? PANGO_STYLE_ITALIC : PANGO_STYLE_NORMAL);
    pango_layout_set_font_description(layout, font);
    pango_font_description_free(font);
}

/// Pango would break Korean and Japanese between any two signs, and addresses at their dots. What is wider than the
/// room breaks there all the same.
void Typesetter::keepWordsWhole(PangoAttrList* attributes, const std::string& text, const TextStyle& style,
                                float room) {
    // Measures the piece alone through set, so its width is kept for next time. Free also ends the
    // recursion: such a text never gets here. A piece wider than the room gets no attribute and
    // may break anywhere.
    const auto keep = [&](size_t from, size_t to) {
        if (set(text.substr(from, to - from), style, 1e6f, Overflow::Free, Side::Start)->size().x <= room)
            addAttribute(attributes, pango_attr_allow_breaks_new(false), from, to);
    };
    // Two blanks in a row give an empty word, for which nothing is kept.
    for (size_t from = 0, to; from < text.size(); from = to + 1) {
        to = std::min(text.find_first_of(" \n", from), text.size());
        const std::string word = text.substr(from, to - from);
        if (word.find("://") != word.npos || hasAny(word, isHangul)) keep(from, to);
    }
    // Japanese has no blanks.
    if (!language_.starts_with("ja") || !hasAny(text, isKana)) return;
    UErrorCode problem = U_ZERO_ERROR;
    // Built once and used again with each new text. Nothing within the loop below comes back to
    // it, as the pieces are set as Free.
    static const std::unique_ptr<icu::BreakIterator> phrases(
        icu::BreakIterator::createLineInstance(icu::Locale("ja@lw=phrase"), problem));
    if (!phrases) return;
    const auto all = icu::UnicodeString::fromUTF8(text);
    phrases->setText(all);
    // ICU counts in UTF-16 units and Pango in bytes, so the bytes are summed up here: four kana
    // are 4 units but 12 bytes.
    size_t from = 0;
    for (int32_t start = phrases->first(), end; (end = phrases->next()) != icu::BreakIterator::DONE; start = end) {
        std::string phrase;
        all.tempSubStringBetween(start, end).toUTF8String(phrase);
        keep(from, from + phrase.size());
        from += phrase.size();
    }
}

// The order matters: direction picks the context, the words must be in the layout before it breaks
// lines, and widths and wrapping must be set before the lines are read.
std::shared_ptr<const TypesetText> Typesetter::compose(std::string_view text, const TextStyle& style, float room,
                                                       Overflow overflow, Side side) {
    const Words words = wordsOf(text, style);
    auto block = std::make_shared<TypesetText>();
    block->rightToLeft_ = readsFromRight(words.text);
    block->layout_.reset(pango_layout_new(block->rightToLeft_ ? fromRight_.get() : fromLeft_.get()));
    PangoLayout* layout = block->layout_.get();
    // Otherwise Pango would choose a direction for each paragraph and overrule the one found
    // above.
    pango_layout_set_auto_dir(layout, false);
    const bool european = isEuropean(words.text);
    setStyle(layout, style, style.slanted && european);
    pango_layout_set_text(layout, words.text.c_str(), int(words.text.size()));

    PangoAttrList* attributes = pango_attr_list_new();
    for (const auto& [from, to] : words.bold)
        addAttribute(attributes, pango_attr_weight_new(PANGO_WEIGHT_BOLD), from, to);
    // Spacing is a share of the size: 0.05 at size 20 puts 1 pixel between letters.
    if (style.spacing != 0 && european)
        addAttribute(attributes, pango_attr_letter_spacing_new(int(style.spacing * style.size * PANGO_SCALE)));
    // A room of 100000 or more stands for no bound at all.
    const bool bounded = room < 1e5f;
    if (bounded && overflow == Overflow::Wrap) keepWordsWhole(attributes, words.text, style, room);
    pango_layout_set_attributes(layout, attributes);
    pango_attr_list_unref(attributes);

    if (bounded && overflow != Overflow::Free) {
        // A room worked out from the text's own width must hold it; Pango counts the space after the last letter too.
        const float slack = 0.25f + std::max(style.spacing, 0.0f) * style.size;
        // A negative room is taken as 0, because Pango reads a width of -1 as no limit.
        pango_layout_set_width(layout, units(std::max(room, 0.0f) + slack));
        if (overflow == Overflow::Wrap) pango_layout_set_wrap(layout, PANGO_WRAP_WORD_CHAR);
        // Pango reads a negative height as a number of lines for each paragraph.
        if (overflow == Overflow::Wrap && style.lines > 0) pango_layout_set_height(layout, -style.lines);
        // Cut has no height set and so ends in its first line. Wrap without a number of lines is
        // never shortened and just grows downwards.
        if (overflow == Overflow::Cut || style.lines > 0) pango_layout_set_ellipsize(layout, PANGO_ELLIPSIZE_END);
    }

    const auto widthOf = [](PangoLayoutLine* line) {
        PangoRectangle extents;
        pango_layout_line_get_extents(line, nullptr, &extents);
        return pixels(extents.width);
    };
    // Needed before any line is placed: without a bound, lines are aligned within the widest of
    // them.
    float widest = 0;
    for (GSList* at = pango_layout_get_lines_readonly(layout); at; at = at->next)
        widest = std::max(widest, widthOf(static_cast<PangoLayoutLine*>(at->data)));

    block->lineHeight_ = kLineHeight * style.size;
    const float within = bounded ? room : widest;
    // The language of the screen decides, not the direction of the text: Start is left on an
    // English screen and right on an Arabic one, End the other way round.
    const bool atRight = (side == Side::End) != readingSideIsRight_;
    for (GSList* at = pango_layout_get_lines_readonly(layout); at; at = at->next) {
        auto* line = static_cast<PangoLayoutLine*>(at->data);
        const float free = within - widthOf(line);
        // In a room of 100 a line of 60 starts at 20 when centred and at 40 at the right. A line
        // wider than its room gives a negative start and sticks out.
        const float start = side == Side::Centre ? free / 2 : atRight ? free : 0;
        // The number of starts stored so far is the index of this line, so its own start is added
        // only afterwards.
        const float baseline = float(block->lineStarts_.size()) * block->lineHeight_ + kBaseline * style.size;
        placeLine(*block, line, start, baseline);
        block->lineStarts_.push_back(start);
    }
    block->size_ = {widest, block->lineHeight_ * float(block->lines())};
    block->shortened_ = pango_layout_is_ellipsized(layout);
    return block;
}

// Runs come in the order they are seen, from left to right in Arabic too, so x just adds up. It
// stays in Pango's units until the end, which keeps rounding from piling up.
void Typesetter::placeLine(TypesetText& block, PangoLayoutLine* line, float start, float baseline) {
    int x = 0;
    for (GSList* at = line->runs; at; at = at->next) {
        const auto* run = static_cast<PangoGlyphItem*>(at->data);
        // Asked for each run, as one line can mix fonts when a family lacks a letter.
        const uint32_t font = numberOf(run->item->analysis.font);
        for (int i = 0; i < run->glyphs->num_glyphs; ++i) {
            const PangoGlyphInfo& info = run->glyphs->glyphs[i];
            const auto& place = info.geometry;
            // What no font has becomes the font's own sign for that, its glyph 0.
            const uint32_t glyph = info.glyph & PANGO_GLYPH_UNKNOWN_FLAG ? 0 : info.glyph;
            // An empty glyph is not drawn, but its width below still counts.
            if (info.glyph != PANGO_GLYPH_EMPTY)
                block.glyphs_.push_back(
                    {glyph, font, start + pixels(x + place.x_offset), baseline + pixels(place.y_offset)});
            x += place.width;
        }
    }
}

uint32_t Typesetter::numberOf(PangoFont* font) {
    if (const auto found = fontNumbers_.find(font); found != fontNumbers_.end()) return found->second;
    // The scaled font belongs to the Pango font and lives only as long as that, hence the
    // reference taken here.
    fonts_.push_back({Owned<PangoFont>(static_cast<PangoFont*>(g_object_ref(font))),
                      pango_cairo_font_get_scaled_font(PANGO_CAIRO_FONT(font))});
    return fontNumbers_[font] = uint32_t(fonts_.size() - 1);
}

bool TypesetText::breaksWord() const {
    const char* words = pango_layout_get_text(layout_.get());
    const PangoLogAttr* letters = pango_layout_get_log_attrs_readonly(layout_.get(), nullptr);
    // Starts at the second line: only where a line follows another can a word be broken.
    for (int i = 1; i < lines(); ++i) {
        const char* start = words + pango_layout_get_line_readonly(layout_.get(), i)->start_index;
        const char* before = g_utf8_prev_char(start);
        // The text itself asked for this new line.
        if (*before == '\n') continue;
        if (!letters[g_utf8_pointer_to_offset(words, start)].is_line_break) return true;
        // Pango allows a break between any two syllables, so its flag tells nothing in Korean. Two
        // of them with no blank between are one word torn apart.
        if (isHangul(g_utf8_get_char(before)) && isHangul(g_utf8_get_char(start))) return true;
    }
    return false;
}

// ---- carets and selections of input fields

/// Pango sets lines apart by their direction, in a room of its own.
static int startWithinLayout(PangoLayout* layout, int line) {
    PangoLayoutIter* at = pango_layout_get_iter(layout);
    while (line-- > 0) pango_layout_iter_next_line(at);
    PangoRectangle extents;
    pango_layout_iter_get_line_extents(at, nullptr, &extents);
    pango_layout_iter_free(at);
    return extents.x;
}

/// Between an Arabic and a Latin letter, which may lie far apart, it stands where the text's own script goes on.
Rect TypesetText::caret(size_t place) const {
    PangoLayout* layout = layout_.get();
    // Places past the end stand at the end.
    const int index = int(std::min(place, std::string_view(pango_layout_get_text(layout)).size()));
    int line = 0;
    pango_layout_index_to_line_x(layout, index, false, &line, nullptr);
    PangoRectangle stands;
    pango_layout_get_cursor_pos(layout, index, &stands, nullptr);
    // Takes off where Pango starts the line and adds our own start: a caret at 50 in a line Pango
    // starts at 30 stands at 30 when ours starts at 10.
    const float x = lineStarts_[size_t(line)] + pixels(stands.x - startWithinLayout(layout, line));
    return {x, float(line) * lineHeight_, 0, lineHeight_};
}

size_t TypesetText::placeAt(Vec2 point) const {
    // Points above or below the text go to the first or last line.
    const int line = std::clamp(int(point.y / lineHeight_), 0, lines() - 1);
    const size_t end = std::string_view(pango_layout_get_text(layout_.get())).size();
    size_t nearest = 0;
    float least = 1e9f;
    // Tries every place a caret can take, the end included, so an empty text gives 0.
    for (size_t place = 0;; place = step(place, 1)) {
        const Rect stands = caret(place);
        const float away = std::fabs(stands.x - point.x);
        // Comparing the floats exactly works because caret makes its y by the same product. Of two
        // equally near places the earlier wins.
        if (stands.y == float(line) * lineHeight_ && away < least) nearest = place, least = away;
        if (place == end) return nearest;
    }
}

// Moves by what is seen, unlike step: in Arabic, going right leads back in the text.
size_t TypesetText::beside(size_t place, int way) const {
    int next = 0, letters = 0;
    pango_layout_move_cursor_visually(layout_.get(), true, int(place), 0, way, &next, &letters);
    if (next < 0 || next == G_MAXINT) return place;   // there is none
    const char* words = pango_layout_get_text(layout_.get());
    // Pango names a letter and how many letters to go past it: byte 4 and 1 letter of two bytes
    // give 6.
    return size_t(g_utf8_offset_to_pointer(words + next, letters) - words);
}

size_t TypesetText::step(size_t place, int steps) const {
    const char* words = pango_layout_get_text(layout_.get());
    // There is one entry more than there are letters; the last stands for the end.
    int count = 0;
    const PangoLogAttr* letters = pango_layout_get_log_attrs_readonly(layout_.get(), &count);
    int at = int(g_utf8_pointer_to_offset(words, words + std::min(place, std::string_view(words).size())));
    const int direction = steps < 0 ? -1 : 1;
    for (int left = std::abs(steps); left > 0; --left) {
        // Passes over places inside a sign, so an "e" and the accent that follows it are one step.
        do at += direction;
        while (at > 0 && at < count - 1 && !letters[at].is_cursor_position);
    }
    // Too many steps run past the ends and are brought back here: 3 back from the start is -3 and
    // becomes 0.
    return size_t(g_utf8_offset_to_pointer(words, std::clamp(at, 0, count - 1)) - words);
}

// A line of mixed directions can need several boxes, as neighbours in the text may lie apart on
// the screen.
std::vector<Rect> TypesetText::selection(size_t from, size_t to) const {
    std::vector<Rect> boxes;
    for (int i = 0; i < lines(); ++i) {
        PangoLayoutLine* line = pango_layout_get_line_readonly(layout_.get(), i);
        // Cut to the bytes of this line, since Pango would stretch anything beyond them to the
        // edge of the layout. Lines outside the selection drop out, as does an empty selection.
        const int first = std::max(int(from), line->start_index),
                  last = std::min(int(to), line->start_index + line->length);
        if (first >= last) continue;
        int* ranges = nullptr;
        int count = 0;
        pango_layout_line_get_x_ranges(line, first, last, &ranges, &count);
        for (int r = 0; r < count; ++r)
            boxes.push_back({lineStarts_[size_t(i)] + pixels(ranges[2 * r]), float(i) * lineHeight_,
                             pixels(ranges[2 * r + 1] - ranges[2 * r]), lineHeight_});
        g_free(ranges);
    }
    return boxes;
}
