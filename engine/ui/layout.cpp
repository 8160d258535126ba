#include <algorithm>

#include "engine/ui/node.hpp"
#include "engine/ui/stage.hpp"

/// Where widgets stand. Sizes are asked for from below, places given from above; a part that nobody sees is not
/// arranged until somebody looks at it, so a list of a thousand rows costs little more than the ten that are shown.
namespace ui {
namespace {

constexpr float kPlenty = 1e6f;

/// One of several that share a length.
struct Share {
    float size = 0, grow = 0;
    bool gives = false;   ///< may get less than it needs
};

/// Too little room: the longest give way first, down to a common length.
void squeeze(std::vector<Share>& shares, float missing) {
    std::vector<Share*> givers;
    for (Share& s : shares)
        if (s.gives) givers.push_back(&s);
    std::sort(givers.begin(), givers.end(), [](const Share* a, const Share* b) { return a->size > b->size; });
    for (size_t count = 1; count <= givers.size(); ++count) {
        const float next = count < givers.size() ? givers[count]->size : 0;
        const float canGive = (givers[count - 1]->size - next) * float(count);
        const float given = std::min(missing, canGive) / float(count);
        for (size_t i = 0; i < count; ++i) givers[i]->size -= given;
        missing -= given * float(count);
        if (missing <= 0.001f) return;
    }
}

void share(std::vector<Share>& shares, float room) {
    float needed = 0, grow = 0;
    for (const Share& s : shares) needed += s.size, grow += s.grow;
    if (needed > room) return squeeze(shares, needed - room);
    if (grow <= 0) return;
    for (Share& s : shares) s.size += (room - needed) * s.grow / grow;
}

Stand orElse(Stand stand, Stand other) { return stand == Stand::Auto ? other : stand; }

/// Places one length within another. What does not fit begins at the start.
float begin(Stand stand, float room, float size) {
    const float free = std::max(0.0f, room - size);
    return stand == Stand::Centre ? free / 2 : stand == Stand::End ? free : 0;
}

float gaps(const Node& node) { return node.below.empty() ? 0 : node.design->place.gap * float(node.below.size() - 1); }

/// Widths of a row's parts.
std::vector<Share> rowShares(Node& row, float room) {
    std::vector<Share> shares;
    for (Node* node : row.below) {
        const Place& p = node->design->place;
        const bool picture = node->below.empty() && node->given.empty() && !node->clips && p.grow <= 0;
        shares.push_back({p.basis >= 0 ? p.basis : node->wide(), p.grow, p.w < 0 && !picture});
    }
    if (!row.clips) share(shares, room - gaps(row));
    return shares;
}

float widthInColumn(Node& column, Node& node, float room) {
    const Place& p = node.design->place;
    if (p.w >= 0) return p.w;
    if (orElse(column.design->place.align, Stand::Stretch) == Stand::Stretch) return room;
    return std::min(node.wide(), room);
}

/// How a part of a stack lies along one direction, and how long it is there.
struct Layer {
    Stand stand;
    float size;
};
Layer across(const Node& stack, Node& node, float room) {
    const Place& p = node.design->place;
    const Stand stand = orElse(p.atX, stack.popup || p.w >= 0 ? Stand::Centre : Stand::Stretch);
    return {stand, p.w >= 0 ? p.w : stand == Stand::Stretch ? room : std::min(node.wide(), room)};
}
Layer down(const Node& stack, Node& node, float width, float room) {
    const Place& p = node.design->place;
    const Stand stand = orElse(p.atY, stack.popup || p.h >= 0 ? Stand::Centre : Stand::Stretch);
    return {stand, p.h >= 0 ? p.h : stand == Stand::Stretch ? room : std::min(node.high(width), room)};
}

float cellWidth(const Node& grid, float room) {
    const Place& p = grid.design->place;
    return (room - p.gap * float(p.cols - 1)) / float(p.cols);
}
float cellHeight(Node& grid, size_t first, float width) {
    float highest = 0;
    const size_t end = std::min(grid.below.size(), first + size_t(grid.design->place.cols));
    for (size_t i = first; i < end; ++i) highest = std::max(highest, grid.below[i]->high(width));
    return highest;
}

void arrangeRow(Node& row, Rect room) {
    const Place& p = row.design->place;
    const auto shares = rowShares(row, room.w);
    float used = gaps(row), gap = p.gap;
    for (const Share& s : shares) used += s.size;
    float x = room.x;
    if (p.pack != Stand::Between) x += begin(p.pack, room.w, used);
    else if (shares.size() > 1) gap += std::max(0.0f, room.w - used) / float(shares.size() - 1);
    for (size_t i = 0; i < shares.size(); ++i) {
        Node& node = *row.below[i];
        const Stand align = orElse(p.align, Stand::Centre);
        const float own = node.design->place.h;
        const float h = own >= 0 ? own : align == Stand::Stretch ? room.h : node.high(shares[i].size);
        node.stand({x, room.y + begin(align, room.h, h), shares[i].size, h});
        x += shares[i].size + gap;
    }
}

void arrangeColumn(Node& column, Rect room) {
    const Place& p = column.design->place;
    std::vector<Share> shares;
    std::vector<float> widths;
    for (Node* node : column.below) {
        const Place& own = node->design->place;
        widths.push_back(widthInColumn(column, *node, room.w));
        shares.push_back({own.basis >= 0 ? own.basis : node->high(widths.back()), own.grow,
                          own.h < 0 && (node->clips || own.grow > 0)});
    }
    if (!column.clips) share(shares, room.h - gaps(column));
    float used = gaps(column), gap = p.gap;
    for (const Share& s : shares) used += s.size;
    float y = room.y;
    if (p.pack != Stand::Between) y += begin(p.pack, room.h, used);
    else if (shares.size() > 1) gap += std::max(0.0f, room.h - used) / float(shares.size() - 1);
    for (size_t i = 0; i < shares.size(); ++i) {
        const Stand align = orElse(p.align, Stand::Stretch);
        column.below[i]->stand({room.x + begin(align, room.w, widths[i]), y, widths[i], shares[i].size});
        y += shares[i].size + gap;
    }
}

void arrangeGrid(Node& grid, Rect room) {
    const Place& p = grid.design->place;
    const float w = cellWidth(grid, room.w);
    float y = room.y;
    for (size_t first = 0; first < grid.below.size(); first += size_t(p.cols)) {
        const float h = cellHeight(grid, first, w);
        for (size_t i = first; i < std::min(grid.below.size(), first + size_t(p.cols)); ++i)
            grid.below[i]->stand({room.x + float(i - first) * (w + p.gap), y, w, h});
        y += h + p.gap;
    }
}

void arrangeStack(Node& stack, Rect room) {
    const auto from = [](const Layer& layer,
                         float room) {   // what is too large reaches over the edges it is not tied to
        const float free = room - layer.size;
        return layer.stand == Stand::Centre ? free / 2 : layer.stand == Stand::End ? free : 0;
    };
    for (Node* node : stack.below) {
        const Place& p = node->design->place;
        const Layer x = across(stack, *node, room.w), y = down(stack, *node, x.size, room.h);
        node->stand({room.x + from(x, room.w) + p.dx, room.y + from(y, room.h) + p.dy, x.size, y.size});
    }
}

}   // namespace

Rect Node::inner() const {
    const auto& pad = design->place.pad;
    return {pad[3], pad[0], std::max(0.0f, place.w - pad[1] - pad[3]), std::max(0.0f, place.h - pad[0] - pad[2])};
}

float Node::wide() {
    const Place& p = design->place;
    if (p.w >= 0) return p.w;
    if (neededWidth >= 0) return neededWidth;
    float inside = p.flow == Flow::Row ? gaps(*this) : 0;
    for (Node* node : below) inside = p.flow == Flow::Row ? inside + node->wide() : std::max(inside, node->wide());
    if (p.flow == Flow::Grid) inside = inside * float(p.cols) + p.gap * float(p.cols - 1);
    return neededWidth = std::min(std::max(widget.contentWidth(), inside) + p.pad[1] + p.pad[3], p.most);
}

float Node::high(float width) {
    const Place& p = design->place;
    if (p.h >= 0) return p.h;
    if (p.w >= 0) width = p.w;
    if (neededHeight >= 0 && (!wraps || heightFor == width)) return neededHeight;
    const float room = std::max(0.0f, width - p.pad[1] - p.pad[3]);
    float inside = 0;
    switch (p.flow) {
    case Flow::Column:
        inside = gaps(*this);
        for (Node* node : below) inside += node->high(widthInColumn(*this, *node, room));
        break;
    case Flow::Row:
        if (wraps) {
            const auto shares = rowShares(*this, room);
            for (size_t i = 0; i < below.size(); ++i) inside = std::max(inside, below[i]->high(shares[i].size));
        } else {   // no height depends on a width
            for (Node* node : below) inside = std::max(inside, node->high(kPlenty));
        }
        break;
    case Flow::Grid:
        for (size_t first = 0; first < below.size(); first += size_t(p.cols))
            inside += cellHeight(*this, first, cellWidth(*this, room)) + (first ? p.gap : 0);
        break;
    case Flow::Stack:
        for (Node* node : below) inside = std::max(inside, node->high(across(*this, *node, room).size));
        break;
    }
    heightFor = width;
    return neededHeight = std::max(widget.contentHeight(room), inside) + p.pad[0] + p.pad[2];
}

void Node::arrange() {
    if (arranged) return;
    arranged = true;
    const Rect room = inner();
    switch (design->place.flow) {
    case Flow::Row:    arrangeRow(*this, room); break;
    case Flow::Column: arrangeColumn(*this, room); break;
    case Flow::Grid:   arrangeGrid(*this, room); break;
    case Flow::Stack:  arrangeStack(*this, room); break;
    }
    if (mirrored)
        for (Node* node : below) node->place.x = place.w - node->place.x - node->place.w;
}

void Node::stand(Rect where) {
    if (where.w != place.w || where.h != place.h) arranged = false;
    place = where;
}

void Node::resized() {
    for (Node* node = this; node; node = node->above ? &node->above->node() : nullptr) {
        node->neededWidth = node->neededHeight = -1;
        node->arranged = false;
        if (node->design->place.w >= 0 && node->design->place.h >= 0) return;   // nobody around notices
    }
}

void Node::moved() {
    resized();
    if (above) above->node().resized();
}

/// How far something from `low` to `high` must move to lie within the window's `length`. It leaves the window only
/// together with what it follows, which is at `target`.
static float pushInside(float low, float high, float target, float length) {
    constexpr float kMargin = 12;
    const float first = kMargin + std::min(target, 0.0f), last = std::max(target, length) - kMargin;
    return low < first ? first - low : std::min(last - high, 0.0f);
}

std::optional<Vec2> Node::centreOverTarget(float share) {
    if (!follow->target) return {};
    const Vec3 point = follow->place(share);
    const auto seen = seenAt(point, share);
    if (!seen) return {};
    if (above) above->node().arrange();
    const Vec2 centre = *seen / stage.scale + Vec2{follow->units.x, -follow->units.y};
    if (below.empty()) return centre;   // a name or a mark would be taken for another man's

    arrange();
    Vec2 low = below.front()->place.centre(), high = low;
    for (const Node* part : below) {
        low = {std::min(low.x, part->place.x), std::min(low.y, part->place.y)};
        high = {std::max(high.x, part->place.right()), std::max(high.y, part->place.bottom())};
    }
    const Vec2 corner = centre - Vec2{place.w, place.h} / 2, window = stage.window / stage.scale;
    const Vec2 target = seenAt(point - follow->metres, share).value_or(*seen) / stage.scale;
    return centre + Vec2{pushInside(corner.x + low.x, corner.x + high.x, target.x, window.x),
                         pushInside(corner.y + low.y, corner.y + high.y, target.y, window.y)};
}

void Node::arrangeAround() {
    if (!above || popup) return;
    above->node().arrangeAround();
    above->node().arrange();
}

Rect Node::onScreen() {
    stage.settle();
    if (!above || popup) return place;
    if (const auto centre = follow ? centreOverTarget(1) : std::nullopt)   // also before its first picture
        return {centre->x - place.w / 2, centre->y - place.h / 2, place.w, place.h};
    Node& around = above->node();
    const Rect outer = around.onScreen();
    around.arrange();
    return {outer.x + place.x - around.scrolled.x + carried.x, outer.y + place.y - around.scrolled.y + carried.y,
            place.w, place.h};
}

}   // namespace ui
