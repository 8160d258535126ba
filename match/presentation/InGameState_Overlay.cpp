// What is painted straight over the picture: the teams' texts, a top bar, a title's step. Only developers switch it on.
#include <cmath>

#include "engine/ui/ui.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/presentation/GUIGraphics.hpp"

// Static, so both lists are shared by all users of the class and outlive a single match.
GUIGraphics::Slots GUIGraphics::listGraphicsKita, GUIGraphics::listGraphicsLawan;

// May be called again at no cost: only an empty list gets its 15 slots, so texts already placed
// stay.
void GUIGraphics::init() {
    constexpr size_t kSlots = 15;
    for (Slots* list : {&listGraphicsKita, &listGraphicsLawan})
        if (list->empty()) list->resize(kSlots);
}

// Any tag other than kPlayerKita leads to the second list. Numbers run from 0 to 14; a negative
// one turns into a huge size_t, so at() throws for it too.
static std::optional<GUIGraphics>& OverlaySlot(std::string_view tag, int number) {
    GUIGraphics::init();
    return (tag == tags::kPlayerKita ? GUIGraphics::listGraphicsKita : GUIGraphics::listGraphicsLawan)
        .at(size_t(number));
}

void GUIGraphics::AddGraphic(std::string_view tipe, int nomor, GUIGraphics content) {
    OverlaySlot(tipe, nomor) = std::move(content);
}
// Empties the slot but keeps it, so the numbers of the other texts do not shift.
void GUIGraphics::RemoveGraphic(std::string_view tipe, int nomor) { OverlaySlot(tipe, nomor).reset(); }

void InGameState_Script::DrawTitipan() {
    GUIGraphics::init();
    for (const auto* list : {&GUIGraphics::listGraphicsKita, &GUIGraphics::listGraphicsLawan})
        for (const auto& slot : *list)
            if (slot) Gui::label(slot->rect, slot->txt, slot->style);
}

// ---- the top bar

namespace top_bar {
namespace {
using Match = InGameState_Script;
constexpr std::string_view kSuddenDeath = "Extra Sudden Death";

// The page opens only from these four states; in others the press has no effect and the caller
// goes on drawing.
bool Opens(MatchFlow& match, InGameState page) {
    using enum InGameState;
    const InGameState now = match.state;
    if (now != PLAYING && now != PREPARE_TO_KICK_OFF && now != THROW_IN_CHASING && now != CORNER_CHASING) return false;
    match.state = page;
    return true;
}

// Lit for the first 0.5 s of each 1.2 s round. The timer moves only when this is called, so it
// rests while the power is above the blinking range.
bool IsBlinkOn(MatchOverlay& match) {
    constexpr float kShown_s = 0.5f, kRound_s = 1.2f;
    match.timeToKelip += Clock::delta;
    const bool on = match.timeToKelip < kShown_s;
    if (match.timeToKelip > kRound_s) match.timeToKelip = 0;
    return on;
}

// Narrows the group and not the picture, so the filling is cut off at the right instead of
// squeezed. Power 80 loses 20 * 125 / 100 = 25 px; anything below 40 is drawn as 40 and loses 75.
void DrawFilling(Match& match, Rect meter) {
    constexpr int kFull = 100, kLeast = 40, kBlinksUpTo = 55, kWholeScale_px = 125;
    const int power = std::clamp(match.GetTeamPower(), kLeast, kFull);
    if (power <= kBlinksUpTo && !IsBlinkOn(match)) return;
    // At exactly 55 the filling is yellow and still blinks; red begins below that.
    const auto filling = power == kFull ? match.powerFull : power >= kBlinksUpTo ? match.powerYellow : match.powerRed;
    Gui::beginGroup({meter.x, meter.y, meter.w - float((kFull - power) * kWholeScale_px / kFull), meter.h});
    Gui::picture({0, 0, meter.w, meter.h}, painter().art(filling));
    Gui::endGroup();
}

void DrawSuddenDeath(MatchOverlay& match, Rect meter) {
    constexpr float kShownFrames = 40, kRoundFrames = 60, kMargin_px = 10;
    const float width = Gui::measure(kSuddenDeath, match.powerFont.font).x + kMargin_px;
    const Rect banner{(Ui::size().x - width) / 2, meter.y, width, meter.h};
    Gui::picture(banner, painter().art(match.bgGreenDark));
    // Counts frames, not seconds: the text shows at counts 1 to 39 and is gone from 40 to 61,
    // where the round starts again. The banner behind it stays.
    if (++match.timeToDisplayFlipFlop < kShownFrames) Gui::label(banner, kSuddenDeath, match.powerFont);
    if (match.timeToDisplayFlipFlop > kRoundFrames) match.timeToDisplayFlipFlop = 0;
}
}   // namespace
}   // namespace top_bar

void InGameState_Script::DrawOtherButton() {
    using namespace top_bar;
    const PicturePtr icon = painter().art(iconGameMenu), frame = painter().art(powerBg);
    const Vec2 menu = painter().size(*icon), size = painter().size(*frame);
    const float width = Ui::size().x;
    // Centres the meter on the menu icon, which starts 5 px from the top: heights of 60 and 20
    // give 30 - 10 + 5 = 25.
    const Rect meter{width - menu.x - size.x - 35, std::floor(menu.y / 2) - std::floor(size.y / 2) + 5, size.x, size.y};

    // The button must stand first in the condition, because calling it also draws it.
    if (Gui::button(meter, frame, testStyle) && Opens(*this, MENU_IN_APP)) return;
    if (Gui::button({width - (menu.x + 10) - 4, 5, menu.x + 10, menu.y}, icon, testStyle) && Opens(*this, MENU_GAME))
        return;
    DrawFilling(*this, meter);
    const int powerClass = GetTeamPowerClass();
    Gui::label(meter, powerClass == 3 ? "OPTIMAL" : powerClass == 2 ? "MEDIUM" : "LOW", powerFont);
    if (isSuddenDeath) DrawSuddenDeath(*this, meter);
}

// Moves once more than 0.05 s has gathered; at 0.02 s a frame that is every third frame. The
// growing counter makes each move larger: step 10, delta 0.02 and counter 3 take off 10 * 0.02 * 7
// * 3 = 4.2, and the offset stops at 0.
void InGameState_Script::DrawHistoris() {
    constexpr float kStep_s = 0.05f, kPace = 7;
    displayTitleTimeMovement += Clock::delta;
    if (displayTitleTimeMovement <= kStep_s) return;
    displayTitleOffset2 -= displayTitleStep * Clock::delta * kPace * float(displayTitleCounter2++);
    displayTitleOffset2 = std::max(displayTitleOffset2, 0.f);
    displayTitleTimeMovement = 0;
}
