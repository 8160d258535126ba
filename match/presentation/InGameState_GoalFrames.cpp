/*
 * Strikes the goal frame after a goal and puts it back. DestroyGawang shows an effect and swaps
 * the whole frame for a broken one for a while, or hands over to TenggelamkanGawang, which sinks
 * it. The waits run through GoalFrameSeconds, which compares goalFramesRestored with the value it
 * saw at its start. RestoreGoalFrames raises that counter and resets the frames, so a routine
 * still waiting gives up without touching them again.
 */
#include "app/AudioManager_Script.hpp"
#include "cosmetics/FireballEffectsManager_Script.hpp"
#include "cosmetics/GoalEffectsManager_Script.hpp"
#include "engine/render/effect.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "modes/InGameExtended.hpp"

namespace {

constexpr int kBlinkHeart = 10, kBlinkStar = 11, kWaterDrowned = 14, kNoGoalEffect = 16;   // rows of the catalogue
// The last three are counted from the strike, not from one another: the waits between them are
// 4.1, 1.8 and 0.1 seconds. The whole frame is thus back 6.2 seconds after the goal.
constexpr float kStrikeAfter_s = 0.2f, kEffectLasts_s = 4.1f, kBrokenLasts_s = 5.9f, kWholeAgain_s = 6;
constexpr Vec3 kEffectAtTheirGoal{0, 0.2f, 55.5f};
constexpr float kWaterAtOurGoal_z = -53, kWaterAtTheirGoal_z = 57;
// From height 0 the way down takes 10 / 0.48, about 21 seconds, and the 5 seconds at the bottom
// come on top.
constexpr float kSinkingSpeed = 0.48f, kSunk_y = -10, kStaysSunk_s = 5;   // m/s

/// Game time after a goal; real time in a preview, for which the match stands still. Ends at once, and gives false,
/// when the frames have been restored meanwhile.
class GoalFrameSeconds {
public:
    GoalFrameSeconds(const MatchEffects& effects, float s)
        : effects_(effects), round_(effects.goalFramesRestored), left_s(s) {}
    // Every call that finds the round unchanged takes one frame's time off the rest, so it must be
    // asked once per frame. The small tolerance absorbs rounding in the float sum.
    bool over() { return !result() || (left_s -= effects_.GoalFrameDelta()) <= 1e-6f; }
    bool result() const { return round_ == effects_.goalFramesRestored; }

private:
    // This is a reference, so the match has to outlive the wait.
    const MatchEffects& effects_;
    int round_;
    float left_s;
};

void ShowAtGoal(const MatchEffects& effects, Object& thing) {
    // The clock is set on each showing, before the object becomes active, so that a preview's real
    // time does not stay on for the next goal in a match. Things without an effect are just
    // switched on.
    if (auto* effect = thing.get<Effect>()) effect->realTime = effects.isGoalFramePreview;
    thing.setActive(true);
}

/// In a challenge or a penalty the blinking ones go to him who shot.
Ref<Object> ShooterToBlinkAt(const InGameState_Script& match) {
    if (match.state == InGameState::CHALLENGE) return InGameExtended::instance->challengeExecutorObject;
    // Null means that there is nobody to blink at, and the effect goes to the goal.
    return match.state == InGameState::PINALTI ? match.pinaltiExecutorObject : nullptr;
}

void PlayGoalExplosion() {
    const bool several = FireballEffectsManager_Script::instance->mapActiveData.size() >= 2;
    AudioManager_Script::instance->PlayAudioFireball_Asynced(
        several ? AudioManager_Script::TIPE_FIREBALL_EXPLOSION_MANTAB
                : AudioManager_Script::TIPE_FIREBALL_EXPLOSION_SIMPLE);
}

}   // namespace

Routine InGameState_Script::DestroyGawang(bool isKebobolanGawangKita) {
    // The chosen effect is read at the call, before the wait, so a change of the setting meanwhile
    // does not alter this goal.
    return DestroyGawang(isKebobolanGawangKita, GoalEffectsManager_Script::instance->goalEffect);
}

Routine InGameState_Script::DestroyGawang(bool isKebobolanGawangKita, int tipe) {
    const bool ours = isKebobolanGawangKita;
    // The wait stands first in the condition, so goalEffectEnable is read after it, at the moment
    // of the strike.
    if (!co_await GoalFrameSeconds(*this, kStrikeAfter_s) || !goalEffectEnable || tipe == kNoGoalEffect) co_return;

    const Ref<Object> whole = ours ? gawangKita : gawangLawan;
    const Ref<Object> broken =
        ours ? InGameExtended::instance->gawangKitaJebol : InGameExtended::instance->gawangLawanJebol;
    const Ref<Object> effect = InGameExtended::instance->arrExplosion.at(size_t(tipe));
    const bool blinks = tipe == kBlinkHeart || tipe == kBlinkStar;
    const Ref<Object> shooter = blinks ? ShooterToBlinkAt(*this) : nullptr;
    // Without a shooter the place is mirrored along z: 55.5 for their goal, -55.5 for ours. The
    // turn comes from the frame in both cases.
    effect->place(shooter ? shooter->position() : kEffectAtTheirGoal * Vec3{1, 1, ours ? -1.f : 1.f}, whole->turn());
    if (tipe == kWaterDrowned) {   // it goes down whole: a broken frame left standing would hide that
        start(TenggelamkanGawang(ours));
        co_return;
    }
    ShowAtGoal(*this, *effect);
    if (!blinks) PlayGoalExplosion();
    whole->setActive(false);
    broken->setActive(true);

    // After a restore nothing may be changed here, because a newer effect could already be using
    // the same objects.
    if (!co_await GoalFrameSeconds(*this, kEffectLasts_s)) co_return;
    effect->setActive(false);
    if (!co_await GoalFrameSeconds(*this, kBrokenLasts_s - kEffectLasts_s)) co_return;
    broken->setActive(false);
    if (co_await GoalFrameSeconds(*this, kWholeAgain_s - kBrokenLasts_s)) whole->setActive(true);
}

Routine InGameState_Script::TenggelamkanGawang(bool isKebobolanGawangKita) {
    const bool ours = isKebobolanGawangKita;
    if (!co_await GoalFrameSeconds(*this, kStrikeAfter_s)) co_return;
    const Ref<Object> frame = ours ? gawangKita : gawangLawan;
    // Just x and z are set; the water keeps its own height.
    waterGuyuran->place({0, waterGuyuran->position().y, ours ? kWaterAtOurGoal_z : kWaterAtTheirGoal_z}, frame->turn());
    ShowAtGoal(*this, *waterGuyuran);
    start(DisplayAndHideTenggelamkanIcon());
    frame->setActive(true);

    // Nobody is to play at a goal that he cannot see: it is back for the kick-off at the latest.
    for (float sunk_s = 0; sunk_s < kStaysSunk_s && (isGoalFramePreview || state != PREPARE_TO_KICK_OFF);) {
        // A wait of zero seconds lets one step pass and still notices a restore, which would
        // otherwise be undone by further sinking.
        if (!co_await GoalFrameSeconds(*this, 0)) co_return;
        const Vec3 place = frame->position();
        if (place.y > kSunk_y) frame->position(atHeight(place, place.y - kSinkingSpeed * GoalFrameDelta()));
        else sunk_s += GoalFrameDelta();
    }
    // The kick-off can end the loop early, so the water and the sign are cleared here whatever
    // their own times.
    DisableArr({waterGuyuran, popupTenggelamkan});
    frame->place(atHeight(frame->position(), 0));
}

Routine InGameState_Script::DisplayAndHideTenggelamkanIcon() {
    if (!co_await GoalFrameSeconds(*this, 0.5f)) co_return;
    popupTenggelamkan->setActive(true);
    // The sign goes 6 seconds after the water starts, long before the frame has reached the
    // bottom.
    if (co_await GoalFrameSeconds(*this, 5.5f)) popupTenggelamkan->setActive(false);
}

void InGameState_Script::RestoreGoalFrames() {
    // Without this step a routine still waiting would go on to hide or sink a frame that has just
    // been put right.
    ++goalFramesRestored;
    isGoalFramePreview = false;
    const auto& props = *InGameExtended::instance;
    DisableArr(props.arrExplosion);
    DisableArr({props.gawangKitaJebol, props.gawangLawanJebol, waterGuyuran, popupTenggelamkan});
    // Both frames are reset, whichever was struck: a sunk one needs its height back, a broken one
    // needs to be visible again.
    for (const auto& frame : {gawangKita, gawangLawan}) {
        frame->place(atHeight(frame->position(), 0));
        frame->setActive(true);
    }
}
