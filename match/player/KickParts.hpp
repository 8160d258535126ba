#pragma once
#include <algorithm>
#include <string_view>

#include "core/Utiliti.hpp"
#include "match/ball/Sphere.hpp"
#include "match/player/Teams.hpp"

/// What passes, shots and assists have in common.
namespace kicks {

inline constexpr std::string_view kPassClip = "3D_short_pass", kHardKickClip = "kick_keras";
inline constexpr SquaredDistance kOutOfReach = 5_m;   ///< a ball that far has left him
inline constexpr float kNoCatchInFlight_s = 1.3f;

inline bool IsNumber(int no) { return no >= 0 && no < kOutfieldPlayers; }

/// The other team's active man, or none.
inline Player_Script* RivalOf(const Player_Script& man) {
    return (man.isPlayerKita ? man.sphere->inputPlayerOponentScript : man.sphere->inputPlayerScript).get();
}
inline bool IsRivalWithin(const Player_Script& man, SquaredDistance ofBall) {
    const Player_Script* rival = RivalOf(man);
    return rival && rival->distanceToBola < ofBall;
}
/// A pass to him that he misses is an own goal.
inline bool IsAtOwnGoal(const Player_Script& man) {
    const Vec3 place = man.position();
    return place.z * man.AttackSign() < -44 && std::abs(place.x) < 12;
}

/// Any number but his own, and nobody before the own goal while there is another.
inline int DrawTeamMate(const Player_Script& man) {
    const int drawn = chance.whole(0, kOutfieldPlayers - 1);
    for (int further = 0; further < kOutfieldPlayers; ++further)
        if (const int no = (drawn + further) % kOutfieldPlayers; no != man.no && !IsAtOwnGoal(*OwnTeam(man)[no]))
            return no;
    return drawn == man.no ? (drawn + 1) % kOutfieldPlayers : drawn;
}

/// Empty: no turn.
inline const char* TurnClipBeforePass(float angle_deg) {
    const float size_deg = std::abs(angle_deg);
    const bool right = angle_deg > 0;
    if (size_deg > 70 && size_deg < 110) return right ? "3D_90_new_right" : "3D_90_new_left";
    if (size_deg > 110 && size_deg < 155) return right ? "3D_135_turn_right" : "3D_135_turn_left";
    return size_deg > 155 ? "3D_180_turn_v2" : "";
}

/// The entry of a power table; a level beyond it takes the nearest one.
inline float AtLevel(std::span<const float> table, int level) {
    return table[std::clamp(level, 0, int(table.size()) - 1)];
}

/// With an opponent near him he strikes the ball anyhow: so many m beside his aim, most with his back to the
/// goal.
float Hurry(const Player_Script& man);

/// Sends the ball towards a point. Only the part of `speed` that lies along the grass counts: a high aim is a slower
/// ball.
inline void Launch(Player_Script& kicker, Vec3 target, float speed, float lift) {
    Sphere& ball = *kicker.sphere;
    kicker.isBelumCollideSaatDekat = false;
    ball.rgBody->velocity(atHeight(normalised(target - ball.position()) * speed, lift));
    ball.kecepatanBola =
        length(ball.rgBody->velocity());   // the men after him in this frame must not take it for a dead ball
}

inline constexpr float kTouch = 0.29f;   ///< shots, crosses and their like all meet the ball at 28 to 30 % of the clip

/// Where the ball may leave before the clip has come to its touch: the swing catches up, so foot or head is seen at it.
inline void CatchUpWithTouch(Player_Script& man) {
    Animator& figure = *man.animator;
    if (!figure.current(Animator::kHub) && !figure.inTransition() && figure.time(figure.stateName()) < kTouch)
        figure.seek(kTouch);
}

inline void RestAfterKick(Player_Script& man) {
    man.timeOnRestingAfterShooting = 0;
    man.counterOnRestingAfterShooting = 0;
    man.state = Player_Script::RESTING_AFTER_SHOOT;
}

inline std::string Spelled(Vec3 point) { return PointText(point); }
std::string Spelled(const auto& value) { return text(value); }

/// The line with the values in its places {0}, {1}...
template <class... Values>
std::string Filled(std::string_view line, const Values&... values) {
    std::string out(line);
    int place = 0;
    ((out = Utiliti::replace(out, text("{", place++, "}"), Spelled(values))), ...);
    return out;
}

/// A line in his debug log; no text is built while that is silent.
template <class... Values>
void Trace(Player_Script& man, std::string_view line, const Values&... values) {
    if (man.IsLogging()) man.WriteLog(Filled(line, values...));
}

}   // namespace kicks
