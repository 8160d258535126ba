/*
 * Moves the advert boards and clears them from the camera's view at a throw-in. InitIklanStadium
 * collects the rows once; UpdateReklame then loops without end and, unless the match clock is
 * below zero, has MoveBoards advance one counter. That counter chooses between a spell at rest, a
 * spell of the choreography, and the exchange of messages that closes the cycle. The spells hand
 * over through isOnDynamic: the moving one sets it, and the one at rest then puts the boards
 * straight.
 */
#include <cmath>
#include <utility>

#include "app/AppManager_Script.hpp"
#include "engine/render/surface.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/presentation/CameraManager_Script.hpp"
#include "match/presentation/Camera_Script.hpp"

namespace {

constexpr int kBoards = 7;
constexpr unsigned kAll = 0b1111111, kOdd = 0b0101010, kEven = kAll & ~kOdd;   // bit j: board j of the row

/// One part of the choreography: which boards are put straight, which slide sideways, which up or down.
struct Move {
    float until;   // in steps of timeToMove
    unsigned straight = 0;
    bool goesOn = false;   // the two offsets advance
    unsigned sideways = 0, upright = 0;
    float way = 1;           // of the upright ones
    bool fromAnew = false;   // the two offsets begin at 0
};
// The rows must rise by until, since the search stops at the first match. At 6.5 the second row
// applies: boards 0, 2, 4 and 6 are put straight, the odd ones stay as they are. From 29 to 30 no
// row matches and nothing changes.
constexpr Move kChoreography[] = {
    // the first row that lies later than timeToMove
    {.until = 6, .goesOn = true, .sideways = kEven, .upright = kOdd},
    {.until = 7, .straight = kEven, .fromAnew = true},
    {.until = 14, .goesOn = true, .sideways = 0b0100010, .upright = 0b0001000, .way = -1},
    {.until = 15, .straight = kOdd, .fromAnew = true},
    {.until = 17},
    {.until = 21, .goesOn = true, .sideways = 0b0100010, .upright = 0b0001000, .way = -1},
    {.until = 24, .straight = kAll, .goesOn = true, .sideways = 0b0100010, .upright = 0b0001000, .way = -1},
    {.until = 25, .straight = kAll, .fromAnew = true},
    {.until = 28, .goesOn = true, .sideways = 0b1010001, .upright = 0b0000100, .way = -1},
    {.until = 29, .straight = kEven, .fromAnew = true},
};
// Units of the counters, not seconds: a call adds 0.1. A cycle of 15 has 5 at rest and 10 in
// motion, so the 30 of the choreography stretch over about three cycles.
constexpr float kChoreographyLength = 30, kStandStill = 5, kCycle = 15, kStep = 0.1f;

// Index j holds board j + 1, so "Iklan 3" answers to bit 2 of a mask.
template <class T>
std::vector<Ref<T>> FacesOfRow(std::string_view row) {
    std::vector<Ref<T>> faces;
    for (int n = 1; n <= kBoards; ++n) {
        const std::string path = text("Main/StadiumProps/Iklan/", row, "/Iklan ", n, "/Back");
        faces.push_back(find<T>(path));
        check(bool(faces.back()), "there is no board ", path);
    }
    return faces;
}

void SetOffset(const std::vector<Ref<Placard>>& faces, unsigned boards, Vec2 offset) {
    for (size_t j = 0; j < faces.size(); ++j)
        if (boards >> j & 1) faces[j]->offset = offset;
}

/// Half a picture further, a word would be cut.
Vec2 Whole(Vec2 offset) { return {std::round(offset.x), std::round(offset.y)}; }

/// Each board takes the message of the next one, all at once.
void ShowNextMessages(const std::vector<Ref<Placard>>& faces) {
    // Neighbouring swaps carry the first message to the end: A B C becomes B A C, then B C A. With
    // size() - 1 as the limit, an empty row would wrap round.
    for (size_t j = 0; j + 1 < faces.size(); ++j) std::swap(faces[j]->surface, faces[j + 1]->surface);
}

/// A thrower stands close before the boards. Those between him and the camera would hide his legs.
void ClearViewOfThrower(InGameState_Script& match) {
    const auto* cameras = CameraManager_Script::instance.get();
    const bool broadcast = !cameras || cameras->mode == CameraManager_Script::MODE_MAIN;
    const bool throwsIn =
        broadcast && match.state >= InGameState::THROW_IN && match.state <= InGameState::THROW_IN_DONE;
    // A throw-in in the broadcast view hides one of the two rows: the first when settingKamera is
    // not 0, the second when it is. Otherwise both are shown.
    const bool hidesFirst = throwsIn && Camera_Script::instance->settingKamera != 0;
    for (const auto& face : match.iklan1Arr) face->object().setActive(!hidesFirst);
    for (const auto& face : match.iklan2Arr) face->setActive(!throwsIn || hidesFirst);
}

}   // namespace

void InGameState_Script::InitIklanStadium() {
    if (!iklan1Arr.empty()) return;
    if (AppManager_Script::instance && AppManager_Script::instance->stadiumBasic)
        AppManager_Script::instance->stadiumBasic->setActive(true);
    iklan1Arr = FacesOfRow<Placard>("Iklan");
    iklan2Arr = FacesOfRow<Object>("Iklan 2");
    iklan3Arr = FacesOfRow<Object>("Iklan 3");
    iklan4Arr = FacesOfRow<Object>("Iklan 4");
}

Routine InGameState_Script::UpdateReklame() {
    while (true) {
        const bool begun = !ScorerTimeHUD::instance || ScorerTimeHUD::instance->minutes >= 0;
        if (begun && !iklan1Arr.empty()) MoveBoards();
        ClearViewOfThrower(*this);
        co_await GameSeconds(0.05f);
    }
}

void InGameState_Script::MoveBoards() {
    timeToDrawIklan += kStep;
    if (timeToDrawIklan < kStandStill) DrawIklanStatic(kStep);
    else if (timeToDrawIklan < kCycle) DrawIklanDynamic(kStep);
    else timeToDrawIklan = 0, ShowNextMessages(iklan1Arr);
}

void InGameState_Script::DrawIklanStatic(float dTime) {
    if (iklan1Arr.empty()) return;
    // Set back to 1 and lowered by 0.1 a call, so the boards may keep their last offsets for about
    // ten calls.
    timeToUpdateIklanStatic -= dTime;
    if (timeToUpdateIklanStatic >= 0) return;
    if (isOnDynamic) {
        isOnDynamic = false;
        SetOffset(iklan1Arr, kAll, {});
    }
    isOnStatic = true;
    timeToUpdateIklanStatic = 1;
}

void InGameState_Script::DrawIklanDynamic(float dTime) {
    timeToUpdateIklanDynamic -= dTime;
    if (timeToUpdateIklanDynamic < 0) timeToUpdateIklanDynamic = 0.05f;
    else if (timeToUpdateIklanDynamic <= 0.005f) return;

    isOnDynamic = true;
    timeToDynamicIklan -= dTime;
    // Both counters keep their values through the spells at rest, so the choreography goes on
    // where it was interrupted.
    if (timeToDynamicIklan <= 0) {
        timeToDynamicIklan = kChoreographyLength;
        timeToMove = 0;
        uvOffsetIklan1 = uvOffsetIklan2 = {};
        isOnStatic = false;
    }
    timeToMove += dTime;
    for (const Move& move : kChoreography) {
        if (timeToMove >= move.until) continue;
        // Straight first, moved boards second: the row until 24 straightens all, yet boards 1, 3
        // and 5 end at their running offsets.
        SetOffset(iklan1Arr, move.straight, {});
        if (move.goesOn) {
            uvOffsetIklan1 = uvOffsetIklan1 + uvAnimateRateIklan1 * dTime;
            uvOffsetIklan2 = uvOffsetIklan2 + uvAnimateRateIklan2 * dTime;
        }
        SetOffset(iklan1Arr, move.sideways, Whole(uvOffsetIklan1));
        SetOffset(iklan1Arr, move.upright, Whole(uvOffsetIklan2 * move.way));
        if (move.fromAnew) uvOffsetIklan1 = uvOffsetIklan2 = {};
        return;
    }
}
