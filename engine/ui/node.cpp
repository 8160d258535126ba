/*
 * Keeps the tree of shown widgets, their states and the design that follows from these. link
 * collects the nodes below and linkWithin carries mirroring and states down to them, skipping what
 * is up to date. A change of state runs from state through spread and inherit to redesign, which
 * fetches another design from the Skin and starts a blend. The design pointer leads into the
 * Skin's own store, so it is fetched anew after each change to the Skin.
 */
#include "engine/ui/node.hpp"

#include "engine/ui/stage.hpp"
#include "engine/ui/ui.hpp"

namespace ui {

// The static pointer counts as an owner too, so a node using this skin sees a use_count above 1
// and copies it before changing anything.
static const std::shared_ptr<Skin>& plainSkin() {
    static const auto skin = std::make_shared<Skin>();
    return skin;
}

Node::Node(Widget& widget) : widget(widget), skin(plainSkin()), design(&skin->design(0)) {}

// Hover, Focus and Press stay behind, as they belong to the original alone. The design is worked
// out from skin, own and preview, which therefore must stay declared before it in Node.
Node::Node(Widget& widget, const Node& original)
    : widget(widget),
      skin(original.skin),
      given(original.given),
      values(original.values),
      translated(original.translated),
      verbatim(original.verbatim),
      givenPicture(original.givenPicture),
      fileHandlers(original.fileHandlers),
      own(original.own & (On | Off)),
      preview(original.preview),
      letsThrough(original.letsThrough),
      popup(original.popup),
      clips(original.clips),
      keysPass(original.keysPass),
      design(&skin->design(own | preview)),
      states(own | preview) {
    // Copied one by one: what they refer to in a template becomes the same thing in its copy.
    for (const auto& handler : original.handlers) handlers.push_back(std::make_shared<Handler>(*handler));
    if (original.follow) follow = std::make_shared<Follow>(*original.follow);
}

// ---- tree -----------------------------------------------------------------------------------------------------------

/// Objects without a widget only group others: what is in them lies where they stand.
static void gather(const Object& object, std::vector<Node*>& found) {
    for (const Object* child : object.children()) {
        if (!child->active()) continue;
        const auto* widget = child->get<Widget>();
        if (!widget) gather(*child, found);
        else if (!widget->node().popup && widget->active())
            found.push_back(&widget->node());   // popups stand on their own
    }
}

void Node::link() {
    std::vector<Node*> now;
    now.reserve(below.size() + 1);
    gather(widget.object(), now);
    // The old pointers are only compared, never followed, as their widgets may be gone.
    bool changed = now != below || linkedIn != stage.version, wrapping = design->place.wrap;
    below = std::move(now);
    count = 1;
    for (Node* node : below) {
        // Has to be read before linkWithin, which may set linkedAt.
        changed |= !node->linkedAt;   // a new one may have taken the address of an old one
        node->above = widget;
        node->linkWithin(mirrored, states);
        wrapping |= node->wraps;
        count += node->count;
    }
    if (wraps != wrapping) changed = true;
    wraps = wrapping;
    linkedAt = world.changes;
    linkedIn = stage.version;
    if (changed) resized();
}

void Node::linkWithin(bool mirror, unsigned statesAround) {
    if (const auto leftToRight = design->place.leftToRight) mirror = !*leftToRight && stage.rightToLeft;
    // Makes the test below fail, so that link passes the new direction on.
    if (mirrored != mirror) linkedIn = 0;
    mirrored = mirror;
    const unsigned before = states;
    inherit(statesAround);
    // Otherwise the walk ends here and nothing below is visited.
    if (linkedIn != stage.version || linkedAt < widget.object().changed() || states != before) link();
}

// ---- states ---------------------------------------------------------------------------------------------------------

void Node::inherit(unsigned from) {
    // Inside a button with Hover | Keys (33), a label takes both, but a nested button takes only
    // Keys (32).
    const unsigned now = own | preview | (widget.takesPresses() ? from & Keys : from);
    if (states == now) return;
    states = now;
    redesign();
}

void Node::spread(unsigned from) {
    inherit(from);
    for (Node* inside : below) inside->spread(states);
}

void Node::state(unsigned state, bool on) {
    const unsigned now = on ? own | state : own & ~state;
    if (own == now) return;
    own = now;
    if (!widget.active()) {   // nobody looks: what is below follows when it is shown
        states = own | preview;
        design = &skin->design(states);
        // Marked all the way up, so that the next walk gets down to this node. With linkedAt at 0,
        // redesign also starts no blend when it is shown.
        for (Node* node = this; node; node = node->above ? &node->above->node() : nullptr) node->linkedAt = 0;
        return;
    }
    stage.settle();
    spread(above ? above->node().states : stage.handStates());
}

void Node::redesign() {
    const Design* next = &skin->design(states);
    if (next == design) return;
    const bool press = (states & Press) || next->look.zoom != design->look.zoom;
    // Taken before design is switched, so a blend cut short goes on from what is seen now.
    if (linkedAt) blend = std::make_unique<Blend>(Blend{look(Clock::real), Clock::real, press ? 0.07f : 0.09f});
    const Place before = design->place;
    design = next;
    if (!(before == design->place)) moved();
}

void Node::change(std::string_view attribute, std::function<void(Design&)> apply) {
    // A copy, since changing the skin destroys the design it comes from.
    const Place before = design->place;
    if (skin.use_count() > 1) skin = std::make_shared<Skin>(*skin);
    skin->change(attribute, std::move(apply));
    design = &skin->design(states);
    if (!(before == design->place)) moved();
}

std::string Node::set(std::string_view attribute, std::string_view value) {
    const Place before = design->place;
    if (skin.use_count() > 1) skin = std::make_shared<Skin>(*skin);
    auto problem = skin->set(attribute, value);
    design = &skin->design(states);
    // wraps and mirrored are worked out while linking, so a new layout alone would leave them old.
    if (before.wrap != design->place.wrap || before.leftToRight != design->place.leftToRight) stage.anew();
    if (!(before == design->place)) moved();
    return problem;
}

// ---- words ----------------------------------------------------------------------------------------------------------

const std::string& Node::words() {
    if (shownIn == stage.version) return shown;
    shownIn = stage.version;
    if (translated) shown = Ui::translated(given, values);
    else shown = verbatim || !stage.wordings ? given : stage.wordings(given);
    return shown;
}

void Node::newWords() {
    // blockFor does not include the words, so the block has to be dropped by hand.
    shownIn = 0;
    block = nullptr;
    resized();
    widget.textChanged();
}

}   // namespace ui
