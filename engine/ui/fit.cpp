#include "engine/ui/fit.hpp"

#include <algorithm>
#include <regex>

#include "engine/ui/stage.hpp"
#include "engine/ui/typesetter.hpp"
#include "engine/ui/widgets.hpp"

using ui::Node;
using ui::stage;

namespace {

constexpr float kSlack = 1.5f;           // units by which edges may cross
constexpr float kSmallestLetters = 10;   // units
constexpr float kLeading = 0.2f;         // share of a line's height above and below its letters
constexpr float kLargestIcon = 64;       // units; larger pictures are grounds for texts
constexpr float kOpaque = 0.6f;          // a fill from here on hides what is behind it

/// Something that the player reads, presses, or that hides others.
struct Piece {
    enum Kind { Letters, Control, Plate, Icon } kind;
    Node* node;
    Rect whole, seen;   ///< units; what a list leaves of it
};

bool crosses(Rect a, Rect b) {
    const Rect both = common(a, b);
    return both.w > kSlack && both.h > kSlack;
}
bool holdsAcross(Rect outer, Rect inner) {
    return inner.x >= outer.x - kSlack && inner.right() <= outer.right() + kSlack;
}
bool holdsDown(Rect outer, Rect inner) {
    return inner.y >= outer.y - kSlack && inner.bottom() <= outer.bottom() + kSlack;
}
bool holds(Rect outer, Rect inner) { return holdsAcross(outer, inner) && holdsDown(outer, inner); }

Rect window() { return {0, 0, stage.window.x / stage.scale, stage.window.y / stage.scale}; }
std::string pathOf(const Node& node) { return Fit::pathOf(node.widget.object()); }
bool isWithin(const Node& part, const Node& outer) {
    return &part == &outer || part.widget.object().isBelow(outer.widget.object());
}

/// Where its text may stand, within the widget.
Rect roomOf(const Node& node) {
    Rect room = node.inner();
    if (!dynamic_cast<Toggle*>(&node.widget) || !node.below.empty()) return room;
    constexpr float switchs = ui::kSwitchWidth + ui::kSwitchGap;
    if (node.mirrored) room.x += switchs;
    room.w -= switchs;
    return room;
}

const TypesetText& lettersOf(Node& node) { return static_cast<const TypesetText&>(*node.letters(roomOf(node).w)); }
float lineHeightOf(const TypesetText& block) { return block.size().y / float(block.lines()) / stage.scale; }

/// Where the letters of a widget stand that lies at `place`.
Rect lettersAt(Node& node, Rect place) {
    const TypesetText& block = lettersOf(node);
    const Rect room = roomOf(node);
    const Vec2 size = block.size() / stage.scale;
    const auto first = std::ranges::min_element(block.glyphs(), {}, &PlacedGlyph::x);
    const float left = first == block.glyphs().end() ? 0 : first->x / stage.scale;
    const float leading = kLeading * lineHeightOf(block);
    return {place.x + room.x + left, place.y + room.y + (room.h - size.y) / 2 + leading, size.x, size.y - 2 * leading};
}

// ---- what lies in front ---------------------------------------------------------------------------------------------

/// What code moves about or scales has no place of its own.
bool roams(const Node& node) {
    const Pose& pose = node.widget.object().local();
    return node.follow || node.design->look.zoom != 1 || pose.position != Vec3{} || pose.scale != Vec3{1, 1, 1} ||
           !(pose.turn == Quat{});
}

void gather(Node& node, Rect clip, std::vector<Piece>& pieces) {
    const ui::Look& look = node.design->look;
    if (look.alpha <= 0) return;
    if (roams(node)) clip = {};   // nothing in it meets other pieces
    const Rect place = node.onScreen();
    const auto add = [&](Piece::Kind kind, Rect whole) { pieces.push_back({kind, &node, whole, common(whole, clip)}); };
    const bool opaque = look.fill.a * look.alpha >= kOpaque, fillsWindow = clip.w > 0 && holds(place, window());
    if (node.popup || (fillsWindow && (opaque || (node.picture() && !look.hasInk)))) pieces.clear();
    else if (opaque) add(Piece::Plate, place);
    else if (node.picture() && std::max(place.w, place.h) <= kLargestIcon) add(Piece::Icon, place);
    if (dynamic_cast<Button*>(&node.widget) || dynamic_cast<Slider*>(&node.widget) ||
        dynamic_cast<InputField*>(&node.widget))
        if (!fillsWindow) add(Piece::Control, place);
    if (!node.words().empty() && !dynamic_cast<InputField*>(&node.widget)) add(Piece::Letters, lettersAt(node, place));
    for (Node* inside : node.below) gather(*inside, node.clips ? common(clip, place) : clip, pieces);
}

/// Back to front, without what a plate hides wholly.
std::vector<Piece> piecesInFront() {
    stage.settle();
    std::vector<Piece> all, front;
    for (Node* top : stage.tops) gather(*top, window(), all);
    for (auto piece = all.begin(); piece != all.end(); ++piece) {
        const auto hides = [&](const Piece& later) {
            return later.kind == Piece::Plate && !isWithin(*later.node, *piece->node) && piece->seen.w > 0 &&
                   piece->seen.h > 0 && holds(later.seen, piece->seen);
        };
        if (std::none_of(piece + 1, all.end(), hides)) front.push_back(*piece);
    }
    return front;
}

// ---- what can be wrong with a piece: each gives its fault, or nothing -----------------------------------------------

std::string faultOfLetters(Node& node) {
    static const std::regex kRaw(R"(KEY_|UI_|^ui |\{\d\}|\\n)");
    const TypesetText& block = lettersOf(node);
    const bool strayMarks = !node.design->place.marks && node.words().find("<b>") != std::string::npos;
    if (strayMarks || std::regex_search(node.words(), kRaw)) return "is raw";
    if (std::ranges::count(block.glyphs(), 0u, &PlacedGlyph::glyph)) return "lacks a glyph";
    if (block.shortened()) return "is cut";
    if (lineHeightOf(block) / kLineHeight < kSmallestLetters) return "is too small";
    return block.breaksWord() ? "breaks within a word" : "";
}

/// A piece stays within the nearest box that is drawn round it, unless its file moves it: badges hang over edges.
std::string faultOfPlace(const Piece& piece) {
    bool moved = false;
    for (Node* node = piece.node; node; node = node->above && !node->popup ? &node->above->node() : nullptr) {
        const ui::Design& design = *node->design;
        const Rect box = node->onScreen();
        if (node->clips) {
            const bool fits =
                design.place.flow == ui::Flow::Row ? holdsDown(box, piece.whole) : holdsAcross(box, piece.whole);
            return fits ? "" : "is cut by " + pathOf(*node);
        }
        const bool drawn = design.look.fill.a > 0 || design.look.line.a > 0;
        if (drawn && !moved && !holds(box, piece.whole)) return "leaves " + pathOf(*node);
        if (roams(*node)) return {};
        moved |= design.place.dx != 0 || design.place.dy != 0;
    }
    return holds(window(), piece.whole) ? "" : "leaves the window";
}

/// What is round leaves the corners of its place free.
bool cornersMeet(const Piece& a, const Piece& b) {
    const auto radius = [](const Piece& piece) {
        return std::min({piece.node->design->look.radius, piece.whole.w / 2, piece.whole.h / 2});
    };
    const Rect coreA = a.whole.grown(-radius(a)), coreB = b.whole.grown(-radius(b));
    const Vec2 gap{std::max({0.0f, coreA.x - coreB.right(), coreB.x - coreA.right()}),
                   std::max({0.0f, coreA.y - coreB.bottom(), coreB.y - coreA.bottom()})};
    return length(gap) <= std::max(0.0f, radius(a) + radius(b) - kSlack);
}

bool collides(const Piece& piece, const Piece& later) {
    if (isWithin(*later.node, *piece.node) && later.kind != piece.kind) return false;
    if (!crosses(piece.seen, later.seen) || !cornersMeet(piece, later)) return false;
    if (piece.kind == Piece::Control) return later.kind == Piece::Control && !isWithin(*later.node, *piece.node);
    if (piece.kind == Piece::Icon) return later.kind == Piece::Letters && !holds(piece.whole, later.whole);
    return later.kind != Piece::Letters || piece.node->words() != later.node->words();   // else it is its shadow
}

std::string faultOf(const std::vector<Piece>& pieces, std::vector<Piece>::const_iterator piece) {
    if (piece->kind == Piece::Plate) return {};
    if (piece->kind == Piece::Letters)
        if (auto fault = faultOfLetters(*piece->node); !fault.empty()) return fault;
    if (piece->kind != Piece::Icon)
        if (auto fault = faultOfPlace(*piece); !fault.empty()) return fault;
    const auto other =
        std::find_if(piece + 1, pieces.end(), [&](const Piece& later) { return collides(*piece, later); });
    return other == pieces.end() ? "" : "lies under " + pathOf(*other->node);
}

// ---- answers --------------------------------------------------------------------------------------------------------

void append(std::string& list, const std::string& entry) { list += (list.empty() ? "" : ",") + entry; }

std::string about(Node& node) {
    return text("\"path\":", exposed::quoted(pathOf(node)), ",\"text\":", exposed::quoted(node.words()));
}

/// Returns how many texts stand in it. A page is a part with a name and several texts that is switched by itself.
int listParts(const Object& object, bool inScreen, std::string& list) {
    if (object.name() == "templates") return 0;
    const Widget* widget = object.get<Widget>();
    int texts = widget && (object.get<Text>() || !widget->node().given.empty());
    for (const Object* child : object.children()) texts += listParts(*child, inScreen || widget, list);
    if (widget && !object.name().empty() && (!inScreen || object.get<Popup>() || texts > 1))
        append(list, exposed::quoted(Fit::pathOf(object)) + ":" + exposed::json(object.active()));
    return texts;
}

}   // namespace

std::string Fit::pathOf(const Object& object) {
    if (!object.parent()->getAbove<Widget>()) return object.name();
    return pathOf(*object.parent()) + (object.name().empty() ? "" : "/") + object.name();
}

std::string Fit::misfits() {
    const auto pieces = piecesInFront();
    std::string list;
    for (auto piece = pieces.begin(); piece != pieces.end(); ++piece)
        if (const auto fault = faultOf(pieces, piece); !fault.empty())
            append(list, text("{", about(*piece->node), ",\"fault\":", exposed::quoted(fault), "}"));
    return "[" + list + "]";
}

std::string Fit::legible() {
    std::string list;
    for (const Piece& piece : piecesInFront())
        if (piece.kind == Piece::Letters && !piece.node->verbatim) append(list, "{" + about(*piece.node) + "}");
    return "[" + list + "]";
}

std::string Fit::parts() {
    std::string list;
    listParts(world.root(), false, list);
    return "{" + list + "}";
}
