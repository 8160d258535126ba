/*
 * Drives the game one logic frame at a time and keeps the objects it works on. World::frame
 * advances the clocks, lets in posted answers and input, starts new components, runs the physics
 * steps that are due, then updates, routines, late updates and poses. Work that would upset lists
 * being walked is put off: destroy detaches and marks, loadScene notes a name, and swapScene and
 * freeDestroyed do the rest at the end of the frame. Cloning builds a whole subtree unattached and
 * hangs it in the tree once it is complete.
 */
#include "engine/scene/world.hpp"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <ctime>
#include <iterator>

#include "engine/scene/loader.hpp"
#include "engine/scene/private.hpp"
#include "engine/scene/workers.hpp"

constexpr int kStepsPerSecond = 50;   // of physics

static World theWorld;
World& world = theWorld;

World::World() : p(std::make_unique<Private>()), root_(new Object) {
    // Set by hand, as activity depends on the parents and the root has none.
    root_->active_ = true;
    Clock::startAt(0, 0);
}
World::~World() { delete root_; }

void World::rate(int framesPerSecond) {
    check(framesPerSecond > 0, "a frame rate must be above 0");
    rate_ = framesPerSecond;
    p->stepDebt = 0;   // how frames and physics steps alternate does not depend on the frames before
}

void World::at(Part part, std::function<void()> work) { p->work.push_back({part, std::move(work)}); }

// ---- the frame ------------------------------------------------------------------------------------------------------

static bool wallClockCounts = true;     // frames, not the system's clock
static double restOfWallClock_ms = 0;   // parts of a millisecond that whole frames leave over

void Clock::startAt(int64_t ms, int minutes) {
    wallClockCounts = true;
    restOfWallClock_ms = 0;
    wall_ms = ms;
    offset_min = minutes;
}

void Clock::followSystem() { wallClockCounts = false; }

// While frames drive the clock this is the fixed offset; otherwise it is the local zone's at that
// very moment, so summer and winter may differ. tm_gmtoff is in seconds: 3600 gives 60.
int Clock::utcOffset_min(int64_t at_ms) {
    if (wallClockCounts) return offset_min;
    const time_t seconds = at_ms / 1000;
    tm local{};
    localtime_r(&seconds, &local);
    return int(local.tm_gmtoff / 60);
}

static void readWallClock(double frame_ms) {
    if (wallClockCounts) {
        // Carries the fraction over so that no time is lost: at 60 frames a second the first frame
        // adds 16 ms and leaves 0.67, the second adds 17 and leaves 0.33.
        double& rest = restOfWallClock_ms;
        rest += frame_ms;
        Clock::wall_ms += int64_t(rest);
        rest -= std::floor(rest);
        return;
    }
    Clock::wall_ms =
        std::chrono::duration_cast<std::chrono::milliseconds>(std::chrono::system_clock::now().time_since_epoch())
            .count();
    Clock::offset_min = Clock::utcOffset_min(Clock::wall_ms);
}

/// ARCHITECTURE.md tells what its steps are, by these numbers.
void World::frame() {
    const auto run = [this](Part part) {
        for (size_t i = 0; i < p->work.size(); ++i)
            if (p->work[i].part == part) {
                try {
                    p->work[i].call();
                } catch (const std::exception& problem) {
                    logFault("the frame", problem.what());
                }
            }
    };
    // running_ is read just before each call, so a change made by an earlier callback already
    // counts. Destroyed components stay in memory until freeDestroyed, which keeps the list
    // walkable.
    const auto call = [](std::vector<Component*>& list, const char* name, void (Component::*callback)()) {
        for (Component* c : list)
            if (c->running_) guarded(*c, name, [&] { (c->*callback)(); });
    };

    ++Clock::frame;
    Clock::scale = 1;
    // The lowest hold wins and none lifts the scale above 1: holds of 0.5 and 0 together stop game
    // time, while Clock::real goes on.
    for (const auto& hold : p->holds) Clock::scale = std::min(Clock::scale, hold.scale);
    Clock::realDelta = 1.0f / float(rate_);
    Clock::delta = Clock::realDelta * Clock::scale;
    Clock::real += 1.0 / rate_;
    Clock::now += double(Clock::scale) / rate_;
    readWallClock(1000.0 / rate_);

    runPosted();   // 1
    run(Part::Answers);
    run(Part::Input);                                            // 2
    startNew();                                                  // 3
    p->stepDebt += int(kStepsPerSecond * Clock::scale * 1000);   // 4
    // One step costs rate_ * 1000. At 60 frames a second and full scale, each frame adds 50000
    // against a cost of 60000: the first frame makes no step, the second reaches 100000, makes one
    // and keeps 40000, so six frames make five steps. At 25 every frame makes two.
    for (; p->stepDebt >= rate_ * 1000; p->stepDebt -= rate_ * 1000) {
        call(p->steps, "onStep", &Component::onStep);
        run(Part::Physics);
        wakeRoutines(Wait::For::Step);
    }
    call(p->updates, "onUpdate", &Component::onUpdate);   // 5
    wakeRoutines(Wait::For::Frame);                       // 6
    call(p->lates, "onLate", &Component::onLate);         // 7
    run(Part::Pose);                                      // 8
    call(p->poses, "onPose", &Component::onPose);
    run(Part::End);
    // Without drawing, the frame itself releases the routines that wait for a picture.
    if (headless) pictureDrawn();
    swapScene();
    freeDestroyed();   // 9
}

void World::pictureDrawn() { wakeRoutines(Wait::For::Picture); }

// The loop in frame leaves less than one whole step, so this stays below 1: a debt of 40000 at 60
// frames a second gives 0.67.
float World::stepShare() const { return float(p->stepDebt) / float(rate_ * 1000); }

/// onStart of all that woke since the last frame; from now on the frame calls them.
void World::startNew() {
    if (p->toStart.empty()) return;
    // Taken out first, so components that wake during an onStart wait for the next frame instead
    // of changing the list being walked.
    const auto waiting = std::exchange(p->toStart, {});
    std::vector<Component*> started;
    for (Component* c : waiting) {
        if (c->started_ || !c->running_) continue;   // switched off again: its next activation brings it back
        // Set before the call, so an onStart that throws is not repeated; the component still
        // joins the lists.
        c->started_ = true;
        started.push_back(c);
        guarded(*c, "onStart", [&] { c->onStart(); });
    }
    const auto join = [&](std::vector<Component*>& list, Callback callback) {
        const auto earlier = [](const Component* a, const Component* b) { return a->order_ < b->order_; };
        std::vector<Component*> added, all;
        for (Component* c : started)
            if (c->type_->callbacks & callback) added.push_back(c);
        if (added.empty()) return;
        std::sort(added.begin(), added.end(), earlier);
        // Both parts are already sorted by order_, so a merge keeps the whole list in order
        // without sorting it again.
        std::merge(list.begin(), list.end(), added.begin(), added.end(), std::back_inserter(all), earlier);
        list = std::move(all);
    };
    join(p->steps, OnStep);
    join(p->updates, OnUpdate);
    join(p->lates, OnLate);
    join(p->poses, OnPose);
}

// ---- objects --------------------------------------------------------------------------------------------------------

Object& World::create(std::string name, Object* parent) {
    auto* object = new Object;
    object->name_ = std::move(name);
    object->parent_ = parent ? parent : root_;
    object->parent_->children_.push_back(object);
    object->tellNamesAbove();
    object->refreshActivity();
    return *object;
}

void destroy(Object* object) {
    // Null, the root and objects already destroyed, alone or with a parent, are ignored.
    if (!object || !object->parent_ || object->gone()) return;
    if (object->active_) object->disableAll();
    std::erase(object->parent_->children_, object);
    object->parent_->noteChange();
    const auto forget = [](auto& self, Object& o) -> void {
        o.forget();
        for (Component* c : o.components_) c->forget();
        for (Object* child : o.children_) self(self, *child);
    };
    forget(forget, *object);
    // Deletion waits for freeDestroyed, so a component may destroy its own object in the middle of
    // a callback.
    world.p->destroyed.push_back(object);
    world.p->sweep = true;
}

void World::freeDestroyed() {
    while (p->sweep) {   // a destructor may destroy more
        p->sweep = false;
        const auto gone = [](const Component* c) { return c->gone(); };
        // The lists are swept before anything is deleted, because gone() reads the component
        // itself.
        for (auto* list : {&p->steps, &p->updates, &p->lates, &p->poses, &p->toStart}) std::erase_if(*list, gone);
        for (ComponentType* type : types::all()) std::erase_if(type->living, gone);
        // The queue is emptied before deleting, so a destructor that destroys more fills a new one
        // and sets sweep for another round.
        for (Object* object : std::exchange(p->destroyed, {})) delete object;
    }
}

// Takes effect at the end of the frame; a second request before then replaces the first.
void World::loadScene(std::string file) { p->nextScene = std::move(file); }

void World::swapScene() {
    if (p->nextScene.empty()) return;
    const std::string file = std::exchange(p->nextScene, {});
    std::vector<Object*> kept;
    // Does not look below a kept object, whose children move along with it. Collecting comes first
    // because giving an object a new parent changes the lists walked here.
    const auto collectKept = [&](auto& self, Object& under) -> void {
        for (Object* child : under.children_) {
            if (child->keep) kept.push_back(child);
            else self(self, *child);
        }
    };
    collectKept(collectKept, *root_);
    for (Object* object : kept) object->parent(*root_);
    // Walks a copy, since destroy removes each object from the root's own list.
    for (Object* object : std::vector(root_->children_))
        if (!object->keep) destroy(object);
    // The old scene is deleted before the new one loads, so the two are not in memory together.
    freeDestroyed();
    SceneFile::load(file, *root_);
}

// Destroys objects even if keep is set, and drops a requested scene. Work registered with at() and
// the time holds stay.
void World::clear() {
    for (Object* object : std::vector(root_->children_)) destroy(object);
    freeDestroyed();
    p->order.clear();
    p->slots.resize(1);
    p->unusedSlots.clear();
    p->stepDebt = 0;
    p->nextScene.clear();
}

// Depth first: an object is tested before its children, and all below it before its next sibling.
// Inactive objects count too; the root itself is not tested.
Ref<Object> findTag(std::string_view tag) {
    const auto search = [tag](auto& self, Object& under) -> Object* {
        for (Object* child : under.children()) {
            if (child->tag == tag) return child;
            if (Object* found = self(self, *child)) return found;
        }
        return nullptr;
    };
    return search(search, world.root());
}

// ---- cloning --------------------------------------------------------------------------------------------------------

/// First every copy gets its slot, then everything is copied: so a Ref finds its new target whatever the order.
struct Cloning {
    std::vector<slots::Move> moves;
    std::vector<std::unique_ptr<Entity>> placeholders;

    void reserve(const Object& original) {
        add(original);
        for (const Component* c : original.components_) add(*c);
        for (const Object* child : original.children_) reserve(*child);
    }
    void add(const Entity& original) {
        struct Placeholder : Entity {};
        auto* placeholder = new Placeholder;   // takes the slot; the copy moves in
        moves.push_back({original.slot_, placeholder->slot_, placeholder->generation_});
        placeholders.emplace_back(placeholder);
    }
    Object* copy(const Object& original) {
        auto* object = new Object(original);
        for (const Component* c : original.components_) {
            check(c->type_->copy, c->type_->info->name(), " cannot be copied");
            Component* twin = c->type_->copy(*c);
            twin->object_ = object;
            twin->type_ = c->type_;
            // The class's order sits above bit 40 and a running number below it, so classes sort
            // by order and equal ones by creation: order 1000 with number 7 comes before 1000 with
            // number 8, and both before 1001.
            twin->order_ = uint64_t(c->type_->order) << 40 | ++world.p->lastComponent;
            c->type_->living.push_back(twin);
            object->components_.push_back(twin);
        }
        for (const Object* child : original.children_) {
            Object* twin = copy(*child);
            twin->parent_ = object;
            object->children_.push_back(twin);
            twin->tellNamesAbove();
        }
        return object;
    }
    static void hang(Object& copy, Object& parent) {
        copy.parent_ = &parent;
        parent.children_.push_back(&copy);
        copy.tellNamesAbove();
        copy.noteChange();
        copy.refreshActivity();
    }
};

// Parent, children and components are left to Cloning, and keep starts as false. before_ takes the
// current place, so the copy does not glide in from where the original was a frame ago.
Object::Object(const Object& original)
    : Entity(original),
      tag(original.tag),
      name_(original.name_),
      local_(original.local_),
      before_(original.local_),
      wanted_(original.wanted_) {}

Ref<Object> clone(const Object& original, Object& parent) {
    Cloning cloning;
    cloning.reserve(original);
    std::sort(cloning.moves.begin(), cloning.moves.end(), [](auto& a, auto& b) { return a.from < b.from; });
    // Points at a local of this function, so it must be cleared on both ways out, also when a
    // component cannot be copied.
    slots::moves = &cloning.moves;
    Object* copy = nullptr;
    try {
        copy = cloning.copy(original);
    } catch (...) {
        slots::moves = nullptr;
        throw;
    }
    slots::moves = nullptr;
    // Activity is worked out only now, with the subtree complete and the redirection of slots
    // switched off again.
    Cloning::hang(*copy, parent);
    return copy;
}
