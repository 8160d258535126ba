#pragma once
#include <functional>
#include <string_view>

class Object;

/// What somebody who takes notes of a match cannot tell from its fields. No rule listens to it.
enum class MatchEvent {
    Pass,        ///< the ball leaves for a team-mate
    Shot,        ///< the ball leaves for the goal
    TackleWon,   ///< the ball is taken from its carrier
    Save,        ///< a keeper's first touch of a shot
    GiveUp,      ///< the retries of a clip ran out, a watchdog rescued the ball, or somebody was kept from his place
};

/// Set by the match bench.
inline std::function<void(MatchEvent, const Object& who, std::string_view remark)> matchObserver;

inline void NoteMatchEvent(MatchEvent event, const Object& who, std::string_view remark = {}) {
    if (matchObserver) matchObserver(event, who, remark);
}
