/*
 * Turns the name of a clip into animator parameters, with the running blend as the hub between
 * clips. PlayAnimator_Custom sorts the requests: gaits go to the blend, a clip that can be reached
 * from the hub starts at once, and any other waits in isOnPeralihanStateAnimator_NextState while
 * the animator returns to the hub. stateLastKnown holds what was asked for, animationStatePrev
 * what was last sent. Parameters go through SetParamAnimator, which lowers the earlier ones first
 * and drops a repeat of the last.
 */
#include <algorithm>

#include "engine/animation/gait.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"

namespace {
constexpr std::array<std::string_view, 2> arrIddle{"iddle_looking", "iddle_guard_3d"};
// The doubled names are weights: "kamae" and "iddle_prepare_1" each come up for two of the six
// indices.
constexpr std::array<std::string_view, 6> arrIddlePrepareToKickoff{
    "kamae", "iddle_prepare_1", "iddle_prepare_1", "tengok_tengok", "kamae", "iddle_guard_3d"};
// These are looked for anywhere in a clip's name, so "kick" also finds "kick_keras". The match is
// case-sensitive.
constexpr std::array<std::string_view, 6> kKickClipWords{"3D_short_pass", "kick", "shoot", "volley", "scissor", "shot"};

RUNNING_STATE BlendOfGait(Gait gait) {
    switch (gait) {
    case Gait::Guard: return RUNNING_STATE::IDDLE_GUARD;
    case Gait::Idle:  return RUNNING_STATE::IDDLE;
    case Gait::Walk:  return RUNNING_STATE::WALKING_ANIM_ONLY;
    case Gait::Run:   return RUNNING_STATE::RUNNING;
    }
    return RUNNING_STATE::NONE;
}

/// What the controller's switches call this man in the log of clips; empty: they are not interested in him.
std::string_view WatchedAs(const Player_Script& man) {
    // The first rule that fits gives the name. The three switches are independent, but the roles
    // from OWNER down are looked at only with DEBUG_ANIMATOR_OWNER_DKK on.
    const InGameState_Script& match = *man.inGame;
    if (match.ANIMATOR_DEBUG && man.tag == match.ANIMATOR_DEBUG_TAG && man.no == match.ANIMATOR_DEBUG_NO)
        return "Debug Player";
    if (match.ANIMATOR_ASSIST_PENERIMA_DEBUG && man.isOnAssistPenerima) return "Debug Player";
    if (!match.DEBUG_ANIMATOR_OWNER_DKK) return {};
    if (man.HoldsBall()) return "OWNER";
    if (man.sphere->inputPlayerScript.get() == &man) return "InputPlayer";
    if (man.sphere->inputPlayerOponentScript.get() == &man) return "inputPlayerOponent";
    return man.isOnAssistPenerima ? "isOnAssistPenerima" : "";
}

/// What pictures of play show in place of a clip, over the same time and ground. Somersaults are for celebrations: in
/// play he leaps over the leg in his way and runs on. Ball and rules go by the clip that was asked for.
struct InPlay {
    std::string_view clip, shown;
    // False for the slides: they keep their own picture whether or not he is dodging a tackle.
    bool leaps = true;
};
constexpr InPlay kInPlay[] = {
    {"mx_celebrate_front_flip_jauh", "leap.long"},
    {"style_rolling_depan", "leap.short"},
    {"nub_jump_harimau", "leap.over"},
    {"nux_celeb_jumpover", "leap.over"},
    {"sliding_depan_kanan", "slide.right", false},
    {"sliding_depan_kiri", "slide.left", false},
};

std::string_view ShownInPlay(const Player_Script& man, std::string_view clip) {
    constexpr std::string_view kTrickOnTheSpot = "3D_trick_02_scissors_kanan";
    const auto row = std::ranges::find(kInPlay, clip, &InPlay::clip);
    // Outside running play, or in a special scene, the result is empty and no other picture takes
    // the clip's place.
    const bool plays = man.inGame->state == InGameState::PLAYING && !man.inGame->isOnSceneKhusus();
    if (row == std::end(kInPlay) || !plays) return {};
    // "style_rolling_depan" is shown as "leap.short" while he dodges a tackle, and as the trick on
    // the spot when there is no leg to leap over.
    return row->leaps && !man.isHindariTackle ? kTrickOnTheSpot : row->shown;
}

void LeaveHubFor(Player_Script& man, std::string_view clip) {
    man.stateLastKnown = clip;
    man.SetRunningBlendOn(false);
    // isSedangShootAtauPassing counts two seconds from this stamp. It is set even if the clip
    // turns out to be running already and nothing more is sent.
    if (Player_Script::isStateLastKnownIsPassOrShooting(clip)) man.stateLastKnownPassOrShoot = Clock::sinceStart_ms();
    // A time of -1 means that the clip is not playing, in which case the same clip may be sent
    // again. Clips with "sujud" in their name are excepted and not restarted here.
    const bool playsOn = man.GetNormalizedTime_Animator(clip) != -1 || clip.find("sujud") != clip.npos;
    if (man.animationStatePrev == clip && playsOn) return;

    if (const auto who = WatchedAs(man); !who.empty())
        man.WriteLog(
            text(">>>>> ", who, " ::: PlayAnimator_Custom ", man.animationStatePrev, " ===> ", clip, " | ", man.nama));
    man.animatorLastDuration = 0;
    man.SetParamAnimator(clip, true);
    man.animator->showAs(clip, ShownInPlay(man, clip));
    man.validateAnimatorParam = true;
    man.validateAnimatorParamDuration = 0;
    // Set last, since the log line and the test for a repeat above both need the clip before this
    // one.
    man.animationStatePrev = clip;
}

/// The clip was asked for before. Only an animator that has lost it is told again, by way of the hub.
void RepeatClipRequest(Player_Script& man, std::string_view clip) {
    if (man.animator->inTransition() || man.animator->current(clip)) return;
    // Without this SetParamAnimator would take the request for a repeat and drop it.
    man.paramAnimatorVal_Last = false;
    // It can take two calls: away from the hub the first one sends him there, and the next,
    // finding him in the hub, raises the clip itself.
    man.SetParamAnimator(man.animator->current(Animator::kHub) ? clip : Animator::kHub, true);
    man.animationStatePrev = clip;
}
}   // namespace

void Player_Script::PlayAnimator_Custom(std::string_view stateVal) {
    // While he is on his way through the hub, requests are dropped, not queued; the clip that is
    // already waiting stays the next one.
    if (isOnPeralihanStateAnimator) return;
    if (stateVal.empty()) {
        if (IsLogging()) WriteLog(text("state kosong. aneh. ", object().name(), " "));
        stateVal = animRestSelected;
    }
    if (const auto gait = gaitOf(stateVal)) return AnimateRunningBlend(BlendOfGait(*gait));

    // The corner kick follows directly on a run-up with "backwards" in its name, as a detour
    // through the hub would come between the two.
    const bool cornerAfterRunUp = stateVal == "saque_esquina" && stateLastKnown.find("backwards") != std::string::npos;
    // The hub may have been asked for only in this frame, with the animator still in the clip before.
    if ((RunningBlendOn && animator->leadsTo(stateVal)) || cornerAfterRunUp) return LeaveHubFor(*this, stateVal);
    // This has to come after the way out of the hub: there the clip may be the last one known and
    // still need sending.
    if (stateVal == stateLastKnown) return RepeatClipRequest(*this, stateVal);
    SetPeralihanStateAnimator(stateVal);
    // Read from the stored copy, because stateVal may be a view of a string that the call above
    // has rewritten.
    stateLastKnown = isOnPeralihanStateAnimator_NextState;
}

void Player_Script::PlayAnimator_Custom_DirectFast(std::string_view clip) {
    const std::string name(clip);   // it may be one of the fields that the request rewrites
    NormalizeTransisiAll();
    PlayAnimator_Custom(name);
    // PlayAnimator_Custom may have taken the way through the hub or dropped the request. The notes
    // are set here in any case, as if the clip were running outside the blend.
    stateLastKnown = name;
    SetRunningBlendOn(false);
}

// Forms a pair with PlayAnimator_Custom_LookAt_End. There is room for one saved state, so a second
// start before the end overwrites it. The clip is played directly, and the parameters are lowered
// first so that none of them pulls the animator elsewhere.
void Player_Script::PlayAnimator_Custom_LookAt_Start(std::string_view clip) {
    isPlayAnimatorLookAt_BlendOn = RunningBlendOn;
    isPlayAnimatorLookAt_LastState = stateLastKnown;
    isPlayAnimatorLookAt_BlendState = RunningState;
    NormalizeTransisiAll();
    animator->play(clip);
}

void Player_Script::PlayAnimator_Custom_LookAt_End() {
    NormalizeTransisiAll();
    if (!isPlayAnimatorLookAt_BlendOn) return PlayAnimator_Custom(isPlayAnimatorLookAt_LastState);
    // With the blend noted as on, or the last parameter as still raised, the request for the old
    // gait could pass for a repeat.
    SetRunningBlendOn(false);
    paramAnimatorVal_Last = false;
    AnimateRunningBlend(isPlayAnimatorLookAt_BlendState);
}

void Player_Script::SetPeralihanStateAnimator(std::string_view clip) {
    NormalizeTransisiAll();
    paramAnimatorVal_Last = false;   // the hub's parameter has just been cleared: it must be sent again
    isOnPeralihanStateAnimator_NextState = clip;
    isOnPeralihanStateAnimator = true;
    SetStateAnimateRunningBlend(RUNNING_STATE::IDDLE);
    AnimateRunningBlend(RUNNING_STATE::IDDLE);
}

// ---- parameters -----------------------------------------------------------------------------------------------------

void Player_Script::SetParamAnimator(std::string_view key, bool val) {
    const bool watched = inGame && isPlayerKita && no == inGame->DEBUG_PARAM_SET_PLAYER_NO_v2;
    // Only the last pair is remembered. Lowering parameters through NormalizeTransisiAll does not
    // change it, so whoever wants the same key raised again must first clear
    // paramAnimatorVal_Last.
    if (key == paramAnimatorKey_Last && val == paramAnimatorVal_Last) {
        if (watched) WriteLog(text("SetParamAnimator GAGAL paramAnimatorKey_Last ", key, " -> ", val));
        return;
    }
    paramAnimatorKey_Last = key;
    paramAnimatorVal_Last = val;
    // Lowering the old parameters first leaves at most one raised by this method: "walking" after
    // "kamae" first sets "kamae" to false.
    NormalizeTransisiAll();
    animator->set(key, val);
    if (val) mapStateParamsActively.emplace_back(key);
    if (watched) WriteLog(text("SetParamAnimator key ", key, " -> ", val));
}

void Player_Script::NormalizeTransisiAll() {
    for (const std::string& key : mapStateParamsActively) animator->set(key, false);
    mapStateParamsActively.clear();
}

// ---- fixed requests -------------------------------------------------------------------------------------------------

void Player_Script::PlayAnimator_Rest() {
    // Before kick-off and at the break randValPlayer plus his number picks the clip, so neighbours
    // differ. Otherwise even numbers stand on guard and odd ones look about, except in a penalty
    // shoot-out, where all are on guard.
    const InGameState course = inGame->state;
    if (course == InGameState::PREPARE_TO_KICK_OFF || course == InGameState::ISTIRAHAT_BABAK)
        PlayAnimator_Custom(arrIddlePrepareToKickoff.at(size_t(randValPlayer + no) % arrIddlePrepareToKickoff.size()));
    else PlayAnimator_Custom(arrIddle[course == InGameState::PINALTI || no % 2 == 0]);
    StabilizePosisiPemain();
}

void Player_Script::PlayAnimator_RestGuard() { PlayAnimator_Custom("iddle_guard_3d"); }
void Player_Script::PlayAnimator_WalkingSad() { PlayAnimator_Custom("walking_sad"); }
void Player_Script::PlayAnimator_Running() { AnimateRunningBlend(RUNNING_STATE::RUNNING_ANIM_ONLY); }

void Player_Script::PlayAnimator_Walking() {
    StabilizePosisiPemain();
    PlayAnimator_Custom("walking");
}

void Player_Script::PlayAnimator_WalkingHappy() {
    // The number belongs to the match, so men who ask while it is unchanged walk in the same way.
    PlayAnimator_Custom(inGame->pinaltiAnimasiRandomer % 2 == 0 ? "walking_happy" : "mxn_jalan_gaya");
}

void Player_Script::PlayAnimator_Backward() {
    StabilizePosisiPemain();
    PlayAnimator_Custom("mxx_run_backward");
}

void Player_Script::PlayAnimator_Running_DirectAnim() {
    // This goes past PlayAnimator_Custom and the hub, so stateLastKnown has to be set by hand.
    SetParamAnimator(running_state, true);
    stateLastKnown = running_state;
}

void Player_Script::SetParamsGoaler() {
    goalerAnimTrial = 0;
    goalerAnimTrialDelay = 0;
    timeToCelebGolRunning = 0;
}

// ---- questions ------------------------------------------------------------------------------------------------------

float Player_Script::GetNormalizedTime_Animator(std::string_view animasi) const {
    constexpr float kJustBegun = 0.01f;
    // A clip that has been sent but not yet taken up reads as 0.01. Callers that treat a negative
    // time, or one near 0, as not begun would otherwise ask for it again on every frame.
    return paramAdjust && animasi == animationStatePrev ? kJustBegun : animator->time(animasi);
}

bool Player_Script::IsCurrentState_Animator(std::string_view namaVal) const { return animator->current(namaVal); }
bool Player_Script::IsPlaying_Animator(std::string_view namaVal) const { return animator->playing(namaVal); }
bool Player_Script::isStateLastKnownIsPassOrShooting(std::string_view clip) { return IsInAksiOf(clip, kKickClipWords); }

bool Player_Script::IsInAksiOf(std::string_view anim, std::span<const std::string_view> animSlowArr) {
    return std::ranges::any_of(animSlowArr, [anim](std::string_view word) { return anim.find(word) != anim.npos; });
}
