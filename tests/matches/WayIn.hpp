#pragma once
#include "engine/core.hpp"

/// Takes a game from its start into a league match of two teams of one level, past language and profile.
class WayIn : public Component {
public:
    bool HasArrived() const { return arrived_; }   ///< the loading popup has gone
    void PlayAnother();                            ///< from the menus
    static void SkipFirstDay();                    ///< once the store is ready

    bool staysAtHome = false;   ///< it has arrived at the home screen
    uint64_t seed = 1;
    int week = 0;   ///< of the league, against that week's opponent; 0: the open one, against a team of his level
    int squadLevel = -1;   ///< of each of the user's men; -1: as the game deals them

    void onStart() override { start(Enter()); }

private:
    Routine Enter();
    Routine Launch();
    bool arrived_ = false;
};
