/*
 * Keeps the tree of objects: names and paths, switching components on and off, and poses. A change
 * of parent touches all three, since the name filters above, the cached pose and the activity
 * depend on the parent chain. Callbacks run in the middle of switching and may change the tree, so
 * the state flags are set before a callback is called. Moving keeps the pose from before the
 * frame's first move, and shown() blends from there.
 */
#include "engine/scene/object.hpp"

#include <algorithm>

#include "engine/scene/private.hpp"

Object::~Object() {
    for (Component* component : components_) delete component;
    for (Object* child : children_) delete child;
}

void Object::name(std::string name) {
    name_ = std::move(name);
    // The filters above keep the bit of the old name as well; that costs a needless search at
    // most.
    tellNamesAbove();
}

Object::Names Object::Names::of(std::string_view name) {
    const size_t bit = std::hash<std::string_view>()(name) % (64 * kWords);
    Names names;
    names.words[bit / 64] = uint64_t(1) << bit % 64;
    return names;
}

void Object::Names::add(const Names& others) {
    for (size_t i = 0; i < kWords; ++i) words[i] |= others.words[i];
}

bool Object::Names::mayHold(const Names& others) const {
    // False is certain; true may come from another name with the same bit or from one no longer
    // there.
    uint64_t missing = 0;
    for (size_t i = 0; i < kWords; ++i) missing |= others.words[i] & ~words[i];
    return missing == 0;
}

void Object::tellNamesAbove() {
    Names names = Names::of(name_);
    names.add(namesBelow_);
    // Whatever a filter holds, those above it hold too, so the climb can end at the first that
    // already has these names.
    for (Object* o = parent_; o && !o->namesBelow_.mayHold(names); o = o->parent_) o->namesBelow_.add(names);
}

std::string Object::path() const {
    const std::string above = parent_ && parent_ != &world.root() ? parent_->path() : std::string();
    if (above.empty() || name_.empty()) return above + name_;   // what has no name is no step of a path
    return above + "/" + name_;
}

// ---- tree -----------------------------------------------------------------------------------------------------------

void Object::parent(Object& parent) {
    if (parent_ == &parent) return;
    check(&parent != this && !parent.isBelow(*this), path(), " cannot go below itself");
    // Read while the old parent still counts; position and turn in the world are restored below,
    // the scale is not.
    const Pose before = pose();
    if (parent_) {
        std::erase(parent_->children_, this);
        parent_->noteChange();
    }
    parent_ = &parent;
    parent.children_.push_back(this);
    tellNamesAbove();
    forgetPose();
    noteChange();
    place(before.position, before.turn);
    // Last, because it may run callbacks, which then find the new parent and place.
    refreshActivity();
}

void Object::moveTo(size_t place) {
    auto& siblings = parent_->children_;
    std::erase(siblings, this);
    // The place counts among the other siblings: A, B, C with A moved to 1 gives B, A, C. Too
    // large a place means the end.
    siblings.insert(siblings.begin() + std::min(place, siblings.size()), this);
    noteChange();
}

void Object::noteChange() {
    ++world.changes;
    for (Object* o = this; o; o = o->parent_) o->changed_ = world.changes;
}

bool Object::isBelow(const Object& other) const {
    for (const Object* o = parent_; o; o = o->parent_)
        if (o == &other) return true;
    return false;
}

Object* Object::findObject(std::string_view path) const {
    return findObject(path, Names::of(path.substr(0, path.find('/'))));
}

Object* Object::findObject(std::string_view path, const Names& firstStep) const {
    if (!namesBelow_.mayHold(firstStep)) return nullptr;
    const auto end = path.find('/');
    const auto step = path.substr(0, end);
    for (Object* child : children_) {   // near ones first: a name may come again further down
        if (child->name_ != step) continue;
        if (end == path.npos) return child;
        // The rest of the path is searched at any depth below the match, not just among its
        // children. If it is not there, the next child gets its turn.
        if (Object* found = child->findObject(path.substr(end + 1))) return found;
    }
    for (Object* child : children_)
        if (Object* found = child->findObject(path, firstStep)) return found;
    return nullptr;
}

// ---- components and activity ----------------------------------------------------------------------------------------

Component& Object::add(const ComponentType& type) {
    check(type.create, type.name, " cannot be made without arguments");
    Component* component = type.create();
    attach(component, type);
    return *component;
}

void Object::attach(Component* component, const ComponentType& type) {
    component->object_ = this;
    component->type_ = &type;
    // The class's order fills the bits from 40 up and a running number those below, so sorting
    // goes by class order, then by age: order 2 and number 5 give 2 * 2^40 + 5.
    component->order_ = uint64_t(type.order) << 40 | ++world.p->lastComponent;
    components_.push_back(component);
    type.living.push_back(component);
    noteChange();
    if (active_) {
        wakeAll();
        enableAll();
    }
}

void Object::setActive(bool on) {
    if (wanted_ == on) return;
    wanted_ = on;
    if (!parent_ || !parent_->active_) noteChange();   // seen once the parent is switched on
    refreshActivity();
}

void Object::refreshActivity() {
    const bool now = wanted_ && parent_ && parent_->active_;
    if (now == active_) return;
    noteChange();
    if (!now) {
        disableAll();
        return noteChange();
    }
    auto mark = [](auto& self, Object& o) -> void {
        o.active_ = true;
        for (Object* child : o.children_)
            if (child->wanted_) self(self, *child);
    };
    // The branch is marked active first, then woken, then enabled, so an onEnable finds the
    // components of the branch awake.
    mark(mark, *this);
    wakeAll();
    enableAll();
    noteChange();   // whoever looked from within a callback saw only a part of it
}

// The loops below count by index: callbacks may add components and children, or switch this object off again.

void Object::wakeAll() {
    for (size_t i = 0; i < components_.size() && active_; ++i) {
        Component& c = *components_[i];
        if (c.awake_) continue;
        c.awake_ = true;
        guarded(c, "onWake", [&] { c.onWake(); });
    }
    for (size_t i = 0; i < children_.size() && active_; ++i)
        if (children_[i]->active_) children_[i]->wakeAll();
}

void Object::enableAll() {
    for (size_t i = 0; i < components_.size() && active_; ++i) {
        Component& c = *components_[i];
        if (c.running_ || !c.enabled_) continue;
        c.running_ = true;
        if (!c.started_) world.p->toStart.push_back(&c);
        guarded(c, "onEnable", [&] { c.onEnable(); });
    }
    for (size_t i = 0; i < children_.size() && active_; ++i)
        if (children_[i]->active_) children_[i]->enableAll();
}

void Object::disableAll() {
    // Cleared first, which also ends a wakeAll or enableAll of this object still running further
    // up the stack.
    active_ = false;
    for (size_t i = 0; i < components_.size(); ++i) {
        Component& c = *components_[i];
        if (!c.running_) continue;
        c.running_ = false;
        c.subscriptions_.clear();
        guarded(c, "onDisable", [&] { c.onDisable(); });
    }
    endRoutines();
    std::erase_if(world.p->holds, [this](const auto& hold) { return hold.holder == this; });
    for (size_t i = 0; i < children_.size(); ++i)
        if (children_[i]->active_) children_[i]->disableAll();
}

void Object::endRoutines() {
    while (routines_) world.p->end(*routines_);
}

// ---- place ----------------------------------------------------------------------------------------------------------

Pose Object::workOutPose() const {
    pose_ = parent_ && parent_->parent_ ? parent_->pose() * local_ : local_;
    poseKnown_ = true;
    return pose_;
}

void Object::forgetPose() {
    // A pose is worked out from the one above, so if this one is unknown, none that depends on it
    // is cached.
    if (!std::exchange(poseKnown_, false)) return;
    for (Object* child : children_) child->forgetPose();
}

Vec3 Object::toOwn(Vec3 world) const {
    const Pose own = pose();
    // Undoes position, turn and scale in that order. Unturned, with position 1 and scale 2 on x, a
    // world x of 5 becomes 2. No axis of the scale may be 0.
    const Vec3 turned = own.turn.inverse() * (world - own.position);
    return {turned.x / own.scale.x, turned.y / own.scale.y, turned.z / own.scale.z};
}

void Object::local(const Pose& pose) {
    // Only the first move of a frame saves the old pose: going from x 0 to 1 to 3 in one frame
    // leaves before_ at 0, and a share of 0.5 shows 1.5.
    if (moved_ != Clock::frame) {
        before_ = local_;
        moved_ = Clock::frame;
    }
    local_ = pose;
    forgetPose();
}

void Object::placeLocal(const Pose& pose) {
    local(pose);
    before_ = pose;
}

void Object::position(Vec3 world) { localPosition(parent_ ? parent_->toOwn(world) : world); }
void Object::turn(Quat world) { localTurn(parent_ ? parent_->turn().inverse() * world : world); }

void Object::place(Vec3 world) {
    position(world);
    before_ = local_;
    apart_.reset();
}
void Object::place(Vec3 world, Quat turned) {
    // The turn goes first, since place() then copies the whole local pose to before_, so neither
    // is blended.
    turn(turned);
    place(world);
}

void Object::showAt(Vec3 place) {
    if (!apart_) apart_ = std::make_unique<Apart>(place, place, Clock::frame);
    // Several calls in one frame keep the place shown before it; the very first call has both
    // places equal and so does not glide.
    if (apart_->frame != Clock::frame) apart_->before = apart_->now;
    apart_->now = place;
    apart_->frame = Clock::frame;
}

Pose Object::shownLocal(float share) const { return moved_ == Clock::frame ? mix(before_, local_, share) : local_; }

Pose Object::shown(float share) const {
    // Holds just for a frame in which showAt was called, so it takes a call every frame to last.
    // The place is in the world and skips the blending of the parents.
    if (apart_ && apart_->frame == Clock::frame) return {mix(apart_->before, apart_->now, share), turn(), local_.scale};
    const Pose own = shownLocal(share);
    return parent_ && parent_->parent_ ? parent_->shown(share) * own : own;
}
