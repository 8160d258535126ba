#include "engine/flat/flat_view.hpp"

#include <algorithm>
#include <charconv>

#include "engine/scene/exposed.hpp"
#include "engine/ui/stage.hpp"
#include "engine/ui/theme.hpp"
#include "engine/ui/ui.hpp"

static std::vector<FlatCamera*> flatCameras;       // that are switched on
static std::vector<FlatDrawable*> flatDrawables;   // likewise

static auto flatCameraExposed = Exposed<FlatCamera>("FlatCamera").FIELD(shows);
static auto flatBloomExposed = Exposed<FlatBloom>("FlatBloom");
static auto flatViewExposed = Exposed<FlatView>("FlatView");

void FlatCamera::onEnable() { flatCameras.push_back(this); }
void FlatCamera::onDisable() { std::erase(flatCameras, this); }
FlatCamera* FlatCamera::filming() { return flatCameras.empty() ? nullptr : flatCameras.back(); }

float FlatCamera::pixelsPerUnit() const { return std::min(Ui::size().x / shows.x, Ui::size().y / shows.y); }

Vec2 FlatCamera::toScreen(Vec2 place) const {
    const Vec2 aside = (place - xy(object().position())) * pixelsPerUnit();
    return Ui::size() / 2 + Vec2{aside.x, -aside.y};
}

Vec2 FlatCamera::toWorld(Vec2 pixel) const {
    const Vec2 aside = (pixel - Ui::size() / 2) / pixelsPerUnit();
    return xy(object().position()) + Vec2{aside.x, -aside.y};
}

void FlatDrawable::onWake() {
    static uint64_t woken = 0;
    woke_ = ++woken;
}
void FlatDrawable::onEnable() { flatDrawables.push_back(this); }
void FlatDrawable::onDisable() { std::erase(flatDrawables, this); }

FlatView::FlatView() { node_->clips = true; }   // so it hides what is behind it from presses, too

bool FlatView::liesUnder(Vec2 pixel) {
    const ui::Node* top = ui::stage.hit(pixel);
    return top && dynamic_cast<FlatView*>(&top->widget);
}

void FlatView::drawContent(ui::Canvas& canvas, Rect, const ui::Look&, Colour) {
    const FlatCamera* camera = FlatCamera::filming();
    if (!camera) return;
    const Pose pose = camera->object().shown(canvas.share);
    const Vec3 ahead = pose.turn * Vec3{0, 0, 1};
    const Vec2 middle = xy(pose.position - ahead * (pose.position.z / ahead.z));
    const float unit_px = camera->pixelsPerUnit();
    const Vec2 origin = Ui::size() / 2 - Vec2{middle.x, -middle.y} * unit_px;
    const FlatBloom* bloom = FlatBloom::instance.get();
    FlatCanvas flat{canvas.painter,
                    canvas.share,
                    Clock::now - double((1 - canvas.share) * Clock::delta),
                    unit_px,
                    {std::round(origin.x), std::round(origin.y)},   // what rests keeps its size in pixels
                    bloom && bloom->active()};

    const auto depth = [](const FlatDrawable* one) { return std::pair(one->layer, one->woke_); };
    if (!std::ranges::is_sorted(flatDrawables, {}, depth)) std::ranges::sort(flatDrawables, {}, depth);
    canvas.painter.pushScale(Ui::size() / 2, 1, {}, 1, -rollOf(pose.turn));
    for (FlatDrawable* drawable : flatDrawables) drawable->draw(flat);
    canvas.painter.popScale();
}

float rollOf(Quat turn) {
    constexpr float kUnseen_deg = 0.01f;
    const Vec3 right = turn * Vec3{1, 0, 0};
    const float roll_deg = std::atan2(right.y, right.x) / kDegree;
    return std::fabs(roll_deg) < kUnseen_deg ? 0 : roll_deg;
}

// The painter multiplies colours by their cover: too bright a colour that covers little adds itself.
Colour asLight(Colour ink) {
    constexpr float kCover = 0.4f;
    return {ink.r / kCover, ink.g / kCover, ink.b / kCover, ink.a * kCover};
}

bool parse(std::string_view name, Colour& colour) {
    if (!name.starts_with('#')) {
        const auto named = Theme::colour(name);
        if (named) colour = *named;
        return named.has_value();
    }
    constexpr size_t kLength = 7;
    unsigned rgb = 0;
    float percent = 100;
    if (name.size() < kLength || std::from_chars(&name[1], name.data() + kLength, rgb, 16).ptr != name.data() + kLength)
        return false;
    if (name.size() > kLength && (name[kLength] != '/' || !exposed::parse(name.substr(kLength + 1), percent)))
        return false;
    colour = {float(rgb >> 16) / 255, float(rgb >> 8 & 255) / 255, float(rgb & 255) / 255, percent / 100};
    return true;
}
