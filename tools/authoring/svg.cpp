/*
 * Loads the SVG drawings of a folder and changes them as plain text: recolouring, renaming ids,
 * adding halos, placing and wrapping. Parts splits each file into the opening tag, whose
 * attributes Part reads, and the body, which the other functions take. Nothing parses XML, so the
 * drawings must keep to the spelling searched for here: double quotes and six-digit colours in
 * capitals.
 */
#include "tools/authoring/svg.hpp"

#include <cmath>
#include <cstdlib>

#include "engine/base/files.hpp"
#include "engine/base/log.hpp"
#include "engine/base/texts.hpp"
#include "tools/authoring/table.hpp"

namespace authoring {

namespace {
// Reads two hexadecimal digits: index 1 of "1D4FB0" is 4F, which is 79.
int Channel(const Ink& colour, int index) {
    int value = 0;
    std::from_chars(colour.data() + 2 * index, colour.data() + 2 * index + 2, value, 16);
    return value;
}

bool IsHex(char c) { return (c >= '0' && c <= '9') || (c >= 'A' && c <= 'F'); }
}   // namespace

std::string Part::attribute(std::string_view name) const {
    const std::string start = text(' ', name, "=\"");
    const size_t at = head.find(start);
    check(at != head.npos, "a drawing without ", name);
    const size_t from = at + start.size();
    return head.substr(from, head.find('"', from) - from);
}

std::vector<double> Part::numbers(std::string_view name) const {
    std::vector<double> values;
    for (const auto& word : splitAt(attribute(name), " ")) values.push_back(std::strtod(word.c_str(), nullptr));
    return values;
}

Parts::Parts(const std::filesystem::path& artFolder) {
    for (const auto& entry : std::filesystem::recursive_directory_iterator(artFolder)) {
        if (entry.path().extension() != ".svg") continue;
        const std::string all = requireFile(entry.path());
        // The head runs from "<svg" up to its ">", and the body from there to the last "</svg>".
        const size_t start = all.find("<svg"), open = all.find('>', start), close = all.rfind("</svg>");
        check(start != all.npos && close != all.npos, entry.path().string(), " is no drawing");
        // A drawing's name is its path below the folder without the extension, such as
        // "patterns/photo-stand".
        auto name = std::filesystem::relative(entry.path(), artFolder).replace_extension().string();
        parts_[name] = {all.substr(start, open - start), all.substr(open + 1, close - open - 1)};
    }
}

const Part& Parts::operator[](std::string_view name) const {
    const auto found = parts_.find(name);
    check(found != parts_.end(), "there is no drawing ", name);
    return found->second;
}

double Brightness(const Ink& c) { return (0.3 * Channel(c, 0) + 0.59 * Channel(c, 1) + 0.11 * Channel(c, 2)) / 255; }

bool IsLight(const Ink& colour) { return Brightness(colour) > 0.5; }

Ink Mix(const Ink& first, const Ink& second, double share) {
    std::string mixed;
    for (int i = 0; i < 3; ++i) {
        // The share belongs to the second colour and must lie between 0 and 1, or the digits below
        // run out of range. Black with 0.35 of white gives 89, written 59.
        const int value = int(std::lround(Channel(first, i) * (1 - share) + Channel(second, i) * share));
        mixed += "0123456789ABCDEF"[value / 16];
        mixed += "0123456789ABCDEF"[value % 16];
    }
    return mixed;
}

std::string Recolour(std::string_view drawing, const Slots& slots) {
    std::string out;
    out.reserve(drawing.size());
    for (size_t i = 0; i < drawing.size(); ++i) {
        out += drawing[i];
        // Six characters must follow the "#". The test of the first one passes over references
        // such as url(#light).
        if (drawing[i] != '#' || i + 6 >= drawing.size() || !IsHex(drawing[i + 1])) continue;
        const auto colour = drawing.substr(i + 1, 6);
        // Each colour is replaced at most once and the result is not searched again, so two slots
        // may swap their colours.
        for (const auto& [from, to] : slots) {
            if (colour != from) continue;
            out += to;
            i += 6;
            break;
        }
    }
    return out;
}

std::string OwnIds(std::string_view drawing, std::string_view mark) {
    std::string out;
    while (!drawing.empty()) {
        size_t next = drawing.npos, length = 0;
        // Finds the nearest id or reference of the three forms. Definitions and uses get the same
        // mark and still match: with "crest1", id="shape" becomes id="crest1shape" and url(#shape)
        // becomes url(#crest1shape).
        for (std::string_view use : {" id=\"", "url(#", "href=\"#"})
            if (const size_t at = drawing.find(use); at < next) next = at, length = use.size();
        if (next == drawing.npos) break;
        out += drawing.substr(0, next + length);
        out += mark;
        drawing.remove_prefix(next + length);
    }
    out += drawing;
    return out;
}

// Repeats the drawing in ink with every stroke widened, to be laid behind the original. The group
// gives a stroke to elements that have none. With a width of 5.5, a stroke of 3 becomes 8.5 and
// reaches 2.75 further on each side.
std::string Halo(std::string_view drawing, double width) {
    std::string ink = text(
        "<g stroke=\"#", kInk, "\" stroke-width=\"", width, "\" stroke-linejoin=\"round\" stroke-linecap=\"round\">");
    constexpr std::string_view kWidth = "stroke-width=\"";
    while (!drawing.empty()) {
        const size_t colour = drawing.find("=\"#"), stroke = drawing.find(kWidth);
        if (colour == drawing.npos && stroke == drawing.npos) break;
        // Whichever comes first is handled first. A missing one is npos, the largest value, and so
        // loses the comparison.
        if (colour < stroke) {
            ink += drawing.substr(0, colour + 3);
            ink += kInk;
            drawing.remove_prefix(drawing.find('"', colour + 3));
        } else {
            ink += drawing.substr(0, stroke + kWidth.size());
            drawing.remove_prefix(stroke + kWidth.size());
            appendTo(ink, std::strtod(std::string(drawing.substr(0, 12)).c_str(), nullptr) + width);
            drawing.remove_prefix(drawing.find('"'));
        }
    }
    ink += drawing;
    return ink + "</g>";
}

// Takes the drawing as 100 by 100 units and centres it on (x, y): size 60 at (50, 50) moves it by
// 20 and scales it to 0.6.
std::string Place(std::string_view drawing, double x, double y, double size) {
    return text(
        "<g transform=\"translate(", x - size / 2, ' ', y - size / 2, ") scale(", size / 100, ")\">", drawing, "</g>");
}

std::string Svg(double left, double top, double width, double height, std::string_view body) {
    return text("<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"", left, ' ', top, ' ', width, ' ', height, "\">",
                body, "</svg>");
}

}   // namespace authoring
