/*
 * Brings a man to his place for the kick-off and lets the taker play it. casePrepareKickOff sends
 * him home first if he is too far off. caseKickOffer holds the ball before the taker until the
 * kick-off is released, then turns it into an ordinary pass to a chosen team-mate.
 */
#include "app/AudioManager_Script.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"
#include "modes/InGameExtended.hpp"

namespace {
// The user's taker waits for PLAYING; the computer's also goes once timeToKickOff has run out.
bool IsKickOffReleased(const Player_Script& taker) {
    return taker.inGame->state == InGameState::PLAYING || (!taker.isPlayerKita && taker.inGame->timeToKickOff <= 0);
}

void HoldBallForKickOff(Player_Script& taker) {
    Sphere& ball = *taker.sphere;
    // Repeated in each frame until the release, so the ball cannot roll away.
    ball.SetPosition(taker.position() + taker.forward() * 0.1f);
    ball.Stop();
    ball.object().turn({});
    taker.PlayAnimator_Rest();
}

void PlayKickOff(Player_Script& taker) {
    taker.timeToBeSelectable = 2;
    Player_Script::touchTarget = -1;
    taker.ForgetPassRequest();
    taker.SetSTATE_PASSING_KickOff();
    taker.inGame->timeToLoadScorebar = 99;
    AudioManager_Script::instance->PlayAudioPrit_Asynced(0);
    taker.inGame->ForEachMan([](Player_Script& man) { man.isOnKickOffPosition = false; });   // also who is busy
    taker.isAfterKickOffer_ColliderTrick = true;
    // The start time for the 4 s in which his colliders stay off.
    taker.isAfterKickOffer_ColliderTrick_Started = Clock::sinceStart_ms();
    if (taker.isPlayerKita && taker.inGame->isDebugGameplay)
        taker.WriteLog(text("caseKickOffer PASSING Kita dari ", taker.no, " to ", taker.noTargetKita));
}
}   // namespace

void Player_Script::casePrepareKickOff() {
    LookAtCustomSooner(sphere->position());
    if (inGame->state != InGameState::PLAYING) {
        StabilizePosisiPemain();
        UpdateOriginValidated();
        // The early return keeps him out of MOVE_AUTOMATIC until he is near enough to his home
        // spot.
        if (distValidated > distanceToOriginMax_v3) {
            ChangeStateAnimationGoOrigin(StateAnimation::GO_ORIGIN, originValidated);
            ExecuteAnimation();
            isOpening_GoOrigin_SudahRest = false;
            return;
        }
    }
    state = MOVE_AUTOMATIC;
}

void Player_Script::caseKickOffer() {
    if (IsKickOffReleased(*this)) PlayKickOff(*this);
    else HoldBallForKickOff(*this);
    sphere->KickAfterFlag();
    inGame->isAssistPure = false;
}

void Player_Script::SetSTATE_PASSING_KickOff() {
    // He cannot pass to himself: if his own number is chosen the next one is taken, and the last
    // wraps round to 0.
    const int chosen = InGameExtended::instance->passedIndex;
    (isPlayerKita ? noTargetKita : noTargetLawan) = chosen == no ? (chosen + 1) % kOutfieldPlayers : chosen;
    SetSTATE_PASSING();
}
