// The competitions' components that have no source of their own, as scene files name them.
#include "competitions/KontribusiManagerLocal_Script.hpp"
#include "competitions/TurnamenManager_Script.hpp"

static auto duelTallyExposed = Exposed<KontribusiManagerLocal_Script>("KontribusiManagerLocal_Script");
static auto cupExposed = Exposed<TurnamenManager_Script>("TurnamenManager_Script");
