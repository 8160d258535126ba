/*
 * Plays the passer's side of an assist, one frame at a time. PlayAssistPasser first deals with a
 * match that is halted or paused, then with the run to the crossing spot, and after that with the
 * wind-up, the swing and the follow-through, which pengumpanStep tells apart. passingKitaPreCheck
 * belongs to the match, not to the man, and tells whether the pass has been prepared. A pass that
 * is kicked ends its role in the follow-through; one that fails goes through CallAssistOff, which
 * also releases the receiver.
 */
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/MatchEvents.hpp"
#include "match/player/Player_Script.hpp"
#include "match/player/Player_Steps.hpp"

namespace player_steps {
namespace {
enum PasserStep { kPasserWindsUp = 0, kPasserSwings = 1, kPasserHasKicked = 2 };
constexpr float kPasserRestartsAfter_s = 0.15f, kPasserGivesUp_s = 6, kPasserFollowsThrough_s = 0.35f;
constexpr SquaredDistance kPasserPressed = rootOf(10);   // 3.2 m
constexpr SquaredDistance kPasserOnSpot = 1.5_m, kPasserLostBall = 1.5_m;

void BackToWindUp(Player_Script& passer) {
    // The two go together: with the step alone set back, PlayAssistPasser would skip PrepareAssist
    // and wait for a clip aimed at the old point.
    passer.pengumpanStep = kPasserWindsUp;
    passer.inGame->passingKitaPreCheck = false;
}

/// With the user's man upon him, the computer's passer plays a plain pass at once.
void PassUnderPressure(Player_Script& passer, const Player_Script& receiver) {
    passer.noTargetLawan = receiver.no;
    passer.StepIntoPass();
    passer.umpanMode_Lari = passer.isOnAssistPengumpan = false;
}

void RunToCrossingSpot(Player_Script& passer) {
    const auto &rival = passer.sphere->inputPlayerScript, &receiver = passer.inGame->assistPenerima;
    if (!passer.isPlayerKita && receiver && rival && rival->distanceToBola < kPasserPressed)
        return PassUnderPressure(passer, *receiver);
    // Measured anew in each frame. At 2 m the squares are 4 against 2.25 and he runs on; at 1.2 m
    // it is 1.44, the flag drops, and the pass can be prepared in the next frame.
    passer.umpanMode_Lari = squaredDistance(passer.position(), passer.umpanMode_LariLokasi) > kPasserOnSpot;
    if (!passer.umpanMode_Lari) return;
    passer.LookAtCustom(passer.umpanMode_LariLokasi);
    passer.AnimateRunningBlend_RunningWithDistance(passer.kNoSlowingDown);
}

void PrepareAssist(Player_Script& passer) {
    passer.inGame->passingKitaPreCheck = true;
    passer.startPrePass(passer.GoalToAttack());
    const Vec3 point = passer.posisiPrePassResult;
    const float angle_deg = passer.GetAngle(point);
    if (passer.inGame->isDebugGameplay)
        passer.WriteLog(text(
            "isOnPengumpan Do ", passer.nama, " | sudut ", angle_deg, " | arahUmpan ", exposed::json(point),
            "  -- dist ", distance(passer.position(), point), " || RunningBlendOn ", passer.RunningBlendOn,
            " - RunningBlendLastState ", int(passer.RunningBlendLastState)));
    // A turn of -15 degrees is small enough to start the clip now. One of 40 with the running
    // blend on needs a turn first, and WaitForAssistClip then starts the clip if nothing else has.
    if (std::fabs(angle_deg) < 20 || !passer.RunningBlendOn) {
        passer.LookAtCustom_Biasane(point);
        return passer.PlayAnimator_Custom(passer.isOnAssistPengumpanAnimasi);
    }
    passer.isOnLookAtValidation = passer.IsStandingInHub();
    if (passer.isOnLookAtValidation) return passer.SetIsOnLookAtValidation_Target(point);
    passer.SetOnLookAtAnimated(true, point);
    passer.isOnLookAtAnimated_Pengumpan = true;
}

void EndPassersRole(Player_Script& passer) {
    passer.isOnAssistPengumpan = false;
    passer.inGame->assistPengumpan = nullptr;
}

bool IsUsersMan(const Player_Script& man) { return man.inGame->ControlledPlayer() == &man; }

/// There will be no cross: nobody need wait for it.
void CallAssistOff(Player_Script& passer) {
    EndPassersRole(passer);
    if (passer.inGame->assistPenerima) passer.inGame->assistPenerima->StopAssistPenerima();
    passer.EnableCollider(true);
    passer.PlayAnimator_Rest();
    passer.state = IsUsersMan(passer) ? Player_State::CONTROLLING : Player_State::GO_ORIGIN;
}

void WaitForAssistClip(Player_Script& passer) {
    // A loose ball 1 m away is still his, and GiveTo below puts it back. One with another owner,
    // or loose 2 m away, is lost.
    const bool robbed = !passer.HoldsBall() && (passer.sphere->owner || passer.distanceToBola > kPasserLostBall);
    if (robbed) return CallAssistOff(passer);
    const std::string& clip = passer.isOnAssistPengumpanAnimasi;
    passer.trialPengumpanDelay += Clock::delta;
    const bool started = passer.GetNormalizedTime_Animator(clip) >= 0;
    // From a count of 0 the clip is started again at most twice, each time after more than 0.15 s.
    // The second restart makes the count 2, and the step moves on even if the clip still reports
    // no time.
    if (passer.trialPengumpan <= 1 && !passer.IsPlaying_Animator(clip) &&
        passer.trialPengumpanDelay > kPasserRestartsAfter_s) {
        passer.PlayAnimator_Custom(clip);
        ++passer.trialPengumpan;
        passer.trialPengumpanDelay = 0;
    }
    if (started || passer.trialPengumpan > 1) passer.pengumpanStep = kPasserSwings;
    passer.EnableCollider(false);
    passer.sphere->GiveTo(passer);
}

bool IsAssistKickDue(const Player_Script& passer) {
    const std::string& clip = passer.isOnAssistPengumpanAnimasi;
    const float time = passer.GetNormalizedTime_Animator(clip);
    // The kick is due from 0.25, or from 0.3 for a "keras" clip, but a reading from 1 up to 1.1 is
    // held back.
    if (time >= 1) return time >= 1.1f;
    return time >= (clip.find("keras") != clip.npos ? 0.3f : 0.25f);
}

void KickAssist(Player_Script& passer) {
    passer.enableColliderStatus = true;   // so that the switch below is made in any case
    passer.EnableCollider(false);
    passer.sphere->setKinematic(false);
    passer.sphere->Free();
    passer.startKickPass();
    passer.pengumpanStep = kPasserHasKicked;
    passer.isTimeToStopAsPengumpanSementara = 0;
}

void SwingForAssist(Player_Script& passer) {
    if (!passer.HoldsBall()) return CallAssistOff(passer);   // a ball that was knocked loose has no owner
    if (IsAssistKickDue(passer)) return KickAssist(passer);
    passer.timeOnAssistPengumpan += Clock::delta;
    // Only frames spent in the swing count towards the 6 s, so a pause in play does not use them
    // up.
    if (passer.timeOnAssistPengumpan <= kPasserGivesUp_s) return;
    NoteMatchEvent(MatchEvent::GiveUp, passer.object(), "the clip of an assist never came");
    CallAssistOff(passer);
}

void FollowAssistThrough(Player_Script& passer) {
    passer.isTimeToStopAsPengumpanSementara += Clock::delta;
    if (passer.isTimeToStopAsPengumpanSementara <= kPasserFollowsThrough_s) return;
    passer.isTimeToStopAsPengumpanSementara = 0;
    EndPassersRole(passer);
    passer.StartAfterPassing(passer.posisiPrePassResult);
    // Set last, so that the user's man ends up under control whatever state StartAfterPassing
    // leaves.
    if (IsUsersMan(passer)) passer.state = Player_State::CONTROLLING;
}
}   // namespace

bool IsAssistCalledOff(const Player_Script& man) {
    using enum InGameState;
    const InGameState course = man.inGame->state;
    return man.IsEitherKeeperThrowing() || course == THROW_IN || course == THROW_IN_CHASING || course == CORNER ||
           course == CORNER_CHASING || course == CORNER_DOING || course == CORNER_DOING_2;
}

void PlayAssistPasser(Player_Script& man) {
    const InGameState_Script& match = *man.inGame;
    // This must come before the test for PLAYING: a throw-in or a corner is another state, and he
    // would merely rest there and keep his role.
    if (IsAssistCalledOff(man)) {
        man.isOnAssistPengumpan = false;
        return BackToWindUp(man);
    }
    if (match.state != InGameState::PLAYING) return man.PlayAnimator_Rest();
    if (man.isOnPeralihanRingan) man.StopPeralihanRingan();
    if (man.umpanMode_Lari) return RunToCrossingSpot(man);

    if (match.assistPenerima) man.LookAtCustom(match.assistPenerima->position());
    // A zero point gives the kick no target, so the pass is prepared again, in this same frame if
    // there is a receiver.
    if (man.pengumpanStep == kPasserSwings && man.posisiPrePassResult == Vec3{}) BackToWindUp(man);
    if (man.pengumpanStep == kPasserSwings) return SwingForAssist(man);
    if (man.pengumpanStep == kPasserHasKicked) return FollowAssistThrough(man);
    if (!match.passingKitaPreCheck && match.assistPenerima) return PrepareAssist(man);
    WaitForAssistClip(man);
}
}   // namespace player_steps
