#include "engine/flat/flat_touch.hpp"

#include <map>

#include "engine/input/input.hpp"
#include "engine/scene/exposed.hpp"

static std::vector<Ref<FlatTouch>> flatTouches;     // that are switched on
static std::map<int, Ref<FlatTouch>> flatHolders;   // by pointer

static auto keyPointerExposed =
    Exposed<KeyPointer>("KeyPointer")
        .FIELD(keys)
        .FIELD(touch)
        .optional()   // the game sets it
        .FIELD(restsOn)
        .optional()   // the game sets it
        .FIELD(speed)
        .FIELD(id);

void FlatTouch::onEnable() { flatTouches.emplace_back(this); }

void FlatTouch::onDisable() {
    const auto isOver = [this](const Ref<FlatTouch>& touch) { return !touch || touch.get() == this; };
    std::erase_if(flatTouches, isOver);
    std::erase_if(flatHolders, [&](const auto& held) { return isOver(held.second); });
}

FlatBounds FlatTouch::surface() const {
    const auto* sprite = object().get<FlatSprite>();
    return sprite ? sprite->bounds() : FlatBounds{};
}

static FlatTouch* flatTouchAt(Vec2 place) {
    const auto layerOf = [](const FlatTouch& touch) { return touch.object().get<FlatDrawable>()->layer; };
    FlatTouch* top = nullptr;
    for (const auto& touch : flatTouches)
        if (touch->surface().holds(place) && (!top || layerOf(*touch) >= layerOf(*top))) top = touch.get();
    return top;
}

static bool pressFlatScene(const FlatPointer& pointer) {
    if (!FlatView::liesUnder(pointer.pixel)) return false;
    FlatTouch::pressedAnywhere.send(pointer);
    FlatTouch* touch = flatTouchAt(pointer.place);
    if (!touch) return false;
    flatHolders[pointer.id] = touch;
    touch->onPointerPressed(pointer);
    return true;
}

static void hoverOverFlatScene(const FlatPointer& pointer) {
    if (!FlatView::liesUnder(pointer.pixel)) return;
    for (const auto& touch : std::vector(flatTouches))
        if (touch && touch->followsMouse) touch->onPointerMoved(pointer);
}

bool FlatTouch::take(const PointerEvent& event) {
    const FlatCamera* camera = FlatCamera::filming();
    if (!camera || event.kind == PointerEvent::Wheel) return false;
    const FlatPointer pointer{event.pointer, event.at, camera->toWorld(event.at)};
    if (event.kind == PointerEvent::Down) return pressFlatScene(pointer);
    const auto held = flatHolders.find(event.pointer);
    if (held == flatHolders.end()) {
        if (event.kind == PointerEvent::Move) hoverOverFlatScene(pointer);
        return false;   // widgets want to know where the mouse is, too
    }
    FlatTouch& touch = *held->second;
    if (event.kind != PointerEvent::Move) flatHolders.erase(held);
    if (event.kind == PointerEvent::Move) touch.onPointerMoved(pointer);
    if (event.kind == PointerEvent::Up) touch.onPointerReleased(pointer);
    if (event.kind == PointerEvent::Cancel) touch.onPointerCancelled(pointer);
    return true;
}

FlatPointer KeyPointer::pointer() const {
    const Vec2 place = xy(object().position());
    const FlatCamera* camera = FlatCamera::filming();
    return {id, camera ? camera->toScreen(place) : Vec2{}, place};
}

void KeyPointer::onUpdate() {
    if (!touch || !touch->active() || Clock::delta <= 0) return;
    const auto held = [this](size_t key) { return float(Input::held(keys.at(key))); };
    const Vec3 way = normalised(Vec3{held(3) - held(1), held(0) - held(2), 0});
    if (way == Vec3{}) {
        if (std::exchange(pressed_, false)) touch->onPointerReleased(pointer());
        if (restsOn) object().place(restsOn->position());
        return;
    }
    if (!std::exchange(pressed_, true)) touch->onPointerPressed(pointer());
    object().position(atDepth(touch->reachOfKeys().nearest(xy(object().position() + way * (speed * Clock::delta)))));
    touch->onPointerMoved(pointer());
}
