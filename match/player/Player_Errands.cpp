#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"
#include "match/player/Player_Steps.hpp"

namespace player_steps {
namespace {
constexpr SquaredDistance kOnErrandSpot = 1_m;
constexpr float kErrandSteer_deg = 10;   // in one logic frame, for a spot right beside him

void SteerAndRunTo(Player_Script& man, Vec3 spot) {
    const Vec3 own = man.object().toOwn(spot);
    man.inputSteer = own.x / length(own);
    if (man.inputSteer == 0 && own.z < 0) man.inputSteer = 10;   // straight behind him
    man.TurnBy(man.inputSteer * kErrandSteer_deg);
    man.animateRunning(0, spot);
}

/// What everybody looks at while play is stopped.
Vec3 CentreOfAttention(const Player_Script& man) {
    const Sphere& ball = *man.sphere;
    return man.inGame->state == InGameState::GOAL && ball.goaler ? ball.goaler->position() : ball.position();
}

void StandIdle(Player_Script& man) { man.PlayAnimator_Custom(man.animRestSelected); }

bool HasUsersTeamTheBall(const Player_Script& man) {
    const Sphere& ball = *man.sphere;
    return man.inGame->sphereState == MatchFlow::SPHERE_STATE_HOLD_KITA ||
           (!ball.owner && ball.prevOwner && ball.prevOwner->tag == man.TAG_PLAYER_KITA);
}

/// The nearer his man is to the goal that he defends, the closer he stays.
float StickingDistance_m(const Player_Script& marker, Vec3 partner) {
    const float depth = marker.isPlayerKita ? -partner.z : partner.z;
    return depth < 23 ? 5 : depth < 30 ? 4 : 3;
}
}   // namespace

void RunToShortPassSpot(Player_Script& man) {
    if (man.HoldsBall()) return man.HandBack();
    if (man.taka_position == Vec3{}) return man.ChangePlayerState(Player_State::MOVE_AUTOMATIC);
    if (squaredDistance(man.position(), man.taka_position) > kOnErrandSpot)
        return man.animateRunning(0, man.taka_position);
    man.LookAtCustom(man.sphere->position());
    StandIdle(man);
}

void RunToComputersShortPassSpot(Player_Script& man) {
    const Sphere& ball = *man.sphere;
    if (man.HoldsBall()) return man.Case_Oponent_Attack();
    if (ball.owner && ball.inputPlayerOponent.get() == &man.object())
        return man.ChangePlayerState(Player_State::STOLE_BALL);
    if (HasUsersTeamTheBall(man)) {
        StandIdle(man);
        return man.ChangePlayerState(Player_State::MOVE_AUTOMATIC);
    }
    const int number = man.taka_lawan_no;
    const int anchor = number == 0 || number == 1 ? number : number == 2 ? 3 : 2;
    man.taka_position_lawan = man.inGame->posisiTikiTakaLawan.at(anchor)->position();
    if (squaredDistance(man.position(), man.taka_position_lawan) <= kOnErrandSpot) return StandIdle(man);
    man.animateRunning(0, man.taka_position_lawan);
}

void MoveBackForSetPiece(Player_Script& man) {
    if (squaredDistance(man.position(), man.backPosition) >= kOnErrandSpot) return SteerAndRunTo(man, man.backPosition);
    if (man.inGame->state == InGameState::PLAYING) return man.ChangePlayerState(Player_State::MOVE_AUTOMATIC);
    man.LookAtCustom(CentreOfAttention(man));
    StandIdle(man);
}

void StickToOpponent(Player_Script& man) {
    const InGameState_Script& match = *man.inGame;
    const bool playing = match.state == InGameState::PLAYING;
    if (playing && man.isPlayerKita && man.HoldsBall()) return man.HandBack();
    const int number = man.isPlayerKita ? man.lengketLawan : man.lengketKita;
    if (number < 0) return man.ChangePlayerState(Player_State::MOVE_AUTOMATIC);

    const Vec3 partner = (man.isPlayerKita ? match.oponents : match.players).at(number)->position();
    const float gap_m = distance(man.position(), partner), wanted_m = StickingDistance_m(man, partner);
    if (gap_m >= wanted_m + 0.5f) return SteerAndRunTo(man, partner);
    if (gap_m < wanted_m) man.LookAtCustom(playing ? partner : CentreOfAttention(man));
    StandIdle(man);
}
}   // namespace player_steps
