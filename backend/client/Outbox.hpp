#pragma once
#include "backend/server/path.hpp"
#include "backend/server/value.hpp"
#include "engine/core.hpp"

/// Records that tell of something in the saved game: a result, a bonus that was taken. Whenever the game dies, the
/// backend must neither know of what the save has lost, for that would be done and told again, nor miss what it holds.
/// So they are saved with it, sent when that save is on the disk, and kept until the backend has taken them: what it
/// refuses is sent again, also after a restart.
/// There is one from the moment the backend is open; it begins with what earlier runs have left.
class Outbox : public Component {
public:
    static inline Instance<Outbox> instance;

    /// Where no backend is open, the record waits for the next start that has one.
    static void Send(const Path& place, Value record);

    void onStart() override { SeeToDelivery(); }

private:
    void SeeToDelivery();
    Routine Deliver();
    Run delivering;
    bool pausing = false;   // before another try
};
