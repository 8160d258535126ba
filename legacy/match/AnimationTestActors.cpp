/*
 * Makes figures play clips so that one can look at them. The looping actors and
 * PlayerCustom_Script tell the animator directly which clip to play, from their own onUpdate.
 * Player_Script_Custom sets and clears the parameter "kick" instead, in xUpdate, which a caller
 * has to run repeatedly because the class has no onUpdate.
 */
#include "legacy/match/AnimationTestActors.hpp"

#include "core/MyLogger.hpp"
#include "engine/scene/timer.hpp"

static auto oneExposed = Exposed<CustomPlayer>("CustomPlayer");
static auto twoExposed = Exposed<CustomPlayerTwo>("CustomPlayerTwo");
static auto threeExposed = Exposed<CustomPlayerThree>("CustomPlayerThree");
static auto fourExposed = Exposed<CustomPlayerFour>("CustomPlayerFour");
static auto switchingExposed = Exposed<PlayerCustom_Script>("PlayerCustom_Script").FIELD(index);
static auto kickingExposed =
    Exposed<Player_Script_Custom>("Player_Script_Custom")
        .FIELD(firstClip)
        .FIELD(animCounter)
        .HANDLER(PlayKickScissor)
        .HANDLER(Klik_Test_1)
        .HANDLER(Klik_Test_2)
        .HANDLER(xUpdate);

constexpr float kSwitch_s = 5;
constexpr float kLimitNotKnown = 1000;   // from here on animatorMaxLen waits for the clip's own length

void LoopingActor::onStart() {
    MyLogger::LogAD("Custom Player Start");
    anim = object().get<Animator>();
}

void LoopingActor::onUpdate() {
    // Nothing is played in onStart, so this check also gives the clip its first start.
    if (anim->playing(clip_)) return;
    MyLogger::LogAD("Custom Player Update");
    anim->play(clip_);
}

void PlayerCustom_Script::onStart() {
    anim = object().get<Animator>();
    anim->play("kick");
}

void PlayerCustom_Script::onUpdate() {
    if (!hasPassed(timeToUpdate, kSwitch_s)) return;
    anim = object().get<Animator>();
    // With index starting at 0, the first switch gives "boxing" and the second "celeb_dada2".
    anim->play(index % 2 == 0 ? "boxing" : "celeb_dada2");
    ++index;
    MyLogger::LogA2("CustomPlayer kick");
}

void Player_Script_Custom::onStart() {
    mapClipLength["3D_volley"] = 2.07f;
    mapClipLength["3D_wall"] = 1.25f;
    animator = object().get<Animator>();
    animCounter = 0;
}

bool Player_Script_Custom::AnimatorIsPlaying() const { return animatorMaxLen > animator->time(animator->stateName()); }

void Player_Script_Custom::xUpdate() {
    if (hasPassed(timeToUpdateAnim, kSwitch_s)) {
        animator->set("kick", true);
        // Lies above the limit, so the figure counts as playing and the last branch below puts in
        // the real value, normally in this same call. For "3D_volley" 1001 becomes 2.07.
        animatorMaxLen = kLimitNotKnown + 1;
        ++animCounter;
        logLine("Animate Scissor.. ");
    }
    if (!AnimatorIsPlaying()) {
        // Reached from the first call on, as animatorMaxLen starts at -1, and again once the
        // state's time has come up to the limit.
        animator->set("kick", false);
    } else if (animatorMaxLen >= kLimitNotKnown) {
        const auto known = mapClipLength.find(firstClip);
        animatorMaxLen = known != mapClipLength.end() ? known->second : animator->length_s(firstClip);
        logLine("animatorMaxLen of ", firstClip, " is ", animatorMaxLen);
    }
}
