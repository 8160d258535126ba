#pragma once
#include <span>
#include <string_view>

#include "match/ball/Sphere.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/player/Teams.hpp"
#include "modes/InGameExtended.hpp"

/// What the files of this folder share.
namespace tactics {

inline constexpr int kFree = MatchFlow::SPHERE_STATE_FREE;
inline constexpr int kUserHasBall = MatchFlow::SPHERE_STATE_HOLD_KITA;
inline constexpr int kComputerHasBall = MatchFlow::SPHERE_STATE_HOLD_LAWAN;
inline constexpr float kPace = 0.9f;   ///< of a nominal speed is what a man really covers

inline bool OwnTeamHasBall(const Player_Script& man) {
    return man.inGame->sphereState == MatchFlow::HeldBy(man.isPlayerKita);
}
inline bool OtherTeamHasBall(const Player_Script& man) {
    return man.inGame->sphereState == MatchFlow::HeldBy(!man.isPlayerKita);
}
inline bool IsFreeBallSlowerThan(const Player_Script& man, float speed) {
    return man.inGame->sphereState == kFree && man.sphere->kecepatanBola < speed;
}
inline int Minute() { return ScorerTimeHUD::instance->minutes; }
template <class T>
constexpr bool Within(T value, std::type_identity_t<T> least, std::type_identity_t<T> most) {
    return least <= value && value <= most;
}
inline int Percent() { return chance.whole(0, 99); }

/// Runs the clock; each time it passes the interval, a ball that touches him is reported anew.
inline bool PulseEvery(Player_Script& man, float& clock_s, float interval_s) {
    clock_s += Clock::delta;
    if (clock_s <= interval_s) return false;
    man.PulseCollider();
    clock_s = 0;
    return true;
}

/// A line in the player's log; no text is built while the switch is off.
template <class... Parts>
void Trace(Player_Script& man, bool on, const Parts&... parts) {
    if (on && man.IsLogging()) man.WriteLog(text(parts...));
}

/// Some men of one team, without allocating.
class Men {
public:
    void add(Player_Script& man) { men_[count_++] = &man; }
    bool empty() const { return count_ == 0; }
    int size() const { return count_; }
    Player_Script* const* begin() const { return men_.data(); }
    Player_Script* const* end() const { return men_.data() + count_; }
    Player_Script& any() const { return *men_[Percent() % count_]; }
    void shuffle() {
        for (int last = count_ - 1; last > 0; --last) std::swap(men_[last], men_[chance.whole(0, last)]);
    }

private:
    std::array<Player_Script*, kOutfieldPlayers> men_{};
    int count_ = 0;
};

/// His team-mates on the pitch, in the order of their numbers, for whom the test holds.
template <class Test>
Men MatesWho(const Player_Script& man, Test test) {
    Men found;
    for (const auto& mate : OwnTeam(man))
        if (mate.get() != &man && mate->object().active() && test(*mate)) found.add(*mate);
    return found;
}

}   // namespace tactics
