#include "match/engine/Corner_Script.hpp"

#include "app/AudioManager_Script.hpp"
#include "core/Utiliti.hpp"
#include "match/ball/GoalKeeper_Script.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/LineTriggers.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/player/Player_Script.hpp"
#include "modes/InGameExtended.hpp"

static auto goalLineExposed =
    Exposed<Corner_Script>("Corner_Script")
        .FIELD(downPosition)
        .FIELD(upPosition)
        .FIELD(area)
        .FIELD(point_goalkick)
        .FIELD(goalKeeper);

static constexpr float kLiesOverGoalLine_s = 2;   // a ball that came out while play was stopped
static constexpr float kShotIsRecent_s = 4.5f;

/// A golden moment goes on when the ball is out, but for one that began with a corner, once that has been taken.
static bool CanGoalLineEndAttempt(const InGameExtended& challenge) {
    if (!challenge.isOnChallengeMomentAndBelumDone()) return true;
    return challenge.isOnChallengeMoment_CornerKick() && ScorerTimeHUD::instance->timeMatch > 5;
}

/// True when no match is being played, but an attempt or a penalty.
static bool MissOverGoalLine(InGameState_Script& game) {
    const bool attempt = lines::IsAttemptRunning(game);
    InGameExtended& challenge = *game.inGameExtended;
    if (attempt ? CanGoalLineEndAttempt(challenge) && lines::MissAttempt(challenge) : lines::MissPenalty(game))
        AudioManager_Script::instance->PlayAudioGagalOwhPenonton();
    return attempt;
}

static bool IsKeeperPickingBallUp(const MatchPitch& game) {
    return game.keeper_script->state == GoalKeeper_State::GET_BALL_DOWN ||
           game.keeper_oponent_script->state == GoalKeeper_State::GET_BALL_DOWN;
}

void Corner_Script::onEnable() { sphere = Sphere::instance.get(); }

void Corner_Script::onEnter(Object& other) {
    InGameState_Script* game = lines::RunningMatch();
    if (!game || game->state == InGameState::GOAL) return;
    if (Player_Script* man = lines::StrayPlayer(*game, other)) {
        const Vec3 from = man->position();
        lines::SendBack(*man, from + Vec3{chance.real(-10, 10), 0, from.z > 0 ? -10.0f : 10.0f});
    }
    if (other.tag != tags::kBall || MissOverGoalLine(*game)) return;
    if (game->state != InGameState::PLAYING || IsKeeperPickingBallUp(*game)) return;
    Utiliti::SetTimeScale(1);
    StopPlay();
    CommentOnShot();
}

void Corner_Script::onStay(Object& other) {
    InGameState_Script* game = lines::RunningMatch();
    if (!game || other.tag != tags::kBall || MissOverGoalLine(*game)) return;
    if (!lines::HasLainTooLong(*game, timeOnBallOutsideStay, kLiesOverGoalLine_s)) return;
    StopPlay();
    AudioManager_Script::instance->PlayAudioGagalOwhPenonton();
}

void Corner_Script::onExit(Object& other) {
    if (other.tag == tags::kBall) timeOnBallOutsideStay = 0;
}

void Corner_Script::SetManualGoalKeeperEvent(bool posisiBottom) {
    Utiliti::SetTimeScale(1);
    StopPlay();
    InGameState_Script::instance->cornerSource = posisiBottom ? downPosition : upPosition;
}

void Corner_Script::HandOverRestart() {
    InGameState_Script& game = *InGameState_Script::instance;
    const Vec3 ball = game.sphere->position();
    game.cornerSource =
        distance(ball, upPosition->position()) < distance(ball, downPosition->position()) ? upPosition : downPosition;
    game.cornerTrigger = object();
    game.areaCorner = area;
    game.goal_kick = point_goalkick;
    game.goalKeeperOnDuty = goalKeeper->get<GoalKeeper_Script>();
}

void Corner_Script::StopPlay() {
    InGameState_Script& game = *InGameState_Script::instance;
    game.sphere->Free();
    HandOverRestart();
    game.StartChain(InGameState::CORNER, InGameState_Script::kWaitAfterBallOut_s);
    AudioManager_Script::instance->PlayAudioPrit_Asynced(AudioManager_Script::PRIT_PENDEK);
}

void Corner_Script::CommentOnShot() const {
    InGameState_Script& game = *InGameState_Script::instance;
    if (!game.afterShootingCheckCorner || game.afterShootingCheckCornerTime >= kShotIsRecent_s) return;
    game.afterShootingCheckCorner = false;
    const Vec3 ball = game.sphere->position();
    const bool usersEnd = point_goalkick->position().z < 0;
    const bool wide = usersEnd ? ball.x >= 3.7f || double(ball.x) <= -4.2 : ball.x >= 4.2f || double(ball.x) <= -3.8;
    if (ball.y > kBar_y) AudioManager_Script::instance->PlayAudioMelambung(usersEnd);
    else if (wide) AudioManager_Script::instance->PlayAudioMelebar(usersEnd);
}
