/*
 * Draws one moment of a running match twice, without and with the display, and takes the pixels
 * that differ as what the display covers. The men, the ball and the texts are projected into
 * window pixels and held against those changed pixels. Watching adds such measurements to seen_,
 * and judging, which comes last, turns them into printed figures and one verdict. The match must
 * exist and a lens be filming, since both are read through globals. The search for a full picture
 * uses the same boxes of men, but no photos.
 */
#include "tests/stills/Composition.hpp"

#include <algorithm>
#include <cmath>
#include <cstdio>

#include "engine/physics/physics.hpp"
#include "engine/render/capture.hpp"
#include "engine/render/lens.hpp"
#include "engine/render/renderer.hpp"
#include "engine/ui/stage.hpp"
#include "engine/ui/widgets.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/BubbleExpreso.hpp"
#include "match/player/Player_Script.hpp"
#include "tests/matches/Statistics.hpp"
#include "tests/stills/Looks.hpp"

namespace {
constexpr float kBetweenMoments_s = 3, kSettles_s = 0.3f;
// Channels run from 0 to 255, so a difference of 25 does not count and one of 26 does.
constexpr int kChanged = 26;   // a tenth of a channel
// The first and last are shares: a man 100 pixels high gets a box 34 wide, and is hidden once more
// than 0.3 of it has changed.
constexpr float kHiddenMan = 0.3f, kManHigh_m = 1.85f, kManWide = 0.34f;

// The switch works while a picture is drawn, so it is set before draw() and put back at once.
// Afterwards the display is on, whatever was set before.
Bitmap Photo(bool withDisplay) {
    Composition::LeaveOutDisplay(!withDisplay);
    Renderer::draw(1);
    Composition::LeaveOutDisplay(false);
    return capture::window();
}

// The shift binds tighter than the mask: 0xFF8000 at shift 8 gives 0x80, that is 128.
int Channel(uint32_t pixel, int shift) { return int(pixel >> shift & 255); }

// One channel that differs enough marks the pixel. Both pictures must have the same size, as one
// index serves both.
std::vector<bool> Changes(const Bitmap& shown, const Bitmap& bare) {
    std::vector<bool> changed(shown.pixels.size());
    for (size_t i = 0; i < changed.size(); ++i)
        for (const int shift : {0, 8, 16})
            if (std::abs(Channel(shown.pixels[i], shift) - Channel(bare.pixels[i], shift)) >= kChanged)
                changed[i] = true;
    return changed;
}

/// Of those pixels in that part of the picture.
float ShareIn(const std::vector<bool>& changed, const Bitmap& picture, Rect part) {
    // The part is clipped to the picture first, so a box from x = -10 to 30 counts columns 0 to 29
    // only, and what lies outside does not thin the share.
    int all = 0, hits = 0;
    for (int y = std::max(int(part.y), 0); y < std::min(int(part.bottom()), picture.height); ++y)
        for (int x = std::max(int(part.x), 0); x < std::min(int(part.right()), picture.width); ++x)
            ++all, hits += changed[size_t(y) * size_t(picture.width) + size_t(x)];
    // A part wholly outside gives 0 / 1, so nothing counts as covered there.
    return float(hits) / float(std::max(all, 1));
}

// Relative luminance as sRGB defines it, from 0 for black to 1 for white. The channels must be
// made linear before they are weighted; red sits at shift 16, blue at 0.
double Luminance(uint32_t pixel) {
    const auto linear = [&](int shift) {
        const double c = Channel(pixel, shift) / 255.0;
        return c <= 0.04045 ? c / 12.92 : std::pow((c + 0.055) / 1.055, 2.4);
    };
    return 0.2126 * linear(16) + 0.7152 * linear(8) + 0.0722 * linear(0);
}

/// Of a text's ink with what shows just above and below its letters.
float ContrastIn(const Bitmap& picture, Rect letters, Colour ink) {
    // The rows start one pixel away from the letters, so that their own ink is not taken for
    // ground.
    std::vector<double> ground;
    const int high = std::max(int(Ui::scale() * 1.5f), 1);
    for (int x = std::max(int(letters.x), 0); x < std::min(int(letters.right()), picture.width); ++x)
        for (int i = 0; i < high; ++i)
            for (const int y : {int(letters.y) - 1 - i, int(letters.bottom()) + 1 + i})
                if (y >= 0 && y < picture.height)
                    ground.push_back(Luminance(picture.pixels[size_t(y) * size_t(picture.width) + size_t(x)]));
    // No ground is left when the rows lie outside the picture. A ratio cannot exceed 21, so 100
    // never becomes the weakest.
    if (ground.empty()) return 100;
    // The median keeps a few stray bright or dark pixels from deciding; only the middle element
    // has to be in its place for it.
    std::ranges::nth_element(ground, ground.begin() + long(ground.size() / 2));
    const auto byte = [](float c) { return uint32_t(std::lround(c * 255)); };
    const double a = Luminance(byte(ink.r) << 16 | byte(ink.g) << 8 | byte(ink.b)), b = ground[ground.size() / 2];
    // The lighter goes on top, so the order of ink and ground does not matter: white on black
    // gives 1.05 / 0.05 = 21, equal colours give 1.
    return float((std::max(a, b) + 0.05) / (std::min(a, b) + 0.05));
}

// The nearest widget with an ink of its own decides, beginning with the text itself.
Colour InkOf(const Widget& text) {
    for (const Widget* around = &text; around; around = around->node().above.get())
        if (around->node().design->look.hasInk) return around->node().design->look.ink;
    return {};
}

/// Neither faded nor the shadow under another text.
bool IsRead(const Widget& text) {
    for (const Object* beside : text.object().parent()->children())
        if (const Text* other = beside->get<Text>(); other && other != &text && other->text() == text.text())
            return false;
    // One faded widget around it is enough to leave the text out, because ContrastIn() takes the
    // ink as opaque.
    for (const Widget* around = &text; around; around = around->node().above.get())
        if (around->node().design->look.alpha < 1) return false;
    return true;
}

/// Where the letters stand, in pixels.
Rect LettersOf(ui::Node& node) {
    Rect box = node.widget.placeOnScreen();
    box.y -= node.widget.object().local().position.y * Ui::scale();
    const float wide = std::min(node.lettersWide() * Ui::scale(), box.w);
    const Side side = node.design->place.side;
    // In a box from 100 to 300, letters 80 wide begin at 100 for Start, at 220 for End and
    // otherwise at 160.
    const float x = side == Side::Start ? box.x : side == Side::End ? box.right() - wide : box.centre().x - wide / 2;
    const float high = std::min(box.h, node.lineHigh() * Ui::scale() * 0.62f);
    return {x, box.centre().y - high / 2, wide, high};
}

// The boxes are in window pixels, and ShareIn() lays them on the captured picture unscaled, so
// both must have the same size.
std::vector<Rect> MenInPicture() {
    const InGameState_Script& match = *InGameState_Script::instance;
    const Lens& lens = *Lens::filming();
    std::vector<Rect> men;
    const auto add = [&](Vec3 place) {
        const Vec3 feet = lens.toScreen(atHeight(place, 0)), head = lens.toScreen(atHeight(place, kManHigh_m));
        const Vec2 window = Ui::size();
        const float high = feet.y - head.y, middle = (feet.y + head.y) / 2;
        // Feet must be between the left and right edges and the middle of the body between top and
        // bottom. A box may therefore still stick out; ShareIn() clips it, IsFullPicture() refuses
        // it.
        if (feet.z <= 0 || feet.x < 0 || feet.x > window.x || middle < 0 || middle > window.y) return;
        men.push_back({feet.x - high * kManWide / 2, head.y, high * kManWide, high});
    };
    for (const auto& team : {match.playersScript, match.oponentsScript})
        for (const auto& man : team) add(man->position());
    add(match.keeper->position());
    add(match.keeper_oponent->position());
    return men;
}

bool IsFullPicture() {
    constexpr int kMen = 10;
    constexpr float kGoal_z = 56, kFarHalf_x = 8;   // from there on the stands are in the picture
    const auto& game = *InGameState_Script::instance;
    const Vec3 ball = game.sphere->object().position();
    if (game.state != InGameState::PLAYING || game.isOnSceneKhusus() || !game.sphere->visible) return false;
    if (ball.x > kFarHalf_x || length(game.sphere->rgBody->velocity()) < 1) return false;
    if (game.popupTargetShoot->active() || !BubbleExpreso::shown.empty()) return false;
    if (!Lens::filming()->sees({0, 0, sideOf(ball.z) * kGoal_z})) return false;
    const Vec2 window = Ui::size();
    // Shares of the window, so they grow with it: at 1920 by 1080 the map's part begins at about x
    // = 826, y = 907.
    const Rect map{window.x * 0.43f, window.y * 0.84f, window.x * 0.14f, window.y * 0.16f},
        buttons{window.x * 0.76f, window.y * 0.86f, window.x * 0.24f, window.y * 0.14f};
    int men = 0, near = 0;
    for (const Rect man : MenInPicture()) {
        if (man.x < 0 || man.right() > window.x || man.bottom() > window.y) return false;
        for (const Rect part : {map, buttons})
            if (meet(man, part)) return false;
        // Near are those whose feet are below 0.6 of the height, at 1080 below 648. Both keepers
        // count among the men.
        ++men, near += man.bottom() > window.y * 0.6f;
    }
    return men >= kMen && near >= 2;
}

}   // namespace

void Composition::LeaveOutDisplay(bool out) {
    static bool left = false;
    // The first call registers the hook and later ones only change the static flag, which it reads
    // anew for each picture. Otherwise every call would add another hook.
    [[maybe_unused]] static const bool joined = [] {
        Renderer::beforePicture(1000, [](float) {
            if (!left) return;
            painter().begin();   // and nothing follows
            painter().end();
        });
        return true;
    }();
    left = out;
}

void Composition::AwaitFullPicture(MatchBench& match) {
    constexpr float kWaits_s = 240;
    // Without such a moment it only prints a line and returns, so the caller goes on with whatever
    // is in the picture then.
    if (!match.RunUntil(IsFullPicture, kWaits_s)) std::printf("no moment filled the picture\n");
}

Composition::Moment Composition::Look(MatchBench& match, const std::string& file) {
    Moment moment;
    for (const Ui::Hands hands : {Ui::Hands::Keys, Ui::Hands::Pointer}) {
        const bool keys = hands == Ui::Hands::Keys;
        Ui::hands(hands);
        // Gives the display time to change over to the other hands. The match goes on meanwhile,
        // so ball and stands, written in both rounds, stay as the pointer's round saw them.
        match.Run(kSettles_s);
        // No match.Run() may come between these two, or men who moved would count as covered by
        // the display.
        const Bitmap bare = Photo(false), shown = Photo(true);
        (void)writePng(shown, text(file, keys ? "-keys.png" : "-pointer.png"));
        const Vec3 ball = InGameState_Script::instance->sphere->object().position();
        const Lens& lens = *Lens::filming();
        moment.ball = lens.toScreen(ball).y / Ui::size().y;
        constexpr float kBoards_x = 38, kBoards_m = 1;
        // The boards are taken on the side across from the lens and at its own z. If they appear
        // at y = 162 of 1080, the stands reach down 0.15 of the picture.
        const float side = sideOf(lens.object().position().x);
        moment.stands = lens.toScreen({-side * kBoards_x, kBoards_m, lens.object().position().z}).y / Ui::size().y;

        Hidden& hidden = keys ? moment.keys : moment.pointer;
        const std::vector<bool> changed = Changes(shown, bare);
        hidden.picture = ShareIn(changed, shown, {0, 0, float(shown.width), float(shown.height)});
        // The comparison comes before the addition, so each man adds 0 or 1.
        for (const Rect man : MenInPicture())
            ++hidden.men, hidden.hiddenMen += ShareIn(changed, shown, man) > kHiddenMan;
        for (Component* c : typeOf<Text>().living) {
            auto& text = static_cast<Text&>(*c);
            if (text.gone() || !text.active() || text.text().empty() || !IsRead(text)) continue;
            const Rect letters = LettersOf(text.node());
            if (ShareIn(changed, shown, letters) < 0.1f) continue;   // it found no room
            const float contrast = ContrastIn(shown, letters, InkOf(text));
            // ContrastIn() can give nothing above the starting 100 that would get in here, and of
            // equal texts the first is kept.
            if (contrast < hidden.weakestContrast)
                hidden.weakestContrast = contrast,
                hidden.weakestText = ::text(text.object().path(), " in ", file, keys ? "-keys.png" : "-pointer.png");
        }
    }
    Ui::hands(Ui::Hands::AsSeen);
    return moment;
}

void Composition::Watch(MatchBench& match, int moments, const std::string& into) {
    const auto isOpenPlay = [] {
        const auto& game = *InGameState_Script::instance;
        return game.state == InGameState::PLAYING && !game.isOnSceneKhusus() && game.sphere->visible &&
               !game.popupSplashInGame->active();   // the emblem flies over everything
    };
    for (int i = 0; i < moments; ++i) {
        // Both indices go on together and each wraps at its own length, so lists of different
        // lengths give changing pairs.
        Looks::Choose(i % int(std::size(Looks::kStadiums)), i % int(std::size(Looks::kMoods)));
        match.Run(kBetweenMoments_s);
        check(match.RunUntil(isOpenPlay, 120), "play did not go on");
        match.Run(1);
        // Play may have stopped in that last second. Such a moment is dropped and not made up for,
        // so fewer may be kept than asked; the files are still numbered without gaps, by those
        // kept.
        if (!isOpenPlay()) continue;
        seen_.push_back(Look(match, text(into, "/moment-", seen_.size())));
    }
}

bool Composition::Holds(MatchBench& match, const std::string& into) {
    constexpr int kMoments = 60;
    Composition seen;
    seen.Watch(match, kMoments, into);
    return seen.Judge();
}

bool Composition::Judge() const {
    std::vector<double> ball, stands, keys, pointer;
    int inTheMiddle = 0, withStands = 0, men = 0, hiddenMen = 0;
    // Needs at least one moment. The pointer leads into seen_, which does not change here.
    const Hidden* weakest = &seen_.front().keys;
    for (const Moment& moment : seen_) {
        ball.push_back(moment.ball * 100), stands.push_back(moment.stands * 100);
        keys.push_back(moment.keys.picture * 100), pointer.push_back(moment.pointer.picture * 100);
        inTheMiddle += moment.ball >= 0.45f && moment.ball <= 0.55f;
        withStands += moment.stands >= 0.1f;
        // Men are summed over all moments, so a crowded picture weighs more than an empty one;
        // only the keys' round counts.
        men += moment.keys.men, hiddenMen += moment.keys.hiddenMen;
        for (const Hidden* hidden : {&moment.keys, &moment.pointer})
            if (hidden->weakestContrast < weakest->weakestContrast) weakest = hidden;
    }
    const float all = float(seen_.size()), hidden = 100 * float(hiddenMen) / float(std::max(men, 1));
    bool holds = true;
    // A missed row does not end the judging: the rest are still printed, and one miss makes the
    // result false.
    const auto row = [&](const char* what, double is, const char* wanted, bool good) {
        std::printf("%-64s %6.1f   %s%s\n", what, is, wanted, good ? "" : "   MISSED");
        holds &= good;
    };
    row("ball from the top, % (median)", MedianOf(ball), "45 to 55", MedianOf(ball) >= 45 && MedianOf(ball) <= 55);
    std::printf("  moments in which it is there: %.0f %%\n", double(100 * float(inTheMiddle) / all));
    // Measured against the moments kept, not those asked for: of 50, 40 are enough.
    row("moments with stands over a tenth of the height, %", 100 * float(withStands) / all, "at least 80",
        float(withStands) >= 0.8f * all);
    row("covered by the display, keys, % (median)", MedianOf(keys), "at most 7", MedianOf(keys) <= 7);
    row("covered by the display, pointer, % (median)", MedianOf(pointer), "at most 14", MedianOf(pointer) <= 14);
    // The worst moments are only shown; the verdict rests on the medians above.
    std::printf("  at most: %.1f and %.1f %%\n", std::ranges::max(keys), std::ranges::max(pointer));
    row("visible men of whom it hides more than 30 %, keys, %", hidden, "at most 8", hidden <= 8);
    row("weakest contrast of its texts", weakest->weakestContrast, "at least 4.5", weakest->weakestContrast >= 4.5f);
    std::printf("  of %s\n", weakest->weakestText.c_str());
    return holds;
}
