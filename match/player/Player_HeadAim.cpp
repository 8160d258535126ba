/*
 * Chooses for each pose the point a man's head looks at, and in some cases places his hands as
 * well. onPose asks ChooseGaze, which goes through the cases in order of priority and takes the
 * first that fits, from special scenes and the podium down to the plain lookObj. An empty gaze
 * leaves the head to the clip. Apart from the clock of the reaching hand and the one-time turn in
 * a challenge, the choice is made anew from the state of the match and the man.
 */
#include <optional>

#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"
#include "modes/InGameExtended.hpp"

static auto podiumGazeExposed = Exposed<InGameExtended>("InGameExtended").FIELD(arahPodiumMata);

namespace {
using Gaze = std::optional<Vec3>;   // nothing: the head is the clip's

Gaze GazeAt(const Ref<Object>& thing) { return thing ? Gaze(thing->position()) : Gaze(); }

// Also guards the arrays: a number that fails here is not used as an index by the callers.
bool IsTeamMateNumber(const Player_Script& man, int number) {
    return number >= 0 && number < kOutfieldPlayers && number != man.no;
}

Gaze GazeOfComputersCarrier(const Player_Script& man) {
    // Without a mate to seek he looks at the goal he attacks.
    const bool seeksMate = IsTeamMateNumber(man, man.noTargetLawan) && man.sphere->inputPlayerOponent;
    return GazeAt(seeksMate ? man.inGame->oponents[man.noTargetLawan] : man.inGame->gawangKita);
}

Gaze GazeOfUsersMan(const Player_Script& man) {
    const InGameState_Script& match = *man.inGame;
    // Off the ball he watches it, but within 1.5 m the clip has the head.
    if (!man.HoldsBall()) return man.distanceToBola < 1.5_m ? Gaze() : man.sphere->position();
    if (IsTeamMateNumber(man, match.prediksiPassingNo) && man.sphere->inputPlayer)
        return GazeAt(match.players[match.prediksiPassingNo]);
    // A zero position means that there is no drag point yet; then he looks at the goal.
    if (match.isOnDragging && match.isOnDraggingPosition != Vec3{}) return match.isOnDraggingPosition;
    return match.gawangLawanPosisi;
}

Gaze GazeInChallenge(Player_Script& man) {
    constexpr Vec3 kFarEnd{0, 3, 200};
    const Role_Challenge role = man.roleChallenge;
    if (role == Role_Challenge::ROLE_KITA || role == Role_Challenge::ROLE_LAWAN) return GazeAt(man.lookObj);
    if (role == Role_Challenge::ROLE_PENGUMPAN && man.distanceToBola < 2_m) return {};
    // The exchange turns his body to the far end only once; later poses fall through to the line
    // below.
    if (std::exchange(man.isPlayAnimationModelChallenge, false)) {
        InGameState_Script::LookAtCustom(man.object(), kFarEnd);
        return kFarEnd;
    }
    return man.distanceToBola <= 2_m ? Gaze() : GazeAt(man.lookObj);
}

/// Within 10 m of the ball always, further off for three seconds in five.
void ReachWithRightHand(Player_Script& man) {
    const bool kicks = man.state == Player_State::PASSING || man.state == Player_State::SHOOTING;
    // Returning before the clock is advanced makes it stand still while he has the ball, kicks, or
    // is within 1 m of it.
    if (man.HoldsBall() || kicks || man.distanceToBola <= 1_m) return;
    man.timeToLookAtBola += Clock::delta;
    // At 20 m he reaches for 3 s and rests until the clock passes 5; at 5 m he reaches all the
    // time. Between 1 and 1.3 m he does not reach, but the clock runs.
    const bool reaches = man.distanceToBola >= 1.3_m && (man.distanceToBola < 10_m || man.timeToLookAtBola < 3);
    if (reaches && man.rightHandObj) man.animator->rightHand(man.rightHandObj->position());
    if (man.timeToLookAtBola > 5) man.timeToLookAtBola = 0;
}

/// The captain has it by its foot as long as it is over his head.
void HoldTrophy(const Player_Script& man) {
    constexpr float kAside_m = 0.15f, kBelow_m = 0.15f;   // wrists, from the trophy's foot
    const InGameState_Script& match = *man.inGame;
    const Vec3 trophy = match.podiumTrophy->position();
    if (&man != match.playersScript.front().get() || !match.podiumTrophy->active()) return;
    // Once the trophy is lower than his head, his hands go back to the clip.
    if (trophy.y < man.animator->bone("Head").position().y) return;
    // The offset turns with him, so the hands stay on either side of the trophy whichever way he
    // faces.
    const Vec3 foot = trophy - Vec3{0, kBelow_m, 0}, aside = man.object().turn() * Vec3{kAside_m, 0, 0};
    man.animator->rightHand(foot + aside);
    man.animator->leftHand(foot - aside);
}

Gaze ChooseGaze(Player_Script& man) {
    const InGameState course = man.inGame->state;
    // The ball is before his chest until he swings it over his head to throw it in.
    if (course == InGameState::THROW_IN_CHASING && man.state == Player_State::THROW_IN)
        man.animator->bothHands({0.2f, 0.95f, 0.3f});
    const bool special = man.inGame->isOnSceneKhusus();
    if (!special && course == InGameState::PODIUM_SELEBRASI) {
        HoldTrophy(man);
        return GazeAt(InGameExtended::instance->arahPodiumMata);
    }
    // This stands before the cases by state, so even a carrier gets no gaze point during these
    // moments or with the ball within 1 m.
    if (special || course == InGameState::GOAL || man.state == Player_State::THROW_IN ||
        man.state == Player_State::CORNER_KICK || man.distanceToBola < 1_m) {
        man.StabilizePosisiPemain();
        return {};
    }
    if (man.state == Player_State::OPONENT_ATTACK && course == InGameState::PLAYING) return GazeOfComputersCarrier(man);
    if (man.state == Player_State::CONTROLLING) return GazeOfUsersMan(man);
    if (course == InGameState::CHALLENGE) return GazeInChallenge(man);
    ReachWithRightHand(man);
    return GazeAt(man.lookObj);
}
}   // namespace

void Player_Script::onPose() {
    // The helpers use inGame without testing it, so a pose that comes before the man is set up
    // must end here.
    if (isDisableAnimatorIK || !inGame || !isStartInited) return;
    if (const Gaze gaze = ChooseGaze(*this)) animator->lookAt(*gaze);
}
