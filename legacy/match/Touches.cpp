/*
 * Turns pointer events into a list of touches that can be read during the frame. Down adds a touch
 * through Land, later events of that pointer change it, and onLate drops the lifted ones and calms
 * the rest. A lifted touch therefore stays readable until onLate. ScreenImage draws its picture in
 * the same bottom-left pixels.
 */
#include "legacy/match/Touches.hpp"

#include "engine/flat/flat_view.hpp"
#include "engine/input/input.hpp"

static auto touchScreenExposed = Exposed<TouchScreen>("TouchScreen");
static auto screenImageExposed =
    Exposed<ScreenImage>("ScreenImage")
        .text("texture", artField(&ScreenImage::texture))
        .text("color", colourField(&ScreenImage::color))
        .text("pixelInset", [](ScreenImage& image, std::string_view value) {
            std::vector<float> n;
            // Anything but four numbers is refused and leaves the inset as it was.
            if (!exposed::assign(n, value).empty() || n.size() != 4) return false;
            image.pixelInset = {n[0], n[1], n[2], n[3]};
            return true;
        });

constexpr int kAfterWidgets = 50;   // among those who take pointers
constexpr float kNextTapWithin_s = 0.3f, kNextTapWithin_px = 40;

const std::vector<FingerTouch>& TouchScreen::touches() {
    static const std::vector<FingerTouch> none;
    return instance ? instance->list : none;
}

void TouchScreen::onEnable() {
    list.clear(), fingerOfPointer.clear();
    // The listener is registered once and looks up the current instance at each event, so
    // switching a component on again adds no second one.
    static bool listens = false;
    if (std::exchange(listens, true)) return;
    Input::pointers(kAfterWidgets,
                    [](const PointerEvent& event) { return instance && instance->active() && instance->Take(event); });
}

bool TouchScreen::Take(const PointerEvent& event) {
    const Vec2 place{event.at.x, float(ScreenHeight()) - event.at.y};
    if (event.kind == PointerEvent::Down) return Land(event.pointer, place), true;
    const auto finger = fingerOfPointer.find(event.pointer);
    if (finger == fingerOfPointer.end() || event.kind == PointerEvent::Wheel) return false;
    // The search cannot fail: a lifted finger leaves the map below, before onLate takes its touch
    // from the list.
    FingerTouch& touch = *std::ranges::find(list, finger->second, &FingerTouch::fingerId);
    // Several moves in one frame add up; onLate sets the sum back to zero.
    touch.deltaPosition = touch.deltaPosition + place - touch.position;
    touch.position = touch.rawPosition = place;
    touch.deltaTime = Clock::realDelta;
    // A finger that lands and moves within one frame stays Began, or readers would miss the
    // landing.
    if (event.kind == PointerEvent::Up) touch.phase = TouchPhase::Ended;
    else if (event.kind == PointerEvent::Cancel) touch.phase = TouchPhase::Canceled;
    else if (touch.phase != TouchPhase::Began) touch.phase = TouchPhase::Moved;
    if (touch.IsOver()) fingerOfPointer.erase(finger);
    return true;
}

void TouchScreen::Land(int pointer, Vec2 place) {
    // The list is sorted by number, so the first mismatch is the lowest gap: 0, 1, 3 gives 2.
    // Inserting at that index keeps the order.
    int id = 0;
    while (id < int(list.size()) && list[size_t(id)].fingerId == id) ++id;
    const bool tapsAgain =
        Clock::real - landedAt_s < kNextTapWithin_s && distance(place, lastLanded.position) < kNextTapWithin_px;
    lastLanded = {id, place, place, {}, 0, tapsAgain ? lastLanded.tapCount + 1 : 1};
    landedAt_s = Clock::real;
    list.insert(list.begin() + id, lastLanded);
    fingerOfPointer[pointer] = id;
}

void TouchScreen::onLate() {
    std::erase_if(list, [](const FingerTouch& touch) { return touch.IsOver(); });
    for (FingerTouch& touch : list) touch.phase = TouchPhase::Stationary, touch.deltaPosition = {};
}

void ScreenImage::onLate() {
    if (!texture || pixelInset.w <= 0) return;
    Gui::picture(
        {pixelInset.x, float(ScreenHeight()) - pixelInset.bottom(), pixelInset.w, pixelInset.h}, texture, color);
}
