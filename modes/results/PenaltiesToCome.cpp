// Where the list of penalty levels leads, until penalties are played.
#include "match/engine/InGameState_Script.hpp"

static auto penaltiesToComeExposed = Exposed<InGameState_Script>("InGameState_Script")
    .handler("_Click_Pinalti_Exit_Confirm", &InGameState_Script::_Click_Pinalti_Exit_Confirm);

[[gnu::weak]] void InGameState_Script::DisplayPinaltiTips() {}
[[gnu::weak]] void InGameState_Script::_Click_Pinalti_Tips_Close() {}
[[gnu::weak]] void InGameState_Script::_Click_Pinalti_Exit_Confirm() {}
