/*
 * Does a man's upkeep on each physics step: his name label, the report of his depth, his distances
 * to the ball, goals and keepers, and the detector that follows possession. onStep fixes the order
 * and leaves early for men who are switched off or still in the opening. The distances are stored
 * in his fields, where decisions such as GetTargetTackle read them, so between measurements they
 * may be slightly old. The last methods answer questions about kicks and keepers and set up the
 * reaction scene that PlayReactionScene then plays.
 */
#include "content/ClassRuntime.hpp"
#include "core/Utiliti.hpp"
#include "match/ball/GoalKeeper_Script.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"
#include "modes/InGameExtended.hpp"

namespace {
constexpr float kMeasureEvery_s = 0.1f;   // outside play
constexpr int kKeepersFreeKickGame = InGameExtended::CHALLENGE_MODE_FREEKICK_KIPER;

// The front flip is listed twice, which gives it two chances in six.
constexpr std::array<std::string_view, 6> kGoalReactions{
    "nub_jump_harimau", "mx2_atraksi_backflip_v2", "mx_celebrate_front_flip_jauh", "mx_celebrate_front_flip_jauh",
    "sujud_new",        "praying_2020_standard"};
constexpr std::array<std::string_view, 3> kMissReactions{"nyesel_gol_gagal", "kalah_marah", "kecewa_tutup_muka"};

/// The offside line before the user's goal is drawn from these reports.
void ReportDepth(Player_Script& man) {
    const float z = man.position().z;
    // Only men deeper than -15 report, and only after moving more than 3 m from the depth last
    // reported: after -20, a depth of -22.5 is passed over and -23.5 is sent.
    if (z > -15 || std::fabs(z - man.lastKnownZReported) <= 3) return;
    man.lastKnownZReported = z;
    if (man.isPlayerKita) man.inGame->UpdatePosisiTerkiriKitaZ(man);
    else if (man.state != Player_State::STOLE_BALL && man.state != Player_State::OPONENT_ATTACK)
        man.inGame->UpdatePosisiTerkiriLawanZ(man);
}

void KeepLabelByMatchState(Player_Script& man) {
    const InGameState course = man.inGame->state;
    if (course == InGameState::PLAYING) return man.DrawPlayerName();
    if (course == InGameState::GOAL) return man.UpdatePosisiPlayerNameAndBubble();
    // In the states not named here the label is left as it was.
    if (course != InGameState::ISTIRAHAT_BABAK && course != InGameState::PREPARE_TO_KICK_OFF) return;
    if (InGameExtended::instance->isOnChallenge()) man.UpdatePosisiPlayerNameAndBubble();
    else man.EnablePlayerName(false);
}

void KeepLabelInScriptedScene(Player_Script& man) {
    man.UpdatePosisiPlayerNameAndBubble();
    if (man.inGame->state != InGameState::CHALLENGE) return man.EnablePlayerName(man.isPlayerKita);
    // The man taking the challenge is known by his object's address. He keeps his name in each
    // challenge; the user's other men lose theirs in the keeper's free-kick game.
    const bool executor = InGameExtended::instance->challengeExecutorObject.get() == &man.object();
    man.EnablePlayerName(executor || (man.isPlayerKita && ClassRuntime::instance->gameId != kKeepersFreeKickGame));
}

void MeasureToBall(Player_Script& man) {
    const Vec3 here = man.position(), ball = man.sphere->position();
    // This one is squared, while the others on the ball are plain metres. With the ball 3 m away
    // in x and 4 m in z at equal height: 25 squared, 4 for distanceToBolaLiner and 7 for
    // distanceToBolaLinerSum.
    man.distanceToBola = squaredDistance(here, ball);
    man.distanceToBolaX = std::fabs(here.x - ball.x);
    man.distanceToBolaZ = std::fabs(here.z - ball.z);
    man.distanceToBolaLiner = std::max(man.distanceToBolaX, man.distanceToBolaZ);
    man.distanceToBolaLinerSum = man.distanceToBolaX + man.distanceToBolaZ;
    if (const Object* carrier = man.sphere->owner.get()) {
        // The point ahead of the carrier moves in from 5 m to 2 m once the ball is more than 25 m
        // from the middle in z.
        const float ahead_m = std::fabs(ball.z) <= 25 ? 5 : 2;
        man.distanceToMoncongOwner = squaredDistance(here, carrier->position() + carrier->forward() * ahead_m);
    } else {
        man.distanceToMoncongOwner = squaredDistance(here, ball);
    }
}

void MeasureToPlaces(Player_Script& man) {
    const Vec3 here = man.position();
    const InGameState_Script& match = *man.inGame;
    man.distanceToOrigin = squaredDistance(here, man.initialPosition);
    // With no blocking mark the field keeps its last value, so it tells nothing unless there is a
    // mark.
    if (const Object* mark = man.FirstBlockingMark())
        man.distanceToPathBlocking = squaredDistance(here, mark->position());
    man.distanceToGawangLawan = squaredDistance(here, man.GoalToAttack());
    man.distanceToGawangSendiri = squaredDistance(here, man.OwnGoal());
    man.distanceToKiperSendiri = squaredDistance(here, match.keeper->position());
    man.distanceToKiperLawan = squaredDistance(here, match.keeper_oponent->position());
    // Both were measured as for one of the user's men; for the other side, own and opposing keeper
    // change places.
    if (!man.isPlayerKita) std::swap(man.distanceToKiperSendiri, man.distanceToKiperLawan);
}

void MeasureWhenDue(Player_Script& man) {
    const InGameState course = man.inGame->state;
    man.timeToUpdateDistance += Physics::kStep_s;
    const bool everyStep = course == InGameState::PLAYING || course == InGameState::PREPARE_TO_KICK_OFF;
    // Half a step is taken off the limit because summed steps may fall just short of it. With
    // steps of 0.02 s the limit is 0.09, so the fifth step counts even if the sum is 0.0999.
    if (!everyStep && man.timeToUpdateDistance < kMeasureEvery_s - Physics::kStep_s / 2) return;
    man.timeToUpdateDistance = 0;
    MeasureToBall(man);
    MeasureToPlaces(man);
}

void SwitchDetectorByPossession(Player_Script& man) {
    const int possession = man.inGame->sphereState;
    // With a free ball the detector stays as the last possession left it.
    if (possession == MatchFlow::SPHERE_STATE_FREE) return;
    // It is on for the side that has the ball: both values true for the user's men, both false for
    // the others.
    man.EnableDetektorPemain(man.isPlayerKita == (possession == MatchFlow::SPHERE_STATE_HOLD_KITA));
}
}   // namespace

void Player_Script::onStep() {
    if (!IsInMatch()) return;
    const bool playing = inGame->state == InGameState::PLAYING;
    KeepLabelByMatchState(*this);
    if (playing) ReportDepth(*this);
    // The label and the depth report come before this, so they are kept up even for a man who is
    // switched off.
    if (isPlayerTotalOff) return;
    if (inGame->playerLogicOff) return StabilizePosisiPemain();
    if (!startAsyncDone || IsInOpeningCeremony()) return;
    MeasureWhenDue(*this);
    if (playing) SwitchDetectorByPossession(*this);
    if (IsLedByScript()) KeepLabelInScriptedScene(*this);
}

const Object* Player_Script::FirstBlockingMark() const {
    const InGameExtended& shape = *InGameExtended::instance;
    const auto& path = isPlayerKita ? shape.pathBlockingKitaArr : shape.pathBlockingLawanArr;
    return path.empty() ? nullptr : path.front().get();
}

bool Player_Script::isSedangShootAtauPassing() const {
    // The first two seconds after LeaveHubFor's stamp count as kicking, whatever the ball does.
    // After that the clip must still be a kick, and a ball faster than 7 rules it out.
    if (Clock::sinceStart_ms() - stateLastKnownPassOrShoot < 2000) return true;
    if (sphere->kecepatanBola > 7 || RunningBlendOn || Utiliti::isAnimasiRest(stateLastKnown)) return false;
    return stateLastKnown.find("running") == std::string::npos && isStateLastKnownIsPassOrShooting(stateLastKnown);
}

bool Player_Script::IsOnKiperPeralihanAction() const {
    if (!inGame->keeper_script || !inGame->keeper_oponent_script) return false;
    // The ball's half decides which keeper is asked; at exactly 0 it is keeper_oponent_script.
    const auto& nearer = sphere->position().z < 0 ? inGame->keeper_script : inGame->keeper_oponent_script;
    // The range relies on the order of GoalKeeper_State: a state inserted between these two counts
    // as part of the action.
    return nearer->state >= GoalKeeper_State::GET_BALL_DOWN && nearer->state <= GoalKeeper_State::GOAL_KICK;
}

void Player_Script::SetSceneKhususEvent(int peristiwa) {
    using Clips = std::span<const std::string_view>;
    // Anything but kEventGoal is treated as a miss.
    const Clips reactions = peristiwa == kEventGoal ? Clips(kGoalReactions) : Clips(kMissReactions);
    // PlayReactionScene starts its first clip when it finds 0 here, so a new event restarts the
    // scene from the beginning.
    sceneKhususPlayerState = 0;
    isOnSceneKhususPlayer = true;
    sceneKhususPeristiwa = peristiwa;
    sceneKhususAnimasi = reactions[chance.whole(0, int(reactions.size()) - 1)];
}
