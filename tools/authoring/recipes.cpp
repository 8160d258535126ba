/*
 * Builds the SVG text of crests, choreographies, title bands, photos, kits and trophies. Each
 * recipe takes drawings from `parts` by names found in a table row, swaps the placeholder colours
 * in them for the row's own with Recolour, and wraps the layers in Svg, where later text paints
 * over earlier text. CrestBody, Emblem and Letters give fragments in their own coordinates, which
 * Place and FillPlaces then fit into larger pictures. The recipes are const and share only what
 * the constructor loaded, so they can be called in any order.
 */
#include "tools/authoring/recipes.hpp"

#include <algorithm>
#include <cstdlib>
#include <span>

#include "engine/base/log.hpp"
#include "engine/base/texts.hpp"

namespace authoring {

namespace {
/// The colours that the drawings of one kind leave open.
constexpr std::string_view kEmblem[] = {"FFF2DB", "FFB52F", "D8262F"};   // main, second, accent
// Recolour compares these digits with the drawing's text as they stand, so a drawing has to spell
// its open colours in exactly this way, capitals included.
constexpr std::string_view kCloth[] = {"3050A0", "F0F0F0", "F0B030"};    // first, second, third
constexpr std::string_view kMetal[] = {"FFEFB0", "FFC23D", "D4821A"};    // light, metal, shade
constexpr std::string_view kEnamel[] = {"C9202E", "1D4FB0"};
// Shirt takes the elements in this colour out of the collar and turns them into a mask. It must
// differ from the kCloth colours, or Cloth would replace it before Shirt looks for it.
constexpr std::string_view kCutOut = "010101";   // in collars: the neck shows

// Pairs slots and colours by position and stops at the shorter list. Of a crest's six colours,
// kCloth takes the first three; with too few colours, the remaining slots keep the colour that the
// drawing has.
Slots Fill(std::span<const std::string_view> slots, const std::vector<std::string>& colours) {
    Slots filled;
    for (size_t i = 0; i < slots.size() && i < colours.size(); ++i) {
        const std::string& colour = colours[i];
        check(colour.size() == 6 && colour.find_first_not_of("0123456789ABCDEFabcdef") == colour.npos, '"', colour,
              "\" is no colour: it needs six hexadecimal digits, as 1D4FB0 has");
        filled.emplace_back(slots[i], colour);
    }
    return filled;
}

// The colours stand in the order of kMetal, because Trophy hands them to Fill by position.
struct Metal {
    std::string_view name;
    std::string colours[3];
};
const Metal kMetals[] = {
    {"gold", {"FFEFB0", "FFC23D", "D4821A"}},
    {"silver", {"FFFFFF", "D5DBE4", "96A0B0"}},
    {"bronze", {"FFD9B0", "DE8F4E", "9C5426"}},
};

// A width is that of the whole stroke, centred on the outline. CrestBody clips the rim to the
// shape, so only the inner half shows: 4.5 units of a "thin" rim.
struct RimWidth {
    std::string_view kind;
    double width;
};
constexpr RimWidth kRims[] = {{"thin", 9}, {"bold", 14}, {"double", 7}, {"studs", 13}, {"rope", 11}};

// Strokes a shape without filling it. The fill and stroke stand on the group, so they reach only
// elements that set none themselves, which is why CrestBody passes the outline through Bare first.
// `more` goes into the tag as it is and must be complete attributes.
std::string Outlined(std::string_view shape, const Ink& stroke, double width, std::string_view more = {}) {
    return text("<g fill=\"none\" stroke=\"#", stroke, "\" stroke-width=\"", width, "\" ", more, ">", shape, "</g>");
}

/// An outline is one path, filled with the first colour: without that colour it takes what is around it.
std::string Bare(std::string_view outline) {
    std::string shape(outline);
    const std::string fill = text(" fill=\"#", kCloth[0], "\"");
    const size_t at = shape.find(fill);
    check(at != shape.npos, "an outline without its colour");
    return shape.erase(at, fill.size());
}

// Reads a number from an element's text. The blank before the name keeps "width" from matching
// inside "data-width". Twelve characters are enough to hold the number, and strtod stops at the
// closing quote.
double Attribute(std::string_view element, std::string_view name) {
    const std::string start = text(' ', name, "=\"");
    const size_t at = element.find(start);
    check(at != element.npos, "no ", name, " in ", element);
    return std::strtod(std::string(element.substr(at + start.size(), 12)).c_str(), nullptr);
}
}   // namespace

// The art folder is read whole here, so a recipe later looks its drawings up in memory, and a name
// that does not exist is noticed only when a recipe asks for it.
Recipes::Recipes(const std::filesystem::path& assets)
    : parts(assets / "art"),
      crests(assets / "content/crests.tsv"),
      kits(assets / "content/kits.tsv"),
      trophies(assets / "content/trophies.tsv") {}

// ---- crests ---------------------------------------------------------------------------------------------------------

std::string Recipes::Crest(const Table::Row& crest) const { return Svg(-3, -3, 106, 106, CrestBody(crest)); }

// Layers a crest from the bottom up: field and edge, then, clipped to the outline, the division
// pattern, shading, rim and chief, and on top the unclipped emblem and ribbon. Of the row's
// colours, the first three serve the field, pattern and rim, and the last three the emblem, so the
// row needs six.
std::string Recipes::CrestBody(const Table::Row& crest) const {
    const auto colours = splitAt(crest["colours"], ",");
    const Ink &field = colours[0], &rim = colours[2];
    const Part& outline = parts[text("outlines/", crest["outline"])];
    const std::string shape = Bare(outline.body), band = crest["band"];
    // The band also becomes part of an attribute name below, so a misspelt one is caught here with
    // a clear message.
    check(band == "chief" || band == "ribbon" || band == "none", "no such band: ", band);

    // With a dark rim the outermost line is light, or the crest drowns on dark ground.
    const Ink& edge = Brightness(rim) < 0.2 ? kCream : kInk;
    // The edge is centred on the outline, so 1.7 of its 3.4 units lie outside the shape, where the
    // clipped layers cannot cover them. The margin of 3 units that Crest adds to the view leaves
    // room for this.
    std::string body =
        text("<g fill=\"#", field, "\" stroke=\"#", edge, "\" stroke-width=\"3.4\" stroke-linejoin=\"round\">", shape,
             "</g><clipPath id=\"shape\">", shape, "</clipPath><g clip-path=\"url(#shape)\">");
    // Fill uses only the first three of the row's colours here, since kCloth has three slots.
    body += Recolour(parts[text("patterns/field-", crest["division"])].body, Fill(kCloth, colours));
    body += "<linearGradient id=\"light\" x1=\"0\" y1=\"0\" x2=\"0\" y2=\"1\"><stop offset=\"0\" stop-color=\"#FFF\" "
            "stop-opacity=\".14\"/><stop offset=\".45\" stop-color=\"#FFF\" stop-opacity=\"0\"/><stop offset=\".45\" "
            "stop-color=\"#000\" stop-opacity=\"0\"/><stop offset=\"1\" stop-color=\"#000\" stop-opacity=\".26\"/>"
            "</linearGradient><rect width=\"100\" height=\"100\" fill=\"url(#light)\"/>";
    body += Rim(shape, crest["rim"], rim);
    // Chief and ribbon are both painted in the rim's colour, so the letters take their contrast
    // from it.
    const Ink& letters = IsLight(rim) ? kInk : "FFFFFF";
    // The chief is drawn inside the clipped group and after the rim, so it covers the rim at the
    // top and follows the outline at its corners. The ink below it reaches 2.5 units further down
    // and shows as a dividing line. An arch has less room there, so its letters must fit 54 units
    // instead of 62.
    if (band == "chief") {
        const bool narrow = crest["outline"] == "arch";
        body +=
            text("<path fill=\"#", kInk, "\" d=\"M0 0H100V30.5H0Z\"/><path fill=\"#", rim, "\" d=\"M0 0H100V28H0Z\"/>");
        body += Letters(crest["letters"], 50, narrow ? 18.5 : 17.5, 15, narrow ? 54 : 62, letters);
    }
    body += "</g>";

    // Each outline carries its own places for the emblem: "data-plain", "data-chief" and
    // "data-ribbon". With the numbers "54 60", the emblem would be centred at (50, 54) and scaled
    // to 0.6.
    const auto place = outline.numbers(text("data-", band == "none" ? "plain" : band));   // height of the middle, size
    body += Place(Emblem(crest), 50, place[0], place[1]);
    // The ribbon comes after the emblem so that it lies over the emblem's lower end, and its
    // letters come last.
    if (band == "ribbon") {
        body += Recolour(parts["outlines/ribbon"].body, {{kCloth[1], Mix(rim, kInk, 0.35)}, {kCloth[2], rim}});
        body += Letters(crest["letters"], 50, 81.3, 12.4, 56, letters);
    }
    return body;
}

// Draws ink first and the coloured stroke over it. The ink is 3.2 units wider, so after clipping a
// line of 1.6 units remains along the inner side of the rim. The kinds "double", "studs" and
// "rope" add their ornament on top.
std::string Recipes::Rim(const std::string& shape, const std::string& kind, const Ink& colour) const {
    const auto rim = std::ranges::find(kRims, kind, &RimWidth::kind);
    check(rim != std::end(kRims), "no such rim: ", kind);
    std::string drawn = Outlined(shape, kInk, rim->width + 3.2) + Outlined(shape, colour, rim->width);
    // Shrinks about the middle of the 100-unit drawing. With a scale of 0.83 the shift is 8.5, and
    // the point 50 stays at 8.5 + 41.5 = 50.
    const auto smaller = [](double scale, std::string_view inner) {
        const double shift = 50 * (1 - scale);
        return text("<g transform=\"translate(", shift, ' ', shift, ") scale(", scale, ")\">", inner, "</g>");
    };
    const Ink dark = Mix(colour, kInk, 0.62);
    if (kind == "double") drawn += smaller(0.83, Outlined(shape, colour, 1.7));
    // Dashes of length 0 with round caps come out as dots, one every 6.4 units along the smaller
    // outline.
    if (kind == "studs")
        drawn += smaller(0.936, Outlined(shape, dark, 2.6, "stroke-linecap=\"round\" stroke-dasharray=\"0 6.4\""));
    // The dark dashes are as wide as the rope's rim, 11 units, and cover 1.8 of every 6.4 units
    // along it.
    if (kind == "rope") drawn += Outlined(shape, dark, 11, "stroke-dasharray=\"1.8 4.6\"");
    return drawn;
}

// Puts a dark halo behind the emblem so that it stands out from any field. The emblem's colours
// are the fourth to sixth of the row.
std::string Recipes::Emblem(const Table::Row& crest) const {
    const auto colours = splitAt(crest["colours"], ",");
    const auto& drawing = parts[text("emblems/", crest["emblem"])].body;
    return Halo(drawing, 5.5) + Recolour(drawing, Fill(kEmblem, {colours[3], colours[4], colours[5]}));
}

// Sets the letters side by side in the alphabet's own units, adds up their length, and then scales
// the whole word by the tighter of the two limits, height or width. A character that the alphabet
// drawing lacks fails the check.
std::string Recipes::Letters(std::string_view word, double x, double y, double height, double width,
                             const Ink& ink) const {
    constexpr double kStroke = 2.9, kGap = 1.5, kHeight = 10 + kStroke;
    const std::string& alphabet = parts["outlines/letters"].body;
    std::string strokes;
    // Strokes reach half their width beyond the path, so the first path starts that far in and its
    // ink begins at 0.
    double at = kStroke / 2;
    for (char letter : word) {
        const size_t start = alphabet.find(text("id=\"", letter, "\""));
        check(start != alphabet.npos, "no such letter: ", letter);
        const auto element = std::string_view(alphabet).substr(start, alphabet.find("/>", start) - start);
        // The blank before the d matters: the element's text starts with id=", which would match
        // otherwise.
        const size_t path = element.find(" d=\"") + 4;
        strokes += text("<path transform=\"translate(", at, ")\" d=\"",
                        element.substr(path, element.find('"', path) - path), "\"/>");
        at += Attribute(element, "data-width") + kStroke + kGap;
    }
    // Takes back the starting offset and the gap after the last letter. Two letters of width 6
    // move `at` from 1.45 to 22.25, and the length is 19.3: 12 of letters, 5.8 of strokes and one
    // gap of 1.5. In a chief of 15 by 62, the height decides, with a scale of about 1.16.
    const double length = at - kStroke / 2 - kGap, scale = std::min(height / kHeight, width / length);
    return text("<g transform=\"translate(", x - length * scale / 2, ' ', y - 5 * scale, ") scale(", scale,
                ")\" fill=\"none\" stroke=\"#", ink, "\" stroke-width=\"", kStroke,
                "\" stroke-linecap=\"square\" stroke-miterlimit=\"2\">", strokes, "</g>");
}

// ---- what supporters and the home screen show of a team -------------------------------------------------------------

std::string Recipes::Choreography(const Table::Row& crest) const {
    // Recolouring comes before FillPlaces, so a crest put into the drawing keeps its own colours
    // even if one equals a placeholder, and a word takes the replaced colour of its place.
    const auto& drawing = parts[text("patterns/koreo-", crest["koreo"])].body;
    return Svg(
        0, 0, 700, 700, FillPlaces(Recolour(drawing, Fill(kCloth, splitAt(crest["koreo_colours"], ","))), crest));
}

/// Puts the crest, the emblem or the letters where the drawing keeps a place for them.
std::string Recipes::FillPlaces(std::string drawing, const Table::Row& crest) const {
    // Numbers the crests within one drawing, so that OwnIds can give each its own ids. CrestBody
    // uses the same ids "shape" and "light" every time, and a second crest would otherwise share
    // the first one's clip path.
    int count = 0;
    // Each round replaces the first place that is left and searches from the start again, because
    // the filling changes the positions after it.
    for (size_t at; (at = drawing.find("<rect data-put=")) != drawing.npos;) {
        const std::string place = drawing.substr(at, drawing.find("/>", at) + 2 - at);
        const double width = Attribute(place, "width"), height = Attribute(place, "height");
        const double x = Attribute(place, "x") + width / 2, y = Attribute(place, "y") + height / 2;
        std::string filling;
        // A place is for the word, the crest or, with anything else, the emblem. A word is written
        // in the fill colour of its rectangle. A crest needs 106 units with its margins, hence the
        // division by 1.06: in a place of 212 it gets size 200 and fills the place exactly.
        if (place.find("\"word\"") != place.npos)
            filling = Letters(crest["letters"], x, y, height, width, place.substr(place.find("fill=\"#") + 7, 6));
        else if (place.find("\"crest\"") != place.npos)
            filling = Place(OwnIds(CrestBody(crest), text("crest", ++count)), x, y, std::min(width, height) / 1.06);
        else filling = Place(Emblem(crest), x, y, std::min(width, height));
        drawing.replace(at, place.size(), filling);
    }
    return drawing;
}

std::string Recipes::TitleBand(const Table::Row& crest) const {
    const auto colours = splitAt(crest["colours"], ",");
    // Light fields are darkened more, by 30 percent ink instead of 12, to keep the band quiet.
    const Ink ground = Mix(colours[0], kInk, IsLight(colours[0]) ? 0.3 : 0.12);
    const auto& field = parts[text("patterns/field-", crest["division"])].body;
    // The field pattern is enlarged eight times to the full width of 800 and moved up by 300, so
    // the band shows the pattern's strip from 37.5 to 62.5 at low opacity.
    return Svg(
        0, 0, 800, 200,
        text("<linearGradient id=\"dusk\"><stop offset=\"0\" stop-color=\"#", ground,
             "\"/><stop offset=\"1\" "
             "stop-color=\"#",
             Mix(ground, kInk, 0.5),
             "\"/></linearGradient>"
             "<rect width=\"800\" height=\"200\" fill=\"url(#dusk)\"/>"
             "<g opacity=\".13\" transform=\"translate(0 -300) scale(8)\">",
             Recolour(field, {{kCloth[0], ground}, {kCloth[1], kCream}, {kCloth[2], colours[2]}}),
             "</g>"
             "<g opacity=\".8\">",
             Place(Emblem(crest), 695, 100, 165), "</g>"));
}

std::string Recipes::Photo(std::string_view scene, const std::vector<Ink>& colours) const {
    return Svg(0, 0, 640, 360,
               Recolour(parts[text("patterns/photo-", scene)].body + parts["patterns/photo-players"].body,
                        Fill(kCloth, colours)));
}

// The view starts at 72 and is 160 high, which cuts a strip out of the stand's drawing.
std::string Recipes::Crowd(const std::vector<Ink>& colours) const {
    return Svg(0, 72, 640, 160, Recolour(parts["patterns/photo-stand"].body, Fill(kCloth, colours)));
}

// ---- kits: flat cloth, each the size of its place on the figure's texture -------------------------------------------

std::string Recipes::Cloth(std::string_view part, const Table::Row& kit, std::string_view colours) const {
    // With two colours the second also serves as the third, so "A,B" fills the slots as A, B, B
    // and no placeholder is left in the picture.
    auto fill = splitAt(kit[colours], ",");
    if (fill.size() == 2) fill.push_back(fill[1]);
    return Recolour(parts[text("patterns/", part)].body, Fill(kCloth, fill));
}

std::string Recipes::Shirt(const Table::Row& kit) const {
    std::string collar = Cloth(text("collar-", kit["collar"]), kit, "shirt_colours"), neck;
    // What a collar cuts out is clear in the whole shirt: the skin shows there.
    for (size_t cut; (cut = collar.find(kCutOut)) != collar.npos;) {
        // Takes the whole element around the colour, from the "<" before it to the "/>" after it.
        // Cut-outs therefore have to be single self-closing elements.
        const size_t start = collar.rfind('<', cut), end = collar.find("/>", cut) + 2;
        neck += collar.substr(start, end - start);
        collar.erase(start, end - start);
    }
    // White in the mask keeps the cloth and black clears it, so the cut-outs are turned black. The
    // mask covers shirt and collar together; otherwise the shirt would show through the neck.
    return Svg(0, 0, 1024, 440,
               text("<mask id=\"neck\" maskUnits=\"userSpaceOnUse\" x=\"0\" y=\"0\" width=\"1024\" height=\"440\">"
                    "<rect width=\"1024\" height=\"440\" fill=\"#FFF\"/>",
                    Recolour(neck, {{kCutOut, "000000"}}), "</mask><g mask=\"url(#neck)\">",
                    Cloth(text("shirt-", kit["shirt"]), kit, "shirt_colours"), collar, "</g>"));
}

std::string Recipes::Shorts(const Table::Row& kit) const {
    return Svg(0, 0, 614, 287, Cloth(text("shorts-", kit["shorts"]), kit, "shorts_colours"));
}

std::string Recipes::Socks(const Table::Row& kit) const {
    return Svg(0, 0, 184, 410, Cloth(text("socks-", kit["socks"]), kit, "socks_colours"));
}

std::string Recipes::Boots(const Table::Row& kit) const {
    return Svg(0, 0, 379, 143, Cloth(text("boots-", kit["boots"]), kit, "boots_colours"));
}

// ---- competitions ---------------------------------------------------------------------------------------------------

std::string Recipes::Trophy(const Table::Row& trophy) const {
    const auto metal = std::ranges::find(kMetals, trophy["metal"], &Metal::name);
    check(metal != std::end(kMetals), "no such metal: ", trophy["metal"]);
    const auto enamel = splitAt(trophy["enamel"], ",");
    const Part& body = parts[text("trophies/", trophy["body"])];
    std::string drawing = trophy.has("base") ? parts[text("trophies/base-", trophy["base"])].body : std::string();
    drawing += body.body;

    // Metal and enamel go into one list, so that a single Recolour pass serves the body and its
    // base alike.
    auto slots = Fill(kMetal, {metal->colours[0], metal->colours[1], metal->colours[2]});
    for (size_t i = 0; i < enamel.size(); ++i) slots.emplace_back(kEnamel[i], enamel[i]);
    // A globe has its own blue and green whatever the metal is. Other emblems take the metal's
    // middle tone and the first enamel.
    const bool globe = trophy["emblem"] == "globe";
    const auto& emblem = parts[text("emblems/", trophy["emblem"])].body;
    const Slots emblemSlots =
        globe ? Slots{{kEmblem[0], "7CCBF0"}, {kEmblem[1], "2FA35B"}}
              : Slots{{kEmblem[0], "FFF7E6"}, {kEmblem[1], metal->colours[1]}, {kEmblem[2], enamel[0]}};
    const auto place = body.numbers("data-emblem");   // x, y, size
    // The emblem gets its own halo before it is placed, so the halo shrinks with it: at size 30,
    // the added width of 6 becomes 1.8.
    return Svg(-3, -3, 106, 106,
               Halo(drawing, 4.5) + Recolour(drawing, slots) +
                   Place(Halo(emblem, 6) + Recolour(emblem, emblemSlots), place[0], place[1], place[2]));
}

}   // namespace authoring
